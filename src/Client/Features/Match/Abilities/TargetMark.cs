namespace Duskhollow;

/// <summary>How those at whom a role aims are marked.</summary>
/// <param name="Ring">Colour of the ring round the target.</param>
/// <param name="Answer">Whether the server's answer to a choice marks the target.</param>
internal sealed record TargetMark(Func<ChatInGameColorSetting, ColorItemData> Ring, Answered Answer = Answered.Never)
{
    private static readonly Dictionary<RoleCode, TargetMark> marks = new()
    {
        // the village
        [RoleCode.Bodyguard] = new(static c => c.clBodyGuard, Answered.Always),
        [RoleCode.Protector] = new(static c => c.clBodyGuard, Answered.Always),
        [RoleCode.Lawyer] = new(static c => c.clBodyGuard, Answered.Always),
        [RoleCode.Jailer] = new(static c => c.clJailer, Answered.ByDay),
        [RoleCode.MoonLady] = new(static c => c.clMoonLady, Answered.ByDay),
        [RoleCode.Medium] = new(static c => c.clMedium, Answered.Always),
        [RoleCode.Detective] = new(static c => c.clMedium),
        [RoleCode.Silencer] = new(static c => c.clMedium, Answered.Always),
        [RoleCode.Clone] = new(static c => c.clMedium),
        [RoleCode.GraveDigger] = new(static c => c.clMedium),
        [RoleCode.Hunter] = new(static c => c.clHunter, Answered.Always),
        [RoleCode.Talker] = new(static c => c.clHunter, Answered.Always),
        [RoleCode.Blaster] = new(static c => c.clHunter, Answered.Always),
        [RoleCode.Witch] = new(static c => c.clHunter, Answered.Always),
        [RoleCode.Angel] = new(static c => c.clHunter, Answered.Always),

        // the pack
        [RoleCode.ZazovudaLeader] = new(static c => c.clBodyGuard),
        [RoleCode.ZazovudaShaman] = new(static c => c.clMoonLady, Answered.Always),
        [RoleCode.ZazovudaRevenge] = new(static c => c.clHunter, Answered.Always),
        [RoleCode.ZazovudaAnesthetic] = new(static c => c.clMedium, Answered.Always),

        // on their own
        [RoleCode.Killer] = new(static c => c.clKiller, Answered.Always),
        [RoleCode.Bomber] = new(static c => c.clBodyGuard),
        [RoleCode.BlackReaper] = new(static c => c.clBodyGuard, Answered.Always),
        [RoleCode.WhiteReaper] = new(static c => c.clBodyGuard, Answered.Always),
        [RoleCode.Cupid] = new(static c => c.clMedium),
        [RoleCode.Augur] = new(static c => c.clMedium, Answered.Always),
        [RoleCode.Vampire] = new(static c => c.clMedium, Answered.Always),
        [RoleCode.Inspector] = new(static c => c.clMedium),
    };

    /// <summary>Null for a role that marks nobody.</summary>
    public static TargetMark? Of(RoleCode role) => marks.GetValueOrDefault(role);

    public bool IsAnsweredIn(TimeSystem.Stage stage) =>
        Answer == Answered.Always || (Answer == Answered.ByDay && stage is TimeSystem.Stage.Day or TimeSystem.Stage.Voting);
}

/// <summary>When the answer to a choice marks its target.</summary>
internal enum Answered
{
    Never,

    /// <summary>At night the target itself shows what has been done.</summary>
    ByDay,
    Always,
}
