/*
 * Takes apart the match state the server sends, one method for the public channel and one for each
 * closed channel. Most sections go straight on to `_ingameDataAdmin` or `_ingameEventManager`,
 * while public seat rows become `PlayerInfoData` raised through `OnUpdatePlayerChannelPublic`.
 * News that needs the own seat or role is wrapped in a waiting routine, so it may be handled after
 * the method has returned. A null section means no news and leaves the match as it stands. In the
 * closed channels a key missing from a row becomes a marker such as -1 or `RoleCode.Unknown`.
 */
using System.Globalization;

namespace Duskhollow;

// The state of the match. Every message holds only what has changed.
public sealed partial class RealTimeManagerPortal
{
    /// <summary>So many matches of a newcomer are counted one by one.</summary>
    private const int MatchesCounted = 20;

    /// <summary>
    /// Maps each public key to the one field it fills. A key that isn't listed here is skipped
    /// without a log line, so a new public value needs an entry before it reaches any seat. The
    /// enum casts aren't range-checked: a number without a named member is stored as it is.
    /// </summary>
    private static readonly Dictionary<PlayerPublic, Action<PlayerInfoData, int>> publicKeys = new()
    {
        [PlayerPublic.SeatIndex] = static (seat, value) => seat.seatIndex = value,
        [PlayerPublic.PeerId] = static (seat, value) => seat.peerId = value,
        [PlayerPublic.IsOnline] = static (seat, value) => seat.isOnline = value,
        [PlayerPublic.VillagerVotingIndex] = static (seat, value) => seat.villagerVotingIndex = value,
        [PlayerPublic.VillagerVotedCount] = static (seat, value) => seat.villagerVotedCount = value,
        [PlayerPublic.IsAlive] = static (seat, value) => seat.alive = value,
        [PlayerPublic.DeadCause] = static (seat, value) => seat.deadCause = value,
        [PlayerPublic.RolePublic] = static (seat, value) => seat.rolePublic = (RoleCode)value,
        [PlayerPublic.IsWinner] = static (seat, value) => seat.winningStatus = (WinningStatus)value,
        [PlayerPublic.DeadAtIteration] = static (seat, value) => seat.deadAtIteration = value,
        [PlayerPublic.DeadStage] = static (seat, value) => seat.deadStage = (TimeSystem.Stage)value,
        [PlayerPublic.RoleOriginalPublic] = static (seat, value) => seat.roleOriginal = (RoleCode)value,
        [PlayerPublic.TargetGangCode] = static (seat, value) => seat.targetGangCode = (GangCode)value,
        [PlayerPublic.ArmorManScarCount] = static (seat, value) => seat.ArmorManScarCount = value,
        [PlayerPublic.AugurStarCount] = static (seat, value) => seat.AugurStarCount = value,
    };

    /// <summary>
    /// The sections are handled in a fixed order, with time last, so that seats and infections have
    /// been announced before the stage change is started.
    /// </summary>
    public void ServerUpdatePublicChannelPatch(PublicData data)
    {
        if (data.lsStageRecord is { } history)
            _ingameDataAdmin.LsHistory = history;
        // The deck arrives as a flat list with repeats and is passed on as counts per role: two
        // seers and one hunter become Seer=2, Hunter=1.
        if (data.gameDeckData is { } deck)
            _ingameEventManager.OnReceivedGameDeckPacket(deck.lsRole.CountBy(static role => role).ToDictionary());
        // This waits for the own seat, since the first patch can come before it stands. The list
        // is copied when the callback runs, not when the patch arrives.
        if (data.micData is { } mics)
            Start(_ingameDataAdmin.WaitHasPlayerControllerMine(() => _ingameEventManager.OnMicSlotUpdated([.. mics.lsMic])));
        if (data.refereeData is { } referee)
            _ingameDataAdmin.gangCodeWin = referee.winGang;
        if (data.votingData is { } voting)
            _ingameEventManager.OnVotesNeeded(voting.minVotesToHang);
        if (data.blasterBombData is { } bomb)
            _ingameEventManager.OnBlasterBomberHolderResponse(bomb.blasterBombHolderSeatIndex);

        // Each row gets a fresh object, so a field whose key is missing holds the default of
        // `PlayerInfoData` and not the seat's present value. Listeners must not read such a field
        // as news.
        foreach (var row in data.lsPlayerData ?? [])
        {
            var seat = new PlayerInfoData();
            foreach (var (key, value) in row)
                if (publicKeys.TryGetValue(key, out var set))
                    set(seat, value);
            OnUpdatePlayerChannelPublic?.Invoke(seat);
        }

        // The keys are seat numbers written as text: "3" is raised as seat 3, while "x" is logged
        // and the loop goes on. `IsHavePublicInfected` tells listeners that this object brings
        // only the infections of a seat.
        foreach (var (seat, infected) in data.dictPublicInfected ?? [])
            if (int.TryParse(seat, CultureInfo.InvariantCulture, out var seatIndex))
                OnUpdatePlayerChannelPublic?.Invoke(new PlayerInfoData { seatIndex = seatIndex, lsInfected = infected, IsHavePublicInfected = true });
            else
                Log.Warning(TAG, $"ServerUpdatePublicChannelPatch: '{seat}' is no seat");

        // A patch without time ends here, so it neither counts a stage nor sends a ping.
        if (data.timeData is not { } time)
            return;
        // The server's count is one ahead of the number kept here: a `nightCount` of 1 gives night
        // 0.
        _ingameDataAdmin.numberNight = time.nightCount - 1;
        // Counting happens at once, but `OnChangeStage` waits for the own role, so `numberDay` can
        // already be ahead of the stage that the match shows. The duration is divided by 1000 on
        // the way: 30000 arrives as 30.
        CountStage(time);
        Start(_ingameDataAdmin.WaitHasRolePlayerControllerMine(() => _ingameEventManager.OnChangeStage(time.stage, time.stageDuration / 1000)));

        // over a slow line the news may be old
        if (!IsCatchingUp)
            ClientPingRequest();
    }

    /// <summary>
    /// Mic news is dropped, not put off, when the own seat isn't there yet, because the pattern
    /// fails on null.
    /// </summary>
    public void UpdateZazovudaChannelPatch(ZazovudaData data)
    {
        foreach (var row in data.lsPlayerData ?? [])
        {
            // A row with nothing but seat 4 becomes seat 4, vote -2, count 0 and role Unknown. The
            // -2 keeps "no vote in this row" apart from a -1 that the server has sent.
            var wolf = new PlayerZazovudaData
            {
                seatIndex = row.GetValueOrDefault(PlayerZazovuda.SeatIndex, -1),
                zazovudaVotingIndex = row.GetValueOrDefault(PlayerZazovuda.ZazovudaVotingIndex, -2),
                zazovudaVotedCount = row.GetValueOrDefault(PlayerZazovuda.ZazovudaVotedCount),
                roleNow = Role(row, PlayerZazovuda.RoleNow),
            };
            // A row without a seat can't be assigned to anybody, so it is left out.
            if (wolf.seatIndex != -1)
                _ingameEventManager.OnUpdateZazovudaChannel(wolf);
        }

        // whoever is jailed or dead doesn't hear the pack
        if (data.micData is { } mics && _ingameDataAdmin.playerControllerMine is { isDead: false, playerData: { isImprisoned: false, isMoonLadyInvite: false } })
            _ingameEventManager.OnMicSlotUpdated([.. mics.lsMic]);
    }

    public void UpdateCupidChannelPatch(CupidData data)
    {
        // True for exactly two rows; one row, three rows or a null list give false. The same flag
        // goes out with each row of the message.
        var isCupidInPair = data.lsPlayerData?.Count == 2;
        foreach (var row in data.lsPlayerData ?? [])
            _ingameEventManager.OnCupidResponse(
                new PlayerCupidData
                {
                    seatIndex = row.GetValueOrDefault(PlayerCupid.SeatIndex, -1),
                    infectedAbility = row.GetValueOrDefault(PlayerCupid.InfectedAbility, -1),
                    roleNow = Role(row, PlayerCupid.RoleNow),
                },
                isCupidInPair);
    }

    /// <summary>
    /// Unlike in the wolves' channel, a row without a seat is still passed on, with `seatIndex` -1.
    /// </summary>
    public void UpdateVampireChannelPatch(VampireData data)
    {
        foreach (var row in data.lsPlayerData ?? [])
            _ingameEventManager.OnVampireResponse(new PlayerVampireData
            {
                seatIndex = row.GetValueOrDefault(PlayerVampire.SeatIndex, -1),
                infectedAbility = row.GetValueOrDefault(PlayerVampire.InfectedAbility, -1),
                roleNow = Role(row, PlayerVampire.RoleNow),
            });
    }

    public void UpdateReaperChannelPatch(ReaperData data)
    {
        foreach (var row in data.lsPlayerData ?? [])
            _ingameEventManager.OnUpdateReaperChannel(new PlayerReaperData
            {
                seatIndex = row.GetValueOrDefault(PlayerReaper.SeatIndex, -1),
                infectedAbility = row.GetValueOrDefault(PlayerReaper.InfectedAbility, -1),
                roleNow = Role(row, PlayerReaper.RoleNow),
            });
    }

    /// <summary>
    /// A missing vote count reads as 0 here, so the receiver can't tell it from a count of 0 that
    /// was sent.
    /// </summary>
    public void UpdateLittleGirlChannelPatch(LittleGirlData data)
    {
        foreach (var row in data.lsPlayerData ?? [])
            _ingameEventManager.OnLittleGirlResponse(new PlayerLittleGirlData
            {
                seatIndex = row.GetValueOrDefault(PlayerLittleGirl.SeatIndex, -1),
                zazovudaVotedCount = row.GetValueOrDefault(PlayerLittleGirl.ZazovudaVotedCount),
            });
    }

    public void UpdateBomberChannelPatch(BomberData data)
    {
        foreach (var row in data.lsPlayerData ?? [])
            _ingameEventManager.OnBomberResponse(new PlayerBomberData
            {
                seatIndex = row.GetValueOrDefault(PlayerBomber.SeatIndex, -1),
                infectedAbility = row.GetValueOrDefault(PlayerBomber.InfectedAbility, -1),
            });
    }

    public void UpdateHellChannelPatch(HellData data) => TakeMics(data.micData);

    public void UpdateInJailChannelPatch(InJailData data) => TakeMics(data.micData);

    public void UpdateInBedChannelPatch(InBedData data) => TakeMics(data.micData);

    /// <summary>
    /// Falls back to `Unknown` explicitly, because a plain `GetValueOrDefault` would give 0
    /// whatever role that is. The type parameter lets one helper serve rows keyed by different
    /// enums.
    /// </summary>
    private static RoleCode Role<T>(Dictionary<T, int> row, T key)
        where T : struct, Enum => (RoleCode)row.GetValueOrDefault(key, (int)RoleCode.Unknown);

    /// <summary>
    /// Null leaves the mics as they are, but an empty list is passed on as news. Nothing here waits
    /// for the own seat, as the public channel does.
    /// </summary>
    private void TakeMics(MicData? mics)
    {
        if (mics is not null)
            _ingameEventManager.OnMicSlotUpdated([.. mics.lsMic]);
    }

    /// <summary>
    /// `numberDay` is counted here, one up for each time patch whose stage is Day, whereas
    /// `numberNight` is taken from the server. It goes up before `TrackStage` reads it, so the
    /// event carries the new day. Other stages only pass through.
    /// </summary>
    private void CountStage(TimeData time)
    {
        if (time.stage == TimeSystem.Stage.Day)
        {
            _ingameDataAdmin.numberDay++;
            TrackStage(TrackingEventName.INGAME_DAY_EVENT, time.nightCount);
        }
        else if (time.stage == TimeSystem.Stage.Night)
        {
            TrackStage(TrackingEventName.INGAME_NIGHT_EVENT, time.nightCount);
        }
    }

    private void TrackStage(string name, int nightCount)
    {
        var player = Admin.playerData;
        TrackingService.LogEvent(name, TrackingService.BuildMatchScreenParameter(
            player, nightCount, _ingameDataAdmin.numberDay, Utilities.GetGameCommunicationType(GameManager.battleType), Utilities.GetGameMode(GameManager.battleType)));
        // Newcomers send a second event with the match number in its name: the 20th match adds one
        // ending in "_20", the 21st sends only the general event.
        if (player.TotalMatch <= MatchesCounted)
            TrackingService.LogEvent(FormattableString.Invariant($"{name}_{player.TotalMatch}"));
    }
}
