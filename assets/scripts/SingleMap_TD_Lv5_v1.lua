-- Ash fields: burn faster than he heals.

require("shared/Level")

Level {
    gifts = {Tower_Fire_Lv1 = 1, Trap_Firework_Lv1 = 2},
    pays = 120,
    {40, "Road", {Goblin_Infentry = 20}},
    {85, "Road", {Goblin_Warrior = 12, Goblin_Witcher = 4}, say = {"Honor", "AshFields1"}},
    {130, "Road", {Goblin_Pig = 16}},
    {180, "Road", {Goblin_Purple = 11}},
    {230, "Road", {Goblin_Big = 7, Goblin_Witcher = 6}},
    {280, "Road", {Undead_FireMaster_Tiny = 15, Undead_Dog = 15}},
    {330, "Road", {Goblin_Warrior_RedEye = 13}},
    {380, "Road", {Goblin_Robot = 9, Goblin_Witcher = 7}},
    {430, "Road", {Goblin_Purple = 28}},
    {490, "Road", {Boss_FireMaster = 1, Undead_FireMaster_Tiny = 24}, say = {"Postman", "AshFields2"}},
}
