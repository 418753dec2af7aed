/*
 * Tests how lines are understood, how answers are chosen and worded, and which seats a line
 * reaches. Ear turns a line into remarks, Conversation.Understand does so in the light of what was
 * said before, and Note adds to that memory, so the order of lines within a test matters. Find and
 * Address give the computer players' words from a Phrasebook. The last test plays a whole match by
 * its agenda and notes who gets each chat line. Random is seeded with 1 throughout, so that runs
 * can be repeated.
 */
namespace Duskhollow.LocalService.Tests;

/// <summary>Who hears whom, and what computer players make of it.</summary>
public sealed class TalkTests
{
    private static readonly ServiceOptions Options = new();
    /// <summary>
    /// Static fields are set in the order they are written, so this must stay below Options.
    /// </summary>
    private static readonly Ear Ear = Ear.Of(Options.DataFolder);
    /// <summary>
    /// A name's place is its seat: Hanna 0, Bram 1, Ada 2, Tib 3. The tests below use these
    /// numbers. Jonas is both a whole name and a part of another, and others have Vietnamese
    /// letters or a digit.
    /// </summary>
    private static readonly string[] Names = ["Hanna", "Bram", "Ada", "Tib", "Brother Jonas", "Jonas", "Đức Anh", "An", "Max2"];

    /// <summary>The lines of "heard.tsv": whoever finds one that is misunderstood adds it there, and its like to "talk/said.*.tsv".</summary>
    [Fact]
    public void People_are_understood()
    {
        // Every row is heard before anything is asserted, so one failure lists all misheard lines.
        var misheard = TableFile.Read(Path.Combine(AppContext.BaseDirectory, "Matches", "heard.tsv")).Select(static row => (Line: row[0], Expected: row[1], Heard: string.Join(", ", Ear.Hear(row[0], Names, speaker: 0).Select(Describe)))).Where(static row => row.Expected != row.Heard);
        Assert.Empty(misheard.Select(static row => $"{row.Line}: {row.Heard} instead of {row.Expected}"));

        // Writes a remark the way the second column does. Topic Found with seat 3, addressee 1 and
        // role Zazovuda becomes "Found Tib to Bram Zazovuda"; a negative seat and an unknown role
        // are left out.
        static string Describe(Remark remark) => string.Concat(remark.Chat ?? $"{remark.Topic}", Part(" ", remark.Seat), Part("/", remark.Other), Part(" to ", remark.To), remark.Role == RoleCode.Unknown ? "" : $" {remark.Role}");
        static string Part(string lead, int seat) => seat < 0 ? "" : lead + Names[seat];
    }

    [Theory]
    [InlineData("en")]
    [InlineData("vi")]
    [InlineData("th")]
    public void Every_example_is_of_one_kind_that_somebody_can_answer(string language)
    {
        var sections = TableFile.Read(Path.Combine(Options.DataFolder, "talk", language + ".tsv")).Select(static row => row[0]).ToHashSet();
        // Lines are grouped without regard to case, so the same words in other capitals count as
        // one example.
        var examples = TableFile.Read(Path.Combine(Options.DataFolder, "talk", $"said.{language}.tsv")).ToLookup(static row => row[1].ToLowerInvariant(), static row => row[0]);
        // A line may stand twice under one kind, but under two kinds its meaning would be open.
        Assert.Empty(examples.Where(static line => line.Distinct().Count() > 1).Select(static line => $"{line.Key}: {string.Join(", ", line)}"));
        // A kind has to be the name of a Topic or a section of the language's own table.
        Assert.DoesNotContain(examples.SelectMany(static kinds => kinds).Distinct(), kind => !Enum.TryParse<Topic>(kind, out _) && !sections.Contains(kind));
        // Every occasion but Chats needs a section, else there would be nothing to say on it.
        Assert.DoesNotContain(Enum.GetNames<Occasion>(), occasion => occasion != nameof(Occasion.Chats) && !sections.Contains(occasion));
    }

    /// <summary>
    /// Vietnamese must be known without its marks too, as in the first row, while a name with a
    /// number belongs to no language and gives null.
    /// </summary>
    [Theory]
    [InlineData("minh nghi Bram do", "vi")]
    [InlineData("mình nghi Bram", "vi")]
    [InlineData("ใครเป็นหมาป่า", "th")]
    [InlineData("who is the wolf?", "en")]
    [InlineData("don’t worry", "en")]
    [InlineData("so it was a mistake?", "en")]
    [InlineData("Bram 3", null)]
    public void A_line_tells_its_language(string line, string? language) => Assert.Equal(language, Ear.LanguageOf(line));

    [Theory]
    [InlineData("เราเป็น{role}นะ", "เราเป็นแม่มดนะ", "เราเป็น Zazovuda นะ")]
    [InlineData("เราสงสัย{seat} แล้วล่ะ", "เราสงสัยเบอร์ 7 แล้วล่ะ", "เราสงสัยเบอร์ 7 แล้วล่ะ")]
    public void Thai_joins_its_own_words_and_sets_foreign_ones_apart(string line, string own, string foreign)
    {
        var phrases = new Phrasebook(Options.DataFolder, "th");
        // Number(6) is read as 7, one above the seat's index. The Witch has a Thai name and is
        // joined to the words around it; Zazovuda stays in Latin letters and gets a space on both
        // sides. The second row has no role in it, so both results are alike.
        Assert.Equal((own, foreign), (phrases.Fill(line, phrases.Number(6), RoleCode.Witch), phrases.Fill(line, phrases.Number(6), RoleCode.Zazovuda)));
    }

    [Fact]
    public void Short_lines_go_on_with_what_was_said()
    {
        var talk = Talk();
        Assert.Equal(1, Say("Bram, who do you suspect?").To);
        talk.Note(1, new Remark(Topic.Suspects, 3), isOpen: true, "It's Tib.");
        // The bare "why?" takes its subject, seat 3, and its addressee, seat 1, from Bram's remark
        // just noted.
        Assert.Equal((Topic.AsksWhy, 3, 1), Core(Say("why?")));
        talk.Note(1, new Remark(Topic.Suspects, 3) { Why = Occasion.Guesses }, isOpen: true, "A feeling.");
        // "He" is still Tib, the last one spoken of.
        Assert.Equal((Topic.Trusts, 3), (Say("he is innocent") is var word ? word.Topic : default, word.Seat));
        // Naming only Ada repeats the earlier question: still why, still about seat 3, but now to
        // seat 2.
        Assert.Equal((Topic.AsksWhy, 3, 2), Core(Say("and you, Ada?")));

        // whoever calls himself the Seer has seen what he says of others
        var report = Say("I'm the Seer! Tib is a wolf");
        Assert.Equal((Topic.Found, 3, RoleCode.Zazovuda), (report.Topic, report.Seat, report.Role));
        // Even from one who calls himself the Seer, distrust stays a suspicion; only the plain
        // statement counts as a finding.
        Assert.Equal([Topic.Suspects, Topic.Found], new[] { "I don't trust Ada", "Ada is a wolf" }.Select(line => Say(line).Topic));
        Say("sorry, I lied, I'm not the Seer");
        // The same sentence that was a finding two lines above is a mere suspicion once the claim
        // is taken back.
        Assert.Equal(Topic.Suspects, Say("Ada is a wolf").Topic);
        Assert.Equal(Topic.SmallTalk, Say("Why did Tib vote for Ada? That's suspicious").Also[^1].Topic);

        // but others find out something, too
        Say("I'm the Aura Seer");
        Assert.Equal(Topic.Suspects, Say("I looked at Ada, she's evil").Topic);

        // a joke is over when he denies it, and a claim isn't
        Say("I'm a wolf");
        Assert.Equal([Topic.Recants, Topic.Denies], new[] { "lol no", "lol no" }.Select(line => Say(line).Topic));

        // Understands a line of seat 0 and then notes it, so that each call builds on all those
        // before it.
        Remark Say(string line)
        {
            var remark = talk.Understand(line, 0, Ear, [1, 2, 3]);
            talk.Note(0, remark, isOpen: true, line);
            return remark;
        }

        static (Topic, int, int) Core(Remark remark) => (remark.Topic, remark.Seat, remark.To);
    }

    [Theory]
    [InlineData("I checked Tib, he's evil", true)]
    [InlineData("I'm the Seer, I checked Tib, he's evil", false)]
    public void Who_has_only_told_of_a_look_may_be_somebody_else_than_the_Seer(string report, bool mayBe)
    {
        var talk = Talk();
        talk.Note(0, talk.Understand(report, 0, Ear, [1, 2, 3]), isOpen: true, report);
        // After a mere report, the claim to be the Aura Seer brings a Recants along among its
        // further remarks. After an open claim to be the Seer it brings none.
        Assert.Equal(mayBe, talk.Understand("I'm the Aura Seer", 0, Ear, [1, 2, 3]).Also.Any(static remark => remark.Topic == Topic.Recants));
    }

    [Theory]
    [InlineData(false, 3)]
    [InlineData(true, 2)]
    public void A_mediums_question_is_for_the_dead_by_night(bool isDay, int answers)
    {
        // Seat 3 is the only dead one.
        Seat[] seats = [.. Names.Take(4).Select(static (name, at) => new Seat(at, $"P{at}", name, RoleCode.Medium) { Alive = at < 3 })];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        // By day seats 2 and 3 are both offered, and the living 2 must be chosen over the dead 3.
        // By night only 3 is offered.
        Assert.Equal(answers, talk.Understand("what was your role?", 0, Ear, isDay ? [2, 3] : [3], isOpen: isDay).To);
    }

    [Theory]
    [InlineData("which owl?", true)]
    [InlineData("really?", true)]
    [InlineData("who do you suspect?", false)]
    public void A_tale_goes_on_when_somebody_takes_it_up(string line, bool goesOn)
    {
        var talk = Talk();
        talk.Note(1, new Remark(Topic.SmallTalk), isOpen: true, Tale);
        var heard = talk.Understand(line, 0, Ear, [1, 2, 3]);
        // Chat carries the tale itself when the line takes it up, be it by a word from it ("owl")
        // or by mere wonder ("really?"). A question about something else leaves it alone.
        Assert.Equal(goesOn, heard.Chat == Tale);

        // but only once
        Assert.NotEqual(Tale, talk.Understand(line, 0, Ear, [1, 2, 3]).Chat);
    }

    private const string Tale = "I named the village owl. She's called Gerald.";

    /// <summary>
    /// Gives each caller a new conversation of four living villagers, seats 0 to 3, so that no test
    /// hears what another has said.
    /// </summary>
    private static Conversation Talk(string language = "en") =>
        new(new Phrasebook(Options.DataFolder, language), [.. Names.Take(4).Select(static (name, at) => new Seat(at, $"P{at}", name, RoleCode.Villager))], new Random(1), new HashSet<string>());

    [Fact]
    public void Whoever_speaks_another_language_is_answered_in_it_and_followed_when_nobody_needs_the_old_one()
    {
        var (talk, asker) = (Talk("vi"), new Regulars(Options).Invite(1, new Random(1))[0]);
        talk.Expect(0, "vi");
        talk.Expect(2, "vi");
        Say(0, "I think Tib is lying");
        // One English line is enough for seat 0 to be answered in English, while seat 2, who has
        // said nothing yet, keeps Vietnamese.
        Assert.Equal(("en", "vi"), (Asked(0), Asked(2)));

        // a single line may be a joke
        Say(2, "who is the wolf?");
        // Nothing was expected of seat 1 and it has said nothing, so its answer shows the language
        // of the whole table.
        Assert.Equal("vi", Asked(1));
        Say(0, "I don't trust Tib");
        Say(2, "so who do you suspect?");
        // Now both who were expected to speak Vietnamese have said two lines in English, and the
        // table changes over.
        Assert.Equal("en", Asked(1));

        void Say(int person, string line)
        {
            var meaning = talk.Understand(line, person, Ear, []);
            talk.Note(person, meaning, isOpen: true, line);
            talk.Follow(meaning.Language!);
        }

        // The name of the one asked is cut out, so that only the phrase itself tells the language.
        string? Asked(int seat) => Ear.LanguageOf(talk.Find(Occasion.AsksOpinion, asker, new Remark(Topic.AsksSuspect, seat))!.Replace(Names[seat], ""));
    }

    /// <summary>Thai has no comma behind whom one speaks to, unless another player's name follows.</summary>
    [Theory]
    [InlineData("en", "It isn't me.", "Bram, it isn't me.")]
    [InlineData("en", "Beast Tamer? Not today!", "Bram, Beast Tamer? Not today!")]
    [InlineData("th", "ไม่ใช่เรา", "Bram ไม่ใช่เรา")]
    [InlineData("th", "เบอร์ 3 เงียบไป", "Bram, เบอร์ 3 เงียบไป")]
    public void An_answer_calls_whom_it_is_for(string language, string line, string said)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada" }.Select(static (name, at) => new Seat(at, $"P{at}", name, RoleCode.Villager))];
        // The first word is lowered behind the name ("It" to "it"), but a role's name keeps its
        // capitals, as "Beast Tamer" shows.
        Assert.Equal(said, new Conversation(new Phrasebook(Options.DataFolder, language), seats, new Random(1), new HashSet<string>()).Address(1, line, null));
    }

    [Theory]
    [InlineData("en")]
    [InlineData("vi")]
    [InlineData("th")]
    public void Nobody_repeats_a_joke_while_there_is_something_else_to_say(string language)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var book = new Phrasebook(Options.DataFolder, language);
        var (talk, village) = (new Conversation(book, seats, new Random(1), new HashSet<string>()), new Regulars(Options).Invite(12, new Random(1)));
        var all = book.ForAnybody("Guesses").Count();
        // Asks for twice as many guesses as there are lines, with the villagers taking turns. A
        // seat's number is replaced by its name, so that a line counts as the same whichever of
        // the two it uses.
        string[] said = [.. Enumerable.Range(0, 2 * all).Select(at => talk.Find(Occasion.Guesses, village[at % village.Count], new Remark(Topic.Suspects, 1), must: true, language)!.Replace(book.Number(1), "Bram"))];
        // The first round must use up every line once before any comes again.
        Assert.Equal(all, said.Take(all).Distinct().Count());

        // and then not what still hangs in the air
        Assert.All(said.Skip(all).Index(), line => Assert.DoesNotContain(line.Item, said.Skip(all + line.Index - 5).Take(5)));
    }

    [Theory]
    [InlineData("en")]
    [InlineData("vi")]
    [InlineData("th")]
    public void Nobody_speaks_of_voices_where_all_write(string language)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var book = new Phrasebook(Options.DataFolder, language);
        var village = new Regulars(Options).Invite(12, new Random(1));
        // Except takes away the lines anybody may say, and Any tells whether others are left. In
        // writing there must be none; aloud, at least one in forty tries.
        Assert.Equal([false, true], new[] { false, true }.Select(isAloud =>
        {
            var talk = new Conversation(book, seats, new Random(1), new HashSet<string>(), isAloud);
            return Enumerable.Range(0, 40).Select(at => talk.Find(Occasion.AnswersSilence, village[at % village.Count], new Remark(Topic.SmallTalk), must: true)!).Except(book.ForAnybody("AnswersSilence")).Any();
        }));
    }

    [Fact]
    public void Words_stay_in_the_room_where_they_are_spoken()
    {
        // The order of cards is the order of seats: the pack is 0 and 5, the Jailer 1, the Medium
        // 2 and the Hunter 8. All the seat numbers below rest on it.
        RoleCode[] cards = [RoleCode.Zazovuda, RoleCode.Jailer, RoleCode.Medium, RoleCode.Villager, RoleCode.Villager, RoleCode.Zazovuda, RoleCode.Villager, RoleCode.Villager, RoleCode.Hunter];
        var people = Enumerable.Range(0, cards.Length).Select(seat => new Participant(new PlayerCard("P" + seat, "P" + seat, 1, 0, 0, "EN", "", "", "", "Male"))).ToArray();
        var match = new Match(new MatchPlan("m", "TextMatch", people, cards, new Tempo(Quick: false, Text: true), new Phrasebook(Options.DataFolder, "en"), Ear), new Random(1));
        var heard = new List<(int Seat, InGameChatMessageData Line)>();
        foreach (var seat in match.Seats)
        {
            match.StreamOf(seat).Sent += packet =>
            {
                if (packet.Packet is InGameChatMessageData line)
                    heard.Add((seat.Index, line));
            };
        }

        match.Open();
        match.Seats.ToList().ForEach(match.Ready);
        Until(Stage.Night);
        // By night the pack hears its own. The villager at 3 reaches nobody, nor does the Medium
        // while nobody is dead.
        Assert.Equal("0 5", Hears(0));
        Assert.Equal("", Hears(3));
        Assert.Equal("", Hears(2));
        // This vote makes seat 4 the night's victim, the first of the dead in the lines that
        // follow.
        match.PackVote(match.Seats[0], 4);

        // the spirits greet whoever has just come to them
        Until(Stage.EndNight);
        Assert.Equal("2 4", Hears(2));
        Assert.Equal("0 5", Hears(0));

        Until(Stage.Day);
        Assert.Equal("0 1 2 3 4 5 6 7 8", Hears(3));
        Assert.Equal("4", Hears(4));

        // what was written at the last moment of the night is still for the dead, but no longer for the pack
        Assert.Null(SayTo(4, VoiceChannel.Hell));
        Assert.Equal([4], heard.Select(ear => ear.Seat));
        // A refused message gives back something other than null, while one that went through
        // gives null, as with the dead just above.
        Assert.NotNull(SayTo(0, VoiceChannel.Zazovudas));
        match.Cast(match.Seats[1], new Cast(AbilityCode.JailerJail, 5));

        Until(Stage.Night);
        Assert.Equal("1 5", Hears(1));
        // The Jailer's own copy bears his seat, but the prisoner's copy bears -1, so it doesn't
        // tell who speaks. The prisoner's lines bear his seat in both copies.
        Assert.Equal([1, -1], heard.Select(ear => ear.Line.SeatIdx));
        Assert.NotNull(match.ShowEmoji(match.Seats[1], "EmojiCool"));
        Assert.Equal("1 5", Hears(5));
        Assert.Equal([5, 5], heard.Select(ear => ear.Line.SeatIdx));
        // Seat 5 sits in jail this night, so the pack's other wolf is left talking to himself.
        Assert.Equal("0", Hears(0));
        Assert.Equal("2 4", Hears(2));
        Assert.Equal("2 4", Hears(4));

        // whom the last shot of the dead will hit still talks with the village until it falls
        match.Cast(match.Seats[8], new Cast(AbilityCode.HunterChooseTarget, 7));
        Until(Stage.Voting);
        // Everybody living but the Hunter votes for him, which brings on his last shot at seat 7.
        match.Seats.Where(seat => seat.Alive && seat.Index != 8).ToList().ForEach(seat => match.Vote(seat, 8));
        Until(Stage.EndVoting);
        Assert.Equal("0 1 2 3 4 5 6 7 8", Hears(7));
        Assert.Equal("4 8", Hears(8));
        // The shot falls only after the time of a wave; until then seat 7 counts as living, and
        // from then on it is heard by the dead alone.
        match.Agenda.RunUntil(match.Agenda.Now + TimeSpan.FromSeconds(match.Tempo.Wave));
        Assert.Equal("4 7 8", Hears(7));

        string? SayTo(int seat, VoiceChannel channel)
        {
            heard.Clear();
            return Requests.Run(match, match.Seats[seat], ClientOpCode.ActionSendMessage, new Dictionary<string, object?> { ["message"] = "hush", ["chanel"] = (int)channel });
        }

        // Goes on at least one step even if the stage is already the wanted one, and pings for
        // every seat before each step.
        void Until(Stage stage)
        {
            do
            {
                foreach (var seat in match.Seats)
                    match.Ping(seat);
                match.Agenda.RunUntil(match.Agenda.Next!.Value);
            }
            while (match.Referee.Stage != stage);
        }

        // Empties the list first, so that the result holds only those who got this one line, the
        // speaker included. An empty string means that nobody did.
        string Hears(int speaker)
        {
            heard.Clear();
            match.Say(match.Seats[speaker], "psst");
            return string.Join(' ', heard.Select(ear => ear.Seat));
        }
    }
}
