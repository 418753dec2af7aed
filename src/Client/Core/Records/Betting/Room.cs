namespace Duskhollow.QBT;

/// <summary>A betting table with the people round it. Times are seconds of the server's clock.</summary>
public sealed class Room
{
    /// <summary>Goes back with every request.</summary>
    public string id { get; set; } = "";

    /// <summary>"GL" for gold, "GM" for gems.</summary>
    public string playCurrency { get; set; } = "";

    public Dictionary<string, PlayerData> dictPlayer { get; set; } = [];
    public int playerCount { get; set; }

    /// <summary>The round that takes bets, or is about to.</summary>
    public PlayTable currentPlayTable { get; set; } = new();

    /// <summary>The round that is over, with its dice.</summary>
    public PlayTable? lastPlayTable { get; set; }

    public long tsNow { get; set; }
    public long estimatedServerTime { get; set; }
}

/// <summary>One round.</summary>
public sealed class PlayTable
{
    /// <summary>Bets are taken from here on. Two tables with the same time are the same round.</summary>
    public long tsStartReceiveBet { get; set; }

    public long tsStopReceiveBet { get; set; }
    public long tsOpen { get; set; }
    public RoundResult? result { get; set; }
    public BetData? dictPlayerBet { get; set; }
}

/// <summary>Somebody at the table.</summary>
public sealed class PlayerData
{
    public string playerId { get; set; } = "";
    public string displayName { get; set; } = "";
    public long tsLastCommand { get; set; }
    public Dictionary<string, string>? externalIds { get; set; }
    public PlayfabPlayerAvatar? avatar { get; set; }

    /// <summary>What the player has left of the table's currency: stakes of the open round are gone from it.</summary>
    public int budget { get; set; }
}

/// <summary>All stakes of a round: by player, then by target.</summary>
public sealed class BetData : Dictionary<string, Dictionary<string, PlayerBetData>?>;

/// <summary>All that a player has staked on one target.</summary>
public sealed class PlayerBetData
{
    public string playerId { get; set; } = "";
    public int amount { get; set; }
    public string betTarget { get; set; } = "";
}

/// <summary>How many dice show each target.</summary>
public sealed class RoundResult : Dictionary<string, int>;

/// <summary>Stakes that the player has put down and the server doesn't know yet, in the order in which the targets were chosen.</summary>
public sealed class MineBet
{
    public OrderedDictionary<string, int> dictBet { get; private set; } = [];

    public int totalBetAmount { get; private set; }

    public bool IsEmpty => totalBetAmount < 1 || dictBet.Count == 0;

    public void Add(string target, int amount)
    {
        dictBet[target] = dictBet.GetValueOrDefault(target) + amount;
        totalBetAmount += amount;
    }

    public void Reset() => (dictBet, totalBetAmount) = ([], 0);
}

/// <summary>What a player says who sits down.</summary>
public sealed record JoiningData(string playCurrency);

/// <summary>A line of the table's chat.</summary>
public sealed record ChatData(string message);
