/*
 * Shows the gift summary on a profile and opens the full gift popup from it. SetData stores what
 * it is given and draws it. For the player's own profile, two signals, new player data and a new
 * gift collection, lead through ShowNewGifts back into SetData with the latest values. The popup
 * gets the stored data, and closing it draws the summary again.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>On a profile: how many gifts the player has received, and what they have made of them.</summary>
public sealed class PlayerAttractiveGiftInfoViewController : Component
{
    [FromTemplate] private SceneObject _goNormalFrame = null!;
    [FromTemplate] private SceneObject _goAttractiveCrownFrame = null!;
    [FromTemplate(Optional = true)] private Image? _rtLeftDecorationSpawn;
    [FromTemplate(Optional = true)] private Image? _rtRightDecorationSpawn;
    [FromTemplate] private SceneObject _goCrown = null!;
    [FromTemplate(Optional = true)] private Image? _rtBadgeSpawn;
    [FromTemplate] private Text _txtNbGiftUnlock = null!;
    [FromTemplate] private Text _txtNbGiftReceived = null!;
    [FromTemplate] private Button _btnOpenAttractiveGiftPopup = null!;

    private PlayfabPlayerData _playerData = new();
    private PlayfabPlayerAttractiveGiftData _attractiveGiftData = new();
    private PlayerAttractiveGiftCollection? _playerGiftCollection;

    /// <summary>
    /// Compares ids on each call, so it follows whatever player SetData stored last.
    /// </summary>
    private bool IsMine => _playerData.playerId == Admin.playerData.playerId;

    /// <param name="playerGiftCollection">Without one there is nothing to show.</param>
    public void SetData(PlayfabPlayerData playerData, PlayfabPlayerAttractiveGiftData attractiveGiftData, PlayerAttractiveGiftCollection? playerGiftCollection)
    {
        // A null collection hides the whole object and returns before the fields are assigned, so
        // the data of an earlier call stays stored.
        Object.SetActive(playerGiftCollection is not null);
        if (playerGiftCollection is null)
            return;
        (_playerData, _attractiveGiftData, _playerGiftCollection) = (playerData, attractiveGiftData, playerGiftCollection);
        _txtNbGiftReceived.Value = attractiveGiftData.nbGiftReceived.ToString("N0", CultureInfo.CurrentCulture);
        _txtNbGiftUnlock.Value = playerGiftCollection.lsGift.Count.ToString(CultureInfo.InvariantCulture);
        _goCrown.SetActive(playerData.isHasAttractiveCrown);
        _goAttractiveCrownFrame.SetActive(playerData.isHasAttractiveCrown);
        _goNormalFrame.SetActive(!playerData.isHasAttractiveCrown);
        // The level comes from the gift points and may be null; the images then get a null look.
        // They are optional in the template, hence the null checks on them as well.
        var level = PlayerAttractiveGiftUtility.GetCurrentLevelSetting(attractiveGiftData.giftPoint, PlayerAttractiveGiftUtility.Levels);
        _rtLeftDecorationSpawn?.ShowLook(level?.badgeDecorId);
        _rtRightDecorationSpawn?.ShowLook(level?.badgeDecorId);
        _rtBadgeSpawn?.ShowLook(level?.badgeId);
    }

    protected override void OnCreate()
    {
        _btnOpenAttractiveGiftPopup.Clicked += BtnOpenAttrativeGiftPoup_OnClicked;
        this.RegisterListener<PlayfabPlayerData>(_ => ShowNewGifts());
        // This event is static and would go on calling a destroyed component, so OnDestroyed has
        // to take the same handler off again.
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
    }

    protected override void OnDestroyed() => GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;

    private void OnGlobalDataUpdated(Type type)
    {
        if (type == typeof(PlayerAttractiveGiftCollection))
            ShowNewGifts();
    }

    // one may arrive while the player looks at himself, and its points a moment before or after it
    private void ShowNewGifts()
    {
        // Other players' profiles ignore the signals, which concern the local player's data.
        // Points are read fresh from Admin, and if no collection is loaded globally, the one shown
        // last is used again.
        if (IsMine)
            SetData(_playerData, Admin.playerData.attractiveGiftData, GlobalData.Get<PlayerAttractiveGiftCollection>() ?? _playerGiftCollection);
    }

    private void BtnOpenAttrativeGiftPoup_OnClicked()
    {
        if (_playerGiftCollection is null)
            return;
        var popup = Popups.ShowPopup<PlayerAttractiveGiftPopup>(UtilityUI.LowPopupContainerTf!);
        popup.SetData(_playerData, _attractiveGiftData, _playerGiftCollection, IsMine);
        popup.CallbackClosePopup += () =>
        {
            // Sending a gift from the popup updates the collection it was handed, so the counts
            // are drawn anew on closing. The profile may have gone by then, which is why its
            // existence is checked first.
            if (this.Exists())
                SetData(_playerData, _attractiveGiftData, _playerGiftCollection);
        };
    }
}
