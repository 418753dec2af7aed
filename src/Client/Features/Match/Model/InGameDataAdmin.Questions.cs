namespace Duskhollow;

// What others ask of the match.
public sealed partial class InGameDataAdmin
{
    // in the order in which they came
    private readonly List<Routine> waitForSeat = [];
    private readonly List<Routine> waitForRole = [];

    public bool IsHasPlayerControllerMine() => playerControllerMine.Exists();

    public bool IsHasRolePlayerControllerMine() => playerControllerMine.Exists() && playerControllerMine.playerData.roleCode != RoleCode.Unknown;

    /// <summary>A routine for the caller to start: it calls back as soon as the own seat is there, so that everything happens in the order in which it was told.</summary>
    public Func<Routine, Task> WaitHasPlayerControllerMine(Action? callback) => WaitFor(IsHasPlayerControllerMine, waitForSeat, callback);

    /// <summary>A routine for the caller to start: it calls back as soon as the own role is known.</summary>
    public Func<Routine, Task> WaitHasRolePlayerControllerMine(Action? callback) => WaitFor(IsHasRolePlayerControllerMine, waitForRole, callback);

    /// <summary>Whether the player has no voice today. Among the spirits, and when the match is over, everybody has one.</summary>
    public bool IsMuted => gameStage != TimeSystem.Stage.End && playerControllerMine is { isDead: false, playerData.isSilencerMuted: true };

    /// <summary>Whether the living don't see what the spirits do. When the match is over, everybody sees everything.</summary>
    public bool AreSpiritsApart => gameStage != TimeSystem.Stage.End;

    public bool IsPlayerMineInMic() => playerControllerMine is { } mine && lsMicSeat.Contains(mine.playerData.seatIdx);

    /// <summary>The seat of an index that came from outside; null when there is none.</summary>
    public PlayerController? GetSeat(int seatIndex) => seatIndex >= 0 && seatIndex < lsPlayerController.Length ? lsPlayerController[seatIndex] : null;

    /// <summary>The players of some seats, in words. Whoever has chosen nobody but himself needs no name.</summary>
    public string NamesOf(IEnumerable<int> seats)
    {
        PlayerController[] targets = [.. seats.Select(GetSeat).OfType<PlayerController>()];
        return targets.All(static target => target.isMine) ? "" : Utilities.InWords([.. targets.Select(static target => target.Mention)]);
    }

    /// <summary>Who sits at a seat; null where nobody does.</summary>
    public string? NameOfSeat(int seatIndex) => GetSeat(seatIndex)?.playerData.displayName;

    /// <summary>All seats that stand, in their order.</summary>
    public IEnumerable<PlayerController> Seats() => lsPlayerController.OfType<PlayerController>();

    public PlayerController? GetPlayerControllerByPlayerId(string? playerId) => Seats().FirstOrDefault(seat => seat.playerData.id == playerId);

    /// <summary>Whether the player may see that somebody speaks in a channel.</summary>
    public bool IsAllowShowUserSpeechDetection(string playerId, string channelName)
    {
        if (playerControllerMine is not { } mine || GetPlayerControllerByPlayerId(playerId) is not { } speaker)
            return true;
        if (channelName.Contains(nameof(VoiceChannel.Type.Hell), StringComparison.Ordinal))
            return speaker.isDead;
        if (channelName.Contains(nameof(VoiceChannel.Type.InBed), StringComparison.Ordinal))
        {
            if (speaker.playerData.isMoonLadyInvite)
                return true;
            if (mine.playerData.roleCode != RoleCode.MoonLady)
                return false;
        }

        return !channelName.Contains(nameof(VoiceChannel.Type.InJail), StringComparison.Ordinal) || speaker.playerData.isImprisoned || mine.playerData.roleCode == RoleCode.Jailer;
    }

    /// <summary>Whether a player's profile shows all, whatever they have set: they are out of the match, or it is over.</summary>
    public bool IsIgnorePlayerPrivateDataSetting(string playerId) =>
        gameStage == TimeSystem.Stage.End || GetPlayerControllerByPlayerId(playerId) is not { isDead: false };

    public bool IsHasRoleInMatch(RoleCode roleCode) => dictRoleInMatch.ContainsKey(roleCode);

    /// <summary>Whether the player leads the wolves and no other one lives.</summary>
    public bool IsZazovudaLeaderAlone() => playerControllerMine is { playerData.roleCode: RoleCode.ZazovudaLeader } && IsLastOfPack();

    /// <summary>Whether the player is a wolf and no other one lives.</summary>
    public bool IsLastOfPack() =>
        playerControllerMine is { } mine && Utilities.GetGangCode(mine.playerData.roleCode) == GangCode.Zazovuda &&
        !lsZazovudaSeat.Exists(seat => seat != mine.playerData.seatIdx && GetSeat(seat) is { isDead: false });

    /// <summary>Whether somebody has died in the match, and not only left it.</summary>
    public bool HasSpirits() => Seats().Any(static seat => seat is { isDead: true, playerData.winningStatus: not (WinningStatus.Suicidal or WinningStatus.Root) });

    // who comes when it is known already mustn't overtake those who have waited for it
    private static Func<Routine, Task> WaitFor(Func<bool> condition, List<Routine> line, Action? callback) => async routine =>
    {
        if (line.Count > 0 || !condition())
        {
            line.Add(routine);
            try
            {
                await routine.Until(() => line[0] == routine && condition());
            }
            finally
            {
                line.Remove(routine);
            }
        }

        callback?.Invoke();
    };
}
