/*
 * Passes news about seats on to the parts of the PlayerController that show it. Most handlers give
 * a seat number and an action to AtSeat, which looks the seat up in _ingameDataAdmin and logs a
 * warning instead of acting when there is none. Rows with a player's info go through AtBoundSeat,
 * which first ties an uninitialized seat to its player. The handlers for the Blaster's bomb and
 * for a joining hero also change the shared match data, and there the order of the steps matters.
 */
namespace Duskhollow;

// What concerns one seat, or all of them.
public sealed partial class InGameEventManager
{
    /// <summary>Something is about to be thrown, or not any more.</summary>
    public void ShowHintItemThrow(bool isShow) => EverySeat(seat => seat.Gestures.ShowHintItemThrow(isShow));

    internal void OnUpdatePlayerChannelPrivate(PlayerInfoData row) => AtBoundSeat(row, static (seat, row) => seat.OnUpdatePlayerChannelPrivate(row));

    internal void OnUpdateZazovudaChannel(PlayerZazovudaData row) => AtSeat(row.seatIndex, seat => seat.Votes.OnUpdateZazovudaChanel(row));

    internal void OnUpdateReaperChannel(PlayerReaperData row) => AtSeat(row.seatIndex, seat => seat.Votes.OnUpdateReaperChannel(row));

    /// <param name="isCupidInPair">Both lovers are known at once.</param>
    internal void OnCupidResponse(PlayerCupidData row, bool isCupidInPair) => AtSeat(row.seatIndex, seat => seat.Love.OnCupidResponse(row, isCupidInPair));

    internal void OnVampireResponse(PlayerVampireData row) => AtSeat(row.seatIndex, seat => seat.Love.OnVampireResponse(row));

    internal void OnLittleGirlResponse(PlayerLittleGirlData row) => AtSeat(row.seatIndex, seat => seat.Votes.SetLittleGirlData(row));

    internal void OnBomberResponse(PlayerBomberData row) => AtSeat(row.seatIndex, seat => seat.Bombs.OnBomberData(row));

    internal void OnNoticeGang(GangCode gang) => Mine?.Scenes.OnGangNotice(gang);

    /// <summary>
    /// The seat that gets the mark is the target's; the row carries no caster.
    /// </summary>
    internal void OnResponseInfectingAbility(Ability.Code ability, int target) => AtSeat(target, seat => seat.Marks.OnResponseInfectingAbility(ability));

    // numbers of seats come from outside
    private void AtSeat(int seatIndex, Action<PlayerController> act)
    {
        if (_ingameDataAdmin.GetSeat(seatIndex) is { } seat)
            act(seat);
        else
            Log.Warning(TAG, $"there is no seat {seatIndex}");
    }

    /// <summary>The first news of a seat also tells whose it is.</summary>
    private void AtBoundSeat(PlayerInfoData row, Action<PlayerController, PlayerInfoData> act) => AtSeat(row.seatIndex, seat =>
    {
        // Has to come before the action, which may then count on a seat that is set up for this
        // peerId. Later rows find the player data initialized and skip it.
        if (!seat.playerData.IsInitialized())
            world.inGameController.SetupPlayerController(row.seatIndex, row.peerId);
        act(seat, row);
    });

    internal void OnAnnounceRoleMine(RoleCode roleCode)
    {
        // News of a role the seat already has is dropped, so a repeated message announces nothing
        // twice.
        if (Mine is { } mine && mine.playerData.roleCode != roleCode)
            mine.AnnounceRoleMine(roleCode);
    }

    internal void OnBlasterBomberHolderResponse(int newBombHolderSeatIdx)
    {
        // The old holder is kept in a local because the field is overwritten before the seats are
        // told. An index of -1 means that nobody holds the bomb. From 3 to 5, seat 3 hides it, 3
        // becomes the previous holder and seat 5 shows it; from 3 to -1, seat 3 only hides it;
        // from -1 to 5, the previous holder stays as it was.
        var holder = _ingameDataAdmin.blasterBombHolderIndex;
        if (holder == newBombHolderSeatIdx)
            return;

        // at once, not when it lands: it may be passed on, or go off, while it flies
        _ingameDataAdmin.blasterBombHolderIndex = newBombHolderSeatIdx;
        if (holder != -1)
        {
            _ingameDataAdmin.previousBlasterBombHolderIndex = holder;
            AtSeat(holder, static seat => seat.Bombs.HideBlasterBombHolderUI());
        }

        if (newBombHolderSeatIdx != -1)
            AtSeat(newBombHolderSeatIdx, seat => seat.Bombs.ShowBlasterBombHolderUI(_ingameDataAdmin.GetSeat(holder)));
    }

    /// <summary>Somebody new takes over a seat of the running match.</summary>
    internal void OnHeroJoiningEvent(HeroJoiningData hero)
    {
        // Seats count from 0 but are shown from 1, so seatIndex 4 reads as 5.
        var colour = Admin.clientSettingSystemData.setting.chatInGameColorSetting.announceReviveColor.colorValue;
        var text = $"<b><color={Utilities.ToRGBHex(colour)}>" +
            Utilities.GetLocalize("HERO_JOINING").Replace("{targetSeatIndex}", FormattableString.Invariant($"{hero.seatIndex + 1}"));
        ShowLogChatInfo?.Invoke(text, InGameLogChatType.announceRevive);
        world.gameMiscController.ShowNotice(text);
        // For the newcomer's own client the curtain is enough; the participant's entry isn't
        // rewritten here.
        if (hero.playerId == Admin.playerData.playerId)
        {
            Mine?.ShowCurtainHero();
            return;
        }

        // The entry is found by peerId, and from here on its own seatIdx decides the seat, not
        // hero.seatIndex, which served only the text.
        if (_ingameDataAdmin.matchingData.lsParticipants.Find(player => player.peerId == hero.peerId) is not { } participant)
        {
            Log.Warning(TAG, $"OnHeroJoining: nobody has the number {hero.peerId}");
            return;
        }

        // The entry is filled before SetupPlayerController runs, since that call is given only the
        // seat and the peerId, none of the new data.
        participant.avatar = hero.avatar;
        participant.skin_character = Utilities.ConvertDictToSkin(hero.skin ?? []);
        participant.level = hero.level;
        participant.levelVip = hero.vip;
        (participant.dictIngameEffect, participant.isHasLuckyCharm, participant.isHasAttractiveCrown) = (new(), false, false);
        // The first letter of the body's name decides: "f1" gives female, any other letter male.
        // Without a body the former gender stays.
        if (participant.skin_character.body is { Length: > 0 } body)
            participant.gender = body[0] == 'f' ? GenderSkin.female : GenderSkin.male;
        participant.id = hero.playerId;
        participant.displayName = hero.displayName;
        world.inGameController.SetupPlayerController(participant.seatIdx, participant.peerId);
        AtSeat(participant.seatIdx, static seat => seat.ShowCurtainHero());
    }
}
