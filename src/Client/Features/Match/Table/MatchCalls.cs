namespace Duskhollow;

/// <summary>Keeps the screen awake during a match, and calls a player who looks at another window: when it begins, and whenever there is something to do.</summary>
public sealed class MatchCalls : Component
{
    protected override void OnCreate()
    {
        Game.Current.Platform.StaysAwake = true;
        Game.Current.Platform.CallPlayer();
        InGameEventManager.Instance.OnStageBegun += Call;
    }

    protected override void OnDestroyed() => Game.Current.Platform.StaysAwake = false;

    private static void Call(TimeSystem.Stage stage)
    {
        var match = InGameDataAdmin.Instance;
        if (match.playerControllerMine is not { isDead: false } mine || GameInstaller.Instance.GetManager<PWFManager>().IsFriend())
            return;
        if (stage == TimeSystem.Stage.Voting || (stage is TimeSystem.Stage.Night or TimeSystem.Stage.Day && AbilityPanel.Of(mine.playerData.roleCode)?.At(stage, match).CanAct == true))
            Game.Current.Platform.CallPlayer();
    }
}
