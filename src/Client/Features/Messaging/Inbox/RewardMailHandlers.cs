/*
 * Decides how each kind of gift letter looks when open and what happens when its button is
 * pressed. InboxViewController picks one handler per opened letter, calls SetMultiGift first where
 * several rewards are listed, then SetMailUI, and HandleMail once the player acts. True from
 * HandleMail means that the view may drop the letter, false that it stays. The base class claims
 * the letter through the service and offers helpers for texts and reward cells. The handlers keep
 * no state between calls; all they need comes in as arguments.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What the letters have in common: the service hands out their gifts, each once.</summary>
public abstract class RewardMailHandler : IRewardMailHandler
{
    /// <summary>
    /// The action isn't looked at here: claim and delete send the same request, and any answer
    /// without an error counts as done.
    /// </summary>
    public virtual async Task<bool> HandleMail(GiftMail mail, string action, IRewardMailHandler.RequireManagerData requireManagerData) =>
        !(await requireManagerData.playfabManager.ApiService.ClaimMail(mail.id)).HasError;

    /// <summary>
    /// The same panel serves one letter after another, so whatever an implementation doesn't set
    /// keeps the look of the letter before.
    /// </summary>
    public abstract void SetMailUI(GiftMail mail, MailDetailUIElementData mailDetailUIElementData, IRewardMailHandler.RequireManagerData requireManagerData);

    protected static string L(string key) => Utilities.GetLocalize(key);

    /// <summary>
    /// The cast cuts off the fraction and N0 groups the digits by the player's culture: 1234.9
    /// becomes 1,234 in English.
    /// </summary>
    protected static string Number(double number) => ((long)number).ToString("N0", CultureInfo.CurrentCulture);

    /// <summary>
    /// A null from the deserializer is replaced by a new result, so callers needn't check for it.
    /// </summary>
    protected static GrantedItemsResult Granted(object? data) => Utilities.DeserializeObject<GrantedItemsResult>($"{data}") ?? new();

    // a letter that is opened again doesn't show its gifts twice
    protected static Func<RewardCellView> Empty(Pattern<RewardCellView> template, Box container)
    {
        // The old cells go as soon as Empty is called, not with the first new one. The returned
        // function then adds one copy of the template per call.
        container.Object.DestroyChildren();
        return () => template.Copy(container);
    }

    protected static void ShowItems(GiftData gift, Func<RewardCellView> cell)
    {
        // The end is given in milliseconds, and SecondsTo turns it into the time left, rounded up
        // to whole days: a day and a half shows as two days.
        foreach (var frame in Read<ItemMailReward>(gift.lsFrame))
            cell().SetItemWithDurationData(frame.item_id, SecondsTo(frame.custom_data?.expired ?? 0), true);
        foreach (var badge in Read<ItemMailReward>(gift.lsBadge))
            cell().SetItemWithDurationData(badge.item_id, 0, true);
    }

    protected static void ShowMoney(GiftData gift, Func<RewardCellView> cell)
    {
        foreach (var money in gift.Currency)
            cell().SetData(money.currency_id, (int)money.quantity);
    }

    /// <summary>
    /// A null result becomes an empty list, so the loops over it simply do nothing.
    /// </summary>
    protected static List<T> Read<T>(Newtonsoft.Json.Linq.JArray list) => Utilities.DeserializeObject<List<T>>(list.ToString()) ?? [];

    // in whole days: a cell has no room for more
    private static long SecondsTo(double end) =>
        (long)Math.Ceiling(((end / 1000) - Utilities.GetServerEstimateDateTimeAsTimestamp()) / Constant.ONE_DAY_DURATION_IN_SECONDS) * Constant.ONE_DAY_DURATION_IN_SECONDS;
}

/// <summary>Rewards of boards and seasons, and everything without a look of its own.</summary>
public sealed class LeaderboardMailHandler : RewardMailHandler
{
    public void SetMultiGift(GiftMail mail, Pattern<RewardCellView> template, Box container)
    {
        // Comes before the check for a reward, so a letter without one still clears the cells of
        // the letter before.
        var cell = Empty(template, container);
        if (mail.lsReward is not [var gift, ..])
            return;
        // Leaderboard letters have their own format: frames carry an id and an amount that is
        // divided by 1000 for the cell, so 86,400,000 becomes 86,400, and badges are plain
        // strings. The season letters use the common item format.
        if (mail.mailType == MailType.LEADERBOARD_REWARD)
        {
            foreach (var frame in Read<EquipableReward>(gift.lsFrame))
                cell().SetItemWithDurationData(frame.id, frame.amount / 1000, false);
            foreach (var badge in Read<string>(gift.lsBadge))
                cell().SetItemWithDurationData(badge, 0, true);
        }
        else
        {
            ShowItems(gift, cell);
        }

        ShowMoney(gift, cell);
    }

    // the highest ranks have no steps
    private static string NameOf(Rank.OtherRank rank) => L(rank.rank.ToString()) + (rank.rank > RankType.veteran ? "" : $" {rank.sub_rank}");

    // the board's history has the same names
    private static string NameOf(MailBoard? board) => board is null ? ""
        : $"<b>{L(board.name + "_Lb_History_Desc")}"
            + $"</b>\n{LeaderboardRewardView.Dated(board.period + "_Reward_Time_Desc", SeasonLeaderboardPopup.DateOf(board.firstDay), SeasonLeaderboardPopup.DateOf(board.lastDay))}\n\n";

    /// <summary>
    /// Only the RANK_SEASON_REWARD case awaits anything. For every other letter the panel is
    /// complete when the call returns, although the method is async.
    /// </summary>
    public override async void SetMailUI(GiftMail mail, MailDetailUIElementData ui, IRewardMailHandler.RequireManagerData managers)
    {
        // only a gift can be lost with its letter
        ui.txtNotice.Object.SetActive(mail.lsReward.Count > 0);
        ui.txtGiftQuantity.Value = "";
        ui.SetButtons(claim: true, "CONFIRM");
        if (mail.mailType == MailType.NOTICE_MAIL)
        {
            ui.txtMailTitle.Value = L(mail.title);
            // The view has already put the localized message into this text, and here it serves as
            // the pattern for the sender's name.
            ui.txtMailMessage.Value = Utilities.GetLocalizeParameter(ui.txtMailMessage.Value, PlayerText.Clean(mail.senderName));
        }

        if (mail.lsReward is not [var gift, ..])
            return;
        var server = L("NAME_SERVER_" + DataAdmin.ServerCode);
        switch (mail.mailType)
        {
            case MailType.LEADERBOARD_REWARD:
                var place = Number(gift.playerRank);
                // Place 45 reads "top 31 - 100", 17 reads "top 4 - 30" and 2 reads "top 2". The
                // exact place is passed along as the second value, and a letter without a board
                // starts directly with the message.
                ui.txtMailMessage.Value = NameOf(gift.board) + Utilities.GetLocalizeParameter(
                    L(mail.message), gift.playerRank switch { > 30 => "top 31 - 100", > 3 => "top 4 - 30", _ => "top " + place }, place);
                break;
            case MailType.RANK_SEASON_REWARD:
                var rank = await LeaderboardUtil.GetRankData(managers.playfabManager, managers.dataAdmin, (int)gift.RankPoint, "", true);
                // The panel may be gone by the time the rank has arrived.
                if (ui.txtMailMessage.Exists())
                    ui.txtMailMessage.Value = Utilities.GetLocalizeParameter(L(mail.message), Number(gift.SeasonIndex), NameOf(rank), Number(gift.TopIndex), server);
                break;
            case MailType.RANK_SEASON_TOP_REWARD:
                // Uses a fixed key, unlike the two cases above, which take theirs from the letter.
                ui.txtMailMessage.Value = Utilities.GetLocalizeParameter(L("MAIL_RANK_SEASON_TOP_REWARD_MESSAGE"), Number(gift.SeasonIndex), Number(gift.TopIndex), server);
                break;
        }
    }
}

/// <summary>Boxes that somebody has sent, and gifts of the village itself.</summary>
public sealed class LotteryBoxMailHandler : RewardMailHandler
{
    private const float NoticeSeconds = 2;

    public void SetMultiGift(GiftMail mail, Pattern<RewardCellView> template, Box container)
    {
        var cell = Empty(template, container);
        // Goes through all the rewards, while the leaderboard handler shows only the first.
        foreach (var gift in mail.lsReward)
        {
            ShowItems(gift, cell);
            // A reward with no frames, badges or money would otherwise leave no cell at all, so it
            // gets one with its giftId and quantity.
            if (gift is { lsFrame.Count: 0, lsBadge.Count: 0, Currency.Count: 0 })
                cell().SetItemData(gift.giftId ?? "", gift.rewardQuantity);
            ShowMoney(gift, cell);
        }
    }

    public override void SetMailUI(GiftMail mail, MailDetailUIElementData ui, IRewardMailHandler.RequireManagerData managers)
    {
        ui.txtNotice.Object.SetActive(false);
        ui.txtGiftQuantity.Value = "";
        if (mail.lsReward is [var gift, ..])
        {
            // The first reward gives the picture: a GiftBox goes to the zodiac view, and any other
            // type names its icon in small letters, as BigBox gives "bigbox".
            if (gift.rewardType == TypeLotteryBox.GiftBox)
                ui.ShowZodiacGift(gift.giftId ?? "");
            else
                ui.ShowGift(managers.assetsManager.GetIcon(gift.rewardType.ToString().ToLowerInvariant()));
        }

        // These two kinds bring a title of their own; the others keep the sender line that the
        // view has set.
        if (mail.mailType is MailType.SANTA_CLAUS_GIFT_BOX or MailType.AUTO_MAIL_GIFT)
            ui.txtMailTitle.Value = L(mail.title);
        ui.SetButtons(claim: true, "OPEN_GIFT_TXT");
    }

    public override async Task<bool> HandleMail(GiftMail mail, string action, IRewardMailHandler.RequireManagerData managers)
    {
        // Must be taken before the claim, so that ShowOpening gets the state from before the new
        // gifts.
        var before = GiftBoxDetailPopup.Prizes();
        var response = await managers.playfabManager.ApiService.ClaimMail(mail.id);
        if (response.HasError)
            return false;
        // An expired letter comes back without an error, so it needs this check of its own. The
        // same constant is also the key of the notice, and false keeps the letter from counting as
        // claimed.
        if (response.result?.message == Constant.MAIL_EXPIRED)
        {
            managers.popupManager.ShowNotice(UtilityUI.canvasOverlayTf, L(Constant.MAIL_EXPIRED), NoticeSeconds);
            return false;
        }

        var granted = Granted(response.result?.data);
        // Only a GIFT_BOX letter goes on to the opening below; the others show what was granted in
        // the common popup.
        if (mail.mailType != MailType.GIFT_BOX)
        {
            managers.popupManager.ShowGrantedReward(granted);
            return true;
        }

        GiftBoxDetailPopup.ShowOpening(granted.lsGrantedItem.ConvertAll(static item => item.itemId), before);
        return true;
    }
}

/// <summary>A friend has given the player a season's pass.</summary>
public sealed class BattlePassMailHandler : RewardMailHandler
{
    public override void SetMailUI(GiftMail mail, MailDetailUIElementData ui, IRewardMailHandler.RequireManagerData managers)
    {
        ui.txtNotice.Object.SetActive(false);
        ui.txtGiftQuantity.Value = "";
        ui.ShowGift(managers.assetsManager.GetIcon("Icon_Gift_Big"));
        ui.SetButtons(claim: true, "OPEN_GIFT_TXT");
        // Comes after SetButtons, so that the delete button is visible whatever that call has
        // chosen.
        ui.btnDelete.Object.SetActive(true);
    }

    public override async Task<bool> HandleMail(GiftMail mail, string action, IRewardMailHandler.RequireManagerData managers)
    {
        // Delete skips the popup and goes straight to the base class. Otherwise the popup opens
        // first, and the level decides about the claim: if the pass starts at level 10, a player
        // at 9 returns true without a request to the service, and one at 10 goes on to claim.
        if (action != "delete")
        {
            managers.popupManager.ShowBattlePassPopup();

            // home tells who is too young for it, and the letter waits for him
            if (managers.dataAdmin.playerData.levelData.level < managers.dataAdmin.clientSettingSystemData.setting.technicalSetting.battlePassEnableLevel)
                return true;
        }

        return await base.HandleMail(mail, action, managers);
    }
}

/// <summary>Somebody likes the player.</summary>
public sealed class AttractiveGiftMailHandler : RewardMailHandler
{
    public override void SetMailUI(GiftMail mail, MailDetailUIElementData ui, IRewardMailHandler.RequireManagerData managers)
    {
        ui.txtNotice.Object.SetActive(true);
        ui.SetButtons(claim: true, "CONFIRM");
        // Without a reward the notice and the button are already set, but picture and quantity are
        // left alone.
        if (mail.lsReward is not [var gift, ..])
            return;
        // The icon's name is made from the gift's id in small letters, so "Rose" gives
        // "small_rose".
        ui.ShowGift(managers.assetsManager.GetIcon("small_" + gift.giftId?.ToLowerInvariant()));
        ui.txtGiftQuantity.Value = $"x{Number(gift.rewardQuantity)}";
    }
}

/// <summary>A chest of the player's clan.</summary>
public sealed class ClanGiftMailHandler : RewardMailHandler
{
    public override void SetMailUI(GiftMail mail, MailDetailUIElementData ui, IRewardMailHandler.RequireManagerData managers)
    {
        ui.txtNotice.Object.SetActive(false);
        ui.txtGiftQuantity.Value = "";
        // A tsExpire below 1 means that there is no end. Otherwise the chest can be claimed only
        // before that second: with an end of 1000 it still works at 999 and no longer at 1000.
        ui.SetButtons(claim: !(mail.tsExpire >= 1 && Utilities.GetServerEstimateDateTimeAsTimestamp() >= mail.tsExpire), "OPEN_GIFT_TXT");
        if (mail.lsReward is [var gift, ..])
            ui.ShowGift(managers.assetsManager.GetIcon(gift.giftId ?? ""));
    }

    public override async Task<bool> HandleMail(GiftMail mail, string action, IRewardMailHandler.RequireManagerData managers)
    {
        var response = await managers.playfabManager.ApiService.ClaimMail(mail.id);
        if (response.HasError)
            return false;
        // The popup appears only if at least one item or currency was granted. An empty grant
        // still returns true, so the letter leaves the list without a popup.
        if (Granted(response.result?.data) is var granted && granted.lsGrantedItem.Count + granted.lsGrantedCurrency.Count > 0)
            managers.popupManager.ShowGrantedReward(granted);
        return true;
    }
}
