using SkiaSharp;

namespace Duskhollow;

/// <summary>Lets something of the season appear where the player taps.</summary>
public sealed class ItemSpawner : Component
{
    [FromTemplate] private Pattern<SpawnedItem> _itemPrefab = null!;
    [FromTemplate] private Box _rect = null!;
    [FromTemplate(Optional = true)] private float _timeDelay = 1;

    private readonly List<SpawnedItem> _lsItem = [];
    private float _curTimeDelay;

    /// <summary>Shows an item at a place of the screen: one that has gone out, or a new one.</summary>
    public void GetItem(SKPoint position)
    {
        if (_lsItem.Find(static item => !item.Object.ActiveSelf) is not { } item)
        {
            item = _itemPrefab.Copy(_rect.Object);
            _lsItem.Add(item);
        }

        item.Box.WorldPosition = position;
        item.Object.SetActive(true);
    }

    protected override void Tick()
    {
        if (_curTimeDelay > 0)
            _curTimeDelay -= Game.Current.Clock.Delta;
        var pointer = Game.Current.Pointer;
        if (!pointer.WentDown || _curTimeDelay > 0)
            return;
        _curTimeDelay = _timeDelay;
        GetItem(Box.ToWorld(pointer.At));
    }
}

/// <summary>An item that goes out by itself when its effect is over.</summary>
public sealed class SpawnedItem : Component
{
    public void Disable() => Object.SetActive(false);

    protected override void Tick()
    {
        if (Box is Effect { IsPlaying: false })
            Disable();
    }
}

/// <summary>A decoration that turns up somewhere else every now and then.</summary>
public sealed class RandomPosSpiderFx : Component
{
    private const float Every = 20;
    private const int Farthest = 350;

    protected override void OnCreate() => Repeat(PlayAnimationDecor, Every, Every);

    private void PlayAnimationDecor()
    {
        Box.Shift = new SKPoint(Random.Shared.Next(-Farthest, Farthest), 0);
        // its effect begins anew
        Object.SetActive(false);
        Object.SetActive(true);
    }
}
