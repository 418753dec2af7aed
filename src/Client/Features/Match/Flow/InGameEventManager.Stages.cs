namespace Duskhollow;

// The stages of the match.
public sealed partial class InGameEventManager
{
    /// <summary>A clock that jumps ahead so far does so because nobody has anything left to choose.</summary>
    private const float JumpSeconds = 2;

    /// <summary>What such a stage has left at most.</summary>
    private const float HurriedSeconds = 12;

    /// <summary>When the stage ends by the last word of the server, on a clock that neither a slow frame nor a catch-up changes; NaN until it has said so, and again after a break.</summary>
    private double endsAt = double.NaN;

    /// <summary>The same from before the break: whoever comes back still has to know that the end has come nearer.</summary>
    private double endedAt = double.NaN;

    private bool isAskedAgain;

    /// <summary>Whether nobody knows how much of the stage is left: its news is one of those that were missed.</summary>
    public bool IsClockUnknown { get; private set; }

    private bool isTeamTold;

    // once in a vote: people may change theirs again and again
    private bool isHurryTold;

    // a party that plays on one side finds itself among so many faces
    private void TellTeam()
    {
        isTeamTold = true;
        var friends = _pWFManager.IsPlaySameGang() ? _pWFManager.GetLsFriend() : [];
        string[] names = [.. _ingameDataAdmin.Seats().Where(seat => friends.Contains(seat.playerData.id)).Select(static seat => seat.Mention)];
        if (names.Length > 0)
            ShowLogChatInfo?.Invoke(Utilities.GetLocalizeParameter(Utilities.GetLocalize("TEAM_OF_FRIENDS"), Utilities.InWords(names)), InGameLogChatType.system);
    }

    /// <summary>Takes the stage that the server tells. One that has been running only gets its time put right.</summary>
    internal void OnChangeStage(TimeSystem.Stage stage, float stageRemainTime)
    {
        var until = Game.Current.Real.Time + stageRemainTime;
        var (hurries, lingers) = (until < (double.IsNaN(endsAt) ? endedAt : endsAt) - JumpSeconds, until > endsAt + JumpSeconds);
        endsAt = endedAt = double.NaN;
        IsClockUnknown = _realTimeManagerPortal.IsCatchingUp;
        _ingameDataAdmin.gameStageRemainTime = stageRemainTime;
        if (stage == _ingameDataAdmin.gameStage)
        {
            if (hurries && stageRemainTime <= HurriedSeconds && stage == TimeSystem.Stage.Night)
                world.gameMiscController.ShowEverybodyDone();
            else if (lingers && stage != TimeSystem.Stage.Voting)
                world.gameMiscController.SetDescriptionUI();
            return;
        }

        world.gameMiscController.SetStageDuration(stageRemainTime);
        _ingameDataAdmin.gameStage = stage;
        switch (stage)
        {
            case TimeSystem.Stage.RolePick:
                world.roleSetupController.OnPickRoleStage();
                world.inGameController.OnHidePanelConnectingIfNeeded();
                break;
            case TimeSystem.Stage.Night:
                BeginNight();
                break;
            case TimeSystem.Stage.EndNight:
                world.gameMiscController.OnEndNightStageUI();
                world.gameAbilityController.SetUIButtonAbility(stage);
                LeaveMics();
                world.gameTutorialController.TutorialReset();
                break;
            case TimeSystem.Stage.Day:
                BeginDay();
                break;
            case TimeSystem.Stage.Voting:
                BeginVoting();
                break;
            case TimeSystem.Stage.EndVoting:
                EndVoting();
                break;
            case TimeSystem.Stage.End:
                HandleEndGame();
                break;
            case TimeSystem.Stage.DelayResultVoting or TimeSystem.Stage.DelayResultEndgame:
                OnSetUIPlayerAtPhase(stage);
                world.gameMiscController.HideVotesRequired();
                break;
        }

        world.inGameChatLogController.OnChangeStage(stage);
        if (stage == TimeSystem.Stage.Night && !isTeamTold)
            TellTeam();
        OnStageBegun?.Invoke(stage);
    }

    // over the end of a vote only the server decides
    private void OnVoteEndMoved(bool isLater)
    {
        // after a break the vote may be over already
        if (_ingameDataAdmin.gameStage == TimeSystem.Stage.Voting)
        {
            if (isLater)
                world.gameMiscController.ShowVoteChanged();
            else
                world.gameMiscController.ShowEverybodyDone();
        }

        // whoever is writing looks at the chat, not at the clock
        if (isLater || isHurryTold)
            return;
        isHurryTold = true;
        ShowLogChatInfo?.Invoke(Utilities.GetLocalize("VOTE_ENDS_SOON"), InGameLogChatType.system);
    }

    private void BeginNight()
    {
        world.inGameController.OnHidePanelConnectingIfNeeded();
        _vibrationManager.VibrateWithKey(Constant.stageNightVibrate);
        OnSetUIPlayerAtPhase(TimeSystem.Stage.Night);
        world.roleSetupController.HidePanelRoleSetupIfNeeded();
        world.gameMiscController.OnNightStageUI();
        world.gameAbilityController.SetUIButtonAbility(TimeSystem.Stage.Night);
        world.gameTutorialController.CheckTutorialNight();
        world.gameTutorialController.ShowTutorialNight();
        PlayStageSound(world.gameMiscController.OnPlayNightStageSound);
    }

    private void BeginDay()
    {
        _ingameDataAdmin.hadAbilityThisMorning = _ingameDataAdmin.abilityDay != Ability.Code.None;
        world.inGameController.OnHidePanelConnectingIfNeeded();
        _vibrationManager.VibrateWithKey(Constant.stageDayVibrate);
        OnSetUIPlayerAtPhase(TimeSystem.Stage.Day);
        world.roleSetupController.HidePanelRoleSetupIfNeeded();
        world.gameMiscController.OnDayStageUI();
        world.gameAbilityController.SetUIButtonAbility(TimeSystem.Stage.Day);
        world.gameTutorialController.CheckTutorialDay();
        world.gameTutorialController.ShowTutorialDay();
        EverySeat(static seat => seat.Aiming.ActiveButtonAbilityOtherPlayer(false));
        PlayStageSound(world.gameMiscController.OnPlayDayStageSound);
    }

    private void BeginVoting()
    {
        isHurryTold = false;
        world.inGameController.OnHidePanelConnectingIfNeeded();
        OnSetUIPlayerAtPhase(TimeSystem.Stage.Voting);
        world.gameMiscController.OnVotingStageUI();
        world.gameAbilityController.SetUIButtonAbility(TimeSystem.Stage.Voting);
        EverySeat(static seat => seat.Aiming.HideHintTargetAbility());
        EverySeat(static seat => seat.Aiming.ActiveButtonAbilityOtherPlayer(false));
        _ingameDataAdmin.nbSeatVoteChoose = -1;
        if (Mine is { } mine)
            EverySeat(seat => seat.Votes.SetAbilityVillageVoting(mine));
    }

    /// <summary>How many votes it takes to vote somebody out. With every death in the middle of a vote that may be fewer.</summary>
    internal void OnVotesNeeded(int votes)
    {
        if (votes == _ingameDataAdmin.minimumMarkVoteDie)
            return;
        _ingameDataAdmin.minimumMarkVoteDie = votes;
        if (_ingameDataAdmin.gameStage != TimeSystem.Stage.Voting)
            return;
        world.gameMiscController.ShowVotesRequired(votes);
        EverySeat(static seat => seat.Votes.MarkDanger());
    }

    private void EndVoting()
    {
        OnSetUIPlayerAtPhase(TimeSystem.Stage.EndVoting);
        world.gameMiscController.OnEndVotingStageUI();
        world.gameAbilityController.SetUIButtonAbility(TimeSystem.Stage.EndVoting);
        _ingameDataAdmin.nbSeatVoteChoose = -1;
        EverySeat(static seat => seat.Votes.DisableAbilityVillageVoting());
        LeaveMics();
        _ingameDataAdmin.ResetZazovudaMistCastStatus();
        world.gameTutorialController.TutorialReset();
    }

    private void OnSetUIPlayerAtPhase(TimeSystem.Stage stage)
    {
        EverySeat(seat => seat.OnChangeStage(stage));
        if (_ingameDataAdmin.numberNight != 0)
            return;
        if (stage == TimeSystem.Stage.Night && Mine is { playerData.roleCode: RoleCode.IdentityRobber } robber)
            robber.Scenes.ShowRobberChooseDay();
        if (stage == TimeSystem.Stage.Day)
            world.eventRoulette.Spin();
    }

    private void EverySeat(Action<PlayerController> act)
    {
        foreach (var seat in _ingameDataAdmin.Seats())
            act(seat);
    }

    /// <summary>Puts the clock right, and the stage when the client has missed it.</summary>
    private void SynchronizeTimeAndStage(PongInfo pong) => Start(async routine =>
    {
        var remaining = pong.currentStageRemainTime / 1000;

        // over a slow line this may be old: a clock that was right only jumps, and a stage only ends, when the next answer says the same
        var isNews = pong.currentStage != _ingameDataAdmin.gameStage || Math.Abs(endsAt - Game.Current.Real.Time - remaining) > JumpSeconds;
        isAskedAgain = isNews && !isAskedAgain;
        if (isAskedAgain)
        {
            _realTimeManagerPortal.ClientPingRequest();
            return;
        }

        if (pong.currentStage == _ingameDataAdmin.gameStage && MathF.Round(_ingameDataAdmin.gameStageRemainTime) == remaining)
        {
            (endsAt, IsClockUnknown) = (Game.Current.Real.Time + remaining, false);
            return;
        }

        var known = _ingameDataAdmin.gameStage;

        // the usual way to the end is a message of its own, which may be on its way
        if (pong.currentStage == TimeSystem.Stage.End)
            await routine.Seconds(Admin.clientSettingSystemData.setting.technicalSetting.gameplay.delayBeforeChangeToEndGameBySyncPongInfoInSecond);
        await routine.For(Start(_ingameDataAdmin.WaitHasRolePlayerControllerMine(null)));

        // a stage that has begun meanwhile is newer than this answer
        if (_ingameDataAdmin.gameStage != known)
            return;
        Log.Info(TAG, $"SynchronizeTimeAndStage: pongInfo.currentStage={pong.currentStage} pongInfo.currentStageRemainTime={pong.currentStageRemainTime}");
        OnChangeStage(pong.currentStage, remaining);
        endsAt = Game.Current.Real.Time + remaining;
    });
}
