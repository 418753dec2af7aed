namespace Duskhollow;

/// <summary>The sign that something is being waited for. After a while it says that the game hasn't given up.</summary>
public sealed class LoadingWaiting : Component
{
    private const float Patience = 4;

    [FromTemplate] private Text txtSlow = null!;

    protected override void OnActivated()
    {
        txtSlow.Object.SetActive(false);
        Later(Explain, Patience);
    }

    protected override void OnDeactivated() => Cancel(Explain);

    private void Explain() => txtSlow.Object.SetActive(true);
}
