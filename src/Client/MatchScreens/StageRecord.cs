namespace Duskhollow;

/// <summary>What happened in one night, day or other stage of a match.</summary>
public sealed class StageRecord
{
    public TimeSystem.Stage stage { get; set; }

    /// <summary>Number of the night or day.</summary>
    public int iteration { get; set; }

    public List<StageEvent> lsStageEvent { get; set; } = [];
}

/// <summary>One event of a match: a text by its key, and the values for its gaps in the order of the service.</summary>
public sealed class StageEvent
{
    public string localizeKey { get; set; } = "";
    public Dictionary<string, object?> dictLocalizeKeyValue { get; set; } = [];
}
