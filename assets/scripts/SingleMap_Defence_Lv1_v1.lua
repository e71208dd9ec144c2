-- First island: gold first, then towers. At the end comes a postman of stone, and he carries a letter.

require("shared/Level")

Level {
    say = {"Honor", "FirstIsland1", "Honor", "FirstIsland2", "Honor", "FirstIsland3"},
    {55, "W", {Goblin_Skinny = 5}},
    {105, "E", {Goblin_Skinny = 7}, say = {"Honor", "FirstIsland4"}},
    {155, "W", {Goblin_Skinny = 11}},
    {205, "E", {Goblin_Skinny = 11, Goblin_Spear = 5}},
    {255, "W", {Goblin_Skinny = 18, Goblin_Spear = 7}},
    {305, "W", {Goblin_Skinny = 10, Goblin_Spear = 3}, "E", {Goblin_Skinny = 10, Goblin_Spear = 3}},
    {370, "E", {Special_RockMan_SendLetter = 1}, say = {"Honor", "FirstIsland5"}},
}
