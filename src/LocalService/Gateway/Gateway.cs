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
internal sealed class Gateway(Store store, Players players, ServiceOptions options)
{
    private const int MostBytes = 64 * 1024;

    /// <summary>A call that is sent again within this time gets the first answer.</summary>
    private static readonly TimeSpan Memory = TimeSpan.FromMinutes(10);

    private static readonly JsonDocumentOptions Strict = new() { AllowDuplicateProperties = false, MaxDepth = 16 };

    private readonly ConcurrentDictionary<string, Answer> answers = new();

    private sealed record Answer(Lazy<(int Status, byte[] Body)> Result, DateTimeOffset Made);

    public async Task Serve(HttpContext context, CallTable.Entry entry)
    {
        var body = await Read(context, entry);
        if (body is null)
        {
            return;
        }

        var headers = context.Request.Headers;
        var id = headers["x-vlm-call-id"].ToString();
        var answer = new Answer(new(() => Run(context, entry, body)), options.Clock.GetUtcNow());
        if (id.Length > 0)
        {
            Forget();
            answer = answers.GetOrAdd($"{id}\n{headers.Authorization}\n{headers["x-vlm-deviceid"]}\n{entry.Verb} {context.Request.Path}", answer);
        }

        var (status, bytes) = answer.Result.Value;
        context.Response.StatusCode = status;
        context.Response.ContentType = "application/json";
        await context.Response.Body.WriteAsync(bytes);
    }

    public Task Refuse(HttpContext context)
    {
        options.Tell($"There is no call {context.Request.Method} {context.Request.Path}.", unknown: true);
        context.Response.StatusCode = StatusCodes.Status404NotFound;
        return Task.CompletedTask;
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

            if (body is null)
            {
                context.Response.StatusCode = StatusCodes.Status400BadRequest;
                return null;
            }
        }

        foreach (var (key, value) in context.Request.Query)
        {
            body[key] = value.ToString();
        }

        if (body.FirstOrDefault(pair => !entry.Keys.Contains(pair.Key)).Key is { } unknown)
        {
            options.Tell($"{entry.Verb} {entry.Path} doesn't know the key {unknown}.", unknown: true);
            context.Response.StatusCode = StatusCodes.Status400BadRequest;
            return null;
        }

        foreach (var (key, value) in context.Request.RouteValues)
        {
            body[key] = value as string;
        }

        return body;
    }

    private (int Status, byte[] Body) Run(HttpContext context, CallTable.Entry entry, JsonObject body)
    {
        var headers = context.Request.Headers;
        var token = headers.Authorization.ToString();
        var playerId = "";
        if (entry.Kind != CallKind.Anyone && players.SignIn(token, out playerId) is var status and not StatusCodes.Status200OK)
        {
            return (status, []);
        }

        var call = new Call(body, playerId, token, headers["x-vlm-deviceid"].ToString());
        try
        {
            return entry.Kind == CallKind.Free
                ? Write(entry.Run(call))
                : store.Run(() => entry.Run(call) is var reply ? (Answer: Write(reply), reply.IsGood) : default, result => result.IsGood).Answer;
        }
        catch (Exception) when (store.IsClosed)
        {
            return (StatusCodes.Status503ServiceUnavailable, []);
        }
        catch (Exception error)
        {
            options.Tell($"{entry.Verb} {entry.Path} failed: {error}", unknown: true);
            return (StatusCodes.Status500InternalServerError, []);
        }
    }

    /// <summary>Puts a reply into the envelope in which clients expect it.</summary>
    public static (int Status, byte[] Body) Write(Reply reply)
    {
        if (reply.HttpStatus != StatusCodes.Status200OK)
        {
            return (reply.HttpStatus, []);
        }

        using var stream = new MemoryStream();
        using (var writer = new Utf8JsonWriter(stream, new JsonWriterOptions { Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping }))
        {
            writer.WriteStartObject();
            writer.WriteNumber("status", reply.IsGood ? StatusCodes.Status200OK : StatusCodes.Status400BadRequest);
            writer.WriteString("message", reply.Message);
            writer.WritePropertyName("data");
            if (reply.Data is null)
            {
                writer.WriteNullValue();
            }
            else
            {
                reply.Data.WriteTo(writer);
            }

            writer.WritePropertyName("dict_error_localize");
            (reply.Details ?? []).WriteTo(writer);
            writer.WriteEndObject();
        }

        return (StatusCodes.Status200OK, stream.ToArray());
    }

    private void Forget()
    {
        var now = options.Clock.GetUtcNow();
        foreach (var (key, answer) in answers)
        {
            if (answer.Made + Memory < now)
            {
                answers.TryRemove(key, out _);
            }
        }
    }
}
