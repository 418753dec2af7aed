using System.Globalization;

namespace Duskhollow;

/// <summary>A microphone of the practice match. Nobody is really heard; it shows whose turn it is, and for how long.</summary>
public sealed class MicTutorialController : Component
{
    private const int AboveGuide = 7;

    [FromTemplate] private Box _goPlayer = null!;
    [FromTemplate] private SceneObject _imgJoinReady = null!;
    [FromTemplate] private Button _btnJoin = null!;
    [FromTemplate] private Text _txtSeatIndex = null!;
    [FromTemplate] private Bar _imgTalkDuration = null!;
    [FromTemplate] private float _timeDurationMic = 5;

    private Routine? countdown;

    /// <summary>The player has taken this microphone.</summary>
    public event Action? onMicroJoined;

    public bool IsPause { get; set; }

    /// <summary>Whether the player is invited to take it.</summary>
    public bool IsOffered => _btnJoin.Interactable;

    private bool IsTaken => countdown?.Running == true;

    /// <summary>Lets the player talk here, unless somebody else does or the player has another one.</summary>
    public void Setup(TutorialGameController stage, int micIndex, IReadOnlyList<MicTutorialController> all)
    {
        _btnJoin.Clicked += () =>
        {
            if (IsTaken || all.Any(static mic => mic.IsTaken && mic._txtSeatIndex.Value == Label(TutorialGameController.MineSeat)))
                return;
            Sounds.PlaySound(AUDIOLIST.btn_tap);
            JoinMicInvoke(TutorialGameController.MineSeat);
            stage.GetPlayerBySead(TutorialGameController.MineSeat).Talk(micIndex, _timeDurationMic);
            onMicroJoined?.Invoke();
        };
        SetEnableMicro(false);
    }

    /// <summary>Somebody talks here until the time is over.</summary>
    public void JoinMicInvoke(int seatIndex)
    {
        countdown?.Stop();
        IsPause = false;
        _txtSeatIndex.Value = Label(seatIndex);
        Utilities.ActiveObjectScale(_goPlayer.Object);
        countdown = Start(async routine =>
        {
            for (var talked = 0f; talked < _timeDurationMic; talked += IsPause ? 0 : Game.Current.Clock.Delta)
            {
                _imgTalkDuration.Amount = 1 - talked / _timeDurationMic;
                await routine.NextFrame();
            }

            Utilities.DeactivateObjectScale(_goPlayer.Object);
        });
    }

    /// <summary>Whether the player can take it. Then it lies above the guide, whose tap anywhere leads on.</summary>
    public void SetEnableMicro(bool enable)
    {
        _btnJoin.Order = enable ? AboveGuide : null;
        _btnJoin.Interactable = enable;
        _imgJoinReady.SetActive(enable);
    }

    private static string Label(int seatIndex) => seatIndex.ToString(CultureInfo.InvariantCulture);
}
