using SkiaSharp;

namespace Duskhollow;

/// <summary>What a player says, over the seat. It is as large as its text and goes by itself.</summary>
public sealed class IngameBubbleChat : DestroyAfterSeconds
{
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
            Box.Scale = new(1 / Reach(seat), 1 / Reach(seat));
        var (size, rules) = (GetPreferredSize(message), _bubbleChatSetting);
        Box.Size = new(size.Width + rules.txtPaddingLeft + rules.txtPaddingRight, size.Height + rules.txtPaddingTop + rules.txtPaddingBottom);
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
