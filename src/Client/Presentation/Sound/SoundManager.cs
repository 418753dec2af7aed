namespace Duskhollow;

/// <summary>Plays sounds and music by name.</summary>
public sealed partial class SoundManager : Component
{
    private const string TAG = nameof(SoundManager);
    private const float SFX_HIGH_VOLUME = 0.6f;
    private const float SFX_NORMAL_VOLUME = 0.3f;
    private const int SourceCount = 12;

    private static readonly string[] loud = ["throw_fire", "medium_revive", "bat_fly"];

    /// <summary>What may play while nothing else asks for music. The pieces for the end of a match are played by name.</summary>
    private static readonly string[] tracks = ["title", "home", "day", "night"];

    private readonly Dictionary<string, SoundOnDisk> _dictAudio = [];
    private readonly List<SoundOnDisk> _lsBgMusic = [];
    private AudioSource[] audioSources = [];
    private AudioSource audioSourceBG1 = null!;
    private bool _isSoundEnable = true;
    private bool _isMusicEnable = true;

    private static string Folder => Path.Combine(Content.Current.Folder, "sounds", "made");

    /// <summary>How many sounds there were so far.</summary>
    public int Played { get; private set; }

    /// <summary>No sound begins meanwhile; music goes on.</summary>
    public bool IsQuiet { get; set; }

    /// <summary>Finds out what there is. A sound is read when it is first played.</summary>
    public void LoadAudioAssets()
    {
        LoadSoundAssets();
        LoadMusicAssets();
    }

    public void LoadSoundAssets()
    {
        foreach (var (name, clip) in Find(static name => !tracks.Contains(name)))
            _dictAudio[name] = clip;
    }

    public void LoadMusicAssets()
    {
        foreach (var (name, clip) in Find(tracks.Contains))
        {
            _dictAudio[name] = clip;
            _lsBgMusic.Add(clip);
        }
    }

    /// <summary>Plays a sound, unless all sources are busy.</summary>
    public void PlaySound(AUDIOLIST audio) => PlaySound(audio.ToString());

    /// <inheritdoc cref="PlaySound(AUDIOLIST)"/>
    /// <param name="boostVolume">Louder than usual.</param>
    /// <param name="overrideVolume">Exactly this loud; -1 for the usual volume.</param>
    public void PlaySound(string audioId, bool boostVolume = false, float overrideVolume = -1)
    {
        if (!_isSoundEnable || IsQuiet || Array.Find(audioSources, static source => !source.IsPlaying) is not { } idle || ClipOf(audioId) is not { } clip)
            return;
        Played++;
        idle.Clip = clip;
        idle.Volume = overrideVolume != -1 ? overrideVolume : boostVolume || loud.Contains(audioId) ? SFX_HIGH_VOLUME : SFX_NORMAL_VOLUME;
        idle.Play();
        if (clip.Seconds >= JingleSeconds)
            jingleEnds = Math.Max(jingleEnds, Game.Current.Real.Time + clip.Seconds);
    }

    /// <summary>Seconds of a sound; 0 for one that isn't there.</summary>
    public float LengthOf(string audioId) => ClipOf(audioId)?.Seconds ?? 0;

    /// <summary>Plays one of several sounds.</summary>
    public void PlayRandomSound(params string[] audioIds)
    {
        if (audioIds.Length > 0)
            PlaySound(audioIds[Random.Shared.Next(audioIds.Length)]);
    }

    public bool IsSoundEnable() => _isSoundEnable;

    public bool IsMusicEnable() => _isMusicEnable;

    /// <summary>Switches sounds on or off; what is playing goes on.</summary>
    public void SetSoundSetting(bool isEnable)
    {
        _isSoundEnable = isEnable;
        DataManager.SetBool(SaveTag.SOUND_SETTING, isEnable);
    }

    public void SetMusicSetting(bool isEnable)
    {
        _isMusicEnable = isEnable;
        DataManager.SetBool(SaveTag.MUSIC_SETTING, isEnable);
        if (isEnable)
            PlayBgMusic();
        else
            StopBgMusic();
    }

    /// <summary>Goes on with the piece that was stopped, or begins with one drawn at random.</summary>
    public void PlayBgMusic()
    {
        if (lastMusic is { } last)
            PlayMusic(last);
        else if (_lsBgMusic.Count > 0 && _lsBgMusic[Random.Shared.Next(_lsBgMusic.Count)].Sound is { } clip)
            PlayMusic(clip);
    }

    /// <summary>Plays one piece by its name instead of a random one.</summary>
    public void PlayBgMusic(string name)
    {
        if (ClipOf(name) is { } clip)
            PlayMusic(clip);
    }

    public void StopBgMusic()
    {
        NoteEnd();
        audioSourceBG1.Stop(MUSIC_FADE);
    }

    /// <summary>A theme brings another clip for a sound that there is.</summary>
    public void ApplyThemeSound(string id, SoundFile? clip)
    {
        if (clip is not null && _dictAudio.ContainsKey(id))
            _dictAudio[id] = new(clip);
    }

    /// <summary>A theme brings its own music.</summary>
    public void ApplyThemeMusic(IReadOnlyList<SoundFile> clips)
    {
        _lsBgMusic.Clear();
        _lsBgMusic.AddRange(clips.Select(static clip => new SoundOnDisk(clip)));
        lastMusic = null;
        PlayBgMusic();
    }

    protected override void OnCreate()
    {
        var mixer = Game.Current.Mixer;
        audioSources = [.. Enumerable.Range(0, SourceCount).Select(_ => mixer.Add())];
        audioSourceBG1 = mixer.Add();
        Game.Current.EffectSounds += PlayEffectSound;
        _isSoundEnable = DataManager.GetBool(SaveTag.SOUND_SETTING, true);
        _isMusicEnable = DataManager.GetBool(SaveTag.MUSIC_SETTING, true);
    }

    protected override void OnDestroyed()
    {
        Game.Current.EffectSounds -= PlayEffectSound;
        foreach (var source in audioSources)
            Game.Current.Mixer.Remove(source);
        Game.Current.Mixer.Remove(audioSourceBG1);
    }

    private void PlayEffectSound(string name) => PlaySound(name);

    /// <summary>The sound of a name, if there is one.</summary>
    public SoundFile? ClipOf(string name) => _dictAudio.GetValueOrDefault(name)?.Sound;

    private static List<(string Name, SoundOnDisk Clip)> Find(Func<string, bool> wanted)
    {
        try
        {
            return [.. Directory.EnumerateFiles(Folder, "*.opus")
                .Select(static file => (Name: Path.GetFileNameWithoutExtension(file), File: file))
                .Where(found => wanted(found.Name))
                .Select(static found => (found.Name, new SoundOnDisk(found.File)))];
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(TAG, "Load sounds failed !!!");
            return [];
        }
    }
}
