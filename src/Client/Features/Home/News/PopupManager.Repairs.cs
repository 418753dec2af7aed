namespace Duskhollow;

public partial class PopupManager
{
    /// <summary>Shows what the makers say about the repairs to the players of this server. False when they say nothing.</summary>
    public virtual async Task<bool> ShowMaintainPopup(string linkFBGroup)
    {
        var response = await Playfab.ApiService.GetMaintainNews();
        if (response.HasError || response.result?.data is not { Count: > 0 } notices)
            return false;
        if ((notices.Find(static notice => notice.localize == DataAdmin.ServerCode) ?? notices.Find(static notice => notice.localize == SaveTag.LANGUAGE_DEFAULT)) is not { } news)
            return false;
        Open<MaintainNewsPopup>(Constant.PATH_MAINTAIN_UPDATE_POPUP).SetData(GameInstaller.Instance.GetManager<NewsManager>(), news, linkFBGroup);
        Play(AUDIOLIST.not_ready);
        return true;
    }
}
