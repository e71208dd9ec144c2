-- Land of lakes: they don't need the road.

require("shared/Level")

Level {
    gifts = {Barrack_Gunman_Lv1 = 1, Env_WaterPanel_Hook = 1, Gold = 450},
    home = {44, 46},
    places = {CastleDoor = {44, 43}},
    say = {"Honor", "LakeLand1", "Merchant", "LakeLand2"},
    {50, "W", {Goblin_Skinny = 16}},
    {100, "N", {Goblin_Bee = 8}},
    {150, "SE", {Goblin_Infentry = 10, Goblin_Bolt = 6}, look = {58, 34},
     say = {"Merchant", "LakeLand4", "Honor", "LakeLand5"}},
    {200, "W", {Goblin_Bee = 8, Goblin_Spear = 15}},
    {255, "N", {Goblin_Bomb_Fly = 16}},
    {310, "SE", {Goblin_Warrior = 11, Goblin_Spider = 6}},
    {365, "W", {Goblin_AirCraft = 3, Goblin_Bee = 11}, say = {"Postman", "LakeLand3"}},
    {425, "N", {Goblin_Warrior = 11, Goblin_Bomb_Fly = 9},
     "CastleDoor", {Goblin_Spider = 10}, look = {44, 43}, say = {"Honor", "LakeLand6"}},
    {485, "SE", {Goblin_AirCraft = 8, Goblin_Big = 7}},
    {550, "N", {Boss_AirShip = 1}, "W", {Goblin_Warrior = 12}},
    {600, "SE", {Goblin_AirCraft = 3, Goblin_Spear = 12}},
    {650, "W", {Goblin_Bee = 12}},
}
