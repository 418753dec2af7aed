namespace Duskhollow;

/// <summary>The player's card on the screens of ranked play, with the share of matches won, which can be masked.</summary>
public sealed class RankProfilePlayer : Component
{
    private const string TAG = "RankProfilePlayerTag";
    private const string Masked = "***";

    [FromTemplate] private Text _nameTxt = null!;
    [FromTemplate] private Text _nickNameTxt = null!;
    [FromTemplate] private Image _avatar = null!;
    [FromTemplate] private Text _rateTxt = null!;
    [FromTemplate] private Button _hideRateBtn = null!;
    [FromTemplate] private string _hideSprite = "";
    [FromTemplate] private string _showSprite = "";

    private AvatarView? picture;
    private FrameController? frame;
    private string _rate = "";
    private bool _isHide;

    /// <summary>Part of wins in all matches, for the card.</summary>
    public static string Rate(double wins, double matches) => matches > 0 ? $"{(int)(wins * 100 / matches)}%" : "0%";

    /// <summary>Makes it ready, once.</summary>
    public void Init()
    {
        picture = new AvatarView(_avatar);
        _hideRateBtn.Clicked += HideRate;
        ShowEye();
    }

    /// <summary>Fills it from the signed-in player's record.</summary>
    public void ReloadData()
    {
        if (picture is null)
            return;
        try
        {
            UpdateUITask(Admin.playerData);
        }
        catch (Exception error)
        {
            Log.Error(TAG, "UpdateUITask error with msg:" + error.Message);
        }
    }

    /// <summary>Shows a share of wins, unless it is masked.</summary>
    public void SetRate(string rate)
    {
        _rate = rate;
        _rateTxt.Value = _isHide ? Masked : rate;
    }

    protected override void OnActivated() => ReloadData();

    protected override void OnDestroyed() => picture?.Dispose();

    private void HideRate()
    {
        _isHide = !_isHide;
        SetRate(_rate);
        ShowEye();
    }

    private void ShowEye() => _hideRateBtn.Icon = _isHide ? _hideSprite : _showSprite;

    private void UpdateUITask(PlayfabPlayerData player)
    {
        _nameTxt.Value = PlayerText.AsWritten(player.displayName);
        _nickNameTxt.Value = PlayerText.AsWritten(player.nicknameData.nickname);
        var avatar = player.avatar;
        picture!.Show(player.playerId, avatar.currentAvatar);
        var made = Assets.LoadSkinPrefab(avatar.frame != "" ? avatar.frame.ToLowerInvariant() : Constant.PATH_DEFAULT_FRAME, _avatar.Object);

        // the new frame takes the place of the old one
        frame?.Object.Destroy();
        frame = made?.Get<FrameController>();
        if (frame is null)
        {
            Log.Warning(TAG, "UpdateUI found no frame");
            return;
        }

        frame.IsProfile = true;
        frame.SetVip(player.vipData.vipLevel);
        if (avatar.badge != "")
            frame.SetBadge(avatar.badge, (int)avatar.gift_point, true);
    }
}
