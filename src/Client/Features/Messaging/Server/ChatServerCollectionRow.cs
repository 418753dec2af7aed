/*
 * Shows one chat row: who wrote it, the words, and how long ago. SetData chooses between a
 * player's message, shown as written, and a system message, whose text is a key that SystemText
 * resolves with numbers from the client settings. It also stores the data for the info button,
 * whose handler is attached once in OnCreate.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A message in the chat of a server, or a comment on a love story.</summary>
public sealed class ChatServerCollectionRow : Component
{
    [FromTemplate] private Text timeTxt = null!;
    [FromTemplate] private Text nameTxt = null!;
    [FromTemplate] private Text messageTxt = null!;
    [FromTemplate(Optional = true)] private Button? playerInfoBtn;

    private ChatServerData data = new();

    public void SetData(ChatServerData chatServerData, DataAdmin dataAdmin)
    {
        data = chatServerData;
        var name = PlayerText.Clean(PlayerText.OneLine(data.displayName));
        // Info, WelcomeChanel and Stage rows (3 to 5) stop here, so their texts stay untouched.
        if (data.rowChatServerType > RowChatServerType.System)
            return;
        if (data.rowChatServerType == RowChatServerType.System)
        {
            messageTxt.Value = $"{name} {SystemText(data.message, dataAdmin.clientSettingSystemData.setting)}";
        }
        else
        {
            nameTxt.Value = data.rowChatServerType == RowChatServerType.Me ? Utilities.GetLocalize("You") : PlayerText.AsWritten(name);
            messageTxt.Value = PlayerText.AsWritten(PlayerText.Clean(PlayerText.OneLine(data.message)));
        }

        // The message time is in milliseconds and the server estimate in seconds, so the time is
        // converted before subtracting.
        var seconds = Utilities.GetServerEstimateDateTimeAsTimestamp() - Utilities.MillSecondToSecond(data.time);
        timeTxt.Value = $"{Utilities.GetTimesFormat(seconds).Trim()} {Utilities.GetLocalize("ago")}";
    }

    protected override void OnCreate()
    {
        if (playerInfoBtn is not null)
            playerInfoBtn.Clicked += () => ViewInfoPlayerPopup.Open(data.seatIdx);
    }

    private static string SystemText(string key, ClientSetting setting)
    {
        // Rewards of one currency share a text and differ in the number: the 100 gem key uses the
        // 50 gem text with newYearGemReward2. The amount shown comes from the settings, not from
        // the key's name. An unknown key is its own text, with 0 as the number.
        var (text, number) = key switch
        {
            "SpinNewYearReward50Gem" => (key, setting.newYearGemReward1),
            "SpinNewYearReward100Gem" => ("SpinNewYearReward50Gem", setting.newYearGemReward2),
            "SpinNewYearReward500Gold" => (key, setting.newYearGoldReward1),
            "SpinNewYearReward1000Gold" => ("SpinNewYearReward500Gold", setting.newYearGoldReward2),
            "bingoNoti" => (key, setting.bingoRentShopDay),
            _ => (key, 0),
        };
        return Utilities.GetLocalizeParameter(Utilities.GetLocalize(text), number.ToString(CultureInfo.InvariantCulture));
    }
}
