/*
 * Gives developers a door to each older board, filled with sample rows instead of data from a
 * service. A door builds its rows with Rows, which numbers the sample names from 1, and passes
 * them to the board in the fill function it gives to Open. Open loads a common frame, makes the
 * board's template inside it, fills it and only then lets it show. The gift door goes through
 * `Popups` instead and needs no frame.
 */
namespace Duskhollow;

/// <summary>Opens the older boards and the news of a gift, which nothing in the game opens, with made-up players.</summary>
internal static class SocialDoors
{
    /// <summary>
    /// The order is the ranking, and the count is the number of rows. The third name is longer than
    /// the limit of 15 that the cells cut names with, so it shows how a long name looks.
    /// </summary>
    private static readonly string[] names = ["Mira Quill", "Grandma Hilda", "Bartholomew the Brave of the Crooked Oak", "Finn", "Zuri", "Kofi", "Old Bram", "Nora", "Theo", "Ida"];

    /// <summary>
    /// The sample players all carry the id of the player at this machine, so their info buttons ask
    /// for a profile that has a real id behind it.
    /// </summary>
    private static string Own => Admin.playerData.playerId;

    /// <summary>
    /// Dividing whole numbers makes the trophies fall with the rank and drops the remainder: rank 1
    /// has 12000, rank 7 has 1714 and rank 10 has 1200.
    /// </summary>
    [DeveloperDoor("Boards: trophies, older")]
    private static void Trophies() => Open<LeaderboardTrophyViewController>("PeopleTrophies", static board => board.Init(
        Rows(static (name, rank) => new ItemLeaderboard { display_name = name, rank = rank, use_id = Own, trophy = 12000 / rank })));

    [DeveloperDoor("Boards: clans, older")]
    private static void Clans() => Open<LeaderboardTrophyClanViewController>("PeopleClanTrophies", static board => board.Init(
        Rows(static (name, rank) => new ItemLeaderboardClan { name = name, rank = rank, trophy = 90000 / rank })));

    /// <summary>
    /// Loved, rich and ranked use the same template, "PeopleTops"; the type of the rows alone
    /// decides which cells appear.
    /// </summary>
    [DeveloperDoor("Boards: loved, older")]
    private static void Loved() => Open<LeaderboardTopRankingViewController>("PeopleTops", static board => board.Init(
        Rows(static (name, rank) => new ItemLeaderboardAT { display_name = name, rank = rank, use_id = Own, score = 7000 / rank, sprite_rank = "small_gift_1" })));

    [DeveloperDoor("Boards: rich, older")]
    private static void Rich() => Open<LeaderboardTopRankingViewController>("PeopleTops", static board => board.Init(
        Rows(static (name, rank) => new ItemLeaderboardRicker { display_name = name, rank = rank, use_id = Own, score = 7000 / rank, sprite_rank = "rich_icon" })));

    /// <summary>
    /// Ranks 1 to 6 show the medal of a rank and 7 to 10 the default one, so both looks of the cell
    /// can be seen on one board.
    /// </summary>
    [DeveloperDoor("Boards: ranked, older")]
    private static void Ranked() => Open<LeaderboardTopRankingViewController>("PeopleTops", static board => board.Init(
        Rows(static (name, rank) => new ItemLeaderboardRanking
        {
            display_name = name,
            rank = rank,
            use_id = Own,
            score = 3000 / rank,
            classRank = rank,
            isNoRank = rank > 6,
            sprite_medal = "rank/gold",
        })));

    [DeveloperDoor("Boards: the line of a season")]
    private static void Line() => Open<RankItem>("PeopleRankItem", static line =>
    {
        line.Object.Box!.Write("left", "0");
        line.Object.Box!.Write("right", "0");
        line.SetData("Season 6", "rank/gold", 2, 1284, true, "Gold");
    });

    [DeveloperDoor("Boards: an event's")]
    private static void Event() => Open<SeasonLeaderboardPopup>("EventRanks", static board => board.SetData("firefly_night", "gift_14"));

    [DeveloperDoor("Gifts: one has come")]
    private static void Gift() => Popups.ShowPopup<ReceivedAttractiveGiftPopup>(UtilityUI.canvasOverlayTf!).SetData(new() { TitleDisplayName = names[0] }, "gift_4", 3);

    /// <summary>
    /// The index starts at 0 and ranks at 1, hence the addition; a rank of 0 would make the
    /// divisions in the doors throw.
    /// </summary>
    private static List<T> Rows<T>(Func<string, int, T> make) => [.. names.Select((name, index) => make(name, index + 1))];

    private static void Open<T>(string board, Action<T> fill)
        where T : Component
    {
        var frame = Assets.LoadSceneObject("OlderBoardPopup", UtilityUI.canvasOverlayTf!);
        var place = frame.Named("place")!;

        // some boards want to know what they are about before they begin
        place.SetActive(false);
        // The template named by `board` must exist and carry a T on its top object, since neither
        // result is checked for null.
        fill(Content.Current.Templates.Make(board, place)!.Get<T>()!);
        place.SetActive(true);
    }
}
