namespace Duskhollow;

/// <summary>Shows what the player has just received, over an open chest that shines in the colour of the best of it.</summary>
public sealed class RewardsPopup : BasePopup
{
    private const float PopSeconds = 0.3f;
    private const float SingleScale = 1.5f;
    private const int MostInSight = 9;

    [FromTemplate] private Box _contentTf = null!;
    [FromTemplate] private Scroll _scroller = null!;
    [FromTemplate] private Pattern<RewardCellView> _rewardCellView = null!;
    [FromTemplate] private Text _titleTxt = null!;
    [FromTemplate] private Image _bgFx = null!;

    private Rarity rarity;
    private Action? _cbDestroy;

    /// <summary>Skins that the player already owns by now.</summary>
    /// <param name="bg">Ground of all cells; by default that of each skin's rarity.</param>
    public void SetDataSkin(IReadOnlyList<ItemSkin> lsSkin, string title, string? bg = null)
    {
        foreach (var skin in lsSkin)
        {
            Add(skin.item_id).SetData(skin, bg);
            Raise(skin.rarity);
        }

        Finish(title);
    }

    /// <summary>Currencies, fragments and keys. They are booked here.</summary>
    public void SetDataCurrency(IReadOnlyDictionary<string, int> dictCurrency, string title, string? bg = null)
    {
        foreach (var (id, amount) in dictCurrency)
        {
            Add(id, amount).SetData(id, amount, bg);
            CurrencyManager.Instance.Earn(id, amount);
            if (id.Contains("frame") || id.Contains("badge"))
                Raise(Rarity.Mythical);
            else if (id.Contains("frag") && Enum.TryParse<Rarity>(id.Replace("frag", ""), out var fragment))
                Raise(fragment);
        }

        Finish(title);
    }

    /// <summary>Things of all kinds, which are booked already. Frames and badges come with their seconds in place of a number.</summary>
    public void SetDataItem(IReadOnlyDictionary<string, int> dictItem, string title)
    {
        var skins = GlobalData.Get<List<ItemSkin>>() ?? [];
        foreach (var (id, quantity) in dictItem)
        {
            var cell = Add(id, quantity);
            if (id.Contains("badge") || id.Contains("frame"))
            {
                cell.SetItemWithDurationData(id, quantity, true);
            }
            else if (id.Contains("wing") || id.Contains("pet"))
            {
                var skin = skins.FindLast(skin => skin.item_id == id) ?? new();
                cell.SetData(skin);
                Raise(skin.rarity);
            }
            else
            {
                cell.SetItemData(id, quantity);
            }
        }

        Finish(title);
    }

    /// <summary>Frames, badges, tags and effects with the seconds for which they stay.</summary>
    public void SetDataEquipable(IReadOnlyDictionary<string, long> dictItem, string title)
    {
        foreach (var (id, duration) in dictItem)
            Add(id).SetItemWithDurationData(id, duration, true);
        _titleTxt.Value = title;
    }

    /// <summary>Runs when the popup is gone.</summary>
    public void SetCallbackDestroy(Action? callback) => _cbDestroy = callback;

    protected override void OnActivated()
    {
        rarity = Rarity.Common;
        Pop(1);
    }

    protected override void OnFirstFrame()
    {
        // a tap on the things closes the popup, too, unless they can be scrolled
        _scroller.BlocksPointer = _contentTf.Object.Children.Count > MostInSight;
        Sounds.PlaySound("combine_fragment");
    }

    protected override void OnDestroyed() => _cbDestroy?.Invoke();

    private RewardCellView Add(string id, int quantity = 0)
    {
        var cell = _rewardCellView.Copy(_contentTf);
        cell.ShowName(id, quantity);
        return cell;
    }

    private void Raise(Rarity to)
    {
        if (to > rarity)
            rarity = to;
    }

    private void Finish(string title)
    {
        _titleTxt.Value = title;
        _bgFx.Sprite = Assets.GetIcon(rarity + "_Fx");
        // a single thing is shown large
        Pop(_contentTf.Object.Children.Count == 1 ? SingleScale : 1);
    }

    private void Pop(float scale)
    {
        _scroller.StopTweens();
        _scroller.Scale = new(0.8f * scale, 0.8f * scale);
        _scroller.ScaleTo(scale, PopSeconds).Ease(Ease.OutBack);
    }
}
