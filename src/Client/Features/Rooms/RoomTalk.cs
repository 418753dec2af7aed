using Newtonsoft.Json.Linq;

namespace Duskhollow;

/// <summary>What has gone on in the player's room since they came: also while they were in a match, their line was down or the window was closed.</summary>
public sealed class RoomTalk
{
    private const int MostLines = 200;

    private readonly Queue<string> lines;
    private List<(int Number, JObject Line)> unheard = [];
    private int heard;

    public RoomTalk() => lines = [];

    private RoomTalk(Kept kept) => (lines, heard, Announced) = (new(kept.Lines), kept.Told, kept.Announced);

    /// <summary>All that the room's chat has shown, oldest first.</summary>
    public IReadOnlyCollection<string> Lines => lines;

    /// <summary>What the player has begun to write there.</summary>
    public string Draft { get; set; } = "";

    /// <summary>The talk of the last room, as its chat has shown it before the window was closed.</summary>
    public static RoomTalk Saved() =>
        Utilities.DeserializeObject<Kept>(DataManager.GetString(SaveTag.PWF_Talk)) is { } kept ? new(kept) : new();

    public static void Forget() => DataManager.DeleteKey(SaveTag.PWF_Talk);

    /// <summary>Those whose coming was told and who are still there: their names by id.</summary>
    public Dictionary<string, string> Announced { get; } = [];

    /// <summary>The number of the last line that the room's chat has shown.</summary>
    public int Told => unheard is [var next, ..] ? next.Number - 1 : heard;

    public void Note(string line)
    {
        lines.Enqueue(line);
        if (lines.Count > MostLines)
            lines.Dequeue();
        DataManager.SetString(SaveTag.PWF_Talk, Utilities.SerializeObject(new Kept(lines, Told, Announced)));
    }

    /// <summary>Whether a line of this number is heard for the first time. The room repeats its last ones for whoever comes back.</summary>
    public bool IsNew(int number)
    {
        if (number <= heard)
            return false;
        heard = number;
        return true;
    }

    /// <summary>Keeps what was said while no room showed.</summary>
    public void Keep(int number, JObject line) => unheard.Add((number, line));

    public IReadOnlyList<(int Number, JObject Line)> TakeUnheard()
    {
        var missed = unheard;
        unheard = [];
        return missed;
    }

    private sealed record Kept(IReadOnlyCollection<string> Lines, int Told, Dictionary<string, string> Announced);
}
