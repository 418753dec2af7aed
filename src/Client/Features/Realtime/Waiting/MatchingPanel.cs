/*
 * Runs the waiting phase of a match search, from the panel's activation until a match takes over
 * or the player stops. Activation subscribes to the search's events, resets the state and starts
 * routines for the clock, the friends already in the room and the notice of a slow service;
 * deactivation removes the subscriptions. Lists of participants go through OnParticipantUpdated,
 * which passes the changes to the subclass and the count to the party. A stop goes from AskToStop
 * to StopMatching, and from there to CloseMatchingPanel, either at once or after the ticket is
 * cancelled and a last look for a match.
 */
namespace Duskhollow;

/// <summary>What both panels of a search have in common: who waits, how to stop, and what comes after it.</summary>
public abstract class MatchingPanel : Component
{
    /// <summary>
    /// Seconds between the cancelled ticket and the last question to the service, so that a match
    /// made at that moment can still show in matchingStatus.
    /// </summary>
    private const float WAIT_CANCEL_MATCH_TIME = 1;
    private const float FadeSeconds = 0.2f;

    // a service that can't be reached says nothing for minutes: then the player is told, and can stop all the same
    private const float StopAfterSeconds = 4;
    private const float SecondsBetweenNotices = 8;
    /// <summary>
    /// Limit for that last question. When it passes, the answer counts as none and the panel
    /// closes.
    /// </summary>
    private static readonly TimeSpan LastAnswer = TimeSpan.FromSeconds(5);

    // from here on the search for a ranked match has a title of its own
    private const int BeginnersLevel = 20;

    [FromTemplate] private SceneObject goMatching = null!;
    [FromTemplate] private SceneObject goLoading = null!;
    [FromTemplate] protected Button btnStopMatching = null!;
    [FromTemplate(Optional = true)] private Text? txtMatchInfo;
    [FromTemplate(Optional = true)] private Text? txtTime;

    /// <summary>
    /// Lets only the first stop through. OnActivated alone resets it, so later clicks do nothing
    /// until the panel is opened again.
    /// </summary>
    private bool isStopMatchingClicked;
    /// <summary>
    /// Set by the first matching update, whatever it contains; it ends the notices of a slow
    /// service.
    /// </summary>
    private bool isAnswered;
    /// <summary>
    /// The timeout popup, kept so that StopTimeout can remove it when a match turns up after all.
    /// </summary>
    private SceneObject? goTimeoutPopup;

    private protected Gathering Participants { get; } = new();

    [Manager] private protected VlmMatchmaking Search { get; private set; } = null!;

    [Manager] private protected PWFManager Party { get; private set; } = null!;

    /// <summary>Others have come or gone.</summary>
    private protected abstract void OnParticipants(List<PlayerData> joined, List<PlayerData> left);

    /// <summary>The player wants to stop; the panel may ask first.</summary>
    private protected virtual void AskToStop() => StopMatching();

    protected override void OnCreate() => btnStopMatching.Clicked += AskToStop;

    protected override void OnActivated()
    {
        // Each of these four needs its counterpart in OnDeactivated; otherwise a panel that is
        // opened again would handle every event twice.
        Search.OnMatchNotFoundMessageAction += OnMatchingTimeout;
        Search.EventFindMatchFinished += OnFindMatchFinished;
        Search.EventMatchingUpdate += HandleMatchingUpdate;
        Search.StopTimeoutCountdown += StopTimeout;
        // Hidden until StopAfterSeconds have passed, or until OnFindMatchFinished reports a match.
        btnStopMatching.Object.SetActive(false);
        Participants.Clear();
        isStopMatchingClicked = isAnswered = false;
        Screens.Cover(ScreenGame.Matching, this);
        // the room of a party lies above home, and so above the search
        Party.HideScreen(true);
        SetupTextMatchInfo();
        goLoading.SetActive(false);
        Sounds.PlaySound(AUDIOLIST.quick_match);
        Start(CountTime);
        if (Friends.Count > 0)
            Start(async routine =>
            {
                // the chat needs a moment
                await routine.NextFrame();
                // The list is read after the frame has passed, so it may hold other friends than
                // when the count was checked.
                OnParticipantUpdated(Friends.ConvertAll(static friend => new PlayerData { id = friend.playerId, displayName = friend.displayName }));
            });
        Start(async routine =>
        {
            // The button appears at 4 seconds, answered or not. Without an answer the notices come
            // at 4, 12, 20 seconds and so on. The condition is checked only between waits: an
            // answer at 5 seconds lets the first notice run out, and the loop ends at 12.
            await routine.RealSeconds(StopAfterSeconds);
            btnStopMatching.Object.SetActive(true);
            while (!isAnswered && Search.matchingStatus != MatchingStatus.MatchFailed)
            {
                Notices.Show("LOADING_SLOW", seconds: 4);
                await routine.RealSeconds(SecondsBetweenNotices);
            }
        });
    }

    protected override void OnDeactivated()
    {
        Search.OnMatchNotFoundMessageAction -= OnMatchingTimeout;
        Search.EventFindMatchFinished -= OnFindMatchFinished;
        Search.EventMatchingUpdate -= HandleMatchingUpdate;
        Search.StopTimeoutCountdown -= StopTimeout;
        Party.HideScreen(false);
        Friends.Clear();
        if (txtMatchInfo is not null)
            txtMatchInfo.Value = "";
    }

    private protected void OnParticipantUpdated(IReadOnlyList<PlayerData> now)
    {
        // Participants holds the new list before OnParticipants is called, so a subclass may read
        // the count from there instead of working it out from the two lists.
        var (joined, left) = Participants.Update(now);
        OnParticipants(joined, left);
        Party.HostUpdateMatch(Participants.Players.Count, Seats);
    }

    /// <summary>
    /// Read from the room data at each use; the panel keeps no list of its own.
    /// </summary>
    private List<CustomGameRoomSystem.PlayerInfo> Friends => Admin.customGameRoomData.playersInRoom;

    private protected virtual int Seats => Constant.MAX_PLAYERS;

    private protected virtual void ShowTime(string time)
    {
        if (txtTime is not null)
            txtTime.Value = time;
    }

    private protected void StopMatching()
    {
        // Both the button and the timeout popup can lead here, so a second call must not cancel
        // the ticket again.
        if (isStopMatchingClicked)
            return;
        isStopMatchingClicked = true;
        Utilities.FxButtonPress(Sounds, btnStopMatching, false);
        Sounds.PlaySound(AUDIOLIST.not_ready);
        goLoading.SetActive(true);
        switch (Search.matchingStatus)
        {
            case MatchingStatus.Matching:
                // The panel stays open behind the loading sign while the ticket is being
                // cancelled; CheckCancelMatchSuccess decides afterwards whether it closes.
                Search.CancelMatchmakingTicket(() => Start(CheckCancelMatchSuccess)).Forget();
                break;
            case MatchingStatus.NotMaching or MatchingStatus.MatchFailed:
                // No ticket is waiting in these states, so there is nothing to cancel and the
                // panel can close at once.
                goLoading.SetActive(false);
                CloseMatchingPanel();
                break;
        }
    }

    private async Task CountTime(Routine routine)
    {
        // Shows zero at once, then one step per second. The loop has no end of its own and lasts
        // as long as its routine.
        for (var seconds = 0; ; seconds++)
        {
            ShowTime(Utilities.FormatSecondsToMmSs(seconds));
            await routine.Seconds(1);
        }
    }

    private void HandleMatchingUpdate(MatchLoadingData update)
    {
        isAnswered = true;
        OnParticipantUpdated(update.lsParticipants);
    }

    private void OnFindMatchFinished(bool found)
    {
        btnStopMatching.Object.SetActive(found);
        // The menu is loaded only when the search is over and the game scene is showing; elsewhere
        // the player stays where they are.
        if (Search.matchingStatus == MatchingStatus.NotMaching && Screens.IsSceneGame())
            GameInstaller.Instance.GetManager<SceneLoaderAsync>().LoadScene(Constant.SCENE_MENU);
    }

    private void StopTimeout(bool isMatchFound)
    {
        // Only a found match takes the popup away. Otherwise it waits for the player's answer.
        if (!isMatchFound)
            return;
        goTimeoutPopup?.Destroy();
        goTimeoutPopup = null;
    }

    private void OnMatchingTimeout()
    {
        var popup = Popups.ShowPopup<ConfirmPopup>(UtilityUI.canvasOverlayTf!);
        goTimeoutPopup = popup.Object;
        // OK is the only way out, as the close button is hidden and a tap outside does nothing. It
        // leads to AskToStop, so a subclass's own version applies here too.
        popup.InitData(
            false, Utilities.GetLocalize("NOTICE"), Utilities.GetLocalize("CONNECT_MATCH_TIMEOUT"), AskToStop,
            titleYes: Utilities.GetLocalize("OK"), isHideCloseBtn: true, isAllowTapOutBtn: false);
    }

    // the service may have put the player into a match in the same moment
    private async Task CheckCancelMatchSuccess(Routine routine)
    {
        await routine.Seconds(WAIT_CANCEL_MATCH_TIME);
        var (_, answer) = await TaskTool.TaskWithTimeout<GetMatchResponse>(Search.GetMatchmaking(), LastAnswer);
        // A timeout or a failed request gives null here instead of an exception. Awaiting the
        // completed task returns its result at once.
        var current = answer.IsCompletedSuccessfully ? await answer : null;
        // Both are needed: the status tells that a match was found, and the answer holds the match
        // to enter. Lacking either, the search is given up below.
        if (Search.matchingStatus == MatchingStatus.MatchFound && current is not null)
        {
            goLoading.SetActive(false);
            await Search.HandleMatchFoundMessage(current.match);
            return;
        }

        Party.HostCancelMatch();
        CloseMatchingPanel();
        Search.StayOut().Forget();
    }

    private async void CloseMatchingPanel()
    {
        // Set before the first await, so that whoever reads the status while the socket closes
        // already sees a search that is over. Being async void, the method returns to its caller
        // at that await, and the caller goes on before the mode popup is open.
        Search.matchingStatus = MatchingStatus.NotMaching;
        await Search.DisconnectSocket();
        OpenModes(Popups.ShowPopup<ChooseGameModePopup>(UtilityUI.canvasOverlayTf!));
        Party.HostChoosesAgain();
        Utilities.FadeOutPanel(goMatching, FadeSeconds);
        GameInstaller.Instance.GetManager<TrackingNewUser>().TrackNewUserQuitFirstFindMatchIfNeeded();
    }

    private protected virtual void OpenModes(ChooseGameModePopup popup) => popup.OpenSavedTab();

    private void SetupTextMatchInfo()
    {
        if (txtMatchInfo is null)
            return;
        // The arm with the level must come before the plain Rank one, which would otherwise catch
        // everybody. Level 21 gets RANKED_GAMES_PRO, level 20 still RANKED_GAMES. Another battle
        // type gives an empty kind, and the text is left as it was.
        var (kind, talk) = GameManager.battleType switch
        {
            BattleType.Rank when Admin.playerData.levelData.level > BeginnersLevel => ("RANKED_GAMES_PRO", "VOICE_MODE"),
            BattleType.Rank => ("RANKED_GAMES", "VOICE_MODE"),
            BattleType.Normal => ("NORMAL_GAMES", "VOICE_MODE"),
            BattleType.Text => ("TEXT_GAMES", "TEXT_MODE"),
            _ => ("", ""),
        };
        if (kind != "")
            txtMatchInfo.Value = $"{Utilities.GetLocalize(kind)} - {Utilities.GetLocalize(talk)}\n{Utilities.GetLocalize("HIDE_ROLE_WHEN_DEAD")}";
    }
}
