using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>What the mouse looks like.</summary>
public enum PointerShape
{
    Arrow,

    /// <summary>Over something to press.</summary>
    Hand,

    /// <summary>Over something to write in.</summary>
    Text,
}

/// <summary>How a window fills its screen.</summary>
public enum ScreenFill
{
    No,
    Maximised,
    Full,
}

/// <summary>What the game needs of the system around it. A window brings the real one; tests and tools use this one, which keeps everything in memory.</summary>
public class Platform
{
    /// <summary>The text of the clipboard.</summary>
    public virtual string Clipboard { get; set; } = "";

    /// <summary>Whether a mouse is over the window; fingers only are where they press.</summary>
    public bool HasPointer { get; protected set; }

    /// <summary>What the mouse looks like at the moment.</summary>
    public PointerShape PointerShape
    {
        get;
        internal set
        {
            if (field == value)
                return;
            field = value;
            OnPointerShape(value);
        }
    }

    /// <summary>Whether the game covers the whole screen.</summary>
    public virtual bool FullScreen { get; set; }

    /// <summary>Whether the screen stays bright although nobody touches mouse or keyboard.</summary>
    public virtual bool StaysAwake { get; set; }

    /// <summary>Share of the window's resolution at which the picture is drawn; less is quicker.</summary>
    public float Resolution { get; set; } = 1;

    /// <summary>Whether a graphics card draws. Without one, what only decorates a large part of the screen rests: clouds, lamps, layers that glide.</summary>
    public bool HasCard { get; set; } = true;

    /// <summary>Pictures a second; 0 is as many as possible.</summary>
    public int FrameRate { get; set; } = 60;

    /// <summary>Whether the program ends after this frame.</summary>
    public bool Closing { get; private set; }

    /// <summary>The last link that was opened, for tests.</summary>
    public string? OpenedLink { get; private set; }

    /// <summary>Ends the program after this frame.</summary>
    public void Close() => Closing = true;

    /// <summary>Opens a web page or a mail in the player's own program. Anything but http, https and mailto is refused.</summary>
    public bool OpenLink(string link)
    {
        if (!Uri.TryCreate(link, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https" or "mailto"))
            return false;
        OpenedLink = uri.AbsoluteUri;
        return Open(uri);
    }

    /// <summary>Calls a player who looks at something else: the task bar marks the window until he comes.</summary>
    public virtual void CallPlayer()
    {
    }

    /// <summary>Text is being written at this place of the screen: input methods show their window there.</summary>
    public virtual void StartTyping(SKRect at)
    {
    }

    public virtual void StopTyping()
    {
    }

    /// <summary>Copies what the screen shows into a smaller picture.</summary>
    public virtual void Photograph(SKBitmap into)
    {
        using var canvas = new SKCanvas(into);
        Game.Current.Draw(canvas, into.Height);
    }

    protected virtual bool Open(Uri link) => true;

    protected virtual void OnPointerShape(PointerShape shape)
    {
    }
}
