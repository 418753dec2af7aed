/*
 * Dresses one character figure and reads back which sprites hang in its slots. SetData puts on a
 * whole set, while LoadSkin and RemoveSkin change single pieces, and a short run of the game
 * follows each before the slots are looked at. The last test needs no figure: it checks
 * SkinCharacter's own rule for what remains when a piece is taken off.
 */
namespace Duskhollow.Client.Tests.Presentation;

public sealed class CharacterTests : IDisposable
{
    private readonly TestBed bed = new();
    private readonly CharacterPrefab figure;

    public CharacterTests()
    {
        bed.StartGame();
        var place = new SceneObject("Place", UtilityUI.canvasMainTf!.Object).Add<Box>();
        // The first test expects the figure at scale 2 in a place of this size, so the two numbers
        // belong together.
        place.Size = new(660, 880);
        figure = Content.Current.Templates.Make("character_prefab", place.Object)!.Get<CharacterPrefab>()!;
    }

    public void Dispose() => bed.Dispose();

    /// <summary>
    /// Reads the direct children of a slot, and each of them has to carry an Image. An empty slot
    /// gives an empty list.
    /// </summary>
    private IEnumerable<string> Worn(string slot) => figure.Object.Named(slot)!.Children.Select(static part => part.Get<Image>()!.Sprite);

    [Fact]
    public void Missing_clothes_are_filled_in_and_those_of_the_other_gender_changed()
    {
        // The body decides the gender: "f_body_003" makes the set female, so the male outfit gives
        // way to "f_outfit_000". The assertions read this same object, because SetData writes its
        // corrections into the set it is given.
        var set = new SkinCharacter { body = "f_body_003", outfit = "m_outfit_004", hat = "f_hat_003" };
        figure.SetData(set);
        bed.Run(0.1);
        Assert.Equal((GenderSkin.female, "f_outfit_000", "f_face_001", "f_hand_001"), (set.gender, set.outfit, set.face, set.hand));
        Assert.Equal(["f_hat_003"], Worn("tf_hat_"));
        // One hat can fill two slots, so whatever changes a hat has to clear both.
        Assert.Equal(["f_hat_003_bot"], Worn("tf_hat_bot_"));
        Assert.Equal(2, figure.Box.Scale.X);
        Assert.Empty(bed.Failures);
    }

    [Fact]
    public void A_new_hat_takes_the_old_one_away_with_all_its_pieces()
    {
        figure.SetData(new SkinCharacter { body = "f_body_001", hat = "f_hat_003" });
        bed.Run(0.1);
        figure.LoadSkin("f_hat_002");
        bed.Run(0.1);
        Assert.Equal(["f_hat_002"], Worn("tf_hat_"));
        Assert.Empty(Worn("tf_hat_bot_"));
        figure.RemoveSkin("f_hat_002");
        bed.Run(0.1);

        // nobody is bald
        Assert.Equal(["f_hat_000"], Worn("tf_hat_"));
    }

    [Fact]
    public void What_doesnt_exist_is_replaced_by_the_default()
    {
        // A hat that can't be found falls back to the default of the figure's gender, but a pet
        // has no default and its slot stays empty.
        figure.SetData(new SkinCharacter { body = "m_body_001", hat = "m_hat_999", pet = "../../pet_001" });
        bed.Run(0.1);
        Assert.True(figure.Object.FindAll<Image>().Exists(static image => image.Sprite == "m_hat_000"));
        Assert.Empty(Worn("tf_pet_"));
        Assert.Empty(bed.Failures);
    }

    [Theory]
    [InlineData("m_face_041", TypeSkin.face, GenderSkin.male, "m_face_001")]
    [InlineData("f_body_003", TypeSkin.body, GenderSkin.female, "f_body_001")]
    [InlineData("outfit_010", TypeSkin.outfit, GenderSkin.both, "m_outfit_000")]
    [InlineData("m_hat_003", TypeSkin.hat, GenderSkin.male, "")]
    [InlineData("tombstone_003", TypeSkin.tombstone, GenderSkin.both, "tombstone_003")]
    public void Taking_something_off_leaves_nobody_bare(string id, TypeSkin part, GenderSkin gender, string left)
    {
        // What is left depends on the part: face and body fall back to number 001, the outfit to
        // 000, a hat to an empty id, and a tombstone stays as it was. An outfit for both genders
        // leaves the male default here, as the set names no body.
        var skin = new ItemSkin { item_id = id, item_type = part, gender = gender };
        var set = new SkinCharacter([skin]);
        Assert.Equal(id, set[part]);
        set.RemoveSkin(skin);
        Assert.Equal(left, set[part]);
    }
}
