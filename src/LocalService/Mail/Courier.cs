using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Tells players what others have decided about them: in a line at once, and in a letter for those who are away.</summary>
internal sealed class Courier(Post post, Notices notices)
{
    /// <param name="title">Key of the letter's title.</param>
    /// <param name="text">Key of what is told, with a gap for the name of <paramref name="from"/>.</param>
    public void Tell(Player reader, string title, string text, Player from)
    {
        if (reader.IsVillager || !post.MaySend(from.Id, reader.Id))
            return;
        post.Send(reader.Id, LetterKind.Notice, title, text, [], [], from);
        notices.Send(reader.Id, "player_report_mail", new JsonObject { ["Type"] = "mail_dev_noti", ["type"] = "1", ["body"] = text, ["displayName"] = from.DisplayName });
    }
}
