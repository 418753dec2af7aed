namespace Duskhollow;

/// <summary>Where a set of skins comes from.</summary>
public enum SkinSetType
{
    Zodiac = 0,
    BattlePass = 1,
    Event = 2,
    None = 3,
}

/// <summary>Skins that belong together.</summary>
public sealed class SkinSetData
{
    public string id { get; set; } = "";
    public SkinSetType type { get; set; }

    /// <summary>Until when it counts as new, in Unix seconds.</summary>
    public long tsExpiredNewStatus { get; set; }
}
