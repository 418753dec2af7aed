/*
 * Turns moments of an animation, or the first frame of an object, into calls of Sounds.PlaySound.
 * PlaySoundAnim waits for its public methods to be called, while PlaySound starts by itself after
 * a delay.
 */
namespace Duskhollow;

/// <summary>Plays sounds when an animation says so.</summary>
public sealed class PlaySoundAnim : Component
{
    [FromTemplate(Optional = true)] public AUDIOLIST? audioClip1;
    [FromTemplate(Optional = true)] public AUDIOLIST? audioClip2;
    [FromTemplate(Optional = true)] public AUDIOLIST? audioClipDead;
    [FromTemplate(Optional = true)] public string _inputSoundName = "";
    [FromTemplate(Optional = true)] public string _inputSoundName2 = "";

    public void PlaySound1()
    {
        // Name and clip don't exclude each other: with both set, two sounds are asked for, the
        // named one first.
        PlaySoundWithInputName();
        Play(audioClip1);
    }

    public void PlaySound2()
    {
        PlaySoundWithInputName2();
        Play(audioClip2);
    }

    public void PlaySoundWithInputName() => Play(_inputSoundName);

    public void PlaySoundWithInputName2() => Play(_inputSoundName2);

    public void PlaySoundDead() => Play(audioClipDead);

    private void Play(AUDIOLIST? clip)
    {
        // A clip that the template leaves out is null and stays silent.
        if (clip is { } sound)
            Sounds.PlaySound(sound);
    }

    private void Play(string name)
    {
        // Empty is the default and means that no sound was chosen.
        if (name != "")
            Sounds.PlaySound(name);
    }
}

/// <summary>Plays one sound when its object appears.</summary>
public sealed class PlaySound : Component
{
    [FromTemplate] public string _soundName = "";
    [FromTemplate(Optional = true)] public bool _isPlayOnAwake = true;
    [FromTemplate(Optional = true)] public float _delayTime;

    protected override void OnFirstFrame() => Start(async routine =>
    {
        // The flag is read only after the delay, so a change during the wait still counts.
        await routine.Seconds(_delayTime);
        if (_isPlayOnAwake)
            Sounds.PlaySound(_soundName);
    });
}
