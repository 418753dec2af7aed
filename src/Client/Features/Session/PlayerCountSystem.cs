namespace Duskhollow;

/// <summary>Knows how many players are online on each server. Between two answers the numbers of busy servers move a little, as people come and go.</summary>
public sealed class PlayerCountSystem : Component
{
    private float waitTimeForCheckUserOnline = 60;
    private float waitTimeForFakeUpdateUserOnline = 10;
    private int randomUserOnlineBound = 10;
    private int minPlayerOnlineForRandomFake = 20;
    private bool isUpdating;
    private Routine? polling;
    private Routine? stepping;

    /// <summary>The numbers are new.</summary>
    public event Action? OnUpdateUserOnline;

    public Data CountData { get; } = new();

    /// <summary>Asks now, and again and again from now on.</summary>
    public void StartUpdatePlayerOnlineRoutine()
    {
        var setting = Admin.clientSettingSystemData.setting.technicalSetting;
        waitTimeForCheckUserOnline = setting.waitTimeForCheckPlayerOnline;
        waitTimeForFakeUpdateUserOnline = setting.waitTimeForFakeUpdatePlayerOnline;
        randomUserOnlineBound = setting.randomFakePlayerOnlineBound;
        minPlayerOnlineForRandomFake = setting.minPlayerOnlineForRandomFake;
        StopUpdatePlayerOnlineRoutine();
        polling = Start(async routine =>
        {
            while (true)
            {
                UpdateCCU().Forget();
                await routine.Seconds(waitTimeForCheckUserOnline);
            }
        });
    }

    public void StopUpdatePlayerOnlineRoutine() => polling?.Stop();

    /// <summary>Asks the chats' server once.</summary>
    public async Task UpdateCCU()
    {
        if (isUpdating)
            return;
        isUpdating = true;
        try
        {
            var answer = await GameInstaller.Instance.GetManager<ChatController>().GetCCU();
            if (answer.Count > 0 && this.Exists())
                Take(answer);
        }
        finally
        {
            isUpdating = false;
        }
    }

    /// <summary>The player has gone to another server.</summary>
    public void OnServerChanged() => OnUpdateUserOnline?.Invoke();

    internal void Take(Dictionary<string, int> answer)
    {
        foreach (var (server, count) in answer)
            CountData.nbOnlineByLanguage[server] = count;
        if (!CountData.nbOnlineByLanguage.ContainsKey(DataManager.GetString(SaveTag.SERVER_CODE_MATCHING)))
            return;
        stepping ??= Start(TakeSteps);
        OnUpdateUserOnline?.Invoke();
    }

    // what was asked without a connection gets its answer now, not a minute later
    protected override void OnCreate() => this.RegisterListener<ChatControllerReconnect>(signal =>
    {
        if (polling?.Running == true)
            UpdateCCU().Forget();
    });

    private async Task TakeSteps(Routine routine)
    {
        while (true)
        {
            await routine.Seconds(waitTimeForFakeUpdateUserOnline);
            foreach (var (server, count) in CountData.nbOnlineByLanguage.ToArray())
                if (count >= minPlayerOnlineForRandomFake)
                    CountData.nbOnlineByLanguage[server] = count + Random.Shared.Next(-randomUserOnlineBound, randomUserOnlineBound);
            OnUpdateUserOnline?.Invoke();
        }
    }

    public sealed class Data
    {
        /// <summary>On the player's server.</summary>
        public int onlinePlayersTotal => nbOnlineByLanguage.GetValueOrDefault(DataManager.GetString(SaveTag.SERVER_CODE_MATCHING));

        public Dictionary<string, int> nbOnlineByLanguage { get; } = [];
    }
}
