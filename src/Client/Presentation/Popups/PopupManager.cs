namespace Duskhollow;

/// <summary>Opens popups, dialogs and notices for everybody.</summary>
public partial class PopupManager : Component
{
    private const string TAG = nameof(PopupManager);

    /// <summary>Popups that go when a match is found. Closed ones may still stand in it.</summary>
    public List<SceneObject> LsPopup { get; } = [];

    public void ShowZodiacPopup() => GoTo.View(PopupHomeType.Zodiac);

    public void ShowBattlePassPopup() => GoTo.View(PopupHomeType.BattlePass);

    /// <summary>Opens the popup whose template is called like its class.</summary>
    public T ShowPopup<T>(Box rtParent)
        where T : Component =>
        ShowPopup<T>(typeof(T).Name, rtParent);

    /// <summary>Opens the popup of a template.</summary>
    public T ShowPopup<T>(string key, Box rtParent)
        where T : Component
    {
        var popup = Open<T>(key, rtParent);
        ForgetClosed();
        LsPopup.Add(popup.Object);
        return popup;
    }

    /// <summary>Opens a small menu at a corner of something.</summary>
    public T ShowContextMenu<T>(string prefabId, Box rtSpawnPoint, Box rtParent, ShowAnimationType animationType)
        where T : ContextMenu
    {
        var menu = Open<T>(prefabId, rtParent, popIn: false);
        var (position, pivot) = ContextMenu.PlaceAt(rtSpawnPoint, animationType);
        menu.Show(position, pivot);
        return menu;
    }

    /// <summary>Opens a profile, for the caller to fill.</summary>
    public SceneObject? LoadViewInfoPlayer(Box? tfParent)
    {
        if ((tfParent ?? UtilityUI.LowPopupContainerTf) is { } parent)
            return Assets.LoadSceneObject(Constant.PATH_VIEW_INFO_PLAYER_POPUP, parent);
        Log.Error(TAG, "canvasCameraTf null");
        return null;
    }

    /// <summary>Removes the registered popups at once: a match begins.</summary>
    public void RemoveAllPopup()
    {
        foreach (var popup in LsPopup)
            if (popup.Exists())
                popup.DestroyNow();
        LsPopup.Clear();
    }

    /// <summary>Lets go of popups that are gone, and with them of the screens on which they were.</summary>
    public void ForgetClosed() => LsPopup.RemoveAll(static popup => !popup.Exists());

    protected override void OnCreate() => this.RegisterListener<LinkNotOpenedSignal>(OnLinkNotOpened);

    /// <summary>Opens a template and hands out its component.</summary>
    private T Open<T>(string key, Box? parent = null, bool popIn = true)
        where T : Component
    {
        var made = Assets.LoadSceneObject(key, parent ?? UtilityUI.canvasOverlayTf!, isAnimationScale: popIn);
        return made.Get<T>() ?? throw new InvalidOperationException($"{key} has no {typeof(T).Name}");
    }

    private void Play(AUDIOLIST sound) => Sounds?.PlaySound(sound);
}
