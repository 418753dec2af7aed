using System.Globalization;

namespace Duskhollow;

/// <summary>Keeps what is said in the clan, and lets the clan's screens tell each other that something has changed.</summary>
public sealed class ClanController : Component
{
    private ClanWorld _clanWorld = null!;
    private ChatController _chatController = null!;

    /// <summary>Somebody has said something in the clan.</summary>
    public Action<ChatClanData>? receiverMessageChatClan { get; set; }

    /// <summary>Whether somebody waits to be let in.</summary>
    public Action<bool>? receiverRequestJoinClan { get; set; }

    /// <summary>Asks the clan tab to begin anew.</summary>
    public Action? refreshMyClan { get; set; }

    /// <summary>The clan is the same, but something about it has changed.</summary>
    public Action? clanChanged { get; set; }

    /// <summary>Asks the voice room to let the player go.</summary>
    public Action? leaveAndDisconnectVivox { get; set; }

    /// <summary>Who sits at which microphone.</summary>
    public Action<IReadOnlyList<string>?>? refreshMicClan { get; set; }

    /// <summary>The role that the chat means by a word.</summary>
    public static ClanRole ConvertStringClanRoleToEnum(string? word) => word?.ToLowerInvariant() switch
    {
        "mayors" or "admins" => ClanRole.Leader,
        "elders" => ClanRole.Elder,
        "members" => ClanRole.Member,
        _ => ClanRole.None,
    };

    public void Init(ClanWorld clanWorld, ChatController chatController)
    {
        _clanWorld = clanWorld;
        _chatController = chatController;
    }

    public ChatClanData ConvertMessageDataToChatClanData(MessageEventData messageData) => new()
    {
        msgId = messageData.id,
        idPlayer = messageData.sender.uid,
        clanRole = ConvertStringClanRoleToEnum(messageData.sender.clanRole),
        dateTime = DateTime.Parse(messageData.iat, CultureInfo.InvariantCulture),
        displayName = messageData.sender.displayName,
        message = messageData.data.msg,
    };

    /// <summary>Lets home show that something waits in the clan, unless the player is there.</summary>
    public void MarkNews()
    {
        if (Screens.IsCurrentScreen(ScreenGame.Clan))
            return;
        Screens.redNotiDataCenter.UpdateNotiData(RedDotNotificationKey.CLAN_UPDATE);
        this.PostEvent(new RedNotiDataHaveUpdatedSignal());
    }

    /// <summary>The player sees the clan.</summary>
    public void SeeNews()
    {
        Screens.redNotiDataCenter.RemoveNotiData(RedDotNotificationKey.CLAN_UPDATE);
        this.PostEvent(new RedNotiDataHaveUpdatedSignal());
    }

    protected override void OnActivated() => this.RegisterListener<ChatMessageSignal>(OnMessageReceived);

    protected override void OnDeactivated() => this.RemoveListener<ChatMessageSignal>(OnMessageReceived);

    private void OnMessageReceived(ChatMessageSignal signal)
    {
        if (signal.roomType != RoomType.Clan)
            return;
        var line = ConvertMessageDataToChatClanData(signal.messageData);
        _clanWorld.clanChatDatabase.SaveRow(line.msgId ?? "", line.idPlayer, line.displayName, line.message, line.clanRole, line.rowChatClanType, "", line.dateTime);
        receiverMessageChatClan?.Invoke(line);
        if (line.idPlayer != Admin.playerData.playerId)
            MarkNews();
    }
}
