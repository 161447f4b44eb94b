/*
 * Checks how a quality manager picks its first preset, moves between presets and single settings,
 * and remembers the choice. Load builds a new manager from the JSON configuration, while all
 * managers of one test share the same preferences, so a second Load stands for a restart of the
 * game. The two setting classes write what they apply into one list, which shows both what was
 * applied and in which order. The last test drives a manager frame by frame through the adjusting
 * service.
 */
using System.Text.Json;
using Engine;
using VX.QualityManager;
using VX.QualityManager.Attributes;

namespace Device.Tests;

public sealed class QualityManagerTests : IDisposable
{
    /// <summary>
    /// Indexes count from zero within their own list: Picture 2 is "high", and DefaultPreset 1 is
    /// "Fair". The group "of nothing" names no conditions and points to preset 9, which does not
    /// exist; it stands last, so the examples would fail if a group without conditions fitted every
    /// device.
    /// </summary>
    private const string Configuration = """
        {
          "SettingsMap": {
            "Picture": [{ "Name": "low" }, { "Name": "middle" }, { "Name": "high" }],
            "Noise": [{ "Name": "low" }, { "Name": "high" }]
          },
          "PresetInfos": [
            { "Name": "Poor", "QualitySettingInfos": [{ "Type": "Picture", "Index": 0 }, { "Type": "Noise", "Index": 0 }] },
            { "Name": "Fair", "QualitySettingInfos": [{ "Type": "Picture", "Index": 1 }, { "Type": "Noise", "Index": 0 }] },
            { "Name": "Rich", "QualitySettingInfos": [{ "Type": "Picture", "Index": 2 }, { "Type": "Noise", "Index": 1 }] }
          ],
          "DeviceGroupsSettingsInfo": {
            "DefaultDeviceGroupParams": { "DefaultPreset": { "Index": 1 } },
            "Settings": [
              { "GroupName": "strong", "DeviceGroupRelevanceParams": { "GpuNames": ["Card"], "MinMemory": 4000 }, "DeviceGroupParams": { "DefaultPreset": { "Index": 2 } } },
              { "GroupName": "odd one", "DeviceGroupRelevanceParams": { "DeviceModelNames": ["M"] }, "DeviceGroupParams": { "DefaultPreset": { "Index": 0 } } },
              { "GroupName": "of nothing", "DeviceGroupParams": { "DefaultPreset": { "Index": 9 } } }
            ]
          }
        }
        """;

    private readonly Runtime _runtime = new();
    private readonly StoredPreferences _preferences = new();

    /// <summary>
    /// "Painter" is in no group's GpuNames, so managers made by Load begin with the default preset,
    /// "Fair".
    /// </summary>
    public QualityManagerTests() => _runtime.Graphics.DeviceName = "Painter";

    public void Dispose() => _runtime.Dispose();

    /// <summary>A group that names the model wins; otherwise the last that fits, and the strongest comes last.</summary>
    [Theory]
    [InlineData("X", "Card", 4000, "Rich")]
    [InlineData("X", "Card", 3999, "Fair")]
    [InlineData("X", "card", 4000, "Fair")]
    [InlineData("M", "Card", 4000, "Poor")]
    public void EachDeviceBeginsWithWhatSuitsIt(string model, string gpu, int memory, string expected) =>
        Assert.Equal(expected,
            Load().DeviceGroupsSettings.GetRelevantDeviceGroup(new DeviceDescription(model, gpu, memory, 0)).DefaultPreset
                .GetPreset()!.Name);

    [Fact]
    public void PresetsGoUpAndDownUntilTheirEnds()
    {
        var manager = Load();
        Assert.Equal("Fair", manager.Current!.Name);
        // From "Fair" one step up reaches "Rich", the last preset; the next returns false and
        // changes nothing. Two steps down then lead to "Poor", where the same happens.
        Assert.True(manager.UpgradePreset());
        Assert.False(manager.UpgradePreset());
        Assert.True(manager.DowngradePreset() && manager.DowngradePreset());
        Assert.False(manager.DowngradePreset());
        Assert.Equal("Poor", manager.Current!.Name);
    }

    [Fact]
    public void AnEditorChoosesAPresetWhereItsPlaceOrItsNameIsStored()
    {
        // Place 2 is the third preset, "Rich", while the name is looked up as written. The two
        // views start from different presets to show that each reads its own property.
        var (manager, page) = (Load(), new Page { Place = 2, Called = "Poor" });
        var (place, name) = (new PresetIndexViewAttribute(), new PresetNameViewAttribute());
        place.Initialize(typeof(Page).GetProperty(nameof(Page.Place))!, page, manager);
        name.Initialize(typeof(Page).GetProperty(nameof(Page.Called))!, page, manager);
        Assert.Equal(("Rich", "Poor"), (place.Preset!.Name, name.Preset!.Name));
        (place.Preset, name.Preset) = (manager.Presets[1], null);
        // Setting a preset writes back to the page: the second preset becomes place 1, and no
        // preset becomes an empty name.
        Assert.Equal((1, ""), (page.Place, page.Called));
    }

    [Fact]
    public void AChangeAppliesOnlyWhatDiffers()
    {
        var manager = Load();
        // The list is static and outlives a test, and loading may already have applied settings,
        // so it is emptied before the change under test.
        Picture.Applied.Clear();
        manager.DowngradePreset();
        // "Fair" and "Poor" differ only in Picture; Noise is low in both and must not be applied
        // again.
        Assert.Equal(["Picture low"], Picture.Applied);
        // That of three levels has the longer way to go, and then that of two.
        manager.UpgradeSettings();
        Assert.Equal("Custom from 'Poor'", manager.Current!.Name);
        Assert.Equal(["Picture low", "Picture middle"], Picture.Applied);
        // Picture and Noise now each have one level left to climb, and it is Noise's turn.
        manager.UpgradeSettings();
        Assert.Equal(["Picture low", "Picture middle", "Noise high"], Picture.Applied);
    }

    [Fact]
    public void TheChoiceOutlastsTheProcessButNotItsConfiguration()
    {
        var manager = Load();
        manager.UpgradePreset();
        // A new manager with the same preferences takes up "Rich" and not the default "Fair".
        Assert.Equal("Rich", Load().Current!.Name);
        manager.DowngradeSetting<Noise>();
        var custom = Load().Current!;
        Assert.Equal("Overriden from 'Rich'", custom.Name);
        Assert.Equal(["high", "low"], custom.Settings.Select(setting => setting.Name));
        // One added space leaves the meaning of the JSON as it was but changes its text, and that
        // is enough for the stored choice to be dropped in favour of the default.
        Assert.Equal("Fair", Load(Configuration + " ").Current!.Name);
    }

    [Fact]
    public void AConfigurationMakesNoOtherClasses()
    {
        // "FileInfo" is not among the manager's KnownTypes, so the name in the configuration must
        // not lead to a class. InitializeFrom throws, while Initialize gives a manager without a
        // current preset.
        const string stranger = """{ "SettingsMap": { "FileInfo": [{}] } }""";
        Assert.Contains("\"FileInfo\"", Assert.Throws<JsonException>(() => Load(stranger)).Message);
        Assert.Null(QualityManagerInfo.Initialize<TestManager>(_ => stranger, new DefaultStateController(_preferences)).Current);
    }

    /// <summary>The first adjuster that does something ends the round.</summary>
    [Fact]
    public void AdjustersFollowTheirConditions()
    {
        var manager = Load();
        var isSlow = false;
        var service = new SceneObject("Quality").AddComponent<QualityAdjustService>();
        service.FramesPeriod = 2;
        service.Initialize(manager, new HoldQualityOnStartupAdjuster(1));
        // Added before the upgrade, so it has the first word in a round. If both acted in one
        // round, the upgrade would undo the downgrade.
        service.AddQualityAdjuster(new BaseQualityChanger(manager, BaseQualityChanger.ActionType.DowngradePreset),
            new FuncCondition(() => isSlow));
        service.AddQualityAdjuster(new BaseQualityChanger(manager, BaseQualityChanger.ActionType.UpgradePreset));
        // Nine steps of 0.1 make 0.9, short of the 1 that the hold was given, so "Fair" stays.
        // Five more make 1.4, and the upgrade gets its turn.
        for (var frame = 0; frame < 9; frame++) _runtime.Step(0.1);
        Assert.Equal("Fair", manager.Current!.Name);
        for (var frame = 0; frame < 5; frame++) _runtime.Step(0.1);
        Assert.Equal("Rich", manager.Current!.Name);
        isSlow = true;
        // Two frames are one FramesPeriod, enough for a single round: one step down from "Rich" to
        // "Fair".
        for (var frame = 0; frame < 2; frame++) _runtime.Step(0.1);
        Assert.Equal("Fair", manager.Current!.Name);
    }

    private TestManager Load(string configuration = Configuration) =>
        QualityManagerInfo.InitializeFrom<TestManager>(configuration, new DefaultStateController(_preferences));

    private sealed class Page
    {
        public int Place { get; set; }

        public string Called { get; set; } = "";
    }

    private sealed class TestManager : QualityManager
    {
        /// <summary>
        /// The setting types a configuration may name; a new setting class in the tests must be
        /// added here as well.
        /// </summary>
        public override IReadOnlyList<Type> KnownTypes => [typeof(Picture), typeof(Noise)];
    }

    private sealed class Picture : FlexibleQualitySetting<Picture>
    {
        public static readonly List<string> Applied = [];

        public override void Apply() => Applied.Add("Picture " + Name);
    }

    private sealed class Noise : FlexibleQualitySetting<Noise>
    {
        /// <summary>
        /// Writes into Picture's list, so that the order between the two settings can be seen.
        /// </summary>
        public override void Apply() => Picture.Applied.Add("Noise " + Name);
    }
}
