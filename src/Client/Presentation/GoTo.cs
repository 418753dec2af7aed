namespace Duskhollow;

/// <summary>The one way to a view of home, from wherever the player is there.</summary>
public static class GoTo
{
    public static void View(PopupHomeType view) => GameInstaller.Instance.PostEvent(new GoToSignal(view));
}
