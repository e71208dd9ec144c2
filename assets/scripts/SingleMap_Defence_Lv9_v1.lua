-- Castle island: everything, from everywhere.

require("shared/Level")

Level {
    gifts = {Gold = 1100, Wood = 60, Rock = 50, Iron = 30},
    bosses = 2,
    home = {76, 74},
    places = {CastleDoor = {76, 71}},
    say = {"Honor", "CastleIsland1", "Merchant", "CastleIsland2"},
    farewell = {"Honor", "CastleIsland6", "Honor", "CastleIsland4"},
    {50, "S", {Goblin_Skinny = 20}},
    {100, "W", {Goblin_Infentry = 10, Goblin_Bolt = 8}},
    {150, "N", {Goblin_Warrior = 10, Goblin_Spear = 8}},
    {200, "NE", {Goblin_Pig = 14, Goblin_Bee = 8}},
    {255, "S", {Goblin_Robot = 4, Goblin_Infentry = 10}},
    {310, "W", {Goblin_Purple = 14}},
    {365, "N", {Goblin_Warrior_RedEye = 7, Goblin_Witcher = 7}},
    {425, "NE", {Boss_FireMaster = 1, Goblin_Pig = 8}},
    {495, "S", {Goblin_AirBomb = 3, Goblin_AirCraft = 5, Goblin_Bomb_Ground = 9}},
    {555, "W", {Goblin_Tank = 2, Goblin_Truck = 4}},
    {615, "N", {Goblin_Warrior_RedEye = 8, Goblin_Purple = 4}},
    {680, "S", {Goblin_Skinny = 25, Goblin_Big = 4},
     "W", {Goblin_Purple = 8},
     "N", {Goblin_Warrior = 10},
     "NE", {Goblin_Pig = 10},
     "CastleDoor", {Goblin_Breaker = 6}, look = {76, 71}, say = {"Honor", "CastleIsland5"}},
    {750, "NE", {Boss_DarkDragon = 1, Goblin_AirCraft = 8},
     "S", {Goblin_Skinny = 32, Goblin_Warrior_RedEye = 6},
     say = {"Postman", "CastleIsland3"}},
}
