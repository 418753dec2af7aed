/*
 * Holds the settings of a betting table as plain data, nested from QBTConfig through QBTSetting
 * into a server half with the timing and a client half with thresholds, minimums and amounts.
 * Nothing here checks or fills in values.
 */
namespace Duskhollow;

/// <summary>The betting table.</summary>
public sealed class QBTConfig
{
    public string? uid { get; set; }
    /// <summary>
    /// Null until set, like the objects nested below it, so test each level before reading on.
    /// </summary>
    public QBTSetting? setting { get; set; }
}

public sealed class QBTSetting
{
    public QBTServerSetting? server { get; set; }
    public QBTClientSetting? client { get; set; }
}

/// <summary>When bets are taken.</summary>
public sealed class QBTServerSetting
{
    public long betDuration { get; set; }
    public long delayBeforeOpen { get; set; }
    public long delayAfterOpen { get; set; }
}

public sealed class QBTClientSetting
{
    public long clientGetDelayAfterOpen { get; set; }
    public QBTBetSetting? betSetting { get; set; }
    public int goldThreshold { get; set; }
    public int gemThreshold { get; set; }
    public float durationPerBet { get; set; }
    public int minGemPerBet { get; set; }
    public int minGoldPerBet { get; set; }
    public long timeLimitPerRequest { get; set; }
}

/// <summary>The amounts that can be bet.</summary>
public sealed class QBTBetSetting
{
    /// <summary>
    /// Null, not empty, when no amounts were given.
    /// </summary>
    public List<int>? lsGoldBet { get; set; }
    public List<int>? lsGemBet { get; set; }
}
