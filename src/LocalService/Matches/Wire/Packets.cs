using System.Text.Json.Serialization;

namespace Duskhollow.LocalService;

/// <summary>A player's changed values, by the numbers of <see cref="PublicKey"/>, <see cref="PrivateKey"/> or a team's own list.</summary>
internal sealed class Row : Dictionary<int, int>;

/// <summary>Rows of the teams' own packets. Each team numbers its values in its own way, only the seat always comes first.</summary>
internal static class TeamRow
{
    /// <summary>A companion among lovers, vampires or reapers, and the mark that he wears.</summary>
    public static Row Of(int seat, RoleCode? role = null, AbilityCode? mark = null)
    {
        var row = new Row { [1] = seat };
        if (role is not null)
            row[2] = (int)role;
        if (mark is not null)
            row[3] = (int)mark;
        return row;
    }

    public static Row OfPack(int seat, RoleCode role) => new() { [1] = seat, [4] = (int)role };

    public static Row OfPackVote(int seat, int votesFor, int votes) => new() { [1] = seat, [2] = votesFor, [3] = votes };

    /// <summary>What the little girl sees of the pack's votes.</summary>
    public static Row OfVotes(int seat, int votes) => new() { [1] = seat, [2] = votes };

    public static Row OfBomb(int seat, bool bombed) => new() { [1] = seat, [2] = (int)(bombed ? AbilityCode.BomberPlaceBomb : AbilityCode.None) };
}

/// <summary>Numbers of the values that everybody may know of a player.</summary>
internal static class PublicKey
{
    public const int SeatIndex = 1;
    public const int PeerId = 2;
    public const int IsOnline = 3;
    public const int VillagerVotingIndex = 4;
    public const int VillagerVotedCount = 5;
    public const int IsAlive = 6;
    public const int DeadCause = 7;
    public const int RolePublic = 8;
    public const int IsWinner = 9;
    public const int DeadAtIteration = 10;
    public const int DeadStage = 11;
    public const int RoleOriginalPublic = 13;
    public const int ArmorManScarCount = 16;

    public const int Count = 17;
}

/// <summary>Numbers of the values that only the player himself knows.</summary>
internal static class PrivateKey
{
    public const int VoiceChannel = 2;
    public const int RoleNow = 3;
    public const int AbilityDay = 4;
    public const int AbilityNight = 5;
    public const int AbilityTarget1 = 6;
    public const int InfectingAbility = 7;
    public const int InfectingTarget = 8;
    public const int PermanentAbilityTarget1 = 12;
    public const int GangNow = 14;
    public const int ArmorManScarCount = 15;
    public const int SantaClausLastSendIteration = 16;
    public const int SantaClausTotalGiftSent = 17;
    public const int VampireRemainBite = 18;
    public const int LastNightPrimaryAbilityTarget = 20;
    public const int CastedAbilityToNight = 21;
    public const int AbilityNightSecond = 22;
    public const int PermanentTargetDayCount = 23;
    public const int AugurStarCount = 24;
    public const int LawyerRemainChance = 25;
    public const int BlasterBombRemainingTurn = 26;
    public const int PersistentAbilityTarget1 = 27;
    public const int GunnerRemainBullet = 28;

    public const int Count = 29;
}

/// <summary>One numbered packet in a player's stream. Its three members travel in this order.</summary>
internal sealed record PacketSentToPlayer(int PacketId, string TargetChannel, object Packet);

/// <summary>What changed for everybody. A member that isn't set isn't sent, and means no change.</summary>
internal sealed record PublicData
{
    public TimeData? TimeData { get; init; }

    public GameDeckData? GameDeckData { get; init; }

    public RefereeData? RefereeData { get; init; }

    public IReadOnlyList<Row>? LsPlayerData { get; init; }

    public Dictionary<string, AbilityCode[]>? DictPublicInfected { get; init; }

    public MicData? MicData { get; init; }

    public VotingData? VotingData { get; init; }

    public IReadOnlyList<StageRecord>? LsStageRecord { get; init; }

    public BlasterBombData? BlasterBombData { get; init; }
}

internal sealed record TimeData(Stage Stage, int StageDuration, int MicTimeout, int NightCount);

internal sealed record GameDeckData(IReadOnlyList<RoleCode> LsRole);

internal sealed record RefereeData(GangCode WinGang);

internal sealed record VotingData(int MinVotesToHang);

/// <summary>The seats at a channel's three microphones; -1 for a free one.</summary>
internal sealed record MicData(IReadOnlyList<int> LsMic);

internal sealed record BlasterBombData(int BlasterBombHolderSeatIndex);

/// <summary>What changed for one player alone.</summary>
internal sealed record PrivateData
{
    public Row? PlayerData { get; init; }

    public IReadOnlyList<AbilityCode>? LsInfected { get; init; }
}

internal sealed record ZazovudaData
{
    public IReadOnlyList<Row>? LsPlayerData { get; init; }

    public MicData? MicData { get; init; }
}

internal sealed record CupidData(IReadOnlyList<Row> LsPlayerData);

internal sealed record VampireData(IReadOnlyList<Row> LsPlayerData);

internal sealed record ReaperData(IReadOnlyList<Row> LsPlayerData);

internal sealed record LittleGirlData(IReadOnlyList<Row> LsPlayerData);

internal sealed record BomberData(IReadOnlyList<Row> LsPlayerData);

internal sealed record HellData(MicData MicData);

internal sealed record InJailData(MicData MicData);

internal sealed record InBedData(MicData MicData);

internal sealed record SeerTrueSignData(int SeatIndex, RoleCode TargetRole);

internal sealed record SeerTrueSenseData(int SeatIndex, int TargetSense);

internal sealed record DetectiveInvestigateData(int SeatIndex1, int SeatIndex2, bool IsSameSide);

internal sealed record InspectorInvestigateData(int SeatIndex1, int SeatIndex2, bool IsSameSide);

internal sealed record BeastTamerCastData(IReadOnlyList<int> LsAdjacentSeatIndex, bool IsAdjacentToZazovuda);

/// <summary>A seat that only shows fire. It travels as a bare number.</summary>
internal sealed record ShamanTarget(int SeatIndex);

internal sealed record SantaClausData(int SourceSeatIndex, int TargetSeatIndex);

internal sealed record EmojiData(int SeatIdx, string EmoticonName, int IsDead);

internal sealed record ThrowItemData(int SeatIdxFrom, int SeatIdxTo, string ItemId, int Quantity);

internal sealed record InGameChatMessageData(string Message, int SeatIdx, int IsDead, int IsHideSeat, Stage Stage, VoiceChannel Chanel, long Timestamp)
{
    public int SnitchingStatus { get; init; } = -1;

    /// <summary>What a computer player means by the line, for those of its kind; it stays in the service.</summary>
    [JsonIgnore]
    public Remark? Meaning { get; init; }
}

/// <summary>The service had to give the match up. It travels as a bare number, without an envelope.</summary>
internal sealed record MatchDropped
{
    public const string Channel = "BeforeDestroy";

    /// <summary>The match is over.</summary>
    public const int Over = 1;

    /// <summary>A fault has ended it; everybody was paid for a draw.</summary>
    public const int Lost = 2;
}

internal sealed record PongInfo(bool IsGameEnded, int GameId, string MatchId, string EndDetail, Stage CurrentStage, float CurrentStageRemainTime);

/// <summary>What a match brought to one player. The client swaps trophies and ranked points when it reads them, so they stand crossed here.</summary>
internal sealed record PlayerMatchReward(
    string MatchId,
    bool IsWin,
    int Exp,
    int Gold,
    int Trophy,
    [property: JsonPropertyName("rank_point")] int RankPoint,
    RoleCode PlayerRole,
    GangCode WinGang,
    GangCode PlayerGang,
    string MatchShortCode)
{
    public Dictionary<string, int> DictEventReward { get; init; } = [];

    public IReadOnlyList<string> LsNewbieSkin { get; init; } = [];
}

internal sealed record HeroJoiningData(
    string PlayerId,
    int PeerId,
    int SeatIndex,
    string DisplayName,
    int Level,
    Dictionary<string, object> Avatar,
    int Vip,
    Dictionary<string, int> Skin);

/// <summary>One thing that happened: the key of its text and the values that go into it.</summary>
internal sealed record StageEvent(string LocalizeKey, Dictionary<string, object> DictLocalizeKeyValue)
{
    public StageEvent(string localizeKey, params (string Name, object Value)[] values)
        : this(localizeKey, values.ToDictionary(value => value.Name, value => value.Value))
    {
    }
}

internal sealed record StageRecord(Stage Stage, int Iteration, List<StageEvent> LsStageEvent);
