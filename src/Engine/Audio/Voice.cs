namespace Duskhollow.Engine;

/// <summary>A voice of the mixer: one clip or callback on its way through a source, with its own fades.</summary>
internal sealed class Voice(SoundReader? reader, Action<Span<float>>? feed, int channels)
{
    // frames in which most of a change of the volume happens: a jump would click
    private const int Glide = 256;

    private float volume;
    private float from;
    private float to;
    private int length;
    private int passed;
    private bool ending;

    /// <param name="loudness">The volume from the first frame on.</param>
    /// <param name="frames">Length of the fade in.</param>
    public void Begin(float loudness, int frames)
    {
        volume = loudness;
        (from, to, length) = (0, 1, frames);
    }

    /// <param name="frames">Length of the fade out, from where it stands.</param>
    public void End(int frames)
    {
        (from, to, length, passed, ending) = (Level, 0, frames, 0, true);
    }

    private float Level => passed >= length ? to : from + (to - from) * passed / length;

    /// <summary>Adds the next samples to a block with left and right in turn; false when it is over.</summary>
    /// <param name="room">Room for as many samples.</param>
    public bool Mix(Span<float> into, Span<float> room, float target)
    {
        var own = room[..(into.Length / 2 * channels)];
        var got = own.Length;
        if (reader is not null)
            got = reader.Read(own);
        else
            feed!(own);
        for (var frame = 0; frame < got / channels; frame++, passed++)
        {
            volume = MathF.Abs(target - volume) < 1e-4f ? target : volume + (target - volume) / Glide;
            var gain = volume * Level;
            into[frame * 2] += own[frame * channels] * gain;
            into[frame * 2 + 1] += own[frame * channels + channels - 1] * gain;
        }

        return got == own.Length && !(ending && passed >= length);
    }
}
