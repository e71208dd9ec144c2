-- Stone hills: let the hill do it.

require("shared/Level")

Level {
    gifts = {Env_HillTrap_BigRock = 2, Gold = 200},
    say = {"Merchant", "StoneHills1", "Honor", "StoneHills2"},
    {50, "NE", {Goblin_Skinny = 14}},
    {100, "S", {Goblin_Big = 3}},
    {150, "NW", {Goblin_Spear = 16, Goblin_Bolt = 5}},
    {200, "NE", {Goblin_Infentry = 8, Goblin_Big = 5}},
    {255, "S", {Goblin_Warrior = 8, Goblin_Breaker = 3}},
    {310, "NW", {Goblin_Skinny = 25, Goblin_Bolt = 12}},
    {365, "NE", {Goblin_Warrior = 10, Goblin_Big = 7}},
    {425, "S", {Goblin_Breaker = 8, Goblin_Infentry = 12}},
    {485, "NW", {Boss_RockMan = 1, Goblin_Infentry = 20}, say = {"Postman", "StoneHills3"}},
}
