namespace Duskhollow.SoundMaker;

/// <summary>Samples of the left and the right side; the same ones twice, as long as nothing tells the sides apart.</summary>
public sealed class Wave
{
    public const int Rate = 48000;

    /// <summary>Whatever moves is looked at anew after so many samples.</summary>
    public const int Step = 16;

    public Wave(int length, bool wide = false)
    {
        Left = new float[length];
        Right = wide ? new float[length] : Left;
    }

    public float[] Left { get; private set; }

    public float[] Right { get; private set; }

    public int Length => Left.Length;

    public bool IsWide => Left != Right;

    /// <summary>What has to be worked on: both sides, or the one that stands for both.</summary>
    public float[][] Sides => IsWide ? [Left, Right] : [Left];

    public static int Samples(double seconds) => (int)Math.Round(seconds * Rate);

    /// <summary>Gives each side samples of its own.</summary>
    public void Widen()
    {
        if (!IsWide)
            Right = [.. Left];
    }

    /// <summary>What makes its loudest 20 ms as strong as those of all other layers, so that a recipe's gain alone tells how loud each one is.</summary>
    public double Evenness()
    {
        const int Block = 240;
        const int Window = 4;
        Span<double> recent = stackalloc double[Window];
        var (sum, loudest) = (0.0, 0.0);
        for (var block = 0; block * Block < Length; block++)
        {
            var power = 0.0;
            for (var i = block * Block; i < Math.Min((block + 1) * Block, Length); i++)
                power += Left[i] * Left[i] + Right[i] * Right[i];
            sum += power - recent[block % Window];
            recent[block % Window] = power;
            loudest = Math.Max(loudest, sum);
        }

        return loudest == 0 ? 0 : 0.25 / Math.Sqrt(loudest / (2 * Math.Min(Length, Block * Window)));
    }

    public void Scale(double factor)
    {
        foreach (var side in Sides)
            for (var i = 0; i < side.Length; i++)
                side[i] = (float)(side[i] * factor);
    }
}
