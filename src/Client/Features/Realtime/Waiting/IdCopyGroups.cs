namespace Duskhollow;

/// <summary>An id with a button that copies it. Only shown where the settings say so.</summary>
public abstract class IdCopyGroup : Component
{
    [FromTemplate] private Text matchIdTxt = null!;
    [FromTemplate] private Button copyBtn = null!;

    private protected abstract (string Label, string Id) Read(DataAdmin dataAdmin);

    protected override void OnFirstFrame()
    {
        if (!Admin.clientSettingSystemData.setting.technicalSetting.gameplay.isShowMatchId)
        {
            Object.SetActive(false);
            return;
        }

        var (label, id) = Read(Admin);
        matchIdTxt.Value = label + id;
        copyBtn.Clicked += () =>
        {
            Notices.Show("COPIED");
            Game.Current.Platform.Clipboard = id;
        };
    }
}

/// <summary>The id of the last match.</summary>
public sealed class MatchIdCopyGroup : IdCopyGroup
{
    private protected override (string Label, string Id) Read(DataAdmin dataAdmin) => (Content.Current.Texts.Get("Match ID") + ": ", DataManager.GetString(SaveTag.MatchIdLast));
}

/// <summary>The id of the player.</summary>
public sealed class PlayerIdCopyGroup : IdCopyGroup
{
    private protected override (string Label, string Id) Read(DataAdmin dataAdmin) => (Content.Current.Texts.Get("Player Id") + ": ", dataAdmin.playerData.playerId);
}
