using System.Globalization;

namespace Duskhollow;

/// <summary>Tells how the New Year wheel works.</summary>
public sealed class InfoSpinPopup : BasePopup
{
    [FromTemplate] private Text desTxt = null!;

    protected override void OnActivated() => desTxt.Value = Utilities.GetLocalizeParameter(
        Utilities.GetLocalize("info_spin"),
        Admin.clientSettingSystemData.setting.bingoRentShopDay.ToString(CultureInfo.CurrentCulture));
}

/// <summary>Tells of the water festival.</summary>
public sealed class InfoSongkranPopup : BasePopup;

/// <summary>All cards of the New Year are turned over: for some days the whole shop can be worn.</summary>
public sealed class BingoPopup : BasePopup
{
    [FromTemplate] private Text dayToAddTxt = null!;

    protected override void OnActivated() =>
        dayToAddTxt.Value = Admin.clientSettingSystemData.setting.bingoRentShopDay.ToString(CultureInfo.CurrentCulture);
}
