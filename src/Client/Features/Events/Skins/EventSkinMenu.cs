/*
 * Shows an event's wheel prizes as a list and on two figures, with the progress towards the prizes
 * at 50 and 100 turns. SetData stores the event and fills everything; the tab buttons then switch
 * between her, him and the frame through Turn. After a turn, Spin calls UpdateSpinData, which
 * fetches the player's state, writes it into the shared event data and draws progress and prices
 * from it. Activating the menu again renews only prices and owned marks.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The outfits of an event on two figures, and the turns of a wheel that win them.</summary>
public sealed partial class EventSkinMenu : Component
{
    [FromTemplate] private CharacterPrefab _female = null!;
    [FromTemplate] private CharacterPrefab _male = null!;
    [FromTemplate] private Box _goFrame = null!;
    [FromTemplate] private Button _btnFemale = null!;
    [FromTemplate] private Button _btnMale = null!;
    [FromTemplate] private Button _btnFrame = null!;
    [FromTemplate] private Image _imgFemale = null!;
    [FromTemplate] private Image _imgMale = null!;
    [FromTemplate] private Image _imgFrame = null!;
    [FromTemplate] private Box _itemContainer = null!;
    [FromTemplate] private Pattern<EventSkinMenuItem> _itemTemplate = null!;
    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Bar _sliderProgress = null!;
    [FromTemplate] private Text _txtProgress = null!;
    [FromTemplate] private EventProgressRewardCell _progress50 = null!;
    [FromTemplate] private EventProgressRewardCell _progress100 = null!;

    /// <summary>
    /// One entry for each skin id of the wheel, in its order. RefeshLsSkin goes through them to
    /// renew the owned marks.
    /// </summary>
    private readonly List<EventSkinMenuItem> items = [];
    private EventMenuData data = new();
    private Action? success;

    /// <summary>Shows what the event gives.</summary>
    /// <param name="success">Runs after each turn.</param>
    /// <returns>False when the event has no wheel.</returns>
    public bool SetData(EventMenuData eventData, Action success)
    {
        (data, this.success) = (eventData, success);
        // Without a frame there is no third view to turn to, so its button goes.
        _btnFrame.Object.SetActive(eventData.frame != "");
        if (eventData.frame != "")
            Assets.LoadSkinPrefab(eventData.frame.ToLowerInvariant(), _goFrame.Object);
        // Both read data, which is why it is set first, and both run even when the event has no
        // wheel.
        SetSpinUI();
        SetProgressData();
        if (eventData.roiSpinnerSetting is not { } wheel)
        {
            Popups.ShowPopupGenericError($"{Utilities.GetLocalize("MISSING_SKINS_FOR_EVENT")}: {eventData.eventId}");
            return false;
        }

        // Groups are flattened in order and prizes without a skin id are left out. An id that
        // occurs twice gets two items.
        List<string> skins = [.. wheel.LsGroupSkinReward.SelectMany(static group => group).Select(static prize => prize.skinId ?? "").Where(static id => id != "")];
        foreach (var id in skins)
        {
            var item = _itemTemplate.Copy(_itemContainer);
            item.SetData(id);
            items.Add(item);
        }

        _female.SetData(EventOutfits.Dress(skins, GenderSkin.female, eventData));
        _male.SetData(EventOutfits.Dress(skins, GenderSkin.male, eventData));
        ShowSkin(true);
        return true;
    }

    protected override void OnCreate()
    {
        _btnFemale.Clicked += () => ShowSkin(true);
        _btnMale.Clicked += () => ShowSkin(false);
        _btnFrame.Clicked += () => Turn(_goFrame.Object);
        _btnInfo.Clicked += () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize($"EVENT_INFO_{data.eventId.ToUpperInvariant()}_SKIN"));
        _btnSpin1.Clicked += OnSpin1;
        _btnSpin10.Clicked += OnSpin10;
    }

    protected override void OnActivated()
    {
        // With no event set there is nothing to renew. Later activations pick up keys and skins
        // that changed while the menu was off.
        if (data.eventId == "")
            return;
        SetSpinUI();
        RefeshLsSkin();
    }

    private void ShowSkin(bool isFemale) => Turn(isFemale ? _female.Object : _male.Object);

    /// <summary>
    /// Shows one of the three views and hides the other two. The button of the view on show gets
    /// its ring and takes no touch.
    /// </summary>
    private void Turn(SceneObject shown)
    {
        foreach (var (view, button, ring) in ((SceneObject, Button, Image)[])[(_female.Object, _btnFemale, _imgFemale), (_male.Object, _btnMale, _imgMale), (_goFrame.Object, _btnFrame, _imgFrame)])
        {
            view.SetActive(view == shown);
            ring.Object.SetActive(view == shown);
            button.Touch = view != shown;
        }
    }

    private void RefeshLsSkin()
    {
        foreach (var item in items)
            item.CheckOwnedSkin();
    }

    private void SetProgressData()
    {
        var progress = data.eventPlayerData?.progressStatus;
        // The states of both prizes lie in the same dictionary as spinCount, under the number of
        // turns as text.
        _progress50.SetData(50, data, Read<EventProgressData>("50"));
        _progress100.SetData(100, data, Read<EventProgressData>("100"));
        // A missing or unreadable count becomes 0. The bar is full at 100 turns: 37 turns give
        // 0.37 and the text 37%.
        var turns = progress?.GetValueOrDefault("spinCount") is { } count && int.TryParse(count.ToString(), CultureInfo.InvariantCulture, out var number) ? number : 0;
        _sliderProgress.Value = turns / 100f;
        _txtProgress.Value = $"{turns}%";

        T? Read<T>(string key)
            where T : class => Utilities.DeserializeObject<T>(progress?.GetValueOrDefault(key)?.ToString());
    }

    // how far the player is tells only the service
    private async Task UpdateSpinData()
    {
        var response = await EventScreens.Api.GetEventDetails(data.eventId);
        // On an error the old state stays and is drawn again. The event data is renewed before the
        // check below, so it is up to date even when the menu is gone.
        if (!response.HasError && response.result?.data?.eventPlayerData is { } own)
            data.eventPlayerData = own;
        if (!this.Exists())
            return;
        SetProgressData();
        SetSpinUI();
        // Posted last, so that listeners find eventPlayerData and the menu already renewed.
        this.PostEvent(new EventProgressSignal());
    }
}
