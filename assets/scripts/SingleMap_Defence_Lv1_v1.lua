-- First island: gold first, then towers. Waves from both sides, and at the end a postman of stone who carries a letter.

local WAVES = {
    {pause = 55, units = {Goblin_Skinny = 5}},
    {pause = 50, units = {Goblin_Skinny = 7}},
    {pause = 50, units = {Goblin_Skinny = 11}},
    {pause = 50, units = {Goblin_Skinny = 11, Goblin_Spear = 5}},
    {pause = 50, units = {Goblin_Skinny = 18, Goblin_Spear = 7}},
    {pause = 50, units = {Goblin_Skinny = 20, Goblin_Spear = 6}},
    {pause = 65, units = {Special_RockMan_SendLetter = 1}, icon = "Special_RockMan_SendLetter"},
}

function Init()
    Wave(1)
end

function Wave(number)
    local wave = WAVES[number]
    CMD("Wait_Alert", wave.pause, wave.icon or "Ground", false, "Early")
    for unit, count in pairs(wave.units) do CMD("SendUnit", unit, count, "wave" .. number) end
    if WAVES[number + 1] then
        CMD("Callback", "Wave", number + 1)
    else
        CMD("Wait", "Delay", 3)
        CMD("Callback", "Last", number)
    end
end

-- Two gold for each second that the players save
function Early(faction, part)
    CMD("Reward", "Gold", 100 * part, "Influence", faction)
end

-- Won when nobody of the last wave is left
function Last(number)
    if LowAPI.GetObjectCount("Default_BadGuy", "wave" .. number) == 0 then
        LowAPI.SetInfluenceWinLose("Default_GoodGuy", true)
    else
        CMD("Wait", "Delay", 2)
        CMD("Callback", "Last", number)
    end
end
