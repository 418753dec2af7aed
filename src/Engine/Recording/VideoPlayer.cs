namespace Duskhollow.Engine;

/// <summary>Shows a film in an element, with its sound.</summary>
public sealed class VideoPlayer : Component
{
    // a film begins before everything in it has been drawn
    private const double CoverSeconds = 3;

    private readonly SampleQueue sound = new(2);
    private VideoFile? film;
    private AudioSource? source;
    private double time;
    private int shown = -1;

    /// <summary>Where it shows.</summary>
    public Image? Target { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>How many seconds the film lasts; 0 without one.</summary>
    public double Length => film is null ? 0 : film.Count / film.FrameRate;

    /// <summary>How many seconds of it have passed. Setting it winds the film there.</summary>
    public double Position
    {
        get => time;
        set
        {
            if (film is null)
                return;
            time = Math.Clamp(value, 0, Length);
            sound.Clear();
            var due = Math.Min((int)(time * film.FrameRate), film.Count - 1);
            Attempt(() =>
            {
                ShowPicture(film.Shown(due));
                shown = due;
            });
        }
    }

    /// <summary>The film is over. Playing it again begins anew.</summary>
    public event Action? Ended;

    /// <summary>The film can't be played; with the reason.</summary>
    public event Action<string>? Failed;

    /// <summary>Opens a film and shows a picture from near its beginning.</summary>
    public void Open(string path)
    {
        Close();
        Attempt(() =>
        {
            film = new VideoFile(path);
            ShowPicture(film.Shown(Math.Min((int)(CoverSeconds * film.FrameRate), film.Count - 1)));
        });
    }

    public void Play()
    {
        if (film is null)
        {
            Failed?.Invoke("there is no film");
            return;
        }

        if (time >= Length)
            Position = 0;
        IsPlaying = true;
        source ??= Game.Current.Mixer.Add();
        source.Play(sound.Read);
    }

    public void Pause()
    {
        IsPlaying = false;
        source?.Stop();
    }

    protected override void Tick()
    {
        if (!IsPlaying || film is null)
            return;
        time += Game.Current.Real.Delta;
        var due = (int)(time * film.FrameRate);
        if (due >= film.Count)
        {
            Pause();
            time = Length;
            Ended?.Invoke();
        }
        else if (due > shown)
        {
            Attempt(() => Show(due));
        }
    }

    protected override void OnDestroyed() => Close();

    // pictures that came too late aren't shown, but heard
    private void Show(int due)
    {
        for (var number = shown + 1; number <= due; number++)
        {
            if (IsPlaying)
                sound.Add(film!.Sound(number));
            ShowPicture(number);
        }

        shown = due;
    }

    private void ShowPicture(int number)
    {
        if (film!.Picture(number) is not { } picture || Target is null)
            return;
        var last = Target.Picture;
        Target.Picture = picture;
        last?.Dispose();
    }

    private void Attempt(Action action)
    {
        try
        {
            action();
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Close();
            Failed?.Invoke(error.Message);
        }
    }

    private void Close()
    {
        IsPlaying = false;
        if (source is not null)
            Game.Current.Mixer.Remove(source);
        source = null;
        film?.Dispose();
        film = null;
        (time, shown) = (0, -1);
    }
}
