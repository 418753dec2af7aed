/*
 * Fills one chat bubble from a log line: its text, the name above it, the tail, the mark of a line
 * on its way, the value to copy and the colours. SetChatLogData does the work and reads the
 * settings and match data that OnCreate has stored, so OnCreate has to run first. Welcome lines
 * and lines about a stage leave it early, and only the other kinds reach Colours. Optional parts
 * are tested for null, so a template can go without them.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>The bubble of a line in the log of a match.</summary>
public sealed class LogMessageInGameRow : Component
{
    private const string TAG = nameof(LogMessageInGameRow);

    [FromTemplate] private Box imgChatPanel = null!;
    [FromTemplate] private Text txtMessage = null!;
    [FromTemplate(Optional = true)] private Text? txtDisplayName;
    [FromTemplate(Optional = true)] private Image? bottomTailImg;
    [FromTemplate(Optional = true)] private Image? imgRoleLeft;
    [FromTemplate(Optional = true)] private SceneObject? imgOnItsWay;
    [FromTemplate(Optional = true)] private CopyMessageItem? copyMsgItem;

    private ClientSetting setting = null!;
    private InGameDataAdmin ingame = null!;

    /// <param name="first">Whether the name stands above it.</param>
    /// <param name="last">Whether the bubble has a tail.</param>
    public void SetChatLogData(MessageLogInGame line, bool first, bool last)
    {
        txtMessage.Value = PlayerText.AsWritten(line.message);
        if (txtDisplayName is not null)
        {
            txtDisplayName.Value = line.displayNameToShow;
            // Only the first line of a group shows a name, and an empty name hides the field even
            // there.
            txtDisplayName.Object.SetActive(first && line.displayNameToShow != "");
        }

        if (line.typeChatLog is InGameLogChatType.welcomeChanel)
        {
            ShowChannel(line.chanel);
            return;
        }

        // These lines keep the tail, mark and tint they already have, because all of that is set
        // further down.
        if (line.typeChatLog is InGameLogChatType.stage)
            return;
        bottomTailImg?.Object.SetActive(last);
        imgOnItsWay?.SetActive(line.IsOnItsWay);
        // The text as it came is preferred; a line without it is copied from the drawn text after
        // its tags are stripped.
        copyMsgItem?.SetCopyValue(line.content != "" ? line.content : Markup.Strip(line.message));
        // The stage is read while the bubble is filled, so the colours stay as they are until
        // SetChatLogData runs again.
        var (bubble, text) = Colours(line, ingame.gameStage == TimeSystem.Stage.Night);
        imgChatPanel.Write("tint", Utilities.ToRGBHex(bubble));
        if (bottomTailImg is not null)
            bottomTailImg.Tint = bubble;
        txtMessage.Color = text;
    }

    protected override void OnCreate()
    {
        setting = Admin.clientSettingSystemData.setting;
        ingame = GameWorld.Instance.inGameDataAdmin;
    }

    private void ShowChannel(VoiceChannel.Type channel)
    {
        if (imgRoleLeft is null)
            return;
        imgRoleLeft.Sprite = InGameChatLogController.GetChannelIconName(channel);
        if (imgRoleLeft.Sprite == "")
            Log.Error(TAG, $"SetupWelcomeToChannelChat fail for channel {channel}");
    }

    private (SKColor Bubble, SKColor? Text) Colours(MessageLogInGame line, bool night)
    {
        var colours = setting.chatInGameColorSetting;
        // The order of the tests decides: news of the game comes first, then a mention, so an own
        // line with the reader's number gets the mention colours.
        if (line.IsModerator)
            return (Of(colours.moderatorDayColor, colours.moderatorNightColor), null);
        if (line.IsMention)
        {
            var mention = setting.highlightPlayerMentionData;
            return (Of(mention.mentionBgDayColor, mention.mentionBgNightColor), Of(mention.mentionTextDayColor, mention.mentionTextNightColor));
        }

        // Just lines that a player has said get here. The last arm therefore takes me and
        // meSnitching, which share their bubble colours and differ in the text colour.
        return (line.typeChatLog, line.isDead) switch
        {
            (InGameLogChatType.other, false) => (Of(colours.otherAliveDayColor, colours.otherAliveNightColor), colours.otherAliveTextColor.colorValue),
            (InGameLogChatType.other, true) => (Of(colours.otherDeathDayColor, colours.otherDeathNightColor), colours.otherDeathTextColor.colorValue),
            (var kind, var dead) => (
                dead ? Of(colours.meDeathDayColor, colours.meDeathNightColor) : Of(colours.meAliveDayColor, colours.meAliveNightColor),
                kind == InGameLogChatType.meSnitching ? (dead ? colours.meSnitchingTextNightColor : colours.meSnitchingTextDayColor).colorValue
                    : (dead ? colours.meDeathTextColor : colours.meAliveTextColor).colorValue),
        };

        SKColor Of(ColorItemData day, ColorItemData atNight) => (night ? atNight : day).colorValue;
    }
}
