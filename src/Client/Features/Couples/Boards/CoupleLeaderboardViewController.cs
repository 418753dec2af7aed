/*
 * Switches between the two ranked boards, which share one view, and the list of new couples, which
 * has its own. Each loader first remembers itself in showAgain, then hides one view and shows the
 * other before it fills it. Show repeats the remembered loader, so that the board last chosen is
 * loaded again.
 */
namespace Duskhollow;

/// <summary>The boards of couples: blessings, love, and who is new.</summary>
public sealed class CoupleLeaderboardViewController : Component
{
    [FromTemplate] private TabButton btnBlessing = null!;
    [FromTemplate] private TabButton btnLove = null!;
    [FromTemplate] private TabButton btnNewCouple = null!;
    [FromTemplate] private CoupleLeaderboardRankViewController rankViewController = null!;
    [FromTemplate] private NewCoupleViewController newCoupleViewController = null!;

    /// <summary>
    /// Null until the first board is loaded; until then Show does nothing.
    /// </summary>
    private Action? showAgain;

    /// <summary>Shows the chosen board as it is now.</summary>
    public void Show() => showAgain?.Invoke();

    protected override void OnCreate()
    {
        btnBlessing.SetData(CoupleLeaderboardStatistic.Blessing, Utilities.GetLocalize("blessing_point"), false, LoadLeaderboardRank);
        btnLove.SetData(CoupleLeaderboardStatistic.Love, Utilities.GetLocalize("love_point"), false, LoadLeaderboardRank);
        btnNewCouple.SetData("NewCouple", Utilities.GetLocalize("NEW_COUPLES"), false, LoadNewCouple);
    }

    protected override void OnFirstFrame() => LoadLeaderboardRank(CoupleLeaderboardStatistic.Blessing);

    private void LoadLeaderboardRank(string statistic)
    {
        // Only the statistic is captured. The country is read from the player again at each
        // repeat.
        showAgain = () => LoadLeaderboardRank(statistic);
        newCoupleViewController.Object.SetActive(false);
        rankViewController.Object.SetActive(true);
        rankViewController.SetData(statistic, Admin.playerData.CountryCode);
    }

    private async void LoadNewCouple(string tab)
    {
        // Set before the wait, so that Show already repeats this tab while the answer is on its
        // way.
        showAgain = () => LoadNewCouple(tab);
        rankViewController.Object.SetActive(false);
        newCoupleViewController.Object.SetActive(true);
        var couples = await GameInstaller.Instance.GetManager<CoupleController>().GetNewCouples();
        // Only fills the list and doesn't activate it, so an answer that comes after a change of
        // tab doesn't bring the list back into view.
        if (this.Exists())
            newCoupleViewController.SetData(couples);
    }
}

/// <summary>Couples that have found each other lately.</summary>
public sealed class NewCoupleViewController : Component
{
    [FromTemplate] private List scroller = null!;
    [FromTemplate] private Pattern<NewCoupleCellViewController> newCoupleCell = null!;
    [FromTemplate] private SceneObject goNoData = null!;

    public void SetData(List<NewCoupleData> lsNewCouple)
    {
        goNoData.SetActive(lsNewCouple.Count == 0);
        // Index pairs each couple with its place in the list, counted from 0; the row turns that
        // into a number from 1.
        scroller.Show([.. lsNewCouple.Index()], static (row, couple) => row.SetData(couple.Item, couple.Index), newCoupleCell);
    }
}
