namespace Duskhollow;

/// <summary>What a report costs, and what players hear about reports in passing.</summary>
public static class Report
{
    public const string DailyTicket = "DailyTicket";
    public const string VipTicket = "VipTicket";

    private const float NoticeSeconds = 2;

    /// <summary>Tells something about reports in passing.</summary>
    public static void Notice(string key) =>
        GameInstaller.Instance.GetManager<PopupManager>().ShowNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalize(key), NoticeSeconds);
}
