namespace Duskhollow;

/// <summary>Tells developers how long the way to the service takes.</summary>
internal static class ConnectionDoor
{
    private const int Patience = 12;

    [DeveloperDoor("Connection: the way to the service")]
    private static async void Measure()
    {
        var host = Platform.Current.Deployment.Gateway.host;
        var popup = GameInstaller.Instance.GetManager<PopupManager>().GetPopupGenericConfirm(host, null, "NOTICE");
        popup.DisableCancelButton();

        // again and again, until it is closed
        while (popup.IsOpen())
        {
            var time = await NetworkConnectionHelper.SendPingDotNet(host, Patience);
            if (popup.IsOpen())
                popup.SetDescription($"{host}\n{time} ms");
            await Game.Current.Main.Delay(TimeSpan.FromSeconds(1));
        }
    }
}
