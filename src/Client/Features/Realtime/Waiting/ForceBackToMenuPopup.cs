/*
 * Shows the seconds that the settings give, one by one, then runs the callback and hides itself.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Counts down to the way back to the menu.</summary>
public sealed class ForceBackToMenuPopup : BasePopup
{
    [FromTemplate] private Text _txtCountdown = null!;

    public override bool Holds => true;

    public void SetData(Action? cb) => Start(async routine =>
    {
        var seconds = Admin.clientSettingSystemData.setting.technicalSetting.gameplay.countDownBeforeForceBackToMenu;
        // Zero is shown for a second too: 3 gives 3, 2, 1, 0 and the callback after about four
        // seconds.
        for (; seconds >= 0; seconds--)
        {
            _txtCountdown.Value = seconds.ToString(CultureInfo.InvariantCulture);
            await routine.Seconds(1);
        }

        cb?.Invoke();
        Hide();
    });
}
