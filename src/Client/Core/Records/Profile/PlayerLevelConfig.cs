namespace Duskhollow;

/// <summary>The points that levels need.</summary>
public sealed class PlayerLevelConfig
{
    /// <summary>By level, "1" to "7"; "uper" is what each further one needs.</summary>
    public Dictionary<string, int> level { get; set; } = [];
    public Dictionary<int, int> vip { get; set; } = [];
}
