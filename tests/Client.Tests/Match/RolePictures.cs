namespace Duskhollow.Client.Tests.Match;

/// <summary>Takes pictures of a match as each role sees it, stage by stage, for whoever changes the panel of abilities.</summary>
public sealed class RolePictures
{
    private static readonly TimeSystem.Stage[] stages = [TimeSystem.Stage.Night, TimeSystem.Stage.Day, TimeSystem.Stage.Voting];

    /// <summary>DUSKHOLLOW_ROLES names some of them, DUSKHOLLOW_VOICE takes a match with voice, DUSKHOLLOW_PICTURES says where they go.</summary>
    [Fact(Explicit = true)]
    public void Every_role_is_seen_by_night_by_day_and_in_the_vote()
    {
        var wanted = Environment.GetEnvironmentVariable("DUSKHOLLOW_ROLES")?.Split(',');
        var folder = Environment.GetEnvironmentVariable("DUSKHOLLOW_PICTURES") ?? Path.Combine(AppContext.BaseDirectory, "pictures", "roles");
        var battle = Environment.GetEnvironmentVariable("DUSKHOLLOW_VOICE") is null ? BattleType.Text : BattleType.Normal;
        foreach (var role in Enum.GetValues<RoleCode>().Where(role => role > RoleCode.Unknown && wanted?.Contains(role.ToString()) != false))
        {
            using var match = new MatchBed(role);
            match.Enter(battle);
            for (var night = 0; night < 2; night++)
                foreach (var stage in stages)
                {
                    match.Bed.Until(() => match.Match.gameStage == TimeSystem.Stage.End || (match.Match.gameStage == stage && match.Match.numberNight == night), $"{role}: {stage} {night + 1}");
                    if (match.Match.gameStage == TimeSystem.Stage.End)
                        break;
                    match.Bed.Run(2.5);
                    match.Bed.Save(Path.Combine(folder, $"{role}-{night + 1}-{stage}.png"));
                }
        }
    }
}
