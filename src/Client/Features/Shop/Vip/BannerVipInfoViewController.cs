namespace Duskhollow;

/// <summary>The player's VIP level at the top of the shop. A tap tells what each level gives.</summary>
public sealed class BannerVipInfoViewController : Component
{
    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate] private Text _txtNextLevel = null!;
    [FromTemplate] private Text _txtProgress = null!;
    [FromTemplate] private Bar _imgProgress = null!;
    [FromTemplate] private Text _txtVipLevel = null!;
    [FromTemplate] private Button _btnVip = null!;

    private List<VipModel> levels = [];

    public void SetData(PlayfabPlayerData playerData, List<VipModel> lsVip)
    {
        levels = lsVip;
        VipProgress.Show(playerData, lsVip, _txtVipLevel, _txtNextLevel, _txtProgress, _imgProgress);
        _txtTitle.Value = VipProgress.Title(playerData, lsVip);
    }

    protected override void OnCreate() => _btnVip.Clicked += () => VipInfoPopup.Open(levels);
}
