namespace Duskhollow;

/// <summary>The charm that a player wears, on the profile.</summary>
public sealed class PlayerCharmInfoViewController : Component
{
    [FromTemplate] private Image _rtSpawnPoint = null!;
    [FromTemplate] private Button _btnShowAllCharm = null!;

    private PlayfabPlayerData _playerData = new();
    private Action? _onCharmClicked;

    /// <param name="onCharmClicked">The player wants to see all charms.</param>
    public void SetData(PlayfabPlayerData playerData, Action? onCharmClicked)
    {
        (_playerData, _onCharmClicked) = (playerData, onCharmClicked);
        ReloadCharmData();
        // in some editions the charm shows only for a moment
        if (Object.ActiveSelf && Object.Get<DisableAfterSeconds>() is { } timer)
            timer.SetTimeDisable(Admin.clientSettingSystemData.setting.infoPopupShowDuration);
    }

    /// <summary>Shows what the player wears now; nothing hides the whole part.</summary>
    public void ReloadCharmData()
    {
        Object.SetActive(!string.IsNullOrEmpty(_playerData.charm));
        _rtSpawnPoint.ShowLook(_playerData.charm);
    }

    protected override void OnCreate() => _btnShowAllCharm.Clicked += () => _onCharmClicked?.Invoke();
}

/// <summary>Shows a player's charm wherever a screen has a place for it.</summary>
public sealed class PlayerCharmViewController : Component
{
    [FromTemplate] private Image _rtCharmSpawn = null!;

    public void SetData(PlayfabPlayerData playerData)
    {
        if (!string.IsNullOrEmpty(playerData.charm))
            _rtCharmSpawn.ShowLook(playerData.charm);
    }
}
