/*
 * Plays one recording with play, pause, a position bar and a button that copies it to the player's
 * library. OnCreate builds the video player and wires the buttons, and must have run before
 * SetData opens the file. Tick carries the film's position to the text and the bar, while a change
 * of the bar carries the player's wish back to the film. Background music gives way to the film
 * and returns on pause or when the popup hides. Save is static because the list of recordings uses
 * it as well.
 */
namespace Duskhollow;

/// <summary>Plays a recorded match.</summary>
public sealed class ScreenRecordHistoryItemReplayPopup : BasePopup
{
    private const string TAG = nameof(ScreenRecordHistoryItemReplayPopup);

    [FromTemplate] private Image _imgVideo = null!;
    [FromTemplate] private Button _btnPlay = null!;
    [FromTemplate] private Button _btnPause = null!;
    [FromTemplate] private Bar _barPosition = null!;
    [FromTemplate] private Text _txtPosition = null!;
    [FromTemplate] private Text _txtLength = null!;
    [FromTemplate] private Button _btnSaveToGallery = null!;
    [FromTemplate] private Text _txtSave = null!;

    private VideoPlayer player = null!;
    private ScreenRecordHistory.Item _recordHistoryItem = null!;
    private Action? onPopupClose;
    /// <summary>
    /// The position last drawn; Tick does nothing until the film has moved on from it.
    /// </summary>
    private double shownPosition;
    /// <summary>
    /// Seconds between the recorded start and stop, not the length of the film file. It caps the
    /// position text, while the bar goes by player.Length.
    /// </summary>
    private double length;

    /// <param name="OnPopupClose">Called when the popup closes.</param>
    public void SetData(ScreenRecordHistory.Item item, Action? OnPopupClose)
    {
        (_recordHistoryItem, onPopupClose) = (item, OnPopupClose);
        ShowSaved();
        player.Open(item.fileUrl);
        _txtLength.Value = TimeText(length = (item.stopTime - item.startTime).TotalSeconds); // as the list tells it
    }

    /// <inheritdoc/>
    public override void Hide(Action? onComplete = null)
    {
        // The film is silenced before the music returns, so that the two don't sound together.
        player.Pause();
        base.Hide(onComplete);
        Sounds.PlayBgMusic();
        onPopupClose?.Invoke();
    }

    /// <summary>Copies a recording into the player's library, and tells them.</summary>
    /// <param name="where">On which screen they asked for it.</param>
    internal static void Save(ScreenRecordHistory.Item item, string where, Action saved) => GameInstaller.Instance.GetManager<ScreenRecordManager>().SaveVideoToLibrary(item, () =>
    {
        // The flag is set on this item and then in the stored history, before saved runs, so a
        // view that redraws itself there already finds it.
        ScreenRecordHistoryUtil.UpdateRecordItem(item, static one => one.hasSavedToGallery = true);
        TrackingService.LogEvent(TrackingScreenRecordEventName.SAVE_SUCCESS, [new("d_save_where", where)]);
        saved();
        Notices.Show($"{Utilities.GetLocalize("SCREEN_RECORD_SAVE_SUCCESS")}\n{DesktopRecorder.VideosOfPlayer}");
    }, null);

    protected override void OnCreate()
    {
        base.OnCreate();
        player = Object.Add<VideoPlayer>();
        player.Target = _imgVideo;
        // A film that ends by itself brings the play button back, just as a pause or a failure
        // does.
        player.Ended += () => ShowPlaying(false);
        player.Failed += reason =>
        {
            Log.Error(TAG, $"OnVideoError: _recordHistoryItem.fileUrl={_recordHistoryItem.fileUrl} error={reason}");
            Notices.Show("PLAY_VIDEO_FAILED");
            ShowPlaying(false);
        };
        _btnPlay.Clicked += () =>
        {
            Sounds.StopBgMusic();
            ShowPlaying(true);
            player.Play();
        };
        _btnPause.Clicked += () =>
        {
            player.Pause();
            ShowPlaying(false);
            Sounds.PlayBgMusic();
        };
        // The bar gives a share of the film: 0.25 of a film of 120 seconds winds it to second 30.
        _barPosition.Changed += share => player.Position = share * player.Length;
        // Copying takes time, and the popup may be gone when it is done; then there are no texts
        // left to update.
        _btnSaveToGallery.Clicked += () => Save(_recordHistoryItem, "endgame", () =>
        {
            if (this.Exists())
                ShowSaved();
        });
    }

    protected override void Tick()
    {
        if (player.Position == shownPosition)
            return;
        shownPosition = player.Position;
        // The film can run slightly longer than the noted times. With a length of 60 and a
        // position of 61.2 the text stays at 60 seconds, so it never passes the length shown
        // beside it.
        _txtPosition.Value = TimeText(Math.Min(shownPosition, length));
        // not its value: that would wind the film
        _barPosition.Amount = (float)(shownPosition / player.Length);
    }

    /// <summary>
    /// The fraction is cut off, not rounded: 59.9 seconds show as 59.
    /// </summary>
    private static string TimeText(double seconds) => Utilities.FormatSecondsToMmSs((int)seconds);

    private void ShowSaved()
    {
        _btnSaveToGallery.Interactable = !_recordHistoryItem.hasSavedToGallery;
        _txtSave.Value = Utilities.GetLocalize(_recordHistoryItem.hasSavedToGallery ? "SCREEN_RECORD_SAVED" : "SCREEN_RECORD_SAVE_TO_DEVICE");
    }

    private void ShowPlaying(bool playing)
    {
        _btnPlay.Object.SetActive(!playing);
        _btnPause.Object.SetActive(playing);
    }
}
