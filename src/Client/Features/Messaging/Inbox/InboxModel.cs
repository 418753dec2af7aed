/*
 * Turns what the service sends into gift letters and report news for the inbox. Gift letters stay
 * in memory in lsGiftMail, and their number is stored through DataManager whenever the list
 * changes. Report news goes into the database of ReportWorld instead, and is deleted from the
 * service after every page has been read and kept. Init must run first, since ReportWorld is
 * needed both for keeping news and for removing a letter.
 */
using System.Globalization;
using Newtonsoft.Json.Linq;

namespace Duskhollow;

/// <summary>Fetches letters with gifts, which the service keeps, and news about reports, which this machine keeps.</summary>
public sealed class InboxModel
{
    private const string TAG = nameof(InboxModel);
    private const string TimeFormat = "dd/MM/yyyy HH:mm:ss";

    private ReportWorld reportWorld = null!;

    /// <summary>The letters that were fetched.</summary>
    public List<GiftMail> lsGiftMail { get; } = [];

    /// <summary>Must come before all else.</summary>
    public void Init()
    {
        reportWorld = GameInstaller.Instance.GetManager<ReportWorld>();
    }

    /// <summary>Adds a page of letters; the first page begins anew.</summary>
    public async Task GetMail(int pageIndex, int pageSize, Action? callbackSuccess = null, Action? callbackFailed = null)
    {
        var response = await Playfab.ApiService.GetListMail(pageIndex, pageSize);
        if (response.HasError)
        {
            callbackFailed?.Invoke();
            return;
        }

        // Cleared after the answer has come, so a failed request leaves the old letters in place.
        if (pageIndex == 0)
            lsGiftMail.Clear();
        // Anything but an array counts as an empty page. Letters that can't be read are skipped,
        // and an id that is already listed isn't added twice, as can happen when letters move
        // between pages.
        foreach (var letter in response.result?.data as JArray ?? [])
            if (SetupGiftMail(letter) is { } mail && !lsGiftMail.Exists(known => known.id == mail.id))
                lsGiftMail.Add(mail);
        Count();
        callbackSuccess?.Invoke();
    }

    /// <summary>Brings all news about reports to this machine. The service forgets them when they have arrived.</summary>
    public async Task GetReportMail(int pageIndex, int pageSize, Action? successCallback = null, Action? failedCallback = null)
    {
        // kept turns false for good as soon as one piece of news can't be saved; any tells whether
        // there was something to delete.
        var (kept, any) = (true, false);
        for (; ; pageIndex++)
        {
            var response = await Playfab.ApiService.GetReportMail(pageIndex, pageSize);
            if (response.HasError)
            {
                // Nothing has been deleted yet, so the next call gets the same news again, and
                // those already saved are recognised.
                failedCallback?.Invoke();
                return;
            }

            if (response.result?.data is not { Count: > 0 } page)
                break;
            any = true;
            // &= doesn't short-circuit, so the rest of the page is still saved after one has
            // failed.
            foreach (var news in page)
                kept &= ReceiverMailReport(news);
        }

        // Deletion waits until the loop is over, so the pages don't shift while they are read. If
        // something couldn't be kept, the service keeps everything for another try, and success is
        // reported all the same.
        if (any && kept && (await Playfab.ApiService.DeleteMail()).HasError)
            failedCallback?.Invoke();
        else
            successCallback?.Invoke();
    }

    /// <summary>A letter was opened or thrown away.</summary>
    public void RemoveGiftMail(GiftMail giftMail)
    {
        // the letters may have been read anew since it was opened
        lsGiftMail.RemoveAll(letter => letter.id == giftMail.id);
        Count();
        reportWorld.reportMessage.TellAboutMail();
    }

    private static GiftMail? SetupGiftMail(JToken letter)
    {
        // Gives null for a letter that can't be parsed or has an empty id, since letters are told
        // apart and removed by id. The time is read as UTC and written in local time: 10:00:00
        // becomes 17:00:00 at UTC+7, while a text in another format stays as it came. The mail's
        // code decides in which of three shapes the gifts are read.
        if (Utilities.DeserializeObject<MailData>(letter.ToString()) is not { id: not "" } mail)
        {
            Log.Error(TAG, "a letter can't be read");
            return null;
        }

        return new()
        {
            id = mail.id,
            senderId = mail.senderId,
            senderName = mail.senderName == "anonymous_name" ? Utilities.GetLocalize("ANONYMOUS") : mail.senderName,
            title = mail.title,
            message = mail.message,
            mailType = mail.code,
            time = DateTime.TryParseExact(mail.time, TimeFormat, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out var time)
                ? time.ToString(TimeFormat, CultureInfo.InvariantCulture) : mail.time,
            lsReward = mail.code switch
            {
                MailType.LEADERBOARD_REWARD or MailType.RANK_SEASON_REWARD or MailType.RANK_SEASON_TOP_REWARD => Read<GiftData>(mail.gift),
                MailType.AUTO_MAIL_GIFT => Read<AutoGiftDataRes>(mail.gift).ConvertAll(static gift => GetGiftBoxData(TypeLotteryBox.AdminBox, gift.itemID, gift.quantity)),
                _ => Read<GiftDataRes>(mail.gift).ConvertAll(static gift => GetGiftBoxData(BoxOf(gift.rewardType), gift.itemID, gift.quantity)),
            },
        };

        static List<T> Read<T>(JArray gifts) => Utilities.DeserializeObject<List<T>>(gifts.ToString()) ?? [];
    }

    /// <summary>
    /// An id such as "iap_zodiac_leo_female" becomes "giftbox_zodiac_leo_female", the form in which
    /// the open letter looks up its box. An empty id becomes null.
    /// </summary>
    private static GiftData GetGiftBoxData(TypeLotteryBox kind, string? id, int quantity) =>
        new() { rewardType = kind, giftId = string.IsNullOrEmpty(id) ? null : id.Replace("iap", "giftbox"), rewardQuantity = quantity };

    private static TypeLotteryBox BoxOf(MailType kind) => kind switch
    {
        MailType.GIFT_BOX => TypeLotteryBox.GiftBox,
        MailType.BIG_BOX => TypeLotteryBox.BigBox,
        MailType.SMALL_BOX => TypeLotteryBox.SmallBox,
        MailType.SANTA_CLAUS_GIFT_BOX => TypeLotteryBox.SantaClausBox,
        MailType.AUTO_MAIL_GIFT => TypeLotteryBox.AdminBox,
        MailType.CLAN_CHEST_GIFT => TypeLotteryBox.ClanChest,
        MailType.ATTRACTIVE_GIFT => TypeLotteryBox.AttractiveGift,
        _ => 0,
    };

    /// <summary>
    /// Counts the letters fetched so far, not those that the service may still hold on later pages.
    /// </summary>
    private void Count() => DataManager.SetInt(Constant.NUMBER_GIFT_MAIL, lsGiftMail.Count);

    // false when it can't be kept
    private bool ReceiverMailReport(MailReportData news)
    {
        // The time is taken from created_ts if it is above zero, else from "ts" in the dictionary,
        // else from the server's clock. A missing dictionary or entry turns into text that doesn't
        // parse, and so leads to the clock.
        var mail = new ReportMail
        {
            Title = news.title,
            Content = news.message,
            IsNewType = true,
            Data = news.dictionary is null ? null : Utilities.SerializeObject(news.dictionary),
            DateTimeReceiver = news.created_ts > 0 ? Utilities.UnixTimeStampToDateTime(news.created_ts)
                : long.TryParse(
                    Convert.ToString(news.dictionary?.GetValueOrDefault("ts"), CultureInfo.InvariantCulture),
                    CultureInfo.InvariantCulture,
                    out var seconds) ? Utilities.TimeStampToDateTime(seconds)
                : Utilities.GetServerDateTime().ToLocalTime(),
        };
        // News that is already here counts as kept, so a repeated fetch can still end in deletion,
        // and it isn't announced again.
        if (reportWorld.reportDatabase.Has(mail))
            return true;
        var kept = reportWorld.reportDatabase.SaveMailToDatabase(mail);
        reportWorld.reportMessage.TellAboutMail();
        return kept;
    }
}
