namespace Duskhollow;

/// <summary>The one microphone of the player.</summary>
public sealed class SingleMicroViewController : Component
{
    [FromTemplate] private MicroViewController _microController = null!;
    [FromTemplate] private Box _microCanvasGroup = null!;
    [FromTemplate] private Text _txtDesMicChanel = null!;

    public void LeaveMic() => _microController.LeaveMic(false);

    /// <summary>The shared microphones don't concern it.</summary>
    public void UpdateMicUI()
    {
    }

    /// <summary>Shows the microphone while somebody can hear the player.</summary>
    public void SetUIMic(bool isActiveMicChanel, string desMic)
    {
        var text = GameManager.battleType == BattleType.Text;
        _microCanvasGroup.Object.SetActive(!text);
        _microCanvasGroup.Alpha = isActiveMicChanel ? 1 : 0;
        _microCanvasGroup.Touch = isActiveMicChanel;
        _txtDesMicChanel.Value = desMic;
    }

    public void ResetMicChannelText() => _txtDesMicChanel.Value = "";

    protected override void OnCreate() => _txtDesMicChanel.Object.SetActive(false);
}
