using System.Collections.Frozen;

namespace Duskhollow.LocalService;

/// <summary>
/// Turns the clients' requests into deeds in a match. What a request says about its sender is ignored: the seat comes
/// from the connection. Only a line says for whom it was meant: what was whispered at night isn't told to the village
/// when it comes late. Each entry names the keys that its body may have, and answers why the deed was refused.
/// </summary>
internal static class Requests
{
    private sealed record Form(string[] Keys, Func<Match, Seat, Body, string?> Run);

    /// <summary>The values of a request: a map, or a single one under the empty key.</summary>
    private sealed class Body(IReadOnlyDictionary<string, object?> values)
    {
        public int Number(string key = "") =>
            values.GetValueOrDefault(key) is { } value and (sbyte or byte or short or ushort or int or uint or long or <= (ulong)int.MaxValue)
                && Convert.ToInt64(value, null) is >= int.MinValue and <= int.MaxValue and var number
                ? (int)number : -1;

        public string Text(string key = "") => values.GetValueOrDefault(key) as string ?? "";
    }

    private static readonly FrozenDictionary<ClientOpCode, Form> Forms = new Dictionary<ClientOpCode, Form>
    {
        [ClientOpCode.InfoPing] = new([""], (match, seat, _) => Always(() => match.Ping(seat))),
        [ClientOpCode.InfoReady] = new([""], (match, seat, _) => Always(() => match.Ready(seat))),
        [ClientOpCode.ActionVillagerVote] = new([""], (match, seat, body) => match.Vote(seat, body.Number())),
        [ClientOpCode.ActionZazovudaVote] = new([""], (match, seat, body) => match.PackVote(seat, body.Number())),
        [ClientOpCode.ActionJoinVoiceMic] = new([""], (match, seat, body) => match.TakeMicrophone(seat, body.Number())),
        [ClientOpCode.ActionLeaveVoiceMic] = new([""], (match, seat, body) => match.LeaveMicrophone(seat, body.Number())),
        [ClientOpCode.ActionBlasterBombHolderPassBomb] = new([""], (match, seat, body) => match.PassBomb(seat, body.Number())),
        [ClientOpCode.ActionCastAbility] = new(["ability", "targetIndex1", "targetIndex2", "targetGangCode", "targetRoleCode", "targetDayCount"], (match, seat, body) =>
            match.Cast(seat, new Cast(
                (AbilityCode)body.Number("ability"),
                body.Number("targetIndex1"),
                body.Number("targetIndex2"),
                body.Number("targetRoleCode"),
                body.Number("targetDayCount")))),
        [ClientOpCode.ActionSelfSuicidal] = new([""], (match, seat, body) => body.Number() == seat.Index ? Always(() => match.Leave(seat)) : "not the own seat"),
        [ClientOpCode.ActionReportSuicidal] = new([""], (match, seat, body) => body.Text() == seat.PlayerId ? Always(() => match.Leave(seat)) : "not the own id"),
        [ClientOpCode.ActionShowEmoji] = new(["seatIdx", "emoticonName", "isDead"], (match, seat, body) => match.ShowEmoji(seat, body.Text("emoticonName"))),
        [ClientOpCode.ActionThrowStuff] = new(["seatIdxFrom", "seatIdxTo", "itemId", "quantity"], (match, seat, body) =>
            match.Throw(seat, body.Number("seatIdxTo"), body.Text("itemId"), body.Number("quantity"))),
        [ClientOpCode.ActionSendMessage] = new(["message", "seatIdx", "isDead", "isHideSeat", "stage", "chanel", "timestamp", "snitchingStatus"], (match, seat, body) =>
            body.Number("chanel") == -1 || match.IsStillMeant(seat, (VoiceChannel)body.Number("chanel"))
                ? match.Say(seat, body.Text("message")) : "meant for another room"),
        [ClientOpCode.FetchPacketSentToMe] = new(["lastReceivedPacketId", "fetchSize"], (_, _, _) => "answered by the connection"),
    }.ToFrozenDictionary();

    /// <summary>The operation that a client names, by name or number; null when there is none.</summary>
    public static ClientOpCode? Read(object? operation) =>
        operation is string name && Enum.TryParse<ClientOpCode>(name, out var code) && Enum.IsDefined(code) ? code
        : operation is byte number && Enum.IsDefined((ClientOpCode)number) ? (ClientOpCode)number
        : null;

    /// <summary>Whether a body has only keys that belong to the operation.</summary>
    public static bool Knows(ClientOpCode operation, IEnumerable<string> keys) => keys.All(Forms[operation].Keys.Contains);

    public static string? Run(Match match, Seat seat, ClientOpCode operation, IReadOnlyDictionary<string, object?> body)
    {
        match.Notice(seat);
        return Forms[operation].Run(match, seat, new Body(body));
    }

    /// <summary>A page request: the number of the last packet that arrived, and how many may come.</summary>
    public static (int After, int Size) ReadPage(IReadOnlyDictionary<string, object?> body)
    {
        var page = new Body(body);
        return (Math.Max(0, page.Number("lastReceivedPacketId")), Math.Clamp(page.Number("fetchSize"), 1, 500));
    }

    private static string? Always(Action deed)
    {
        deed();
        return null;
    }
}
