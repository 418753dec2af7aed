using System.Globalization;

namespace Duskhollow;

/// <summary>Counts down to an advert, so that nobody is surprised by it.</summary>
public sealed class AdsBreakPopup : BasePopup
{
    [FromTemplate] private Text _txtCountDown = null!;

    /// <param name="cb">Runs once, at the end.</param>
    public void SetData(Action? cb)
    {
        var seconds = Admin.clientSettingSystemData.setting.endMatchAdSetting.timeDelayBeforeShowAds;
        Start(async routine =>
        {
            for (var left = seconds; left >= 0; left--)
            {
                _txtCountDown.Value = left.ToString(CultureInfo.InvariantCulture);
                await routine.Seconds(1);
            }

            cb?.Invoke();
            Hide();
        });
    }
}
