/*
 * Offers one button for each of two teams, passes the chosen GangCode to the callback given to
 * Setup, and then hides; without a callback a click only hides it.
 */
namespace Duskhollow;

/// <summary>The augur foretells which team loses its next player.</summary>
public sealed class ChooseAstronomerGangPopup : BasePopup
{
    [FromTemplate] private Button _btnWolfGang = null!;
    [FromTemplate] private Button _btnVillageGang = null!;

    private Action<GangCode>? _cbChooseGang;

    public void Setup(Action<GangCode> cb) => _cbChooseGang = cb;

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnWolfGang.Clicked += () => Choose(GangCode.Zazovuda);
        _btnVillageGang.Clicked += () => Choose(GangCode.Villager);
    }

    private void Choose(GangCode gang)
    {
        _cbChooseGang?.Invoke(gang);
        Hide();
    }
}
