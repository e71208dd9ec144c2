-- Ash fields: burn faster than he heals.

require("shared/Level")

Level {
    gifts = {Tower_Fire_Lv1 = 1, Trap_Firework_Lv1 = 2},
    pays = 250,
    say = {"Merchant", "AshFields3"},
    {15, "Road", {Goblin_Infentry = 15, Undead_Dog = 4}},
    {85, "Road", {Goblin_Warrior = 10, Goblin_Witcher = 3}, say = {"Honor", "AshFields1"}},
    {130, "Road", {Goblin_Pig = 13}},
    {180, "Road", {Goblin_Purple = 8}},
    {230, "Road", {Goblin_Big = 8, Goblin_Witcher = 5}},
    {280, "Road", {Undead_FireMaster_Tiny = 16, Undead_Dog = 18}},
    {330, "Road", {Goblin_Warrior_RedEye = 16}},
    {380, "Road", {Goblin_Robot = 12, Goblin_Witcher = 7}},
    {430, "Road", {Goblin_Purple = 20}},
    {490, "Road", {Boss_FireMaster = 1, Undead_FireMaster_Tiny = 5}, say = {"Postman", "AshFields2"}},
    {560, "Road", {Goblin_Pig = 13}},
    {610, "Road", {Goblin_Skinny = 24}},
}
