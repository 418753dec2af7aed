/*
 * Runs a whole service through Village.Start and tests its clans: rights, names, joining, the
 * shared fund, quests, the weekly board, badges, gifts and outfits. A test usually makes players,
 * founds a clan with Found and acts over HTTP with Post, Get and Refused, where Refused hands back
 * the reason or an empty text. Socket lines show what is pushed, and Work reads or sets the state
 * directly where the way through the game would be long. Tests about days and weeks move
 * service.Clock, so the order of their steps matters.
 */
using System.Text.Json.Nodes;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

/// <summary>A clan as its members see it, over real connections.</summary>
public sealed class ClanTests
{
    private const string Path = "v1/api/pf/clan/";

    /// <summary>What somebody tries, and who may do it: the leader, an elder, a member.</summary>
    private static readonly (string Call, Func<string, object> Body, string MayDo)[] deeds =
    [
        ("Group/News", _ => new { content = "Soup at eight" }, "le"),
        ("Group/ChangeMemberRole", id => new { target_member_id = id, destination_role_id = "elders" }, "l"),
        ("Group/RemoveMembers", id => new { ls_member_id = new[] { id } }, "le"),
        ("change-item", _ => new { item_id = "frame_clan_default" }, "le"),
        ("buy-skin-clan", _ => new { item_id = "clan_skin_1" }, "le"),
        ("donate", _ => new { gem = 1 }, "lem"),
    ];

    [Fact]
    public async Task Everybody_may_do_what_the_role_allows_whatever_the_game_sends()
    {
        await using var service = await Village.Start();
        var (leader, elder, member) = (await service.Player("Leader"), await service.Player("Elder"), await service.Player("Member"));
        var clan = await Found(service, leader, isOpen: true);
        // Fills the clan's fund, from which the clan's purchases are paid, so that a refusal below
        // comes from the role and not from a lack of gems.
        await leader.Post(Path + "donate", new { gem = 1000 });
        foreach (var one in new[] { elder, member })
        {
            service.MakeRich(one);
            await one.Post(Path + "join", new { clan_id = clan });
        }

        await leader.Post(Path + "Group/ChangeMemberRole", new { target_member_id = elder.Id, destination_role_id = "elders" });
        foreach (var (call, body, mayDo) in deeds)
        {
            // The elder's turn comes before the leader's, so by then clan_skin_1 has been bought.
            // That is why the check below also takes "clan_already_purchase_shop_item" as a sign
            // that the role was allowed.
            foreach (var (who, letter) in new[] { (member, 'm'), (elder, 'e'), (leader, 'l') })
            {
                // each deed hits somebody who has just come
                var target = await service.Player($"{call} {letter}");
                await target.Post(Path + "join", new { clan_id = clan });
                var refusal = await who.Refused(Path + call, body(target.Id));
                // "is" binds more tightly than "==", so MayDo is compared with whether the refusal
                // is one of the two texts. For a member and "donate" both sides are true; for an
                // elder and "Group/ChangeMemberRole" both are false.
                Assert.True(mayDo.Contains(letter) == refusal is "" or "clan_already_purchase_shop_item", $"{letter} {call}: '{refusal}'");
                // Clears the clan for the next deed. The answer is dropped, because after a
                // successful "Group/RemoveMembers" the target has gone already and can't leave
                // again.
                await target.Refused(Path + "leave");
            }
        }

        // nobody rules over those of the same or a higher role, or over another clan
        Assert.NotEqual("", await elder.Refused(Path + "Group/RemoveMembers", new { ls_member_id = new[] { leader.Id } }));
        // An elder can't remove even himself this way, since his own role isn't below his own.
        Assert.NotEqual("", await elder.Refused(Path + "Group/RemoveMembers", new { ls_member_id = new[] { elder.Id } }));
        var stranger = await service.Player("Stranger");
        await Found(service, stranger, isOpen: true, "The Wicks", "wick");
        // The stranger leads a clan of his own and so has a leader's rights there. Naming another
        // clan's id mustn't carry them over.
        Assert.NotEqual("", await stranger.Refused(Path + "Group/RemoveMembers", new { ls_member_id = new[] { member.Id }, clan_id = clan }));
        Assert.NotEqual("", await stranger.Refused(Path + "group-update", Papers(true, clan)));
        Assert.Equal("Soup at eight", (await leader.Get(Path + "my-clan-info"))["ClanInfo"]!["ClanNews"]!.GetValue<string>());
        // The news is for members, so GroupDetail gives an outsider an empty text in its place.
        Assert.Equal("", (await stranger.Post(Path + "Group/GroupDetail", new { clan_id = clan }))["ClanNews"]!.GetValue<string>());
    }

    [Fact]
    public async Task No_two_clans_are_called_the_same_and_asking_costs_nothing()
    {
        await using var service = await Village.Start();
        var (leader, other) = (await service.Player("Leader"), await service.Player("Other"));
        var clan = await Found(service, leader, isOpen: true);
        service.MakeRich(other);
        var bag = await other.Bag();
        // The first name differs from "The Lanterns" only in case and spacing and still counts as
        // taken. "Lantern Row" isn't founded here, so it is the name of a villagers' clan. The
        // third has a free name and fails on the nickname that Found gave to the first clan.
        foreach (var (name, nickname, refusal) in new[] { ("the  lanterns", "wick", "NAME_TAKEN"), ("Lantern Row", "wick", "NAME_TAKEN"), ("The Wicks", "lamp", "NICKNAME_TAKEN") })
            Assert.Equal(refusal, await other.Refused(Path + "group-update", Papers(true, null, name, nickname)));
        // The player can afford a clan, so an unchanged bag shows that a refused request takes no
        // price.
        Assert.Equal(bag, await other.Bag());

        // whoever was called like another one before that was refused can still change the rest
        await leader.Post(Path + "donate", new { gem = 1000 });
        // Sets the name past the check, which leaves two clans with one name. An update that
        // repeats the clan's present name has to go through, while a different name that is taken
        // is still refused.
        Work(service, clans => clans.Find(clan)!.Name = "Lantern Row");
        await leader.Post(Path + "group-update", Papers(false, clan, "Lantern Row"));
        Assert.Equal("NAME_TAKEN", await leader.Refused(Path + "group-update", Papers(false, clan, "Old Mill Owls")));
    }

    [Fact]
    public async Task Applying_joining_and_being_sent_away_are_heard_at_once()
    {
        await using var service = await Village.Start();
        var (leader, newcomer) = (await service.Player("Leader"), await service.Player("Newcomer"));
        var clan = await Found(service, leader, isOpen: false);
        // The lines are open before anything happens, so the pushes below have to arrive on them
        // as they are and not through a new connection.
        using var atLeader = await SocketLine.Open(service.Address, "/events/push_notification", leader.Token);
        using var atNewcomer = await SocketLine.Open(service.Address, "/events/push_notification", newcomer.Token);
        using var chat = await SocketLine.Open(service.Address, "/events/chat", newcomer.Token);

        await newcomer.Post(Path + "join", new { clan_id = clan });
        await atLeader.Expect("push_notification", IsChangeOf(clan));
        Assert.Equal(newcomer.Id, (await leader.Get(Path + "Group/Applications"))["applications"]![0]!["user_id"]!.GetValue<string>());
        // Joining a clan that isn't open only files an application, so the newcomer counts as
        // being outside until the leader accepts.
        Assert.Equal("PLAYER_NOT_IN_CLAN", (await newcomer.Send(HttpMethod.Get, Path + "my-clan-info")).Envelope!["message"]!.GetValue<string>());

        await leader.Post(Path + "accept-group-application", new { target_player_id = newcomer.Id, clan_id = clan });
        await atNewcomer.Expect("push_notification", IsChangeOf(clan));
        Assert.Equal("success", await Say("Hello!"));

        await leader.Post(Path + "Group/RemoveMembers", new { ls_member_id = new[] { newcomer.Id }, clan_id = clan });
        await atNewcomer.Expect("push_notification", IsChangeOf(""));
        // Being sent away brings two pushes: the change of clan, and a notice that he can read.
        await atNewcomer.Expect("push_notification", push => push["Type"]?.GetValue<string>() == "kick_out_clan_message");
        Assert.NotEqual("success", await Say("Still here?"));
        // This is the same chat line that carried "Hello!" a moment ago. Membership therefore
        // can't be settled once when a line opens: after the removal it must neither take messages
        // nor show the old ones.
        Assert.Empty((await chat.Ask("fetch_chat_message", new { page_index = 0, room_type = "clan" }))["data"]!.AsArray());

        // the last one closes the clan
        await leader.Post(Path + "leave");
        Assert.Equal("404", await leader.Refused(Path + "Group/GroupDetail", new { clan_id = clan }));

        // Brings the status down to two words, since an accepted message may be answered with 200
        // or with "success".
        async Task<string> Say(string text) =>
            (await chat.Ask("message", new { room_type = "clan", receiver = "None", data = new { msg = text }, req_id = text }))["status"]!.ToString() is "200" or "success" ? "success" : "refused";
    }

    [Fact]
    public async Task What_the_clan_has_said_into_a_dead_line_comes_with_the_next_one_though_nobody_has_noticed()
    {
        await using var service = await Village.Start();
        var (leader, member) = (await service.Player("Leader"), await service.Player("Member"));
        await member.Post(Path + "join", new { clan_id = await Found(service, leader, isOpen: true) });
        using var atLeader = await SocketLine.Open(service.Address, "/events/chat", leader.Token);
        // The line stays open and nobody reads from it, so the service has no sign that it is
        // dead. What is sent into it must still reach the next line of the same member.
        using var dead = await SocketLine.Open(service.Address, "/events/chat", member.Token);
        await atLeader.Ask("message", new { room_type = "clan", receiver = "None", data = new { msg = "Soup at eight" }, req_id = "r1" });
        using var next = await SocketLine.Open(service.Address, "/events/chat", member.Token);
        Assert.Equal("Soup at eight", (await next.Expect("new_clan_chat"))["data"]!["msg"]!.GetValue<string>());
    }

    [Fact]
    public async Task Who_is_sent_away_while_he_is_not_there_reads_it_when_he_comes()
    {
        await using var service = await Village.Start();
        var (leader, member) = (await service.Player("Leader"), await service.Player("Member"));
        var clan = await Found(service, leader, isOpen: true);
        await member.Post(Path + "join", new { clan_id = clan });
        await leader.Post(Path + "Group/RemoveMembers", new { ls_member_id = new[] { member.Id }, clan_id = clan });
        // The member has no line open when he is removed, so the notice is kept under his id in
        // WaitingNotices until he connects.
        Assert.NotEmpty(Work(service, _ => service.Parts.GetRequiredService<Store>().Of<WaitingNotices>(member.Id).Texts));
        using var news = await SocketLine.Open(service.Address, "/events/push_notification", member.Token);
        await news.Expect("push_notification", static push => push["Type"]?.GetValue<string>() == "kick_out_clan_message");
    }

    [Fact]
    public async Task The_fund_loses_no_gem_when_everybody_moves_it_at_once()
    {
        await using var service = await Village.Start();
        var leader = await service.Player("Leader");
        var clan = await Found(service, leader, isOpen: true);
        var members = await Task.WhenAll(Enumerable.Range(0, 10).Select(async number =>
        {
            var member = await service.Player($"Member {number}");
            service.MakeRich(member);
            await member.Post(Path + "join", new { clan_id = clan });
            await leader.Post(Path + "Group/ChangeMemberRole", new { target_member_id = member.Id, destination_role_id = "elders" });
            return member;
        }));
        Work(service, clans => clans.Find(clan)!.Level = 4);

        // Ten elders send three donations and three spins each, 60 requests at once, so that gains
        // and costs of the fund cross each other. Refused is used because a single request may be
        // turned down; what counts is that the fund and its books agree afterwards.
        await Task.WhenAll(members.SelectMany(member => Enumerable.Range(0, 6).Select(round => round % 2 == 0
            ? member.Refused(Path + "donate", new { gem = 7 })
            : member.Refused(Path + "spin", new { quantity = 1, clan_id = clan }))));

        // every gem in the fund stands in its books
        var (gems, booked, lowest) = Work(service, clans =>
        {
            var known = clans.Find(clan)!;
            var (sum, least) = (0, 0);
            // Replays the books from the oldest entry, which stands last in Fund. AsEnumerable
            // picks the Reverse that leaves Fund itself as it is.
            foreach (var entry in known.Fund.AsEnumerable().Reverse())
            {
                sum += entry.Gems;
                // least starts at 0, so a final 0 means that the running sum was at no time below
                // it. Entries of 7, -5 and -4 would give 7, 2 and -2, and a least of -2.
                least = Math.Min(least, sum);
            }

            return (known.Gems, sum, least);
        });
        // If two requests overwrote each other's balance, Gems would differ from the sum of the
        // entries.
        Assert.Equal(booked, gems);
        Assert.Equal(0, lowest);
    }

    [Fact]
    public async Task What_members_do_in_matches_counts_for_all_and_is_paid_once()
    {
        await using var service = await Village.Start();
        var leader = await service.Player("Leader");
        await Found(service, leader, isOpen: true);
        for (var match = 0; match < 20; match++)
            service.Win(leader);

        // a match for fun brings nobody a trophy, and the clan neither
        service.Parts.GetRequiredService<IPlayers>().Pay(leader.Id, new MatchOutcome("m1", "FriendPrivateMatch", true, false, true, false, 16, 3, service.Clock.Now));
        var member = (await leader.Get(Path + "Group/PlayerInfo"))["members"]![0]!["player_info"]!;
        // The player's trophies and his weekly share for the clan grow from the same wins, so they
        // differ as soon as a match counts for one of them alone.
        Assert.Equal(member["trophy"]!.GetValue<int>(), member["clan_contribution"]!["weekly_clan_trophy"]!.GetValue<int>());

        var clan = (await leader.Get(Path + "my-clan-info"))["ClanInfo"]!;
        Assert.Equal((20, 1), (clan["QuestPoint"]!["1"]!.GetValue<int>(), clan["QuestStatus"]!["1"]!.GetValue<int>()));
        await leader.Post(Path + "claim-quest", new { quest_id = "1" });
        // The first claim uses quest "1" up, so the second gets the same answer as quest "2",
        // which hasn't been reached yet.
        Assert.Equal("Quest_Not_Complete_Yet", await leader.Refused(Path + "claim-quest", new { quest_id = "1" }));
        Assert.Equal("Quest_Not_Complete_Yet", await leader.Refused(Path + "claim-quest", new { quest_id = "2" }));
        var after = (await leader.Get(Path + "my-clan-info"))["ClanInfo"]!;
        Assert.True(after["ClanGem"]!.GetValue<int>() > clan["ClanGem"]!.GetValue<int>());
        Assert.True(after["ClanExp"]!.GetValue<int>() > 0);
        member = (await leader.Get(Path + "Group/PlayerInfo"))["members"]![0]!["player_info"]!;
        Assert.Equal(member["clan_contribution"]!["weekly_clan_gem"]!.GetValue<int>(), member["donation"]!.GetValue<int>());

        // the day's quests count the same matches
        var today = (await leader.Get(Path + "my-clan-quest"))["clan_daily_data"]!["ls_clan_quest"]!.AsArray();
        Assert.Equal("Completed", today.First(quest => quest!["quest_id"]!.GetValue<string>() == "clan_quest_win_match")!["status"]!.GetValue<string>());

        // a clan without a wheel can fill the bar, too
        var clans = service.Parts.GetRequiredService<Clans>();
        var rules = clans.Rows("ls_clan_daily_quest").ToDictionary(quest => quest.Text("quest_id"), quest => quest.Number("active_point"));
        Assert.True(today.Count < rules.Count);
        // Today's quests together give just the points that the last box asks for, although the
        // day has fewer quests than the table. Whoever changes an active_point or a box has to
        // keep that sum, or the bar can't be filled exactly.
        Assert.Equal(clans.Rows("ls_clan_daily_quest_progress_reward").Max(box => box.Number("active_point_required")), today.Sum(quest => rules[quest!["quest_id"]!.GetValue<string>()]));
    }

    [Fact]
    public async Task Villagers_do_their_share_in_the_course_of_the_day_and_all_of_it()
    {
        await using var service = await Village.Start();
        var clans = service.Parts.GetRequiredService<Clans>();
        // No player has founded a clan here, so the first one is a clan of villagers.
        var id = Work(service, static clans => clans.All.First().Id);
        // At moves the clock before it reads, so its calls have to stand in the order of time.
        var (night, noon) = (At(3, 0), At(3, 12));
        var evening = At(3, 23);
        Assert.True(night.Today < noon.Today && noon.Today < evening.Today, $"{night} {noon} {evening}");

        // nobody looks in the second evening
        var next = At(4, 12);
        var last = At(5, 0);
        // By 23:01 the day's share is complete: at noon of the next day the week holds the
        // evening's points and what the new day has brought so far, with nothing added in between.
        Assert.Equal(evening.Week + next.Today, next.Week);
        // Between noon of the 4th and the first minute of the 5th nobody reads the clan. Without
        // the new day's points the week must still have grown, so the share of that afternoon and
        // evening is made up for at the next look.
        Assert.True(last.Week - last.Today > next.Week, $"{next} {last}");

        (int Today, int Week) At(int day, int hour)
        {
            // The 3rd to the 5th are a Wednesday to a Friday, so the readings share one week and
            // WeekPoints can be compared between them.
            service.Clock.Now = new(2027, 3, day, hour, 1, 0, TimeSpan.Zero);
            var clan = service.Parts.GetRequiredService<Store>().Run(() => clans.Find(id)!);
            return (clan.DayPoints, clan.WeekPoints);
        }
    }

    [Fact]
    public async Task A_party_asks_in_friends_alone()
    {
        await using var service = await Village.Start();
        var (leader, member, friend) = (await service.Player("Leader"), await service.Player("Member"), await service.Player("Friend"));
        await leader.Post("v1/api/pf/friend", new { type = "1", friend_playfab_id = friend.Id });
        await friend.Post("v1/api/pf/friend", new { type = "2", friend_playfab_id = leader.Id });
        await member.Post(Path + "join", new { clan_id = await Found(service, leader, isOpen: true) });
        var key = (await leader.Post("v1/api/play-with-friend/create-room", new { }))["host_token"]!.GetValue<string>();
        // The room's host_token opens the leader's line into that room, and the invitations are
        // sent over this line.
        using var party = await SocketLine.Open(service.Address, "/events/play_with_friend", leader.Token, room: key);
        await party.Expect("room_update");
        // The member shares the leader's clan and gets 400, while the friend is in no clan and
        // gets 200. Being in one clan is neither enough nor needed.
        Assert.Equal(400, await Invite(member));
        Assert.Equal(200, await Invite(friend));

        async Task<int> Invite(Visitor guest) =>
            (await party.Ask("invite_friend", new { host_id = leader.Id, friend_id = guest.Id, friend_name = "" }))["status"]!.GetValue<int>();
    }

    [Fact]
    public async Task Villagers_ask_to_join_and_answer_those_who_ask_them()
    {
        await using var service = await Village.Start();
        var (leader, lonely) = (await service.Player("Leader"), await service.Player("Lonely"));
        var own = await Found(service, leader, isOpen: false);
        var villager = Work(service, clans => clans.All.SelectMany(clan => clan.Members).First(member => member.Value.Role == "members").Key);

        // nobody asks who has too few trophies
        Work(service, clans => clans.Find(own)!.TrophyRequired = 1000);
        // Play pays the leader for a match in which the villager took part and returns the
        // applications that stand afterwards. With 1000 trophies required there are none; with 0
        // the villager applies.
        Assert.Empty(await Play("m1"));
        Work(service, clans => clans.Find(own)!.TrophyRequired = 0);
        Assert.Equal(villager, Assert.Single(await Play("m2"))!["user_id"]!.GetValue<string>());
        await leader.Post(Path + "accept-group-application", new { target_player_id = villager });
        Assert.Equal(2, (await leader.Get(Path + "my-clan-info"))["ClanInfo"]!["member"]!.GetValue<int>());

        // Takes a clan that asks for approval but for no trophies and has more than 5 members, so
        // that only the villagers' answer stands between the player and joining.
        var closed = Work(service, clans => clans.All.First(clan => !clan.IsOpen && clan.TrophyRequired == 0 && clan.Members.Count > 5).Id);
        using var push = await SocketLine.Open(service.Address, "/events/push_notification", lonely.Token);
        await lonely.Post(Path + "join", new { clan_id = closed });
        // No test code accepts this application; the villagers do. The push has to be awaited
        // before my-clan-info is read, or the player might not be a member yet.
        await push.Expect("push_notification", IsChangeOf(closed));
        Assert.Equal(closed, (await lonely.Get(Path + "my-clan-info"))["ClanInfo"]!["ClanId"]!.GetValue<string>());

        // the clan's side of the wheel waits a day for those who have just come; a turn for oneself counts at once
        Work(service, clans => clans.Find(closed)!.Level = 10);
        Assert.Equal("CLAN_SPIN_NOT_TODAY", await lonely.Refused(Path + "spin", new { quantity = 10 }));
        await lonely.Post("v1/api/pf/roi_spinner/spin", new { quantity = 1, currency_id = "GM", spinner_id = "clan_member_spin" });
        var quests = (await lonely.Get(Path + "my-clan-quest"))["clan_daily_data"]!["ls_clan_quest"]!.AsArray();
        Assert.Equal("Completed", quests.First(quest => quest!["quest_id"]!.GetValue<string>() == "clan_quest_spin")!["status"]!.GetValue<string>());

        // on the next day it has its limit
        service.Clock.Now = service.Clock.Now.AddDays(1);
        // There are gems enough for the turns, so the last refusal comes from the day's limit: 10
        // + 10 go through at level 10, one more doesn't.
        Work(service, clans => clans.Find(closed)!.Gems = 10_000);
        await lonely.Post(Path + "spin", new { quantity = 10 });
        await lonely.Post(Path + "spin", new { quantity = 10 });
        Assert.Equal("CLAN_SPIN_ENOUGH", await lonely.Refused(Path + "spin", new { quantity = 1 }));

        async Task<JsonArray> Play(string match)
        {
            service.Parts.GetRequiredService<IPlayers>().Pay(leader.Id, new MatchOutcome(match, "TextMatch", true, false, true, false, 16, 3, service.Clock.Now) { Others = [villager] });
            return (await leader.Get(Path + "Group/Applications"))["applications"]!.AsArray();
        }
    }

    [Fact]
    public async Task The_best_clans_of_a_week_bring_something_to_those_who_have_done_their_part()
    {
        await using var service = await Village.Start();
        var (leader, idler) = (await service.Player("Leader"), await service.Player("Idler"));
        var clan = await Found(service, leader, isOpen: true);
        await idler.Post(Path + "join", new { clan_id = clan });
        Assert.Equal([], await Prizes(leader));
        Assert.Equal([], await Prizes(idler));
        Work(service, clans => clans.AddActivity(clans.Find(clan)!, leader.Id, 5000));
        // First(0) asks for the running week and returns the number that its board really has. It
        // is kept so that the same board can be asked for after the clock has moved on.
        var (week, now) = await First(0);
        Assert.Equal((clan, 5000), now);

        // the winners stay known, also to those who were away for a while
        service.Clock.Now += TimeSpan.FromDays(14);
        // This reads as rank 1, the frame, and 7 days. The clock has gone on by two weeks, so the
        // prize has to be found although a whole week lies between the win and this login.
        Assert.Contains("1 frame_018 7", await Prizes(leader));
        // The idler belongs to the winning clan too, but has added no activity to it, so no prize
        // comes to him.
        Assert.Equal([], await Prizes(idler));
        Assert.Equal((week, (clan, 5000)), await First(week));
        Assert.NotEqual(clan, (await First(0)).Row.Id);

        // the clan's own page tells the same of last week
        var best = (await First((await First(0)).Version - 1)).Row.Id;
        // The board before the running one is last week's. Its first clan must have ClanRank 0, as
        // ranks on the clan's page are counted from 0, unlike the PlayerRank of a prize.
        Assert.Equal(0, (await leader.Post(Path + "Group/GroupDetail", new { clan_id = best }))["ClanRank"]!.GetValue<int>());
        service.Clock.Now += TimeSpan.FromDays(1);
        // The letter was claimed when Prizes read it, so an empty list a day later shows that the
        // same win isn't paid again.
        Assert.Equal([], await Prizes(leader));

        async Task<List<string>> Prizes(Visitor player)
        {
            await player.Login();
            await player.Post("v1/api/pf/auth/daily-login");
            var prizes = new List<string>();
            foreach (var letter in (await player.Letters()).Where(letter => letter!["message"]!.GetValue<string>() == "MAIL_CLAN_LEADERBOARD_REWARD_MESSAGE"))
            {
                var gift = letter!["gift"]![0]!;
                // The amount is a time in milliseconds and is turned into days: 604,800,000 /
                // 86,400,000 = 7.
                prizes.Add($"{gift["PlayerRank"]} {gift["Frame"]![0]!["id"]} {gift["Frame"]![0]!["amount"]!.GetValue<long>() / 86_400_000}");
                await player.Post("v1/api/pf/inventory/claim-gift", new { MailId = letter["id"]!.GetValue<string>() });
            }

            return prizes;
        }

        async Task<(int Version, (string Id, int Points) Row)> First(int version)
        {
            var board = await leader.Post("p/ex/Client/GetLeaderboard", new { StatisticName = "clan_active_week", StartPosition = 0, MaxResultsCount = 1, Version = version });
            var row = board["Leaderboard"]![0]!;
            return (board["Version"]!.GetValue<int>(), (row["PlayFabId"]!.GetValue<string>(), row["StatValue"]!.GetValue<int>()));
        }
    }

    /// <summary>Whoever has had no answer asks again, and may have changed something else meanwhile.</summary>
    [Fact]
    public async Task What_is_put_on_the_clan_twice_stays_on()
    {
        await using var service = await Village.Start();
        var leader = await service.Player("Leader");
        var clan = await Found(service, leader, isOpen: true);
        string[] things = ["clan_badge_moon", "clan_tag_moon", "frame_clan_moon"];
        foreach (var thing in things)
        {
            // The clan has to own a thing before it can wear it. It gets one of each, for 7 days.
            Work(service, clans => clans.AddItem(clans.Find(clan)!, thing, 1, 7));
            await leader.Post(Path + "change-item", new { item_id = thing });
            await leader.Post(Path + "change-item", new { item_id = thing });
        }

        // change-item sets and doesn't switch, so the second request leaves the thing on. Worn
        // lists badges, tags and the frame in this order, which has to match the order of things.
        Assert.Equal(things, Worn());
        foreach (var thing in things)
            await leader.Post(Path + "change-item", new { item_id = thing, is_remove = true });
        // Taking off needs is_remove. Badges and tags are then gone, while the frame falls back to
        // DefaultFrame.
        Assert.Equal([Clans.DefaultFrame], Worn());

        List<string> Worn() => Work(service, clans => clans.Find(clan) is { } known ? new List<string>([.. known.Badges.Keys, .. known.Tags, known.Frame]) : []);
    }

    /// <summary>Somebody looks at the clan later in the day than when it got the badge, so that one has just run out.</summary>
    [Fact]
    public async Task A_badge_that_is_earned_again_stays_on_the_clan_with_its_word()
    {
        await using var service = await Village.Start();
        var leader = await service.Player("Leader");
        var clan = await Found(service, leader, isOpen: true);
        PassWeek(1500);
        await leader.Post(Path + "change-item", new { item_id = "clan_badge_candle" });
        await leader.Post(Path + "change-badge-description", new { badge_id = "clan_badge_candle", description = "Calm folk" });
        PassWeek(1500);
        // The first badge has run out, and the second 1500 points have earned it anew. It is worn
        // with its word though nobody has put it on or written the word again.
        Assert.Equal("clan_badge_candle Calm folk", Worn());
        PassWeek(0);
        Assert.Equal("", Worn());

        // a better one takes the word over
        PassWeek(4500);
        await leader.Login();
        await leader.Post(Path + "change-item", new { item_id = "clan_badge_lantern" });
        // The word has outlasted a week without any badge and passes to the better one that 4500
        // points bring.
        Assert.Equal("clan_badge_lantern Calm folk", Worn());

        void PassWeek(int points)
        {
            Work(service, clans => clans.AddActivity(clans.Find(clan)!, leader.Id, points));
            // The extra hour puts the next look after the end of the old badge's seven days.
            // Exactly seven days would leave out the case where it has run out before the new one
            // comes.
            service.Clock.Now += TimeSpan.FromDays(7) + TimeSpan.FromHours(1);
            // The result is dropped: what matters is the look itself, which happens at this moment
            // and not only at the next assertion.
            Worn();
        }

        string Worn() => Work(service, clans => string.Join(", ", Clans.BadgesOf(clans.Find(clan)!).Select(static badge => $"{badge!["badge_id"]} {badge["badge_description"]}")));
    }

    /// <summary>At midnight nobody has done anything yet.</summary>
    [Fact]
    public async Task A_clan_begins_its_week_without_points()
    {
        await using var service = await Village.Start();
        // The first moment of a Monday, so that the day and the week begin together and the
        // villagers' share of both is still nothing.
        service.Clock.Now = new(2030, 5, 13, 0, 0, 0, TimeSpan.Zero);
        // ToList runs the query inside Work, while the Store's Run is still going on, and not
        // later in the assertion.
        Assert.Empty(Work(service, clans => clans.Active("week", Boards.Period("week", Calendar.DayOf(service.Clock.Now))).ToList()));
    }

    [Fact]
    public async Task A_board_shows_the_frame_that_a_clan_wears()
    {
        await using var service = await Village.Start();
        var leader = await service.Player("Leader");
        var clan = await Found(service, leader, isOpen: true);
        Work(service, clans =>
        {
            clans.AddItem(clans.Find(clan)!, "frame_clan_moon", 1, 7);
            // The board is asked for one row only, so the clan needs points enough to stand before
            // the villagers' clans.
            clans.AddActivity(clans.Find(clan)!, leader.Id, 100_000);
            return 0;
        });
        await leader.Post(Path + "change-item", new { item_id = "frame_clan_moon" });
        var first = (await leader.Post("p/ex/Client/GetLeaderboard", new { StatisticName = "clan_active_week", StartPosition = 0, MaxResultsCount = 1, Version = -1 }))["Leaderboard"]![0]!;
        Assert.Equal((clan, "frame_clan_moon"), (first["PlayFabId"]!.GetValue<string>(), first["Frame"]!.AsObject().Single().Key));
    }

    [Fact]
    public async Task A_support_pack_that_is_won_brings_its_activity()
    {
        await using var service = await Village.Start();
        var leader = await service.Player("Leader");
        var clan = await Found(service, leader, isOpen: true);
        service.Give(leader, "support_gift_clan_1", 2);
        // Two packs bring 80 points, 40 each, and leave nothing among the clan's Items: a pack
        // turns into activity as soon as it is given.
        Assert.Equal((80, 0), Work(service, clans => (clans.Find(clan)!.ActivePoints, clans.Find(clan)!.Items.Count)));
    }

    /// <summary>Be it as help for the clan or as a thing from the shop.</summary>
    [Fact]
    public async Task A_member_can_support_the_clan_only_so_much_in_a_day()
    {
        await using var service = await Village.Start();
        var mira = await service.Player();
        await Found(service, mira, isOpen: true);
        await Buy("BUY_FAILED", quantity: 30);
        // Buys one by one until the week's activity reaches 1000. Buy checks the answer, so an
        // early refusal fails the test instead of letting the loop run on.
        while ((await mira.Get(Path + "my-clan-info"))["ClanInfo"]!["WeeklyData"]!["active_point"]!.GetValue<int>() < 1000)
            await Buy("");
        await Buy("CLAN_DAILY_ACTIVE_POINT_MAX_REACHED");
        // The limit is shared: points from the shop also close the way through sent-clan-gift.
        Assert.Equal("CLAN_DAILY_ACTIVE_POINT_MAX_REACHED", await mira.Refused(Path + "sent-clan-gift", new { gift_id = "support_gift_clan_1" }));

        async Task Buy(string answer, int quantity = 1) => Assert.Equal(answer, await mira.Refused("p/ex/Client/PurchaseItem", new { ls_purchase_request = new[] { new { ItemId = "support_gift_clan_1", ItemQuantity = quantity, Price = 0, VirtualCurrency = "GM" } } }));
    }

    [Fact]
    public async Task Whoever_comes_back_to_a_clan_goes_on_with_his_day()
    {
        await using var service = await Village.Start();
        var (leader, member) = (await service.Player("Leader"), await service.Player("Member"));
        var clan = await Found(service, leader, isOpen: true);
        for (var visit = 0; visit < 2; visit++)
        {
            await member.Post(Path + "join", new { clan_id = clan });
            Work(service, clans => clans.Note(service.Parts.GetRequiredService<Players>().Get(member.Id)!, "ChatInClan", 100, ""));
            // On the first visit the quest can be claimed. On the second the chatting is noted
            // anew, so the refusal can't come from a lack of it: the claim made before he left
            // still counts for the day.
            Assert.Equal(visit == 0 ? "" : "Quest_Not_Complete_Yet", await member.Refused(Path + "claim-quest-v2", new { quest_id = "clan_quest_chat", clan_id = clan }));
            await member.Post(Path + "leave");
        }

        service.Clock.Now += TimeSpan.FromDays(1);
        await member.Post(Path + "join", new { clan_id = clan });
        // The record is kept for the day only, so whoever rejoins on the next one begins at 0.
        Assert.Equal(0, Work(service, clans => clans.Find(clan)!.Members[member.Id].DayPoints));
    }

    /// <summary>Both in a letter and on the clan itself.</summary>
    [Fact]
    public async Task What_comes_twice_for_some_days_lasts_twice_as_long()
    {
        await using var service = await Village.Start();
        var leader = await service.Player("Leader");
        var clan = await Found(service, leader, isOpen: true);
        // Looks for the first chest part that lasts for some days, since a part without an end
        // couldn't show that times add up.
        var (chest, part) = service.Parts.GetRequiredService<GameData>().Economy.Clan.Chests.SelectMany(static chest => chest.Value.Select(part => (chest.Key, part))).First(static chest => chest.part.Days > 0);
        Work(service, clans =>
        {
            // Two chests go into one letter, so a single claim has to add the days of both.
            clans.SendChest(clans.Find(clan)!, chest, 2, "");
            clans.AddItem(clans.Find(clan)!, "clan_tag_wolf", 1, 7);
            clans.AddItem(clans.Find(clan)!, "clan_tag_wolf", 1, 7);
        });
        await leader.Post("v1/api/pf/inventory/claim-gift", new { MailId = (await leader.Letters())[0]!["id"]!.GetValue<string>() });
        var store = service.Parts.GetRequiredService<Store>();
        // With a part of 3 days the end would be 6 days from now. The comparison is exact, so the
        // clock mustn't move between the claim and this line.
        Assert.Equal(service.Clock.Now.AddDays(part.Days * 2), store.Run(() => store.Find<Purse>(leader.Id)!.Items[part.ItemId].Ends));
        // The two grants of 7 days are joined into one item that ends after 14, and the second
        // doesn't replace the first.
        Assert.Equal(service.Clock.Now.AddDays(14), Work(service, clans => clans.Find(clan)!.Items["clan_tag_wolf"].Ends));
    }

    [Fact]
    public async Task A_chest_with_a_members_words_comes_from_that_member()
    {
        await using var service = await Village.Start();
        var leader = await service.Player("Leader");
        var clan = await Found(service, leader, isOpen: true);
        // Two chests, one for each round of the loop below.
        Work(service, clans => clans.AddItem(clans.Find(clan)!, "clan_chest_basic", 2, 0));
        foreach (var (words, from, message) in new[] { ("all", "Leader", "all"), ("", "Duskhollow", "CLAN_CHEST_MESSAGE") })
        {
            await leader.Post(Path + "sent-gift-to-members", new { gift_id = "clan_chest_basic", message = words });
            // The newest letter stands first, so the second round reads the second chest's letter.
            // With a member's words the letter bears his name; without them it comes from the game
            // and carries a text key.
            var letter = (await leader.Letters())[0]!;
            Assert.Equal((from, message), (letter["senderName"]!.GetValue<string>(), letter["message"]!.GetValue<string>()));
        }
    }

    [Fact]
    public async Task The_clans_own_outfits_stay_with_the_clan()
    {
        await using var service = await Village.Start();
        var (leader, guest) = (await service.Player("Leader"), await service.Player("Guest"));
        var clan = await Found(service, leader, isOpen: true);
        Work(service, clans =>
        {
            clans.Find(clan)!.Level = 5;
            clans.Find(clan)!.Gems = 5000;
        });
        await leader.Post(Path + "buy-skin-clan", new { item_id = "clan_skin_5" });
        await guest.Post(Path + "join", new { clan_id = clan });
        // The guest joined after the outfit had been bought, so it has to reach those who come
        // later as well as those who were there.
        Assert.Contains("f_outfit_012", (await guest.Bag()).Keys);

        // some are sold to everybody: whoever has got one of his own keeps that
        Get("f_hat_002");
        await leader.Post(Path + "buy-skin-clan", new { item_id = "clan_skin_1" });
        Assert.Contains("m_hat_002", (await guest.Bag()).Keys);
        Get("m_outfit_002");
        await guest.Post(Path + "leave");
        // He got the hat before the clan lent him such parts and the outfit while it did, and
        // keeps both. m_hat_002, which came from the clan alone, goes with his leaving. Order
        // makes the comparison independent of the bag's own order.
        Assert.Equal(["f_hat_002", "m_outfit_002"], (await guest.Bag()).Keys.Where(static id => id.EndsWith("_002", StringComparison.Ordinal) && (id.Contains("hat") || id.Contains("outfit"))).Order());
        Assert.DoesNotContain("f_outfit_012", (await guest.Bag()).Keys);
        Assert.Contains("f_outfit_012", (await leader.Bag()).Keys);

        void Get(string part) => service.Parts.GetRequiredService<Store>().Run(() =>
        {
            service.Parts.GetRequiredService<Store>().Of<Purse>(guest.Id).Add(part, 1, DateTimeOffset.UtcNow);
            return true;
        });
    }

    /// <summary>
    /// Builds a test for Expect. clan_id is read only once Code has matched, so other kinds of push
    /// needn't have it.
    /// </summary>
    private static Func<JsonNode, bool> IsChangeOf(string clan) => push => push["Code"]!.GetValue<string>() == "clan_updated" && push["clan_id"]!.GetValue<string>() == clan;

    /// <summary>
    /// The form for founding and for changing a clan: without an id it founds a new one, with an id
    /// it changes that clan. The defaults describe the clan that Found makes, so a test names only
    /// what differs.
    /// </summary>
    private static object Papers(bool isOpen, string? id = null, string name = "The Lanterns", string nickname = "lamp") =>
        new { id = id ?? "", name, badge = "badge_1", description = "Light!", trophy_require = 0, nickname, image = "image_1", is_open = isOpen };

    /// <summary>
    /// Makes the leader rich first, as founding has its price, and returns the new clan's id. A
    /// second clan in the same village needs another name and nickname, or it is refused as taken.
    /// </summary>
    private static async Task<string> Found(Village service, Visitor leader, bool isOpen, string name = "The Lanterns", string nickname = "lamp")
    {
        service.MakeRich(leader);
        return (await leader.Post(Path + "group-update", Papers(isOpen, null, name, nickname)))["group"]!["Id"]!.GetValue<string>();
    }

    /// <summary>
    /// Runs the work inside the Store's Run and passes its result out. A lazy query has to be
    /// turned into values within the work, as its caller reads it after Run has ended.
    /// </summary>
    private static T Work<T>(Village service, Func<Clans, T> work) => service.Parts.GetRequiredService<Store>().Run(() => work(service.Parts.GetRequiredService<Clans>()));

    /// <summary>
    /// Wraps work that has no result. The inner lambda returns a value, so the call goes to the
    /// overload above and not back into this one.
    /// </summary>
    private static void Work(Village service, Action<Clans> work) => Work(service, clans =>
    {
        work(clans);
        return true;
    });
}
