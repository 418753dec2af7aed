/*
 * Shows one opened report or gift letter and carries out its buttons. A click on a row lands in
 * one of the two ReadMailClicked methods, which remember the letter, show its panel and fill it.
 * For a gift letter, Choose also picks a handler; that handler finishes the panel and later does
 * the work when Handle is called by the claim or delete button. Handle then reads the letters anew
 * and redraws the list. The buttons work on openReport, openGift and handler, so these must be set
 * before a panel can be used.
 */
using System.Globalization;

namespace Duskhollow;

// The letter that is open.
public sealed partial class InboxViewController
{
    private const float FadeSeconds = 0.2f;

    [FromTemplate] private SceneObject _goReportDetail = null!;
    [FromTemplate] private Text _txtReportTitle = null!;
    [FromTemplate] private Text _txtReportContent = null!;
    [FromTemplate] private Text _txtReportDate = null!;
    [FromTemplate] private Button _btnReportDelete = null!;
    [FromTemplate] private Button _btnReportViewNow = null!;
    [FromTemplate] private Button _btnReportClose = null!;
    [FromTemplate] private SceneObject _goGiftDetail = null!;
    [FromTemplate] private Text _txtGiftSender = null!;
    [FromTemplate] private Text _txtGiftDate = null!;
    [FromTemplate] private Text _txtGiftMessage = null!;
    [FromTemplate] private SceneObject _goSingleReward = null!;
    [FromTemplate] private Image _imgGift = null!;
    [FromTemplate] private ZodiacGiftBoxController _zodiacGiftBoxController = null!;
    [FromTemplate] private Text _txtGiftQuantity = null!;
    [FromTemplate] private SceneObject _goMultiReward = null!;
    [FromTemplate] private Box _rtMultiRewardContainer = null!;
    [FromTemplate] private Pattern<RewardCellView> _rewardCellPrefab = null!;
    [FromTemplate] private Text _txtNotice = null!;
    [FromTemplate] private Button _btnDelete = null!;
    [FromTemplate] private Button _btnClaim = null!;
    [FromTemplate] private Text _txtClaim = null!;
    [FromTemplate] private Button _btnGiftClose = null!;

    private ReportMail? openReport;
    /// <summary>
    /// Becomes null once the letter is dealt with, so a click while the panel fades out does
    /// nothing in Handle.
    /// </summary>
    private GiftMail? openGift;
    private IRewardMailHandler? handler;
    /// <summary>
    /// True from the click on claim or delete until the letters are read anew. ReadAnew skips its
    /// own reading meanwhile.
    /// </summary>
    private bool isHandling;

    /// <summary>
    /// Must run once only, because each further call would add every reaction a second time. The
    /// lambdas read openReport and openGift at the time of the click, so one binding serves each
    /// letter opened later.
    /// </summary>
    private void BindDetails()
    {
        _btnReportClose.Clicked += () => Close(_goReportDetail);
        _btnGiftClose.Clicked += () => Close(_goGiftDetail);
        _btnReportViewNow.Clicked += () => OutsideLink.Open(openReport!.clickUrl);
        _btnReportDelete.Clicked += () =>
        {
            reportDatabase.DeleteReportMail(openReport!.ID);
            Close(_goReportDetail);
            GetReportMail();
        };
        _btnClaim.Clicked += () => Handle("claim");
        _btnDelete.Clicked += () => Handle("delete");
        // Closes at most one panel per key press and returns true for it; with neither panel open
        // the result is false.
        Game.Current.Keyboard.Listen(Key.Escape, this, () =>
        {
            foreach (var detail in (SceneObject[])[_goReportDetail, _goGiftDetail])
                if (detail.Active)
                {
                    Close(detail);
                    return true;
                }

            return false;
        });
    }

    private void Show(SceneObject detail)
    {
        (detail == _goGiftDetail ? _goReportDetail : _goGiftDetail).SetActive(false);
        // The panel is made transparent right after it is switched on, so the fade starts from
        // nothing even if it was fully visible before. The other panel disappears without a fade.
        detail.SetActive(true);
        detail.Box!.Alpha = 0;
        detail.Box.FadeTo(1, FadeSeconds);
    }

    /// <summary>
    /// The panel stays active until the fade has ended, and only then is it switched off. The
    /// remembered letter is left as it is.
    /// </summary>
    private static void Close(SceneObject detail) => detail.Box!.FadeTo(0, FadeSeconds).Then(() => detail.SetActive(false));

    private void ReportMailRow_ReadMailClicked(ReportMail mail, Action callback)
    {
        openReport = mail;
        Show(_goReportDetail);
        var words = Utilities.ParseReportMail(mail);
        _txtReportTitle.Value = PlayerText.AsWritten(words.Title);
        _txtReportContent.Value = PlayerText.AsWritten(words.Content);
        // The invariant culture keeps the slashes and colons as written; another culture could put
        // its own separators in their place.
        _txtReportDate.Value = mail.DateTimeReceiver.ToString("dd/MM/yyyy HH:mm:ss", CultureInfo.InvariantCulture);
        // The button opens clickUrl, so only letters of the link type show it.
        _btnReportViewNow.Object.SetActive(mail.IsLinkType);
        // The row's callback sets IsRead on this same letter and repaints the row at once; the
        // database is told afterwards.
        callback();
        reportDatabase.MarkReadMail(mail);
    }

    private void GiftMailRow_ReadMailClicked(GiftMail giftMail, Action callback)
    {
        openGift = giftMail;
        Show(_goGiftDetail);
        _txtGiftSender.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("CONTENT_SEND_GIFT_TXT"), PlayerText.Clean(giftMail.senderName));
        _txtGiftDate.Value = giftMail.time;
        // the village writes with keys, also about what others have done; only with their gifts do players send their own words
        var isVillage = giftMail.senderId == "" || giftMail.mailType is MailType.BATTLE_PASS or MailType.NOTICE_MAIL;
        _txtGiftMessage.Value = isVillage ? PlayerText.Clean(Utilities.GetLocalize(giftMail.message)) : PlayerText.AsWritten(PlayerText.Clean(giftMail.message));
        handler = Choose(giftMail);
        // This has to follow the common texts above, because the handler may replace them. For a
        // NOTICE_MAIL letter it even takes the message already shown as the pattern into which the
        // sender's name is put.
        handler.SetMailUI(giftMail, new(_imgGift, _zodiacGiftBoxController, _txtGiftQuantity, _txtGiftMessage, _txtGiftSender, _btnDelete, _btnClaim, _txtClaim, _txtNotice), managers);
        callback();
    }

    /// <summary>
    /// Picks the handler and switches the two reward areas to match. The letter's type decides
    /// first, then the type of its first reward, and LeaderboardMailHandler takes what is left. A
    /// NOTICE_MAIL letter is in neither group, so both areas are hidden and it gets that last
    /// handler.
    /// </summary>
    private IRewardMailHandler Choose(GiftMail mail)
    {
        var isMulti = mail.mailType is MailType.LEADERBOARD_REWARD or MailType.RANK_SEASON_REWARD or MailType.RANK_SEASON_TOP_REWARD or MailType.AUTO_MAIL_GIFT;
        var isSingle = mail.mailType is MailType.GIFT_BOX or MailType.BIG_BOX or MailType.SMALL_BOX or MailType.SANTA_CLAUS_GIFT_BOX
            or MailType.BATTLE_PASS or MailType.CLAN_CHEST_GIFT or MailType.ATTRACTIVE_GIFT;
        _goMultiReward.SetActive(isMulti);
        _goSingleReward.SetActive(isSingle);
        switch (mail.mailType)
        {
            case MailType.AUTO_MAIL_GIFT:
                var boxes = new LotteryBoxMailHandler();
                // The cells must be filled here, since SetMailUI of this handler doesn't touch the
                // container.
                boxes.SetMultiGift(mail, _rewardCellPrefab, _rtMultiRewardContainer);
                return boxes;
            case MailType.BATTLE_PASS:
                return new BattlePassMailHandler();
            case MailType.ATTRACTIVE_GIFT:
                return new AttractiveGiftMailHandler();
            case MailType.CLAN_CHEST_GIFT:
                return new ClanGiftMailHandler();
        }

        // Only the four box types get this far, as the other single ones have returned above. A
        // GIFT_BOX letter whose first reward is a ClanChest goes to the clan handler; without
        // rewards the value is null, no case matches, and the leaderboard handler is used.
        if (isSingle)
            switch (mail.lsReward.FirstOrDefault()?.rewardType)
            {
                case TypeLotteryBox.ClanChest:
                    return new ClanGiftMailHandler();
                case TypeLotteryBox.SmallBox or TypeLotteryBox.BigBox or TypeLotteryBox.GiftBox or TypeLotteryBox.SantaClausBox or TypeLotteryBox.AdminBox:
                    return new LotteryBoxMailHandler();
            }

        var rewards = new LeaderboardMailHandler();
        if (isMulti)
            rewards.SetMultiGift(mail, _rewardCellPrefab, _rtMultiRewardContainer);
        return rewards;
    }

    /// <summary>
    /// Runs the handler for the open letter, then brings the model, panel and list up to date.
    /// Nothing can await an async void method, so errors are caught and logged here, and the
    /// buttons come back after a failure too.
    /// </summary>
    private async void Handle(string action)
    {
        if (isHandling || openGift is not { } mail)
            return;
        isHandling = true;
        _goLoading.SetActive(true);
        _btnClaim.Enabled = _btnDelete.Enabled = false;
        // Declared outside the try so that a success survives a later error: if the claim works
        // but the reading after it throws, the panel still closes.
        var done = false;
        try
        {
            done = await handler!.HandleMail(mail, action, managers);
            if (done)
            {
                // Only a handler that returns true takes the letter out of the model; after false
                // it stays until the reading below says otherwise.
                openGift = null;
                model.RemoveGiftMail(mail);
            }

            // the next letter moves up to the last page; when it was refused, perhaps another window was quicker
            await model.GetMail(0, SizeSoFar);
        }
        catch (Exception error)
        {
            Log.Exception(nameof(InboxViewController), error);
        }

        isHandling = false;
        // The mailbox may have been destroyed during the awaits, and then its controls must not be
        // touched.
        if (!this.Exists())
            return;
        _goLoading.SetActive(false);
        _btnClaim.Enabled = _btnDelete.Enabled = true;
        // A refused letter keeps its panel open while it is still in the list that was just read.
        // If it is gone from there, nothing is left to claim and the panel closes.
        if (done || !model.lsGiftMail.Exists(letter => letter.id == mail.id))
            Close(_goGiftDetail);
        // On the report tab no redraw is needed, because Open loads the gift list when the player
        // changes over.
        if (currentTab == MailTab.Gift)
            GetGiftMail();
    }
}
