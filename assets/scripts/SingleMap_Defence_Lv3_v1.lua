-- Three roads: three gates, one purse.

require("shared/Level")

Level {
    gifts = {Tower_Cannon_Lv1 = 1, Rock = 30},
    say = {"Postman", "ThreeRoads1", "Merchant", "ThreeRoads2"},
    {50, "W", {Goblin_Skinny = 9}},
    {100, "NE", {Goblin_Skinny = 10, Goblin_Infentry = 4}},
    {150, "SE", {Goblin_Spear = 11, Goblin_Bolt = 5}, say = {"Honor", "ThreeRoads4"}},
    {200, "W", {Goblin_Skinny = 16, Goblin_Infentry = 9}},
    {250, "NE", {Goblin_Skinny = 47}, say = {"Honor", "ThreeRoads3"}},
    {300, "SE", {Goblin_Infentry = 13, Goblin_Bolt = 13}},
    {360, "W", {Goblin_Skinny = 20, Goblin_Warrior = 8}, "NE", {Goblin_Spear = 20}},
    {420, "W", {Goblin_Infentry = 14}, "NE", {Goblin_Infentry = 14}, "SE", {Goblin_Warrior = 8, Goblin_Bolt = 8}},
}
