/*
 * Holds the questions asked before a member is removed, gets a new role, or the player leaves the
 * clan. Callers show a popup and hand it its callbacks through SetData, or through Ask for
 * leaving; the yes button then sends the request and runs the callback that fits the answer. The
 * two popups about another member share MemberDialog, which watches the clan and closes the
 * question if that member disappears from it.
 */
namespace Duskhollow;

/// <summary>Asks something about a member, as long as there is that member.</summary>
public abstract class MemberDialog : BasePopup
{
    /// <summary>
    /// While this is null, Look does nothing: before a member is named, and once the matter is
    /// settled.
    /// </summary>
    private ClanMember? about;

    /// <summary>Closes when the member leaves before it is done; null when it is.</summary>
    protected void AskAbout(ClanMember? member) => about = member;

    protected override void OnCreate()
    {
        base.OnCreate();
        ClanScreens.World.notifyWhenInfoChange.Add((Look, Object));
    }

    private void Look()
    {
        // A missing or empty list is no proof that the member left, so it is ignored. Members are
        // compared by id, because a list read again may hold other objects for the same people.
        if (about is not { } member || ClanScreens.World.clanMembers is not { Count: > 0 } members || members.Exists(other => other.playerId == member.playerId))
            return;
        // Cleared before the notice, so that another change in the clan can't announce the same
        // departure twice.
        AskAbout(null);
        Notices.Show(Utilities.GetLocalizeParameter(Utilities.GetLocalize("LeaveClanNoti"), PlayerText.Clean(member.playerName)));
        Hide();
    }
}

/// <summary>Asks before a member is sent away.</summary>
public sealed class KickMemberClanPopup : MemberDialog
{
    [FromTemplate] private Text desTxt = null!;
    [FromTemplate] private Button noBtn = null!;
    [FromTemplate] private Button yesBtn = null!;

    private string idPlayer = "";
    private Action? callbackSuccess;
    private Action? callbackFailed;

    public void SetData(ClanMember clanMember, Action? callbackSuccess, Action? callbackFailed)
    {
        desTxt.Value = PlayerText.AsWritten(Utilities.GetLocalizeParameter(Utilities.GetLocalize("KichOut"), PlayerText.Clean(clanMember.playerName)));
        idPlayer = clanMember.playerId;
        AskAbout(clanMember);
        // Null keeps the callback set earlier, so passing null can't remove one.
        this.callbackSuccess = callbackSuccess ?? this.callbackSuccess;
        this.callbackFailed = callbackFailed ?? this.callbackFailed;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        noBtn.Clicked += () => Hide();
        yesBtn.Clicked += () => ClanScreens.Wait(KickMemberClan).Forget();
    }

    private async Task KickMemberClan()
    {
        // After a refusal the popup stays open and the player can try again.
        if (!await ClanScreens.Service.RemoveClanMember(ClanScreens.World.MyClanId, idPlayer))
        {
            callbackFailed?.Invoke();
            return;
        }

        // Must come before the callback. That one reads the clan again, the member is then missing
        // from the list, and Look would report that they had left on their own.
        AskAbout(null);
        Log.Debug(nameof(KickMemberClanPopup), "KickMemberClan Success !!!");
        callbackSuccess?.Invoke();
        if (this.Exists())
            Hide();
    }
}

/// <summary>Asks before a member gets another role.</summary>
public sealed class PromoteMemberClanPopup : MemberDialog
{
    [FromTemplate] private Text desTxt = null!;
    [FromTemplate] private Button noBtn = null!;
    [FromTemplate] private Button yesBtn = null!;

    private ClanMember clanMember = new();
    private ClanRole clanRole;
    private Action? callbackSuccess;
    private Action? callbackFailed;

    public void SetData(ClanMember clanMember, ClanRole clanRole, Action? callbackSuccess, Action? callbackFailed)
    {
        (this.clanMember, this.clanRole) = (clanMember, clanRole);
        // Stays set during the request too, since a member with a new role is still in the list
        // and Look finds them.
        AskAbout(clanMember);
        this.callbackSuccess = callbackSuccess ?? this.callbackSuccess;
        this.callbackFailed = callbackFailed ?? this.callbackFailed;

        // without room for one more leader, the one who appoints steps back
        var name = PlayerText.Clean(clanMember.playerName);
        desTxt.Value = PlayerText.AsWritten(clanRole == ClanRole.Leader && !HasRoomForLeader()
            ? Utilities.GetLocalizeParameter(Utilities.GetLocalize("PromoteMemberToLeader"), name)
            : Utilities.GetLocalizeParameter(Utilities.GetLocalize("PromoteRole"), name, Utilities.GetLocalize(clanRole.ToString())));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        noBtn.Clicked += () => Hide();
        yesBtn.Clicked += () => ClanScreens.Wait(OnPromoteMember).Forget();
    }

    /// <summary>
    /// Levels count from 1 and the settings from 0, so level 3 reads levels[2]; with a maxMayor of
    /// 2 and one leader there is room. If the clan, its level or the settings are missing the
    /// answer is false, and the player gets the text about stepping back.
    /// </summary>
    private static bool HasRoomForLeader()
    {
        var world = ClanScreens.World;
        var levels = GlobalData.Get<ClanLevelSettingsResponse>()?.settings ?? [];
        return world.clanInfo is { level: >= 1 } clan && clan.level <= levels.Count
            && world.clanMembers.Count(static member => member.role == ClanRole.Leader) < levels[clan.level - 1].maxMayor;
    }

    private async Task OnPromoteMember()
    {
        // The popup closes after a failure as well, and the caller learns of it through
        // callbackFailed alone.
        var done = await ClanScreens.Service.ChangeClanMemberRole(ClanScreens.World.MyClanId, clanMember.playerId, clanRole);
        (done ? callbackSuccess : callbackFailed)?.Invoke();
        if (this.Exists())
            Hide();
    }
}

/// <summary>Asks before the player leaves the clan.</summary>
public sealed class LeaveClanPopup : BasePopup
{
    [FromTemplate] private Text desTxt = null!;
    [FromTemplate] private Button noBtn = null!;
    [FromTemplate] private Button yesBtn = null!;

    private Action? callbackSuccess;
    private Action? callbackFailed;

    /// <summary>Asks, unless the others would be without a leader then. The player has been told so if it answers null.</summary>
    public static LeaveClanPopup? Ask(Action onLeft)
    {
        // Refuses the one leader of a clan of two or more. With 5 members and 1 leader the answer
        // is no; with 2 leaders, or a leader who is alone, the popup opens.
        if (ClanScreens.World is { roleInClan: ClanRole.Leader, clanManager.memberCurrent: >= 2 } world && world.clanMembers.Count(static member => member.role == ClanRole.Leader) < 2)
        {
            Notices.Show("LeaderCantLeaveClan");
            return null;
        }

        var popup = Popups.ShowPopup<LeaveClanPopup>(UtilityUI.canvasOverlayTf!);
        popup.SetData(onLeft, null);
        return popup;
    }

    public void SetData(Action? callbackSuccess, Action? callbackFailed)
    {
        this.callbackSuccess = callbackSuccess ?? this.callbackSuccess;
        this.callbackFailed = callbackFailed ?? this.callbackFailed;
        // The last member is told that the clan ends with them; otherwise the text from the
        // template stays.
        if (ClanScreens.World.clanManager.memberCurrent < 2)
            desTxt.Value = Utilities.GetLocalize("CLAN_ENDS_WITH_LAST");
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        noBtn.Clicked += () => Hide();
        yesBtn.Clicked += () => ClanScreens.Wait(LeaveClan).Forget();
    }

    private async Task LeaveClan()
    {
        var done = await ClanScreens.Service.LeaveClan();
        (done ? callbackSuccess : callbackFailed)?.Invoke();
        // The callback has already run and may have taken the popup away with the page.
        if (this.Exists())
            Hide();
    }
}
