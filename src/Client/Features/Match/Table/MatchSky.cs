namespace Duskhollow;

/// <summary>Lets the village, its light and its music follow the time of the match.</summary>
public sealed class MatchSky : Component
{
    private const float FadeSeconds = 0.3f;
    private const float SecondsForNight = 3;

    [FromTemplate] private SceneObject placeNight = null!;
    [FromTemplate] private SceneObject placeDay = null!;

    private bool? isDay;
    private string? piece;

    protected override void OnCreate() => InGameEventManager.Instance.OnStageBegun += Follow;

    protected override void OnDestroyed() => Sounds.StartAnew();

    private void Follow(TimeSystem.Stage stage)
    {
        if (stage is TimeSystem.Stage.Waiting or TimeSystem.Stage.RolePick or TimeSystem.Stage.End)
            return;
        var day = stage is not (TimeSystem.Stage.Night or TimeSystem.Stage.EndNight);
        var wanted = !day ? "night" : stage is TimeSystem.Stage.Voting or TimeSystem.Stage.EndVoting or TimeSystem.Stage.DelayResultVoting ? "vote" : "day";
        if (piece != wanted)
            Sounds.PlayBgMusic(piece = wanted);

        // the first morning would else begin in the dark; what the night itself shows comes before
        if (stage == TimeSystem.Stage.Night)
            Later(() => Utilities.DrawAhead(placeDay), SecondsForNight);
        if (day == isDay)
            return;
        isDay = day;
        Box.SetState("day", day);

        // the day lies over the night, which needn't be drawn below it
        placeNight.SetActive(true);
        if (day)
            Utilities.FadeInPanel(placeDay, FadeSeconds, () => placeNight.SetActive(isDay == false));
        else if (placeDay.ActiveSelf)
            Utilities.FadeOutPanel(placeDay, FadeSeconds);
    }
}
