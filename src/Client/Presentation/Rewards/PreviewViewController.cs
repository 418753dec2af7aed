/*
 * Fills a popup with reward cells and a description, and closes it again. Each SetData overload
 * makes cells through CreateRewardCell, picks the RewardCellView method that suits the id, and
 * writes the text last. Cells are only added, so a second call adds to those already there.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>A closer look at a reward, at several, or at whole outfits.</summary>
public sealed class PreviewViewController : Component
{
    private const int SecondsOfDay = 86400;

    private static readonly string[] timed = ["frame", "clan_badge", "tag_", "ingame_bubble_chat", "join_room_effect"];
    private static readonly string[] femaleWings = ["wing_155", "wing_161"];
    private static readonly string[] maleWings = ["wing_154", "wing_162"];

    [FromTemplate] private Button _btnClose = null!;
    [FromTemplate] private Text _txtDes = null!;
    [FromTemplate] private Grid _gridLayoutGroup = null!;
    [FromTemplate] private Pattern<RewardCellView> _cellPrefab = null!;
    [FromTemplate(Optional = true)] private SKSize _characterCellSize = new(350, 350);

    /// <summary>One reward.</summary>
    public void SetData(string id, string? bg, string des)
    {
        var cell = CreateRewardCell();
        // The order decides, as the first matching word wins. The duration is longer than the
        // cell's year of 31536000 seconds, so a frame shows no time.
        if (id.Contains("frame") || id.Contains("badge"))
            cell.SetItemWithDurationData(id, 99999999, true);
        else if (id.Contains("wing"))
            cell.SetWingSkinData(id);
        else if (Utilities.GetTypeSkin(id) == TypeSkin.unknown)
            cell.SetData(id, 1, bg);
        else
            cell.SetData(id, bg);
        _txtDes.Value = des;
    }

    /// <summary>Several rewards.</summary>
    public void SetData(IReadOnlyList<RewardData> rewards, string des)
    {
        // Only a reward that stands alone changes the size of the grid's cells; several keep the
        // size that is set.
        if (rewards is [var only])
            _gridLayoutGroup.Cell = only.icon.Contains("clan_badge") || only.icon.Contains("tag_") ? new SKSize(500, 300)
                : only.icon.Contains("frame") ? new SKSize(450, 450)
                : _gridLayoutGroup.Cell;
        foreach (var reward in rewards)
            if (Array.Exists(timed, reward.icon.Contains))
                CreateRewardCell().SetItemWithDurationData(reward.icon, (long)reward.quantity * SecondsOfDay, true);
            else
                CreateRewardCell().SetData(reward.icon, reward.quantity);
        _txtDes.Value = des;
    }

    /// <summary>Whole outfits: each for a woman, for a man, or for both.</summary>
    public void SetData(IReadOnlyList<IReadOnlyList<string>> outfits, string des)
    {
        _gridLayoutGroup.Cell = _characterCellSize;
        foreach (var outfit in outfits)
        {
            // Pieces for neither figure in particular go to both: "f_hat" with "shoes" gives a
            // woman in both and a man in shoes. "f_hat" alone leaves the man nothing, and Figure
            // skips him.
            Figure([.. outfit.Where(static id => !IsFor(id, "m_", maleWings))]);
            Figure([.. outfit.Where(static id => !IsFor(id, "f_", femaleWings))]);
        }

        _txtDes.Value = des;

        void Figure(List<string> skins)
        {
            if (skins.Count > 0)
                CreateRewardCell().SetData(skins);
        }
    }

    public RewardCellView CreateRewardCell() => _cellPrefab.Copy(_gridLayoutGroup);

    public void Hide()
    {
        // Switched off first, so that no further press reaches the popup while it goes.
        Box.Interactable = false;
        Assets.UnloadSceneObject(Object);
    }

    protected override void OnCreate()
    {
        _btnClose.Clicked += Hide;
        Game.Current.Keyboard.ListenForBack(_btnClose);
    }

    /// <summary>
    /// These wings have no "m_" or "f_" in front, so they are matched by their whole id.
    /// </summary>
    private static bool IsFor(string id, string prefix, string[] wings) => id.StartsWith(prefix, StringComparison.Ordinal) || wings.Contains(id);
}
