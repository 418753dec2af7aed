namespace Duskhollow;

/// <summary>Whom the player doesn't want to hear in this match.</summary>
public sealed class MuteMicController : Component
{
    private readonly List<string> _lsIdMute = [];

    public void AddToMuteList(string id)
    {
        if (!_lsIdMute.Contains(id))
            _lsIdMute.Add(id);
    }

    public void RemoveToMuteList(string id) => _lsIdMute.Remove(id);

    public bool IsMute(string id) => _lsIdMute.Contains(id);
}
