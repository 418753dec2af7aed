/*
 * Fills the menu of the dice board from GlobalData: two tabs, one for each gender, and the button
 * to the shop. Each tab dresses its figure in the prizes of its road, so the player sees what can
 * be won, and hands the chosen gender back through a callback. SetShopData runs when the menu is
 * filled and again from the shop after each purchase, and it also passes the news on to whoever
 * opened the menu. SetData may run many times on the same objects, so what it adds has to replace
 * what was there.
 */
namespace Duskhollow;

/// <summary>The choice of a road, and the way to the shop.</summary>
public sealed class BigEventMenuView : Component
{
    [FromTemplate] private BigEventPlayTab _maleTab = null!;
    [FromTemplate] private BigEventPlayTab _femaleTab = null!;
    [FromTemplate] private Button _btnShopIAP = null!;
    [FromTemplate] private SceneObject _goNotiShop = null!;

    private string _eventId = "";
    private Action? _cbRefreshNoti;

    /// <summary>Whether there still is a pack for a video.</summary>
    public static bool HasFreePack() =>
        GlobalData.Get<List<BigEventShopItemData>>()?.Exists(static item => EventPackRow.IsFree(item.itemId) && item.customData.limit > 0) == true;

    public void SetData(Action<GenderSkin> cbPlayClicked, Func<string, Task> cbGetBigEvent, Action? cbRefreshNoti)
    {
        // Kept even when there is no event; in that case the tabs and the event id stay as they
        // were.
        _cbRefreshNoti = cbRefreshNoti;
        if (GlobalData.Get<BigEventData>() is not { } data)
            return;
        _eventId = data.eventId;
        _maleTab.SetData(_eventId, GenderSkin.male, data.maleData, cbGetBigEvent, cbPlayClicked);
        _femaleTab.SetData(_eventId, GenderSkin.female, data.femaleData, cbGetBigEvent, cbPlayClicked);
        SetShopData();
    }

    protected override void OnCreate() => _btnShopIAP.Clicked += BtnShop_OnClicked;

    private void SetShopData()
    {
        // The shop may outlive this menu, so only the mark is skipped then; the callback runs all
        // the same. A missing shop list counts as no free pack.
        if (this.Exists())
            _goNotiShop.SetActive(HasFreePack());
        _cbRefreshNoti?.Invoke();
    }

    private void BtnShop_OnClicked()
    {
        TrackingService.LogEvent($"eb_{_eventId}_btn_shop");
        // The id is empty until SetData has found an event, and the popup's path is built from it.
        if (GlobalData.Get<List<BigEventShopItemData>>() is null || _eventId == "")
            EventScreens.Notice("get_game_data_failed");
        else if (NewBigEventMenuController.IsExpired)
            EventScreens.Notice("event_expired");
        else
            Popups.ShowPopup<BigEventShopPopup>($"{_eventId}/{Constant.PATH_BIG_EVENT_SHOP_POPUP}", UtilityUI.canvasOverlayTf!).SetData(SetShopData);
    }
}

/// <summary>One road: who walks it, and what its rounds bring.</summary>
public sealed class BigEventPlayTab : Component
{
    [FromTemplate] private Button _btnPlay = null!;
    [FromTemplate] private CharacterPrefab _characterView = null!;
    [FromTemplate] private BigEventProgressView _progressView = null!;
    [FromTemplate] private Box _tfFrame = null!;
    [FromTemplate] private Image _imgBadge = null!;
    [FromTemplate] private Image _imgTombstone = null!;
    [FromTemplate(Optional = true)] private bool _isUseCustomSkin;
    [FromTemplate(Optional = true)] private string _skinId = "";

    public void SetData(string eventId, GenderSkin gender, BigEventGameData data, Func<string, Task> cbGetBigEvent, Action<GenderSkin> cbPlayClicked)
    {
        // Flattened in the order of the rounds, which is what lets Last pick the prize of the
        // latest one.
        List<string> prizes = [.. data.rewards.SelectMany(static round => round.rewards).Select(static prize => prize.itemId)];
        var figure = Utilities.ConvertListToSkinCharacter(prizes.Where(IsSkinItem).Concat(_isUseCustomSkin ? [_skinId] : []));
        figure.gender = gender;
        // Set after the conversion, so this body replaces whatever the prizes led to.
        figure.body = gender == GenderSkin.female ? "f_body_003" : "m_body_001";
        _characterView.SetData(figure);

        // Without this, each refill would lay another frame over the last.
        _tfFrame.Object.DestroyChildren();
        Assets.LoadSkinPrefab((Last("frame") ?? Constant.PATH_DEFAULT_FRAME).ToLowerInvariant(), _tfFrame.Object);
        _imgBadge.Sprite = Assets.GetIcon(Last("badge") ?? "");
        // The picture changes only when GetIcon gives back the very id it was asked for; otherwise
        // the one in place stays.
        if (Last("tombstone") is { } stone && Assets.GetIcon(stone) == stone)
            _imgTombstone.Sprite = stone;
        // Handlers would pile up over refills, and one click would then start the road several
        // times.
        _btnPlay.ClearClicked();
        _btnPlay.Clicked += () => cbPlayClicked(gender);
        _progressView.SetData(eventId, gender, data, cbGetBigEvent, null);

        // Searches from the end: with frames in the first and third round, the third round's frame
        // is shown. Null if there is none.
        string? Last(string kind) => prizes.FindLast(id => id.Contains(kind) && (kind == "tombstone" || !IsSkinItem(id)));
    }

    /// <summary>
    /// Tombstones, frames and badges have their own places on the tab, so they are kept off the
    /// figure.
    /// </summary>
    private static bool IsSkinItem(string itemId) => !itemId.Contains("tombstone") && !itemId.Contains("frame") && !itemId.Contains("badge") && Utilities.IsSkinReward(itemId);
}
