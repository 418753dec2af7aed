/*
 * Sells a new name. InitData picks the means of payment, a key if the player has one and gems
 * otherwise, and both the checks and the charge follow that choice. A click trims the name, runs
 * Refusal and asks the service. Only a success leads to Take, which charges, writes the name where
 * it is shown and stored, and closes the popup.
 */
namespace Duskhollow;

/// <summary>Gives the player another name, for a key or for gems.</summary>
public sealed class ChangeInfoPopup : BasePopup
{
    private const string Key = "key_rename";
    private const string Reason = "change_name";

    [FromTemplate] private Field _inputNameNew = null!;
    [FromTemplate] private Button _btnChangeName = null!;
    [FromTemplate] private Text _txtPrice = null!;
    [FromTemplate] private Image _imgPriceIcon = null!;
    [FromTemplate] private Text _nameTxt = null!;

    private Text nameText = null!;
    private Action? _checkRefreshTokenAction;
    private string _currencyType = Currency.GEM;

    private int GemPrice => Admin.clientSettingSystemData.setting.changeNameGemPrice;

    /// <param name="nameText">Shows the new name afterwards.</param>
    /// <param name="checkRefreshTokenAction">Called after the change: the access token tells the name.</param>
    public void InitData(Text nameText, Action? checkRefreshTokenAction)
    {
        (this.nameText, _checkRefreshTokenAction) = (nameText, checkRefreshTokenAction);
        var keys = CurrencyManager.Instance.Quantity(Key);
        // With three keys it reads 3/1; without any it is the gem price after a minus.
        _txtPrice.Value = keys > 0 ? $"{keys}/1" : $"-{GemPrice}";
        if (keys < 1)
            return;
        _imgPriceIcon.Sprite = Assets.GetIcon(Key);
        _currencyType = Key;
    }

    /// <summary>The same for a caller that doesn't show the name.</summary>
    public void InitData(string displayName, Action? checkRefreshTokenAction)
    {
        _nameTxt.Value = PlayerText.AsWritten(displayName);
        // The popup's own text serves as the target, so Take can treat both kinds of caller alike.
        InitData(_nameTxt, checkRefreshTokenAction);
    }

    protected override void OnActivated() => WriteIn(_inputNameNew);

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnChangeName.Clicked += BtnChangeName_OnClicked;
    }

    /// <summary>
    /// Gives the key of the first objection, or null. Payment is checked before the name; lengths
    /// of 4 and 60 pass, 3 and 61 don't.
    /// </summary>
    private string? Refusal(string name) =>
        _currencyType == Key && !CurrencyManager.Instance.HasEnough(Key, 1) ? "NOT_ENOUGH_KEY"
        : _currencyType != Key && Admin.playerData.gem < GemPrice ? "NOT_ENOUGH_GEM"
        : name.Length is < 4 or > 60 ? "MSG_INPUT_NAME"
        : BadWordFilterManager.CheckBadWords(name) ? "bad_word_alert"
        : null;

    private async void BtnChangeName_OnClicked()
    {
        var name = _inputNameNew.Value.Trim();
        if (Refusal(name) is { } refusal)
        {
            Notices.Show(refusal);
            return;
        }

        // Off during the request, so a second click can't send and pay again; the finally block
        // turns it on after a failure too.
        _btnChangeName.Interactable = false;
        try
        {
            if (!(await Waiting.For(Playfab.ApiService.ChangeUsername(name))).HasError)
                Take(name);
        }
        finally
        {
            if (this.Exists())
                _btnChangeName.Interactable = true;
        }
    }

    private void Take(string name)
    {
        CurrencyManager.Instance.Consume(_currencyType, _currencyType == Key ? 1 : GemPrice, Reason);
        // the chats take the name from the connection
        _gameInstaller.GetManager<ChatController>().Reconnect();
        // The text may belong to a view that went away during the request, while the record below
        // must change anyway.
        if (nameText.Exists())
            nameText.Value = PlayerText.AsWritten(name);
        Admin.playerData.displayName = name;
        Notices.Show("MSG_CHANGE_NAME_SUCCESS");
        this.PostEvent(Admin.playerData);
        _checkRefreshTokenAction?.Invoke();
        if (this.Exists())
            Hide();
    }
}
