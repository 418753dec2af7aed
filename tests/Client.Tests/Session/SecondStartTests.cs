/*
 * Covers starts of a game that has been played before: with a running season and a friend, and
 * with a log-in by mail that is kept or not. The bed's Script or a stopped service disturbs the
 * start, and the game has to reach home once the player confirms the dialog. Accounts and friends
 * live in the service's store, so they outlast each Begin.
 */
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Session;

/// <summary>The start that players know best: the game was here before, and a season runs.</summary>
public sealed class SecondStartTests : IDisposable
{
    private readonly SessionBed session = new(running: "Noel2020");

    private TestBed Bed => session.Bed;

    public void Dispose() => session.Dispose();

    [Fact]
    public void The_second_start_knows_the_season_and_the_friends()
    {
        session.Settle();
        var friend = session.Village.GetRequiredService<Regulars>().Cards.First().PlayerId;
        var me = SessionBed.Admin.playerData.playerId;
        // Writes the tie straight into the player's own book, which spares the test a request and
        // its acceptance.
        session.Village.GetRequiredService<Store>().Run(() => session.Village.GetRequiredService<Store>().Of<FriendBook>(me).Ties[friend] = new Tie("friend", 0));
        Assert.Equal(EventGame.Noel2020, GameInstaller.Instance.GetManager<GameManager>().eventData.eventGame);

        // the service doesn't answer the first questions about itself and about friends
        var (asked, isAwake) = (0, false);
        // The count rises only for calls about friends: the first two fail and the third gets
        // through. Questions about the settings are cut off until isAwake is set.
        session.Script = request => request.Call.Contains("GetFriendsListPaging") && ++asked < 3 ? Answer.Status(500)
            : request.Text.Contains("meta.ServerSetting") && !isAwake ? Answer.Cut
            : null;
        session.Begin().See("okBtn");
        // Must come before the key, which makes the game ask again at once.
        isAwake = true;
        Bed.Press(Key.Return);
        session.See("Menu");
        Assert.Equal(EventGame.Noel2020, GameInstaller.Instance.GetManager<GameManager>().eventData.eventGame);
        session.Bed.Until(() => FriendManager.Instance.LsAcceptedFriend.Count == 1, "the friend is there");
    }

    [Fact]
    public void A_log_in_by_mail_is_kept_as_the_player_wants_it_and_outlives_a_lost_connection()
    {
        // The round that keeps the log-in comes first and ends with a log-out; the other comes
        // last, so that the start after the loop finds nothing kept.
        foreach (var keeps in (bool[])[true, false])
        {
            session.Begin();
            Bed.Tap("btnLoginEmail");
            Bed.Run(0.2);
            Bed.Type(keeps ? "rowan@example.com" : "sister@example.com");
            Bed.Press(Key.Return);
            session.See("inputCode");
            Bed.Run(0.5);
            // The code is the six characters before the last one: "123456." gives "123456".
            var letter = session.See("_txtDesc").Get<Text>()!.Value;
            session.See("toggleSaveLogin").Get<Toggle>()!.Chosen = keeps;
            session.See("inputCode").Get<Field>()!.Value = letter[^7..^1];
            Bed.Tap("btnVerifyAndLogin");
            session.See("ipUserName");
            Bed.Until(() => !session.Game.Shows("NoticePopup"), "the note with the code makes way");
            Bed.Tap("btnCompleted");
            session.See("Menu");

            if (keeps)
            {
                session.StopService();
                session.Begin().See("okBtn");
                // The service has to be back at its old address before the player confirms. Home
                // then opens without a new code.
                session.StartServiceAgain();
                Bed.Press(Key.Return);
                session.See("Menu");
                Bed.Run(1);
                _ = SessionBed.Admin.Logout();
                session.See("btnLoginEmail");
            }
        }

        session.Begin().See("inputEmail");
        Assert.False(session.Game.Shows("Menu"));
    }
}
