/*
 * Shows the log-in state of the voice service and one coloured line for each channel. OnCreate
 * hides both texts and subscribes to the voice manager, so log-in and connection news arrive by
 * event, while transmission, volume and the clearing at match end come in through public calls. A
 * channel update changes a record in the shared dictionary and then builds the whole list anew
 * from it. A connection event must make a channel known first; other updates that name an unknown
 * one are logged and dropped.
 */
using System.Text;

namespace Duskhollow;

/// <summary>Shows developers how the voice service is doing: the log-in, and each channel in the colour of its state.</summary>
public sealed class DebugVivoxOverlay : SingletonMono<DebugVivoxOverlay>
{
    private const string TAG = "DebugVivoxOverlayTag";

    [FromTemplate] private Text txtVivoxLoginStatus = null!;
    [FromTemplate] private Text txtVivoxChannelStatus = null!;

    /// <summary>
    /// Keeps the order in which the channels first reported, so a line stays in its place when its
    /// state changes.
    /// </summary>
    private readonly OrderedDictionary<string, DebugChannelData> _dictChannels = [];

    public void UpdateDebugUILoginState(LoginStatus status)
    {
        var colour = status switch { LoginStatus.LoggedOut => "gray", LoginStatus.LoggedIn => "lime", _ => "yellow" };
        Show(txtVivoxLoginStatus, $"Vivox Login: <color={colour}>{status}</color>");
    }

    public void UpdateDebugUIChannelState(ChannelEventCallbackData data)
    {
        // An existing record is left alone, so a channel that reconnects keeps its two flags and
        // only its status is overwritten.
        _dictChannels.TryAdd(data.channelName, new(data.channelName));
        _dictChannels[data.channelName].status = data.status;
        Redraw();
    }

    /// <param name="channelName">"None" when the player isn't heard anywhere.</param>
    public void UpdateDebugUIChannelTransmissionMode(string channelName, bool isTransmission)
    {
        // "None" names no channel, so the flag is taken from all of them instead of being looked
        // up.
        if (channelName == nameof(AudioTransmissionMode.None))
        {
            foreach (var channel in _dictChannels.Values)
                channel.isTransmission = false;
            Redraw();
        }
        else if (Find(channelName, "transmission mode") is { } channel)
        {
            channel.isTransmission = isTransmission;
            Redraw();
        }
    }

    public void UpdateDebugUIChannelVolume(string channelName, bool isSwitchTo)
    {
        if (Find(channelName, "channel volume") is not { } channel)
            return;
        channel.isSwitchTo = isSwitchTo;
        Redraw();
    }

    public void ClearLogWhenMatchEnd()
    {
        _dictChannels.Clear();
        // Emptied directly, because Redraw would write the heading and show the text again.
        txtVivoxChannelStatus.Value = "";
    }

    protected override void OnCreate()
    {
        txtVivoxLoginStatus.Object.SetActive(false);
        txtVivoxChannelStatus.Object.SetActive(false);
        var voices = GameInstaller.Instance.GetManager<VoiceServiceManager>();
        voices.OnServicePropertyUpdated += UpdateDebugUILoginState;
        voices.OnChannelConnectionStateUpdated += UpdateDebugUIChannelState;
    }

    /// <summary>
    /// The first match wins, so the flags hide the connection: a disconnected channel with
    /// isTransmission set is still pink, not gray.
    /// </summary>
    private static string ColourOf(DebugChannelData channel) => channel switch
    {
        { isTransmission: true } => "#ff36c3",
        { isSwitchTo: true } => "#5b45ff",
        { status: ConnectionStatus.Connected } => "#abffdd",
        { status: ConnectionStatus.Disconnected } => "gray",
        _ => "yellow",
    };

    private static void Show(Text text, string value)
    {
        text.Object.SetActive(true);
        text.Value = value;
    }

    private DebugChannelData? Find(string channelName, string what)
    {
        if (_dictChannels.TryGetValue(channelName, out var channel))
            return channel;
        Log.Error(TAG, $"Try update {what} for {channelName} when not joined channel");
        return null;
    }

    private void Redraw()
    {
        var text = new StringBuilder("Vivox Channels: \n");
        foreach (var channel in _dictChannels.Values)
            text.Append($" - <color={ColourOf(channel)}>{channel.channelName}</color>\n");
        Show(txtVivoxChannelStatus, text.ToString());
    }

    private sealed class DebugChannelData(string channelName)
    {
        public string channelName { get; } = channelName;

        public ConnectionStatus status { get; set; }

        public bool isTransmission { get; set; }

        public bool isSwitchTo { get; set; }
    }
}
