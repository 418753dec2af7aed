namespace Duskhollow;

/// <summary>A chat as one running text, which keeps the newest lines.</summary>
internal sealed class RunningLog(Text text)
{
    // people may sit together for a whole evening
    private const int MostLines = 200;

    private readonly Queue<string> lines = [];

    /// <param name="line">Tags that it leaves open end with it.</param>
    public void Add(string line)
    {
        lines.Enqueue($"<color=#FFFFFF></b></i>{line}</color>");
        if (lines.Count > MostLines)
            lines.Dequeue();
        text.Value = string.Join('\n', lines);
    }
}
