namespace Duskhollow;

// What a search and a match ask of the party.
public sealed partial class PWFManager
{
    private SceneObject? _inGameObj;

    private string? Me => Admin.playerData.playerId;

    public TypePWF GetTypeMatch() => _saveData.Type;

    public void SetTypeMatch(TypePWF type)
    {
        _saveData.Type = type;
        SavePWFData(true);
    }

    /// <summary>The player has a seat of his own in the match, also when he was away while the host chose so.</summary>
    public void TakeSeat()
    {
        if (IsFriend())
            SetTypeMatch(TypePWF.SameGang);
    }

    /// <summary>Whether the party has gone into a match and isn't back yet.</summary>
    public bool IsPlaying() => _saveData.IsPlaying;

    public void SetIsPlaying(bool playing)
    {
        _saveData.IsPlaying = playing;
        SavePWFData(true);
    }

    /// <summary>Whether the party plays on one side.</summary>
    public bool IsPlaySameGang() => IsPWF && GetTypeMatch() == TypePWF.SameGang;

    /// <summary>Whether the party only watches the one who has opened it.</summary>
    public bool IsSpectator() => IsPWF && GetTypeMatch() == TypePWF.Spectator;

    /// <summary>Whether the party plays by rules of its own.</summary>
    public bool IsPlayCustom() => IsPWF && GetTypeMatch() == TypePWF.Custom;

    /// <summary>Whether the player watches a friend's match.</summary>
    public bool IsFriend() => IsSpectator() && GetOwnerId() != Me;

    /// <summary>Whether friends watch the player's match, which ends for them when he leaves it.</summary>
    public bool IsWatched => IsSpectator() && GetOwnerId() == Me && _saveData.RoomDetail?.members.Values.Any(static member => member.is_watching) == true;

    /// <summary>Who has opened the room.</summary>
    public string GetOwnerId()
    {
        if (_ownerId == "")
            _ownerId = _saveData.RoomDetail?.members.Values.LastOrDefault(static member => member.is_host)?.player_id ?? "";
        return _ownerId;
    }

    /// <summary>The ids of all others in the party.</summary>
    public IReadOnlyList<string> GetLsFriend() => [.. _saveData.RoomDetail?.members.Values.Select(static member => member.player_id).Where(id => id != Me) ?? []];

    /// <summary>Everybody in the party, as a search shows them.</summary>
    public List<PlayerData> GetLsPlayer() =>
    [
        .. _saveData.RoomDetail?.members.Values.Select(static member => new PlayerData
        {
            id = member.player_id,
            displayName = member.profile?.displayName ?? "",
            avatar = member.profile?.avatar,
            levelVip = member.profile?.vip ?? 0,
        }) ?? [],
    ];

    /// <summary>Shows the party beside the match.</summary>
    public void ShowPWFInGame()
    {
        if (_inGameObj.Exists())
            return;
        // under what the player opens to read
        var bar = Popups.ShowPopup<PlayWithFriendInGame>(UtilityUI.LowPopupContainerTf!);
        _inGameObj = bar.Object;
        _inGameObj.SiblingIndex = 0;
        if (_saveData.RoomDetail is { } room)
            bar.HandleRoomUpdateMessage(room);
    }

    public void DestroyPWFInGame()
    {
        if (_inGameObj.Exists())
            _inGameObj.Destroy();
        _inGameObj = null;
    }
}
