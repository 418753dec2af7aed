/*
 * Shows what a clan chest holds and sends it to the members with the typed message. SetData must
 * come before a click on the button, as it stores the chest id and the callback that Send uses. If
 * sending fails, the popup stays open with the message still in it.
 */
namespace Duskhollow;

/// <summary>Sends every member of the clan a chest, with a few words.</summary>
public sealed class ClanSendGiftToMembersPopup : BasePopup
{
    [FromTemplate] private Image _imgChestBackground = null!;
    [FromTemplate] private Image _imgChest = null!;
    [FromTemplate] private Text _txtChestName = null!;
    [FromTemplate] private ClanChestRewardCellViewController[] _lsChestReward = [];
    [FromTemplate] private Field _ipMessage = null!;
    [FromTemplate] private Button _btnSendGift = null!;

    private string chestId = "";
    private Action? OnSendGiftSuccess;

    public void SetData(string chestId, Action onSendGiftSuccess)
    {
        (this.chestId, OnSendGiftSuccess) = (chestId, onSendGiftSuccess);
        // A chest missing from the setting gives an empty list, so every reward cell is hidden.
        // Rewards beyond the number of cells are not shown.
        var rewards = ClanScreens.Setting.lsClanChest.Find(chest => chest.chestId == chestId)?.lsReward ?? [];
        _imgChestBackground.Sprite = Assets.GetIcon("frame_" + chestId);
        _imgChest.Sprite = Assets.GetIcon(chestId);
        _txtChestName.Value = Utilities.GetLocalize(chestId);
        for (var i = 0; i < _lsChestReward.Length; i++)
        {
            _lsChestReward[i].Object.SetActive(i < rewards.Count);
            if (i < rewards.Count)
                _lsChestReward[i].SetData(rewards[i].rewardId, rewards[i].rewardDuration);
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnSendGift.Clicked += () => ClanScreens.Wait(Send).Forget();
    }

    private async Task Send()
    {
        if (!await ClanScreens.World.SendGiftToMembers(chestId, _ipMessage.Value))
        {
            Notices.Show("CLAN_SEND_GIFT_BOX_FAIL");
            return;
        }

        Notices.Show("CLAN_SEND_GIFT_BOX_SUCCESS");
        // Runs before the popup hides, and also when it is already gone, so the caller can still
        // refresh its list.
        OnSendGiftSuccess?.Invoke();
        if (this.Exists())
            Hide();
    }
}
