namespace Duskhollow;

/// <summary>A box that opens. Its animation calls out when the next thing jumps out, and the popup says which.</summary>
public sealed class PlayAnimationOpenBox : Component
{
    [FromTemplate] public Effect animator { get; private set; } = null!;

    /// <summary>What jumps out.</summary>
    [FromTemplate] public LotteryItemWhenOpen lotteryItem { get; private set; } = null!;

    /// <summary>Where everything lies at the end.</summary>
    [FromTemplate] public Grid cardContainer { get; private set; } = null!;

    /// <summary>Set by the popup that shows this box.</summary>
    public OpenLotteryBoxPopup? openLotteryBoxPopup { get; set; }

    public void GetSpriteReward() => openLotteryBoxPopup?.GetReward(false);

    public void ShowQuantityCardExist() => openLotteryBoxPopup?.ShowQuantityCardExist();

    public void PlaySoundOpenBox() => Play("open_lottery_box");

    public void PlaySoundShowAllReward() => Play("show_all_reward");

    private static void Play(string sound) => Sounds.PlaySound(sound);
}
