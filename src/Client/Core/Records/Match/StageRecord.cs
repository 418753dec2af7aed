using System.Globalization;

namespace Duskhollow;

/// <summary>What happened in one night, day or other stage of a match.</summary>
public sealed class StageRecord
{
    public TimeSystem.Stage stage { get; set; }

    /// <summary>Number of the night or day.</summary>
    public int iteration { get; set; }

    public List<StageEvent> lsStageEvent { get; set; } = [];

    /// <summary>Who sat at each seat; only the first stage of a past match tells it.</summary>
    public List<string>? lsName { get; set; }
}

/// <summary>One event of a match: a text by its key, and the values for its gaps in the order of the service.</summary>
public sealed class StageEvent
{
    /// <summary>Events of no seat come after those of all seats.</summary>
    private const int NoSeat = 100;

    /// <summary>What stands in a gap, by its name. Other gaps take a number, counted from 1, or a text.</summary>
    private static readonly Dictionary<string, Func<object?, string>> replacements = new()
    {
        ["sourceGangCode"] = Side,
        ["targetGangCode"] = Side,
        ["sourceRoleCode"] = static value => Tag<RoleCode>(value),
        ["targetRoleCode"] = static value => Tag<RoleCode>(value),
        ["sourceSeatIndex"] = Bold,
        ["targetSeatIndex"] = Bold,
        ["secondSeatIndex"] = Bold,
        ["targetDayCount"] = Bold,
        ["sourceAbilityCode"] = static value => Utilities.GetLocalize(Name<Ability.Code>(value)),
        ["sourceMissionCode"] = static value => Utilities.GetLocalize(Name<MissionCode>(value)),
        ["targetSenseCode"] = static value => Utilities.GetLocalize(Name<SenseCode>(value).ToUpperInvariant()),
        ["targetDeathCause"] = static value => Utilities.GetLocalize(Name<GamePlayer.DeathCause>(value)),
        ["none"] = Text,
        ["missionProgress"] = Text,
        ["investigateResult"] = static value => Utilities.GetLocalize(IsTrue(value) ? "SameGang" : "DifferentGang"),
        ["isAdjacentToZazovuda"] = static value => Utilities.GetLocalize(IsTrue(value) ? "ZAZOVUDA_ADJACENT" : "NO_ZAZOVUDA_ADJACENT"),
        [WinReasonKey] = static value => Utilities.GetLocalize(Name<WinReason>(value)),
        [DrawReasonKey] = static value => Utilities.GetLocalize(Name<DrawReason>(value)),
    };

    private const string WinReasonKey = "winReason";
    private const string DrawReasonKey = "drawReason";

    private string _localizedMessage = "";
    private int _seatIndex = NoSeat;
    private bool _isBelongToGameEndStage;

    private enum MissionCode
    {
        Unknown = 1,
        ArmorManCollectScar = 2,
        AugurCollectStar = 3,
    }

    public string localizeKey { get; set; } = "";
    public Dictionary<string, object?> dictLocalizeKeyValue { get; set; } = [];

    /// <summary>The text of the event. It is made once, in the language of that moment.</summary>
    /// <param name="nameOf">Who sits at a seat; without it players are only numbers.</param>
    public string GetLocalizeMessage(Func<int, string?>? nameOf = null)
    {
        if (_localizedMessage.Length > 0)
            return _localizedMessage;
        var text = Utilities.GetLocalize(localizeKey);
        foreach (var (key, value) in dictLocalizeKeyValue)
        {
            text = Utilities.Fill(text, $"{{{key}}}", Told(key, value) + Name(key, value, nameOf));
            if (key is "sourceSeatIndex" or "targetSeatIndex" or "targetDayCount")
                _seatIndex = Number(value) + 1;
            _isBelongToGameEndStage |= key is WinReasonKey or DrawReasonKey;
        }

        return _localizedMessage = text;
    }

    /// <summary>The number of the seat of which it tells; 100 for none. Known once the text was made.</summary>
    public int GetSeatIndex() => _seatIndex;

    /// <summary>Whether it tells why the match ended. Known once the text was made.</summary>
    public bool IsBelongToGameEndStage() => _isBelongToGameEndStage;

    private static string Name(string key, object? value, Func<int, string?>? nameOf) =>
        key.EndsWith("SeatIndex", StringComparison.Ordinal) && nameOf?.Invoke(Number(value)) is { Length: > 0 } name ? "\u00A0" + PlayerText.Clean(name) : "";

    private static string Tag<T>(object? value)
        where T : struct, Enum => Sign(Name<T>(value).ToUpperInvariant());

    // a side wins or takes somebody in as a whole
    private static string Side(object? value) => Name<GangCode>(value) switch
    {
        nameof(GangCode.Villager) => Sign("VILLAGER", "VILLAGER_GANG"),
        nameof(GangCode.Zazovuda) => Sign("ZAZOVUDA", "WOLF_GANG"),
        _ => Tag<GangCode>(value),
    };

    // no line ends between a picture and its word
    private static string Sign(string picture, string? word = null) => $"<sprite name=\"{picture}\">\u00A0{Utilities.GetLocalize(word ?? picture)}";

    private static string Name<T>(object? value)
        where T : struct, Enum => Enum.TryParse<T>(Convert.ToString(value, CultureInfo.InvariantCulture), out var code) ? code.ToString() : "";

    private static string Bold(object? value) => FormattableString.Invariant($"<b>{Number(value) + 1}</b>");

    // behind its player an ability is what he has done; some deaths have the same name
    private string Told(string key, object? value) =>
        key == "sourceAbilityCode" && dictLocalizeKeyValue.ContainsKey("sourceSeatIndex") && Content.Current.Texts.Find(Name<Ability.Code>(value) + ".deed") is { } deed ? deed
        : replacements.TryGetValue(key, out var replace) ? replace(value) : Plain(value);

    private static string Text(object? value) => Utilities.GetLocalize(Convert.ToString(value, CultureInfo.InvariantCulture) ?? "");

    private static string Plain(object? value) =>
        int.TryParse(Convert.ToString(value, CultureInfo.InvariantCulture), CultureInfo.InvariantCulture, out var number) ? (number + 1).ToString(CultureInfo.InvariantCulture) : Text(value);

    private static int Number(object? value) => int.TryParse(Convert.ToString(value, CultureInfo.InvariantCulture), CultureInfo.InvariantCulture, out var number) ? number : 0;

    private static bool IsTrue(object? value) => bool.TryParse(Convert.ToString(value, CultureInfo.InvariantCulture), out var yes) ? yes : Number(value) != 0;
}
