-- Lake shore: soldiers hold them where the towers shoot.

require("shared/Level")

Level {
    gifts = {Barrack_Sword_Lv1 = 1, Wall_Lv1 = 12},
    lessons = {
        {build = "Barrack_Sword_Lv1", at = {23, 29}, say = {"Merchant", "LakeShore1"}},
        {flag = "Barrack_Sword_Lv1", at = {22, 33}, say = {"Honor", "LakeShore2"}},
        {build = "Wall_Lv1", count = 4, at = {18, 37}, say = {"Honor", "LakeShore3"}},
        {build = "Sawmill", at = {25, 26}, say = {"Honor", "LakeShore4"}},
        {build = "Tower_Archer_Lv1", count = 2, at = {21, 31}},
    },
    {25, "NW", {Goblin_Skinny = 7}},
    {75, "SE", {Goblin_Skinny = 7, Goblin_Infentry = 2}},
    {125, "NW", {Goblin_Skinny = 11, Goblin_Infentry = 4}},
    {175, "SE", {Goblin_Spear = 9, Goblin_Infentry = 5}},
    {225, "NW", {Goblin_Skinny = 18, Goblin_Infentry = 5}},
    {275, "SE", {Goblin_Spear = 9, Goblin_Infentry = 7}},
    {335, "NW", {Goblin_Spear = 7, Goblin_Infentry = 7}, "SE", {Goblin_Skinny = 7, Goblin_Infentry = 5}},
}
