using Engine;

namespace Client.Content;

/// <summary>When the battle's screens warn of the match's end.</summary>
public sealed class UiSettings : Asset
{
    public const string FileName = "uisettings.asset";

    /// <summary>A share of the score to reach, from 0 to 1.</summary>
    public float RemainScorePercent = 0.1f;

    /// <summary>Seconds.</summary>
    public int RemainTime = 30;
}

/// <summary>The process's <see cref="UiSettings"/>; whoever starts the client installs the authored ones.</summary>
public sealed class UiSettingsWrapper
{
    private static UiSettings _settings = new();

    public UiSettingsWrapper(UiSettings settings) => _settings = settings;

    public static float RemainScorePercent => _settings.RemainScorePercent;

    public static int RemainTime => _settings.RemainTime;
}
