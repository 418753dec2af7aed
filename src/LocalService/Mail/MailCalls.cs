/*
 * Serves a player's mailbox and the reports about other players. Letters are listed until they are
 * too old, and opening one removes it and hands its contents to Rewards, whose haul is the answer.
 * Notes work in two steps: ListNotes remembers in NotesSeen how far the player has read, and the
 * delete call removes just that many. Report spends a daily ticket, gathers the reporters of a
 * target in his Today record and, when enough have come together, bans him for a while and lets
 * Tell inform everybody involved.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Reading and opening the post, and reporting players who spoil the game.</summary>
internal sealed class MailCalls(
    Store store,
    Players players,
    Rewards rewards,
    Post post,
    Today today,
    GameData data,
    Calendar calendar,
    MatchService matches,
    Notices notices) : ICalls
{
    /// <summary>Gifts wait this long.</summary>
    private const int DaysToOpen = 30;

    /// <summary>So many people have to report somebody on one day before he must pause.</summary>
    private const int ReportsForABan = 3;

    /// <summary>
    /// Any other reason sent with a report is kept as "other".
    /// </summary>
    private static readonly string[] Reasons = ["teamup", "insult", "snitch", "suicide", "sabotage", "bad_name", "bad_avatar", "cheat"];

    /// <summary>
    /// Used for the ban itself and, as 1,800,000 milliseconds, for the durations that the client is
    /// told.
    /// </summary>
    private static readonly TimeSpan Pause = TimeSpan.FromMinutes(30);

    public void Register(CallTable table)
    {
        table.Get("v1/api/pf/player/list-mail", ["page_index", "page_size"], List);
        table.Post("v1/api/pf/inventory/claim-gift", ["MailId"], Open);
        table.Get("v1/api/denounce/mail", ["language_server", "page_index", "page_size"], ListNotes);
        table.Delete("v1/api/denounce/mail", [], call =>
        {
            // what has come since the last look stays
            var box = store.Of<Mailbox>(call.PlayerId);
            // New notes are added at the end, so the seen ones are the first: with 5 notes and 3
            // seen, the last 2 stay. The minimum keeps RemoveRange within the list.
            box.Notes.RemoveRange(0, Math.Min(box.NotesSeen, box.Notes.Count));
            box.NotesSeen = 0;
            return Reply.Done;
        });
        table.Post("v1/api/denounce", ["target_id", "denounce_id", "match_id", "ticket_name", "second_target_id", "other_reason_message"], Report);
    }

    private static IEnumerable<T> Page<T>(Call call, IEnumerable<T> all)
    {
        // whoever has scrolled down reads all of it anew
        var size = Math.Clamp(call.Number("page_size"), 1, 300);
        return all.Page(call.Number("page_index"), size);
    }

    // what can't be opened any more is no use to anybody
    private Reply List(Call call) => new JsonArray([.. Page(call, store.Of<Mailbox>(call.PlayerId).Letters.Where(letter => !IsTooOld(letter))).Select(letter => new JsonObject
    {
        ["id"] = letter.Id,
        ["code"] = (int)letter.Kind,
        ["time"] = letter.Sent.UtcDateTime.ToString("dd/MM/yyyy HH:mm:ss", CultureInfo.InvariantCulture),
        ["senderId"] = letter.SenderId,
        ["senderName"] = letter.SenderName,
        ["title"] = letter.Title,
        ["message"] = letter.Message,
        ["gift"] = letter.Gift.DeepClone(),
    })]);

    /// <summary>
    /// A letter that hasn't arrived yet has no date, and the comparison with null is false, so it
    /// can't be too old. One that arrived at noon on day 1 can still be opened at noon on day 31.
    /// </summary>
    private bool IsTooOld(Letter letter) => letter.Arrived?.AddDays(DaysToOpen) < calendar.Now;

    private Reply Open(Call call)
    {
        var letters = store.Of<Mailbox>(call.PlayerId).Letters;
        if (letters.FirstOrDefault(letter => letter.Id == call.Text("MailId")) is not { } letter)
            return Reply.Refuse("CLAIM_FAILED");
        if (IsTooOld(letter))
            return Reply.Refuse("MAIL_EXPIRED");
        // Removed before anything is given, so asking again with the same id finds no letter and
        // gives nothing twice.
        letters.Remove(letter);

        // the box of a star sign opens in the receiver's hands, like every other one
        if (letter is { Kind: LetterKind.GiftBox, Contents: [var box] } && rewards.IsSignBox(box.Id))
            return rewards.OpenSignBox(call.PlayerId, box.Id);
        // One haul gathers all the gifts and turns into the reply by its implicit conversion; a
        // letter without contents gives an empty one.
        var haul = new Haul();
        foreach (var reward in letter.Contents)
            rewards.Give(call.PlayerId, reward.Id, reward.Quantity, haul, reward.Days);
        return haul;
    }

    private Reply ListNotes(Call call)
    {
        var box = store.Of<Mailbox>(call.PlayerId);
        var page = Page(call, box.Notes).ToList();
        // Marks how far the player has read: if the last note of the page has index 19, 20 are
        // seen. The maximum keeps the mark when an earlier page is fetched again, and an empty
        // page has no last note to look for.
        if (page.Count > 0)
            box.NotesSeen = Math.Max(box.NotesSeen, box.Notes.IndexOf(page[^1]) + 1);
        return new JsonArray([.. page.Select(note => new JsonObject
        {
            ["title"] = note.Title,
            ["message"] = note.Message,
            ["dictionary"] = note.Values.DeepClone(),
            ["created_ts"] = note.Made.ToUnixTimeSeconds(),
        })]);
    }

    /// <summary>Only who has met somebody in a match can say how he plays.</summary>
    private bool HavePlayed(string matchId, params Player[] people) =>
        people.All(player => matches.IsIn(player.Id, matchId) || store.Of<MatchLog>(player.Id).Matches.Exists(match => match.Id == matchId));

    /// <summary>Brings the outcome of reports: at once to whoever is there, as a note to the others.</summary>
    private void Tell(Player reader, string outcome, Player target)
    {
        // Read from the target's record of the day, so Report must set ReportedFor before it calls
        // this.
        var reason = "mail_" + today.Of(target.Id).ReportedFor;
        if (notices.Reaches(reader.Id))
        {
            var length = (long)Pause.TotalMilliseconds;
            notices.Send(reader.Id, "player_report_mail", new JsonObject
            {
                ["Type"] = outcome, ["ExtCode"] = outcome, ["targetDisplayName"] = target.DisplayName, ["reasonId"] = reason,
                ["lockRankDuration"] = length, ["lockQuickDuration"] = length, ["ts"] = calendar.Now.ToUnixTimeMilliseconds(),
            });
        }
        else if (reader == target)
        {
            post.Note(reader.Id, "MAIL_REPORT_TITLE_WARNING", "MAIL_REPORT_BANNED", []);
        }
        else
        {
            post.Note(reader.Id, "MAIL_REPORT_TITLE_THANKS", "REPORT_HELPED", []);
        }
    }

    private Reply Report(Call call)
    {
        var me = players.Get(call.PlayerId)!;
        if (players.Get(call.Text("target_id")) is not { } target || target.Id == me.Id)
            return Reply.Refuse("CANNOT_REPORT_SELF");
        var day = today.Of(me.Id);
        var isVip = call.Text("ticket_name") == "VipTicket";
        var limit = isVip ? players.VipRule(me).ReportTicket : data.Economy.Daily.DailyReportTickets;
        // The two kinds of tickets are counted apart, each against its own daily limit.
        if ((isVip ? day.VipTicketsUsed : day.ReportTicketsUsed) >= limit)
            return Reply.Refuse("Not_Enough_Report_Ticket");
        (day.VipTicketsUsed, day.ReportTicketsUsed) = isVip ? (day.VipTicketsUsed + 1, day.ReportTicketsUsed) : (day.VipTicketsUsed, day.ReportTicketsUsed + 1);
        // The order matters: Add runs only for a person whom the reporter has met in that match,
        // and returns false for a second report by the same player. The count is compared for
        // equality, so the third reporter sets off the ban and a fourth doesn't start it anew.
        if (!target.IsVillager
            && HavePlayed(call.Text("match_id"), me, target)
            && today.Of(target.Id).ReportedBy.Add(me.Id)
            && today.Of(target.Id).ReportedBy.Count == ReportsForABan)
        {
            // The reason given by the last of the three reporters is the one that counts.
            today.Of(target.Id).ReportedFor = Reasons.Contains(call.Text("denounce_id")) ? call.Text("denounce_id") : "other";
            foreach (var queue in new[] { "QuickMatch", "TextMatch", "RankMatch" })
                target.MatchBans[queue] = calendar.Now + Pause;
            Tell(target, "MAIL_REPORT_BANNED", target);
            foreach (var reporter in today.Of(target.Id).ReportedBy)
                Tell(players.Get(reporter)!, "MAIL_REPORT_SUCCESS", target);
        }

        // Also the answer when the report didn't count, for example against a villager; the ticket
        // is spent all the same.
        return Reply.Done;
    }
}
