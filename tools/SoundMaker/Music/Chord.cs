/*
 * Turns a chord's name into tones counted in semitones. The constructor finds root, kind and bass,
 * and throws on an unknown name; Bass, Fifth and Voice then place tones through Above. The result
 * of one Voice call can be the next one's "before", so that the parts move little.
 */
namespace Duskhollow.SoundMaker;

/// <summary>A chord such as "Gm6" or "A7/C#".</summary>
public sealed class Chord
{
    private static readonly Dictionary<string, int[]> kinds = new()
    {
        [""] = [0, 4, 7],
        ["m"] = [0, 3, 7],
        ["7"] = [0, 4, 7, 10],
        ["m7"] = [0, 3, 7, 10],
        ["m6"] = [0, 3, 7, 9],
    };

    private readonly int root;
    private readonly int bass;
    private readonly int[] tones;

    public Chord(string text, Statement line)
    {
        var halves = text.Split('/');
        // What follows the root has to be a known kind: "Gm6" leaves "m6", and a bare "G" leaves
        // nothing, which is major.
        if (!Pitch.TryClass(halves[0], out root, out var length) || !kinds.TryGetValue(halves[0][length..], out var kind))
            throw line.Wrong($"there is no chord '{text}'");
        tones = kind;
        bass = root;
        if (halves.Length > 1 && !Pitch.TryClass(halves[1], out bass, out _))
            throw line.Wrong($"there is no bass '{halves[1]}'");
    }

    public int Bass(int low) => Above(low, bass);

    public int Fifth(int low) => Above(low, root + 7);

    /// <summary>Its tones from below: close together, not far above <paramref name="low"/>, and with small steps from the chord before.</summary>
    public int[] Voice(int low, int[]? before)
    {
        var positions = Enumerable.Range(0, tones.Length).Select(turn => Position(low, turn));
        return before is null ? positions.MinBy(tones => tones[0])! : positions.MinBy(Effort)!;

        // Zip stops at the shorter chord, so a fourth tone after a chord of three costs nothing.
        // The small last term draws the lowest tone towards 4 above low.
        double Effort(int[] tones) => tones.Zip(before, (now, then) => Math.Abs(now - then)).Sum() + 0.2 * Math.Abs(tones[0] - low - 4);
    }

    /// <summary>
    /// Lands between low and low + 11. The second remainder is needed as the first can be negative:
    /// low 40 and tone 0 give -4, then 8, so 48.
    /// </summary>
    private static int Above(int low, int tone) => low + ((tone - low) % 12 + 12) % 12;

    private int[] Position(int low, int turn)
    {
        var position = new int[tones.Length];
        // Each tone is placed above the one before: C major with low 48 and turn 1 gives 52, 55,
        // 60.
        for (var i = 0; i < tones.Length; i++)
            position[i] = Above(i == 0 ? low : position[i - 1], root + tones[(turn + i) % tones.Length]);
        return position;
    }
}
