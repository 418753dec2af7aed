using System.Security.Cryptography;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;

namespace Duskhollow.LocalService;

/// <summary>A picture that a player has sent.</summary>
internal sealed class Picture : Entity
{
    public string Owner { get; set; } = "";

    public byte[] Content { get; set; } = [];

    /// <summary>Whether it stands somewhere. If it doesn't, the owner's next one takes its place.</summary>
    public bool IsUsed { get; set; }
}

/// <summary>Which pictures a player has sent, so that nobody has to look through those of all others.</summary>
internal sealed class PictureList : Entity
{
    public List<string> Ids { get; set; } = [];
}

/// <summary>Own pictures: how they come in and go out, and how one becomes a player's portrait.</summary>
internal sealed partial class Pictures(Store store, Players players, GameData data, ServiceOptions options) : ICalls
{
    private const int MostBytes = 500_000;
    private const int BuiltIn = 24;
    private const string Ending = ".jpg";

    /// <summary>A portrait, and a clan's picture and cover.</summary>
    private const int MostUsed = 3;

    private string Start => $"https://{options.HostName}/uploads/";

    public void Register(CallTable table)
    {
        table.Post("v1/api/avatar", ["path"], Submit);
        table.Post("v1/api/pf/player/update-avatar", ["avatar_id", "path"], Choose);
    }

    /// <summary>Maps the two addresses that don't speak JSON.</summary>
    public void Map(WebApplication app)
    {
        app.MapPost("v1/api/file-upload", (Delegate)Receive);
        app.MapGet("uploads/{id}.jpg", (string id) => store.Run(() => store.Find<Picture>(id)?.Content) is { } content ? Results.Bytes(content, "image/jpeg") : Results.NotFound());
    }

    /// <summary>Whether this is the address of a picture that the player himself has sent.</summary>
    public bool IsOwn(string playerId, string path) => Find(path)?.Owner == playerId;

    /// <summary>Takes a picture into use; false when the player hasn't sent it, or has too many in use already.</summary>
    public bool Use(string playerId, string path)
    {
        if (Find(path) is not { } picture || picture.Owner != playerId)
        {
            return false;
        }

        if (!picture.IsUsed && store.Of<PictureList>(playerId).Ids.Count(id => store.Find<Picture>(id)?.IsUsed == true) >= MostUsed)
        {
            return false;
        }

        return picture.IsUsed = true;
    }

    /// <summary>Deletes a picture that doesn't stand anywhere any more.</summary>
    public void Drop(string path)
    {
        if (Find(path) is not { } picture || players.Get(picture.Owner) is { } owner && (owner.Avatar == path || owner.Pictures.Exists(own => own.Path == path)))
        {
            return;
        }

        store.Of<PictureList>(picture.Owner).Ids.Remove(picture.Id);
        store.Remove<Picture>(picture.Id);
    }

    private Picture? Find(string path)
    {
        // the whole address has to be ours, not only its end
        var id = path.StartsWith(Start, StringComparison.Ordinal) && path.EndsWith(Ending, StringComparison.Ordinal) ? path[Start.Length..^Ending.Length] : "";
        return id.Length == 0 ? null : store.Find<Picture>(id);
    }

    private async Task<IResult> Receive(HttpContext context)
    {
        var status = players.SignIn(context.Request.Headers.Authorization, out var playerId);
        if (status != StatusCodes.Status200OK)
        {
            return Results.StatusCode(status);
        }

        context.Features.Get<IHttpMaxRequestBodySizeFeature>()!.MaxRequestBodySize = MostBytes + 2000;
        var form = context.Request.HasFormContentType ? await context.Request.ReadFormAsync() : null;
        if (form?.Files.GetFile("file") is not { Length: > 3 and <= MostBytes } file)
        {
            return Results.BadRequest();
        }

        var content = new byte[file.Length];
        await using (var stream = file.OpenReadStream())
        {
            await stream.ReadExactlyAsync(content);
        }

        var isSound = content is [0xFF, 0xD8, 0xFF, ..] && Convert.ToHexString(MD5.HashData(content)) == form["checksum"];
        Reply answer = isSound ? new JsonObject { ["path"] = store.Run(() => Keep(playerId, content)) } : Reply.Refuse("UPLOAD_AVATAR_FAILED");
        return Results.Bytes(Gateway.Write(answer).Body, "application/json");
    }

    /// <summary>Stores a picture. Earlier ones that the player has sent but not used go.</summary>
    private string Keep(string playerId, byte[] content)
    {
        var sent = store.Of<PictureList>(playerId).Ids;
        foreach (var old in sent.Where(id => store.Find<Picture>(id)?.IsUsed != true).ToList())
        {
            sent.Remove(old);
            store.Remove<Picture>(old);
        }

        sent.Add(store.Add(Guid.NewGuid().ToString("N"), new Picture { Owner = playerId, Content = content }).Id);
        return Start + sent[^1] + Ending;
    }

    /// <summary>Puts a sent picture among the player's own, for a key or for gems. Nobody looks at it here, so it is accepted at once.</summary>
    private Reply Submit(Call call)
    {
        var path = call.Text("path");
        var (player, purse) = (players.Get(call.PlayerId)!, store.Of<Purse>(call.PlayerId));
        if (player.Pictures.Exists(picture => picture.Path == path) || !Use(player.Id, path))
        {
            return Reply.Refuse("UPLOAD_AVATAR_FAILED");
        }

        if (!purse.Take("key_change_avatar", 1) && !purse.Spend("GM", data.Title("meta.ClientSetting")["changeAvatarGemPrice"]!.GetValue<int>()))
        {
            return Reply.Refuse("NOT_ENOUGH_GEM");
        }

        var earlier = player.Pictures;
        player.Pictures = [new OwnPicture("custom_1", path, "accepted")];
        earlier.ForEach(picture => Drop(picture.Path));
        return Reply.Done;
    }

    private Reply Choose(Call call)
    {
        var player = players.Get(call.PlayerId)!;
        var (name, path) = (call.Text("avatar_id"), call.Text("path"));
        var isHis = path.Length > 0 ? player.Pictures.Exists(picture => picture.Path == path && picture.Status == "accepted")
            : BuiltInName().Match(name) is { Success: true } match && int.Parse(match.Groups[1].Value) is >= 1 and <= BuiltIn;
        if (!isHis)
        {
            return Reply.Refuse("NO_AVATAR_UPLOADED");
        }

        var earlier = player.Avatar;
        player.Avatar = path.Length > 0 ? path : name;
        Drop(earlier);
        return Reply.Done;
    }

    [GeneratedRegex(@"^avatar_(\d{1,2})$")]
    private static partial Regex BuiltInName();
}
