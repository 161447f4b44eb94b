namespace VX.QualityManager;

/// <summary>One level of each kind of quality, to be chosen as a whole.</summary>
public sealed class Preset(string name, IEnumerable<QualitySetting> settings, object? customData = null)
{
    /// <summary>Begins as another preset is, to be changed.</summary>
    public Preset(string name, Preset source) : this(name, source.Settings, source.CustomData) => Source = source;

    public string Name { get; } = name;

    /// <summary>In the order in which they are applied.</summary>
    public List<QualitySetting> Settings { get; } = [.. settings];

    /// <summary>Carried for the project that needs it.</summary>
    public object? CustomData { get; } = customData;

    /// <summary>The configured preset that a custom one was made from; null for a configured one.</summary>
    public Preset? Source { get; }

    public void Apply()
    {
        foreach (var setting in Settings) setting.Apply();
    }
}
