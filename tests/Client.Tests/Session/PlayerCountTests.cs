/*
 * Checks the numbers of players online: how they drift between two answers of the service, when
 * they are asked for anew, and how home shows them. The tests feed PlayerCountSystem by hand
 * through Take or its dictionary, and stop its routine where an answer of the service would
 * overwrite those values.
 */
using Duskhollow.Engine;

namespace Duskhollow.Client.Tests.Session;

public sealed class PlayerCountTests : IDisposable
{
    private readonly SessionBed session = new();

    public void Dispose() => session.Dispose();

    [Fact]
    public void The_numbers_of_busy_servers_move_a_little_between_two_answers()
    {
        session.Settle();
        var players = GameInstaller.Instance.GetManager<PlayerCountSystem>();
        session.Bed.Until(() => players.CountData.onlinePlayersTotal > 0, "the service has told the numbers");
        players.StopUpdatePlayerOnlineRoutine();
        // Held once and read to the end, so Take must fill this same dictionary and not put a new
        // one in its place.
        var counts = players.CountData.nbOnlineByLanguage;
        players.Take(new() { ["VI"] = 1000, ["TH"] = 3 });
        var told = new List<int>();
        players.OnUpdateUserOnline += () => told.Add(counts["VI"]);
        // Twelve waiting times should bring about twelve updates; 11 to 13 leaves room for one at
        // either edge. The 1000 may drift by a tenth, while the 3 must stay as it is.
        session.Bed.Run(SessionBed.Admin.clientSettingSystemData.setting.technicalSetting.waitTimeForFakeUpdatePlayerOnline * 12);
        Assert.InRange(told.Count, 11, 13);
        Assert.All(told, static count => Assert.InRange(count, 900, 1100));
        Assert.Contains(told, static count => count != 1000);
        Assert.Equal(3, counts["TH"]);
    }

    [Fact]
    public void Whoever_is_home_before_the_chats_answer_sees_the_number_as_soon_as_they_do()
    {
        session.Settle();
        var players = GameInstaller.Instance.GetManager<PlayerCountSystem>();
        var counts = players.CountData.nbOnlineByLanguage;
        // Drifting can't take 5000 below 1000, so a smaller number proves that the service has
        // answered.
        players.Take(new() { ["VI"] = 5000 });
        players.StartUpdatePlayerOnlineRoutine();
        session.Bed.Until(() => counts["VI"] < 1000, "the service has told the numbers");
        // Puts the high number back, so that the next fall below 1000 can only come from an answer
        // after the event.
        players.Take(new() { ["VI"] = 5000 });
        var start = session.Bed.Game.Real.Time;
        players.PostEvent(new ChatControllerReconnect());
        session.Bed.Until(() => counts["VI"] < 1000, "the service has been asked again");
        Assert.InRange(session.Bed.Game.Real.Time - start, 0, 20);
    }

    [Fact]
    public void Home_tells_one_number_also_after_the_player_has_changed_the_server()
    {
        session.Settle();
        var players = GameInstaller.Instance.GetManager<PlayerCountSystem>();
        session.Bed.Until(() => players.CountData.onlinePlayersTotal > 0, "the service has told the numbers");
        players.StopUpdatePlayerOnlineRoutine();
        // With the routine stopped, this 7 isn't replaced by an answer, and both labels must show
        // it after the move.
        players.CountData.nbOnlineByLanguage["TH"] = 7;
        var moved = ChooseServerMatching.Change("ไทย", "TH", static (api, code) => api.UpdateUserCountryCode(code));
        // The change needs the game to run on, so the test waits by running the bed and not by
        // blocking on the task.
        session.Bed.Until(() => moved.IsCompleted, "the player is on the other server");
        Assert.Equal(("7", "7 players"), (session.Bed.TextOf("quantityPlayerOnlineByContryTxt"), session.Bed.TextOf("countPlayerOnlineTxt")));
    }
}
