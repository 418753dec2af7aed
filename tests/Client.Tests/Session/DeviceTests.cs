/*
 * Checks what the game does with the device it runs on: the native plugin, permissions, vibration,
 * reminders and the keyboard on the screen. The constructor puts one Machinery object behind four
 * of the platform's interfaces and then starts the game on it. Tests set its answers beforehand
 * and read afterwards what the game asked of it. Reminders come from the platform's own list, and
 * one test builds a plain Platform to see the real answers.
 */
using SkiaSharp;

namespace Duskhollow.Client.Tests.Session;

public sealed class DeviceTests : IDisposable
{
    private readonly Machinery machine = new();
    private readonly TestBed bed;

    public DeviceTests()
    {
        bed = new TestBed(data => new Platform(data) { NativePlugin = machine, Permissions = machine, Vibration = machine, TouchKeyboard = machine });
        bed.StartGame();
    }

    public void Dispose() => bed.Dispose();

    [Fact]
    public void What_the_machine_doesnt_say_has_a_harmless_answer()
    {
        var plugin = new SceneObject("plugin", bed.Thing).Add<AndroidPlugin>();
        // Before Initialize there is no version to give, and the answer is -1. That answer isn't
        // kept, as 33 is found further down.
        Assert.Equal(-1, plugin.GetAndroidSdk());
        plugin.Initialize();
        // Forgets the calls made while initializing, so that the count below covers only the two
        // questions for the version.
        machine.Calls.Clear();
        machine.Answers["GetSDKVersion"] = 33;
        Assert.Equal((33, 33), (plugin.GetAndroidSdk(), plugin.GetAndroidSdk()));
        // None of these methods has an answer yet, so the machine throws for each and the plugin
        // turns that into a default that fits the type: empty text, -1, false or an empty list.
        Assert.Equal(("", -1f, false, 0), (plugin.GetDeviceModel(), plugin.GetPrimaryFreeSizeInGb(), plugin.IsHeadsetConnected(), plugin.GetListExternalFreeSizeInGb().Count));
        machine.Answers["GetDeviceModel"] = "Lantern 3";
        Assert.Equal("Lantern 3", plugin.GetDeviceModel());
        // Two questions but one call: the version is remembered once it is known.
        Assert.Equal(1, machine.Calls.Count(static call => call == "GetSDKVersion"));
        Assert.Equal(1, bed.Lines.Count(static line => line.Contains("VelmoraAndroidPlugin: GetPrimaryFreeSizeInGb failed")));
    }

    [Fact]
    public void This_machine_answers_everything_the_game_asks()
    {
        using var platform = new Platform(new DataFolder(Path.Combine(Platform.Current.Data.Path, "other")));
        var file = platform.Data.Under("two-megabytes");
        // 2 << 20 is 2,097,152 bytes, which is two megabytes of 1,048,576 bytes each.
        File.WriteAllBytes(file, new byte[2 << 20]);
        Assert.Equal(2f, platform.NativePlugin.Call("GetFileSizeInMb", file));
        // Free space depends on the machine that runs the test, so only its limits are checked:
        // not below zero and not above the total.
        Assert.InRange((float)platform.NativePlugin.Call("GetPrimaryFreeSizeInGb")!, 0, (float)platform.NativePlugin.Call("GetPrimaryTotalSizeInGb")!);
        Assert.Equal(30, platform.NativePlugin.Call("GetSDKVersion"));
    }

    [Theory]
    [InlineData(PermissionAnswer.Granted, PermissionStatus.Granted)]
    [InlineData(PermissionAnswer.Denied, PermissionStatus.Declined)]
    [InlineData(PermissionAnswer.DeniedForGood, PermissionStatus.Declined)]
    public async Task Players_are_asked_once(PermissionAnswer answer, PermissionStatus status)
    {
        machine.Answer = answer;
        Assert.Equal(status, await PermissionManager.RequestPermission(PermissionManager.MicrophonePermission));
        Assert.Equal(answer == PermissionAnswer.Granted, PermissionManager.IsPermissionGranted(PermissionManager.MicrophonePermission));
        // From here on the machine would refuse. In the granted case the status still has to be
        // Granted, which shows that the earlier answer counts.
        machine.Answer = PermissionAnswer.Denied;
        Assert.Equal(status, await PermissionManager.RequestPermission(PermissionManager.MicrophonePermission));
    }

    [Fact]
    public void Moments_shake_the_device_as_long_as_the_settings_say()
    {
        var vibration = GameInstaller.Instance.GetManager<VibrationManager>();
        // No time is set for the night yet, so the device shakes with null, its own default
        // length.
        vibration.VibrateWithKey("stageNightVibrate");
        var times = GameInstaller.Instance.GetManager<DataAdmin>().clientSettingSystemData.setting.vibrateSetting.dictVibration;
        (times["stageNightVibrateAndroid"], times["stageDayVibrateAndroid"]) = ("300", "long");
        vibration.VibrateWithKey("stageNightVibrate");
        // The second night shake has used 300. Changing the text to 5 afterwards doesn't shorten
        // the third, which is 300 again.
        times["stageNightVibrateAndroid"] = "5";
        vibration.VibrateWithKey("stageNightVibrate");
        // "long" is no number and the matching key was given no time here, so both end up with
        // null.
        vibration.VibrateWithKey("stageDayVibrate");
        vibration.VibrateWithKey("matchingVibrate");
        vibration.SetVibrationSetting(false);
        vibration.VibrateWithKey("stageNightVibrate");
        // Five shakes for six calls: the last one came after vibration was switched off and never
        // reached the machine.
        Assert.Equal([null, 300, 300, null, null], machine.Shakes);
        Assert.False(DataManager.GetBool(SaveTag.VibrationSetting, true));
    }

    /// <summary>When the player leaves, and when the two reminders come.</summary>
    [Theory]
    [InlineData("2030-05-06 08:59", "2030-05-06 09:00", "2030-05-06 20:00")]
    [InlineData("2030-05-06 09:00", "2030-05-07 09:00", "2030-05-06 20:00")]
    [InlineData("2030-12-31 23:30", "2031-01-01 09:00", "2031-01-01 20:00")]
    public void Players_are_reminded_while_they_are_away(string now, string gift, string night)
    {
        var reminders = (ReminderList)Platform.Current.Reminders;
        var manager = GameInstaller.Instance.GetManager<MobileNotificationManager>();
        // The clock is replaced before the game loses focus, since the times are worked out at
        // that moment. At 08:59 the gift is due the same day, at 09:00 sharp it moves to the next.
        manager.Now = () => DateTime.Parse(now);
        bed.Game.Focus(false);
        // Nothing is planned while notifications are off.
        Assert.Empty(reminders.Pending);

        manager._isOnNotification = true;
        bed.Game.Focus(true);
        bed.Game.Focus(false);
        Assert.Equal([DateTime.Parse(gift), DateTime.Parse(night)], reminders.Pending.Select(static reminder => reminder.DeliverAt));
        // A key left in the body would mean that its text wasn't found in the localization.
        Assert.All(reminders.Pending, static reminder => Assert.DoesNotContain("LOCAL_NOTI", reminder.Body));
        bed.Game.Focus(true);
        // Coming back withdraws both, so nobody is reminded while playing.
        Assert.Empty(reminders.Pending);
    }

    [Fact]
    public void A_chat_makes_room_for_a_keyboard_on_the_screen()
    {
        var screen = bed.Show("""<Box name="panel" inset="0"><Field name="field" component="MobileInputFieldNormal" left="0" right="0" bottom="120" height="100" /><Button name="send" left="0" top="900" width="300" height="100" /></Box>""");
        var panel = screen.Named("panel")!.Box!;
        var field = screen.Named("field")!.Get<MobileInputFieldNormal>()!;
        var keyboard = new SceneObject("keyboard", screen).Add<NativeKeyboardController>();
        int sent = 0, reloads = 0;
        keyboard.Setup(panel, screen.Box!, () => sent++, field, isFullOffset: true, new NativeKeyboardSetting(), () => reloads++);

        field.SetFocus(true);
        machine.Show(432, 1600);
        // The keyboard grows while it is open, from 432 to 800 of 1600. The panel has to end up at
        // the shift for the later height.
        machine.Show(800, 1600);
        bed.Run(0.5);
        Assert.Equal(-398.4f, panel.Shift.Y, 0.1f);
        bed.Press(Key.Return);

        // the button that sends is beside the field
        keyboard.CheckNotHide();
        bed.Tap(new SKPoint(500, 300));
        bed.Run(0.5);
        Assert.True(screen.Named("field")!.Get<Field>()!.Focused);
        Assert.Equal(-398.4f, panel.Shift.Y, 0.1f);
        // This button only keeps the keyboard open and sends nothing, which is why the count of
        // sent messages below stays at the one from the Return key.
        screen.Named("send")!.Get<Button>()!.Clicked += keyboard.CheckNotHide;
        bed.Tap("send");
        // The zero-width space between the letters is dropped, so the field holds two characters.
        bed.Type("a\u200Bb");
        Assert.Equal("ab", field.Text);
        // Nobody asks to keep the keyboard this time, so the tap closes it and the panel returns
        // to zero.
        bed.Tap(new SKPoint(500, 300));
        bed.Run(0.5);
        Assert.Equal((0f, 1, 2), (panel.Shift.Y, sent, reloads));
    }

    private sealed class Machinery : INativePlugin, IPermissions, IVibration, ITouchKeyboard
    {
        private readonly HashSet<string> granted = [];

        public event Action<bool, int, int>? Changed;

        public Dictionary<string, object> Answers { get; } = [];

        public List<string> Calls { get; } = [];

        public List<int?> Shakes { get; } = [];

        public PermissionAnswer Answer { get; set; }

        public object? Call(string method, params object?[] arguments)
        {
            Calls.Add(method);
            // Init succeeds with null. Other methods throw until a test gives them an answer, just
            // as a device that lacks them would fail.
            return method == "Init" ? null : Answers.TryGetValue(method, out var answer) ? answer : throw new NotSupportedException(method);
        }

        public bool IsGranted(string permission) => granted.Contains(permission);

        public Task<PermissionAnswer> Request(string permission)
        {
            // Only a grant is remembered, and IsGranted reads from the same set, so a later
            // refusal doesn't take it back.
            if (Answer == PermissionAnswer.Granted)
                granted.Add(permission);
            return Task.FromResult(Answer);
        }

        public void Vibrate(int? milliseconds) => Shakes.Add(milliseconds);

        public void Show(int height, int screenHeight) => Changed?.Invoke(true, height, screenHeight);
    }
}
