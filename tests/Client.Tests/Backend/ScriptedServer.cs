using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Duskhollow.Client.Tests;

/// <summary>A server on the loopback address that does what a test tells it, also what no decent server would do.</summary>
internal sealed class ScriptedServer : IDisposable
{
    private readonly TcpListener listener;
    private readonly CancellationTokenSource end = new();

    public ScriptedServer(int port = 0)
    {
        listener = new TcpListener(IPAddress.Loopback, port);
        listener.Start();
        _ = Listen();
    }

    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    public Uri Address => new($"http://127.0.0.1:{Port}");

    /// <summary>Everything that came in, in the order in which it came.</summary>
    public ConcurrentQueue<ReceivedRequest> Received { get; } = [];

    /// <summary>What happens to the next requests; by default they succeed with nothing.</summary>
    public Func<ReceivedRequest, Answer> Script { get; set; } = static _ => Answer.Data("null");

    public void Dispose()
    {
        end.Cancel();
        listener.Dispose();
    }

    private async Task Listen()
    {
        try
        {
            while (true)
                _ = Serve(await listener.AcceptTcpClientAsync(end.Token));
        }
        catch (Exception error) when (error is OperationCanceledException or ObjectDisposedException or SocketException)
        {
            // the test is over
        }
    }

    private async Task Serve(TcpClient client)
    {
        using var open = client;
        try
        {
            var stream = client.GetStream();
            while (await ReceivedRequest.Read(stream, end.Token) is { } request)
            {
                Received.Enqueue(request);

                // a script may wait for the real service, which needs the pool's threads itself
                var answer = await Task.Factory.StartNew(() => Script(request), end.Token, TaskCreationOptions.LongRunning, TaskScheduler.Default);
                if (answer.Hangs)
                    await Task.Delay(Timeout.Infinite, end.Token);
                await stream.WriteAsync(answer.Bytes, end.Token);
                if (answer.Cuts)
                {
                    // a reset, not a polite end
                    client.Client.LingerState = new LingerOption(true, 0);
                    return;
                }
            }
        }
        catch (Exception error) when (error is IOException or OperationCanceledException or ObjectDisposedException)
        {
            // whoever asked has gone away
        }
    }
}

/// <summary>One thing that the scripted server can do.</summary>
internal sealed record Answer(byte[] Bytes, bool Hangs = false, bool Cuts = false)
{
    /// <summary>Takes the request and never says anything.</summary>
    public static Answer Hang { get; } = new([], Hangs: true);

    /// <summary>Breaks the connection without an answer.</summary>
    public static Answer Cut { get; } = new([], Cuts: true);

    /// <summary>Something that isn't even HTTP.</summary>
    public static Answer Rubbish { get; } = new("\0\u0001 owls \r\n\r\n"u8.ToArray(), Cuts: true);

    /// <summary>Breaks the connection in the middle of a good answer.</summary>
    public static Answer Half { get; } = new(Data("null").Bytes[..^6], Cuts: true);

    public static Answer Status(int status, string body = "") =>
        new(Encoding.UTF8.GetBytes($"HTTP/1.1 {status} -\r\nContent-Length: {Encoding.UTF8.GetByteCount(body)}\r\n\r\n{body}"));

    /// <summary>A success with this JSON as its data.</summary>
    public static Answer Data(string json) => Status(200, "{\"status\":200,\"message\":\"\",\"data\":" + json + ",\"dict_error_localize\":{}}");

    /// <summary>Sends whoever asks to another address.</summary>
    public static Answer Elsewhere(string address) => new(Encoding.UTF8.GetBytes($"HTTP/1.1 302 -\r\nLocation: {address}\r\nContent-Length: 0\r\n\r\n"));

    /// <summary>Asks another server and passes on what it says.</summary>
    public static Answer From(string address, ReceivedRequest request)
    {
        using var client = new HttpClient();
        var call = request.Call.Split(' ');
        using var message = new HttpRequestMessage(new HttpMethod(call[0]), address + call[1]) { Content = new ByteArrayContent(request.Body) };
        foreach (var (name, value) in request.Headers)
            if (!message.Headers.TryAddWithoutValidation(name, value))
                message.Content.Headers.TryAddWithoutValidation(name, value);
        using var answer = client.Send(message);
        return Status((int)answer.StatusCode, new StreamReader(answer.Content.ReadAsStream()).ReadToEnd());
    }

    public static Answer Refusal(string message, string details = "{}") =>
        Status(200, "{\"status\":400,\"message\":\"" + message + "\",\"data\":null,\"dict_error_localize\":" + details + "}");
}

/// <summary>A request as it came over the wire.</summary>
internal sealed record ReceivedRequest(string Line, Dictionary<string, string> Headers, byte[] Body)
{
    /// <summary>What stands in the line of a client that wants to speak TLS.</summary>
    public const string Tls = "TLS";

    /// <summary>Verb, path and query.</summary>
    public string Call => Line.EndsWith(" HTTP/1.1", StringComparison.Ordinal) ? Line[..^9] : Line;

    public string Text => Encoding.UTF8.GetString(Body);

    public string? this[string header] => Headers.GetValueOrDefault(header);

    public static async Task<ReceivedRequest?> Read(Stream stream, CancellationToken cancel)
    {
        var head = new List<byte>();
        var one = new byte[1];
        while (!EndsHead(head))
        {
            if (await stream.ReadAsync(one, cancel) == 0)
                return null;
            head.Add(one[0]);
            if (head is [0x16])
                return new ReceivedRequest(Tls, [], []);
        }

        var lines = Encoding.UTF8.GetString([.. head]).TrimEnd().Split("\r\n");
        var headers = lines.Skip(1).Select(line => line.Split(": ", 2)).ToDictionary(pair => pair[0], pair => pair.ElementAtOrDefault(1) ?? "", StringComparer.OrdinalIgnoreCase);
        var body = new byte[int.Parse(headers.GetValueOrDefault("Content-Length", "0"))];
        await stream.ReadExactlyAsync(body, cancel);
        return new ReceivedRequest(lines[0], headers, body);
    }

    private static bool EndsHead(List<byte> head) => head is [.., (byte)'\r', (byte)'\n', (byte)'\r', (byte)'\n'];
}
