-- The mouth of a railway: its player whistles, and a train comes out. One that gets through brings half of the fare back.

function Init()
    LowAPI.UpdateCustomBtnInfo(Share.Host_InstanceID, {
        UID = "Whistle", Title = "Operate/Whistle", Icon = "Train_Hit",
        LuaCallback = "Whistle", CostType = "Gold", CostNum = 30, CD = 20,
    })
end

function Whistle()
    CMD("SendUnit", "Train_Hit", 1)
end

function OnTrainEnter(_, faction, kind)
    if kind == "Train_Hit" then CMD("Reward", "Gold", 15, "Influence", faction) end
end
