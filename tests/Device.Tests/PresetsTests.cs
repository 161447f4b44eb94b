/*
 * Checks how a service's preset is picked from an authored config and what is left of that config
 * when it is shipped. Open places the text in a content library held in memory, from which the
 * loader reads it as a StampConfig. The same authored text serves for direct loading and, through
 * ClearPresets, for the shipped form.
 */
using System.Text;
using Engine;
using VX.IntegrationsManager.Core;

namespace Device.Tests;

public sealed class PresetsTests
{
    private const string Authored = """
        // The same service, in two environments.
        { "type": "StampConfig", "SelectedPresetId": "live", "Configs": [{ "PresetId": "test", "Secret": "penny" }, { "PresetId": "live", "Secret": "crown" }] }
        """;

    /// <summary>
    /// An empty id falls back to "SelectedPresetId", here "live" with "crown". An unknown id gives
    /// null and does not fall back.
    /// </summary>
    [Theory]
    [InlineData("", "crown")]
    [InlineData("test", "penny")]
    [InlineData("unknown", null)]
    public void AServiceIsCalledWithTheChosenPresetUnlessOneIsNamed(string presetId, string? secret) =>
        Assert.Equal(secret, Open(Authored).GetPreset<StampConfig, StampPreset>(presetId)?.Secret);

    [Fact]
    public void PlayersGetNoKeysOfOtherEnvironments()
    {
        Assert.Equal(["test", "live"], Open(Authored).Load<StampConfig>().AvailablePresets());
        using var log = EngineLog.Record();
        var shipped = Encoding.UTF8.GetString(BasePresetsConfig.ClearPresets(Encoding.UTF8.GetBytes(Authored)));
        Assert.DoesNotContain("penny", shipped);
        Assert.Equal("crown", Open(shipped).GetPreset<StampConfig, StampPreset>()!.Secret);
        // The flag asks for all presets to be kept, and ClearPresets then returns the very same
        // array, not an equal copy.
        var kept = Encoding.UTF8.GetBytes(Authored.Replace("\"Configs\"", "\"KeepPresetsOnBuild\": true, \"Configs\""));
        Assert.Same(kept, BasePresetsConfig.ClearPresets(kept));
    }

    [Fact]
    public void AConfigThatIsNotThereIsNamed()
    {
        using var log = EngineLog.Record();
        var loader = new ConfigsLoader(new ContentLibrary(new TypeCatalog()));
        Assert.Equal($"[ConfigsLoader]. Can't load config {typeof(StampConfig)}",
            Assert.Throws<InvalidDataException>(() => loader.Load<StampConfig>()).Message);
    }

    private static ConfigsLoader Open(string file) =>
        new(new ContentLibrary(new TypeCatalog(typeof(StampConfig).Assembly), new TextSource { ["stampconfig.asset"] = file }));

    [PathToPresetConfig("Config/StampConfig")]
    public sealed class StampConfig : BasePresetsConfig<StampPreset>;

    public sealed class StampPreset : PresetData
    {
        public string Secret = "";
    }
}
