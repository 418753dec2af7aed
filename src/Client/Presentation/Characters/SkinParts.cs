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
            Load(slot);
    }

    protected override void OnDestroyed()
    {
        if (instance.Exists())
            instance.DestroyNow();
    }

    private async void Load(SceneObject slot)
    {
        var found = await GameInstaller.Instance.GetManager<SkinCachingController>().LoadSkinPrefab(Piece, Piece, slot);
        instance = found?.skinInstance;
        if (!this.Exists() && instance.Exists())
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
