/*
 * Holds the starting colours of a match as ColorItemData objects, each made from a hex text and an
 * opacity that is 1 unless given. ClientSetting carries one instance, so the colours are there
 * before the service sends others. Nothing is parsed here: an item turns its text into a colour
 * when colorValue is first read and then keeps the result, so changing the text or opacity of an
 * item that has been read has no effect. Day and night, and living and dead, are separate
 * properties, and the choice between them is left to the reader.
 */
namespace Duskhollow;

/// <summary>All colours of a match: roles, seats, chat.</summary>
public sealed class ChatInGameColorSetting
{
    // roles
    public ColorItemData clBodyGuard { get; set; } = new("#00A2FF");
    public ColorItemData clKiller { get; set; } = new("#FF0000");
    public ColorItemData clSeer { get; set; } = new("#FFCB00");
    public ColorItemData clAuraSeer { get; set; } = new("#FF8E00");
    public ColorItemData clDetective { get; set; } = new("#2900FF");
    public ColorItemData clCupid { get; set; } = new("#FF00E5");
    public ColorItemData clHunter { get; set; } = new("#FF3434");
    public ColorItemData clJailer { get; set; } = new("#FF8600");
    public ColorItemData clMoonLady { get; set; } = new("#FF00D0");
    public ColorItemData clMedium { get; set; } = new("#00F308");

    // seats
    public ColorItemData clOnline { get; set; } = new("#53FF3B", 0.56f);
    /// <summary>
    /// The second argument replaces any opacity in the text and is scaled to a byte: 0.57 * 255 is
    /// 145.35, which gives 145, while the 0.56 of clOnline gives 143.
    /// </summary>
    public ColorItemData clOffline { get; set; } = new("#807D7D", 0.57f);
    /// <summary>
    /// Starts with the same text as clSeer but is an object of its own, so the two can be changed
    /// apart.
    /// </summary>
    public ColorItemData clMine { get; set; } = new("#FFCB00");

    // voices of the three microphones
    public ColorItemData clMic1 { get; set; } = new("#DD99F7");
    public ColorItemData clMic2 { get; set; } = new("#FD8E81");
    public ColorItemData clMic3 { get; set; } = new("#62D4E4");

    // boards of the channels
    public ColorItemData clBoardZazovuda { get; set; } = new("#870A0A");
    public ColorItemData clBoardPublic { get; set; } = new("#2082BF");
    public ColorItemData clBoardInJail { get; set; } = new("#87690B");
    public ColorItemData clBoardInBed { get; set; } = new("#991FBE");
    public ColorItemData clBoardHell { get; set; } = new("#A6A5A5");

    // ground of the chat
    public ColorItemData bgDayColor { get; set; } = new("#88A9CA");
    /// <summary>
    /// Nearly clear: 0.1 of 255 rounds to an opacity of 26, so what is drawn beneath it shows
    /// through.
    /// </summary>
    public ColorItemData bgBottomDayColor { get; set; } = new("#132479", 0.1f);
    public ColorItemData bgNightColor { get; set; } = new("#232B3F");
    public ColorItemData bgBottomNightColor { get; set; } = new("#FFFFFF");

    // deaths and returns
    public ColorItemData announceDeathColor { get; set; } = new("#FE9690");
    public ColorItemData announceReviveColor { get; set; } = new("#B2FF67");

    // own lines
    public ColorItemData meAliveDayColor { get; set; } = new("#DFDFDF");
    public ColorItemData meDeathDayColor { get; set; } = new("#8E5757");
    public ColorItemData meAliveNightColor { get; set; } = new("#D8D0C7");
    public ColorItemData meDeathNightColor { get; set; } = new("#6F4C4C");

    // own lines that give a secret away
    public ColorItemData meSnitchingTextDayColor { get; set; } = new("#FF0000");
    public ColorItemData meSnitchingTextNightColor { get; set; } = new("#FF0000");

    // lines of others
    public ColorItemData otherAliveDayColor { get; set; } = new("#5F6B80");
    /// <summary>
    /// The same starting texts as meDeathDayColor and, by night, meDeathNightColor; to keep the
    /// lines of the dead alike for oneself and others, change both pairs together.
    /// </summary>
    public ColorItemData otherDeathDayColor { get; set; } = new("#8E5757");
    public ColorItemData otherAliveNightColor { get; set; } = new("#474F5B");
    public ColorItemData otherDeathNightColor { get; set; } = new("#6F4C4C");

    // lines of the game itself
    public ColorItemData moderatorDayColor { get; set; } = new("#5465A8");
    public ColorItemData moderatorNightColor { get; set; } = new("#4D5E86");

    // text on the lines
    public ColorItemData meAliveTextColor { get; set; } = new("#000000");
    public ColorItemData meDeathTextColor { get; set; } = new("#FFFFFF");
    public ColorItemData otherAliveTextColor { get; set; } = new("#FFFFFF");
    public ColorItemData otherDeathTextColor { get; set; } = new("#FFFFFF");

    // entry field
    public ColorItemData inputFieldDayColor { get; set; } = new("#4A6179");
    public ColorItemData bgInputFieldDayColor { get; set; } = new("#7191B1");
    public ColorItemData inputFieldNightColor { get; set; } = new("#181A21");
    public ColorItemData bgInputFieldNightColor { get; set; } = new("#262833");

    // names
    public ColorItemData otherChatDisplaynameColor { get; set; } = new("#ACBBFF");
    /// <summary>
    /// Starts equal to highlightDisplayNameColor in ChatMessageRowSetting, which is a separate
    /// object, so a change here doesn't reach the rows of the other chats.
    /// </summary>
    public ColorItemData moderatorChatDisplaynameColor { get; set; } = new("#EFCA84");
}
