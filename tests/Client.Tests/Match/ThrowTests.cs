namespace Duskhollow.Client.Tests.Match;

/// <summary>What the players of a match throw at each other.</summary>
public sealed class ThrowTests
{
    [Fact]
    public void A_pack_of_snowballs_is_bought_and_one_hits_somebody()
    {
        using var match = new MatchBed();
        match.Enter();
        match.UntilStage(TimeSystem.Stage.Day);
        var gold = CurrencyManager.Instance.Quantity("GL");
        match.Bed.Tap("btnThrow");
        match.Bed.Run(0.5);
        var snowball = ThrowItemsModel.Instance.listThrowItems.Find(static item => item.item_id == "snowball")!;
        var cell = match.Game.Root.FindAll<CellThrowItem>()[ThrowItemsModel.Instance.listThrowItems.IndexOf(snowball)];
        var middle = cell.Box.ToScreen(new(cell.Box.Width / 2, cell.Box.Height / 2));
        match.Bed.Tap(middle);
        match.Bed.Until(() => snowball.quantity == 10, "the snowballs are bought");
        Assert.Equal(gold - 80, CurrencyManager.Instance.Quantity("GL"));

        match.Bed.Tap(middle);
        match.Bed.Until(() => !match.Game.Shows("_goEmojiPanel"), "the sheet has made room");
        match.Bed.Tap("_btnThrowItem");
        match.Bed.Until(() => match.Game.Root.FindAll<ThrowItemPrefab>().Exists(static thing => thing.Object.Named("obj_finish") is { Active: true }), "it hits");
        Assert.Null(match.Match.itemThrow);
        match.Bed.Until(() => match.Game.Root.FindAll<ThrowItemPrefab>().Count == 0, "nothing is left of it");
        Assert.Empty(match.Bed.Failures);
    }
}
