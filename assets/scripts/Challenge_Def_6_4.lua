-- The giant's island: three giants; the third one ends it.

require("shared/Level")

Level {
    gifts = {Gold = 900},
    bosses = 3,
    drawn = {waves = 12, first = 50, every = 50, score = 14, more = 8, boss = "Boss_RockMan", bossEvery = 4},
}
