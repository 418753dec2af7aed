namespace Duskhollow;

/// <summary>What greets the player at home shows one after the other.</summary>
public sealed class HomeQueue : HomePart
{
    private const string StackTag = "StackPopup";

    [FromTemplate] private SceneObject _goBlock = null!;
    [FromTemplate] private SceneObject ignoreTabBottom = null!;

    [Manager] private VlmMatchmaking _vlmMatchmaking = null!;
    [Manager] private PWFManager _pwfManager = null!;
    [Manager] private LateRewards _lateRewards = null!;

    private readonly List<BasePopup> _stackPopup = [];
    private bool isWaitingForHome;

    // Greetings wait while the player is asked back into a match, reads how one ended, chooses or looks for one, or is in a room:
    // they would cover what he does there.
    private bool IsTaken =>
        _lateRewards.IsTelling
        || _vlmMatchmaking.AsksBack
        || _vlmMatchmaking.IsGoingToAsk
        || _vlmMatchmaking.PlaysOn
        || Screens.IsCurrentScreen(ScreenGame.ChooseGameMode)
        || Part<HomeMatch>().IsSearching
        || _pwfManager.IsPWF;

    // it counts as the screen from the moment at which it begins to slide in
    private bool IsAtHome => Screens.IsCurrentScreen(ScreenGame.Home) && !ignoreTabBottom.ActiveSelf;

    /// <summary>Whether nothing greets the player, or waits to.</summary>
    public bool IsEmpty => !_stackPopup.Exists(static waiting => waiting.Exists());

    /// <summary>Whether something greets the player just now.</summary>
    public bool IsShowing => _stackPopup.Exists(static waiting => waiting.Exists() && waiting.Object.ActiveSelf);

    /// <summary>Shows a popup when those before it are closed. The first one shows at once.</summary>
    public void PushPopupToStack(BasePopup popup)
    {
        // some may have gone without saying so
        _stackPopup.RemoveAll(static waiting => !waiting.Exists());
        var isTaken = IsTaken;
        if (_stackPopup.Count == 0 && !isTaken)
            Appear(popup);
        else
            popup.Object.SetActive(false);
        _stackPopup.Add(popup);
        if (isTaken && !isWaitingForHome)
            Start(WaitForHome);
        Log.Info(StackTag, $"Add popup {popup.Object.Name}");
        popup.CallbackClosePopup += () =>
        {
            var head = _stackPopup.FirstOrDefault() == popup;
            _stackPopup.Remove(popup);
            if (head)
                ShowAllPopup();
        };
    }

    /// <summary>Lets the next popup appear, if the player is at home to see it.</summary>
    public void ShowAllPopup()
    {
        _stackPopup.RemoveAll(static waiting => !waiting.Exists());
        var next = IsAtHome && !_lateRewards.IsTelling ? _stackPopup.FirstOrDefault() : null;
        _goBlock.SetActive(next is not null);
        if (next is { Object.ActiveSelf: false })
            Appear(next);
        else if (_stackPopup.Count == 0)
            Log.Info(StackTag, "STACK EMPTY");
        else if (next is null && !isWaitingForHome && Running) // the last ones close while home goes
            Start(WaitForHome);
    }

    /// <summary>Loads a popup and puts it into the queue.</summary>
    /// <param name="fill">Gives it its content.</param>
    public void Queue(string key, Box parent, Action<BasePopup>? fill = null)
    {
        var made = Assets.LoadSceneObject(key, parent);
        if (made.Get<BasePopup>() is not { } popup)
        {
            made.Destroy();
            return;
        }

        fill?.Invoke(popup);
        PushPopupToStack(popup);
    }

    protected override void OnCreate() => _goBlock.SetActive(false);

    protected override void OnDestroyed() => ClearAllPopup();

    private static void Appear(BasePopup popup)
    {
        Log.Info(StackTag, $"Show popup {popup.Object.Name}");
        popup.Object.SetActive(true);
        popup.ComeUnasked();
        popup.Show();
    }

    // something else lies over home just now
    private async Task WaitForHome(Routine routine)
    {
        isWaitingForHome = true;
        try
        {
            await routine.Until(() => IsAtHome && !IsTaken);
        }
        finally
        {
            isWaitingForHome = false;
        }

        ShowAllPopup();
    }

    // the popups of home go with it, whether they show or wait; dialogs of others stay
    private void ClearAllPopup()
    {
        foreach (var popup in _stackPopup)
            if (popup.Exists())
                popup.Object.DestroyNow();
        _stackPopup.Clear();
        if (UtilityUI.LowPopupContainerTf.Exists())
            UtilityUI.LowPopupContainerTf.Object.DestroyChildren();
    }
}
