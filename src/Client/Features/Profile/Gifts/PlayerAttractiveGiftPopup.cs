/*
 * Shows a player's gift level, collection and giver history, and starts the sending of gifts to
 * other players. SetData stores the player, the points and the collection, and UpdateUI draws from
 * these fields. Later changes come from two sources: global signals when the player looks at the
 * own gifts, and OnSendGiftSuccess after a gift to somebody else. Both alter the fields first and
 * then call UpdateUI. OnCreate makes the avatar view and the tabs, so it has to run before
 * SetData.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The gifts of a player: their level, what they have and what not yet, and who has sent something lately.</summary>
public sealed class PlayerAttractiveGiftPopup : BasePopup
{
    private const string TAG = nameof(PlayerAttractiveGiftPopup);

    [FromTemplate] private Image _imgPlayerAvatar = null!;
    [FromTemplate] private Text _txtPlayerName = null!;
    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Text _txtPlayerUnlockGifts = null!;
    [FromTemplate] private Image _rtLevelBadge = null!;
    [FromTemplate] private Button _btnShowInfoBadge = null!;
    [FromTemplate] private Text _txtPlayerReceivedGifts = null!;
    [FromTemplate] private Text _txtPlayerLevelExp = null!;
    [FromTemplate] private Text _txtPlayerLevelProgress = null!;
    [FromTemplate] private Bar _imgPlayerLevelProgressBar = null!;
    [FromTemplate] private TabButton _btnGifterHistoryTab = null!;
    [FromTemplate] private TabButton _btnGiftCollectionTab = null!;
    [FromTemplate] private GiftCollectionViewController _giftCollectionViewController = null!;
    [FromTemplate] private GifterHistoryViewController _gifterHistoryViewController = null!;
    [FromTemplate] private Button _btnAddFriend = null!;
    [FromTemplate] private Button _btnSendGift = null!;
    [FromTemplate] private PlayerCharmViewController _playerCharm = null!;

    private PlayfabPlayerData _playerData = new();
    private PlayfabPlayerAttractiveGiftData _playerAttractiveGiftData = new();
    private PlayerAttractiveGiftCollection _playerGiftCollection = new();
    private bool _isMine;
    private AvatarView avatar = null!;

    private bool IsInMatch => Screens.IsSceneGame();

    public void SetData(PlayfabPlayerData playerData, PlayfabPlayerAttractiveGiftData attractiveGiftData, PlayerAttractiveGiftCollection giftCollection, bool isMine)
    {
        (_playerData, _playerAttractiveGiftData, _playerGiftCollection, _isMine) = (playerData, attractiveGiftData, giftCollection, isMine);
        _txtPlayerName.Value = PlayerText.AsWritten(playerData.displayName);
        avatar.Show(playerData.playerId, playerData.avatar.currentAvatar);
        _imgPlayerAvatar.ShowFrame(playerData.avatar, playerData.vipData.vipLevel);
        _playerCharm.SetData(playerData);
        // Both buttons stay hidden on the own profile, and adding is also hidden for somebody who
        // is a friend already.
        _btnAddFriend.Object.SetActive(!isMine && !_gameInstaller.GetManager<FriendManager>().IsFriend(playerData.playerId));
        _btnSendGift.Object.SetActive(!isMine);
        UpdateUI();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        avatar = new AvatarView(_imgPlayerAvatar);
        _btnGiftCollectionTab.SetData("collection", Utilities.GetLocalize("ITEM_COLLECTION"), false, _ => ShowHistory(false));
        _btnGifterHistoryTab.SetData("history", Utilities.GetLocalize("GIFTER_HISTORY"), false, _ => ShowHistory(true));
        // The collection is what shows first; ShowHistory switches both views together, so one of
        // them is on and the other off.
        ShowHistory(false);
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
        this.RegisterListener<PlayfabPlayerData>(OnPlayerData);
        _btnAddFriend.Clicked += AddFriend;
        _btnSendGift.Clicked += () => OpenSending("");
        _btnInfo.Clicked += ExplainLevels;
        _btnShowInfoBadge.Clicked += ExplainLevels;
    }

    protected override void OnDestroyed()
    {
        // The event is static and outlives the popup, so without this it would go on calling a
        // popup that is gone.
        GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;
        avatar.Dispose();
    }

    // a gift may arrive while the player looks at the own ones
    private void OnGlobalDataUpdated(Type type)
    {
        // The signal carries just a type, so the collection itself is fetched here. Somebody
        // else's popup must ignore it, or it would show the local player's gifts under another
        // name.
        if (!_isMine || type != typeof(PlayerAttractiveGiftCollection) || GlobalData.Get<PlayerAttractiveGiftCollection>() is not { } collection)
            return;
        _playerGiftCollection = collection;
        UpdateUI();
    }

    // and its points a moment before or after it
    private void OnPlayerData(PlayfabPlayerData player)
    {
        // The id is compared too, so that points of another player can't get into this view.
        if (!_isMine || player.playerId != _playerData.playerId)
            return;
        _playerAttractiveGiftData = player.attractiveGiftData;
        UpdateUI();
    }

    private void UpdateUI()
    {
        // Kinds of gifts held against kinds in the catalogue, such as 12/40; how many pieces were
        // received is the separate number below.
        _txtPlayerUnlockGifts.Value = string.Create(CultureInfo.InvariantCulture, $"{_playerGiftCollection.lsGift.Count}/{PlayerAttractiveGiftUtility.Catalogue.Count}");
        _txtPlayerReceivedGifts.Value = _playerAttractiveGiftData.nbGiftReceived.ToString("N0", CultureInfo.CurrentCulture);
        ShowLevel(_playerAttractiveGiftData.giftPoint);
        _giftCollectionViewController.SetData(_playerGiftCollection, _isMine, OnSendGiftEvent);
        _gifterHistoryViewController.SetData(_playerGiftCollection);
    }

    private void ShowLevel(int points)
    {
        var level = PlayerAttractiveGiftUtility.GetCurrentLevelSetting(points, PlayerAttractiveGiftUtility.Levels);
        // The badge is set even without a level, but the texts and the bar then keep their earlier
        // content.
        _rtLevelBadge.ShowLook(level?.badgeId);
        if (level is null)
            return;
        _txtPlayerLevelExp.Value = $"{points:N0}/{level.maxGiftPoint:N0}";

        // a full level lacks one point to the next one; only the last has none
        var missing = Math.Max(level.maxGiftPoint - points, level == PlayerAttractiveGiftUtility.Levels[^1] ? 0 : 1);
        // With a maximum of 300, 250 points lack 50. Exactly 300 lack 1 if a higher level follows,
        // and 0 on the last level, where the text for the highest level appears instead.
        _txtPlayerLevelProgress.Value = missing < 1
            ? Utilities.GetLocalize("ATTRACTIVE_GIFT_LEVEL_MAX")
            : Utilities.GetLocalize("ATTRACTIVE_GIFT_LEVEL_PROGRESS_DESC").Replace("{gift_point}", missing.ToString("N0", CultureInfo.CurrentCulture));
        // The cast keeps the fraction, so 150 of 200 gives 0.75 and not 0. Points above the
        // maximum stop at a full bar, and a maximum of 0 counts as full without dividing.
        _imgPlayerLevelProgressBar.Amount = level.maxGiftPoint > 0 ? Math.Min(1, (float)points / level.maxGiftPoint) : 1;
    }

    private void ShowHistory(bool show)
    {
        _gifterHistoryViewController.Object.SetActive(show);
        _giftCollectionViewController.Object.SetActive(!show);
    }

    private void ExplainLevels()
    {
        Popups.ShowPopup<AttractiveGiftInfoPopup>(UtilityUI.canvasOverlayTf!);
    }

    private async void AddFriend()
    {
        // Switched off before the request, so a second click can't send another while the first is
        // under way. It stays off after success and comes back only after a failure, if the popup
        // still exists.
        _btnAddFriend.Interactable = false;
        if (!await FriendRequest.Send(_playerData) && this.Exists())
            _btnAddFriend.Interactable = true;
    }

    private void OnSendGiftEvent(string giftId)
    {
        // Called by the collection view with a gift id. For a gift that costs gems, Owned is null
        // and the comparison with 1 is false, so it goes on to sending, as does an id unknown to
        // the catalogue. An event gift of which the player has none leads to the event's
        // explanation.
        if (_isMine)
        {
            Log.Error(TAG, "OnSendGiftEvent: Cannot send gift to self.");
            return;
        }

        // gifts of events can only be won
        if (PlayerAttractiveGiftUtility.Catalogue.GetValueOrDefault(giftId) is { } gift && SendAttractiveGiftPopup.Owned(gift) < 1)
            Popups.ShowPopup<AttractiveGiftEventInfoPopup>(UtilityUI.LowPopupContainerTf!).SetData(gift, IsInMatch);
        else
            OpenSending(giftId);
    }

    private void OpenSending(string giftId)
    {
        // An empty gift id opens the choice with nothing selected. Staying anonymous is allowed
        // only outside a match.
        Popups.ShowPopup<SendAttractiveGiftPopup>(UtilityUI.LowPopupContainerTf!).SetData(
            _playerData.playerId, _playerData.displayName, giftId, SendAttractiveGiftTargetType.Player, !IsInMatch, OnSendGiftSuccess);
    }

    private void OnSendGiftSuccess(string targetId, string giftId, int quantity, int gemPrice, PlayfabPlayerData? giver)
    {
        // Applies the sent gift to the local data without loading it again. The price is the total
        // for all pieces: 3 gifts at 50 gems add 150 points and 3 received gifts.
        _playerAttractiveGiftData.giftPoint += gemPrice;
        _playerAttractiveGiftData.nbGiftReceived += quantity;
        // The giver is null for an anonymous gift. The data is updated even if this popup has been
        // closed meanwhile; only the drawing depends on its existence.
        PlayerAttractiveGiftUtility.UpdateGiftCollectionLocally(_playerGiftCollection, giftId, quantity, giver);
        if (this.Exists())
            UpdateUI();
    }
}
