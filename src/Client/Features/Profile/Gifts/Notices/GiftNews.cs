namespace Duskhollow;

/// <summary>Keeps the news of gifts until a screen can tell them: at the log-in they come before home is there.</summary>
public sealed class GiftNews : Component
{
    /// <summary>So many are told one by one; nobody watches them for a quarter of an hour.</summary>
    private const int MostWaiting = 10;

    public List<PushNotification> Waiting { get; } = [];

    public static string GiverOf(PushNotification notification) => notification.dictData!.GetValueOrDefault(NotificationKey.From, "");

    public static AttractiveGiftInNotificationData? ReadGift(PushNotification notification) =>
        notification.dictData!.GetValueOrDefault(NotificationKey.AdditionalData) is { Length: > 0 } text ? Utilities.DeserializeObject<AttractiveGiftInNotificationData>(text) : null;

    /// <summary>For developers: news of a gift that nobody has sent.</summary>
    public void TestNotice(string giftId, int quantity) => AddNotification(new()
    {
        dictData = new()
        {
            [NotificationKey.Code] = NotificationKey.ReceiveAttractiveGift,
            [NotificationKey.From] = "TestUser",
            [NotificationKey.ImageUrl] = "avatar_3",
            [NotificationKey.AdditionalData] = Utilities.SerializeObject(new AttractiveGiftInNotificationData { giftId = giftId, quantity = quantity }),
        },
    });

    protected override void OnCreate()
    {
        this.RegisterListener<PushNotification>(OnMesseageListener);
        this.RegisterListener<LogoutSignal>(_ => Waiting.Clear());
    }

    private void OnMesseageListener(PushNotification notification)
    {
        if (notification.dictData?.GetValueOrDefault(NotificationKey.Code) == NotificationKey.ReceiveAttractiveGift)
            AddNotification(notification);
    }

    /// <summary>Equal gifts of one giver are one piece of news. Beyond a few different ones, all of a kind are.</summary>
    private void AddNotification(PushNotification notification)
    {
        var isCrowded = Waiting.Count >= MostWaiting;
        var twin = ReadGift(notification) is { randomCashback: 0 } gift
            ? Waiting.Find(waiting => ReadGift(waiting) is { randomCashback: 0 } known && known.giftId == gift.giftId && (isCrowded || GiverOf(waiting) == GiverOf(notification)))
            : null;
        if (twin is not null)
        {
            var sum = ReadGift(twin)!;
            sum.quantity += ReadGift(notification)!.quantity;
            twin.dictData![NotificationKey.AdditionalData] = Utilities.SerializeObject(sum);
        }
        else if (!isCrowded)
        {
            Waiting.Add(notification);
        }
    }
}
