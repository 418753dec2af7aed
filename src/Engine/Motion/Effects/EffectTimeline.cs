using System.Text.Json.Serialization;
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>An effect of the content: what shows when, and what happens with it. Its words are those of the file.</summary>
internal sealed class EffectTimeline
{
    /// <summary>Seconds in which an effect without a loop fades out after its end.</summary>
    public const float FadeOut = 0.2f;

    private float preloaded;

    /// <summary>Seconds from the start to the end, or until it only repeats itself.</summary>
    public float Length { get; init; }

    /// <summary>Size of the drawing; nothing for one that spreads round a point.</summary>
    public SKSize Size { get; init; }

    /// <summary>Where the figure stands in it. In a larger place the drawing grows round this point.</summary>
    public SKPoint? Foot { get; init; }

    /// <summary>Each time it reaches the second moment it goes on from the first one, until it is hidden.</summary>
    public EffectRange? Loop { get; set; }

    /// <summary>Whether it goes on until it is hidden, without coming round.</summary>
    public bool Endless { get; init; }

    /// <summary>Whether it changes so little in its loop that few pictures a second will do, as with clouds and lamps.</summary>
    public bool Slow { get; init; }

    /// <summary>
    /// Whether its loop is only the flicker of large lamps, or rays that turn. The CPU would take as long for that as for all the
    /// rest, so without a graphics card the loop rests, and an effect that is nothing but its loop is left out.
    /// </summary>
    public bool Light { get; init; }

    /// <summary>Seconds that already lie behind it when it begins: so what falls or rises is everywhere from the start.</summary>
    public float Begin { get; init; }

    /// <summary>What the event PlaySound1 plays. Without such an event it plays at the start.</summary>
    public string Sound { get; init; } = "";

    /// <summary>What the event PlaySound2 plays.</summary>
    public string Sound2 { get; init; } = "";

    public EffectThrow? Throw { get; init; }

    /// <summary>Points where code puts its own texts and pictures.</summary>
    public Dictionary<string, SKPoint> Places { get; init; } = [];

    public EffectLayer[] Layers { get; init; } = [];

    public EffectEvent[] Events { get; init; } = [];

    /// <summary>Key of another effect that plays in its place.</summary>
    public string? Like { get; init; }

    /// <summary>The layer that moves the figure.</summary>
    [JsonIgnore]
    public EffectLayer? Figure { get; private set; }

    /// <summary>Whether it shows a figure of the element, or copies of it.</summary>
    [JsonIgnore]
    public bool NeedsFigure { get; private set; }

    /// <summary>Whether texts of the element are parts of it.</summary>
    [JsonIgnore]
    public bool HasTexts { get; private set; }

    /// <summary>From this moment on nothing changes any more.</summary>
    [JsonIgnore]
    public float RestsFrom { get; private set; } = float.PositiveInfinity;

    /// <summary>The moment that a still picture shows.</summary>
    public float StillAt => Loop is { } loop ? loop.From + 0.001f : Length;

    /// <summary>The moment of the timeline after so many seconds.</summary>
    public float Moment(float elapsed)
    {
        if (Loop is not { } loop || elapsed < loop.To)
            return elapsed;
        var round = loop.To - loop.From;
        return round > 0 ? loop.From + (elapsed - loop.To) % round : loop.From;
    }

    /// <summary>Works out what its layers say together.</summary>
    public void Prepare()
    {
        for (var i = 0; i < Layers.Length; i++)
            Layers[i].Prepare(i + 1);
        Array.Sort(Events, static (a, b) => a.At.CompareTo(b.At));
        Figure = Array.Find(Layers, static layer => layer.Fills == "@figure");
        NeedsFigure = Array.Exists(Layers, static layer => layer.Fills is "@figure" or "@copy");
        HasTexts = Array.Exists(Layers, static layer => layer.Fills == "@text");
        if (Endless)
            Loop = new EffectRange(Begin, float.PositiveInfinity);
        if (Loop is { } loop && loop.From == loop.To && !Array.Exists(Layers, static layer => layer.Repeats))
            RestsFrom = loop.To;
    }

    /// <summary>How many events come before a moment.</summary>
    public int EventsBefore(float moment)
    {
        var count = 0;
        while (count < Events.Length && Events[count].At < moment)
            count++;
        return count;
    }

    /// <summary>Has its pictures drawn before they are needed.</summary>
    /// <param name="density">Pixels to a unit.</param>
    public void Preload(float density)
    {
        if (MathF.Abs(density - preloaded) < 0.01f)
            return;
        preloaded = density;
        foreach (var layer in Layers)
        {
            layer.Used?.Preload(density * layer.Largest);
            if (layer.Fills is null)
                foreach (var sprite in layer.Sprite)
                    Content.Current.Art.Ahead(sprite, density * layer.Largest);
        }
    }

    /// <summary>How much of it shows after so many seconds: without a loop it fades out at its end.</summary>
    public float Strength(float elapsed) => Loop is not null || elapsed <= Length ? 1 : Math.Max(0, 1 - (elapsed - Length) / FadeOut);
}

/// <summary>A name that is called out at a moment.</summary>
internal readonly record struct EffectEvent(float At, string Name);

/// <summary>How a thing is thrown: seconds before it flies, and of its flight.</summary>
internal sealed record EffectThrow(float Delay, float Fly);
