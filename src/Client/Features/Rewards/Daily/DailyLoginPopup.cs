namespace Duskhollow;

/// <summary>The calendar of log-ins. The service has given today's gift already; here the player takes it.</summary>
public sealed class DailyLoginPopup : BasePopup, IListOwner
{
    private const int _nbCellPerRows = 3;

    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<DailyRewardRow> _rewardRow = null!;
    [FromTemplate] private Box _contentsPanel = null!;
    [FromTemplate] private BigRewardRow _bigRewardRow = null!;
    [FromTemplate] private Button _claimBtn = null!;

    private readonly List<DailyLoginReward> _sources = GlobalData.Get<List<DailyLoginReward>>() ?? [];
    private DailyLogin? login;
    private bool isClosable = true;

    /// <summary>The days with a stamp. Today's is stamped before the player's eyes.</summary>
    private int Taken => login is null ? 0 : login.claimCount - (login.isNewClaim ? login.days : 0);

    /// <param name="isClosable">Without this, the player takes the gift with a button.</param>
    public void SetData(bool isClosable)
    {
        this.isClosable = isClosable;
        _claimBtn.Object.SetActive(!isClosable);
        closeBtn?.Object.SetActive(isClosable);
        if (tapOutCloseBtn is not null)
            tapOutCloseBtn.Interactable = isClosable;
        _contentsPanel.Write("bottom", isClosable ? "382" : "552");
        _bigRewardRow.SetPosition(isClosable);
    }

    public override void Show()
    {
        base.Show();
        Fill();
        if (isClosable && login?.isNewClaim == true)
            ClaimReward();
    }

    /// <summary>For developers: stamps the latest day once more. It brings nothing.</summary>
    public void Test() => Start(routine => Stamp(routine, Taken - 1));

    public int GetNumberOfCells(List list) => login is null ? 0 : _sources.Count / _nbCellPerRows;

    public float GetCellViewSize(List list, int dataIndex) => List.Auto;

    public Component? GetCellView(List list, int dataIndex, int cellIndex)
    {
        var row = list.GetCellView(_rewardRow);
        row.SetData(_sources, dataIndex * _nbCellPerRows, Taken, !isClosable);
        return row;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        login = GlobalData.Get<DailyData>()?.todayRewards.dailyLogin;
        if (login is null)
            Log.Error(nameof(DailyLoginPopup), "Null Daily Data");
        _scroller.Owner = this;
        _claimBtn.Clicked += ClaimReward;
        _bigRewardRow.SetData(_sources, Taken);
    }

    /// <summary>Where a button is the only way out, Escape takes the gift, too.</summary>
    protected override bool GoBack()
    {
        if (IsClosing || _claimBtn is not { Usable: true, Object.Active: true })
            return base.GoBack();
        _claimBtn.Click();
        return true;
    }

    private void Fill()
    {
        _bigRewardRow.SetData(_sources, Taken);
        _scroller.ReloadData();
        _scroller.JumpToDataIndex((login?.claimCount - 1 ?? 0) / _nbCellPerRows, 0.5f, 0.5f);
    }

    private void ClaimReward()
    {
        _claimBtn.Interactable = false;
        Start(PlayClaimedAnim);
    }

    private async Task PlayClaimedAnim(Routine routine)
    {
        var (first, end) = (Taken, login?.claimCount ?? 0);
        if (login is not null)
        {
            // whatever happens to the popup, it is played once
            login.isNewClaim = false;
            Playfab.PlayerService.ForgetGift();

            // after a break of the line the day has been read anew
            var daily = GlobalData.Get<DailyData>();
            if (daily?.todayRewards.dailyLogin is { } today)
                today.isNewClaim = false;
            GlobalData.Set(daily);
        }

        for (var day = first; day < end; day++)
            await Stamp(routine, day);
        if (login?.reward is { } reward)
            Popups.ShowGrantedReward(reward, Leave, UtilityUI.canvasOverlayTf);
        else
            SetData(true);
    }

    private async Task Stamp(Routine routine, int day)
    {
        await routine.NextFrame();
        if (day < 0 || _scroller.CellOf(day / _nbCellPerRows)?.Object.Get<DailyRewardRow>() is not { } row)
            return;
        var big = Start(routine => _bigRewardRow.PlayClaimedAnim(routine, day));
        await row.PlayClaimedAnim(routine, day % _nbCellPerRows);
        await routine.For(big);
    }

    private void Leave()
    {
        if (this.Exists() && !IsClosing)
            Hide();
    }
}
