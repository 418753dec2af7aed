/*
 * Fills a popup that celebrates a new couple from a plain data object that holds names, skins,
 * avatars and a ring. OnCreate builds the pictures helper over the two avatar images, SetData
 * writes the data into the template's fields and plays a sound, and OnDestroyed disposes the
 * helper. SetData therefore has to come after creation.
 */
namespace Duskhollow;

/// <summary>A new couple, as its popup shows it. Adam is the one who asked.</summary>
public sealed class CoupleCongratulationData
{
    public string adamPlayerId { get; set; } = "";
    public string adamDisplayName { get; set; } = "";
    public string adamAvatar { get; set; } = "";
    public IReadOnlyList<string> lsAdamSkin { get; set; } = [];
    public string evePlayerId { get; set; } = "";
    public string eveDisplayName { get; set; } = "";
    public string eveAvatar { get; set; } = "";
    public IReadOnlyList<string> lsEveSkin { get; set; } = [];
    public string weddingRingId { get; set; } = "";
}

/// <summary>Celebrates a new couple.</summary>
public sealed class CoupleCongratulationPopup : BasePopup
{
    [FromTemplate] private Image imgAdamAvatar = null!;
    [FromTemplate] private Text txtAdamName = null!;
    [FromTemplate] private Image imgEvaAvatar = null!;
    [FromTemplate] private Text txtEvaName = null!;
    /// <summary>
    /// The ring and the two figures may be absent from a template, so SetData checks them for null
    /// before it fills them.
    /// </summary>
    [FromTemplate(Optional = true)] private Image? imgWeddingRing;
    [FromTemplate(Optional = true)] private CharacterPrefab? adamCharacter;
    [FromTemplate(Optional = true)] private CharacterPrefab? eveCharacter;

    /// <summary>
    /// Null until OnCreate has run, and SetData uses it without a check.
    /// </summary>
    private CouplePictures pictures = null!;

    public void SetData(CoupleCongratulationData data)
    {
        txtAdamName.Value = PlayerText.AsWritten(data.adamDisplayName);
        txtEvaName.Value = PlayerText.AsWritten(data.eveDisplayName);
        if (imgWeddingRing is not null)
            imgWeddingRing.Sprite = Assets.GetIcon(data.weddingRingId);
        adamCharacter?.SetData(Utilities.ConvertListToSkinCharacter(data.lsAdamSkin));
        eveCharacter?.SetData(Utilities.ConvertListToSkinCharacter(data.lsEveSkin));
        pictures.Show(data.adamPlayerId, data.adamAvatar, data.evePlayerId, data.eveAvatar);
        Sounds.PlaySound(AUDIOLIST.show_all_reward);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        pictures = new CouplePictures(imgAdamAvatar, imgEvaAvatar);
    }

    protected override void OnDestroyed()
    {
        pictures.Dispose();
        base.OnDestroyed();
    }
}
