namespace Duskhollow;

/// <summary>Tells everybody when the network or the window goes away or comes back. After a long absence the game begins anew.</summary>
public sealed class AppManager : Component
{
    /// <summary>Seconds in the background after which the game begins anew.</summary>
    private const float MAX_PAUSE_TIME = 300;

    private double _startPauseTime = -1;
    private bool _isConnected = true;

    protected override void OnCreate()
    {
        Start(WatchInternet);
        Start(TellLosses);
    }

    protected override void OnAppPause(bool isPause)
    {
        var now = Game.Current.Real.Time;
        if (isPause)
        {
            _startPauseTime = now;
            this.PostEvent(new AppPauseSignal());
            return;
        }

        // the store has taken over the screen, and the player is about to pay
        if (IAPManager.Instance.Service?.IsProcessingPurchase == true)
            return;
        var elapsed = now - _startPauseTime;
        if (_startPauseTime != -1 && elapsed >= MAX_PAUSE_TIME)
            Restart();
        else
            this.PostEvent(new AppUnpauseSignal((float)elapsed));
    }

    /// <summary>Forgets what was downloaded and begins again with the first scene.</summary>
    public static void Restart()
    {
        UtilityUI.ShowLoadingWaiting(true);
        GlobalData.ClearCache();

        // whoever asks for it is part of the scene that goes
        Game.Current.Main.Post(() => FirstScene.Load());
    }

    /// <summary>A damaged file isn't kept from the player, but it waits until there is a screen on which to stay.</summary>
    private static async Task TellLosses(Routine routine)
    {
        while (true)
        {
            await routine.Seconds(2);
            if (Platform.Current.Losses.IsEmpty || !Screens.IsCurrentScreen(ScreenGame.Home))
                continue;
            var texts = new List<string>();
            while (Platform.Current.Losses.TryDequeue(out var loss))
                texts.Add(Describe(loss));
            Popups.ShowPopupGenericInfo(string.Join("\n\n", texts.Distinct()));
        }
    }

    private static string Describe(LostFile loss)
    {
        var subject = loss.Name == Village.Book ? "VILLAGE" : "FILES";
        return loss.CopyFrom is { } time
            ? Utilities.GetLocalizeParameter(Utilities.GetLocalize(subject + "_RESTORED"), Utilities.PlainDate(time))
            : Utilities.GetLocalize(subject + "_LOST");
    }

    private async Task WatchInternet(Routine routine)
    {
        while (true)
        {
            CheckInternetConnection();
            await routine.Seconds(5);
        }
    }

    private void CheckInternetConnection()
    {
        var connected = Platform.Current.Network.IsReachable;
        if (connected == _isConnected)
            return;
        _isConnected = connected;
        this.PostEvent(new UpdateInternetSignal(connected));
    }
}
