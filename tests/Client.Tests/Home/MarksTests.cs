using Duskhollow.Client.Tests.Session;

namespace Duskhollow.Client.Tests.Home;

public sealed class MarksTests : IDisposable
{
    private readonly SessionBed session = new();

    private TestBed Bed => session.Bed;

    public void Dispose() => session.Dispose();

    [Fact]
    public void A_message_keeps_its_mark_over_a_restart_until_it_is_read()
    {
        session.Settle();
        Assert.False(IsMarked("markFriends"));
        GameInstaller.Instance.GetManager<FriendChatManager>().PostEvent(
            new ChatMessageSignal(new() { sender = new() { uid = "friend" }, data = new() { msg = "Are you there?" } }, RoomType.Friend));
        Bed.Until(() => IsMarked("markFriends"), "the message is marked");

        Home();
        Bed.Until(() => IsMarked("markFriends"), "the message is marked again");
        GameInstaller.Instance.GetManager<FriendChatManager>().RemoveFriendMsg("friend");
        Assert.False(IsMarked("markFriends"));
    }

    [Fact]
    public void The_shop_isn_t_marked_again_on_the_day_on_which_the_player_has_seen_it()
    {
        session.Settle();
        session.See("notificationShopObj");
        Bed.Game.Shown("shopTabBtn")!.Get<Button>()!.Click();
        Home();
        Bed.Run(1);
        Assert.False(Bed.Game.Shows("notificationShopObj"));

        // also for somebody who sits at home at midnight
        DataManager.SetString(SaveTag.LookedDay + Feature.FreeGemAds, "2020-01-01");
        GlobalData.Set(GlobalData.Get<DailyData>());
        Assert.True(Bed.Game.Shows("notificationShopObj"));
        Home();
        session.See("notificationShopObj");
    }

    [Fact]
    public void A_mark_can_tell_that_events_run()
    {
        session.Settle();
        var mark = Bed.Game.Shown("markFriends")!.Get<RedNotiView>()!;
        mark.SetLsKeyNeedToCheckForNoti([RedDotNotificationKey.RESALE_EVENT]);
        Bed.Until(() => IsMarked("markFriends"), "the events are marked");
    }

    private void Home()
    {
        session.Begin().See("Menu");
        SessionBed.SkipFirstSteps();
    }

    private bool IsMarked(string mark) => Bed.Game.Shown(mark)?.Children[0].Active == true;
}
