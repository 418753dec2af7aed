namespace Duskhollow;

// What the own player says and shows.
public sealed partial class GameMiscController
{
    // over everything that only a player of the match may use
    [FromTemplate] private List<Button> _lsMaskPWFBtn = null!;

    private const float PanelSeconds = 0.3f;
    private const float _delayEmoji = 10;
    private const string RoleEmoji = "EmojiRole";

    [FromTemplate] private Button _btnEmoji = null!;
    [FromTemplate] private Button btnThrow = null!;
    [FromTemplate] private SceneObject _goLoadingEmoji = null!;
    [FromTemplate] private Box _goEmojiPanel = null!;
    [FromTemplate(Optional = true)] private Button? _btnCloseEmoji;

    private bool _isDelayEmoji;

    /// <summary>Whether the sheet of emoji, throws and gifts can be opened.</summary>
    private bool OpensSheet { set => _btnEmoji.Interactable = btnThrow.Interactable = value; }

    private bool IsSilent
    {
        get
        {
            if (!_ingame.IsMuted)
                return false;
            ShowNotice(Utilities.GetLocalize("muted_chat"));
            return true;
        }
    }

    /// <summary>Sends a line to those whom the player can reach now. It shows when the server sends it back.</summary>
    public void OnSendChatMessageClicked(string message)
    {
        CloseEmoji();
        if (Mine is not { } mine || IsSilent)
            return;
        var player = mine.playerData;
        var line = new MessageLogInGame
        {
            isHideSeat = _ingame.gameStage == TimeSystem.Stage.Night && !mine.isDead && !player.isImprisoned && !player.isMoonLadyInvite
                && player.roleCode is RoleCode.Jailer or RoleCode.Medium or RoleCode.MoonLady,
            seatIdx = player.seatIdx,
            playerId = player.id ?? "",
            message = message,
            isDead = mine.isDead,
            stage = _ingame.gameStage,
            chanel = _ingame.channelChatJoined,
            timestamp = Utilities.GetServerEstimateDateTimeAsTimestamp(),
        };
        World.inGameChatLogController.ShowUntilTaken(line, World.realTimeManagerPortal.SendChatMessage(line));
    }

    /// <summary>Opens the panel of emoji, throws and gifts, on the page that showed last; what can be thrown has a button of its own.</summary>
    public void OnEmojiClicked()
    {
        Utilities.FadeInPanel(_goEmojiPanel.Object, PanelSeconds);
        if (_goEmojiPanel.Object.Get<ThrowItemsViewController>() is { tab_item: TabItem.Throw } sheet)
            sheet.ChangeTab(TabItem.Emoji);
        _events.ShowHintItemThrow(false);
    }

    /// <summary>Opens the same panel where the things to throw are.</summary>
    public void OnThrowClicked()
    {
        OnEmojiClicked();
        _goEmojiPanel.Object.Get<ThrowItemsViewController>()?.ChangeTab(TabItem.Throw);
    }

    /// <summary>Whoever watches a friend's match says and does nothing in it, sees that, and reads of the friend what the friend reads of himself.</summary>
    public void SetUIPWF()
    {
        Content.Current.Texts.Wording = "watched";
        foreach (var mask in _lsMaskPWFBtn)
        {
            mask.Outer!.SetState("watching");
            mask.Object.SetActive(true);
            mask.ClearClicked();
            mask.Clicked += () => Notices.Show("pwf_warning_gameplay");
        }
    }

    private void SetupEmoji()
    {
        if (_btnCloseEmoji is not null)
            _btnCloseEmoji.Clicked += CloseEmoji;
        _btnEmoji.Clicked += OnEmojiClicked;
    }

    private void CloseEmoji()
    {
        if (_goEmojiPanel.Object.ActiveSelf)
            Utilities.FadeOutPanel(_goEmojiPanel.Object, BannerFadeSeconds);
    }

    private void OnSendEmojiSignal(SendEmojiSignal signal)
    {
        CloseEmoji();
        if (Mine is not { } mine || IsSilent)
            return;
        var (id, group) = (signal.emojiInfo.emojiId, signal.emojiInfo.emojiGroup);
        if (!_isDelayEmoji && id.Contains(RoleEmoji, StringComparison.Ordinal))
        {
            _isDelayEmoji = true;
            OnSendChatMessageClicked("emoji:" + id);
            Start(async routine =>
            {
                await routine.Seconds(_delayEmoji);
                _isDelayEmoji = false;
            });
        }

        World.realTimeManagerPortal.SendEmoticon(mine.playerData.seatIdx, id, mine.isDead ? 1 : 0);
        TrackingService.LogEvent(TrackingEventName.USE_EMOJI_IN_GAME_EVENT, [new("d_emoji_id", group + "_" + (GlobalData.Get<EmojiIngameSetting>()?.GetEmojiWolfMemeName(id) ?? id))]);
        Start(async routine =>
        {
            OpensSheet = false;
            _goLoadingEmoji.SetActive(true);
            await routine.Seconds(Setting.technicalSetting.gameplay.delayAfterSendEmojiInSecond);
            OpensSheet = _ingame.gameStage != TimeSystem.Stage.Night || mine.isDead;
            _goLoadingEmoji.SetActive(false);
        });
    }
}
