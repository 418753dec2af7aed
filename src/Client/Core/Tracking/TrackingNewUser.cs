namespace Duskhollow;

/// <summary>Tells how far newcomers come, until they have played some matches. Most steps are told once on a machine.</summary>
public sealed class TrackingNewUser : Component
{
    private const string TAG = "TrackingNewUserTag";
    private const string ALREADY_TRACKED_EVENTS_KEY = "NewUserAlreadyTrackedEvents";

    private NewUserTrackingSetting _setting = null!;
    private List<string> _lsAlreadyTrackedEvent = [];

    public bool IsShouldTrack => Admin.playerData.TotalMatch < _setting.maxMatchToStopTrack;

    public void TrackNewUserEvent(string eventName)
    {
        if (!IsShouldTrack || _lsAlreadyTrackedEvent.Contains(eventName))
            return;
        TrackingService.LogEvent(eventName);
        _lsAlreadyTrackedEvent.Add(eventName);
        DataManager.SetString(ALREADY_TRACKED_EVENTS_KEY, Utilities.SerializeObject(_lsAlreadyTrackedEvent));
    }

    /// <summary>Tells an event that carries a number and may come again. Its name ends in "_".</summary>
    public void TrackNewUserRepeatEvent(string eventName, int time)
    {
        if (!IsShouldTrack)
            return;
        if (eventName.EndsWith('_'))
            TrackingService.LogEvent(FormattableString.Invariant($"{eventName}{time}"));
        else
            Log.Error(TAG, $"Wrong repeated event format: {eventName}");
    }

    /// <summary>A newcomer has given up the very first search.</summary>
    public void TrackNewUserQuitFirstFindMatchIfNeeded()
    {
        if (IsShouldTrack && Admin.playerData.TotalMatch < 1)
            TrackingService.LogEvent(TrackingEventName.Z_STOP_FIRST_FIND_MATCH);
    }

    protected override void OnCreate()
    {
        _setting = Admin.clientSettingSystemData.setting.newUserTrackingSetting;
        var told = DataManager.GetString(ALREADY_TRACKED_EVENTS_KEY);
        if (told.Length > 0)
            _lsAlreadyTrackedEvent = Utilities.DeserializeObject<List<string>>(told) ?? [];
    }
}
