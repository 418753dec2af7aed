/*
 * Runs the screen after a match, from waiting for the result to leaving for home or another match.
 * OnFirstFrame waits until the result is there and the match connections are closed, or until its
 * time is up, then hands over to SetUI or to an error popup. SetUI stores the result in a field
 * that ShowReward, InfoEventClicked and Leave read later, so it must run before them. ShowReward
 * plays the rows one after another and brings the buttons last. Both buttons go through Leave,
 * which reloads the player, may ask for a rating and ends in Go. EventMoneyCount draws the further
 * event moneys and supplies icons and event names.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What a match has brought, and the way home or into the next one.</summary>
public sealed partial class ClaimReward : Component
{
    private const string TAG = nameof(ClaimReward);
    private const float FadeSeconds = 0.2f;
    /// <summary>
    /// How long ShowReward rests after each row. The counter in a row is not awaited, so it may
    /// still run when the next row fades in.
    /// </summary>
    private const float RowSeconds = 0.8f;

    // with a result that never comes nobody waits for longer than this
    private const int LongestWait = 15;

    // the first matches of a newcomer are watched more closely
    private const int FirstMatches = 3;

    [FromTemplate] private SceneObject waitingPanel = null!;
    [FromTemplate] private SceneObject rewardPanel = null!;
    [FromTemplate] private Box cg_exp = null!;
    [FromTemplate] private Box cg_gold = null!;
    [FromTemplate] private Box cg_trophy = null!;
    [FromTemplate] private Box cg_event = null!;
    [FromTemplate] private Box cg_rewardAds = null!;
    [FromTemplate] private Text txt_exp = null!;
    [FromTemplate] private Text txt_gold = null!;
    [FromTemplate] private Text txt_trophy = null!;
    [FromTemplate] private Text txtTrophyWord = null!;
    [FromTemplate] private Text txt_quantityRewardEvent = null!;
    [FromTemplate] private Image imgEventMoney = null!;
    [FromTemplate] private Box rowEventMoney = null!;
    [FromTemplate] private Pattern<EventMoneyCount> otherEventMoney = null!;
    [FromTemplate] private Text txt_noti_max_gold_per_day_ = null!;
    [FromTemplate] private Text txt_noti_quick_play_trophy_ = null!;
    [FromTemplate] private SceneObject _txtAttractiveBonusExp = null!;
    [FromTemplate] private SceneObject _txtAttractiveBonusGold = null!;
    [FromTemplate] private SceneObject animation_exp = null!;
    [FromTemplate] private SceneObject animation_gold = null!;
    [FromTemplate] private SceneObject animation_trophy = null!;
    [FromTemplate] private SceneObject animation_pumpkin = null!;
    [FromTemplate] private Button btn_claim_reward = null!;
    [FromTemplate] private Button _btnPlayAgain = null!;
    [FromTemplate] private Button _infoEventBtn = null!;

    /// <summary>
    /// Empty until SetUI replaces it, so readers need no null check.
    /// </summary>
    private MatchResult result = new();
    [Manager] private PWFManager _pwfManager = null!;
    [Manager] private TrackingNewUser _tracking = null!;
    [Manager] private InventoryManager _inventory = null!;
    /// <summary>
    /// Set by the first Leave and not reset, so a second click, or a click on the other button,
    /// does nothing.
    /// </summary>
    private bool isLeaving;
    /// <summary>
    /// Started along with the first row and awaited before the buttons appear.
    /// </summary>
    private Routine? rising;

    /// <summary>
    /// Counts from 1: with TotalMatch at 0 this gives 1.
    /// </summary>
    private int MatchNumber => Admin.playerData.TotalMatch + 1;

    /// <summary>
    /// Pairs with the subscription in OnCreate. Without it the manager's event would keep this
    /// component reachable and go on calling ShowClothes after its end.
    /// </summary>
    protected override void OnDestroyed() => _inventory.EquipInventoryEvent -= ShowClothes;

    protected override void OnCreate()
    {
        _inventory.EquipInventoryEvent += ShowClothes;
        btn_claim_reward.Clicked += () => Leave(BackToMenuSceneReason.OnGameFinished, TrackingEventName.Z_BTN_BACK_TO_MENU);
        // The back key acts as the claim button, so it takes the same way through Leave.
        Game.Current.Keyboard.ListenForBack(btn_claim_reward);
        _btnPlayAgain.Clicked += () => Leave(BackToMenuSceneReason.OnPlayAgainMatching, TrackingEventName.Z_BTN_REPLAY);
        _infoEventBtn.Clicked += InfoEventClicked;
        SetupBonuses();
    }

    protected override async void OnFirstFrame()
    {
        TrackingService.LogEvent("n_screen_reward_endgame");
        TrackingService.LogEvent(TrackingEndgameEventName.CLAIM_REWARD_POPUP);
        _tracking.TrackNewUserRepeatEvent(TrackingEventName.Z_ENTER_REWARD_LOADING, MatchNumber);
        var crown = GlobalData.Get<DailyData>()?.isHasAttractiveCrown == true;
        _txtAttractiveBonusExp.SetActive(crown);
        _txtAttractiveBonusGold.SetActive(crown);
        if (_pwfManager.IsFriend())
        {
            // A friend has no result of their own to wait for, so an empty one goes through the
            // same SetUI and the layout still gets filled.
            SetUI(new());
            return;
        }

        var patience = Admin.clientSettingSystemData.setting.technicalSetting.timeoutWaitGameResult;
        // The setting is in seconds and the wait in milliseconds: 20 gives 20000, while 0 or less
        // falls back to LongestWait and gives 15000.
        await this.Still(TaskTool.WaitUntil(IsReady, (patience > 0 ? patience : LongestWait) * 1000));
        // Asked again because the wait may have ended by time. A result that has come is shown
        // even if the hub or the voice service has not finished closing.
        if (Screens.GetMatchResult(Admin.currentMatchId) is { } brought)
            SetUI(brought);
        else
            ShowNoResult();
    }

    /// <summary>
    /// All three must hold: the result is stored, the hub connection has ended, and voice is logged
    /// out. Text battles skip the voice check.
    /// </summary>
    private bool IsReady() =>
        Screens.GetMatchResult(Admin.currentMatchId) is not null
        && GameWorld.Instance.realTimeManagerPortal.IsHubServiceTerminated
        && (GameManager.battleType == BattleType.Text || GameInstaller.Instance.GetManager<VoiceServiceManager>().GetServiceStatus() == LoginStatus.LoggedOut);

    /// <summary>
    /// The popup has neither a close button nor a tap outside, so the player goes on by accepting.
    /// That calls GoHome directly and doesn't pass through Leave.
    /// </summary>
    private void ShowNoResult()
    {
        var popup = Popups.ShowPopup<ConfirmPopup>(UtilityUI.canvasOverlayTf!);
        popup.InitData(
            false, Utilities.GetLocalize("NOTICE"), Utilities.GetLocalize("error_waiting_result"), static () => GoHome(BackToMenuSceneReason.OnGameFinished),
            titleYes: Utilities.GetLocalize("ACCEPT"), isHideCloseBtn: true, isAllowTapOutBtn: false);
    }

    private static void GoHome(BackToMenuSceneReason reason) => GameInstaller.Instance.GetManager<VlmMatchmaking>().BackToMenuScene(reason, true);

    private void SetUI(MatchResult resultReward)
    {
        _tracking.TrackNewUserRepeatEvent(TrackingEventName.Z_EXIT_REWARD_LOADING, MatchNumber);
        // Must be stored before ShowReward starts, since the routine takes its numbers from the
        // field and not from a parameter.
        result = resultReward;
        waitingPanel.SetActive(false);
        rewardPanel.SetActive(true);
        isGiftToCome = result.lsNewbieSkin is { Count: > 0 };
        ShowBonuses();
        Start(ShowReward);
    }

    /// <summary>
    /// Plays experience, gold, trophies and event money in this order. Without event money a player
    /// waits 0.1 + 4 × 0.8 = 3.3 seconds, with it 4.1, and longer if the level or the earlier task
    /// isn't done by then.
    /// </summary>
    private async Task ShowReward(Routine routine)
    {
        // Only made transparent here; Row fades each one in when its turn comes.
        foreach (var group in (Box[])[cg_exp, cg_gold, cg_trophy, cg_event, cg_rewardAds])
            group.Alpha = 0;
        btn_claim_reward.Object.SetActive(false);
        _btnPlayAgain.Object.SetActive(false);
        // Without event money the whole group is switched off, and its row is skipped below.
        cg_event.Object.SetActive(result.eventReward.Count > 0);
        ShowStage();
        // whoever has only watched waits for nothing
        var pause = _pwfManager.IsFriend() ? 0 : RowSeconds;
        await routine.Seconds(0.1f);

        // Runs beside the rows and is not awaited here, so the level can go on rising while gold
        // and trophies appear.
        rising = Start(filling => RaiseLevel(filling, result.exp));
        await Row(cg_exp, txt_exp, result.exp, animation_exp);
        // there are several reasons to get none, or less than usual
        if (_pwfManager.IsFriend())
            ShowNote(txt_noti_max_gold_per_day_, "NO_REWARD_WATCHED");
        else if (!StayedToTheEnd())
            ShowNote(txt_noti_max_gold_per_day_, "NO_REWARD_LEFT");
        else if (Admin.playerData.goldBattleToday is { max: > 0 } today && today.received + result.gold >= today.max)
            ShowNote(txt_noti_max_gold_per_day_, "EXPIRED_GOLD_DAY");
        RaiseGold();
        await Row(cg_gold, txt_gold, result.gold, animation_gold);
        txt_noti_quick_play_trophy_.Object.SetActive(result.trophy == 0);
        // The text explains missing trophies only where gold was paid: trophy 0 with gold 30 gives
        // the sentence, trophy 0 with gold 0 leaves it blank.
        txt_noti_quick_play_trophy_.Value = result is { trophy: 0, gold: > 0 } ? Utilities.GetLocalize("NO_TROPHIES_HERE") : "";
        txtTrophyWord.Value = MatchRewards.TrophyWord(result.trophy);
        RaiseTrophies();
        await Row(cg_trophy, txt_trophy, result.trophy, animation_trophy);
        if (result.eventReward.Count > 0)
        {
            // several events may pay; the first stands where the other rewards have their number
            var (money, amount) = result.eventReward.First();
            imgEventMoney.Sprite = EventMoneyCount.IconOf(money);
            foreach (var (other, more) in result.eventReward.Skip(1))
                otherEventMoney.Copy(rowEventMoney).SetData(other, more);
            await Row(cg_event, txt_quantityRewardEvent, amount, animation_pumpkin);
        }

        cg_rewardAds.FadeTo(1, FadeSeconds);
        await routine.Seconds(pause);

        if (!before.IsCompleted)
            await Waiting.For(routine.For(before));
        // The buttons wait for the level, so nobody can leave through them while it is still
        // rising.
        await routine.For(rising);

        btn_claim_reward.Object.SetActive(true);
        _btnPlayAgain.Object.SetActive(!_pwfManager.IsPWF);
        _tracking.TrackNewUserRepeatEvent(TrackingEventName.Z_SCREEN_REWARD, MatchNumber);
        // The callback clears isGiftToCome before it calls ShowBonuses, just as SetUI sets it
        // before its own call. Keep that order when changing either.
        MatchRewards.GiftNewbie(result, () =>
        {
            isGiftToCome = false;
            ShowNewClothes();
            ShowBonuses();
        });
        CountMatch();

        // Shares routine and pause with ShowReward. It returns after the pause, not when the
        // number has reached its end.
        async Task Row(Box group, Text text, int amount, SceneObject flash)
        {
            group.FadeTo(1, FadeSeconds);
            Start(counting => RunScore(counting, 0, amount, text));
            flash.SetActive(true);
            await routine.Seconds(pause);
        }
    }

    private static Task RunScore(Routine routine, int from, int to, Text text) => MatchRewards.RunScore(routine, from, to, text);

    /// <summary>
    /// Only the two listed states count as having left. If the player's own controller is null, the
    /// comparison yields null, which is neither, so the answer is true.
    /// </summary>
    private static bool StayedToTheEnd() =>
        GameWorld.Instance.inGameDataAdmin.playerControllerMine?.playerData.winningStatus is not (WinningStatus.Suicidal or WinningStatus.Root);

    private static void ShowNote(Text note, string key)
    {
        note.Value = Utilities.GetLocalize(key);
        note.Object.SetActive(true);
    }

    /// <summary>
    /// Adds the match to the local statistics, at the end of ShowReward. Friends, and players
    /// without statistics, are not counted. Whatever is not a win goes to Loser, and only a win
    /// touches the streak.
    /// </summary>
    private void CountMatch()
    {
        if (Admin.playerData.battleStatData is not { } stats || _pwfManager.IsFriend())
            return;
        if (result.isWin)
        {
            stats.Winner++;
            Screens.IncreaseWinStreak();
        }
        else
        {
            stats.Loser++;
        }
    }

    private void InfoEventClicked()
    {
        // A daily limit, if set, is the whole message. Otherwise a heading is followed by a line
        // for each paid money, such as the event's name and ": 20"; moneys for which EventOf knows
        // no event are left out.
        var text = GlobalData.Get<HalloweenEventSetting>()?.setting?.FreePumpkinLimitPerDay is { } limit
            ? Utilities.GetLocalizeParameter(Utilities.GetLocalize("info_event"), limit.ToString(CultureInfo.InvariantCulture))
            : string.Join('\n', result.eventReward
                .Select(static paid => (Event: EventMoneyCount.EventOf(paid.Key), paid.Value))
                .Where(static paid => paid.Event != "")
                .Select(static paid => $"{paid.Event}: {paid.Value}")
                .Prepend(Utilities.GetLocalize("info_event_money")));
        var popup = Popups.ShowPopup<ConfirmPopup>(UtilityUI.canvasOverlayTf!);
        popup.InitData(false, Utilities.GetLocalize("NOTICE"), text, titleYes: "OK");
        popup.SetAlignmentLeftDes();
    }

    private async void Leave(BackToMenuSceneReason reason, string trackingEvent)
    {
        if (isLeaving)
            return;
        isLeaving = true;
        // With FirstMatches at 3 this passes up to MatchNumber 4, that is, TotalMatch up to 3.
        if (MatchNumber <= FirstMatches + 1)
            _tracking.TrackNewUserRepeatEvent(trackingEvent, MatchNumber);
        try
        {
            // A failed load is only logged below, and the player still gets out.
            await Waiting.For(Playfab.PlayerService.LoadDataAdmin());
        }
        catch (Exception error)
        {
            // home reads the player again
            Log.Error(TAG, "LoadDataAdmin: " + error.Message);
        }

        // over a weak line the answer comes when the party has taken the player along into its next match
        if (!this.Exists())
            return;
        // From here GetMatchResult can no longer be asked for this match, so the id is cleared
        // only after the result was read and the component is known to exist.
        Admin.currentMatchId = null;
        Admin.playerData.goldBattleToday.received += result.gold;
        if (Screens.CanShowIngameRatingPopup())
            Screens.ShowIngameRatingPopup(rated => AfterRating(rated, reason));
        else
            Go(reason);
    }

    private async void AfterRating(bool rated, BackToMenuSceneReason reason)
    {
        if (rated)
        {
            await Waiting.For(Playfab.PlayerService.WritePlayerEvent(Constant.SHOW_RATING_POPUP_EVENT, null));
            // Set only after the event has been written, and only if the player rated.
            Admin.playerData.isHasShowRatingPopup = true;
        }

        Go(reason);
    }

    /// <summary>
    /// The match is left before the advert starts. GoHome is handed over as a callback, so the
    /// scene changes when EndMatchAdvert calls it.
    /// </summary>
    private void Go(BackToMenuSceneReason reason)
    {
        if (_pwfManager.IsPWF && !_pwfManager.IsPlayCustom())
            TrackingService.LogEvent(TrackingEventName.PWF_BTN_PLAY_AGAIN);
        _pwfManager.MemberLeaveMatch();
        EndMatchAdvert.Show(() => GoHome(reason));
    }
}

/// <summary>Another event's money, beside the first.</summary>
public sealed class EventMoneyCount : Component
{
    [FromTemplate] private Image icon = null!;
    [FromTemplate] private Text count = null!;

    /// <summary>The picture of a money that matches pay.</summary>
    public static string IconOf(string money) => money switch
    {
        Currency.FROST_BALL => "snowball",
        Constant.SMALL_EVENT_CURRENCY_SERVER => "fireflies",
        _ => Assets.GetIcon(money.ToLowerInvariant()),
    };

    /// <summary>The name of the event in which it is spent, with the level that opens it if that is still to come; empty for those that change by the week.</summary>
    public static string EventOf(string money) => money switch
    {
        "candy" => Content.Current.Texts.Get("Winter sweets"),
        "pearl" => Content.Current.Texts.Get("Village summer"),
        "dice" when GlobalData.Get<BigEventData>() is { } road => Name(road.eventId, Feature.EventBig),
        Constant.SMALL_EVENT_CURRENCY_SERVER when GlobalData.Get<SmallEventData>() is { } small => Name("event_small_title_" + small.eventId, Feature.EventSmall),
        _ => "",
    };

    /// <summary>
    /// Appends the opening level in brackets and lower case while the feature is still locked; when
    /// LevelToCome gives null, the name stands alone.
    /// </summary>
    private static string Name(string key, Feature feature) => Utilities.GetLocalize(key)
        + (HomeFeatureManager.LevelToCome(feature) is { } level
            ? $" ({Utilities.GetLocalizeParameter(Utilities.GetLocalize("MODE_FROM_LEVEL"), $"{level}").ToLower(CultureInfo.CurrentCulture)})"
            : "");

    public void SetData(string money, int amount)
    {
        icon.Sprite = IconOf(money);
        // Grouped by the player's culture: 1200 becomes "+1,200" in English.
        count.Value = "+" + amount.ToString("N0", CultureInfo.CurrentCulture);
    }
}
