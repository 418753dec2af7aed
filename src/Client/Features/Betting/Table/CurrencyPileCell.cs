namespace Duskhollow;

/// <summary>A few coins that fly between a seat and a role.</summary>
public sealed class CurrencyPileCell : Component
{
    private const float SmallScale = 0.6f;

    [FromTemplate] private Box _rtPile = null!;
    [FromTemplate] private Image[] _imgCurrency = null!;
    [FromTemplate] private float _maxPosX = 70;
    [FromTemplate] private float _minPosX = -70;
    [FromTemplate] private float _maxPosY = 70;
    [FromTemplate] private float _minPosY = -70;
    [FromTemplate] private float _getCurrencyTime = 0.5f;
    [FromTemplate] private float _betCurrencyTime = 0.25f;

    private string _playerId = "";

    /// <summary>Whose money it is; empty for a prize.</summary>
    public string PlayerId => _playerId;

    /// <summary>Lets it fly.</summary>
    /// <param name="isDestroyAfter">Whether it is a prize, which goes into a pocket; a stake stays where it lands.</param>
    public void SetData(string playerId, string currency, Box destination, bool isDestroyAfter)
    {
        _playerId = playerId;
        var icon = Assets.GetIcon(currency.ToLowerInvariant());
        foreach (var coin in _imgCurrency)
        {
            coin.Sprite = icon;
            coin.Position = new(Between(_minPosX, _maxPosX), Between(_minPosY, _maxPosY));
        }

        _rtPile.Scale = new(SmallScale, SmallScale);
        _rtPile.ScaleTo(1, _betCurrencyTime);
        Start(routine => ThrowCurrencyPileAnim(routine, destination, isDestroyAfter));
    }

    /// <summary>Takes it away.</summary>
    public void WithdrawPile()
    {
        if (this.Exists())
            Object.Destroy();
    }

    private static float Between(float least, float most) => least + Random.Shared.NextSingle() * (most - least);

    private async Task ThrowCurrencyPileAnim(Routine routine, Box destination, bool isPrize)
    {
        if (isPrize)
            Object.SetParent(destination.Object, keepPlace: true);
        await routine.For(Box.WorldTo(destination.WorldPosition, isPrize ? _getCurrencyTime : _betCurrencyTime));
        if (!isPrize)
        {
            // the window may have changed while it flew
            Object.SetParent(destination.Object);
            Box.Position = default;
        }

        Sounds.PlaySound(isPrize ? AUDIOLIST.pumpkin_reward_small : AUDIOLIST.coin_toss);
        if (isPrize)
            Object.Destroy();
    }
}
