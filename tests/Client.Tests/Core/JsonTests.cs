/*
 * Fixes how the game reads and writes JSON through Utilities. A member that can't be read costs
 * itself and a logged error, while the rest of the record is kept; text that isn't one whole
 * record gives null. Sample carries preset values, so a test can tell a member that was left alone
 * from one that was read. The bed collects the log in which the errors are counted.
 */
using Newtonsoft.Json;

namespace Duskhollow.Client.Tests.Core;

public sealed class JsonTests : IDisposable
{
    private readonly TestBed bed = new();

    public void Dispose() => bed.Dispose();

    private sealed class Sample
    {
        /// <summary>
        /// The presets differ from what the tests send, so a 7 here means that nothing was taken
        /// over.
        /// </summary>
        public int number { get; set; } = 7;
        public long big { get; set; } = 8;
        public List<int> list { get; set; } = [1, 2, 3];
        public Sample? inner { get; set; }
        public Dictionary<BattleType, int> map { get; set; } = [];
        public string word { get; set; } = "kept";
        [JsonProperty("named")] public string? other { get; set; }
        public object? any { get; set; }
        public DateTime date { get; set; }
        public bool flag { get; set; }
    }

    /// <summary>
    /// Halves go to the even neighbour: 41.5 gives 42, but 2.5 gives 2. Text may have spaces around
    /// a whole number, yet "4.2" as text is refused. Null leaves the 7 without an error; a refused
    /// value leaves it too, with one error logged.
    /// </summary>
    [Theory]
    [InlineData("42", 42)]
    [InlineData("\" 42 \"", 42)]
    [InlineData("41.5", 42)]
    [InlineData("2.5", 2)]
    [InlineData("true", 1)]
    [InlineData("null", 7)]
    [InlineData("\"4.2\"", 7, 1)]
    [InlineData("99999999999", 7, 1)]
    [InlineData("{\"a\":[1,{}]}", 7, 1)]
    public void Whole_numbers_come_from_whatever_was_sent(string sent, int read, int errors = 0)
    {
        // The word stands after the number, so it is read just when the reader has found the end
        // of the faulty value, nested ones included.
        var sample = Utilities.DeserializeObject<Sample>($$"""{"number":{{sent}},"word":"after"}""")!;
        Assert.Equal((read, "after"), (sample.number, sample.word));
        Assert.Equal(errors, bed.Lines.Count(line => line.StartsWith("Error ApiSerializerSetting: ")));
    }

    [Fact]
    public void A_faulty_member_is_left_out_and_the_rest_is_kept()
    {
        // Faults are spread over a list, an inner record and a map, with good values after them,
        // so a reader that gave up at the first one would lose "end".
        var sample = Utilities.DeserializeObject<Sample>("""
            {"list":[4,"five",6],"inner":{"number":"x","word":"inside"},"map":{"Rank":1,"Nobody":2,"3":3},"big":"12","named":"n","unknown":{"a":1},
             "any":"2030-01-01T00:00:00Z","date":"2030-01-01T00:00:00Z","word":"end"}
            """)!;
        // The faulty element is dropped and leaves no gap or zero in its place.
        Assert.Equal([4, 6], sample.list);
        Assert.Equal((7, "inside"), (sample.inner!.number, sample.inner.word));
        // Keys of a map may be names or numbers: "3" is read as Friend, while the unknown name
        // Nobody loses its pair.
        Assert.Equal([BattleType.Rank, BattleType.Friend], sample.map.Keys);
        Assert.Equal((12L, "n", "end"), (sample.big, sample.other, sample.word));
        // A member without a type keeps the text as it was sent, although it looks like a date;
        // the one typed DateTime is converted.
        Assert.Equal("2030-01-01T00:00:00Z", sample.any);
        Assert.Equal(new DateTime(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc), sample.date);
    }

    [Theory]
    [InlineData("word")]
    [InlineData("date")]
    [InlineData("big")]
    [InlineData("flag")]
    [InlineData("list")]
    [InlineData("inner")]
    public void A_member_of_another_shape_costs_only_itself(string member)
    {
        // The first shape holds a "word" of its own, which must not be mistaken for the outer one.
        // A few shapes do fit, such as text for word; number has to arrive either way.
        foreach (var shape in (string[])["""{"a":[{"b":1}],"word":"no"}""", "[[1],{}]", "\"x\""])
            Assert.Equal(5, Utilities.DeserializeObject<Sample>($$"""{"{{member}}":{{shape}},"number":5}""")?.number);
    }

    /// <summary>
    /// Json.NET by default adds to a list that is already there, which would give 1, 2, 3, 9; here
    /// the sent list takes its place. Null counts as not sent.
    /// </summary>
    [Theory]
    [InlineData("""{"list":null}""", new[] { 1, 2, 3 })]
    [InlineData("""{"list":[9]}""", new[] { 9 })]
    [InlineData("{}", new[] { 1, 2, 3 })]
    public void Null_keeps_the_built_in_list_and_a_sent_one_replaces_it(string sent, int[] read) =>
        Assert.Equal(read, Utilities.DeserializeObject<Sample>(sent)!.list);

    /// <summary>
    /// Nulls in an array are dropped and the rest moves up, so four elements become two.
    /// </summary>
    [Fact]
    public void A_list_has_no_empty_places() =>
        Assert.Equal([1, 2], Utilities.DeserializeObject<Sample[]>("""[null,{"number":1},null,{"number":2}]""")!.Select(static sample => sample.number));

    /// <summary>
    /// Nothing half-read is handed out: with the closing brace missing, or with text after it, the
    /// result is null even though the number could be read.
    /// </summary>
    [Theory]
    [InlineData("no json")]
    [InlineData("")]
    [InlineData("[1,2]")]
    [InlineData("\"text\"")]
    [InlineData("{\"number\":1")]
    [InlineData("{\"number\":1,\"inner\":{\"word\":\"cut o")]
    [InlineData("{\"number\":1} and more")]
    public void What_is_no_record_gives_nothing(string sent) => Assert.Null(Utilities.DeserializeObject<Sample>(sent));

    /// <summary>
    /// An enum is written as its number when it is a value and as its name when it is a key: Normal
    /// gives 1, Rank gives "Rank". Nulls are written, not left out.
    /// </summary>
    [Fact]
    public void Writing_keeps_names_numbers_and_nulls() =>
        Assert.Equal("""{"_strDateTime":"","mode":1,"none":null,"map":{"Rank":1}}""",
            Utilities.SerializeObject(new { _strDateTime = "", mode = BattleType.Normal, none = (string?)null, map = new Dictionary<BattleType, int> { [BattleType.Rank] = 1 } }));
}
