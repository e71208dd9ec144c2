-- Three roads: three gates, one purse.

require("shared/Level")

Level {
    gifts = {Tower_Cannon_Lv1 = 1, Rock = 30},
    say = {"Postman", "ThreeRoads1", "Merchant", "ThreeRoads2"},
    {50, "W", {Goblin_Skinny = 9}},
    {100, "NE", {Goblin_Skinny = 9, Goblin_Infentry = 4}},
    {150, "SE", {Goblin_Spear = 9, Goblin_Bolt = 4}},
    {200, "W", {Goblin_Skinny = 13, Goblin_Infentry = 7}},
    {250, "NE", {Goblin_Skinny = 35}, say = {"Honor", "ThreeRoads3"}},
    {300, "SE", {Goblin_Infentry = 9, Goblin_Bolt = 9}},
    {360, "W", {Goblin_Skinny = 13, Goblin_Warrior = 5}, "NE", {Goblin_Spear = 13}},
    {420, "W", {Goblin_Infentry = 9}, "NE", {Goblin_Infentry = 9}, "SE", {Goblin_Warrior = 5, Goblin_Bolt = 5}},
}
