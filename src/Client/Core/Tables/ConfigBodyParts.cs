namespace Duskhollow;

/// <summary>The parts of a figure as the design data name them.</summary>
public enum BodyParts
{
    Hat = 0,
    Glasses = 1,
    Face = 2,
    Body = 3,
    Background = 4,
    Set = 5,
    Tombstone = 6,
}

/// <summary>One line of the table of body parts; the order of the fields is that of the columns.</summary>
public sealed class BodyPartsRecord
{
    public int id;
    public string name = "";
    public BodyParts bodyPart;
    public int coin;
    public bool enable;
}

/// <summary>The table of body parts.</summary>
public sealed class ConfigBodyParts : ConfigDataTable<BodyPartsRecord>
{
    public BodyPartsRecord? GetItemById(int id) => GetRecordByIndex(nameof(BodyPartsRecord.id), id);

    public List<BodyPartsRecord>? GetItemsByCategory(BodyParts body_part) => GetRecordsByIndex(nameof(BodyPartsRecord.bodyPart), body_part);

    public List<BodyPartsRecord>? GetEnableItems() => GetRecordsByIndex(nameof(BodyPartsRecord.enable), true);

    protected override void RebuildIndex()
    {
        RebuildIndexByField<int>(nameof(BodyPartsRecord.id));
        RebuildIndexByField<string>(nameof(BodyPartsRecord.name));
        RebuildIndexByField<BodyParts>(nameof(BodyPartsRecord.bodyPart));
        RebuildIndexByField<int>(nameof(BodyPartsRecord.coin));
        RebuildIndexByField<bool>(nameof(BodyPartsRecord.enable));
    }
}

/// <summary>Reads the design data at the start.</summary>
public sealed class ConfigManager : SingletonMono<ConfigManager>
{
    public static ConfigBodyParts configBodyParts { get; private set; } = new();

    public void LoadConfigLocal()
    {
        configBodyParts = new();
        configBodyParts.LoadFromAssetPath("Configs/ConfigBodyParts");
    }

    protected override void OnCreate() => LoadConfigLocal();
}

/// <summary>The body parts that are in use.</summary>
public sealed class DataBodyParts : SingletonMono<DataBodyParts>
{
    public List<BodyPartsRecord> allConfigs { get; private set; } = [];

    public void LoadDataLocal()
    {
        allConfigs = [.. ConfigManager.configBodyParts.GetEnableItems() ?? []];
        EngineLog.Info($"allConfigs Count = {allConfigs.Count}");
    }

    protected override void OnFirstFrame() => LoadDataLocal();
}
