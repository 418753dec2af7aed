namespace Duskhollow;

/// <summary>What the player chooses in a match, by vote or ability: sends it to the server, and tells when it doesn't count.</summary>
public sealed class MatchChoices : Component
{
    // the village's vote says nothing of whether the ability has been used
    private readonly Choices ballots = new();
    private readonly Latest vote = new();
    private int seatOnItsWay = -1;

    // the last choices that the server has taken, one for each thing to do, and the last one that the own ability has made
    private readonly Dictionary<Ability.Code, Choice> counted = [];
    private Choice latest;
    private int chosen;

    /// <summary>What the own ability is aimed at.</summary>
    public Choices OfAbility { get; } = new();

    /// <summary>Whether the server may not know yet for whom the player votes.</summary>
    public bool IsVoteOnItsWay => ballots.AreOnTheirWay || OfAbility.AreOnTheirWay;

    private static GameWorld World => GameWorld.Instance;

    private static InGameEventManager Events => InGameEventManager.Instance;

    private static InGameDataAdmin Match => World.inGameDataAdmin;

    private static RealTimeManagerPortal Portal => World.realTimeManagerPortal;

    private static (TimeSystem.Stage, int) Now => (Match.gameStage, Match.numberNight);

    /// <summary>Votes with the village. Of several votes over a slow line only the last one counts.</summary>
    public void Vote(int seat)
    {
        var (mine, choice) = (vote.Next(), ChoiceOf(seat));
        ShowVoteOnItsWay(-1);
        ballots.Follow(Portal.SendVillagerVoteRequest(seat), () => TakeBackVote(choice), ShowLate, _ =>
        {
            Count(choice);
            World.gameTutorialController.OnVoted();
        });

        void ShowLate(bool isLate)
        {
            if (!mine.IsOver)
                ShowVoteOnItsWay(isLate ? seat : -1);
        }
    }

    /// <summary>Votes with the pack.</summary>
    public void VoteWithPack(int seat)
    {
        var choice = latest = ChoiceOf(seat);
        OfAbility.Follow(Portal.SendZazovudaVoteRequest(seat), () => TakeBackVote(choice), taken: isLate =>
        {
            Count(choice);
            TellArrival(choice, isLate && seat >= 0);
        });
    }

    /// <summary>Casts an ability.</summary>
    public void Cast(CastAbilityData data)
    {
        var choice = latest = ChoiceOf(data.targetIndex1, data.targetIndex2, (Ability.Code)data.ability);
        OfAbility.Follow(Portal.CastAbilityRequest(data), () => TakeBackAbility(choice), taken: isLate =>
        {
            Count(choice);
            if (choice == latest)
                OnCast(data, isLate);
            TellArrival(choice, isLate);
        });
    }

    /// <inheritdoc cref="Cast(CastAbilityData)"/>
    public void Cast(Ability.Code ability, int seat1, int seat2, int targetGangCode, int targetRoleCode)
    {
        var choice = ChoiceOf(seat1, seat2, ability);
        OfAbility.Follow(Portal.CastAbilityRequest(ability, seat1, seat2, targetGangCode, targetRoleCode), () => TakeBackAbility(choice));
    }

    /// <summary>Passes the Blaster's bomb on.</summary>
    public void PassBomb(int seat)
    {
        var choice = ChoiceOf(seat, ability: Ability.Code.BlasterPlantBomb);
        OfAbility.Follow(Portal.SendPassBlasterBombRequest(seat), () => TellRefusal(choice));
    }

    // a vote is for no ability
    private Choice ChoiceOf(int seat, int second = -1, Ability.Code ability = Ability.Code.None) => new(ability, seat, second, Now, ++chosen);

    private void ShowVoteOnItsWay(int seat)
    {
        if (seat == seatOnItsWay)
            return;
        Match.GetSeat(seatOnItsWay)?.Votes.ShowOnItsWay(false);
        seatOnItsWay = seat;
        var target = Match.GetSeat(seat);
        target?.Votes.ShowOnItsWay(true);
        World.gameMiscController.ShowVoteOnItsWay(target);
        World.gameTutorialController.OnVoteOnItsWay(target is not null);
    }

    private void TakeBackVote(Choice choice)
    {
        // whoever has come back to his first choice has it, though the last tap came too late
        if (IsCounted(choice))
            return;
        if (Match.nbSeatVoteChoose == choice.Seat)
            Match.nbSeatVoteChoose = -1;
        TellRefusal(choice);
    }

    // the player begins anew, with what can be done now
    private void TakeBackAbility(Choice choice)
    {
        if (IsCounted(choice))
            return;
        Events.HideAllTargetResponse();
        World.gameAbilityController.SetUIButtonAbility(Match.gameStage);
        TellRefusal(choice);
    }

    private void OnCast(CastAbilityData data, bool isLate)
    {
        World.gameAbilityController.OnCast((Ability.Code)data.ability);

        // after a break the vote may be over already, and its news come only now
        if (!isLate && (Ability.Code)data.ability is Ability.Code.WitchKill or Ability.Code.AngelKill && Match.GetSeat(data.targetIndex1) is { isDead: false } struck)
            Notices.Show(Utilities.GetLocalizeParameter(Utilities.GetLocalize("STRIKE_AFTER_VOTE"), struck.Mention), 5);

        // a break has wiped the mark away, and the night may be over by now
        if (isLate
            && Match.gameStage is TimeSystem.Stage.Night or TimeSystem.Stage.EndNight
            && Match.playerControllerMine is { playerData.isAbilityUsed: false } mine
            && TargetMark.Of(mine.playerData.roleCode) is not null
            && Match.GetSeat(data.targetIndex1) is { isDead: false } target)
            target.Answers.AbilityTargetFx(mine.playerData.roleCode, true);
    }

    private bool IsCounted(Choice choice) => counted.GetValueOrDefault(choice.For) with { Number = choice.Number } == choice;

    private void Count(Choice choice) => counted[choice.For] = choice;

    // what has come of it is told after it; whoever has thought better of it meanwhile needn't hear of it
    private void TellArrival(Choice choice, bool isLate)
    {
        if (isLate && choice == latest && Match.gameStage != TimeSystem.Stage.End)
            Events.ShowLogChatInfo?.Invoke(OfChoice(choice.Seats, "CHOICE_ARRIVED_FOR", "CHOICE_ARRIVED"), InGameLogChatType.system);
    }

    // after a break the answer to a choice that came too late belongs behind what was missed meanwhile
    private void TellAfterwards(string text) => Events.WhenCaughtUp(() =>
    {
        if (Match.gameStage == TimeSystem.Stage.End)
            return;
        Notices.Show(text);
        Events.ShowLogChatInfo?.Invoke(text, InGameLogChatType.system);
    });

    // whoever changes his mind over a slow line has two choices under way, and only one of them counts
    private string OfChoice(IEnumerable<int> seats, string ofSomebody, string ofNobody) => Match.NamesOf(seats) is { Length: > 0 } names
        ? Utilities.GetLocalizeParameter(Utilities.GetLocalize(ofSomebody), names) : Utilities.GetLocalize(ofNobody);

    // after a break so much is told at once that a passing notice alone is easily missed
    private void TellRefusal(Choice choice)
    {
        // of two targets one may stay the same
        var before = counted.GetValueOrDefault(choice.For) is var last && last.At == choice.At ? last.Seats : [];
        // a choice that has waited too long is given up before the line is back
        var isSeen = choice.At == Now && !Portal.IsBehind && Match.IsRealtimeConnectionEstablished();
        var text = OfChoice(choice.Seats.Except(before), isSeen ? "CHOICE_IMPOSSIBLE" : "CHOICE_TOO_LATE", "Your choice came too late, or can't be made.");
        if (Match.NamesOf(before.Except(choice.Seats)) is { Length: > 0 } instead)
            text += " " + Utilities.GetLocalizeParameter(Utilities.GetLocalize("CHOICE_BEFORE_COUNTS"), instead);
        TellAfterwards(text);
    }

    /// <summary>Whom the player has chosen and for what, in which stage, and after how many others.</summary>
    private readonly record struct Choice(Ability.Code For, int Seat, int Second, (TimeSystem.Stage, int) At, int Number)
    {
        public int[] Seats => [Seat, Second];
    }
}
