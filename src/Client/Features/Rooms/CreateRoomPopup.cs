/*
 * Leads a room with its own rules from gathering to the start of the game. Party sends the rules
 * to HandRoomUpdateCustomMessage, which stores them, draws name, number and deck, and calls
 * RefreshUI for the counts. The start button's work is in HandleStarGameAction, which reports
 * ready, offers to fill free places, or starts. After FillRoom has invited villagers,
 * startsWhenFull stays set and RefreshUI watches for the last place to be taken, then calls
 * HandleStarGameAction once more.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A room with rules of its own: its number, its deck, and who has come.</summary>
public sealed class CreateRoomPopup : RoomPopup
{
    // by then the room has told what was saved
    private const float SecondsToSettle = 1;

    [FromTemplate] private Button _btnRoomSetting = null!;
    [FromTemplate] private Button _btnRolePreviewDetail = null!;
    [FromTemplate] private ViewRoleInGamesStatusPanel _viewRoleInGamesStatusPanel = null!;
    [FromTemplate] private SceneObject _goDeckRoleRandomEnabled = null!;
    [FromTemplate] private Text _txtRoomId = null!;
    [FromTemplate] private Button _btnCopyId = null!;
    [FromTemplate] private Text _txtRoomName = null!;
    [FromTemplate] private Text _txtPlayerCount = null!;

    private readonly Dictionary<RoleCode, int> deck = [];
    private PWFCustomModeFullData? _customModeData;
    private bool hasExplained;

    // the host has pressed the button, and villagers are on their way
    private bool startsWhenFull;
    private bool isWaiting;
    private RoomSettingPopup? settings;
    private ViewRolePopup? explained;

    /// <summary>Shows the rules of the room.</summary>
    public void HandRoomUpdateCustomMessage(PWFCustomModeFullData data)
    {
        // Stored first, because RefreshUI takes the number of seats from it.
        _customModeData = data;
        _txtRoomName.Value = PlayerText.AsWritten(data.room_name);
        _txtRoomId.Value = "Id: " + data.room_number;
        SetDataDeckRolePreview(data.dict_role ?? []);
        RefreshUI();
    }

    /// <summary>Keeps the number of a room for pasting.</summary>
    internal static void Copy(string text)
    {
        Game.Current.Platform.Clipboard = text;
        Notices.Show("COPIED", 1.5f);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnRoomSetting.Clicked += HandleRoomSettingAction;
        _btnRolePreviewDetail.Clicked += () => ExplainDeck(RoleCode.Unknown);
        _btnCopyId.Clicked += () =>
        {
            if (_customModeData is { } room)
                Copy(room.room_number);
        };
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        // Until rules arrive a sample deck of 12 and 3 cards fills the preview; a real one that
        // came first is left alone.
        if (_customModeData is null)
            SetDataDeckRolePreview(new() { [nameof(RoleCode.Villager)] = 12, [nameof(RoleCode.Zazovuda)] = 3 });
    }

    protected override void OnActivated()
    {
        base.OnActivated();
        Party.HandleUpdateCustomModeAction += HandRoomUpdateCustomMessage;
    }

    protected override void OnDeactivated()
    {
        base.OnDeactivated();
        Party.HandleUpdateCustomModeAction -= HandRoomUpdateCustomMessage;
    }

    private protected override void Leave()
    {
        // A second call while closing would bring the lobby back again.
        if (IsClosing)
            return;
        base.Leave();
        Game.Current.Find<LobbyPopup>()?.ComeBack();
    }

    private protected override void RefreshUI()
    {
        // Before room and rules are known, the player counts as 1 among MAX_PLAYERS. The larger
        // number decides the places below, so 10 members in a room set to 8 seats still get 10.
        var (here, seats) = (Room?.members.Count ?? 1, _customModeData?.setting_max_player ?? Constant.MAX_PLAYERS);
        _txtPlayerCount.Value = string.Create(CultureInfo.InvariantCulture, $"{here}/{seats}");
        ShowPlaces(Math.Max(here, seats));

        // whoever still changes the rules wants to play by them
        var begins = startsWhenFull && !HasFreePlaces && settings?.IsOpen() != true;
        // startsWhenFull stays set while someone is offline, so a later RefreshUI tries again;
        // isWaiting keeps the news from being repeated each time.
        if (begins && CheckMembersOffline())
        {
            // it begins as soon as they are back
            if (!isWaiting)
                Chat.ShowNews("ROOM_WAITS_FOR_MEMBERS");
            isWaiting = true;
        }
        else if (begins)
        {
            // Cleared before the call, so a RefreshUI that comes during the start cannot start a
            // second time.
            startsWhenFull = isWaiting = false;
            HandleStarGameAction();
        }

        var isAsked = Room?.waits_for_ready == true;
        _btnStartGame.Write("text", isAsked ? "I'm ready" : "Start");
        if (!isAsked)
            return;
        // A member not found gives null, which is not false, so the button stays off, just as it
        // does once the player is ready.
        _btnStartGame.Interactable = Room!.members.GetValueOrDefault(Me ?? "")?.is_ready == false;
        if (!hasExplained)
            Chat.ShowNews("ROOM_BEGINS_WHEN_READY");
        hasExplained = true;
    }

    private protected override async void HandleStarGameAction()
    {
        if (Room is { waits_for_ready: true })
        {
            Party.SayReady();
            return;
        }

        if (Room is null || _customModeData is null || !MayStart())
            return;
        if (HasFreePlaces)
        {
            Popups.ShowPopupGenericConfirm(Utilities.GetLocalize("FILL_ROOM_WITH_VILLAGERS"), FillRoom, "NOTICE");
            return;
        }

        if (!await Start(Party.StartCustomMode))
            return;
        TrackingService.LogEvent(TrackingEventName.START_CUSTOM_MODE_SUCCESS_EVENT);
    }

    /// <summary>
    /// Without a room or without rules this is false, so false alone does not mean a full room;
    /// HandleStarGameAction tests for both first.
    /// </summary>
    private bool HasFreePlaces => Room is { } room && room.members.Count < _customModeData?.setting_max_player;

    // the last place may have been taken while the host was asked
    private void FillRoom()
    {
        startsWhenFull = HasFreePlaces;
        if (!HasFreePlaces)
        {
            HandleStarGameAction();
            return;
        }

        // startsWhenFull is already set here, so a villager who takes the last place at once is
        // not missed.
        WaitForRoom();
        Chat.ShowNews("ROOM_BEGINS_WHEN_FULL");
        Party.InviteVillagers();
    }

    private void SetDataDeckRolePreview(Dictionary<string, int> dictDeckRole)
    {
        _goDeckRoleRandomEnabled.SetActive(dictDeckRole.Count == 0);
        // A copy, since the deck is emptied and filled again in place; it tells below whether an
        // open ViewRolePopup needs the new deck, and the role chosen there is kept.
        var before = deck.ToArray();
        deck.Clear();
        foreach (var (name, count) in dictDeckRole)
            if (count > 0 && Enum.TryParse<RoleCode>(name, out var role))
                deck[role] = count;
        _viewRoleInGamesStatusPanel.InitData([.. deck.Select(static (card, place) => new RoleStatusItem(card.Key, false, place) { nbQuantity = card.Value })], ExplainDeck);
        if (explained.Exists() && explained.IsOpen() && !deck.SequenceEqual(before))
            explained.InitData(deck, explained.Chosen);
    }

    // the room's own roles stand first
    private void ExplainDeck(RoleCode role)
    {
        explained = Popups.ShowPopup<ViewRolePopup>(UtilityUI.canvasOverlayTf!);
        explained.InitData(deck, role);
    }

    private void HandleRoomSettingAction()
    {
        if (!IsOwner)
        {
            Notices.Show("ONLY_ROOM_OWNER_CAN_CHANGE_SETTING");
            return;
        }

        if (Room is null || _customModeData is null)
            return;
        settings = Popups.ShowPopup<RoomSettingPopup>(UtilityUI.LowPopupContainerTf!);
        // Members who give way are not counted: of 8 with 3 such, 5 are passed on.
        settings.Init(_customModeData, Room.members.Values.Count(static member => !member.gives_way));
        // RefreshUI holds a start back while the settings are open, so closing them must call it
        // again.
        settings.CallbackClosePopup = () => Later(RefreshUI, SecondsToSettle);
    }
}
