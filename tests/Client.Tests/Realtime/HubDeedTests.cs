/*
 * Tests that HubDeeds hands out answers in the order in which the deeds were added, even when the
 * server answers in another order. Three votes are added before there is a connection, then sent
 * together to a fake hub connection. The test completes that connection's calls by hand and
 * watches the tasks of the votes.
 */
using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.SignalR.Client;
using Microsoft.AspNetCore.SignalR.Protocol;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging.Abstractions;

namespace Duskhollow.Client.Tests.Realtime;

public sealed class HubDeedTests
{
    /// <summary>After a break the answers to several votes come together. Whoever reads that the last one was refused reads which one counts.</summary>
    [Fact]
    public void What_was_done_first_is_answered_first()
    {
        var (deeds, server) = (new HubDeeds(), new Server());
        Task<string?>[] votes = [Vote(), Vote(), Vote()];
        deeds.SendAll(server);
        server.Answers[2].SetResult("too late");
        server.Answers[1].SetResult(null);
        // The second and third answers are in, but the first isn't, so none of the votes may
        // complete during these 200 milliseconds.
        Assert.False(SpinWait.SpinUntil(() => votes.Any(static vote => vote.IsCompleted), 200));
        server.Answers[0].SetResult(null);
        Assert.True(Task.WaitAll(votes, 5000));
        Assert.Equal([null, null, "too late"], votes.Select(static vote => vote.Result));

        Task<string?> Vote() => deeds.Add("Vote", ClientOpCode.ActionVillagerVote, 1);
    }

    private sealed class Server() : HubConnection(new Nowhere(), new JsonHubProtocol(), new IPEndPoint(0, 0), new ServiceCollection().BuildServiceProvider(), NullLoggerFactory.Instance)
    {
        public List<TaskCompletionSource<object?>> Answers { get; } = [];

        /// <summary>
        /// Calls are kept in the order they come in, so Answers[0] belongs to the vote that was
        /// sent first.
        /// </summary>
        public override Task<object?> InvokeCoreAsync(string methodName, Type returnType, object?[] args, CancellationToken cancellationToken = default)
        {
            Answers.Add(new());
            return Answers[^1].Task;
        }
    }

    private sealed class Nowhere : IConnectionFactory
    {
        /// <summary>
        /// The fake overrides the invoking itself and is never started, so no connection is asked
        /// for.
        /// </summary>
        public ValueTask<ConnectionContext> ConnectAsync(EndPoint endpoint, CancellationToken cancellationToken = default) => throw new NotSupportedException();
    }
}
