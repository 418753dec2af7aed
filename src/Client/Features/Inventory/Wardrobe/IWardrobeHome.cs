namespace Duskhollow;

/// <summary>The screen around the wardrobe: it knows the way to where special skins are to be had.</summary>
public interface IWardrobeHome
{
    void ZodiacBtnClick();

    void ShowDragonSpin();

    void ShowBattlePass();

    void ShowClan();
}
