/*
 * Animates the bar of five tabs: the chosen one grows wide and shows its title, the others shrink
 * and hide theirs, and a highlight slides to the chosen place. TagSelect does this in one call and
 * keeps no record of the choice.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>Shows on the bar of tabs which one is chosen.</summary>
public sealed class TabMenuFX : Component
{
    [FromTemplate(Optional = true)] private float minWidthTag = 200;
    [FromTemplate(Optional = true)] private float maxWidthTag = 500;
    [FromTemplate(Optional = true)] private float heightTag = 150;
    [FromTemplate(Optional = true)] private float positionXSelectFx = 260;
    [FromTemplate] private Box shopRect = null!;
    [FromTemplate] private Box inventoryRect = null!;
    [FromTemplate] private Box homeRect = null!;
    [FromTemplate] private Box friendRect = null!;
    [FromTemplate] private Box clanRect = null!;
    [FromTemplate] private Box selectedRect = null!;
    [FromTemplate] private SceneObject _titleShopObj = null!;
    [FromTemplate] private SceneObject _titleInventoryObj = null!;
    [FromTemplate] private SceneObject _titleHomeObj = null!;
    [FromTemplate] private SceneObject _titleFriendObj = null!;
    [FromTemplate] private SceneObject _titleClanObj = null!;

    /// <summary>Chooses a tab by its <see cref="MenuState"/>.</summary>
    public void TagSelect(int value)
    {
        // Both arrays are indexed by the number of a MenuState, so their order has to match that
        // enum and each other.
        Box[] tabs = [shopRect, inventoryRect, homeRect, friendRect, clanRect];
        SceneObject[] titles = [_titleShopObj, _titleInventoryObj, _titleHomeObj, _titleFriendObj, _titleClanObj];
        if (value < 0 || value >= tabs.Length)
            return;
        for (var i = 0; i < tabs.Length; i++)
        {
            tabs[i].SizeTo(new SKSize(i == value ? maxWidthTag : minWidthTag, heightTag), Constant.TIME_ANIMATION);
            titles[i].SetActive(i == value);
        }

        // The offset counts from Home, which sits at 0: with the default step of 260, the next tab
        // gives 260 and the one before gives -260.
        selectedRect.ShiftTo(new SKPoint(positionXSelectFx * (value - (int)MenuState.Home), 0), Constant.TIME_ANIMATION);
    }
}
