using System.Collections.Concurrent;
using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;

namespace Duskhollow.LocalService;

/// <summary>
/// Takes the calls of the game's HTTP interface: finds out who calls, keeps bodies small and well-formed, lets
/// each call run once, and puts every answer into the envelope that clients read.
/// </summary>
internal sealed class Gateway(Store store, Players players, Farewells farewells, ClockWatch clock, Till till, ServiceOptions options)
{
    private const int MostBytes = 64 * 1024;
    private const int LongestText = 4000;

    /// <summary>So much of an unknown call's name is written down.</summary>
    private const int LongestName = 200;

    /// <summary>How long a caller who asks for too much may have to wait, in seconds, before he is refused.</summary>
    private const double Patience = 4;

    private static readonly JsonDocumentOptions Strict = new() { AllowDuplicateProperties = false, MaxDepth = 16 };

    private readonly ConcurrentDictionary<string, Caller> callers = new();
    private long swept;

    public async Task Serve(HttpContext context, CallTable.Entry entry)
    {
        FollowTime();
        var headers = context.Request.Headers;
        var token = headers.Authorization.ToString();
        var device = headers["x-vlm-deviceid"].ToString();
        var playerId = "";
        if (entry.Kind != CallKind.Anyone && players.SignIn(token, out playerId) is var status and not StatusCodes.Status200OK)
        {
            context.Response.StatusCode = status;
            return;
        }

        if (await Hear(context, playerId) is not { } caller || await Read(context, entry) is not { } body)
            return;
        var call = new Call(body, playerId, token, device, options.AddressOf(context));
        var id = headers["x-vlm-call-id"].ToString();
        var once = $"{id}\n{(playerId.Length > 0 ? "" : device)}\n{entry.Verb} {context.Request.Path}";
        var receipt = entry.Kind == CallKind.Player ? $"{playerId}\n{once}" : null;

        // whoever only looks wants to see what is so now, also when he asks again
        var answer = id.Length is 0 or > 64 || entry.OnlyLooks ? Run(entry, call, null)
            : caller.Once(once, () => Run(entry, call, receipt));
        context.Response.StatusCode = answer.Status;
        context.Response.ContentType = "application/json";
        await context.Response.Body.WriteAsync(answer.Body);
    }

    public async Task Refuse(HttpContext context)
    {
        if (await Hear(context, "") is null)
            return;

        // a game that only wants to know whether somebody is there
        if (HttpMethods.IsHead(context.Request.Method))
            return;
        var what = $"{context.Request.Method} {context.Request.Path}";
        options.Tell($"There is no call {what[..Math.Min(what.Length, LongestName)]}.", unknown: true);
        context.Response.StatusCode = StatusCodes.Status404NotFound;
    }

    /// <summary>Lets somebody have his say when it's his turn; null when he has asked for too much, and has been told so.</summary>
    public async Task<Caller?> Hear(HttpContext context, string playerId, double price = 1)
    {
        Sweep();
        var caller = callers.GetOrAdd(playerId.Length > 0 ? playerId : "from " + options.AddressOf(context), static _ => new Caller());
        caller.LastSeen = Environment.TickCount64;
        if (caller.Budget.Take(price, Patience) is not { } wait)
        {
            context.Response.StatusCode = StatusCodes.Status429TooManyRequests;
            return null;
        }

        if (wait > TimeSpan.Zero)
            await Task.Delay(wait, context.RequestAborted);
        return caller;
    }

    /// <summary>The keys of body, query and path together; null when the call has been refused for its form.</summary>
    private async Task<JsonObject?> Read(HttpContext context, CallTable.Entry entry)
    {
        var body = new JsonObject();
        if (context.Request.ContentLength is not 0 && context.Features.Get<IHttpRequestBodyDetectionFeature>()?.CanHaveBody != false)
        {
            context.Features.Get<IHttpMaxRequestBodySizeFeature>()!.MaxRequestBodySize = MostBytes;
            try
            {
                body = await JsonNode.ParseAsync(context.Request.Body, documentOptions: Strict) as JsonObject;
            }
            catch (JsonException)
            {
                body = null;
            }
            catch (BadHttpRequestException error)
            {
                context.Response.StatusCode = error.StatusCode;
                return null;
            }

            if (body is null || !body.IsReadable(LongestText))
            {
                context.Response.StatusCode = StatusCodes.Status400BadRequest;
                return null;
            }
        }

        foreach (var (key, value) in context.Request.Query)
            body[key] = value.ToString();
        if (body.FirstOrDefault(pair => !entry.Keys.Contains(pair.Key)).Key is { } unknown)
        {
            options.Tell($"{entry.Verb} {entry.Path} doesn't know the key {unknown}.", unknown: true);
            context.Response.StatusCode = StatusCodes.Status400BadRequest;
            return null;
        }

        foreach (var (key, value) in context.Request.RouteValues)
            body[key] = value as string;
        return body;
    }

    /// <param name="once">Under which name its answer outlives the service; null for none. Answers that open an account are never written down.</param>
    private Answer Run(CallTable.Entry entry, Call call, string? once)
    {
        try
        {
            if (entry.Kind == CallKind.Free)
                return Write(entry.Run(call));
            if (once is not null && store.FindReceipt(once) is { } known)
                return new Answer(known.Status, known.Body);
            var (answer, _) = store.Run(() => Work(entry, call), result => result.IsGood, out var hasChanged, once is null ? null : result => new Receipt
            {
                Id = once,
                Made = options.WallClock.GetUtcNow().ToUnixTimeSeconds(),
                Status = result.Item1.Status,
                Body = result.Item1.Body,
            });
            return answer with { IsWorthKeeping = hasChanged };
        }
        catch (Exception) when (store.IsClosed)
        {
            // neither the disk nor the call is to blame
            throw;
        }
        catch (Exception error) when (entry.OnlyLooks && DiskTrouble.Of(error) == "DISK_FULL")
        {
            return store.Run(() => Work(entry, call), static _ => false).Answer with { IsWorthKeeping = false };
        }
        catch (Exception error) when (DiskTrouble.Of(error) is { } trouble)
        {
            options.Tell($"{entry.Verb} {entry.Path} was refused, and nothing was changed: {error.Message}");
            return Write(Reply.Refuse(trouble)) with { IsWorthKeeping = false };
        }
        catch (Exception error)
        {
            options.Tell($"{entry.Verb} {entry.Path} failed: {error}", unknown: true);
            return new Answer(StatusCodes.Status500InternalServerError, []) { IsWorthKeeping = entry.Kind == CallKind.Free };
        }
    }

    private (Answer Answer, bool IsGood) Work(CallTable.Entry entry, Call call)
    {
        var before = entry.Kind == CallKind.Player && entry.Verb != "GET" ? till.CountFor(call.PlayerId) : null;
        var reply = entry.Run(call);
        return (Write(reply, before is not null && reply.IsGood ? till.Compare(call.PlayerId, before) : null), reply.IsGood);
    }

    /// <summary>Puts a reply into the envelope in which clients expect it.</summary>
    /// <param name="possessions">What is different now in what the caller owns.</param>
    public static Answer Write(Reply reply, JsonObject? possessions = null)
    {
        if (reply.HttpStatus != StatusCodes.Status200OK)
            return new Answer(reply.HttpStatus, []);
        using var stream = new MemoryStream();
        using (var writer = new Utf8JsonWriter(stream, new JsonWriterOptions { Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping }))
        {
            writer.WriteStartObject();
            writer.WriteNumber("status", reply.IsGood ? StatusCodes.Status200OK : StatusCodes.Status400BadRequest);
            writer.WriteString("message", reply.Message);
            writer.WritePropertyName("data");
            if (reply.Data is null)
                writer.WriteNullValue();
            else
                reply.Data.WriteTo(writer);
            writer.WritePropertyName("dict_error_localize");
            (reply.Details ?? []).WriteTo(writer);
            if (possessions is not null)
            {
                writer.WritePropertyName("possessions");
                possessions.WriteTo(writer);
            }

            writer.WriteEndObject();
        }

        return new Answer(StatusCodes.Status200OK, stream.ToArray());
    }

    private void FollowTime()
    {
        try
        {
            clock.Look();
            farewells.Look();
        }
        catch (Exception error) when (DiskTrouble.Of(error) is not null)
        {
            // the call itself tells the player
        }
    }

    /// <summary>Forgets those who haven't called for a while.</summary>
    private void Sweep()
    {
        var now = Environment.TickCount64;
        if (now - Interlocked.Read(ref swept) < Caller.Memory.TotalMilliseconds)
            return;
        Interlocked.Exchange(ref swept, now);
        foreach (var (id, caller) in callers)
            if (now - caller.LastSeen > Caller.Memory.TotalMilliseconds)
                callers.TryRemove(KeyValuePair.Create(id, caller));
    }
}
