using System.Xml.Linq;

namespace Duskhollow.Client.Tests.Presentation;

/// <summary>Popups under the hands of somebody who presses everything at once.</summary>
public sealed class EveryPopupTests : IDisposable
{
    private const int Presses = 200;

    /// <summary>Popups that have to do with each other otherwise, but are closed in the same way.</summary>
    private static readonly string[] others = ["ChatMessageWithFriendPopup", "GlobalChatPopup", "Noel2020Popup", "Noel2020RewardPopup", "Summer2021Popup"];

    private readonly ScriptedServer server = new() { Script = static _ => Answer.Refusal("NO_MATCH") };
    private readonly TestBed bed = new();

    public EveryPopupTests()
    {
        FirstScene.Load();
        bed.Until(() => bed.Game.Shows("LoginScene"), "the game has started");
        // whatever a popup asks for is refused
        HostTable.Map(Platform.Current.Deployment.Gateway.host, server.Address);
        // presses that miss the popup shouldn't log anybody in
        UtilityUI.canvasMainTf!.Object.DestroyChildren();
    }

    public void Dispose()
    {
        bed.Dispose();
        server.Dispose();
    }

    /// <summary>The templates of all popups that have come to life, but for those that hold the player.</summary>
    public static TheoryData<string> Popups
    {
        get
        {
            var popups = typeof(BasePopup).Assembly.GetTypes()
                .Where(static type => type.IsAssignableTo(typeof(BasePopup)) && type != typeof(ForceUpdatePopup) && type != typeof(ForceBackToMenuPopup) && type != typeof(RankMatchDelayPopup))
                .Select(static type => type.Name).ToHashSet();
            var templates = Directory.EnumerateDirectories(Path.Combine(ContentFolder.Find(), "templates"))
                .SelectMany(static room => Directory.EnumerateFiles(room, "*.xml", SearchOption.AllDirectories).Select(file => (Key: Path.GetRelativePath(room, file)[..^4].Replace('\\', '/'), File: file)))
                .ToDictionary(static template => template.Key, static template => XDocument.Load(template.File).Root!);
            return [.. templates.Keys.Where(key => IsPopup(templates[key])).Union(others).Order(StringComparer.Ordinal)];

            // some stand on another template that names the class
            bool IsPopup(XElement root) => ((string?)root.Attribute("component"))?.Split(' ').Any(popups.Contains)
                ?? (templates.GetValueOrDefault(root.Name.LocalName) is { } frame && frame != root && IsPopup(frame));
        }
    }

    [Theory]
    [MemberData(nameof(Popups))]
    public void Whatever_is_pressed_it_closes_once_and_leaves_the_screen_alive(string key)
    {
        var random = new Random(key.Sum(static letter => letter));
        var closed = 0;

        // only somebody beside whom one sits in a match is reported
        if (key == nameof(ReportedPopup))
            GameInstaller.Instance.GetManager<AssetsManager>().LoadSceneObject(Constant.SCENE_GAME, UtilityUI.canvasMainTf!);
        var made = GameInstaller.Instance.GetManager<AssetsManager>().LoadSceneObject(key, UtilityUI.canvasOverlayTf!);
        var isOther = others.Contains(key);
        if (!isOther)
            made.Get<BasePopup>()!.CallbackClosePopup += () => closed++;
        var canvas = bed.Game.Canvas;
        for (var i = 0; i < Presses; i++)
        {
            if (random.Next(3) is var kind && kind < 2)
                bed.Game.Push(new InputEvent.KeyPress(kind == 0 ? Key.Return : Key.Escape, Modifiers.None));
            else
                foreach (var phase in (PointerPhase[])[PointerPhase.Down, PointerPhase.Up])
                    bed.Game.Push(new InputEvent.Pointer(phase, new(random.NextSingle() * canvas.Width, random.NextSingle() * canvas.Height)));
            bed.Game.Frame(random.Next(4) * TestGame.Step);
        }

        // whoever wants out gets out, also of what has opened meanwhile; some ask whether that is meant
        for (var i = 0; i < 40 && (Open.Count > 0 || (isOther && made.Exists() && made.Active)); i++)
        {
            bed.Until(static () => !UtilityUI.IsWaiting, "the service has answered");
            bed.Press(i % 2 == 0 ? Key.Escape : Key.Return);
            bed.Run(0.5);
        }

        Assert.Empty(Open);
        Assert.False(isOther && made.Exists() && made.Active);
        // home may have come back by now, and tells what it was refused
        bed.Until(() => Open.Count > 0 || bed.Game.Pointer.ElementAt(new(canvas.Width / 2, canvas.Height / 2))?.Object.IsIn(UtilityUI.canvasMainTf!.Object) != false, "nothing unseen lies over the screen");
        // some only hide, and are shown again
        Assert.InRange(closed, made.Exists() || isOther ? 0 : 1, 1);
    }

    /// <summary>Whoever has written something needn't reach for the mouse to send it.</summary>
    [Fact]
    public void Return_does_what_a_field_is_for()
    {
        // two search while one writes, one is a page of settings, and one opens only in a match
        string[] others = [nameof(InviteFriendPWFPopup), nameof(SendGiftPopup), nameof(RoomSettingPopup), nameof(ReportedPopup)];
        var deaf = new List<string>();
        foreach (var key in Popups.Select(static row => row.Data).Except(others))
        {
            var made = GameInstaller.Instance.GetManager<AssetsManager>().LoadSceneObject(key, UtilityUI.canvasOverlayTf!);
            bed.Run(0.5);
            // what one of them has asked for in vain is told over the next
            Open.FindAll(popup => popup.Object != made).ForEach(static popup => popup.Object.DestroyNow());
            if (made.Exists() && made.FindAll<Field>().Find(static field => field is { Usable: true, Lines: 1 }) is { } field && !field.Submit())
            {
                var pressed = false;
                made.FindAll<Engine.Button>().ForEach(button => button.Clicked += () => pressed = true);
                field.Focus();
                bed.Press(Key.Return);
                if (!pressed)
                    deaf.Add($"{key}: {field.Object.Name}");
            }

            if (made.Exists())
                made.DestroyNow();
        }

        Assert.Empty(deaf);
    }

    private static List<BasePopup> Open => GameInstaller.Instance.Object.FindAll<BasePopup>();
}
