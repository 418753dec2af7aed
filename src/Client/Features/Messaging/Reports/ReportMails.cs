/*
 * Turns stored report mails and fresh outcome data into text in the player's current language.
 * ParseReportMail takes a stored mail down one of three paths: finished text is passed through,
 * data with an outcome code goes to TellResult, and other data fills the named places of a
 * localized text. ReportMessage also calls TellResult before it stores an outcome, so data that
 * can't be told fails there and not when the mail is opened.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The mails that tell how a report went.</summary>
public static class ReportMails
{
    /// <summary>Which outcome of a report its news tells.</summary>
    public const string Result = "ExtCode";

    private const string mailTag = "Mail Report";

    // shorter bans aren't worth a word
    private const int ShortestBan = 999;

    extension(Utilities)
    {
        /// <summary>The words of a report mail for the player. Those of the service come as keys with values to fill in.</summary>
        public static ReportMailParseData ParseReportMail(ReportMail mail)
        {
            if (!mail.IsNewType)
                return new() { Title = mail.Title, Content = mail.Content };
            // A mail without data gives null, which skips the outcome path and leaves the
            // localized content with its places unfilled.
            var values = string.IsNullOrEmpty(mail.Data) ? null : Utilities.DeserializeObject<Dictionary<string, object?>>(mail.Data);
            // The title comes from the mail, where the key from TellResult was stored on arrival;
            // only the words are built anew. TellResult expects strings, so the values are
            // converted, and a null becomes an empty string.
            if (values?.ContainsKey(Result) == true)
                return new() { Title = Utilities.GetLocalize(mail.Title), Content = TellResult(values.ToDictionary(static value => value.Key, static value => $"{value.Value}")).Content };
            var content = string.IsNullOrEmpty(mail.Content) ? "" : Utilities.GetLocalize(mail.Content);
            foreach (var (key, sent) in values ?? [])
            {
                var value = Convert.ToString(sent, CultureInfo.InvariantCulture) ?? "";
                // A place is the key in braces: the value of "ts" replaces "{ts}" wherever it
                // occurs in the content.
                if (Fill(key, value) is { } words)
                    content = content.Replace($"{{{key}}}", words);
            }

            return new() { Title = Utilities.GetLocalize(mail.Title), Content = content };

            // null leaves the place as it is
            static string? Fill(string key, string value)
            {
                if (key == "denounce_id")
                    return Utilities.GetLocalize("mail_" + value);
                // Keys outside this list hold free text, which is cleaned before it is shown. The
                // listed ones must be whole numbers: "ts" becomes a date, the others a length of
                // time.
                if (key is not ("ban_duration_by_seconds" or "ts" or "lockQuickDuration" or "lockRankDuration"))
                    return PlayerText.Clean(value);
                if (long.TryParse(value, CultureInfo.InvariantCulture, out var seconds))
                    return key == "ts" ? Utilities.TimeStampToDateTime(seconds).ToString("dd/M/yyyy", CultureInfo.InvariantCulture) : Utilities.GetTimesFormat(seconds);
                Log.Error(mailTag, key.StartsWith("lock", StringComparison.Ordinal) ? $"Can not Parse key={key}" : $"Can not Parse {key}:{value}");
                return null;
            }
        }
    }

    /// <summary>What the news of an outcome says: the key of its title, and its words. The title is empty when nobody knows the outcome.</summary>
    internal static (string Title, string Content) TellResult(Dictionary<string, string> data)
    {
        // The code must be present, or the lookup throws. ParseReportMail checks for it first.
        var kind = data[Result];
        // A warning passes the last character of its code as the first parameter, so both warnings
        // share one text. The empty title for an unknown code makes KeepResult drop the news.
        return kind switch
        {
            Constant.MAIL_REPORT_WARNING_1 or Constant.MAIL_REPORT_WARNING_2 => ("MAIL_REPORT_TITLE_WARNING", Fill("MAIL_REPORT_WARNING", kind[^1..], Utilities.GetLocalize(data["reasonId"]))),
            Constant.MAIL_REPORT_SUCCESS => (
                "MAIL_REPORT_TITLE_THANKS",
                Fill(Constant.MAIL_REPORT_SUCCESS, PlayerText.Clean(data["targetDisplayName"]), Utilities.GetLocalize(data["reasonId"])) + Bans()),
            Constant.MAIL_REPORT_BANNED => ("MAIL_REPORT_TITLE_NOTICE", Utilities.GetLocalize(Constant.MAIL_REPORT_BANNED) + Bans()),
            Constant.MAIL_QUIT_GAME_PUNISHMENT => ("MAIL_REPORT_TITLE_NOTICE", Quit()),
            _ => ("", ""),
        };

        long Number(string key) => long.Parse(data[key], CultureInfo.InvariantCulture);

        string Fill(string key, string first, string second = "") => Utilities.GetLocalizeParameter(Utilities.GetLocalize(key), first, second);

        string Bans()
        {
            // The durations are in milliseconds, and both are read before either is compared, so a
            // missing or malformed one throws. 999 adds no words, while 90000 is told as 90
            // seconds.
            long ranked = Number("lockRankDuration"), quick = Number("lockQuickDuration");
            return (ranked > ShortestBan ? Fill("MAIL_REPORT_BANNED_RANKED", Utilities.GetTimesFormat(ranked / 1000).Trim()) + ", " : "")
                + (quick > ShortestBan ? Fill("MAIL_REPORT_BANNED_QUICKPLAY", Utilities.GetTimesFormat(quick / 1000).Trim()) : "");
        }

        string Quit()
        {
            // Anything but a ranked match is told as a quick game. The same flag picks both
            // sentences, so they can't disagree.
            var ranked = data["matchShortCode"] == nameof(MatchMakingCode.RankMatch);
            return Fill(Constant.MAIL_QUIT_GAME_PUNISHMENT, Utilities.GetLocalize(ranked ? "RANKED_GAMES" : "QUICK_GAME"))
                + Fill(ranked ? "MAIL_REPORT_BANNED_RANKED" : "MAIL_REPORT_BANNED_QUICKPLAY", Utilities.GetTimesFormat(Number("lockDuration") / 1000).Trim());
        }
    }
}
