using System.Globalization;
using System.Threading.Channels;
using Microsoft.AspNetCore.Http.Connections;
using Microsoft.AspNetCore.SignalR;

namespace Duskhollow.LocalService;

/// <summary>
/// The connection of one player, or of a friend who watches, to a match. The address names the match, the token says
/// who it is.
/// </summary>
internal sealed class MatchHub(MatchService matches, OpenLines lines, ServiceOptions options) : Hub
{
    /// <summary>Where this connection sits. Only players have a say; friends look over their shoulder.</summary>
    private sealed record Place(MatchRunner Runner, int Seat, bool Watches, Line Line, IDisposable Entry, Numbering Deeds);

    /// <summary>
    /// After a break a client sends again whatever it has no answer to. It says which program it is and which number its
    /// next deed has, so that each counts once. One that says nothing is taken at its word.
    /// </summary>
    private sealed class Numbering(string? said)
    {
        private int next = int.TryParse(said?.Split(' ').ElementAtOrDefault(1), NumberStyles.None, null, out var first) ? first : -1;

        public string Program { get; } = said?.Split(' ')[0] ?? "";

        /// <summary>The number of the deed that has just come; -1 when they have none.</summary>
        public int Next() => next < 0 ? -1 : next++;
    }

    /// <summary>Sends packets to one connection in the order in which they were made. One that doesn't read them ends.</summary>
    private sealed class Line(ISingleClientProxy client, Action end) : IDisposable
    {
        private const int MostWaiting = 2000;

        private readonly Channel<PacketSentToPlayer> waiting = Channel.CreateBounded<PacketSentToPlayer>(MostWaiting);

        public void Post(PacketSentToPlayer packet)
        {
            if (!waiting.Writer.TryWrite(packet))
                end();
        }

        public async Task Pump()
        {
            await foreach (var packet in waiting.Reader.ReadAllAsync())
                await client.SendAsync(packet.TargetChannel, packet.Packet is MatchDropped ? MatchDropped.Lost : packet);
        }

        public void Dispose() => waiting.Writer.TryComplete();
    }

    private Place? Seated
    {
        get => Context.Items.TryGetValue(nameof(Place), out var place) ? (Place?)place : null;
        set => Context.Items[nameof(Place)] = value;
    }

    public override async Task OnConnectedAsync()
    {
        var request = Context.GetHttpContext()!.Request;
        var (matchId, token) = ((string?)request.RouteValues["match"] ?? "", (string?)request.Query["accessToken"]);
        if (matches.Admit(matchId, token) is not var (runner, seat, watches, personId))
        {
            if (matches.Farewell(matchId, token) is { } reason)
            {
                await Clients.Caller.SendAsync(MatchDropped.Channel, reason);
                return;
            }

            options.Tell("The match hub turned a client away: its token opens no running match.");
            Context.Abort();
            return;
        }

        var line = new Line(Clients.Caller, Context.Abort);
        Seated = new Place(runner, seat, watches, line, lines.Add(personId, Context.Abort), new Numbering(request.Headers["x-vlm-deeds"]));
        if (matches.Admit(matchId, token) is null)
        {
            Context.Abort();
            return;
        }

        runner.Do(match =>
        {
            if (watches)
            {
                match.StreamOf(match.Seats[seat]).Watched += line.Post;
                runner.Audience++;
                return;
            }

            match.StreamOf(match.Seats[seat]).Sent += line.Post;
            match.Notice(match.Seats[seat]);
        });
        _ = line.Pump();
    }

    public override Task OnDisconnectedAsync(Exception? exception)
    {
        if (Seated is { } place)
        {
            place.Runner.Do(match =>
            {
                match.StreamOf(match.Seats[place.Seat]).Sent -= place.Line.Post;
                match.StreamOf(match.Seats[place.Seat]).Watched -= place.Line.Post;
                place.Runner.Audience -= place.Watches ? 1 : 0;
            });
            place.Line.Dispose();
            place.Entry.Dispose();
        }

        return Task.CompletedTask;
    }

    // each answers why it was refused, or nothing

    public Task<string?> OnPacketInt(object? operation, int data) => Take(operation, new Dictionary<string, object?> { [""] = data });

    public Task<string?> OnPacketString(object? operation, string data) => Take(operation, new Dictionary<string, object?> { [""] = data });

    public Task<string?> OnPacketDict(object? operation, Dictionary<string, object?> data) => Take(operation, data);

    private async Task<string?> Take(object? operation, Dictionary<string, object?> body)
    {
        if (Seated is not { } place)
            return Match.Over;
        var number = Requests.Read(operation) is ClientOpCode.InfoPing or ClientOpCode.FetchPacketSentToMe ? -1 : place.Deeds.Next();
        // what the others have to look at costs more, and so do long pages
        var price = Requests.Read(operation) switch
        {
            ClientOpCode.ActionThrowStuff or ClientOpCode.ActionSendMessage or ClientOpCode.ActionShowEmoji => 5,
            ClientOpCode.FetchPacketSentToMe => Math.Max(1, Requests.ReadPage(body).Size / 20),
            _ => 1,
        };
        await place.Runner.BudgetOf(place.Seat, place.Watches).Spend(price, Context.ConnectionAborted);
        if (Requests.Read(operation) is not { } code || !Requests.Knows(code, body.Keys))
        {
            options.Tell($"The match hub doesn't know the operation {operation} with {string.Join(", ", body.Keys)}.", unknown: true);
            return "unknown";
        }

        if (code == ClientOpCode.FetchPacketSentToMe)
        {
            var (after, size) = Requests.ReadPage(body);
            place.Runner.Do(match => place.Line.Post(match.StreamOf(match.Seats[place.Seat]).PageAfter(after, size)));
            return null;
        }

        if (place.Watches)
        {
            // a friend who comes back has missed when the stage began, and the player may be away
            if (code == ClientOpCode.InfoPing)
                place.Runner.Do(match => match.ShowTime(match.Seats[place.Seat]));
            return "only watches";
        }

        var refused = place.Runner.Do(match => match.Once(place.Seat, place.Deeds.Program, number, () => Requests.Run(match, match.Seats[place.Seat], code, body)));
        if (refused is not null)
            options.Tell($"Seat {place.Seat + 1} of match {place.Runner.Id} was refused {code}: {refused}.");
        return refused;
    }
}
