namespace Duskhollow;

// Music makes room for voices and jingles, and the pieces of a match go on where they stopped.
public sealed partial class SoundManager
{
    private const float MUSIC_VOLUME = 0.25f;
    private const float MUSIC_FADE = 0.8f;
    private const float JingleSeconds = 2;

    // 10 and 6 decibels
    private const float BelowVoices = 0.32f;
    private const float BelowJingles = 0.5f;
    private const float DownSeconds = 0.2f;
    private const float UpSeconds = 1;

    // between two words nothing changes
    private const float Breath = 0.7f;

    private static readonly string[] goOn = ["day", "vote", "night"];

    private readonly Dictionary<SoundFile, (SoundReader Reader, double Ended)> readers = [];
    private SoundFile? lastMusic;
    private SoundFile? playing;
    private double voiceHeard = double.MinValue;
    private double jingleEnds = double.MinValue;
    private float room = 1;

    /// <summary>Somebody can be heard at this moment.</summary>
    public void NoteVoice() => voiceHeard = Game.Current.Real.Time;

    protected override void Tick()
    {
        var now = Game.Current.Real.Time;
        var target = now - voiceHeard < Breath ? BelowVoices : now < jingleEnds ? BelowJingles : 1;
        if (room == target)
            return;
        var step = (float)Game.Current.Real.Delta * (1 - BelowVoices) / (target < room ? DownSeconds : UpSeconds);
        room = target < room ? Math.Max(target, room - step) : Math.Min(target, room + step);
        audioSourceBG1.Volume = MUSIC_VOLUME * room;
    }

    /// <summary>A match is over: the next one begins with the start of its music.</summary>
    public void StartAnew()
    {
        NoteEnd();
        foreach (var clip in readers.Keys.Where(GoesOn).ToList())
            readers.Remove(clip);
    }

    private bool GoesOn(SoundFile clip) => Array.Exists(goOn, name => _dictAudio.GetValueOrDefault(name)?.Known == clip);

    private void PlayMusic(SoundFile clip)
    {
        lastMusic = clip;
        if (!_isMusicEnable)
            return;
        NoteEnd();

        // a piece that is still fading out has to be read by somebody else
        var now = Game.Current.Real.Time;
        if (!readers.TryGetValue(clip, out var known) || now - known.Ended < MUSIC_FADE * 2 || !GoesOn(clip))
            known = (new SoundReader(clip, loop: true), now);
        readers[clip] = known;
        playing = clip;
        audioSourceBG1.Volume = MUSIC_VOLUME * room;
        audioSourceBG1.Loop = true;
        audioSourceBG1.Play(clip, known.Reader, MUSIC_FADE);
    }

    private void NoteEnd()
    {
        if (playing is null || !readers.TryGetValue(playing, out var known))
            return;
        if (GoesOn(playing))
            readers[playing] = (known.Reader, Game.Current.Real.Time);
        else
            readers.Remove(playing);
        playing = null;
    }
}
