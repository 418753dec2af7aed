namespace Duskhollow;

/// <summary>The clan of a player, on the profile.</summary>
public sealed class PlayerClanInfoView : Component
{
    [FromTemplate] private ClanCardViewController _clanCardViewController = null!;
    [FromTemplate] private SceneObject _goNotJoinedClan = null!;

    /// <param name="isEnableClanInfoButton">Whether the card leads to the clan.</param>
    public void SetData(PlayfabPlayerData playerData, bool isEnableClanInfoButton)
    {
        var isMember = playerData.clanData is { level: > 0 };
        _clanCardViewController.Object.SetActive(isMember);
        _goNotJoinedClan.SetActive(!isMember);
        if (isMember)
            _clanCardViewController.SetData(playerData.clanData, isShowBg: false, isEnableClanInfoButton);
    }
}
