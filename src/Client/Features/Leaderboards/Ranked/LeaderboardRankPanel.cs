/*
 * Shows the ranked season's board as a paged list, with the signed-in player's own row below it.
 * SetData starts each opening: it keeps a copy of the first page, resets the scroller and looks up
 * the player's place. The scroller then calls back for cells and for further pages, which are
 * appended to the same list. That list also identifies the opening, so a late reply compares
 * references and gives up once SetData has put another list in place. Each row draws its name and
 * avatar itself and leaves emblem and stars to the inherited ShowRank.
 */
using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>The board of the ranked season, with the player's own place below it.</summary>
public sealed class LeaderboardRankPanel : Component, IPagingScrollerDelegate
{
    /// <summary>How many places are read at once.</summary>
    public const int PAGE_SIZE = 50;

    [FromTemplate] private Pattern<LeaderboardRankItem> _item = null!;
    [FromTemplate] private LeaderboardRankItem _myLb = null!;
    [FromTemplate] private PagingScroller _pagingScroller = null!;
    [FromTemplate] private Button _btnClose = null!;
    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Image imgServer = null!;

    /// <summary>
    /// Replace it only when the board is opened and append to it otherwise; the awaiting methods
    /// take a changed reference as a sign that their answer is out of date.
    /// </summary>
    private List<PlayerLb?> _lsData = [];
    private Action? _closeAction;

    /// <param name="lsData">The first page.</param>
    public void SetData(List<PlayerLb?> lsData, Action? closeAction)
    {
        // the kept first page decides about ranks and must not grow
        _lsData = [.. lsData];
        _closeAction = closeAction;
        imgServer.Sprite = Assets.GetIcon(DataAdmin.ServerCode);
        _pagingScroller.InitScroller(PAGE_SIZE, true);
        // Runs up to its first await before returning, so the own row is already filled when the
        // list reloads.
        GetMyRank();
        _pagingScroller.ReloadData();
    }

    public int GetNumberOfCells(List list) => _lsData.Count;

    public float GetCellViewSize(List list, int dataIndex) => List.Auto;

    public Component? GetCellView(List list, int dataIndex, int cellIndex)
    {
        var row = list.GetCellView(_item);
        // The row reads the avatar's fields without a null check, so a place without additional
        // data gets a new, empty avatar.
        if (_lsData[dataIndex] is { OriginalData: { } entry } place)
            row.SetData(entry.Position, entry.StatValue, new PlayfabPlayerData { displayName = entry.DisplayName, playerId = entry.PlayFabId, avatar = place.AdditionalData?.Avatar ?? new() });
        return row;
    }

    public async void OnFetchNextPage(int page, Action onSuccess, Action onFailed)
    {
        var shown = _lsData;
        // The offset follows from the page number: page 2 asks for 50 places from 100 on.
        var more = await LeaderboardUtil.GetPlayerRankLb(Playfab, page * PAGE_SIZE, PAGE_SIZE);
        // the board was opened anew meanwhile
        if (shown != _lsData)
            return;
        // Null counts as a failure, while an empty page is a success that adds nothing.
        if (more is null)
        {
            onFailed();
            return;
        }

        _lsData.AddRange(more);
        onSuccess();
    }

    protected override void OnCreate()
    {
        _pagingScroller.Delegate = this;
        _btnClose.Clicked += () =>
        {
            _closeAction?.Invoke();
            Object.SetActive(false);
        };
        Game.Current.Keyboard.ListenForBack(_btnClose);
        _btnInfo.Clicked += static () => Assets.LoadSceneObject(Constant.PATH_REWARD_RANKED_POPUP, UtilityUI.canvasOverlayTf!);
    }

    private async void GetMyRank()
    {
        var (player, shown) = (Admin.playerData, _lsData);
        // Searches the loaded places first, which needs no request. Place 0 is the top of the
        // board, so -1 has to stand for "not found".
        var place = _lsData.Find(entry => entry?.OriginalData?.PlayFabId == player.playerId)?.OriginalData?.Position ?? -1;
        Show();

        // somebody behind the first page has a place, too
        if (place >= 0 || Admin.playerRank.player_rank.total_match < 1)
            return;
        place = (await LeaderboardUtil.GetMyRankInLeaderboard(Playfab, LeaderboardUtil.RankedSeason)).OriginalData?.Position ?? -1;
        if (this.Exists() && shown == _lsData)
            Show();

        // Reads the captured place at the time of the call, so the second call draws what the
        // request has found.
        void Show() => _myLb.SetData(place, (int)Admin.playerRank.player_rank.rank_point, player);
    }
}

/// <summary>A player on the board of the ranked season.</summary>
public sealed class LeaderboardRankItem : RankRow
{
    private const int Podium = 3;

    [FromTemplate] private Text _topTxt = null!;
    [FromTemplate] private Image _imgTopRank = null!;
    [FromTemplate] private Text _nameTxt = null!;
    [FromTemplate] private Text _nickNameTxt = null!;
    [FromTemplate] private Image _avatar = null!;
    [FromTemplate] private Button _infoBtn = null!;
    [FromTemplate] private Image _crownImg = null!;
    [FromTemplate] private SKColor _lowColor;

    private AvatarView picture = null!;

    /// <param name="top">The place, counted from 0; -1 for none.</param>
    public void SetData(int top, int rank_point, PlayfabPlayerData playerData)
    {
        // Turns the index into a place for people: 0 becomes 1, and -1 becomes 0, which is shown
        // as "no_rank".
        var place = top + 1;
        var podium = place is > 0 and <= Podium;
        _topTxt.Value = podium ? "" : place == 0 ? Utilities.GetLocalize("no_rank") : place.ToString(CultureInfo.InvariantCulture);
        _topTxt.Color = _nameTxt.Color = podium || Box.Has("own") ? null : _lowColor;
        _imgTopRank.Object.SetActive(podium);
        if (podium)
            _imgTopRank.Sprite = Assets.GetIcon($"rank_top_{place}");
        // Not awaited: name, avatar and button are set at once, and the emblem follows when the
        // rank data is there.
        ShowRank(rank_point, playerData.playerId, false).Forget();
        _nameTxt.Value = PlayerText.AsWritten(playerData.displayName);
        _nickNameTxt.Value = PlayerText.AsWritten(playerData.nicknameData.nickname);
        picture.Show(playerData.playerId, playerData.avatar.currentAvatar);
        CrownManager.CheckShowCrown(playerData.playerId, _crownImg, playerData.avatar.crown);
        // Rows are filled again for other players; without this, one click would also open the
        // popups of the earlier ones.
        _infoBtn.ClearClicked();
        _infoBtn.Clicked += () => ViewInfoPlayerPopup.Open(playerData.playerId);
    }

    protected override void OnCreate() => picture = new AvatarView(_avatar);

    protected override void OnDestroyed() => picture.Dispose();
}
