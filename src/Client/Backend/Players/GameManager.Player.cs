namespace Duskhollow;

// which matches the player may play, and the monthly cards
public sealed partial class GameManager
{
    /// <summary>Whether this player can play a kind of match on their server.</summary>
    public bool IsGameModePlayable(BattleType type) => type == BattleType.Hero
        ? Admin.clientSettingSystemData.setting.technicalSetting.heroGameModeSetting.IsHasEnoughLevelToPlay(Admin.playerData.levelData.level)
        : !Admin.IsGameModeLocked(type, DataAdmin.ServerCode) || (type == BattleType.Normal && HasPassedVoiceQuiz);

    // where there is no quiz, everybody counts as unlocked, and a lock is a lock
    private bool HasPassedVoiceQuiz =>
        Admin.loginSystemData.loginData.isUnlockedVoiceMode && GameInstaller.Instance.GetManager<RemoteConfigManager>().GetValue<bool>(RemoteConfigName.ENABLE_UNLOCK_VOICE_QUIZ);

    public bool IsGameModeInMaintainance(BattleType type) => Admin.IsGameModeInMaintainance(type, DataAdmin.ServerCode);

    /// <summary>Reads the monthly cards, unless they are here already.</summary>
    public async Task GetDataMonthlyCard(bool isNeedToReload)
    {
        if (GlobalData.Get<List<MonthlyCardData>>() is not null && !isNeedToReload)
            return;
        var response = await Playfab.ApiService.GetMonthlyCard();
        if (response.HasError)
            return;
        GlobalData.Set(response.result?.data?.LsMonthlyData);
        this.PostEvent(new MonthlyCardUpdatedSignal());
    }
}
