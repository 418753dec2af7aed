/*
 * Builds the tabs of the looks popup and fills its list. SetData starts loading the inventory and
 * then clicks a tab, which leads to ShowTab; that sets up the panels, shows rows at once and, if
 * the inventory is still on its way, waits and shows them again. ShowRows puts what is owned
 * before what is missing and hands the row fillers to the scroller. The fillers pass
 * OnEquipableSelected to their rows, so taps lead to the choosing and wearing code. Rows, previews
 * and buttons all go by _currentTab.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What the player's looks are made of.</summary>
public enum AvatarTab
{
    /// <summary>
    /// The numbers index _lsTabs and titles, so a new tab needs an entry at the same place in both.
    /// </summary>
    Avatar = 0,
    Frame = 1,
    Badge = 2,
    ProfileTag = 3,
    Charm = 4,
}

/// <summary>Here the player chooses a picture, and the frame, badge, tag and charm that others see.</summary>
public sealed partial class ChangeAvatarPopup : ChoosePicturePopup
{
    private const int VIEW_PER_ROW_BADGE = 4;
    /// <summary>
    /// LookRowView walks its own cells, so the row template needs at least this many, or the last
    /// things of a row wouldn't appear.
    /// </summary>
    private const int VIEW_PER_PROFILE_TAG_ROW = 2;

    private static readonly string[] titles = ["CHANGE_AVATAR_TITLE", "Bag_Frame", "Bag_Badge", "PROFILE_TAG_TITLE", "CHARM_TITLE"];

    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate] private Tab[] _lsTabs = null!;
    [FromTemplate] private Pattern<TripleCellItemBag> _tripleCellItemBag = null!;
    [FromTemplate] private Pattern<TripleCellItemBag> _itemBadgeCell = null!;
    [FromTemplate] private Pattern<LookRowView> _profileTagRowCell = null!;
    [FromTemplate] private Pattern<LookRowView> _charmRowView = null!;
    [FromTemplate] private Pattern<ItemTitleCell> _ownedTitleCell = null!;
    [FromTemplate] private Pattern<ItemTitleCell> _notOwnedTitleCell = null!;
    [FromTemplate] private Image _tfFrame = null!;
    [FromTemplate] private Image _rtPreviewProfileTagView = null!;
    [FromTemplate] private Image _rtCharmSpawn = null!;
    [FromTemplate] private SceneObject _goLoadingContent = null!;
    [FromTemplate] private SceneObject _goAvatarBottom = null!;
    [FromTemplate] private SceneObject _goItemSelectedBottom = null!;
    [FromTemplate] private Button _btnUse = null!;
    [FromTemplate] private Button _btnUnequip = null!;
    [FromTemplate] private Button _btnItemInfo = null!;

    private AvatarTab _currentTab;
    private PlayfabPlayerData _playerData = new();
    private Action? _checkRefreshTokenAction;
    private Task _taskGetBag = Task.CompletedTask;
    /// <summary>
    /// Null until an inventory has come; ShowRows gives an empty list for the item tabs until then.
    /// </summary>
    private BagData? _bagData;
    private IBaseItemBag.RequireManagerData _requireManagerData = null!;

    /// <summary>The player looks different now.</summary>
    public event Action<AvatarTab>? OnItemChanged;

    /// <param name="playerData">The player's record; it is kept up to date.</param>
    /// <param name="checkRefreshTokenAction">Called when something has changed that the access token tells.</param>
    public void SetData(PlayfabPlayerData playerData, Action? checkRefreshTokenAction, AvatarTab tab)
    {
        (_playerData, _checkRefreshTokenAction) = (playerData, checkRefreshTokenAction);
        // Must come before the click, as ShowTab looks at this task to decide whether to wait.
        _taskGetBag = GetBag();
        _lsTabs[(int)tab].Click();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _requireManagerData = IBaseItemBag.RequireManagerData.Find();
        for (var i = 0; i < _lsTabs.Length; i++)
        {
            // A new variable for each turn: handlers that captured i would all see its last value,
            // which is _lsTabs.Length.
            var tab = (AvatarTab)i;
            _lsTabs[i].Clicked += () => ShowTab(tab);
        }

        _btnUse.Clicked += UseBtn_OnClicked;
        _btnUnequip.Clicked += UnEquippedBtn_OnClicked;
        _btnItemInfo.Clicked += ItemInfo_OnClicked;
        // Makes the ids from avatar_1 up to the number in BuiltIn.
        SetUpPictures(Enumerable.Range(1, BuiltIn).Select(static number => $"avatar_{number}"), "CHANGE_AVATAR_INFO");
    }

    /// <summary>The class of the things in a tab.</summary>
    private static string ConvertAvatarTabToBagItemType(AvatarTab tab) => tab switch
    {
        AvatarTab.Frame => BagItemType.FRAME,
        AvatarTab.Badge => BagItemType.BADGE,
        AvatarTab.ProfileTag => BagItemType.PROFILE_TAG,
        AvatarTab.Charm => BagItemType.CHARM,
        _ => "",
    };

    private async Task GetBag()
    {
        // On another answer than ok the popup shows an error and _bagData keeps what it had. The
        // task still ends normally then, so a waiting tab goes on.
        var answer = await Playfab.PlayerService.GetInventoryData();
        if (answer == "ok")
            _bagData = GlobalData.Get<BagData>();
        else if (this.Exists())
            Managers.Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOW"), answer);
    }

    private async void ShowTab(AvatarTab tab)
    {
        if (tab == AvatarTab.Charm && !Admin.clientSettingSystemData.setting.toggleSetting.isEnableCharmItem)
        {
            Notices.Show("COMMING_SOON");
            // _currentTab has not changed yet, so this click goes back to the tab that was open.
            _lsTabs[(int)_currentTab].Click();
            return;
        }

        _currentTab = tab;
        var isPicture = tab == AvatarTab.Avatar;
        _txtTitle.Value = Utilities.GetLocalize(titles[(int)tab]);
        _goAvatarBottom.SetActive(isPicture);
        _goItemSelectedBottom.SetActive(!isPicture);
        _btnInfo.Object.SetActive(isPicture);
        _rtPreviewProfileTagView.Object.SetActive(tab == AvatarTab.ProfileTag);
        _rtCharmSpawn.Object.SetActive(tab == AvatarTab.Charm);
        ShowChoice();
        // Clears the rows of the former tab, or fills the new ones at once if an inventory is
        // there.
        ShowRows();
        if (!isPicture && !_taskGetBag.IsCompleted)
        {
            _goLoadingContent.SetActive(true);
            await this.Still(_taskGetBag);
            _goLoadingContent.SetActive(false);
            // Another tab was opened during the wait, and its own ShowTab call fills the list.
            if (_currentTab != tab)
                return;
            ShowRows();
        }

        // Also reached without a wait, for instance when the pictures are opened while another tab
        // still loads.
        _goLoadingContent.SetActive(false);
        ShowWorn();
    }

    private void ShowRows()
    {
        var rows = new MixedRows();
        if (_currentTab == AvatarTab.Avatar)
        {
            rows.AddInRows(_avatarRowView, Choices, VIEW_PER_ROW, (row, some) => row.SetData(some, OnAvatarViewSelected));
        }
        else if (_bagData is { } bag)
        {
            var owned = Owned(bag);
            var missing = Missing([.. owned.Select(static item => item.itemId)]);
            rows.Add(_ownedTitleCell, title => title.SetData(Title("owned", owned)));
            AddItems(rows, owned, isOwned: true);
            rows.Add(_notOwnedTitleCell, title => title.SetData(Title("not_owned", missing)));
            AddItems(rows, missing, isOwned: false);
        }

        _scroller.Owner = rows;

        static string Title(string key, List<BagItemUiData> items) => string.Create(CultureInfo.CurrentCulture, $"{Utilities.GetLocalize(key)} ({items.Count})");
    }

    private void AddItems(MixedRows rows, List<BagItemUiData> items, bool isOwned)
    {
        switch (_currentTab)
        {
            case AvatarTab.Frame:
                rows.AddInRows(_tripleCellItemBag, items, VIEW_PER_ROW, FillBag);
                break;
            case AvatarTab.Badge:
                rows.AddInRows(_itemBadgeCell, items, VIEW_PER_ROW_BADGE, FillBag);
                break;
            case AvatarTab.ProfileTag:
                rows.AddInRows(_profileTagRowCell, items, VIEW_PER_PROFILE_TAG_ROW, FillLooks);
                break;
            case AvatarTab.Charm:
                rows.AddInRows(_charmRowView, items, VIEW_PER_ROW, FillLooks);
                break;
        }

        void FillBag(TripleCellItemBag row, IReadOnlyList<BagItemUiData> some)
        {
            row.SetData(some, 0, _playerData, OnEquipableSelected, _requireManagerData, isOwned);
            MarkChosen(row);
        }

        void FillLooks(LookRowView row, IReadOnlyList<BagItemUiData> some)
        {
            // Worn is read at each filling, so the reload after Wear moves the sign of the worn
            // one.
            row.SetData(some, Worn(_currentTab), OnEquipableSelected, isOwned);
            MarkChosen(row);
        }
    }

    private List<BagItemUiData> Owned(BagData bag)
    {
        var type = ConvertAvatarTabToBagItemType(_currentTab);
        // Times 1000 to match expiredTime: at a server time of 5,000 this is 5,000,000, so a frame
        // with 4,900,000 is left out, while a tag with the same value stays. An expiredTime of 0
        // or less drops a thing of whatever kind. Badges must also be in the catalogue; without a
        // catalogue none is listed as owned.
        var now = Utilities.GetServerEstimateDateTimeAsTimestamp() * 1000;
        var badges = GlobalData.Get<AllBagItem>()?.allBadges ?? [];
        return
        [
            .. (bag.GetValueOrDefault(type) ?? [])
                .Where(pair => pair.Value.expiredTime > 0 && (pair.Value.expiredTime > now || type is not (BagItemType.FRAME or BagItemType.BADGE)))
                .Where(pair => type != BagItemType.BADGE || badges.Exists(badge => badge.itemId == pair.Key))
                .Select(pair => new BagItemUiData { itemId = pair.Key, quantity = 1, remainingTime = pair.Value.expiredTime, type = type }),
        ];
    }

    private List<BagItemUiData> Missing(HashSet<string> owned)
    {
        var all = GlobalData.Get<AllBagItem>() ?? new();
        // A frame that ran out comes back here, since Owned left it out. Rank badges are not
        // offered, so an expired one is in neither list; badge_rank_12 is such a badge,
        // badge_rank_gold isn't. The last arm means charms, as ShowRows treats pictures apart.
        var items = _currentTab switch
        {
            AvatarTab.Frame => all.allFrames,
            AvatarTab.Badge => all.allBadges.FindAll(static badge => !IsRankBadge(badge.itemId)),
            AvatarTab.ProfileTag => all.lsAllProfileTag,
            _ => all.lsAllCharm,
        };
        return items.FindAll(item => !owned.Contains(item.itemId));
    }

    // there is one for each place on the board, and nobody can want them all
    private static bool IsRankBadge(string id) => id.StartsWith("badge_rank_", StringComparison.Ordinal) && int.TryParse(id[(id.LastIndexOf('_') + 1)..], out _);
}
