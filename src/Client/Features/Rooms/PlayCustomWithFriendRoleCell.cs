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
        _imgRoleAvatar.Sprite = GameInstaller.Instance.GetManager<AssetsManager>().GetIcon(roleCode.Key());
        _txtRoleName.Value = Utilities.GetLocalize(roleCode.Key());
    }

    /// <param name="isFixed">Whether it can't be changed now.</param>
    public void Show(int quantity, bool isFixed)
    {
        _txtRoleQuantity.Value = quantity.ToString(CultureInfo.InvariantCulture);
        _imgRoleAvatar.Tint = quantity > 0 ? _clActive : _clGrayScale;
        _btnMinus?.Object.SetActive(!isFixed && quantity > 0);
        _btnPlus?.Object.SetActive(!isFixed);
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
