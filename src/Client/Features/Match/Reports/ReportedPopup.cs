/*
 * Collects a reason, a ticket and, for a secret team, a partner, then sends the report about one
 * player. OnCreate fills the tables of reasons and tickets and must run before InitData, which
 * uses the avatar and the ticket table. The toggles lead to ChooseReason or ChooseTicket, which
 * keep the choice in a field and set the toggles of their group from it. OnReportClicked checks
 * these fields in turn, hides the popup and hands the report to ReportWorld.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Says what a player of the match has done, and reports it for a ticket.</summary>
public sealed class ReportedPopup : BasePopup
{
    private const string TeamUp = "teamup";

    [FromTemplate] private Image _imgAvatar = null!;
    [FromTemplate] private Text _txtName = null!;
    [FromTemplate] private Button _btnTicketInfo = null!;
    [FromTemplate] private Toggle _toggleDaily = null!;
    [FromTemplate] private Toggle _toggleVip = null!;
    [FromTemplate] private Text _txtDailyTicket = null!;
    [FromTemplate] private Text _txtVipTicket = null!;
    [FromTemplate] private Toggle _toggleInsult = null!;
    [FromTemplate] private Toggle _toggleSabotage = null!;
    [FromTemplate] private Toggle _toggleSnitch = null!;
    [FromTemplate] private Toggle _toggleTeamup = null!;
    [FromTemplate] private Text _txtInsult = null!;
    [FromTemplate] private Text _txtSabotage = null!;
    [FromTemplate] private Text _txtSnitch = null!;
    [FromTemplate] private Text _txtTeamup = null!;
    [FromTemplate] private Dropdown _teamupDrop = null!;
    [FromTemplate] private Button _btnReport = null!;
    [FromTemplate] private SkiaSharp.SKColor _colorCannotChoose;

    /// <summary>
    /// Each reason with its toggle and label, so that one loop can wire them and another can keep a
    /// single one chosen.
    /// </summary>
    private (string Reason, Toggle Toggle, Text Label)[] reasons = [];
    private (string Ticket, Toggle Toggle)[] tickets = [];
    private AvatarView avatar = null!;
    private InGameDataAdmin match = null!;
    private PlayerData player = new();
    /// <summary>
    /// Starts with the one reason that ChooseReason accepts without asking IsPossible.
    /// </summary>
    private string reason = "insult";
    private string ticket = Report.DailyTicket;

    /// <summary>
    /// Read from the match anew at each use. The dropdown relies on the order staying as it was in
    /// OnCreate.
    /// </summary>
    private List<PlayerController> Seats => [.. match.Seats()];

    /// <param name="ticket">The kind of ticket that is chosen at first.</param>
    public void InitData(PlayerData player, string ticket = Report.DailyTicket)
    {
        this.player = player;
        avatar.Show(player.id ?? "", player.avatar?.current_avatar ?? "");
        // Seat indexes count from 0, but the name is shown with a number from 1: index 4 reads
        // "5.".
        _txtName.Value = PlayerText.AsWritten($"{(player.seatIdx + 1).ToString(CultureInfo.InvariantCulture)}. {player.displayName}");
        ChooseTicket(ticket);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        match = GameWorld.Instance.inGameDataAdmin;
        avatar = new AvatarView(_imgAvatar);
        reasons = [("insult", _toggleInsult, _txtInsult), ("sabotage", _toggleSabotage, _txtSabotage), ("snitch", _toggleSnitch, _txtSnitch), (TeamUp, _toggleTeamup, _txtTeamup)];
        tickets = [(Report.DailyTicket, _toggleDaily), (Report.VipTicket, _toggleVip)];
        foreach (var one in reasons)
        {
            // This changes the colour only. The toggle still answers, and ChooseReason then
            // refuses with a notice.
            if (one.Reason != "insult" && !IsPossible(one.Reason))
                one.Label.Color = _colorCannotChoose;
            one.Toggle.Changed += _ => ChooseReason(one.Reason);
        }

        foreach (var one in tickets)
            one.Toggle.Changed += _ => ChooseTicket(one.Ticket);
        _txtDailyTicket.Value = CurrencyManager.Instance.Quantity(Report.DailyTicket).ToString(CultureInfo.InvariantCulture);
        _txtVipTicket.Value = CurrencyManager.Instance.Quantity(Report.VipTicket).ToString(CultureInfo.InvariantCulture);
        // Entry 0 is the prompt, so entry n stands for Seats[n - 1].
        _teamupDrop.Options = [Utilities.GetLocalize("choose_number_teamup"), .. Seats.Select(static seat => $"{seat.SeatIndex}. {seat.playerData.displayName}")];
        // whoever names a partner means this reason
        _teamupDrop.Changed += _ => ChooseReason(TeamUp);
        _btnTicketInfo.Clicked += () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("REPORT_TICKET_INFO"));
        _btnReport.Clicked += OnReportClicked;
    }

    protected override void OnDestroyed() => avatar.Dispose();

    // some things can only be judged when the match is over
    private bool IsPossible(string reason) =>
        match.gameStage == TimeSystem.Stage.End
        || !Admin.clientSettingSystemData.setting.technicalSetting.reportSetting.dictReportAtEndGameByReasonSetting.GetValueOrDefault(reason);

    private void ChooseReason(string reason)
    {
        // Before the end of the match a reason is possible when the setting holds false for it or
        // doesn't list it, since GetValueOrDefault then gives false. A refused reason leaves the
        // field alone, and the loop below sets the toggles back to the earlier one.
        if (reason == "insult" || IsPossible(reason))
            this.reason = reason;
        else
            Notices.Show("ONLY_REPORT_AT_END_GAME");
        foreach (var one in reasons)
            one.Toggle.Choose(one.Reason == this.reason);
    }

    private void ChooseTicket(string ticket)
    {
        this.ticket = ticket;
        foreach (var one in tickets)
            one.Toggle.Choose(one.Ticket == ticket);
    }

    private void OnReportClicked()
    {
        var reported = match.playerReportData.lsReportedPlayerWithNormalTicket;
        if (!CurrencyManager.Instance.HasEnough(ticket, 1))
        {
            Notices.Show("Not_Enough_Report_Ticket");
            return;
        }

        // The list holds players already reported with a daily ticket; a VIP ticket skips this
        // check.
        if (ticket == Report.DailyTicket && reported.Contains(player.id ?? ""))
        {
            Notices.Show("ALREADY_USE_DAILY_TICKET_TO_THIS_PLAYER");
            return;
        }

        var partner = "";
        if (reason == TeamUp)
        {
            if (_teamupDrop.Value == 0)
            {
                Notices.Show("choose_number_teamup");
                return;
            }

            // Takes the prompt off again: choice 3 is Seats[2]. For other reasons the partner
            // stays empty.
            partner = Seats[_teamupDrop.Value - 1].playerData.id ?? "";
        }

        Hide();
        _gameInstaller.GetManager<ReportWorld>().reportMessage.SendReport(player.displayName ?? "", player.id ?? "", match.matchingData.matchId, reason, ticket, partner, "", () =>
        {
            // Only a daily ticket is noted, as only that kind is barred from a second use on the
            // same player.
            if (ticket == Report.DailyTicket)
                match.NoteReport(player.id ?? "");
        });
    }
}
