/*
 * Fills a list with one row per player of the match and wires each row to a friend request, a
 * report or a view of the player's details. InitData sorts the players and copies the row pattern
 * once; later calls return at once. Hide runs the close callback and then starts to fade the panel
 * out.
 */
namespace Duskhollow;

/// <summary>Everybody of a match, to look at, befriend or report. It hides instead of going away, and comes back as it was.</summary>
public sealed class PlayersInGamePopup : BasePopup
{
    private const float HideSeconds = 0.5f;

    [FromTemplate] private Pattern<ItemPlayerOnline> itemPlayerOnline = null!;
    [FromTemplate] private Box uiTrans = null!;

    private readonly Dictionary<string, string> dictFriends = [];
    /// <summary>
    /// True once the rows are built, in spite of its name.
    /// </summary>
    private bool _isFirstLoad;

    /// <summary>Builds the rows, once.</summary>
    public void InitData(List<PlayerData> players)
    {
        if (_isFirstLoad)
            return;
        _isFirstLoad = true;
        // This sorts the caller's own list in place.
        players.Sort(static (one, other) => one.seatIdx.CompareTo(other.seatIdx));
        var friends = GameInstaller.Instance.GetManager<FriendManager>();
        // Whoever can't be asked for friendship is entered as accepted; players without an id are
        // dropped by OfType.
        foreach (var id in players.Select(static player => player.id).OfType<string>().Where(id => !friends.CanAsk(id)))
            dictFriends[id] = ItemPlayerOnline.Accepted;
        foreach (var player in players)
        {
            var row = itemPlayerOnline.Copy(uiTrans);
            (row.AddFriendClicked, row.ReportedClicked, row.ViewInfoPlayerClicked) = (FriendRequest.Send, ReportClicked, ViewInfoPlayer);
            row.Init(player, dictFriends);
        }
    }

    public override void Hide(Action? onComplete = null)
    {
        var callback = CallbackClosePopup;
        // Cleared before the call, so that a second Hide, even one from within the callback,
        // doesn't run it again.
        CallbackClosePopup = null;
        callback?.Invoke();
        Utilities.FadeOutPanel(Object, HideSeconds);
    }

    private static void ReportClicked(PlayerData player, Action done)
    {
        if (InGamePlayerPopup.MayReport())
            Popups.ShowPopup<ReportedPopup>(UtilityUI.canvasOverlayTf!).InitData(player);
    }

    private static void ViewInfoPlayer(PlayerData player) =>
        ViewInfoPlayerPopup.Open(player.id, isIgnorePrivateDataSetting: GameWorld.Instance.inGameDataAdmin.IsIgnorePlayerPrivateDataSetting(player.id ?? ""));
}
