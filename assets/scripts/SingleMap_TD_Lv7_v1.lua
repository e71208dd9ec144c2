-- The goblin throne: everything, and a short cut.

require("shared/Level")

Level {
    gifts = {Trap_Spring_Lv1 = 2, Tower_Sniper_Lv1 = 1, Gold = 300},
    pays = 250,
    home = {12, 26},
    places = {Half = {60, 13}},
    say = {"Postman", "GoblinThrone1", "Merchant", "GoblinThrone4"},
    farewell = {"Honor", "GoblinThrone6", "Postman", "GoblinThrone5"},
    {15, "Road", {Goblin_Warrior = 14, Goblin_Pig = 4}},
    {85, "Road", {Goblin_Pig = 10, Goblin_Spider = 5}},
    {130, "Road", {Goblin_Big = 8}},
    {180, "Road", {Goblin_Purple = 13, Goblin_Witcher = 5}},
    {230, "Road", {Goblin_Truck = 5}},
    {280, "Road", {Goblin_AirCraft_NavGround = 12}},
    {330, "Half", {Goblin_Warrior_RedEye = 8}, look = {60, 13}, say = {"Honor", "GoblinThrone2"}},
    {380, "Road", {Goblin_Robot = 9, Goblin_Witcher = 6}},
    {430, "Half", {Undead_Dog = 18}},
    {480, "Road", {Goblin_Tank = 9}},
    {530, "Road", {Goblin_Warrior_RedEye = 17}},
    {575, "Half", {Goblin_Purple = 15}},
    {620, "Road", {Boss_KingCalvary = 1, Goblin_Skinny = 22, Goblin_Pig = 8}, say = {"King", "GoblinThrone3"}},
}
