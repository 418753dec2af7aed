/*
 * Checks the marks on home's buttons against their causes: unread messages of friends, videos that
 * still pay and running events. The tests post a signal or change data and then look whether the
 * mark is in sight. Starting the game or loading home anew shows what a mark remembers.
 */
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

        // The signal isn't posted again, so the mark can only come back from what was saved.
        Home();
        Bed.Until(() => IsMarked("markFriends"), "the message is marked again");
        GameInstaller.Instance.GetManager<FriendChatManager>().RemoveFriendMsg("friend");
        Assert.False(IsMarked("markFriends"));
    }

    [Fact]
    public void The_shop_is_marked_once_at_a_start_and_then_as_long_as_videos_pay_today()
    {
        session.Settle();
        session.Grow(6);
        session.See("notificationShopObj");
        var first = Bed.Game.Root.Find<HomeController>();
        GameInstaller.Instance.GetManager<SceneLoaderAsync>().LoadScene(Constant.SCENE_MENU);
        Bed.Until(() => Bed.Game.Root.Find<HomeController>() is { } home && home != first && Bed.Game.AtRest, "home is made anew");
        // One video left keeps the shop marked, none clears it; the mark of the first home no
        // longer counts.
        Assert.Equal([true, false], new[] { 1, 0 }.Select(IsMarkedWith));

        bool IsMarkedWith(int videos)
        {
            var daily = GlobalData.Get<DailyData>()!;
            daily.gemRewardAdsRemain = videos;
            GlobalData.Set(daily);
            return Bed.Game.Shows("notificationShopObj");
        }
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

    /// <summary>
    /// The first child is what is switched on and off. A button that isn't in sight yields null and
    /// counts as unmarked.
    /// </summary>
    private bool IsMarked(string mark) => Bed.Game.Shown(mark)?.Children[0].Active == true;
}
