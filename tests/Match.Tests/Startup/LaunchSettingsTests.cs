using Engine;
using Tharn.Content;
using Tharn.Startup;
using static Tharn.Startup.LaunchSettings;

namespace Match.Tests.Startup;

public sealed class LaunchSettingsTests
{
    private static readonly ScriptableMapDb Maps = new(new MapDb { Maps = [new MapSettings { MetaId = "Map01" }] });

    [Fact]
    public void The_combined_copy_is_for_players_and_the_authored_one_stays()
    {
        var authored = Create();
        authored.DebugLauncher = authored.EnableFakeMetaService = true;
        authored.DefaultEnvironmentType = EnvironmentType.Local;
        var combined = new LaunchSettingsCombiner(authored).LaunchSettings;
        Assert.Equal((false, false, EnvironmentType.Production), (combined.DebugLauncher, combined.EnableFakeMetaService, combined.DefaultEnvironmentType));

        BuildInfoSettingsCombiner.Apply(
            new BuildInfoProvider { HasEnvironmentOverride = true, EnvType = EnvironmentType.Stage, GamePlayPort = 77, EtcdAddress = " " }, combined);
        Assert.Equal((EnvironmentType.Stage, 77, "etcd"),
            (combined.CurrentPreset().Environment, combined.CurrentPreset().GamePlayPortForFakeRequests, combined.CurrentPreset().EtcdAddress));
        combined.DefaultEnvironmentType = EnvironmentType.Production;
        Assert.Equal(2345, combined.CurrentPreset().GamePlayPortForFakeRequests);
        Assert.True(authored.DebugLauncher);
        Assert.All(authored.Presets, preset => Assert.Equal(2345, preset.GamePlayPortForFakeRequests));
    }

    [Fact]
    public void Secrets_are_masked_in_the_log()
    {
        using var log = EngineLog.Record();
        var settings = Create();
        settings.CurrentPreset().TallyoToken = "0123456789";
        settings.CurrentPreset().AppsFlyerDevKey = "abc";
        using var runtime = new Runtime();
        settings.WriteDataToLog();
        Assert.Contains(log.Lines, line => line.Text == "TallyoToken: ******6789");
        Assert.Contains(log.Lines, line => line.Text == "AppsFlyerDevKey: ***");
    }

    public static TheoryData<Action<LaunchSettings>, string> Mistakes { get; } = new()
    {
        { settings => settings.Presets = [], "Presets has none for the environment Production" },
        { settings => settings.Presets[0].HttpPortForGameServer = 0, "Presets[Production].HttpPortForGameServer is 0; a port is a number from 1 to 65535" },
        { settings => settings.Presets[0].GamePlayPortForFakeRequests = 70000, "Presets[Production].GamePlayPortForFakeRequests is 70000; a port is a number from 1 to 65535" },
        { settings => settings.Presets[0].HttpAddressForGameServer = "here", "Presets[Production].HttpAddressForGameServer is \"here\", which is no IP address" },
        { settings => settings.DebugMapForServer = "Map9", "DebugMapForServer is \"Map9\", and there is no such map" },
    };

    [Theory]
    [MemberData(nameof(Mistakes), DisableDiscoveryEnumeration = true)]
    public void A_broken_setting_is_named(Action<LaunchSettings> breakIt, string expected)
    {
        SettingsCheck.Run(Create(), Maps);
        var settings = Create();
        breakIt(settings);
        Assert.Equal($"launchsettings.asset: {expected}.", Assert.Throws<SettingsException>(() => SettingsCheck.Run(settings, Maps)).Message);
    }

    [Fact]
    public void A_stored_choice_that_is_none_any_more_becomes_the_default()
    {
        using var runtime = new Runtime();
        using var log = EngineLog.Record();
        var property = new PrefsEnumProperty<EnvironmentType>("key", EnvironmentType.Stage);
        Assert.Equal(EnvironmentType.Stage, property.Value);
        property.Value = EnvironmentType.Local;
        Assert.Equal(EnvironmentType.Local, property.Value);
        runtime.Preferences.SetString("key", "Moon");
        Assert.Equal(EnvironmentType.Stage, property.Value);
        Assert.Equal("Stage", runtime.Preferences.GetString("key"));
        Assert.Single(log.Errors);
    }

    private static LaunchSettings Create() => new()
    {
        Presets =
        [
            new Preset { Environment = EnvironmentType.Production, HttpPortForGameServer = 80, EtcdAddress = "etcd" },
            new Preset { Environment = EnvironmentType.Stage, HttpPortForGameServer = 80, EtcdAddress = "etcd" },
        ],
    };
}
