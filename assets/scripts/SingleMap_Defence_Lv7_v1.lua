-- High country: machines, and the iron that they leave behind.

require("shared/Level")

Level {
    gifts = {Tower_Sniper_Lv1 = 1, Iron = 24, Gold = 300},
    say = {"Honor", "HighCountry1", "Merchant", "HighCountry2"},
    {50, "W", {Goblin_Skinny = 16}},
    {100, "NW", {Goblin_Infentry = 10}},
    {150, "NE", {Goblin_Robot = 3}},
    {200, "S", {Goblin_Warrior = 8, Goblin_Bolt = 5}},
    {255, "W", {Goblin_Truck = 5}},
    {310, "NW", {Goblin_Robot = 4, Goblin_Infentry = 10}},
    {365, "NE", {Goblin_Catapult = 3, Goblin_Warrior = 12}},
    {425, "S", {Goblin_Truck = 5, Goblin_Bee = 7}},
    {485, "W", {Goblin_Tank = 4, Goblin_Big = 5}},
    {550, "NE", {Goblin_Warrior = 11, Goblin_Robot = 4}, "S", {Goblin_Pig = 11}},
    {615, "NW", {Boss_Tank = 1, Goblin_Robot = 5}, say = {"Postman", "HighCountry3"}},
}
