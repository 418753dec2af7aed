/*
 * Shows the clan chat lines that the local database holds, up to a fixed number. OnCreate reads
 * them once and chooses a row pattern for each: the player's own words go to ChatClanMeRow, and
 * the words of others and all news go to ChatClanCollectionRow. Both rows turn the stored numbers
 * back into enums, and the second also writes the sentence for a piece of news. Lines that arrive
 * while the popup is open are not added.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What was said in the clan, as this machine keeps it. Only developers find the way here.</summary>
public sealed class ClanChatHistoryPopup : BasePopup
{
    private const int LinesShown = 200;

    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<ChatClanCollectionRow> _otherRow = null!;
    [FromTemplate] private Pattern<ChatClanMeRow> _meRow = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        var rows = new MixedRows();
        // A null result counts as no lines, which leaves an empty list. Joining, leaving and the
        // like go to the other row even when they are about the player, because only that row can
        // word them.
        foreach (var line in ClanScreens.World.clanChatDatabase.GetListChatClan(null, LinesShown) ?? [])
            if (line.IdPlayer == Admin.playerData.playerId && (RowChatClanType)line.ChatClanTypeRow is RowChatClanType.Me or RowChatClanType.Other)
                rows.Add(_meRow, row => row.SetData(line));
            else
                rows.Add(_otherRow, row => row.SetData(line));
        // Handed over after the loop, when the rows are complete.
        _scroller.Owner = rows;
    }
}

/// <summary>Something that the player has said in the clan.</summary>
public sealed class ChatClanMeRow : Component
{
    [FromTemplate] private Text roleTxt = null!;
    [FromTemplate] private Text timeTxt = null!;
    [FromTemplate] private Text contentTxt = null!;

    public void SetData(ClanChatDatabase.Line line)
    {
        roleTxt.Value = Utilities.GetLocalize(((ClanRole)line.TypeRole).ToString());
        timeTxt.Value = line.DateTimeReceiver.ToString(CultureInfo.CurrentCulture);
        contentTxt.Value = PlayerText.AsWritten(PlayerText.OneLine(line.Message));
    }
}

/// <summary>Something that another member has said, or news of the clan.</summary>
public sealed class ChatClanCollectionRow : Component
{
    [FromTemplate] private Text displayNameTxt = null!;
    [FromTemplate] private Text roleTxt = null!;
    [FromTemplate] private Text timeTxt = null!;
    [FromTemplate] private Text contentTxt = null!;

    public void SetData(ClanChatDatabase.Line line)
    {
        var type = (RowChatClanType)line.ChatClanTypeRow;
        // Me counts as said here too: a line of that type whose `IdPlayer` isn't the current
        // player also lands in this row.
        var isSaid = type is RowChatClanType.Me or RowChatClanType.Other;
        var (name, role) = (PlayerText.Clean(line.NamePlayer), Utilities.GetLocalize(((ClanRole)line.TypeRole).ToString()));
        // News carries the name inside its sentence, so the parent that holds the name is hidden
        // for it.
        displayNameTxt.Object.Parent!.SetActive(isSaid);
        displayNameTxt.Value = name;
        roleTxt.Value = role;
        timeTxt.Value = line.DateTimeReceiver.ToString(CultureInfo.CurrentCulture);
        // A type without an arm of its own shows its message as it was written, so an unknown
        // number in the database still gives a readable row.
        contentTxt.Value = type switch
        {
            RowChatClanType.Join => News("JoinClan"),
            RowChatClanType.Leave => News("LeaveClanNoti"),
            RowChatClanType.Kick => News("KickOutClanByAdmin", PlayerText.Clean(line.NamePlayerKick)),
            RowChatClanType.RoleChange => News("RoleBecomes", role),
            _ => PlayerText.AsWritten(PlayerText.OneLine(line.Message)),
        };

        // The name always goes in first; `second` is the member kicked out or the new role, and
        // null for Join and Leave.
        string News(string key, string? second = null) => Utilities.GetLocalizeParameter(Utilities.GetLocalize(key), name, second);
    }
}
