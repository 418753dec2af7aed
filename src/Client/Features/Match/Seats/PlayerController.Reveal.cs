namespace Duskhollow;

// Whose role is known, and what it was at the start.
public sealed partial class PlayerController
{
    [FromTemplate] private SceneObject _goMaskRoleRevealed = null!;
    [FromTemplate] private Image _imgRoleRevealed = null!;
    [FromTemplate] private Image imgComparedWith = null!;
    [FromTemplate] private Text txtComparedWith = null!;
    [FromTemplate] private SceneObject _goRoleOriginal = null!;
    [FromTemplate] private Image _imgRoleOriginal = null!;

    private RoleCode _curAnnounRole = RoleCode.Unknown;

    /// <summary>The player learns the role of this seat: their own, or that of somebody of their kind.</summary>
    public void AnnounceRoleMine(RoleCode roleCode)
    {
        if (roleCode == _curAnnounRole)
        {
            Log.Info("ControllerPlayer AnnounceRoleMine", $"Same Role: {roleCode}");
            return;
        }

        _curAnnounRole = roleCode;
        AnnounceRoleOriginalIfNeeded();
        playerData.roleCode = roleCode;
        RevealRoleNow(isMine);
        if (playerData.roleCodeOriginal == RoleCode.IdentityRobber && roleCode != RoleCode.Unknown)
            Notices.Show(Utilities.GetLocalizeWithParam(Utilities.GetLocalize("ROBBER_CHANGE_ROLE"), new Dictionary<string, string> { ["roleCode"] = roleCode.Key() }));
    }

    // some roles turn into others; what they were stays to be seen
    private void AnnounceRoleOriginalIfNeeded()
    {
        if (isDead || playerData.roleCode is not (RoleCode.Cursed or RoleCode.Clone or RoleCode.IdentityRobber))
            return;
        playerData.roleCodeOriginal = playerData.roleCode;
        RevealRoleOriginal();
    }

    private void ShowUIRolePublicIfNeeded(PlayerInfoData row)
    {
        if (row.rolePublic == RoleCode.Unknown)
            return;
        if (playerData.roleCode == RoleCode.Unknown)
            playerData.roleCode = row.rolePublic;
        if (Scenes.CheckShowGraveDiggerEffect())
            Scenes.CheckShowGraveDiggerRoleEffect();
        else if (_isHideIconOnAnimDead)
            _onShowIconAfterDead = () => RevealRoleNow();
        else
            RevealRoleNow();
    }

    private void ShowUIRoleOriginalToPublicIfNeeded(PlayerInfoData row)
    {
        if (row.roleOriginal == RoleCode.Unknown || row.roleOriginal == (row.rolePublic == RoleCode.Unknown ? playerData.roleCode : row.rolePublic))
            return;
        playerData.roleCodeOriginal = row.roleOriginal;
        RevealRoleOriginal();
    }

    /// <param name="isSecret">Only the player is told the own role, and should know that.</param>
    internal void RevealRoleNow(bool isSecret = false)
    {
        ShowRoleNow();
        if (isSecret)
            Tell(
                Utilities.GetLocalizeParameter(
                    Utilities.GetLocalize(HasPartners ? "announce_role_pack" : "announce_role_mine"),
                    Utilities.GetLocalize(playerData.roleCode.Key()),
                    playerData.roleCode.Key()),
                InGameLogChatType.showRole);
        else
            TellRole("announce_role", playerData.roleCode);
    }

    internal void ShowRoleNow()
    {
        ShowRevealRoleUI();
        Marks.CheckHideEffectMatchWithRole();
    }

    // they know each other
    private bool HasPartners => Utilities.GetGangCode(playerData.roleCode) is GangCode.Zazovuda or GangCode.Vampire or GangCode.Reaper;

    internal void ShowRevealedRole(bool isShow) => _goMaskRoleRevealed.SetActive(isShow);

    /// <summary>What the night has shown stands where a known role would stand.</summary>
    /// <param name="comparedWith">The number of the seat that was compared with this one; 0 for none.</param>
    internal void ShowFound(string icon, int comparedWith = 0)
    {
        imgComparedWith.Object.SetActive(comparedWith > 0);
        txtComparedWith.Value = Number(comparedWith);
        _goMaskRoleRevealed.SetActive(true);
        Box.SetState("known");
        _imgRoleRevealed.Sprite = Assets.GetIcon(icon);
    }

    internal void ShowRevealRoleUI()
    {
        ShowFound(playerData.roleCode.Key());
        if (!isDead || deadCard is not null)
            return;

        // one card of the deck is out
        deadCard = _ingameDataAdmin.listRoleInMatchStatus.Find(card => !card.isDead && (card.roleCode == playerData.roleCodeOriginal || card.roleCode == playerData.roleCode));
        if (deadCard is not null)
            deadCard.isDead = true;
    }

    private void RevealRoleOriginal()
    {
        _goRoleOriginal.SetActive(true);
        _imgRoleOriginal.Sprite = Assets.GetIcon(playerData.roleCodeOriginal.Key());
        TellRole("announce_role_original", playerData.roleCodeOriginal);
    }

    internal void TellRole(string format, RoleCode role) =>
        Tell(Utilities.GetLocalizeParameter(Utilities.GetLocalize(format), Title, Utilities.GetLocalize(role.Key()), role.Key()), InGameLogChatType.showRole);

    private void SetDataWinningStatusPlayer(PlayerInfoData row)
    {
        if (row.winningStatus != WinningStatus.Unknown)
            playerData.winningStatus = row.winningStatus;
    }

    /// <summary>Writes a line into the chat of the match.</summary>
    private void Tell(string text, InGameLogChatType type) => _ingameEventManager.ShowLogChatInfo?.Invoke(text, type);
}
