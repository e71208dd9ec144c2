-- The goblins of a tower-defence map that has no story of its own: wave after wave along the road, and a boss at the
-- end. When it has fallen, the map is won.

local FIRST_WAVE = 40   -- seconds until it comes, and between the others
local BETWEEN_WAVES = 30
local LAST_WAVE = 15

wave = 0

function Init()
    Announce(FIRST_WAVE)
end

function Announce(seconds)
    wave = wave + 1
    if wave == LAST_WAVE then
        CMD("Wait_Alert", seconds, "Boss", false)
        CMD("SendUnit", LowAPI.GetRandomBossID(), 1)
    else
        CMD("Wait_Alert", seconds, "Ground", false)
    end
    CMD("SendUnit", "Score", 6 + 3 * wave + wave * wave // 5, wave < 7 and "初" or "初#中#辅")
    if wave < LAST_WAVE then CMD("Callback", "Announce", BETWEEN_WAVES) end
end
