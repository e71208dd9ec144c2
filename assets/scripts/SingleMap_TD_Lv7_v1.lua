-- The goblin throne: everything, and a second hole.

require("shared/Level")

Level {
    gifts = {Trap_Spring_Lv1 = 2, Gold = 300},
    pays = 160,
    places = {Half = {60, 13}},
    say = {"Postman", "GoblinThrone1"},
    {40, "Road", {Goblin_Warrior = 18}},
    {85, "Road", {Goblin_Pig = 12, Goblin_Spider = 6}},
    {130, "Road", {Goblin_Big = 10}},
    {180, "Road", {Goblin_Purple = 16, Goblin_Witcher = 6}},
    {230, "Road", {Goblin_Truck = 5}},
    {280, "Road", {Goblin_AirCraft_NavGround = 14}},
    {330, "Half", {Goblin_Warrior_RedEye = 11}, say = {"Honor", "GoblinThrone2"}},
    {380, "Road", {Goblin_Robot = 11, Goblin_Witcher = 7}},
    {430, "Half", {Undead_Dog = 22}},
    {480, "Road", {Goblin_Tank = 12}},
    {530, "Road", {Goblin_Warrior_RedEye = 24}},
    {585, "Half", {Goblin_Purple = 22}},
    {640, "Road", {Boss_KingCalvary = 1, Goblin_Skinny = 40, Goblin_Pig = 16}, say = {"King", "GoblinThrone3"}},
}
