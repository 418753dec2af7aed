using System.Globalization;

namespace Duskhollow;

/// <summary>After a message the send button rests for some seconds.</summary>
internal sealed class SendPause(Button send, SceneObject waiting, Text? number = null, int seconds = 0)
{
    private const float Last = 0.5f;

    /// <summary>Whether it's too early for the next line.</summary>
    public bool Running { get; private set; }

    /// <summary>Rests for a while.</summary>
    public async Task Rest(Routine routine, float length)
    {
        Show(true);
        await routine.Seconds(length);
        Show(false);
    }

    /// <summary>Rests, and counts the seconds down. From zero on Return sends again, and a moment later the button is back.</summary>
    public async Task Count(Routine routine)
    {
        Show(true);
        for (var left = seconds; left > 0; left--)
        {
            number!.Value = left.ToString(CultureInfo.InvariantCulture);
            await routine.Seconds(1);
        }

        number!.Value = "0";
        Running = false;
        await routine.Seconds(Last);
        if (!Running)
            Show(false);
    }

    /// <summary>The chat has opened.</summary>
    public void Clear() => Show(false);

    private void Show(bool running)
    {
        Running = running;
        waiting.SetActive(running);
        send.Object.SetActive(!running);
    }
}
