using System.Globalization;

namespace Duskhollow;

/// <summary>After a message the send button rests for some seconds.</summary>
internal sealed class SendPause(Button send, SceneObject waiting, Text? number = null, int seconds = 0)
{
    private const float Last = 0.5f;

    private Action? next;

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

    /// <summary>Whether it's too early for a line. It goes out after the pause then, unless the player writes on.</summary>
    public bool Delays(Func<string> written, Action send)
    {
        if (!Running)
            return false;
        var line = written();
        next = () =>
        {
            if (written() == line)
                send();
        };
        return true;
    }

    private void End()
    {
        Show(false);
        var line = next;
        next = null;
        line?.Invoke();
    }

    public void Show(bool running)
    {
        Running = running;
        waiting.SetActive(running);
        send.Object.SetActive(!running);
    }
}
