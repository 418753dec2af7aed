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
    private bool _isSortWeeklyDescending = true;
    private bool _isSortTotalDescending = true;

    /// <summary>The player has left the clan.</summary>
    public event Action? OnLeaveClan;

    public void SetData(List<ClanMember> lsClanMember, Clan clanData)
    {
        _lsClanMember = lsClanMember;
        _clanHeaderCellViewController.SetData(clanData, isMyClan: true, isShowBackground: true);
        _txtNbMember.Value = string.Create(CultureInfo.InvariantCulture, $"{lsClanMember.Count}/{clanData.maxMember}");
        _txtClanGem.Value = Utilities.FormatNumberWithCommas(clanData.gemFund);
        _ddContributionType.Options = [.. Enum.GetNames<ClanMemberContributionType>().Select(static name => Utilities.GetLocalize("CLAN_MEMBER_FILTER_" + name.ToUpperInvariant()))];
        _ddContributionType.Choose((int)_currentContributionType);
        SortClanMemberByWeeklyContribution();
        ClanScreens.Manager<ChatController>().RequestPlayersOnlineStatus(lsClanMember.Select(static member => member.playerId));
    }

    protected override void OnCreate()
    {
        _btnLeaveClan.Clicked += BtnLeaveClan_OnClicked;
        _btnFilterWeekly.Clicked += () =>
        {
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
        this.RegisterListener<PlayerStatusUpdatedSignal>(signal => ClanMember.ShowOnline(_lsClanMember, signal.dictPlayerStatus));
    }

    private void SortClanMemberByWeeklyContribution() => Sort(_isSortWeeklyDescending, member => InfoClanMemberRow.ContributionOf(member, _currentContributionType).Weekly);

    private void SortClanMemberByTotalContribution() => Sort(_isSortTotalDescending, member => InfoClanMemberRow.ContributionOf(member, _currentContributionType).Total);

    private void Sort(bool isDescending, Func<ClanMember, int> key)
    {
        _imgFilterWeekly.Sprite = _isSortWeeklyDescending ? _sprFilterDescending : _sprFilterAscending;
        _imgFilterTotal.Sprite = _isSortTotalDescending ? _sprFilterDescending : _sprFilterAscending;
        _lsClanMember = [.. isDescending ? _lsClanMember.OrderByDescending(key) : _lsClanMember.OrderBy(key)];
        _scroller.Show(_lsClanMember, (row, member) =>
        {
            row.InfoMemberClicked = InfoClanMemberRow_InfoMemberClicked;
            row.SetData(member, _currentContributionType);
        }, _cellView);
    }

    private void OnContributionTypeChanged(int index)
    {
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
        if (LeaveClanPopup.Ask(() => OnLeaveClan?.Invoke()) is not { } popup)
            return;
        _btnLeaveClan.Interactable = false;
        popup.CallbackClosePopup = () =>
        {
            if (this.Exists())
                _btnLeaveClan.Interactable = true;
        };
    }
}
