namespace Duskhollow;

/// <summary>One light on the rim of a wheel.</summary>
public sealed class SpinLight : Component
{
    [FromTemplate] private Image _light = null!;

    private Tween? _seqOnThenOff;

    public void On(float duration) => _light.FadeTo(1, duration);

    public void Off(float duration) => _light.FadeTo(0, duration);

    /// <summary>Lights up, stays for a moment and goes out slowly.</summary>
    public void OnThenOff(float duration) =>
        _seqOnThenOff = new Sequence(this).Append(_light.FadeTo(1, duration)).Wait(duration).Append(_light.FadeTo(0, 2 * duration));

    /// <summary>Stays as bright as it is.</summary>
    public void StopAllAnimation()
    {
        _seqOnThenOff?.Kill();
        _light.StopTweens();
    }
}

/// <summary>Lets the lights of a wheel play together: while it waits, while it turns, and when it has stopped.</summary>
public sealed class WheelLights : Component
{
    private const float Rest = 0.5f;
    private const float Blinking = 0.2f;

    private SpinLight[] lights = [];
    private float pace;
    private Routine? playing;

    /// <param name="pace">Seconds from one light to the next while the wheel turns.</param>
    public static WheelLights Of(Component wheel, SpinLight[] lights, float pace)
    {
        var made = wheel.Object.Add<WheelLights>();
        (made.lights, made.pace) = (lights, pace);
        return made;
    }

    /// <summary>Every other one shines, in turns.</summary>
    public void Wait() => Play(async routine =>
    {
        for (var odd = 0; ; odd = 1 - odd)
        {
            for (var i = 0; i < lights.Length; i++)
                if (i % 2 == odd)
                    lights[i].On(0.1f);
                else
                    lights[i].Off(0.1f);
            await routine.Seconds(Rest);
        }
    });

    /// <summary>One after the other.</summary>
    public void Chase() => Play(async routine =>
    {
        foreach (var light in lights)
            light.Off(0.05f);
        await routine.Seconds(0.05f);
        for (var i = 0; lights.Length > 0; i = (i + 1) % lights.Length)
        {
            lights[i].OnThenOff(pace);
            await routine.Seconds(pace);
        }
    });

    /// <summary>All at once.</summary>
    public void Blink() => Play(async routine =>
    {
        while (true)
        {
            foreach (var light in lights)
                light.On(Blinking);
            await routine.Seconds(Blinking);
            foreach (var light in lights)
                light.Off(Blinking);
            await routine.Seconds(Blinking);
        }
    });

    private void Play(Func<Routine, Task> body)
    {
        playing?.Stop();
        foreach (var light in lights)
            light.StopAllAnimation();
        if (Running)
            playing = Start(body);
    }
}
