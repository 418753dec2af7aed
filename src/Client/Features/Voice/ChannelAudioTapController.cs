namespace Duskhollow;

/// <summary>The place from which a voice channel sounds. It gets its channel once and keeps it.</summary>
public sealed class ChannelAudioTapController : Component
{
    private const string TAG = "AudioTapController";

    private AudioSource audioSource = null!;
    private ChannelTap? tap;

    /// <summary>Silences the channel on this machine.</summary>
    public bool Mute { get; set; }

    /// <summary>Makes all channels louder or softer by a factor.</summary>
    public float Gain { get; set; } = 1;

    public void Init(ChannelTap? channel)
    {
        if (channel is null)
        {
            Log.Error(TAG, "Init: channel==null, which should not happen!");
            return;
        }

        if (tap is not null)
        {
            Log.Error(TAG, $"Init: this function should called only once! This call will be ignored. tap.ChannelName={tap.ChannelName} channel.channelName={channel.ChannelName}");
            return;
        }

        tap = channel;
        audioSource.Play(tap.Read);
    }

    protected override void OnCreate()
    {
        audioSource = Game.Current.Mixer.Add();
        audioSource.Volume = 0;
    }

    protected override void Tick()
    {
        audioSource.Mute = Mute;
        audioSource.Volume = tap is null ? 0 : VoiceVolume.ToGain(tap.Volume) * Gain;
    }

    protected override void OnDestroyed() => Game.Current.Mixer.Remove(audioSource);
}
