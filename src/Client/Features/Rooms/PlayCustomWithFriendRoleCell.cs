using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>How often a role is dealt, with a button for more and one for less.</summary>
public sealed class PlayCustomWithFriendRoleCell : Component
{
    [FromTemplate] private Image _imgRoleAvatar = null!;
    [FromTemplate] private Text _txtRoleName = null!;
    [FromTemplate] private Text _txtRoleQuantity = null!;
    [FromTemplate(Optional = true)] private Button? _btnMinus;
    [FromTemplate(Optional = true)] private Button? _btnPlus;
    [FromTemplate] private SKColor _clActive;
    [FromTemplate] private SKColor _clGrayScale;

    private Action<RoleQuantityChangedArgs>? _onRoleQuantityChanged;

    public RoleCode Role { get; private set; }

    public void SetupData(RoleCode roleCode, Action<RoleQuantityChangedArgs>? quantityChangedCallback)
    {
        Role = roleCode;
        _onRoleQuantityChanged = quantityChangedCallback;
        _imgRoleAvatar.Sprite = Assets.GetIcon(roleCode.Key());
        _txtRoleName.Value = Utilities.GetLocalize(roleCode.Key());
    }

    /// <param name="quantity">Null while it is left to chance. Then there is nothing to change.</param>
    public void Show(int? quantity)
    {
        _txtRoleQuantity.Value = quantity?.ToString(CultureInfo.InvariantCulture) ?? "?";
        _imgRoleAvatar.Tint = quantity == 0 ? _clGrayScale : _clActive;
        _btnMinus?.Object.SetActive(quantity > 0);
        _btnPlus?.Object.SetActive(quantity is not null);
    }

    protected override void OnCreate()
    {
        if (_btnMinus is not null)
            _btnMinus.Clicked += () => _onRoleQuantityChanged?.Invoke(new(this, -1));
        if (_btnPlus is not null)
            _btnPlus.Clicked += () => _onRoleQuantityChanged?.Invoke(new(this, 1));
    }
}

/// <summary>The host wants one card more or less of a role.</summary>
public sealed record RoleQuantityChangedArgs(PlayCustomWithFriendRoleCell cell, int changedValue);
