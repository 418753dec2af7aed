/*
 * Shows how many normal and VIP report tickets the player holds, and explains each kind through
 * its own button. The counts are read once, on the first frame, so a ticket spent while the popup
 * is open doesn't change them. The popup hides when OnHomeDestroySignal arrives.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Tells how many reports the player can still send, and how tickets for them are won.</summary>
public sealed class ReportInfoPopup : BasePopup
{
    [FromTemplate] private Button _btnDailyInfo = null!;
    [FromTemplate] private Button _btnVipInfo = null!;
    [FromTemplate] private Text _txtDailyTicket = null!;
    [FromTemplate] private Text _txtVipTicket = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        this.RegisterListener<OnHomeDestroySignal>(OnHomeDestroy);
    }

    protected override void OnFirstFrame()
    {
        // A player without ticket data sees 0 for both kinds.
        var tickets = Admin.playerData.reportTicket;
        _txtDailyTicket.Value = (tickets?.normalTicket ?? 0).ToString(CultureInfo.InvariantCulture);
        _txtVipTicket.Value = (tickets?.vipTicket ?? 0).ToString(CultureInfo.InvariantCulture);
        _btnDailyInfo.Clicked += () => Tell("Normal_Report_Ticket_Desc");
        _btnVipInfo.Clicked += () => Tell("Vip_Report_Ticket_Desc");
    }

    private void Tell(string key) => Popups.ShowPopupGenericInfo(Utilities.GetLocalize(key));

    private void OnHomeDestroy(OnHomeDestroySignal signal) => Hide();
}
