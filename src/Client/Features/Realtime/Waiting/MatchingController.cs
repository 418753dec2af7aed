/*
 * Keeps the waiting screen in step with the participants and decides what is asked before the
 * search ends. OnActivated reads the number of places for the mode before it sets up the grid, the
 * slots, the count and the notices, which depend on it. After that OnParticipants follows each
 * change: it announces who came and went, fills the slots from Participants, which must be up to
 * date by then, and renews the count. ShowParty puts in the player's party if nobody is listed
 * yet.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The search for a match, over the home screen: who waits, their chat, and the way out.</summary>
public sealed class MatchingController : MatchingPanel
{
    private const string Thai = "TH";
    private const float ninePlayerChatTop = 600;
    private const float normalChatTop = 680;
    private const float SecondsToOpen = 4;

    [FromTemplate] private Button btnRole = null!;
    [FromTemplate] private Text txtLog = null!;
    [FromTemplate] private Text txtNumberPlayer = null!;
    [FromTemplate] private Bar barPlayers = null!;
    [FromTemplate] private Box rtJoinRoomEffect = null!;
    [FromTemplate] private Grid gridLayoutGroup = null!;
    [FromTemplate] private FindMatchPlayerSlot[] lsPlayerSlot = null!;
    [FromTemplate] private Box rtChat = null!;
    [FromTemplate] private MatchingChatController matchingChatController = null!;

    // counts over every search of one stay on the home screen
    private readonly Dictionary<string, int> dictPlayerHaveShowJoinRoomEffect = [];
    private int maxPlayer;

    // the party counts the same
    private protected override int Seats => maxPlayer;

    private MatchmakingViewSetting View => Admin.clientSettingSystemData.setting.technicalSetting.matchmakingViewSetting;

    protected override void OnCreate()
    {
        base.OnCreate();
        btnRole.Clicked += Popups.ShowViewRolePopup;
    }

    protected override void OnActivated()
    {
        base.OnActivated();
        maxPlayer = View.GetMaxPlayerInMatch(DataAdmin.ServerCode, GameManager.battleType);
        // Twelve places make three rows of four; other sizes get five columns, so nine make a row
        // of five and one of four.
        gridLayoutGroup.Write("columns", maxPlayer == 12 ? "4" : "5");
        Utilities.SetTop(rtChat, maxPlayer == 9 ? ninePlayerChatTop : normalChatTop);
        for (var i = 0; i < lsPlayerSlot.Length; i++)
        {
            // The slot starts hidden, but its place stays visible: with nine players the first
            // nine places show empty and the rest disappear.
            lsPlayerSlot[i].Object.SetActive(false);
            lsPlayerSlot[i].Object.Parent!.SetActive(i < maxPlayer);
        }

        Screens.appLifeState = AppLifeState.Running;
        GameInstaller.Instance.GetManager<TrackingNewUser>().TrackNewUserRepeatEvent(TrackingEventName.Z_SCREEN_FIND_MATCH, Admin.playerData.TotalMatch + 1);
        ShowCount();
        Start(ShowMaxNumberPlayerChat);
        if (Party.IsPlaySameGang())
            Start(ShowParty);
    }

    private protected override void OnParticipants(List<PlayerData> joined, List<PlayerData> left)
    {
        foreach (var player in joined)
        {
            matchingChatController.SendFakePlayerChat(player, Notice("PLAYER_JOINED", player));
            ShowJoinEffect(player);
        }

        foreach (var player in left)
            matchingChatController.SendAdminChat(Notice("PLAYER_LEFT_MATCH", player));
        // Slots are filled by position, so when somebody leaves, those after him move up. The
        // smaller number keeps the index within the array.
        for (var i = 0; i < Math.Min(maxPlayer, lsPlayerSlot.Length); i++)
        {
            lsPlayerSlot[i].Object.SetActive(i < Participants.Players.Count);
            if (i < Participants.Players.Count)
                lsPlayerSlot[i].SetData(Participants.Players[i]);
        }

        ShowCount();
    }

    private protected override void AskToStop()
    {
        // Comes before the question for new players, so only one popup opens. The limit itself
        // counts: with 50, it asks at 50 players online and not at 51.
        if (DataManager.GetString(SaveTag.SERVER_CODE_MATCHING) == Thai && View.ccuToShowConfirmPopup >= GameInstaller.Instance.GetManager<PlayerCountSystem>().CountData.onlinePlayersTotal)
        {
            Popups.ShowPopup<ConfirmQuitMatchingPopup>(UtilityUI.canvasOverlayTf!).SetData(Utilities.GetLocalize("LOW_CCU_TH_CONFIRM_QUIT"), StopMatching);
        }
        else if (Admin.playerData.TotalMatch < 1)
        {
            Popups.ShowPopup<ConfirmPopup>(UtilityUI.canvasOverlayTf!).InitData(
                true, Utilities.GetLocalize("NOTICE"), Utilities.GetLocalize("warning_stop_matching_for_new_user"), StopMatching, null,
                Utilities.GetLocalize("YES"), Utilities.GetLocalize("NO"), isHideCloseBtn: true, isAllowTapOutBtn: false);
        }
        else
        {
            StopMatching();
        }
    }

    // they are there from the start; the chat needs a moment
    private async Task ShowParty(Routine routine)
    {
        await routine.NextFrame();
        // An update may have arrived during the frame; then that list counts, and the party isn't
        // put over it.
        if (Participants.Players.Count == 0)
            OnParticipantUpdated(Party.GetLsPlayer());
    }

    private static string Notice(string key, PlayerData player) =>
        Utilities.GetLocalizeParameter(Utilities.GetLocalize(key), $"<b>{PlayerText.Clean(player.displayName)}</b>");

    private void ShowCount()
    {
        txtNumberPlayer.Value = $"{Participants.Players.Count}/{maxPlayer}";
        // Without the cast 3 of 12 would be 0 and not 0.25.
        barPlayers.Value = Participants.Players.Count / (float)maxPlayer;

        // mostly a match opens as soon as everybody is there
        Cancel(TellOfLine);
        // Each change starts the wait anew, and when somebody leaves a full room before it is
        // over, the notice isn't given.
        if (Participants.Players.Count >= maxPlayer)
            Later(TellOfLine, SecondsToOpen);
    }

    private void TellOfLine()
    {
        txtLog.Value = Content.Current.Texts.Get("Connecting to the match");
        matchingChatController.SendAdminChat(txtLog.Value);
    }

    private void ShowJoinEffect(PlayerData player)
    {
        if (player.dictIngameEffect.joinRoomEffect is not { Length: > 0 } effect || player.id is not { } id)
            return;
        // Counted even when nothing is shown because too many effects are there already, so such a
        // join still uses up one of the player's turns. With a maximum of 2, his third join shows
        // nothing.
        var count = dictPlayerHaveShowJoinRoomEffect[id] = dictPlayerHaveShowJoinRoomEffect.GetValueOrDefault(id) + 1;
        if (count > View.maxJoinRoomEffectShowPerPlayer || rtJoinRoomEffect.Object.Children.Count >= View.maxShowJoinRoomEffect)
            return;
        // A prefab without the controller is destroyed at once, as it would otherwise stay a child
        // of the box and count towards the maximum.
        var made = Assets.LoadSkinPrefab(effect, rtJoinRoomEffect.Object);
        if (made?.Get<JoinRoomEffectController>() is { } controller)
            controller.SetData(player.displayName ?? "");
        else
            made?.Destroy();
    }

    private async Task ShowMaxNumberPlayerChat(Routine routine)
    {
        await routine.EndOfFrame();
        txtLog.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("NOTICE_MATCH"), maxPlayer.ToString(CultureInfo.InvariantCulture));
        matchingChatController.SendAdminChat(txtLog.Value);
    }
}
