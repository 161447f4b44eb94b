using System.Numerics;

namespace Engine.Desktop;

/// <summary>
/// Draws the shadows of moving things into one depth texture that holds a near and a far cascade side by side, and tells the
/// shaders where to look. What stands still has a map of its own, see <see cref="StaticShadowMap"/>.
/// </summary>
public sealed class GGXShadowRenderPass
{
    public const int NumCascades = 2;

    /// <summary>From the device's clip space to texture space, for row vectors.</summary>
    private static readonly Matrix4x4 ShadowBiasMatrixOGL = Matrix4x4.CreateScale(0.5f) * Matrix4x4.CreateTranslation(0.5f, 0.5f, 0.5f);

    private static readonly Matrix4x4 ShadowBiasMatrixD3D = Matrix4x4.CreateScale(0.5f, -0.5f, 1) * Matrix4x4.CreateTranslation(
        0.5f, 0.5f, 0);

    /// <summary>Into the left and the right half of the atlas.</summary>
    private static readonly Matrix4x4[] CascadeBiasMatrix =
        [Matrix4x4.CreateScale(0.5f, 1, 1), Matrix4x4.CreateScale(0.5f, 1, 1) * Matrix4x4.CreateTranslation(0.5f, 0, 0)];

    private static readonly int CameraPositionId = NameId.Of("_CustomShadowCameraPos");
    private static readonly int DistanceId = NameId.Of("_CustomShadowDistance");
    private static readonly int MapId = NameId.Of("_CustomShadowMap0");
    private static readonly int[] MatrixIds = [NameId.Of("_CustomShadowMatrix0"), NameId.Of("_CustomShadowMatrix1")];
    private static readonly int ScaleId = NameId.Of("_CascadeScale");
    private static readonly int OffsetId = NameId.Of("_CascadeOffset");
    private static readonly int MainLightShadows = NameId.Of(ShaderNames.MainLightShadows);
    private static readonly int CascadeAtlas = NameId.Of(ShaderNames.CascadeAtlas);
    private static readonly int NoCustomShadows = NameId.Of(ShaderNames.NoCustomShadows);

    /// <summary>Where each cascade ends, as a share of the culling distance.</summary>
    private static readonly Vector4 ShadowSplitSettings = new(0.35f, 1, 0, 0);

    private readonly GraphicsChoices _choices;
    private readonly Matrix4x4[] _shadowView = new Matrix4x4[NumCascades];
    private readonly Matrix4x4[] _shadowProj = new Matrix4x4[NumCascades];
    private readonly Matrix4x4[] _cascadeBiasCache = new Matrix4x4[NumCascades];
    private readonly TargetFormat _shadowMapFormat;
    private RenderTarget? _shadowMap;
    private bool _noShadows;

    public GGXShadowRenderPass(IGraphicsDevice device, GraphicsChoices choices)
    {
        _choices = choices;
        for (var cascade = 0; cascade < NumCascades; cascade++)
            _cascadeBiasCache[cascade] = (device.IsTopDown ? ShadowBiasMatrixD3D : ShadowBiasMatrixOGL) * CascadeBiasMatrix[cascade];
        _shadowMapFormat = device.CanDrawTo(TargetFormat.ShadowMap) ? TargetFormat.ShadowMap : TargetFormat.Depth;
    }

    public static float NearCascadeDistance => ShadowSplitSettings.X;

    /// <summary>Writing it also switches the engine's own shadows, which later pipelines respect.</summary>
    public bool NoShadows
    {
        get => _noShadows;
        set
        {
            _noShadows = value;
            _choices.HasShadows = !value;
        }
    }

    /// <summary>Whether this camera gets shadows of moving things.</summary>
    public bool Setup(GGXRenderContext context)
    {
        DisableCustomShadows(context.Device);
        context.ShadowReach?.Clear();
        if (_noShadows || context.MainLight is not { } light) return false;
        if (!light.CastsShadows || light.Kind != LightKind.Directional || !context.CullingResults.HasShadowCasters) return false;
        var (near, reach) = (context.Camera.Near, context.ShadowCullingDistance);
        for (var cascade = 0; cascade < NumCascades; cascade++)
        {
            var far = ShadowSplitSettings[cascade] * reach;
            if (!ShadowProjection.TryCompute(
                context.Camera, light, near, far, (int)context.Settings.ShadowMapSize, light.ShadowNearPlane * 200,
                out _shadowView[cascade], out _shadowProj[cascade]))
            {
                return false;
            }

            near = far;
        }

        EnableCustomShadows(context.Device);
        context.ShadowReach?.TakeCasters(context.CullingResults, _shadowView[0]);
        return true;
    }

    public void Execute(GGXRenderContext context)
    {
        var device = context.Device;
        if (!_choices.HasShadows)
        {
            DisableCustomShadows(device);
            return;
        }

        var size = (int)context.Settings.ShadowMapSize;
        _shadowMap = device.TakeTarget(new TargetPlan("Shadow Atlas", size * NumCascades, size, _shadowMapFormat));
        device.SetTarget(_shadowMap);
        device.SetViewport(new Viewport(0, 0, size * NumCascades, size));
        device.Clear(false, true, Color.White);
        device.SetInvertedCulling(true);
        for (var cascade = 0; cascade < NumCascades; cascade++)
        {
            _shadowProj[cascade] = device.ToDevice(_shadowProj[cascade]);
            var map = _shadowView[cascade] * _shadowProj[cascade];
            device.SetGlobal(ShaderNames.ViewProjection, map);
            device.SetViewport(new Viewport((cascade * size) + 1, 1, size - 2, size - 2));
            context.RunCmd();
            context.DrawShadowCasters(map, cascade > 0 ? _shadowView[cascade - 1] * _shadowProj[cascade - 1] : null);
        }

        Publish(context, _shadowMap);
        device.SetInvertedCulling(false);
        context.RunCmd();
    }

    public void FinishRendering(GGXRenderContext context)
    {
        if (_shadowMap is null) return;
        context.Device.ReturnTarget(_shadowMap);
        _shadowMap = null;
    }

    public static void EnableCustomShadows(IGraphicsDevice device) => SwitchKeywords(device, true);

    public static void DisableCustomShadows(IGraphicsDevice device) => SwitchKeywords(device, false);

    private static void SwitchKeywords(IGraphicsDevice device, bool isOn)
    {
        device.SetKeyword(MainLightShadows, isOn);
        device.SetKeyword(NoCustomShadows, !isOn);
        device.SetKeyword(CascadeAtlas, isOn);
    }

    private void Publish(GGXRenderContext context, RenderTarget map)
    {
        var (device, reach) = (context.Device, context.Settings.ShadowDistance);
        device.SetGlobal(CameraPositionId, new Vector4(context.Camera.Transform.Position, 0));
        device.SetGlobal(DistanceId, new Vector4(reach * ShadowSplitSettings.X, reach * ShadowSplitSettings.Y, 1 / reach, reach));
        device.SetGlobalTexture(MapId, map);
        Span<Matrix4x4> matrices = stackalloc Matrix4x4[NumCascades];
        for (var cascade = 0; cascade < NumCascades; cascade++)
        {
            matrices[cascade] = _shadowView[cascade] * _shadowProj[cascade] * _cascadeBiasCache[cascade];
            device.SetGlobal(MatrixIds[cascade], matrices[cascade]);
        }

        PublishStep(device, matrices[0], matrices[1]);
    }

    /// <summary>
    /// Both cascades look the same way, so a place in one is a scaled and shifted place in the other. That saves shaders a matrix.
    /// </summary>
    private static void PublishStep(IGraphicsDevice device, in Matrix4x4 near, in Matrix4x4 far)
    {
        Vector3 scale = default, offset = default;
        for (var axis = 0; axis < 3; axis++)
        {
            var (from, to) = (new Vector3(near[0, axis], near[1, axis], near[2, axis]),
                new Vector3(far[0, axis], far[1, axis], far[2, axis]));
            scale[axis] = Vector3.Dot(to, from) / from.LengthSquared();
            offset[axis] = far[3, axis] - (scale[axis] * near[3, axis]);
        }

        device.SetGlobal(ScaleId, new Vector4(scale, 1));
        device.SetGlobal(OffsetId, new Vector4(offset, 0));
    }
}
