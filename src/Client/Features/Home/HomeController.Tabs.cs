/*
 * Moves the player between five tabs by shifting UIRect, on which the panels lie one width apart.
 * A click handler slides in its tab's elements and calls GoTo, which runs SwitchMenuState while
 * menuState still names the old tab and stores the new one afterwards. The end of the slide and
 * the layout routine both read menuState, so the latest choice decides where UIRect rests. While
 * ignoreTabBottom is active, Escape is held back and the layout routine leaves UIRect to the
 * slide.
 */
using SkiaSharp;

namespace Duskhollow;

// The five tabs: panels side by side, of which one is in sight. The wardrobe leads on to others.
public sealed partial class HomeController
{
    private const float SlideSeconds = 0.4f;
    private const float FadeSeconds = 0.3f;
    private const float timeAnim = 0.15f;
    private const float timeDelayNext = 0.03f;
    private const float FarAway = 1500;

    [FromTemplate] private Button shopTabBtn = null!;
    [FromTemplate] private Button inventoryTabBtn = null!;
    [FromTemplate] private Button homeTabBtn = null!;
    [FromTemplate] private Button friendTabBtn = null!;
    [FromTemplate] private Button clanTabBtn = null!;
    [FromTemplate] private TabMenuFX tabMenuFX = null!;
    [FromTemplate] private SceneObject ignoreTabBottom = null!;
    [FromTemplate] private Box UIRect = null!;
    [FromTemplate] private Box shopUIPanel = null!;
    [FromTemplate] private Box inventoryUIPanel = null!;
    [FromTemplate] private Box homeUIPanel = null!;
    [FromTemplate] private Box friendUIPanel = null!;
    [FromTemplate] private Box clanUIPanel = null!;
    [FromTemplate] private Box[] rectAnimShop = null!;
    [FromTemplate] private Box[] rectAnimInventory = null!;
    [FromTemplate] private Box[] rectAnimHome = null!;
    [FromTemplate] private Box[] rectAnimFriends = null!;
    [FromTemplate] private Box[] rectAnimClan = null!;
    [FromTemplate(Optional = true)] private float timeDelayFirst;
    [FromTemplate] private InventoryViewController controllerInventory = null!;
    [FromTemplate] private MenuState menuState = MenuState.Home;

    // how many widths the panels move to the right, so that a tab shows
    private static int Steps(MenuState tab) => MenuState.Home - tab;

    // whole, so that no panel stops beside the window's edge
    private float PanelWidth => MathF.Truncate(UIRect.Width);

    private Box Panel(MenuState tab) => tab switch
    {
        MenuState.Shop => shopUIPanel,
        MenuState.Inventory => inventoryUIPanel,
        MenuState.Friends => friendUIPanel,
        MenuState.Clan => clanUIPanel,
        _ => homeUIPanel,
    };

    private static ScreenGame Screen(MenuState tab) => tab switch
    {
        MenuState.Shop => ScreenGame.Shop,
        MenuState.Inventory => ScreenGame.Inventory,
        MenuState.Friends => ScreenGame.Friend,
        MenuState.Clan => ScreenGame.Clan,
        _ => ScreenGame.Home,
    };

    // from everywhere else, Escape leads home
    private bool GoBack()
    {
        // At home there is nowhere to go back to, and during a slide Escape must not start a
        // second one; both answer false.
        if (menuState == MenuState.Home || ignoreTabBottom.ActiveSelf)
            return false;
        // A click rather than a bare GoTo, so that Escape also brings the quest check and the
        // sliding elements.
        homeTabBtn.Click();
        return true;
    }

    private void HomeTabClick()
    {
        Ping();
        // The side has to be read before GoTo overwrites menuState. From a tab with a higher value
        // than Home, UIRect moves right towards 0, and the elements move the same way.
        SlideIn(rectAnimHome, fromLeft: menuState >= MenuState.Home);
        Part<HomeDay>().CheckQuests();
        GoTo(MenuState.Home, null);
    }

    private void ShopTabClick()
    {
        Ping();
        SlideIn(rectAnimShop, fromLeft: true);
        GoTo(MenuState.Shop, TrackingEventName.ENTER_INGAME_SHOP_EVENT);
    }

    private void InventoryTabClick()
    {
        Ping();
        OpenWardrobe();
        SlideIn(rectAnimInventory, fromLeft: menuState != MenuState.Shop);
        GoTo(MenuState.Inventory, TrackingEventName.ENTER_INVENTORY_EVENT);
    }

    private void FriendTabClick()
    {
        Ping();
        SlideIn(rectAnimFriends, fromLeft: menuState == MenuState.Clan);
        _notificationBannerManager.OnFriendTabClicked();
        GoTo(MenuState.Friends, TrackingEventName.ENTER_FRIEND_EVENT);
        _friendManager.SeeNews();
    }

    private void ClanTabClick()
    {
        // A locked clan feature stops the tap only if TellClansLater also answers true; otherwise
        // the checks go on.
        if (!homeManager.featureManager.IsFeatureUnlocked(Feature.Clan, false) && HomeFeatureManager.TellClansLater())
            return;

        // GetClanLevelSettingsIfNeeded fetches these when home is created. Until they are there,
        // the player gets a notice and stays on the present tab.
        if (GlobalData.Get<ClanLevelSettingsResponse>() is null)
        {
            Notices.Show("LOADING_DATA");
            return;
        }

        Ping();
        GoTo(MenuState.Clan, TrackingEventName.ENTER_CLAN_EVENT);
        SlideIn(rectAnimClan, fromLeft: false);
        homeManager.clanManager.PlayChangeTabEffectForCreateButton();
        _gameInstaller.GetManager<ClanWorld>().controllerClan.refreshMyClan?.Invoke();
    }

    /// <summary>
    /// A tap on the tab already open changes no panel, but still closes the shelf and reports the
    /// screen event again.
    /// </summary>
    private void GoTo(MenuState tab, string? screenEvent)
    {
        SwitchMenuState(tab);
        menuState = tab;
        homeManager.panelMenu.CloseShelf();
        if (screenEvent is not null)
            ScreenTracking.Enter(screenEvent);
    }

    /// <summary>
    /// Needs menuState to be the tab that is being left: the steps for leaving friends or the
    /// wardrobe and the panel to fade out are chosen by it.
    /// </summary>
    private void SwitchMenuState(MenuState value)
    {
        if (value == menuState)
            return;
        Popups.LeaveChatFriend();
        // a friendship that began there was seen there
        if (menuState == MenuState.Friends)
            _friendManager.SeeNews();
        if (menuState == MenuState.Inventory)
            _inventoryManager.EquipSetSkin();
        else if (value == MenuState.Inventory)
            controllerInventory.ShowHandToNewcomer();
        if (value is MenuState.Shop or MenuState.Inventory)
            homeManager.controllerHomePlayerInfo.ShowPlayerInfo();
        else
            homeManager.controllerHomePlayerInfo.HidePlayerInfo();
        // With a width of 1280, a tab one value below Home has one step: UIRect goes to +1280, and
        // the panel, which lies at -1280, comes to 0.
        AnimationChangeTab(Steps(value) * PanelWidth, Panel(menuState), Panel(value));
        tabMenuFX.TagSelect((int)value);
        Screens.SetCurrentScene(Screen(value));
    }

    private void AnimationChangeTab(float to, Box panelFrom, Box panelTo)
    {
        // it may still be fading out
        panelTo.StopTweens();
        panelTo.Alpha = 1;
        ignoreTabBottom.SetActive(true);
        UIRect.ShiftTo(new SKPoint(to, 0), SlideSeconds).Ease(Ease.OutQuad).Then(() =>
        {
            // If the player is already back on the panel that this slide left, hiding it now would
            // leave the open tab empty.
            if (panelFrom != Panel(menuState))
                panelFrom.Alpha = 0;
            ignoreTabBottom.SetActive(false);
            // the window may have got another width meanwhile
            UIRect.Shift = new SKPoint(Steps(menuState) * PanelWidth, 0);
        });
        // The fade takes 0.3 seconds and the slide 0.4, so the old panel is gone before UIRect
        // stops.
        panelFrom.FadeTo(0, FadeSeconds).Ease(Ease.OutQuad);
        Sounds.PlaySound(AUDIOLIST.btn_switch_tab);
    }

    // what stands on a tab comes after it, one thing after the other
    private void SlideIn(Box[] elements, bool fromLeft)
    {
        for (var i = 0; i < elements.Length; i++)
        {
            elements[i].Shift = new SKPoint(fromLeft ? -FarAway : FarAway, 0);
            // The delay grows with the index: with timeDelayFirst at 0, the fifth element starts
            // after 0.12 seconds and arrives after 0.27, still within the slide.
            elements[i].ShiftTo(default, timeAnim).After(timeDelayFirst + timeDelayNext * i).Ease(Ease.OutExpo);
        }
    }

    // the panels lie on each other in the template, so that each can be seen there
    private void SetUIMenuFollowScreen() => Start(async routine =>
    {
        while (true)
        {
            await routine.EndOfFrame();
            var width = PanelWidth;
            foreach (var tab in Enum.GetValues<MenuState>())
                Panel(tab).Shift = new SKPoint(-Steps(tab) * width, 0);
            // The panels may be laid out anew during a slide, but UIRect is then being moved by
            // it, and its end sets the shift by itself.
            if (!ignoreTabBottom.ActiveSelf)
                UIRect.Shift = new SKPoint(Steps(menuState) * width, 0);
            // Sleeps until the whole-number width differs from the one just used; a change from
            // 1280.2 to 1280.9 moves nothing.
            await routine.Until(() => PanelWidth != width);
        }
    });

    // it is made when somebody looks at it for the first time
    private void OpenWardrobe()
    {
        controllerInventory.characterPrefab_Home = characterPrefab_Home;
        if (controllerInventory.Object.ActiveSelf)
            controllerInventory.TabTypeSkinClicked(TypeSkin.hat);
        else
            controllerInventory.Object.SetActive(true);
    }
}
