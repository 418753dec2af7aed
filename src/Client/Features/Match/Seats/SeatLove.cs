/*
 * Follows on one seat who is in love and who has become a vampire. Rows from the server come in
 * through OnCupidResponse and OnVampireResponse, which pass the ability on to Seat.Marks.Take.
 * That in turn calls back MergeLove and either ShowVampireInfected or DisableVampire, so the
 * pictures follow the merged lists. A heart is drawn once while isLoving holds, and a vampire's
 * icon appears either at once or after a transformation.
 */
namespace Duskhollow;

/// <summary>Lovers and vampires: whose side somebody is on now.</summary>
public sealed class SeatLove : SeatPart
{
    private const float LoversNoticeSeconds = 6;
    private const float TransformSeconds = 2;

    [FromTemplate] private Box _tfAnimation = null!;
    [FromTemplate] private Image lovingObj = null!;
    [FromTemplate] private SceneObject _goVampireGangTarget = null!;

    /// <summary>
    /// The transformation now playing; while it exists, no second one starts.
    /// </summary>
    private SceneObject? _goVampireFx;

    // on the own seat: the player has been told
    private bool isKnowLover;

    /// <summary>Whether the own player knows that this one is in love.</summary>
    public bool IsLover => lovingObj.Object.ActiveSelf;

    public int VampireBiteRemain { get; set; }

    /// <summary>Whether this seat carries the mark of the lovers.</summary>
    public bool isLoving { get; private set; }

    public void OnCupidResponse(PlayerCupidData row, bool isCupidInPair)
    {
        if (row.seatIndex != playerData.seatIdx)
            return;
        if (row.roleNow == RoleCode.Cupid)
        {
            Seat.HideCurtainFirstNight();
            Seat.AnnounceRoleMine(row.roleNow);
        }

        // With -1 the row says nothing about abilities, so the marks stay as they are.
        // Ability.Code.None does say something: it empties Cupid's list.
        if (row.infectedAbility != -1)
        {
            var ability = (Ability.Code)row.infectedAbility;
            if (ability == Ability.Code.CupidLoveCharm)
            {
                if (_ingameDataAdmin.numberNight == 0)
                    Seat.HideCurtainFirstNight();
                // Comes before Take, whose MergeLove then finds isLoving set if the heart was
                // drawn here, and doesn't draw another.
                CupidShow(row, isCupidInPair);
            }

            Seat.Marks.Take(SeatMarks.Source.Cupid, ability == Ability.Code.None ? null : [ability]);
        }
    }

    public void OnVampireResponse(PlayerVampireData row)
    {
        if (row.seatIndex != playerData.seatIdx)
            return;
        // For a vampire by role the role itself tells it all: the icon of the bitten goes off, and
        // the lists are not touched.
        if (row.roleNow == RoleCode.Vampire)
        {
            Seat.AnnounceRoleMine(RoleCode.Vampire);
            DisableVampire();
            playerData.gangNow = GangCode.Vampire;
            return;
        }

        if (row.infectedAbility == -1)
            return;
        var bitten = (Ability.Code)row.infectedAbility == Ability.Code.VampireConvert;
        // A row with any other ability takes the player out of the vampire gang again, and the
        // null below empties this source's list.
        playerData.gangNow = bitten ? GangCode.Vampire : GangCode.Unknown;
        Seat.Marks.Take(SeatMarks.Source.Vampire, bitten ? [Ability.Code.VampireConvert] : null);
    }

    private void CupidShow(PlayerCupidData row, bool isCupidInPair)
    {
        if (row.roleNow != RoleCode.Unknown)
            Seat.AnnounceRoleMine(row.roleNow);
        if (row.roleNow != RoleCode.Cupid)
            SetUIParingLove();
        // The flag is kept on the own seat's part, not on this one, so the second lover's row
        // finds it set and the notice comes once. An own Cupid is told only when in the pair.
        if (Mine?.Love is { isKnowLover: false } mine && (OwnRole != RoleCode.Cupid || isCupidInPair) && row.roleNow != RoleCode.Cupid)
        {
            // Set before the waiting starts, or another row arriving meanwhile would queue a
            // second notice.
            mine.isKnowLover = true;
            _ingameEventManager.WhenCaughtUp(() =>
            {
                // both may be dead by now
                if (mine.Seat.isDead || _ingameDataAdmin.gameStage == TimeSystem.Stage.End)
                    return;
                Sounds.PlaySound(AUDIOLIST.popup_show);
                Notices.Show("CUPID_COUPLE_NOTI", LoversNoticeSeconds);
                Tell(Utilities.GetLocalize("CUPID_COUPLE_NOTI"), InGameLogChatType.info);
            });
        }

        if (isCupidInPair && OwnRole == RoleCode.Cupid)
            SetUIParingLove();
    }

    internal void HideLove() => lovingObj.Object.SetActive(false);

    // the lists come again and again, but a heart is drawn once
    internal void MergeLove()
    {
        if (!Seat.Marks.Has(Ability.Code.CupidLoveCharm))
        {
            lovingObj.Object.SetActive(false);
            // Cleared together with the heart, so that a later love charm draws it again.
            isLoving = false;
        }
        else if (!isLoving)
        {
            SetUIParingLove();
        }
    }

    private void SetUIParingLove()
    {
        // The counter is shared by the match and goes up with each drawing: 0 gives Adam, 1 Eva, 2
        // Adam again. Two lovers drawn one after the other thus get different pictures.
        var isAdam = _ingameDataAdmin.genderLover++ % 2 == 0;
        Seat.Answers.ShowRing(_chatInGameColorSetting.clCupid);
        Seat.HideCurtainFirstNight();
        lovingObj.Sprite = Assets.GetIcon(isAdam ? "CUPID_ADAM" : "CUPID_EVA");
        lovingObj.Object.SetActive(true);
        isLoving = true;

        // a wolf may be choosing the prey just now
        foreach (var seat in _ingameDataAdmin.Seats())
            seat.Aiming.SpareIfNeeded();
    }

    // the own change, and that of a new friend, is a moment to see
    internal void ShowVampireInfected()
    {
        if (playerData.roleCode == RoleCode.Vampire)
            return;
        // The icon comes without animation when IsPast holds, when it is already there, or when
        // this is another player's seat and the own player is no vampire.
        if (IsPast || _goVampireGangTarget.ActiveSelf || (!isMine && Mine?.playerData.gangNow != GangCode.Vampire))
            _goVampireGangTarget.SetActive(true);
        else
            ShowVampireTransformAnim();
    }

    private void ShowVampireTransformAnim()
    {
        if (_goVampireFx.Exists())
        {
            Log.Info(TAG, "Already played");
            return;
        }

        _goVampireFx = Assets.LoadSceneObject(Constant.Path_VampireTransform_Prefab, _tfAnimation);
        DeathEffects.GiveVoice(_goVampireFx, playerData.gender);
        Later(ShowVampireGangIcon, TransformSeconds);
    }

    private void ShowVampireGangIcon()
    {
        // The bite may have been lifted during the two seconds, so the lists are asked again. The
        // effect is unloaded either way.
        if (Seat.Marks.Has(Ability.Code.VampireConvert))
            _goVampireGangTarget.SetActive(true);
        if (_goVampireFx.Exists())
            Assets.UnloadSceneObject(_goVampireFx);
        _goVampireFx = null;
    }

    internal void DisableVampire() => _goVampireGangTarget.SetActive(false);
}
