namespace Duskhollow;

/// <summary>The pictures of a small event: its own, or those that fit every one.</summary>
public static class SmallEventUtils
{
    public static string GetCellNormalSprite(string eventId) => Own(eventId, "item_cell");

    public static string GetCellBgSprite(string eventId) => Own(eventId, "cell");

    public static string GetTabSprite(string eventId, bool isEnable) => Own(eventId, isEnable ? "tab_enable" : "tab_disable");

    /// <summary>The picture of a thing; the event's own money and tickets have names of their own.</summary>
    public static string GetItemSprite(string eventId, string itemId) => itemId switch
    {
        Constant.SMALL_EVENT_TICKET or Constant.SMALL_EVENT_TICKET_BIG => EventScreens.Icon($"event_{eventId}_{itemId}", "event_small_" + itemId),
        Constant.SMALL_EVENT_CURRENCY_SERVER or Constant.SMALL_EVENT_CURRENCY => Own(eventId, "currency"),
        _ => itemId,
    };

    /// <summary>The event's picture for a part of the screen, or the usual one.</summary>
    public static string Own(string eventId, string part) => EventScreens.Icon($"{eventId}_{part}", "event_small_" + part);
}
