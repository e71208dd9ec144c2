-- Stone hills: let the hill do it.

require("shared/Level")

Level {
    gifts = {Env_HillTrap_BigRock = 2, Gold = 300},
    home = {45, 47},
    places = {CastleDoor = {45, 44}},
    say = {"Merchant", "StoneHills1", "Honor", "StoneHills2"},
    {50, "NE", {Goblin_Skinny = 14}},
    {95, "S", {Goblin_Big = 3}},
    {140, "NW", {Goblin_Spear = 19, Goblin_Bolt = 6}, say = {"Honor", "StoneHills4"}},
    {185, "NE", {Goblin_Infentry = 10, Goblin_Big = 6}},
    {235, "S", {Goblin_Warrior = 10, Goblin_Breaker = 5}},
    {285, "NW", {Goblin_Skinny = 43, Goblin_Bolt = 19}},
    {335, "NE", {Goblin_Warrior = 17, Goblin_Big = 10}},
    {390, "S", {Goblin_Breaker = 5, Goblin_Infentry = 19},
     "CastleDoor", {Goblin_Breaker = 4}, look = {45, 44}, say = {"Honor", "StoneHills5"}},
    {445, "NW", {Boss_RockMan = 1, Goblin_Infentry = 34}, say = {"Postman", "StoneHills3"}},
    {485, "S", {Goblin_Warrior = 17, Goblin_Breaker = 9}},
}
