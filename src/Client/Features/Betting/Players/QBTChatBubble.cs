namespace Duskhollow;

/// <summary>What somebody at the table says, beside his seat. It goes by itself.</summary>
public sealed class QBTChatBubble : Component
{
    private const float Beside = -0.25f;

    // the dice lie between the words of the first two seats
    private const float Above = 0.1f;

    [FromTemplate] private Box _rt = null!;
    [FromTemplate] private Box _rtMessage = null!;
    [FromTemplate] private Text _txtMessage = null!;
    [FromTemplate] private Image _imgChatBg = null!;
    [FromTemplate] private float _txtDurationTime = 7;
    [FromTemplate] private float _emojiDurationTime = 3;

    /// <param name="assetsManager">Brings the emoji; null for a text.</param>
    /// <param name="height">The layer in which an emoji is drawn.</param>
    public void SetData(string message, bool isLeft, AssetsManager? assetsManager, int height)
    {
        Object.Destroy(assetsManager is null ? _txtDurationTime : _emojiDurationTime);
        if (assetsManager is null)
        {
            _rt.Scale = _rtMessage.Scale = new(isLeft ? 1 : -1, 1);
            _txtMessage.Value = PlayerText.AsWritten(PlayerText.OneLine(message));
            _rt.Pivot = new(Beside, Above);
            return;
        }

        _imgChatBg.Object.SetActive(false);
        _txtMessage.Object.SetActive(false);
        var emoji = assetsManager.LoadSceneObject(message, _rt);
        foreach (var part in emoji.Children)
            part.Box?.Order = height;
    }
}
