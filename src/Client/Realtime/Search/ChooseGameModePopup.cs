namespace Duskhollow;

/// <summary>Where the player chooses what to play.</summary>
public sealed class ChooseGameModePopup : BasePopup
{
    /// <summary>Looks for another match of the last kind.</summary>
    public void PlayAgain() =>
        _gameInstaller.GetManager<PopupManager>().ShowMatchingPopup(GameManager.battleType, null, GameManager.IsSeniorMode);
}
