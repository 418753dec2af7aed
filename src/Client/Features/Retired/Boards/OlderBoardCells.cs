using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>What the rows of the older boards have in common.</summary>
public abstract class OlderBoardCell : Component
{
    private const int MostLetters = 15;

    [FromTemplate] private Text txt_rank = null!;
    [FromTemplate] private Text txt_name = null!;

    /// <summary>Shows a place, and lets a button lead to whoever has it.</summary>
    protected void Show(string rank, string name, Button info, Action open)
    {
        txt_rank.Value = rank;
        txt_name.Value = PlayerText.AsWritten(Utilities.SubString(name, MostLetters));
        info.ClearClicked();
        info.Clicked += open;
    }

    protected static string Number(long value) => value.ToString("N0", CultureInfo.CurrentCulture);

    protected static void OpenProfile(ItemLeaderboardPlayer player) => ViewInfoPlayerPopup.Open(player.use_id);
}

/// <summary>A place on the older boards of trophies: gold, silver and copper for the best three.</summary>
public abstract class OlderTrophyCell : OlderBoardCell
{
    [FromTemplate] private Text txt_trophy = null!;
    [FromTemplate] private Image img_medal = null!;
    [FromTemplate] private SKColor cl_gold;
    [FromTemplate] private SKColor cl_silver;
    [FromTemplate] private SKColor cl_copper;
    [FromTemplate] private SKColor cl_nothing;

    protected void Show(int rank, string name, long trophy, Button info, Action open)
    {
        Show($"{Number(rank)}.", BadWordFilterManager.FilterBadWords(name), info, open);
        txt_trophy.Value = Number(trophy);
        img_medal.Tint = rank switch { 1 => cl_gold, 2 => cl_silver, 3 => cl_copper, _ => cl_nothing };
    }
}

/// <summary>A player on the older board of trophies.</summary>
public sealed class LeaderboardCell : OlderTrophyCell
{
    [FromTemplate] private Button btnInfoPlayer = null!;

    public void SetData(ItemLeaderboard item) => Show(item.rank, item.display_name, item.trophy, btnInfoPlayer, () => OpenProfile(item));
}

/// <summary>A clan on the older board of trophies.</summary>
public sealed class LeaderboardClanCell : OlderTrophyCell
{
    [FromTemplate] private Button infoBtn = null!;

    public void SetData(ItemLeaderboardClan item) => Show(item.rank, item.name, item.trophy, infoBtn, () =>
        Popups.ShowPopupClanInfo(item.id, !string.IsNullOrEmpty(Admin.playerData.clanData.clanId), null));
}

/// <summary>A place on the older boards that give each place a ground of its own.</summary>
public abstract class OlderGroundCell : OlderBoardCell
{
    [FromTemplate] private List<string> bg_list = [];
    [FromTemplate] private Image bg = null!;
    [FromTemplate] private Button btnInfoPlayer = null!;

    protected void Show(string rank, ItemLeaderboardPlayer player)
    {
        Show(rank, player.display_name, btnInfoPlayer, () => OpenProfile(player));
        // the last ground is for everybody further down
        bg.Sprite = bg_list[Math.Clamp(player.rank, 1, bg_list.Count) - 1];
    }
}

/// <summary>A player on the older board of the loved.</summary>
public sealed class LeaderboardATCell : OlderGroundCell
{
    [FromTemplate] private Text txt_trophy = null!;
    [FromTemplate] private Image img_medal = null!;

    public void SetData(ItemLeaderboardAT item)
    {
        Show(Number(item.rank), item);
        txt_trophy.Value = Number(item.score);
        img_medal.Sprite = item.sprite_rank;
    }
}

/// <summary>A player on the older board of the rich.</summary>
public sealed class LeaderboardRickerCell : OlderGroundCell
{
    [FromTemplate] private Text txt_trophy = null!;
    [FromTemplate] private Image img_medal = null!;

    public void SetData(ItemLeaderboardRicker item)
    {
        Show(Number(item.rank), item);
        txt_trophy.Value = Number(item.score);
        img_medal.Sprite = item.sprite_rank;
    }
}

/// <summary>A player on the older board of ranks.</summary>
public sealed class LeaderboardRankingCell : OlderGroundCell
{
    [FromTemplate] private Text txt_score = null!;
    [FromTemplate] private Text txt_classRank = null!;
    [FromTemplate] private Text txt_classRankDefaul = null!;
    [FromTemplate] private Image img_medal = null!;
    [FromTemplate] private SceneObject medal_defaul_obj = null!;
    [FromTemplate] private SceneObject medal_rank_obj = null!;

    public void SetData(ItemLeaderboardRanking item)
    {
        Show($"{Number(item.rank)}.", item);
        txt_score.Value = Number(item.score);
        medal_defaul_obj.SetActive(item.isNoRank);
        medal_rank_obj.SetActive(!item.isNoRank);
        txt_classRank.Value = txt_classRankDefaul.Value = Number(item.classRank);
        if (!item.isNoRank)
            img_medal.Sprite = item.sprite_medal;
    }
}
