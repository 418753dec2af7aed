/*
 * Turns each stage of the match into what the own player sees and hears: title, background,
 * banner, seats, sounds and the lane, a line that tells what to do. The stage methods first empty
 * the lane, then let SetDescriptionUI work out from role, fate and stage who hears the player, and
 * SetUIMic pass it on. ShowLane keeps the stage's text in a field, and WriteLane decides whether
 * that or the ability controller's advice is seen. Banner and notice share one place, so
 * ShowBanner fades one out for the other.
 */
using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

// What each stage means for the own player.
public sealed partial class GameMiscController
{
    /// <summary>
    /// Hours of the device's clock: from 7:00 to 18:59 the night begins with wolf_howl, from 19:00
    /// to 6:59 with night_start.
    /// </summary>
    private const int HowlFrom = 7;
    private const int HowlUntil = 19;
    private const float VotesNoticeSeconds = 4;
    internal const string Watching = "You are watching";
    /// <summary>
    /// WriteLane compares the lane with this text and with EverybodyDone, so they have to be shown
    /// exactly as they stand here.
    /// </summary>
    private const string Undecided = "Choose what to do tonight";
    private const string EverybodyDone = "Everybody has chosen";
    private const string Asleep = "Sleep until morning";

    // roles that talk with others at night, and with whom
    private static readonly Dictionary<RoleCode, string> nightTalk = new()
    {
        [RoleCode.Zazovuda] = "MIC_ZAZOVUDA_NIGHT",
        [RoleCode.ZazovudaShaman] = "MIC_ZAZOVUDA_NIGHT",
        [RoleCode.ZazovudaSeer] = "MIC_ZAZOVUDA_NIGHT",
        [RoleCode.ZazovudaLeader] = "MIC_ZAZOVUDA_NIGHT",
        [RoleCode.ZazovudaIllusion] = "MIC_ZAZOVUDA_NIGHT",
        [RoleCode.ZazovudaAssassin] = "MIC_ZAZOVUDA_NIGHT",
        [RoleCode.ZazovudaMist] = "MIC_ZAZOVUDA_NIGHT",
        [RoleCode.ZazovudaInfected] = "MIC_ZAZOVUDA_NIGHT",
        [RoleCode.Jailer] = "DES_JAILER_NIGHT",
        [RoleCode.MoonLady] = "DES_MOONLADY_NIGHT",
        [RoleCode.Medium] = "MIC_MEDIUM_NIGHT",
        [RoleCode.ZazovudaRevenge] = "",
        [RoleCode.Witch] = "",
        [RoleCode.ZazovudaAnesthetic] = "",
    };

    // who sees a lucky charm in the first night, and on whom not
    private static readonly HashSet<RoleCode> packOfCharms =
    [
        RoleCode.Zazovuda, RoleCode.ZazovudaShaman, RoleCode.ZazovudaRevenge, RoleCode.ZazovudaSeer, RoleCode.ZazovudaLeader, RoleCode.ZazovudaIllusion, RoleCode.ZazovudaAssassin,
    ];

    /// <summary>How a night begins: late players hear it softly.</summary>
    internal static string NightSound => DateTime.Now.Hour is >= HowlFrom and < HowlUntil ? "wolf_howl" : "night_start";

    private (RoleCode, GangCode) ownRoleShown;
    /// <summary>
    /// What the stage has to say, even while advice is shown in its place, so that it can come back
    /// when the advice goes.
    /// </summary>
    private (string Text, string Icon) lane = ("", "");
    private string advice = "";
    private bool isDone;
    private bool isLaneCovered;

    public void OnNightStageUI()
    {
        Screens.SetCurrentScene(ScreenGame.InGame);
        // Has to come before SetDescriptionUI, as it empties the lane that the other fills.
        HideVotesRequired();
        // Nights count from zero: the first one is shown as 1. Days are shown as they are counted.
        ShowStage("moon", "NIGHT", _ingame.numberNight + 1);
        SetDescriptionUI();
        ShowBackground(night: true);
        // The dead keep their sheet at night; for the living it stays shut until OnDayStageUI
        // opens it.
        if (Mine is { isDead: false })
        {
            OpensSheet = false;
            CloseEmoji();
        }

        // from now on a tap on a seat chooses somebody
        _events.ShowHintItemThrow(false);
        ShowBanner(_goNightTimeNoti);
        // Curtains hide the seats only in the first night and only if the setting allows it. In
        // other nights the seats of other kinds nap.
        if (_ingame.numberNight == 0 && Setting.isAllowHidePlayerInFirstNight)
        {
            ShowCurtains();
            ShowCharms();
        }
        else
        {
            foreach (var seat in _ingame.Seats())
                seat.Nap(!IsOfOwnKind(seat));
        }

        _ingame.isZazovudaSeerFinish = false;
        _ingame.isSelectZazovudaAnestheticAbility = false;
    }

    public void OnEndNightStageUI()
    {
        ShowLane("The night is over", "sun");

        // in a long night its pictures may have left the memory again
        Utilities.DrawAhead(placeDay);
        foreach (var seat in _ingame.Seats())
        {
            seat.Nap(false);
            seat.Dress();
        }

        // a night that was told of late
        if (_goNightTimeNoti.Object.ActiveSelf)
        {
            // A stopped banner no longer runs its last steps, so hiding it and bringing the notice
            // back have to be done here.
            bannerShown?.Stop();
            _goNightTimeNoti.Object.SetActive(false);
            rowNotice.FadeTo(1, BannerFadeSeconds);
        }

        // Only the first night has curtains and charms. This relies on numberNight still being
        // that of the night that ends.
        if (_ingame.numberNight != 0)
            return;
        _btnCheckOnline.Interactable = true;
        foreach (var seat in _ingame.lsPlayerController)
        {
            seat?.HideCurtainFirstNight();
            seat?.Gestures.HideLuckyCharm();
        }
    }

    public void OnDayStageUI()
    {
        Screens.SetCurrentScene(ScreenGame.InGame);
        HideVotesRequired();
        ShowStage("sun", "Day", _ingame.numberDay);
        SetDescriptionUI();
        ShowBackground(night: false);
        OpensSheet = true;
        ShowBanner(_goDayTimeNoti);
        // -1 stands for an empty jail; SetDescriptionUI reads it to see whether the jailer has
        // anybody to talk to.
        _ingame.seatImprisoned = -1;
    }

    public void OnVotingStageUI()
    {
        _events.ShowHintItemThrow(false);
        ShowStage(Constant.PATH_VOTE_HAND_OTHER, "VOTING", 0);
        SetDescriptionUI();
        // Comes after SetDescriptionUI, which writes no lane while the vote runs; the number of
        // votes needed fills it.
        ShowVotesRequired(_ingame.minimumMarkVoteDie);
        ShowBackground(night: false);
        Sounds.PlaySound("voting_time_start");
    }

    public void OnEndVotingStageUI()
    {
        ShowLane("The vote is over", Constant.PATH_VOTE_HAND_OTHER);
        _newSingleMicroViewController.ResetMicChannelText();
        _txtDesNoMicChanel.Value = " ";
    }

    /// <summary>
    /// An empty text hides the row, unless the ability controller has advice to show there.
    /// </summary>
    public void HideVotesRequired() => ShowLane("", "");

    /// <summary>Tells why the stage ends sooner.</summary>
    public void ShowEverybodyDone() => ShowLane(EverybodyDone, "mark_eye");

    /// <summary>Tells that the own vote hasn't reached the server yet; null when it has.</summary>
    public void ShowVoteOnItsWay(PlayerController? target)
    {
        // When the vote has arrived after the stage has changed, the lane already belongs to the
        // next stage and is left alone.
        if (target is not null)
            ShowLane(string.Format(CultureInfo.CurrentCulture, Utilities.GetLocalize("On its way: {0}"), target.Mention), Constant.PATH_VOTE_HAND_MINE);
        else if (_ingame.gameStage == TimeSystem.Stage.Voting)
            ShowVotesLane(_ingame.minimumMarkVoteDie);
    }

    /// <summary>Tells why the vote ends later.</summary>
    public void ShowVoteChanged() => ShowLane("A vote has changed: more time", Constant.PATH_VOTE_HAND_OTHER);

    public void OnEndGameStageUI()
    {
        Screens.SetCurrentScene(ScreenGame.EndGame);
        HideVotesRequired();
        OpensSheet = true;
        foreach (var panel in chanelsNoMic)
            panel.Object.SetActive(false);
    }

    public void OnPlayNightStageSound()
    {
        Sounds.PlaySound(NightSound);
        _ingame.isZazovudaSeerFinish = false;
    }

    public void OnPlayDayStageSound() => Sounds.PlaySound("day_start");

    /// <summary>The jail or the moon lady's bed has filled up.</summary>
    public void OnGuestKnown()
    {
        if (_ingame.gameStage == TimeSystem.Stage.Night)
            SetDescriptionUI();
    }

    /// <summary>The own player spends the night in the jail or at the moon lady's.</summary>
    public void ShowMicWithInfected(List<Ability.Code> lsInfected)
    {
        if (_ingame.gameStage != TimeSystem.Stage.Night)
            return;
        // If both are in the list, the moon lady's text wins.
        if (lsInfected.Contains(Ability.Code.MoonLadyInvite))
            SetUIMic(true, "DES_MOONLADY_NIGHT");
        else if (lsInfected.Contains(Ability.Code.JailerJail))
            SetUIMic(true, "DES_JAILER_NIGHT");
    }

    private void ShowStage(string icon, string key, int number)
    {
        imgStage.Sprite = icon;
        // Zero leaves the number out, as for the vote; "NIGHT" with 1 gives the localized word
        // followed directly by 1.
        txtStage.Value = Utilities.GetLocalize(key) + (number > 0 ? number.ToString(CultureInfo.InvariantCulture) : "");
    }

    private void ShowAlive()
    {
        var seats = _ingame.lsPlayerController;
        // An empty seat is null and doesn't count as alive, but it does in the total: 12 seats
        // with 2 empty and 3 dead give 7 of 12.
        var now = seats.Count(static seat => seat is { isDead: false });
        if (now == alive)
            return;
        alive = now;
        _txtMatchType.Value = Utilities.GetLocalizeParameter(
            Utilities.GetLocalize("PLAYERS_ALIVE"),
            now.ToString(CultureInfo.InvariantCulture),
            seats.Length.ToString(CultureInfo.InvariantCulture));
    }

    // a shot by day changes at once to whom the player may talk
    private void FollowOwnFate()
    {
        // Goes on only when the own player's state has changed, in either direction, so the lane
        // isn't rewritten for nothing.
        if (Mine is not { } mine || mine.isDead == wasDead)
            return;
        wasDead = mine.isDead;
        SetDescriptionUI();
    }

    /// <summary>Shows who hears the player, and what there is to do.</summary>
    public void SetDescriptionUI()
    {
        if (Mine is not { } mine)
            return;
        var role = mine.playerData.roleCode;
        if (mine.isDead)
        {
            // In other stages the microphone and the lane stay as they were.
            if (_ingame.gameStage is TimeSystem.Stage.Night or TimeSystem.Stage.Day or TimeSystem.Stage.Voting)
                SetUIMic(true, _ingame.gameStage == TimeSystem.Stage.Night ? "MIC_DEAD_NIGHT" : "MIC_DEAD_DAY");
        }
        else if (role == RoleCode.LittleGirl && _ingame.gameStage == TimeSystem.Stage.Night)
        {
            // she listens at the window and has nothing to say there
            Log.Error(TAG, $"Error !!! role: {role}");
        }
        else if (role != RoleCode.Unknown && (_ingame.gameStage != TimeSystem.Stage.Night || mine.playerData is { isImprisoned: false, isMoonLadyInvite: false }))
        {
            if (_ingame.gameStage is TimeSystem.Stage.Day or TimeSystem.Stage.Voting)
                SetUIMic(true, mine.playerData.isSilencerMuted ? "muted_chat" : "DES_DISCUSS_DAY");
            else if (_ingame.gameStage == TimeSystem.Stage.Night)
            {
                // the robbed and the numb have nothing to do and nobody to talk to, but a wolf still hunts
                var rests = mine.playerData.isLockedAbility && Utilities.GetGangCode(role) != GangCode.Zazovuda;
                // A role in the table with an empty text still counts as one that talks; the last
                // of a pack and whoever rests don't.
                var talks = nightTalk.ContainsKey(role) && !_ingame.IsLastOfPack() && !rests;
                var talk = talks ? nightTalk[role] : "";
                // Jailer, moon lady and medium talk only when there is somebody to talk to. A
                // jailer with an empty jail gets no microphone and is told to sleep; OnGuestKnown
                // asks again when a guest has come.
                var alone = (role == RoleCode.Jailer && _ingame.seatImprisoned == -1)
                    || (role == RoleCode.MoonLady && !_ingame.Seats().Any(static seat => seat.playerData.isMoonLadyInvite))
                    || (role == RoleCode.Medium && !_ingame.HasSpirits());

                // the witch works alone, whatever she has to do
                SetUIMic(talks && !alone && role != RoleCode.Witch, alone ? "" : talk);
                // SetUIMic has just written its text to the lane, so this must follow it, and only
                // replaces an empty one. A witch who can act reads Undecided, a robbed one Asleep;
                // a role without a panel counts as unable to act.
                if (talk == "" || alone)
                    ShowLane(_pwfManager.IsFriend() ? Watching : AbilityPanel.Of(role)?.At(TimeSystem.Stage.Night, _ingame).CanAct == true && !alone && !rests ? Undecided : Asleep, "moon");
            }
        }
    }

    private void SetUIMic(bool isActiveMicChanel, string key)
    {
        var text = key == "" ? "" : Utilities.GetLocalize(key);
        _newSingleMicroViewController.SetUIMic(Object.Active, text);
        // During the vote the lane shows the votes needed; only the microphone and the panels
        // below still follow.
        if (_ingame.gameStage != TimeSystem.Stage.Voting)
        {
            // whoever watches a friend has no say
            var watches = _pwfManager.IsFriend();
            ShowLane(watches && text != "" ? Watching : text, !isActiveMicChanel || watches ? "mark_eye" : IsText ? "chat" : "speaker");
        }

        // These panels belong to matches with voices: with IsText they stay hidden whatever the
        // role may do.
        foreach (var panel in chanelsNoMic)
            panel.Object.SetActive(!IsText && (!isActiveMicChanel || MicroViewController.OnlyListens));
    }

    private void ShowLane(string text, string icon)
    {
        // Kept before it is written, so that WriteLane can choose again when only the advice has
        // changed.
        lane = (text, icon);
        WriteLane();
    }

    // what there is to do now is more important than what else goes on, but not than that the time is running out
    private void WriteLane()
    {
        (advice, isDone) = (World.gameAbilityController.Advice, World.gameAbilityController.IsDone);
        // Advice wins over all but EverybodyDone. Without advice, a player who is done reads
        // Asleep in place of Undecided, with the icon of the lane; any other lane is shown as it
        // is.
        var (text, icon) = advice != "" && lane.Text != EverybodyDone ? (advice, "mark_eye") : isDone && lane.Text == Undecided ? (Asleep, lane.Icon) : lane;
        _txtStageInfo.Value = text;
        imgNotice.Sprite = icon;
        rowNotice.Object.SetActive(text != "");
    }

    // half of a text tells nothing: it waits until the notice over it has gone
    private void ClearLane()
    {
        // Fades only when the cover has changed. As both values differ after this check, flipping
        // the field gives the new one.
        if (isLaneCovered == Popups.IsCovered(rowNotice))
            return;
        isLaneCovered = !isLaneCovered;
        rowLane.FadeTo(isLaneCovered ? 0 : 1, BannerFadeSeconds);
    }

    internal void ShowVotesRequired(int votes)
    {
        // The mist hides how many votes are needed, so there is no notice and the lane shows a
        // text without the number.
        if (!_ingame.IsZazovudaMistCastAbility())
            Popups.ShowNotice(
                UtilityUI.canvasOverlayTf, Utilities.GetLocalizeParameter(Utilities.GetLocalize("VOTING_READY"), votes.ToString(CultureInfo.InvariantCulture)), VotesNoticeSeconds);
        ShowVotesLane(votes);
    }

    private void ShowVotesLane(int votes) => ShowLane(
        _ingame.IsZazovudaMistCastAbility() ? Utilities.GetLocalize("VOTING_READY_HIDE_VOTES_TITLE")
            : Utilities.GetLocalizeParameter(Utilities.GetLocalize("VOTING_READY_TITLE"), votes.ToString(CultureInfo.InvariantCulture)),
        Constant.PATH_VOTE_HAND_OTHER);

    private void ShowBackground(bool night)
    {
        var theme = World.inGameThemeEvent.themeCurrent;
        placeDay.SetActive(!night);
        // The day's pictures are made ready while they are hidden; OnEndNightStageUI does it again
        // shortly before they are needed.
        if (night)
            Utilities.DrawAhead(placeDay);
        _imgBgFx.TintTo(night ? theme.clMainBgNight : theme.clMainBgDay, _timeAnimation);
        // Under an active theme only the tint follows the stage, and the gradients are left alone.
        if (_isHasThemeActive)
            return;
        sfxGradientBgTop.Object.SetActive(night);
        var (top, bottom) = night ? (theme.clTopGradientBgNight, theme.clBotGradientBgNight) : (theme.clBotGradientBgDay, theme.clBotGradientBgDay);
        // Each gradient runs into its own colour at alpha 0, so it fades out without changing its
        // hue.
        sfxGradientBgTop.Show(top, top.WithAlpha(0));
        sfxGradientBgBot.Show(bottom.WithAlpha(0), bottom);
    }

    // the notice has the same place and waits until the banner goes
    private void ShowBanner(Box banner)
    {
        // The banner before may still be running: left alone, it would bring the notice back under
        // the new one. Stopped, it can't hide itself any more, so both are hidden below.
        bannerShown?.Stop();
        foreach (var other in (Box[])[_goNightTimeNoti, _goDayTimeNoti])
            other.Object.SetActive(false);

        // a stage that has begun while the player was away begins for nobody
        var isNews = !World.realTimeManagerPortal.IsCatchingUp;
        // While catching up no banner follows that could bring the notice back, so it has to be
        // made visible at once.
        rowNotice.FadeTo(isNews ? 0 : 1, BannerFadeSeconds);
        if (!isNews)
            return;
        bannerShown = Start(async routine =>
        {
            banner.Object.SetActive(true);
            banner.Alpha = 0;
            await routine.For(banner.FadeTo(1, BannerFadeSeconds).Done);
            await routine.Seconds(BannerSeconds);
            await routine.For(banner.FadeTo(0, BannerFadeSeconds).Done);
            banner.Object.SetActive(false);
            // Last step of the routine: whoever stops it earlier has to bring the notice back, as
            // OnEndNightStageUI does.
            rowNotice.FadeTo(1, BannerFadeSeconds);
        });
    }

    /// <summary>
    /// Looks at the seat alone: one's own always counts, others by the gang of the role that is
    /// known for them.
    /// </summary>
    private static bool IsOfOwnKind(PlayerController seat) => seat.isMine || Utilities.GetGangCode(seat.playerData.roleCode) is GangCode.Zazovuda or GangCode.Reaper;

    // nobody knows yet who sits where; only one's own kind
    private void ShowCurtains()
    {
        foreach (var seat in _ingame.lsPlayerController)
        {
            // An empty seat is null and has no curtain.
            if (seat is null)
                continue;
            if (IsOfOwnKind(seat))
                seat.HideCurtainFirstNight();
            else
                seat.ShowCurtainFirstNight();
        }
    }

    private void ShowCharms()
    {
        // Without an own player the role is Unknown, and no charms are shown.
        var own = Mine?.playerData.roleCode ?? RoleCode.Unknown;
        var pack = packOfCharms.Contains(own);
        if (!pack && own is not (RoleCode.Killer or RoleCode.Cupid))
            return;
        // A killer or Cupid is shown the charms on all other seats. The pack doesn't see those of
        // its fellows, except the leader's: a ZazovudaSeer sees one on a ZazovudaLeader, but not
        // on a ZazovudaShaman.
        foreach (var seat in _ingame.lsPlayerController)
            if (seat is { isMine: false } && !(pack && seat.playerData.roleCode != RoleCode.ZazovudaLeader && packOfCharms.Contains(seat.playerData.roleCode)))
                seat.Gestures.ShowLuckyCharmIfHasOne();
    }
}
