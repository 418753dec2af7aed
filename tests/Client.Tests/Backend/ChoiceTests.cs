/*
 * Plays a player who changes his mind after an answer was lost, and checks that the service keeps
 * the last choice. Choose sends each pair of opposite calls as first, second, first again; Do runs
 * the test bed until a call is over, and Ask works on the service's store directly.
 */
using Duskhollow.Client.Tests.Session;
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests;

/// <summary>What the player sets holds, whatever was lost on the way.</summary>
public sealed class ChoiceTests : IDisposable
{
    private readonly SessionBed session = new();

    public void Dispose() => session.Dispose();

    /// <summary>A choice arrives, but its answer doesn't. Then the player changes his mind, twice.</summary>
    [Fact]
    public void The_last_choice_is_the_one_that_is_kept()
    {
        session.Settle();
        var (store, me) = (session.Village.GetRequiredService<Store>(), SessionBed.Admin.playerData.playerId);
        var api = GameInstaller.Instance.GetManager<PlayfabManager>().ApiService.Quietly;
        var villager = session.Village.GetRequiredService<Villagers>().Ids.First();
        var things = session.Village.GetRequiredService<GameData>().Catalogue.Items;
        var (frames, charm) = (things.Where(static thing => thing.Class == "frame").Select(static thing => thing.Id).TakeLast(2).ToArray(), things.First(static thing => thing.Class == "Charm").Id);
        // Gives the player one of each thing he is about to wear. Count is what runs through the
        // lazy sequence and does the adding.
        Ask(() => frames.Append(charm).Count(thing => store.Of<Purse>(me).Items.TryAdd(thing, new Stock(1))));

        Choose(() => api.EquipAccessory(frames[0], false), () => api.EquipAccessory(frames[1], false));
        Choose(() => api.EquipCharm(charm), () => api.UnequipCharm(charm));
        Choose(() => api.DoFriendAction("1", villager), () => api.DoFriendAction("-1", villager));
        Choose(() => api.ActiveSeasonBattlePass(2), () => api.ActiveSeasonBattlePass(1));
        // Each value belongs to the first call of its pair, which was also sent last.
        Assert.Equal((frames[0], charm, true, 2), Ask(() => (store.Find<Player>(me)!.Frame, store.Find<Player>(me)!.Charm, store.Of<FriendBook>(me).Ties.ContainsKey(villager), store.Of<PassChoice>(me).Season)));

        void Choose<T>(Func<Task<HttpResponse<ServerResponseData<T>>>> one, Func<Task<HttpResponse<ServerResponseData<T>>>> other)
        {
            // The service handles the request, but its answer is emptied and cut off, so the
            // client sees an error although the choice may be stored.
            session.Script = request => Answer.From(session.Address, request) with { Bytes = [], Cuts = true };
            Assert.True(Do(one).HasError);
            session.Script = null;
            Assert.False(Do(other).HasError);
            // Equal to the lost call, yet it must count as a new one: with seasons 2, 1, 2, taking
            // it for a repeat would leave 1.
            Assert.False(Do(one).HasError);
        }

        HttpResponse<ServerResponseData<T>> Do<T>(Func<Task<HttpResponse<ServerResponseData<T>>>> call)
        {
            var answer = call();
            // The call needs the bed to go on running, so Result is read only once it is there.
            session.Bed.Until(() => answer.IsCompleted, "the call is over");
            return answer.Result;
        }

        T Ask<T>(Func<T> work) => Task.Run(() => store.Run(work)).Result;
    }
}
