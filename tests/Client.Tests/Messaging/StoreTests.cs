/*
 * Takes a DocumentDbContext through one long life: writing before it is connected, replacing rows,
 * querying, deleting, reopening and finding its file ruined. The steps build on each other, so a
 * row added or moved near the top changes what later queries expect. The database lies in a
 * temporary folder of its own, which Dispose removes after the bed has gone.
 */
namespace Duskhollow.Client.Tests.Messaging;

public sealed class StoreTests : IDisposable
{
    private readonly TestBed bed = new();
    private readonly string path = Path.Combine(Directory.CreateTempSubdirectory("store").FullName, "messages.db");

    public void Dispose()
    {
        bed.Dispose();
        Directory.Delete(Path.GetDirectoryName(path)!, recursive: true);
    }

    [Fact]
    public void Records_are_replaced_found_by_bound_values_and_there_the_next_time()
    {
        var evening = new DateTime(2030, 5, 6, 20, 0, 0, DateTimeKind.Local);
        var database = new DocumentDbContext(path);
        // Nothing is stored before Connect. The query over time below would list "early" (minute
        // 0) as a third row if it had been.
        Assert.False(database.Insert(Row("early", 0), isUpsert: true));
        database.Connect();
        Assert.True(database.Insert(Row("a", 1), isUpsert: true));
        // False here means that no row was added, not that nothing was written: the later queries
        // find "a" with this message and at minute 2.
        Assert.False(database.Insert(Row("a", 2, "x' OR '1'='1"), isUpsert: true));
        Assert.True(database.Insert(Row("b", 3), isUpsert: false));
        Assert.False(database.Insert(Row("b", 4), isUpsert: false));
        Assert.True(database.Insert(Row("c", 5), isUpsert: false));

        // The newest come first and the limit cuts the rest: of minutes 5, 3 and 2 only "c" and
        // "b" stay.
        Assert.Equal(["c", "b"], database.Find<FriendChatTableItem>("databaseOwnerId = ?", ["me"], "time", 2).Select(static row => row.msgChatId));
        // The bound is given in UTC while the rows hold local time, so both must be compared as
        // moments. "c" stands exactly at minute 5 and falls out, because the comparison is strict.
        Assert.Equal(["b", "a"], database.Find<FriendChatTableItem>("time < ? AND databaseOwnerId = ?", [evening.AddMinutes(5).ToUniversalTime(), "me"], "time", 9).Select(static row => row.msgChatId));
        Assert.Equal("a", Assert.Single(database.Find<FriendChatTableItem>("message = ?", ["x' OR '1'='1"])).msgChatId);
        // Run as plain SQL this condition would match every row, yet it has to give none.
        Assert.Empty(database.Find<FriendChatTableItem>("1=1 OR message = ?", ["x"]));
        // The key of a row is its owner and its chat id joined by an underscore.
        Assert.True(database.Delete<FriendChatTableItem>("me_b"));
        Assert.False(database.Delete<FriendChatTableItem>("me_b"));

        database.Disconnect();
        database.Connect();
        var kept = database.FindById<FriendChatTableItem>("me_a");
        Assert.Equal((evening.AddMinutes(2), DateTimeKind.Local), (kept!.time, kept.time.Kind));
        database.Disconnect();

        // a broken file must not end the chats, nor what was said in them
        File.WriteAllText(path, "owls, owls, owls, owls, owls, owls, owls, owls, owls, owls, owls, owls");
        database.Connect();
        Assert.Contains(Platform.Current.Losses, loss => loss.Name == Path.GetFileName(path) && loss.CopyFrom is not null);
        // The text has overwritten the whole file, so this row can only be here if Connect has
        // brought it back from elsewhere.
        Assert.NotNull(database.FindById<FriendChatTableItem>("me_a"));
        Assert.True(database.Insert(Row("new", 1), isUpsert: true));
        database.Disconnect();

        FriendChatTableItem Row(string id, int minutes, string message = "") => new() { msgChatId = id, databaseOwnerId = "me", time = evening.AddMinutes(minutes), message = message };
    }
}
