namespace Duskhollow.LocalService;

/// <summary>What villagers tell in passing, and who comes back to it: "First my marrow goes missing!" "What marrow?"</summary>
internal sealed partial class Conversation
{
    /// <summary>The remarkable words of each villager, and when he has said them last.</summary>
    private readonly Dictionary<int, Dictionary<string, int>> tales = [];

    /// <summary>Keeps what is worth a question about something that a villager says by the way.</summary>
    private void Keep(int speaker, string line)
    {
        if (!tales.TryGetValue(speaker, out var words))
            tales[speaker] = words = [];
        foreach (var word in book.Remarkable(line))
            words[word] = lines;
    }

    /// <summary>Whoever takes up such a word asks for the rest of the tale, as long as the line says nothing about the match.</summary>
    private Remark AskForMore(Remark remark, Saying saying)
    {
        if (!remark.IsIdle)
            return remark;
        string[] words = [.. book.Remarkable(saying.Nameless)];
        var called = remark.To >= 0 ? remark.To : remark.Seat;
        var teller = saying.Computers.Where(seat => (called < 0 || called == seat) && tales.ContainsKey(seat))
            .Select(seat => (Seat: seat, At: words.Max(word => (int?)tales[seat].GetValueOrDefault(word, -1)) ?? -1)).Where(static told => told.At >= 0)
            .OrderByDescending(static told => told.At).Select(static told => told.Seat).FirstOrDefault(-1);

        // who stands accused is asked about that; and a word in passing is an echo only while the tale is fresh
        return teller < 0 || IsAbout(teller) || (remark.Topic == Topic.SmallTalk && called < 0 && saying.Thread.With != teller) ? remark
            : new Remark(Topic.Asks) { Question = Question.More, To = teller, ByPerson = true, Language = remark.Language };
    }
}
