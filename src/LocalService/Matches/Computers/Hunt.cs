namespace Duskhollow.LocalService;

/// <summary>How a computer player hunts with the pack.</summary>
internal sealed class Hunt(Situation my, Powers powers, Turns turns, Tongue tongue)
{
    /// <summary>Whom each of the pack has chosen tonight.</summary>
    private readonly Dictionary<int, int> packVotes = [];

    /// <summary>Whom a person of the pack wants to spare tonight.</summary>
    private readonly HashSet<int> spared = [];

    /// <summary>Whom another one of the pack has chosen or named tonight, whom one has named aloud, and whom a person has named; else -1.</summary>
    private int proposal = -1, named = -1, wish = -1;

    /// <summary>Whom this player has said he hunts tonight; else -1.</summary>
    private int told = -1;

    /// <summary>Whom this player hunts so far; else -1.</summary>
    private int Mine => packVotes.GetValueOrDefault(my.Seat.Index, -1);

    /// <summary>Whether something else keeps him from hunting tonight.</summary>
    private bool IsBusy =>
        my.Seat.JailedBy >= 0
        || my.Seat.VisitedBy >= 0
        || my.Seat.Aims.ContainsKey(AbilityCode.ZazovudaAnestheticInject)
        || my.Seat.Aims.ContainsKey(AbilityCode.ZazovudaLeaderKill);

    public void BeginNight()
    {
        // most have hunted him last night, and he is still alive
        my.Escaped = packVotes.Values.GroupBy(static prey => prey)
            .OrderByDescending(static votes => votes.Count())
            .ThenBy(votes => my.Mind.Alive[votes.Key])
            .FirstOrDefault() is { Key: var prey } && my.Mind.Alive[prey] ? prey : -1;
        packVotes.Clear();
        spared.Clear();
        proposal = named = wish = told = -1;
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

    /// <summary>
    /// Hears what somebody says to the pack by night; false for small talk. Whom he names is a proposal, unless he speaks up for
    /// that one. Who asks wants to hear whom to bite.
    /// </summary>
    public bool Hear(int speaker, Remark remark)
    {
        if (my is not { Stage: Stage.Night, IsAlive: true })
            return false;
        Remark[] said =
        [
            .. remark.Also.Prepend(remark)
                .Where(said => said.Seat >= 0 && my.Mind.Alive[said.Seat] && !my.Pack.Contains(said.Seat) && !IsAsleep(said.Seat))
                .OrderBy(static said => said.Topic == Topic.Trusts),
        ];
        var isForMe = remark.To == my.Seat.Index;
        if (said.Length == 0 && !(isForMe && remark.IsQuestion))
            return false;
        foreach (var (seat, isFriend) in said.Select(static said => (said.Seat, said.Topic == Topic.Trusts)))
        {
            if (isFriend)
                spared.Add(seat);
            else if (remark.ByPerson)
                spared.Remove(seat);
            (proposal, named, wish) = isFriend ? (Except(proposal), Except(named), Except(wish)) : (seat, seat, remark.ByPerson ? seat : wish);

            int Except(int prey) => prey == seat ? -1 : prey;
        }

        if (remark.ByPerson)
            my.After(1, 2, Reconsider);
        if (isForMe)
            turns.React(Cue.Answer, speaker, remark.ByPerson, () => Answer(said.FirstOrDefault() ?? remark));
        return true;
    }

    /// <summary>Whether one of the pack has put somebody to sleep. Who bites him wastes the needle.</summary>
    private bool IsAsleep(int seat) => my.Pack.Any(member => my.Match.Seats[member].AimOf(AbilityCode.ZazovudaAnestheticInject)?.Target1 == seat);

    /// <summary>Goes after whom a person has named, and leaves whom he wants to spare.</summary>
    private void Reconsider()
    {
        if (wish >= 0)
            Join(wish);
        else if (spared.Contains(Mine))
            Choose();
    }

    /// <summary>Says whom he hunts, and chooses now if he hasn't. Who asks once more wants to hear another name.</summary>
    private bool Answer(Remark heard)
    {
        if (heard is { IsQuestion: true, Seat: < 0 } && told >= 0 && told == Mine)
            spared.Add(told);
        Reconsider();
        if (Mine < 0)
            Choose();
        return Mine < 0 || (heard.Seat == Mine && heard.Other < 0) ? tongue.Speak(Occasion.PackAgrees)
            : heard.Topic == Topic.Trusts && told == Mine ? tongue.Speak(Occasion.SparesPrey, new Remark(Topic.SmallTalk, heard.Seat))
            : Tell();
    }

    private bool Tell()
    {
        told = Mine;
        return tongue.Speak(Occasion.PackProposes, new Remark(Topic.ProposesPrey, Mine));
    }

    /// <summary>Whether a person of the pack has still to choose.</summary>
    public bool WaitsForPerson => my.Pack.Any(other => !my.Match.Players[other].IsComputer && my.Mind.Alive[other] && !packVotes.ContainsKey(other));

    /// <summary>
    /// Hunts with a person of the pack, who would else have to leave it to the lot. What somebody has chosen himself counts more
    /// than what is said.
    /// </summary>
    private void Join(int prey)
    {
        var isLed = my.Pack.Any(other => !my.Match.Players[other].IsComputer && packVotes.TryGetValue(other, out var vote) && vote == Mine);
        if (Mine != prey && my.Stage == Stage.Night && my.IsAlive && !IsBusy && !isLed && my.Mind.Alive[prey] && !my.Mind.IsCompanion(prey))
            my.Do(my.Match.PackVote(my.Seat, prey));
    }

    /// <summary>Chooses the pack's prey, unless this player has done so when he was asked, and mostly tells the others.</summary>
    public void ChoosePrey()
    {
        if (Mine >= 0)
            return;
        Choose();

        // who loves somebody outside hunts his own, but doesn't tell them
        if (my.Happens(0.5) && my.Pack.Any(other => other != my.Seat.Index && my.Mind.Alive[other]))
            turns.Take(Cue.Soon, () =>
                Mine >= 0 && told != Mine && !my.Pack.Contains(Mine) && (Mine == named ? tongue.Speak(Occasion.PackAgrees) : Tell()));
    }

    /// <summary>Chooses a prey: mostly whom somebody else has named already.</summary>
    private void Choose()
    {
        if (IsBusy)
            return;
        var follows = proposal >= 0
            && proposal != my.Seat.Index
            && my.Mind.Alive[proposal]
            && !powers.Spares(proposal)
            && !spared.Contains(proposal)
            && !my.Mind.IsCompanion(proposal)
            && !my.Pack.Contains(proposal)
            && (proposal == wish || my.Happens(0.8));
        var prey = follows ? proposal : powers.Prey(
        [
            .. my.Mind.Others.Where(other =>
                !my.Mind.IsCompanion(other)
                && !powers.Spares(other)
                && !spared.Contains(other)
                && !IsAsleep(other)
                && (my.Seat.Lover >= 0 || !my.Pack.Contains(other))),
        ]);
        if (prey >= 0)
            my.Do(my.Match.PackVote(my.Seat, prey));
    }
}
