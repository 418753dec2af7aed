/*
 * Fills the two kinds of rows in the mailbox list and reports a click on them. SetData stores the
 * letter and writes its texts and picture; the button later hands that stored letter to
 * ReadMailClicked, so a row has to be filled before it can be clicked. A report row also passes a
 * callback, through which it learns that its letter was opened and shows it as read. A gift row
 * has no read state.
 */
using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>A letter with gifts in the mailbox.</summary>
public sealed class GiftMailRow : Component
{
    [FromTemplate] private Image mailImg = null!;
    [FromTemplate] private Text titleTxt = null!;
    [FromTemplate] private Text contentTxt = null!;
    [FromTemplate] private Text dateTxt = null!;
    [FromTemplate] private ZodiacGiftBoxController zodiacGiftBoxController = null!;
    [FromTemplate] private Button readBtn = null!;

    private GiftMail? giftMail;

    /// <summary>The player wants to read a letter; the second value is called when it is open.</summary>
    public Action<GiftMail, Action>? ReadMailClicked { private get; set; }

    public void SetData(GiftMail giftMail)
    {
        this.giftMail = giftMail;
        var sender = PlayerText.Clean(giftMail.senderName);
        titleTxt.Value = PlayerText.AsWritten(sender);
        contentTxt.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("CONTENT_SEND_GIFT_TXT"), sender);
        dateTxt.Value = giftMail.time;
        // The last reward decides the picture. A letter without rewards gives null here, which
        // IconOf turns into the closed envelope.
        var gift = giftMail.lsReward.LastOrDefault();
        var isZodiac = gift?.rewardType == TypeLotteryBox.GiftBox;
        // Both pictures are set each time, so a row filled again doesn't keep the one of its
        // former letter.
        zodiacGiftBoxController.Object.SetActive(isZodiac);
        mailImg.Object.SetActive(!isZodiac);
        if (isZodiac)
            MailDetailUIElementData.ShowZodiacBox(zodiacGiftBoxController, gift!.giftId ?? "");
        else
            mailImg.Sprite = Assets.GetIcon(IconOf(gift));
        // Has to come last, because it replaces the general title and text above for those letters
        // that have words of their own.
        SetWords(giftMail);
    }

    /// <summary>
    /// Bound once, but giftMail is read at the click, so the letter filled in last is the one that
    /// opens.
    /// </summary>
    protected override void OnCreate() => readBtn.Clicked += () => ReadMailClicked?.Invoke(giftMail!, static () => { });

    /// <summary>
    /// Boxes use their type's name in small letters, so SmallBox gives "smallbox". ClanChest and
    /// BoxNoel2020 bring the icon's name in giftId, and everything else, null included, gets
    /// "mail_close".
    /// </summary>
    private static string IconOf(GiftData? gift) => gift?.rewardType switch
    {
        TypeLotteryBox.SmallBox or TypeLotteryBox.BigBox or TypeLotteryBox.HugeBox or TypeLotteryBox.SantaClausBox or TypeLotteryBox.AdminBox => gift.rewardType.ToString().ToLowerInvariant(),
        TypeLotteryBox.ClanChest or TypeLotteryBox.BoxNoel2020 => gift.giftId ?? "",
        _ => "mail_close",
    };

    private void SetWords(GiftMail mail)
    {
        // The first match wins, so a LEADERBOARD_REWARD letter without rewards uses its own title
        // and message. For a monthly card, a quantity of 100 in the first reward picks the basic
        // text and any other the deluxe one.
        var (title, content) = mail switch
        {
            { lsReward.Count: 0 } or { mailType: MailType.AUTO_MAIL_GIFT } => (mail.title, mail.message),
            { mailType: MailType.LEADERBOARD_REWARD } => ("leaderboard_reward", ""),
            { mailType: MailType.RANK_SEASON_REWARD } => ("MAIL_RANK_SEASON_REWARD_TITLE", ""),
            { mailType: MailType.RANK_SEASON_TOP_REWARD } => ("MAIL_RANK_SEASON_TOP_REWARD_TITLE", ""),
            { lsReward: [.., { rewardType: TypeLotteryBox.MonthlyCardGem }] } =>
                ("monthly_card", mail.lsReward[0].rewardQuantity == 100 ? "Mail_Basic_Monthly_Card_Title" : "Mail_Deluxe_Monthly_Card_Title"),
            _ => ("", ""),
        };
        // An empty title or content means that the text from SetData stays.
        if (title != "")
            titleTxt.Value = Utilities.GetLocalize(title);
        if (content != "")
            contentTxt.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize(content), PlayerText.Clean(mail.senderName));
    }
}

/// <summary>News about a report in the mailbox.</summary>
public sealed class ReportMailRow : Component
{
    [FromTemplate] private Image mailImg = null!;
    [FromTemplate] private Text titleTxt = null!;
    [FromTemplate] private Text contentTxt = null!;
    [FromTemplate] private Text dateTxt = null!;
    [FromTemplate] private Button readBtn = null!;
    [FromTemplate(Optional = true)] private SKColor readMailColor;

    private ReportMail? mail;

    /// <inheritdoc cref="GiftMailRow.ReadMailClicked"/>
    public Action<ReportMail, Action>? ReadMailClicked { private get; set; }

    public void SetData(ReportMail mail)
    {
        this.mail = mail;
        var words = Utilities.ParseReportMail(mail);
        titleTxt.Value = PlayerText.AsWritten(words.Title);
        contentTxt.Rich = true;
        contentTxt.Value = PlayerText.AsWritten(words.Content);
        dateTxt.Value = mail.DateTimeReceiver.ToString("dd/MM/yyyy HH:mm:ss", CultureInfo.InvariantCulture);
        SetStatusMail(mail.IsRead);
    }

    /// <summary>What was read steps back.</summary>
    public void SetStatusMail(bool isRead)
    {
        // Both states are written out, so a row that showed a read letter loses its colour when an
        // unread one takes its place.
        titleTxt.Color = isRead ? readMailColor : null;
        mailImg.Sprite = isRead ? "mail_open" : "mail_close";
    }

    protected override void OnCreate() => readBtn.Clicked += () =>
    {
        // The row may have been filled with another letter by the time the callback runs. Holding
        // on to the clicked one puts IsRead on the right letter, and the row is repainted only if
        // it still shows it.
        var opened = mail!;
        ReadMailClicked?.Invoke(opened, () =>
        {
            opened.IsRead = true;
            if (mail == opened)
                SetStatusMail(true);
        });
    };
}
