-- Stone hills: let the hill do it.

require("shared/Level")

Level {
    gifts = {Env_HillTrap_BigRock = 2, Gold = 200},
    say = {"Merchant", "StoneHills1", "Honor", "StoneHills2"},
    {50, "NE", {Goblin_Skinny = 14}},
    {95, "S", {Goblin_Big = 3}},
    {140, "NW", {Goblin_Spear = 17, Goblin_Bolt = 5}, say = {"Honor", "StoneHills4"}},
    {185, "NE", {Goblin_Infentry = 9, Goblin_Big = 5}},
    {235, "S", {Goblin_Warrior = 9, Goblin_Breaker = 4}},
    {285, "NW", {Goblin_Skinny = 36, Goblin_Bolt = 16}},
    {335, "NE", {Goblin_Warrior = 14, Goblin_Big = 8}},
    {390, "S", {Goblin_Breaker = 8, Goblin_Infentry = 18}},
    {445, "NW", {Boss_RockMan = 1, Goblin_Infentry = 27}, say = {"Postman", "StoneHills3"}},
    {485, "S", {Goblin_Warrior = 13, Goblin_Breaker = 7}},
}
