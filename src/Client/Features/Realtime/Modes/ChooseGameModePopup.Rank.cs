/*
 * Runs the ranked side of the popup: the season's clock, the change from an old rank to a new one,
 * the histories, the leaderboard and the start of a ranked search. Admin.playerRank is the present
 * rank, while DataAdmin.LoadRank gives the saved one; when their seasons differ, the old rank is
 * shown first. SetupRank and SetupHistories attach the handlers, and UpdateUITimeSeason then
 * refreshes the texts each second. Play passes through OnPlayRankMode, perhaps a notice about the
 * fee, and FindRanked, which posts the signal to search.
 */
using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

// The ranked season, and the rooms in which no search is needed.
public sealed partial class ChooseGameModePopup : IReadsAgain
{
    // places of the board that open with it
    private const int LEADERBOARD_DEFAULT_TOP = LeaderboardRankPanel.PAGE_SIZE;

    // the senior matches are for players above it
    private const int JuniorLevel = 29;

    [FromTemplate] private Toggle toggleSenior = null!;
    [FromTemplate] private Button btnNotEnoughLevel = null!;
    [FromTemplate] private Image imgServer = null!;
    [FromTemplate] private Text txtSeason = null!;
    [FromTemplate] private Text txtSeasonTime = null!;
    [FromTemplate] private Text txtNextSeason = null!;
    [FromTemplate] private Text txtRequireMatch = null!;
    [FromTemplate] private RankGroup rankGroup = null!;
    [FromTemplate] private RankProfilePlayer rankProfile = null!;
    [FromTemplate] private Button btnNormalHistory = null!;
    [FromTemplate] private Button btnRankHistory = null!;
    [FromTemplate] private Button btnSeasonHistory = null!;
    [FromTemplate] private Button btnLeaderboard = null!;
    [FromTemplate] private HistoryRankMatchPanel historyRankMatchPanel = null!;
    [FromTemplate] private HistoryRankSeasonPanel historyRankSeasonPanel = null!;
    [FromTemplate] private LeaderboardRankPanel leaderboardRankPanel = null!;
    [FromTemplate] private SceneObject objNewSeason = null!;
    [FromTemplate] private Text txtNewSeason = null!;
    [FromTemplate] private RankGroup rankGroupNewSeason = null!;
    [FromTemplate] private Button btnNewRankContinue = null!;
    [FromTemplate] private SKColor _curTimeColor;
    [FromTemplate] private SKColor _endTimeColor;
    [FromTemplate] private SKColor _nextSeasonColor;

    /// <summary>
    /// Null until the seasons have been read with success. After that they are shown from here
    /// without another request, while a failed read is tried again at the next opening.
    /// </summary>
    private List<Rank.HistorySeasonData>? _lshistoryRankSeasonData;
    /// <summary>
    /// The record that the panel was last drawn from. UpdateUITimeSeason compares references, so a
    /// replaced record triggers a redraw.
    /// </summary>
    private Rank.FullRankData? _shownRank;
    /// <summary>
    /// True once the player has gone on from the old rank; it stops the change from being started
    /// twice.
    /// </summary>
    private bool _isShowNewRank;
    /// <summary>
    /// True only when the change to the new rank has played to its end; before that, the continue
    /// button doesn't close the view.
    /// </summary>
    private bool _isAllowToClose;

    private int Fee => _clientSetting.goldCostForRankMatch;

    public void OpenRank()
    {
        if (!Admin.IsRankEnabled())
        {
            Popups.ShowPopupGenericInfo(Admin.RankRefusal);
            // also when this is where the player was last: Play doesn't refuse again the next time
            Open(_menu);
            return;
        }

        var rank = Admin.playerRank;
        // Two things are needed: the saved season is another than the present one, and the player
        // took part in the last. Somebody who sat it out goes straight to the menu.
        if (DataAdmin.LoadRank().season_data.season_index != rank.season_data.season_index && rank.player_rank.did_join_last_season)
            ShowNewRank();
        Open(ChooseModeMenu.Rank);
    }

    /// <summary>Reads the board anew, or the own seasons, whichever lies open.</summary>
    public void ReadAgain()
    {
        // The board is asked first; when it isn't open, the seasons are shown, whether or not
        // their panel was open before.
        if (leaderboardRankPanel.Object.Active)
            ShowLeaderboard();
        else
            ShowHistoryRankSeasonPanel();
    }

    private void SetupHistories()
    {
        btnNormalHistory.Clicked += () => ShowMatches(MatchMakingCode.QuickMatch);
        btnRankHistory.Clicked += () =>
        {
            TrackingService.LogEvent("btn_history_rank_match");
            ShowMatches(MatchMakingCode.RankMatch);
        };
        btnSeasonHistory.Clicked += () =>
        {
            TrackingService.LogEvent("btn_history_season_rank");
            Sounds.PlaySound(AUDIOLIST.btn_tap);
            ShowHistoryRankSeasonPanel();
        };
        btnLeaderboard.Clicked += () =>
        {
            TrackingService.LogEvent("btn_leaderboard_rank");
            Sounds.PlaySound(AUDIOLIST.btn_tap);
            ShowLeaderboard();
        };
        btnNewRankContinue.Clicked += NewRankContinueClick;
    }

    /// <summary>
    /// Adds handlers and removes none, so it must run only once for each popup; a second call would
    /// save and log each change of the toggle twice.
    /// </summary>
    private void SetupRank()
    {
        // Finished is the starting text. The end of this method replaces it at once when the
        // season still has time left.
        txtSeasonTime.Value = Utilities.Coloured(_endTimeColor, Utilities.GetLocalize("finished"));
        txtNextSeason.Object.SetActive(false);
        // Level 29 is still too low and 30 is the first that counts, which agrees with the message
        // below.
        var senior = Admin.playerData.levelData.level > JuniorLevel;
        toggleSenior.Interactable = senior;
        btnNotEnoughLevel.Object.SetActive(!senior);
        btnNotEnoughLevel.Clicked += () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("require_level_30"));
        // another player of this machine may have left it on
        toggleSenior.Choose(senior && DataManager.GetBool(SaveTag.ModeSenior));
        // Attached after the saved choice has been set, so that restoring it neither writes the
        // setting again nor logs a press.
        toggleSenior.Changed += on =>
        {
            DataManager.SetBool(SaveTag.ModeSenior, on);
            TrackingService.LogEvent(on ? "btn_turn_on_find_rank_30lv" : "btn_turn_off_find_rank_30lv");
        };
        rankProfile.Init();
        LoadPlayerRankData();
        ShowRequireMatch();
        imgServer.Sprite = Assets.GetIcon(DataAdmin.ServerCode);

        // the season's clock speaks only at its next second
        if (Utilities.GetTimeStampFromDateTime(Admin.playerRank.season_data.end_time) - Utilities.GetServerEstimateDateTimeAsTimestamp() is > 0 and var left)
            UpdateUITimeSeason(left, 0);
    }

    private void LoadPlayerRankData()
    {
        _shownRank = Admin.playerRank;
        var rank = _shownRank.player_rank;
        rankGroup.Init();
        rankGroup.UpdateRankUI((int)rank.rank_point, (int)rank.rank_point, "", true, true);
        rankProfile.SetRate(RankProfilePlayer.Rate(rank.win_match, rank.total_match));
    }

    private void ShowRequireMatch()
    {
        var rank = Admin.playerRank;
        // With a minimum of 10 and 7 matches played, 3 are missing. From the tenth match on the
        // result is zero or less and the line is hidden.
        var missing = (int)(rank.minimum_rank_battle_before_show_rank - rank.total_match);
        txtRequireMatch.Object.SetActive(missing > 0);
        txtRequireMatch.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("need_match_to_rank"), missing.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>Every second: what is left of the season, and until the next one.</summary>
    private void UpdateUITimeSeason(long curSeason, long nextSeason)
    {
        // who is quick opens this before home has read what the last match has changed
        if (_shownRank != Admin.playerRank)
            LoadPlayerRankData();
        var index = Admin.playerRank.season_data.season_index;
        var season = Utilities.GetLocalize("season");
        txtSeason.Value = string.Create(CultureInfo.InvariantCulture, $"{season} {index}");
        txtNextSeason.Object.SetActive(curSeason < 1);
        if (curSeason >= 1)
        {
            ShowRequireMatch();
            txtSeasonTime.Value = Utilities.Coloured(_curTimeColor, Utilities.GetTimesFormat(curSeason));
            return;
        }

        // nothing more can be played for, and there is room for one line
        txtRequireMatch.Object.SetActive(false);
        txtSeasonTime.Value = Utilities.Coloured(_endTimeColor, Utilities.GetLocalize("finished"));
        // The present index is still that of the season that has ended, hence the one added: after
        // season 4 the line announces S5.
        txtNextSeason.Value = string.Create(
            CultureInfo.InvariantCulture, $"{season} S{index + 1} {Utilities.GetLocalize("start_after")} {Utilities.Coloured(_nextSeasonColor, Utilities.GetTimesFormat(nextSeason))}");
    }

    private void NextSeasonUpdate()
    {
        // Draws the present rank in the menu first, so that it is already there when the view of
        // the new season closes.
        LoadPlayerRankData();
        ShowNewRank();
    }

    // first the old rank; going on turns it into the new one
    private void ShowNewRank()
    {
        // Read before Admin.SaveRankData runs at the end of this method, because the view has to
        // begin with the rank of the old season.
        var old = DataAdmin.LoadRank();
        (_isShowNewRank, _isAllowToClose) = (false, false);
        txtNewSeason.Value = Utilities.GetLocalize("old_season");
        objNewSeason.SetActive(true);
        rankGroupNewSeason.Init();
        var points = (int)old.player_rank.rank_point;
        // Where the saved record carries another rank with points, that one is shown as it stands.
        // Otherwise the rank is worked out from the player's points.
        if (old.other_rank.rank_point > 0)
            rankGroupNewSeason.SetUIRank(old.other_rank, isShowBg: true);
        else
            rankGroupNewSeason.UpdateRankUI(points, points, "", true, true);
        Admin.SaveRankData();
    }

    /// <summary>
    /// Takes the player through the view in steps. The first press starts the change, presses
    /// during it do nothing, and one after it closes the view. That last press also meets the check
    /// below and leaves there, since the change has already been made.
    /// </summary>
    private async void NewRankContinueClick()
    {
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        if (_isAllowToClose)
            objNewSeason.SetActive(false);
        if (_isShowNewRank)
            return;
        // Set before the wait, so a press that comes while the rank is being read returns above.
        _isShowNewRank = true;
        txtNewSeason.Value = Utilities.GetLocalize("start_new_season");
        var points = (int)Admin.playerRank.player_rank.rank_point;
        var rank = await this.Still(LeaderboardUtil.GetRankData(Playfab, Admin, points, "", true));
        rankGroupNewSeason.ChangeRank(
            rank.rank,
            () =>
            {
                // Runs when the change has ended: the group is drawn from the present points, and
                // only then may the view be closed.
                rankGroupNewSeason.UpdateRankUI(points, points, "", true, true);
                _isAllowToClose = true;
            },
            true);
    }

    private void ShowMatches(MatchMakingCode mode)
    {
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        historyRankMatchPanel.Object.SetActive(true);
        historyRankMatchPanel.SetData(mode, false);
    }

    private async void ShowHistoryRankSeasonPanel()
    {
        if (_lshistoryRankSeasonData is null)
            _lshistoryRankSeasonData = (await Waiting.For(Playfab.ApiService.GetHistoryRankSeason())).result?.data?.season_history;
        // The popup may have been closed while the service answered.
        if (!this.Exists())
            return;
        historyRankSeasonPanel.Object.SetActive(true);
        // After a failed read the panel still opens, with an empty list.
        historyRankSeasonPanel.SetData(_lshistoryRankSeasonData ?? []);
    }

    private async void ShowLeaderboard()
    {
        // Reads one page from the top of the board. A missing answer opens the panel with no
        // entries.
        var page = await this.Still(Waiting.For(LeaderboardUtil.GetPlayerRankLb(Playfab, 0, LEADERBOARD_DEFAULT_TOP)));
        leaderboardRankPanel.Object.SetActive(true);
        leaderboardRankPanel.SetData(page ?? [], null);
    }

    private void OnPlayRankMode()
    {
        // OpenRank asks the same, but time may have passed since. Asking again keeps a menu that
        // was opened earlier from starting a search once ranked play is refused.
        if (!Admin.IsRankEnabled())
        {
            Popups.ShowPopupGenericInfo(Admin.RankRefusal);
            return;
        }

        TrackingService.LogEvent("btn_find_rank_match");
        // The notice is left out when the match costs nothing or when the saved setting says so.
        // Otherwise the popup receives FindRanked and the search depends on it.
        if (Fee <= 0 || DataManager.GetBool(SaveTag.NoticePlayRanked))
        {
            FindRanked();
            return;
        }

        Popups.ShowPopup<NoticePlayPopup>(UtilityUI.canvasOverlayTf!).SetData(Admin, true, FindRanked);
    }

    private void FindRanked()
    {
        // Only checks that the gold is there; nothing is taken from the purse in this method. The
        // check stands here so that it covers both ways in, with the notice and without.
        if (!CurrencyManager.Instance.HasEnough(Currency.GOLD, Fee))
        {
            Notices.Show("NOT_ENOUGH_GOLD");
            Sounds.PlaySound(AUDIOLIST.not_ready);
            return;
        }

        ScreenTracking.FindMatch();
        // The search itself belongs to whoever listens for this signal, which also carries whether
        // senior matches are wanted.
        this.PostEvent(new SearchMatchSignal(BattleType.Rank, GameManager.IsSeniorMode));
    }
}

/// <summary>Explains the ranked season.</summary>
public sealed class RankedRewardInfoPopup : BasePopup;
