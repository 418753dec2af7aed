using System.Collections.Concurrent;
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>
/// Hears what people write. Players and cards become single letters, and <see cref="Examples"/> tell of which kind the rest
/// is: a <see cref="Topic"/>, or a section of the <see cref="Phrasebook"/> that answers it. Whoever is misunderstood adds
/// lines to "talk/said.*.tsv".
/// </summary>
internal sealed partial class Ear
{
    private static readonly ConcurrentDictionary<string, Ear> ears = new();
    private static readonly string[] Languages = ["en", "vi", "th"];

    /// <summary>These letters stand for players by their seats, and for cards by their codes. Nobody can type them.</summary>
    private const char Seats = '\uE000';
    private const char Cards = '\uE100';

    /// <summary>What ends no word. Thai does, which sets no blanks between them.</summary>
    private const string Letter = @"[\w-[\u0E00-\u0E7F]]";

    /// <summary>Somebody by his name or number.</summary>
    private const string Player = @"(?<who>[\uE000-\uE0FF]|[1-9]\d?)";

    /// <summary>A name that is a word in more examples needs its capital.</summary>
    private const int Common = 4;

    /// <summary>In so many examples a rare word may stand.</summary>
    private const int Rare = 25;

    /// <summary>So much clearer the whole of a sentence may be than its parts.</summary>
    private const float Loss = 0.1f;

    /// <summary>So long it leaves the machine to the first player, who is on his way home, unless somebody speaks before.</summary>
    private static readonly TimeSpan quiet = TimeSpan.FromSeconds(10);

    private readonly Dictionary<string, RoleCode> cards;
    private readonly Regex cardWords;

    /// <summary>Little words that are no examples, but tell who is meant, or where a thought ends.</summary>
    private readonly ILookup<string, string> little;
    private readonly Regex joints;

    /// <summary>What may stand before the number of a seat, and before a name.</summary>
    private readonly Regex seatNumber;
    private readonly Regex titles;

    /// <summary>"No Bram is the wolf" denies what others say, and not what follows.</summary>
    private readonly Regex exclaims;

    /// <summary>"But" and "omg bro" say nothing about whoever is named behind them.</summary>
    private readonly Regex opens;

    /// <summary>"I'm the Witch", or "Witch here" at the beginning.</summary>
    private readonly Regex claims;

    /// <summary>Whom a sentence is for: he stands before or behind it, beside a comma or "I'm the Witch".</summary>
    private readonly Regex calls;

    /// <summary>The kinds of lines, and in how many examples of each language a word stands. Learning them takes seconds.</summary>
    private readonly Lazy<(Examples Kinds, Dictionary<string, int[]> Uses)> lessons;

    private Ear(string dataFolder)
    {
        cards = TableFile.Read(Path.Combine(dataFolder, "talk", "roles.tsv"))
            .SelectMany(static row => row.Skip(1)
                .SelectMany(static name => new[] { name, Marks.Plain(name) })
                .Select(name => (Name: name.ToLowerInvariant(), Role: Enum.Parse<RoleCode>(row[0]))))
            .DistinctBy(static card => card.Name).ToDictionary(static card => card.Name, static card => card.Role);
        cardWords = Any(cards.Keys, "s?");
        little = TableFile.Read(Path.Combine(dataFolder, "talk", "little.tsv"))
            .SelectMany(static row => row.Skip(1).Select(word => (Kind: row[0], Word: word)))
            .ToLookup(static row => row.Kind, static row => row.Word);
        joints = new Regex($"[,;]|{Any(little["And"])}", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);

        // nobody calls himself a killer by the way
        var harmless = string.Concat(cards.Values.Distinct().Where(static card => !RoleRule.Kills(RoleRule.Of(card).Gang)).Select(static card => (char)(Cards + (int)card)));

        // but "Witch, please help" calls another one
        claims = new Regex(
            $@"({Any(little["Am"])}\s*[{harmless}]|^[{harmless}]\s*{Any(little["Here"])}(?!\s?{Any(little["Please"])}))",
            RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);
        calls = new Regex(
            $@"^@?{Player}\s*(?:[,:]\s*(?=\S)|(?={claims}))|(?:(?<=\S)\s*,|(?<={claims}))\s*{Player}(?=[.!?\s]*$)",
            RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);

        titles = Any(little["Title"]);
        seatNumber = new Regex($@"{Any(little["Number"])}\s*(?=\d)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);
        exclaims = Before(little["Oh"]);
        opens = Before(little["Oh"].Concat(little["But"]));
        lessons = new(() => Learn(Path.Combine(dataFolder, "talk")));
        Task.Delay(quiet).ContinueWith(_ => lessons.Value, TaskScheduler.Default);
    }

    private (Examples Kinds, Dictionary<string, int[]> Uses) Learn(string folder)
    {
        var said = Languages.SelectMany((language, place) =>
            TableFile.Read(Path.Combine(folder, $"said.{language}.tsv")).Select(row => (Kind: row[0], Line: row[1], Place: place))).ToArray();
        var uses = new Dictionary<string, int[]>();
        foreach (var (_, line, place) in said)
            foreach (var word in Marks.WordsOf(line).Select(Marks.Plain).Distinct())
                (uses.TryGetValue(word, out var counts) ? counts : uses[word] = new int[Languages.Length])[place]++;

        // whoever speaks of himself may call somebody: "it isn't me Bram" isn't about Bram
        var me = Any(little["Me"]);
        var calling = said
            .Where(static row => row.Kind is nameof(Topic.Claims) or nameof(Topic.Denies) or nameof(Topic.Recants))
            .Where(row => me.IsMatch(row.Line) && !row.Line.Contains("{a}"))
            .SelectMany(static row => new[] { row with { Line = $"{{a}} {row.Line}" }, row with { Line = $"{row.Line} {{a}}" } });
        return (new Examples(Prepare(said), Prepare(calling), GroupOf, Any(little["Not"])), uses);

        (string Kind, string Line)[] Prepare(IEnumerable<(string Kind, string Line, int Place)> rows) =>
        [
            .. rows.AsParallel().AsOrdered().Select(row =>
                (row.Kind, AsLearnt(NameCards(DropTitle(Gap().Replace(row.Line, static gap => gap.Value.StartsWith("{role}") ? "#" : "@"), "@"))))),
        ];
    }

    public static Ear Of(string dataFolder) => ears.GetOrAdd(dataFolder, static folder => new Ear(folder));

    /// <summary>The language of a line; null when it could be any.</summary>
    public string? LanguageOf(string line)
    {
        if (line.Any(Marks.IsThai))
            return "th";
        var votes = new double[Languages.Length];
        foreach (var word in Marks.WordsOf(line))
        {
            var isMarked = Marks.Plain(word) is var plain && plain != word;
            if (lessons.Value.Uses.TryGetValue(plain, out var counts))
                for (var language = 0; language < votes.Length; language++)
                    votes[language] += isMarked ? (Languages[language] == "vi" ? 3 : 0) : (double)counts[language] / counts.Sum();
        }

        var best = Array.IndexOf(votes, votes.Max());
        return votes[best] > 0.6 * votes.Sum() && votes[best] > 0.5 ? Languages[best] : null;
    }

    /// <summary>Whether people write a word seldom: whoever repeats it comes back to what somebody has said.</summary>
    public bool IsRare(string word) => word.Length > 2 && (!lessons.Value.Uses.TryGetValue(Marks.Plain(word), out var counts) || counts.Sum() <= Rare);

    /// <summary>Whether a line names another card than this one.</summary>
    public bool NamesOther(RoleCode card, string line) => NameCards(line).Any(letter => letter >= Cards && IsName(letter) && letter - Cards != (int)card);

    /// <summary>What a line says, thought by thought. Seat -1 leaves open who is meant, as "he" does; whoever says "me" means his own seat.</summary>
    public IReadOnlyList<Remark> Hear(string line, IReadOnlyList<string> names, int speaker)
    {
        var text = string.Concat(line.Normalize().Select(static letter =>
            char.IsSurrogate(letter) || char.GetUnicodeCategory(letter) == UnicodeCategory.PrivateUse ? '*'
            : letter is >= '๐' and <= '๙' ? (char)('0' + letter - '๐')
            : letter));
        text = seatNumber.Replace(NameSeats(NameCards(text), names, speaker), " ");
        var heard = new List<(string Said, Remark[] Remarks)>();
        foreach (var said in Sentence().Split(text).Where(static said => HasWords(said) || said.Contains('?')))
        {
            // "I checked Bram. He's a wolf!" tells of a look only as a whole
            var remarks = HearSentence(said, names.Count, speaker);
            if (heard is [.., var last]
                && (IsVague(last.Remarks) || IsVague(remarks))
                && $"{last.Said} {said}" is var both
                && HearSentence(both, names.Count, speaker) is var whole
                && Array.Exists(whole, static remark => remark is { Topic: Topic.Found, Seat: >= 0 }))
                heard[^1] = (both, whole);
            else
                heard.Add((said, remarks));
        }

        return [.. heard.SelectMany(static sentence => sentence.Remarks)];

        static bool IsVague(Remark[] remarks) => Array.TrueForAll(remarks, static remark => remark is
            { Topic: Topic.SmallTalk, Chat: null }
            or { Topic: Topic.Suspects or Topic.Trusts or Topic.Found, Seat: < 0 });
    }

    /// <summary>"Bram is a wolf im the Seer" says two things, and "he thinks im the Seer" doesn't.</summary>
    private Remark[] HearSentence(string said, int seats, int speaker)
    {
        var (called, rest) = (-1, said.Trim());

        // what an example says stays as it is: "hey Bram" greets him
        if (lessons.Value.Kinds.KindOf(AsLearnt(rest)) is null)
            rest = opens.Replace(FullForm().Replace(rest, static form => string.Concat(form.Groups["kept"].Captures)), "");

        // "Bram, are you there?", "are you there, 2?", "Bram im the Witch"
        if (calls.Match(rest) is { Success: true } call
            && (int.TryParse(call.Groups["who"].Value, out var number) ? number : call.Groups["who"].Value[0] - Seats + 1) is var seat
            && seat <= seats)
            (called, rest) = (seat - 1, rest.Remove(call.Index, call.Length));

        var whole = HearThoughts(rest, seats, speaker, called);
        string[] parts = [.. claims.Split(rest).Where(HasWords)];

        // the examples know a Seer's report as one thing, but "I'm the Witch, Bram is a wolf" is none
        if (parts.Length < 2
            || whole[0].IsQuestion
            || lessons.Value.Kinds.KindOf(AsLearnt(rest)) is not (null or nameof(Topic.Found) or nameof(Topic.Cleared)))
            return whole;
        Remark[][] heard = [.. parts.Select(part => HearThoughts(part, seats, speaker, called))];

        // whoever begins with his card has said it, whatever follows
        return Array.TrueForAll(heard, IsClear) || (!IsClear(whole) && claims.IsMatch(parts[0]))
            ? [.. heard.Where(IsClear).SelectMany(static part => part)]
            : whole;
    }

    private Remark[] HearThoughts(string said, int seats, int speaker, int called)
    {
        var whole = Think(said, seats, speaker, called);
        var parts = joints.Split(said)
            .Where(HasWords)
            .Select(part => Think(part, seats, speaker, called)).ToArray();

        // several thoughts are each as clear as the whole, and differ; but "Witch, poison Bram" is one
        var isCut = parts.Length > 1
            && !joints.Split(said).Any(static part => part.Trim(' ', '.', '!', '?') is [var only] && IsName(only))
            && parts.All(part => IsClear(part.Remarks) && part.Share >= whole.Share - Loss)
            && parts.Select(static part => part.Remarks[0])
                .DistinctBy(remark => (remark.Topic, remark.Chat, remark.IsQuestion ? -1 : remark.Seat < 0 ? whole.Remarks[0].Seat : remark.Seat))
                .Count() > 1;
        return isCut ? [.. parts.SelectMany(static part => part.Remarks)] : whole.Remarks;
    }

    /// <summary>
    /// What a thought says, and how clear that is. Where a number could also count something, the clearer meaning holds. When
    /// both mean the same, and nobody else is named, it's the number of a seat.
    /// </summary>
    private (Remark[] Remarks, float Share) Think(string text, int seats, int speaker, int called)
    {
        var (kind, share) = lessons.Value.Kinds.Guess(AsLearnt(text));
        var named = Number().Replace(text, number =>
            int.Parse(number.Value, CultureInfo.InvariantCulture) is var seat && seat > 0 && seat <= seats && seat - 1 != speaker
                ? $"{(char)(Seats + seat - 1)}"
                : number.Value);
        var lacksName = kind != nameof(Topic.SmallTalk) && !text.Any(IsSeat);
        if (named != text
            && lessons.Value.Kinds.Guess(AsLearnt(named)) is var guess
            && (guess.Share >= share || (lacksName && GroupOf(guess.Kind) == GroupOf(kind))))
            (text, kind, share) = (named, guess.Kind, guess.Share);

        // "Bram" is a vote, and "Bram?" wants to hear him, but a face or a heart behind his name is neither
        if (!text.Any(char.IsLetterOrDigit) && text.Count(IsName) == 1 && text.Trim(' ', '.', '!', '?', ',') is [var only, ..] && IsSeat(only))
        {
            return ([text.Contains('?') ? new Remark(Topic.AsksSuspect) { To = only - Seats }
                : text.AsSpan().ContainsAny("*❤♥♡❣☺☹^") ? new Remark(Topic.SmallTalk, only - Seats)
                : new Remark(Topic.CallsForVote, only - Seats) { To = called }], 1);
        }

        return (share < Needed(kind)
            ? [new Remark(Topic.SmallTalk, text.Where(IsSeat).Select(static letter => letter - Seats).FirstOrDefault(-1)) { To = called }]
            : Read(kind, text, speaker, called), share);
    }

    /// <summary>Puts together what a kind of line says of those whom it names.</summary>
    private Remark[] Read(string kind, string text, int speaker, int called)
    {
        int[] seats = [.. text.Where(IsSeat).Select(static letter => letter - Seats).Distinct()];
        RoleCode[] named = [.. text.Where(static letter => letter >= Cards && IsName(letter)).Select(static letter => (RoleCode)(letter - Cards))];
        var (role, isFirst) = (named.FirstOrDefault(RoleCode.Unknown), text.TrimStart() is [var first, ..] && IsSeat(first));
        if (!Enum.TryParse<Topic>(kind, out var topic))
            return [new Remark(Topic.SmallTalk, seats.FirstOrDefault(called), role) { Chat = kind, To = called >= 0 ? called : seats.FirstOrDefault(-1) }];

        switch (topic)
        {
            case Topic.SmallTalk:
                return [new Remark(topic, seats.FirstOrDefault(-1), role) { To = called }];
            case Topic.Claims:
                // "the Seer is dead, I'm the Medium" names two cards
                role = claims.Match(text) is { Success: true } own ? (RoleCode)(own.Value.First(IsName) - Cards) : role;
                return [new Remark(topic, Role: role == RoleCode.Unknown ? RoleCode.Villager : role) { To = called }];
            case Topic.Recants or Topic.Denies:
                return [new Remark(topic, Role: role) { To = called >= 0 ? called : seats.FirstOrDefault(-1) }];
            case Topic.SameSide or Topic.OtherSides:
                return seats is [var one, var other] ? [new Remark(topic, one) { Other = other }] : [new Remark(Topic.SmallTalk)];
            case Topic.Suspects or Topic.CallsForVote or Topic.Trusts or Topic.Found or Topic.Cleared:
                // "Ada, vote Tib" is for her, but "Ada voted against Tib" is about none of the two
                if (topic == Topic.CallsForVote && called < 0 && isFirst && seats.Length == 2 && !Together().IsMatch(joints.Replace(text, ",")))
                    (called, seats) = (seats[0], seats[1..]);
                if (seats.Length > 1 && !Together().IsMatch(joints.Replace(text, ",")))
                    return [new Remark(Topic.SmallTalk, seats[0]) { To = called }];
                var card = named.LastOrDefault(
                    card => card != RoleCode.Seer && RoleRule.Kills(RoleRule.Of(card).Gang) == (topic == Topic.Found),
                    RoleCode.Unknown);
                role = topic == Topic.Found && card == RoleCode.Unknown ? RoleCode.Zazovuda
                    : topic == Topic.Cleared && card == RoleCode.Unknown ? RoleCode.Villager
                    : topic is Topic.Found or Topic.Cleared ? card
                    : RoleCode.Unknown;
                return [.. seats.DefaultIfEmpty(called).Select(seat => new Remark(topic == Topic.Cleared ? Topic.Found : topic, seat, role) { To = called })];

            // "Bram what do you think of Ada", "do you trust me Bram" and "Bram why" are for him; "why Bram" and "Bram right" are about him
            case Topic.AsksOpinion or Topic.AsksWhy or Topic.AsksVoters or Topic.AsksDead or Topic.AsksGuard or Topic.AsksStrike:
                var saysMe = Says(text, "Me");
                var calls = saysMe
                    ? isFirst || topic is Topic.AsksWhy or Topic.AsksVoters or Topic.AsksGuard || IsComplete(text, kind)
                    : isFirst && topic == Topic.AsksWhy && IsComplete(text, kind);
                if (calls && seats.Length == 1)
                    (called, seats) = (called >= 0 ? called : seats[0], []);

                // nobody else is named in "he is lying" and "do you trust me?"
                var meant = seats.Length > 0 ? seats[^1] : Says(text, "Him") || !saysMe ? -1 : speaker;
                return [new Remark(topic, meant, role)
                {
                    To = called >= 0 ? called : isFirst && seats.Length > 1 ? seats[0] : -1,
                    Other = called < 0 && !isFirst && seats.Length > 1 ? seats[0] : -1,
                }];
            default:
                return [new Remark(topic, seats.Length > 1 ? seats[0] : -1, role)
                {
                    To = called >= 0 ? called : seats.Length == 1 ? seats[0] : -1,
                    Other = seats.Length > 1 ? seats[1] : -1,
                }];
        }
    }

    /// <summary>Whether the examples know a question without the name in it, too.</summary>
    private bool IsComplete(string text, string kind) =>
        lessons.Value.Kinds.KindOf(AsLearnt(string.Concat(text.Where(static letter => !IsSeat(letter))))) == kind;

    /// <summary>So much has to speak for a kind: most where it would change minds, least in small talk.</summary>
    private static float Needed(string kind) =>
        !Enum.TryParse<Topic>(kind, out var topic) ? 0.35f
        : topic is Topic.SmallTalk ? 0
        : topic is > Topic.SmallTalk and < Topic.AsksSuspect and not Topic.Denies ? 0.8f
        : 0.5f;

    private static string GroupOf(string kind) => kind switch
    {
        nameof(Topic.CallsForVote) or nameof(Topic.Found) => nameof(Topic.Suspects),
        nameof(Topic.Cleared) => nameof(Topic.Trusts),
        _ => kind,
    };

    /// <summary>A text as the examples know it: "@" for players, "#" for cards, and one word for those who kill.</summary>
    private string AsLearnt(string text) => exclaims.Replace(
        Several().Replace(
            string.Concat(text.Select(static letter =>
                IsSeat(letter) ? "@"
                : !IsName(letter) ? $"{letter}"
                : RoleRule.Kills(RoleRule.Of((RoleCode)(letter - Cards)).Gang) ? " wolf"
                : "#")),
            "@"),
        "");

    private string NameCards(string text) => cardWords.Replace(text, word =>
        $"{(char)(Cards + (int)(cards.TryGetValue(word.Value.ToLowerInvariant(), out var card) ? card : cards[word.Value[..^1].ToLowerInvariant()]))}");

    /// <summary>Puts letters in the place of players, also where only a part of the name stands, or one without its marks.</summary>
    private string NameSeats(string text, IReadOnlyList<string> names, int speaker)
    {
        var called = names.Index().Select(static name => (Word: name.Item, Seat: name.Index))
            .Concat(names.Index().SelectMany(static name => name.Item.Split(' ').Skip(1).Select(word => (Word: word, Seat: name.Index))))
            .SelectMany(static name => new[] { name, (Word: Marks.Plain(name.Word.ToLowerInvariant()), name.Seat) })
            .Where(name => name.Word.Length > 1 && name.Seat != speaker)
            .DistinctBy(static name => name.Word.ToLowerInvariant())
            .ToDictionary(static name => name.Word.ToLowerInvariant(), static name => name.Seat);

        if (called.Count == 0)
            return text;

        // "brams a wolf"
        var spoken = Any(called.Keys, "s?");
        return spoken.Replace(DropTitle(text, $"{spoken}"), word =>
        {
            var isWhole = called.TryGetValue(word.Value.ToLowerInvariant(), out var seat);
            return (char.IsLower(word.Value[0]) || !isWhole)
                && lessons.Value.Uses.TryGetValue(Marks.Plain(word.Value.ToLowerInvariant()), out var counts)
                && counts.Sum() > Common
                ? word.Value
                : $"{(char)(Seats + (isWhole ? seat : called[word.Value[..^1].ToLowerInvariant()]))}";
        });
    }

    /// <summary>Begins a sentence with the bare name, where it says "Anh Bram": that calls Bram, and no Đức Anh.</summary>
    private string DropTitle(string text, string name) =>
        Regex.Replace(text, $@"(?:^|(?<=[.!?]\s)){titles}\s*(?={name})", "", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);

    private bool Says(string text, string kind) => little[kind].Any(word =>
        Regex.IsMatch(text, $"(?<!{Letter}){word}(?!{Letter})", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant));

    /// <summary>
    /// Finds all of these words that stand in front of somebody, or of "he is". It never goes back to fewer of them: where one
    /// begins another, as in "nhưng mà", a long row would take hours.
    /// </summary>
    private Regex Before(IEnumerable<string> words) =>
        new(
            $@"^\s*(?>(?:{Any(words)}[\s,]+)+)(?=(?:[@\uE000-\uE0FF]|{Any(little["Then"])})\s*[^\s.!])",
            RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);

    /// <summary>Finds any of these words, the longest first.</summary>
    private static Regex Any(IEnumerable<string> words, string ending = "") =>
        new(
            $"(?<!{Letter})(?:{string.Join('|', words.OrderByDescending(static word => word.Length).Select(Regex.Escape))}){ending}(?!{Letter})",
            RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);

    private static bool HasWords(string text) => text.Any(static letter => char.IsLetterOrDigit(letter) || IsName(letter));

    private static bool IsClear(Remark[] remarks) => Array.TrueForAll(remarks, static remark => remark is not { Topic: Topic.SmallTalk, Chat: null });

    private static bool IsName(char letter) => letter is >= Seats and < '\uF000';

    private static bool IsSeat(char letter) => letter is >= Seats and < Cards;

    /// <summary>"Do not", and at the beginning "I am" and "it is": most people write "dont", "im" and "its". Elsewhere the examples know both.</summary>
    [GeneratedRegex(@"^(?:(?<kept>i) a(?<kept>m)|(?<kept>it) i(?<kept>s))(?= \S)|\b(?<kept>do|does|did) (?<kept>n)o(?<kept>t)\b", RegexOptions.IgnoreCase)]
    private static partial Regex FullForm();

    [GeneratedRegex(@"\{\w+\}s?")]
    private static partial Regex Gap();

    [GeneratedRegex(@"(?<=[.!?])\s+|\n")]
    private static partial Regex Sentence();

    [GeneratedRegex($@"(?<!{Letter}|[.,])\d{{1,2}}(?!{Letter}|%|[.,]\d)")]
    private static partial Regex Number();

    /// <summary>All players stand beside each other, as in "Ada, Tib".</summary>
    [GeneratedRegex(@"^[^\uE000-\uE0FF]*[\uE000-\uE0FF](?:\s*,\s*[\uE000-\uE0FF])+[^\uE000-\uE0FF]*$")]
    private static partial Regex Together();

    [GeneratedRegex(@"@(?:[\s,]*@)+")]
    private static partial Regex Several();
}
