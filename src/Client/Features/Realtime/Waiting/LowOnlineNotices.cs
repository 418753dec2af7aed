/*
 * Runs as a routine of the chat that starts it: waits, compares the number of players online with
 * the next notice's bounds, and hands the text to the chat; after the last notice it begins again.
 */
namespace Duskhollow;

/// <summary>Tells those who wait on the Thai server that few players are online, one notice after the other.</summary>
internal static class LowOnlineNotices
{
    private const string Thai = "TH";

    public static async Task Tell(Routine routine, MatchmakingViewSetting setting, string tag, Action<string> say)
    {
        if (DataManager.GetString(SaveTag.SERVER_CODE_MATCHING) != Thai)
            return;
        if (setting.dictThaiLowCCUNotiSetting.GetValueOrDefault(Thai) is not { Count: > 0 } notices)
        {
            Log.Error(tag, "StartAdminNotifyForThai: no setting for Thai server");
            return;
        }

        for (var index = 0; ; index++)
        {
            // With two notices, index 2 goes back to 0 and waits the restart delay instead of the
            // usual one.
            var again = index >= notices.Count;
            index = again ? 0 : index;
            await routine.Seconds(again ? setting.delayBeforeRestartShowAdminNotify : setting.delayBeforeShowAdminNotify);
            var online = GameInstaller.Instance.GetManager<PlayerCountSystem>().CountData.onlinePlayersTotal;
            // Both bounds are exclusive, and a notice that doesn't fit still uses up its wait.
            if (notices[index] is { localizedKey: { } key } notice && notice.minCCU < online && online < notice.maxCCU)
                say(Utilities.GetLocalize(key));
        }
    }
}
