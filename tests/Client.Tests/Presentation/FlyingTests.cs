/*
 * Lets won currencies fly across the screen into a counter and checks how many pictures fly, what
 * is written beside them and that nothing stays behind. A button of the login screen serves as the
 * counter.
 */
namespace Duskhollow.Client.Tests.Presentation;

public sealed class FlyingTests : IDisposable
{
    private readonly TestBed bed = new();

    public FlyingTests()
    {
        FirstScene.Load();
        bed.Until(() => bed.Game.Shows("LoginScene"), "the game has started");
    }

    public void Dispose() => bed.Dispose();

    /// <summary>What is won, how much of it flies, and what is written beside it.</summary>
    [Theory]
    [InlineData("GL", 3, 3, null)]
    [InlineData("fragrare", 500, 10, null)]
    [InlineData("newcomer_icon", 1, 1, "+ 1")]
    public void Won_things_land_in_their_counter_and_leave_nothing(string currency, int amount, int flying, string? written)
    {
        var fx = GameInstaller.Instance.GetManager<FxCurrency>();
        var counter = bed.Game.Shown("btnLanguage")!.Box!;
        // Each kind gets the same target, so the test needn't know which kind a currency id
        // belongs to.
        foreach (var kind in Enum.GetValues<CurrencyInFx>())
            fx.SetTargetPosition(kind, counter);
        fx.ShowFxCurrency(currency, null, amount);
        // The pictures are counted while they are still on their way, since the group is gone once
        // they have landed. An amount of 3 gives three of them, but 500 gives only ten.
        bed.Run(0.3);
        var group = bed.Game.Root.Find<FlyObj>()!;
        Assert.Equal(flying, group.Object.FindAll<Image>().Count);
        Assert.Equal(written, group.Object.Find<Text>()?.Value);

        // it pops when something lands
        bed.Until(() => counter.Scale.X > 1.1f, "the first one lands");
        bed.Run(4);
        Assert.False(group.Exists());
        Assert.Equal(1, counter.Scale.X);
        // An unknown currency starts nothing. This can be seen only because the group before it
        // has already gone.
        fx.ShowFxCurrency("pebbles", null, 1);
        Assert.Null(bed.Game.Root.Find<FlyObj>());
    }
}
