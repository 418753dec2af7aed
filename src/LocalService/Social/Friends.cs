using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>A player's friends, and the requests between him and others.</summary>
internal sealed class FriendBook : Entity
{
    public Dictionary<string, Tie> Ties { get; set; } = [];

    /// <summary>Since when he can't hear what his friends write.</summary>
    public DateTimeOffset LeftChats { get; set; }

    /// <summary>Villagers whose request he has refused, and how many he has refused in a row.</summary>
    public HashSet<string> Declined { get; set; } = [];

    public int Refusals { get; set; }

    /// <summary>The villager who would like him in his room after the last match.</summary>
    public string WantedBy { get; set; } = "";

    /// <summary>How many invitations of villagers he has let pass in a row.</summary>
    public int PartiesMissed { get; set; }
}

/// <summary>What binds two players. <paramref name="Kind"/> is "friend", "pending" for an own request or "invitation" for one received.</summary>
internal sealed record Tie(string Kind, int Closeness = 0);

/// <summary>Making friends, finding players, and growing closer.</summary>
internal sealed class Friends(
    Store store,
    Players players,
    Villagers villagers,
    GameData data,
    Notices notices,
    Courier courier,
    Deeds deeds,
    Boards boards,
    Couples couples) : ICalls, IMatchWatcher, IFarewell
{
    private const int MostFriends = 300;

    /// <summary>Requests of others beyond this number push out the oldest ones.</summary>
    private const int MostInvitations = 100;

    /// <summary>The notices of a request, and of the yes to it.</summary>
    private const string Asked = "add_friend";
    private const string Accepted = "accept_friend";

    public void Register(CallTable table)
    {
        table.Post("p/ex/Client/GetFriendsList", ["for_friend_leaderboard"], call => List(call.PlayerId, 0, int.MaxValue));
        table.Post("p/ex/Client/GetFriendsListPaging", ["page_index", "page_size"], call => List(call.PlayerId, call.Number("page_index"), Math.Clamp(call.Number("page_size"), 1, 100)));
        table.Post("v1/api/pf/friend", ["type", "friend_playfab_id", "tie"], Act);
    }

    public bool AreFriends(string one, string other) => store.Of<FriendBook>(one).Ties.GetValueOrDefault(other)?.Kind == "friend";

    public bool AreInOneClan(string one, string other) => players.Get(one) is { ClanId.Length: > 0 } member && players.Get(other)?.ClanId == member.ClanId;

    /// <summary>Whether the other one waits for the player's answer.</summary>
    public bool IsAsked(string playerId, string other) => store.Of<FriendBook>(playerId).Ties.GetValueOrDefault(other)?.Kind == "invitation";

    public void Forget(Player player)
    {
        foreach (var other in store.Of<FriendBook>(player.Id).Ties.Keys)
            store.Of<FriendBook>(other).Ties.Remove(player.Id);
    }

    /// <summary>Brings two friends closer to each other.</summary>
    public void BringCloser(string one, string other, int points)
    {
        if (AreFriends(one, other))
        {
            Grow(one, other);
            Grow(other, one);
        }

        void Grow(string from, string to)
        {
            var ties = store.Of<FriendBook>(from).Ties;
            ties[to] = ties[to] with { Closeness = ties[to].Closeness + points };
        }
    }

    public void Played(Player player, MatchOutcome outcome)
    {
        var together = outcome.Others.Where(other => AreFriends(player.Id, other)).ToList();
        foreach (var friend in together)
        {
            // Each of two people tells of the match, so each tells of one half.
            var points = data.Economy.Match.FriendshipForAMatchTogether;
            BringCloser(player.Id, friend, players.Get(friend) is { IsVillager: true } ? points : points / 2);
        }

        if (together.Count > 0)
            deeds.Note(player, "PlayWithFriend");
    }

    /// <summary>Lets somebody ask for a player's friendship.</summary>
    public void Ask(Player sender, Player receiver)
    {
        foreach (var (id, _) in store.Of<FriendBook>(receiver.Id).Ties.Where(tie => tie.Value.Kind == "invitation").SkipLast(MostInvitations - 1).ToList())
        {
            store.Of<FriendBook>(receiver.Id).Ties.Remove(id);
            store.Of<FriendBook>(id).Ties.Remove(receiver.Id);
        }

        Tie(sender.Id, receiver.Id, "pending");
        Tie(receiver.Id, sender.Id, "invitation");
        Tell(receiver.Id, Asked, sender);
    }

    private void Tie(string one, string other, string kind)
    {
        var ties = store.Of<FriendBook>(one).Ties;
        ties[other] = new Tie(kind, ties.GetValueOrDefault(other)?.Closeness ?? 0);
    }

    private void Tell(string playerId, string code, Player from) =>
        notices.Send(playerId, code, new JsonObject { ["From"] = from.Id, ["DisplayName"] = from.DisplayName, ["Nickname"] = from.Nickname, ["Image"] = from.Avatar });

    private Reply List(string playerId, int page, int size) => new JsonObject
    {
        ["Friends"] = new JsonArray([.. store.Of<FriendBook>(playerId).Ties
            .Select(tie => (players.Get(tie.Key), tie.Value)).Where(pair => pair.Item1 is not null)
            .Page(page, size).Select(pair => Describe(pair.Item1!, pair.Value))]),
    };

    private JsonObject Describe(Player friend, Tie tie) => new()
    {
        ["FriendPlayFabId"] = friend.Id,
        ["TitleDisplayName"] = friend.DisplayName,
        ["Username"] = friend.DisplayName,
        ["Nickname"] = friend.Nickname,
        ["Avatar"] = friend.Avatar,
        ["Tags"] = new JsonArray(tie.Kind),
        ["IntimatePoint"] = tie.Closeness,
        ["WeddingRingId"] = couples.RingOf(friend),
        ["trophy"] = friend.Trophy,
        ["rich"] = boards.Total(friend, "Rich"),
        ["attractive"] = boards.Total(friend, "Attractive"),
        ["frame"] = friend.FrameAndBadge(),
    };

    private Reply Act(Call call)
    {
        var me = players.Get(call.PlayerId)!;
        if (players.Get(call.Text("friend_playfab_id")) is not { } other || other.Id == me.Id)
            return Reply.Refuse("404");
        var tie = store.Of<FriendBook>(me.Id).Ties.GetValueOrDefault(other.Id);
        switch (call.Text("type"))
        {
            case "1" when tie?.Kind == "invitation":
                // both have asked at the same time
                Befriend(me, other);
                Tell(me.Id, Accepted, other);
                return new JsonObject { ["tie"] = "friend" };
            case "1" when tie is null && store.Of<FriendBook>(me.Id).Ties.Values.Count(other => other.Kind != "invitation") >= MostFriends:
                return Reply.Refuse("FRIEND_LIST_FULL");
            case "1" when tie is null:
                Ask(me, other);
                if (other.IsVillager)
                {
                    villagers.Call(other.Id);
                    Befriend(other, me);
                }

                return Reply.Done;
            case "2" when tie?.Kind == "invitation":
                Befriend(me, other);
                store.Of<FriendBook>(me.Id).Refusals = 0;
                return Reply.Done;
            // who takes back a request doesn't end the friendship that has come of it meanwhile
            case "-1" when tie?.Kind == "friend" && call.Text("tie") == "pending":
                return Reply.Refuse("FRIEND_REQUEST_ACCEPTED");
            case "-1" when tie is not null:
                if (other.IsVillager)
                {
                    store.Of<FriendBook>(me.Id).Declined.Add(other.Id);
                    store.Of<FriendBook>(me.Id).Refusals += tie.Kind == "invitation" ? 1 : 0;
                }

                store.Of<FriendBook>(me.Id).Ties.Remove(other.Id);
                store.Of<FriendBook>(other.Id).Ties.Remove(me.Id);
                notices.Recall(me.Id, tie.Kind == "friend" ? Accepted : Asked, other.Id);
                Tell(other.Id, "delete_friend", me);
                if (tie.Kind != "pending")
                    courier.Tell(other, "FRIENDS_NEWS", tie.Kind == "friend" ? "FRIENDSHIP_ENDED" : "FRIEND_REQUEST_DECLINED", me);
                return Reply.Done;
            case "2" when tie?.Kind != "friend":
                return Reply.Refuse("FRIEND_REQUEST_GONE");
            case "1" or "2" or "-1":
                // what the player wants is so already
                return Reply.Done;
            default:
                return Reply.Refuse("400");
        }
    }

    private void Befriend(Player accepter, Player sender)
    {
        notices.Recall(accepter.Id, Asked, sender.Id);
        Tie(accepter.Id, sender.Id, "friend");
        Tie(sender.Id, accepter.Id, "friend");
        Tell(sender.Id, Accepted, accepter);
        deeds.Note(accepter, "MakeFriend");
        deeds.Note(sender, "MakeFriend");
    }
}
