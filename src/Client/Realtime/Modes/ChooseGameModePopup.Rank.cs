/*
 * Leads from the rank menu to a ranked search. OpenRank shows the menu only when IsRankEnabled
 * allows it; OnPlayRankMode asks again, may show a notice first, and goes on to FindRanked, which
 * opens the matching popup. SetupRank ties the toggle for senior mode to the choice saved under
 * SaveTag.ModeSenior.
 */
namespace Duskhollow;

// The ranked season, and the rooms in which no search is needed.
public sealed partial class ChooseGameModePopup
{
    private const float NoGoldSeconds = 1.5f;

    [FromTemplate] private Toggle toggleSenior = null!;
    [FromTemplate] private Button btnNotEnoughLevel = null!;

    private int Fee => _clientSetting.goldCostForRankMatch;

    public void OpenRank()
    {
        if (_dataAdmin.IsRankEnabled())
        {
            Open(ChooseModeMenu.Rank);
            return;
        }

        _popupManager.ShowPopupGenericInfo(Utilities.GetLocalize("RANKED_GAMES_REQUIRED"));
        ShowTab();
    }

    private void SetupRank()
    {
        // Level 30 is the first that counts; below it the toggle is locked and a button that tells
        // the reason shows.
        var senior = _dataAdmin.playerData.levelData.level > 29;
        toggleSenior.Interactable = senior;
        btnNotEnoughLevel.Object.SetActive(!senior);
        btnNotEnoughLevel.Clicked += () => _popupManager.ShowPopupGenericInfo(Utilities.GetLocalize("require_level_30"));
        // Set before the handler is added, so that restoring the saved choice neither saves it
        // again nor logs an event.
        toggleSenior.Choose(DataManager.GetBool(SaveTag.ModeSenior));
        toggleSenior.Changed += on =>
        {
            DataManager.SetBool(SaveTag.ModeSenior, on);
            TrackingService.LogEvent(on ? "btn_turn_on_find_rank_30lv" : "btn_turn_off_find_rank_30lv");
        };
    }

    private void UpdateUITimeSeason(long curSeason, long nextSeason)
    {
    }

    private void NextSeasonUpdate()
    {
    }

    private void SetupCustomMode()
    {
    }

    private async Task OnPlayRankMode()
    {
        if (!_dataAdmin.IsRankEnabled())
        {
            _popupManager.ShowPopupGenericInfo(Utilities.GetLocalize("RANKED_GAMES_REQUIRED"));
            return;
        }

        TrackingService.LogEvent("btn_find_rank_match");
        // No notice when the search costs nothing or the saved flag is set; the search then starts
        // at once.
        if (Fee <= 0 || DataManager.GetBool(SaveTag.NoticePlayRanked))
        {
            FindRanked();
            return;
        }

        (await _popupManager.ShowPopup<NoticePlayPopup>(UtilityUI.canvasOverlayTf!)).SetData(_dataAdmin, true, () =>
        {
            // The gold is counted when this callback runs, not when the popup opens, so what was
            // spent or won in between counts too.
            if (CurrencyManager.Instance.HasEnough(Currency.GOLD, Fee))
            {
                FindRanked();
                return;
            }

            _popupManager.ShowNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalize("NOT_ENOUGH_GOLD"), NoGoldSeconds);
            _soundManager.PlaySound(AUDIOLIST.not_ready);
        });
    }

    private void FindRanked()
    {
        TrackFindMatch();
        _popupManager.ShowMatchingPopup(BattleType.Rank, null, GameManager.IsSeniorMode);
    }

    // the rooms of friends aren't open yet
    private void ShowRoomsLater() => _popupManager.ShowPopupGenericInfo(Utilities.GetLocalize("COMING_SOON"));
}

/// <summary>Explains the ranked season.</summary>
public sealed class RankedRewardInfoPopup : BasePopup;
