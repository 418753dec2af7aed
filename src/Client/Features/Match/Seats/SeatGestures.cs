/*
 * Plays what happens over one seat for a moment: emoji and bubbles, the lucky charm, the reward
 * roulette, thrown items and the morning's notices of silence. A throw starts with
 * ShowHintItemThrow, which offers the button while the shared itemThrow holds an item.
 * ThrowItemClicked then takes that item, hides the hints and chooses between a lottery gift, a
 * paid gift and a plain item. Each way ends in Throw, the gifts only after ThrowItemsModel has
 * answered. What the dead may show or throw depends on AreSpiritsApart.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Emoji, bubbles, thrown things, charms and rewards, and what is told in the morning.</summary>
public sealed class SeatGestures : SeatPart
{
    private const float NoticeSeconds = 2;
    private const float MorningNoticeSeconds = 4;
    private const string RoleEmoji = "EmojiRole";

    [FromTemplate] private Box _tfAnimation = null!;
    [FromTemplate] private Box _tfEmojiOutSizeBox = null!;
    [FromTemplate] private Button _btnThrowItem = null!;
    [FromTemplate] private HoldableButton _btnLuckyCharm = null!;
    [FromTemplate] private SceneObject _goRewardSelect = null!;
    [FromTemplate] private Effect _animatorEvent = null!;
    [FromTemplate] private SceneObject _objReward = null!;
    [FromTemplate] private Image _imgReward = null!;

    /// <summary>
    /// False puts the next bubble at the upper place, true at the lower one; it flips with each
    /// message.
    /// </summary>
    private bool isLowerBubble;

    public bool isHasLuckyCharm { get; private set; }

    public void GrantLuckyCharm(bool isOwned = true) => isHasLuckyCharm = isOwned;

    /// <summary>Somebody shows an emoji. What the dead show only the dead see, until the match is over.</summary>
    public void ShowEmoticon(string emoticonName, int isDead)
    {
        // Here isDead is the sender's flag, 1 for dead, and hides the seat's own isDead. A dead
        // sender's emoji gets through if the own player is dead or the spirits are not kept apart;
        // a null or empty name shows nothing.
        if (emoticonName is { Length: > 0 } && (isDead != 1 || Mine is { isDead: true } || !_ingameDataAdmin.AreSpiritsApart))
            ShowEmoji(emoticonName);
    }

    /// <summary>Shows what the player says over the seat. Two bubbles in a row stand at two heights, so that both can be read.</summary>
    public void ShowChatMessagePopup(string message)
    {
        var bubble = Assets.LoadSceneObject(isLowerBubble ? Constant.PATH_CHAT_DOWN : Constant.PATH_CHAT_UP, _tfEmojiOutSizeBox);
        isLowerBubble = !isLowerBubble;
        // If no bubble could be loaded, the text is dropped, but the sound still plays.
        bubble?.Get<IngameBubbleChat>()?.Init(message, isDead, playerData.dictIngameEffect.bubbleChatEffect);
        Sounds.PlaySound(AUDIOLIST.notification);
    }

    internal bool ShowsCharm => _btnLuckyCharm.Object.ActiveSelf;

    public void ShowLuckyCharmIfHasOne()
    {
        if (!isHasLuckyCharm)
            return;
        Log.Info("LuckyCharmNewbie", $"ShowLuckyCharm at index {playerData.seatIdx}");
        _btnLuckyCharm.Object.SetActive(true);
        // Without this, showing the charm twice would leave two handlers, and one click would
        // bring two notices.
        _btnLuckyCharm.ClearClicked();
        _btnLuckyCharm.Clicked += () =>
        {
            TrackingService.LogEvent(TrackingEventName.VIEW_LUCKY_CHARM);
            Popups.ShowNotice(UtilityUI.canvasMainTf, Utilities.GetLocalize("NEWBIE_LUCKY_CHARM"), NoticeSeconds);
        };
    }

    public void HideLuckyCharm()
    {
        _btnLuckyCharm.Object.SetActive(false);
        _btnLuckyCharm.ClearClicked();
    }

    /// <summary>The roulette of the first day passes by.</summary>
    public void ShowEventSelectFrame(bool isShow)
    {
        _goRewardSelect.SetActive(isShow);
        if (isShow)
            _animatorEvent.Trigger("playing");
    }

    /// <summary>The roulette has stopped here.</summary>
    public void ShowEventReward(bool isShow)
    {
        if (isShow)
            _animatorEvent.Trigger("selected");
        _objReward.SetActive(isShow);
        _imgReward.FadeTo(isShow ? 1 : 0, Constant.TIME_ANIMATION);
    }

    // emoji are named by other players: only those of the game show
    private void ShowEmoji(string emojiName)
    {
        // "EmojiRoleWitch" loses its prefix, parses to Witch in any letter case and appears as a
        // bubble with that role's sprite. A name whose rest is no role falls through to the list
        // of known emoji, and one that isn't there either shows nothing.
        if (emojiName.StartsWith(RoleEmoji, StringComparison.Ordinal) && Enum.TryParse<RoleCode>(emojiName[RoleEmoji.Length..], true, out var role))
            ShowChatMessagePopup($"<size=150%><sprite name=\"{role.Key()}\">");
        else if ((GlobalData.Get<EmojiIngameSetting>() ?? new()).dictEmoji.Values.Any(known => known.Contains(emojiName)))
            Assets.LoadSceneObject(emojiName, _tfAnimation);
    }

    public void ShowHintItemThrow(bool isShow)
    {
        if (!isShow)
        {
            _btnThrowItem.Object.SetActive(false);
            // The item is shared by the seats, so hiding the hint on one of them ends the choice
            // for all.
            _ingameDataAdmin.itemThrow = null;
            return;
        }

        // Nobody throws at the own seat, and without a chosen item there is nothing to offer.
        if (isMine || _ingameDataAdmin.itemThrow is not { } item)
            return;
        Log.Debug(TAG, $"ShowHintItemThrow load ICON:{item.item_id}");

        // the dead throw things at one another only
        if (!item.isGift && Mine is { isDead: true } && !isDead && _ingameDataAdmin.AreSpiritsApart)
            return;
        _btnThrowItem.Object.SetActive(true);
        // The order of the arms counts: AttractiveGift has an icon of its own and must be caught
        // before the arm for gifts, which puts the id in lower case. Plain items use their id
        // unchanged.
        _btnThrowItem.Icon = Assets.GetIcon(item switch
        {
            { item_id: "AttractiveGift" } => "small_gift_1",
            { isGift: true } => item.item_id.ToLowerInvariant(),
            _ => item.item_id,
        });
    }

    protected override void OnFirstFrame()
    {
        _btnThrowItem.Clicked += ThrowItemClicked;
        // Starts transparent, so that the first reward has something to fade in from.
        _imgReward.Alpha = 0;
    }

    private void ThrowItemClicked()
    {
        Log.Info(TAG, $"ThrowItemClicked: targetSeatIndex={playerData.seatIdx}");
        if (_ingameDataAdmin.itemThrow is not { } item)
        {
            Log.Error(TAG, "ThrowItemClicked: _ingameDataAdmin.itemThrow NULL");
            return;
        }

        // A seat that hides its hint sets the shared itemThrow to null, which is why the item was
        // taken into a local first.
        _ingameEventManager.ShowHintItemThrow(false);
        // What flies and how many come from the callback, while ThrowGift still logs the id of the
        // item that was chosen.
        if (item.item_id == nameof(TypeLotteryBox.AttractiveGift))
            ThrowItemsModel.Instance.SendAttractiveGift(playerData.id ?? "", playerData.displayName ?? "", (_, gift, quantity, _, _) => ThrowGift(item, gift, quantity));
        else if (item.isGift)
            Give(item);
        else
            ThrowOne(item);
    }

    /// <summary>
    /// A plain item flies at once, and the locally cached stock goes down by one without waiting
    /// for an answer.
    /// </summary>
    private void ThrowOne(ItemThrow item)
    {
        Throw(item.item_id, 1);
        ThrowItemsModel.ChangeLocalCachedItemQuantity(item, -1);
    }

    // a gift flies when it is paid
    private async void Give(ItemThrow gift)
    {
        var giving = ThrowItemsModel.Instance.BuyBoxAndSend(playerData.id ?? "", gift);
        // Waits for the purchase or a short moment, whichever ends first. A quick purchase passes
        // without a notice; a slow one is announced as on its way and then awaited below.
        await Task.WhenAny(giving, Game.Current.Main.Delay(Choices.Moment));
        if (!giving.IsCompleted)
            Notices.Show(string.Format(CultureInfo.CurrentCulture, Utilities.GetLocalize("On its way: {0}"), Seat.Mention), 4);
        // Only a purchase that returns true lets the gift fly. Awaiting a task that has already
        // ended just gives its result.
        if (await giving)
            ThrowGift(gift, gift.item_id, 1);
    }

    private void ThrowGift(ItemThrow chosen, string gift, int quantity)
    {
        Throw(gift, quantity);
        TrackingService.LogEvent("send_gift_in_game_lottery_" + chosen.item_id);
    }

    /// <summary>
    /// The throw goes from the own seat to this one, so Mine has to be set by now.
    /// </summary>
    private void Throw(string item, int quantity) => _ingameEventManager.EventPlayerWantToThrowItem(Mine!.playerData.seatIdx, playerData.seatIdx, item, quantity);

    // tells in the morning who can't speak today
    internal void ShowNoticeIfNeeded()
    {
        // whoever has died of the same night is silent anyway, and talks with the spirits
        if (isDead)
            return;
        // The two checks are independent: whoever has both on them gets both notices. They read
        // Seat.Marks, so the night's lists must have been taken before.
        if (Seat.Marks.Has(Ability.Code.SilencerCurse))
            TellSilence("DES_SILENCER_NOTICE", "SILENCER_NOTICE_TO_ALL");
        if (Seat.Marks.Has(Ability.Code.ZazovudaAnestheticInject))
            TellSilence("DES_ZAZOVUDAANESTHETIC_NOTICE", "ZAZOVUDAANESTHETIC_NOTICE_TO_ALL");
    }

    private void TellSilence(string own, string others)
    {
        Sounds.PlaySound(AUDIOLIST.not_ready);
        var text = Utilities.GetLocalizeParameter(Utilities.GetLocalize(isMine ? own : others), Seat.Mention);
        Notices.Show(text, MorningNoticeSeconds);
        Tell(text, InGameLogChatType.info);
    }
}
