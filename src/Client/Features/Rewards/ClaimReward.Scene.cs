using System.Globalization;

namespace Duskhollow;

// The player on the stage: what they own by now grows with each reward, and a new level gets its moment.
public sealed partial class ClaimReward
{
    private const float LevelMoment = 1.2f;

    [FromTemplate] private SceneObject rowOwned = null!;
    [FromTemplate] private Text txtOwnedGold = null!;
    [FromTemplate] private Text txtOwnedGem = null!;
    [FromTemplate] private Text txtOwnedTrophy = null!;
    [FromTemplate] private SceneObject boxPlayer = null!;
    [FromTemplate] private CharacterPrefab _characterPrefab = null!;
    [FromTemplate] private SceneObject rowLevel = null!;
    [FromTemplate] private Bar barLevel = null!;
    [FromTemplate] private Text txtLevelExp = null!;
    [FromTemplate] private Text txtLevel = null!;
    [FromTemplate] private SceneObject txtLevelUp = null!;
    [FromTemplate] private SceneObject boxLevelUpLight = null!;
    [FromTemplate] private SceneObject fxLevelUp = null!;

    private (int Level, int Exp, int Next) level;

    /// <summary>What the match has brought is in the purse already, but the player sees it come.</summary>
    private int goldBefore;
    private int trophyBefore;

    private Task before = Task.CompletedTask;

    /// <summary>Shows how the player stood before the match.</summary>
    private void ShowStage()
    {
        var player = Admin.playerData;
        rowOwned.SetActive(true);
        boxPlayer.SetActive(true);
        rowLevel.SetActive(true);
        // who has watched a friend sat on the friend's seat
        if (_pwfManager.IsFriend())
            ShowNewClothes();
        else
            _characterPrefab.SetData(GameWorld.Instance.inGameDataAdmin.playerControllerMine?.playerData.skin_character);
        goldBefore = CurrencyManager.Instance.Shown(Currency.GOLD);
        txtOwnedGold.Value = Number(goldBefore);
        txtOwnedGem.Value = Number(CurrencyManager.Instance.Shown(Currency.GEM));
        trophyBefore = player.trophy;
        txtOwnedTrophy.Value = Number(trophyBefore);
        ShowLevel(player.levelData);
        before = Task.WhenAll(ReadPurse(), ReadLevel());
    }

    // what the wheel has brought can be put on at once
    private void ShowClothes(ItemSkin skin, bool isTakenOff) => ShowNewClothes();

    private void ShowNewClothes() => _characterPrefab.SetData(_inventory.GetSkinCharacter(_inventory.gender));

    /// <summary>Whoever has bought something since the end of the match knows a purse that holds the reward, everybody else the one before it.</summary>
    private async Task ReadPurse()
    {
        if (await Playfab.PlayerService.GetInventoryData() != "ok" || !this.Exists())
            return;
        goldBefore = CurrencyManager.Instance.Shown(Currency.GOLD) - result.gold;
        txtOwnedGold.Value = Number(goldBefore);
    }

    /// <summary>The same goes for level and trophies: whoever comes back to a match that is over has been home since it was paid.</summary>
    private async Task ReadLevel()
    {
        var service = Playfab.PlayerService;
        var own = service.GetPlayfabPlayerDataFromCombinedInfo((await service.GetUserCombinedData(Admin.playerData.playerId, true, true, true))?.InfoResultPayload);
        if (own is null || !this.Exists())
            return;
        trophyBefore = own.trophy - result.trophy;
        txtOwnedTrophy.Value = Number(trophyBefore);
        ShowLevel(PlayerLevels.Of(own.levelData.totalLevelPoint - result.exp));
    }

    private void ShowLevel(PlayfabPlayerLevelData data)
    {
        level = (data.level, data.exp, data.next_exp);
        ShowLevel();
    }

    private void RaiseGold()
    {
        if (result.gold > 0)
            Sounds.PlaySound(AUDIOLIST.get_coin);
        Start(async routine =>
        {
            await routine.For(before);
            await RunScore(routine, goldBefore, goldBefore + result.gold, txtOwnedGold);
        });
    }

    private void RaiseTrophies() => Start(async routine =>
    {
        await routine.For(before);
        await RunScore(routine, trophyBefore, trophyBefore + result.trophy, txtOwnedTrophy);
    });

    /// <summary>Fills the bar with new experience, over as many levels as that reaches.</summary>
    private async Task RaiseLevel(Routine routine, int left)
    {
        await routine.For(before);
        while (left > 0)
        {
            var room = Math.Max(1, level.Next - level.Exp);
            var part = level.Next > 0 ? Math.Min(left, room) : left;
            var (from, to) = (level.Exp, level.Exp + part);
            left -= part;
            await routine.For(Tweens.Value(this, from, to, RowSeconds, exp =>
            {
                level.Exp = (int)exp;
                ShowLevel();
            }));
            level.Exp = to;
            if (level.Next <= 0 || level.Exp < level.Next)
                break;
            level = (level.Level + 1, 0, Playfab.PlayerService.GetNextExp(level.Level + 1));
            ShowLevel();
            txtLevelUp.SetActive(true);
            boxLevelUpLight.SetActive(true);
            fxLevelUp.SetActive(true);
            Sounds.PlaySound("get_exp");
            await routine.Seconds(LevelMoment);
        }
    }

    private void ShowLevel()
    {
        txtLevel.Value = Number(level.Level);
        txtLevelExp.Value = level.Next > 0 ? $"{Number(level.Exp)} / {Number(level.Next)}" : Number(level.Exp);
        barLevel.Amount = level.Next > 0 ? Math.Clamp((float)level.Exp / level.Next, 0, 1) : 1;
    }

    private static string Number(int number) => number.ToString("N0", CultureInfo.CurrentCulture);
}
