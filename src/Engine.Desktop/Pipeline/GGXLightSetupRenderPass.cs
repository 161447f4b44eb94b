using System.Numerics;

namespace Engine.Desktop;

/// <summary>Picks the main light of a camera and tells the shaders about it. Without any visible light the old values stay.</summary>
public sealed class GGXLightSetupRenderPass
{
    public static class ShaderConstants
    {
        public static readonly int MainLightPosition = NameId.Of("_MainLightPosition");
        public static readonly int MainLightColor = NameId.Of("_MainLightColor");
        public static readonly int AdditionalLightsCount = NameId.Of("_AdditionalLightsCount");
        public static readonly int SpecCube = NameId.Of("ggx_SpecCube0");
        public static readonly int SpecCubeHdr = NameId.Of("ggx_SpecCube_HDR");
    }

    public static class ShaderKeywords
    {
        public static readonly int GGX_LIGHT_ROOM = NameId.Of("GGX_LIGHT_ROOM");
        public static readonly int AdditionalLights = NameId.Of("_ADDITIONAL_LIGHTS");
        public static readonly int AdditionalLightsVertex = NameId.Of("_ADDITIONAL_LIGHTS_VERTEX");
    }

    public void Execute(GGXRenderContext context)
    {
        context.MainLightIndex = -1;
        var lights = context.CullingResults.Lights;
        if (lights.Length == 0) return;
        var best = 0f;
        for (var index = 0; index < lights.Length; index++)
        {
            if (lights[index].IsBaked || lights[index].Kind != LightKind.Directional || lights[index].Intensity <= best) continue;
            (context.MainLightIndex, best) = (index, lights[index].Intensity);
        }

        if (context.MainLight is null) SetupNoLights(context);
        else SetupShaderConstants(context, context.MainLight);
    }

    private static void SetupNoLights(GGXRenderContext context) => SetMainLight(context.Device, new Vector4(0, 0, 0, 1), -Vector4.UnitY);

    private static void SetupShaderConstants(GGXRenderContext context, Light light)
    {
        var device = context.Device;
        SetMainLight(device, (light.Color * light.Intensity).ToVector() with { W = 1 }, new Vector4(-light.Transform.Forward, 0));
        var own = context.CameraSettings is { HackOverrideReflections: not null } settings ? settings : null;
        device.SetKeyword(ShaderKeywords.GGX_LIGHT_ROOM, own is not null);
        device.SetGlobalTexture(ShaderConstants.SpecCube, own?.HackOverrideReflections);
        device.SetGlobal(ShaderConstants.SpecCubeHdr, new Vector4(own?.HackReflectionIntensity ?? 1));
    }

    /// <summary>The position points towards the light. Shaders never get a second one.</summary>
    private static void SetMainLight(IGraphicsDevice device, Vector4 color, Vector4 position)
    {
        device.SetGlobal(ShaderConstants.MainLightColor, color);
        device.SetGlobal(ShaderConstants.MainLightPosition, position);
        device.SetGlobal(ShaderConstants.AdditionalLightsCount, Vector4.Zero);
        device.SetKeyword(ShaderKeywords.AdditionalLights, false);
        device.SetKeyword(ShaderKeywords.AdditionalLightsVertex, false);
    }
}
