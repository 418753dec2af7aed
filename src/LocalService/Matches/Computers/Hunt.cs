namespace Duskhollow.LocalService;

/// <summary>How a computer player hunts with the pack.</summary>
internal sealed class Hunt(Situation my, Powers powers, Tongue tongue)
{
    /// <summary>Whom each of the pack has chosen tonight.</summary>
    private readonly Dictionary<int, int> packVotes = [];

    /// <summary>Whom one of the pack has named tonight; else -1.</summary>
    private int proposal = -1;

    /// <summary>Whom a person of the pack has named tonight; else -1.</summary>
    private int wish = -1;

    /// <summary>Whom this player has already said he hunts; else -1.</summary>
    private int promised = -1;

    /// <summary>Whether a person of the pack waits to hear whom this player hunts.</summary>
    private bool isAsked;

    /// <summary>Whom this player hunts so far; else -1.</summary>
    private int Mine => packVotes.GetValueOrDefault(my.Seat.Index, -1);

    /// <summary>Whether something else keeps him from hunting tonight.</summary>
    private bool IsBusy => my.Seat.JailedBy >= 0 || my.Seat.VisitedBy >= 0 || my.Seat.Aims.ContainsKey(AbilityCode.ZazovudaAnestheticInject) || my.Seat.Aims.ContainsKey(AbilityCode.ZazovudaLeaderKill);

    public void BeginNight()
    {
        my.Escaped = packVotes.Values.GroupBy(static prey => prey).OrderByDescending(static votes => votes.Count()).ThenBy(votes => my.Mind.Alive[votes.Key]).FirstOrDefault() is { Key: var prey } && my.Mind.Alive[prey] ? prey : -1;
        packVotes.Clear();
        my.Spared.Clear();
        proposal = wish = promised = my.Proposed = -1;
        isAsked = false;
    }

    /// <summary>One of the pack has chosen. A person gets company.</summary>
    public void HearVote(int hunter, int prey)
    {
        packVotes[hunter] = prey;
        if (hunter != my.Seat.Index)
            proposal = prey;
        if (!my.Match.Players[hunter].IsComputer)
        {
            my.After(0.6, 1.4, () =>
            {
                Join(prey);
                my.Match.Pass(my.Seat);
            });
        }
    }

    /// <summary>Whoever is named by night is a proposal, unless somebody speaks up for him, and a question wants to hear whom to bite; false for small talk.</summary>
    public bool Hear(Remark remark)
    {
        if (my is not { Stage: Stage.Night, IsAlive: true })
            return false;
        Remark[] said = [.. remark.Also.Prepend(remark).Where(said => said.Seat >= 0 && my.Mind.Alive[said.Seat] && !my.Pack.Contains(said.Seat) && !IsAsleep(said.Seat))];
        int[] friends = [.. said.Where(static said => said.Topic == Topic.Trusts).Select(static said => said.Seat)];
        var isForMe = remark.To == my.Seat.Index;
        if (said.LastOrDefault(said => !friends.Contains(said.Seat)) is { } named)
        {
            HearProposal(named.Seat, remark.ByPerson);

            // "shall we bite Leander or Ada?"
            if (isForMe && named is { IsQuestion: true, Other: >= 0 })
                promised = tongue.Speak(Occasion.PackProposes, new Remark(Topic.ProposesPrey, named.Seat), urgent: true) ? named.Seat : -1;
            else if (isForMe)
                AnswerProposal(named.Seat);
        }
        else if (friends.Length > 0)
        {
            Spare(friends, isForMe || my.Pack.Count(other => my.Mind.Alive[other]) == 2);
        }
        else if (isForMe && remark.IsQuestion)
        {
            TellPrey();
        }
        else
        {
            return false;
        }

        return true;
    }

    /// <summary>Whether one of the pack has put somebody to sleep. Who bites him wastes the needle.</summary>
    private bool IsAsleep(int seat) => my.Pack.Any(member => my.Match.Seats[member].AimOf(AbilityCode.ZazovudaAnestheticInject)?.Target1 == seat);

    /// <summary>Somebody names a prey aloud.</summary>
    private void HearProposal(int prey, bool byPerson)
    {
        proposal = my.Proposed = prey;
        if (!byPerson)
            return;
        wish = prey;
        my.Spared.Remove(prey);
        my.After(1, 2, () => Join(prey));
    }

    /// <summary>"Let's bite Leander" is agreed to only by who doesn't hunt somebody else.</summary>
    private void AnswerProposal(int prey)
    {
        if (Follows(prey) || Mine < 0 || Mine == prey || !my.Mind.Alive[Mine])
            promised = tongue.Speak(Occasion.PackAgrees, urgent: true) ? prey : -1;
        else
            TellPrey();
    }

    /// <summary>"Not Leander" sends whoever hunts him after somebody else; who is <paramref name="asked"/> says so.</summary>
    private void Spare(int[] others, bool asked)
    {
        my.Spared.UnionWith(others);
        proposal = others.Contains(proposal) ? -1 : proposal;
        wish = others.Contains(wish) ? -1 : wish;
        isAsked |= asked;
        if (others.Contains(Mine))
            my.After(1, 2, NamePrey);
        else if (asked)
            tongue.Speak(Occasion.SparesPrey, new Remark(Topic.SmallTalk, others[0]), urgent: true);
    }

    /// <summary>"Who shall we bite?" is answered with this player's own choice, at the latest when it is made.</summary>
    private void TellPrey()
    {
        isAsked = Mine < 0;
        if (Mine >= 0)
            tongue.Speak(Occasion.PackProposes, new Remark(Topic.ProposesPrey, Mine), urgent: true);
        else
            my.After(0.3, 1, ChoosePrey);
    }

    /// <summary>Whether a person of the pack has still to choose.</summary>
    public bool WaitsForPerson => my.Pack.Any(other => !my.Match.Players[other].IsComputer && my.Mind.Alive[other] && !packVotes.ContainsKey(other));

    /// <summary>Hunts with a person of the pack, who would else have to leave it to the lot.</summary>
    private void Join(int prey)
    {
        if (Mine != prey && Follows(prey))
            my.Do(my.Match.PackVote(my.Seat, prey));
    }

    /// <summary>Whether this player hunts whom a person of the pack has named. What somebody has chosen himself counts more than what is said.</summary>
    private bool Follows(int prey)
    {
        var isLed = Mine != prey && my.Pack.Any(other => !my.Match.Players[other].IsComputer && packVotes.TryGetValue(other, out var vote) && vote == Mine);
        return my.Stage == Stage.Night && my.IsAlive && !IsBusy && !isLed && my.Mind.Alive[prey] && !my.Mind.IsCompanion(prey);
    }

    /// <summary>Names the pack's prey, unless this player has done so when he was asked.</summary>
    public void ChoosePrey()
    {
        if (Mine < 0)
            NamePrey();
    }

    /// <summary>Names the pack's prey: mostly whom somebody else has named already.</summary>
    private void NamePrey()
    {
        if (IsBusy)
            return;
        var follows = proposal >= 0 && proposal != my.Seat.Index && my.Mind.Alive[proposal] && !powers.Spares(proposal) && !my.Mind.IsCompanion(proposal) && !my.Pack.Contains(proposal) && (proposal == wish || my.Happens(0.8));
        var prey = follows ? proposal : powers.Prey([.. my.Mind.Others.Where(other => !my.Mind.IsCompanion(other) && !powers.Spares(other) && !my.Spared.Contains(other) && (my.Seat.Lover >= 0 || !my.Pack.Contains(other)))]);

        // who loves somebody outside hunts his own, but doesn't tell them
        var isAlone = !my.Pack.Any(other => other != my.Seat.Index && my.Mind.Alive[other]);
        if (prey >= 0 && my.Do(my.Match.PackVote(my.Seat, prey)) && (isAsked || my.Happens(0.5)) && !isAlone && prey != promised && !my.Pack.Contains(prey))
            tongue.Speak(prey == my.Proposed ? Occasion.PackAgrees : Occasion.PackProposes, new Remark(prey == my.Proposed ? Topic.SmallTalk : Topic.ProposesPrey, prey), urgent: isAsked);
    }
}
