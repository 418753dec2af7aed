using System.Buffers;
using System.Collections.Concurrent;
using System.Net.WebSockets;
using System.Text;
using System.Text.Json.Nodes;
using System.Threading.Channels;
using Microsoft.AspNetCore.Http;

namespace Duskhollow.LocalService;

/// <summary>
/// Carries voices between the players of a match. What somebody says into a room reaches only those whom the match lets
/// hear it, whatever the clients have joined.
/// </summary>
internal sealed class VoiceHall(MatchService matches, ServiceOptions options)
{
    private const int LongestPacket = 4096;

    private readonly ConcurrentDictionary<string, ConcurrentDictionary<Guest, bool>> halls = new();

    /// <summary>A connection of a player, or of a friend at their seat.</summary>
    private sealed record Guest(int Seat, string Id, bool Watches)
    {
        private readonly Channel<(ReadOnlyMemory<byte> Bytes, bool IsText)> waiting =
            Channel.CreateBounded<(ReadOnlyMemory<byte>, bool)>(new BoundedChannelOptions(200) { FullMode = BoundedChannelFullMode.DropOldest });

        public ConcurrentDictionary<string, bool> Rooms { get; } = new();

        public void Tell(JsonObject news) => waiting.Writer.TryWrite((Encoding.UTF8.GetBytes(news.ToJsonString()), true));

        public void Play(ReadOnlyMemory<byte> packet) => waiting.Writer.TryWrite((packet, false));

        public void Leave() => waiting.Writer.TryComplete();

        public async Task Pump(WebSocket socket, CancellationToken gone)
        {
            await foreach (var (bytes, isText) in waiting.Reader.ReadAllAsync(gone))
            {
                await socket.SendAsync(bytes, isText ? WebSocketMessageType.Text : WebSocketMessageType.Binary, true, gone);
            }
        }
    }

    public async Task Enter(HttpContext context)
    {
        var matchId = (string?)context.Request.RouteValues["match"] ?? "";
        if (!context.WebSockets.IsWebSocketRequest || matches.Admit(matchId, context.Request.Query["accessToken"]) is not var (runner, seat, watches))
        {
            options.Tell("The voice hall turned a client away: its token opens no running match.");
            context.Response.StatusCode = StatusCodes.Status403Forbidden;
            return;
        }

        using var socket = await context.WebSockets.AcceptWebSocketAsync();
        var hall = halls.GetOrAdd(matchId, _ => Open(runner));
        var guest = new Guest(seat, runner.Do(match => match.Players[seat].Card.PlayerId) ?? "", watches);
        hall[guest] = true;
        var sending = guest.Pump(socket, context.RequestAborted);
        try
        {
            await Listen(socket, runner, hall, guest, context.RequestAborted);
        }
        catch (Exception error) when (error is WebSocketException or OperationCanceledException)
        {
            // gone without a word
        }
        finally
        {
            hall.TryRemove(guest, out _);
            guest.Leave();
            foreach (var room in guest.Rooms.Keys)
            {
                Announce(hall, guest, "left", room);
            }

            if (hall.IsEmpty)
            {
                halls.TryRemove(matchId, out _);
            }
        }

        await sending.ContinueWith(static _ => { }, TaskScheduler.Default);
    }

    private static void Announce(ConcurrentDictionary<Guest, bool> hall, Guest who, string what, string room)
    {
        foreach (var other in hall.Keys.Where(other => other != who && other.Rooms.ContainsKey(room)))
        {
            other.Tell(new JsonObject { [what] = room, ["member"] = who.Id });
        }
    }

    private static string? RoomOf(ReadOnlySpan<byte> packet) =>
        packet.Length > 1 && packet[0] < packet.Length ? Encoding.UTF8.GetString(packet.Slice(1, packet[0])) : null;

    // computer players have no voice, but one sees that they talk
    private static ConcurrentDictionary<Guest, bool> Open(MatchRunner runner)
    {
        var hall = new ConcurrentDictionary<Guest, bool>();
        runner.Do(match => match.Talked += (speaker, audience, letters) =>
        {
            var news = new JsonObject
            {
                ["talks"] = $"{match.ChannelOf(speaker)}-{match.Id}",
                ["member"] = match.Players[speaker.Index].Card.PlayerId,
                ["seconds"] = Math.Clamp(letters / 14.0, 0.6, 6),
            };
            foreach (var guest in hall.Keys.Where(guest => audience.Contains(guest.Seat)))
            {
                guest.Tell((JsonObject)news.DeepClone());
            }
        });
        return hall;
    }

    private static async Task Listen(WebSocket socket, MatchRunner runner, ConcurrentDictionary<Guest, bool> hall, Guest guest, CancellationToken gone)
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
                    if (length == LongestPacket)
                    {
                        return;
                    }

                    part = await socket.ReceiveAsync(buffer.AsMemory(length, LongestPacket - length), gone);
                    length += part.Count;
                }
                while (!part.EndOfMessage);

                if (part.MessageType == WebSocketMessageType.Close)
                {
                    return;
                }

                if (part.MessageType == WebSocketMessageType.Text)
                {
                    Move(Encoding.UTF8.GetString(buffer, 0, length), hall, guest);
                }
                else if (!guest.Watches)
                {
                    Relay(buffer.AsMemory(0, length), runner, hall, guest);
                }
            }
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(buffer);
        }
    }

    private static void Move(string text, ConcurrentDictionary<Guest, bool> hall, Guest guest)
    {
        if (JsonNode.Parse(text) is not JsonObject wish)
        {
            return;
        }

        if ((string?)wish["join"] is { Length: < 128 } room && guest.Rooms.TryAdd(room, true))
        {
            guest.Tell(new JsonObject
            {
                ["joined"] = room,
                ["members"] = new JsonArray([.. hall.Keys.Where(other => other != guest && other.Rooms.ContainsKey(room)).Select(other => (JsonNode)other.Id)]),
            });
            Announce(hall, guest, "entered", room);
        }
        else if ((string?)wish["leave"] is { } left && guest.Rooms.TryRemove(left, out _))
        {
            Announce(hall, guest, "left", left);
        }
    }

    // a packet begins with the length and the name of its room; on the way on, those of the speaker follow
    private static void Relay(ReadOnlyMemory<byte> packet, MatchRunner runner, ConcurrentDictionary<Guest, bool> hall, Guest speaker)
    {
        if (RoomOf(packet.Span) is not { } room || !Enum.TryParse<VoiceChannel>(room.Split('-')[0], out var channel))
        {
            return;
        }

        var hearers = runner.Do(match => match.HearersIn(match.Seats[speaker.Seat], channel)) ?? new HashSet<int>();
        if (hearers.Count == 0)
        {
            return;
        }

        var head = 1 + packet.Span[0];
        var name = Encoding.UTF8.GetBytes(speaker.Id);
        byte[] relayed = [.. packet.Span[..head], (byte)name.Length, .. name, .. packet.Span[head..]];
        foreach (var other in hall.Keys.Where(other => other != speaker && other.Rooms.ContainsKey(room) && hearers.Contains(other.Seat)))
        {
            other.Play(relayed);
        }
    }
}
