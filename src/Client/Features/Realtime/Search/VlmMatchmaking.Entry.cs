/*
 * Takes a found match from the service's message to the loaded game scene. OnMatchFoundMessage
 * checks the message and hands it to HandleMatchFoundMessage, unless a party waits for its room.
 * That method closes the search, turns the message into MatchingData and loads the scene, for a
 * new ranked match only after a countdown. Re-entering a running match takes the same path.
 * GameManager.battleType is set on the way as shared state.
 */
namespace Duskhollow;

// The way into a match.
public sealed partial class VlmMatchmaking
{
    // newcomers' first matches are counted one by one
    private const int MatchesCounted = 20;

    /// <summary>Goes into a match that was found, or back into one that is still running.</summary>
    public async Task HandleMatchFoundMessage(MatchFoundMessage message)
    {
        matchingStatus = MatchingStatus.MatchFound;
        _matchId = message.matchInstance!.Id;

        // over a dead line the goodbye to the search takes its time
        UtilityUI.ShowLoadingWaiting(true);
        await DisconnectSocket();
        await _hubManager.DisconnectStaleHubIfNeeded();
        // Must come before the countdown popup is opened below, or that would be removed as well.
        Popups.RemoveAllPopup();
        _vibrationManager.VibrateWithKey(Constant.matchingVibrate);
        Log.Info(TAG, $"GameFlow: 2. HandleMatchFoundMessage: Parse Data matchId={_matchId}");
        var matchingData = ChangeDataMatchFoundMessageToMatchingData(message);
        HistoryService.SaveRecentlyMeetPlayers(matchingData.lsParticipants, Admin);

        var ranked = matchingData.mode.Contains("Rank", StringComparison.Ordinal);
        if (!ranked || _pwfManager.IsPWF)
        {
            // No countdown here: parties and unranked matches go straight in.
            LoadSceneGame(matchingData);
        }
        else if (matchingData.matchId == DataManager.GetString(SaveTag.MatchIdLast))
        {
            GameManager.battleType = BattleType.Rank;
            LoadSceneGame(matchingData);
        }
        else
        {
            // the countdown is what there is to see now
            UtilityUI.ShowLoadingWaiting(false);
            var popup = Popups.ShowPopup<RankMatchDelayPopup>(UtilityUI.canvasOverlayTf!);
            popup.SetData(matchingData, LoadSceneGame, Utilities.GetLocalize("RANKED_GAMES"));
        }

        if (_pwfManager.IsFriend())
        {
            GameManager.battleType = ranked ? BattleType.Rank
                : matchingData.mode.Contains(nameof(MatchMakingCode.TextMatch), StringComparison.Ordinal) ? BattleType.Text
                : BattleType.Normal;
        }

        Admin.currentMatchId = matchingData.matchId;
        DataManager.SetString(SaveTag.MatchIdLast, matchingData.matchId);
    }

    private async void OnMatchFoundMessage(MatchFoundData found)
    {
        // HandleMatchFoundMessage relies on matchInstance being there, so a message without it
        // stops here, before isFound is set.
        if (found.data is not { matchInstance: { } match } message)
        {
            Log.Error(TAG, "OnMatchFoundMessage: without a match");
            return;
        }

        isFound = true;
        _pwfManager.HostFoundMatch(message);
        // a party comes in together: its room brings the match back to everybody
        if (_pwfManager.IsPWF)
            return;
        await HandleMatchFoundMessage(message);
        StopTimeoutCountdown?.Invoke(true);
    }

    /// <summary>
    /// Besides building the data, this sets GameManager.battleType. For a mode that is neither a
    /// known code nor contains "Custom", the battle type stays as it was.
    /// </summary>
    internal static MatchingData ChangeDataMatchFoundMessageToMatchingData(MatchFoundMessage message)
    {
        var match = message.matchInstance!;
        var data = new MatchingData
        {
            lsParticipants = [.. match.dictPlayer.Values.Select(static player => player.ToPlayerData())],
            matchId = match.Id,
            rtAccessToken = message.accessToken,
            rtHost = message.hostUrl,
            vivoxConnectInfo = (message.vivoxToken ?? new()).ToConnectInfo(),
            eventRewardId = match.eventReward,
            mode = match.mode,
            isReconnect = message.isReconnect,
        };
        // TryParse also accepts numbers as text, such as "999"; IsDefined turns away those that
        // name no code.
        if (Enum.TryParse<MatchMakingCode>(match.mode, out var code) && Enum.IsDefined(code))
        {
            data.matchShortCode = code;
            GameManager.battleType = ConvertMatchMakingCodeToBattleType(code);
        }
        else if (match.mode.Contains("Custom", StringComparison.Ordinal))
        {
            // a guest of the room has chosen nothing himself, and may come from another kind of match
            GameManager.battleType = BattleType.Custom;
        }

        if (message.friendVivoxToken is not { } party)
            return data;
        var own = data.friendVivoxToken = party.ToConnectInfo();
        // A party token without a login of its own borrows the one of the match.
        if (own.loginToken == "")
            own.loginToken = data.vivoxConnectInfo.loginToken;
        // In a text match the party's channels stay out of the match's list; otherwise they are
        // merged, and for a channel in both the party's token wins.
        if (data.matchShortCode == MatchMakingCode.TextMatch)
            return data;
        foreach (var (channel, token) in own.dictChannelToken)
            data.vivoxConnectInfo.dictChannelToken[channel] = token;
        return data;
    }

    private static BattleType ConvertMatchMakingCodeToBattleType(MatchMakingCode code) => code switch
    {
        MatchMakingCode.TextMatch => BattleType.Text,
        MatchMakingCode.RankMatch => BattleType.Rank,
        _ => BattleType.Normal,
    };

    private void LoadSceneGame(MatchingData matchingData)
    {
        Log.Info(TAG, "GameFlow: 3. LoadSceneGame");
        UtilityUI.ShowLoadingWaiting(true);
        if (matchingData.friendVivoxToken is null)
            _pwfManager.TakeSeat();
        // The callback publishes MatchingData before it calls Enter and OnMatchSetupFinished, so
        // that whoever reads it from there finds this match and not the last one.
        _sceneLoader.LoadScene(Constant.SCENE_GAME, () =>
        {
            TrackStartGame();

            // the question may have come while the match was on its way
            if (_returnOffer.Exists())
                _returnOffer.Object.Destroy();
            MatchingData = matchingData;
            _pwfManager.Enter(matchingData.matchId);
            InGameEventManager.Instance.OnMatchSetupFinished(matchingData);
            UtilityUI.ShowLoadingWaiting(false);
        });
    }

    private void TrackStartGame()
    {
        var player = Admin.playerData;
        // Whole seconds since startMatchTime, cut off and not rounded: 12.9 becomes 12.
        var seconds = (long)(DateTime.Now - Screens.startMatchTime).TotalSeconds;
        TrackingService.LogEvent(TrackingEventName.INGAME_LOADING_EVENT, [.. TrackingService.BuildAllScreenParameter(player), new(TrackingParameterName.MATCHING_TIME, seconds)]);
        // With a TotalMatch of 7 a second event ending in "_7" is sent; from 21 on only the
        // general one.
        if (player.TotalMatch <= MatchesCounted)
            TrackingService.LogEvent($"{TrackingEventName.INGAME_LOADING_EVENT}_{player.TotalMatch}");
        LogScreenView(TrackingEventName.ENTER_INGAME);
    }

    /// <summary>Tells that a screen is shown, by the name of its event.</summary>
    internal static void LogScreenView(string screenEvent)
    {
        // Cuts off as many characters as the prefix has without checking them: "e_screen_home"
        // gives "home" and "home_class". A name shorter than the prefix throws.
        var name = screenEvent["e_screen_".Length..];
        TrackingService.LogScreenView(name, name + "_class");
    }
}
