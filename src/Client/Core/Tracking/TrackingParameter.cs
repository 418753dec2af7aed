/*
 * Pairs a name with a value that is fixed when it is made. A null text field marks a number, and
 * the getters go by that and throw when asked for the other kind.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Something told along with an event: a whole number or a text.</summary>
public sealed class TrackingParameter
{
    private readonly long _intParameterValue;
    private readonly string? _strParameterValue;

    public TrackingParameter(string name, long value)
    {
        ParameterName = name;
        _intParameterValue = value;
    }

    /// <summary>
    /// The text must not be null, or it would pass for the number 0; an empty one still counts as
    /// text.
    /// </summary>
    public TrackingParameter(string name, string value)
    {
        ParameterName = name;
        _strParameterValue = value;
    }

    public string ParameterName { get; }

    public Type GetValueType() => _strParameterValue is null ? typeof(long) : typeof(string);

    public string GetString() => _strParameterValue ?? throw new InvalidOperationException("TRACKING_PARAM_TYPE_NOT_STRING");

    public long GetLong() => _strParameterValue is null ? _intParameterValue : throw new InvalidOperationException("TRACKING_PARAM_TYPE_NOT_LONG");

    public override string ToString() => _strParameterValue ?? _intParameterValue.ToString(CultureInfo.InvariantCulture);
}
