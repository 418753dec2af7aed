namespace Duskhollow;

/// <summary>The friends of a party at their fire, as they are dressed. Whoever is away isn't there.</summary>
public sealed class PartyFire : Component
{
    [FromTemplate] private List<CharacterPrefab> _lsFriend = null!;

    // what each place shows; clothes don't change while somebody sits here
    private readonly Dictionary<CharacterPrefab, string> shown = [];

    public void Show(IEnumerable<NewRoomDataMember> members)
    {
        NewRoomDataMember[] here = [.. members.Where(static member => member is { is_online: true, is_in_match: false, profile.skin.Count: > 0 })];
        for (var i = 0; i < _lsFriend.Count; i++)
        {
            var place = _lsFriend[^(i + 1)];
            place.Object.SetActive(i < here.Length);
            if (i < here.Length && shown.GetValueOrDefault(place) != here[i].player_id)
            {
                shown[place] = here[i].player_id;
                place.SetData(Utilities.ConvertListToSkinCharacter(here[i].profile!.skin!.Values));
            }
        }
    }
}
