-- Not a single forest: what one brings is all there is.

require("shared/Level")

Level {
    gifts = {Wood = 170},
    drawn = {waves = 8, first = 50, every = 42, score = 14, more = 16},
}
