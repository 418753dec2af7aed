/*
 * Rows that show one couple: a place on a board, the own couple's place, or a new couple. The
 * derived rows bring their data into the form of CoupleLeaderboardRankData and hand it to Fill in
 * the base class, which writes texts, medals and pictures. Fill also stores the couple's id, which
 * the button uses to open the profile. OnCreate has to run before Fill, because it creates the
 * picture holder that Fill uses.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A couple in a list; a tap opens its page.</summary>
public abstract class CoupleRow : Component
{
    [FromTemplate] private Text txtRank = null!;
    [FromTemplate] private Image imgTop1 = null!;
    [FromTemplate] private Image imgTop2 = null!;
    [FromTemplate] private Image imgTop3 = null!;
    [FromTemplate] private Text txtPoint = null!;
    [FromTemplate] private Text txtPointTitle = null!;
    [FromTemplate] private Text txtCoupleName = null!;
    [FromTemplate] private Image imgAdamAvatar = null!;
    [FromTemplate] private Image imgEvaAvatar = null!;
    [FromTemplate] private Image imgWeddingRing = null!;
    [FromTemplate] private Button btnViewProfile = null!;

    private string coupleId = "";
    private CouplePictures pictures = null!;

    protected override void OnCreate()
    {
        pictures = new CouplePictures(imgAdamAvatar, imgEvaAvatar);
        // The id is read at the tap, not now, so the button opens the couple that was filled in
        // last.
        btnViewProfile.Clicked += () => ViewOtherCouplePopup.Open(coupleId);
    }

    /// <summary>
    /// The row owns its picture holder and has to release it.
    /// </summary>
    protected override void OnDestroyed() => pictures.Dispose();

    /// <param name="medals">Whether the first three places have a medal in place of a number.</param>
    protected void Fill(CoupleLeaderboardRankData data, bool medals)
    {
        coupleId = data.coupleId;
        Image[] tops = [imgTop1, imgTop2, imgTop3];
        // With medals, rank 2 lights only the second image and leaves the number blank, while rank
        // 4 lights none and shows "4". Without medals the images are off and each rank is written
        // as a number.
        for (var i = 0; i < tops.Length; i++)
            tops[i].Object.SetActive(medals && data.rank == i + 1);
        txtRank.Value = medals && data.rank <= tops.Length ? "" : data.rank.ToString(CultureInfo.CurrentCulture);
        // An empty pointType blanks both the points and their title. The "unknown" of
        // GetLbPointType isn't empty, so such a row still shows its points.
        txtPoint.Value = data.pointType == "" ? "" : data.point.ToString("N0", CultureInfo.CurrentCulture);
        txtPointTitle.Value = data.pointType == "" ? "" : Utilities.GetLocalize(data.pointType);
        txtCoupleName.Value = PlayerText.AsWritten(data.coupleName);
        pictures.Show(data.adamPlayerId, data.adamAvatarId, data.evaPlayerId, data.evaAvatarId);
        imgWeddingRing.Sprite = Assets.GetIcon(data.weddingRingId);
    }
}

/// <summary>A place on a board of couples.</summary>
public sealed class CoupleLeaderboardRankCellViewController : CoupleRow
{
    public void SetData(CoupleLeaderboardRankData data) => Fill(data, medals: true);
}

/// <summary>The own couple's place.</summary>
public sealed class MyCoupleLeaderboardRankCellViewController : CoupleRow
{
    [FromTemplate] private SceneObject goNoRank = null!;

    /// <param name="data">Null for a couple without a place, or a player without a couple.</param>
    public void SetData(CoupleLeaderboardRankData? data)
    {
        foreach (var part in Object.Children)
            part.SetActive(data is not null);
        // Set after the loop: should goNoRank be one of the children, the loop has just given it
        // the opposite state.
        goNoRank.SetActive(data is null);
        Object.Box!.SetState("own", data is not null);
        // Without data the old texts and the old couple id stay as they were, under parts that are
        // switched off.
        if (data is not null)
            Fill(data, medals: true);
    }
}

/// <summary>A couple that is new.</summary>
public sealed class NewCoupleCellViewController : CoupleRow
{
    /// <summary>
    /// The first couple has index 0 and gets number 1. Medals are off, since the number is only a
    /// position in the list, not a rank that was won.
    /// </summary>
    public void SetData(NewCoupleData data, int index) => Fill(
        new CoupleLeaderboardRankData
        {
            rank = index + 1, coupleId = data.coupleId, coupleName = data.coupleName, adamPlayerId = data.adamPlayerId, adamAvatarId = data.adamAvatarId,
            evaPlayerId = data.evaPlayerId, evaAvatarId = data.evaAvatarId, weddingRingId = data.weddingRingId,
        },
        medals: false);
}
