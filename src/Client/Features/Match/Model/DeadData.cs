namespace Duskhollow;

/// <summary>How a player died.</summary>
public sealed class DeadData
{
    public string info { get; set; } = "";
    public GamePlayer.DeathCause deathCause { get; set; }
    public TimeSystem.Stage gameStage { get; set; }

    /// <summary>Number of that night or day.</summary>
    public int numberTime { get; set; }
}
