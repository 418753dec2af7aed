namespace Duskhollow.Client.Tests.Core;

public sealed class VillageTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("village-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task All_windows_share_one_service_and_the_last_one_keeps_it()
    {
        var first = await Village.Enter(folder);
        using var second = await Village.Enter(folder);
        Assert.Equal(first.Address, second.Address);
        await Awake(second);
        first.Dispose();

        // within a second or so the other window takes over, at the same address
        await Awake(second);
        Assert.True(second.IsHost);
    }

    private static async Task Awake(Village village)
    {
        using var client = new HttpClient();
        for (var tries = 0; ; tries++)
            try
            {
                await client.GetStringAsync(new Uri(village.Address, "healthz"));
                return;
            }
            catch (HttpRequestException) when (tries < 100)
            {
                await Task.Delay(100);
            }
    }
}
