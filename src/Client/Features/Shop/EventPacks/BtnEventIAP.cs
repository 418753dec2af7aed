/*
 * Shows one offer on the home screen as a button with its name, remaining time and a mark for a
 * free pack, and opens the matching popup on a tap. SetData is the way in: it keeps the offer,
 * works out the label of its picture bundle, and either shows the pictures at once or asks for the
 * download, whose events finish the work later. CountDown then runs each second, renews the free
 * mark and hides the button when time is up. The tap handler relies on the offer and label that
 * SetData has stored.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The home button of one offer. Its pictures come when they are needed.</summary>
public sealed class BtnEventIAP : Component
{
    private const string TAG = nameof(BtnEventIAP);

    [FromTemplate] private Button _btnOpenEvent = null!;
    [FromTemplate] private Image _imgBackground = null!;
    [FromTemplate] private Image _imgIcon = null!;
    [FromTemplate] private SceneObject _goLightFx = null!;
    [FromTemplate] private SceneObject _goStarFx = null!;
    [FromTemplate] private Text _txtName = null!;
    [FromTemplate] private Text _txtRemainingTime = null!;
    [FromTemplate] private SceneObject _goFree = null!;
    [FromTemplate] private SceneObject _goLoading = null!;
    [FromTemplate] private Text _txtLoadingProgress = null!;

    private EventIAPData _eventIAPData = new();
    private string _bundleKeyName = "";
    private SceneObject? popup;
    [Manager] private AddressableDownloadManager downloads = null!;
    [Manager] private EventIAPController _eventIAPController = null!;

    /// <summary>Whether the offer shows just now.</summary>
    public bool IsOpen => popup.Exists();

    public void SetData(EventIAPData? eventIAPData)
    {
        Object.SetActive(eventIAPData is not null);
        if (eventIAPData is null)
            return;
        _eventIAPData = eventIAPData;
        // The label under which the pictures are downloaded; a theme "Winter" gives
        // "EventIAPAssets_winter". The download events carry the same label, so both must be built
        // alike.
        _bundleKeyName = $"EventIAPAssets_{eventIAPData.eventTheme.ToLowerInvariant()}";
        _goLoading.SetActive(true);
        // A bundle that is already here is handled at once, without waiting for an event.
        if (downloads.GetDownloadStatus(_bundleKeyName) == DownloadStatusEnum.Success)
            OnDownloaded(_bundleKeyName);
        else
            downloads.AddDownloadRemoteAsset(_bundleKeyName);
        ShowName();
        // SetData may run again for another offer; without this a second countdown would run
        // beside the first.
        Cancel(CountDown);
        Repeat(CountDown, 0, 1);
    }

    /// <summary>Opens the offer as a tap does.</summary>
    public void Click()
    {
        if (_btnOpenEvent.Usable)
            _btnOpenEvent.Click();
    }

    protected override void OnCreate()
    {
        _btnOpenEvent.Clicked += BtnOpenEvent_OnClicked;
        downloads.UpdateDownloadStatusEvent += OnDownloadStatus;
        downloads.DownloadSuccessEvent += OnDownloaded;
        this.RegisterListener<OnChangeLanguageSignal>(_ => ShowName());
    }

    protected override void OnDestroyed()
    {
        // The manager's events hold on to these handlers, so a destroyed button would still be
        // called if they stayed.
        downloads.UpdateDownloadStatusEvent -= OnDownloadStatus;
        downloads.DownloadSuccessEvent -= OnDownloaded;
    }

    private void OnDownloadStatus(string label)
    {
        // The event tells of other bundles too, so the label is compared first. Percent is a
        // fraction: 0.456 shows as "46%".
        if (label == _bundleKeyName && downloads.GetHandle(label) is { Status: DownloadStatusEnum.Downloading } status)
            _txtLoadingProgress.Value = string.Create(CultureInfo.InvariantCulture, $"{status.Percent * 100:0}%");
    }

    private void OnDownloaded(string label)
    {
        // Reached both from SetData and from the event, so label and status are checked here for
        // both ways.
        if (label != _bundleKeyName || downloads.GetDownloadStatus(label) != DownloadStatusEnum.Success)
            return;
        _goLoading.SetActive(false);
        _imgIcon.Sprite = Assets.GetIcon(_eventIAPData.eventTheme + "_icon");
        _imgBackground.Sprite = Assets.GetIcon(_eventIAPData.eventTheme + "_background");
        _imgIcon.Object.SetActive(true);
        _goStarFx.SetActive(true);
        _goLightFx.SetActive(true);
    }

    private void ShowName() => _txtName.Value = Utilities.GetLocalize(_eventIAPData.eventNameLocalizedKey);

    private void CountDown()
    {
        // At zero or below the offer is over: this last tick writes "finished", stops the repeat
        // and hides the button.
        var left = _eventIAPData.tsEnd - Utilities.GetServerEstimateDateTimeAsTimestamp();
        _goFree.SetActive(_eventIAPController.HasFreePack(_eventIAPData.eventName));
        _txtRemainingTime.Value = left > 0 ? Utilities.GetAcronymTimeFormat(left) : Utilities.GetLocalize("finished");
        if (left > 0)
            return;
        Cancel(CountDown);
        Object.SetActive(false);
    }

    private void BtnOpenEvent_OnClicked()
    {
        // without its pictures an offer is bare; a failed download gets another chance
        if (downloads.GetDownloadStatus(_bundleKeyName) != DownloadStatusEnum.Success || _eventIAPController.GetPlayerEventIAPData(_eventIAPData.eventName) is not { } player)
        {
            downloads.AddDownloadRemoteAsset(_bundleKeyName);
            Notices.Show("LOADING_DATA");
            return;
        }

        // A type without a line of its own opens the popup for a single pack.
        var eventPath = _eventIAPData.eventType switch
        {
            EventIAPType.BuyOneGetOne => Constant.PATH_EVENT_IAP_BUY_ONE_GET_ONE_POPUP,
            EventIAPType.BuyOneGetTwo => Constant.PATH_EVENT_IAP_BUY_ONE_GET_TWO_POPUP,
            EventIAPType.UnlockMadness => Constant.PATH_EVENT_IAP_UNLOCK_MADNESS_POPUP,
            _ => Constant.PATH_EVENT_IAP_SINGLE_POPUP,
        };
        try
        {
            popup = Assets.LoadSceneObject(eventPath, UtilityUI.LowPopupContainerTf!);
            // The player's record comes from the controller and goes on as it is, so a pack
            // claimed in the popup also changes what HasFreePack answers in CountDown.
            popup.Get<EventPacksPopup>()!.SetData(_eventIAPData, player);
        }
        catch (Exception error)
        {
            Log.Error(TAG, $"BtnOpenEvent_OnClicked: Error loading event IAP popup eventPath={eventPath} ex={error.Message}");
        }
    }
}
