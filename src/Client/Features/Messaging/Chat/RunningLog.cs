namespace Duskhollow;

/// <summary>A chat as running text, which keeps the newest lines. Each is a text of its own, so that a new one costs no more when there are many.</summary>
internal sealed class RunningLog(Pattern<Text> line, Scroll place)
{
    // people may sit together for a whole evening
    private const int MostLines = 200;

    private readonly List<Text> lines = [];

    public Text Add(string text)
    {
        var added = line.Copy(place);
        added.Value = $"<color=#FFFFFF>{text}</color>";
        lines.Add(added);
        if (lines.Count > MostLines)
            Remove(lines[0]);
        return added;
    }

    public void Remove(Text line)
    {
        if (lines.Remove(line))
            line.Object.DestroyNow();
    }
}
