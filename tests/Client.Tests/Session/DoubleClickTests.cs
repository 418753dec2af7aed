/*
 * Double-clicks the buttons that accept, decline or send a friend request and the one that buys a
 * ban off, and checks that each acts once. The test writes its starting state straight into the
 * store of the local service, lets the game read it, and then measures each button with Twice.
 * Twice reads an amount from the store before and after the clicks, so the result shows what the
 * service booked and not what the screen claims.
 */
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Session;

/// <summary>The service answers between the two presses, and the same button then stands for something else.</summary>
public sealed class DoubleClickTests : IDisposable
{
    private readonly SessionBed session = new();

    private TestBed Bed => session.Bed;

    private static string Me => SessionBed.Admin.playerData.playerId;

    public void Dispose() => session.Dispose();

    [Fact]
    public void It_asks_and_pays_once()
    {
        session.Settle();
        // Prepares 500 gems, a ban of one hour and four invitations. Each invitation is written
        // into both players' books, since a tie has two ends.
        Run(store =>
        {
            store.Of<Purse>(Me).Money["GM"] = 500;
            store.Of<LocalService.Player>(Me).MatchBans[nameof(MatchMakingCode.QuickMatch)] = DateTimeOffset.UtcNow.AddHours(1);
            foreach (var villager in store.All<LocalService.Player>().Where(static player => player.IsVillager).Take(4).ToList())
            {
                store.Of<FriendBook>(Me).Ties[villager.Id] = new Tie("invitation", 0);
                store.Of<FriendBook>(villager.Id).Ties[Me] = new Tie("pending", 0);
            }

            return 0;
        });
        // The store was changed behind the game's back, so the friends have to be read again
        // before the tab can show the invitations.
        _ = GameInstaller.Instance.GetManager<FriendManager>().ReadAnew();
        Bed.Tap("friendTabBtn");
        Bed.Tap("btnFriendRequestTab");
        var accepted = Twice("btnAcceptFriendRequest", Invitations);
        var declined = Twice("btnDenyFriendRequest", Invitations);

        Bed.Tap("btnFindFriendTab");
        Bed.Type("ar");
        Bed.Tap("btnSearch");
        var asked = Twice("btnSendFriendRequest", static store => store.Of<FriendBook>(Me).Ties.Count);

        // The purse was changed in the store too, and the game's own count has to catch up before
        // the ban is bought off.
        Bed.Until(static () => SessionBed.Admin.playerData.gem == 500, "the game knows of the gems");
        var ban = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<BannedPopup>(UtilityUI.canvasOverlayTf!);
        ban.SetData(3600, MatchMakingCode.QuickMatch);
        ban.Object.Find<Bar>()!.Value = 10;
        var paid = Twice("_btnParole", static store => store.Of<Purse>(Me).Balance("GM"));
        // Accepting takes the invitations from four to three and declining from three to two. A
        // second click that got through would hit the next one in the list and give -2. The gems
        // go from 500 to 480, not 460.
        Assert.Equal((-1, -1, 1, -20), (accepted, declined, asked, paid));

        static int Invitations(Store store) => store.Of<FriendBook>(Me).Ties.Values.Count(static tie => tie.Kind == "invitation");
    }

    /// <summary>Clicks the first button of that name twice. What has become more or less by that.</summary>
    private int Twice(string name, Func<Store, int> amount)
    {
        Box? button = null;
        // Waits until the game is at rest and the button is drawn and usable, as a click during an
        // animation or a pending answer would be lost. The button found last is kept for the
        // click.
        Bed.Until(() => Bed.Game.AtRest && !UtilityUI.IsWaiting && (button = Bed.Game.Root.FindAll<Button>().Find(one => one.Object.Name == name && one is { Drawn: true, Usable: true })) is not null, $"{name} shows");
        Bed.Run(0.5);
        var before = Run(amount);
        Bed.DoubleClick(button!);
        // The amount may only be read once nothing is pending, or a late second booking would be
        // missed.
        Bed.Until(() => Bed.Game.AtRest && !UtilityUI.IsWaiting && !Bed.Game.Shows("objLoading"), "all is answered");
        return Run(amount) - before;
    }

    /// <summary>
    /// Does the work inside the store's own Run on a pool thread and blocks until the number is
    /// there.
    /// </summary>
    private int Run(Func<Store, int> work) => Task.Run(() => session.Village.GetRequiredService<Store>().Run(() => work(session.Village.GetRequiredService<Store>()))).Result;
}
