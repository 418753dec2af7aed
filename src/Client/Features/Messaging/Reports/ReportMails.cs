using System.Globalization;

namespace Duskhollow;

/// <summary>The mails that tell how a report went.</summary>
public static class ReportMails
{
    private const string mailTag = "Mail Report";

    extension(Utilities)
    {
        /// <summary>The words of a report mail for the player. Those of the service come as keys with values to fill in.</summary>
        public static ReportMailParseData ParseReportMail(ReportMail mail)
        {
            if (!mail.IsNewType)
                return new() { Title = mail.Title, Content = mail.Content };
            var content = string.IsNullOrEmpty(mail.Content) ? "" : Utilities.GetLocalize(mail.Content);
            var values = string.IsNullOrEmpty(mail.Data) ? null : Utilities.DeserializeObject<Dictionary<string, object?>>(mail.Data);
            foreach (var (key, sent) in values ?? [])
            {
                var value = Convert.ToString(sent, CultureInfo.InvariantCulture) ?? "";
                if (Fill(key, value) is { } words)
                    content = content.Replace($"{{{key}}}", words);
            }

            return new() { Title = Utilities.GetLocalize(mail.Title), Content = content };

            // null leaves the place as it is
            static string? Fill(string key, string value)
            {
                if (key == "denounce_id")
                    return Utilities.GetLocalize("mail_" + value);
                if (key is not ("ban_duration_by_seconds" or "ts" or "lockQuickDuration" or "lockRankDuration"))
                    return PlayerText.Clean(value);
                if (long.TryParse(value, CultureInfo.InvariantCulture, out var seconds))
                    return key == "ts" ? Utilities.TimeStampToDateTime(seconds).ToString("dd/M/yyyy", CultureInfo.InvariantCulture) : Utilities.GetTimesFormat(seconds);
                Log.Error(mailTag, key.StartsWith("lock", StringComparison.Ordinal) ? $"Can not Parse key={key}" : $"Can not Parse {key}:{value}");
                return null;
            }
        }
    }
}
