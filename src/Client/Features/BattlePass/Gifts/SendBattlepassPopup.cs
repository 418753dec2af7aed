/*
 * Lets the player choose a friend, buys the pass for that friend through a callback and shows how
 * many gifts lead to which badge. BattlePassFriendSearch holds the one selection; its rows change
 * it through Choose, and the event it raises makes the popup show or hide the send button. After a
 * purchase the popup counts the gift itself, redraws the badge and clears the selection.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Buys the pass for a friend. Whoever does it often earns badges.</summary>
public sealed class SendBattlepassPopup : BasePopup
{
    private const float Seconds = 0.5f;

    [FromTemplate] private BattlePassFriendSearch _battlePassFriendSearch = null!;
    [FromTemplate] private Button _btnSend = null!;
    [FromTemplate] private Text _txtPrice = null!;
    [FromTemplate] private Text _txtSelect = null!;
    [FromTemplate] private Text _txtPoint = null!;
    [FromTemplate] private Bar _slider = null!;
    [FromTemplate] private Text _txtSlider = null!;
    [FromTemplate] private Image _imgCurrentBadge = null!;
    [FromTemplate] private Image _imgCurrentBadgeBg = null!;
    [FromTemplate] private List<Image> _lsBadgeImg = [];
    [FromTemplate] private List<Text> _lsRequireTxt = [];

    private Action<string, Action>? sendAction;
    /// <summary>
    /// Expected in ascending order: BadgeOf takes the number of milestones reached as a position,
    /// and UpdateUI takes the last one as the end of the bar.
    /// </summary>
    private List<int> lsRequire = [];
    private int currentPoint;

    /// <param name="sendAction">Buys the pass for a friend, and tells when it has worked.</param>
    public void Setup(Action<string, Action> sendAction, BattlePassGift data)
    {
        this.sendAction = sendAction;
        currentPoint = (int)data.gift_point;
        lsRequire = [.. data.reward.Select(static badge => (int)badge.milestone)];
        UpdateUI();
        CheckActiveSentBtn();
    }

    /// <summary>The badge that belongs to so many gifts: the last one reached, or the first.</summary>
    internal static int BadgeOf(IReadOnlyList<int> milestones, int points) => Math.Max(0, milestones.Count(milestone => milestone <= points) - 1);

    protected override void OnCreate()
    {
        base.OnCreate();
        Utilities.SetPriceLocalize(BattlePassController.BATTLE_PASS_IAP_PACK_ID, _txtPrice);
        _btnSend.Clicked += SendGift;
        _battlePassFriendSearch.checkSelectAction += CheckActiveSentBtn;
        CheckActiveSentBtn();
    }

    private void UpdateUI()
    {
        // A label beyond the last milestone shows 0, because ElementAtOrDefault gives the default
        // int.
        for (var i = 0; i < _lsRequireTxt.Count; i++)
            _lsRequireTxt[i].Value = lsRequire.ElementAtOrDefault(i).ToString(CultureInfo.CurrentCulture);
        // With milestones 5, 10 and 20, 12 points reach two of them and give index 1; 3 points
        // reach none, and the -1 is raised to 0. Math.Min keeps the index within the pictures when
        // there are more milestones than badges.
        var badge = _lsBadgeImg[Math.Min(BadgeOf(lsRequire, currentPoint), _lsBadgeImg.Count - 1)].Sprite;
        _imgCurrentBadge.Sprite = badge;
        _imgCurrentBadgeBg.Sprite = Assets.GetIcon(badge + "_bg");
        _txtPoint.Value = Utilities.ConvertNumberToText(currentPoint);
        var last = lsRequire.LastOrDefault();
        _txtSlider.Value = $"{currentPoint}/{last}";
        // 7 points of 20 fill 0.35 of the bar. Without milestones last is 0, so the bar is shown
        // full instead of dividing by zero.
        _slider.AmountTo(last > 0 ? (float)currentPoint / last : 1, Seconds);
    }

    private void CheckActiveSentBtn()
    {
        var friend = _battlePassFriendSearch.currentSelectedFriend;
        _btnSend.Object.SetActive(friend is not null);
        _txtSelect.Value = friend is null ? Utilities.GetLocalize("need_to_select_friend") : $"{Utilities.GetLocalize("have_select_friend")} {friend.TitleDisplayName}";
    }

    private void SendGift()
    {
        if (_battlePassFriendSearch.currentSelectedFriend is not { } friend)
            return;
        // No purchase starts before the store service is ready; the player gets a notice and keeps
        // the selection for another try.
        if (IAPManager.Instance.Service is { Initialized: true })
            sendAction?.Invoke(friend.FriendPlayFabId, () => ShowPopupSuccess(friend));
        else
            Notices.Show("IAP_INITIALIZING");
    }

    private void ShowPopupSuccess(FriendInfo friend)
    {
        // The purchase may finish after this popup was closed. The success is still told, but
        // everything below touches this popup's own objects and needs it to exist.
        BattlePassSuccessPopup.Open(friend, true);
        if (!this.Exists())
            return;
        // Adds the gift locally, without reading the gift data again, so UpdateUI can move the bar
        // and change the badge at once.
        currentPoint++;
        UpdateUI();
        // Clearing the choice also hides the send button, through checkSelectAction, so the next
        // gift needs a new choice.
        _battlePassFriendSearch.Choose(null);
    }
}

/// <summary>The player's friends, of whom one can be chosen.</summary>
public sealed class BattlePassFriendSearch : Component
{
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<BattlePassFriendRow> _rowTemplate = null!;
    [FromTemplate] private Field _inputName = null!;
    [FromTemplate] private Button _btnSearch = null!;

    /// <summary>
    /// Gathered once in OnCreate; each search filters this list and leaves it whole, so a later
    /// search can find everybody again.
    /// </summary>
    private List<FriendInfo> listFriendsInGame = [];

    public FriendInfo? currentSelectedFriend { get; private set; }

    /// <summary>Another friend was chosen, or none.</summary>
    public event Action? checkSelectAction;

    public void Choose(FriendInfo? friend)
    {
        // Must be set before the event and the refresh, since both the popup and the rows read
        // currentSelectedFriend to decide what to show.
        currentSelectedFriend = friend;
        checkSelectAction?.Invoke();
        _scroller.RefreshActiveCellViews();
    }

    protected override void OnCreate()
    {
        _btnSearch.Clicked += OnSearchClicked;
        listFriendsInGame = [.. FriendManager.Instance.LsAcceptedFriend.Select(static friend => friend.Info).Where(static friend => friend.Tags.Contains(FriendTag.ACCEPTED_FRIEND))];
    }

    protected override void OnFirstFrame() => LoadDataScroll(listFriendsInGame);

    // by name; who has no such name may be meant by the id
    private void OnSearchClicked()
    {
        var text = _inputName.Value.Trim();
        // Every name contains the empty string, so searching with an empty field brings back all
        // friends.
        var named = listFriendsInGame.FindAll(friend => friend.TitleDisplayName.Contains(text, StringComparison.CurrentCultureIgnoreCase));
        // Ids are tried only when no name matches, and unlike names they must match in upper and
        // lower case.
        LoadDataScroll(named.Count > 0 ? named : listFriendsInGame.FindAll(friend => friend.FriendPlayFabId.Contains(text, StringComparison.Ordinal)));
    }

    private void LoadDataScroll(List<FriendInfo> friends) => _scroller.Show(friends, (row, friend) => row.SetData(friend, this), _rowTemplate);
}

/// <summary>A friend who could get the pass.</summary>
public sealed class BattlePassFriendRow : Component
{
    [FromTemplate] private Text _txtName = null!;
    [FromTemplate] private Image _imgAvatar = null!;
    [FromTemplate] private Button _btnSelect = null!;
    [FromTemplate] private Button _btnUnselect = null!;

    private AvatarView avatar = null!;
    private FriendInfo _friend = new();
    private BattlePassFriendSearch? _manager;

    public void SetData(FriendInfo friend, BattlePassFriendSearch manager)
    {
        (_friend, _manager) = (friend, manager);
        _txtName.Value = PlayerText.AsWritten(friend.TitleDisplayName);
        avatar.Show(friend.FriendPlayFabId, friend.Avatar);
        // Compared by id, so the chosen friend stays marked when a search fills the list anew.
        var isChosen = manager.currentSelectedFriend?.FriendPlayFabId == friend.FriendPlayFabId;
        _btnSelect.Object.SetActive(!isChosen);
        _btnUnselect.Object.SetActive(isChosen);
    }

    protected override void OnCreate()
    {
        avatar = new AvatarView(_imgAvatar);
        // The handlers are attached once and read the fields at the time of the tap, so a row that
        // is given another friend acts on that one.
        _btnSelect.Clicked += () => _manager?.Choose(_friend);
        _btnUnselect.Clicked += () => _manager?.Choose(null);
    }

    protected override void OnDestroyed() => avatar.Dispose();
}
