-- Bare rock: valleys made for rocks that roll.

require("shared/Level")

Level {
    gifts = {Gold = 200, Rock = 50, Env_HillTrap_BigRock = 3},
    drawn = {waves = 10, first = 50, every = 50, score = 15, more = 11, boss = "Boss_RockMan"},
}
