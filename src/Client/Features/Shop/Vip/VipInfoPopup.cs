/*
 * Shows the VIP levels as pages of a scroller, with the player's own progress beside them. Open
 * creates the popup and passes the levels to SetData, which sorts them, fills the scroller and
 * turns to the player's level. The buttons and SetData change the page only through Turn, which
 * keeps it in range and updates title, buttons and scroller together.
 */
namespace Duskhollow;

/// <summary>Tells page by page what each VIP level gives.</summary>
public sealed class VipInfoPopup : BasePopup
{
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<VipInfoView> _cell = null!;
    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate] private Button _btnPrevious = null!;
    [FromTemplate] private Button _btnNext = null!;
    [FromTemplate] private Text _txtLevel = null!;
    [FromTemplate] private Text _txtNextLevel = null!;
    [FromTemplate] private Text _txtProgress = null!;
    [FromTemplate] private Bar _imgProgress = null!;

    private List<VipModel> levels = [];
    private int page;

    // the shop's offers, from which it opens, too, lie over most pages
    public static void Open(List<VipModel> lsVip) =>
        Popups.ShowPopup<VipInfoPopup>(Constant.PATH_VIP_INFO_POPUP, UtilityUI.canvasOverlayTf!).SetData(lsVip);

    /// <summary>Opens the page of the level that the player has.</summary>
    public void SetData(List<VipModel> lsVip)
    {
        // Sorts the caller's own list, which the shop's banner shares, and then copies it.
        // VipProgress and the page number both take level n to be at index n - 1, so the order
        // matters.
        lsVip.Sort(static (one, other) => one.level.CompareTo(other.level));
        levels = [.. lsVip];
        var player = Admin.playerData;
        VipProgress.Show(player, levels, _txtLevel, _txtNextLevel, _txtProgress, _imgProgress);
        _scroller.Show<VipInfoView, VipModel>(levels, (view, level) => view.SetData(level, Assets, level.level <= player.vipData.vipLevel), _cell);
        Turn(player.vipData.vipLevel - 1);
    }

    public void ShowNext() => Turn(page + 1);

    public void ShowPrevious() => Turn(page - 1);

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnNext.Clicked += ShowNext;
        _btnPrevious.Clicked += ShowPrevious;
        // New points while the popup is open fill everything again, which also turns back to the
        // page of the player's level.
        this.RegisterListener<UpdateVipPointSignal>(_ => SetData(levels));
    }

    private void Turn(int to)
    {
        // A player at level 3 lands on page 2; one at level 0 asks for -1 and gets page 0. With no
        // levels the page is 0 too, both buttons are hidden, and nothing is looked up in the list.
        page = Math.Clamp(to, 0, Math.Max(0, levels.Count - 1));
        _btnPrevious.Object.SetActive(page > 0);
        _btnNext.Object.SetActive(page < levels.Count - 1);
        if (levels.Count == 0)
            return;
        _txtTitle.Value = VipProgress.Title(levels[page]);
        _scroller.JumpToDataIndex(page);
    }
}
