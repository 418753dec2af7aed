namespace Duskhollow.Engine;

public partial class Effect
{
    private Part part = Part.Whole;
    private float elapsed;
    private int told;
    private float rounds;
    private bool completed;
    private string? trigger;
    private string? state;

    /// <summary>It has begun to play: the whole effect (an empty name) or a part of it.</summary>
    public event Action<string>? Started;

    /// <summary>The same part is over. What goes round and round never is.</summary>
    public event Action<string>? Completed;

    /// <summary>Something that the effect calls out at a moment, such as "bear_paw_end". The nearest component around that has an operation of that name is called, too.</summary>
    public event Action<string>? Happened;

    /// <summary>It plays a sound, by its name. Whoever listens takes care of it; otherwise the whole game is told.</summary>
    public event Action<string>? Sounded;

    /// <summary>Whether it begins by itself when it appears.</summary>
    public bool PlaysByItself { get; set; } = true;

    public bool IsPlaying { get; private set; }

    /// <summary>1 is as fast as it was made.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>For so many seconds it begins again and again, as a fountain does; null plays it once.</summary>
    public float? Duration { get; set; }

    /// <summary>How often it begins in a second while that lasts; by default whenever the last one is over.</summary>
    public float? Rate { get; set; }

    /// <summary>Seconds since its start.</summary>
    public float Time
    {
        get => elapsed;
        set
        {
            elapsed = value;
            SkipEvents();
            Moved();
        }
    }

    /// <summary>Plays it from the start.</summary>
    public void Play()
    {
        state = null;
        Find();
        Begin(Part.Whole with { From = timeline?.Begin ?? 0 });
    }

    /// <summary>
    /// Plays a part or a state of it. "start" or "animation" goes up to its loop and stays there, "loop" is the loop alone; a
    /// thing that is thrown has a "flight" and a "finish". Any other name is that of an effect whose key ends with it, as
    /// "door/Open" stands beside "door/Shut".
    /// </summary>
    /// <param name="again">Whether it begins anew when it is over.</param>
    /// <returns>False when it has none of that name.</returns>
    public bool Play(string name, bool again = false)
    {
        if (StateOf(name) is { } key)
        {
            state = key;
            Find();
            Begin(new Part(name, 0, again ? timeline!.Length : float.PositiveInfinity, again));
        }
        else if (name is "start" or "animation" && timeline is not null)
        {
            Begin(new Part(name, 0, timeline.Length, again));
        }
        else if (name == "loop" && timeline?.Loop is { } loop)
        {
            Begin(new Part(name, loop.From, again ? float.PositiveInfinity : loop.To, again));
        }
        else if (name is "flight" or "finish" && timeline?.Throw is { } thrown)
        {
            // what happens on arrival belongs to the finish
            var arrival = thrown.Delay + thrown.Fly;
            Begin(name == "flight" ? new Part(name, 0, arrival - 0.001f, again) : new Part(name, arrival, float.PositiveInfinity, again));
        }
        else
        {
            return false;
        }

        return true;
    }

    /// <summary>Fires a trigger: the element around gets the word as its state, in place of the last one, and the state of that name plays, or else the effect from its start.</summary>
    public void Trigger(string word)
    {
        if (trigger is not null)
            Outer?.SetState(trigger, false);
        Outer?.SetState(trigger = word);
        if (!Play(word))
            Play();
    }

    /// <summary>Ends it at once: nothing of it shows any more.</summary>
    public void Stop()
    {
        IsPlaying = false;
        GiveBack();
        Moved();
    }

    /// <summary>Starts what plays over.</summary>
    public void Rewind()
    {
        if (IsPlaying)
            Begin(part);
    }

    /// <summary>Jumps to the last picture of what plays, which ends it as usual.</summary>
    public void JumpToEnd()
    {
        if (IsPlaying && !completed)
            Advance(Math.Max(0, Math.Min(part.To, timeline!.Length) - elapsed) + 1e-4f);
    }

    protected override void OnActivated()
    {
        if (!PlaysByItself)
            return;
        state = null;
        Find();
        if (Written("part") is not { Length: > 0 } name || !Play(name))
            Play();
    }

    protected override void OnDeactivated()
    {
        IsPlaying = false;
        GiveBack();
    }

    protected override void Tick()
    {
        if (!IsPlaying)
            return;
        Borrow(begins: false);
        if (!Game.Current.Still)
            Advance(Game.Current.Clock.Delta * Speed);
    }

    private string? StateOf(string name)
    {
        var effects = Content.Current.Effects;
        var slash = Key.LastIndexOf('/');
        if (slash > 0 && effects.Has($"{Key[..slash]}/{name}"))
            return $"{Key[..slash]}/{name}";
        return effects.Has($"{Key}/{name}") ? $"{Key}/{name}" : null;
    }

    private void Begin(Part what)
    {
        if (timeline is null || !Running || Hazy || (timeline is { Light: true, Length: 0 } && !Game.Current.Platform.HasCard))
            return;
        (part, elapsed, completed, IsPlaying) = (what, what.From, false, true);
        SkipEvents();
        Borrow(begins: true);
        Moved();
        if (what.From == 0 && timeline.Sound.Length > 0 && !Array.Exists(timeline.Events, static happened => happened.Name == "PlaySound1"))
            Sound(timeline.Sound);
        Started?.Invoke(what.Name);
    }

    // events of what lies before the present moment are not told
    private void SkipEvents()
    {
        told = timeline?.EventsBefore(elapsed) ?? 0;
        rounds = 0;
    }

    private void Advance(float seconds)
    {
        var playing = timeline!;
        // a part stands still at its end until something else begins
        if (completed && elapsed >= part.To)
            return;
        var rested = elapsed >= playing.RestsFrom;
        elapsed += seconds;

        // after a long frame it may be at rest all at once, and has to be seen so
        if (!rested && (elapsed >= playing.RestsFrom || ShowsNext(playing)))
            Moved();
        var over = elapsed >= part.To;
        elapsed = Math.Min(elapsed, part.To);
        if (!TellEvents(playing))
            return;
        if (over && part.Again)
        {
            elapsed = part.From;
            SkipEvents();
        }
        else if (!completed && (over || (playing.Loop is null && elapsed >= playing.Length + (Duration ?? 0))))
        {
            completed = true;
            Completed?.Invoke(part.Name);
        }
        else if (playing.Strength(elapsed - (Duration ?? 0)) <= 0)
        {
            Stop();
        }
    }

    // what only repeats itself needs fewer pictures
    private bool ShowsNext(EffectTimeline playing)
    {
        var game = Game.Current;
        if (playing.Loop is not { } loop || (elapsed < loop.From && !playing.Endless))
            return true;
        return playing.Slow ? playing.Endless ? game.DrawsScenery : game.DrawsSlow : game.DrawsIdle && (game.Platform.HasCard || !playing.Light);
    }

    // calls out what has happened since the last frame, in each round of a loop anew; false when somebody who heard it has begun something else
    private bool TellEvents(EffectTimeline playing)
    {
        if (playing.Loop is { To: < float.PositiveInfinity } loop && loop.To > loop.From && part.To == float.PositiveInfinity)
            for (; elapsed - rounds >= loop.To; rounds += loop.To - loop.From)
            {
                if (!TellUntil(playing, loop.To))
                    return false;
                told = playing.EventsBefore(loop.From);
            }

        return TellUntil(playing, elapsed - rounds);
    }

    private bool TellUntil(EffectTimeline playing, float moment)
    {
        while (told < playing.Events.Length && playing.Events[told].At <= moment)
        {
            Tell(playing, playing.Events[told++].Name);
            if (!IsPlaying || timeline != playing)
                return false;
        }

        return true;
    }

    private void Tell(EffectTimeline playing, string name)
    {
        if ((name == "PlaySound1" ? playing.Sound : name == "PlaySound2" ? playing.Sound2 : "") is { Length: > 0 } sound)
            Sound(sound);
        Happened?.Invoke(name);
        Operations.CallNamed(this, name);
    }

    private void Sound(string name)
    {
        if (Sounded is not null)
            Sounded(name);
        else
            Game.Current.TellSound(name);
    }

    /// <summary>What of the effect plays.</summary>
    /// <param name="To">Where it stops; an effect that plays on beyond its length loops or fades out.</param>
    private readonly record struct Part(string Name, float From, float To, bool Again)
    {
        public static readonly Part Whole = new("", 0, float.PositiveInfinity, false);
    }
}
