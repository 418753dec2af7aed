using System.Globalization;

namespace Duskhollow;

/// <summary>A player in the list of everybody who was in a match.</summary>
public sealed class ItemPlayerOnline : Component
{
    /// <summary>How the list of relations says that somebody is a friend.</summary>
    public const string Accepted = "accepted";

    private const int MostOfName = 15;

    [FromTemplate] private string row1Color = "";
    [FromTemplate] private string row2Color = "";
    [FromTemplate] private Text seatNameTxt = null!;
    [FromTemplate] private Image rowImg = null!;
    [FromTemplate] private Image avatarImg = null!;
    [FromTemplate] private Button btn_add_friend = null!;
    [FromTemplate] private Button btn_report = null!;
    [FromTemplate] private Button btn_viewInfo = null!;
    [FromTemplate] private Image crownObj = null!;
    [FromTemplate] private SceneObject vipObj = null!;

    private AvatarView avatar = null!;
    private PlayerData playerData = new();

    /// <summary>Asks somebody for friendship, and tells whether that has arrived.</summary>
    public Func<string, Task<bool>>? AddFriendClicked { private get; set; }

    /// <summary>Somebody is reported; the second value is called when that is done.</summary>
    public Action<PlayerData, Action>? ReportedClicked { private get; set; }

    public Action<PlayerData>? ViewInfoPlayerClicked { private get; set; }

    public void Init(PlayerData player, Dictionary<string, string> friends)
    {
        playerData = player;
        rowImg.Write("tint", player.seatIdx % 2 == 1 ? row1Color : row2Color);
        seatNameTxt.Value = PlayerText.AsWritten($"{(player.seatIdx + 1).ToString(CultureInfo.InvariantCulture)}. {Utilities.SubString(player.displayName, MostOfName)}");
        avatar.Show(player.id ?? "", player.avatar?.current_avatar ?? "");
        var mine = player.id == Admin.playerData.playerId;
        Switch(btn_add_friend, !mine && friends.GetValueOrDefault(player.id ?? "") != Accepted);
        Switch(btn_report, !mine && !player.isReported);
        // one can't have befriended or reported oneself
        btn_add_friend.Object.SetActive(!mine);
        btn_report.Object.SetActive(!mine);
        vipObj.SetActive(player.levelVip >= 1);
        if (vipObj.Find<Text>() is { } level)
            level.Value = player.levelVip.ToString(CultureInfo.InvariantCulture);
        crownObj.Object.SetActive(player.avatar?.crown is { Length: > 0 });
        if (player.avatar?.crown is { Length: > 0 } crown)
            crownObj.Sprite = Assets.GetIcon(crown);
    }

    protected override void OnCreate()
    {
        avatar = new AvatarView(avatarImg);
        btn_add_friend.Clicked += AddFriend;
        btn_report.Clicked += () =>
        {
            ReportedClicked?.Invoke(playerData, () => Switch(btn_report, false));
            Sounds.PlaySound(AUDIOLIST.btn_tap);
        };
        btn_viewInfo.Clicked += () =>
        {
            ViewInfoPlayerClicked?.Invoke(playerData);
            Sounds.PlaySound(AUDIOLIST.btn_tap);
        };
    }

    protected override void OnDestroyed() => avatar.Dispose();

    private async void AddFriend()
    {
        Switch(btn_add_friend, false);
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        if (AddFriendClicked is { } ask && !await this.Still(ask(playerData.id ?? "")))
            Switch(btn_add_friend, true);
    }

    // the first child shows while the button can be used, the second one afterwards
    private static void Switch(Button button, bool on)
    {
        button.Interactable = on;
        button.Object.Children[0].SetActive(on);
        button.Object.Children[1].SetActive(!on);
    }
}
