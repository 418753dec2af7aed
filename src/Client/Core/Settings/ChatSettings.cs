using System.Text.RegularExpressions;
using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>How the friend and clan chats scroll and how long a message may be.</summary>
public sealed class ChatViewSetting
{
    public int friendChatMaxNumberOfCharacter { get; set; } = 200;
    public int clanChatMaxNumberOfCharacter { get; set; } = 200;
    public float elasticity { get; set; } = 0.1f;
    public float decelerationRate { get; set; } = 0.5f;
    public float scrollSensitivity { get; set; } = 100;
    public float horizontalDragSpeedMultiplier { get; set; } = 2;
    public float verticalDragSpeedMultiplier { get; set; } = 2;

    /// <summary>Pixels of a drag on a screen of <see cref="baseDPI"/>.</summary>
    public int baseThreshold { get; set; } = 10;
    public int baseDPI { get; set; } = 163;
}

/// <summary>How the rows of the chats look.</summary>
public sealed class ChatMessageRowSetting
{
    private Regex? _regexToCheckDisplayname;

    public ChatMessageRowSettingData globalChatMessageRowSetting { get; set; } = new()
    {
        rowMaxWidth = 500, rowMinHeight = 80, decreaseHeightFirstLineWithTime = 70, maxDisplayNameLenght = 18,
    };

    public ChatMessageRowSettingData friendChatMessageRowSetting { get; set; } = new()
    {
        rowMinHeight = 80, decreaseHeightFirstLineWithTime = 70, increaseWidthMeRow = 90, increaseWidthOtherRow = 80, maxDisplayNameLenght = 0,
    };

    public ClanChatMessageRowSettingData clanChatMessageRowSetting { get; set; } = new()
    {
        rowMinHeight = 80, decreaseHeightFirstLineWithTime = 70, increaseWidthMeRow = 90, increaseWidthOtherRow = 80, increaseClanRoleHeight = 0.1f,
    };

    public int maxNumberOfMessagePerRow { get; set; } = 5;

    /// <summary>To how many characters a name too wide for its row is cut in a match.</summary>
    public int maxDisplayNameInGame { get; set; } = 20;
    public ColorItemData normalDisplayNameColor { get; set; } = new("#ACBBFF");
    public ColorItemData highlightDisplayNameColor { get; set; } = new("#EFCA84");
    public ColorItemData normalBackgroundColor { get; set; } = new("#313F54");
    public ColorItemData adminDisplayNameColor { get; set; } = new("#feffac");
    public ColorItemData adminBackgroundColor { get; set; } = new("#3C708E");
    public ColorItemData mineBackgroundColor { get; set; } = new("#D8D0C7");

    /// <summary>Finds markup in a name: the pattern between two slashes, then its options.</summary>
    public string regexPatternToCheckDisplayname { get; set; } = @"/<i>|<u>|<b>|<color=([0-9a-zA-Z#""]{1,10}|\w+)>(.*?)/ig";

    [JsonIgnore]
    public Regex regexToCheckDisplayname => _regexToCheckDisplayname ??= RegexFileManager.CreateRegexFromPattern(regexPatternToCheckDisplayname);
}

/// <summary>The measures of a chat's rows.</summary>
public class ChatMessageRowSettingData
{
    public float messageViewListLogSpacing { get; set; } = 10;
    public float rowMaxWidth { get; set; } = 750;
    public float rowMinHeight { get; set; } = 70;
    public float topPadding { get; set; } = 30;
    public float bottomPadding { get; set; } = 40;
    public float leftPadding { get; set; } = 30;
    public float rightPadding { get; set; } = 30;
    public float decreaseHeight { get; set; } = 50;
    public float decreaseHeightFirstLineNoTime { get; set; } = 30;
    public float decreaseHeightFirstLineWithTime { get; set; } = 40;
    public float increaseWidthMeRow { get; set; } = 80;
    public float increaseWidthOtherRow { get; set; } = 60;
    public float spaceBetweenLine { get; set; } = 20;
    public int maxDisplayNameLenght { get; set; } = 14;
}

/// <summary>Rows that also name the writer's place in the clan.</summary>
public sealed class ClanChatMessageRowSettingData : ChatMessageRowSettingData
{
    /// <summary>Share of the row's height that the line for the place in the clan adds.</summary>
    public float increaseClanRoleHeight { get; set; }
}
