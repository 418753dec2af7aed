namespace Duskhollow;

/// <summary>The two of a couple side by side, before a background that one of them owns.</summary>
public sealed class CoupleSkinViewController : Component
{
    [FromTemplate] private SceneObject rtBackground = null!;
    [FromTemplate] private Box rtEvaWing = null!;
    [FromTemplate] private CharacterPrefab adamCharacter = null!;
    [FromTemplate] private CharacterPrefab eveCharacter = null!;

    public void SetData(CoupleProfileData couple)
    {
        var (adam, eva) = (couple.adamData?.lsSkin ?? [], couple.evaData?.lsSkin ?? []);
        ShowBackground(rtBackground, Background(adam) ?? Background(eva));
        adamCharacter.SetData(Utilities.ConvertListToSkinCharacter(adam));
        eveCharacter.SetData(Utilities.ConvertListToSkinCharacter(eva));
    }

    /// <summary>The background among somebody's clothes.</summary>
    internal static string? Background(IEnumerable<string> skins) => skins.FirstOrDefault(static skin => skin.Contains("background_", StringComparison.Ordinal));

    /// <summary>Stretches a background over a place; none leaves the place as it is.</summary>
    internal static void ShowBackground(SceneObject place, string? background)
    {
        Utilities.ClearChild(place);
        if (background is null || Assets.LoadSkinPrefab(background, place) is not { } made)
            return;
        Utilities.FitToParent(made.Box, new(1, 1));

        // it was drawn for one figure, and is higher than wide
        made.Box!.Write("fit", "cover");
        made.Box.Write("radius", "32");
    }

    protected override void OnCreate() => eveCharacter.SkinLoadFinished += OnEveCharacterSkinLoadFinished;

    protected override void OnDestroyed() => eveCharacter.SkinLoadFinished -= OnEveCharacterSkinLoadFinished;

    // her wings lie behind him, not over him
    private void OnEveCharacterSkinLoadFinished()
    {
        var wing = eveCharacter.GetTransform(TypeSkin.wing);
        if (wing.Object.Parent != rtEvaWing.Object)
            wing.Object.SetParent(rtEvaWing.Object, keepPlace: true);
    }
}
