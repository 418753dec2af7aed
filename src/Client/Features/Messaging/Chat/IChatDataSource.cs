namespace Duskhollow;

/// <summary>Holds the messages of a room for the list that shows them, oldest first.</summary>
public interface IChatDataSource
{
    int GetNumberOfChatMessage();

    ChatMessageData? GetChatMessageData(int index);

    /// <summary>Adds a page of the messages that this machine keeps.</summary>
    void LoadChatMessageInLocalDb(ChatMessageData? currentOldestChatMessageData);

    /// <summary>Adds older messages; without an oldest one, all that were written since the room was last up to date.</summary>
    /// <param name="OnLoadMoreChatMessageCb">Always called in the end, with whether there was any.</param>
    void LoadMoreChatMessage(ChatMessageData? currentOldestChatMessageData, Action<bool> OnLoadMoreChatMessageCb);

    RoomType GetDataSourceCategory();

    /// <summary>Must come before all else.</summary>
    /// <param name="receiverId">The friend, in a chat of two.</param>
    void Init(string receiverId);

    /// <summary>The connection is a new one: messages may be missing, and there may be older ones again.</summary>
    void Reconnect();

    /// <summary>Shows what the player has written while it is on its way.</summary>
    void CreateDummyChatMessage(string message, string requestId);

    /// <summary>Takes away a message that isn't on its way any more.</summary>
    void RemoveDummyChatMessageIfNeeded(string requestId, bool isNeedToReload);
}
