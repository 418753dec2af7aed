/*
 * Shows the notice for a ranked or a quick match and runs the caller's action on OK; a ticked box
 * is then saved under a key of its own for each kind.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Says what a match costs before it is looked for, until the player has read it often enough.</summary>
public sealed class NoticePlayPopup : BasePopup
{
    [FromTemplate] private Text _txtDes = null!;
    [FromTemplate] private Button _btnOk = null!;
    [FromTemplate] private Toggle _tgCheck = null!;

    public void SetData(DataAdmin dataAdmin, bool isPlayRanked, Action cbYes)
    {
        _txtDes.Value = isPlayRanked
            ? Utilities.GetLocalizeParameter(Utilities.GetLocalize("notice_play_ranked"), dataAdmin.clientSettingSystemData.setting.goldCostForRankMatch.ToString("N0", CultureInfo.CurrentCulture))
            : Utilities.GetLocalize("notice_play_quick");
        // SetData may be called again on the same popup; without clearing, one click would also
        // run the earlier action.
        _btnOk.ClearClicked();
        _btnOk.Clicked += () =>
        {
            cbYes();
            Hide();
            if (_tgCheck.Chosen)
                DataManager.SetBool(isPlayRanked ? SaveTag.NoticePlayRanked : SaveTag.NoticePlayQuick, true);
        };
    }

    public void SetEventCloseButton(Action callback)
    {
        // The close button must exist, while the area around the popup may have none.
        closeBtn!.Clicked += callback;
        if (tapOutCloseBtn is not null)
            tapOutCloseBtn.Clicked += callback;
    }
}
