namespace Duskhollow;

// makes templates, items and effects, and lets them appear
public sealed partial class AssetsManager
{
    private const float PopInSeconds = 0.3f;

    /// <summary>Items that have no template of their own: what their ids begin with, the template that shows them, and the parameter that takes the id.</summary>
    private static readonly (string Prefix, string Template, string Parameter)[] dressed =
    [
        ("frame", "HomeFrame", "sprite"),
        ("Emoji", "SeatEmoji", "sprite"),
    ];

    /// <summary>Makes a template under a parent, above all that is there.</summary>
    /// <param name="callback">Called when it has popped in, or at once without that.</param>
    /// <param name="isAnimationScale">Whether it pops in.</param>
    /// <exception cref="KeyNotFoundException">There is no such template, or nothing would answer in it.</exception>
    public SceneObject LoadSceneObject(string key, Box parent, Action? callback = null, bool isAnimationScale = true)
    {
        // without its class nothing could ever close it again
        if (Content.Templates.Has(key) && !Opens(key))
        {
            Log.Error(TAG, $"{key} isn't opened: its class is missing");
            throw new KeyNotFoundException(key);
        }

        if (Instantiate(key, parent.Object) is not { } made)
            throw new KeyNotFoundException(key);
        var box = made.Box!;
        if (!isAnimationScale)
        {
            callback?.Invoke();
            return made;
        }

        // most templates know themselves what of them moves: the dimming behind a dialog shouldn't
        if (!Moves(made))
        {
            box.Scale = new(0.8f, 0.8f);
            box.ScaleTo(1, PopInSeconds).Ease(Ease.OutBack);
            // meanwhile the rest of a double click would still meet the button beside it, and open it again. What only shows, such as a bubble, answers no press
            if (made.Find<Button>() is not null)
                Game.Current.Pointer.Answer();
        }

        if (callback is not null)
            Tweens.Value(box, 0, 1, PopInSeconds, static _ => { }).Then(callback);
        return made;
    }

    /// <summary>Makes the look of an item under a parent: a frame, a tag, a badge, a part of a figure. Null when there is none of that key, so that the caller falls back.</summary>
    public SceneObject? LoadSkinPrefab(string key, SceneObject parent) => Instantiate(key, parent);

    // ids come from other players, too: they are looked up, never used as a path
    private static SceneObject? Instantiate(string key, SceneObject parent)
    {
        if (Content.Templates.Make(key, parent) is { } made)
            return made;
        if (MakeEffect(key, parent) is { } effect)
            return effect;
        var id = key[(key.LastIndexOf('/') + 1)..];
        if (!Content.Sprites.Has(id))
        {
            Log.Error(TAG, $"Instantiate failed. Error: there is no {key}");
            return null;
        }

        foreach (var (prefix, template, parameter) in dressed)
            if (id.StartsWith(prefix, StringComparison.OrdinalIgnoreCase))
                return AddAir(Content.Templates.Make(template, parent, (parameter, id))!, id);
        var image = new SceneObject(id, parent).Add<Image>();
        image.Sprite = id;
        image.Touch = false;
        image.Write("inset", "0");
        Complete(image.Object, id);
        return image.Object;
    }

    // some parts of a figure have a second piece in another layer, and wings beat
    private static void Complete(SceneObject part, string id)
    {
        if (Content.Sprites.Has(id + "_bot"))
            part.Add<LowerPiece>(id.Contains("_hand_") ? new LoadItemSkinHandBot { Piece = id + "_bot" } : new LoadItemSkinHatBot { Piece = id + "_bot" });
        if (id.Contains("_outfit_"))
            part.Add<LoadItemSkinBodyNew>();
        if (id.StartsWith("wing", StringComparison.Ordinal))
            part.Add<SetUpWingsAnimation>();
        AddAir(part, id);
    }

    // it snows in the palace of ice, and some frames sparkle; whatever else lies on them stays above
    private static SceneObject AddAir(SceneObject thing, string id)
    {
        if (!Content.Effects.Has(id + "_air"))
            return thing;
        var air = new SceneObject(id + "_air", thing).Add(new Effect { Touch = false });
        air.Write("inset", "0");
        air.Object.SiblingIndex = 1;
        return thing;
    }

    // effects need no template each; of thrown gifts, only the picture differs
    private static SceneObject? MakeEffect(string key, SceneObject parent)
    {
        const string Thrown = Constant.PATH_THROW_PREFAB, Gift = "throw_gift";
        var effect = key.StartsWith(Gift, StringComparison.Ordinal) ? Gift : key;
        if (!Content.Effects.Has(effect))
            return null;
        var made = Content.Templates.Make(key.StartsWith(Thrown, StringComparison.Ordinal) ? "PlayThing" : "PlayEffect", parent, ("effect", effect));
        if (effect == Gift)
            foreach (var half in made!.FindAll<Effect>(inactive: true))
                half.Fill("item", key[Thrown.Length..]);
        return made;
    }

    private static bool Moves(SceneObject thing) =>
        thing.Box is Effect or { Open: not null }
        || thing.Children.Any(child =>
            child.ActiveSelf
            && (child.Box is { Open: not null } || child.Children.Any(static inner => inner is { ActiveSelf: true, Box.Open: not null })));
}
