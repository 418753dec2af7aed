using System.Globalization;

namespace Duskhollow;

/// <summary>After a message the send button rests for some seconds and counts them down.</summary>
internal sealed class SendPause(Button send, SceneObject waiting, Text number, int seconds)
{
    private const float Last = 0.5f;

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
    }

    public void Show(bool running)
    {
        Running = running;
        waiting.SetActive(running);
        send.Object.SetActive(!running);
    }
}
