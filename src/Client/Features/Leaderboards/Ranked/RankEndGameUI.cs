/*
 * Tells the player how a ranked match ended and moves the emblem from the old points to the new
 * ones. OnCreate prepares the emblem and the profile card; SetUp then wires the button, looks up
 * the match result and passes it to SetupUI. That method also raises the local counts of matches
 * and wins, so SetUp belongs to a match just once.
 */
using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>What a ranked match has done to the player's rank, before the rewards.</summary>
public sealed class RankEndGameUI : Component
{
    [FromTemplate] private Text _titleTxt = null!;
    [FromTemplate] private Text _desTxt = null!;
    [FromTemplate] private SKColor _winColor;
    [FromTemplate] private SKColor _loseColor;
    [FromTemplate] private SKColor _drawColor;
    [FromTemplate] private Button _continuedBtn = null!;
    [FromTemplate] private RankGroup _rankGroup = null!;
    [FromTemplate] private RankProfilePlayer _rankProfile = null!;

    /// <summary>Shows the match that was just played.</summary>
    /// <param name="continuedAction">Runs when the player goes on.</param>
    public void SetUp(Action? continuedAction)
    {
        _continuedBtn.ClearClicked();
        _continuedBtn.Clicked += () =>
        {
            continuedAction?.Invoke();
            Object.SetActive(false);
        };
        // Without a result the change counts as 0 points, which moves no star and plays no sound.
        var result = Screens.GetMatchResult(Admin.currentMatchId);
        if (InGameDataAdmin.Instance.playerControllerMine?.playerData is { } player)
            SetupUI(player.winningStatus, player.roleCode, result?.rank_point ?? 0);
    }

    protected override void OnCreate()
    {
        _rankGroup.Init();
        // Has to come before ReloadData, which does nothing until Init has made the avatar view.
        _rankProfile.Init();
        _rankProfile.ReloadData();
    }

    private void SetupUI(WinningStatus status, RoleCode roleCode, int rank_point)
    {
        var rank = Admin.playerRank.player_rank;
        var before = (int)rank.rank_point;
        // Points never fall below zero here: 10 points and a change of -25 give 0, not -15.
        _rankGroup.UpdateRankUI(Math.Max(0, before + rank_point), before, "", false, true);
        if (rank_point != 0)
            Sounds.PlaySound(rank_point > 0 ? "roulette_choose" : "stamp");
        var role = Utilities.GetLocalize(roleCode.ToString().ToUpperInvariant());
        var change = rank_point.ToString(CultureInfo.InvariantCulture);
        switch (status)
        {
            case WinningStatus.Winner:
                Tell("VICTORY", _winColor, "win_earn_rank", change, role);
                rank.win_match++;
                break;
            case WinningStatus.Loser:
                Tell("LOSS", _loseColor, "fail_lose_rank", change, role);
                break;
            case WinningStatus.Draw:
                Tell("DRAW", _drawColor, "draw_rank", role);
                break;
            // Shares title and colour with a defeat, but its text takes only the points and no
            // role.
            case WinningStatus.Root or WinningStatus.Suicidal:
                Tell("LOSS", _loseColor, "left_rank", change);
                break;
        }

        // Counted after the win above and before the rate: 4 wins in 9 matches become 5 in 10
        // after a victory, shown as 50%.
        if (status != WinningStatus.Unknown)
            rank.total_match++;
        _rankProfile.SetRate(RankProfilePlayer.Rate(rank.win_match, rank.total_match));
    }

    private void Tell(string title, SKColor colour, string text, string value1, string? value2 = null)
    {
        _titleTxt.Value = Utilities.GetLocalize(title);
        _titleTxt.Color = colour;
        _desTxt.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize(text), value1, value2);
    }
}
