namespace Duskhollow;

/// <summary>What a report costs and how it is sent.</summary>
public static class Report
{
    public const string DailyTicket = "DailyTicket";
    public const string VipTicket = "VipTicket";

    private const float NoticeSeconds = 2;

    /// <summary>Sends a report and takes the ticket for it. False when it didn't arrive; then nothing is taken.</summary>
    /// <param name="partnerId">With whom the player makes a secret team; empty for other reasons.</param>
    /// <param name="words">What the reporter says, for the reason "other".</param>
    public static async Task<bool> Send(PlayerData player, string matchId, string reason, string ticket, string partnerId, string words = "")
    {
        var installer = GameInstaller.Instance;
        var target = new TargetPlayer { playerId = player.id ?? "", displayName = player.displayName ?? "" };
        var response = await installer.GetManager<PlayfabManager>().ApiService.SendReport(target, reason, matchId, ticket, partnerId, words);
        if (response.HasError)
            return false;
        installer.GetManager<PopupManager>().ShowNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalize("REPORT_SUCCESS"), NoticeSeconds);
        CurrencyManager.Instance.Consume(ticket, 1, "send_report");
        return true;
    }

    /// <summary>Tells something about reports in passing.</summary>
    public static void Notice(string key) =>
        GameInstaller.Instance.GetManager<PopupManager>().ShowNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalize(key), NoticeSeconds);
}
