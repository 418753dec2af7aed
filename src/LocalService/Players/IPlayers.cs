namespace Duskhollow.LocalService;

/// <summary>What the matches and sockets need of the players' book.</summary>
public interface IPlayers
{
    /// <summary>The player with this id, as others may see him.</summary>
    PlayerCard? Find(string playerId);

    /// <summary>The player whom an access token names, when it is genuine and not expired.</summary>
    string? FromAccessToken(string? token);

    /// <summary>Books what a match brought and returns what was really paid, after the daily limits.</summary>
    MatchPay Pay(string playerId, MatchOutcome outcome);

    /// <summary>Counts a match in the profile of a villager who was in it.</summary>
    void Count(string villagerId, MatchOutcome outcome)
    {
    }

    /// <summary>Whether two players are friends.</summary>
    bool AreFriends(string playerId, string otherId) => false;

    /// <summary>He came back to a match that was lost, and was told so there: he needs no letter about it.</summary>
    void ToldOfLoss(string playerId);

    /// <summary>Tells somebody who has gone home before the end what the match has brought him, now or when he is back.</summary>
    void Tell(string playerId, LateReward reward);

    /// <summary>
    /// Takes something that flies to another player in a match out of somebody's things: a missile, or a gift that he has just
    /// paid for. False when he has none.
    /// </summary>
    bool Throw(string playerId, string targetId, string itemId, int quantity);

    /// <summary>Puts gold aside for a match that is yet to come; false when there isn't enough, and then nothing is taken.</summary>
    bool Stake(string playerId, int gold);

    /// <summary>The match has come, and what was put aside for it is paid; or none comes, and it is the player's again.</summary>
    void EndStake(string playerId, int gold, bool matchCame);

    /// <summary>Gives back what was put aside for matches that never came, because the service had to stop.</summary>
    void GiveStakesBack();
}

/// <summary>A player as he is shown in lobbies and matches. <paramref name="Equip"/> is his wardrobe record as JSON text.</summary>
public sealed record PlayerCard(
    string PlayerId,
    string DisplayName,
    int Level,
    int Vip,
    int Trophy,
    string Server,
    string Avatar,
    string Frame,
    string Equip,
    string Gender)
{
    /// <summary>The badge that he wears; empty for none.</summary>
    public string Badge { get; init; } = "";

    /// <summary>Whether he is the most loved of all, and wears the crown for it.</summary>
    public bool HasCrown { get; init; }

    /// <summary>How many matches he has finished; the first few are easier.</summary>
    public int Matches { get; init; }

    /// <summary>The number of the role that he played last; 0 before his first match.</summary>
    public int LastRole { get; init; }
}

/// <summary>How a match ended for one player. <paramref name="Mode"/> is the queue's name, such as "TextMatch".</summary>
public sealed record MatchOutcome(string MatchId, string Mode, bool Won, bool Drawn, bool Alive, bool Alone, int Role, int Gang, DateTimeOffset Ended)
{
    /// <summary>The gang that has won, by its number; 0 for none.</summary>
    public int Winner { get; init; }

    /// <summary>Nobody sat at the table whom his side would have had to beat: there is nothing to pay for.</summary>
    public bool IsUnopposed { get; init; }

    /// <summary>He left alive, or was removed: no reward, and points lost in a ranked match.</summary>
    public bool Left { get; init; }

    /// <summary>The match couldn't be finished, and he wasn't there to see it: a letter tells him.</summary>
    public bool LostUnseen { get; init; }

    /// <summary>He had died and left before the end: no video is offered after it.</summary>
    public bool WentHome { get; init; }

    /// <summary>Everybody else who sat in the match; friends grow closer by it.</summary>
    public IReadOnlyList<string> Others { get; init; } = [];

    /// <summary>
    /// How often he did what quests and badges count: "ThrowWeapon", "ThrowTomato", "DieFirst", "Survive", "WinAsLover",
    /// "WinDead", "SeerFind", "ShotHit", "GoodVote", "UseMic", "ChatInMatch".
    /// </summary>
    public IReadOnlyDictionary<string, int> Deeds { get; init; } = new Dictionary<string, int>();
}

/// <summary>How a match has ended without a player who had died in it. <paramref name="Winner"/> is the gang's number.</summary>
public sealed record LateReward(string MatchId, bool Won, int Role, int Winner, MatchPay Pay);

/// <summary>What a match paid.</summary>
public sealed record MatchPay(int Experience, int Gold, int Trophy, int RankPointChange)
{
    /// <summary>Clothes that a newcomer gets with it.</summary>
    public IReadOnlyList<string> Clothes { get; init; } = [];

    /// <summary>Money of running events, by its code.</summary>
    public Dictionary<string, int> EventMoney { get; init; } = [];
}
