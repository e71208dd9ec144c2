-- The first coins: ground for four towers, and nothing but kills pays.

require("shared/Level")

Level {
    drawn = {waves = 10, first = 15, every = 50, score = 26, more = 10},
}
