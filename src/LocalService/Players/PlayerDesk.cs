/*
 * Answers questions that matches and sockets have about players, and books what a match does to
 * them: pay, letters, stakes and thrown items. Most methods wrap their work in store.Run and hand
 * back plain values or cards, because a Player may be used only inside the piece of work that
 * fetched him. A stake moves gold from the Purse into a MatchStake through Stake, and EndStake or
 * GiveStakesBack closes it again.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http;

namespace Duskhollow.LocalService;

/// <summary>Gold that a player has put aside for a ranked match while he searches for it.</summary>
internal sealed class MatchStake : Entity
{
    /// <summary>
    /// The sum of what is put aside at the moment; EndStake removes the whole record once this
    /// reaches 0.
    /// </summary>
    public int Gold { get; set; }
}

/// <summary>Lets the matches and sockets look into the players' book. Every question is a piece of work of its own.</summary>
internal sealed class PlayerDesk(
    Store store,
    Players players,
    MatchPayments payments,
    Boards boards,
    GameData data,
    FreshGifts gifts,
    Deeds deeds,
    Post post,
    Notices notices) : IPlayers
{
    /// <summary>
    /// Pay sends the letter under this title and ToldOfLoss finds it again by the same title, so
    /// both must use this constant.
    /// </summary>
    private const string LostMatch = "MAIL_MATCH_LOST_TITLE";

    public PlayerCard? Find(string playerId) => store.Run(() => players.Look(playerId) is { } player ? CardOf(player) : null);

    /// <summary>
    /// Status 409, a log-in on another device since, gives null just like 401, although SignIn has
    /// filled in the id by then.
    /// </summary>
    public string? FromAccessToken(string? token) => players.SignIn(token, out var playerId) == StatusCodes.Status200OK ? playerId : null;

    public MatchPay Pay(string playerId, MatchOutcome outcome) => store.Run(() =>
    {
        // Villagers and unknown ids earn nothing here; a villager's result goes through Count,
        // which in turn passes over people.
        if (players.Get(playerId) is not { IsVillager: false } player)
            return new MatchPay(0, 0, 0, 0);
        // Knows is asked before Pay runs, so the answer can't be coloured by this very payment.
        if (outcome.LostUnseen && !payments.Knows(playerId, outcome.MatchId))
            post.Send(playerId, LetterKind.Notice, LostMatch, "MAIL_MATCH_LOST_MESSAGE", [], []);
        return payments.Pay(player, outcome);
    });

    public void Count(string villagerId, MatchOutcome outcome) => store.Run(() =>
    {
        if (players.Get(villagerId) is { IsVillager: true } villager)
            payments.Count(villager, outcome);
    });

    public void ToldOfLoss(string playerId) => store.Run(() => store.Of<Mailbox>(playerId).Letters.RemoveAll(static letter => letter.Title == LostMatch));

    public void Tell(string playerId, LateReward reward) => store.Run(() => notices.Leave(playerId, "player_late_reward", new JsonObject
    {
        ["AdditionalData"] = new JsonObject
        {
            ["matchId"] = reward.MatchId,
            ["isWin"] = reward.Won,
            ["playerRole"] = reward.Role,
            ["winGang"] = reward.Winner,
            ["exp"] = reward.Pay.Experience,
            ["gold"] = reward.Pay.Gold,
            ["trophy"] = reward.Pay.Trophy,
            ["rank_point"] = reward.Pay.RankPointChange,
            ["lsNewbieSkin"] = JsonSerializer.SerializeToNode(reward.Pay.Clothes),
            ["eventReward"] = JsonSerializer.SerializeToNode(reward.Pay.EventMoney),
        }.ToJsonString(),
    }));

    /// <summary>
    /// Spending comes first, so a purse with too little gold leaves the stake as it was. Stakes add
    /// up: 100 and then 50 make 150.
    /// </summary>
    public bool Stake(string playerId, int gold) => store.Run(() =>
    {
        if (!store.Of<Purse>(playerId).Spend("GL", gold))
            return false;
        store.Of<MatchStake>(playerId).Gold += gold;
        return true;
    });

    public void EndStake(string playerId, int gold, bool matchCame) => store.Run(() =>
    {
        // Asking for more than is put aside changes nothing, so gold can't come back twice for one
        // stake.
        if (store.Find<MatchStake>(playerId) is not { } stake || stake.Gold < gold)
            return;
        // With 150 put aside, ending 100 without a match returns 100 and leaves 50; if the match
        // came, the 100 leave the stake and the purse gets nothing.
        if (!matchCame)
            store.Of<Purse>(playerId).Return("GL", gold);
        stake.Gold -= gold;
        if (stake.Gold == 0)
            store.Remove<MatchStake>(playerId);
    });

    public void GiveStakesBack() => store.Run(() =>
    {
        // The copy is needed because EndStake removes stakes while this loop runs.
        foreach (var stake in store.All<MatchStake>().ToArray())
            EndStake(stake.Id, stake.Gold, matchCame: false);
    });

    /// <summary>
    /// Only the first player's book is read; no tie there, or one of another kind, means false.
    /// </summary>
    public bool AreFriends(string playerId, string otherId) => store.Run(() => store.Of<FriendBook>(playerId).Ties.GetValueOrDefault(otherId)?.Kind == "friend");

    public bool Throw(string playerId, string targetId, string itemId, int quantity)
    {
        // Whatever isn't of class "throw", unknown items included, is handled as a fresh gift.
        if (data.Catalogue.Find(itemId)?.Class != "throw")
            return gifts.Take(playerId, new FreshGift(targetId, itemId, quantity));
        return store.Run(() =>
        {
            // The purse is asked last, so a wrong quantity or an unknown player costs no item.
            if (quantity != 1 || players.Get(playerId) is not { } player || !store.Of<Purse>(playerId).Take(itemId, 1))
                return false;

            // it counts at once: much is thrown when the match is over and paid
            deeds.Note(player, "ThrowWeapon");
            if (itemId == "tomato")
                deeds.Note(player, "ThrowTomato");
            return true;
        });
    }

    /// <summary>
    /// Gender 10 (both) shows as "Male", and LastRole is 0 for a player without logged matches.
    /// </summary>
    private PlayerCard CardOf(Player player) => new(
        player.Id,
        player.DisplayName,
        players.LevelOf(player),
        players.VipOf(player),
        player.Trophy,
        player.Server,
        player.Avatar,
        player.Frame,
        JsonSerializer.Serialize(player.Wardrobe),
        player.Wardrobe.Gender == 0 ? "Female" : "Male")
    {
        Badge = player.Badge,
        HasCrown = boards.HasCrown(player),
        Matches = player.Matches.Total,
        LastRole = store.Find<MatchLog>(player.Id)?.Matches.FirstOrDefault()?.Role ?? 0,
    };
}
