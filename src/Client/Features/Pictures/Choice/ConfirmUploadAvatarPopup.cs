/*
 * Shows a picture with its price and uploads it once the player agrees. SetData or SetClanData
 * picks the currency and fills the view through Show; one of them has to run before the OK button
 * does anything. That button starts UploadAvatarToServer, which checks the balance with Refusal,
 * sends the picture and reports back through the callback. _currencyType links the two halves,
 * since the currency shown is also the one checked. Balances are only compared here, not reduced.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Tells what an own picture costs, and sends it to the service. It belongs to a popup and opens again.</summary>
public sealed class ConfirmUploadAvatarPopup : BasePopup
{
    private const string Key = "key_change_avatar";
    private const string ClanGem = Currency.GEM_TOPAZ;

    [FromTemplate] private Button _btnOk = null!;
    [FromTemplate] private Button _btnCancel = null!;
    [FromTemplate] private Image _imgAvatar = null!;
    [FromTemplate] private SceneObject _goLoading = null!;
    [FromTemplate] private Text _txtPrice = null!;
    [FromTemplate] private Image _imgPriceIcon = null!;

    private AvatarInfo? _avatarInfo;
    private Action? _cbUpload;
    private string _currencyType = Currency.GEM;
    /// <summary>
    /// The fund as the caller of SetClanData gave it; it isn't refreshed while the popup is open.
    /// </summary>
    private int clanGems;

    private int GemPrice => Admin.clientSettingSystemData.setting.changeAvatarGemPrice;

    private static int ClanPrice => GlobalData.Get<ClanV2Setting>()?.changeAvatarPrice ?? new ClanV2Setting().changeAvatarPrice;

    /// <param name="avatarInfo">Holds the picture, and gets the place where the service keeps it.</param>
    /// <param name="OnUploadAvatar">Called once it is there; nothing is taken into use yet.</param>
    public void SetData(AvatarInfo avatarInfo, Action? OnUploadAvatar)
    {
        Object.SetActive(true);
        // A key goes before gems: with 3 keys the price reads "1/3", and only with none is the gem
        // price shown.
        var keys = CurrencyManager.Instance.Quantity(Key);
        if (keys > 0)
            Show(avatarInfo, OnUploadAvatar, Key, string.Create(CultureInfo.InvariantCulture, $"1/{keys}"));
        else
            Show(avatarInfo, OnUploadAvatar, Currency.GEM, GemPrice.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>The same for a clan, which pays from its fund.</summary>
    public void SetClanData(AvatarInfo avatarInfo, Action? OnUploadAvatar, int clanGems)
    {
        Object.SetActive(true);
        this.clanGems = clanGems;
        Show(avatarInfo, OnUploadAvatar, ClanGem, ClanPrice.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>Only steps back: it is needed again for the next picture.</summary>
    public override void Hide(Action? onComplete = null)
    {
        Object.SetActive(false);
        onComplete?.Invoke();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnOk.Clicked += UploadAvatarToServer;
        _btnCancel.Clicked += () => Hide();
    }

    private void Show(AvatarInfo avatarInfo, Action? uploaded, string currency, string price)
    {
        (_avatarInfo, _cbUpload, _currencyType) = (avatarInfo, uploaded, currency);
        _imgAvatar.Show(new Sprite("", avatarInfo.customAvatar));
        _txtPrice.Value = price;
        _imgPriceIcon.Sprite = Assets.GetIcon(currency.ToLowerInvariant());
        _goLoading.SetActive(false);
        _btnOk.Interactable = true;
    }

    /// <summary>
    /// Evaluated at the tap, not on opening, so a balance that changed meanwhile counts. Having
    /// exactly the price is enough.
    /// </summary>
    private string? Refusal() => _currencyType switch
    {
        Key => CurrencyManager.Instance.HasEnough(Key, 1) ? null : "NOT_ENOUGH_KEY",
        ClanGem => clanGems >= ClanPrice ? null : "NOT_ENOUGH_GEM",
        _ => Admin.playerData.gem >= GemPrice ? null : "NOT_ENOUGH_GEM",
    };

    private async void UploadAvatarToServer()
    {
        if (_avatarInfo is not { customAvatar: { } picture } info)
            return;
        if (Refusal() is { } refusal)
        {
            Notices.Show(refusal);
            return;
        }

        _goLoading.SetActive(true);
        // Keeps a second tap from starting another upload while this one runs.
        _btnOk.Interactable = false;
        try
        {
            // An empty path means the upload failed: the popup stays open, the callback isn't
            // called, and the finally block frees the button for another try.
            if (await Waiting.For(PictureUpload.Send(picture, info.avatarId)) is not { Length: > 0 } path)
                return;
            // Has to be set before the callback, which reads the path from this same object to
            // register the picture.
            info.customAvatarPath = path;
            _cbUpload?.Invoke();
            // The popup may have been destroyed during the wait; the callback runs even then.
            if (this.Exists())
                Hide();
        }
        finally
        {
            if (this.Exists())
            {
                _goLoading.SetActive(false);
                _btnOk.Interactable = true;
            }
        }
    }
}
