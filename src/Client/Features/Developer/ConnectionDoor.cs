/*
 * Measures how long the gateway host takes to answer, and shows what this machine has: networks,
 * microphones and the end of the sign-in. The developer menu finds both methods by their attribute
 * and turns each into an Action, so they must stay static, without parameters or result. Measure
 * keeps going for as long as its popup is open, while Machine only offers buttons whose work runs
 * at a press.
 */
using System.Net.NetworkInformation;

namespace Duskhollow;

/// <summary>Tells developers how long the way to the service takes, and what this machine has for it.</summary>
internal static class ConnectionDoor
{
    private const int Patience = 12;

    [DeveloperDoor("Connection: the way to the service")]
    private static async void Measure()
    {
        var host = Platform.Current.Deployment.Gateway.host;
        var popup = Popups.GetPopupGenericConfirm(host, null, "NOTICE");
        popup.DisableCancelButton();

        // again and again, until it is closed
        while (popup.IsOpen())
        {
            var time = await NetworkConnectionHelper.SendPingDotNet(host, Patience);
            // The ping is awaited, and the popup may be closed meanwhile. The check of the loop is
            // too old by then, so it is made again before the text is written.
            if (popup.IsOpen())
                popup.SetDescription($"{host}\n{time} ms");
            await Game.Current.Main.Delay(TimeSpan.FromSeconds(1));
        }
    }
    [DeveloperDoor("Connection: this machine")]
    private static void Machine()
    {
        var trial = TrialPopup.Open();
        trial.Offer("Networks", () =>
        {
            foreach (var network in NetworkInterface.GetAllNetworkInterfaces())
            {
                var passed = network.GetIPStatistics();
                trial.Tell($"{network.Name}: speed={network.Speed} type={network.NetworkInterfaceType} received={passed.BytesReceived} sent={passed.BytesSent}");
            }

            trial.Tell($"isAvailable={NetworkInterface.GetIsNetworkAvailable()}");
        });
        // The pattern turns away a missing list as well as an empty one, so the names are joined
        // only when there is at least one.
        trial.Offer("Microphones", () => trial.Tell(Microphone.Names is { Count: > 0 } names ? string.Join('\n', names) : "There is none"));

        // the token itself is for nobody's eyes
        trial.Offer("Signed in until", () => trial.Tell(
            JwtParser.GetPayloadAsDictionary(PlayfabAccessToken.Stored)?.GetValueOrDefault("exp") is { } end ? Utilities.TimeStampToDateTime(Convert.ToInt64(end)).ToString("g") : "Nobody is"));
    }
}
