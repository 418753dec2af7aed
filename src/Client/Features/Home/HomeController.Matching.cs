/*
 * Leads from the Play button to a search and keeps the display of the chosen server up to date.
 * MatchingGame shows the panel, waits a second and then searches, provided that the panel is still
 * open; DisableMatching closes it and so also calls off a search that hasn't begun.
 * ChooseServerSuccess refreshes icon, player count, chat and rank after a change of server.
 * CheckReconnectMatchAndShowPopup decides whether the news may greet the player.
 */
using System.Globalization;

namespace Duskhollow;

// The way from home into a match: Play, the search, the server on which it happens, and a match that still runs.
public sealed partial class HomeController
{
    private const float PanelSeconds = 0.3f;
    private const float SecondsBeforeSearch = 1;

    [FromTemplate] private Button _btnGameMode = null!;
    [FromTemplate] private SceneObject _goMatching = null!;
    [FromTemplate] private SceneObject _goMatchingRank = null!;
    [FromTemplate] private Button btn_server_matching = null!;
    [FromTemplate] private Image img_server_matching = null!;
    [FromTemplate] private Text nameLanguageSeverMatchingTxt = null!;
    [FromTemplate] private Text quantityPlayerOnlineByContryTxt = null!;

    private void BtnGameMode_OnClicked() => _popupManager.ShowPopup<ChooseGameModePopup>(canvasMenuTf).OpenSavedTab();

    private void BtnRankMode_OnClicked() => _popupManager.ShowPopup<ChooseGameModePopup>(canvasMenuTf).OpenRank();

    private void MatchingGame(BattleType battleType, Button? btn, bool seniorMode)
    {
        if (btn is not null)
            btn.Interactable = true;
        // Not awaited: the search doesn't depend on the daily data and starts without it.
        _playfabManager.PlayerService.GetDailyData();
        ShowMatchingPopup();
        // Friends are passed on only when the player is in a gang with them; otherwise the list is
        // null.
        Start(async routine =>
        {
            await routine.Seconds(SecondsBeforeSearch);
            // who has left the panel by then doesn't look for a match any more
            if (_goMatching.Active)
                await _vlmMatchmaking.FindMatchByBattleType(battleType, _pWFManager.IsPlaySameGang() ? _pWFManager.GetLsFriend() : null, seniorMode);
        });
    }

    private void ShowMatchingPopup()
    {
        Utilities.FadeInPanel(_goMatching, PanelSeconds);
        ScreenTracking.FindMatch();
    }

    private void DisableMatching()
    {
        _goMatching.SetActive(false);
        _goMatchingRank.SetActive(false);
    }

    private void ServerMatchingClicked()
    {
        _soundManager.PlaySound(AUDIOLIST.btn_tap);
        _popupManager.ShowPopup<ChooseServerMatching>(Constant.PATH_CHOOSE_SERVER_MATCHING_POPUP, canvasOverlayTf).InitData(ChooseServerSuccess, null);
    }

    /// <summary>
    /// The methods below read the saved server and not the arguments, so the choice must have been
    /// stored before this is called.
    /// </summary>
    public async void ChooseServerSuccess(string nameLanguage, string codeCountry, int quantityOnline)
    {
        UtilityUI.ShowLoadingWaiting(true);
        try
        {
            LoadIconServerMatching();
            OnPlayerOnlineUpdated();
            await _globalChatManager.ReConnectChatWhenUpdateClientSetting();
            _globalChatMenu.Setup();
            await GetPlayerRankAsync();
        }
        finally
        {
            // In a finally block, so the waiting screen also goes away when the chat or the rank
            // fails.
            UtilityUI.ShowLoadingWaiting(false);
        }
    }

    private void LoadIconServerMatching()
    {
        img_server_matching.Sprite = _assetsManager.GetIcon(DataAdmin.ServerCode);
        nameLanguageSeverMatchingTxt.Value = DataManager.GetString(SaveTag.SERVER_NAME_MATCHING, SaveTag.NAME_LANGUAGE_DEFAULT);
    }

    private void OnPlayerOnlineUpdated()
    {
        // A server without a known count leaves the old number, and its visibility, unchanged.
        if (!_playerCountSystem.CountData.nbOnlineByLanguage.TryGetValue(DataManager.GetString(SaveTag.SERVER_CODE_MATCHING), out var count))
            return;
        // Groups the digits as the player's culture does: 12345 becomes "12,345" in English.
        quantityPlayerOnlineByContryTxt.Value = count.ToString("N0", CultureInfo.CurrentCulture);
        quantityPlayerOnlineByContryTxt.Outer!.Object.SetActive(true);
    }

    // a player who is asked back into a running match isn't bothered with news
    private void CheckReconnectMatchAndShowPopup()
    {
        if (!DataManager.GetBool(Constant.IS_RECONNECT))
            StartNewsPopups();
        // The flag holds for one visit: it is cleared after the check, so the next one brings the
        // news again.
        DataManager.SetBool(Constant.IS_RECONNECT, false);
    }
}
