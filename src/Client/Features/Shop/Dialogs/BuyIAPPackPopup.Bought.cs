/*
 * Runs the dialog once a pack is paid for. SuccessAction turns the sales view into a VIP progress
 * view and starts VIPProgressAnim, which counts the points up and then lists the rewards of the
 * levels passed. While _isPlayAnim is set, OkBtn_OnClicked ignores presses; afterwards it closes
 * the dialog and runs the success callback. A pack without VIP points goes straight to that last
 * step.
 */
using System.Globalization;

namespace Duskhollow;

// What the player sees after paying.
public sealed partial class BuyIAPPackPopup
{
    private const float StepSeconds = 0.005f;

    [FromTemplate] private SceneObject _vipProgressObj = null!;
    [FromTemplate] private Text _progressTxt = null!;
    [FromTemplate] private Bar _progressBar = null!;
    [FromTemplate] private Text _vipLevelTxt = null!;

    private bool _isPlayAnim;

    private void SuccessAction()
    {
        Playfab.PlayerService.onBuyGemQBTSuccess?.Invoke();
        var levels = GlobalData.Get<ShopPack>()?.lsVipModel ?? [];
        if (_packData.vipPoint < 1)
        {
            OkBtn_OnClicked();
            return;
        }

        // Both ways of closing lose their old handlers and go through OkBtn_OnClicked, so that
        // neither can skip the count or the success callback.
        foreach (var button in new[] { closeBtn, tapOutCloseBtn })
        {
            button?.ClearClicked();
            if (button is not null)
                button.Clicked += OkBtn_OnClicked;
        }

        _okBtn.Object.SetActive(true);
        _okBtn.Interactable = false;
        foreach (var part in (Box[])[_rewardDescTxt, _confirmBtn, _scroller, _descTxt])
            part.Object.SetActive(false);
        _titleTxt.Value = Utilities.GetLocalize("vip_progression");
        _topImg.Sprite = _lsTopImgs[0];
        _vipProgressObj.SetActive(true);
        _isPlayAnim = true;
        Start(routine => VIPProgressAnim(routine, levels));
        Playfab.PlayerService.GetDailyData();
        if (Uid.Contains("_gem"))
            Admin.IsShowDeal = false;
    }

    private async Task VIPProgressAnim(Routine routine, List<VipModel> levels)
    {
        var vip = Admin.playerData.vipData;
        var (before, earned) = (vip.vipExp, _packData.vipPoint);
        var first = Math.Min(vip.vipLevel, levels.Count);
        var level = first;
        // About three hundredths of the points per step, and at least 1. For 500 points the step
        // is 5 * 3 = 15, so 34 steps; for 20 points 0.2 rounds to 0 and the clamp makes it 1.
        var step = Math.Clamp((int)Math.Round(earned * 0.01) * 3, 1, 9999);
        try
        {
            for (var shown = before; level < levels.Count; shown = Math.Min(shown + step, before + earned))
            {
                Show(shown);
                // Here level is the index of the next level to reach. One step can pass several
                // thresholds, hence a loop; it relies on the list being in rising order of
                // reqVipPoint.
                while (level < levels.Count && shown >= levels[level].reqVipPoint)
                    level++;
                if (shown >= before + earned)
                    break;
                await routine.Seconds(StepSeconds);
            }

            Show(before + earned);
        }
        finally
        {
            ShowMoney();
            // Cleared in the finally block, because a count that breaks off would otherwise leave
            // the OK button without effect.
            _isPlayAnim = false;
            _okBtn.Interactable = true;
        }

        Sounds.PlaySound("get_exp");
        // The slice holds just the levels passed: from 2 to 4 it takes the entries at index 2 and
        // 3.
        if (level > first)
            ShowLevelRewards(levels[first..level]);

        void Show(int points)
        {
            _vipLevelTxt.Value = (level > 0 ? levels[level - 1].level : 0).ToString(CultureInfo.InvariantCulture);
            // Past the last level the goal stays at that level's threshold and the bar is full. An
            // empty list uses the points themselves, so nothing is indexed.
            var goal = levels.Count == 0 ? points : levels[Math.Min(level, levels.Count - 1)].reqVipPoint;
            _progressTxt.Value = $"{points:N0}/{goal:N0}";
            _progressBar.Amount = level < levels.Count && goal > 0 ? Math.Min(1, (float)points / goal) : 1;
        }
    }

    // the service has handed them out with the pack
    private void ShowLevelRewards(List<VipModel> reached)
    {
        _titleTxt.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("vip_rewards_desc"), reached[^1].level.ToString(CultureInfo.InvariantCulture));
        // A frame counts as one piece; empty names and zero amounts drop out. Equal icons are
        // added up, so levels with 5 and 10 common fragments give one cell with 15.
        var rewards = reached.SelectMany(static level => new[] { ("fragcommon", level.fragCommon), ("fragrare", level.fragRare), ("fragepic", level.fragEpic), (level.frame ?? "", 1) })
            .Where(static reward => reward is { Item1: not "", Item2: > 0 })
            .GroupBy(static reward => reward.Item1, static (icon, all) => new RewardData { icon = icon, quantity = all.Sum(static reward => reward.Item2) });
        _scroller.Object.SetActive(true);
        _scroller.Show<RewardCell, RewardData>([.. rewards], (cell, reward) => cell.SetData(reward, Assets, false), _rewardCell);
    }

    // the goods are the player's, also when the dialog goes early
    private void ShowMoney()
    {
        var fx = _gameInstaller.GetManager<FxCurrency>();
        foreach (var reward in _source)
            switch (reward.icon)
            {
                case "gold" or "gl":
                    fx.ShowFxGold(null, 100);
                    break;
                case "gem" or "gm":
                    fx.ShowFxGem(null, 100);
                    break;
            }

        _possessions.LetGo(this);
    }

    private void OkBtn_OnClicked()
    {
        if (_isPlayAnim)
            return;
        Sounds.PlaySound("btn_close");
        Hide();
        // Taken out of the field before it runs, so that another press can't run it twice.
        var callback = _successCB;
        _successCB = null;
        callback?.Invoke();
    }
}
