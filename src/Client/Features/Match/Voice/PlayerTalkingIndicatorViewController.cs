/*
 * Each indicator belongs to one seat, whose number it reads from its own text when created. It
 * receives the voice signals of all players, drops those of other seats, and shows, hides or
 * pulses according to the energy and the channel.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Pulses over a seat while its player speaks. Who may not be known shows as "?".</summary>
public sealed class PlayerTalkingIndicatorViewController : Component
{
    private const string Unknown = "?";
    private const float Large = 1.3f;

    [FromTemplate] private Box _rtIndicator = null!;
    [FromTemplate] private Text _txtSeatIndex = null!;
    [FromTemplate(Optional = true)] private float _scaleUpAnimDuration = 0.5f;
    [FromTemplate(Optional = true)] private float _scaleNormalAnimDuration = 1;

    private int _seatId;
    private Sequence? _animationSeq;

    protected override void OnCreate()
    {
        // Must happen before the first signal, which may replace the text with "?". A text that
        // isn't a whole number throws here.
        _seatId = int.Parse(_txtSeatIndex.Value, CultureInfo.InvariantCulture);
        _rtIndicator.Object.SetActive(false);
        this.RegisterListener<AudioEnergyUpdatedSignal>(OnAudioEnergyUpdated);
    }

    private void OnAudioEnergyUpdated(AudioEnergyUpdatedSignal signal)
    {
        var ingame = GameWorld.Instance.inGameDataAdmin;
        // An unknown or offline player changes nothing, so an indicator that is already showing
        // stays as it is.
        if (ingame.GetPlayerControllerByPlayerId(signal.playerId) is not { Presence.isOnline: true } seat || seat.SeatIndex != _seatId)
            return;
        // The voice must also come from a channel whose name contains the one the player transmits
        // in, compared by exact characters.
        var speaks = signal.audioEnergy > 0 && signal.channelName.Contains(GameWorld.Instance.gameVoiceController.GetTransmittingChannel(), StringComparison.Ordinal);
        _rtIndicator.Object.SetActive(speaks);
        if (!speaks)
        {
            // The pulse may be stopped halfway, so the size is put back to 1 by hand for the next
            // time.
            _animationSeq?.Kill();
            _rtIndicator.Scale = new SkiaSharp.SKPoint(1, 1);
            return;
        }

        _txtSeatIndex.Value = ingame.IsAllowShowUserSpeechDetection(signal.playerId, signal.channelName) ? _seatId.ToString(CultureInfo.InvariantCulture) : Unknown;
        // news of a voice come faster than a pulse lasts
        if (_animationSeq is not { Running: true })
            _animationSeq = new Sequence(this)
                .Append(_rtIndicator.ScaleTo(Large, _scaleUpAnimDuration).Ease(Ease.InOutBack))
                .Append(_rtIndicator.ScaleTo(1, _scaleNormalAnimDuration).Ease(Ease.InQuad));
    }
}
