/*
 * Turns authored launch settings into a copy with fixed values, lays the build's values over that
 * copy's current preset, and checks the result. Apply writes into the settings it is given. Both
 * it and the check see only the preset that DefaultEnvironmentType selects, so changing the
 * environment after Apply leaves the build's values behind in the old preset.
 */
using System.Net;
using Tharn.Content;

namespace Tharn.Startup;

/// <summary>
/// Makes the settings that a process runs with from the authored ones, which stay as they are. Developers' switches are off in it.
/// </summary>
public sealed class LaunchSettingsCombiner
{
    public readonly LaunchSettings LaunchSettings;

    public LaunchSettingsCombiner(LaunchSettings authored)
    {
        // Clone copies the presets too, so later writes to a preset do not reach the authored
        // ones.
        LaunchSettings = authored.Clone();
        LaunchSettings.EnableFakeMetaService = false;
        LaunchSettings.DebugLauncher = false;
        LaunchSettings.BotControl = false;
        LaunchSettings.AutoMM = false;
        LaunchSettings.ExtendedNetworkLogs = false;
        LaunchSettings.DefaultEnvironmentType = LaunchSettings.EnvironmentType.Production;
        LaunchSettings.DefaultZendeskEnvironment = ZendeskEnvironment.Game;
    }
}

/// <summary>Puts what the build says in the place of settings.</summary>
public static class BuildInfoSettingsCombiner
{
    public static void Apply(BuildInfoProvider build, LaunchSettings settings)
    {
        // Comes before CurrentPreset, which picks by this type; otherwise the build's values would
        // land in another environment's preset.
        if (build.HasEnvironmentOverride) settings.DefaultEnvironmentType = build.EnvType;
        var preset = settings.CurrentPreset();
        // Null keeps the preset's port, while 0 counts as a value and replaces it.
        preset.GamePlayPortForFakeRequests = build.GamePlayPort ?? preset.GamePlayPortForFakeRequests;
        preset.HttpPortForGameServer = build.HttpApiPort ?? preset.HttpPortForGameServer;
        preset.MetaServerPortForGameServer = build.MetaForGamePort ?? preset.MetaServerPortForGameServer;
        Replace(ref preset.MetaAddressForGameServer, build.MetaForGameAddress);
        Replace(ref preset.LobbyIdForMatchmaking, build.LobbyIdForMatchmaking);
        Replace(ref preset.EtcdAddress, build.EtcdAddress);
    }

    /// <summary>
    /// Takes the field by ref so that the assignment reaches the preset itself; blank text leaves
    /// it alone.
    /// </summary>
    private static void Replace(ref string setting, string value)
    {
        if (!string.IsNullOrWhiteSpace(value)) setting = value;
    }
}

/// <summary>Looks at all settings before anything is built with them.</summary>
public static class SettingsCheck
{
    /// <summary>Throws a <see cref="SettingsException"/> for the first mistake.</summary>
    public static void Run(LaunchSettings settings, IMapDb maps)
    {
        var preset = settings.CurrentPreset();
        // Leads the message to the entry: port 0 in Stage gives
        // "Presets[Stage].HttpPortForGameServer is 0; a port is a number from 1 to 65535".
        var place = $"{nameof(LaunchSettings.Presets)}[{preset.Environment}].";
        CheckPort(nameof(preset.GamePlayPortForFakeRequests), preset.GamePlayPortForFakeRequests);
        CheckPort(nameof(preset.HttpPortForGameServer), preset.HttpPortForGameServer);
        var address = preset.HttpAddressForGameServer;
        if (address.Length > 0 && !IPAddress.TryParse(address, out _))
            throw new SettingsException(place + nameof(preset.HttpAddressForGameServer), $"is \"{address}\", which is no IP address");
        var map = settings.DebugMapForServer;
        if (maps.GetSettings(map) is null)
            throw new SettingsException(nameof(settings.DebugMapForServer), $"is \"{map}\", and there is no such map");

        void CheckPort(string name, int port)
        {
            if (port is < 1 or > ushort.MaxValue)
                throw new SettingsException(place + name, $"is {port}; a port is a number from 1 to {ushort.MaxValue}");
        }
    }
}
