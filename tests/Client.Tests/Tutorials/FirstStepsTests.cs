using Duskhollow.Client.Tests.Match;
using Duskhollow.Client.Tests.Session;
using Duskhollow.Engine;
using SkiaSharp;

namespace Duskhollow.Client.Tests.Tutorials;

/// <summary>The way of somebody who has never seen the game.</summary>
public sealed class FirstStepsTests
{
    private static readonly SKPoint Anywhere = new(540, 1880);

    private static ClientSetting Setting => SessionBed.Admin.clientSettingSystemData.setting;

    [Fact]
    public void A_newcomer_is_led_from_home_into_the_first_match_and_through_its_first_night_and_day()
    {
        using var newcomer = new MatchBed(RoleCode.Villager);
        var bed = newcomer.Bed;
        // so that the first match is one with voices, which has more to explain
        Setting.technicalSetting.matchmakingTutorialSetting.dictTutorialGameModeByCountry["EN"] = MatchMakingCode.QuickMatch;

        bed.Tap("btnKeepLanguage");
        bed.Tap("quickPlayBtn");
        bed.Tap("_btnTutorialVoiceMode");
        bed.Until(() => bed.Game.Shows("Game"), "the match begins");
        Assert.Equal(BattleType.Normal, GameManager.battleType);

        newcomer.UntilStage(TimeSystem.Stage.Night);
        bed.Run(1);
        Assert.Equal("YOU ARE: VILLAGER", bed.TextOf("_nightRoleLeftTxt"));
        bed.Tap(Anywhere);
        Assert.False(bed.Game.Shows("_tutorialPanelNight"));
        Assert.True(bed.Game.Shows("obj_explain_role_in_game_"));

        newcomer.UntilStage(TimeSystem.Stage.Day);
        Assert.False(bed.Game.Shows("obj_explain_role_in_game_"));
        bed.Tap(Anywhere);
        Assert.False(bed.Game.Shows("_tutorialPanelDay"));
        Assert.Equal(Utilities.GetLocalize("TUTORIAL_MIC_DAY"), bed.TextOf("txt_explain_mic_"));
        Assert.Empty(bed.Failures);
    }

    [Fact]
    public void Who_wants_to_look_around_is_left_alone_for_good()
    {
        using var session = new SessionBed();
        session.Begin().Bed.Tap("btnLoginGuest");
        session.See("ipUserName");
        session.Bed.Tap("btnCompleted");
        session.See("TutorialFirstGamePopup");
        session.Bed.Tap("closeBtn");
        session.Bed.Until(() => !session.Game.Shows("TutorialFirstGamePopup"), "the guide goes");
        session.Bed.Until(() => session.Sent("UpdateUserPublisherData").Any(static sent => sent.Contains("tutorial_choose", StringComparison.Ordinal)), "the service knows");

        session.Begin();
        session.See("Menu");
        session.Bed.Run(3);
        Assert.False(session.Game.Shows("TutorialFirstGamePopup"));
        Assert.Empty(session.Bed.Failures);
    }
}
