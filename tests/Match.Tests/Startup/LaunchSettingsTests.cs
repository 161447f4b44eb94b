/*
 * Checks how launch settings are combined, logged and validated, and how a stored choice is read.
 * The combiner makes a copy for players, onto which the build's information is then applied; the
 * authored settings have to stay as they were. SettingsCheck throws at a mistake and names the
 * setting. Create gives valid settings afresh to each test, because the tests change them.
 */
using Engine;
using Tharn.Content;
using Tharn.Startup;
using static Tharn.Startup.LaunchSettings;

namespace Match.Tests.Startup;

public sealed class LaunchSettingsTests
{
    /// <summary>
    /// The only map there is, so any other name for the debug map is a mistake.
    /// </summary>
    private static readonly ScriptableMapDb Maps = new(new MapDb { Maps = [new MapSettings { MetaId = "Map01" }] });

    [Fact]
    public void TheCombinedCopyIsForPlayersAndTheAuthoredOneStays()
    {
        var authored = Create();
        authored.DebugLauncher = authored.EnableFakeMetaService = true;
        authored.DefaultEnvironmentType = EnvironmentType.Local;
        // The debug switches are turned off and the environment is Production, whatever was
        // authored.
        var combined = new LaunchSettingsCombiner(authored).LaunchSettings;
        Assert.Equal((false, false), (combined.DebugLauncher, combined.EnableFakeMetaService));
        Assert.Equal(EnvironmentType.Production, combined.DefaultEnvironmentType);

        // The blank address counts as not given, so the preset keeps its own, while port 77
        // replaces the preset's.
        var build = new BuildInfoProvider
        {
            HasEnvironmentOverride = true, EnvType = EnvironmentType.Stage, GamePlayPort = 77, EtcdAddress = " ",
        };
        BuildInfoSettingsCombiner.Apply(build, combined);
        var preset = combined.CurrentPreset();
        Assert.Equal((EnvironmentType.Stage, 77, "etcd"), (preset.Environment, preset.GamePlayPortForFakeRequests, preset.EtcdAddress));
        // The build's port went only into the preset of its own environment, Stage; Production
        // still has the default 2345.
        combined.DefaultEnvironmentType = EnvironmentType.Production;
        Assert.Equal(2345, combined.CurrentPreset().GamePlayPortForFakeRequests);
        Assert.True(authored.DebugLauncher);
        // The presets are copied as well: had the copy shared them, port 77 would show up here.
        Assert.All(authored.Presets, untouched => Assert.Equal(2345, untouched.GamePlayPortForFakeRequests));
    }

    [Fact]
    public void SecretsAreMaskedInTheLog()
    {
        using var log = EngineLog.Record();
        var settings = Create();
        settings.CurrentPreset().TallyoToken = "0123456789";
        settings.CurrentPreset().AppsFlyerDevKey = "abc";
        using var runtime = new Runtime();
        settings.WriteDataToLog();
        // Ten characters leave the last four readable behind six stars; a value of three is hidden
        // completely.
        Assert.Contains(log.Lines, line => line.Text == "TallyoToken: ******6789");
        Assert.Contains(log.Lines, line => line.Text == "AppsFlyerDevKey: ***");
    }

    /// <summary>
    /// Each entry breaks valid settings in one place and gives the start of the message. Presets
    /// are named by environment, not by index, and both 0 and 70000 lie outside the range of ports.
    /// </summary>
    public static TheoryData<Action<LaunchSettings>, string> Mistakes { get; } = new()
    {
        { settings => settings.Presets = [], "Presets has none for the environment Production" },
        { settings => settings.Presets[0].HttpPortForGameServer = 0, "Presets[Production].HttpPortForGameServer is 0; a port is" },
        { settings => settings.Presets[0].GamePlayPortForFakeRequests = 70000, "Presets[Production].GamePlayPortForFakeRequests is 70000" },
        { settings => settings.Presets[0].HttpAddressForGameServer = "here", "Presets[Production].HttpAddressForGameServer is \"here\"" },
        { settings => settings.DebugMapForServer = "Map9", "DebugMapForServer is \"Map9\"" },
    };

    /// <summary>
    /// Delegates can't be serialized for test discovery, so the cases are listed only when the test
    /// runs.
    /// </summary>
    [Theory]
    [MemberData(nameof(Mistakes), DisableDiscoveryEnumeration = true)]
    public void ABrokenSettingIsNamed(Action<LaunchSettings> breakIt, string expected)
    {
        // Unbroken settings have to pass first, or the exception below might have another cause.
        SettingsCheck.Run(Create(), Maps);
        var settings = Create();
        breakIt(settings);
        var mistake = Assert.Throws<SettingsException>(() => SettingsCheck.Run(settings, Maps));
        Assert.StartsWith("launchsettings.asset: " + expected, mistake.Message);
    }

    [Fact]
    public void AStoredChoiceThatIsNoneAnyMoreBecomesTheDefault()
    {
        using var runtime = new Runtime();
        using var log = EngineLog.Record();
        var property = new PrefsEnumProperty<EnvironmentType>("key", EnvironmentType.Stage);
        Assert.Equal(EnvironmentType.Stage, property.Value);
        property.Value = EnvironmentType.Local;
        Assert.Equal(EnvironmentType.Local, property.Value);
        // Written past the property, as if an older choice had been stored whose name the enum
        // doesn't have.
        runtime.Preferences.SetString("key", "Moon");
        Assert.Equal(EnvironmentType.Stage, property.Value);
        // Reading the value also replaced the bad text with the default.
        Assert.Equal("Stage", runtime.Preferences.GetString("key"));
        // One error for the unknown name; the first read, with nothing stored, took the default
        // silently.
        Assert.Single(log.Errors);
    }

    /// <summary>
    /// Has no preset for Local, and leaves out the port for fake requests, which is why the tests
    /// expect its default.
    /// </summary>
    private static LaunchSettings Create() => new()
    {
        Presets =
        [
            new Preset { Environment = EnvironmentType.Production, HttpPortForGameServer = 80, EtcdAddress = "etcd" },
            new Preset { Environment = EnvironmentType.Stage, HttpPortForGameServer = 80, EtcdAddress = "etcd" },
        ],
    };
}
