/*
 * Plays a scripted chat lesson line by line. Teach walks through ContentChat.lsContent: Say adds a
 * line to shown and reloads the list, which then asks this class, as its owner, for the rows. A
 * tap on a button row runs through CharacterChatInfo to Answer, which takes the line out of shown,
 * and that is what Teach is waiting for. When the script ends, or earlier on request,
 * RemoveSceneObject opens the first match and unloads the lesson.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>The lesson in the chat: a coach explains the game, then a short match is played with him.</summary>
public sealed partial class InstructionsHowToPlay : Component, IListOwner
{
    private const float FadeSeconds = 0.3f;
    private const float SpeechSeconds = 3;
    private const float TextSeconds = 2;

    [FromTemplate] private List scroller = null!;
    [FromTemplate] private Pattern<CharacterChatInfo> objButton = null!;
    [FromTemplate] private Pattern<CharacterChatInfo> objTextDay = null!;
    [FromTemplate] private Pattern<CharacterChatInfo> objCharacterChat = null!;
    [FromTemplate] private Pattern<CharacterChatInfo> objPlayerChat = null!;
    [FromTemplate] private Box tfSettingPanel = null!;
    [FromTemplate] private Image[] lsImgNight = null!;
    [FromTemplate] private Image bg = null!;
    [FromTemplate] private SceneObject objTextNight = null!;
    [FromTemplate] private SKColor colorDay;
    [FromTemplate] private SKColor colorNight;

    /// <summary>What has been said so far. An answered button is gone again.</summary>
    private readonly List<ChatLine> shown = [];

    /// <summary>
    /// RemoveSceneObject can be called from outside as well as by Teach at the end; the first match
    /// must be opened only once.
    /// </summary>
    private bool isLeaving;

    public int GetNumberOfCells(List list) => shown.Count;

    public float GetCellViewSize(List list, int dataIndex) => List.Auto;

    public Component? GetCellView(List list, int dataIndex, int cellIndex)
    {
        var line = shown[dataIndex];
        // Text and Day share the last pattern. Start, Night and Voting lines are never given to
        // Say, so they get no row.
        var row = list.GetCellView(line.Step switch
        {
            ChatStep.Button => objButton,
            ChatStep.Speech => objCharacterChat,
            ChatStep.Reply => objPlayerChat,
            _ => objTextDay,
        });
        row.SetCharacterChatInfo(line, Answer);
        return row;
    }

    /// <summary>Shows all roles of the game.</summary>
    public void LoadViewRole() => Popups.ShowViewRolePopup();

    /// <summary>Opens or closes the small menu.</summary>
    public void ShowSetting()
    {
        tfSettingPanel.Object.SetActive(!tfSettingPanel.Object.ActiveSelf);
        // The panel fades in from nothing at each opening; on closing it is already inactive.
        tfSettingPanel.Alpha = 0;
        tfSettingPanel.FadeTo(1, FadeSeconds);
    }

    /// <summary>Ends the lesson and goes on to the first match.</summary>
    public void RemoveSceneObject()
    {
        if (isLeaving)
            return;
        isLeaving = true;
        AskForTutorial.OpenTutorialChooseServer();
        Assets.UnloadSceneObject(Object);
    }

    /// <summary>
    /// The owner has to be known before Teach says its first line, since the reload asks it for the
    /// rows.
    /// </summary>
    protected override void OnCreate() => scroller.Owner = this;

    protected override void OnFirstFrame() => Start(Teach);

    private async Task Teach(Routine routine)
    {
        foreach (var line in ContentChat.lsContent)
            switch (line.Step)
            {
                case ChatStep.Start:
                    await StartGame(routine);
                    break;
                case ChatStep.Night:
                    SwitchToNightUI();
                    await LookAt(routine, line.Seat);
                    break;
                case ChatStep.Voting:
                    await ActionVote(routine);
                    break;
                case ChatStep.Button:
                    Say(line);
                    // Lines are records and compare by value. The reply with the same text has
                    // another Step and does not count, but two buttons with the same key would be
                    // taken for one; in the script the button keys all differ.
                    await routine.Until(() => !shown.Contains(line));
                    break;
                case ChatStep.Text or ChatStep.Day:
                    // Brings the light back after a night, and does no harm when it is day
                    // already.
                    SwitchToDayUI();
                    Say(line);
                    await routine.Seconds(TextSeconds);
                    break;
                default:
                    // Speech and Reply come here and leave the light as it is, so talk after a Day
                    // line stays in daylight.
                    Say(line);
                    await routine.Seconds(SpeechSeconds);
                    break;
            }

        RemoveSceneObject();
    }

    private void Say(ChatLine line)
    {
        shown.Add(line);
        scroller.ReloadData(1);
    }

    private void Answer(ChatLine line)
    {
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        // The row itself goes with the next reload, which the Reply after the button brings; after
        // the last button the whole lesson goes. A second tap finds nothing to remove.
        shown.Remove(line);
    }

    private void SwitchToNightUI()
    {
        Sounds.PlaySound("wolf_howl");
        Light(1, colorNight);
    }

    private void SwitchToDayUI() => Light(0, colorDay);

    /// <summary>
    /// Night is 1 or 0: it serves as the opacity of the night images and decides whether the night
    /// text shows.
    /// </summary>
    private void Light(float night, SKColor sky)
    {
        foreach (var image in lsImgNight)
            image.Alpha = night;
        bg.Tint = sky;
        objTextNight.SetActive(night > 0);
    }
}

/// <summary>One line of the lesson.</summary>
public sealed class CharacterChatInfo : CellView
{
    [FromTemplate] private Text txtContent = null!;
    /// <summary>
    /// Empty in patterns without a seat or a name; those rows show only the text.
    /// </summary>
    [FromTemplate(Optional = true)] private Text? txtSeatId;
    [FromTemplate(Optional = true)] private Text? txtName;

    /// <summary>
    /// Replaced with each new line, while the click handler is added once in OnCreate. A row used
    /// again thus answers for its present line only.
    /// </summary>
    private Action? answer;

    /// <param name="answered">Called when the line is a button, and was tapped.</param>
    public void SetCharacterChatInfo(ChatLine line, Action<ChatLine> answered)
    {
        txtContent.Value = Utilities.GetLocalize(line.Text);
        answer = () => answered(line);
        if (txtSeatId is not null)
            txtSeatId.Value = FormattableString.Invariant($"{line.Seat}");
        if (txtName is not null)
            txtName.Value = ContentChat.Names.GetValueOrDefault(line.Seat, "");
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (Object.Find<Button>(inactive: true) is { } button)
            button.Clicked += () => answer?.Invoke();
    }
}
