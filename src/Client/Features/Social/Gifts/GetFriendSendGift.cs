/*
 * Lists the player's accepted friends, narrows them by the typed text and raises Chosen with the
 * one whose button is pressed. The list is taken from FriendManager once, on the first frame, and
 * each change of the field filters that copy again. A row only calls the action handed to it, so
 * it knows nothing of the gift.
 */
namespace Duskhollow;

/// <summary>Lets the player choose the friend who gets a gift.</summary>
public sealed class GetFriendSendGift : Component
{
    [FromTemplate] private List scroller = null!;
    [FromTemplate] private Pattern<GiftFriendRow> friendRow = null!;
    [FromTemplate] private Field nameFriendIp = null!;

    private List<FriendInfo> listFriendsInGame = [];

    public event Action<FriendInfo>? Chosen;

    protected override void OnCreate() => nameFriendIp.Changed += _ => Search();

    protected override void OnFirstFrame()
    {
        listFriendsInGame = [.. GameInstaller.Instance.GetManager<FriendManager>().LsAcceptedFriend.Select(static friend => friend.Info)];
        Search();
    }

    // by name; when nobody is called that, by id
    private void Search()
    {
        // An empty field matches every name, so all friends are shown. The ids are searched only
        // when no name contains the text.
        var text = nameFriendIp.Value.Trim();
        var found = listFriendsInGame.FindAll(friend => PlayerText.AsWritten(friend.TitleDisplayName).Contains(text, StringComparison.CurrentCultureIgnoreCase));
        if (found.Count == 0)
            found = listFriendsInGame.FindAll(friend => friend.FriendPlayFabId.Contains(text, StringComparison.OrdinalIgnoreCase));
        scroller.Show(found, (row, friend) => row.SetData(friend, () => Chosen?.Invoke(friend)), friendRow);
    }
}

/// <summary>A friend to whom a gift can go.</summary>
public sealed class GiftFriendRow : Component
{
    [FromTemplate] private Button btnSendGift = null!;
    [FromTemplate] private Text txtDisplayName = null!;
    [FromTemplate] private Image imgAvatar = null!;

    private AvatarView avatar = null!;
    private Action? choose;

    public void SetData(FriendInfo friend, Action onChosen)
    {
        // The click handler is added once in OnCreate and reads this field, so a row filled again
        // reports its present friend.
        choose = onChosen;
        txtDisplayName.Value = PlayerText.AsWritten(friend.TitleDisplayName);
        avatar.Show(friend.FriendPlayFabId, friend.Avatar);
    }

    protected override void OnCreate()
    {
        avatar = new AvatarView(imgAvatar);
        btnSendGift.Clicked += () => choose?.Invoke();
    }

    protected override void OnDestroyed() => avatar.Dispose();
}
