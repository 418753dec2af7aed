using Duskhollow.Engine;

namespace Duskhollow.Client.Tests.Session;

public sealed class EnteringTests : IDisposable
{
    private readonly SessionBed session = new();

    public void Dispose() => session.Dispose();

    [Fact]
    public void A_newcomer_gets_home_and_comes_back_without_a_click()
    {
        var bed = session.Begin().Bed;
        bed.Tap("btnLoginGuest");
        session.See("ipUserName").Get<Field>()!.Value = "Rowan of the mill";
        bed.Tap("btnCompleted");
        session.See("LoadingScene");
        session.See("Menu");
        Assert.Equal("Rowan of the mill", GameInstaller.Instance.GetManager<DataAdmin>().playerData.displayName);

        session.Begin();
        session.See("Menu");
        Assert.Empty(bed.Failures);
    }
}
