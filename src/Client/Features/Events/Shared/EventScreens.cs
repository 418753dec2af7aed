namespace Duskhollow;

/// <summary>What the screens of events have in common: whom they ask, and how they tell the player something.</summary>
internal static class EventScreens
{
    private const string TAG = "Events";

    public static PlayfabApiService Api => Playfab.ApiService;

    public static T Manager<T>()
        where T : Component =>
        GameInstaller.Instance.GetManager<T>();

    /// <summary>Says something, by its key, in the colours of events.</summary>
    public static void Notice(string key, float seconds = 2) => Popups.ShowEventNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalize(key), seconds);

    /// <summary>Seconds from now to an end in Unix seconds, by the service's clock.</summary>
    public static long SecondsTo(long end) => end - Utilities.GetServerEstimateDateTimeAsTimestamp();

    /// <summary>Waits until an event is over and nothing is on its way or lies open any more that was won on its screen, and says so.</summary>
    public static async Task End(Routine routine, Component screen, EventMenuData running)
    {
        await routine.Until(() => SecondsTo(running.GetEndTimeTimestamp()) <= 0 && !UtilityUI.IsWaiting && screen.Object.Find<EventSpinController>() is null);
        Notice("event_expired");
    }

    /// <summary>Shows how long an event still runs whose screen stays open after it. The same one often begins anew at the midnight at which it ends.</summary>
    public static async Task CountDown(Routine routine, Text time, Func<long> end)
    {
        while (true)
        {
            while (SecondsTo(end()) is > 0 and var left)
            {
                Write(Utilities.GetTimesFormat(left).Trim());
                await routine.RealSeconds(1);
            }

            Write(Utilities.GetLocalize("expired"));
            Notice("event_expired");
            await routine.Until(() => SecondsTo(end()) > 0);
        }

        void Write(string left) => time.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("remaining_time"), left);
    }

    /// <summary>The picture of the first id that has one, or of the last.</summary>
    public static string Icon(params ReadOnlySpan<string> ids)
    {
        foreach (var id in ids)
            if (Assets.GetIcon(id) != Assets.DefaultSpr)
                return id;
        return Assets.GetIcon(ids[^1]);
    }

    /// <inheritdoc cref="Waiting.During"/>
    public static Task Wait(Func<Task> work) => Waiting.During(TAG, work);

    /// <summary>Leads to the gems in the shop, which is a tab of home under all events.</summary>
    public static void LeaveForShop()
    {
        Playfab.PlayerService.UpdateUserOnlineLastTime();
        if (IAPManager.Instance.Service?.Initialized != true)
        {
            Notices.Show("IAP_INITIALIZING");
            return;
        }

        var screens = UtilityUI.LowPopupContainerTf!.Object;
        foreach (var screen in screens.FindAll<EventMenuScreen>())
            screen.Close();
        screens.Find<Noel2020PopupController>()?.Close();
        foreach (var popup in screens.FindAll<BasePopup>())
            popup.Hide();
        Popups.ShowPopupShopMenu(IAPShopType.SpecialOffer);
    }

    /// <summary>Shows what the player has received.</summary>
    /// <param name="closed">Runs when they have seen enough.</param>
    public static void Received(string template, IReadOnlyList<EventProgressRewardData> rewards, Action? closed = null)
    {
        Show(template, rewards, "you_received", "", true, closed);
        Sounds.PlaySound(AUDIOLIST.show_all_reward);
    }

    /// <summary>Shows what can be had.</summary>
    public static void Preview(string template, IReadOnlyList<EventProgressRewardData> rewards, string description = "") =>
        Show(template, rewards, "preview_reward", description, false, null);

    /// <summary>Equal things become one, in the order in which they came.</summary>
    public static List<EventProgressRewardData> Sum(IEnumerable<(string Id, int Quantity)> parts) =>
        [.. parts.GroupBy(static part => part.Id).Select(static same => new EventProgressRewardData { itemId = same.Key, quantity = same.Sum(static part => part.Quantity) })];

    private static void Show(string template, IReadOnlyList<EventProgressRewardData> rewards, string title, string description, bool isShowFx, Action? closed)
    {
        var popup = Popups.ShowPopup<EventRewardPopup>(template, UtilityUI.canvasOverlayTf!);
        popup.SetData(rewards, Utilities.GetLocalize(title), description, isShowFx, closed);
    }
}
