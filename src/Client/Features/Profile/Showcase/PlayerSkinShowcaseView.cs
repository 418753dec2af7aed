/*
 * Draws a character in the chosen outfit and lets the viewer try the saved ones with a row of
 * buttons. SetData, and each click on a button, changes the equipment record and then calls Draw,
 * which brings the buttons and the character in line with it.
 */
namespace Duskhollow;

/// <summary>What a player wears, with the outfits that they have saved.</summary>
public sealed class PlayerSkinShowcaseView : Component
{
    [FromTemplate] private CharacterPrefab _characterPrefab = null!;
    /// <summary>
    /// A template may leave out both lists; the loops then do nothing and only the character is
    /// drawn. Otherwise the two are matched by index, so each button needs its mark.
    /// </summary>
    [FromTemplate(Optional = true)] private List<Button> _btnSkin = [];
    [FromTemplate(Optional = true)] private List<SceneObject> _lsImgBtnSkinSelected = [];

    private PlayerEquipment _equipData = new();

    private int Chosen => _equipData.sex == 0 ? _equipData.femaleSetIndex : _equipData.maleSetIndex;

    public void SetData(PlayerEquipment? equip)
    {
        if (equip is null)
            return;
        _equipData = equip;
        Draw();
    }

    protected override void OnCreate()
    {
        for (var i = 0; i < _btnSkin.Count; i++)
        {
            // The loop has a single i for all handlers. Without this copy each click would pass
            // the final count instead of its own index.
            var index = i;
            _btnSkin[i].Clicked += () => SetSkinData(index);
        }
    }

    // only for looking: nothing is worn by it
    private void SetSkinData(int index)
    {
        // This writes into the same object that SetData received, so the caller's record shows the
        // new index too.
        if (_equipData.sex == 0)
            _equipData.femaleSetIndex = index;
        else
            _equipData.maleSetIndex = index;
        Draw();
    }

    private void Draw()
    {
        for (var i = 0; i < _btnSkin.Count; i++)
        {
            _btnSkin[i].Interactable = i != Chosen;
            _lsImgBtnSkinSelected[i].SetActive(i == Chosen);
        }

        _characterPrefab.SetData(Utilities.ConvertEquipToSkin(_equipData));
    }
}
