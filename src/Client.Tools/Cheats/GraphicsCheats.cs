using Engine;

namespace Client.Tools;

/// <summary>The switches of the renderer, to find what costs time.</summary>
public sealed class GraphicsCheats : CheatsGroup
{
    public override void RegisterCheats() => CheatsMenu.RegisterCheat(CheatsMenu.DefaultGroup, "Graphics", Open);

    private static void Open(DMenu parent) => DMenu.Create("Graphics Cheats").SetParent(parent).Content(menu => menu.List(static list =>
    {
        list.Toggle("Low Preset", GfxSettings.Preset == GfxSettings.QualityPreset.Low,
            static isOn => GfxSettings.Preset = isOn ? GfxSettings.QualityPreset.Low : GfxSettings.QualityPreset.High);
        list.Toggle("Enable DRS", GGXRenderSettings.EnableDrs, static isOn => GGXRenderSettings.EnableDrs = isOn);
        list.Slider("Resolution Scale", GGXRenderSettings.ResolutionScale, 0, 1, static value => GGXRenderSettings.ResolutionScale = value);
        list.Slider("Shadow Distance", GGXRenderSettings.ShadowDistance, 1, 500, static value => GGXRenderSettings.ShadowDistance = value)
            .SnapValue(25);
        list.Toggle("Simple Materials", GGXRenderSettings.SimpleShaders, static isOn => GGXRenderSettings.SimpleShaders = isOn);
        list.Toggle("Debug Overdraw", GGXRenderSettings.DebugOverdraw, static isOn => GGXRenderSettings.DebugOverdraw = isOn);
        list.Toggle("Null Viewport", GGXRenderSettings.NullViewport, static isOn => GGXRenderSettings.NullViewport = isOn);
        list.Toggle("No Shadows", GGXRenderSettings.NoShadows, static isOn => GGXRenderSettings.NoShadows = isOn);
        list.Toggle("No Transparent", GGXRenderSettings.DisableTransparent, static isOn => GGXRenderSettings.DisableTransparent = isOn);
        list.Toggle("No UI", GGXRenderSettings.DisableUI, static isOn => GGXRenderSettings.DisableUI = isOn);
        list.Toggle("No Draw Calls", GGXRenderSettings.DisableDrawCalls, static isOn => GGXRenderSettings.DisableDrawCalls = isOn);
        list.Toggle("Debug UI", GGXRenderSettings.DebugUi, static isOn => GGXRenderSettings.DebugUi = isOn);
    }).AlignWith(menu, 0, 60));
}
