/*
 * Tells the outcome of a match that ended without the player, then reveals experience, gold and
 * trophies one after another. SetData fills the texts from a MatchResult and starts ShowReward,
 * which runs as a routine on the stored result and unlocks the claim button at its end.
 * LateRewards opens the popup, calls SetData right after, and uses the closing of the popup to go
 * on to a newcomer's gift.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What a match has brought that ended without the player.</summary>
public sealed class LateRewardPopup : BasePopup
{
    private const float FadeSeconds = 0.2f;
    private const float RowSeconds = 0.8f;
    private const float LastLook = 1.4f;

    [FromTemplate] private Button claimBtn = null!;
    [FromTemplate] private Text txtNews = null!;
    [FromTemplate] private Text txtVerdict = null!;
    [FromTemplate] private Text youRoleTxt = null!;
    [FromTemplate] private Text theWinnerTxt = null!;
    [FromTemplate] private Text txt_exp = null!;
    [FromTemplate] private Text txt_gold = null!;
    [FromTemplate] private Text txt_trophy = null!;
    [FromTemplate] private Text txtTrophyWord = null!;
    [FromTemplate] private Pattern<EventMoneyCount> eventMoney = null!;
    [FromTemplate] private Box _eventObj = null!;
    [FromTemplate] private Box cg_exp = null!;
    [FromTemplate] private Box cg_gold = null!;
    [FromTemplate] private Box cg_trophy = null!;
    [FromTemplate] private Box cg_other = null!;
    [FromTemplate] private SceneObject animation_exp = null!;
    [FromTemplate] private SceneObject animation_gold = null!;
    [FromTemplate] private SceneObject animation_trophy = null!;

    private MatchResult result = new();

    public void SetData(MatchResult resultReward)
    {
        result = resultReward;
        // every match that is played to the end brings some
        if (result.exp == 0)
            txtNews.Value = Utilities.GetLocalize("NO_REWARD_LEFT");
        // The win is tested first, so a draw needs both no win and no winning gang; what remains
        // is a loss.
        txtVerdict.Value = Utilities.GetLocalize(result.isWin ? "VICTORY" : result.winGang == GangCode.None ? "DRAW" : "LOSS");
        // Without rank points the line names just the role; otherwise it gives the points and the
        // role, worded by win or loss.
        youRoleTxt.Value = result.rank_point == 0 ? Named("you_role", result.playerRole.ToString())
            : Utilities.GetLocalizeParameter(Utilities.GetLocalize(result.isWin ? "win_earn_rank" : "fail_lose_rank"), $"{result.rank_point}", Utilities.GetLocalize(result.playerRole.Key()));
        txtTrophyWord.Value = MatchRewards.TrophyWord(result.trophy);
        theWinnerTxt.Value = result.winGang == GangCode.None ? Utilities.GetLocalize("NO_TEAM_WIN") : Named("the_winner", result.winGang.WinnerKey());
        Start(ShowReward);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        claimBtn.Clicked += () =>
        {
            // Locked before Hide, so that a second tap during the closing does nothing.
            claimBtn.Interactable = false;
            Hide();
        };
    }

    /// <summary>
    /// The name serves as a localisation key in capitals, and its translation is put into the
    /// sentence found under the first key.
    /// </summary>
    private static string Named(string key, string name) => Utilities.GetLocalizeParameter(Utilities.GetLocalize(key), Utilities.GetLocalize(name.ToUpperInvariant()));

    private async Task ShowReward(Routine routine)
    {
        foreach (var group in (Box[])[cg_exp, cg_gold, cg_trophy, cg_other])
            group.Alpha = 0;
        _eventObj.Object.SetActive(result.eventReward.Count > 0);
        foreach (var (money, amount) in result.eventReward)
            eventMoney.Copy(_eventObj).SetData(money, amount);

        // the button keeps its place, or the popup would grow under the player's hand
        (claimBtn.Alpha, claimBtn.Interactable) = (0, false);
        // The waits add up to 0.1 + 3 × 0.8 + 1.4 = 3.9 seconds before the button can be pressed.
        await routine.Seconds(0.1f);
        await Row(cg_exp, txt_exp, result.exp, animation_exp);
        await Row(cg_gold, txt_gold, result.gold, animation_gold);
        await Row(cg_trophy, txt_trophy, result.trophy, animation_trophy);
        cg_other.FadeTo(1, FadeSeconds);
        await routine.Seconds(LastLook);
        claimBtn.Interactable = true;
        claimBtn.FadeTo(1, FadeSeconds);

        async Task Row(Box group, Text text, int amount, SceneObject flash)
        {
            group.FadeTo(1, FadeSeconds);
            // The count runs as a routine of its own, so the row lasts RowSeconds however fast the
            // frames come. An amount of zero or less skips the run and stands there at once.
            Start(counting => MatchRewards.RunScore(counting, 0, amount, text));
            flash.SetActive(true);
            await routine.Seconds(RowSeconds);
        }
    }
}
