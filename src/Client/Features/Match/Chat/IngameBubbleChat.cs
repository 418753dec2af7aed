using SkiaSharp;

namespace Duskhollow;

/// <summary>What a player says, over the seat. It is as large as its text and goes by itself.</summary>
public sealed class IngameBubbleChat : DestroyAfterSeconds
{
    private const float SmallestReach = 0.85f;

    // the time and the edges of the screen stay free
    private const float TopBar = 150;
    private const float Edge = 8;

    // of a bubble's height; closer together, the new one covers words of the other
    private const float LeastApart = 0.7f;

    [FromTemplate] private Image _imgBg = null!;
    [FromTemplate] private Text _txtMessage = null!;
    [FromTemplate] private Text _txtMessageChecker = null!;
    [FromTemplate] private string _bubbleChatDeadBg = "";
    [FromTemplate] private SKColor _colorDeadText;

    private IngameBubbleChatSetting _bubbleChatSetting = null!;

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
        if (Box.Outer is { } seat)
        {
            var scale = Math.Max(1, SmallestReach / Reach(seat));
            Box.Scale = new(scale, scale);
        }

        var (size, rules) = (GetPreferredSize(message), _bubbleChatSetting);
        Box.Size = new(size.Width + rules.txtPaddingLeft + rules.txtPaddingRight, size.Height + rules.txtPaddingTop + rules.txtPaddingBottom);
        KeepInSight();
        DropHidden();
    }

    private void KeepInSight()
    {
        var (from, to) = (Box.ToScreen(default), Box.ToScreen(new(Box.Width, 0)));
        var screen = Game.Current.Root.Box!.Width;
        var shift = new SKPoint(Math.Min(0, screen - Edge - to.X) + Math.Max(0, Edge - from.X), Math.Max(0, TopBar - from.Y));
        if (shift != default)
            Box.MoveTo(from + shift);
    }

    // earlier words that can't be read any more behind the new ones
    private void DropHidden()
    {
        var top = Box.ToScreen(default).Y;
        var height = Box.ToScreen(new(0, Box.Height)).Y - top;
        foreach (var other in Object.Parent!.FindAll<IngameBubbleChat>())
            if (other != this && Math.Abs(other.Box.ToScreen(default).Y - top) < height * LeastApart)
                other.Object.Destroy();
    }

    /// <summary>The room for a text, within the limits of the settings.</summary>
    public SKSize GetPreferredSize(string message)
    {
        var rules = _bubbleChatSetting;
        _txtMessageChecker.Value = PlayerText.AsWritten(message);
        var size = _txtMessageChecker.Measure(rules.maxWidth, Box.Endless);
        return new(Math.Clamp(size.Width, rules.minWidth, rules.maxWidth), Math.Clamp(size.Height, rules.minHeight, rules.maxHeight));
    }

    private static float Reach(Box box) => Math.Max(0.1f, SKPoint.Distance(box.ToScreen(default), box.ToScreen(new(1, 0))));

    protected override void OnCreate() =>
        _bubbleChatSetting = GameInstaller.Instance.GetManager<DataAdmin>().clientSettingSystemData.setting.technicalSetting.bubbleChatSetting;
}
