using System.Globalization;
using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>A moment that can be stored where no dates are known.</summary>
public sealed class SerializableDateTime : IComparable<SerializableDateTime>
{
    private DateTime? m_dateTime;

    [JsonConstructor]
    private SerializableDateTime()
    {
    }

    public SerializableDateTime(DateTime dateTime)
    {
        m_ticks = dateTime.Ticks;
        _strDateTime = dateTime.ToString(CultureInfo.CurrentCulture);
        m_dateTime = dateTime;
    }

    [JsonProperty]
    public long m_ticks { get; private set; }

    /// <summary>For people who look into the file.</summary>
    [JsonProperty]
    public string _strDateTime { get; private set; } = "";

    [JsonIgnore]
    public DateTime DateTime => m_dateTime ??= new DateTime(m_ticks);

    public int CompareTo(SerializableDateTime? other) => other is null ? 1 : m_ticks.CompareTo(other.m_ticks);
}
