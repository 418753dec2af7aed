using SkiaSharp;

namespace Duskhollow;

/// <summary>Shows how quickly the server answers, and by its colour whether that is quick enough.</summary>
public sealed class PingServerGameSpark : Component
{
    private const int ping_low = 100;
    private const int ping_normal = 200;
    private const float Every = 15;

    // home has enough to do when it opens, and would measure itself
    private const float CalmSeconds = 2;
    private const int Patience = 5;

    [FromTemplate] private Text txt_ping_ = null!;
    [FromTemplate] private Image img_ping_ = null!;

    public void SetUIPing(int ms)
    {
        txt_ping_.Value = $"{ms}ms";
        txt_ping_.Color = img_ping_.Tint = ms < ping_low ? new SKColor(0, 255, 0) : ms < ping_normal ? new SKColor(255, 235, 4) : new SKColor(255, 0, 0);
    }

    protected override void OnActivated() => Repeat(PingServer, CalmSeconds, Every);

    protected override void OnDeactivated() => Cancel(PingServer);

    private async void PingServer()
    {
        var deployment = Platform.Current.Deployment;
        var time = await NetworkConnectionHelper.SendPing(deployment.Gateway.host, Patience);
        if (this.Exists())
            SetUIPing(time);
    }
}
