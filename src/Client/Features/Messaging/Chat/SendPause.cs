using System.Globalization;

namespace Duskhollow;

/// <summary>After a message the send button rests for some seconds.</summary>
internal sealed class SendPause(Button send, SceneObject waiting, Text? number = null, int seconds = 0)
{
    private const float Last = 0.5f;

    private readonly Queue<(string Line, Action<string> Send)> later = [];

    public bool Running { get; private set; }

    /// <summary>Rests for a while.</summary>
    public async Task Rest(Routine routine, float length)
    {
        Show(true);
        await routine.Seconds(length);
        End();
    }

    /// <summary>Rests, and counts the seconds down.</summary>
    public async Task Count(Routine routine)
    {
        Show(true);
        for (var left = seconds; left >= 0; left--)
        {
            number!.Value = left.ToString(CultureInfo.InvariantCulture);
            await routine.Seconds(left > 0 ? 1 : Last);
        }

        End();
    }

    /// <summary>Sends a line. When it's too early it goes out after the pause, and the next one can be written meanwhile.</summary>
    public void Send(string line, Action<string> now, Action<string>? afterwards = null)
    {
        if (Running)
            later.Enqueue((line, afterwards ?? now));
        else
            now(line);
    }

    /// <summary>The chat closes: whoever still hears the player gets what waits.</summary>
    public void SendRest(Action<string> send)
    {
        while (later.TryDequeue(out var next))
            send(next.Line);
    }

    /// <summary>The chat has opened, and nothing waits.</summary>
    public void Clear()
    {
        later.Clear();
        Show(false);
    }

    private void End()
    {
        Show(false);
        if (later.TryDequeue(out var next))
            next.Send(next.Line);
    }

    private void Show(bool running)
    {
        Running = running;
        waiting.SetActive(running);
        send.Object.SetActive(!running);
    }
}
