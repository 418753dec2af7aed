namespace Duskhollow;

/// <summary>A chat as running text, which keeps the newest lines. Each is a text of its own, so that a new one costs no more when there are many.</summary>
internal sealed class RunningLog(Pattern<Text> line, Scroll place)
{
    // people may sit together for a whole evening
    private const int MostLines = 200;

    private readonly Queue<Text> lines = [];

    public void Add(string text)
    {
        var added = line.Copy(place);
        added.Value = $"<color=#FFFFFF>{text}</color>";
        lines.Enqueue(added);
        if (lines.Count > MostLines)
            lines.Dequeue().Object.DestroyNow();
    }
}
