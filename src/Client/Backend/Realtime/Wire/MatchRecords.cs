namespace Duskhollow;

// What a match tells its players. A missing member means that nothing has changed.

/// <summary>What everybody learns.</summary>
public sealed class PublicData
{
    public TimeData? timeData { get; set; }
    public GameDeckData? gameDeckData { get; set; }
    public RefereeData? refereeData { get; set; }
    public List<Dictionary<PlayerPublic, int>>? lsPlayerData { get; set; }

    /// <summary>What lies on whom, by the seat as text.</summary>
    public Dictionary<string, List<Ability.Code>>? dictPublicInfected { get; set; }

    public MicData? micData { get; set; }
    public VotingData? votingData { get; set; }
    public List<StageRecord>? lsStageRecord { get; set; }
    public BlasterBombData? blasterBombData { get; set; }
}

public sealed class TimeData
{
    public TimeSystem.Stage stage { get; set; }

    /// <summary>Milliseconds.</summary>
    public int stageDuration { get; set; }

    public int micTimeout { get; set; }
    public int nightCount { get; set; }
}

/// <summary>The roles that were dealt, one entry a card.</summary>
public sealed class GameDeckData
{
    public List<RoleCode> lsRole { get; set; } = [];
}

public sealed class RefereeData
{
    public GangCode winGang { get; set; }
}

/// <summary>Who holds which microphone; -1 for a free one.</summary>
public sealed class MicData
{
    public List<int> lsMic { get; set; } = [];
}

public sealed class VotingData
{
    public int minVotesToHang { get; set; }
}

public sealed class BlasterBombData
{
    public int blasterBombHolderSeatIndex { get; set; } = -1;
}

/// <summary>What only the player learns.</summary>
public sealed class PrivateData
{
    public Dictionary<PlayerPrivate, int>? playerData { get; set; }
    public List<Ability.Code>? lsInfected { get; set; }
}

public sealed class ZazovudaData
{
    public List<Dictionary<PlayerZazovuda, int>>? lsPlayerData { get; set; }
    public MicData? micData { get; set; }
}

public sealed class CupidData
{
    public List<Dictionary<PlayerCupid, int>>? lsPlayerData { get; set; }
}

public sealed class VampireData
{
    public List<Dictionary<PlayerVampire, int>>? lsPlayerData { get; set; }
}

public sealed class ReaperData
{
    public List<Dictionary<PlayerReaper, int>>? lsPlayerData { get; set; }
}

public sealed class LittleGirlData
{
    public List<Dictionary<PlayerLittleGirl, int>>? lsPlayerData { get; set; }
}

public sealed class BomberData
{
    public List<Dictionary<PlayerBomber, int>>? lsPlayerData { get; set; }
}

public sealed class HellData
{
    public MicData? micData { get; set; }
}

public sealed class InBedData
{
    public MicData? micData { get; set; }
}

public sealed class InJailData
{
    public MicData? micData { get; set; }
}

public sealed class SeerTrueSignData
{
    public int seatIndex { get; set; }
    public RoleCode targetRole { get; set; }
}

public sealed class SeerTrueSenseData
{
    public int seatIndex { get; set; }
    public SenseCode targetSense { get; set; }
}

/// <summary>Whether two players are on one side.</summary>
public sealed class DetectiveInvestigateData
{
    public int seatIndex1 { get; set; }
    public int seatIndex2 { get; set; }
    public bool isSameSide { get; set; }
}

public sealed class BeastTamerCastData
{
    public List<int> lsAdjacentSeatIndex { get; set => field = value ?? []; } = [];
    public bool isAdjacentToZazovuda { get; set; }
}

public sealed class SantaClausData
{
    public int sourceSeatIndex { get; set; }
    public int targetSeatIndex { get; set; }
}

public sealed class EmojiData
{
    public int seatIdx { get; set; }
    public string emoticonName { get; set => field = value ?? ""; } = "";

    /// <summary>1 for yes.</summary>
    public int isDead { get; set; }
}

public sealed class InGameChatMessageData
{
    public string message { get; set; } = "";
    public int seatIdx { get; set; }

    /// <summary>1 for yes.</summary>
    public int isDead { get; set; }

    /// <summary>1 for yes.</summary>
    public int isHideSeat { get; set; }

    /// <summary>A <see cref="TimeSystem.Stage"/>.</summary>
    public int stage { get; set; }

    /// <summary>A <see cref="VoiceChannel.Type"/>; the service spells it so.</summary>
    public int chanel { get; set; }

    public long timestamp { get; set; }
    public SnitchingStatus snitchingStatus { get; set; } = SnitchingStatus.NotSnitching;
}

public sealed class ThrowItemData
{
    public int seatIdxFrom { get; set; }
    public int seatIdxTo { get; set; }
    public string itemId { get; set => field = value ?? ""; } = "";
    public int quantity { get; set; }
}

/// <summary>The answer to a ping: where the match stands.</summary>
public sealed class PongInfo
{
    public bool isGameEnded { get; set; }
    public int gameId { get; set; }
    public string matchId { get; set; } = "";

    /// <summary>Key of the notice about the end; empty at a usual one.</summary>
    public string endDetail { get; set; } = "";

    /// <summary>Milliseconds.</summary>
    public float currentStageRemainTime { get; set; }

    public TimeSystem.Stage currentStage { get; set; }
}

/// <summary>Somebody takes an empty seat of a running match.</summary>
public sealed class HeroJoiningData
{
    public string playerId { get; set; } = "";
    public int peerId { get; set; }
    public int seatIndex { get; set; }
    public string displayName { get; set; } = "";
    public int level { get; set; }
    public PlayerAvatar? avatar { get; set; }
    public int vip { get; set; }
    public Dictionary<string, int>? skin { get; set; }
}

/// <summary>What a match has brought to the player.</summary>
public sealed class PlayerMatchReward
{
    public int gold { get; set; }
    public int exp { get; set; }
    public int trophy { get; set; }
    public int rank_point { get; set; }

    /// <summary>By the code of an event's currency.</summary>
    public Dictionary<string, int>? dictEventReward { get; set; }

    /// <summary>Clothes for a newcomer, by item.</summary>
    public List<string>? lsNewbieSkin { get; set; }

    public string matchShortCode { get; set; } = "";
    public RoleCode playerRole { get; set; }
    public GangCode winGang { get; set; }
    public GangCode playerGang { get; set; }
    public bool isWin { get; set; }
    public string matchId { get; set; } = "";
}
