/*
 * Shows another player's name, balance and avatar at one seat and opens his details at a tap.
 * Through PlayerId the seat also tells who sits here, which the seating relies on to keep people
 * in place; switching the seat off empties it, and SetData fills it again.
 */
namespace Duskhollow;

/// <summary>Somebody else at the table. A tap shows who it is.</summary>
public sealed class QBTPlayerCell : Component
{
    [FromTemplate] private Box _rtCell = null!;
    [FromTemplate] private Button _btnShowInfo = null!;
    [FromTemplate] private Image _imgAvatar = null!;
    [FromTemplate] private Text _txtBudget = null!;
    [FromTemplate] private Image _imgCurrency = null!;
    [FromTemplate] private Text _txtDisplayName = null!;

    private QBT.PlayerData? _playerData;
    private string _isSetAvartar = "";
    private AvatarView avatar = null!;

    /// <summary>Who sits here; empty for a free seat.</summary>
    public string PlayerId => _playerData?.playerId ?? "";

    public Box GetCellTransform => _rtCell;

    public void SetData(QBT.PlayerData playerData, string playCurrency)
    {
        _playerData = playerData;
        _txtBudget.Value = Utilities.FormatNumberWithCommas(playerData.budget);
        _imgCurrency.Sprite = Assets.GetIcon(playCurrency.ToLowerInvariant());
        _txtDisplayName.Value = PlayerText.AsWritten(playerData.displayName);
        // The same player keeps the avatar already shown; only name, currency and budget are
        // renewed.
        if (_isSetAvartar == playerData.playerId)
            return;
        _isSetAvartar = playerData.playerId;
        avatar.Show(playerData.playerId, playerData.avatar?.currentAvatar);
    }

    protected override void OnCreate()
    {
        avatar = new AvatarView(_imgAvatar);
        _btnShowInfo.Clicked += BtnShowInfo_OnClicked;
    }

    protected override void OnDeactivated()
    {
        // Without this a hidden seat would still carry an id and be found as the place of somebody
        // who has left.
        _playerData = null;
        _isSetAvartar = "";
    }

    protected override void OnDestroyed() => avatar.Dispose();

    private void BtnShowInfo_OnClicked()
    {
        if (PlayerId != "")
            ViewInfoPlayerPopup.Open(PlayerId);
    }
}
