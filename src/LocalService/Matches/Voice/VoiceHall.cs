/*
 * Accepts a web socket for each listener of a match and forwards voice packets and room news
 * between them. Enter admits the client by its token, registers a Guest in the match's Hall, and
 * then lets Pump send while Listen receives. Text messages go to Move, which joins or leaves
 * rooms; binary ones go to Relay, which asks the match for the hearers of each packet anew. Nobody
 * writes to another's socket directly: news and packets are queued at the Guest, and its own Pump
 * sends them.
 */
using System.Buffers;
using System.Collections.Concurrent;
using System.Net.WebSockets;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Threading.Channels;
using Microsoft.AspNetCore.Http;

namespace Duskhollow.LocalService;

/// <summary>
/// Carries voices between the players of a match. What somebody says into a room reaches only those whom the match lets
/// hear it, whatever the clients have joined. A party that watches one of them has a room of its own.
/// </summary>
internal sealed class VoiceHall(MatchService matches, OpenLines lines, ServiceOptions options)
{
    /// <summary>
    /// Limits a whole message, however many fragments it comes in. One of exactly 4096 bytes still
    /// passes; a longer one ends the connection.
    /// </summary>
    private const int LongestPacket = 4096;

    /// <summary>The name of a voice whose owner the others don't learn.</summary>
    private const string Hidden = "hidden";

    /// <summary>
    /// First part of a party room's name; the second is the SeatId of the watched player. Match
    /// rooms are named by a VoiceChannel and the match id instead.
    /// </summary>
    private const string Party = "pwf";

    /// <summary>
    /// GetOrAdd may run its factory more than once when two clients arrive together. The Lazy makes
    /// sure that only one Open runs for a stored hall, so the match's events get a single
    /// subscription.
    /// </summary>
    private readonly ConcurrentDictionary<string, Lazy<Hall>> halls = new();

    /// <summary>Everybody whom one match's voices can reach. It is there as long as the match.</summary>
    private sealed class Hall
    {
        /// <summary>
        /// Used as a set; the value means nothing. Record equality here also covers the queue and
        /// Rooms, which compare by reference, so two connections of the same person are different
        /// keys.
        /// </summary>
        public ConcurrentDictionary<Guest, bool> Guests { get; } = new();

        /// <summary>How much each person may say; a voice needs fifty packets a second.</summary>
        public Budgets Budgets { get; } = new(perSecond: 75, reserve: 150);

        public IEnumerable<Guest> OthersIn(string room, Guest than) => Guests.Keys.Where(other => other != than && other.Rooms.ContainsKey(room));
    }

    /// <summary>A connection of a player, or of a friend at their seat. <paramref name="SeatId"/> is who sits there, <paramref name="Id"/> who listens.</summary>
    private sealed record Guest(int Seat, string SeatId, string Id, bool Watches)
    {
        /// <summary>
        /// When 200 messages wait, the oldest gives way, be it voice or news. At fifty packets a
        /// second that is four seconds of one voice, so a slow client loses sound but holds nobody
        /// up.
        /// </summary>
        private readonly Channel<(ReadOnlyMemory<byte> Bytes, bool IsText)> waiting =
            Channel.CreateBounded<(ReadOnlyMemory<byte>, bool)>(new BoundedChannelOptions(200) { FullMode = BoundedChannelFullMode.DropOldest });

        public ConcurrentDictionary<string, bool> Rooms { get; } = new();

        /// <summary>The players of a match don't see who looks over somebody's shoulder.</summary>
        public string NameIn(string room) => IsParty(room) ? Id : SeatId;

        public void Tell(JsonObject news) => waiting.Writer.TryWrite((Encoding.UTF8.GetBytes(news.ToJsonString()), true));

        public void Play(ReadOnlyMemory<byte> packet) => waiting.Writer.TryWrite((packet, false));

        public void Leave() => waiting.Writer.TryComplete();

        /// <summary>
        /// The only sender on this socket, which allows just one send at a time. It ends once Leave
        /// has closed the queue and the rest is sent, or when the request is aborted.
        /// </summary>
        public async Task Pump(WebSocket socket, CancellationToken gone)
        {
            await foreach (var (bytes, isText) in waiting.Reader.ReadAllAsync(gone))
                await socket.SendAsync(bytes, isText ? WebSocketMessageType.Text : WebSocketMessageType.Binary, true, gone);
        }
    }

    public async Task Enter(HttpContext context)
    {
        var matchId = (string?)context.Request.RouteValues["match"] ?? "";
        if (!context.WebSockets.IsWebSocketRequest || matches.Admit(matchId, context.Request.Query["accessToken"]) is not var (runner, seat, watches, id))
        {
            options.Tell("The voice hall turned a client away: its token opens no running match.");
            context.Response.StatusCode = StatusCodes.Status403Forbidden;
            return;
        }

        using var socket = await context.WebSockets.AcceptWebSocketAsync(new WebSocketAcceptContext
        {
            KeepAliveInterval = TimeSpan.FromSeconds(5),
            KeepAliveTimeout = TimeSpan.FromSeconds(20),
        });
        using var entry = lines.Add(id, context.Abort);
        // The answer may have changed while the socket was being accepted, so it is asked again
        // now that the line is registered and can be aborted.
        if (matches.Admit(matchId, context.Request.Query["accessToken"]) is null)
            return;
        var hall = halls.GetOrAdd(matchId, _ => new(() => Open(runner))).Value;
        var guest = new Guest(seat, runner.Do(match => match.Players[seat].Card.PlayerId) ?? "", id, watches);

        // whoever comes again has lost his line, whether that shows already or not
        foreach (var older in hall.Guests.Keys.Where(older => older.Id == id))
            Leave(hall, older);
        hall.Guests[guest] = true;
        var sending = guest.Pump(socket, context.RequestAborted);
        try
        {
            await Listen(socket, runner, hall, guest, context.RequestAborted);
        }
        catch (Exception error) when (error is WebSocketException or OperationCanceledException or JsonException)
        {
            // gone without a word, or with a wrong one
        }
        finally
        {
            Leave(hall, guest);
        }

        // The socket is disposed on return, so Pump must have finished by then. The empty
        // continuation keeps its failure from being thrown here.
        await sending.ContinueWith(static _ => { }, TaskScheduler.Default);
    }

    private static void Leave(Hall hall, Guest guest)
    {
        // Both a newer connection and the guest's own Enter may call this. Only the call that
        // really removes the guest goes on, so the others hear of the leaving once.
        if (!hall.Guests.TryRemove(guest, out _))
            return;
        guest.Leave();
        foreach (var room in guest.Rooms.Keys)
            Announce(hall, guest, "left", room);
    }

    private static void Announce(Hall hall, Guest who, string what, string room)
    {
        foreach (var other in hall.OthersIn(room, who))
            other.Tell(new JsonObject { [what] = room, ["member"] = who.NameIn(room) });
    }

    /// <summary>
    /// The name needs 1 + packet[0] bytes. In a packet of 10 bytes a first byte of 9 just fits and
    /// leaves no voice; 10 gives null.
    /// </summary>
    private static string? RoomOf(ReadOnlySpan<byte> packet) =>
        packet.Length > 1 && packet[0] < packet.Length ? Encoding.UTF8.GetString(packet.Slice(1, packet[0])) : null;

    // computer players have no voice, but one sees that they talk
    private Hall Open(MatchRunner runner)
    {
        var hall = new Hall();
        runner.Ended += (ended, isClosed) => _ = isClosed && halls.TryRemove(ended.Id, out _);
        runner.Do(match => match.Talked += (speaker, audience, letters) =>
        {
            // The length of speech is guessed from the text: 28 letters give 2 seconds, 5 letters
            // are raised to 0.6, and 84 or more stay at 6.
            var news = new JsonObject
            {
                ["talks"] = $"{match.ChannelOf(speaker)}-{match.Id}",
                ["member"] = match.IsUnnamed(speaker) ? Hidden : match.Players[speaker.Index].Card.PlayerId,
                ["seconds"] = Math.Clamp(letters / 14.0, 0.6, 6),
                ["at"] = Environment.TickCount64 / 1000.0,
            };
            // Chosen by seat alone, so friends who watch at a seat get it too, whatever rooms they
            // have joined.
            foreach (var guest in hall.Guests.Keys.Where(guest => audience.Contains(guest.Seat)))
                guest.Tell((JsonObject)news.DeepClone());
        });
        return hall;
    }

    private static async Task Listen(WebSocket socket, MatchRunner runner, Hall hall, Guest guest, CancellationToken gone)
    {
        var buffer = ArrayPool<byte>.Shared.Rent(LongestPacket);
        try
        {
            while (true)
            {
                var length = 0;
                ValueWebSocketReceiveResult part;
                do
                {
                    // The rented array may be longer than asked for, so the constant is the
                    // measure and not the array's length.
                    if (length == LongestPacket)
                        return;
                    part = await socket.ReceiveAsync(buffer.AsMemory(length, LongestPacket - length), gone);
                    length += part.Count;
                }
                while (!part.EndOfMessage);

                if (part.MessageType == WebSocketMessageType.Close)
                    return;
                if (part.MessageType == WebSocketMessageType.Text)
                    Move(Encoding.UTF8.GetString(buffer, 0, length), runner, hall, guest);
                else if (hall.Budgets.Take(guest.Id))
                    Relay(buffer.AsMemory(0, length), runner, hall, guest);
            }
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(buffer);
        }
    }

    private static void Move(string text, MatchRunner runner, Hall hall, Guest guest)
    {
        if (JsonNode.Parse(text) is not JsonObject wish)
            return;
        // The room is added before the members are listed and told. Two who join at the same
        // moment may thus hear of each other twice, but can't miss each other.
        if ((string?)wish["join"] is { } room && IsRoomOf(runner, guest, room) && guest.Rooms.Count < 10 && guest.Rooms.TryAdd(room, true))
        {
            guest.Tell(new JsonObject
            {
                ["joined"] = room,
                ["members"] = new JsonArray([.. hall.OthersIn(room, guest).Select(other => (JsonNode)other.NameIn(room))]),
            });
            Announce(hall, guest, "entered", room);
        }
        else if ((string?)wish["leave"] is { } left && guest.Rooms.TryRemove(left, out _))
        {
            Announce(hall, guest, "left", left);
        }
    }

    private static bool IsParty(string room) => room.StartsWith(Party + "-", StringComparison.Ordinal);

    /// <summary>
    /// Needs exactly two parts, so an id with a hyphen in it would match no room.
    /// </summary>
    private static bool IsRoomOf(MatchRunner runner, Guest guest, string room) =>
        room.Split('-') is [var name, var id] && (name == Party ? id == guest.SeatId : id == runner.Id && Enum.TryParse<VoiceChannel>(name, out _));

    // a packet begins with the length and the name of its room; on the way on, those of the speaker follow
    private static void Relay(ReadOnlyMemory<byte> packet, MatchRunner runner, Hall hall, Guest speaker)
    {
        if (RoomOf(packet.Span) is not { } room)
            return;
        if (IsParty(room))
        {
            if (speaker.Rooms.ContainsKey(room))
                Pass(packet, speaker.Id, hall.OthersIn(room, speaker));
            return;
        }

        if (speaker.Watches || !Enum.TryParse<VoiceChannel>(room.Split('-')[0], out var channel))
            return;
        // Both answers come from one visit to the match, so hearers and anonymity belong to the
        // same moment.
        var (hearers, isUnnamed) = runner.Do(match => (match.Speak(match.Seats[speaker.Seat], channel), match.IsUnnamed(match.Seats[speaker.Seat])));
        if (hearers is { Count: > 0 })
            Pass(packet, isUnnamed ? Hidden : speaker.Id, hall.OthersIn(room, speaker).Where(other => hearers.Contains(other.Seat)));
    }

    private static void Pass(ReadOnlyMemory<byte> packet, string speaker, IEnumerable<Guest> hearers)
    {
        var head = 1 + packet.Span[0];
        var name = Encoding.UTF8.GetBytes(speaker);
        // A copy is needed because Listen reuses its buffer for the next message. With the room
        // "Public-7" and the speaker "ann", head is 9; then come the byte 3, "ann" and the voice,
        // 4 bytes more than arrived. All hearers share this array.
        byte[] relayed = [.. packet.Span[..head], (byte)name.Length, .. name, .. packet.Span[head..]];
        foreach (var other in hearers)
            other.Play(relayed);
    }
}
