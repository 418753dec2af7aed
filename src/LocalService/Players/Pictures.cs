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

/// <summary>Own pictures: how they come in and go out, and how one becomes a player's portrait.</summary>
internal sealed partial class Pictures(Store store, Players players, GameData data, ServiceOptions options) : ICalls
{
    private const int MostBytes = 500_000;
    private const int BuiltIn = 24;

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

    /// <summary>Takes a picture into use; false when this isn't the address of one that the player himself has sent.</summary>
    public bool Use(string playerId, string path) =>
        path.StartsWith(Start, StringComparison.Ordinal) && store.Find<Picture>(Path.GetFileNameWithoutExtension(path)) is { } picture && picture.Owner == playerId && (picture.IsUsed = true);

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
        foreach (var old in store.All<Picture>().Where(picture => picture.Owner == playerId && !picture.IsUsed).ToList())
        {
            store.Remove<Picture>(old.Id);
        }

        return Start + store.Add(Guid.NewGuid().ToString("N"), new Picture { Owner = playerId, Content = content }).Id + ".jpg";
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

        player.Pictures = [new OwnPicture("custom_1", path, "accepted")];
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

        player.Avatar = path.Length > 0 ? path : name;
        return Reply.Done;
    }

    [GeneratedRegex(@"^avatar_(\d{1,2})$")]
    private static partial Regex BuiltInName();
}
