namespace Duskhollow;

/// <summary>Whether glasses lie over or under the face.</summary>
public enum LayerGlasses
{
    top = 0,
    bottom = 1,
}

/// <summary>Says where glasses lie.</summary>
public sealed class SettingGlassesLayer : Component
{
    [FromTemplate(Optional = true)] public LayerGlasses layerGlasses;
}

/// <summary>A part of a figure with a second piece in another layer. The piece goes with the part.</summary>
public abstract class LowerPiece : Component
{
    private SceneObject? instance;

    /// <summary>Id of the piece; empty for none.</summary>
    public string Piece { get; set; } = "";

    /// <summary>The figure stands three levels up: slot, group, figure.</summary>
    protected SceneObject? Figure => Object.Parent?.Parent?.Parent;

    /// <summary>The slot of the piece, found by its place in the figure.</summary>
    protected abstract SceneObject? Slot { get; }

    protected override void OnActivated()
    {
        if (instance is null && Piece != "" && Slot is { } slot)
            instance = GameInstaller.Instance.GetManager<SkinCachingController>().LoadSkinPrefab(Piece, Piece, slot)?.skinInstance;
    }

    protected override void OnDestroyed()
    {
        if (instance.Exists())
            instance.DestroyNow();
    }
}

/// <summary>Hair or cloth that hangs behind the shoulders.</summary>
public sealed class LoadItemSkinHatBot : LowerPiece
{
    protected override SceneObject? Slot => Figure?.Children.ElementAtOrDefault(3)?.Children.FirstOrDefault();
}

/// <summary>What a hand holds behind the body.</summary>
public sealed class LoadItemSkinHandBot : LowerPiece
{
    protected override SceneObject? Slot => Figure?.Children.ElementAtOrDefault(2);
}

/// <summary>Draws the body again over the clothes, where a body has something that lies above them.</summary>
public sealed class LoadItemSkinBodyNew : Component
{
    private const string Piece = "_new";

    private SceneObject? instance;

    /// <summary>A body in place of the figure's own; empty for none.</summary>
    [FromTemplate(Optional = true)] public string _forceBody = "";

    protected override void OnFirstFrame()
    {
        // slot, group, figure; the overlay is the first slot of its group
        var figure = Object.Parent?.Parent?.Parent;
        if (figure?.Get<CharacterPrefab>()?.skin_character_ is not { } worn || figure.Children.ElementAtOrDefault(5)?.Children.FirstOrDefault() is not { } slot)
            return;
        var body = (_forceBody != "" ? _forceBody : worn.body) + Piece;
        if (Content.Current.Sprites.Has(body))
            instance = Assets.LoadSkinPrefab(body, slot);
    }

    protected override void OnDestroyed()
    {
        if (instance.Exists())
            instance.DestroyNow();
    }
}

/// <summary>Lets wings beat, a little wider where the figure is shown large.</summary>
public sealed class SetUpWingsAnimation : Component
{
    private string motion = "wings";

    public void SetWingInProfile()
    {
        motion = "wingsWide";
        if (Running)
            Beat();
    }

    protected override void OnActivated() => Beat();

    private void Beat()
    {
        Box.Write("idle", motion);
        Box.Restyle();
    }
}

/// <summary>A small figure of four pictures that greys when its player has lost the connection.</summary>
public sealed class LoadSkin : Component
{
    [FromTemplate] private Image hatImg = null!;
    [FromTemplate] private Image beardImg = null!;
    [FromTemplate] private Image faceImg = null!;
    [FromTemplate] private Image bodyImg = null!;
    [FromTemplate] private SkiaSharp.SKColor offlineColor;
    [FromTemplate(Optional = true)] private Text? offTxt;

    public void SkinOffline() => Show(offlineColor);

    public void SkinOnline() => Show(null);

    private void Show(SkiaSharp.SKColor? tint)
    {
        foreach (var image in new[] { hatImg, beardImg, faceImg, bodyImg })
            image.Tint = tint;
        offTxt?.Object.SetActive(tint is not null);
    }
}
