/*
 * Leads a hero through a search in three views, shown one at a time: choosing the kinds of match,
 * waiting, and answering an offer. The views report through events; the popup listens, talks to
 * the matchmaking manager and keeps the progress in _status. A request goes to FindMatchForHero,
 * and the manager's offer event opens the third view with its countdown. Reject, cancel, close and
 * a vanished match go through CleanUp, which withdraws the ticket. The manager's events stay bound
 * from creation to destruction, so they can also arrive while the popup is hidden.
 */
namespace Duskhollow;

/// <summary>A hero takes the empty seat of a match: chooses what may call, waits, and answers the call.</summary>
public sealed class HeroFindMatchPopup : Component
{
    /// <summary>How far the search is.</summary>
    public enum HeroFindMatchStatus
    {
        NotStarted = 0,
        Finding = 1,
        ReceivedMatchOffer = 2,
        MatchFound = 3,
    }

    [FromTemplate] private Button btnClose = null!;
    [FromTemplate] private Button btnInfo = null!;
    [FromTemplate] private HeroChooseMatchTypeController heroChooseMatchType = null!;
    [FromTemplate] private HeroFindingMatchController heroFindingMatch = null!;
    [FromTemplate] private HeroReceiveMatchOfferController heroReceiveMatchOffer = null!;

    [Manager] private VlmMatchmaking _vlmMatchmaking = null!;
    private HeroFindMatchStatus _status;

    protected override void OnCreate()
    {
        _vlmMatchmaking.OnSuitableMatchForHeroFound += OnSuitableMatchForHeroFound;
        _vlmMatchmaking.OnMatchNotFoundMessageAction += OnMatchGone;
        btnInfo.Clicked += () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("HERO_GAME_MODE_INFO"));
        btnClose.Clicked += Close;
        Game.Current.Keyboard.ListenForBack(btnClose);
        heroChooseMatchType.OnHeroRequestFindMatch += OnHeroRequestFindMatch;
        heroFindingMatch.OnCancelFindMatch += Close;
        // Accepting leaves _status at ReceivedMatchOffer, so if the match is gone after all,
        // OnMatchGone still brings the hero back to the choice.
        heroReceiveMatchOffer.OnAcceptMatchOffer += _vlmMatchmaking.SendHeroAcceptMatchOffer;
        heroReceiveMatchOffer.OnRejectMatchOffer += () =>
        {
            CleanUp();
            Show(heroChooseMatchType);
        };
    }

    protected override void OnActivated()
    {
        _status = HeroFindMatchStatus.NotStarted;
        Show(heroChooseMatchType);
    }

    protected override void OnDestroyed()
    {
        _vlmMatchmaking.OnSuitableMatchForHeroFound -= OnSuitableMatchForHeroFound;
        _vlmMatchmaking.OnMatchNotFoundMessageAction -= OnMatchGone;

        // nobody is left to hear a call
        if (_vlmMatchmaking.matchingStatus == MatchingStatus.Matching)
            CleanUp();
    }

    // the match has ended, or somebody else was faster
    private void OnMatchGone()
    {
        // Close only hides the popup and its handlers stay bound; without this check the news of a
        // match would open a message for a hero who isn't searching.
        if (_status == HeroFindMatchStatus.NotStarted)
            return;
        CleanUp();
        Show(heroChooseMatchType);
        Popups.ShowPopupGenericInfo(Utilities.GetLocalize("HERO_MATCH_GONE"));
    }

    private void Show(Component view)
    {
        foreach (var one in (Component[])[heroChooseMatchType, heroFindingMatch, heroReceiveMatchOffer])
            one.Object.SetActive(one == view);
    }

    private void Close()
    {
        CleanUp();
        Object.SetActive(false);
    }

    private void CleanUp()
    {
        // The status tells whether there is a ticket to withdraw. Resetting it below makes a
        // second call do nothing, so Close followed by OnDestroyed sends one cancel. The cancel
        // isn't awaited, and the popup moves on at once.
        if (_status != HeroFindMatchStatus.NotStarted)
            _vlmMatchmaking.CancelMatchmakingTicket(null).Forget();
        _status = HeroFindMatchStatus.NotStarted;
    }

    private async void OnHeroRequestFindMatch(string gameModes, Action done)
    {
        try
        {
            await Waiting.For(Find());
        }
        finally
        {
            // Runs on success, failure and exception alike, because it lifts the blocker that the
            // choosing view has put up.
            done();
        }

        async Task Find()
        {
            // The kinds arrive joined, such as "QuickMatch-RankMatch", hence the search for a part
            // of the text. "TextMatch" alone asks for no voice permission.
            if (gameModes.Contains(nameof(MatchMakingCode.QuickMatch), StringComparison.Ordinal) || gameModes.Contains(nameof(MatchMakingCode.RankMatch), StringComparison.Ordinal))
                await ChooseGameModePopup.TryRequestPermissionForVoiceMode();
            // An offer can arrive while this is awaited. Then _status is already
            // ReceivedMatchOffer, and going on to Finding would cover the offer with the waiting
            // view.
            if (!await _vlmMatchmaking.FindMatchForHero(gameModes))
                Close();
            else if (_status != HeroFindMatchStatus.ReceivedMatchOffer)
            {
                _status = HeroFindMatchStatus.Finding;
                Show(heroFindingMatch);
            }
        }
    }

    private void OnSuitableMatchForHeroFound(string gameMode)
    {
        _status = HeroFindMatchStatus.ReceivedMatchOffer;
        // Vibrates unless the hero has switched it off in the waiting view, which writes the same
        // key.
        if (DataManager.GetBool(SaveTag.HeroModeEnableVibrateWhenReceiveOffer, true))
        {
            GameInstaller.Instance.GetManager<VibrationManager>().VibrateWithKey("hero_mode_receive_offer");
            Game.Current.Platform.CallPlayer();
        }

        Show(heroReceiveMatchOffer);
        heroReceiveMatchOffer.SetData(gameMode, Admin.clientSettingSystemData.setting.technicalSetting.heroGameModeSetting);
    }
}

/// <summary>Which matches may call the hero. At least one kind always may.</summary>
public sealed class HeroChooseMatchTypeController : Component
{
    [FromTemplate] private Toggle toggleQuickMatch = null!;
    [FromTemplate] private Toggle toggleTextMatch = null!;
    [FromTemplate] private Toggle toggleRankMatch = null!;
    [FromTemplate] private Button btnOk = null!;
    [FromTemplate] private SceneObject goBlocker = null!;

    /// <summary>Wants a search among these kinds; the second one is called when it has begun or failed.</summary>
    public event Action<string, Action>? OnHeroRequestFindMatch;

    /// <summary>
    /// The order here is also the order of the names in ChosenSet.
    /// </summary>
    private (MatchMakingCode Queue, Toggle Toggle)[] Queues =>
        [(MatchMakingCode.QuickMatch, toggleQuickMatch), (MatchMakingCode.TextMatch, toggleTextMatch), (MatchMakingCode.RankMatch, toggleRankMatch)];

    /// <summary>
    /// The enum names of the chosen kinds, joined by a dash: quick and rank on, text off gives
    /// "QuickMatch-RankMatch". It is empty when none is chosen. The same text is sent as the
    /// request and saved for the next time.
    /// </summary>
    private string ChosenSet => string.Join('-', Queues.Where(static entry => entry.Toggle.Chosen).Select(static entry => entry.Queue));

    protected override void OnCreate()
    {
        btnOk.Clicked += BtnOk_OnClicked;
        var saved = DataManager.GetString(SaveTag.HeroModeChooseGameMode);
        foreach (var (queue, toggle) in Queues)
        {
            // With nothing saved, all three start chosen. The value is set before the handler
            // below is attached, so restoring a toggle that was off doesn't count as switching off
            // the last one.
            toggle.Choose(saved == "" || saved.Contains(queue.ToString(), StringComparison.Ordinal));
            toggle.Changed += on =>
            {
                // The set is read after the change: if only rank was on and is switched off, the
                // set is empty and rank goes on again. Each toggle has its own handler, so it is
                // the one just touched that comes back.
                if (!on && ChosenSet == "")
                    toggle.Choose(true);
            };
        }
    }

    protected override void OnActivated()
    {
        goBlocker.SetActive(false);
        if (!Screens.IsGameModePlayable(BattleType.Text))
            Hide(toggleTextMatch);
        if (!Admin.IsRankEnabled())
            Hide(toggleRankMatch);
        // The saved choice may consist only of kinds that can't be played now; if hiding them
        // leaves nothing, quick match steps in.
        if (ChosenSet == "")
            toggleQuickMatch.Choose(true);
    }

    /// <summary>
    /// The choice is written only here, not at each change.
    /// </summary>
    protected override void OnDestroyed() => DataManager.SetString(SaveTag.HeroModeChooseGameMode, ChosenSet);

    private static void Hide(Toggle toggle)
    {
        toggle.Choose(false);
        toggle.Object.SetActive(false);
    }

    private void BtnOk_OnClicked()
    {
        if (ChosenSet == "")
        {
            Notices.Show("HAVE_TO_CHOOSE_GAME_MODE");
            return;
        }

        // Blocks further input before the request goes out, so that a second click can't start
        // another search. The listener has to call the action it is given, or the blocker stays
        // up.
        goBlocker.SetActive(true);
        if (OnHeroRequestFindMatch is { } request)
        {
            request(ChosenSet, () => goBlocker.SetActive(false));
            return;
        }

        Log.Error(nameof(HeroChooseMatchTypeController), "OnHeroRequestFindMatch event have no listener");
        goBlocker.SetActive(false);
    }
}

/// <summary>The hero waits for a call.</summary>
public sealed class HeroFindingMatchController : Component
{
    [FromTemplate] private Text txtTime = null!;
    [FromTemplate] private Toggle toggleVibrate = null!;
    [FromTemplate] private Button btnCancel = null!;

    public event Action? OnCancelFindMatch;

    protected override void OnCreate()
    {
        toggleVibrate.Changed += static on => DataManager.SetBool(SaveTag.HeroModeEnableVibrateWhenReceiveOffer, on);
        btnCancel.Clicked += () => OnCancelFindMatch?.Invoke();
    }

    protected override void OnActivated()
    {
        // Read anew at each activation, with the same default of true that the popup uses when an
        // offer arrives.
        toggleVibrate.Choose(DataManager.GetBool(SaveTag.HeroModeEnableVibrateWhenReceiveOffer, true));
        Start(async routine =>
        {
            // Counts up from zero at each activation and has no end of its own; it runs until the
            // routine is stopped.
            for (var seconds = 0; ; seconds++)
            {
                txtTime.Value = Utilities.FormatSecondsToMmSs(seconds);
                await routine.Seconds(1);
            }
        });
    }
}

/// <summary>A match calls. Who doesn't answer in time has said no, and reads it when he looks again.</summary>
public sealed class HeroReceiveMatchOfferController : Component
{
    [FromTemplate] private Text txtDescription = null!;
    [FromTemplate] private Text txtCountdown = null!;
    [FromTemplate] private Button btnAccept = null!;
    [FromTemplate] private Button btnReject = null!;

    private Routine? countdown;

    public event Action? OnAcceptMatchOffer;
    public event Action? OnRejectMatchOffer;

    public void SetData(string gameMode, HeroGameModeSetting setting)
    {
        txtDescription.Value = Utilities.GetLocalize("HERO_MODE_MATCH_OFFER_DESC").Replace("{gameMode}", Utilities.GetLocalize(gameMode), StringComparison.Ordinal);
        // A second offer replaces the first. If the old countdown ran on, both would write the
        // same text, and the old one would reject the new offer too early.
        countdown?.Stop();
        countdown = Start(async routine =>
        {
            // A setting of 3 shows 3, 2 and 1 for a second each, then rejects without showing 0.
            // With 0 or less the offer is rejected without any wait.
            for (var seconds = setting.timeBeforeRejectMatchOffer; seconds > 0; seconds--)
            {
                txtCountdown.Value = Utilities.FormatSecondsToMmSs(seconds);
                await routine.Seconds(1);
            }

            // The listener withdraws the ticket and returns to the choice first; the message is
            // then shown on top of that.
            OnRejectMatchOffer?.Invoke();
            Popups.ShowPopupGenericInfo(Utilities.GetLocalize("HERO_CALL_MISSED"));
        });
    }

    protected override void OnCreate()
    {
        btnAccept.Clicked += () =>
        {
            // A countdown left running would reject the offer that was just accepted.
            countdown?.Stop();
            OnAcceptMatchOffer?.Invoke();
        };
        btnReject.Clicked += () =>
        {
            // Otherwise the countdown would reject a second time and report a missed call.
            countdown?.Stop();
            OnRejectMatchOffer?.Invoke();
        };
    }
}
