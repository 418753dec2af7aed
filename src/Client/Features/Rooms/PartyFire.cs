namespace Duskhollow;

/// <summary>The friends of a party at their fire, as they are dressed. Whoever is away isn't there.</summary>
public sealed class PartyFire : Component
{
    [FromTemplate] private List<CharacterPrefab> _lsFriend = null!;

    // what is worn at each place
    private readonly Dictionary<CharacterPrefab, string> shown = [];

    /// <param name="worn">What the player wears: the room hears of new clothes later. Null while only the room knows it.</param>
    public void Show(IEnumerable<NewRoomDataMember> members, string? me, IEnumerable<string>? worn)
    {
        string[][] here =
        [
            .. members.Where(static member => member is { is_online: true, is_in_match: false, profile.skin.Count: > 0 })
                .Select(member => (member.player_id == me ? worn : null) ?? member.profile!.skin!.Values).Select(static clothes => clothes.ToArray()),
        ];
        for (var i = 0; i < _lsFriend.Count; i++)
        {
            var place = _lsFriend[^(i + 1)];
            place.Object.SetActive(i < here.Length);
            if (i >= here.Length || string.Join(' ', here[i]) is not { } clothes || shown.GetValueOrDefault(place) == clothes)
                continue;
            shown[place] = clothes;
            place.SetData(Utilities.ConvertListToSkinCharacter(here[i]));
        }
    }
}
