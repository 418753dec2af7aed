/*
 * Shows the roles an aura may stand for, as icons in a bubble beside a seat. Setup picks one of
 * six pointers from the seat number, moves the text container under it and refills the icon row.
 * Setup doesn't activate the popup's own object, and the close button only deactivates it, so the
 * contents outlive closing.
 */
namespace Duskhollow;

/// <summary>What an aura could mean: a bubble over a seat.</summary>
public sealed class AuraSeerPopup : Component
{
    private const int Columns = 3;

    [FromTemplate] private Text _auraSeerTitleTxt = null!;
    [FromTemplate] private Box _auraSeerDesContainer = null!;
    [FromTemplate] private Box _auraUpperMidle = null!;
    [FromTemplate] private Box _auraUpperRight = null!;
    [FromTemplate] private Box _auraUpperLeft = null!;
    [FromTemplate] private Box _auraBottomMidle = null!;
    [FromTemplate] private Box _auraBottomRight = null!;
    [FromTemplate] private Box _auraBottomLeft = null!;
    [FromTemplate] private Button _closeBtn = null!;
    [FromTemplate] private Box _roleContainer = null!;
    [FromTemplate] private Pattern<Image> _roleItem = null!;

    /// <summary>
    /// Title last laid out. Null at first, so the first Setup builds; the same title again leaves
    /// bubble and icons untouched.
    /// </summary>
    private string? shown;

    /// <param name="seatIndex">From 1: the first row has its bubble below, the left column to the right.</param>
    public void Setup(string title, IReadOnlyList<RoleCode> lsRole, int seatIndex, AssetsManager assetsManager)
    {
        if (shown == title)
            return;
        shown = _auraSeerTitleTxt.Value = title;
        Box[] above = [_auraUpperRight, _auraUpperMidle, _auraUpperLeft];
        Box[] below = [_auraBottomRight, _auraBottomMidle, _auraBottomLeft];
        foreach (var pointer in above.Concat(below))
            pointer.Object.SetActive(false);
        // Seats count from 1; 0 would give index -1 and throw. Seat 2 gets below[1], the middle;
        // seat 6 gets above[2], the left.
        var chosen = (seatIndex <= Columns ? below : above)[(seatIndex - 1) % Columns];
        chosen.Object.SetActive(true);
        _auraSeerDesContainer.Object.SetParent(chosen.Object);
        foreach (var old in _roleContainer.Object.Children.ToArray())
            old.Destroy();
        foreach (var role in lsRole)
            _roleItem.Copy(_roleContainer).Sprite = assetsManager.GetIcon(role.Key());
    }

    protected override void OnCreate() => _closeBtn.Clicked += () => Object.SetActive(false);
}
