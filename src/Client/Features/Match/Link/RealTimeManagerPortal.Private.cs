/*
 * Applies the values that the server tells only to this player. `ServerUpdatePlayerPrivatePatch`
 * waits for the own seat, walks the row in the order of `privateOrder` and gives each value it
 * finds to `TakePrivate`. That method either tells the event manager, writes to the own player or
 * the match, or leaves a plain value to the `privateNotes` table. A new key therefore needs a
 * place in `privateOrder` as well as a case or a note, or it is passed over.
 */
namespace Duskhollow;

// What only this player learns of themselves.
public sealed partial class RealTimeManagerPortal
{
    /// <summary>One value may need what another one has just brought, so they have an order.</summary>
    private static readonly PlayerPrivate[] privateOrder =
    [
        PlayerPrivate.RoleNow,
        PlayerPrivate.AbilityDay,
        PlayerPrivate.AbilityNight,
        PlayerPrivate.AbilityTarget1,
        PlayerPrivate.InfectingTarget,
        PlayerPrivate.VoiceChannel,
        PlayerPrivate.PermanentAbilityTarget1,
        PlayerPrivate.PermanentTargetGangCode,
        PlayerPrivate.PersistentAbilityTarget1,
        PlayerPrivate.GangNow,
        PlayerPrivate.ArmorManScarCount,
        PlayerPrivate.AugurStarCount,
        PlayerPrivate.SantaClausLastSendIteration,
        PlayerPrivate.SantaClausTotalGiftSent,
        PlayerPrivate.VampireRemainBite,
        PlayerPrivate.IsCastingNoTargetAbility,
        PlayerPrivate.LastNightPrimaryAbilityTarget,
        PlayerPrivate.CastedAbilityToNight,
        PlayerPrivate.AbilityNightSecond,
        PlayerPrivate.PermanentTargetDayCount,
        PlayerPrivate.LawyerRemainChance,
        PlayerPrivate.BlasterBombRemainingTurn,
        PlayerPrivate.GunnerRemainBullet,
    ];

    /// <summary>Values that the match only has to know.</summary>
    private static readonly Dictionary<PlayerPrivate, Action<InGameDataAdmin, int>> privateNotes = new()
    {
        [PlayerPrivate.AbilityDay] = static (match, value) => match.abilityDay = (Ability.Code)value,
        [PlayerPrivate.AbilityNightSecond] = static (match, value) => match.abilityNightSecond = (Ability.Code)value,
        [PlayerPrivate.CastedAbilityToNight] = static (match, value) => match.castedAbility = (Ability.Code)value,
        [PlayerPrivate.LastNightPrimaryAbilityTarget] = static (match, value) => match.lastNightPrimaryAbilityTarget = value,
        [PlayerPrivate.PermanentTargetDayCount] = static (match, value) => match.permanentTargetDayCount = value,
        [PlayerPrivate.LawyerRemainChance] = static (match, value) => match.lawyerRemainChance = value,
    };

    /// <summary>
    /// The order comes from `privateOrder` and not from the row, so a patch with `AbilityNight` and
    /// `RoleNow` announces the role first, however it was written. Keys outside that list, such as
    /// `InfectingAbility`, are not handled on their own.
    /// </summary>
    public void ServerUpdatePlayerPrivatePatch(PrivateData data) => Start(_ingameDataAdmin.WaitHasPlayerControllerMine(() =>
    {
        // The routine calls back only once the own seat exists, which is why null is ruled out
        // here.
        var mine = _ingameDataAdmin.playerControllerMine!;
        if (data.playerData is { } row)
            foreach (var key in privateOrder)
                if (row.TryGetValue(key, out var value))
                {
                    Log.Info(TAG, $"ServerUpdatePlayerPrivatePatch: {key}={value}");
                    TakePrivate(mine, key, value, row);
                }

        // Infections come after the single values and go to the event manager directly, not
        // through the public event. An empty list still counts as news; only null is skipped.
        if (data.lsInfected is { } infected)
            _ingameEventManager.OnUpdatePlayerChannelPrivate(new PlayerInfoData { seatIndex = mine.playerData.seatIdx, lsInfected = infected, IsHavePrivateInfected = true });
    }));

    /// <summary>
    /// Some cases carry a condition. When it fails, the key falls through to `default`, where
    /// `privateNotes` has no entry for it, so nothing happens. Adding such a key to the table would
    /// make it act on the values its case turns away.
    /// </summary>
    private void TakePrivate(PlayerController mine, PlayerPrivate key, int value, Dictionary<PlayerPrivate, int> row)
    {
        var match = _ingameDataAdmin;
        switch (key)
        {
            case PlayerPrivate.RoleNow:
                _ingameEventManager.OnAnnounceRoleMine((RoleCode)value);
                break;
            // The old ability is compared with the new one, so this must run before `abilityNight`
            // is overwritten below. The event is raised only when `WitchRevival` turns into `None`
            // and a seat had been chosen; with `seatWitchRevival` at -1 the ability just goes
            // away.
            case PlayerPrivate.AbilityNight:
                // the witch has used up what she brings people back with
                if ((Ability.Code)value == Ability.Code.None && match is { abilityNight: Ability.Code.WitchRevival, seatWitchRevival: not -1 })
                    OnCheckAbilityWitchRevivalSuccess?.Invoke();
                match.abilityNight = (Ability.Code)value;
                break;
            // A value of 5 shows seat 5 as the target.
            case PlayerPrivate.AbilityTarget1 when value != -1:
                _ingameEventManager.OnResponseChooseTargetAbility(value);
                break;
            // With -1 the marks are hidden only if no persistent target is set; if
            // `persistentTargetSeat` is 3, they stay. `AbilityTarget1` comes before
            // `PersistentAbilityTarget1` in the order, so the check sees the persistent seat as it
            // was before this patch's own value is passed on.
            case PlayerPrivate.AbilityTarget1 when match.persistentTargetSeat == -1:
                _ingameEventManager.HideAllTargetResponse();
                break;
            // A target means something only together with the ability, which is read from the same
            // row. If either is missing, nothing is reported.
            case PlayerPrivate.InfectingTarget when value != -1 && row.TryGetValue(PlayerPrivate.InfectingAbility, out var ability):
                _ingameEventManager.OnResponseInfectingAbility((Ability.Code)ability, value);
                break;
            // A 0 asks for no switch and is passed over.
            case PlayerPrivate.VoiceChannel when value != 0:
                _ingameEventManager.OnReceivedSwitchChannelPacket((VoiceChannel.Type)value);
                break;
            case PlayerPrivate.PermanentAbilityTarget1:
                _ingameEventManager.OnResponseAbilityPermanentTarget1(value);
                break;
            case PlayerPrivate.PermanentTargetGangCode:
                _ingameEventManager.OnResponseAbilityPermanentTargetGangCode((GangCode)value);
                break;
            case PlayerPrivate.PersistentAbilityTarget1:
                _ingameEventManager.OnResponseAbilityPersistentTarget1(value);
                break;
            case PlayerPrivate.GangNow:
                _ingameEventManager.OnNoticeGang((GangCode)value);
                break;
            case PlayerPrivate.ArmorManScarCount:
                _ingameEventManager.OnArmorManScarCountResponse(value);
                break;
            case PlayerPrivate.AugurStarCount:
                _ingameEventManager.OnAugurStarCountResponse(value);
                break;
            case PlayerPrivate.SantaClausLastSendIteration:
                // The counter is stored first because the call below gets only the stage and the
                // role, not the new count. A patch with both Santa values refreshes the buttons
                // twice.
                mine.Counters.SantaClausLastSendIteration = value;
                _gameAbilityController.SetUIAbilitySantaClaus(match.gameStage, mine.playerData.roleCode);
                break;
            case PlayerPrivate.SantaClausTotalGiftSent:
                mine.Counters.SantaClausTotalGiftSent = value;
                _gameAbilityController.SetUIAbilitySantaClaus(match.gameStage, mine.playerData.roleCode);
                break;
            case PlayerPrivate.VampireRemainBite:
                _ingameEventManager.OnVampireRemainBiteResponse(value);
                break;
            case PlayerPrivate.GunnerRemainBullet:
                // Only stored; nobody is told of the new count here.
                mine.playerData.bulletsLeft = value;
                break;
            case PlayerPrivate.BlasterBombRemainingTurn:
                // The response takes no argument, so the number has to be in the match before it
                // is called.
                match.blasterBombRemainingTurn = value;
                _ingameEventManager.OnBlasterBombRemainingTurnResponse();
                break;
            // Reached by the plain values of `privateNotes` and by keys whose condition above has
            // failed; the lookup tells them apart.
            default:
                if (privateNotes.TryGetValue(key, out var note))
                    note(match, value);
                break;
        }
    }
}
