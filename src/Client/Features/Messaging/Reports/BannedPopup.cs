/*
 * Lets a player buy off minutes of a ban with gems. SetData fills the popup and places the slider,
 * a change of the slider recalculates the price, and the parole button sends that price to the
 * service. The answer either feeds the time still left back into SetData or leads to closing the
 * popup. OnCreate has to run before SetData, because it reads the price per minute that SetData
 * divides by.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Tells a player for how long they may not play. Gems make it shorter.</summary>
public sealed class BannedPopup : BasePopup
{
    private const string TAG = nameof(BannedPopup);
    private const int Step = 10;
    private const float NoticeSeconds = 2;

    [FromTemplate] private Button _btnParole = null!;
    [FromTemplate] private Text _txtParolePrice = null!;
    [FromTemplate] private Text _txtTotalMinutes = null!;
    [FromTemplate] private Text _txtDescription = null!;
    [FromTemplate] private Button _btnPlus = null!;
    [FromTemplate] private Button _btnMinus = null!;
    [FromTemplate] private Bar _slider = null!;

    private int _parolePrice;
    private int _priceConfig;
    private MatchMakingCode _matchShortCode;

    /// <param name="waitTime">In seconds.</param>
    public void SetData(long waitTime, MatchMakingCode matchShortCode)
    {
        _matchShortCode = matchShortCode;
        _txtDescription.Value = Utilities.GetLocalize("BANNED_PLAY_GAME").Replace("{0}", Utilities.GetTimesFormat(waitTime).TrimEnd(), StringComparison.Ordinal);
        // Rounds the seconds up, so that a started minute counts as a whole one: 60 gives 1, 61
        // gives 2.
        _slider.SetRange(1, (waitTime + 59) / 60, whole: true);
        // Starts at the minutes that the player's gems can pay for: 35 gems at 5 a minute give 7.
        // The price is 0 when the setting is missing, and dividing by it has to be avoided.
        _slider.Value = _priceConfig == 0 ? 0 : CurrencyManager.Instance.Quantity(Currency.GEM) / _priceConfig;
        // Called directly, so that price and labels are filled even when the assignment above
        // raises no change.
        OnSliderValueChanged(_slider.Value);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _priceConfig = GlobalData.Get<GeneralConfig>()?.setting?.ReportPurifyTicket?.price ?? 0;
        CallbackClosePopup = () => _gameInstaller.GetManager<VlmMatchmaking>()
            .BackToMenuScene(BackToMenuSceneReason.OnFindMatchFailed, !_gameInstaller.GetManager<PWFManager>().IsPWF);
        _slider.Changed += OnSliderValueChanged;
        _btnPlus.Clicked += () => _slider.Value += Step;
        _btnMinus.Clicked += () => _slider.Value -= Step;
        _btnParole.Clicked += BtnParole_OnClicked;
    }

    private void OnSliderValueChanged(float minutes)
    {
        _parolePrice = (int)(minutes * _priceConfig);
        _txtTotalMinutes.Value = string.Create(CultureInfo.InvariantCulture, $"{minutes}/{_slider.Max}");
        _txtParolePrice.Value = _parolePrice.ToString("N0", CultureInfo.CurrentCulture);
    }

    private async void BtnParole_OnClicked()
    {
        if (!CurrencyManager.Instance.HasEnough(Currency.GEM, _parolePrice))
        {
            Popups.ShowNotice(null, Utilities.GetLocalize("NOT_ENOUGH_GEM"), NoticeSeconds);
            return;
        }

        // Copied before the wait, since moving the slider meanwhile changes the field. The gems
        // taken are thus the ones the service was told about.
        var price = _parolePrice;
        var response = await Waiting.For(Playfab.ApiService.SendParoleRequest(_matchShortCode.ToString(), price));
        if (response.HasError)
            return;
        CurrencyManager.Instance.Consume(Currency.GEM, price, "parole");
        var remaining = 0L;
        // Without an entry for this match type, or without any data, remaining stays 0: a warning
        // is logged and the ban counts as over.
        if (response.result?.data?.dictRemainingBannedTime?.TryGetValue(_matchShortCode, out remaining) != true)
            Log.Warning(TAG, $"BtnParole_OnClicked: try parole matchType={_matchShortCode} that not exist in banned data");
        if (remaining > 0)
        {
            Popups.ShowNotice(null, Utilities.GetLocalize("Locked_Time_Purify"), NoticeSeconds);
            SetData(remaining, _matchShortCode);
        }
        else
        {
            Popups.ShowPopupGenericInfo(Utilities.GetLocalize("Locked_Time_Expired_After_Purify"), () => Hide());
        }
    }
}
