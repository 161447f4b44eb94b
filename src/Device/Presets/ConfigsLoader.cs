using System.Reflection;
using Engine;

namespace VX.IntegrationsManager.Core;

/// <summary>Finds what an outside service is called with by the class of its config.</summary>
/// <param name="content">Keeps what it has read.</param>
public sealed class ConfigsLoader(ContentLibrary content)
{
    /// <summary>Fails, and says so in the log, where there is none.</summary>
    public T Load<T>() where T : BasePresetsConfig
    {
        Exception? reason = null;
        try
        {
            if (typeof(T).GetCustomAttribute<PathToPresetConfigAttribute>() is { } place
                && content.LoadResource<T>(place.Path) is { } config)
            {
                return config;
            }
        }
        catch (ContentException exception)
        {
            reason = exception;
        }

        var message = $"[ConfigsLoader]. Can't load config {typeof(T)}";
        EngineLog.Error(message);
        throw new InvalidDataException(message, reason);
    }

    /// <param name="presetId">Empty for the chosen one.</param>
    /// <returns>Null where none is called that.</returns>
    public TPreset? GetPreset<TConfig, TPreset>(string presetId = "")
        where TConfig : BasePresetsConfig<TPreset>
        where TPreset : PresetData
    {
        var config = Load<TConfig>();
        return presetId.Length == 0 ? config.SelectedConfig() : config.GetConfig(presetId);
    }
}

/// <summary>Says where the file of a config lies.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class PathToPresetConfigAttribute(string path) : Attribute
{
    public string Path => path;
}
