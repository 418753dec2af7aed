namespace Duskhollow;

/// <summary>Reminds players twice a day of the village, as long as they are away.</summary>
public sealed class MobileNotificationManager : Component
{
    private const string TITLE = "Duskhollow";

    // one more than there are texts
    private const int DAILY_GIFT_NOTI_MAX = 3;
    private const int NIGHT_NOTI_MAX = 3;
    private const int DAILY_GIFT_NOTI_HOUR = 9;
    private const int NIGHT_NOTI_HOUR = 20;

    /// <summary>Whether there are reminders; home decides.</summary>
    public bool _isOnNotification { get; set; }

    /// <summary>What time it is for the player.</summary>
    internal Func<DateTime> Now { get; set; } = static () => DateTime.Now;

    private static IReminders Reminders => Platform.Current.Reminders;

    public void Init() => _isOnNotification = false;

    public void EnableNotification(bool isEnable) => _isOnNotification = isEnable;

    public void ScheduleDailyNotifications()
    {
        if (!_isOnNotification)
            return;
        SendDailyNotification(TITLE, OneOf("LOCAL_NOTI_DAILY_GIFT_", DAILY_GIFT_NOTI_MAX), GetNextDailyEventLocal(DAILY_GIFT_NOTI_HOUR, 0));
        SendDailyNotification(TITLE, OneOf("LOCAL_NOTI_NIGHT_", NIGHT_NOTI_MAX), GetNextDailyEventLocal(NIGHT_NOTI_HOUR, 0));
    }

    public void CancelScheduleNotification() => Reminders.CancelAll();

    /// <summary>The next time that the clock shows this: today, or tomorrow when it has just passed.</summary>
    public DateTime GetNextDailyEventLocal(int hour, int minute)
    {
        var now = Now();
        var next = now.Date.AddHours(hour).AddMinutes(minute);
        if (hour < now.Hour || (hour == now.Hour && now.Minute >= minute))
            next = next.AddDays(1);
        Log.Info("SendNotification", "Notification local time: " + next);
        return next;
    }

    public void SendDailyNotification(string title, string body, DateTime deliverTime)
    {
        Reminders.Schedule(new Reminder(title, body, deliverTime));
        EngineLog.Info($"SendNotification: Title {title} at {deliverTime}");
    }

    protected override void OnAppFocus(bool focused)
    {
        if (!_isOnNotification)
            return;
        CancelScheduleNotification();
        if (!focused)
            ScheduleDailyNotifications();
    }

    protected override void OnAppQuit() => OnAppFocus(false);

    private static string OneOf(string key, int most) => Utilities.GetLocalize(key + Random.Shared.Next(1, most));
}
