using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService;

/// <summary>A picture that a player has sent.</summary>
internal sealed class Picture : Entity
{
    public string Owner { get; set; } = "";

    /// <summary>Whether it stands somewhere. If it doesn't, the owner's next one takes its place.</summary>
    public bool IsUsed { get; set; }
}

/// <summary>Own pictures: how they come in and go out, and how one becomes a player's portrait.</summary>
internal sealed partial class Pictures(Store store, Players players, GameData data, ServiceOptions options) : ICalls, IFarewell
{
    private const int MostBytes = 500_000;
    private const int BuiltIn = 24;

    /// <summary>As much of a player's budget as so many calls.</summary>
    private const int UploadPrice = 20;
    private const string Ending = ".jpg";

    /// <summary>A portrait, a clan's picture and cover, and the one that takes the place of one of them.</summary>
    private const int MostUsed = 4;

    /// <summary>As wide as a clan's cover, the largest of them.</summary>
    private const int LargestSide = 1080;

    private readonly string? folder = options.Folder is null ? null : Path.Combine(options.Folder, "pictures");
    private readonly ConcurrentDictionary<string, byte[]> memory = new();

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
        app.MapGet("uploads/{id}.jpg", (string id) => Load(id) is { } content ? Results.Bytes(content, "image/jpeg") : Results.NotFound());
    }

    /// <summary>Whether this is the address of a picture that the player himself has sent.</summary>
    public bool IsOwn(string playerId, string path) => Find(path)?.Owner == playerId;

    /// <summary>Whether two addresses lead to the same picture. Whoever hasn't heard that his was taken sends it again, and it gets another address.</summary>
    public bool AreSame(string one, string other) =>
        Find(one) is { } first && Find(other) is { } second && Load(first.Id) is { } content && Load(second.Id).AsSpan().SequenceEqual(content);

    /// <summary>Takes a picture into use; false when the player hasn't sent it, or has too many in use already.</summary>
    public bool Use(string playerId, string path)
    {
        if (Find(path) is not { } picture || picture.Owner != playerId)
            return false;
        if (!picture.IsUsed && Of(playerId).Count(other => other.IsUsed && StandsWith(players.Get(playerId)!, other)) >= MostUsed)
            return false;
        return picture.IsUsed = true;
    }

    /// <summary>Whether it stands at the player or at his clan. What he has left to a clan that he isn't in any more doesn't keep him from others.</summary>
    private bool StandsWith(Player owner, Picture picture)
    {
        var path = Start + picture.Id + Ending;
        return owner.Avatar == path
            || owner.Pictures.Exists(own => own.Path == path)
            || (store.Find<Clan>(owner.ClanId) is { } clan && (clan.Image == path || clan.OwnAvatar == path));
    }

    /// <summary>Deletes a picture that doesn't stand anywhere any more.</summary>
    public void Drop(string path)
    {
        if (Find(path) is not { } picture || players.Get(picture.Owner) is { } owner && (owner.Avatar == path || owner.Pictures.Exists(own => own.Path == path)))
            return;
        Remove(picture);
    }

    /// <summary>A clan keeps its picture when the one who has sent it goes.</summary>
    public void Forget(Player player) => Of(player.Id).Where(picture => !picture.IsUsed || player.Pictures.Exists(own => Find(own.Path) == picture)).ToList().ForEach(Remove);

    private void Remove(Picture picture)
    {
        store.Remove<Picture>(picture.Id);
        store.Afterwards(() => Erase(picture.Id));
    }

    private List<Picture> Of(string playerId) => [.. store.All<Picture>().Where(picture => picture.Owner == playerId)];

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
            return Results.StatusCode(status);
        if (await context.RequestServices.GetRequiredService<Gateway>().Hear(context, playerId, UploadPrice) is null)
            return Results.StatusCode(StatusCodes.Status429TooManyRequests);
        context.Features.Get<IHttpMaxRequestBodySizeFeature>()!.MaxRequestBodySize = MostBytes + 2000;
        var form = context.Request.HasFormContentType ? await context.Request.ReadFormAsync() : null;
        if (form?.Files.GetFile("file") is not { Length: > 3 and <= MostBytes } file)
            return Results.BadRequest();
        var content = new byte[file.Length];
        await using (var stream = file.OpenReadStream())
        {
            await stream.ReadExactlyAsync(content);
        }

        var isSound = SizeOf(content) is (> 0 and <= LargestSide, > 0 and <= LargestSide) && Convert.ToHexString(MD5.HashData(content)) == form["checksum"];
        Reply answer;
        try
        {
            answer = isSound ? new JsonObject { ["path"] = store.Run(() => Keep(playerId, content)) } : Reply.Refuse("UPLOAD_AVATAR_FAILED");
        }
        catch (Exception error) when (DiskTrouble.Of(error) is { } trouble)
        {
            answer = Reply.Refuse(trouble);
        }

        return Results.Bytes(Gateway.Write(answer).Body, "application/json");
    }

    /// <summary>Stores a picture. Earlier ones that the player has sent but not used go.</summary>
    private string Keep(string playerId, byte[] content)
    {
        Of(playerId).Where(static picture => !picture.IsUsed).ToList().ForEach(Remove);
        var made = store.Add(Guid.NewGuid().ToString("N"), new Picture { Owner = playerId });
        Save(made.Id, content);
        return Start + made.Id + Ending;
    }

    private void Save(string id, byte[] content)
    {
        if (folder is null)
        {
            memory[id] = content;
            return;
        }

        PrivateFolder.Make(folder);
        File.WriteAllBytes(Path.Combine(folder, id), content);
    }

    // an id is a name of ours or it is nothing
    private byte[]? Load(string id) =>
        !Guid.TryParseExact(id, "N", out _) ? null
        : folder is null ? memory.GetValueOrDefault(id)
        : File.Exists(Path.Combine(folder, id)) ? File.ReadAllBytes(Path.Combine(folder, id)) : null;

    private void Erase(string id)
    {
        memory.TryRemove(id, out _);
        if (folder is not null)
            File.Delete(Path.Combine(folder, id));
    }

    /// <summary>The size of a JPEG picture, from its frame's header; (0, 0) when it is none.</summary>
    internal static (int Width, int Height) SizeOf(ReadOnlySpan<byte> content)
    {
        if (!content.StartsWith((ReadOnlySpan<byte>)[0xFF, 0xD8]))
            return default;
        for (var at = 2; at + 9 < content.Length && content[at] == 0xFF;)
        {
            // any number of fill bytes may stand before a part
            if (content[at + 1] == 0xFF)
            {
                at++;
                continue;
            }

            // all frames but the tables for arithmetic coding and the like
            if (content[at + 1] is >= 0xC0 and <= 0xCF and not (0xC4 or 0xC8 or 0xCC))
                return ((content[at + 7] << 8) | content[at + 8], (content[at + 5] << 8) | content[at + 6]);
            at += 2 + ((content[at + 2] << 8) | content[at + 3]);
        }

        return default;
    }

    /// <summary>Puts a sent picture among the player's own, for a key or for gems. Nobody looks at it here, so it is accepted at once.</summary>
    private Reply Submit(Call call)
    {
        var path = call.Text("path");
        var (player, purse) = (players.Get(call.PlayerId)!, store.Of<Purse>(call.PlayerId));
        if (player.Pictures.Exists(picture => picture.Path == path) || !Use(player.Id, path))
            return Reply.Refuse("UPLOAD_AVATAR_FAILED");
        if (!player.Pictures.Exists(picture => AreSame(picture.Path, path)) && !purse.Take("key_change_avatar", 1) && !purse.Spend("GM", data.Settings.ChangeAvatarGemPrice))
            return Reply.Refuse("NOT_ENOUGH_GEM");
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
            return Reply.Refuse("NO_AVATAR_UPLOADED");
        var earlier = player.Avatar;
        player.Avatar = path.Length > 0 ? path : name;
        Drop(earlier);
        return Reply.Done;
    }

    [GeneratedRegex(@"^avatar_(\d{1,2})$")]
    private static partial Regex BuiltInName();
}
