namespace Duskhollow.Client.Tests.Presentation;

public sealed class CrownTests
{
    /// <summary>Rows of lists show one player after the other, so each has to take away what the one before had.</summary>
    [Fact]
    public void A_crown_is_earned_or_an_honour_or_not_there()
    {
        using var bed = new TestBed();
        var game = bed.StartGame();
        game.GetManager<DataAdmin>().clientSettingSystemData.setting.arrayCrowPlayerId = ["Hilda"];
        var image = new SceneObject("Crown", bed.Game.Root).Add<Image>();
        foreach (var (player, earned, shown) in new[] { ("Odo", "star", "star"), ("Hilda", "", "crown"), ("Odo", null, null), ("Hilda", "star", "star") })
        {
            CrownManager.CheckShowCrown(player, image, earned);
            Assert.Equal(shown, image.Object.ActiveSelf ? image.Sprite : null);
        }
    }
}
