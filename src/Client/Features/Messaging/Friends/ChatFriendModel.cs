namespace Duskhollow;

/// <summary>What the player can do about the friend with whom they write.</summary>
public sealed class ChatFriendModel : Component
{
    private const string TAG = nameof(ChatFriendModel);

    private Action<FriendData>? removeFriend;

    /// <summary>Listens to the room of the friend from now on.</summary>
    public void Init(Action<FriendData>? removeFriend, string friendId)
    {
        this.removeFriend = removeFriend;
        this.RegisterListener<LeaveChatSignal>(OnLeave);
    }

    public void RemoveFriend(FriendData friend) => removeFriend?.Invoke(friend);

    /// <summary>The chat is closed, and its room is none of its business any more.</summary>
    public void EndChat() => this.RemoveListener<LeaveChatSignal>(OnLeave);

    private void OnLeave(LeaveChatSignal signal) => Log.Info(TAG, "Leave Chat");
}
