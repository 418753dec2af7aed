using System.Globalization;

namespace Duskhollow;

/// <summary>A role of the deck, and how often it is in it.</summary>
public sealed class ItemRoleSetup : Component
{
    [FromTemplate] private Image _imgRole = null!;
    [FromTemplate] private Text _txtQuantity = null!;

    public void Init(RoleCode role, int quantity, AssetsManager assetsManager)
    {
        _imgRole.Sprite = assetsManager.GetIcon(role.ToString().ToUpperInvariant());
        _txtQuantity.Object.SetActive(quantity > 1);
        _txtQuantity.Value = quantity.ToString(CultureInfo.InvariantCulture) + "X";
    }
}
