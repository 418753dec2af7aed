namespace Duskhollow.LocalService;

/// <summary>What happened in a match, stage by stage, as its history shows it afterwards.</summary>
internal sealed class Story
{
    private readonly List<StageRecord> chapters = [];

    public IReadOnlyList<StageRecord> Chapters => chapters;

    public void Begin(Stage stage, int night) => chapters.Add(new StageRecord(stage, night, []));

    /// <summary>
    /// Adds a line to the running stage, after what has caused it. The client puts deeds before the rest, by their seats, and
    /// keeps this order otherwise.
    /// </summary>
    public void Add(string key, params (string Name, object Value)[] values)
    {
        if (chapters.Count > 0)
            chapters[^1].LsStageEvent.Add(new StageEvent(key, values));
    }

    /// <summary>A potion that saves nobody is still there, so it isn't told like a deed that is done.</summary>
    public void Aim(Seat seat, AbilityCode ability, int target)
    {
        var key = ability switch
        {
            AbilityCode.WitchRevival => "HISTORY_POTION_READY",
            AbilityCode.WitchKill => "HISTORY_POISON",
            AbilityCode.BodyguardProtect or AbilityCode.ProtectorProtect or AbilityCode.AngelProtect => "HISTORY_GUARD",
            _ => "HISTORY_ABILITY_TARGET",
        };
        Add(key, ("sourceRoleCode", seat.Role), ("sourceAbilityCode", ability), ("targetSeatIndex", target), ("sourceSeatIndex", seat.Index));
    }

    /// <summary>Whom the poison was for has been voted out before it worked.</summary>
    public void CameTooLate(Seat witch)
    {
        var lines = chapters[^1].LsStageEvent;
        var told = lines.FindIndex(line => line.LocalizeKey == "HISTORY_POISON" && line.DictLocalizeKeyValue["sourceSeatIndex"].Equals(witch.Index));
        if (told >= 0)
            lines[told] = lines[told] with { LocalizeKey = "HISTORY_POISON_LATE" };
    }

    public void Deed(Seat seat, AbilityCode ability) =>
        Add("HISTORY_ABILITY", ("sourceRoleCode", seat.Role), ("sourceAbilityCode", ability), ("sourceSeatIndex", seat.Index));

    public void Saved(Seat seat, AbilityCode ability) =>
        Add("HISTORY_SAVED", ("sourceAbilityCode", ability), ("targetSeatIndex", seat.Index));

    public void NewRole(Seat seat) => Add("HISTORY_NEW_ROLE", ("targetRoleCode", seat.Role), ("targetSeatIndex", seat.Index));

    public void NewGang(Seat seat) => Add("HISTORY_NEW_GANG", ("targetGangCode", seat.Gang), ("targetSeatIndex", seat.Index));
}
