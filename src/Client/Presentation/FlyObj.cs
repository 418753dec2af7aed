using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>A handful of won things on their way to a counter, which pops whenever one of them lands.</summary>
public sealed class FlyObj : Component
{
    [FromTemplate(Optional = true)] private float time_fly_min = 1;
    [FromTemplate(Optional = true)] private float time_fly_max = 2;
    [FromTemplate(Optional = true)] private float time_delay_min = 0.7f;
    [FromTemplate(Optional = true)] private float time_delay_max = 1;
    [FromTemplate(Optional = true)] private float time_destroy = 3;
    [FromTemplate(Optional = true)] private Text? _quantityTxt;

    private CurrencyInFx _currencyInFx;
    private SKPoint _targetPosition;
    private Box? rectTarget;
    private int _amount;
    private bool isSetup;

    /// <summary>The picture of a kind.</summary>
    public static string GetIconId(CurrencyInFx kind) => kind == CurrencyInFx.BattlePass ? "Icon_level" : kind.ToString();

    /// <summary>Says what flies, and where to. It sets off in its first frame.</summary>
    /// <param name="rectTarget">The counter, if it can be seen.</param>
    public void SetUp(CurrencyInFx kind, SKPoint targetPosition, Box? rectTarget, int amount)
    {
        (_currencyInFx, _targetPosition, this.rectTarget, _amount) = (kind, targetPosition, rectTarget, amount);
        isSetup = true;
    }

    protected override void OnFirstFrame()
    {
        if (!isSetup)
        {
            Log.Error(nameof(FlyObj), "not setup fly fx");
            return;
        }

        if (_quantityTxt is not null)
            _quantityTxt.Value = "+ " + _amount.ToString("N0", CultureInfo.CurrentCulture);
        var icon = Assets.GetIcon(GetIconId(_currencyInFx));
        var left = _amount;
        foreach (var image in Object.FindAll<Image>())
            if (left-- > 0)
            {
                image.Sprite = icon;
                FlyToTarget(image);
            }
            else
            {
                image.Object.SetActive(false);
            }

        Object.Destroy(time_destroy);
    }

    private void FlyToTarget(Image icon)
    {
        // a small heap first, so that one sees how many there are
        icon.Shift = new(Random.Shared.Next(-90, 90), Random.Shared.Next(-60, 60));
        icon.Scale = default;
        icon.ScaleTo(1, 0.25f).Ease(Ease.OutBack);
        icon.WorldTo(_targetPosition, Between(time_fly_min, time_fly_max)).After(Between(time_delay_min, time_delay_max)).Ease(Ease.InCubic).Then(() =>
        {
            icon.Object.SetActive(false);
            Sounds.PlaySound(AUDIOLIST.notification);
            if (rectTarget.Exists())
                rectTarget.ScaleTo(2, 0.1f).Then(() => rectTarget.ScaleTo(1, 0.1f));
        });
    }

    private static float Between(float low, float high) => low + (high - low) * Random.Shared.NextSingle();
}
