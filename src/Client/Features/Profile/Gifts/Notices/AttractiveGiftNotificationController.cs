namespace Duskhollow;

/// <summary>Tells the player of gifts as they arrive, one after the other, and not too many at once.</summary>
public sealed class AttractiveGiftNotificationController : Component
{
    private const string TAG = nameof(AttractiveGiftNotificationController);
    private const float SecondsBeforeFirst = 5;
    private const float SecondsBetween = 2;
    private const int MostTries = 3;

    [FromTemplate] private Box _rtReceiveGiftNotice = null!;

    // what may still be read
    private readonly List<(SceneObject Notice, PushNotification News)> shown = [];
    private int failed;
    [Manager] private GiftNews _news = null!;

    private static AttractiveGiftClientSetting Setting =>
        Admin.clientSettingSystemData.setting.technicalSetting.attractiveGiftClientSetting;

    /// <summary>Nobody reads of a rose while the victory is celebrated and the rewards come; home tells it.</summary>
    private static bool IsMatchOver => Screens.IsSceneGame()
        && GameWorld.Instance is { } world && world.Exists() && world.inGameDataAdmin.gameStage is TimeSystem.Stage.End or TimeSystem.Stage.DelayResultEndgame;

    protected override void OnCreate() => Start(HandleNotificationLoop);

    // popups and the party's room cover the screen that it belongs to
    protected override void OnFirstFrame() => _rtReceiveGiftNotice.Object.SetParent(UtilityUI.canvasOverlayTf!.Object);

    protected override void OnDestroyed() => _rtReceiveGiftNotice.Object.Destroy();

    private async Task HandleNotificationLoop(Routine routine)
    {
        await routine.Seconds(SecondsBeforeFirst);
        while (true)
        {
            if (IsMatchOver)
                TakeBack();
            else if (_news.Waiting is [var next, ..] && _rtReceiveGiftNotice.Object.Children.Count < Setting.maxReceiveGiftNotice && (TryToShow(next) || ++failed == MostTries))
            {
                _news.Waiting.Remove(next);
                failed = 0;
            }

            await routine.Seconds(SecondsBetween);
        }
    }

    // the news may be faster than the end of the match from which it comes
    private void TakeBack()
    {
        foreach (var (notice, news) in shown.Where(static one => one.Notice.Exists()))
        {
            notice.Destroy();
            _news.Waiting.Add(news);
        }

        shown.Clear();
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
        if (Screens.IsSceneGame() && !DataManager.GetBool(SaveTag.ShowAttractiveGiftNoticeInMatch, true))
            return true;
        var data = notification.dictData!;
        if (GiftNews.ReadGift(notification) is not { } gift)
        {
            Log.Error(TAG, "ReceiveAttractiveGift notification does not contain AdditionalData key.");
            return true;
        }

        if (!PlayerAttractiveGiftUtility.Catalogue.ContainsKey(gift.giftId))
        {
            Log.Error(TAG, $"ShowNotificationPopup: Gift with ID {gift.giftId} not found in dictionary.");
            return true;
        }

        var (gifter, avatar) = (GiftNews.GiverOf(notification), data.GetValueOrDefault(NotificationKey.ImageUrl, ""));
        var isPremium = PlayerAttractiveGiftUtility.IsPremiumGift(gift.giftId);
        var notice = Assets.LoadSkinPrefab(Constant.PATH_ATTRACTIVE_GIFT_RECEIVE_NOTICE_PREFAB, _rtReceiveGiftNotice.Object);
        if (notice?.Get<AttractiveGiftReceiveNoticeViewController>() is not { } view)
            return false;
        view.SetData(gifter, gifter, avatar, gift.giftId, gift.quantity, isPremium, PlayerAttractiveGiftUtility.IsEventGift(gift.giftId));
        if (isPremium)
            Popups.ShowPopup<PremiumAttractiveGiftReceivePopup>(UtilityUI.canvasOverlayTf!).SetData(gift.giftId, gifter);
        shown.RemoveAll(static one => !one.Notice.Exists());

        // popups wait for the player by themselves
        if (!isPremium && gift.randomCashback == 0)
            shown.Add((notice, notification));
        if (gift.randomCashback > 0)
            Popups.ShowAttractiveGiftGemCashback(gift.randomCashback, gift.totalMultiplier, Setting.delayTimeBeforeShowCashbackPopup);
        return true;
    }
}
