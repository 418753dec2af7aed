namespace Duskhollow;

/// <summary>The way to the pass at home, with the player's level on it. Won stars fly here.</summary>
public sealed class BattlePassMenuButton : Component
{
    [FromTemplate] private Bar _sliderExp = null!;
    [FromTemplate] private Text _txtSeason = null!;
    [FromTemplate] private Text _txtLevel = null!;
    [FromTemplate] private Text _txtLevelProgress = null!;

    private PassProgress? progress;

    /// <summary>Shows the pass as the game knows it. A season at which the player only looks changes nothing.</summary>
    public void SetData()
    {
        var pass = GlobalData.Get<BattlePassResponse>();
        var season = GlobalData.Get<List<SeasonData>>()?.Find(static season => season.IsUnlock)?.SeasonId ?? -1;
        if (pass?.Season != season)
        {
            Log.Error(nameof(BattlePassMenuButton), $"SetData: bpData.season={pass?.Season} not the same as seasonId={season}");
            return;
        }

        _txtSeason.Value = $"{Utilities.GetLocalize("season")} {season}";

        // home sets it up before it shows for the first time
        progress ??= new PassProgress(_sliderExp, _txtLevel, _txtLevelProgress);
        progress.Show(pass.ProgressStar);
    }

    protected override void OnFirstFrame() => GameInstaller.Instance.GetManager<FxCurrency>().SetTargetPosition(CurrencyInFx.BattlePass, _txtLevel);
}
