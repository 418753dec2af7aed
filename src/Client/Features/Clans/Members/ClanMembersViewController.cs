/*
 * Shows the members of the player's clan with the clan's header, fund and size, and sorts them by
 * what they have contributed. SetData stores the members and fills the page; a tap on a column
 * button or a choice in the dropdown changes the sort state, and all of them end in Sort, which
 * orders the list and redraws the rows. Tapped rows are handed to the member menu, which calls
 * SetData again after a change. Online states are asked for in SetData and come in later by
 * signal.
 */
using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>Who is in the player's clan, and what each has brought it.</summary>
public sealed partial class ClanMembersViewController : Component
{
    private const string TAG = "ClanMembersViewController";

    [FromTemplate] private ClanHeaderCellViewController _clanHeaderCellViewController = null!;
    [FromTemplate] private Text _txtNbMember = null!;
    [FromTemplate] private Text _txtClanGem = null!;
    [FromTemplate] private Button _btnLeaveClan = null!;
    [FromTemplate] private Button _btnFilterWeekly = null!;
    [FromTemplate] private Image _imgFilterWeekly = null!;
    [FromTemplate] private Button _btnFilterTotal = null!;
    [FromTemplate] private Image _imgFilterTotal = null!;
    [FromTemplate] private string _sprFilterAscending = "";
    [FromTemplate] private string _sprFilterDescending = "";
    [FromTemplate] private Dropdown _ddContributionType = null!;
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<InfoClanMemberRow> _cellView = null!;

    private List<ClanMember> _lsClanMember = [];
    private ClanMemberContributionType _currentContributionType = ClanMemberContributionType.ActivePoint;
    /// <summary>
    /// Each column remembers its own direction, while isByTotal says which column is in force.
    /// </summary>
    private bool _isSortWeeklyDescending = true;
    private bool _isSortTotalDescending = true;
    private bool isByTotal;

    /// <summary>The player has left the clan.</summary>
    public event Action? OnLeaveClan;

    public void SetData(List<ClanMember> lsClanMember, Clan clanData)
    {
        _lsClanMember = lsClanMember;
        _clanHeaderCellViewController.SetData(clanData, isMyClan: true, isShowBackground: true);
        _txtNbMember.Value = string.Create(CultureInfo.InvariantCulture, $"{lsClanMember.Count}/{clanData.maxMember}");
        _txtClanGem.Value = Utilities.FormatNumberWithCommas(clanData.gemFund);
        // The dropdown works with positions, while Choose and OnContributionTypeChanged treat them
        // as enum values. The values of the enum must therefore run from 0 upwards without gaps.
        _ddContributionType.Options = [.. Enum.GetNames<ClanMemberContributionType>().Select(static name => Utilities.GetLocalize("CLAN_MEMBER_FILTER_" + name.ToUpperInvariant()))];
        _ddContributionType.Choose((int)_currentContributionType);
        // Uses the column in force, so a refresh after a promotion doesn't throw away the player's
        // order.
        Sort(isByTotal);
        ClanScreens.Manager<ChatController>().RequestPlayersOnlineStatus(lsClanMember.Select(static member => member.playerId));
    }

    protected override void OnCreate()
    {
        _btnLeaveClan.Clicked += BtnLeaveClan_OnClicked;
        _btnFilterWeekly.Clicked += () =>
        {
            // The direction turns before sorting. As both columns start out descending, the first
            // tap on either one sorts it ascending.
            _isSortWeeklyDescending = !_isSortWeeklyDescending;
            SortClanMemberByWeeklyContribution();
        };
        _btnFilterTotal.Clicked += () =>
        {
            _isSortTotalDescending = !_isSortTotalDescending;
            SortClanMemberByTotalContribution();
        };
        _ddContributionType.Changed += OnContributionTypeChanged;
        ListenToMenu();
        // The field is read when the signal arrives, so the states go to the members shown now and
        // not to those of an earlier SetData.
        this.RegisterListener<PlayerStatusUpdatedSignal>(signal => ClanMember.ShowOnline(_lsClanMember, signal.dictPlayerStatus));
    }

    // the order that the player has chosen stays as long as the page is open
    protected override void OnDeactivated() => isByTotal = false;

    private void SortClanMemberByWeeklyContribution() => Sort(byTotal: false);

    private void SortClanMemberByTotalContribution() => Sort(byTotal: true);

    private void Sort(bool byTotal)
    {
        isByTotal = byTotal;
        _imgFilterWeekly.Sprite = _isSortWeeklyDescending ? _sprFilterDescending : _sprFilterAscending;
        _imgFilterTotal.Sprite = _isSortTotalDescending ? _sprFilterDescending : _sprFilterAscending;
        // Makes a new list, so the one passed to SetData keeps its order. Sorting is stable and
        // starts from the order shown before: if A and B both have 5 this week but B leads in
        // total, sorting by total and then by week leaves B ahead of A.
        _lsClanMember = [.. (byTotal ? _isSortTotalDescending : _isSortWeeklyDescending) ? _lsClanMember.OrderByDescending(Key) : _lsClanMember.OrderBy(Key)];
        _scroller.Show(_lsClanMember, (row, member) =>
        {
            // Set and not added, so a row filled many times still reports a tap once.
            row.InfoMemberClicked = InfoClanMemberRow_InfoMemberClicked;
            row.SetData(member, _currentContributionType);
        }, _cellView, static member => member.playerId);

        int Key(ClanMember member)
        {
            // The same source as the numbers in the row, so the order agrees with what the player
            // reads.
            var (_, weekly, total) = InfoClanMemberRow.ContributionOf(member, _currentContributionType);
            return byTotal ? total : weekly;
        }
    }

    private void OnContributionTypeChanged(int index)
    {
        // A position without a matching type is logged, and the type and order stay as they were.
        if (!Enum.IsDefined((ClanMemberContributionType)index))
        {
            Log.Error(TAG, $"OnContributionTypeChanged: Invalid contribution type index={index}");
            return;
        }

        _currentContributionType = (ClanMemberContributionType)index;
        if (_isSortTotalDescending)
            SortClanMemberByTotalContribution();
        else
            SortClanMemberByWeeklyContribution();
    }

    private void BtnLeaveClan_OnClicked()
    {
        // No popup means the player was refused and told why, so the button stays usable.
        if (LeaveClanPopup.Ask(() => OnLeaveClan?.Invoke()) is not { } popup)
            return;
        // Locked while the popup is open, so it can't be opened twice, and freed by the close
        // callback. The page may be gone by then if the player did leave.
        _btnLeaveClan.Interactable = false;
        popup.CallbackClosePopup = () =>
        {
            if (this.Exists())
                _btnLeaveClan.Interactable = true;
        };
    }
}
