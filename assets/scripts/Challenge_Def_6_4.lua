-- The giant's island: three giants; the third one ends it.

require("shared/Level")

Level {
    gifts = {Gold = 700},
    bosses = 3,
    drawn = {waves = 12, first = 50, every = 50, score = 17, more = 10, boss = "Boss_RockMan", bossEvery = 4},
}
