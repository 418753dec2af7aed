using System.Globalization;

namespace Duskhollow;

/// <summary>After a message the send button rests for some seconds and counts them down.</summary>
internal sealed class SendPause(Button send, SceneObject waiting, Text number, int seconds)
{
    private const float Last = 0.5f;

    private Action? next;

    public bool Running { get; private set; }

    public async Task Count(Routine routine)
    {
        Show(true);
        for (var left = seconds; left >= 0; left--)
        {
            number.Value = left.ToString(CultureInfo.InvariantCulture);
            await routine.Seconds(left > 0 ? 1 : Last);
        }

        Show(false);
        var line = next;
        next = null;
        line?.Invoke();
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

    public void Show(bool running)
    {
        Running = running;
        waiting.SetActive(running);
        send.Object.SetActive(!running);
    }
}
