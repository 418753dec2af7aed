namespace Duskhollow;

public partial class PopupManager
{
    /// <inheritdoc cref="ClanManager.ShowPopupClanInfo"/>
    public void ShowPopupClanInfo(string clanId, bool isJoinedClan, Action<Clan>? callbackWhenClosePopup) =>
        Game.Current.Find<ClanManager>()?.ShowPopupClanInfo(clanId, callbackWhenClosePopup);
}
