/*
 * Checks what the store and the services on top of it keep when commits fail, files vanish or are
 * damaged, processes end and clocks leap. The plain store tests pay GL into the purse "Mira" with
 * Earn and read it with Balance; a second Open on the same folder shows what has reached the disk.
 * Further SQLite connections cause the trouble from outside or look at the rows directly. The
 * other tests run a Village in this process or start the service as its own process. Stores and
 * services must be closed before Dispose deletes the folder.
 */
using System.Diagnostics;
using System.Text;
using Microsoft.Extensions.DependencyInjection;
using SQLite;

namespace Duskhollow.LocalService.Tests;

/// <summary>What the service keeps when the disk lets it down.</summary>
public sealed class StoreTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test case, so every case, and every row of a theory,
    /// begins with an empty folder of its own.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("store-").FullName;

    private string Database => Path.Combine(folder, "service.db");

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void A_commit_that_fails_loses_only_its_own_piece_of_work()
    {
        using (var store = Open())
        {
            Earn(store, 1);
            using (var other = new SQLiteConnection(Database))
            {
                // such a commit fails and leaves its transaction open, as one on a full disk does
                other.Execute("CREATE TABLE nobody (id INTEGER PRIMARY KEY)");
                // The reference is deferred, so the trigger's insert of 1, which has no partner in
                // nobody, passes at first and is only refused at the commit.
                other.Execute("CREATE TABLE fault (id INTEGER REFERENCES nobody DEFERRABLE INITIALLY DEFERRED)");
                other.Execute("CREATE TRIGGER trouble AFTER INSERT ON entity BEGIN INSERT INTO fault VALUES (1); END");
                Assert.Throws<SQLiteException>(() => Earn(store, 10));
                // Dropping the trigger needs the write lock, so this would fail too if the store
                // still held the transaction of its failed commit.
                other.Execute("DROP TRIGGER trouble");
            }

            Earn(store, 100);
            // 1 + 100: the 10 must be gone from memory as well as from the disk, or the next
            // commit would carry it along and make 111.
            Assert.Equal(101, Balance(store));
        }

        using var next = Open();
        Assert.Equal(101, Balance(next));
    }

    [Fact]
    public void The_store_lets_in_one_piece_of_work_at_a_time()
    {
        using var store = Open();
        // Reading counts as work too: outside Run, each of these three must throw rather than
        // answer.
        Assert.Throws<InvalidOperationException>(() => store.Find<Purse>("Mira"));
        Assert.Throws<InvalidOperationException>(() => store.Look<Purse>("Mira"));
        Assert.Throws<InvalidOperationException>(() => store.All<Purse>());
        Earn(store, 1);
        Assert.Equal(1, Balance(store));
    }

    /// <summary>Reading everything anew after each refusal would make the others wait.</summary>
    [Fact]
    public void A_refusal_undoes_what_it_has_changed_and_forgets_nothing_else()
    {
        using var store = Open();
        Earn(store, 7);
        store.Run(() => store.Of<Purse>("Nora").Earn("GL", 3));
        Purse Nora() => store.Run(() => store.Find<Purse>("Nora")!);
        // The instance is kept so that Assert.Same can tell a purse that stayed in memory from an
        // equal one read anew.
        var nora = Nora();
        store.Run(
            () =>
            {
                // Nora's purse is only read here, so the refusal has no reason to drop it.
                Assert.Equal(3, store.Find<Purse>("Nora")!.Balance("GL"));
                store.Of<Purse>("Mira").Earn("GL", 100);
                // Change, removal and new beginning of one record in the same piece of work: the
                // undoing must lead back to the 7 from before it, not to 107, 1000 or nothing.
                store.Remove<Purse>("Mira");
                store.Of<Purse>("Mira").Earn("GL", 1000);
                store.Add("Emil", new Purse());
                // The second argument of Run judges the result; false makes this a refusal, though
                // nothing has thrown.
                return false;
            },
            static isGood => isGood);
        Assert.Same(nora, Nora());
        // Mira has her 7 again, and the count is 2 for Mira and Nora, because Emil's purse is
        // undone with the rest.
        Assert.Equal((7, 2), (Balance(store), store.Run(() => store.All<Purse>().Count)));
    }

    [Theory]
    [InlineData("killed")]
    [InlineData("killed, empty")]
    [InlineData("empty")]
    [InlineData("gone")]
    [InlineData("without a table")]
    [InlineData("begun anew")]
    public void Whatever_becomes_of_the_database_everybody_is_known_again(string fate)
    {
        var home = Directory.CreateDirectory(Path.Combine(folder, "home")).FullName;
        using (var store = Open())
        {
            store.Run(() => store.Add("Mira", new Player()));
            Earn(store, 7);
            // A killed service is imitated by copying its files while the store is still open,
            // before closing can tidy anything up. For the other fates the copy is taken after the
            // store has closed.
            if (fate.StartsWith("killed"))
                Move();
        }

        if (!fate.StartsWith("killed"))
            Move();
        var database = Path.Combine(home, "service.db");
        // "killed" keeps the database as it was copied, both fates that end in "empty" leave a
        // file of zero bytes, and the remaining three lose the file, two of them to get another
        // one below.
        if (fate.EndsWith("empty"))
            File.WriteAllBytes(database, []);
        else if (!fate.StartsWith("killed"))
            File.Delete(database);
        // Opening a connection creates the missing file, but no entity table in it.
        if (fate == "without a table")
            new SQLiteConnection(database).Dispose();
        if (fate == "begun anew")
        {
            // by a service that didn't look for the copy
            using (var other = new SQLiteConnection(database))
                other.Execute("CREATE TABLE entity (kind TEXT NOT NULL, id TEXT NOT NULL, body TEXT NOT NULL, PRIMARY KEY (kind, id)) WITHOUT ROWID");
            // The stranger finds a table and starts its own book with 1. Once its database is gone
            // as well, the 7 must still come back: 1 or 8 would mean that its work had got into
            // what is restored.
            using (var stranger = Open(home))
                Earn(stranger, 1);
            File.Delete(database);
        }

        using var next = Open(home);
        Assert.Equal(7, Balance(next));

        void Move()
        {
            // GetFiles doesn't go into subfolders, so home isn't copied into itself. File.Copy
            // refuses to overwrite, which is fine as Move runs once per case.
            foreach (var file in Directory.GetFiles(folder).Where(static file => !file.Contains(".new")))
                File.Copy(file, Path.Combine(home, Path.GetFileName(file)));
        }
    }

    /// <summary>Nobody's money is in two books, and whoever ends a service properly finds the last copy.</summary>
    [Fact]
    public async Task A_folder_has_one_service_and_its_last_copy_is_made_when_that_is_told_to_end()
    {
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(60));
        var services = new List<Process>();
        try
        {
            var first = Run();
            // Waiting for this line makes sure that the first service has the folder before the
            // second one tries for it.
            Assert.Contains("listens at", await first.StandardOutput.ReadLineAsync(limit.Token));
            var second = Run();
            Assert.Equal($"Another service has the folder {folder}.\n", await second.StandardError.ReadToEndAsync(limit.Token));
            await second.WaitForExitAsync(limit.Token);
            Assert.Equal(1, second.ExitCode);
            // SIGTERM asks for an orderly end, which the exit code 0 confirms; a Kill would leave
            // no time for the last copy.
            using var end = Process.Start("kill", ["-TERM", first.Id.ToString()]);
            await first.WaitForExitAsync(limit.Token);
            Assert.Equal(0, first.ExitCode);
        }
        finally
        {
            // This runs after a failed assertion too, so that no service outlives the test and
            // keeps hold of the folder. Kill does nothing to a process that has already ended.
            services.ForEach(static service => service.Kill());
            services.ForEach(static service => service.Dispose());
        }

        Assert.True(File.Exists(Path.Combine(folder, "service.copy.db")));
        // SQLite removes the write-ahead log when the last connection closes properly, so a
        // leftover would show that the database wasn't closed.
        Assert.False(File.Exists(Database + "-wal"));

        Process Run()
        {
            // Port 0 lets the system choose a free port, so that tests running side by side don't
            // collide.
            services.Add(Process.Start(new ProcessStartInfo(Environment.GetEnvironmentVariable("DOTNET_HOST_PATH") ?? "dotnet", [typeof(ServiceHost).Assembly.Location, "--folder", folder, "--port", "0"])
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            })!);
            return services[^1];
        }
    }

    [Fact]
    public void A_match_that_outlives_the_services_folder_doesnt_bring_it_back()
    {
        var home = Directory.CreateDirectory(Path.Combine(folder, "home")).FullName;
        var lines = new HeardLines(home);
        lines.EndMatch("mira", ["Good night"]);
        // A new HeardLines has nothing in memory, so the line must have come from the folder.
        Assert.Equal(["Good night"], new HeardLines(home).Resting(["mira"]));
        Directory.Delete(home, true);
        // With the folder gone this must neither throw nor create it again.
        lines.EndMatch("mira", ["Good morning"]);
        Assert.False(Directory.Exists(home));
    }

    /// <summary>Its socket lies beside a folder with a long name, and goes with the system's temporary files.</summary>
    [Fact]
    public async Task A_village_that_is_thrown_away_ends_well()
    {
        // The path of a Unix socket may have only about a hundred bytes, which these hundred
        // letters use up together with the folders above them.
        var home = Directory.CreateDirectory(Path.Combine(folder, new string('h', 100))).FullName;
        using var process = Process.Start(Environment.GetEnvironmentVariable("DOTNET_HOST_PATH") ?? "dotnet", [typeof(ServiceHost).Assembly.Location, "--village", home]);
        var address = Path.Combine(home, "address");
        await Village.Until(() => Task.FromResult(File.Exists(address)));
        // The address must be read before home goes, since it tells where the socket's folder is.
        // After that nothing but the missing folders tells the process to end.
        Directory.Delete(Path.GetDirectoryName(await File.ReadAllTextAsync(address))!, true);
        Directory.Delete(home, true);
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(30));
        await process.WaitForExitAsync(limit.Token);
        Assert.Equal(0, process.ExitCode);
    }

    [Fact]
    public async Task A_match_is_paid_as_soon_as_the_disk_takes_it()
    {
        await using var service = await Village.Start(folder);
        var mira = await service.Player();
        var matches = service.Parts.GetRequiredService<MatchService>();
        var store = service.Parts.GetRequiredService<Store>();
        matches.StartRoom(new RoomMatch([mira.Id], 8, new Dictionary<string, int>(), RevealRolesOnDeath: false));
        using (var other = new SQLiteConnection(Database))
        {
            // This takes SQLite's only write lock, so the service can't write the pay when Leave
            // ends the match. COMMIT has nothing to store and merely gives the lock back.
            other.Execute("BEGIN IMMEDIATE");
            matches.Leave(mira.Id, null);
            Assert.Null(store.Run(() => store.Find<MatchLog>(mira.Id)));
            other.Execute("COMMIT");
        }

        await Village.Until(() => Task.FromResult(store.Run(() => store.Find<MatchLog>(mira.Id)) is not null));
    }

    [Fact]
    public async Task A_match_that_ended_on_a_full_disk_is_paid_by_the_next_service()
    {
        string id;
        // The connection is opened outside the service's block, so the service is disposed first,
        // with the lock still held, and can't pay even on its way out. Closing the connection then
        // drops the open transaction.
        using (var other = new SQLiteConnection(Database))
        {
            await using var service = await Village.Start(folder);
            id = (await service.Player()).Id;
            var card = service.Parts.GetRequiredService<IPlayers>().Find(id)!;
            var match = service.Parts.GetRequiredService<MatchService>().Start(new Table("TextMatch", 8, [[card]]));
            other.Execute("BEGIN IMMEDIATE");
            match.Do(static match => match.Drop());
            // The file of the unpaid match is what the next service has to go by.
            Assert.Single(Directory.GetFiles(Path.Combine(folder, "open-matches"), "*.open"));
        }

        await using var next = await Village.Start(folder);
        var store = next.Parts.GetRequiredService<Store>();
        // There is no waiting here: the pay must be there once Start has returned, and exactly
        // once.
        Assert.Single(store.Run(() => store.Find<MatchLog>(id)!.Matches));
    }

    [Theory]
    [InlineData("header")]
    [InlineData("page")]
    [InlineData("row")]
    [InlineData("header, no copy")]
    public void A_damaged_database_is_set_aside_and_the_last_good_copy_goes_on(string damage)
    {
        using (var store = Open())
        {
            Earn(store, 7);
            // Five hundred lines spread the database over many pages, so that there is something
            // to hit beyond the first.
            store.Run(() => store.Add("long", new ChatLog { Lines = [.. Enumerable.Range(0, 500).Select(n => new ChatLine($"{n}", default, "a", "b", "c"))] }));
        }

        if (damage == "row")
        {
            using var database = new SQLiteConnection(Database);
            // The file stays a sound database; only the purse's JSON can't be read any more.
            database.Execute("UPDATE entity SET body = replace(body, '{', '#') WHERE kind = 'Purse'");

            // a start in which nobody looks at it mustn't copy it over the good one
            using var start = Open();
            start.Run(() => start.Of<Purse>("Nora").Earn("GL", 1));
        }
        else
        {
            using var file = File.OpenWrite(Database);
            // With SQLite's usual pages of 4096 bytes, "page" spares the first page and spoils
            // bytes 4096 to 9095, while the header cases spoil bytes 0 to 4999. OpenWrite doesn't
            // shorten the file.
            file.Position = damage == "page" ? 4096 : 0;
            file.Write(Encoding.UTF8.GetBytes(new string('x', 5000)));
        }

        var hasCopy = !damage.EndsWith("no copy");
        if (!hasCopy)
            File.Delete(Path.Combine(folder, "service.copy.db"));

        using var next = Open();
        Assert.Equal(hasCopy ? 7 : 0, Balance(next));
        // Without a copy the left side is null, and a comparison with null is false, which is just
        // what hasCopy is then. Balance comes first because a bad row is only met when somebody
        // reads it.
        Assert.Equal(hasCopy, next.Loss?.CopyFrom > DateTimeOffset.UtcNow.AddMinutes(-5));
        Earn(next, 1);
        Assert.Equal(hasCopy ? 8 : 1, Balance(next));
        // Only a file that is damaged as a whole is put aside under this name; for a bad row it
        // stays where it is.
        Assert.Equal(damage != "row", File.Exists(Database + ".unreadable"));
    }

    [Fact]
    public async Task A_session_that_ends_closes_what_it_has_opened()
    {
        await using var service = await Village.Start();
        var mira = await service.Player();
        var matches = service.Parts.GetRequiredService<MatchService>();
        matches.StartRoom(new RoomMatch([mira.Id], 8, new Dictionary<string, int>(), RevealRolesOnDeath: false));
        var match = matches.Running(mira.Id)!;
        var (matchId, ticket) = ((string)match["matchInstance"]!["Id"]!, (string)match["accessToken"]!);
        var door = service.Parts.GetRequiredService<MatchService>();
        Assert.NotNull(door.Admit(matchId, ticket));

        using var chat = await SocketLine.Open(service.Address, "/events/chat", mira.Token);
        // The answer proves that the chat is up before the logout has to close it.
        await chat.Ask("get_ccu", new { });
        await mira.Post("v1/api/pf/auth/logout");
        Assert.Null(door.Admit(matchId, ticket));
        await chat.Closed;

        await mira.Login();
        // The match itself has gone on under the same id, but the ticket is asked for again, as
        // the old one was refused after the logout.
        Assert.NotNull(door.Admit(matchId, (string)matches.Running(mira.Id)!["accessToken"]!));
    }

    [Fact]
    public async Task A_deleted_account_goes_when_its_time_is_over_but_not_by_a_clock_that_ran_ahead_once()
    {
        await using var service = await Village.Start();
        var (mira, nora) = (await service.Player(), await service.Player("Nora"));
        await mira.Post("v1/api/pf/player/delete-account");
        Assert.Equal("409", await mira.Refused("p/ex/Client/GetUserInventory"));

        var now = service.Clock.Now;
        // The days count from the same moment, so the clock leaps to 1100 and then goes back to 1.
        // Nora's login lets the service notice the time. At 32 days the account is still found,
        // and a day later it is gone.
        foreach (var (days, isThere) in new[] { (1100, true), (1, true), (29, true), (32, true), (33, false) })
        {
            service.Clock.Now = now.AddDays(days);
            await nora.Login();
            Assert.Equal(isThere ? "" : "404", await nora.Refused("p/ex/Client/GetAccountInfo", new { PlayFabId = mira.Id }));
        }
    }

    [Fact]
    public async Task Nothing_tells_of_a_deleted_account_any_more_but_its_payments_which_name_nobody()
    {
        await using var service = await Village.Start(folder, running: "pumpkin_night");
        var (mira, nora) = (await service.Player(), await service.Player("Nora"));
        service.MakeRich(mira);
        for (var match = 0; match < 12; match++)
            service.Win(mira);
        await mira.Get("v1/api/events");
        await mira.Post("v1/api/test-store/pay", new { product_id = service.Parts.GetRequiredService<GameData>().Catalogue.Items.First(static item => item.Price("RM") > 0).Id });
        await mira.Post("v1/api/pf/friend", new { type = "1", friend_playfab_id = nora.Id });
        await nora.Post("v1/api/pf/friend", new { type = "2", friend_playfab_id = mira.Id });
        service.MakeRich(nora);
        var papers = new { id = "", name = "The Lanterns", badge = "badge_1", description = "Light!", trophy_require = 0, nickname = "lamp", image = "image_1", is_open = true };
        // The inner call runs first: Nora founds the clan, and its id goes into Mira's request to
        // join.
        await mira.Post("v1/api/pf/clan/join", new { clan_id = (await nora.Post("v1/api/pf/clan/group-update", papers))["group"]!["Id"]!.GetValue<string>() });
        await mira.Post("v1/api/pf/clan/donate", new { gem = 10 });
        await mira.Post("v1/api/pf/clan/sent-clan-gift", new { gift_id = "support_gift_clan_1" });
        using (var chat = await SocketLine.Open(service.Address, "/events/chat", mira.Token))
        {
            await chat.Ask("message", new { room_type = "friend", receiver = nora.Id, data = new { msg = "Good night" }, req_id = "1" });
            await chat.Ask("message", new { room_type = "global", receiver = "", country_code = "EN", data = new { msg = "Good night" }, req_id = "2" });
        }

        // time leaps, so the service remembers how everything was before
        service.Clock.Now = service.Clock.Now.AddDays(25);
        await mira.Login();
        // Without this check the empty list at the end could also mean that the search finds
        // nothing at all.
        Assert.NotEmpty(Traces());
        await mira.Post("v1/api/pf/player/delete-account");
        // These days add up, unlike a count from one fixed moment: the logins come 31 and 32 days
        // after the deletion.
        foreach (var days in new[] { 31, 1 })
        {
            service.Clock.Now = service.Clock.Now.AddDays(days);
            await nora.Login();
        }

        Assert.Equal([], Traces());
        Assert.Equal(1, Count("kind = 'ReceiptBook'"));

        string[] Traces()
        {
            using var database = new SQLiteConnection(Database);
            // The id is sought in keys and bodies alike, so a mention in somebody else's record
            // counts too. The kind and id of each hit appear in the message when the test fails.
            return [.. database.QueryScalars<string>("SELECT kind || ' ' || id FROM entity WHERE id || body LIKE ?", $"%{mira.Id}%")];
        }

        int Count(string what)
        {
            using var database = new SQLiteConnection(Database);
            return database.ExecuteScalar<int>("SELECT count(*) FROM entity WHERE " + what);
        }
    }

    [Fact]
    public async Task A_clock_that_ran_ahead_once_takes_nothing_away()
    {
        await using var service = await Village.Start(running: "pumpkin_night");
        var mira = await service.Player();
        service.MakeRich(mira);
        service.Win(mira);
        service.Give(mira, BattlePass.Ticket, 1);
        service.Parts.GetRequiredService<Store>().Run(() => service.Parts.GetRequiredService<Store>().Of<Purse>(mira.Id).Add("frame_week", 1, service.Clock.Now, days: 7));
        await mira.Post("v1/api/battle_pass/premium/active", new { season = 2, pack_id = BattlePass.Ticket });
        var before = await Look();

        var now = service.Clock.Now;
        service.Clock.Now = now.AddDays(1100);
        // This shows that Look does notice the leap; otherwise the equality below would prove
        // little.
        Assert.NotEqual(before, await Look());
        // Two hours after the start the frame's 7 days are far from over, and from the test
        // clock's noon it is still the same day.
        service.Clock.Now = now.AddHours(2);
        Assert.Equal(before, await Look());

        async Task<string> Look()
        {
            await mira.Login();
            var news = new[] { await mira.Get("v1/api/events"), await mira.Get("v1/api/battle_pass/season"), await mira.Post("v1/api/battle_pass", new { season = 2 }) };
            return $"{(await mira.Bag()).ContainsKey("frame_week")} {(await mira.Letters()).Count} {string.Concat(news.Select(static each => each.ToJsonString()))}";
        }
    }

    private static void Earn(Store store, int gold) => store.Run(() => store.Of<Purse>("Mira").Earn("GL", gold));

    /// <summary>
    /// Of gives an empty purse to somebody who has none, so a lost database reads as 0 here instead
    /// of failing.
    /// </summary>
    private static int Balance(Store store) => store.Run(() => store.Of<Purse>("Mira").Balance("GL"));

    private Store Open(string? home = null) => new(new ServiceOptions { Folder = home ?? folder, Log = _ => { } });
}
