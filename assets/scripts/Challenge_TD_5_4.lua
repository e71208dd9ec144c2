-- The last stand: thieves are nearly inside, then no pause.

require("shared/Level")

Level {
    pays = 60,
    drawn = {waves = 14, first = 40, every = 30, score = 76, more = 41, boss = "Boss_FireMaster"},
}
