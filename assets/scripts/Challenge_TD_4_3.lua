-- The endless road: it never stops, and calling early pays double.

require("shared/Level")

Level {
    early = 4,
    drawn = {waves = 16, first = 40, every = 30, score = 38, more = 10},
}
