/*
 * Checks the helpers that turn item ids and service data into something to show: skins, badges,
 * mails, role gangs, quest order and pictures. The badge tests go through Show, which stores the
 * known badges, creates two images, calls SetBadgeTask and lets a short time pass. The other tests
 * call the helpers directly and compare their results, with bed.Lines proving which inputs are
 * reported as errors.
 */
using SkiaSharp;

namespace Duskhollow.Client.Tests.Core;

public sealed class SkinTests : IDisposable
{
    private readonly TestBed bed = new();
    private readonly AssetsManager assets;

    public SkinTests() => assets = bed.Thing.Add<AssetsManager>();

    public void Dispose() => bed.Dispose();

    [Fact]
    public void Ids_dress_the_parts_that_their_words_name()
    {
        // Of two hats the later one wins, and an id without a known word is skipped. The female
        // face brings in the female body and outfit as defaults, while an empty list brings in
        // nothing.
        var skin = Utilities.ConvertListToSkinCharacter(["f_face_030", "hat_1", "hat_2", "odd"]);
        // The list comes back in a fixed order of parts, not in the order of the input.
        Assert.Equal(["hat_2", "f_face_030", "f_body_001", "f_outfit_000"], Utilities.ConvertSkinsCharacterToList(skin));
        Assert.Empty(Utilities.ConvertSkinsCharacterToList(Utilities.ConvertListToSkinCharacter([])));

        // With sex 1 the set comes from lsMaleSet at maleSetIndex, here the second one. With sex 0
        // the female list and its own index are used.
        var equipment = new PlayerEquipment { sex = 1, maleSetIndex = 1, lsMaleSet = [[], new() { ["m_hand_1"] = 1 }], lsFemaleSet = [new() { ["f_hand_1"] = 1 }] };
        Assert.Equal("m_hand_1", Utilities.ConvertEquipToSkin(equipment).hand);
        equipment.sex = 0;
        Assert.Equal("f_hand_1", Utilities.ConvertEquipToSkin(equipment).hand);
        Assert.Empty(bed.Lines);
        // The index lies outside a list of one set. The result is an empty skin and one error
        // line, not an exception.
        equipment.femaleSetIndex = 3;
        Assert.Empty(Utilities.ConvertSkinsCharacterToList(Utilities.ConvertEquipToSkin(equipment)));
        Assert.Equal(["Error ConvertEquipToSkin: Fail"], bed.Lines);
    }

    /// <summary>
    /// The prefix m_ or f_ decides the folder, and without one the gender passed in does, here
    /// male. Backgrounds and skin sets have no folder. A fragment counts as the kind it is a piece
    /// of, and an id with too many words is unknown.
    /// </summary>
    [Theory]
    [InlineData("m_hat_001", TypeSkin.hat, "male/")]
    [InlineData("f_outfit_124", TypeSkin.outfit, "female/")]
    [InlineData("face_030", TypeSkin.face, "male/")]
    [InlineData("background_003", TypeSkin.background, "")]
    [InlineData("fullset_skinSet_1", TypeSkin.skinSet, "")]
    [InlineData("fragment_hat", TypeSkin.hat, "male/")]
    [InlineData("a_hat_b_c", TypeSkin.unknown, "male/")]
    [InlineData("GM", TypeSkin.unknown, "male/")]
    public void An_id_tells_kind_and_folder(string id, TypeSkin kind, string folder) =>
        Assert.Equal((kind, folder, kind is not (TypeSkin.unknown or TypeSkin.fragment)), (Utilities.GetTypeSkin(id), Utilities.PathPrefabById(id, GenderSkin.male), Utilities.IsSkinReward(id)));

    /// <summary>
    /// A null sign means that the type image is switched off. The Attractive row shows a badge
    /// split into a border by its last word and a sign by its kind, and badge_noel falls back to
    /// no_image for both.
    /// </summary>
    [Theory]
    [InlineData("badge_first_to_fall", "badge_first_to_fall", null)]
    [InlineData("badge_event_winter_market", "badge_event_winter_market", null)]
    [InlineData("badge_Attractive_Iron", "badge_iron", "badge_attractive_icon")]
    [InlineData("badge_goodliar_f", "badge_goodliar", null)]
    [InlineData("badge_lucky", "badge_lucky", null)]
    [InlineData("badge_noel", "no_image", "no_image")]
    public void A_badge_is_a_border_with_the_sign_of_its_kind(string id, string border, string? sign)
    {
        var (typeImage, borderImage) = Show(id);
        Assert.Equal((border, sign), (borderImage.Sprite, typeImage.Object.ActiveSelf ? typeImage.Sprite : null));
        Assert.Empty(bed.Lines);
    }

    [Theory]
    [InlineData("badge_bp_gift_1", "BattlePassBadge", 196)]
    [InlineData("badge_rank_gold_3", "RankBadge", 196)]
    public void Badges_with_a_number_have_templates_of_their_own(string id, string template, float size)
    {
        // The id has to be in this list to be drawn with the battle pass template. The rank row
        // does not depend on it.
        assets.LsBattlePassBadgeId.Add("badge_bp_gift_1");
        var (_, borderImage) = Show(id);
        Assert.True(bed.Game.Shows(template));
        // Single also checks that the border got exactly one child.
        Assert.Equal(size, borderImage.Object.Children.Single().Box!.Width);
        Assert.Empty(bed.Lines);
    }

    /// <summary>Lists use their cells again and again.</summary>
    [Fact]
    public void Nothing_stays_of_the_badge_before()
    {
        var (typeImage, borderImage) = Show("badge_rank_gold_3");
        Assert.False(borderImage.Drawn || typeImage.Drawn);
        // The stored badges are replaced first, since SetBadgeTask finds an id only among them.
        GlobalData.Set(new AllBagItem { allBadges = [new() { itemId = "badge_lucky" }] });
        // The same two images are used again. The checks follow without running the bed, so the
        // old template must be gone and the border visible as soon as the call returns.
        Utilities.SetBadgeTask(default, "badge_lucky", assets, typeImage, borderImage, 3, true, "tag");
        Assert.Empty(borderImage.Object.Children);
        Assert.True(borderImage.Drawn);
    }

    [Fact]
    public void A_badge_that_nobody_knows_shows_nothing()
    {
        var (_, borderImage) = Show("badge_x", known: false);
        Assert.False(borderImage.Object.ActiveSelf);
        Assert.Equal(["Error tag: SetBadgeTask: Can not find badge data with id=badge_x"], bed.Lines);
    }

    [Fact]
    public void Mails_of_the_service_are_put_into_words()
    {
        // Durations are formatted whether they come as a number (60) or as text ("61"), and other
        // values such as 1.5 are put in as they are. A ts that is no number leaves its placeholder
        // standing and logs an error.
        var mail = new ReportMail { IsNewType = true, Title = "NOTICE", Content = "{display_name} {ban_duration_by_seconds}|{ts}|{lockQuickDuration}|{other}", Data = """{"display_name":"Mira","ban_duration_by_seconds":60,"ts":"no","other":1.5,"lockQuickDuration":"61"}""" };
        var minute = Utilities.GetTimesFormat(60);
        Assert.Equal((Utilities.GetLocalize("NOTICE"), $"Mira {minute}|{{ts}}|{Utilities.GetTimesFormat(61)}|1.5"), Utilities.ParseReportMail(mail) is var read ? (read.Title, read.Content) : default);
        Assert.Equal(["Error Mail Report: Can not Parse ts:no"], bed.Lines);
        // A mail of the old kind keeps its title as sent, without a lookup in the translations.
        mail.IsNewType = false;
        Assert.Equal("NOTICE", Utilities.ParseReportMail(mail).Title);
    }

    [Theory]
    [InlineData(RoleCode.ZazovudaMist, GangCode.Zazovuda)]
    [InlineData(RoleCode.BeastTamer, GangCode.Villager)]
    [InlineData(RoleCode.WhiteReaper, GangCode.Reaper)]
    [InlineData(RoleCode.Unknown, GangCode.Unknown)]
    [InlineData((RoleCode)0, GangCode.Unknown)]
    [InlineData((RoleCode)49, GangCode.Unknown)]
    public void Roles_belong_to_gangs(RoleCode role, GangCode gang) => Assert.Equal(gang, Utilities.GetGangCode(role));

    [Fact]
    public void Finished_quests_stand_first()
    {
        // progress carries the starting position, so the expected list shows where each quest
        // went: both completed ones first in their old order, then the one in progress, then the
        // claimed one. Lost, at position 3, is left out.
        var quests = new[] { "Doing", "Claimed", "Completed", "Lost", "Completed" }.Select((status, i) => new QuestStatus { status = status, progress = i }).ToList();
        Assert.Equal([2, 4, 0, 1], Utilities.SortQuest(quests).Select(quest => quest.progress));
    }

    [Fact]
    public void A_picture_is_one_that_can_be_read_and_isnt_the_placeholder()
    {
        Assert.NotNull(Utilities.ReadPicture(Png(9)));
        // An 8 by 8 picture is taken for the placeholder, while 9 by 9 is accepted. A side of 4097
        // is too large, and bytes that are no picture give null.
        Assert.Null(Utilities.ReadPicture(Png(8)));
        Assert.Null(Utilities.ReadPicture(Png(4097)));
        Assert.Null(Utilities.ReadPicture([1, 2, 3]));

        static byte[] Png(int size)
        {
            // The widest picture is one pixel high, so its width alone causes the refusal and the
            // bitmap stays small.
            using var bitmap = new SKBitmap(size, size == 4097 ? 1 : size);
            return bitmap.Encode(SKEncodedImageFormat.Png, 100).ToArray();
        }
    }

    private (Image Type, Image Border) Show(string id, bool known = true)
    {
        GlobalData.Set(new AllBagItem { allBadges = known ? [new() { itemId = id }] : [] });
        Image typeImage = new SceneObject("type", bed.Game.Root).Add<Image>(), borderImage = new SceneObject("border", bed.Game.Root).Add<Image>();
        Utilities.SetBadgeTask(default, id, assets, typeImage, borderImage, 3, true, "tag");
        // SetBadgeTask is not awaited here, so the bed runs briefly to let its work finish before
        // the images are read.
        bed.Run(0.1);
        return (typeImage, borderImage);
    }
}
