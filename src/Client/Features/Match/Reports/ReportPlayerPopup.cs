/*
 * Shows the players of a match as rows, and how many tickets are left. A click on a row goes
 * through OnPlayerClicked to SelectTicketPopup, which moves to that row and opens ReportedPopup
 * with the chosen ticket. When the amount of a ticket changes, the events registered in OnCreate
 * refresh the numbers, and the daily one also marks the row of the chosen player. That marking
 * relies on _lsInGamePlayer and _lsPlayerData sharing their indexes.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Lets the player choose whom to report, and with which ticket.</summary>
public sealed class ReportPlayerPopup : Component
{
    [FromTemplate] private Button closeBtn = null!;
    [FromTemplate] private Button _btnDailyInfo = null!;
    [FromTemplate] private Button _btnVipInfo = null!;
    [FromTemplate] private Text _txtDailyTicket = null!;
    [FromTemplate] private Text _txtVipTicket = null!;
    [FromTemplate] private Box _rtContainer = null!;
    [FromTemplate] private Pattern<InGamePlayerCellView> _playerCellPrefab = null!;
    [FromTemplate] private SelectTicketPopup _selectTicketPopup = null!;

    private readonly List<InGamePlayerCellView> _lsInGamePlayer = [];
    private List<PlayerData> _lsPlayerData = [];
    /// <summary>
    /// The player whose row was clicked last. Until the first click it is null, and no row gets
    /// marked.
    /// </summary>
    private PlayerData? chosen;

    /// <summary>Shows who can be reported. Nobody reports himself.</summary>
    public void SetData(List<PlayerData> players)
    {
        var own = Admin.playerData.playerId;
        _lsPlayerData = players;
        // Sorts the caller's list in place, and before the rows are filled, so that row i and
        // player i belong together.
        players.Sort(static (one, other) => one.seatIdx.CompareTo(other.seatIdx));
        ShowTickets();
        for (var i = 0; i < players.Count; i++)
        {
            // A row is copied only when there is none to reuse: with 3 rows and 5 players, rows 0
            // to 2 are filled again and two are added.
            if (i == _lsInGamePlayer.Count)
                _lsInGamePlayer.Add(_playerCellPrefab.Copy(_rtContainer));
            _lsInGamePlayer[i].SetData(players[i], OnPlayerClicked);
            _lsInGamePlayer[i].Object.Get<Button>()!.Interactable = players[i].id != own;
        }
    }

    protected override void OnCreate()
    {
        closeBtn.Clicked += () => Object.SetActive(false);
        Game.Current.Keyboard.ListenForBack(closeBtn);
        _btnDailyInfo.Clicked += () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("Normal_Report_Ticket_Desc"));
        _btnVipInfo.Clicked += () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("Vip_Report_Ticket_Desc"));
        // OnDestroyed has to take off these same two methods, or the currency manager could still
        // call into a popup that is gone.
        CurrencyManager.Instance.RegisterUpdateEvent(Report.DailyTicket, OnNormalTicketChanged);
        CurrencyManager.Instance.RegisterUpdateEvent(Report.VipTicket, OnVipTicketChanged);
    }

    protected override void OnDestroyed()
    {
        CurrencyManager.Instance.UnregisterUpdateEvent(Report.DailyTicket, OnNormalTicketChanged);
        CurrencyManager.Instance.UnregisterUpdateEvent(Report.VipTicket, OnVipTicketChanged);
    }

    private void OnPlayerClicked(Box row, PlayerData player)
    {
        chosen = player;
        _selectTicketPopup.Show(player, row);
    }

    // a daily ticket is good for one report about each player
    private void OnNormalTicketChanged(int quantity)
    {
        // IndexOf gives -1 for a player who isn't in the present list, and then nothing is marked.
        if (chosen is not null && _lsPlayerData.IndexOf(chosen) is >= 0 and var index)
            _lsInGamePlayer[index].MarkPlayerIsReported();
        ShowTickets();
    }

    private void OnVipTicketChanged(int quantity) => ShowTickets();

    private void ShowTickets()
    {
        _txtDailyTicket.Value = CurrencyManager.Instance.Quantity(Report.DailyTicket).ToString(CultureInfo.InvariantCulture);
        _txtVipTicket.Value = CurrencyManager.Instance.Quantity(Report.VipTicket).ToString(CultureInfo.InvariantCulture);
    }
}

/// <summary>Asks with which ticket a player is to be reported.</summary>
public sealed class SelectTicketPopup : Component
{
    private const float MoveSeconds = 0.1f;

    [FromTemplate] private Box _rtPopup = null!;
    [FromTemplate] private Button _btnUseNormal = null!;
    [FromTemplate] private Button _btnUseVip = null!;
    [FromTemplate] private Image _imgArrowLeft = null!;
    [FromTemplate] private Image _imgArrowMiddle = null!;
    [FromTemplate] private Image _imgArrowRight = null!;

    /// <summary>
    /// Show replaces this before a ticket can be picked; the buttons read it at the click.
    /// </summary>
    private PlayerData _playerData = new();

    /// <summary>Opens below a player's row.</summary>
    public void Show(PlayerData player, Box row)
    {
        _playerData = player;
        Object.SetActive(true);
        // Seat index 4 gives column 1, so the middle arrow shows and the pivot is 0.5; columns 0
        // and 2 give pivots 0 and 1. Dividing by 2f keeps the half that a division of integers
        // would drop.
        var column = player.seatIdx % 3;
        Image[] arrows = [_imgArrowLeft, _imgArrowMiddle, _imgArrowRight];
        for (var i = 0; i < arrows.Length; i++)
            arrows[i].Object.SetActive(i == column);
        _rtPopup.PivotTo(new(column / 2f, 1.2f), MoveSeconds);
        _rtPopup.WorldTo(row.WorldPosition, MoveSeconds);
        _btnUseNormal.Interactable = CurrencyManager.Instance.HasEnough(Report.DailyTicket, 1);
        _btnUseVip.Interactable = CurrencyManager.Instance.HasEnough(Report.VipTicket, 1);
    }

    protected override void OnCreate()
    {
        Object.Get<Button>()!.Clicked += () => Object.SetActive(false);
        _btnUseNormal.Clicked += () =>
        {
            // The flag holds back just the daily ticket; a VIP ticket goes straight to Open.
            if (_playerData.isReported)
                Notices.Show("Already_Report_Normal");
            else
                Open(Report.DailyTicket);
        };
        _btnUseVip.Clicked += () => Open(Report.VipTicket);
    }

    private void Open(string ticket)
    {
        Object.SetActive(false);
        Popups.ShowPopup<ReportedPopup>(UtilityUI.canvasOverlayTf!).InitData(_playerData, ticket);
    }
}
