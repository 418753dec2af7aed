using SkiaSharp;

namespace Duskhollow;

/// <summary>What a player says, over the seat. It is as large as its text and goes by itself.</summary>
public sealed class IngameBubbleChat : DestroyAfterSeconds
{
    private const float SkinScale = 0.5f;
    private const float StartScale = 0.8f;
    private const float Gap = 2;

    // the time, the notice below it and the edges of the screen stay free; in a wide window time and notice stand elsewhere
    private const float TopBar = 222;
    private const float Edge = 8;

    /// <summary>In a lower seat two lines would hide the speaker's face.</summary>
    private const float RoomForTwo = 180;

    [FromTemplate] private Image _imgBg = null!;
    [FromTemplate] private Text _txtMessage = null!;
    [FromTemplate] private Text _txtMessageChecker = null!;
    [FromTemplate] private string _bubbleChatDeadBg = "";
    [FromTemplate] private SKColor _colorDeadText;

    private IngameBubbleChatSetting _bubbleChatSetting = null!;

    // beside the large seats of a wide window words are larger, too
    private float Growth => Box.Has("wide") ? 1.3f : 1;

    private float Tail => (_bubbleChatSetting.txtPaddingBottom - _bubbleChatSetting.txtPaddingTop) * Growth;

    // beside the seats it would look out from behind the open chat
    private static float Begin => Math.Max(Edge, GameWorld.Instance.inGameController.StartOfSeats);

    /// <param name="overrideBubbleChatBg">The skin that the player has put on; empty for none.</param>
    public void Init(string message, bool isDead, string? overrideBubbleChatBg)
    {
        var skin = string.IsNullOrEmpty(overrideBubbleChatBg) ? "" : isDead ? overrideBubbleChatBg + "_dark" : overrideBubbleChatBg;
        if (skin != "" && Content.Current.Sprites.Has(skin))
            _imgBg.Sprite = skin;
        else if (isDead)
            _imgBg.Sprite = _bubbleChatDeadBg;
        if (isDead)
            _txtMessage.Color = _colorDeadText;
        _txtMessage.Value = PlayerText.AsWritten(message);

        // the seats are small when players write, but words have to be read
        var room = Box.Outer!;
        var scale = Growth / Reach(room);
        Box.Scale = new(scale, scale);
        var rules = _bubbleChatSetting;
        var (from, to, edge) = Span(room);
        var size = GetPreferredSize(message, (Math.Max(edge - from.X, to.X - Begin) / Growth) - rules.txtPaddingLeft - rules.txtPaddingRight);
        Box.Size = new(size.Width + rules.txtPaddingLeft + rules.txtPaddingRight, size.Height + rules.txtPaddingTop + rules.txtPaddingBottom);
        _imgBg.Size = new(Box.Width / SkinScale, Box.Height / SkinScale);
        StandAbove(room);
        DropHidden();
        Box.Scale = new(scale * StartScale, scale * StartScale);
        Box.ScaleTo(scale, rules.startAnimationDuration).Ease(Ease.InOutCubic);
        Popups.MakeRoomFor(OnScreen());
    }

    // the tail hangs down to the speaker; at the right edge it is on the other side
    private void StandAbove(Box room)
    {
        var (from, to, edge) = Span(room);
        var width = Box.Width * Growth;
        var left = Math.Max(Begin, from.X + width <= edge ? from.X : to.X - width);
        _imgBg.Scale = new(left < from.X ? -SkinScale : SkinScale, SkinScale);

        // what the speaker has said just before stays over it if there is room, without a tail, and what came before that goes
        var before = room.Object.FindAll<IngameBubbleChat>().FindAll(other => other != this);
        var last = room.Outer!.Height * Reach(room) >= RoomForTwo * Growth ? before.LastOrDefault() : null;
        before.FindAll(other => other != last).ForEach(static other => other.Object.Destroy());
        last?.Stand(last.OnScreen().Left, last.Foot(from.Y - Tail));
        Stand(left, last is null ? Foot(from.Y) : last.OnScreen().Bottom + Gap + (Box.Height * Growth));
    }

    private float Foot(float speaker) => Math.Max((Box.Has("wide") ? Edge : TopBar) + (Box.Height * Growth), speaker + (_bubbleChatSetting.txtPaddingBottom * Growth));

    // it grows out of its lower left corner, which alone stays where it is meanwhile
    private void Stand(float left, float foot) => Box.WorldPosition = Box.ToWorld(new(left, foot));

    // where the speaker's place begins and ends on the screen, and where the seats end
    private static (SKPoint From, SKPoint To, float Edge) Span(Box room)
    {
        var edge = GameWorld.Instance.inGameController.EndOfSeats;
        var to = room.ToScreen(new(room.Width, room.Height));
        return (room.ToScreen(new(0, room.Height)), to with { X = Math.Min(to.X, edge) }, edge);
    }

    // earlier words that can't be read any more behind the new ones
    private void DropHidden()
    {
        var mine = OnScreen();
        foreach (var other in GameWorld.Instance.Object.FindAll<IngameBubbleChat>())
            if (other != this && other.OnScreen().IntersectsWith(mine))
                other.Object.Destroy();
    }

    /// <summary>Where it stands when it has grown. Its tail may lie behind other words.</summary>
    internal SKRect OnScreen()
    {
        var (foot, height) = (Box.ToScreen(new(0, Box.Height)), Box.Height * Growth);
        return SKRect.Create(foot.X, foot.Y - height, Box.Width * Growth, height - Tail);
    }

    /// <summary>The room for a text, within the limits of the settings and of what is free on one side of the speaker.</summary>
    public SKSize GetPreferredSize(string message, float free = float.MaxValue)
    {
        var rules = _bubbleChatSetting;
        _txtMessageChecker.Value = PlayerText.AsWritten(message);
        var widest = Math.Max(rules.minWidth, Math.Min(rules.maxWidth, free));
        var size = _txtMessageChecker.Measure(widest, Box.Endless);

        // what is too long for it has to shrink, but no more than it must
        return new(size.Height > rules.maxHeight ? widest : Math.Clamp(size.Width, rules.minWidth, widest), Math.Clamp(size.Height, rules.minHeight, rules.maxHeight));
    }

    private static float Reach(Box box) => Math.Max(0.1f, SKPoint.Distance(box.ToScreen(default), box.ToScreen(new(1, 0))));

    // in another window its letters have another size, but its box has the old one
    protected override void Tick()
    {
        if (Game.Current.Resized)
            Object.Destroy();
    }

    protected override void OnCreate() =>
        _bubbleChatSetting = Admin.clientSettingSystemData.setting.technicalSetting.bubbleChatSetting;
}
