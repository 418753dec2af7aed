/*
 * Plays staged matches and saves what is on the screen as PNG files; apart from the waits and taps
 * having to succeed, nothing is asserted. Both tests are explicit, so an ordinary run leaves them
 * out. Each match gets its own MatchBed, is entered as a text or a voice battle, is moved on
 * through match.Bed, and leaves its pictures under Folder. Environment variables choose the
 * setting and have to be in place before the run.
 */
namespace Duskhollow.Client.Tests.Match;

/// <summary>Takes pictures of a match as each role sees it, stage by stage, for whoever changes the panel of abilities.</summary>
public sealed class RolePictures
{
    /// <summary>
    /// Listed in the order a match reaches them, because the loop below waits for one after the
    /// other within the same night number.
    /// </summary>
    private static readonly TimeSystem.Stage[] stages = [TimeSystem.Stage.Night, TimeSystem.Stage.Day, TimeSystem.Stage.Voting];

    private static string Folder => Environment.GetEnvironmentVariable("DUSKHOLLOW_PICTURES") ?? Path.Combine(AppContext.BaseDirectory, "pictures", "roles");

    private static BattleType Battle => Environment.GetEnvironmentVariable("DUSKHOLLOW_VOICE") is null ? BattleType.Text : BattleType.Normal;

    /// <summary>From the end card to the reward.</summary>
    [Fact(Explicit = true)]
    public void The_end_is_seen_screen_by_screen()
    {
        using var match = new MatchBed(RoleCode.Seer);
        match.Enter(Battle);
        match.UntilEnd();
        match.Bed.Run(3);
        Take("card");
        match.Bed.Run(12);
        Take("review");
        match.Bed.Tap(Battle == BattleType.Text ? "_btnViewGameOverBtnNoVoiceMode" : "_btnViewGameOverBtn");
        Take("result");
        match.Bed.Tap("btnAllPlayers");
        Take("players");
        match.Bed.Press(Key.Escape);
        match.Bed.Run(1);
        match.Bed.Tap("_btnShowGameHistoryLog");
        Take("history");
        match.Bed.Press(Key.Escape);
        match.Bed.Run(1);
        match.Bed.Tap("_btnContinue");
        match.Bed.Until(() => match.Game.Shows("rewardPanel"), "the reward shows");
        Take("reward");
        Take("reward-events");
        match.Bed.Run(8);
        Take("reward-all");

        void Take(string name)
        {
            // Running on first lets the screen settle, and it is all that sets "reward" and
            // "reward-events" apart.
            match.Bed.Run(2);
            match.Bed.Save(Path.Combine(Folder, $"end-{name}.png"));
        }
    }

    /// <summary>DUSKHOLLOW_ROLES names some of them, DUSKHOLLOW_VOICE takes a match with voice, DUSKHOLLOW_HEIGHT another window, DUSKHOLLOW_LANGUAGE another language, DUSKHOLLOW_PICTURES says where they go.</summary>
    [Fact(Explicit = true)]
    public void Every_role_is_seen_by_night_by_day_and_in_the_vote()
    {
        // Nothing is trimmed, so "Seer, Witch" finds only Seer. When the variable is unset, wanted
        // is null, and the comparison with false lets all roles above Unknown through.
        var wanted = Environment.GetEnvironmentVariable("DUSKHOLLOW_ROLES")?.Split(',');
        foreach (var role in Enum.GetValues<RoleCode>().Where(role => role > RoleCode.Unknown && wanted?.Contains(role.ToString()) != false))
        {
            using var match = new MatchBed(role);
            if (int.TryParse(Environment.GetEnvironmentVariable("DUSKHOLLOW_HEIGHT"), out var height))
                match.Game.Resize(1080, height);
            Content.Current.Texts.Use(Environment.GetEnvironmentVariable("DUSKHOLLOW_LANGUAGE") ?? "en");
            match.Enter(Battle);
            for (var night = 0; night < 2; night++)
                foreach (var stage in stages)
                {
                    // A match that has ended satisfies the wait as well. The break leaves only the
                    // inner loop, and the second night then stops at its first stage for the same
                    // reason.
                    match.Bed.Until(() => match.Match.gameStage == TimeSystem.Stage.End || (match.Match.gameStage == stage && match.Match.numberNight == night), $"{role}: {stage} {night + 1}");
                    if (match.Match.gameStage == TimeSystem.Stage.End)
                        break;
                    match.Bed.Run(2.5);
                    match.Bed.Save(Path.Combine(Folder, $"{role}-{night + 1}-{stage}.png"));
                }
        }
    }
}
