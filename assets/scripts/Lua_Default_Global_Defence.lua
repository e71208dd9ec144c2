-- The goblins of a map that has no story of its own: each wave is stronger than the last, and when the boss has come
-- and fallen, the map is won.

local FIRST_WAVE = 75   -- seconds until it comes, and between the others
local BETWEEN_WAVES = 55
local LAST_WAVE = 12

-- Who comes: new kinds join from a wave on.
local KINDS = {
    {from = 1, icon = "Ground", units = "初"},
    {from = 4, icon = "Random", units = "初#辅"},
    {from = 7, icon = "Fly", units = "初#中#飞"},
    {from = 10, icon = "Random", units = "初#中#高#辅#飞"},
}

wave = 0

function Init()
    Announce(FIRST_WAVE)
end

function Announce(seconds)
    wave = wave + 1
    local kind = KINDS[1]
    for _, candidate in ipairs(KINDS) do
        if wave >= candidate.from then kind = candidate end
    end
    if wave == LAST_WAVE then
        CMD("Wait_Alert", seconds, "Boss", false)
        CMD("SendUnit", LowAPI.GetRandomBossID(), 1)
    else
        CMD("Wait_Alert", seconds, kind.icon, false)
        CMD("SendUnit", "Score", Strength(wave), kind.units)
    end
    if wave < LAST_WAVE then CMD("Callback", "Announce", BETWEEN_WAVES) end
end

function Strength(number)
    return 6 + 3 * number + number * number // 6
end
