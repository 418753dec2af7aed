/*
 * Hands the chosen money to the table manager and brings the quit button, Escape and the manager's
 * onForceQuit to one handler, which leaves the room before it unloads the scene object.
 */
namespace Duskhollow;

/// <summary>The screen of the betting table, from the choice of the money until the player gets up.</summary>
public sealed class QBTMenuController : Component
{
    [FromTemplate] private QBTManager _qbtManager = null!;
    [FromTemplate] private Button _btnQuit = null!;

    private bool isLeaving;

    public void SetData(string playCurrency) => _qbtManager.SetData(playCurrency);

    protected override void OnCreate()
    {
        _btnQuit.Clicked += BtnQuit_OnClicked;
        _qbtManager.onForceQuit += BtnQuit_OnClicked;
        Game.Current.Keyboard.Listen(Key.Escape, this, () =>
        {
            BtnQuit_OnClicked();
            return true;
        });
    }

    protected override void OnDestroyed() => _qbtManager.onForceQuit -= BtnQuit_OnClicked;

    private void BtnQuit_OnClicked()
    {
        // Several of these ways out can fire in turn, so the flag lets only the first one leave
        // and unload.
        if (isLeaving)
            return;
        isLeaving = true;
        _qbtManager.LeaveRoom();
        Playfab.PlayerService.TellPlayerDataChange();
        Assets.UnloadSceneObject(Object);
    }
}
