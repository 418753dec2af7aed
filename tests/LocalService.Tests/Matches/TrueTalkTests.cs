/*
 * Plays twenty matches in parallel, lets a person ask random questions from the first seat, and
 * checks each computer player's line against the state of the match. The packets feed a History of
 * votes, claims, shown cards and told deaths, which holds what everybody could have noticed. Truth
 * finds out from the wording to which occasions of the phrasebook a line belongs, and asks for
 * each of them whether match and history speak against it. Objections are gathered under their
 * text with one example, and the test fails at the end with the whole list.
 */
using System.Collections.Concurrent;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService.Tests;

/// <summary>What computer players say fits what has happened, whoever says it to whom: a person keeps asking them, alive, dead and after the end.</summary>
public sealed class TrueTalkTests
{
    /// <summary>
    /// Static fields are initialised in the order of the text, so Options must stand before the
    /// three fields that read it.
    /// </summary>
    private static readonly ServiceOptions Options = new();
    private static readonly Regulars Regulars = new(Options);
    private static readonly Phrasebook English = new(Options.DataFolder, "en");
    private static readonly Ear Ear = Ear.Of(Options.DataFolder);

    /// <summary>{a} and {b} are players, {d} a dead one.</summary>
    private static readonly string[] Questions =
    [
        "{a}, are you still alive?", "is {d} alive?", "is {a} still alive?", "{a}, what did you see last night?", "who died?", "who died last night?", "{a}, how did you die?", "how did I die?",
        "who killed {d}?", "{a}, who killed me?", "{a}, why did they bite {d}?", "{a}, why did you kill me?", "{a}, why did nobody save {d}?", "{a}, why didn't you save {d}?", "{a}, what was {d}'s role?",
        "how many wolves are left?", "how many players are left?", "is the Seer dead?", "who killed the Seer?", "who was the Witch?", "is there still a Seer?", "{a}, what are you?", "{a}, are you the Seer?",
        "{a}, who did you vote for?", "{a}, who did you vote for yesterday?", "{a}, who did {b} vote for?", "{a}, who voted for {d}?", "{a}, why did you vote for {b}?", "{a}, why didn't you vote for {b}?", "who has the most votes?",
        "{a}, why was nobody voted out?", "who did we hang yesterday?", "{a}, who did I vote for?", "{a}, who do you suspect?", "{a}, do you trust {b}?", "{a}, do you trust me?", "{a}, what are you doing?", "{a}, how are you?",
        "{a}, did you sleep well?", "{a}, are you afraid?", "{a}, shall I protect you?", "{a}, I will kill you", "{a} is a wolf!", "I'm the Seer, {a} is a Zazovuda", "I'm the Bodyguard, I saved {a}", "{a}, did you ever suspect me?",
        "{a}, why did you defend {d}?", "{a}, has anybody looked at you?", "{a}, whom did you look at?", "{a}, who accused you?", "{a}, who said he is the Seer?", "{a}, you or {b}, who is the wolf?", "{a}, I was the Villager :(", "{a}, prove it",
        "who killed the Witch?", "{a}, how many are dead?", "{a}, who else is a wolf?", "{a}, is {b} one of you?", "{a}, what did {b} say?", "{a}, why do you suspect {b}?", "{a}, which card did I claim?", "who says he is the Witch?", "{a}, how did you know who I am?",
        "{a}, why is it over?", "{a}, whom did you save?", "{a}, did you look at {b}?", "{a}, what is number 3 called?", "{a}, who claimed what?", "{a}, why did {b} vote for me?", "{a}, what do you think of {b}?", "{a}, are you mad at me?", "{a}, should I tell my role?", "{a}, who protected me?", "{a}, did you use your power?", "{a}, who will they bite next?", "{a}, why are you so quiet?", "who is the quietest?", "{a}, who will win?",
    ];

    [Fact]
    public void Nothing_is_said_that_cannot_be_so()
    {
        var complaints = new ConcurrentDictionary<string, (int Times, string Example)>();
        var lines = 0;
        // The upper bound is exclusive, so the seeds run from 1 to 20. Each has its own generator,
        // match and history; only the complaints and the line counter are shared between threads.
        Parallel.For(1, 21, seed =>
        {
            var chance = new Random(seed);
            // The seed chooses kind and size of the deck: seed 7 gives 7 % 3 = 1, a Classic deck,
            // with 7 + 7 % 6 = 8 cards. Sizes run from 7 to 12.
            var cards = Decks.Deal((seed % 3) switch { 0 => DeckKind.Easy, 1 => DeckKind.Classic, _ => DeckKind.Wild }, 7 + (seed % 6), chance);
            var regulars = Regulars.Invite(cards.Length, chance);
            // The first participant gets no regular, which makes him the person; he borrows the
            // card of the first one invited. The others carry their regular and are played by the
            // computer.
            Participant[] players = [new(regulars[0].Card with { PlayerId = "P", DisplayName = "Newt", Matches = 9 }), .. regulars.Skip(1).Select(static regular => new Participant(regular.Card, regular))];
            // Seeds divisible by four hide the cards of the dead, so both ways of playing are
            // covered.
            var match = new Match(new MatchPlan("m", "TextMatch", players, cards, new Tempo(Quick: false, Text: true), English, Ear) { RevealRolesOnDeath = seed % 4 > 0 }, chance);
            var asked = "";
            var history = new History();
            foreach (var seat in match.Seats)
            {
                match.StreamOf(seat).Sent += packet =>
                {
                    // Public data reaches several streams, so the same vote may come in again; the
                    // sets of the history absorb that. Packets of another type give an empty list.
                    foreach (var row in (packet.Packet as PublicData)?.LsPlayerData ?? [])
                    {
                        if (row.TryGetValue(PublicKey.VillagerVotingIndex, out var vote) && vote >= 0)
                            history.Votes.Add((row[PublicKey.SeatIndex], vote));
                        if (row.ContainsKey(PublicKey.RolePublic))
                            history.Shown.Add(row[PublicKey.SeatIndex]);
                    }

                    // A line is taken from its speaker's own stream alone, otherwise it would be
                    // judged once for each listener.
                    if (packet.Packet is not InGameChatMessageData { Meaning: not null } line || line.SeatIdx != seat.Index)
                        return;
                    if (line.Meaning.ByPerson)
                    {
                        history.Hear(line);
                        return;
                    }

                    Interlocked.Increment(ref lines);
                    // The line is judged before the history hears it, so a claim that it makes
                    // itself can't serve as its own evidence. The example is built only when there
                    // is an objection, and the first one is kept.
                    if (Truth.Objection(match, seat, line, history) is { } objection)
                        complaints.AddOrUpdate(objection, (1, Example()), (_, so) => (so.Times + 1, so.Example));

                    history.Hear(line);

                    string Example() => $"[{match.Referee.Stage} {match.Referee.Night}] {seat}{(seat.Alive ? "" : "+ " + seat.Cause)}: {line.Message}   <- {asked} ({(match.Seats[0].Alive ? "" : match.Seats[0].Cause)})";
                };
            }

            match.Open();
            match.Ready(match.Seats[0]);
            var next = TimeSpan.Zero;
            // A match goes on after its end for up to 150 steps, because the talk after the end is
            // tested too. An empty agenda stops it earlier.
            for (var after = 0; match.Agenda.Next is { } time && after < 150;)
            {
                match.Ping(match.Seats[0]);
                match.Agenda.RunUntil(time);
                history.Note(match);
                after += match.Referee.Stage == Stage.End ? 1 : 0;
                // A question is asked at most once in five seconds of match time, and none before
                // the cards are dealt out.
                if (match.Agenda.Now < next || match.Referee.Stage is Stage.Waiting or Stage.RolePick)
                    continue;
                next = match.Agenda.Now + TimeSpan.FromSeconds(5);
                // The living ask the living and the dead ask the dead; after the end everybody can
                // be asked.
                Seat[] others = [.. match.Seats.Skip(1).Where(other => match.Seats[0].Alive == other.Alive || match.Referee.Stage == Stage.End)];
                Seat[] dead = [.. match.Seats.Where(static other => other.DeathTold)];
                if (others.Length < 2)
                    continue;
                // The first name is somebody who can be addressed, the second any computer player,
                // dead or alive, and possibly the same one.
                var (one, two) = (others[chance.Next(others.Length)], match.Seats[1 + chance.Next(match.Seats.Count - 1)]);
                // As long as no death has been told, {d} is filled with the second player, so the
                // question then speaks of a living one as dead.
                asked = Questions[chance.Next(Questions.Length)].Replace("{a}", Conversation.Plain(one.Name)).Replace("{b}", Conversation.Plain(two.Name)).Replace("{d}", Conversation.Plain((dead.Length > 0 ? dead[chance.Next(dead.Length)] : two).Name));
                match.Say(match.Seats[0], asked);
            }
        });
        // Without enough lines an empty list of complaints would prove nothing.
        Assert.True(lines > 1000);
        Assert.True(complaints.IsEmpty, $"{lines} lines\n" + string.Join('\n', complaints.OrderByDescending(static complaint => complaint.Value.Times).Select(static complaint => $"{complaint.Value.Times,4} {complaint.Key}: {complaint.Value.Example}")));
    }

    /// <summary>What everybody could see.</summary>
    private sealed class History
    {
        public HashSet<(int Voter, int Target)> Votes { get; } = [];

        /// <summary>Who has said before all that he has a card.</summary>
        public HashSet<(int Speaker, RoleCode Role)> Claims { get; } = [];

        /// <summary>
        /// Takes claims only from what a living player says in public, from the main remark and
        /// from those in Also. Findings count as claims: whoever tells one has named himself Seer,
        /// Detective or BeastTamer. A line without a claim adds Unknown for its speaker.
        /// </summary>
        public void Hear(InGameChatMessageData line)
        {
            foreach (var said in line is { Chanel: VoiceChannel.Public, IsDead: 0 } ? line.Meaning!.Also.Prepend(line.Meaning) : [])
            {
                Claims.Add((line.SeatIdx, said.Topic switch
                {
                    Topic.Found => RoleCode.Seer,
                    Topic.SameSide or Topic.OtherSides => RoleCode.Detective,
                    Topic.SmellsPack or Topic.SmellsNothing => RoleCode.BeastTamer,
                    _ => said.Topic == Topic.Claims ? said.Role : RoleCode.Unknown,
                }));
            }
        }

        /// <summary>Whose card everybody has seen.</summary>
        public HashSet<int> Shown { get; } = [];

        /// <summary>All deaths that were told, by night and day.</summary>
        public List<(int Seat, DeathCause Cause, int Night, bool ByNight)> Deaths { get; } = [];

        private bool[] alive = [];

        /// <summary>
        /// Is called after each run of the agenda and compares what has been told with what was
        /// noted before.
        /// </summary>
        public void Note(Match match)
        {
            if (alive.Length == 0)
                alive = [.. match.Seats.Select(static _ => true)];
            // The two flags are opposites as long as nothing changes, so equal ones mean news:
            // alive and DeathTold both true is a death, both false a return.
            foreach (var seat in match.Seats.Where(seat => seat.DeathTold == alive[seat.Index]))
            {
                alive[seat.Index] = !seat.DeathTold;
                // A return removes no earlier death. Whoever dies again gets a second entry, and
                // CauseOf takes the last one.
                if (seat.DeathTold)
                    Deaths.Add((seat.Index, seat.Cause, match.Referee.Night, match.Referee.Stage is Stage.Night or Stage.EndNight));
            }
        }
    }

    /// <summary>
    /// Book cuts each phrasebook line at its placeholders, so "{name} is dead" becomes an empty
    /// part and " is dead". Lines whose parts all have three characters or fewer are dropped, as
    /// they would fit nearly anything. The longest come first, so that the search finds the most
    /// specific line.
    /// </summary>
    private static class Truth
    {
        /// <summary>All lines of the book, cut where a name or a card is filled in, the longest first, and the occasions to which they belong.</summary>
        private static readonly (string[] Parts, Occasion[] Occasions)[] Book = [.. Enum.GetValues<Occasion>()
            .SelectMany(static occasion => Regulars.Invite(99, new Random(1)).SelectMany(regular => English.For(occasion, regular).Concat(English.For(occasion + "You", regular))).Distinct().Select(line => (line, occasion))).GroupBy(static entry => entry.line, static entry => entry.occasion)
            .Select(static line => (Parts: Regex.Split(line.Key, @"\{[^}]+}"), line.ToArray())).Where(static line => line.Parts.Any(static part => part.Length > 3)).OrderByDescending(static line => line.Parts.Sum(static part => part.Length))];

        /// <summary>What speaks against a line; null when it can be so.</summary>
        public static string? Objection(Match match, Seat speaker, InGameChatMessageData line, History history)
        {
            var said = line.Meaning!;

            // a tale that goes on belongs to no occasion
            if (said.Chat is not null)
                return null;
            if (line.Message.StartsWith("Newt, ", StringComparison.Ordinal) && match.Seats.Any(other => other.Index > 0 && Regex.IsMatch(line.Message, $", {Regex.Escape(Conversation.Plain(other.Name))}[,.!?]")))
                return "calls two";
            // Cuts off a name that is called at the start, as in "Rosa, ...". Without a comma
            // IndexOf gives -1 and the slice starts at 1, so the result is used only where a comma
            // has been found.
            var called = line.Message[(line.Message.IndexOf(", ", StringComparison.Ordinal) + 2)..];
            var occasions = Book.FirstOrDefault(entry => Fits(entry.Parts, line.Message) || (line.Message.Contains(", ", StringComparison.Ordinal) && Fits(entry.Parts, called))).Occasions ?? [];

            // who calls for a vote may give his reason in the same breath
            if (said.Why is not null && !occasions.Contains(said.Why.Value))
                return null;
            // The same words may stand under several occasions. The line is rejected only when
            // each of them has an objection, and the first is reported; one that fits is enough to
            // acquit it.
            string?[] objections = [.. occasions.Select(occasion => Objection(occasion, match, speaker, said, history) is { } objection ? $"{occasion} {objection}" : null)];
            return objections.Length > 0 && objections.All(static objection => objection is not null) ? objections[0]
                : said.Seat == speaker.Index && line.Message.Contains(Conversation.Plain(speaker.Name), StringComparison.Ordinal) ? $"{string.Join('/', occasions)} names himself" : null;
        }

        /// <summary>
        /// Tells whether a line can come from a template: the parts must appear in order, with
        /// anything between them. For an empty part and " is dead", the line "Rosa is dead" has the
        /// second part at 4, and at ends at 12.
        /// </summary>
        private static bool Fits(string[] parts, string line)
        {
            if (!line.StartsWith(parts[0], StringComparison.OrdinalIgnoreCase) || !line.EndsWith(parts[^1], parts.Length > 1 ? StringComparison.Ordinal : StringComparison.OrdinalIgnoreCase))
                return false;
            var at = parts[0].Length;
            foreach (var part in parts.Skip(1))
            {
                var found = line.IndexOf(part, at, StringComparison.Ordinal);
                if (found < 0)
                    return false;
                at = found + part.Length;
            }

            // A template without placeholders has a single part and must be the whole line.
            return parts.Length > 1 || line.Length == at;
        }

        /// <summary>
        /// The cases are tried from top to bottom and the first whose condition holds decides, so
        /// their order matters. Stacked cases share the answer below them.
        /// </summary>
        private static string? Objection(Occasion occasion, Match match, Seat speaker, Remark said, History history)
        {
            var (stage, over) = (match.Referee.Stage, match.Referee.Stage == Stage.End);
            var about = said.Seat >= 0 ? match.Seats[said.Seat] : null;
            var isDead = speaker.DeathTold && !over;
            var person = match.Seats[0];
            var lastNight = history.Deaths.Where(death => death.Night == match.Referee.Night && death.ByNight).ToArray();
            // Gives the cause of the latest told death, or null for somebody whose death was never
            // told. The cast makes null possible where the list is empty.
            DeathCause? CauseOf(Seat? seat) => history.Deaths.Where(death => death.Seat == seat?.Index).Select(static death => (DeathCause?)death.Cause).LastOrDefault();
            switch (occasion)
            {
                case Occasion.Accused or Occasion.AnswersPower or Occasion.AnswersWho or Occasion.AnswersSeen
                    or Occasion.AnswersRoleShyly or Occasion.CallsForVote or Occasion.CallsFirmly or Occasion.Urges or Occasion.AgreesToWait or Occasion.PrefersVote or Occasion.Banter:
                    return isDead ? "by a dead one" : over ? "after the end" : null;
                case Occasion.Dead or Occasion.ExplainsDeath when CauseOf(speaker) is null:
                    return "by a living one";
                case Occasion.DeathAtNight or Occasion.AnswersVictim when CauseOf(about) is null or DeathCause.VillagersHang or DeathCause.Suicidal or DeathCause.Root:
                case Occasion.DeathByDay when CauseOf(about) is null or DeathCause.VillagersHang:
                case Occasion.FriendVotedOut or Occasion.KillerVotedOut when about is not null && CauseOf(about) != DeathCause.VillagersHang:
                    return "names a wrong cause";
                case Occasion.FriendVotedOut or Occasion.NobodyVotedOut or Occasion.KillerVotedOut or Occasion.Dead when match.Referee.Verdict is not null:
                    return "speaks of a tomorrow";
                case Occasion.AnswersGrave when about is { DeathTold: false }:
                    return "he is alive";
                case Occasion.AnswersVictim or Occasion.AnswersGrave or Occasion.AnswersCard when about == person:
                    return "tells him about himself as of somebody else";
                // The pattern covers all three stages and the condition on lastNight applies to
                // the whole of it, so a quiet night is denied only when a death by night bears the
                // current number.
                case Occasion.QuietNight or Occasion.AnswersNoVictim when stage is Stage.Day or Stage.Voting or Stage.Night && lastNight.Length > 0:
                // During a night the question may mean the night before, so deaths with the
                // previous number count here.
                case Occasion.AnswersNoVictim when stage == Stage.Night && history.Deaths.Any(death => death.Night == match.Referee.Night - 1):
                case Occasion.AllAlive when match.Seats.Any(static seat => seat.DeathTold):
                    return "somebody has died";
                // The pack is counted by told deaths. With a Cursed in the deck, in the closing
                // stages and after the end the number is not checked.
                case Occasion.AnswersCount when !over && stage is not (Stage.EndNight or Stage.EndVoting) && !match.Referee.Deck.Contains(RoleCode.Cursed) && said.Number != match.Seats.Count(static seat => seat is { DeathTold: false, InPack: true }):
                    return $"miscounts the pack";
                // Both the present card and the first one are accepted, since a card can change
                // during a match.
                case Occasion.AnswersGrave or Occasion.AnswersCard when about is not null && about.Role != said.Role && about.FirstRole != said.Role:
                    return "names a wrong card";
                case Occasion.AnswersGrave or Occasion.AnswersCard when !over && about is not null && !history.Shown.Contains(about.Index):
                    return "nobody has seen that card";
                case Occasion.AnswersWho or Occasion.PassesWish or Occasion.ReasonRoleGone or Occasion.AwaitsSeer when said.Role != RoleCode.Unknown && !match.Referee.Deck.Contains(said.Role):
                    return "speaks of a card that nobody has";
                case Occasion.AnswersNotDealt or Occasion.ReasonNotDealt when match.Referee.Deck.Contains(said.Role):
                    return "denies a card that was dealt";
                case Occasion.ReasonRoleGone when match.Referee.Deck.Count(card => card == said.Role) > 1:
                    return "speaks of the only one";
                case Occasion.KeepsToVote or Occasion.VotesAlready when !history.Votes.Contains((speaker.Index, said.Seat)):
                    return "invents a vote";
                case Occasion.NeverSuspected when speaker.InPack && CauseOf(person) == DeathCause.ZazovudasBite:
                    return "has bitten him";
                case Occasion.ReasonVoted when !history.Votes.Contains((said.Seat, said.Other)):
                    return "invents a vote against him";
                case Occasion.ReasonVoted or Occasion.ReasonAccused or Occasion.ReasonLied when RoleRule.Kills(RoleRule.Of(match.Seats[said.Other].Role).Gang):
                    return "calls a killer harmless";
                case Occasion.TellsClaim or Occasion.ReasonContested or Occasion.ReasonCrowded or Occasion.ReasonRival or Occasion.ReasonRoleGone or Occasion.ReasonRolesGone or Occasion.ReasonNotDealt when !history.Claims.Contains((said.Seat, said.Role)):
                    return "invents a claim";
                case Occasion.FewLeft when match.Seats.Count(static seat => !seat.DeathTold) > 4:
                    return "there are many";
                // With no seat in the remark the first condition is already true, so about isn't
                // touched when it is null.
                case Occasion.Revived when !history.Deaths.Any(death => death.Seat == said.Seat) || about!.DeathTold:
                    return "nobody is back";
                case Occasion.IsBack when !history.Deaths.Any(death => death.Seat == speaker.Index):
                    return "was never gone";
                case Occasion.KillerVotedOut when about is not null && !RoleRule.Kills(RoleRule.Of(about.Role).Gang):
                case Occasion.FriendVotedOut when about is not null && RoleRule.Of(about.Role).Gang != GangCode.Villager:
                    return "takes him for another one";
                case Occasion.ReasonSeer or Occasion.ReasonSeerMeant when match.Seats[said.Other].FirstRole != RoleCode.Seer:
                    return "no Seer";
                case Occasion.TellsRescue when about is { DeathTold: true }:
                    return "he is dead";
                case Occasion.HasSeenNobodyElse when (isDead || over) && speaker.FirstRole != RoleCode.Seer:
                case Occasion.AnswersRoleOpenly when (isDead || over) && said.Role != speaker.Role && said.Role != speaker.FirstRole:
                    return "still lies about himself";
                case Occasion.ConsolesDead when person.Index == 0 && !person.DeathTold:
                    return "to a living one";
                default:
                    return null;
            }
        }
    }
}
