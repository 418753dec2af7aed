/*
 * Lists the latest gifts, or a notice when there are none. Each row shows the giver, the time, the
 * gift and a background for its kind. NameOf and ShowFace decide how a hidden giver appears;
 * ShowFace also serves the cells of the gift collection.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The latest gifts of a player or a couple.</summary>
public sealed class GifterHistoryViewController : Component
{
    [FromTemplate] private SceneObject _goNoData = null!;
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<GifterHistoryCellViewController> _cellPrefab = null!;

    public void SetData(PlayerAttractiveGiftCollection collection)
    {
        _goNoData.SetActive(collection.lsLatestGifter.Count == 0);
        // The rows work on a copy, so gifts that arrive later appear only with the next SetData.
        _scroller.Show([.. collection.lsLatestGifter], static (row, gift) => row.SetData(gift), _cellPrefab);
    }
}

/// <summary>Who has sent what, and when.</summary>
public sealed class GifterHistoryCellViewController : Component
{
    /// <summary>
    /// Stands in the display name in place of a real one. NameOf compares it exactly, including
    /// case, and shows a localized word instead.
    /// </summary>
    internal const string Anonymous = "anonymous";

    [FromTemplate] private SceneObject _imgGifterBackground = null!;
    [FromTemplate] private SceneObject _imgGifterPremiumBackground = null!;
    [FromTemplate] private SceneObject _imgGifterEventSpecifiedBackground = null!;
    [FromTemplate] private Image _imgAvatar = null!;
    [FromTemplate] private Text _txtGifterName = null!;
    [FromTemplate] private Text _txtGiftTime = null!;
    [FromTemplate] private Image _imgGiftIcon = null!;
    [FromTemplate] private Text _txtGiftInfo = null!;

    private AvatarView avatar = null!;

    /// <summary>How a giver is called, also one who doesn't want to be known.</summary>
    public static string NameOf(string displayName) => displayName == Anonymous ? Utilities.GetLocalize("ANONYMOUS") : PlayerText.AsWritten(displayName);

    /// <summary>Shows a giver's picture, or a mask for one who doesn't want to be known.</summary>
    public static void ShowFace(AvatarView avatar, string playerId, string path)
    {
        // The empty path alone selects the mask; the name isn't looked at here.
        if (path != "")
            avatar.Show(playerId, path);
        else
            avatar.Show(new Sprite(Constant.AVATAR_INCOGNITO));
    }

    public void SetData(LatestAttractiveGifterData gifterData)
    {
        _txtGifterName.Value = NameOf(gifterData.displayName);
        // The slash and colon in a format are replaced by the culture's own separators, so the
        // invariant culture keeps the pattern the same on every device.
        _txtGiftTime.Value = gifterData.dtSent.ToLocalTime().ToString("HH:mm:ss dd/MM/yyyy", CultureInfo.InvariantCulture);
        ShowFace(avatar, gifterData.playerId, gifterData.avatar);
        _imgGiftIcon.Sprite = Assets.GetIcon("small_" + gifterData.giftId);
        _txtGiftInfo.Value = $"{Utilities.GetLocalize(gifterData.giftId)} x{gifterData.quantity:N0}";
        var isPremium = PlayerAttractiveGiftUtility.IsPremiumGift(gifterData.giftId);
        var isFromEvent = PlayerAttractiveGiftUtility.IsEventGift(gifterData.giftId);
        // Just one of the three backgrounds is active, and the event goes first: a premium gift
        // from an event gets the event background, not the premium one.
        _imgGifterEventSpecifiedBackground.SetActive(isFromEvent);
        _imgGifterPremiumBackground.SetActive(isPremium && !isFromEvent);
        _imgGifterBackground.SetActive(!isPremium && !isFromEvent);
    }

    /// <summary>
    /// SetData draws through this view, so it has to exist before the row is filled; OnDestroyed
    /// disposes it.
    /// </summary>
    protected override void OnCreate() => avatar = new AvatarView(_imgAvatar);

    protected override void OnDestroyed() => avatar.Dispose();
}
