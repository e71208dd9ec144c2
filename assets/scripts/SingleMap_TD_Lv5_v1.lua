-- Ash fields: burn faster than he heals.

require("shared/Level")

Level {
    gifts = {Tower_Fire_Lv1 = 1, Trap_Firework_Lv1 = 2},
    pays = 180,
    say = {"Merchant", "AshFields3"},
    {40, "Road", {Goblin_Infentry = 18}},
    {85, "Road", {Goblin_Warrior = 10, Goblin_Witcher = 3}, say = {"Honor", "AshFields1"}},
    {130, "Road", {Goblin_Pig = 13}},
    {180, "Road", {Goblin_Purple = 8}},
    {230, "Road", {Goblin_Big = 5, Goblin_Witcher = 4}},
    {280, "Road", {Undead_FireMaster_Tiny = 11, Undead_Dog = 11}},
    {330, "Road", {Goblin_Warrior_RedEye = 9}},
    {380, "Road", {Goblin_Robot = 7, Goblin_Witcher = 5}},
    {430, "Road", {Goblin_Purple = 10}},
    {490, "Road", {Boss_FireMaster = 1, Undead_FireMaster_Tiny = 5}, say = {"Postman", "AshFields2"}},
    {560, "Road", {Goblin_Pig = 13}},
    {610, "Road", {Goblin_Skinny = 32}},
}
