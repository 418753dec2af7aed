/*
 * A room for friends who search for a match together: it adds the host's choice between two kinds
 * of game, a line that tells guests which kind it is, and a header for the running search.
 * RoomPopup drives it: each room update calls SetSearching and then RefreshUI, and the start
 * button calls HandleStarGameAction. Handlers on Party and GlobalData are held only while the
 * popup is active, so what OnActivated adds OnDeactivated must remove.
 */
using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>The room of a party: friends who search together and play together.</summary>
public sealed class PlayWithFriendRoomPopup : RoomPopup
{
    [FromTemplate] private SceneObject _groupUpdate = null!;
    [FromTemplate] private SceneObject _groupHeader = null!;
    [FromTemplate] private SceneObject choosing = null!;
    [FromTemplate] private SceneObject away = null!;
    [FromTemplate] private Text counting = null!;
    [FromTemplate] private SceneObject countPill = null!;
    [FromTemplate] private Text _numberPlayerTxt = null!;
    [FromTemplate] private SKColor _numberPlayerColor;
    [FromTemplate] private SceneObject _ui = null!;

    // one for each shape of the window
    [FromTemplate] private List<PartyFire> _fires = null!;
    [FromTemplate] private SceneObject _groupChooseMode = null!;
    [FromTemplate] private Button _btnCheckSameRole = null!;
    [FromTemplate] private Button _btnCheckSpectator = null!;
    [FromTemplate] private SceneObject _checkSameRole = null!;
    [FromTemplate] private SceneObject _unCheckSameRole = null!;
    [FromTemplate] private SceneObject _checkSpectator = null!;
    [FromTemplate] private SceneObject _unCheckSpectator = null!;
    [FromTemplate] private SceneObject groupKind = null!;
    [FromTemplate] private Image imgKind = null!;
    [FromTemplate] private Text txtKind = null!;
    [Manager] private InventoryManager wardrobe = null!;

    /// <summary>Opens the choice of what to play.</summary>
    public Action? _backOrFindMatchAction { get; set; }

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnCheckSameRole.Clicked += () => SetTypeMatchClick(TypePWF.SameGang);
        _btnCheckSpectator.Clicked += () => SetTypeMatchClick(TypePWF.Spectator);
        // Hidden until the first RefreshUI, since only then is it settled whether this player is
        // the host.
        _groupChooseMode.SetActive(false);
        CheckTypeMatch();
    }

    protected override void OnActivated()
    {
        base.OnActivated();
        Party.HideUI += HideUI;
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
    }

    protected override void OnDeactivated()
    {
        base.OnDeactivated();
        Party.HideUI -= HideUI;
        GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;
    }

    /// <summary>
    /// The base sets Room before it calls this, so Room! holds here. The host gets the two buttons,
    /// guests the text; isLate matters only when will_watch is set.
    /// </summary>
    private protected override void RefreshUI()
    {
        _groupChooseMode.SetActive(IsOwner);
        groupKind.SetActive(!IsOwner);
        // nobody comes into a match that runs already, nor back into it
        var isLate = Room!.members.GetValueOrDefault(Party.GetOwnerId())?.is_in_match == true && Room.members.GetValueOrDefault(Me ?? "")?.is_watching != true;
        (imgKind.Sprite, txtKind.Value) = !Room.will_watch ? ("gang/zazovuda", "You play as one team, and win together")
            : ("mark_eye", isLate ? "The host still plays. You watch the next match" : "The host plays, and you watch");
        ShowFriends();
    }

    private void ShowFriends()
    {
        // Until the SkinCollection has arrived the fires get null for the own skins;
        // OnGlobalDataUpdated draws them again when it comes.
        var worn = GlobalData.Get<SkinCollection>() is null ? null : Utilities.ConvertSkinsCharacterToList(wardrobe.GetSkinCharacter(wardrobe.gender));
        foreach (var fire in _fires)
            fire.Show(Room!.members.Values, Me, worn);
    }

    private void OnGlobalDataUpdated(Type type)
    {
        // The data can come before the first room update. ShowFriends would then fail on the null
        // Room, and RefreshUI draws the fires later anyway.
        if (type == typeof(SkinCollection) && Room is not null)
            ShowFriends();
    }

    private protected override async void HandleStarGameAction()
    {
        // MayStart tells the player why it refuses, so nothing more is said here.
        if (Room is null || !MayStart())
            return;

        // whether anybody has come along the service knows best: over a weak line that may be news
        if (!await Start(Party.StartFindMatch))
            return;
        // Reached only when the server has agreed and the popup still exists, as Start returns
        // false otherwise.
        _backOrFindMatchAction?.Invoke();
        // HandleHostFoundMatch asks about going back when this flag is set and the match id equals
        // the last one, so a new search clears it.
        Party.SetIsPlaying(false);
        TrackingService.LogEvent("pwf_btn_find_match");
    }

    /// <summary>
    /// Room updates pass null for the host, so the search header is for guests.
    /// </summary>
    private protected override void SetSearching(RoomSearchData? search)
    {
        base.SetSearching(search);
        _groupUpdate.SetActive(search is not null);
        _groupHeader.SetActive(search is null);

        // the search is kept for some time, and goes on when the host is back
        var isAway = Room?.members.GetValueOrDefault(Party.GetOwnerId()) is { is_online: false };
        // Just one of away, counting and choosing shows, and an absent host goes before a count.
        // With nb_player_now 0 and the host online, choosing shows.
        var isCounting = !isAway && search is { nb_player_now: > 0 };
        away.SetActive(isAway);
        counting.Object.SetActive(isCounting);
        countPill.SetActive(isCounting);
        choosing.SetActive(!isAway && !isCounting);
        if (search is not { nb_player_now: > 0 })
            return;
        counting.Value = Utilities.GetLocalize(search.mode);
        // With 6 of 15 found this reads 6/15, and only the 6 is coloured.
        _numberPlayerTxt.Value = $"{Utilities.Coloured(_numberPlayerColor, search.nb_player_now.ToString(CultureInfo.InvariantCulture))}/{search.max_player}";
    }

    /// <summary>
    /// Only HandleHostFoundMatch comes here; whoever returns or follows late enters through GoTo
    /// and isn't logged.
    /// </summary>
    private protected override void Begin(MatchFoundMessage message)
    {
        TrackingService.LogEvent(Party.IsPlaySameGang() ? TrackingEventName.PWF_BTN_TYPE_SAME_GANG : TrackingEventName.PWF_BTN_TYPE_SPECTATOR);
        base.Begin(message);
    }

    private protected override void Leave()
    {
        // The base has this check too, but it returns only from its own body. Without this one a
        // second call would still invoke the action below.
        if (IsClosing)
            return;
        base.Leave();
        _backOrFindMatchAction?.Invoke();
    }

    private void SetTypeMatchClick(TypePWF type)
    {
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        Party.ChooseKind(type);
        CheckTypeMatch();
    }

    /// <summary>
    /// Reads the kind back from Party, so the marks show what it holds and not merely what was
    /// clicked. Whatever isn't SameGang is marked as spectator.
    /// </summary>
    private void CheckTypeMatch()
    {
        var together = Party.GetTypeMatch() == TypePWF.SameGang;
        _checkSameRole.SetActive(together);
        _unCheckSameRole.SetActive(!together);
        _checkSpectator.SetActive(!together);
        _unCheckSpectator.SetActive(together);
    }

    private void HideUI(bool isHide) => _ui.SetActive(!isHide);
}
