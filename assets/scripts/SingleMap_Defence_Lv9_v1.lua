-- Castle island: everything, from everywhere.

require("shared/Level")

Level {
    gifts = {Gold = 700, Wood = 60, Rock = 50, Iron = 30},
    bosses = 2,
    say = {"Honor", "CastleIsland1", "Merchant", "CastleIsland2"},
    farewell = {"Honor", "CastleIsland4"},
    {50, "S", {Goblin_Skinny = 20}},
    {100, "W", {Goblin_Infentry = 10, Goblin_Bolt = 8}},
    {150, "N", {Goblin_Warrior = 10, Goblin_Spear = 8}},
    {200, "NE", {Goblin_Pig = 14, Goblin_Bee = 8}},
    {255, "S", {Goblin_Robot = 5, Goblin_Infentry = 10}},
    {310, "W", {Goblin_Purple = 14}},
    {365, "N", {Goblin_Warrior_RedEye = 8, Goblin_Witcher = 10}},
    {425, "NE", {Boss_FireMaster = 1, Goblin_Pig = 10}},
    {495, "S", {Goblin_AirBomb = 4, Goblin_AirCraft = 6, Goblin_Bomb_Ground = 9}},
    {555, "W", {Goblin_Tank = 3, Goblin_Truck = 4}},
    {615, "N", {Goblin_Warrior_RedEye = 11, Goblin_Purple = 5}},
    {680, "S", {Goblin_Skinny = 28, Goblin_Big = 6},
     "W", {Goblin_Purple = 10},
     "N", {Goblin_Warrior = 13},
     "NE", {Goblin_Pig = 13}},
    {750, "NE", {Boss_DarkDragon = 1, Goblin_AirCraft = 9},
     "S", {Goblin_Skinny = 35, Goblin_Warrior_RedEye = 7},
     say = {"Postman", "CastleIsland3"}},
}
