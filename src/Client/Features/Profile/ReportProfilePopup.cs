/*
 * Collects a reason and a kind of ticket for a report on one player and sends it. OnCreate wires
 * two separate groups of toggles, each writing its chosen word into a field, and whoever opens the
 * popup then calls InitData to say whom the report is about. The report button checks the tickets
 * left and the free text before it hands everything to ReportWorld and closes the popup.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Reports what is wrong with a player's profile, for a ticket.</summary>
public sealed class ReportProfilePopup : BasePopup
{
    private const string Other = "other";

    [FromTemplate] private Image _imgReporteeAvatar = null!;
    [FromTemplate] private Text _txtReporteeDisplayName = null!;
    [FromTemplate] private Button _btnReportTicketInfo = null!;
    [FromTemplate] private Toggle _toggleNormalTicket = null!;
    [FromTemplate] private Toggle _toggleVipTicket = null!;
    [FromTemplate] private Text _txtNormalTicket = null!;
    [FromTemplate] private Text _txtVipTicket = null!;
    [FromTemplate] private Toggle _toggleBadName = null!;
    [FromTemplate] private Toggle _toggleBadAvatar = null!;
    [FromTemplate] private Toggle _toggleCheater = null!;
    [FromTemplate] private Toggle _toggleOther = null!;
    [FromTemplate] private Field _ipOtherMessage = null!;
    [FromTemplate] private Button btn_report_ = null!;

    private AvatarView avatar = null!;
    private PlayerData _reporteePlayerData = new();

    // until one is chosen
    private string _report_Reason = "insult";
    private string _ticketType = Report.DailyTicket;

    private PlayfabPlayerReportTicket? Tickets => Admin.playerData.reportTicket;

    /// <summary>
    /// Counts the tickets of the chosen kind. With no ticket record the result is 0, which
    /// OnReportClicked refuses just like a used-up count.
    /// </summary>
    private int Left => (_ticketType == Report.VipTicket ? Tickets?.vipTicket : Tickets?.normalTicket) ?? 0;

    public void InitData(PlayerData playerData)
    {
        _reporteePlayerData = playerData;
        // The avatar view is made in OnCreate, so InitData must come after it.
        avatar.Show(playerData.id ?? "", playerData.avatar?.current_avatar ?? "");
        _txtReporteeDisplayName.Value = PlayerText.AsWritten(playerData.displayName);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        avatar = new AvatarView(_imgReporteeAvatar);
        (string, Toggle)[] reasons = [("cheat", _toggleCheater), ("bad_avatar", _toggleBadAvatar), ("bad_name", _toggleBadName), (Other, _toggleOther)];
        (string, Toggle)[] tickets = [(Report.DailyTicket, _toggleNormalTicket), (Report.VipTicket, _toggleVipTicket)];
        // The starting word, insult, has no toggle in this group, so it is sent only if the player
        // taps none of the reasons.
        LetChoose(reasons, reason => _report_Reason = reason);
        LetChoose(tickets, ticket => _ticketType = ticket);
        _txtNormalTicket.Value = (Tickets?.normalTicket ?? 0).ToString(CultureInfo.InvariantCulture);
        _txtVipTicket.Value = (Tickets?.vipTicket ?? 0).ToString(CultureInfo.InvariantCulture);
        _btnReportTicketInfo.Clicked += () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("REPORT_PROFILE_INFO"));
        btn_report_.Clicked += OnReportClicked;
    }

    protected override void OnDestroyed() => avatar.Dispose();

    // what was chosen last stays on
    private static void LetChoose((string Word, Toggle Toggle)[] choices, Action<string> chosen)
    {
        foreach (var (word, toggle) in choices)
            toggle.Changed += _ =>
            {
                // The toggle's new state is ignored: tapping the one that is already on picks its
                // word again and does not empty the group.
                chosen(word);
                foreach (var other in choices)
                    other.Toggle.Choose(other.Toggle == toggle);
            };
    }

    private void OnReportClicked()
    {
        if (Left < 1)
        {
            Notices.Show("Not_Enough_Report_Ticket");
            return;
        }

        // Only the reason "other" demands a text. With another reason, whatever stands in the
        // field is still sent along.
        if (_report_Reason == Other && _ipOtherMessage.Value == "")
        {
            Notices.Show("REPORT_REASON_OTHER_EMPTY");
            return;
        }

        _gameInstaller.GetManager<ReportWorld>().reportMessage.SendReport(
            _reporteePlayerData.displayName ?? "", _reporteePlayerData.id ?? "", "", _report_Reason, _ticketType, "", _ipOtherMessage.Value, null);
        Hide();
    }
}
