namespace Duskhollow;

/// <summary>What the clan's screens have in common: whom they ask, and how they tell the player something.</summary>
internal static class ClanScreens
{
    private const string TAG = "Clans";

    private static bool isFollowing;

    public static ClanWorld World => Manager<ClanWorld>();

    public static PlayfabApiService Api => Playfab.ApiService;

    public static PlayfabClanService Service => Playfab.ClanService;

    public static ClanV2Setting Setting => GlobalData.Get<ClanV2Setting>() ?? new();

    /// <summary>Whether the player may act for the clan. The service decides; this only says what is worth offering.</summary>
    public static bool MayDecide => World.roleInClan is ClanRole.Leader or ClanRole.Elder;

    public static T Manager<T>()
        where T : Component =>
        GameInstaller.Instance.GetManager<T>();

    /// <inheritdoc cref="Waiting.During"/>
    public static Task Wait(Func<Task> work) => isFollowing ? work() : Waiting.During(TAG, work);

    /// <summary>Shows something anew because the clan has changed. The player hasn't asked for it, so nothing stands in his way meanwhile.</summary>
    public static void Follow(Action show)
    {
        isFollowing = true;
        try
        {
            show();
        }
        finally
        {
            isFollowing = false;
        }
    }

    /// <summary>Reads the clan anew while the player waits. False when it can't be had.</summary>
    public static Task<bool> ReadAnew()
    {
        var done = new TaskCompletionSource<bool>();
        World.MarkClanDataDirty();
        World.GetInfoClan(() => done.TrySetResult(true), _ => done.TrySetResult(false), null, isGetMemberData: true);
        return done.Task;
    }
}
