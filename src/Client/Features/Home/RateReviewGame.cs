/*
 * Lets the player choose stars and accept. From starOpenStore stars on, the store's page opens and
 * SaveTag.Rated is stored; below that, the panel for a written message replaces the first one.
 * SendMail then puts the message, the rating and some facts about the device into a letter and
 * closes the popup. ratedApp connects these steps, and mailTo comes from the settings on the first
 * frame.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Asks how the player likes the game. Good marks lead to the store's page, others to a letter to the makers.</summary>
public sealed class RateReviewGame : BasePopup
{
    [FromTemplate] private int remindRating = 2;
    [FromTemplate] private int starOpenStore = 4;
    [FromTemplate] private List<Button> starButton = null!;
    [FromTemplate] private SceneObject mainPanel = null!;
    [FromTemplate] private Button acceptButton = null!;
    [FromTemplate] private SceneObject feedBackPanel = null!;
    [FromTemplate] private Field userMessage = null!;

    private string mailTo = "";
    private int ratedApp;

    /// <summary>Chooses so many stars.</summary>
    public void RateApplication(int rate)
    {
        ratedApp = rate;
        // Once a star is chosen the button stays usable, since the old value is kept; a later 0
        // doesn't switch it off.
        acceptButton.Interactable |= rate > 0;
        for (var i = 0; i < starButton.Count; i++)
            foreach (var filled in starButton[i].Object.Children)
                filled.SetActive(i < rate);
    }

    public void AcceptRating()
    {
        if (ratedApp >= starOpenStore)
        {
            RateMarket();
            Hide();
            return;
        }

        mainPanel.SetActive(false);
        feedBackPanel.SetActive(true);
    }

    /// <summary>Closes it. It comes back some matches later.</summary>
    public void RateLater()
    {
        // The stored number grows by remindRating each time: with 2 and nothing stored yet it
        // becomes 4, then 6. The field's name is the key, so renaming the field would lose the
        // number.
        DataManager.SetInt(nameof(remindRating), DataManager.GetInt(nameof(remindRating), remindRating) + remindRating);
        Hide();
    }

    public void SendMail()
    {
        const string line = "----------------------------------------------------------";
        var body = string.Create(CultureInfo.InvariantCulture, $"""

            {line}
            Application Build Version: {DeviceInfo.Version}
            Device System Language: {CultureInfo.CurrentUICulture.EnglishName}
            Platform: {Environment.OSVersion.Platform}
            User Rate: {ratedApp}
            {line}

            Feedback Message:
            {line}
            {userMessage.Value}
            """);
        if (!OutsideLink.Mail(mailTo, "Rated and send Feedback", body))
        {
            // nothing that somebody has written is lost for want of a mail program
            Game.Current.Platform.Clipboard = $"{mailTo}\n{body}";
            Notices.Show("COPIED", 3);
        }

        Hide();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        for (var i = 0; i < starButton.Count; i++)
        {
            // A fresh variable for each star; a lambda using i itself would see its value after
            // the loop, and all stars would give the same mark.
            var rate = i + 1;
            starButton[i].Clicked += () => RateApplication(rate);
        }

        this.RegisterListener<OnHomeDestroySignal>(OnHomeDestroy);
    }

    protected override void OnFirstFrame() => mailTo = Admin.clientSettingSystemData.setting.emailReceiveRating;

    private void OnHomeDestroy(OnHomeDestroySignal signal) => Hide();

    private void RateMarket()
    {
        Notices.Show("Thank you!");
        OutsideLink.Open(Platform.Current.Deployment.StorePage);
        DataManager.SetBool(SaveTag.Rated, true);
    }
}
