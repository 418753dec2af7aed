/*
 * Plays drawn animations through SpineAnimationController and notes in a list what its start and
 * complete events tell. Further tests load frames and effects through AssetsManager and look at
 * the Effect inside them. Several count the lines written to the log, so the constructor empties
 * it after the game has started.
 */
namespace Duskhollow.Client.Tests.Presentation;

public sealed class MovingPictureTests : IDisposable
{
    private readonly TestBed bed = new();
    private readonly SpineAnimationController picture;
    private readonly List<string> told = [];

    public MovingPictureTests()
    {
        bed.StartGame();
        var card = new SceneObject("KillerGangWin", UtilityUI.canvasMainTf!.Object);
        card.Add<Effect>();
        picture = card.Add<SpineAnimationController>();
        picture.OnAnimationStart += name => told.Add($"{name} begins");
        picture.OnAnimationComplete += name => told.Add($"{name} ends");
        bed.Lines.Clear();
    }

    public void Dispose() => bed.Dispose();

    [Fact]
    public void A_card_opens_once_and_then_goes_round()
    {
        picture.PlayAnimation("start", isLoop: false);
        bed.Run(1);
        // A second later "start" has begun but not ended, so the end that is told next comes from
        // CompleteCurrentAnimation.
        Assert.Equal(["start begins"], told);
        picture.CompleteCurrentAnimation();
        picture.PlayAnimation("loop", isLoop: true);
        bed.Run(10);
        // Ten seconds of going round tell no "loop ends": a loop reports its beginning only.
        Assert.Equal(["start begins", "start ends", "loop begins"], told);
        Assert.Empty(bed.Lines);
    }

    [Fact]
    public void Its_bones_are_where_the_drawing_has_them()
    {
        bed.Run(0.1);
        var drawing = picture.Box;
        var title = picture.GetBoneWorldPosition("Text_Localize");
        Assert.Equal(drawing.WorldPosition.X, title.X, 0.01);
        // The bone is measured from the drawing's own place, not from the screen: the same X, and
        // 654 below the Y of its second corner.
        Assert.Equal(drawing.WorldCorners()[1].Y - 654, title.Y, 0.01);
    }

    [Theory]
    [InlineData("frame_001", false)]
    [InlineData("frame_021", true)]
    public void Rare_frames_sparkle_and_can_be_dimmed(string id, bool sparkles)
    {
        var frame = GameInstaller.Instance.GetManager<AssetsManager>().LoadSkinPrefab(id, bed.Thing)!.Get<FrameController>()!;
        frame.SetColorSpine(0.5f, 0.5f, 0.5f, 1);
        Assert.Equal(sparkles, frame.IsSpine);
        // Half of 255 is 127.5, which becomes 128. A plain frame has no Effect at all, so null is
        // expected there, and hidden ones are searched too so that none is missed.
        Assert.Equal(sparkles ? (byte)128 : null, frame.Object.Find<Effect>(inactive: true)?.Tint.Red);
    }

    [Fact]
    public void What_it_cant_do_is_told_and_changes_nothing()
    {
        // Names are matched by case: "start" exists, "Start" doesn't.
        picture.PlayAnimation("Start", isLoop: false);
        picture.SetSkinName("");
        picture.ResetToSetupPose();
        picture.CompleteCurrentAnimation();
        bed.Thing.Add<SpineAnimationController>().SetGraphicColor(default);
        Assert.Empty(told);
        // The first line belongs to PlayAnimation and the last to SetGraphicColor, which leaves
        // two lines for the three calls between them.
        Assert.Equal(4, bed.Lines.Count);
        Assert.EndsWith("animation=Start not found", bed.Lines[0]);
        Assert.Equal("Error SpineAnimationController: SetGraphicColor: skeletonGraphic = null", bed.Lines[3]);
    }

    [Theory]
    [InlineData("GunnerKilled", "GunnerKilled")]
    [InlineData("throw_tomato", "throw_tomato")]
    [InlineData("throw_gift_cake", "throw_gift")]
    [InlineData("BlasterBombThrow", "BlasterBombThrow")]
    [InlineData("join_room_effect_ghost", "join_room_effect_ghost")]
    public void Effects_are_loaded_by_their_keys(string key, string effect)
    {
        // The key of a template and that of its effect may differ: "throw_gift_cake" plays
        // "throw_gift".
        var made = GameInstaller.Instance.GetManager<AssetsManager>().LoadSceneObject(key, UtilityUI.canvasMainTf!);
        Assert.Equal(effect, made.Find<Effect>()!.Key);
        Assert.True(made.Find<Effect>()!.IsPlaying);
        Assert.Empty(bed.Lines);
    }
}
