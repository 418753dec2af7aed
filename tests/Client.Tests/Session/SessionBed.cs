using Duskhollow.Engine;
using Duskhollow.LocalService;

namespace Duskhollow.Client.Tests.Session;

/// <summary>The whole game from its first scene on, without a window, with the real service behind real connections.</summary>
internal sealed class SessionBed : IDisposable
{
    private readonly List<string> complaints = [];
    private readonly ServiceHost service;

    public SessionBed()
    {
        service = ServiceHost.Start(new ServiceOptions { Seed = 1, Log = Note }).GetAwaiter().GetResult();
        var deployment = new Deployment();
        deployment.SendTo(new Uri(service.Address));
        Bed = new TestBed(data => new Platform(data) { Deployment = deployment });
    }

    public TestBed Bed { get; }

    public Game Game => Bed.Game;

    /// <summary>Starts the program, or starts it again.</summary>
    public SessionBed Begin()
    {
        FirstScene.Load();
        return this;
    }

    /// <summary>Lives on until a screen or an element can be seen.</summary>
    public SceneObject See(string name)
    {
        Bed.Until(() => Game.Shows(name), $"{name} shows");
        return Game.Shown(name)!;
    }

    public void Dispose()
    {
        Bed.Dispose();
        Task.Run(service.DisposeAsync().AsTask).Wait();
        Assert.Empty(complaints);
    }

    private void Note(ServiceLine line)
    {
        if (line.Unknown)
            complaints.Add(line.Text);
    }
}
