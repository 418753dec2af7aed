/*
 * Tests how the computer players of a match understand a person, and how they talk, vote and act
 * by night. Some tests feed remarks to a bare Mind and read its suspicions and reasons; others set
 * a Situation with a Voter or Tongue on a running match; others play whole matches and listen to a
 * seat's stream. Begin opens a match, RunTo and Step drive its agenda, and Ask returns the first
 * answer to a question. Chance comes from seeds, so many tests go through a range of them, skip
 * unfit matches and check that enough were left.
 */
using System.Collections.Concurrent;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService.Tests;

/// <summary>What the village makes of questions, claims and newcomers.</summary>
public sealed class VillageTests
{
    /// <summary>
    /// These four are shared by all tests of the class. Static fields are initialised in the order
    /// of the text, so Options has to come first: the regulars, the phrasebook and the ear are all
    /// made from it.
    /// </summary>
    private static readonly ServiceOptions Options = new();
    private static readonly Regulars Regulars = new(Options);
    private static readonly Phrasebook English = new(Options.DataFolder, "en");
    private static readonly Ear Ear = Ear.Of(Options.DataFolder);

    /// <summary>A language, then questions and the occasions from which each may be answered. {name} and {other} are other players.</summary>
    private static readonly (string Language, (string Line, string Answers)[] Talk)[] Conversations =
    [
        ("en",
        [
            ("what is your role?", "AnswersRoleOpenly AnswersRoleShyly"),
            ("{name}, are you the witch?", "AnswersRoleOpenly AnswersRoleShyly"),
            ("who is the seer", "AnswersWho"),
            ("what did you see last night?", "AnswersSeen FoundKiller"),
            ("where were you last night?", "AnswersSeen FoundKiller"),
            ("{name}?", "Answers"),
            ("who do you suspect?", "Answers"),
            ("{name}, who do you suspect?", "Answers"),
            ("who died?", "AnswersVictim AnswersNoVictim"),
            ("{name} are you a zazovuda", "Accused"),
            ("{name} say something", "AnswersSilence"),
            ("well done everyone, one wolf is gone. {name}, your view?", "Answers"),
            ("which role do you like best?", "LikesRole"),
            ("{name}, are you the witch? and do you trust {other}?", "AnswersRoleOpenly AnswersRoleShyly"),
            ("so are you guys bots", "AnswersNature"),
            ("hi, what are we supposed to do now?", "Explains"),
            ("I'm new here", "Explains"),
            ("do you want some cookies, {name}?", "TakesTreat"),
            ("{name}, were you at home too?", "AnswersSeen FoundKiller"),
            ("what is a zazovuda?", "ExplainsRoleByCard"),
            ("{name}, who did you look at?", "AnswersSeen FoundKiller"),
            ("{name}, your verdict please", "Answers"),
            ("{name}, tell us your role or we vote you out", "AnswersRoleOpenly AnswersRoleShyly Introduces"),
            ("{name}, what exactly bothers you about {other}?", "Guesses Reason"),
            ("I'm the Seer, I looked at {dead}: Villager", "HearsClaim AsksProof Contradicts Reason"),
            ("{name}, do you trust me?", "TrustsAsker DoubtsAsker Reason"),
            ("who is with me?", "TrustsAsker DoubtsAsker Reason"),
            ("do you believe that I'm the Seer?", "TrustsAsker DoubtsAsker Reason"),
            ("who do you believe, me or {other}?", "TrustsAsker Trusts Accused"),
            ("me or {other}?", "TrustsAsker Trusts Accused"),
            ("its not me i swear", "TrustsAsker Replies"),
            ("sorry {name}", "Forgives"),
            ("{name} did you kill {dead}?", "Accused"),
            ("how many wolves are left", "AnswersCount"),
            ("everyone say your role", "AnswersRoleOpenly AnswersRoleShyly"),
            ("can we skip", "PrefersVote AgreesToWait"),
            ("what time is it", "ExplainsTime"),
            ("how do I change my vote?", "ExplainsVote"),
            ("I'm the bodyguard, anyone else?", "Contradicts"),
            ("whom did {name} look at?", "AnswersSeen"),
            ("what did {name} mean?", "AnswersMeant"),
            ("if you hang me, I shoot {name}", "Threatened"),
            ("should I tell you my role?", "Advises"),
            ("who voted for me?", "AnswersVoters AnswersNoVoters AnswersOwnVote"),
            ("tell me a joke", "Jokes"),
            ("i have no mic, can i still play", "ExplainsMicrophone"),
            ("{name}, what do you do for a living?", "TellsTrade"),
            ("shut up {name}", "Insulted"),
            ("whats the capital of france", "HasNoAnswer"),
            ("{name}, whats the capital of france?", "HasNoAnswer"),
            ("hello?", "Greets"),
            ("who was {dead}", "AnswersCard"),
            ("who killed {dead}?", "Answers"),
            ("how do the wolves win?", "ExplainsEnd"),
            ("who wins if one wolf and one villager are left", "ExplainsEnd"),
            ("can i vote for myself", "ForbidsOwnVote"),
            ("what if the wolves cant agree", "ExplainsBite"),
            ("does the witch know who gets bitten", "ExplainsGuards"),
            ("can the seer see wolves", "ExplainsRoleByCard"),
            ("who do you think it is", "Answers"),
            ("are you ok? {name} what is your role", "AnswersRoleOpenly AnswersRoleShyly AnswersHealth"),
            ("{name}, do we get tea?", "ServesTea"),
            ("{name}, what's your secret?", "KeepsSecret"),
            ("{name}, may I ask you something?", "TakesQuestion"),
            ("i brought cookies", "TakesTreat"),
        ]),
        ("vi",
        [
            ("vai của bạn là gì?", "AnswersRoleOpenly AnswersRoleShyly"),
            ("{name}, bạn là phù thủy à?", "AnswersRoleOpenly AnswersRoleShyly"),
            ("ai là tiên tri vậy?", "AnswersWho"),
            ("ai la tien tri vay", "AnswersWho"),
            ("dem qua thay gi khong", "AnswersSeen FoundKiller"),
            ("đêm qua bạn thấy gì?", "AnswersSeen FoundKiller"),
            ("đêm qua bạn ở đâu?", "AnswersSeen FoundKiller"),
            ("{name}, toi qua o dau vay?", "AnswersSeen FoundKiller"),
            ("{name} nghĩ sao?", "Answers"),
            ("bạn nghi ai?", "Answers"),
            ("ai chết vậy?", "AnswersVictim AnswersNoVictim"),
            ("{name} khỏe không", "AnswersHealth"),
            ("{name} làm nghề gì vậy", "TellsTrade"),
            ("nhà {name} ở đâu vậy", "TellsHouse"),
            ("bạn có tin mình không?", "TrustsAsker DoubtsAsker Reason"),
            ("bạn tin ai, mình hay {other}?", "TrustsAsker Trusts Accused"),
            ("mình mới chơi, giờ làm gì vậy", "Explains"),
            ("có mấy con sói", "AnswersCount"),
        ]),
        ("th",
        [
            ("คุณได้บทอะไร?", "AnswersRoleOpenly AnswersRoleShyly"),
            ("{name} คุณเป็นแม่มดหรือเปล่า", "AnswersRoleOpenly AnswersRoleShyly"),
            ("ใครคือผู้หยั่งรู้", "AnswersWho"),
            ("ใครเป็นผู้หยั่งรู้", "AnswersWho"),
            ("ไม่ใช่เรานะ", "TrustsAsker Replies"),
            ("เมื่อคืนเห็นอะไรบ้าง", "AnswersSeen FoundKiller"),
            ("{name} ว่าไง?", "Answers"),
            ("คุณสงสัยใคร", "Answers"),
            ("ใครตายเมื่อคืน?", "AnswersVictim AnswersNoVictim"),
            ("{name} ทำไมเงียบจัง", "AnswersSilence"),
            ("คุณเชื่อฉันไหม", "TrustsAsker DoubtsAsker Reason"),
            ("คุณเชื่อใคร ฉันหรือ {other}", "TrustsAsker Trusts Accused"),
            ("เมื่อคืนคุณอยู่ไหน", "AnswersSeen FoundKiller"),
            ("ต้องทำอะไรบ้าง", "Explains"),
            ("ขอโทษนะ {name}", "Forgives"),
            ("{name} ทำงานอะไร", "TellsTrade"),
            ("บ้าน {name} อยู่ไหน", "TellsHouse"),
        ]),
    ];

    /// <summary>
    /// Turns the nested table into one row for each line of talk, so that each shows up as a test
    /// case of its own. "who died?" becomes the row "en", "who died?", "AnswersVictim
    /// AnswersNoVictim"; the last column is a list separated by spaces, which the test splits
    /// again.
    /// </summary>
    public static TheoryData<string, string, string> Questions()
    {
        var rows = new TheoryData<string, string, string>();
        foreach (var (language, talk) in Conversations)
        {
            foreach (var (line, answers) in talk)
                rows.Add(language, line, answers);
        }

        return rows;
    }

    /// <summary>
    /// Each row starts from the same deal and the same match seed, so a different outcome comes
    /// from the question alone. The person has played two matches. The test passes when at least
    /// one line that was newly said within the time belongs to an allowed section, whoever said it.
    /// </summary>
    [Theory]
    [MemberData(nameof(Questions))]
    public void Every_question_is_answered_in_its_own_language(string language, string line, string answers)
    {
        var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(4)), seed: 11, matches: 2);
        RunTo(match, Stage.Day);
        var person = match.Seats[0];
        // The one who is called is the last living seat, and {other} is the first living one
        // beside the person. They are different as long as two computer players are alive.
        var asked = match.Seats.Last(seat => seat.Alive);
        // What has been said before the question is set aside, because an earlier line could
        // belong to an allowed section by accident. Only the difference is examined at the end.
        var before = match.Conversation.Said.ToHashSet();

        var other = match.Seats.First(seat => seat.Alive && seat != person);
        Assert.Null(match.Say(person, line.Replace("{name}", Conversation.Plain(asked.Name)).Replace("{other}", Conversation.Plain(other.Name))
            .Replace("{dead}", Conversation.Plain(match.Seats.FirstOrDefault(seat => !seat.Alive)?.Name ?? ""))));
        // Nine seconds of match time are given for an answer. Step runs to the next entry of the
        // agenda, so the loop may end somewhat later than that, but not earlier.
        for (var end = match.Agenda.Now + TimeSpan.FromSeconds(9); match.Agenda.Now < end;)
            Step(match);

        var book = English.In(language);
        // "Reason" stands for every occasion whose name begins so, while other words are taken as
        // they are. The lines are collected for all computer players, since each regular may have
        // words of his own and the test doesn't know who will answer. They are compared with Said
        // as they stand in the book, with placeholders unfilled.
        var fitting = answers.Split(' ').SelectMany(answer => answer == "Reason" ? Enum.GetNames<Occasion>().Where(static occasion => occasion.StartsWith("Reason")) : [answer])
            .SelectMany(section => match.Players.Where(static player => player.IsComputer).SelectMany(player => book.For(section, player.Regular!))).ToHashSet();
        Assert.Contains(match.Conversation.Said.Except(before), fitting.Contains);
    }

    /// <summary>
    /// Plays the first day of forty matches twice, with the person online and offline, and counts
    /// the questions that are put to him. Online there must be more than four, which proves that
    /// the count works; offline there must be none at all.
    /// </summary>
    [Fact]
    public void Whoever_has_lost_his_connection_is_asked_nothing()
    {
        Assert.NotInRange(Questions(isOnline: true), 0, 4);
        Assert.Equal(0, Questions(isOnline: false));

        static int Questions(bool isOnline)
        {
            var asked = 0;
            for (var seed = 1; seed <= 40; seed++)
            {
                var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(4)), seed, matches: 2);
                RunTo(match, Stage.Day);
                match.Seats[0].Online = isOnline;
                // Counts a line only when it is a question and its meaning points to seat 0. The
                // handler runs on the person's own stream, which also receives packets of other
                // types, and those add nothing.
                match.StreamOf(match.Seats[0]).Sent += packet => asked += packet.Packet is InGameChatMessageData { Meaning: { IsQuestion: true, Seat: 0 } } ? 1 : 0;
                while (match.Referee.Stage == Stage.Day && match.Referee.Verdict is null)
                {
                    // The agenda is driven by hand here instead of by Step, because Step pings
                    // each person. An offline player must get no ping, or the two halves of the
                    // test would no longer differ.
                    if (isOnline)
                        match.Ping(match.Seats[0]);
                    match.Agenda.RunUntil(match.Agenda.Next!.Value);
                }
            }

            return asked;
        }
    }

    /// <summary>
    /// Checks that a call for votes is tied to the accusation in the same line and not to an
    /// earlier one. First the last living player is accused as a decoy; then a line accuses the
    /// first one and asks the second to vote along. His answer should be about the first.
    /// </summary>
    [Fact]
    public void Whoever_calls_for_votes_means_whom_the_same_line_accuses()
    {
        var (meant, mistaken) = (0, 0);
        for (var seed = 1; seed <= 20; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(4)), seed, matches: 2);
            RunTo(match, Stage.Day);
            Seat[] living = [.. match.Seats.Where(seat => seat is { Index: > 0, Alive: true })];
            string[] names = [.. living.Select(static seat => Conversation.Plain(seat.Name))];
            match.Say(match.Seats[0], $"It's {names[^1]}!");
            match.Agenda.RunUntil(match.Agenda.Now + TimeSpan.FromSeconds(9));
            // The handler is attached only after nine seconds, when the answers to the decoy are
            // over, so that they aren't counted. It looks at suspicions and doubts of the one who
            // was asked, and leaves everybody else out.
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is not InGameChatMessageData { Meaning: { ByPerson: false, Topic: Topic.Suspects or Topic.Doubts } answer } line || line.SeatIdx != living[1].Index)
                    return;
                meant += answer.Seat == living[0].Index ? 1 : 0;
                mistaken += answer.Seat == living[^1].Index ? 1 : 0;
            };
            // The names are filled so that living[0] is accused and living[1] is called. If the
            // answer is about living[^1], the earlier accusation was taken for the present one,
            // and that goes into mistaken.
            match.Say(match.Seats[0], $"I say {names[0]} is the last Zazovuda. {names[1]}, vote with me please.");
            match.Agenda.RunUntil(match.Agenda.Now + TimeSpan.FromSeconds(9));
        }

        // Twenty matches are played, and not each gives a clear answer. More than half of the
        // possible count must be right, while up to three mix-ups are tolerated.
        Assert.True(meant > 10 && mistaken < 4, $"{meant} and {mistaken}");
    }

    /// <summary>
    /// Two players claim the Seer's card, of which the deck has one, so each is held against the
    /// other. When seat 1 then calls himself a Villager, his newer claim replaces the older, and
    /// with the rival gone nothing is left against seat 2.
    /// </summary>
    [Fact]
    public void Nobody_holds_against_two_what_one_of_them_has_taken_back()
    {
        var mind = Listener();
        foreach (var seat in new[] { 1, 2 })
            mind.Hear(seat, new Remark(Topic.Claims, Role: RoleCode.Seer), []);
        Assert.Equal(Occasion.ReasonContested, mind.Against(2)!.Why);
        mind.Hear(1, new Remark(Topic.Claims, Role: RoleCode.Villager), []);
        Assert.Null(mind.Against(2, isNew: true));
    }

    /// <summary>
    /// Follows the same accusation through three minds: one where nobody contradicts, one where a
    /// rival claims the same card, and one where the claimed card already lies in a grave. Each
    /// mind begins with the same seed and deck, so their numbers can be compared with each other.
    /// </summary>
    [Fact]
    public void A_claim_is_worth_what_stands_behind_it()
    {
        var (lone, contested, gone) = (Listener(), Listener(), Listener());
        var before = lone.Suspicion(5);
        Accuse(lone, speaker: 1);
        // A finding weighs little on the day it is told: suspicion grows by at least 1 and at most
        // 12. Only after Wake, with no rival in sight, does it rise by more than 12 over the first
        // value.
        Assert.InRange(lone.Suspicion(5) - before, 1, 12);
        lone.Wake();
        Assert.True(lone.Suspicion(5) > before + 12, "a night without a rival makes it believable");

        Accuse(contested, speaker: 1);
        contested.Hear(2, new Remark(Topic.Claims, Role: RoleCode.Seer), []);
        contested.Wake();
        Assert.True(contested.Suspicion(5) < lone.Suspicion(5));
        // With two claimants the reproach applies to both, not only to the second. IsDisputed
        // makes the same distinction: the lone Seer is not disputed, and both of the others are.
        Assert.Equal([Occasion.ReasonContested, Occasion.ReasonContested], new[] { 1, 2 }.Select(seat => contested.Against(seat)!.Why!.Value));
        Assert.Equal([false, true, true], new[] { lone.IsDisputed(1), contested.IsDisputed(1), contested.IsDisputed(2) });

        // one of the two is shown to be a killer, so the other one was right
        var doubt = contested.Suspicion(2);
        // The steps of a death are written out here: the seat is no longer alive, its card is
        // learned and buried, and Weigh comes last. Seat 1 turns out to be a killer, so his
        // rival's suspicion must fall by more than 20.
        contested.Alive[1] = false;
        contested.Learn(1, RoleCode.Zazovuda);
        contested.Bury(1, RoleCode.Zazovuda);
        contested.Weigh(1, RoleCode.Zazovuda);
        Assert.True(contested.Suspicion(2) < doubt - 20);
        Assert.Null(contested.Against(2, isNew: true));

        // The accused himself dies and is shown to be a Villager. That refutes the finding of seat
        // 1, and the reason against him becomes ReasonLied, although nobody has ever contested his
        // claim.
        lone.Alive[5] = false;
        lone.Bury(5, RoleCode.Villager);
        lone.Learn(5, RoleCode.Villager);
        lone.Weigh(5, RoleCode.Villager);
        Assert.Equal(Occasion.ReasonLied, lone.Against(1)!.Why);

        // The Seer's card is buried with seat 3 before seat 1 claims it. The deck holds one such
        // card, so the claim can't be true, and the speaker ends up more suspect than the one whom
        // he accuses.
        gone.Alive[3] = false;
        gone.Bury(3, RoleCode.Seer);
        Accuse(gone, speaker: 1);
        gone.Wake();
        Assert.Equal(Occasion.ReasonRoleGone, gone.Against(1)!.Why);
        Assert.True(gone.Suspicion(1) > gone.Suspicion(5));

        static void Accuse(Mind mind, int speaker) => mind.Hear(speaker, new Remark(Topic.Found, 5, RoleCode.Zazovuda), []);
    }

    /// <summary>
    /// A mind for seat 0 in a match of eight, with a fixed seed. The deck matters to many tests:
    /// one Seer and one Witch, so a second claim to either is a contradiction, two killers, four
    /// villagers, and no Mayor, so a claim to that card can be refuted by the deck alone.
    /// </summary>
    private static Mind Listener() => new(0, 8, new Random(1)) { Deck = [RoleCode.Seer, RoleCode.Zazovuda, RoleCode.Zazovuda, RoleCode.Villager, RoleCode.Villager, RoleCode.Villager, RoleCode.Villager, RoleCode.Witch] };

    /// <summary>
    /// Lets a player die with an open card. The order follows what the tests of the mind rely on:
    /// first he is no longer alive, then his card is learned and buried, and Weigh comes last, when
    /// all of that is known to the mind.
    /// </summary>
    private static void Die(Mind mind, int seat, RoleCode card)
    {
        mind.Alive[seat] = false;
        mind.Learn(seat, card);
        mind.Bury(seat, card);
        mind.Weigh(seat, card);
    }

    /// <summary>
    /// Recants removes a claim altogether, unlike a second claim, which replaces it. After seat 1
    /// has taken his word back, only seat 2 is left among the claims, and nothing is held against
    /// him any more.
    /// </summary>
    [Fact]
    public void Who_takes_back_what_he_was_is_held_to_it_no_more()
    {
        var mind = Listener();
        mind.Hear(1, new Remark(Topic.Claims, Role: RoleCode.Seer), []);
        mind.Hear(2, new Remark(Topic.Claims, Role: RoleCode.Seer), []);
        Assert.Equal(Occasion.ReasonContested, mind.Against(2)!.Why);
        mind.Hear(1, new Remark(Topic.Recants), []);
        Assert.Null(mind.Against(2));
        Assert.Equal([2], mind.Claims.Keys);

        // The Witch dies with an open card, so that the claim of seat 4 in the loop below is one
        // to a card that is gone. The three jokers thus stand for a confession, an impossible
        // claim and a false finding.
        Die(mind, 3, RoleCode.Witch);

        // a bad joke makes him no more than a little suspicious, but whoever has called somebody a killer for it isn't forgiven so soon
        foreach (var (joker, joke, least, most) in new[] { (7, new Remark(Topic.Claims, Role: RoleCode.Zazovuda), 2, 6), (4, new Remark(Topic.Claims, Role: RoleCode.Witch), 2, 6), (5, new Remark(Topic.Found, 6, RoleCode.Zazovuda), 15, 25) })
        {
            var before = mind.Suspicion(joker);
            mind.Hear(joker, joke, []);
            // The hunch is set by hand on the joker before he recants. Taking back a claim must
            // clear it, but for seat 5, who has called somebody a killer, it must remain; the last
            // assertion of the loop compares the two.
            mind.Hunch = joker;
            mind.Hear(joker, new Remark(Topic.Recants), []);
            // The range is for what remains of the suspicion after the joke was taken back,
            // measured from before it was made. For the two claims it is 2 to 6, for the false
            // finding 15 to 25.
            Assert.InRange(mind.Suspicion(joker) - before, least, most);
            Assert.Equal(joker == 5, mind.Hunch == joker);
        }
    }

    /// <summary>
    /// Plays each suitable seed twice, once with a confession that stands and once with one that is
    /// taken back four seconds later. Both start from the same state, so the difference in the
    /// number of hangings is due to the second line. The person is seat 0 and holds a Villager's
    /// card.
    /// </summary>
    [Fact]
    public void Who_calls_himself_a_killer_for_a_joke_is_believed_by_most_when_he_takes_it_back_at_once()
    {
        RoleCode[] deck = [RoleCode.Villager, RoleCode.Seer, RoleCode.Bodyguard, RoleCode.Witch, RoleCode.Villager, RoleCode.Villager, RoleCode.Zazovuda, RoleCode.Zazovuda];
        var (meant, joked) = (0, 0);
        // The loop counts villages, not seeds: it goes on until 120 of them were fit for the test,
        // however many had to be skipped.
        for (var (seed, villages) = (1, 0); villages < 120; seed++)
        {
            // a Seer who has seen his card knows better
            var first = Begin(deck, seed, matches: 20);
            // A trial match with the same seed shows beforehand whom the Seer looks at in the
            // first night. If it was the person, the seed is skipped, since a Seer who knows his
            // card would not take the confession seriously.
            RunTo(first, Stage.Day);
            if (first.Referee.Story.Chapters.SelectMany(static chapter => chapter.LsStageEvent).Any(static line => line.LocalizeKey == "HISTORY_LOOK" && line.DictLocalizeKeyValue["targetSeatIndex"] is 0))
                continue;
            villages++;
            foreach (var isJoke in new[] { false, true })
            {
                var match = Begin(deck, seed, matches: 20);
                RunTo(match, Stage.Voting);
                // The confession comes when at most 16 seconds are left of the voting, and the
                // denial at 12 at the latest. That leaves the others time to turn to him and to
                // turn away again.
                WaitUntil(16);
                match.Say(match.Seats[0], "I'm a wolf");
                WaitUntil(12);
                if (isJoke)
                    match.Say(match.Seats[0], "lol no");
                RunTo(match, Stage.EndVoting);
                var hanged = match.Seats[0].Cause == DeathCause.VillagersHang ? 1 : 0;
                (meant, joked) = isJoke ? (meant, joked + hanged) : (meant + hanged, joked);

                // Steps until no more than the given time is left. It stops as well when the
                // voting is over, so it can't run on into the next night.
                void WaitUntil(int seconds)
                {
                    while (match.Referee.Stage == Stage.Voting && match.TimeLeft > TimeSpan.FromSeconds(seconds))
                        Step(match);
                }
            }
        }

        // Of 120 who mean it, more than 90 must hang. Of as many who joke, fewer than 48 may,
        // which is below 40 percent, but at least one must, so that a joke keeps its risk.
        Assert.True(meant > 90 && joked is > 0 and < 48, $"{meant} who mean it and {joked} who joke are hanged");
    }

    /// <summary>
    /// A Seer who has seen a killer must say so when he is asked, whether he is accused first or
    /// not. The seeds are searched until three matches fit; if 200 seeds don't yield them, the last
    /// assertion fails, so the test can't pass for want of cases.
    /// </summary>
    [Theory]
    [InlineData("{a}, what do you say to that?")]
    [InlineData("{a}, are you a wolf?")]
    [InlineData("{a}, who is your suspect?", false)]
    [InlineData("{a}, have you seen a wolf?", false)]
    public void A_Seer_who_knows_a_killer_names_him_when_he_is_accused_or_asked(string line, bool isAccused = true)
    {
        var asked = 0;
        for (var seed = 1; seed <= 200 && asked < 3; seed++)
        {
            var match = Begin([RoleCode.Villager, RoleCode.Seer, RoleCode.Bodyguard, RoleCode.Witch, RoleCode.Villager, RoleCode.Villager, RoleCode.Zazovuda, RoleCode.Zazovuda], seed, matches: 20);
            // The Seer's aim is read when the night closes, before the day begins. Where he has
            // chosen nobody, look becomes -1, and the match is skipped like those in which he saw
            // a villager.
            RunTo(match, Stage.EndNight);
            var seer = match.Seats.Single(static seat => seat.Role == RoleCode.Seer);
            var look = seer.AimOf(AbilityCode.SeerTrueSign)?.Target1 ?? -1;
            RunTo(match, Stage.Day);
            if (!seer.Alive || !match.Seats[0].Alive || look < 0 || match.Seats[look].Role != RoleCode.Zazovuda)
                continue;
            // Players are called by numbers that start at 1, while seats start at 0, so a Seer on
            // seat 1 is "Number 2". This holds for the other tests that speak of numbers as well.
            if (isAccused)
                match.Say(match.Seats[0], $"Number {seer.Index + 1} is a wolf");
            Ask(match, seer, line);
            var told = English.For(Occasion.FoundKiller, match.Players[seer.Index].Regular!).ToHashSet();
            Assert.True(match.Conversation.Said.Any(told.Contains), string.Join('\n', match.Conversation.Said));
            asked++;
        }

        Assert.Equal(3, asked);
    }

    /// <summary>
    /// Whoever has told what card somebody holds can't ask him for proof of it afterwards. The
    /// check runs inside the handler, so it covers each line of a match up to the fourth night, and
    /// the message names seed and speaker.
    /// </summary>
    [Fact]
    public void Nobody_asks_for_the_proof_of_a_card_that_he_has_seen()
    {
        var answered = 0;
        for (var seed = 1; seed <= 60; seed++)
        {
            var match = Begin([RoleCode.Villager, RoleCode.Seer, RoleCode.Bodyguard, RoleCode.Witch, RoleCode.Villager, RoleCode.Villager, RoleCode.Zazovuda, RoleCode.Zazovuda], seed, matches: 20);
            // The first set holds pairs of speaker and the seat about which he has told a finding,
            // the second the seats that have claimed a card. Both grow while the match runs and
            // begin empty for each seed.
            var (told, claimed) = (new HashSet<(int, int)>(), new HashSet<int>());
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is not InGameChatMessageData { Meaning: { } said } line)
                    return;
                if (said.Topic == Topic.Found)
                {
                    // This is counted before the pair is added, so a first finding doesn't count.
                    // It takes a repetition about somebody who has claimed a card: that is the
                    // contradiction which replaces the question for proof.
                    answered += claimed.Contains(said.Seat) && told.Contains((line.SeatIdx, said.Seat)) ? 1 : 0;
                    told.Add((line.SeatIdx, said.Seat));
                }

                Assert.False(said.Topic == Topic.AsksProof && told.Contains((line.SeatIdx, said.Seat)), $"match {seed}, number {line.SeatIdx + 1}");
                if (said.Topic == Topic.Claims)
                    claimed.Add(line.SeatIdx);
            };
            while (match.Referee.Verdict is null && match.Referee.Night < 4)
                Step(match);
        }

        Assert.True(answered > 5, $"{answered} have contradicted");
    }

    /// <summary>
    /// Two people play here: the killer on seat 0 and the Bodyguard on seat 1. The pack goes for
    /// seat 2 and the Bodyguard protects that very seat, so a quiet night bears out his story. The
    /// killer's own claim to the card, made when votes already lie on him, must come too late.
    /// </summary>
    [Fact]
    public void Who_claims_a_guards_card_to_save_himself_comes_too_late_when_another_one_has_told_whom_he_saved()
    {
        var (asked, hanged) = (0, 0);
        for (var seed = 1; seed <= 60; seed++)
        {
            var match = Begin([RoleCode.Zazovuda, RoleCode.Bodyguard, RoleCode.Seer, .. Enumerable.Repeat(RoleCode.Villager, 4), RoleCode.Zazovuda], seed, matches: 20, people: 2);
            var (killer, guard) = (match.Seats[0], match.Seats[1]);
            RunTo(match, Stage.Night);
            Assert.Null(match.PackVote(killer, 2));
            Assert.Null(match.Cast(guard, new Cast(AbilityCode.BodyguardProtect, 2)));
            RunTo(match, Stage.Day);
            if (match.Seats.Any(static seat => !seat.Alive))
                continue;
            // The remark is passed along with the text, so its meaning doesn't depend on how the
            // line is understood. "Number 3" is seat 2, the one who was protected, and IsRescue
            // marks it as the tale of a rescue.
            Assert.Null(match.Say(guard, "I protected number 3 last night", new Remark(Topic.Trusts, 2) { IsRescue = true, ByPerson = true }));
            Assert.Null(match.Say(guard, "Newt is a wolf"));
            RunTo(match, Stage.Voting);
            Assert.Null(match.Vote(guard, killer.Index));
            // The claim has to come late. The loop waits until at most nine seconds are left, and
            // the match counts only if the voting still goes on and at least four have voted for
            // the killer by then.
            while (match.Referee.Stage == Stage.Voting && match.TimeLeft > TimeSpan.FromSeconds(9))
                Step(match);
            if (match.Referee.Stage != Stage.Voting || match.Seats.Count(seat => seat.Vote == killer.Index) < 4)
                continue;
            Assert.Null(match.Say(killer, "I'm the Bodyguard!"));
            RunTo(match, Stage.EndVoting);
            asked++;
            hanged += killer.Cause == DeathCause.VillagersHang ? 1 : 0;
        }

        // More than three quarters must hang: with 16 cases, 12 would give 48 > 48, which fails,
        // so 13 are needed.
        Assert.True(asked > 15 && hanged * 4 > asked * 3, $"{hanged} of {asked}");
    }

    /// <summary>
    /// Compares whom the Hunter on seat 1 has last accused aloud with the one at whom he aims. The
    /// moment is two seconds before the voting ends, when words and aim should have settled.
    /// </summary>
    [Fact]
    public void A_dying_Hunter_takes_along_whom_he_has_accused()
    {
        var (accused, aimed) = (0, 0);
        for (var seed = 1; seed <= 160; seed++)
        {
            var match = Begin([RoleCode.Villager, RoleCode.Hunter, .. Enumerable.Repeat(RoleCode.Villager, 6), RoleCode.Zazovuda, RoleCode.Zazovuda], seed, matches: 20);
            RunTo(match, Stage.Voting);
            while (match.Referee.Stage == Stage.Voting && match.TimeLeft > TimeSpan.FromSeconds(2))
                Step(match);
            // A negative value means that he has accused nobody. Such matches are skipped, as are
            // those in which he is dead or the voting is already over.
            var word = match.Conversation.LastAccused(1);
            if (!match.Seats[1].Alive || match.Referee.Stage != Stage.Voting || word < 0)
                continue;
            accused++;
            aimed += match.Seats[1].AimOf(AbilityCode.HunterChooseTarget)?.Target1 == word ? 1 : 0;
        }

        // The bar is above 95 percent. With 20 accusations, 19 hits would give 380 > 380, which is
        // not enough, so all 20 would have to agree; one miss is allowed only from 21 on.
        Assert.True(accused > 15 && aimed * 20 > accused * 19, $"{aimed} of {accused}");
    }

    /// <summary>
    /// The Mayor is not in the deck of this mind. Seat 1 is a Villager by his first claim, and the
    /// mention of a Mayor must not count against him. When seat 2 reproaches him with a card that
    /// wasn't dealt, the deck speaks against the reproach, and it falls back on seat 2.
    /// </summary>
    [Fact]
    public void A_reproach_that_the_open_deck_refutes_falls_back_on_whoever_makes_it()
    {
        var mind = Listener();
        mind.Hear(1, new Remark(Topic.Claims, Role: RoleCode.Villager), []);

        // "I swear on the Mayor" is no second claim
        mind.Hear(1, new Remark(Topic.Claims, Role: RoleCode.Mayor), []);
        // Both values are taken after the claims and before the reproach. The accused must then
        // stand exactly where he stood, while the one who reproaches him must rise by more than 5.
        var (accused, liar) = (mind.Suspicion(1), mind.Suspicion(2));
        mind.Hear(2, new Remark(Topic.Suspects, 1) { Why = Occasion.ReasonNotDealt }, []);
        Assert.Equal((accused, null), (mind.Suspicion(1), mind.Against(1)));
        // The reason against seat 2 names seat 1 in Other, so a player who uses it can say whom
        // the made-up reproach was about.
        Assert.Equal((Occasion.ReasonMadeUp, 1), (mind.Against(2)!.Why, mind.Against(2)!.Other));
        Assert.True(mind.Suspicion(2) > liar + 5);

        // nor does a word about a card that nobody has make two stories of what he says later
        mind.Hear(3, new Remark(Topic.Claims, Role: RoleCode.Mayor), []);
        // Alone, a claim to a card that nobody holds is held against the speaker. As soon as he
        // names a card from the deck, that newer word counts, and nothing is left of the first.
        Assert.Equal(Occasion.ReasonNotDealt, mind.Against(3)!.Why);
        mind.Hear(3, new Remark(Topic.Claims, Role: RoleCode.Villager), []);
        Assert.Null(mind.Against(3));
    }

    /// <summary>
    /// Words alone can push suspicion up to Proof, yet IsWorthAShot asks for more than that. The
    /// second half turns the matter round: once the accuser himself has been found, his accusations
    /// speak for their victim, who ends below the value at which he began.
    /// </summary>
    [Fact]
    public void What_a_killer_has_said_against_somebody_speaks_for_him_once_the_killer_is_found_out()
    {
        var mind = Listener();
        var before = mind.Suspicion(5);
        // Thirty repetitions are made by the same speaker about the same seat. That is enough to
        // carry the number to Proof, so the next assertion can show that the number alone doesn't
        // justify a shot.
        for (var times = 0; times < 30; times++)
            mind.Hear(1, new Remark(Topic.Suspects, 5), []);
        Assert.True(mind.Suspicion(5) >= Mind.Proof);
        Assert.False(mind.IsWorthAShot(5), "nobody spends his only shot on what others say");

        mind.Hear(2, new Remark(Topic.Found, 1, RoleCode.Zazovuda), []);
        mind.Wake();
        // Seat 1 was found by an uncontested Seer and the night has passed, so he is worth a shot;
        // seat 5 isn't, although he had the higher suspicion a moment ago.
        Assert.Equal([true, false], new[] { 1, 5 }.Select(mind.IsWorthAShot));
        Assert.True(mind.Suspicion(5) < before);
    }

    /// <summary>
    /// The columns are: was the night quiet, is the saviour's card contested, is the saved seat 5
    /// trusted, and is seat 1 trusted by the one he says he saved. Without a quiet night neither
    /// tale holds. With a rival the outsider loses his credit, but seat 1 keeps it with the
    /// listener.
    /// </summary>
    [Theory]
    [InlineData(true, false, true, true)]
    [InlineData(false, false, false, false)]
    [InlineData(true, true, false, true)]
    public void Who_was_saved_and_his_saviour_are_trusted_if_the_story_fits(bool wasQuiet, bool isContested, bool isSavedTrusted, bool isOwnSaviourTrusted)
    {
        var mind = Listener();
        mind.WasQuiet = wasQuiet;
        mind.Hear(1, new Remark(Topic.Trusts, 5) { IsRescue = true }, []);
        mind.Hear(1, new Remark(Topic.Trusts, 0) { IsRescue = true }, []);
        // Seat 1 claims the Witch in each case, and seat 2 does so too when the claim is to be
        // contested. The deck holds a single Witch, so the two exclude each other.
        foreach (var claimant in isContested ? new[] { 1, 2 } : [1])
            mind.Hear(claimant, new Remark(Topic.Claims, Role: RoleCode.Witch), []);
        // Mind is seat 0, so the second rescue concerns the listener himself. The two results use
        // different measures: below 30 for the one who was saved, and at most Mind.Cleared for the
        // saviour.
        Assert.Equal((isSavedTrusted, isOwnSaviourTrusted), (mind.Suspicion(5) < 30, mind.Suspicion(1) <= Mind.Cleared));
    }

    /// <summary>In a quiet night nobody knows whom the pack wanted, also when a known Bodyguard has watched over somebody.</summary>
    [Fact]
    public void Whom_the_Seer_has_seen_no_rescue_clears()
    {
        // The rescue of seat 5 and the finding against him are both heard first and weighed later,
        // when the cards behind them become known. While only the Bodyguard is certain, seat 5 is
        // trusted; as soon as seat 2 is known as the Seer, his finding outweighs the rescue.
        var mind = Listener();
        mind.WasQuiet = true;
        mind.Hear(1, new Remark(Topic.Trusts, 5) { IsRescue = true }, []);
        mind.Hear(2, new Remark(Topic.Found, 5, RoleCode.Zazovuda), []);
        mind.Learn(1, RoleCode.Bodyguard);
        Assert.True(mind.Suspicion(5) < 30);
        mind.Learn(2, RoleCode.Seer);
        Assert.True(mind.Suspicion(5) >= Mind.Proof);
    }

    /// <summary>
    /// A player who has already named a killer must still answer when he is asked about somebody
    /// else. The finders are collected from the first packet on, and the question comes on the
    /// second day, when they have had a whole day to tell what they saw.
    /// </summary>
    [Fact]
    public void Whoever_has_found_a_killer_answers_for_others_too()
    {
        var asked = 0;
        for (var seed = 1; seed <= 600; seed++)
        {
            // Deck and match come from the same number, in two separate generators, so each seed
            // gives another deal. Few matches fit all conditions, which is why 600 are tried for
            // at least eleven questions.
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 9);
            var finders = new HashSet<int>();
            var spoken = new HashSet<int>();
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is not InGameChatMessageData { SeatIdx: > 0 } line)
                    return;
                spoken.Add(line.SeatIdx);
                if (line.Meaning is { Topic: Topic.Found, IsAlarming: true })
                    finders.Add(line.SeatIdx);
            };
            // The three runs lead from the first day over the night to the second day. RunTo also
            // stops at a verdict, so the stage has to be checked afterwards before anything is
            // asked.
            RunTo(match, Stage.Day);
            RunTo(match, Stage.Night);
            RunTo(match, Stage.Day);
            if (match.Referee.Stage != Stage.Day || !match.Seats[0].Alive || match.Seats.FirstOrDefault(seat => seat.Alive && finders.Contains(seat.Index)) is not { } finder)
                continue;
            var other = match.Seats.Last(seat => seat.Alive && seat.Index > 0 && seat != finder);
            match.Say(match.Seats[0], $"{Conversation.Plain(finder.Name)}, what do you think about {Conversation.Plain(other.Name)}?");
            // What was said before the question doesn't count as an answer. The set is emptied
            // after Say, and in the following twelve seconds the finder himself must appear in it.
            spoken.Clear();
            // Compares the time of the next entry and not the present one, so nothing after the
            // limit is run. With an empty agenda Next is null, the comparison is false, and the
            // loop ends.
            for (var until = match.Agenda.Now + TimeSpan.FromSeconds(12); match.Agenda.Next <= until;)
                Step(match);
            Assert.Contains(finder.Index, spoken);
            asked++;
        }

        Assert.True(asked > 10, $"{asked} asked");
    }

    /// <summary>
    /// Seat 0 is a killer who pretends to be the Witch. When seat 4 claims that card too, he must
    /// put him first among those he doubts, ahead of seat 5, whose suspicion was raised by 20
    /// outright.
    /// </summary>
    [Fact]
    public void Who_claims_a_card_stands_by_it()
    {
        // a liar too turns on the one who says the same of himself
        var liar = Listener();
        liar.Learn(0, RoleCode.Zazovuda);
        liar.Say(new Remark(Topic.Claims, Role: RoleCode.Witch));
        liar.Hear(4, new Remark(Topic.Claims, Role: RoleCode.Witch), []);
        liar.Suspect(5, 20);
        Assert.Equal(4, liar.ByDoubt()[0]);
    }

    /// <summary>
    /// Whoever has said that he trusts somebody may not pick him for his next hunch. The choice
    /// depends on chance, so it is repeated with forty seeds in a village of four, where seat 2 is
    /// one of only three candidates.
    /// </summary>
    [Fact]
    public void Nobody_sets_his_mind_on_whom_he_has_defended()
    {
        for (var seed = 0; seed < 40; seed++)
        {
            var mind = new Mind(0, 4, new Random(seed)) { Deck = [RoleCode.Seer, RoleCode.Zazovuda, RoleCode.Villager, RoleCode.Villager] };
            mind.Say(new Remark(Topic.Trusts, 2));
            mind.Wake();
            mind.FeelOut();
            Assert.NotEqual(2, mind.Hunch);
        }
    }

    /// <summary>
    /// Seat 3 says that the Witch's card is gone, so seat 2 can't hold it. The listener has seen no
    /// such grave himself. He adopts the reason when he knows seat 3 to be a Villager, and has
    /// nothing against seat 2 when he doesn't.
    /// </summary>
    [Fact]
    public void A_known_villager_is_believed_about_graves()
    {
        foreach (var (isKnown, reason) in new[] { (true, (Occasion?)Occasion.ReasonRoleGone), (false, null) })
        {
            var mind = Listener();
            if (isKnown)
                mind.Learn(3, RoleCode.Villager);
            mind.Hear(2, new Remark(Topic.Claims, Role: RoleCode.Witch), []);
            mind.Hear(3, new Remark(Topic.Suspects, 2, RoleCode.Witch) { Why = Occasion.ReasonRoleGone }, []);
            Assert.Equal(reason, mind.Against(2, isNew: true)?.Why);
        }
    }

    /// <summary>
    /// Here the card of the bitten seat 1 is not shown: MournBitten is called and neither Learn nor
    /// Bury. His claim to the Witch is believed all the same, whether the rival spoke before his
    /// death or only after it, so both rows expect the same result.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Where_the_dead_hide_their_cards_the_bitten_are_believed_about_them(bool isLate)
    {
        var mind = Listener();
        mind.Hear(1, new Remark(Topic.Claims, Role: RoleCode.Witch), []);
        if (!isLate)
            mind.Hear(2, new Remark(Topic.Claims, Role: RoleCode.Witch), []);
        mind.Alive[1] = false;
        mind.MournBitten(1);
        if (isLate)
            mind.Hear(2, new Remark(Topic.Claims, Role: RoleCode.Witch), []);
        // The expected pair says that seat 2 is held to have come too late, with the dead seat 1
        // as the other one. Where there is no reason, default is compared, and the assertion
        // fails.
        Assert.Equal((Occasion.ReasonBelated, 1), mind.Against(2) is { } reason ? (reason.Why, reason.Other) : default);
        Assert.True(mind.Suspicion(2) > mind.Suspicion(3));
    }

    /// <summary>
    /// Goes through what a mind keeps from the dead: findings, calls for votes, buried cards and
    /// votes. Each part uses a fresh mind unless it goes on from the one before, and Die opens the
    /// card that gives the earlier words their weight.
    /// </summary>
    [Fact]
    public void What_the_dead_have_said_and_done_counts()
    {
        // the last word about somebody holds, and is remembered once the card is shown
        var mind = Listener();
        mind.Hear(1, new Remark(Topic.Found, 5, RoleCode.Villager), []);
        mind.Hear(1, new Remark(Topic.Found, 5, RoleCode.Zazovuda), []);
        // Until now seat 1 was just somebody who said two different things about seat 5. With his
        // card open he is the real Seer, and his last finding becomes proof, with his seat named
        // as the source.
        Die(mind, 1, RoleCode.Seer);
        Assert.True(mind.Suspicion(5) >= Mind.Proof);
        Assert.Equal((Occasion.ReasonSeer, 1), (mind.Against(5)!.Why!.Value, mind.Against(5)!.Other));

        // so does whom he only wanted gone, but not whom he let go again
        mind = Listener();
        mind.Hear(1, new Remark(Topic.CallsForVote, 4), []);
        mind.Hear(1, new Remark(Topic.CallsForVote, 5), []);
        mind.Hear(2, new Remark(Topic.CallsForVote, 6), []);
        // Seat 1 first wanted seat 4 gone and then seat 5, so only the last call counts. Seat 2's
        // call against seat 6 has no open card behind it. Of the seats 3 to 7, seat 5 alone may
        // therefore reach Proof.
        Die(mind, 1, RoleCode.Seer);
        Assert.Equal([5], Enumerable.Range(3, 5).Where(seat => mind.Suspicion(seat) >= Mind.Proof));
        Assert.Equal(Occasion.ReasonSeer, mind.Against(5)?.Why);

        // a card that is seen again lies in no grave
        mind.Hear(2, new Remark(Topic.Claims, Role: RoleCode.Seer), []);
        Assert.Equal(Occasion.ReasonRoleGone, mind.Against(2)!.Why);
        // Burying Unknown takes the Seer's card out of the grave again, as when a dead player
        // comes back. The claim of seat 2 is then possible once more, and the reason that the card
        // was gone must vanish.
        mind.Alive[1] = true;
        mind.Bury(1, RoleCode.Unknown);
        Assert.Null(mind.Against(2, isNew: true));

        // nobody is reproached with a vote by who has voted the same
        foreach (var (own, reproach) in new[] { (6, (Occasion?)null), (4, Occasion.ReasonVoted) })
        {
            var voter = Listener();
            // The listener votes first, for seat 6 or for seat 4, and seat 3 votes for seat 6.
            // Remember keeps the votes for later. When seat 6 turns out to be a Villager, seat 3
            // is reproached only if the listener hadn't voted the same way.
            voter.HearVote(0, own);
            voter.HearVote(3, 6);
            voter.Remember();
            Die(voter, 6, RoleCode.Villager);
            Assert.Equal(reproach, voter.Against(3, isNew: true)?.Why);
        }
    }

    /// <summary>
    /// A Detective tells that two players are on the same side. That says nothing until he is
    /// trusted and one of the two is known. The test makes him certain in two ways, by his open
    /// card or through the dead Seer's word, and expects the same conclusions.
    /// </summary>
    [Fact]
    public void A_detective_beyond_doubt_clears_whom_he_vouches_for()
    {
        // his card is shown, or the Seer has cleared him
        foreach (var isShown in new[] { true, false })
        {
            var mind = Listener();
            // The last card of the deck, the Witch, is exchanged for a Detective, since otherwise
            // his claim would be one to a card that wasn't dealt. The size of the deck stays at
            // eight.
            mind.Deck = [.. mind.Deck.SkipLast(1), RoleCode.Detective];
            Die(mind, 1, RoleCode.Seer);
            mind.Hear(2, new Remark(Topic.SameSide, 1) { Other = 3 }, []);
            // Seat 3 is compared with the open Seer, but seat 2 is still anybody. His word must
            // not clear seat 3 yet, so the suspicion stays above 20 until the Detective is beyond
            // doubt.
            Assert.True(mind.Suspicion(3) > 20);
            if (isShown)
                Die(mind, 2, RoleCode.Detective);
            else
                mind.Hear(1, new Remark(Topic.Found, 2, RoleCode.Detective), []);
            Assert.InRange(mind.Suspicion(3), 0, 5);

            // and betrays whom he links with the pack
            mind.Hear(2, new Remark(Topic.SameSide, 6) { Other = 7 }, []);
            // The link also works the other way: seat 7 was put on the same side as seat 6, and
            // when that one is shown as a killer, seat 7 is proven to be one too.
            Die(mind, 6, RoleCode.Zazovuda);
            Assert.True(mind.Suspicion(7) >= Mind.Proof);

            // so he does with a villager whom only the Seer has seen
            mind.Hear(2, new Remark(Topic.SameSide, 4) { Other = 5 }, []);
            Assert.True(mind.Suspicion(5) > 5);
            // Seat 1 is dead, but Hear is still used to add a finding of his. It makes seat 4 a
            // Witch for the listener without an open card, and through the comparison it clears
            // seat 5.
            mind.Hear(1, new Remark(Topic.Found, 4, RoleCode.Witch), []);
            Assert.InRange(mind.Suspicion(5), 0, 5);
        }
    }

    /// <summary>
    /// A finding can be refuted by the card of the one whom it was about. Seat 1 is suspect but not
    /// proven until seat 4 is shown as a Villager; then he is a killer for certain, and his rival
    /// for the Seer's card becomes credible.
    /// </summary>
    [Fact]
    public void Whoever_has_seen_a_killer_in_a_villager_is_no_seer()
    {
        var mind = Listener();
        mind.Hear(1, new Remark(Topic.Found, 4, RoleCode.Zazovuda), []);
        mind.Hear(2, new Remark(Topic.Claims, Role: RoleCode.Seer), []);
        Assert.True(mind.Suspicion(1) < Mind.Proof);
        Die(mind, 4, RoleCode.Villager);
        Assert.True(mind.Suspicion(1) >= Mind.Proof);
        Assert.True(mind.IsCredible(2));

        // nobody knows that better than the villager himself
        var slandered = Listener();
        // The listener knows his own card, so a finding against himself is refuted at once. No
        // death is needed here: the rival Seer is credible as soon as he claims the card.
        slandered.Learn(0, RoleCode.Villager);
        slandered.Hear(1, new Remark(Topic.Found, 0, RoleCode.Zazovuda), []);
        slandered.Hear(2, new Remark(Topic.Claims, Role: RoleCode.Seer), []);
        Assert.True(slandered.IsCredible(2));
    }

    /// <summary>
    /// A killer whose card has been seen must not go on pretending. The test opens his card by hand
    /// in the first night and asks him by day; among what he says there must be a line that
    /// contains the word Zazovuda.
    /// </summary>
    [Fact]
    public void A_killer_whose_card_lies_open_denies_nothing()
    {
        var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(4)), seed: 11, matches: 5);
        RunTo(match, Stage.Night);
        var killer = match.Seats.First(static seat => seat is { Index: > 0, InPack: true });
        // The flag is set on the seat directly, before the day begins, so that it is in place when
        // the others and the killer himself take up their talk.
        killer.RoleShown = true;
        RunTo(match, Stage.Day);
        var answers = new List<string>();
        match.StreamOf(match.Seats[0]).Sent += packet => answers.AddRange(packet.Packet is InGameChatMessageData line && line.SeatIdx == killer.Index ? [line.Message] : []);
        _ = Ask(match, killer, "{a} are you a Zazovuda?", patience: 12);
        Assert.Contains(answers, static answer => answer.Contains("Zazovuda", StringComparison.Ordinal));
    }

    /// <summary>
    /// Once a card that works at night lies open, its holder must answer for his night with the
    /// words that fit it: AnswersPower for the Bodyguard and AnswersSeen for the ZazovudaSeer. Seat
    /// 1 holds the card, and seat 0 asks.
    /// </summary>
    [Theory]
    [InlineData(RoleCode.Bodyguard, "AnswersPower")]
    [InlineData(RoleCode.ZazovudaSeer, "AnswersSeen")]
    public void Whose_card_works_at_night_has_not_slept_once_all_know_it(RoleCode card, string section)
    {
        var match = Begin([RoleCode.Villager, card, .. Enumerable.Repeat(RoleCode.Villager, 5), RoleCode.Zazovuda], seed: 8, matches: 5);
        RunTo(match, Stage.EndNight);
        // The card is opened at the end of the night, after its work was done and before the talk
        // of the day begins.
        match.Seats[1].RoleShown = true;
        RunTo(match, Stage.Day);
        var answers = new List<string>();
        match.StreamOf(match.Seats[0]).Sent += packet => answers.AddRange(packet.Packet is InGameChatMessageData { SeatIdx: 1 } line ? [line.Message] : []);
        _ = Ask(match, match.Seats[1], "{a} what did you do last night?", patience: 9);
        // The accepted lines are those that anybody may say in this section and those of the
        // regular on seat 1. Whole messages are compared, so one exact match among his lines is
        // enough.
        Assert.Contains(answers, English.ForAnybody(section, false).Concat(English.For(section, match.Players[1].Regular!)).Contains);
    }

    /// <summary>
    /// The person on seat 0 and the computer on seat 7 are the whole pack. When the person accuses
    /// a villager, his fellow must not take that villager's side. The accused is seat 3, who is
    /// called number 4 in the line.
    /// </summary>
    [Fact]
    public void A_killer_speaks_up_for_nobody_whom_his_human_fellow_accuses()
    {
        var (asked, objections) = (0, 0);
        for (var seed = 1; seed <= 80; seed++)
        {
            var match = Begin([RoleCode.Zazovuda, .. Enumerable.Repeat(RoleCode.Villager, 6), RoleCode.Zazovuda], seed, matches: 20);
            RunTo(match, Stage.Day);
            if (!match.Seats[3].Alive)
                continue;
            asked++;
            // Only a doubt of seat 7 that concerns seat 3 counts as an objection. Up to two in
            // more than 60 matches are accepted, since chance has a hand in what he says.
            match.StreamOf(match.Seats[0]).Sent += packet => objections += packet.Packet is InGameChatMessageData { SeatIdx: 7, Meaning: { Topic: Topic.Doubts, Seat: 3 } } ? 1 : 0;
            Assert.Null(match.Say(match.Seats[0], "4 is a wolf"));
            for (var end = match.Agenda.Now + TimeSpan.FromSeconds(10); match.Agenda.Now < end;)
                Step(match);
        }

        Assert.True(asked > 60 && objections < 3, $"{objections} of {asked}");
    }

    /// <summary>
    /// A Seer who speaks to the very player whom he has looked at must address him and not speak of
    /// him by name. Four such answers are enough, and the search ends after 150 seeds; at least one
    /// must have turned up.
    /// </summary>
    [Fact]
    public void A_Seer_says_you_to_whom_he_has_looked_at()
    {
        var answers = new List<string>();
        for (var seed = 1; seed <= 150 && answers.Count < 4; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 5);
            var seer = match.Seats.First(static seat => seat.Role == RoleCode.Seer);
            var (isAsked, isAnswered) = (false, false);
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                // Until the question is put, everything is ignored. Afterwards the first line of
                // the Seer decides: it is kept only if it is a harmless finding about seat 0, and
                // later lines no longer count.
                if (!isAsked || packet.Packet is not InGameChatMessageData line || line.SeatIdx != seer.Index)
                    return;
                if (!isAnswered && line.Meaning is { Topic: Topic.Found, Seat: 0, IsAlarming: false })
                    answers.Add(line.Message);
                isAnswered = true;
            };
            while (seer.Index > 0 && match.Referee.Verdict is null && seer.Alive && match.Seats[0].Alive)
            {
                Step(match);
                if (match.Referee.Stage != Stage.Day || isAsked || match.Referee.Night < 2)
                    continue;
                // The flag is set before Ask, because Ask runs the agenda and the handler must
                // already take the answer into account while it does. It also keeps the question
                // from being put twice in one match.
                isAsked = true;
                _ = Ask(match, seer, "{a} whom did you look at last night?");
            }
        }

        Assert.NotEmpty(answers);
        Assert.All(answers, static answer => Assert.Contains("you", answer, StringComparison.OrdinalIgnoreCase));
    }

    /// <summary>"Is Rosa a wolf?" asks a Seer for what he has seen, and a no that is only felt has cost matches.</summary>
    [Fact]
    public void A_known_Seer_clears_nobody_by_a_feeling()
    {
        // Collects what a Seer says about somebody at whom he hasn't looked, after he has made
        // himself known. None of these answers may be a word of trust. More than ten are needed,
        // as the absence of trust would otherwise show nothing.
        var answers = new List<Remark>();
        for (var seed = 1; seed <= 150; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 20);
            var seer = match.Seats.First(static seat => seat.Role == RoleCode.Seer);
            var (isKnown, isAsked) = (false, false);
            // The Seer counts as known once he has claimed the card or told a finding, whichever
            // comes first. Other players who claim it don't matter, since the line must come from
            // his own seat.
            match.StreamOf(match.Seats[0]).Sent += packet => isKnown |= packet.Packet is InGameChatMessageData { Meaning: { Topic: Topic.Claims, Role: RoleCode.Seer } or { Topic: Topic.Found } } line && line.SeatIdx == seer.Index;
            while (seer.Index > 0 && match.Referee.Verdict is null && seer.Alive && !isAsked)
            {
                Step(match);
                // The looks are read anew from the story after each step, so that a look of the
                // last night is included. The question needs a living player who is not among
                // them; if there is none, the match goes on.
                var looks = match.Referee.Story.Chapters.SelectMany(static chapter => chapter.LsStageEvent).Where(static line => line.LocalizeKey == "HISTORY_LOOK").Select(static line => line.DictLocalizeKeyValue["targetSeatIndex"]).ToList();
                if (!isKnown || match.Referee.Stage != Stage.Day || match.Seats.FirstOrDefault(seat => seat is { Alive: true, Index: > 0 } && seat != seer && !looks.Contains(seat.Index)) is not { } other)
                    continue;
                isAsked = true;
                if (Ask(match, seer, "{a} is {x} a wolf?", other.Index) is { } answer)
                    answers.Add(answer);
            }
        }

        Assert.True(answers.Count > 10, $"{answers.Count} answers");
        Assert.DoesNotContain(answers, static answer => answer.Topic == Topic.Trusts);
    }

    /// <summary>
    /// IsOverruled tells whether a feeling about a seat has to give way. With a lone Seer who has
    /// found seat 4, it does for seat 3 and for the Seer himself, but not for the one he found. A
    /// second Seer ends that.
    /// </summary>
    [Fact]
    public void A_feeling_yields_to_a_seer_whom_nobody_contests()
    {
        var mind = Listener();
        mind.Hear(1, new Remark(Topic.Found, 4, RoleCode.Zazovuda), []);
        Assert.True(mind.IsOverruled(3));
        Assert.False(mind.IsOverruled(4));
        Assert.True(mind.IsOverruled(1));

        // whoever was found out can say what he likes
        mind.Hear(4, new Remark(Topic.Claims, Role: RoleCode.Witch), []);
        // The belief is asked for while seat 4 still counts as found out, and has no effect. As
        // soon as seat 2 contests the Seer, it takes hold without being asked for again.
        mind.Believe(4);
        Assert.False(mind.IsBelieved(4));
        mind.Hear(2, new Remark(Topic.Claims, Role: RoleCode.Seer), []);
        Assert.False(mind.IsOverruled(3));
        Assert.True(mind.IsBelieved(4));
    }

    /// <summary>
    /// The deck has one Seer and one killer, so of two who claim the Seer one should be the killer,
    /// and everybody else is cleared. If the Cursed may have turned, there can be another killer,
    /// and seat 3 must keep more than 5 points.
    /// </summary>
    [Fact]
    public void Of_two_seers_one_is_the_killer_while_no_Cursed_can_have_turned()
    {
        foreach (var turned in new[] { false, true })
        {
            var mind = Listener();
            mind.Deck = [RoleCode.Seer, RoleCode.Zazovuda, RoleCode.Cursed, .. Enumerable.Repeat(RoleCode.Villager, 5)];
            mind.MayHaveTurned = turned;
            mind.Hear(1, new Remark(Topic.Claims, Role: RoleCode.Seer), []);
            mind.Hear(2, new Remark(Topic.Claims, Role: RoleCode.Seer), []);
            Assert.Equal(!turned, mind.Suspicion(3) <= 5);
        }
    }

    /// <summary>
    /// Shows the order in which ByDoubt sorts. A hunch on seat 3 comes before a suspicion of 30 on
    /// seat 4, but a known killer comes before both. When seat 3 proves to be the Witch the hunch
    /// is gone, and the two others remain.
    /// </summary>
    [Fact]
    public void Only_proof_beats_a_hunch()
    {
        var mind = Listener();
        mind.Hunch = 3;
        mind.Suspect(4, 30);
        Assert.Equal(3, mind.ByDoubt()[0]);
        mind.Learn(5, RoleCode.Zazovuda);
        Assert.Equal(5, mind.ByDoubt()[0]);
        mind.Learn(3, RoleCode.Witch);
        Assert.Equal([5, 4], mind.ByDoubt().Take(2));
    }

    /// <summary>
    /// A killer can be found by exclusion: who is left when all others are known must be one. The
    /// test reaches that point by cards the mind has learned, by a Seer's finding that is confirmed
    /// after his death, and by two claims to one card.
    /// </summary>
    [Fact]
    public void Who_alone_is_left_over_is_the_killer()
    {
        var mind = Listener();
        mind.Learn(0, RoleCode.Villager);
        foreach (var seat in new[] { 1, 2, 3, 4 })
            Die(mind, seat, RoleCode.Villager);
        mind.Learn(5, RoleCode.Witch);
        Assert.InRange(mind.Suspicion(7), 1, Mind.Proof);
        // Seats 0 to 5 are known by now, so 6 and 7 are still open, and neither is proven. With
        // the card of seat 6 the last gap closes, and seat 7 alone is left over.
        mind.Learn(6, RoleCode.Seer);
        Assert.True(mind.Suspicion(7) >= Mind.Proof);

        // a killer knows better
        mind.Learn(0, RoleCode.Zazovuda);
        Assert.InRange(mind.Suspicion(7), 1, Mind.Proof);

        // it's enough that a Seer whose card is shown has cleared the other one
        mind = Listener();
        mind.Learn(0, RoleCode.Villager);
        foreach (var seat in new[] { 1, 2, 3, 4 })
            Die(mind, seat, RoleCode.Villager);
        mind.Hear(5, new Remark(Topic.Found, 6, RoleCode.Witch), []);
        Assert.InRange(mind.Suspicion(7), 1, Mind.Proof);
        // The finding about seat 6 came from a player whom nobody could be sure of. His open card
        // turns it into knowledge, and only then does it exclude seat 6 and leave seat 7.
        Die(mind, 5, RoleCode.Seer);
        Assert.True(mind.Suspicion(7) >= Mind.Proof && mind.HasWeightyReason(7));

        // and whoever claims the same card as somebody whom that Seer has cleared
        mind = Listener();
        foreach (var seat in new[] { 3, 4 })
            mind.Hear(seat, new Remark(Topic.Claims, Role: RoleCode.Witch), []);
        // Seats 3 and 4 both claim the only Witch. The Seer has seen that card in seat 4, so once
        // he is confirmed the other one must be lying, and the weighty reason applies to seat 3
        // alone.
        mind.Hear(5, new Remark(Topic.Found, 4, RoleCode.Witch), []);
        Assert.InRange(mind.Suspicion(3), 1, Mind.Proof);
        Die(mind, 5, RoleCode.Seer);
        Assert.True(mind.Suspicion(3) >= Mind.Proof && mind.HasWeightyReason(3) && !mind.HasWeightyReason(4));
    }

    /// <summary>
    /// A person with no match behind him must survive the first night, and the village may not vote
    /// for him in the first voting. Two exceptions are allowed: after somebody has told a finding
    /// against him, and for the Seer himself.
    /// </summary>
    [Fact]
    public void The_village_is_kind_to_a_newcomer()
    {
        var votes = 0;
        foreach (var seed in Enumerable.Range(0, 60))
        {
            var deck = Decks.Deal(DeckKind.Easy, 10, new Random(seed));
            var match = Begin(deck, seed, matches: 0);
            var accused = false;
            match.StreamOf(match.Seats[0]).Sent += packet => accused |= packet.Packet is InGameChatMessageData { Meaning: { Topic: Topic.Found, Seat: 0 } };
            RunTo(match, Stage.Day);
            Assert.True(match.Seats[0].Alive);
            RunTo(match, Stage.Voting);
            while (match.Referee is { Stage: Stage.Voting, Verdict: null })
            {
                // Votes for seats above 0 are counted, so neither the person nor an open vote of
                // -1 is included. The count is taken at each step, which means that a standing
                // vote is counted repeatedly; it only has to show that votes were cast at all.
                votes += match.Seats.Count(seat => seat.Vote > 0);

                // a Seer may know better, and keep it to himself
                Assert.True(accused || match.Seats.All(seat => seat.Vote != 0 || seat.Role == RoleCode.Seer), $"match {seed}");
                Step(match);
            }
        }

        Assert.True(votes > 0);
    }

    /// <summary>Not even the village of a newcomer wastes a night on what is known.</summary>
    [Fact]
    public void A_Seer_looks_at_nobody_twice()
    {
        // Each look becomes a triple of seed, source and target, and no triple may appear twice.
        // The same Seer looking at the same player again would repeat one. Looks of seat 0 are
        // left out, because the person chooses for himself.
        var looks = Enumerable.Range(0, 100).SelectMany(static seed =>
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 2);
            while (match.Referee.Verdict is null)
                Step(match);
            return match.Referee.Story.Chapters.SelectMany(static chapter => chapter.LsStageEvent).Where(static line => line.LocalizeKey == "HISTORY_LOOK" && line.DictLocalizeKeyValue["sourceSeatIndex"] is not 0)
                .Select(line => (seed, line.DictLocalizeKeyValue["sourceSeatIndex"], line.DictLocalizeKeyValue["targetSeatIndex"]));
        }).ToArray();
        // A hundred matches must give more than a hundred looks, so on average more than one in
        // each. Otherwise there would be hardly a chance for a repetition.
        Assert.True(looks.Length > 100);
        Assert.Distinct(looks);
    }

    /// <summary>
    /// Plays whole matches with a GraveDigger and asks of each grave that was opened whether its
    /// card was buried unseen. RoleBuried is read at the end of the match, and a single grave
    /// without a secret makes the test fail.
    /// </summary>
    [Fact]
    public void A_Grave_Digger_opens_only_graves_that_hold_a_secret()
    {
        var opened = new List<bool>();
        for (var seed = 1; seed <= 40; seed++)
        {
            var match = Begin([RoleCode.Seer, RoleCode.GraveDigger, .. Enumerable.Repeat(RoleCode.Villager, 5), RoleCode.Zazovuda, RoleCode.Zazovuda], seed, matches: 9);
            while (match.Referee.Verdict is null)
                Step(match);
            opened.AddRange(match.Seats.SelectMany(static seat => seat.Dug).Select(grave => match.Seats[grave].RoleBuried));
        }

        Assert.True(opened.Count > 20, $"{opened.Count} graves");
        Assert.DoesNotContain(false, opened);
    }

    /// <summary>
    /// Each attempt of the Vampire is noted as seed and target, and none may appear twice. The deck
    /// has one Vampire, so the source needn't be part of the text. Three killers and a Fool among
    /// the eight give him targets of different kinds.
    /// </summary>
    [Fact]
    public void A_Vampire_tries_nobody_twice_in_vain()
    {
        var bites = new List<string>();
        for (var seed = 1; seed <= 40; seed++)
        {
            var match = Begin([RoleCode.Seer, RoleCode.Vampire, .. Enumerable.Repeat(RoleCode.Villager, 2), RoleCode.Fool, .. Enumerable.Repeat(RoleCode.Zazovuda, 3)], seed, matches: 9);
            while (match.Referee.Verdict is null)
                Step(match);
            // Entries of the story differ in their keys, so the ability is looked up with a
            // default instead of the indexer, which would throw for entries without one.
            bites.AddRange(match.Referee.Story.Chapters.SelectMany(static chapter => chapter.LsStageEvent).Where(static line => line.DictLocalizeKeyValue.GetValueOrDefault("sourceAbilityCode") is AbilityCode.VampireConvert)
                .Select(line => $"{seed}: {line.DictLocalizeKeyValue["targetSeatIndex"]}"));
        }

        Assert.True(bites.Count > 20, $"{bites.Count} bites");
        Assert.Distinct(bites);
    }

    /// <summary>"I put Jasper to sleep" tells the pack that he has had enough for this night.</summary>
    [Fact]
    public void Nobody_bites_whom_another_one_of_the_pack_has_put_to_sleep()
    {
        // The person on seat 0 holds the sleeping card, and seat 1 is his computer fellow. The
        // second night is used. After the person has put somebody to sleep and said so, the
        // fellow's vote must not fall on that player at any step until the night is over.
        var bites = 0;
        for (var seed = 1; seed <= 20; seed++)
        {
            var match = Begin([RoleCode.ZazovudaAnesthetic, RoleCode.Zazovuda, .. Enumerable.Repeat(RoleCode.Villager, 6)], seed, matches: 20);
            RunTo(match, Stage.Day);
            RunTo(match, Stage.Night);
            var other = match.Seats[1];
            for (var until = match.Agenda.Now + TimeSpan.FromSeconds(12); match.Agenda.Now < until;)
                Step(match);
            // The sleeper must not be the one for whom the fellow votes already after twelve
            // seconds. Otherwise the first check could find a vote that was given before anybody
            // had said a word.
            if (!match.Seats[0].Alive || match.Seats.FirstOrDefault(seat => seat is { Alive: true, Index: > 1 } && seat.Index != other.PackVote) is not { } asleep)
                continue;
            match.Cast(match.Seats[0], new Cast(AbilityCode.ZazovudaAnestheticInject, asleep.Index));
            match.Say(match.Seats[0], $"I put {match.Players[asleep.Index].Card.DisplayName} to sleep. Whom do you bite?");
            while (match.Referee is { Stage: Stage.Night, Verdict: null })
            {
                Step(match);
                Assert.NotEqual(asleep.Index, other.PackVote);
            }

            // A fellow who votes for nobody would satisfy the check without having understood
            // anything, so the nights in which he did choose a prey are counted as well, and more
            // than ten are needed.
            bites += other.PackVote >= 0 ? 1 : 0;
        }

        Assert.True(bites > 10, $"{bites} bites");
    }

    /// <summary>
    /// The person claims the Bodyguard's card on the first day, and the true Bodyguard must not
    /// protect him in the following night. The whim is set to 1 instead of the usual 0.35 that
    /// Begin has as its default.
    /// </summary>
    [Fact]
    public void A_Bodyguard_stands_before_nobody_who_has_claimed_his_card()
    {
        var guarded = new List<object>();
        for (var seed = 1; seed <= 100; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 9, whim: 1);
            RunTo(match, Stage.Day);
            match.Say(match.Seats[0], "I'm the Bodyguard!");
            // The number of chapters is noted after the claim, so that Skip leaves out the first
            // night. The Bodyguard couldn't have known of any claim then, and a guard over seat 0
            // would have been no mistake.
            var chapters = match.Referee.Story.Chapters.Count;
            RunTo(match, Stage.Night);
            RunTo(match, Stage.Day);
            guarded.AddRange(match.Referee.Story.Chapters.Skip(chapters).SelectMany(static chapter => chapter.LsStageEvent)
                .Where(static line => line.LocalizeKey == "HISTORY_GUARD" && line.DictLocalizeKeyValue["sourceAbilityCode"] is AbilityCode.BodyguardProtect && line.DictLocalizeKeyValue["sourceSeatIndex"] is not 0)
                .Select(static line => line.DictLocalizeKeyValue["targetSeatIndex"]));
        }

        Assert.True(guarded.Count > 20, $"{guarded.Count} nights");
        Assert.DoesNotContain(0, guarded);
    }

    /// <summary>
    /// The counterpart to the kindness towards a newcomer: it must not lead to votings in which
    /// nobody votes. All votings of sixty matches are counted, and those without a single vote must
    /// be fewer than one in a hundred.
    /// </summary>
    [Fact]
    public void Kindness_to_a_newcomer_stops_no_vote()
    {
        var (votes, silent) = (0, 0);
        foreach (var seed in Enumerable.Range(0, 60))
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 0);
            while (match.Referee.Verdict is null)
            {
                RunTo(match, Stage.Voting);
                if (match.Referee.Verdict is not null)
                    break;
                var cast = false;
                while (match.Referee is { Stage: Stage.Voting, Verdict: null })
                {
                    // One vote seen at any step marks the voting as used, even if it is withdrawn
                    // later. The variable starts anew for each voting.
                    cast |= match.Seats.Any(seat => seat.Vote >= 0);
                    Step(match);
                }

                votes++;
                silent += cast ? 0 : 1;
            }
        }

        Assert.True(silent * 100 < votes, $"{silent} of {votes}");
    }

    /// <summary>
    /// Puts a Voter of its own on the seat of the person, for whom the match has no regular. He
    /// knows two killers, and his own vote is on the first, while two others vote for the second.
    /// He should move to where more votes are.
    /// </summary>
    [Fact]
    public void Of_two_known_killers_the_village_agrees_on_one()
    {
        var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(4)), seed: 11, matches: 5);
        RunTo(match, Stage.Voting);
        int[] others = [.. match.Seats.Where(static seat => seat.Alive && seat.Index > 0).Select(static seat => seat.Index)];
        var my = new Situation(match, match.Seats[0], Regulars.Invite(1, new Random(1))[0], new Random(1)) { Stage = Stage.Voting, Role = RoleCode.Villager, Gang = GangCode.Villager, StageSeconds = 10 };
        foreach (var killer in others.Take(2))
            my.Mind.Learn(killer, RoleCode.Zazovuda);
        (my.Mind.Votes[0], my.Mind.Votes[others[2]], my.Mind.Votes[others[3]]) = (others[0], others[1], others[1]);
        // The Voter only gets started here; what he decides is carried out as the agenda runs. The
        // outcome is therefore read after nine seconds from the seat in the match, not from the
        // mind that was filled by hand.
        new Voter(my).BeginVoting();
        for (var until = match.Agenda.Now + TimeSpan.FromSeconds(9); match.Agenda.Now < until;)
            Step(match);
        Assert.Equal(others[1], match.Seats[0].Vote);
    }

    /// <summary>
    /// The person's seat has one vote more against it than the first of the others has. If the
    /// holder of the seat votes for that one, it is a tie. A Villager and a killer must do so,
    /// while the Fool must not.
    /// </summary>
    [Theory]
    [InlineData(RoleCode.Villager, true)]
    [InlineData(RoleCode.Zazovuda, true)]
    [InlineData(RoleCode.Fool, false)]
    public void Who_lacks_only_his_own_vote_for_a_tie_saves_himself(object card, bool isSaved)
    {
        var match = Begin(Decks.Deal(DeckKind.Easy, 9, new Random(4)), seed: 12, matches: 5);
        RunTo(match, Stage.Voting);
        int[] others = [.. match.Seats.Where(static seat => seat.Alive && seat.Index > 0).Select(static seat => seat.Index)];
        // With seven others, half is 4: four vote for seat 0 and three for others[0], so the own
        // vote makes it 4 to 4. The assertion below makes sure that the number of others is odd,
        // as the sums work out only then.
        var half = (others.Length + 1) / 2;
        Assert.Equal(half * 2, others.Length + 1);
        var my = new Situation(match, match.Seats[0], Regulars.Invite(1, new Random(1))[0], new Random(1)) { Stage = Stage.Voting, Role = (RoleCode)card, Gang = RoleRule.Of((RoleCode)card).Gang, StageSeconds = 10 };
        foreach (var seat in match.Seats)
            my.Mind.Alive[seat.Index] = seat.Alive;
        foreach (var other in others)
            my.Mind.Votes[other] = Array.IndexOf(others, other) < half ? 0 : others[0];
        new Voter(my).BeginVoting();
        // The mind holds its own copy of the votes, so the vote on the seat is written back to it
        // after each step. Without that, the Voter would go on reckoning with his old vote.
        for (var until = match.Agenda.Now + TimeSpan.FromSeconds(9); match.Agenda.Now < until; my.Mind.Votes[0] = match.Seats[0].Vote)
            Step(match);
        Assert.Equal(isSaved, match.Seats[0].Vote == others[0]);
    }

    /// <summary>What somebody has seen with his own eyes weighs more than what another one says of himself, however many vote for that one.</summary>
    [Fact]
    public void A_Seer_stays_with_the_killer_whom_he_has_seen_whoever_confesses()
    {
        // The Seer has seen a real killer, and then the person, a Villager, calls himself one. The
        // Seer must not follow the crowd to him. The killers sit on seats 7 and 8, and a vote for
        // either is accepted.
        var votes = new List<int>();
        for (var seed = 1; seed <= 200; seed++)
        {
            var match = Begin([RoleCode.Villager, RoleCode.Seer, RoleCode.Witch, .. Enumerable.Repeat(RoleCode.Villager, 4), RoleCode.Zazovuda, RoleCode.Zazovuda], seed, matches: 20);
            RunTo(match, Stage.Day);
            // The first look in the story belongs to the first night. The values of an entry are
            // objects, so the seat has to be cast before it can serve as an index.
            var seen = (int)match.Referee.Story.Chapters.SelectMany(static chapter => chapter.LsStageEvent).First(static line => line.LocalizeKey == "HISTORY_LOOK").DictLocalizeKeyValue["targetSeatIndex"];
            RunTo(match, Stage.Voting);
            if (!match.Seats[0].Alive || !match.Seats[1].Alive || !match.Seats[seen].InPack)
                continue;
            match.Say(match.Seats[0], "I'm a Zazovuda");
            var vote = -1;
            // The vote is read before each step, so the variable keeps the last one seen while the
            // voting was still going on. After the final step the stage has changed, and the seat
            // might no longer show it.
            for (; match.Referee is { Stage: Stage.Voting, Verdict: null }; Step(match))
                vote = match.Seats[1].Vote;
            votes.Add(vote);
        }

        // another one of the pack may have taken his card for his own
        Assert.True(votes.Count > 15, $"{votes.Count} votes");
        Assert.All(votes, static vote => Assert.InRange(vote, 7, 8));
    }

    /// <summary>
    /// Knowledge of one's own must beat the crowd. The Seer knows others[0] as a killer directly;
    /// the Detective concludes it, because others[0] is not on the side of others[4], who is a
    /// Villager. Three votes and a suspicion of 98 pull towards others[1].
    /// </summary>
    [Theory]
    [InlineData(RoleCode.Seer)]
    [InlineData(RoleCode.Detective)]
    public void Who_has_seen_through_a_killer_follows_nobody_to_another_one(object card)
    {
        var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(4)), seed: 11, matches: 5);
        RunTo(match, Stage.Voting);
        int[] others = [.. match.Seats.Where(static seat => seat.Alive && seat.Index > 0).Select(static seat => seat.Index)];
        var my = new Situation(match, match.Seats[0], Regulars.Invite(1, new Random(1))[0], new Random(1)) { Stage = Stage.Voting, Role = (RoleCode)card, Gang = GangCode.Villager, StageSeconds = 10 };
        // The Detective doesn't get this fact. For him the next two lines, the Villager's card and
        // the comparison, have to lead to the same result.
        if (my.Role == RoleCode.Seer)
            my.Mind.Learn(others[0], RoleCode.Zazovuda);
        my.Mind.Learn(others[4], RoleCode.Villager);
        my.Mind.Compare(others[0], others[4], same: false);
        my.Mind.Set(others[1], 98);
        (my.Mind.Votes[others[2]], my.Mind.Votes[others[3]], my.Mind.Votes[others[4]]) = (others[1], others[1], others[1]);
        new Voter(my).BeginVoting();
        for (var until = match.Agenda.Now + TimeSpan.FromSeconds(20); match.Agenda.Now < until && match.Referee.Stage == Stage.Voting;)
        {
            Step(match);
            // The own vote is copied into the mind after each step, and it is this copy that the
            // last assertion reads.
            my.Mind.Votes[0] = match.Seats[0].Vote;
        }

        Assert.Equal(others[0], my.Mind.Votes[0]);
    }

    /// <summary>
    /// The first column names the way in which seat others[1] is known to be harmless; with
    /// "nothing" he isn't. The one who knows must refuse to speak against him and must never vote
    /// for him, although all others do. Without the knowledge, he must do both.
    /// </summary>
    [Theory]
    [InlineData("nothing", false)]
    [InlineData("his card", true)]
    [InlineData("that he is like a villager", true)]
    [InlineData("that the pack has bitten him in vain", true)]
    [InlineData("that one of two others is the last killer", true)]
    public void Whoever_knows_somebody_to_be_harmless_is_against_him_neither_in_words_nor_in_the_vote(string known, bool isSpared)
    {
        var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(4)), seed: 11, matches: 5);
        RunTo(match, Stage.Voting);
        int[] others = [.. match.Seats.Where(static seat => seat.Alive && seat.Index > 0).Select(static seat => seat.Index)];
        var my = new Situation(match, match.Seats[0], Regulars.Invite(1, new Random(1))[0], new Random(1)) { Stage = Stage.Voting, Role = RoleCode.Detective, Gang = GangCode.Villager, StageSeconds = 10 };
        // Mind and situation get the same deck with a single killer. This matters for the case
        // with two others: if they are on different sides, one of them is the last killer, and
        // others[1] can't be it.
        my.Mind.Deck = my.Deck = [RoleCode.Zazovuda, RoleCode.Detective, .. Enumerable.Repeat(RoleCode.Villager, 6)];
        // Each branch plants one kind of knowledge. The last one serves the comparison with seat 0
        // itself, while the case "nothing" has isSpared false and passes through without learning
        // anything.
        if (known == "his card")
            my.Mind.Learn(others[1], RoleCode.Villager);
        else if (known == "that the pack has bitten him in vain")
            my.Mind.HearRescue(0, others[1]);
        else if (known == "that one of two others is the last killer")
            my.Mind.Compare(others[2], others[3], same: false);
        else if (isSpared)
            my.Mind.Compare(0, others[1], same: true);
        my.Mind.Learn(0, my.Role);

        // he claims the Detective's card, and all run after him
        my.Mind.Hear(others[1], new Remark(Topic.Claims, Role: my.Role), []);
        foreach (var other in others.Skip(2))
            my.Mind.Votes[other] = others[1];
        var voter = new Voter(my);
        // Speak tells whether the line was said. It must be false for whoever is spared and true
        // otherwise, so the two values have to differ.
        Assert.NotEqual(isSpared, new Tongue(my, voter, new Turns(my)).Speak(Occasion.Suspects, new Remark(Topic.Suspects, others[1])));
        voter.BeginVoting();
        // The Voter is pushed towards others[1] outright. What he knows must hold him back even
        // then, not only when he chooses by himself.
        voter.TurnOn(others[1]);
        var votes = new HashSet<int>();
        for (var until = match.Agenda.Now + TimeSpan.FromSeconds(20); match.Agenda.Now < until && match.Referee.Stage == Stage.Voting;)
        {
            Step(match);
            // The vote goes into the mind and into the set in one statement. The set keeps each
            // target that was ever chosen, so a vote that was given and then withdrawn is noticed
            // too.
            votes.Add(my.Mind.Votes[0] = match.Seats[0].Vote);
        }

        Assert.NotEqual(isSpared, votes.Contains(others[1]));
    }

    /// <summary>
    /// The person calls seat 1 a wolf and then asks him for his trust. None of the lines that
    /// express trust may be said in the whole match, by anybody. They are gathered from forty
    /// regulars, because each may have words of his own.
    /// </summary>
    [Fact]
    public void Nobody_trusts_whoever_has_called_him_a_killer_for_no_reason()
    {
        var kindWords = Regulars.Invite(40, new Random(1)).SelectMany(static regular => English.For(Occasion.TrustsAsker, regular)).ToHashSet();
        var (asked, trusted) = (0, 0);
        for (var seed = 1; seed <= 40; seed++)
        {
            var match = Begin([RoleCode.Villager, RoleCode.Villager, RoleCode.Seer, .. Enumerable.Repeat(RoleCode.Villager, 3), RoleCode.Zazovuda, RoleCode.Zazovuda], seed, matches: 20);
            RunTo(match, Stage.Day);
            if (match.Seats.Take(2).Any(static seat => !seat.Alive))
                continue;
            Ask(match, match.Seats[1], "{a} you are a wolf");
            Ask(match, match.Seats[1], "{a} do you trust me?", patience: 12);
            (asked, trusted) = (asked + 1, trusted + (match.Conversation.Said.Any(kindWords.Contains) ? 1 : 0));
        }

        Assert.True(asked > 20 && trusted == 0, $"{trusted} of {asked}");
    }

    /// <summary>
    /// A reason may exist and still not be told. Seat 3 voted for a Villager, which is a weak
    /// ground. At a suspicion of 70 the Tongue may offer it, but at 95 the speaker is too certain
    /// for it to explain his mind, and he gets nothing.
    /// </summary>
    [Theory]
    [InlineData(70, true)]
    [InlineData(95, false)]
    public void Who_is_certain_gives_no_doubt_for_a_reason(double suspicion, bool isTold)
    {
        var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(4)), seed: 11, matches: 5);
        RunTo(match, Stage.Day);
        var my = new Situation(match, match.Seats[0], Regulars.Invite(1, new Random(1))[0], new Random(1)) { Stage = Stage.Day, Role = RoleCode.Villager, Gang = GangCode.Villager };
        my.Mind.HearVote(3, 4);
        my.Mind.Remember();
        Die(my.Mind, 4, RoleCode.Villager);
        my.Mind.Set(3, suspicion);
        // Makes sure that the mind has the reason in both cases. A null from the Tongue in the
        // line below is then its own choice and doesn't come from an empty mind.
        Assert.Equal(Occasion.ReasonVoted, my.Mind.Against(3)?.Why);
        Assert.Equal(isTold, new Tongue(my, new Voter(my), new Turns(my)).ReasonAgainst(3) is not null);
    }

    /// <summary>
    /// Checks how the Tongue adapts a remark to the number of claimants. It wants to say that two
    /// claim the same card; with the third one that would be wrong, and the occasion must become
    /// ReasonCrowded.
    /// </summary>
    [Fact]
    public void Of_three_who_claim_one_card_nobody_says_that_there_are_two()
    {
        var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(4)), seed: 11, matches: 5);
        RunTo(match, Stage.Day);
        var my = new Situation(match, match.Seats[0], Regulars.Invite(1, new Random(1))[0], new Random(1)) { Stage = Stage.Day, Role = RoleCode.Villager, Gang = GangCode.Villager };
        int[] claimants = [.. my.Mind.Others.Take(3)];
        // The selection runs step by step: each round adds one more claim and then asks at once.
        // The three results thus belong to one, two and three claimants, and the remark itself
        // stays the same.
        Assert.Equal([Occasion.ReasonContested, Occasion.ReasonContested, Occasion.ReasonCrowded], claimants.Select(claimant =>
        {
            my.Mind.Hear(claimant, new Remark(Topic.Claims, Role: RoleCode.Seer), []);
            return new Tongue(my, new Voter(my), new Turns(my)).Fit(Occasion.ReasonContested, new Remark(Topic.Suspects, claimants[0], RoleCode.Seer) { Other = claimants[1] }).Occasion;
        }));
    }

    /// <summary>
    /// Seats a newcomer a hundred times. He must not get the card that he had last, and among the
    /// others there must be nobody from another match, nobody in the same clothes and nobody who
    /// shares his name.
    /// </summary>
    [Theory]
    [InlineData(RoleCode.Villager)]
    [InlineData(RoleCode.Zazovuda)]
    public void A_newcomer_gets_a_new_card_and_meets_nobody_in_his_clothes_with_his_name_or_from_another_match(object last)
    {
        string[] busy = [.. Regulars.Invite(15, new Random(2)).Select(static regular => regular.Card.PlayerId)];
        var twin = Regulars.Invite(40, new Random(1)).First(regular => regular.Key == "ada").Card;
        // He wears exactly what the regular with the key "ada" wears, and his name contains that
        // of another regular in small letters. The last check looks for "Jonas" with a capital and
        // so doesn't stumble over the newcomer himself.
        var newcomer = twin with { PlayerId = "P", DisplayName = "Old jonas", Matches = 1, LastRole = (int)last };
        foreach (var seed in Enumerable.Range(0, 100))
        {
            // The ids of fifteen regulars are passed as a test for who is busy. Seating must leave
            // them out, although they come from the same stock from which it fills the table.
            var (players, cards) = Seating.Arrange(new Table("TextMatch", 8, [[newcomer]]), Options, Regulars, [], new Random(seed), busy.Contains);
            Assert.DoesNotContain(players, player => busy.Contains(player.Card.PlayerId));
            Assert.NotEqual((RoleCode)last, cards[Array.FindIndex(players, player => player.Card == newcomer)]);
            Assert.DoesNotContain(players, player => player.Card != newcomer && Regulars.ClothesOf(player.Card).Intersect(Regulars.ClothesOf(newcomer)).Any());
            Assert.DoesNotContain(players, static player => player.Card.DisplayName.Contains("Jonas", StringComparison.Ordinal));
        }
    }

    /// <summary>
    /// Two friends sit down as one party, and their last cards differ in side or in kind. Giving
    /// somebody another card than last time must not tear them apart: both must end up in the same
    /// gang in each of 200 deals.
    /// </summary>
    [Theory]
    [InlineData(RoleCode.Zazovuda, RoleCode.Seer)]
    [InlineData(RoleCode.Villager, RoleCode.Zazovuda)]
    public void Friends_who_play_as_one_team_do_so_whatever_they_played_last(object one, object other)
    {
        PlayerCard[] friends = [.. Regulars.Invite(2, new Random(1)).Select((regular, at) => regular.Card with { PlayerId = "P" + at, Matches = 7, LastRole = (int)(at == 0 ? one : other) })];
        foreach (var seed in Enumerable.Range(0, 200))
        {
            var (players, cards) = Seating.Arrange(new Table("TextMatch", 8, [friends]), Options, Regulars, [], new Random(seed));
            Assert.Single(friends.Select(friend => RoleRule.Of(cards[Array.FindIndex(players, player => player.Card == friend)]).Gang).Distinct());
        }
    }

    /// <summary>
    /// The guest is himself one of the regulars, taken along from a room, and not a person with a
    /// borrowed look. Twelve seats need many others, and none of those may share a piece of
    /// clothing with him.
    /// </summary>
    [Fact]
    public void Who_comes_along_from_a_room_meets_no_twin_among_the_others()
    {
        var guest = Regulars.Cards.First(static card => card.DisplayName == "Alder");
        foreach (var seed in Enumerable.Range(0, 30))
        {
            var (players, _) = Seating.Arrange(new Table("TextMatch", 12, [[guest]]), Options, Regulars, [], new Random(seed));
            Assert.DoesNotContain(players, player => player.Card != guest && Regulars.ClothesOf(player.Card).Intersect(Regulars.ClothesOf(guest)).Any());
        }
    }

    /// <summary>
    /// A line that names nobody is given to some living player. The one whom the speaker has just
    /// accused must not be chosen, since thanks or a plea for protection would make no sense
    /// towards him.
    /// </summary>
    [Theory]
    [InlineData("thank you!")]
    [InlineData("Bodyguard, please protect me tonight")]
    [InlineData("Vệ sĩ ơi, đêm nay bảo vệ mình nha")]
    [InlineData("ขอบคุณนะ")]
    public void Whoever_has_just_been_called_a_killer_is_neither_thanked_nor_asked_for_help(string line)
    {
        var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(4)), seed: 11, matches: 2);
        RunTo(match, Stage.Day);
        int[] computers = [.. match.Seats.Where(static seat => seat is { Index: > 0, Alive: true }).Select(static seat => seat.Index)];
        Assert.Null(match.Say(match.Seats[0], $"{match.Seats[computers[1]].Index + 1} is a wolf"));
        // The choice may fall differently each time, so the same line is interpreted sixty times
        // and all addressees are collected. Understand is called directly, which means that
        // nothing is said in the match and its state stays the same between the calls.
        int[] asked = [.. Enumerable.Range(0, 60).Select(_ => match.Conversation.Understand(line, 0, Ear, computers).To).Distinct()];
        // Ensures that at least one addressee is a computer player. Without it, a line that
        // reaches nobody would satisfy the last check.
        Assert.NotEmpty(asked.Intersect(computers));
        Assert.DoesNotContain(computers[1], asked);
    }

    /// <summary>
    /// After a question to a certain player, the next one without a name must go to him as well. It
    /// is tried with each living computer player in turn within one match, so the latest talk has
    /// to win over the earlier ones.
    /// </summary>
    [Fact]
    public void Who_talks_with_somebody_need_not_call_him_again()
    {
        var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(4)), seed: 11, matches: 2);
        RunTo(match, Stage.Day);
        foreach (var other in match.Seats.Where(static seat => seat is { Index: > 0, Alive: true }))
        {
            Assert.Null(match.Say(match.Seats[0], $"{other.Index + 1}, what's your role?"));
            Assert.Equal(other.Index, match.Conversation.Understand("are you a wolf?", 0, Ear, [.. match.Seats.Skip(1).Select(static seat => seat.Index)]).To);
        }
    }

    /// <summary>
    /// An accusation five seconds before the end must still be answered in time. The lines of the
    /// accused up to the planned end are counted over eight matches, and 7 to 16 are expected:
    /// nearly each match gives one, and on average no more than two.
    /// </summary>
    [Fact]
    public void Whoever_is_accused_at_the_last_moment_answers_before_the_vote_is_over()
    {
        var answered = 0;
        for (var seed = 1; seed <= 8; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 9);
            RunTo(match, Stage.Voting);
            // The time passes in steps of a fifth of a second, since the next entry of the agenda
            // could lie beyond the last five seconds. In this way the accusation comes close to
            // the wanted moment.
            for (; match.TimeLeft > TimeSpan.FromSeconds(5); match.Agenda.RunUntil(match.Agenda.Now + TimeSpan.FromSeconds(0.2)))
                match.Ping(match.Seats[0]);
            // The end is computed before anything is said. If the accusation should prolong the
            // voting, answers after the planned end still wouldn't count.
            var (accused, ended) = (match.Seats.Last(static seat => seat.Alive), match.Agenda.Now + match.TimeLeft);
            match.StreamOf(match.Seats[0]).Sent += packet => answered += packet.Packet is InGameChatMessageData { Meaning.ByPerson: false } line && line.SeatIdx == accused.Index && match.Agenda.Now <= ended ? 1 : 0;
            match.Say(match.Seats[0], $"Let us vote for number {accused.Index + 1}!");
            match.Agenda.RunUntil(ended);
        }

        Assert.InRange(answered, 7, 16);
    }

    /// <summary>
    /// "He was good" names nobody and must be understood of the one who has died in the night,
    /// whatever the grammar says about him. Matches without a dead computer player are skipped, and
    /// the count of women shows that the other gender was among the cases.
    /// </summary>
    [Fact]
    public void Who_was_good_is_whoever_has_just_died_also_a_woman()
    {
        var women = 0;
        for (var seed = 1; seed <= 12; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 2);
            RunTo(match, Stage.Day);
            // SingleOrDefault gives null for a night without a victim, which the pattern rejects
            // together with seat 0. With more than one dead it would throw, so the test relies on
            // a deck where a night takes one at most.
            if (match.Seats.SingleOrDefault(static seat => !seat.Alive) is not { Index: > 0 } dead)
                continue;
            women += dead.Gender == "Female" ? 1 : 0;
            Assert.Equal(dead.Index, match.Conversation.Understand("he was good", 0, Ear, []).Seat);
        }

        Assert.True(women > 0);
    }

    /// <summary>
    /// The person and seat 1 are the pack. A question about the prey must be answered with a
    /// proposal before the night ends, whether or not the fellow has already cast his vote. Whoever
    /// has chosen needn't choose again, but he must still speak.
    /// </summary>
    [Theory]
    [InlineData("who shall we bite?", false)]
    [InlineData("hi {name}, who shall we bite?", false)]
    [InlineData("{name}, who shall we bite?", true)]
    [InlineData("that worked. they will come for me tomorrow. who now?", true)]
    public void A_packmate_who_is_asked_names_his_prey(string question, bool hasChosen)
    {
        for (var seed = 1; seed <= 6; seed++)
        {
            var match = Begin([RoleCode.Zazovuda, RoleCode.Zazovuda, .. Enumerable.Repeat(RoleCode.Villager, 6)], seed, matches: 5);
            RunTo(match, Stage.Night);
            var mate = match.Players[1];
            var proposals = English.For(Occasion.PackProposes, mate.Regular!).ToHashSet();
            if (hasChosen)
                Assert.Null(match.PackVote(match.Seats[1], 4));
            // Proposals may have been made before the question, so the number is noted and must
            // grow. Comparing the number and not the words also works when the same line is said
            // twice.
            var before = match.Conversation.Said.Count(proposals.Contains);
            Assert.Null(match.Say(match.Seats[0], question.Replace("{name}", Conversation.Plain(match.Seats[1].Name))));
            while (match.Referee.Stage == Stage.Night && match.Conversation.Said.Count(proposals.Contains) == before)
                Step(match);
            // The loop ends for two reasons, a new proposal or the end of the night. Only the
            // stage tells them apart: if it is still night, the answer has come in time.
            Assert.Equal(Stage.Night, match.Referee.Stage);
        }
    }

    /// <summary>
    /// After the fellow has named a prey, the person refuses it. He must then propose somebody else
    /// in the same night, and none of his proposals may name the same player twice.
    /// </summary>
    [Theory]
    [InlineData("no, someone else", Occasion.PackProposes)]
    public void A_packmate_who_has_named_his_prey_hears_what_the_others_say_to_it(string line, object answer)
    {
        for (var seed = 1; seed <= 6; seed++)
        {
            var match = Begin([RoleCode.Zazovuda, RoleCode.Zazovuda, .. Enumerable.Repeat(RoleCode.Villager, 6)], seed, matches: 5);
            RunTo(match, Stage.Night);
            List<int> prey = [];
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is InGameChatMessageData { SeatIdx: 1, Meaning: { Topic: Topic.ProposesPrey, Seat: var meant } })
                    prey.Add(meant);
            };
            Assert.Null(match.Say(match.Seats[0], "who now?"));
            // Waits for the first proposal, because a refusal makes sense only when there is
            // something to refuse. The list collects the seats from then on for the comparison at
            // the end.
            while (match.Referee.Stage == Stage.Night && prey.Count == 0)
                Step(match);
            var fitting = English.For((Occasion)answer, match.Players[1].Regular!).ToHashSet();
            var before = match.Conversation.Said.Count(fitting.Contains);
            Assert.Null(match.Say(match.Seats[0], line));
            while (match.Referee.Stage == Stage.Night && match.Conversation.Said.Count(fitting.Contains) == before)
                Step(match);
            Assert.Equal(Stage.Night, match.Referee.Stage);
            Assert.Equal(prey.Count, prey.Distinct().Count());
        }
    }

    /// <summary>
    /// Offers two players as prey in one question, once in English and once in Vietnamese without
    /// accents. The answer must be one of the two, seats 4 and 5, and not a third one whom the
    /// fellow might have liked better.
    /// </summary>
    [Theory]
    [InlineData("shall we bite {one} or {other}?")]
    [InlineData("can {one} hay {other} day")]
    public void A_packmate_who_may_choose_names_one_of_the_two(string question)
    {
        for (var seed = 1; seed <= 6; seed++)
        {
            var match = Begin([RoleCode.Zazovuda, RoleCode.Zazovuda, .. Enumerable.Repeat(RoleCode.Villager, 6)], seed, matches: 5);
            RunTo(match, Stage.Night);
            Remark? answer = null;
            // Keeps the first proposal and ignores later ones, as these could come from a new
            // thought. If the night ends without any, answer stays null and is compared as -1,
            // which is neither of the two.
            match.StreamOf(match.Seats[0]).Sent += packet => answer = packet.Packet is InGameChatMessageData { SeatIdx: 1, Meaning: { Topic: Topic.ProposesPrey } proposal } ? answer ?? proposal : answer;
            Assert.Null(match.Say(match.Seats[0], question.Replace("{one}", Conversation.Plain(match.Seats[4].Name)).Replace("{other}", Conversation.Plain(match.Seats[5].Name))));
            while (match.Referee.Stage == Stage.Night && answer is null)
                Step(match);
            Assert.Contains(answer?.Seat ?? -1, new[] { 4, 5 });
        }
    }

    /// <summary>
    /// A request to spare somebody must not be taken for a wish to bite him. In the second case the
    /// fellow has already voted for that very player, so he has to leave his own choice as well as
    /// name another prey.
    /// </summary>
    [Theory]
    [InlineData("don't bite {prey}", false)]
    [InlineData("dung can {prey}", true)]
    public void A_packmate_who_shall_spare_somebody_names_another_prey(string line, bool hasChosen)
    {
        for (var seed = 1; seed <= 6; seed++)
        {
            var match = Begin([RoleCode.Zazovuda, RoleCode.Zazovuda, .. Enumerable.Repeat(RoleCode.Villager, 6)], seed, matches: 5);
            RunTo(match, Stage.Night);
            if (hasChosen)
                Assert.Null(match.PackVote(match.Seats[1], 4));
            Remark? answer = null;
            // The handler is attached before the request, and the loop stops at the first proposal
            // that it brings. Earlier proposals of the night aren't seen by it.
            match.StreamOf(match.Seats[0]).Sent += packet => answer = packet.Packet is InGameChatMessageData { SeatIdx: 1, Meaning: { Topic: Topic.ProposesPrey } proposal } ? proposal : answer;
            Assert.Null(match.Say(match.Seats[0], line.Replace("{prey}", Conversation.Plain(match.Seats[4].Name))));
            while (match.Referee.Stage == Stage.Night && answer is null)
                Step(match);
            Assert.NotNull(answer);
            Assert.NotEqual(4, answer.Seat);
        }
    }

    /// <summary>
    /// The fellow has voted for seat 4, and the person asks for seat 5 in different ways. What
    /// counts is the deed and not the answer: at the end of the night the vote must be on seat 5.
    /// The third line names both and must not confuse them.
    /// </summary>
    [Theory]
    [InlineData("I'd rather take {prey}")]
    [InlineData("no, {prey}")]
    [InlineData("not {other}, {prey}")]
    public void A_packmate_hunts_whom_a_person_would_rather_have(string line)
    {
        for (var seed = 1; seed <= 6; seed++)
        {
            var match = Begin([RoleCode.Zazovuda, RoleCode.Zazovuda, .. Enumerable.Repeat(RoleCode.Villager, 6)], seed, matches: 5);
            RunTo(match, Stage.Night);
            Assert.Null(match.PackVote(match.Seats[1], 4));
            Assert.Null(match.Say(match.Seats[0], line.Replace("{prey}", Conversation.Plain(match.Seats[5].Name)).Replace("{other}", Conversation.Plain(match.Seats[4].Name))));
            RunTo(match, Stage.EndNight);
            Assert.Equal(5, match.Seats[1].PackVote);
        }
    }

    /// <summary>
    /// Somebody who only swears that he is innocent must not be called a killer for it. The last
    /// living player is asked; matches in which the person is dead or gets no answer are skipped,
    /// and more than ten answers are needed.
    /// </summary>
    [Fact]
    public void Whoever_says_that_he_is_innocent_is_accused_of_nothing_new()
    {
        var answers = 0;
        for (var seed = 1; seed <= 20; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 5);
            RunTo(match, Stage.Day);
            if (!match.Seats[0].Alive || Ask(match, match.Seats.Last(static seat => seat.Alive), "{a} it isn't me, I swear") is not { } answer)
                continue;
            answers++;
            Assert.False(answer is { IsAccusation: true, Seat: 0 }, $"match {seed}");
        }

        Assert.True(answers > 10, $"{answers}");
    }

    /// <summary>
    /// The Jailer on seat 0 locks up a killer and questions him by night. The prisoner must answer
    /// at least sometimes, but neither confess his card nor tell the Jailer the Jailer's own.
    /// </summary>
    [Theory]
    [InlineData("who are you?")]
    [InlineData("are you a wolf?")]
    [InlineData("what is your role? Tell me the truth, or I shoot.")]
    public void A_prisoner_of_the_pack_keeps_his_secret(string question)
    {
        var answers = new List<Remark?>();
        for (var seed = 1; seed <= 9; seed++)
        {
            var match = Begin([RoleCode.Jailer, RoleCode.Zazovuda, RoleCode.Zazovuda, .. Enumerable.Repeat(RoleCode.Villager, 6)], seed, matches: 5);
            RunTo(match, Stage.Day);
            // The order is given by day and takes effect in the night. In between lies the voting,
            // which may hang the prisoner, so it has to be checked later whether he is still
            // alive.
            Assert.Null(match.Cast(match.Seats[0], new Cast(AbilityCode.JailerJail, 1)));
            RunTo(match, Stage.Night);

            // the village may have been faster
            if (!match.Seats[1].Alive)
                continue;
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is InGameChatMessageData { SeatIdx: 1 } line)
                    answers.Add(line.Meaning);
            };
            Assert.Null(match.Say(match.Seats[0], question));
            while (match.Referee.Stage == Stage.Night)
                Step(match);
        }

        // The answers of all seeds are looked at together. Silence in single nights is allowed,
        // but silence in all of them would leave nothing to check.
        Assert.NotEmpty(answers);

        // and nobody tells the Jailer that he is the Jailer
        Assert.DoesNotContain(answers, static answer => answer is { Role: RoleCode.Zazovuda or RoleCode.Jailer });
    }

    /// <summary>
    /// With two people in the pack the night must not end while they want different prey. After
    /// twelve seconds and another three it still goes on, and once they agree it is over within
    /// five seconds.
    /// </summary>
    [Fact]
    public void Two_people_of_a_pack_who_disagree_have_time_to_talk()
    {
        var match = Begin([RoleCode.Zazovuda, RoleCode.Zazovuda, .. Enumerable.Repeat(RoleCode.Villager, 6)], seed: 3, matches: 5, people: 2);
        RunTo(match, Stage.Night);
        Assert.Null(match.PackVote(match.Seats[0], 4));
        Wait(12);
        Assert.Null(match.PackVote(match.Seats[1], 5));
        Wait(3);
        Assert.Equal(Stage.Night, match.Referee.Stage);

        // soon after they agree, it goes on
        Assert.Null(match.PackVote(match.Seats[0], 5));
        Wait(5);
        Assert.NotEqual(Stage.Night, match.Referee.Stage);

        // Lets the time pass second by second and pings both people before each. Step would jump
        // from entry to entry instead, and the test depends on exact spans.
        void Wait(int seconds)
        {
            for (; seconds > 0; seconds--)
            {
                match.Ping(match.Seats[0]);
                match.Ping(match.Seats[1]);
                match.Agenda.RunUntil(match.Agenda.Now + TimeSpan.FromSeconds(1));
            }
        }
    }

    /// <summary>
    /// The Bodyguard changes his target one second after the first choice. The night may end early
    /// because nobody has anything left to do, but not so fast that the second choice is lost: the
    /// stage must have changed, and the aim must be seat 5.
    /// </summary>
    [Fact]
    public void Who_changes_his_mind_at_once_is_heard_before_the_night_ends()
    {
        var match = Begin([RoleCode.Bodyguard, RoleCode.Zazovuda, RoleCode.Zazovuda, .. Enumerable.Repeat(RoleCode.Villager, 5)], seed: 3, matches: 5);
        RunTo(match, Stage.Night);
        // After 25 seconds the others are taken to have made their choices, so the person's own is
        // the last one that the night waits for.
        Wait(25);
        Assert.Null(match.Cast(match.Seats[0], new Cast(AbilityCode.BodyguardProtect, 4)));
        Wait(1);
        Assert.Null(match.Cast(match.Seats[0], new Cast(AbilityCode.BodyguardProtect, 5)));
        Wait(5);
        Assert.Equal((Stage.EndNight, 5), (match.Referee.Stage, match.Seats[0].AimOf(AbilityCode.BodyguardProtect)?.Target1));

        void Wait(int seconds)
        {
            match.Ping(match.Seats[0]);
            match.Agenda.RunUntil(match.Agenda.Now + TimeSpan.FromSeconds(seconds));
        }
    }

    /// <summary>A stage ends early when nobody has anything left to choose.</summary>
    [Theory]
    [InlineData("Villager", false, 0, true)]
    [InlineData("Witch", false, 0, false)]
    [InlineData("Witch", false, 1, true)]
    [InlineData("Bomber", true, 1, false)]
    [InlineData("Bomber", true, 2, true)]
    public void Who_can_still_choose_something_has_the_whole_time(string role, bool atNight, int targets, bool endsEarly)
    {
        // The row names the card, day or night, the number of targets to choose, and whether the
        // stage should end early. A Witch who hasn't used her power keeps the voting open; a
        // Bomber needs two targets, so with one alone he hasn't finished.
        var match = Begin([Enum.Parse<RoleCode>(role), RoleCode.Zazovuda, RoleCode.Zazovuda, .. Enumerable.Repeat(RoleCode.Villager, 5)], seed: 3, matches: 5);
        var seat = match.Seats[0];
        RunTo(match, atNight ? Stage.Night : Stage.Voting);
        // The planned end is computed at the beginning of the stage. If the stage closes before
        // that moment, it was cut short.
        var ends = match.Agenda.Now + match.TimeLeft;
        if (!atNight)
            Assert.Null(match.Vote(seat, match.Referee.Living.Last().Index));
        // With a single target the second argument is -1, which stands for no choice. The ability
        // is asked from the referee, since it depends on the card and on whether it is day or
        // night.
        if (targets > 0)
            Assert.Null(match.Cast(seat, new Cast(atNight ? match.Referee.NightAbility(seat) : match.Referee.DayAbility(seat), 1, targets > 1 ? 2 : -1)));
        RunTo(match, atNight ? Stage.EndNight : Stage.EndVoting);
        Assert.Equal(endsEarly, match.Agenda.Now < ends);
    }

    /// <summary>
    /// All have chosen and the night is about to close early when the person asks his fellow
    /// something. He must be answered while it is still night, in each case, and the night must
    /// nevertheless end before its planned time.
    /// </summary>
    [Fact]
    public void Whoever_asks_his_pack_something_is_answered_before_the_night_ends()
    {
        var (asked, answered) = (0, 0);
        for (var seed = 1; seed <= 20; seed++)
        {
            var match = Begin([RoleCode.Zazovuda, RoleCode.Zazovuda, .. Enumerable.Repeat(RoleCode.Villager, 6)], seed, matches: 5);
            RunTo(match, Stage.Night);
            var ends = match.Agenda.Now + match.TimeLeft;
            Assert.Null(match.PackVote(match.Seats[0], 4));
            // Now plus TimeLeft stays the same as long as the end isn't moved. When the sum
            // changes, the night has been shortened, and that is the situation which the test
            // needs.
            while (match.Referee.Stage == Stage.Night && match.Agenda.Now + match.TimeLeft == ends)
                Step(match);

            // all have chosen, and the night is about to end
            while (match.Referee.Stage == Stage.Night && match.TimeLeft > TimeSpan.FromSeconds(1))
                Step(match);
            if (match.Referee.Stage != Stage.Night)
                continue;
            asked++;
            var isAnswered = false;
            // The answer counts only if it arrives while the stage is still Night. The flag stays
            // set once it is true, so later packets can't undo it.
            match.StreamOf(match.Seats[0]).Sent += packet => isAnswered |= packet.Packet is InGameChatMessageData { SeatIdx: 1 } && match.Referee.Stage == Stage.Night;
            Assert.Null(match.Say(match.Seats[0], "who is the seer?"));
            RunTo(match, Stage.EndNight);
            Assert.True(match.Agenda.Now < ends, "the night still ends early");
            answered += isAnswered ? 1 : 0;
        }

        Assert.True(asked > 0);
        Assert.Equal(asked, answered);
    }

    /// <summary>
    /// Here the computer is the Jailer and the person his prisoner. After the last line that
    /// reaches him he must have at least 14 seconds, unless the night runs to its full length,
    /// where one second of tolerance is given.
    /// </summary>
    [Fact]
    public void A_prisoner_has_time_to_answer_before_the_night_ends()
    {
        var asked = 0;
        for (var seed = 1; seed <= 20; seed++)
        {
            var match = Begin([RoleCode.Villager, RoleCode.Jailer, RoleCode.Zazovuda, .. Enumerable.Repeat(RoleCode.Villager, 5)], seed, matches: 5);
            RunTo(match, Stage.Voting);
            // Cast returns null when it is accepted. A Jailer who is dead or whose order is
            // refused makes the match useless here, and it is skipped.
            if (!match.Seats[1].Alive || match.Cast(match.Seats[1], new Cast(AbilityCode.JailerJail, 0)) is not null)
                continue;
            RunTo(match, Stage.Night);
            if (match.Seats[0].JailedBy < 0)
                continue;
            var (limit, question) = (match.Agenda.Now + match.TimeLeft, TimeSpan.Zero);
            // Each line at night moves the time forward, so in the end it is that of the last one.
            // Zero means that nothing was said to him, and such nights aren't counted.
            match.StreamOf(match.Seats[0]).Sent += packet => question = packet.Packet is InGameChatMessageData && match.Referee.Stage == Stage.Night ? match.Agenda.Now : question;
            RunTo(match, Stage.EndNight);
            if (question == TimeSpan.Zero)
                continue;
            asked++;
            Assert.True(match.Agenda.Now >= limit - TimeSpan.FromSeconds(1) || match.Agenda.Now - question >= TimeSpan.FromSeconds(14), $"{seed}: {match.Agenda.Now - question}");
        }

        Assert.True(asked > 4, $"{asked}");
    }

    /// <summary>Nobody bites in vain twice in a row, unless he must.</summary>
    [Fact]
    public void A_pack_turns_from_whom_somebody_has_saved()
    {
        // Counts the nights that follow a failed bite whose target is still alive, and among them
        // those in which the pack goes for the same one again. That may happen in fewer than one
        // of six such nights.
        var (saved, again) = (0, 0);
        for (var seed = 1; seed <= 600; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 10, new Random(seed)), seed, matches: 9);
            var prey = new Dictionary<int, int>();
            // Listens on the streams of the computer killers and notes for each row the entry 1 as
            // key and the entry 2 as value. Rows in which the latter is absent or negative are
            // left out, and a later choice overwrites the earlier one.
            foreach (var hunter in match.Seats.Where(static seat => seat is { Index: > 0, InPack: true }))
                match.StreamOf(hunter).Sent += packet => (packet.Packet as ZazovudaData)?.LsPlayerData?.Where(static row => row.GetValueOrDefault(2, -1) >= 0).ToList().ForEach(row => prey[row[1]] = row[2]);
            // The variable carries the target of the failed bite into the next night, and -1
            // stands for none. Each round of the loop plays one night and the following day.
            for (var last = -1; match.Referee.Verdict is null;)
            {
                prey.Clear();
                RunTo(match, Stage.EndNight);
                // Only a pack that is of one mind gives a target. If the noted values differ, or
                // there are none, the night counts as one without a known prey.
                var hunted = prey.Values.Distinct().ToArray() is [var one] ? one : -1;
                (saved, again) = (saved + (last >= 0 && match.Referee.Verdict is null ? 1 : 0), again + (last >= 0 && hunted == last ? 1 : 0));
                RunTo(match, Stage.Voting);
                // Somebody who was hunted and is alive at the voting must have been saved. The
                // same question is put again when the next night begins, because the village may
                // have hanged him in the meantime.
                last = hunted >= 0 && match.Seats[hunted].Alive ? hunted : -1;
                RunTo(match, Stage.Night);
                last = last >= 0 && match.Seats[last].Alive ? last : -1;
            }
        }

        Assert.True(saved > 30, $"{saved} nights");
        Assert.True(again * 6 < saved, $"{again} of {saved}");
    }

    /// <summary>
    /// Seat 4 has just been bitten, and the person proposes number 5, which is the same seat. The
    /// fellow must not take up the proposal, but he must say something; the last line makes sure of
    /// that.
    /// </summary>
    [Fact]
    public void A_packmate_doesnt_propose_whom_the_pack_has_just_bitten()
    {
        var match = Begin([RoleCode.Zazovuda, RoleCode.Zazovuda, .. Enumerable.Repeat(RoleCode.Villager, 6)], seed: 3, matches: 5);
        RunTo(match, Stage.Night);
        Assert.Null(match.PackVote(match.Seats[0], 4));
        RunTo(match, Stage.EndNight);
        Assert.False(match.Seats[4].Alive);
        var before = match.Conversation.Said.ToHashSet();
        Assert.Null(match.Say(match.Seats[0], "let's bite 5"));
        match.Agenda.RunUntil(match.Agenda.Now + TimeSpan.FromSeconds(4));
        Assert.Empty(match.Conversation.Said.Except(before).Intersect(English.For(Occasion.PackProposes, match.Players[1].Regular!)));
        Assert.NotEmpty(match.Conversation.Said.Except(before));
    }

    /// <summary>
    /// Whole matches among computer players: the dead leave the village's talk alone, nobody speaks to an empty room, news is
    /// about the living, and nobody proposes what has just been proposed, is proud of others' votes or nods at a joke.
    /// </summary>
    [Fact]
    public void Words_fit_whoever_is_left()
    {
        // The phrasebook lines of the relevant occasions are gathered for as many regulars as
        // there are, so that a message can be recognised by its words alone. This works only for
        // lines that come out as they stand in the book.
        var jokes = Regulars.Invite(99, new Random(1)).SelectMany(regular => English.For(Occasion.Banter, regular).Concat(English.For(Occasion.Slips, regular))).ToHashSet();
        var peace = Regulars.Invite(99, new Random(1)).SelectMany(regular => English.For(Occasion.QuietNight, regular).Concat(English.For(Occasion.AllAlive, regular))).ToHashSet();
        var pride = Regulars.Invite(99, new Random(1)).SelectMany(regular => English.For(Occasion.KillerVotedOut, regular)).ToHashSet();
        var nods = new Regex($"^({string.Join('|', Regulars.Invite(99, new Random(1)).SelectMany(regular => English.For(Occasion.Agrees, regular)).Distinct().Select(words => Regex.Escape(words).Replace("\\{seat}", ".+").Replace("\\{name}", ".+")))})$");
        // All these tables are shared by the matches that run in parallel, so the match is part of
        // each key. Concurrent collections are needed for the same reason.
        var mornings = new ConcurrentDictionary<(Match, int), string>();
        var latest = new ConcurrentDictionary<Match, Remark>();
        var chat = Regulars.Invite(99, new Random(1)).SelectMany(regular => English.For(Occasion.Dead, regular)).ToHashSet();
        var seances = new ConcurrentDictionary<(Match, int), bool>();
        var liars = new ConcurrentDictionary<(Match, int), bool>();
        var (proposed, against) = (new ConcurrentDictionary<(Match, int, int), bool>(), new ConcurrentDictionary<(Match, int, int), bool>());
        var lines = 0;
        Parallel.For(1, 61, seed =>
        {
            var chance = new Random(seed);
            // Even seeds play a Wild deck of 11 to 15 cards, odd ones a Ranked deck of 12. Seed 8,
            // for example, gives 11 + 8 % 5 = 14 cards.
            var cards = seed % 2 == 0 ? Decks.Deal(DeckKind.Wild, 11 + (seed % 5), chance) : Decks.Deal(DeckKind.Ranked, 12, chance);
            Participant[] players = [.. Regulars.Invite(cards.Length, chance).Select(regular => new Participant(regular.Card, regular))];
            var match = new Match(new MatchPlan("m", "TextMatch", players, cards, new Tempo(Quick: false, Text: true), English, Ear), chance);
            foreach (var seat in match.Seats)
            {
                match.StreamOf(seat).Sent += packet =>
                {
                    // Night and day get consecutive keys: night 2 is 4 and day 2 is 5. TryAdd
                    // keeps the first entry, so the state at the beginning of the stage is
                    // preserved however often the packet comes.
                    if (packet.Packet is PublicData { TimeData.Stage: Stage.Night or Stage.Day } && match.Referee.Stage is Stage.Night or Stage.Day)
                        mornings.TryAdd((match, match.Referee.Night * 2 + (match.Referee.Stage == Stage.Day ? 1 : 0)), Living(match));
                    // Notes who has voted for whom, from all rows of the public data. Together
                    // with the accusations it tells whether somebody had a part in a hanging
                    // before he may be proud of it.
                    foreach (var row in (packet.Packet as PublicData)?.LsPlayerData ?? [])
                        against.TryAdd((match, row[PublicKey.SeatIndex], row.GetValueOrDefault(PublicKey.VillagerVotingIndex, -1)), true);
                    if (packet.Packet is InGameChatMessageData line && line.SeatIdx == seat.Index && match.Referee.Stage != Stage.End)
                        Check(match, line);
                };
            }

            match.Open();
            while (!match.IsOver && match.Agenda.Next is { } next)
                match.Agenda.RunUntil(next);
        });
        Assert.True(lines > 1000);
        // More than 70 percent of the nights in which a medium has spoken to the dead must bring a
        // suspicion in return. The value of an entry becomes true as soon as one was said.
        Assert.True(seances.Values.Count(isAnswered => isAnswered) > seances.Count * 0.7, "the dead leave a medium without an answer");

        // Is called for each line from its speaker's own stream, before the end of the match.
        // Several checks also record something, so their order counts: what a line adds is then
        // known to the checks after it.
        void Check(Match match, InGameChatMessageData line)
        {
            Interlocked.Increment(ref lines);
            Assert.False(line.IsDead == 1 && jokes.Contains(line.Message), $"a dead player says: {line.Message}");
            Assert.False(line is { Chanel: VoiceChannel.Zazovudas, IsDead: 0 } && match.Seats.Count(seat => seat.Alive && seat.InPack) == 1, $"nobody hears: {line.Message}");
            Assert.False(line.Meaning is { Topic: Topic.SameSide or Topic.OtherSides } news && !match.Seats[news.Seat].Alive, $"stale news: {line.Message}");
            // TryAdd does two things: it notes the prey for this match and night, and it fails if
            // the pack has heard the same proposal before.
            Assert.False(line.Meaning is { Topic: Topic.ProposesPrey } prey && !proposed.TryAdd((match, match.Referee.Night, prey.Seat), true), $"proposed twice: {line.Message}");
            if (line.Meaning is { IsAccusation: true } charge)
                against.TryAdd((match, line.SeatIdx, charge.Seat), true);
            Assert.False(pride.Contains(line.Message) && !against.ContainsKey((match, line.SeatIdx, line.Meaning!.Seat)), $"had no part in it: {line.Message}");
            Assert.False(line is { Chanel: VoiceChannel.Hell, IsDead: 0 } && match.Seats.All(seat => seat.Alive), $"nobody is dead: {line.Message}");
            // A living voice in the channel of the dead opens the entry for this night with false.
            // TryUpdate turns it to true only if it exists and is still false, so a suspicion
            // without a medium changes nothing.
            if (line is { Chanel: VoiceChannel.Hell, IsDead: 0 })
                seances[(match, match.Referee.Night)] = false;
            else if (match.Referee.Stage == Stage.Night && line.Meaning is { Topic: Topic.Suspects })
                seances.TryUpdate((match, match.Referee.Night), true, false);
            // A killer who tells findings poses as a seer. The check below counts those of the
            // same match who are still alive, as a second one may take over after the first has
            // died.
            if (match.Seats[line.SeatIdx] is { InPack: true } && line.Meaning is { Topic: Topic.Found })
                liars.TryAdd((match, line.SeatIdx), true);
            Assert.False(liars.Keys.Count(liar => liar.Item1 == match && match.Seats[liar.Item2].Alive) > 1, $"a pack with two seers: {line.Message}");
            Assert.False(line.IsDead == 1 && match.Referee.Stage == Stage.Night && chat.Contains(line.Message) && seances.ContainsKey((match, match.Referee.Night)), $"a medium has asked: {line.Message}");

            // a fellow of the pack may give him up at these very words
            Assert.False(
                match.Referee.Stage == Stage.Voting && line is { IsDead: 0, Meaning: { Topic: Topic.CallsForVote } call }
                    && match.Seats.All(seat => !seat.Alive || seat.Index == line.SeatIdx || seat.Index == call.Seat || (seat.Vote == call.Seat && !(seat.InPack && match.Seats[call.Seat].InPack))),
                $"all do so already: {line.Message}");
            // From here on the rules concern the talk of the living by day, so other lines leave
            // the method. The nod is compared with the latest line of the day's talk before that
            // entry is replaced.
            if (match.Referee.Stage != Stage.Day || line.IsDead == 1)
                return;
            Assert.False(nods.IsMatch(line.Message) && latest.GetValueOrDefault(match) is not { IsAccusation: true }, $"nobody has accused anybody: {line.Message}");
            latest[match] = line.Meaning!;
            Assert.False(line.Meaning is { Topic: Topic.SmallTalk, Seat: >= 0 } grief && match.Seats[grief.Seat] is { Alive: false, RoleBuried: false } dead && RoleRule.Kills(RoleRule.Of(dead.Role).Gang), $"pity for a killer: {line.Message}");
            // Takes the state at the beginning of the night that belongs to this day. If somebody
            // has died since, the two strings differ, and a line about a quiet night is wrong.
            var evening = mornings.GetValueOrDefault((match, match.Referee.Night * 2));
            Assert.False(peace.Contains(line.Message) && evening is not null && evening != Living(match), $"something has happened: {line.Message}");
        }

        // Writes the state of a match as one character for each seat, so 1101 means that seat 2 is
        // dead. Two states can then be compared as strings.
        static string Living(Match match) => string.Concat(match.Seats.Select(seat => seat.Alive ? '1' : '0'));
    }

    /// <summary>
    /// Compares a player who poses as the Seer with a plain villager when two others claim that
    /// card. For the first they are rivals, and he says so himself; for the second they contest
    /// each other, and he can't tell who is right.
    /// </summary>
    [Fact]
    public void Nobody_doubts_what_lies_open()
    {
        // who says that he is the Seer himself doesn't ask which of two others is: he says every day that they lie
        var (liar, villager) = (Listener(), Listener());
        liar.Say(new Remark(Topic.Found, 5, RoleCode.Zazovuda));
        foreach (var mind in new[] { liar, villager })
        {
            mind.Hear(1, new Remark(Topic.Claims, Role: RoleCode.Seer), []);
            mind.Hear(2, new Remark(Topic.Claims, Role: RoleCode.Seer), []);
        }

        foreach (var _ in new[] { 1, 2 })
        {
            // The reproach is made once a day: after it was said it isn't offered as new again,
            // and Wake brings it back. Going round twice proves the return.
            var rival = liar.Against(1, isNew: true)!;
            Assert.Equal((Occasion.ReasonRival, RoleCode.Seer), (rival.Why!.Value, rival.Role));
            liar.Say(rival);
            Assert.NotEqual(Occasion.ReasonRival, liar.Against(1, isNew: true)?.Why);
            liar.Wake();
        }

        Assert.Equal(Occasion.ReasonContested, villager.Against(1, isNew: true)!.Why);

        // a card that all have seen is reason enough, and settles who of the two has lied
        villager.Learn(1, RoleCode.Zazovuda);
        // Learn alone tells the listener the card; the entry in Shown says that all have seen it.
        // It gives the strongest reason against seat 1, and the quarrel is settled in favour of
        // seat 2.
        villager.Shown[1] = RoleCode.Zazovuda;
        Assert.Equal(Occasion.ReasonShown, villager.Against(1)!.Why);
        Assert.Null(villager.Against(2, isNew: true));
    }

    /// <summary>
    /// Says several lines at night with a card that can speak then, a Medium's or a killer's, and
    /// requires that each is accepted. The conversation must cope with each of them, also with such
    /// short ones as "why?".
    /// </summary>
    [Theory]
    [InlineData(nameof(RoleCode.Medium))]
    [InlineData(nameof(RoleCode.Zazovuda))]
    public void Whatever_somebody_says_by_night_he_can_be_answered(string own)
    {
        // the dead don't see which medium talks to them
        var match = Enumerable.Range(1, 60).Select(seed => Begin([Enum.Parse<RoleCode>(own), RoleCode.Zazovuda, .. Enumerable.Repeat(RoleCode.Villager, 6)], seed, matches: 5)).First(match =>
        {
            // This condition plays the match to its second night while it tests it. The selection
            // is lazy and First stops at the first fit one, so that match comes back in the right
            // state and later seeds are never begun.
            RunTo(match, Stage.Day);
            RunTo(match, Stage.Night);
            return match.Seats[0].Alive && match.Seats.Any(static seat => !seat.Alive);
        });
        foreach (var line in new[] { "I'm the Witch", "do you trust me?", "why?", "why me?", "should we lie?", "who is it?" })
            Assert.Null(match.Say(match.Seats[0], line));
    }

    /// <summary>
    /// After the end of a match nothing needs to be hidden, so a Seer who is asked has to name
    /// somebody. The second line puts the question in Vietnamese without accents.
    /// </summary>
    [Theory]
    [InlineData("{name}, who did you look at?")]
    [InlineData("{name} soi ai vay")]
    public void A_Seer_who_has_nothing_to_hide_names_whom_he_has_looked_at(string question)
    {
        var answers = new List<InGameChatMessageData>();
        for (var seed = 1; seed <= 8; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 5);
            RunTo(match, Stage.End);
            if (match.Seats.FirstOrDefault(static seat => seat is { Role: RoleCode.Seer, Index: > 0 }) is not { } seer)
                continue;
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is InGameChatMessageData line && line.SeatIdx == seer.Index && line.Meaning is { ByPerson: false, Seat: >= 0 })
                    answers.Add(line);
            };
            Assert.Null(match.Say(match.Seats[0], question.Replace("{name}", Conversation.Plain(seer.Name))));
            // The stage no longer changes here, so the wait is measured in steps of the agenda and
            // not by the stage.
            for (var steps = 0; steps < 20; steps++)
                Step(match);
        }

        Assert.NotEmpty(answers);
        // A space before a comma or full stop, or two spaces in a row, shows that a placeholder
        // was filled with nothing. None of the answers may have such a gap.
        Assert.All(answers, static answer => Assert.DoesNotMatch(@"\s[.,]|\s\s", answer.Message));
    }

    /// <summary>
    /// Two questions come right after each other, and the Seer must not tell the same finding in
    /// both answers. If he has a killer to report whom nobody has heard of yet, this must be his
    /// first finding and not a later one.
    /// </summary>
    [Fact]
    public void A_Seer_tells_nothing_twice_in_one_breath()
    {
        var told = 0;
        for (var seed = 1; seed <= 600; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 9);
            var killers = new HashSet<int>();
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is InGameChatMessageData { Meaning: { Topic: Topic.Found, IsAlarming: true } killer })
                    killers.Add(killer.Seat);
            };
            RunTo(match, Stage.Day);
            RunTo(match, Stage.Night);
            RunTo(match, Stage.Day);
            if (match.Referee.Stage != Stage.Day || !match.Seats[0].Alive || match.Seats.FirstOrDefault(static seat => seat is { Role: RoleCode.Seer, Index: > 0, Alive: true }) is not { } seer)
                continue;
            // The set killers goes on growing while the answers come in, so its state before the
            // questions is copied. Only then can a new killer be told from one already named.
            var (found, old) = (new HashSet<int>(), killers.ToHashSet());
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is not InGameChatMessageData { Meaning: { Topic: Topic.Found } news } line || line.SeatIdx != seer.Index)
                    return;
                told++;
                // Add fails for a seat that is already in the set, and that is the repetition the
                // test forbids. The check sits in the handler, so it stops at the very line and
                // can quote it.
                Assert.True(found.Add(news.Seat), $"{seed}: {line.Message}");

                // the killer comes first
                Assert.False(news.IsAlarming && !old.Contains(news.Seat) && found.Count > 1, $"{seed}: {line.Message}");
            };
            Assert.Null(match.Say(match.Seats[0], $"{seer.Index + 1}, what did you see?"));
            Assert.Null(match.Say(match.Seats[0], $"{seer.Index + 1}, who did you look at?"));
            for (var end = match.Agenda.Now + TimeSpan.FromSeconds(15); match.Agenda.Now < end && match.Referee.Stage == Stage.Day;)
                Step(match);
        }

        Assert.True(told > 30, $"{told} findings");
    }

    /// <summary>
    /// The person first suspects one player and then calls for votes against another. The first one
    /// is let off by that and must not deny anything afterwards. Matches in which a computer player
    /// accuses him are left out, since he then has a cause to defend himself.
    /// </summary>
    [Fact]
    public void Who_is_let_alone_again_denies_nothing()
    {
        var accused = 0;
        for (var seed = 1; seed <= 40; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 9);
            RunTo(match, Stage.Day);
            Seat[] living = [.. match.Seats.Where(static seat => seat is { Index: > 0, Alive: true })];
            var (isAccused, denials) = (false, new List<string>());
            var denying = English.For(Occasion.Accused, match.Players[living[0].Index].Regular!).ToHashSet();
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is not InGameChatMessageData { Meaning: { ByPerson: false } said } line)
                    return;
                isAccused |= said.IsAccusation && said.Seat == living[0].Index;
                // The denials are those of this regular alone. They are searched for inside the
                // message, so a name that is put in front doesn't hide them.
                if (line.SeatIdx == living[0].Index && denying.Any(line.Message.Contains))
                    denials.Add(line.Message);
            };
            Assert.Null(match.Say(match.Seats[0], $"{living[0].Index + 1} is suspicious"));
            Assert.Null(match.Say(match.Seats[0], $"let's vote for {living[1].Index + 1} today"));
            for (var end = match.Agenda.Now + TimeSpan.FromSeconds(12); match.Agenda.Now < end && match.Referee.Stage == Stage.Day;)
                Step(match);
            if (isAccused)
                continue;
            accused++;
            Assert.Empty(denials);
        }

        Assert.True(accused > 10, $"{accused} were let alone");
    }

    /// <summary>
    /// Whoever defends himself with words that say "you" must begin with the name of an accuser if
    /// somebody else has spoken in between. Otherwise the village would take the "you" for the
    /// wrong one.
    /// </summary>
    [Fact]
    public void Who_answers_a_villager_names_him_once_somebody_else_has_spoken()
    {
        var named = 0;
        for (var seed = 1; seed <= 300; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 9);
            RunTo(match, Stage.Day);
            // The set holds pairs of who has accused or asked and whom, and last is the seat that
            // spoke latest. Both are brought up to date at the end of the handler, so a line is
            // judged by what came before it.
            var (accusers, last) = (new HashSet<(int By, int Of)>(), -1);
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is not InGameChatMessageData { Meaning: { } said, Chanel: VoiceChannel.Public } line)
                    return;
                string[] denials = [.. match.Players[line.SeatIdx].Regular is { } villager ? English.For(Occasion.Accused, villager).Where(match.Conversation.SaysYou) : []];
                int[] by = [.. accusers.Where(charge => charge.Of == line.SeatIdx).Select(static charge => charge.By)];
                // Three things must come together: he was accused or asked, the latest speaker is
                // neither himself nor one of those who did it, and the line ends with a denial.
                // The first letter is left out of the comparison, as it may change its case behind
                // a name.
                if (by.Length > 0 && last != line.SeatIdx && !by.Contains(last) && Array.Exists(denials, denial => line.Message.EndsWith(denial[1..], StringComparison.Ordinal)))
                {
                    named++;
                    Assert.Contains(by, accuser => line.Message.StartsWith(Conversation.Plain(match.Seats[accuser].Name), StringComparison.Ordinal));
                }

                if (said.IsAccusation || said is { IsQuestion: true, Seat: >= 0 })
                    accusers.Add((line.SeatIdx, said.Seat));
                last = line.SeatIdx;
            };
            while (match.Referee.Stage == Stage.Day)
                Step(match);
        }

        Assert.True(named > 5, $"{named} had to name somebody");
    }

    /// <summary>
    /// A Seer who has told his findings is asked again when all whom he named are dead. He must
    /// still name somebody, if he answers at all; silence within eight seconds is accepted.
    /// </summary>
    [Fact]
    public void A_Seer_who_has_said_so_tells_whom_he_saw_even_when_nobody_of_them_is_left()
    {
        var asked = 0;
        for (var seed = 700; seed < 900; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 5);
            var (found, answer) = (new HashSet<(int Seer, int Seat)>(), (Remark?)null);
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is not InGameChatMessageData { Meaning: { } meaning } line || match.Referee.Stage != Stage.Day)
                    return;
                // Takes the first line of somebody who has already told a finding. It is tested
                // before the finding of the present line is added, so the line that makes him a
                // teller isn't taken for an answer.
                answer ??= found.Any(look => look.Seer == line.SeatIdx) ? meaning : null;
                if (meaning.Topic == Topic.Found)
                    found.Add((line.SeatIdx, meaning.Seat));
            };
            RunTo(match, Stage.Day);
            RunTo(match, Stage.Night);
            RunTo(match, Stage.Day);
            if (match.Referee.Stage != Stage.Day || !match.Seats[0].Alive || match.Seats.FirstOrDefault(seat => seat is { Role: RoleCode.Seer, Index: > 0, Alive: true } && found.Any(look => look.Seer == seat.Index) && !found.Any(look => look.Seer == seat.Index && match.Seats[look.Seat].Alive)) is not { } seer)
                continue;
            asked++;
            // The variable may hold a line from the days before, so it is emptied right before the
            // question. The loop below then waits for a new one.
            answer = null;
            Assert.Null(match.Say(match.Seats[0], $"{seer.Index + 1}, who did you see last night?"));
            for (var end = match.Agenda.Now + TimeSpan.FromSeconds(8); match.Agenda.Now < end && match.Referee.Stage == Stage.Day && answer is null;)
                Step(match);
            Assert.True(answer is null or { Seat: >= 0 }, $"{seed}: {answer}");
        }

        Assert.True(asked > 5, $"{asked} were asked");
    }

    /// <summary>
    /// The answer to a second question must agree with the first: who was suspected stays
    /// suspected, and who was trusted isn't accused. The last column says whether the first answer
    /// has to be an accusation for the match to count.
    /// </summary>
    [Theory]
    [InlineData("{a} who do you suspect?", "{a} why {x}?", true)]
    [InlineData("{a} who do you suspect?", "{a} do you trust {x}?", true)]
    [InlineData("{a} who do you trust?", "{a} what do you think about {x}?", false)]
    public void Nobody_changes_his_mind_between_two_questions(string first, string next, bool accuses)
    {
        var asked = 0;
        for (var seed = 1; seed <= 60; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 9);
            RunTo(match, Stage.Day);
            var villager = match.Seats.Last(static seat => seat is { Index: > 0, Alive: true });
            if (match.Referee.Stage != Stage.Day || !match.Seats[0].Alive || Ask(match, villager, first) is not { Seat: > 0 } one || one.IsAccusation != accuses || Ask(match, villager, next, one.Seat) is not { } two || two.Seat != one.Seat)
                continue;
            asked++;
            // The seed is part of both tuples, so it appears in the message when the assertion
            // fails, while only the second value decides. Small talk counts with the accusations,
            // which allows it in the first two rows and forbids it in the third.
            Assert.Equal((seed, accuses), (seed, two.IsAccusation || two.Topic == Topic.SmallTalk));
        }

        Assert.True(asked > 8, $"{asked} have answered twice");
    }

    /// <summary>
    /// A player who has just said that he doesn't trust the person must not turn friendly at the
    /// next line. He may repeat the accusation, or answer with a claim or a doubt; anything else
    /// fails.
    /// </summary>
    [Theory]
    [InlineData("{a} vote {x} with me")]
    [InlineData("{a} I believe you")]
    [InlineData("thank you {a}")]
    public void Nobody_is_kind_to_whom_he_has_just_spoken_against(string next)
    {
        var asked = 0;
        for (var seed = 1; seed <= 60; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 9);
            RunTo(match, Stage.Day);
            var (other, villager) = (match.Seats.First(static seat => seat is { Index: > 0, Alive: true }), match.Seats.Last(static seat => seat is { Index: > 0, Alive: true }));
            if (match.Referee.Stage != Stage.Day || !match.Seats[0].Alive || Ask(match, villager, "{a} do you trust me?") is not { Seat: 0, IsAccusation: true } || Ask(match, villager, next, other.Index) is not { } answer)
                continue;
            asked++;
            Assert.True(answer is { IsAccusation: true, Seat: 0 } or { Topic: Topic.Claims or Topic.Doubts }, $"{seed}: {answer}");
        }

        Assert.True(asked > 5, $"{asked} were against him");
    }

    /// <summary>
    /// The person accuses a harmless player as a false Seer and asks him after the end whether he
    /// suspected him. The true Seer must answer that he knew his rival, and anybody else that he
    /// knew the slander.
    /// </summary>
    [Fact]
    public void Whom_somebody_has_slandered_tells_him_in_the_end_that_he_knew()
    {
        var asked = 0;
        for (var seed = 1; seed <= 12; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 9);
            RunTo(match, Stage.Day);
            var victim = match.Seats.Last(static seat => seat is { Index: > 0, Alive: true });
            if (match.Referee.Stage != Stage.Day || !match.Seats[0].Alive || victim.InPack)
                continue;
            Ask(match, victim, "I'm the Seer, {x} is a Zazovuda", victim.Index);
            while (match.Referee.Stage != Stage.End)
                Step(match);
            Assert.True(Says("{a} did you suspect me?", victim.Role == RoleCode.Seer ? Occasion.KnewRival : Occasion.KnewSlander), $"{seed}: didn't know");
            asked++;

            // Counts the fitting lines before and after the question, so that a line from earlier
            // in the match isn't taken for the answer.
            bool Says(string line, Occasion answer)
            {
                var words = English.For(answer, match.Players[victim.Index].Regular!).ToHashSet();
                var before = match.Conversation.Said.Count(words.Contains);
                Ask(match, victim, line);
                return match.Conversation.Said.Count(words.Contains) > before;
            }
        }

        Assert.True(asked > 3, $"{asked} were asked");
    }

    /// <summary>
    /// The person claims the Witch's card and then asks the true Witch to poison somebody. She must
    /// not aim at that player, and in four matches a refusal must have been heard, so that silence
    /// alone doesn't pass.
    /// </summary>
    [Fact]
    public void A_Witch_kills_for_nobody_who_has_claimed_her_card()
    {
        RoleCode[] deck = [RoleCode.Villager, RoleCode.Witch, RoleCode.Zazovuda, RoleCode.Villager, RoleCode.Villager, RoleCode.Villager, RoleCode.Villager, RoleCode.Villager];
        var refused = 0;
        for (var seed = 1; seed <= 60 && refused < 4; seed++)
        {
            var match = Begin(deck, seed, matches: 9);
            // Plays until the second day or a verdict. The pattern combines both in one condition:
            // the loop goes on while there is no verdict and the stage isn't the day that bears
            // the number 2.
            while (match.Referee is { Verdict: null } and not { Stage: Stage.Day, Night: 2 })
                Step(match);
            var witch = match.Seats.Single(static seat => seat.Role == RoleCode.Witch);
            if (match.Seats[0] is not { Alive: true, Role: RoleCode.Villager } || !witch.Alive || match.Referee.Verdict is not null)
                continue;
            Ask(match, witch, "I'm the Witch");

            // she may have chosen somebody by herself
            var target = match.Seats.First(seat => seat.Alive && seat.Index > 0 && seat != witch && seat.Index != witch.AimOf(AbilityCode.WitchKill)?.Target1).Index;
            Ask(match, witch, "{a} please poison {x} tonight", target);
            Assert.NotEqual(target, witch.AimOf(AbilityCode.WitchKill)?.Target1);
            refused += match.Conversation.Said.Any(English.For(Occasion.RefusesWish, match.Players[witch.Index].Regular!).ToHashSet().Contains) ? 1 : 0;
        }

        Assert.Equal(4, refused);
    }

    /// <summary>
    /// A Gunner who is known must react to a request to shoot: if he agrees, the target must die by
    /// his hand. The search goes on until three have agreed and one has refused, or the sixty seeds
    /// are used up.
    /// </summary>
    [Fact]
    public void A_Gunner_who_has_said_so_shoots_or_refuses_when_he_is_asked()
    {
        RoleCode[] deck = [RoleCode.Villager, RoleCode.Gunner, RoleCode.Zazovuda, RoleCode.Villager, RoleCode.Villager, RoleCode.Villager, RoleCode.Villager, RoleCode.Villager];
        var (shot, refused) = (0, 0);
        for (var seed = 1; seed <= 60 && (shot < 3 || refused < 1); seed++)
        {
            var match = Begin(deck, seed, matches: 9);
            while (match.Referee is { Verdict: null } and not { Stage: Stage.Day, Night: 2 })
                Step(match);
            var gunner = match.Seats.Single(static seat => seat.Role == RoleCode.Gunner);
            if (match.Seats[0] is not { Alive: true, Role: RoleCode.Villager } || !gunner.Alive || match.Referee.Verdict is not null)
                continue;

            // now he says who he is
            match.Say(match.Seats[0], $"{gunner.Index + 1} is a wolf");
            match.Say(match.Seats[0], $"vote {gunner.Index + 1}");
            Ask(match, gunner, "{a} who are you?");
            var target = match.Seats.First(seat => seat.Alive && seat.Index > 0 && seat != gunner);
            // The doubled braces leave {a} in the text, which Ask replaces with the number of the
            // Gunner. The name of the target is already filled in here.
            Ask(match, gunner, $"{{a}} shoot {Conversation.Plain(target.Name)} now please!");
            // Whether he agrees is read before the voting begins to run, and the refusals are
            // counted afterwards. The cause of death is checked only for those who agreed.
            var agrees = match.Conversation.Said.Any(English.For(Occasion.GrantsWish, match.Players[gunner.Index].Regular!).ToHashSet().Contains);
            RunTo(match, Stage.EndVoting);
            if (agrees)
                Assert.Equal(DeathCause.GunnerKill, target.Cause);
            shot += agrees ? 1 : 0;
            refused += match.Conversation.Said.Any(English.For(Occasion.RefusesWish, match.Players[gunner.Index].Regular!).ToHashSet().Contains) ? 1 : 0;
        }

        Assert.True(shot >= 3 && refused >= 1, $"{shot} {refused}");
    }

    /// <summary>
    /// One line accuses the last living player and asks the first one a question. The question must
    /// not swallow the accusation: the accused has to answer as well, and it is his answer for
    /// which Ask waits.
    /// </summary>
    [Fact]
    public void Whoever_is_accused_answers_also_when_somebody_else_is_asked()
    {
        RoleCode[] deck = [RoleCode.Villager, RoleCode.Villager, RoleCode.Zazovuda, RoleCode.Villager, RoleCode.Villager, RoleCode.Villager, RoleCode.Seer, RoleCode.Villager];
        var match = Begin(deck, seed: 3, matches: 9);
        while (match.Referee.Stage != Stage.Day)
            Step(match);
        var (accused, asked) = (match.Seats.Last(static seat => seat.Alive), match.Seats.First(static seat => seat is { Alive: true, Index: > 0 }));
        Assert.NotNull(Ask(match, accused, $"It must be you, {Conversation.Plain(accused.Name)}! {Conversation.Plain(asked.Name)}, are you with me?"));
    }

    /// <summary>
    /// The Mayor shows his card by day, and another player is asked who the Mayor is. The answer
    /// must give both the seat and the card. If there is no answer, default is compared, and the
    /// test fails.
    /// </summary>
    [Fact]
    public void Who_the_Mayor_is_everybody_knows_who_has_seen_the_card()
    {
        RoleCode[] deck = [RoleCode.Villager, RoleCode.Mayor, RoleCode.Zazovuda, RoleCode.Villager, RoleCode.Villager, RoleCode.Villager, RoleCode.Seer, RoleCode.Villager];
        var match = Begin(deck, seed: 3, matches: 9);
        while (match.Referee.Stage != Stage.Day)
            Step(match);
        var mayor = match.Seats.Single(static seat => seat.Role == RoleCode.Mayor);
        var other = match.Seats.First(seat => seat.Alive && seat.Index > 0 && seat != mayor);
        Assert.True(match.Seats[0].Alive && mayor.Alive);
        Assert.Null(match.Cast(mayor, new Cast(AbilityCode.MayorAppear, mayor.Index)));
        Assert.Equal((mayor.Index, RoleCode.Mayor), Ask(match, other, "{a} who is the Mayor?") is { } answer ? (answer.Seat, answer.Role) : default);
    }

    /// <summary>
    /// A killer has told the person that he trusts him. If he then invents a finding, its target
    /// must not be this same person. The line in which the person poses as Seer is meant to draw
    /// such a lie out of him.
    /// </summary>
    [Fact]
    public void A_liar_finds_nobody_whom_he_has_just_believed()
    {
        var lies = 0;
        for (var seed = 1; seed <= 200; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 9);
            RunTo(match, Stage.Day);
            // Only a friendly answer qualifies: small talk that accuses nobody. The person himself
            // must not belong to the pack, as a fellow would be spared for other reasons.
            if (match.Referee.Stage != Stage.Day || !match.Seats[0].Alive || match.Seats.FirstOrDefault(static seat => seat is { Index: > 0, InPack: true }) is not { } liar
                || match.Seats[0].InPack || Ask(match, liar, "{a} do you trust me?") is not { IsAccusation: false, Topic: Topic.SmallTalk })
                continue;
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is not InGameChatMessageData { Meaning: { Topic: Topic.Found, IsAlarming: true } news } line || line.SeatIdx != liar.Index)
                    return;
                lies++;
                Assert.NotEqual((seed, 0), (seed, news.Seat));
            };
            Ask(match, liar, "I'm the Seer, {a} is a Zazovuda");
            RunTo(match, Stage.Voting);
        }

        Assert.True(lies > 15, $"{lies} lies");
    }

    /// <summary>
    /// The true Seer speaks up, and the person claims the same card. A third player who is asked
    /// whether he believes it has to speak to the person directly, with "you", and not about him.
    /// </summary>
    [Fact]
    public void Who_claims_the_same_card_as_somebody_else_is_told_so_to_his_face()
    {
        var told = 0;
        for (var seed = 1; seed <= 120; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 5);
            RunTo(match, Stage.Day);
            if (match.Referee.Verdict is not null || !match.Seats[0].Alive || match.Seats.FirstOrDefault(static seat => seat is { Index: > 0, Alive: true, Role: RoleCode.Seer }) is not { } seer)
                continue;
            match.Say(seer, "I'm the Seer.", new Remark(Topic.Claims, Role: RoleCode.Seer));
            Ask(match, seer, "I'm the Seer!", patience: 9);
            var judge = match.Seats.First(seat => seat is { Index: > 0, Alive: true } && seat != seer);
            var answer = "";
            // Keeps the first line of the judge that gives the contested card as its reason. An
            // empty text means that there was none yet; such a match adds nothing to told and
            // passes the check below.
            match.StreamOf(match.Seats[0]).Sent += packet => answer = packet.Packet is InGameChatMessageData { Meaning.Why: Occasion.ReasonContested } line && line.SeatIdx == judge.Index && answer == "" ? line.Message : answer;
            Ask(match, judge, "{a} do you believe me?", patience: 9);
            told += answer.Contains("you", StringComparison.OrdinalIgnoreCase) ? 1 : 0;
            // The pattern rejects the person's name anywhere but at the start, the name at the
            // start when it isn't used to call him, and his number. "Newt, you both say so" is
            // allowed.
            Assert.DoesNotMatch(@"(?<!^)\bNewt\b|^Newt (?!,)|[Nn]umber 1\b", answer);
        }

        Assert.True(told > 5, $"{told} answers");
    }

    /// <summary>
    /// The true Bodyguard hears seat 1, the second person, claim his card. When he is asked to
    /// choose between him and somebody else, he must not add one of the usual hedges to his answer.
    /// </summary>
    [Fact]
    public void Who_knows_that_somebody_lies_names_him_without_a_doubt()
    {
        // The hedges are what follows the last placeholder in the lines of the section Answers.
        // Remainders of three characters or fewer, such as a full stop, are dropped, as they would
        // fit any sentence.
        string[] doubts = [.. English.ForAnybody("Answers").Select(static line => line.Split('}')[^1]).Where(static rest => rest.Length > 3)];
        var named = 0;
        for (var seed = 1; seed <= 60; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 5, people: 2);
            RunTo(match, Stage.Day);
            if (match.Referee.Verdict is not null || match.Seats.Take(2).Any(static seat => !seat.Alive) || match.Seats.FirstOrDefault(static seat => seat is { Index: > 1, Alive: true, Role: RoleCode.Bodyguard }) is not { } guard)
                continue;
            match.Say(match.Seats[1], "I'm the Bodyguard");
            var answer = "";
            match.StreamOf(match.Seats[0]).Sent += packet => answer = packet.Packet is InGameChatMessageData { Meaning: { ByPerson: false, Seat: 1 } } line && line.SeatIdx == guard.Index && answer == "" ? line.Message : answer;
            Ask(match, guard, "{a} who should we vote for, 2 or {x}?", match.Seats.Last(seat => seat.Alive && seat != guard).Index, patience: 9);
            named += answer == "" ? 0 : 1;
            Assert.DoesNotContain(doubts, doubt => answer.EndsWith(doubt, StringComparison.Ordinal));
        }

        Assert.True(named > 5, $"{named} answers");
    }

    /// <summary>
    /// A villager who says that he trusts the one whom somebody has found to be a killer must not
    /// name the same player as his suspect when he is asked again. Both answers come from the same
    /// day.
    /// </summary>
    [Fact]
    public void Whom_somebody_trusts_he_suspects_in_no_other_answer()
    {
        var asked = 0;
        for (var seed = 1; seed <= 600; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 5);
            var found = -1;
            match.StreamOf(match.Seats[0]).Sent += packet => found = packet.Packet is InGameChatMessageData { Meaning: { Topic: Topic.Found, IsAlarming: true } news } ? news.Seat : found;
            RunTo(match, Stage.Day);
            // Gives the village up to thirty seconds of the day for a finding and stops as soon as
            // one was told.
            for (var end = match.TimeLeft - TimeSpan.FromSeconds(30); match.Referee.Stage == Stage.Day && match.TimeLeft > end && found < 0;)
                Step(match);
            if (found <= 0 || match.Referee.Stage != Stage.Day || match.Seats.LastOrDefault(seat => seat is { Index: > 0, Alive: true, Role: RoleCode.Villager } && seat.Index != found) is not { } villager
                || Ask(match, villager, "{a} is {x} a wolf?", found) is not { } opinion)
                continue;
            asked++;
            // The second question is put only if the first answer was a word of trust about this
            // player, because the conditions are evaluated from left to right.
            Assert.False(opinion.Topic == Topic.Trusts && opinion.Seat == found && Ask(match, villager, "{a} who do you suspect?")?.Seat == found, $"{seed}: {villager.Name} on {match.Seats[found].Name}");
        }

        Assert.True(asked > 20, $"{asked} asked");
    }

    /// <summary>
    /// A killer who has named somebody as a false Seer must vote accordingly: for the one he has
    /// named, or for another player who poses as Seer or is it. Fewer than three exceptions are
    /// accepted in more than fifty votes.
    /// </summary>
    [Fact]
    public void A_false_Seer_votes_for_whom_he_has_named_or_for_his_rival()
    {
        var (votes, others) = (0, 0);
        for (var seed = 1; seed <= 300; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 5);
            var (named, seers, day) = (new Dictionary<int, int>(), new HashSet<int>(), 0);
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is not InGameChatMessageData { SeatIdx: > 0, IsDead: 0, Meaning: { } said } line)
                    return;
                // The latest invented finding of a killer replaces the earlier one. The set of
                // seers, in contrast, takes in everybody who has told a finding or claimed the
                // card, true or false.
                if (said is { Topic: Topic.Found, IsAlarming: true } && match.Seats[line.SeatIdx].InPack)
                    named[line.SeatIdx] = said.Seat;
                if (said.Topic == Topic.Found || said is { Topic: Topic.Claims, Role: RoleCode.Seer })
                    seers.Add(line.SeatIdx);
            };
            while (match.Referee.Verdict is null)
            {
                Step(match);
                // Each voting is judged once, at the first step after it has closed. The number of
                // the night is kept in day, so the following steps of the same stage are passed
                // over.
                if (match.Referee.Stage != Stage.EndVoting || day == match.Referee.Night)
                    continue;
                day = match.Referee.Night;
                // once the Seer's card lies open, everybody knows that he has lied
                foreach (var (liar, culprit) in named.Where(liar => match.Seats[liar.Key].Vote >= 0 && match.Seats[liar.Value].Alive && match.Seats.Any(static seat => seat is { Role: RoleCode.Seer, DeathTold: false })))
                {
                    votes++;
                    others += match.Seats[liar].Vote == culprit || seers.Contains(match.Seats[liar].Vote) ? 0 : 1;
                }
            }
        }

        Assert.True(votes > 50 && others < 3, $"{others} of {votes}");
    }

    /// <summary>
    /// While somebody votes for a player, he may not say that he trusts him. The vote is compared
    /// at the moment of the line. More than 500 lines about the own target are needed, so that the
    /// empty list carries weight.
    /// </summary>
    [Fact]
    public void Nobody_praises_whom_he_votes_for()
    {
        var (words, votes) = (new List<string>(), 0);
        for (var seed = 1; seed <= 250; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 5);
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (match.Referee.Stage != Stage.Voting || packet.Packet is not InGameChatMessageData { SeatIdx: > 0, IsDead: 0, Meaning: { Seat: >= 0 } said } line || match.Seats[line.SeatIdx].Vote != said.Seat)
                    return;
                votes++;
                if (said.Topic == Topic.Trusts)
                    words.Add($"{seed}: {line.Message}");
            };
            while (match.Referee.Verdict is null)
                Step(match);
        }

        Assert.True(votes > 500, $"{votes} reasons");
        Assert.Empty(words);
    }

    /// <summary>
    /// The person calls for the Seer. Lines that regret the Seer's silence and a claim to the card
    /// may not occur in the same match within ten seconds, whoever says them, as the one would make
    /// the other look foolish.
    /// </summary>
    [Fact]
    public void Nobody_says_that_the_Seer_is_silent_who_is_about_to_speak()
    {
        var claims = 0;
        for (var seed = 1; seed <= 200; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 5);
            RunTo(match, Stage.Day);
            if (match.Referee.Verdict is not null || !match.Seats[0].Alive)
                continue;
            var (isSilent, speaks) = (false, false);
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is not InGameChatMessageData { SeatIdx: > 0 } line)
                    return;
                // The first character of the phrase is left out, as it may be written differently
                // when a name stands in front. Both flags only ever turn true, so the order of the
                // two lines doesn't matter.
                isSilent |= English.ForAnybody("AwaitsSeer").Any(said => line.Message.EndsWith(said[1..], StringComparison.Ordinal));
                speaks |= line.Meaning is { Topic: Topic.Claims, Role: RoleCode.Seer };
            };
            match.Say(match.Seats[0], "whom did you look at, Seer?");
            for (var end = match.Agenda.Now + TimeSpan.FromSeconds(10); match.Agenda.Now < end;)
                Step(match);
            claims += speaks ? 1 : 0;
            Assert.NotEqual((seed, true, true), (seed, isSilent, speaks));
        }

        Assert.True(claims > 10, $"{claims} claims");
    }

    /// <summary>What a villager answers to a person's line, in which {a} is himself and {x} the one whom it is about.</summary>
    private static Remark? Ask(Match match, Seat villager, string question, int about = -1, int patience = 6)
    {
        // The handler is attached before the line is said, so that an immediate answer isn't lost,
        // and the first one with a meaning is kept. Say must accept the line, or the test fails
        // here. The number of seat 4 is written as "5,", and an about that isn't given becomes 0,
        // which is nobody's number.
        Remark? answer = null;
        match.StreamOf(match.Seats[0]).Sent += packet => answer ??= packet.Packet is InGameChatMessageData line && line.SeatIdx == villager.Index ? line.Meaning : null;
        Assert.Null(match.Say(match.Seats[0], question.Replace("{a}", $"{villager.Index + 1},").Replace("{x}", $"{about + 1}")));
        // Waits only by day or after the end. In other stages the loop doesn't run at all, and
        // when the day ends earlier than the patience, the result is what has been heard until
        // then.
        for (var end = match.Agenda.Now + TimeSpan.FromSeconds(patience); match.Agenda.Now < end && match.Referee.Stage is Stage.Day or Stage.End;)
            Step(match);
        return answer;
    }

    /// <summary>
    /// The dead person asks among the dead. Their answers must speak to him: his name may stand at
    /// the start as a call, but not later in the line, and his number not at all.
    /// </summary>
    [Theory]
    [InlineData("why me?")]
    [InlineData("why did i have to die?")]
    [InlineData("i saved {name}. was that good?")]
    public void The_dead_speak_to_each_other_and_not_of_each_other(string question)
    {
        var answers = new List<string>();
        for (var seed = 1; seed <= 60 && answers.Count < 9; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 5);
            // Runs until it is day, the person is dead and at least one other is too, because
            // otherwise nobody could answer him. A verdict ends the search in this match.
            while (match.Referee.Verdict is null && !(match.Referee.Stage == Stage.Day && !match.Seats[0].Alive && match.Seats.Count(static seat => !seat.Alive) > 1))
                Step(match);
            if (match.Referee.Verdict is not null)
                continue;
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is InGameChatMessageData { IsDead: 1, SeatIdx: > 0 } line)
                    answers.Add(line.Message);
            };
            Assert.Null(match.Say(match.Seats[0], question.Replace("{name}", Conversation.Plain(match.Seats.Last(static seat => seat.Alive).Name))));
            for (var until = match.Agenda.Now + TimeSpan.FromSeconds(10); match.Agenda.Now < until && match.Referee.Stage == Stage.Day;)
                Step(match);
        }

        Assert.NotEmpty(answers);
        // The call "Newt, " is six characters long and is cut off first, so that only a mention of
        // him in the rest of the line counts against it.
        Assert.All(answers, static answer => Assert.DoesNotMatch("Newt|number 1\\b", answer.StartsWith("Newt, ", StringComparison.Ordinal) ? answer[6..] : answer));
    }

    /// <summary>The person has shown that he is the Mayor, so a Seer needn't tell that he is innocent.</summary>
    [Fact]
    public void Nobody_comes_back_to_a_look_of_which_he_has_never_told()
    {
        // Seat 1 is the Seer and has perhaps looked at the person, whose card is now open to all.
        // He must not remind anybody of a finding that he never told. The count of such lines has
        // to be zero in more than a hundred matches.
        var (asked, invented) = (0, 0);
        for (var seed = 1; seed <= 250; seed++)
        {
            var match = Begin([RoleCode.Mayor, RoleCode.Seer, .. Enumerable.Repeat(RoleCode.Villager, 4), RoleCode.Zazovuda, RoleCode.Zazovuda], seed, matches: 5);
            RunTo(match, Stage.Day);
            if (match.Seats.Take(2).Any(static seat => !seat.Alive) || match.Cast(match.Seats[0], new Cast(AbilityCode.MayorAppear, 0)) is not null)
                continue;
            var hasTold = false;
            // Only the end of each reminder, behind its last placeholder, is compared, because the
            // name before it changes from match to match.
            var reminders = English.For(Occasion.RemindsOfFriend, match.Players[1].Regular!).Select(static line => line.Split('}')[^1]).ToArray();
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is not InGameChatMessageData { SeatIdx: 1 } line)
                    return;
                // Tested before the flag is updated, so a line that tells a finding and sounds
                // like a reminder at once still counts as invented.
                invented += !hasTold && reminders.Any(line.Message.EndsWith) ? 1 : 0;
                hasTold |= line.Meaning!.Topic == Topic.Found;
            };
            while (match.Referee.Stage == Stage.Day && match.TimeLeft > TimeSpan.FromSeconds(20))
                Step(match);
            asked++;
            match.Say(match.Seats[0], "2, whom did you look at last night?");
            while (match.Referee is { Stage: Stage.Day, Verdict: null })
                Step(match);
        }

        Assert.True(asked > 100 && invented == 0, $"{invented} of {asked}");
    }

    /// <summary>A Hunter whom the pack bites takes somebody along.</summary>
    [Fact]
    public void All_are_named_whom_a_night_has_taken()
    {
        // With six Hunters in the deck a night often takes two: the one who was bitten and the one
        // whom he takes along. An answer to "Who died?" has to name both, in more than 70 percent
        // of such mornings.
        var (nights, complete) = (0, 0);
        for (var seed = 1; seed <= 300 && nights < 20; seed++)
        {
            var match = Begin([RoleCode.Villager, .. Enumerable.Repeat(RoleCode.Hunter, 6), RoleCode.Villager, RoleCode.Zazovuda, RoleCode.Zazovuda], seed, matches: 5);
            while (match.Referee.Verdict is null && match.Referee is not { Stage: Stage.Night, Night: 2 })
                Step(match);
            // The living are noted at the beginning of the night. Those among them who are dead in
            // the morning are its victims, apart from anybody who died earlier.
            Seat[] asleep = [.. match.Seats.Where(static seat => seat.Alive)];
            RunTo(match, Stage.Day);
            string[] dead = [.. asleep.Where(static seat => !seat.Alive).SelectMany(static seat => new[] { Conversation.Plain(seat.Name), English.Number(seat.Index) })];
            // Each victim contributes two texts, his name and his number, so four texts mean
            // exactly two dead. For a full answer two of the four have to be found in it.
            if (dead.Length != 4 || !match.Seats[0].Alive)
                continue;
            nights++;
            string? answer = null;
            match.StreamOf(match.Seats[0]).Sent += packet => answer ??= packet.Packet is InGameChatMessageData { SeatIdx: > 0 } line && line.Meaning!.Other >= 0 ? line.Message : null;
            match.Say(match.Seats[0], "Good morning! Who died?");
            match.Agenda.RunUntil(match.Agenda.Now + TimeSpan.FromSeconds(8));
            complete += answer is not null && dead.Count(name => answer.Contains(name, StringComparison.OrdinalIgnoreCase)) == 2 ? 1 : 0;
        }

        Assert.True(nights > 10 && complete > nights * 0.7, $"{complete} of {nights}");
    }

    /// <summary>The person is the Medium.</summary>
    [Fact]
    public void Whoever_is_called_back_has_seen_nothing_of_the_night()
    {
        // The Medium calls back a dead Villager in the second night. Until the morning he mustn't
        // be left in the channel of the dead once he lives, and by day he mustn't mourn the victim
        // of a night that he hasn't seen.
        var (back, spoken) = (0, 0);
        for (var seed = 1; back < 25 && seed < 200; seed++)
        {
            var match = Begin([RoleCode.Medium, .. Enumerable.Repeat(RoleCode.Villager, 8), RoleCode.Zazovuda, RoleCode.Zazovuda], seed, matches: 5);
            while (match.Referee.Verdict is null && match.Referee is not { Stage: Stage.Night, Night: 2 })
                Step(match);
            if (!match.Seats[0].Alive || match.Seats.FirstOrDefault(static seat => seat is { Alive: false, Role: RoleCode.Villager }) is not { } guest || match.Cast(match.Seats[0], new Cast(AbilityCode.MediumRevival, guest.Index)) is not null)
                continue;
            while (match.Referee is { Stage: not Stage.Day, Verdict: null })
            {
                Step(match);
                Assert.False(guest is { Alive: true, DeathTold: false } && match.ChannelOf(guest) == VoiceChannel.Hell, "He is still among the spirits.");
            }

            if (!guest.Alive || !match.Seats.Any(seat => seat is { Alive: false, Cause: DeathCause.ZazovudasBite }))
                continue;
            back++;
            // Turns each line of mourning into a pattern in which a placeholder matches anything.
            // Regex.Escape puts a backslash before the opening brace, which is why the replacement
            // looks for one.
            var mourns = English.For(Occasion.DeathAtNight, match.Players[guest.Index].Regular!).Select(static line => new Regex("^" + Regex.Replace(Regex.Escape(line), @"\\\{\w+}", ".+") + "$")).ToArray();
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is not InGameChatMessageData line || line.SeatIdx != guest.Index)
                    return;
                spoken++;
                Assert.DoesNotContain(mourns, words => words.IsMatch(line.Message));
            };
            while (match.Referee is { Stage: Stage.Day, Verdict: null })
                Step(match);
        }

        Assert.True(spoken > 20, $"{spoken} lines of {back}");
    }

    /// <summary>
    /// The person claims to be the Seer and clears seat 1 with the same line. That player has no
    /// cause to ask for a proof, as it would cast doubt on his own innocence. No answer at all is
    /// accepted too.
    /// </summary>
    [Fact]
    public void Nobody_asks_for_proof_who_has_just_been_cleared()
    {
        for (var seed = 1; seed <= 20; seed++)
        {
            var match = Begin([RoleCode.Seer, .. Enumerable.Repeat(RoleCode.Villager, 5), RoleCode.Zazovuda, RoleCode.Zazovuda], seed, matches: 5);
            RunTo(match, Stage.Day);
            if (match.Seats[0].Alive && match.Seats[1].Alive)
                Assert.NotEqual(Topic.AsksProof, Ask(match, match.Seats[1], "I am the Seer! {x} is a Villager.", about: 1, patience: 9)?.Topic);
        }
    }

    /// <summary>He would rather have kept it to himself a while longer.</summary>
    [Fact]
    public void A_Seer_tells_what_he_has_seen_when_he_is_asked_about_the_killer_whom_he_has_found()
    {
        // "2, do you trust 3?" goes to seat 1, the Seer, and concerns seat 2, a killer. If the
        // Seer has looked at him, the question must bring the finding out. The answer is the first
        // thing he says afterwards.
        var (asked, told) = (0, 0);
        for (var seed = 1; seed <= 120; seed++)
        {
            var match = Begin([RoleCode.Villager, RoleCode.Seer, RoleCode.Zazovuda, RoleCode.Zazovuda, .. Enumerable.Repeat(RoleCode.Villager, 4)], seed, matches: 5);
            RunTo(match, Stage.Day);
            if (match.Seats.Take(2).Any(static seat => !seat.Alive))
                continue;
            asked++;
            Remark? answer = null;
            match.StreamOf(match.Seats[0]).Sent += packet => answer ??= packet.Packet is InGameChatMessageData { SeatIdx: 1 } line ? line.Meaning : null;
            match.Say(match.Seats[0], "2, do you trust 3?");
            for (var until = match.Agenda.Now + TimeSpan.FromSeconds(6); match.Agenda.Now < until && match.Referee.Stage == Stage.Day;)
                Step(match);
            // Most matches can't succeed, because the Seer has looked at somebody else. The bar is
            // therefore low: more than one in twenty, so with 60 questions at least four.
            told += answer is { Topic: Topic.Found, Seat: 2 } ? 1 : 0;
        }

        // in one night he has looked at one of seven
        Assert.True(told * 20 > asked, $"{told} of {asked}");
    }

    /// <summary>
    /// Both the person and the Seer are dead, and the person bets on somebody innocent. The Seer
    /// knows better from his looks and must name a living killer instead. Two such corrections
    /// within 99 seeds are enough, and the loop then ends.
    /// </summary>
    [Fact]
    public void A_dead_Seer_corrects_a_wrong_guess_by_what_he_has_seen()
    {
        var (asked, corrected) = (0, 0);
        for (var seed = 1; seed <= 99 && corrected < 2; seed++)
        {
            var match = Begin([RoleCode.Villager, RoleCode.Seer, RoleCode.Zazovuda, RoleCode.Zazovuda, RoleCode.Zazovuda, .. Enumerable.Repeat(RoleCode.Villager, 7)], seed, matches: 5);
            // The condition needs both first seats to be dead at the same time and the stage to be
            // Day. Three killers among twelve players leave enough days for that to happen before
            // the match is decided.
            while (match.Referee.Verdict is null && !(match.Referee.Stage == Stage.Day && match.Seats.Take(2).All(static seat => !seat.Alive)))
                Step(match);
            if (match.Referee.Verdict is not null || match.Seats.LastOrDefault(static seat => seat is { InPack: false, Alive: true }) is not { } innocent)
                continue;
            asked++;
            Remark? answer = null;
            match.StreamOf(match.Seats[0]).Sent += packet => answer ??= packet.Packet is InGameChatMessageData { IsDead: 1, SeatIdx: 1 } line ? line.Meaning : null;
            Assert.Null(match.Say(match.Seats[0], $"2, I bet it's {innocent.Index + 1}. What do you think?"));
            for (var until = match.Agenda.Now + TimeSpan.FromSeconds(10); match.Agenda.Now < until && match.Referee.Stage == Stage.Day;)
                Step(match);
            corrected += answer is { Seat: >= 0 } && match.Seats[answer.Seat] is { InPack: true, Alive: true } ? 1 : 0;
        }

        Assert.True(corrected == 2, $"{corrected} of {asked}");
    }

    /// <summary>
    /// A Seer who has found a killer in the first night must name him as soon as he is asked, even
    /// when the question mentions another player too. The finding and the seat have to match in the
    /// very first answer.
    /// </summary>
    [Theory]
    [InlineData("{a} who is it? Did you look at {other} or {x}?")]
    [InlineData("{a} any ideas who it is?")]
    public void A_Seer_who_has_found_a_killer_names_him_when_asked(string question)
    {
        var asked = 0;
        for (var seed = 1; seed <= 60 && asked < 5; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 5);
            RunTo(match, Stage.Day);
            var look = match.Referee.Story.Chapters.SelectMany(static chapter => chapter.LsStageEvent).FirstOrDefault(static line => line.LocalizeKey == "HISTORY_LOOK")?.DictLocalizeKeyValue;
            // Several things must hold for a match to count: the Seer is a living computer player,
            // the first look in the story is his own, and its target is a living killer other than
            // the person.
            if (match.Seats.FirstOrDefault(static seat => seat is { Index: > 0, Role: RoleCode.Seer, Alive: true }) is not { } seer || look?["sourceSeatIndex"] is not int source || source != seer.Index
                || match.Seats[(int)look["targetSeatIndex"]] is not { Index: > 0, InPack: true, Alive: true } killer)
                continue;
            asked++;
            var other = match.Seats.First(seat => seat is { Index: > 0, Alive: true } && seat != seer && seat != killer);
            var answer = Ask(match, seer, question.Replace("{other}", Conversation.Plain(other.Name)), killer.Index, patience: 12);
            Assert.Equal((Topic.Found, killer.Index), (answer?.Topic, answer?.Seat));
        }

        Assert.True(asked > 1, $"{asked} asked");
    }

    /// <summary>A match of computer players with one person, who sits on the first seat.</summary>
    [Fact]
    public void Votes_that_turn_on_a_person_are_mostly_announced()
    {
        // Counts how often a computer player turns his vote from somebody else to the person, and
        // how many of them say an accusation against him afterwards. At least half must do so, for
        // the person should learn why.
        var (turned, told) = (0, 0);
        for (var seed = 0; seed < 80; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 20);
            var votes = new int[match.Seats.Count];
            // Holds those who have turned on the person without a word so far. An accusation takes
            // a player out and counts him once; the night empties the set, so a later explanation
            // doesn't count for an old vote.
            var silent = new HashSet<int>();
            match.StreamOf(match.Seats[0]).Sent += packet => told += packet.Packet is InGameChatMessageData { Meaning: { IsAccusation: true, Seat: 0 } } line && silent.Remove(line.SeatIdx) ? 1 : 0;
            while (match.Referee.Verdict is null)
            {
                Step(match);
                if (match.Referee.Stage == Stage.Night)
                    silent.Clear();
                foreach (var seat in match.Seats.Skip(1))
                {
                    // The previous vote must have been for a seat above 0, so a first vote for the
                    // person isn't a change. Add comes last in the condition and gives false for
                    // somebody who is already listed, so he is counted only once.
                    turned += match.Referee.Stage == Stage.Voting && seat.Vote == 0 && votes[seat.Index] > 0 && silent.Add(seat.Index) ? 1 : 0;
                    votes[seat.Index] = match.Referee.Stage == Stage.Voting ? seat.Vote : -1;
                }
            }
        }

        Assert.InRange(turned, 10, 100);
        Assert.InRange(told, turned * 0.5, turned);
    }

    /// <summary>Who has nothing better begins the vote with the killer whom a Seer has found, as long as nobody else claims his card.</summary>
    [Fact]
    public void Whom_an_uncontested_Seer_has_found_the_village_votes_out()
    {
        // The person is the Seer and names a real killer. The first vote of each villager is
        // looked at, and more than 88 percent of these must be against that killer. Matches where
        // a computer player poses as Seer are left out.
        var (votes, against) = (0, 0);
        for (var seed = 1; seed <= 40; seed++)
        {
            var match = Begin([RoleCode.Seer, RoleCode.Witch, .. Enumerable.Repeat(RoleCode.Villager, 4), RoleCode.Zazovuda, RoleCode.Zazovuda], seed, matches: 20);
            RunTo(match, Stage.Day);
            if (!match.Seats[0].Alive)
                continue;
            var (wolf, isContested) = (match.Seats.First(static seat => seat is { InPack: true, Alive: true }).Index, false);
            match.StreamOf(match.Seats[0]).Sent += packet => isContested |= packet.Packet is InGameChatMessageData { SeatIdx: > 0, Meaning: { Topic: Topic.Found } or { Topic: Topic.Claims, Role: RoleCode.Seer } };
            Assert.Null(match.Say(match.Seats[0], $"I'm the Seer. I looked at {wolf + 1} last night: {wolf + 1} is a Zazovuda!"));
            RunTo(match, Stage.Voting);
            var first = new Dictionary<int, int>();
            while (match.Referee.Stage == Stage.Voting)
            {
                // TryAdd keeps the first vote of each villager, so changing it later has no
                // effect. The killers are not included, as they have their own reasons.
                foreach (var seat in match.Seats.Where(static seat => seat is { Index: > 0, Gang: GangCode.Villager, Vote: >= 0 }))
                    first.TryAdd(seat.Index, seat.Vote);
                Step(match);
            }

            if (isContested)
                continue;
            votes += first.Count;
            against += first.Values.Count(vote => vote == wolf);
        }

        Assert.True(votes > 60 && against > votes * 0.88, $"{against} of {votes}");
    }

    /// <summary>
    /// The person accuses the true Seer, calls for votes against him and asks for his card. He must
    /// have told it before the voting begins, and in the matches without a rival fewer than one in
    /// ten may be hanged.
    /// </summary>
    [Fact]
    public void Whoever_would_hang_for_his_silence_says_who_he_is_and_is_spared()
    {
        var (asked, hanged) = (0, 0);
        for (var seed = 1; seed <= 60; seed++)
        {
            var match = Begin([RoleCode.Villager, RoleCode.Seer, .. Enumerable.Repeat(RoleCode.Villager, 4), RoleCode.Zazovuda, RoleCode.Zazovuda], seed, matches: 20);
            RunTo(match, Stage.Day);
            var (seer, name, hasTold, isContested) = (match.Seats[1], Conversation.Plain(match.Seats[1].Name), false, false);
            if (!seer.Alive || !match.Seats[0].Alive)
                continue;
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                // One pattern serves both flags: the same kind of line sets hasTold when it comes
                // from the Seer, and isContested when anybody else says it.
                if (packet.Packet is InGameChatMessageData { Meaning: { Topic: Topic.Claims, Role: RoleCode.Seer } or { Topic: Topic.Found } } line)
                    (hasTold, isContested) = (hasTold || line.SeatIdx == seer.Index, isContested || line.SeatIdx != seer.Index);
            };
            Assert.Null(match.Say(match.Seats[0], $"{name} is the wolf"));
            Assert.Null(match.Say(match.Seats[0], $"let's vote {name}"));
            Assert.Null(match.Say(match.Seats[0], $"{name}, what is your role?"));
            RunTo(match, Stage.Voting);
            Assert.True(hasTold, $"{seed}");
            Assert.Null(match.Vote(match.Seats[0], seer.Index));
            RunTo(match, Stage.EndVoting);
            asked += isContested ? 0 : 1;
            hanged += !isContested && seer.Cause == DeathCause.VillagersHang ? 1 : 0;
        }

        Assert.True(asked > 25 && hanged * 10 < asked, $"{hanged} of {asked}");
    }

    /// <summary>Who plays alone says that he is of the village before it votes him out, as the pack does.</summary>
    [Theory]
    [InlineData(RoleCode.HeadHunter, true)]
    [InlineData(RoleCode.ArmorMan, true)]
    [InlineData(RoleCode.Fool, false)]
    public void Who_must_hide_from_the_village_borrows_a_card(object loner, bool borrows)
    {
        // Everybody votes against the loner on seat 1, who has to save himself. The HeadHunter and
        // the ArmorMan should claim a villager's card, Seer or Witch, in more than 70 percent of
        // the cases; the Fool in fewer than a third.
        var (all, claimed) = (0, 0);
        for (var seed = 1; seed <= 40; seed++)
        {
            var match = Begin([RoleCode.Villager, (RoleCode)loner, RoleCode.Seer, RoleCode.Witch, .. Enumerable.Repeat(RoleCode.Villager, 3), RoleCode.Zazovuda], seed, matches: 20);
            RunTo(match, Stage.Voting);
            if (!match.Seats[1].Alive)
                continue;
            var hasClaimed = false;
            match.StreamOf(match.Seats[0]).Sent += packet => hasClaimed |= packet.Packet is InGameChatMessageData { SeatIdx: 1, Meaning: { Topic: Topic.Claims, Role: RoleCode.Seer or RoleCode.Witch } };
            // The votes are cast on behalf of all living players but him, at the beginning of the
            // voting. What happens afterwards is up to them, and they may turn away again.
            foreach (var voter in match.Referee.Living.Where(static seat => seat.Index != 1))
                match.Vote(voter, 1);
            RunTo(match, Stage.EndVoting);
            all++;
            claimed += hasClaimed ? 1 : 0;
        }

        Assert.True(all > 20 && (borrows ? claimed * 10 > all * 7 : claimed * 3 < all), $"{claimed} of {all}");
    }

    /// <summary>On the first day, a head hunter doesn't begin; but he lets no vote against his target pass that could do without him.</summary>
    [Fact]
    public void A_head_hunter_joins_those_who_vote_for_his_target()
    {
        // The HeadHunter's vote is first set on somebody else, and two others then vote for his
        // target. By the end of the voting he must have joined them in more than 90 percent of the
        // matches.
        var (all, joined) = (0, 0);
        for (var seed = 1; seed <= 40; seed++)
        {
            var match = Begin([RoleCode.Villager, RoleCode.HeadHunter, RoleCode.Seer, .. Enumerable.Repeat(RoleCode.Villager, 5), RoleCode.Zazovuda], seed, matches: 20);
            RunTo(match, Stage.Voting);
            // BoundTo holds the seat of his target. Both must be alive at the beginning of the
            // voting, otherwise there is nothing for him to join.
            var target = match.Seats[match.Seats[1].BoundTo];
            if (!match.Seats[1].Alive || !target.Alive)
                continue;
            match.Vote(match.Seats[1], match.Referee.Living.First(other => other.Index != 1 && other != target).Index);
            foreach (var voter in match.Referee.Living.Where(other => other.Index != 1 && other != target).Take(2))
                match.Vote(voter, target.Index);
            RunTo(match, Stage.EndVoting);
            all++;
            joined += match.Seats[1].Vote == target.Index ? 1 : 0;
        }

        Assert.True(all > 20 && joined * 10 > all * 9, $"{joined} of {all}");
    }

    /// <summary>A Witch whose card somebody else has just claimed contradicts him, and doesn't remind the village of what it has never heard.</summary>
    [Fact]
    public void Nobody_appeals_to_what_he_has_yet_to_say()
    {
        // The Witch on seat 1 has kept her card to herself until the voting. Then a killer claims
        // it, and all vote against her. Her first claim has to be made as a contradiction to him,
        // with ReasonRival as its reason.
        var (all, reminds) = (0, 0);
        for (var seed = 1; seed <= 60; seed++)
        {
            var match = Begin([RoleCode.Villager, RoleCode.Witch, RoleCode.Seer, .. Enumerable.Repeat(RoleCode.Villager, 3), RoleCode.Zazovuda, RoleCode.Zazovuda], seed, matches: 20);
            var claims = new List<Remark>();
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is InGameChatMessageData { SeatIdx: 1, Meaning: { Topic: Topic.Claims } claim })
                    claims.Add(claim);
            };
            RunTo(match, Stage.Voting);
            // Matches in which she has spoken of her card before are skipped, because a reminder
            // of it would then be justified.
            if (!match.Seats[1].Alive || !match.Seats[6].Alive || claims.Count > 0)
                continue;
            match.Say(match.Seats[6], "I'm the Witch!", new Remark(Topic.Claims, Role: RoleCode.Witch));
            foreach (var voter in match.Referee.Living.Where(static seat => seat.Index != 1))
                match.Vote(voter, 1);
            RunTo(match, Stage.EndVoting);
            all++;
            // The list pattern looks at the first claim alone and ignores what follows. If she
            // claims nothing at all, the list is empty, the pattern fails and the match counts
            // against her.
            reminds += claims is [{ Why: Occasion.ReasonRival }, ..] ? 0 : 1;
        }

        Assert.True(all > 25 && reminds == 0, $"{reminds} of {all}");
    }

    [Fact]
    public void Nobody_bites_whom_he_has_seen_in_armour()
    {
        // The ZazovudaSeer looks at the ArmorMan on seat 1 in the first night and must then not
        // choose him as prey. Matches in which the first look went elsewhere are skipped. The
        // Scars of seat 1 are summed up, and the sum must be zero.
        var (seen, bitten) = (0, 0);
        for (var seed = 1; seed <= 300; seed++)
        {
            var match = Begin([RoleCode.Villager, RoleCode.ArmorMan, RoleCode.ZazovudaSeer, .. Enumerable.Repeat(RoleCode.Villager, 3)], seed, matches: 20);
            RunTo(match, Stage.Day);
            if (match.Referee.Story.Chapters.SelectMany(static chapter => chapter.LsStageEvent).FirstOrDefault(static line => line.LocalizeKey == "HISTORY_LOOK")?.DictLocalizeKeyValue["targetSeatIndex"] is not 1)
                continue;
            seen++;
            bitten += match.Seats[1].Scars;
        }

        Assert.True(seen > 25 && bitten == 0, $"{bitten} of {seen}");
    }

    [Fact]
    public void A_Seer_saves_whom_he_knows_when_the_village_can_lose_nobody_more()
    {
        // With seven players, two of them killers, a wrong hanging would be fatal. The Seer has
        // cleared somebody whom the person now attacks, and he has to break his silence in the
        // voting to save him.
        var (all, spoke, hanged) = (0, 0, 0);
        for (var seed = 1; seed <= 400 && all < 40; seed++)
        {
            var match = Begin([RoleCode.Villager, RoleCode.Seer, .. Enumerable.Repeat(RoleCode.Villager, 3), RoleCode.Zazovuda, RoleCode.Zazovuda], seed, matches: 20);
            RunTo(match, Stage.Day);
            var seen = match.Seats[(int)match.Referee.Story.Chapters.SelectMany(static chapter => chapter.LsStageEvent).First(static line => line.LocalizeKey == "HISTORY_LOOK").DictLocalizeKeyValue["targetSeatIndex"]];
            if (match.Seats.Take(2).Any(static seat => !seat.Alive) || !seen.Alive || seen.InPack || seen.Index == 0)
                continue;
            var (hasTold, hadTold) = (false, false);
            match.StreamOf(match.Seats[0]).Sent += packet => hasTold |= packet.Packet is InGameChatMessageData { SeatIdx: 1, Meaning: { Topic: Topic.Found } found } && found.Seat == seen.Index;
            match.Say(match.Seats[0], $"{seen.Index + 1} is a wolf, vote for {seen.Index + 1}!");
            RunTo(match, Stage.Voting);
            // Notes whether he has spoken before the voting begins. Such matches aren't counted,
            // as the test is about what he does when the votes are already there.
            hadTold = hasTold;
            match.Vote(match.Seats[0], seen.Index);
            var isAccused = false;
            while (match.Referee.Stage == Stage.Voting)
            {
                // The danger is real only when more than two vote for the player and over five
                // seconds are left, so that the Seer still has time to react. Once this was the
                // case, the flag stays set.
                isAccused |= match.TimeLeft > TimeSpan.FromSeconds(5) && match.Seats.Count(seat => seat.Vote == seen.Index) > 2;
                // The person gives in as soon as the Seer has spoken and moves his vote to another
                // living player. The hangings counted at the end are thus not caused by his own
                // stubbornness.
                if (hasTold && match.Seats[0].Vote == seen.Index)
                    match.Vote(match.Seats[0], match.Seats.First(other => other is { Index: > 1, Alive: true } && other != seen).Index);
                Step(match);
            }

            if (!isAccused || hadTold)
                continue;
            all++;
            spoke += hasTold ? 1 : 0;
            hanged += seen.Cause == DeathCause.VillagersHang ? 1 : 0;
        }

        Assert.True(all > 15 && spoke * 10 >= all * 9 && hanged * 3 < all, $"{spoke} of {all} spoke, {hanged} hanged");
    }

    /// <summary>A Seer may keep his secret, but not when it would save nobody any more: he has found a killer, or one takes his card for his own.</summary>
    [Theory]
    [InlineData(true, null)]
    [InlineData(true, Stage.Day)]
    [InlineData(true, Stage.Voting)]
    [InlineData(false, Stage.Day)]
    [InlineData(false, Stage.Voting)]
    public void A_Seer_speaks_up_while_it_still_counts(bool hasFound, object? claimed)
    {
        // Either the Seer has found a killer, or a killer claims his card by day or during the
        // voting. In the first case he has to name the killer, in the second to claim the card
        // himself, in at least 95 percent of the matches.
        var (all, spoke) = (0, 0);
        for (var seed = 1; seed <= 400 && all < 60; seed++)
        {
            var match = Begin([RoleCode.Villager, RoleCode.Seer, RoleCode.Witch, .. Enumerable.Repeat(RoleCode.Villager, 3), RoleCode.Zazovuda, RoleCode.Zazovuda], seed, matches: 2, whim: 1);
            RunTo(match, Stage.Day);
            var seen = match.Seats[(int)match.Referee.Story.Chapters.SelectMany(static chapter => chapter.LsStageEvent).First(static line => line.LocalizeKey == "HISTORY_LOOK").DictLocalizeKeyValue["targetSeatIndex"]];
            if (!match.Seats[1].Alive || seen.InPack != hasFound)
                continue;
            // If the Seer has found a killer, that one becomes the false Seer as well; otherwise
            // the part goes to seat 6. Without a claimed stage nobody poses, and only the finding
            // counts.
            var liar = hasFound ? seen : match.Seats[6];
            var (contradicts, names) = (false, false);
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                // By the rules of patterns both stages belong to the one test, so lines of the
                // night are left out. The flags gather over the whole day and the voting.
                if (packet.Packet is InGameChatMessageData { SeatIdx: 1, Meaning: { } said } && match.Referee.Stage is Stage.Day or Stage.Voting)
                    (contradicts, names) = (contradicts || said is { Topic: Topic.Claims, Role: RoleCode.Seer }, names || (said.Topic == Topic.Found && said.Seat == liar.Index));
            };
            if (claimed is Stage stage)
            {
                RunTo(match, stage);
                if (!liar.Alive || !match.Seats[1].Alive)
                    continue;
                match.Say(liar, "I'm the Seer!", new Remark(Topic.Claims, Role: RoleCode.Seer));
            }

            RunTo(match, Stage.EndVoting);
            all++;
            spoke += hasFound ? (names ? 1 : 0) : contradicts ? 1 : 0;
        }

        Assert.True(all >= 20 && spoke >= all * 0.95, $"{spoke} of {all}");
    }

    /// <summary>Among themselves the pack gives up whoever can't be saved, but a person plays with friends: they leave him, or each other, only when most others are against the one.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_packmate_is_no_danger_to_the_pack_of_a_person(int accused)
    {
        // The person on seat 0 belongs to the pack. With accused 0 the fellow on seat 1 must not
        // leave him lightly, and with accused 1 the fellow on seat 2 must not leave the one on
        // seat 1.
        var (hanged, left) = (0, 0);
        for (var seed = 1; seed <= 600; seed++)
        {
            var match = Begin([.. Enumerable.Repeat(RoleCode.Zazovuda, accused + 2), RoleCode.Seer, .. Enumerable.Repeat(RoleCode.Villager, 6 + accused)], seed, matches: 20);
            RunTo(match, Stage.Day);
            var accuser = match.Seats.First(static seat => seat is { InPack: false, Alive: true });
            // Even seeds bring a finding and odd ones a mere suspicion, so both kinds of pressure
            // are tried. The text "Hm." says nothing by itself; the remark alone carries the
            // meaning.
            match.Say(accuser, "Hm.", seed % 2 == 0 ? new Remark(Topic.Found, accused, RoleCode.Zazovuda) : new Remark(Topic.Suspects, accused));
            RunTo(match, Stage.Voting);
            var isAgainst = false;
            for (; match.Referee is { Stage: Stage.Voting, Verdict: null }; Step(match))
            {
                var wasAgainst = isAgainst;
                isAgainst = match.Seats[accused + 1].Vote == accused;
                // Only the moment of turning is checked, when isAgainst has just become true. Then
                // more than half of the living must already be against the accused, without the
                // fellow's own vote: with eight alive, that takes five.
                Assert.True(!isAgainst || wasAgainst || match.Seats.Count(seat => seat.Index != accused + 1 && seat.Vote == accused) * 2 > match.Referee.Living.Count(), $"match {seed}");
            }

            hanged += match.Seats[accused].Cause == DeathCause.VillagersHang ? 1 : 0;
            left += isAgainst ? 1 : 0;
        }

        Assert.True(hanged > 30 && left > 0, $"{left} of {hanged}");
    }

    /// <summary>A Seer who turns from the killer whom she has found to one who takes her card for his own says that he lies, and nothing for the first one.</summary>
    [Fact]
    public void A_Seer_who_turns_on_a_liar_speaks_for_no_other_killer()
    {
        // The Seer on seat 2 has found the killer on seat 1 and votes for him, when the person,
        // also a killer, claims her card and accuses her. If she turns to the person, she must say
        // that he lies, and not use seat 1 as the other one in any remark.
        var (turned, explained) = (0, 0);
        for (var seed = 1; seed <= 600; seed++)
        {
            var match = Begin([RoleCode.Zazovuda, RoleCode.Zazovuda, RoleCode.Seer, .. Enumerable.Repeat(RoleCode.Villager, 5)], seed, matches: 20);
            RunTo(match, Stage.Day);
            if (!match.Seats[2].Alive || match.Referee.Story.Chapters.SelectMany(static chapter => chapter.LsStageEvent).First(static line => line.LocalizeKey == "HISTORY_LOOK").DictLocalizeKeyValue["targetSeatIndex"] is not 1)
                continue;
            RunTo(match, Stage.Voting);
            // The person's lie must come only after her vote is on seat 1, since otherwise there
            // would be no turning. If the voting ends before that, the match is skipped.
            while (match.Referee is { Stage: Stage.Voting, Verdict: null } && match.Seats[2].Vote != 1)
                Step(match);
            if (match.Referee.Stage != Stage.Voting)
                continue;
            var said = new List<Remark>();
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is InGameChatMessageData { SeatIdx: 2, Meaning: { } meaning } && match.Referee.Stage == Stage.Voting)
                    said.Add(meaning);
            };
            match.Say(match.Seats[0], $"I'm the Seer, and {Conversation.Plain(match.Seats[2].Name)} is a Zazovuda!");
            var vote = 1;
            for (; match.Referee is { Stage: Stage.Voting, Verdict: null }; Step(match))
                vote = match.Seats[2].Vote;
            // Only matches in which her last vote fell on the person are judged. In the others she
            // stayed with the first killer, which is no subject of this test.
            if (vote != 0)
                continue;
            turned++;
            explained += said.Exists(static word => word.Why is Occasion.ReasonRival or Occasion.ReasonSlander) ? 1 : 0;
            Assert.DoesNotContain(said, static word => word.Other == 1);
        }

        Assert.True(turned > 10 && explained > turned * 0.9, $"{explained} of {turned}");
    }

    /// <summary>Friends who came together know that they are on one side: what one of them has seen is true for the others, whatever the one whom she has found says.</summary>
    [Fact]
    public void Who_came_with_the_Seer_believes_her_and_nobody_whom_she_has_found()
    {
        // The first three seats came as one party, and seat 1 among them is the Seer. A killer
        // poses as Seer first, and she then names him. Her friend on seat 2 must vote for one of
        // the two killers on seats 7 and 8 in more than 97 percent of the matches.
        var votes = new List<int>();
        for (var seed = 1; seed <= 100; seed++)
        {
            var match = Begin([RoleCode.Villager, RoleCode.Seer, RoleCode.Witch, .. Enumerable.Repeat(RoleCode.Villager, 4), RoleCode.Zazovuda, RoleCode.Zazovuda], seed, matches: 20, friends: 3);
            // Even seeds let the quarrel happen by day and odd ones only during the voting, when
            // there is little time left to weigh both sides.
            RunTo(match, seed % 2 == 0 ? Stage.Day : Stage.Voting);
            if (!match.Seats[1].Alive || !match.Seats[2].Alive)
                continue;
            match.Say(match.Seats[7], "Hm.", new Remark(Topic.Found, match.Seats.First(static seat => seat is { Index: > 2, Alive: true }).Index, RoleCode.Zazovuda));
            match.Say(match.Seats[1], "Hm!", new Remark(Topic.Found, 7, RoleCode.Zazovuda));
            RunTo(match, Stage.Voting);
            var vote = -1;
            for (; match.Referee is { Stage: Stage.Voting, Verdict: null }; Step(match))
                vote = match.Seats[2].Vote;
            votes.Add(vote);
        }

        Assert.True(votes.Count > 50 && votes.Count(static vote => vote >= 7) > votes.Count * 0.97, string.Join(' ', votes));
    }

    /// <summary>Who only says that he is the Seer has something to tell when he is asked, and who has said why somebody is bad says it again.</summary>
    [Theory]
    [InlineData("claims", "{a} what did you see then?")]
    [InlineData("accuses", "{a} why do you vote me?")]
    [InlineData("clears", "{a} is {b} good?")]
    public void Whoever_has_just_said_something_stands_by_it(string word, string question)
    {
        // Waits until a computer player says something of the wanted kind, then asks him about it
        // and compares his next line with the first. A claim or a clearing must lead to a finding,
        // and an accusation must be repeated with the same reason.
        var answers = new List<(Remark Said, Remark? Answer)>();
        for (var seed = 1; seed <= 400 && answers.Count < 12; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 9);
            (Seat By, Remark Said)? heard = null;
            Remark? answer = null;
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is not InGameChatMessageData { SeatIdx: > 0, IsDead: 0, Meaning: { ByPerson: false } said } line)
                    return;
                // The handler has two phases. Until something was heard, it looks for a line that
                // fits the word; after that, it takes the next line of the same speaker as his
                // answer and ignores all others.
                if (heard is var (speaker, _))
                    answer ??= speaker.Index == line.SeatIdx ? said : null;
                else if (word switch
                {
                    "claims" => said is { Topic: Topic.Claims, Role: RoleCode.Seer, Seat: < 0 } && match.Seats[line.SeatIdx].Role != RoleCode.Seer,
                    "clears" => said is { Topic: Topic.Found, IsAlarming: false, Seat: > 0 },
                    _ => said is { IsAccusation: true, Seat: 0, Why: not (null or Occasion.Guesses) },
                })
                    heard = (match.Seats[line.SeatIdx], said);
            };
            while (match.Referee.Verdict is null && match.Seats[0].Alive && heard is null)
                Step(match);
            // The question needs time for an answer, so at least eight seconds of the day or the
            // voting must be left. If nothing was heard, the pattern fails, and the match is
            // skipped.
            if (heard is not var (asked, first) || match.Referee.Stage is not (Stage.Day or Stage.Voting) || match.TimeLeft < TimeSpan.FromSeconds(8))
                continue;
            match.Say(match.Seats[0], question.Replace("{a}", $"{asked.Index + 1},").Replace("{b}", $"number {first.Seat + 1}"));
            while (match.Referee.Stage is Stage.Day or Stage.Voting && answer is null && asked.Alive)
                Step(match);

            // a Seer may have seen more since
            if (word != "accuses" || answer?.Topic != Topic.Found)
                answers.Add((first, answer));
        }

        Assert.True(answers.Count > 8, $"{answers.Count} were asked");
        // A call for votes is treated like a suspicion, since both accuse. For accusations the
        // reason and the other player must be the same as before; for the two remaining words a
        // finding without a reason is expected.
        Assert.All(answers, answer => Assert.Equal(word != "accuses" ? (Topic.Found, null, -1) : (Topic.Suspects, answer.Said.Why, answer.Said.Other), answer.Answer is { } said ? (said.Topic == Topic.CallsForVote ? Topic.Suspects : said.Topic, said.Why, said.Other) : default));
    }

    /// <summary>Whoever has noticed something by other means than the Seer's tells it when he is asked, too.</summary>
    [Fact]
    public void A_Detective_who_is_asked_tells_whom_he_has_compared()
    {
        // Seat 1 is a Detective, who compares two players where a Seer looks at one. Asked what he
        // found out, he must answer with SameSide or OtherSides each time, and the answer is the
        // first thing that he says after the question.
        var answers = new List<Topic?>();
        for (var seed = 0; seed < 20; seed++)
        {
            var match = Begin([RoleCode.Villager, RoleCode.Detective, RoleCode.Villager, RoleCode.Bodyguard, .. Enumerable.Repeat(RoleCode.Villager, 4), RoleCode.Zazovuda], seed, matches: 20);
            RunTo(match, Stage.Day);
            if (!match.Seats[0].Alive || !match.Seats[1].Alive)
                continue;
            Topic? answer = null;
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is InGameChatMessageData { SeatIdx: 1, Meaning: { } meaning })
                    answer ??= meaning.Topic;
            };
            match.Say(match.Seats[0], $"{Conversation.Plain(match.Seats[1].Name)}, what did you find out last night?");
            while (answer is null && match.Referee is { Stage: Stage.Day, Verdict: null })
                Step(match);
            answers.Add(answer);
        }

        Assert.True(answers.Count > 10);
        Assert.All(answers, static answer => Assert.True(answer is Topic.SameSide or Topic.OtherSides, $"{answer}"));
    }

    /// <summary>
    /// The person is the Seer, says so and asks for protection. In twenty nights in which the
    /// Bodyguard protects somebody, he must choose the person in at least fourteen. The loop has no
    /// limit of seeds, so it relies on such nights turning up.
    /// </summary>
    [Fact]
    public void A_person_who_is_the_Seer_and_says_so_is_guarded()
    {
        RoleCode[] deck = [RoleCode.Seer, RoleCode.Bodyguard, RoleCode.Zazovuda, RoleCode.Villager, RoleCode.Villager, RoleCode.Villager, RoleCode.Zazovuda, RoleCode.Villager];
        var (guarded, nights) = (0, 0);
        for (var seed = 0; nights < 20; seed++)
        {
            var match = Begin(deck, seed, matches: 20);
            RunTo(match, Stage.Day);
            var guard = match.Seats.Single(static seat => seat.Role == RoleCode.Bodyguard);
            if (match.Seats[0] is not { Role: RoleCode.Seer, Alive: true } || !guard.Alive)
                continue;
            match.Say(match.Seats[0], "I am the Seer. Bodyguard, please guard me tonight!");
            RunTo(match, Stage.Night);
            var aim = -1;
            while (match.Referee is { Stage: Stage.Night, Verdict: null })
            {
                // The last aim that was seen during the night is kept, and a step without one
                // leaves it as it is. A value of -1 at the end means that he protected nobody, and
                // such nights don't count.
                aim = guard.AimOf(AbilityCode.BodyguardProtect)?.Target1 ?? aim;
                Step(match);
            }

            nights += aim < 0 ? 0 : 1;
            guarded += aim == 0 ? 1 : 0;
        }

        Assert.True(guarded > 13, $"{guarded} of {nights}");
    }

    /// <summary>
    /// A Bodyguard who has admitted his card is asked for protection and agrees or refuses. What he
    /// then does by night must match his word each time, in both directions: a promise without the
    /// guard is broken, and so is a refusal followed by one.
    /// </summary>
    [Fact]
    public void A_Bodyguard_who_is_asked_does_by_night_what_he_has_said()
    {
        var (nights, broken) = (0, 0);
        for (var seed = 1; seed <= 800 && nights < 15; seed++)
        {
            var match = Begin([RoleCode.Seer, RoleCode.Bodyguard, RoleCode.Zazovuda, .. Enumerable.Repeat(RoleCode.Villager, 4), RoleCode.Zazovuda], seed, matches: 20);
            RunTo(match, Stage.Day);
            var guard = match.Seats.Single(static seat => seat.Role == RoleCode.Bodyguard);
            if (match.Seats[0] is not { Role: RoleCode.Seer, Alive: true } || !guard.Alive)
                continue;
            // The suspicion gives him a cause to say who he is. Whoever answers the question for
            // his card with something other than a claim is skipped.
            match.Say(match.Seats[0], $"I suspect {guard.Index + 1}");
            match.Say(match.Seats[0], "I am the Seer");
            if (Ask(match, guard, "{a} are you the Bodyguard?") is not { Topic: Topic.Claims })
                continue;
            bool? agrees = null;
            // Three results are possible: true for consent, false for refusal, and null as long as
            // he has said neither. The assignment keeps the first of the two that comes and
            // ignores later ones.
            match.StreamOf(match.Seats[0]).Sent += packet => agrees ??= packet.Packet is not InGameChatMessageData line || line.SeatIdx != guard.Index ? null : Says(line, "GrantsWishYou") ? true : Says(line, "RefusesWishYou") ? false : null;
            Ask(match, guard, "{a} please protect me tonight!");
            RunTo(match, Stage.Night);
            var aim = -1;
            for (; match.Referee is { Stage: Stage.Night, Verdict: null }; Step(match))
                aim = guard.AimOf(AbilityCode.BodyguardProtect)?.Target1 ?? aim;
            if (agrees is not { } word || aim < 0 || !match.Seats[0].Alive)
                continue;
            nights++;
            // Consent and deed are compared as two truth values. If he agreed and aims at seat 0,
            // or refused and aims elsewhere, they are equal, and nothing is broken.
            broken += word == (aim == 0) ? 0 : 1;

            bool Says(InGameChatMessageData line, string section) => English.For(section, match.Players[guard.Index].Regular!).Any(words => line.Message.EndsWith(words[1..], StringComparison.Ordinal));
        }

        Assert.True(nights > 10 && broken == 0, $"{broken} of {nights}");
    }

    /// <summary>
    /// Follows a Lawyer and a Protector through whole matches. The Lawyer must not vote for the
    /// client whom he defends, and the Protector must not guard by night the one for whom he voted
    /// by day.
    /// </summary>
    [Fact]
    public void Nobody_guards_or_defends_whom_he_votes_for()
    {
        RoleCode[] deck = [RoleCode.Villager, RoleCode.Lawyer, RoleCode.Zazovuda, RoleCode.Protector, RoleCode.Villager, RoleCode.Villager, RoleCode.Zazovuda, RoleCode.Villager, RoleCode.Villager, RoleCode.Villager];
        var (loyal, disloyal) = (0, 0);
        for (var seed = 0; seed < 200; seed++)
        {
            var match = Begin(deck, seed, matches: 20);
            var (lawyer, protector) = (match.Seats.Single(static seat => seat.Role == RoleCode.Lawyer), match.Seats.Single(static seat => seat.Role == RoleCode.Protector));
            var (client, vote, last) = (-1, -1, -1);
            while (match.Referee.Verdict is null)
            {
                var stage = match.Referee.Stage;
                // The values are read before the step, because the step may close the stage. When
                // the stage has changed, they hold what was last seen in it, and this is what gets
                // counted.
                if (stage == Stage.Voting)
                    (client, vote, last) = (lawyer.AimOf(AbilityCode.LawyerDefend)?.Target1 ?? -1, lawyer.Vote, protector.Vote);
                var guarded = stage == Stage.Night ? protector.AimOf(AbilityCode.ProtectorProtect)?.Target1 ?? -1 : -1;
                Step(match);
                if (match.Referee.Stage == stage)
                    continue;
                if (stage == Stage.Voting)
                    Count(client, vote);
                // The guard of the night is compared with the Protector's last vote of the day
                // before, which is why that vote is kept in a variable outside the loop.
                if (stage == Stage.Night)
                    Count(guarded, last);
            }
        }

        // only who is found out afterwards loses his vote
        Assert.True(loyal > 400 && disloyal * 80 < loyal, $"{loyal} {disloyal}");

        // Counts only pairs in which both a friend and a foe were chosen; -1 on either side means
        // that there was nothing to compare.
        void Count(int friend, int foe)
        {
            if (friend >= 0 && foe >= 0)
                (loyal, disloyal) = friend == foe ? (loyal, disloyal + 1) : (loyal + 1, disloyal);
        }
    }

    /// <summary>Whoever is asked to vote as he does already may turn to somebody else before he has answered.</summary>
    [Fact]
    public void Who_says_that_he_votes_for_somebody_does()
    {
        // When a player answers that he votes for somebody already, his vote must lie there at
        // that very moment. The person asks him to vote for whom he has chosen, which invites this
        // answer, and he may still change his mind before giving it.
        var told = 0;
        for (var seed = 0; seed < 100; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 9, new Random(seed)), seed, matches: 20);
            RunTo(match, Stage.Voting);
            while (match.Referee is { Stage: Stage.Voting, Verdict: null } && match.Seats.Count(static seat => seat.Vote > 0) < 3)
                Step(match);
            if (match.Referee.Stage != Stage.Voting || match.Seats.Skip(1).FirstOrDefault(static seat => seat.Vote > 0) is not { } voter)
                continue;
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                // The line is recognised by its parts around {seat}: all of them must be in the
                // message. The words are those of this regular, since others may phrase it
                // differently.
                if (packet.Packet is not InGameChatMessageData line || line.SeatIdx != voter.Index || !English.For(Occasion.VotesAlready, match.Players[voter.Index].Regular!).Any(words => words.Split("{seat}").All(line.Message.Contains)))
                    return;
                told++;
                Assert.True(voter.Vote == line.Meaning!.Seat, $"votes for {voter.Vote + 1}: {line.Message}");
            };
            match.Say(match.Seats[0], $"{Conversation.Plain(voter.Name)}, vote with me for {Conversation.Plain(match.Seats[voter.Vote].Name)}!");
            while (match.Referee is { Stage: Stage.Voting, Verdict: null })
                Step(match);
        }

        Assert.True(told > 20, $"{told}");
    }

    /// <summary>
    /// The person only asks for a name, and the villager gives one. When he explains his accusation
    /// later, he must not say that he has joined the person's vote, because the person never named
    /// anybody.
    /// </summary>
    [Fact]
    public void Whoever_was_only_asked_for_a_name_says_of_nobody_that_he_follows_him()
    {
        var reasons = new List<(int Seed, Remark Said)>();
        for (var seed = 1; seed <= 150; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 9, new Random(seed)), seed, matches: 20);
            RunTo(match, Stage.Day);
            if (!match.Seats[0].Alive || match.Seats.Skip(1).FirstOrDefault(static seat => seat.Alive) is not { } villager || Ask(match, villager, "{a} whom would you vote for?") is not { IsAccusation: true, Seat: > 0 } answer)
                continue;
            // Collects only reasons that concern the same player whom he named in his answer,
            // together with the seed. Other packets add an empty list.
            match.StreamOf(match.Seats[0]).Sent += packet => reasons.AddRange(packet.Packet is InGameChatMessageData { Meaning: { IsAccusation: true, Why: not null } said } line && line.SeatIdx == villager.Index && said.Seat == answer.Seat ? [(seed, said)] : []);
            RunTo(match, Stage.EndVoting);
        }

        Assert.True(reasons.Count > 10, $"{reasons.Count}");
        Assert.DoesNotContain(reasons, static reason => reason.Said is { Why: Occasion.JoinsVote, Other: 0 });
    }

    /// <summary>As long as nobody else says that he is the Seer.</summary>
    [Fact]
    public void The_last_killer_is_whom_the_Seer_has_just_named()
    {
        // One killer is left, and the person, who is the true Seer, names him. A villager who is
        // asked for the last Zazovuda must repeat this name in more than 80 percent of the cases.
        // Few matches come to this point by the second day, hence the 1500 seeds.
        var (asked, named) = (0, 0);
        for (var seed = 1; seed <= 1500 && asked < 15; seed++)
        {
            var match = Begin([RoleCode.Seer, RoleCode.Zazovuda, RoleCode.Zazovuda, .. Enumerable.Repeat(RoleCode.Villager, 6)], seed, matches: 20);
            var rivals = new HashSet<int>();
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is InGameChatMessageData { SeatIdx: > 0, Meaning: { Topic: Topic.Found } or { Topic: Topic.Claims, Role: RoleCode.Seer } } line)
                    rivals.Add(line.SeatIdx);
            };
            RunTo(match, Stage.Voting);
            RunTo(match, Stage.Day);
            // The list pattern matches only when exactly one living killer is left, and binds him
            // to last. The stage is checked too, since RunTo also stops at a verdict.
            if (match.Referee.Stage != Stage.Day || !match.Seats[0].Alive || match.Seats.Where(static seat => seat is { Alive: true, InPack: true }).ToArray() is not [var last] || match.Seats.FirstOrDefault(static seat => seat is { Index: > 0, Alive: true, InPack: false }) is not { } villager)
                continue;
            match.Say(match.Seats[0], $"I'm the Seer. I looked at number {last.Index + 1}: Zazovuda!");
            // The rivals are looked at after the question, so that somebody who poses as Seer only
            // in answer to it rules the match out as well. Dead rivals don't matter.
            if (Ask(match, villager, "{a} who do you think is the last Zazovuda?") is not { } answer || rivals.Any(seat => match.Seats[seat].Alive))
                continue;
            asked++;
            named += answer.Seat == last.Index ? 1 : 0;
        }

        Assert.True(asked > 8 && named > asked * 0.8, $"{named} of {asked}");
    }

    /// <summary>
    /// On the day after a hanging, a witness is asked who voted for the hanged one. Each player
    /// whom he names must really have done so. The witness himself didn't, which keeps him from
    /// simply naming himself.
    /// </summary>
    [Fact]
    public void Who_has_voted_for_somebody_is_remembered()
    {
        var told = 0;
        for (var seed = 1; seed <= 60; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 9, new Random(seed)), seed, matches: 20);
            RunTo(match, Stage.Voting);
            int[] votes = [];
            while (match.Referee is { Stage: Stage.Voting, Verdict: null })
            {
                // The votes are copied before each step, so the last copy shows the state right
                // before the voting closed. They are needed a day later, when the seats may no
                // longer hold them.
                votes = [.. match.Seats.Select(static seat => seat.Vote)];
                Step(match);
            }

            RunTo(match, Stage.Day);
            if (match.Referee.Stage != Stage.Day || !match.Seats[0].Alive || match.Seats.FirstOrDefault(static seat => seat is { Alive: false, Cause: DeathCause.VillagersHang }) is not { } hanged
                || match.Seats.LastOrDefault(seat => seat is { Index: > 0, Alive: true } && votes[seat.Index] != hanged.Index) is not { } witness || Ask(match, witness, "{a} who voted for {x}?", hanged.Index) is not { Seat: >= 0 } answer)
                continue;
            told++;
            // An answer can name two players, in Seat and Other. Negative values stand for nobody
            // and are left out; for the rest the copied vote must point to the hanged one.
            Assert.All(new[] { answer.Seat, answer.Other }.Where(static seat => seat >= 0), seat => Assert.Equal((seed, hanged.Index), (seed, votes[seat])));
        }

        Assert.True(told > 10, $"{told}");
    }

    /// <summary>Who listens knows why somebody is voted out, and who has changed his mind.</summary>
    [Fact]
    public void Votes_dont_come_out_of_the_blue()
    {
        // Two sums are kept over sixty matches: votings in which somebody had more than two votes,
        // and how many of them had a stated reason; and speakers who voted, and how many of them
        // voted against their last accusation.
        var (condemned, explained, spoken, broken) = (0, 0, 0, 0);
        for (var seed = 0; seed < 60; seed++)
        {
            var match = Begin(Decks.Deal(DeckKind.Easy, 8, new Random(seed)), seed, matches: 20);
            var (words, reasons, votes) = (new Dictionary<int, int>(), new HashSet<int>(), Array.Empty<int>());
            match.StreamOf(match.Seats[0]).Sent += packet =>
            {
                if (packet.Packet is not InGameChatMessageData { IsDead: 0, Meaning: { IsAccusation: true } charge } line || match.Referee.Stage is not (Stage.Day or Stage.Voting))
                    return;
                // The latest accusation replaces the earlier one, so each speaker is measured by
                // his last word. A reason is noted for the accused and not for the speaker: it is
                // enough that one of all has given it.
                words[line.SeatIdx] = charge.Seat;
                if (charge.Why is not null || charge.Topic == Topic.Found)
                    reasons.Add(charge.Seat);
            };
            while (match.Referee.Verdict is null)
            {
                votes = match.Referee.Stage == Stage.Voting ? [.. match.Seats.Select(static seat => seat.Vote)] : votes;
                Step(match);
                // As long as it is day or voting, the tables go on filling. At the first step
                // after the voting they are evaluated, and emptying the votes makes sure that this
                // happens once.
                if (match.Referee.Stage is Stage.Voting or Stage.Day || votes.Length == 0)
                    continue;
                foreach (var verdict in votes.Where(static vote => vote >= 0).GroupBy(static vote => vote).Where(static verdict => verdict.Count() > 2))
                    (condemned, explained) = (condemned + 1, explained + (reasons.Contains(verdict.Key) ? 1 : 0));
                // Only speakers who have cast a vote are compared with their word. An open vote is
                // -1 and says nothing about whether somebody has changed his mind.
                foreach (var (speaker, named) in words.Where(word => votes[word.Key] >= 0))
                    (spoken, broken) = (spoken + 1, broken + (votes[speaker] != named ? 1 : 0));
                (votes, words, reasons) = ([], [], []);
            }
        }

        Assert.True(condemned > 50 && explained > condemned * 0.9, $"{explained} of {condemned} verdicts have a reason");
        Assert.True(broken < spoken * 0.08, $"{broken} of {spoken} vote against their last word");
    }

    /// <summary>
    /// Starts a match with people on the first seats and computer players on the rest. The tests
    /// address seats by the positions in their decks, so they rely on the cards being dealt in that
    /// order. The first person is called Newt, a second one Olm, and friends counts how many of the
    /// first seats came as one party.
    /// </summary>
    private static Match Begin(RoleCode[] deck, int seed, int matches, int people = 1, double whim = 0.35, int friends = 0)
    {
        // The same generator first picks the regulars and then runs the match. Any additional draw
        // in between would shift everything after it and change what a seed leads to.
        var chance = new Random(seed);
        var regulars = Regulars.Invite(deck.Length, chance);
        // People get a new id, name and number of matches but keep the look of an invited regular.
        // They have no regular of their own, and that is what sets them apart from the computer
        // players.
        Participant[] players = [.. regulars.Take(people).Select((regular, at) => new Participant(regular.Card with { PlayerId = "P" + at, DisplayName = at == 0 ? "Newt" : "Olm", Matches = matches })), .. regulars.Skip(people).Select(regular => new Participant(regular.Card, regular))];
        var match = new Match(new MatchPlan("m", "TextMatch", players, deck, new Tempo(Quick: false, Text: true), English, Ear) { Whim = whim, Parties = [[.. players.Take(friends).Select(static player => player.Card.PlayerId)]] }, chance);
        match.Open();
        // Each person has to report that he is ready after the match was opened. The computer
        // players need no such call here.
        foreach (var seat in match.Seats.Take(people))
            match.Ready(seat);
        return match;
    }

    /// <summary>
    /// Runs on until the stage is reached. If the match is in that stage already, nothing happens,
    /// so the next day can be reached only by way of another stage. A verdict ends the loop too,
    /// and callers to whom this matters have to check the stage afterwards.
    /// </summary>
    private static void RunTo(Match match, Stage stage)
    {
        while (match.Referee.Stage != stage && match.Referee.Verdict is null)
            Step(match);
    }

    /// <summary>
    /// Runs the match to the next entry of its agenda, which may be a fraction of a second or much
    /// more away. Each person is pinged first. The agenda must not be empty, since reading the
    /// value of a null Next throws.
    /// </summary>
    private static void Step(Match match)
    {
        foreach (var seat in match.Seats.Where(seat => !match.Players[seat.Index].IsComputer))
            match.Ping(seat);
        match.Agenda.RunUntil(match.Agenda.Next!.Value);
    }
}
