-- A big rock on its hill: its player lets it roll.

function Init()
    LowAPI.UpdateCustomBtnInfo(Share.Host_InstanceID, {
        UID = "Roll", Title = "Operate/Roll", Icon = "Env_HillTrap_BigRock",
        LuaCallback = "Roll", CostType = "Gold", CostNum = 40, CD = 30,
    })
end

function Roll()
    CMD("Event", "Self", "Default")
end
