using System.Globalization;

namespace Duskhollow;

/// <summary>One concern of a seat, such as its votes. All of them stand on the same element as the seat itself.</summary>
public abstract class SeatPart : Component
{
    protected const string TAG = "ControllerPlayer";

    protected InGameDataAdmin _ingameDataAdmin = null!;
    protected InGameEventManager _ingameEventManager = null!;
    protected ChatInGameColorSetting _chatInGameColorSetting = null!;
    [Manager] protected PWFManager _pWFManager = null!;

    protected PlayerController Seat { get; private set; } = null!;

    protected PlayerData playerData => Seat.playerData;

    protected bool isMine => Seat.isMine;

    protected bool isDead => Seat.isDead;

    protected PlayerController? Mine => _ingameDataAdmin.playerControllerMine;

    protected RoleCode OwnRole => Mine?.playerData.roleCode ?? RoleCode.Unknown;

    /// <summary>What comes now happened while the player was away: it shows, but nobody has to see it happen.</summary>
    protected static bool IsPast => GameWorld.Instance.realTimeManagerPortal.IsCatchingUp;

    /// <summary>Takes away what the day has left.</summary>
    internal virtual void ResetAtNight()
    {
    }

    /// <summary>Takes away what the night has left.</summary>
    internal virtual void ResetAtDay()
    {
    }

    protected override void OnCreate()
    {
        Seat = Object.Get<PlayerController>()!;
        _ingameDataAdmin = GameWorld.Instance.inGameDataAdmin;
        _ingameEventManager = InGameEventManager.Instance;
        _chatInGameColorSetting = Admin.clientSettingSystemData.setting.chatInGameColorSetting;
    }

    protected static string Number(int value) => value.ToString(CultureInfo.InvariantCulture);

    /// <summary>Writes a line into the chat of the match.</summary>
    protected void Tell(string text, InGameLogChatType type) => _ingameEventManager.ShowLogChatInfo?.Invoke(text, type);

    /// <summary>The seat gives way under the finger.</summary>
    protected void GiveWay()
    {
        Utilities.FxButtonPress(Sounds, Box, false);
        Sounds.PlaySound(AUDIOLIST.btn_tap);
    }
}
