-- Stone hills: let the hill do it.

require("shared/Level")

Level {
    gifts = {Env_HillTrap_BigRock = 2, Gold = 200},
    say = {"Merchant", "StoneHills1", "Honor", "StoneHills2"},
    {50, "NE", {Goblin_Skinny = 14}},
    {100, "S", {Goblin_Big = 3}},
    {150, "NW", {Goblin_Spear = 20, Goblin_Bolt = 6}},
    {200, "NE", {Goblin_Infentry = 11, Goblin_Big = 7}},
    {255, "S", {Goblin_Warrior = 12, Goblin_Breaker = 5}},
    {310, "NW", {Goblin_Skinny = 41, Goblin_Bolt = 20}},
    {365, "NE", {Goblin_Warrior = 15, Goblin_Big = 9}},
    {425, "S", {Goblin_Breaker = 9, Goblin_Infentry = 18}},
    {485, "NW", {Boss_RockMan = 1, Goblin_Infentry = 28}, say = {"Postman", "StoneHills3"}},
    {530, "S", {Goblin_Warrior = 11, Goblin_Breaker = 6}},
}
