-- The endless road: it never stops, and calling early pays double.

require("shared/Level")

Level {
    pays = 60,
    early = 4,
    drawn = {waves = 14, first = 15, every = 30, score = 38, more = 12},
}
