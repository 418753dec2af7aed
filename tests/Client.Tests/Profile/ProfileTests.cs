using Duskhollow.Client.Tests.Match;
using Duskhollow.Client.Tests.Session;

namespace Duskhollow.Client.Tests.Profile;

public sealed class ProfileTests
{
    [Theory]
    [InlineData(0, AchievementType.bronze, 1, 30)]
    [InlineData(89, AchievementType.bronze, 3, 90)]
    [InlineData(90, AchievementType.silver, 1, 120)]
    [InlineData(269, AchievementType.gold, 3, 270)]
    [InlineData(270, AchievementType.diamond, 1, 300)]
    [InlineData(1000, AchievementType.diamond, 3, 330)]
    public void Wins_earn_medals_and_stars(int wins, AchievementType medal, int stars, int next)
    {
        var role = new AchievementDetail("seer", wins);
        Assert.Equal((medal, stars, next), (role.Medal, role.Stars, role.NextStar));
    }

    [Fact]
    public void Players_can_be_looked_at_at_home_and_in_a_match()
    {
        using var match = new MatchBed();
        SessionBed.SkipFirstSteps();
        match.Bed.Until(() => match.Game.AtRest, "home is at rest");
        match.Bed.Tap("_infoPlayerBtn");
        match.Bed.Until(() => match.Game.Shows("rtContent"), "the own profile shows");
        Assert.Equal("Rowan of the mill", match.Bed.TextOf("_txtPlayerName"));
        Assert.False(match.Game.Shows("_btnAddFriend"));

        // the medal of a role leads to the wins one by one, and the way back
        var wins = match.Game.Find<PlayerAchievementInfoView>(inactive: true)!;
        wins.SetData([new("seer", 100), new("witch", 3)]);
        match.Game.Find<AchievementDetailViewController>(inactive: true)!.achievements = [new("seer", 100)];
        match.Bed.Run(0.2);
        wins.Object.Find<AchievementItem>()!.Object.Get<Engine.Button>()!.Click();
        match.Bed.Until(() => match.Game.Shows("roleNameTxt"), "the wins show");
        Assert.Equal("Seer", match.Bed.TextOf("roleNameTxt"));
        match.Bed.Tap("hideDetailAchievementBtn");
        match.Bed.Run(0.5);
        match.Bed.Press(Engine.Key.Escape);
        match.Bed.Until(() => !match.Game.Shows("ViewInfoPlayerPopup"), "the profile has closed");

        match.Enter();
        match.UntilStage(TimeSystem.Stage.RolePick);
        var other = match.Match.matchingData.lsParticipants.First(static player => player.displayName != "Rowan of the mill");
        _ = ViewInfoPlayerPopup.Open(other.id);
        match.Bed.Until(() => match.Game.Shows("rtContent"), "the other's profile shows");
        Assert.Equal(other.displayName, match.Bed.TextOf("_txtPlayerName"));
        match.Bed.Tap("_btnAddFriend");
        match.Bed.Until(() => match.Game.Shows("NoticePopup"), "the request is sent");
        Assert.Empty(match.Bed.Failures);
    }
}
