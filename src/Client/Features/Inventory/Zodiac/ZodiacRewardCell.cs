/*
 * Shows how far the player is with the outfits of one gender and lets him claim the reward for the
 * full collection. SetData stores the managers, counts and rewards, then draws the progress, the
 * player's picture and, through SetState, the reward and its status. OnClaimReward sends the claim
 * and runs SetState again on success. New player data redraws only the picture.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What a full collection of outfits brings, for her or for him.</summary>
public sealed class ZodiacRewardCell : Component
{
    [FromTemplate] private Image genderImg = null!;
    [FromTemplate] private Text totalTxt = null!;
    [FromTemplate] private Image avatarImg = null!;
    [FromTemplate] private Box frameRt = null!;
    [FromTemplate] private Image badgeImg = null!;
    [FromTemplate] private Bar progressImg = null!;
    [FromTemplate] private SceneObject progressObj = null!;
    [FromTemplate] private Text progressTxt = null!;
    [FromTemplate] private Button claimBtn = null!;
    [FromTemplate] private SceneObject claimedObj = null!;
    /// <summary>
    /// May come from the template, but SetData overwrites it; the claim request takes its gender
    /// from here.
    /// </summary>
    [FromTemplate(Optional = true)] private bool _isMale;

    /// <summary>
    /// Keyed by reward id; SetState reads only the keys and tells badges from frames by the words
    /// in them.
    /// </summary>
    private Dictionary<string, int> _rewards = [];
    private RequireManagerData? managers;
    private AvatarView? avatar;
    private int _current;
    private int _total;

    public void SetData(RequireManagerData requireManagerData, int current, int total, Dictionary<string, int>? rewards, bool isMale)
    {
        (managers, _current, _total, _rewards, _isMale) = (requireManagerData, current, total, rewards ?? [], isMale);
        totalTxt.Value = string.Format(CultureInfo.CurrentCulture, "({0}/{1})", current, total);
        genderImg.Sprite = requireManagerData.assetsManager.GetIcon($"icon_{(isMale ? "male" : "female")}_{(current < total ? "disable" : "enable")}");
        // The cast keeps the fraction: 3 of 12 gives 0.25, where integer division would give 0. A
        // total of 0 leaves the bar empty.
        progressImg.Amount = total > 0 ? (float)current / total : 0;
        ShowPicture(Admin.playerData);
        SetState();
    }

    protected override void OnCreate()
    {
        claimBtn.Clicked += OnClaimReward;
        this.RegisterListener<PlayfabPlayerData>(ShowPicture);
    }

    /// <summary>
    /// The view is created with the first picture, so there may be none to dispose of.
    /// </summary>
    protected override void OnDestroyed() => avatar?.Dispose();

    private static bool CheckBadgeInBag(string id) => GlobalData.Get<BagData>()?.GetItemQuantity(id, BagItemType.BADGE) > 0;

    /// <summary>
    /// Creates the view once and reuses it for later pictures, as both SetData and new player data
    /// lead here.
    /// </summary>
    private void ShowPicture(PlayfabPlayerData player) => (avatar ??= new AvatarView(avatarImg)).Show(player.playerId, player.avatar.currentAvatar);

    private void SetState()
    {
        // Owning a badge among the rewards is the sign that they were claimed; frames are not
        // checked.
        var isClaimed = false;
        foreach (var id in _rewards.Keys)
        {
            if (id.Contains("badge"))
            {
                badgeImg.Sprite = managers!.assetsManager.GetIcon(id);
                isClaimed |= CheckBadgeInBag(id);
            }
            else if (id.Contains("frame"))
            {
                // SetState runs again after a claim, so the old frame has to go before the next is
                // loaded.
                frameRt.Object.DestroyChildren();
                managers!.assetsManager.LoadSkinPrefab(id, frameRt.Object);
            }
        }

        var isFull = _current >= _total;
        progressObj.SetActive(!isFull);
        progressTxt.Value = string.Format(CultureInfo.CurrentCulture, "{0}/{1}", _current, _total);
        // At 11 of 12 only the progress shows; at 12 of 12 it gives way to the claim button, or to
        // the claimed mark once a badge is in the bag.
        claimBtn.Object.SetActive(isFull && !isClaimed);
        claimedObj.SetActive(isFull && isClaimed);
    }

    private async void OnClaimReward()
    {
        // Blocks a second claim while the first is under way; the finally block lifts this after
        // success, error or exception alike.
        claimBtn.Interactable = false;
        try
        {
            var response = await this.Still(Waiting.For(managers!.playfabManager.ApiService.ClaimZodiacCollectionReward(_isMale ? "male" : "female")));
            if (response.HasError)
                return;
            Notices.Show("CLAIM_SUCCESS");
            // Reads the bag anew, so the claimed mark appears only if the badge is in the bag data
            // by then.
            SetState();
        }
        finally
        {
            // The cell may have been destroyed during the wait, and its button with it.
            if (this.Exists())
                claimBtn.Interactable = true;
        }
    }

    /// <summary>Whom the cells need; their menu hands them in.</summary>
    public sealed record RequireManagerData(PopupManager popupManager, AssetsManager assetsManager, PlayfabManager playfabManager);
}
