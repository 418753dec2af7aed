namespace Duskhollow;

/// <summary>Tells the player of gifts as they arrive, one after the other, and not too many at once.</summary>
public sealed class AttractiveGiftNotificationController : Component
{
    private const string TAG = nameof(AttractiveGiftNotificationController);
    private const string Code = NotificationKey.ReceiveAttractiveGift;
    private const float SecondsBeforeFirst = 5;
    private const float SecondsBetween = 2;
    private const int MostTries = 3;

    /// <summary>So many are told one by one; nobody watches them for a quarter of an hour.</summary>
    private const int MostWaiting = 10;

    [FromTemplate] private Box _rtReceiveGiftNotice = null!;

    private readonly List<PushNotification> _lsData = [];
    private int failed;
    [Manager] private PopupManager _popupManager = null!;

    private static AttractiveGiftClientSetting Setting =>
        GameInstaller.Instance.GetManager<DataAdmin>().clientSettingSystemData.setting.technicalSetting.attractiveGiftClientSetting;

    /// <summary>For developers: news of a gift that nobody has sent.</summary>
    public void TestNotice(string giftId, int quantity) => AddNotification(new()
    {
        dictData = new()
        {
            [NotificationKey.Code] = Code,
            [NotificationKey.From] = "TestUser",
            [NotificationKey.ImageUrl] = "avatar_3",
            [NotificationKey.AdditionalData] = Utilities.SerializeObject(new AttractiveGiftInNotificationData { giftId = giftId, quantity = quantity }),
        },
    });

    protected override void OnCreate()
    {
        this.RegisterListener<PushNotification>(OnMesseageListener);
        Start(HandleNotificationLoop);
    }

    // popups and the party's room cover the screen that it belongs to
    protected override void OnFirstFrame() => _rtReceiveGiftNotice.Object.SetParent(UtilityUI.canvasOverlayTf!.Object);

    protected override void OnDestroyed() => _rtReceiveGiftNotice.Object.Destroy();

    private void OnMesseageListener(PushNotification notification)
    {
        if (notification.dictData?.GetValueOrDefault(NotificationKey.Code) == Code)
            AddNotification(notification);
    }

    /// <summary>Equal gifts of one giver are one piece of news. Beyond a few different ones, all of a kind are.</summary>
    private void AddNotification(PushNotification notification)
    {
        var isCrowded = _lsData.Count >= MostWaiting;
        var twin = ReadGift(notification) is { randomCashback: 0 } gift
            ? _lsData.Find(waiting => ReadGift(waiting) is { randomCashback: 0 } known && known.giftId == gift.giftId && (isCrowded || GiverOf(waiting) == GiverOf(notification)))
            : null;
        if (twin is not null)
        {
            var sum = ReadGift(twin)!;
            sum.quantity += ReadGift(notification)!.quantity;
            twin.dictData![NotificationKey.AdditionalData] = Utilities.SerializeObject(sum);
        }
        else if (!isCrowded)
        {
            _lsData.Add(notification);
        }
    }

    private static string GiverOf(PushNotification notification) => notification.dictData!.GetValueOrDefault(NotificationKey.From, "");

    private static AttractiveGiftInNotificationData? ReadGift(PushNotification notification) =>
        notification.dictData!.GetValueOrDefault(NotificationKey.AdditionalData) is { Length: > 0 } text ? Utilities.DeserializeObject<AttractiveGiftInNotificationData>(text) : null;

    private async Task HandleNotificationLoop(Routine routine)
    {
        await routine.Seconds(SecondsBeforeFirst);
        while (true)
        {
            if (_lsData.Count > 0 && _rtReceiveGiftNotice.Object.Children.Count < Setting.maxReceiveGiftNotice && (TryToShow(_lsData[0]) || ++failed == MostTries))
            {
                _lsData.RemoveAt(0);
                failed = 0;
            }

            await routine.Seconds(SecondsBetween);
        }
    }

    // one that can't be shown doesn't keep back those after it
    private bool TryToShow(PushNotification notification)
    {
        try
        {
            return ShowNotificationPopup(notification);
        }
        catch (Exception error)
        {
            Log.Exception(TAG, error);
            return false;
        }
    }

    /// <summary>Shows a gift. False when that failed and is worth another try.</summary>
    private bool ShowNotificationPopup(PushNotification notification)
    {
        if (GameInstaller.Instance.GetManager<GameManager>().IsSceneGame() && !DataManager.GetBool(SaveTag.ShowAttractiveGiftNoticeInMatch, true))
            return true;
        var data = notification.dictData!;
        if (ReadGift(notification) is not { } gift)
        {
            Log.Error(TAG, "ReceiveAttractiveGift notification does not contain AdditionalData key.");
            return true;
        }

        if (!PlayerAttractiveGiftUtility.Catalogue.ContainsKey(gift.giftId))
        {
            Log.Error(TAG, $"ShowNotificationPopup: Gift with ID {gift.giftId} not found in dictionary.");
            return true;
        }

        var (gifter, avatar) = (GiverOf(notification), data.GetValueOrDefault(NotificationKey.ImageUrl, ""));
        var isPremium = PlayerAttractiveGiftUtility.IsPremiumGift(gift.giftId);
        var notice = GameInstaller.Instance.GetManager<AssetsManager>().LoadSkinPrefab(Constant.PATH_ATTRACTIVE_GIFT_RECEIVE_NOTICE_PREFAB, _rtReceiveGiftNotice.Object);
        if (notice?.Get<AttractiveGiftReceiveNoticeViewController>() is not { } view)
            return false;
        view.SetData(gifter, gifter, avatar, gift.giftId, gift.quantity, isPremium, PlayerAttractiveGiftUtility.IsEventGift(gift.giftId));
        if (isPremium)
            _popupManager.ShowPopup<PremiumAttractiveGiftReceivePopup>(UtilityUI.canvasOverlayTf!).SetData(gift.giftId, gifter);
        if (gift.randomCashback > 0)
            _popupManager.ShowAttractiveGiftGemCashback(gift.randomCashback, gift.totalMultiplier, Setting.delayTimeBeforeShowCashbackPopup);
        return true;
    }
}
