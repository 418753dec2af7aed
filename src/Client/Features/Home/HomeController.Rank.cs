namespace Duskhollow;

// The player's rank, and the change of the season.
public sealed partial class HomeController
{
    private const float _delayCheckNextSeason = 60;

    [FromTemplate] private RankMenu _rankMenu = null!;

    /// <summary>Reads the rank for the chosen server and shows it.</summary>
    public async Task GetPlayerRankAsync()
    {
        if (_dataAdmin.IsRankEnabled())
        {
            await GetPlayerRank();
            if (!this.Exists())
                return;
            UpdateUIRank();
        }
        else
        {
            rolesBtn.Object.SetActive(true);
            _rankMenu.ShowLocked(Setting.minimumLevelRequireToPlayRankGame, () => _popupManager.ShowPopupGenericInfo(Utilities.GetLocalize("RANKED_GAMES_REQUIRED")));
        }

        // a party that was left by a restart takes the player back
        _pWFManager.ReconnectPWF();
    }

    private async Task GetPlayerRank()
    {
        var response = await _playfabManager.ApiService.GetFullRankData();
        if (response.HasError || response.result?.data is not { } rank)
            _dataAdmin.LoadRankData();
        else
            await Take(rank);
    }

    // the stored copy stays behind in a new season: by that the choice of modes sees that there is one
    private async Task Take(Rank.FullRankData rank)
    {
        _dataAdmin.playerRank = rank;
        if (DataAdmin.LoadRank().season_data.season_index is > 0 and var known && known < rank.season_data.season_index)
            return;
        rank.other_rank = await LeaderboardUtil.GetRankData(_playfabManager, _dataAdmin, (int)rank.player_rank.rank_point, "", true);
        _dataAdmin.SaveRankData();
    }

    private void UpdateUIRank()
    {
        var rank = _dataAdmin.playerRank;
        _rankMenu.UpdateRankUI((int)rank.player_rank.rank_point, (int)rank.player_rank.last_rank_point, BtnRankMode_OnClicked);
        _dataAdmin.StartRankTime(rank.season_data.end_time, rank.season_data.restart_time, NextSeasonCheck);
        rolesBtn.Object.SetActive(false);
    }

    private async void NextSeasonCheck(Action? nextseasonAction)
    {
        var response = await _playfabManager.ApiService.GetFullRankData();
        if (!this.Exists())
            return;
        if (response.result?.data is not { } rank)
        {
            _dataAdmin.LoadRankData();
        }
        else if (rank.season_data.season_index > _dataAdmin.playerRank.season_data.season_index)
        {
            await Take(rank);
            nextseasonAction?.Invoke();
            if (this.Exists())
                UpdateUIRank();
            return;
        }

        // the service is late: ask again until it has the new season
        Start(async routine =>
        {
            await routine.Seconds(_delayCheckNextSeason);
            NextSeasonCheck(nextseasonAction);
        });
    }
}
