-- Mirror lakes: look up.

require("shared/Level")

Level {
    gifts = {Tower_Totem_Lv1 = 1},
    pays = 100,
    say = {"Merchant", "MirrorLakes1"},
    {40, "Road", {Goblin_Infentry = 16}},
    {85, "Road", {Goblin_Bee_NavGround = 11}, say = {"Honor", "MirrorLakes2"}},
    {130, "Road", {Goblin_Warrior = 15}},
    {180, "Road", {Goblin_Bomb_Fly_NavGround = 20, Goblin_Spear = 14}},
    {230, "Road", {Goblin_AirCraft_NavGround = 11, Special_GoldTruck = 1}},
    {280, "Road", {Goblin_Warrior = 18, Goblin_Spider = 8}},
    {330, "Road", {Goblin_Bee_NavGround = 26}},
    {380, "Road", {Goblin_Big = 13, Goblin_Purple = 22}},
    {430, "Road", {Goblin_AirCraft_NavGround = 18, Goblin_Bee_NavGround = 16}},
}
