namespace Duskhollow;

/// <summary>Copies a message when the player keeps a finger on its bubble.</summary>
public sealed class CopyMessageItem : Component
{
    private Routine? coTimeCopy;
    private float timePress;
    private string copyValue = "";

    public void SetCopyValue(string copyValue) => this.copyValue = copyValue;

    protected override void OnCreate()
    {
        timePress = Admin.clientSettingSystemData.setting.globalChatSetting.copyTime;
        Box.Pressed += _ => coTimeCopy ??= Start(WaitForCopy);

        // also called when the press turns out to scroll the list
        Box.Released += _ => StopCopy();
    }

    protected override void OnDeactivated() => StopCopy();

    private void StopCopy()
    {
        coTimeCopy?.Stop();
        coTimeCopy = null;
    }

    private async Task WaitForCopy(Routine routine)
    {
        await routine.Seconds(timePress);
        coTimeCopy = null;
        Notices.Show("COPIED");
        Game.Current.Platform.Clipboard = copyValue;
    }
}
