/*
 * Lists the stored recordings and lets each row replay its own or copy it to the player's library.
 * Refresh reads the history and the recording setting anew and fills the rows, handing itself to
 * them as a callback. A row passes that callback on to the replay popup, so closing a replay
 * rebuilds the list with whatever was saved there.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The recorded matches, the latest first.</summary>
public sealed class ScreenRecordHistoryPopup : BasePopup
{
    [FromTemplate] private List _container = null!;
    [FromTemplate] private SceneObject _txtTurnOn = null!;
    [FromTemplate] private SceneObject _txtNextMatch = null!;

    public void Refresh()
    {
        var history = ScreenRecordHistory.LoadFromPlayerPref();
        Log.Info(nameof(ScreenRecordHistoryPopup), $"Start: recordHistory={Utilities.LogJson(history)}");
        var records = ScreenRecordSetting.LoadFromPlayerPref().isEnableAutoRecording;
        // Exactly one of the two hints shows, depending on whether automatic recording is on.
        _txtTurnOn.SetActive(!records);
        _txtNextMatch.SetActive(records);
        // Sorted here because the stored order isn't by time: a recording that grew longer keeps
        // its place, and one that replaces the oldest goes to the front.
        _container.Show<ScreenRecordHistoryItemController, ScreenRecordHistory.Item>(
            [.. history.lsItem.OrderByDescending(static item => item.startTime)], (row, item) => row.SetData(item, Assets, Refresh));
    }

    protected override void OnFirstFrame() => Refresh();
}

/// <summary>One recorded match.</summary>
public sealed class ScreenRecordHistoryItemController : Component
{
    [FromTemplate] private Button _btnReplay = null!;
    [FromTemplate] private Button _btnSaveToGallery = null!;
    [FromTemplate] private Text _txtDate = null!;
    [FromTemplate] private Text _txtTime = null!;
    [FromTemplate] private Text _txtDuration = null!;

    private ScreenRecordHistory.Item item = null!;
    private AssetsManager _assetsManager = null!;
    private Action? OnRecordHistoryNeedRefresh;

    public void SetData(ScreenRecordHistory.Item recordHistoryItem, AssetsManager assetsManager, Action? needRefresh)
    {
        (item, _assetsManager, OnRecordHistoryNeedRefresh) = (recordHistoryItem, assetsManager, needRefresh);
        _btnSaveToGallery.Interactable = !item.hasSavedToGallery;
        _txtDate.Value = item.startTime.ToString("dd-MM-yyyy", CultureInfo.InvariantCulture);
        // The time follows the player's culture, so 21:05 may read 9:05 PM, while the date above
        // has a fixed order.
        _txtTime.Value = item.startTime.ToString("t", CultureInfo.CurrentCulture);
        _txtDuration.Value = (item.stopTime - item.startTime).ToString(@"mm\:ss", CultureInfo.InvariantCulture);
    }

    protected override void OnCreate()
    {
        // The handlers are attached once and read the item at the click, so SetData can give the
        // row another recording without attaching them again.
        _btnReplay.Clicked += Replay;
        _btnSaveToGallery.Clicked += () => ScreenRecordHistoryItemReplayPopup.Save(item, "setting", () =>
        {
            // The row may have been removed while the file was copied. If it is still there,
            // filling it again disables the button, as the item now carries the saved flag.
            if (this.Exists())
                SetData(item, _assetsManager, OnRecordHistoryNeedRefresh);
        });
    }

    private void Replay() =>
        _assetsManager.LoadSceneObject(nameof(ScreenRecordHistoryItemReplayPopup), UtilityUI.canvasOverlayTf!).Get<ScreenRecordHistoryItemReplayPopup>()!.SetData(item, OnRecordHistoryNeedRefresh);
}
