using System.Globalization;

namespace Duskhollow;

/// <summary>Sends the player's reports, and turns news about reports, penalties and gifts into mails and notices.</summary>
public sealed class ReportMessage(ReportWorld world)
{
    private const float GiftNoticeSeconds = 3;
    private const int MostOfName = 30;

    /// <summary>There is new mail, or less than before.</summary>
    public event Action? OnReceiveMail;

    /// <summary>Sends a report and takes the ticket for it. When it doesn't arrive, nothing is taken.</summary>
    /// <param name="matchId">Empty for a report from a profile.</param>
    /// <param name="reason">One of <see cref="ReportReason"/>.</param>
    /// <param name="teamup_id">With whom the player makes a secret team.</param>
    /// <param name="otherMessage">What the reporter says, for the reason "other".</param>
    public async void SendReport(string displayName, string id, string matchId, string reason, string ticket, string teamup_id, string otherMessage, Action? cbSuccess)
    {
        var target = new TargetPlayer { playerId = id, displayName = displayName };
        var response = await Playfab.ApiService.SendReport(target, reason, matchId, ticket, teamup_id, otherMessage);
        if (response.HasError)
            return;
        Notices.Show("REPORT_SUCCESS");
        CurrencyManager.Instance.Consume(ticket, 1, "send_report");
        cbSuccess?.Invoke();
    }

    /// <summary>The player has left a match while alive: the mail tells what that costs.</summary>
    public void SuicideMessage() => KeepKeys("REPORTED_REASON_2", "QUIT_GAME_MINUS_REPORT");

    /// <summary>Tells everybody who shows how much mail there is.</summary>
    public void TellAboutMail() => OnReceiveMail?.Invoke();

    internal void OnMesseageListener(PushNotification push)
    {
        if (push.dictData is not { } data || !data.TryGetValue(NotificationKey.Code, out var code))
            return;
        if (code == NotificationKey.ReciveGift)
        {
            CountGift("CONTENT_SEND_GIFT_TXT", NotificationKey.From);
            return;
        }

        if (code != NotificationKey.ReportMail)
            return;
        switch (data.GetValueOrDefault("Type"))
        {
            case "GIFT_BOX" when Screens.IsCurrentScreen(ScreenGame.InGame) is false:
                CountGift("CONTENT_SEND_GIFT_TXT", NotificationKey.From);
                break;
            case Constant.MAIL_HAS_BEEN_REPORTED:
                Keep(Utilities.GetLocalize("TITLE_HAS_BEEN_REPORTED"), Utilities.GetLocalizeParameter(
                    Utilities.GetLocalize("CONTENT_HAS_BEEN_REPORTED"), Now(), $"<color=orange>{ReasonOf(Number("reasonReport"))}</color>", $"<color=red>{Number("prestigePenalty")}</color>"));
                break;
            case Constant.MAIL_THANKS_TO_REPORTED:
                Keep(Utilities.GetLocalize("TITLE_THANKS_TO_REPORT"), Utilities.GetLocalizeParameter(
                    Utilities.GetLocalize("CONTENT_THANKS_TO_REPORT"), Now(), $"<color=lime>{PlayerText.Clean(data["displayName"])}</color>"));
                break;
            case Constant.MailKickOutClan:
                if (data.GetValueOrDefault("reasonReport") is { Length: > 0 } why)
                    Keep(Utilities.GetLocalize("Kick"), PlayerText.Clean(why));
                else
                    KeepKeys("Kick", "KickOutReason");

                // else an open clan would vanish without a word
                Notices.Show("KickOutReason");
                GameInstaller.Instance.GetManager<ClanWorld>().FollowTo("");
                break;
            case Constant.MAIL_RECEIVED_NOTI_FROM_DEVELOPMENT when Number("type") == 1:
                CountGift(data["body"], "displayName");
                break;
            case Constant.MAIL_RECEIVED_NOTI_FROM_DEVELOPMENT when Number("type") == 2:
                Keep(new()
                {
                    Title = push.title ?? "",
                    Content = data["body"],
                    DateTimeReceiver = DateTime.Now,
                    IsLinkType = data.ContainsKey("clickUrl"),
                    clickUrl = data.GetValueOrDefault("clickUrl", ""),
                });
                break;
            case Constant.MailGetGemVip:
                KeepKeys("VIP_GEMS_TODAY", "");
                break;
            case Constant.MAIL_REPORT_BANNED or Constant.MAIL_QUIT_GAME_PUNISHMENT or Constant.MAIL_REPORT_SUCCESS or Constant.MAIL_REPORT_WARNING_1 or Constant.MAIL_REPORT_WARNING_2:
                KeepResult(data);
                break;
        }

        long Number(string key) => long.Parse(data[key], CultureInfo.InvariantCulture);

        static string Now() => $"<i>{DateTime.Now.ToString("dd/MM/yyyy HH:mm", CultureInfo.InvariantCulture)}</i>";

        void CountGift(string text, string sender)
        {
            DataManager.SetInt(Constant.NUMBER_GIFT_MAIL, DataManager.GetInt(Constant.NUMBER_GIFT_MAIL) + 1);
            TellAboutMail();
            var name = PlayerText.Clean(Utilities.SubString(data[sender], MostOfName));
            Popups.ShowNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalizeParameter(Utilities.GetLocalize(text), name), GiftNoticeSeconds);
        }
    }

    internal void Keep(ReportMail mail)
    {
        world.reportDatabase.SaveMailToDatabase(mail);
        TellAboutMail();
    }

    // offensive and vulgar words, quitting, secret teams, spoiling the match
    private static string ReasonOf(long reason) => Utilities.GetLocalize(reason switch
    {
        1 or 5 => "mail_insult",
        2 => "mail_suicide",
        3 => "mail_teamup",
        _ => "mail_sabotage",
    });

    private void Keep(string title, string content) => Keep(new() { Title = title, Content = content, DateTimeReceiver = DateTime.Now });

    // the player may read it in another language than the one in which it came
    private void KeepKeys(string title, string content) => Keep(new() { Title = title, Content = content, DateTimeReceiver = DateTime.Now, IsNewType = true });

    // all values are read before anything is kept
    private void KeepResult(Dictionary<string, string> data)
    {
        var time = Utilities.GetDateTimeFromTimeStamp(long.Parse(data["ts"], CultureInfo.InvariantCulture)).ToLocalTime();
        if (ReportMails.TellResult(data) is { Title: not "" } result)
            Keep(new() { Title = result.Title, Content = data[ReportMails.Result], Data = Utilities.SerializeObject(data), DateTimeReceiver = time, IsNewType = true });
    }
}

/// <summary>Why players are reported, as the service knows it.</summary>
public static class ReportReason
{
    public const string TEAM_UP = "teamup";
    public const string INSULT = "insult";
    public const string SNITCH = "snitch";
    public const string SUICIDE = "suicide";
    public const string SABOTAGE = "sabotage";
    public const string BAD_NAME = "bad_name";
    public const string BAD_AVATAR = "bad_avatar";
    public const string CHEAT = "cheat";
    public const string OTHER = "other";
}
