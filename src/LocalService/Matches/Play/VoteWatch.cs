namespace Duskhollow.LocalService;

/// <summary>Watches a match from one seat, and counts what tells whether the village votes by what it says.</summary>
internal sealed class VoteWatch
{
    private readonly Match match;
    private readonly Dictionary<int, int> words = [];
    private readonly Dictionary<int, int> votes = [];
    private readonly HashSet<int> voted = [];
    private readonly Dictionary<int, int> changes = [];
    private readonly HashSet<int> pleaded = [];
    private readonly Dictionary<int, RoleCode> claims = [];
    private readonly Dictionary<int, int> impostors = [];
    private Stage stage;

    public VoteWatch(Match match)
    {
        this.match = match;
        match.StreamOf(match.Seats[0]).Sent += packet => Hear(packet.Packet);
    }

    /// <summary>What was counted. It outlives the match, which is large.</summary>
    public VoteFigures Figures { get; } = new();

    private void Hear(object packet)
    {
        switch (packet)
        {
            case InGameChatMessageData { Chanel: VoiceChannel.Public, IsDead: 0, Meaning: { } meaning } line:
                if (meaning is { Topic: Topic.Suspects or Topic.CallsForVote, Seat: >= 0 }
                    || (meaning.Topic == Topic.Found && RoleRule.Kills(RoleRule.Of(meaning.Role).Gang)))
                    words[line.SeatIdx] = meaning.Seat;
                if (meaning.Topic is Topic.Claims or Topic.Found)
                    claims[line.SeatIdx] = meaning.Topic == Topic.Found ? RoleCode.Seer : meaning.Role;
                if (stage == Stage.Voting && meaning.Topic == Topic.Claims && meaning.Role == match.Seats[line.SeatIdx].Role)
                    pleaded.Add(line.SeatIdx);
                if (meaning is { IsQuestion: true, Seat: >= 0 } && match.Seats[meaning.Seat].IsMute)
                    Figures.VainQuestions++;
                if (stage == Stage.Voting && meaning is { Why: Occasion.ReasonRival, Topic: Topic.Claims, Seat: >= 0 })
                    impostors[line.SeatIdx] = meaning.Seat;
                break;
            case PublicData data:
                Hear(data);
                break;
        }
    }

    private void Hear(PublicData data)
    {
        if (data.TimeData is { } time && time.Stage != stage)
        {
            stage = time.Stage;
            if (stage == Stage.Day)
            {
                words.Clear();
                votes.Clear();
                voted.Clear();
                changes.Clear();
                pleaded.Clear();
                impostors.Clear();
            }
            else if (stage == Stage.EndVoting)
            {
                // the same news takes the votes off the board
                CountHanged();
                return;
            }
        }

        foreach (var row in data.LsPlayerData ?? [])
        {
            var voter = row[PublicKey.SeatIndex];
            if (stage == Stage.Voting && row.TryGetValue(PublicKey.VillagerVotingIndex, out var target))
            {
                if (target >= 0 && votes.GetValueOrDefault(voter, -1) is >= 0 and var before && before != target)
                    changes[voter] = changes.GetValueOrDefault(voter) + 1;
                votes[voter] = target;
                if (target >= 0 && voted.Add(voter) && words.TryGetValue(voter, out var word) && match.Seats[word].Alive)
                    Figures.OwnWord = (Figures.OwnWord.True + (word == target ? 1 : 0), Figures.OwnWord.All + 1);
            }
        }
    }

    private void CountHanged()
    {
        var hanged = match.Seats.FirstOrDefault(seat => seat.Cause == DeathCause.VillagersHang && seat.DiedAt == match.Referee.Night)?.Index ?? -1;
        pleaded.RemoveWhere(seat => claims.Any(claim =>
            claim.Key != seat
            && claim.Value == claims[seat]
            && (match.Seats[claim.Key].Alive || claim.Key == hanged)));
        Figures.Rivals = (
            Figures.Rivals.True + impostors.Count(rival => votes.GetValueOrDefault(rival.Key, -1) == rival.Value),
            Figures.Rivals.All + impostors.Count);
        Figures.Claims = (Figures.Claims.Hanged + (pleaded.Contains(hanged) ? 1 : 0), Figures.Claims.All + pleaded.Count);
        Figures.Changes = (Figures.Changes.Sum + changes.Values.Sum(), Figures.Changes.All + voted.Count);
        Figures.Restless = (Figures.Restless.Some + changes.Values.Count(static times => times > 1), Figures.Restless.All + voted.Count);
        Figures.InVain = (Figures.InVain.Some + (hanged < 0 ? 1 : 0), Figures.InVain.All + 1);
        if (hanged >= 0 && match.Seats[hanged].InPack && match.Seats.Any(seat => seat.InPack && seat.Index != hanged && votes.ContainsKey(seat.Index)))
        {
            int[] against = [.. votes.Where(vote => vote.Value == hanged).Select(vote => vote.Key)];
            Figures.Sacrifices = (Figures.Sacrifices.Pack + against.Count(voter => match.Seats[voter].InPack), Figures.Sacrifices.All + against.Length);
        }
    }
}

/// <summary>How far a village voted by what it said.</summary>
internal sealed class VoteFigures
{
    /// <summary>First votes of players who had accused somebody that day, and how many went to the last one whom they had named.</summary>
    public (int True, int All) OwnWord { get; set; }

    /// <summary>Players who truthfully said in the vote who they are, while nobody contested it, and how many were hanged all the same.</summary>
    public (int Hanged, int All) Claims { get; set; }

    /// <summary>Players who said in the vote that somebody lies about their card, and how many voted against him in the end.</summary>
    public (int True, int All) Rivals { get; set; }

    /// <summary>How often votes were changed, and all who voted.</summary>
    public (int Sum, int All) Changes { get; set; }

    /// <summary>Voters who changed more than once in the same vote.</summary>
    public (int Some, int All) Restless { get; set; }

    /// <summary>Votes after which nobody was voted out.</summary>
    public (int Some, int All) InVain { get; set; }

    /// <summary>Questions to players whom the Silencer has robbed of their voices.</summary>
    public int VainQuestions { get; set; }

    /// <summary>Votes against hanged players of the pack whose fellows could vote, too, and how many came from those.</summary>
    public (int Pack, int All) Sacrifices { get; set; }
}
