using System.Numerics;
using ProfilingOptions = Engine.GGXRenderPipelineAsset.ProfilingOptions;

namespace Engine.Desktop;

/// <summary>
/// Draws every camera: culls, lights, casts shadows, then draws solid things, the sky and what can be seen through. At less than
/// full resolution it draws into a corner of another picture and stretches that over the target.
/// </summary>
public sealed class GGXRenderPipeline : RenderPipeline
{
    private static readonly int ViewportScaleShaderId = NameId.Of("_ViewportScale");
    private static readonly int ClearingShareId = NameId.Of("_ClearingShare");

    private static readonly int SkyRaysId = NameId.Of("_SkyRays");
    private static readonly int SkyId = NameId.Of("_Sky");
    private static readonly int SkyLightId = NameId.Of("_SkyLight");
    private static readonly int GroundLightId = NameId.Of("_GroundLight");
    private static readonly int ZenithId = NameId.Of("_Zenith");
    private static readonly int HorizonId = NameId.Of("_Horizon");
    private static readonly int SunHazeId = NameId.Of("_SunHaze");
    private static readonly Atmosphere PlainAir = new();

    private readonly GGXRenderContext _context;
    private readonly GGXLightSetupRenderPass _lightSetupRenderPass = new();
    private readonly GGXShadowRenderPass _shadowRenderPass;
    private readonly GGXOpaqueRenderPass _opaqueRenderPass;
    private readonly GGXTransparentRenderPass _transparentRenderPass;
    private readonly GGXSkyBoxRenderPass _skyBoxRenderPass = new();
    private readonly StaticShadowMap _staticShadowMap = new();
    private readonly CustomPassDrawer _customPasses = new();
    private readonly InterfaceSwitch _interfaceSwitch;
    private readonly GGXCustomRenderPass? _depthPrePass;
    private readonly GGXDynamicResolutionScaling _drs;
    private readonly Material _plainCopy = new("blit");
    private RenderTarget? _drsTarget;
    private float _desiredResolution = 1;
    private Viewport _viewportRect;

    public GGXRenderPipeline(
        IGraphicsDevice device, Runtime runtime, GGXRenderPipelineAsset.RenderPipelineSettings settings, TimeProvider? time = null)
    {
        _context = new GGXRenderContext(device, runtime, settings);
        _shadowRenderPass = new GGXShadowRenderPass(device, runtime.Graphics);
        _opaqueRenderPass = new GGXOpaqueRenderPass(settings);
        _transparentRenderPass = new GGXTransparentRenderPass(settings);
        _depthPrePass = Array.Find(settings.CustomRenderPasses ?? [], static pass => pass?.Name == GGXCustomRenderPass.DepthPrePass);
        // The pipeline runs this one itself; the ordinary dispatch must not.
        if (_depthPrePass is not null) _depthPrePass.Enabled = false;
        _drs = new GGXDynamicResolutionScaling(settings.DrsInterval, settings.DrsMin, settings.DrsMax, time)
        {
            OnIncrease = () => _desiredResolution = MathF.Min(settings.HighestResolution, _desiredResolution + settings.DrsStep),
            OnReduce = () =>
                _desiredResolution = MathF.Max(settings.DrsLimit,
                    MathF.Min(settings.HighestResolution, _desiredResolution) - settings.DrsStep),
        };
        _interfaceSwitch = new InterfaceSwitch(runtime, Has(ProfilingOptions.DisableUI));
    }

    public GGXShadowRenderPass ShadowRenderPass => _shadowRenderPass;

    public override bool NoShadows
    {
        get => _shadowRenderPass.NoShadows;
        set => _shadowRenderPass.NoShadows = value;
    }

    private GGXRenderPipelineAsset.RenderPipelineSettings Settings => _context.Settings;

    public override void Render(Span<Camera> cameras)
    {
        _drs.Update();
        if (Settings.EnableDrs) Settings.ResolutionScale = MathF.Min(Settings.HighestResolution, _desiredResolution);
        _interfaceSwitch.Update(Has(ProfilingOptions.DisableUI));
        _context.Runtime.Graphics.Announce(true);
        RenderCustomPass(RenderPassEvent.BeforeRendering);
        SortByDepth(cameras);
        foreach (var camera in cameras) RenderSingleCamera(camera);
        RenderCustomPass(RenderPassEvent.AfterRendering);
        _context.Runtime.Graphics.Announce(false);
        _context.RunCmd();
    }

    /// <summary>Depths that differ by less than 1 count as equal and keep their order.</summary>
    internal static void SortByDepth(Span<Camera> cameras)
    {
        for (var index = 1; index < cameras.Length; index++)
        {
            var camera = cameras[index];
            var place = index;
            for (; place > 0 && (int)(cameras[place - 1].Depth - camera.Depth) > 0; place--) cameras[place] = cameras[place - 1];
            cameras[place] = camera;
        }
    }

    private bool Has(ProfilingOptions option) => (Settings.ProfilingOptions & option) != 0;

    private void RenderSingleCamera(Camera camera)
    {
        _context.Camera = camera;
        _context.CameraSettings = camera.GetComponent<GGXCameraSettings>();
        if (!CullingParameters.TryGet(camera, out var parameters)) return;
        var reach = Settings.ShadowDistance;
        parameters.ShadowDistance = _context.ShadowCullingDistance =
            reach + (reach * GGXShadowRenderPass.NearCascadeDistance * MathF.Max(camera.Aspect - 1, 0) * 0.5f);
        _context.CullingResults.Cull(parameters, _context.Runtime);
        _lightSetupRenderPass.Execute(_context);
        _context.Lamps.Execute(_context);
        _staticShadowMap.Execute(_context, NoShadows);
        RenderCustomPass(RenderPassEvent.BeforeRenderingShadows);
        if (_shadowRenderPass.Setup(_context)) _shadowRenderPass.Execute(_context);
        RenderCustomPass(RenderPassEvent.AfterRenderingShadows);

        _context.Runtime.Graphics.Announce(true, camera);
        _context.PushSample(nameof(RenderSingleCamera));
        SetupCameraProperties(camera);
        if (!Has(ProfilingOptions.DisableDrawCalls)) DrawCamera(camera);
        _shadowRenderPass.FinishRendering(_context);
        _context.Runtime.Graphics.Announce(false, camera);
        _context.PopSample();
        _context.RunCmd();
    }

    private void DrawCamera(Camera camera)
    {
        _viewportRect = FindViewport(camera);
        SetupCameraTarget(camera);

        if (_depthPrePass is not null && Settings.EnablePrePass && !_context.Device.RemovesHiddenSurfaces)
            _customPasses.Execute(_depthPrePass, _context);
        RenderCustomPass(RenderPassEvent.BeforeRenderingOpaques);
        _opaqueRenderPass.Execute(_context);
        // A software device paints these while the rest is being prepared.
        _context.RunCmd();
        RenderCustomPass(RenderPassEvent.AfterRenderingOpaques);

        if (Settings.DebugRenderMode == GGXRenderPipelineAsset.DebugRenderMode.None)
        {
            RenderCustomPass(RenderPassEvent.BeforeRenderingSkybox);
            _skyBoxRenderPass.Execute(_context);
            RenderCustomPass(RenderPassEvent.AfterRenderingSkybox);
        }

        RenderCustomPass(RenderPassEvent.BeforeRenderingTransparents);
        if (!Has(ProfilingOptions.DisableTransparent)) _transparentRenderPass.Execute(_context);
        RenderCustomPass(RenderPassEvent.AfterRenderingTransparents);
        ResolveCameraTarget(camera);
    }

    private void RenderCustomPass(RenderPassEvent moment)
    {
        foreach (var pass in Settings.CustomRenderPasses ?? [])
        {
            if (pass is { Enabled: true } && pass.RenderPassEvent == moment) _customPasses.Execute(pass, _context);
        }
    }

    /// <summary>View, air and size, as shaders want to know them.</summary>
    private void SetupCameraProperties(Camera camera)
    {
        var (device, position) = (_context.Device, camera.Transform.Position);
        var (view, projection) = (camera.View, device.ToDevice(camera.Projection));
        device.SetGlobal(ShaderNames.ViewProjection, view * projection);
        device.SetGlobal(ShaderNames.CameraPosition, new Vector4(position, 1));
        device.SetGlobal(ShaderNames.Clearing, new Vector4(camera.Clearing));
        device.SetGlobal(ShaderNames.FreeSight, new Vector4(camera.FreeSight));
        // After whole thousands of seconds the patterns on water and lava are back where they began, and after nine so is the wind, almost:
        // nobody sees time begin anew.
        device.SetGlobal(ShaderNames.Time, new Vector4((float)(_context.Runtime.Clock.Time % 9000)));
        Matrix4x4.Invert(view with { M41 = 0, M42 = 0, M43 = 0 } * projection, out var rays);
        device.SetGlobal(SkyRaysId, rays);
        device.SetGlobal(ClearingShareId, Vector4.One);
        var air = _context.Runtime.Tracked<Atmosphere>() is [var first, ..] ? first : PlainAir;
        device.SetGlobalTexture(SkyId, air.Sky);
        device.SetGlobal(SkyLightId, new Vector4(air.SkyLight, 0));
        device.SetGlobal(GroundLightId, new Vector4(air.GroundLight, 0));
        device.SetGlobal(ZenithId, new Vector4(air.Zenith, 0));
        device.SetGlobal(HorizonId, new Vector4(air.Horizon, 0));
        device.SetGlobal(SunHazeId, new Vector4(air.SunHaze, air.Haze));
    }

    private Viewport FindViewport(Camera camera)
    {
        if (camera.Target is null && Has(ProfilingOptions.NullViewport)) return new Viewport(0, 0, 2, 2);
        if (camera.Target is not null || !(Settings.ResolutionScale < 1)) return PixelRect(camera);
        var screen = _context.Device.Screen;
        return new Viewport(
            0, 0, (int)MathF.Max(Settings.ResolutionScale * screen.Width, 2), (int)MathF.Max(Settings.ResolutionScale * screen.Height, 2));
    }

    /// <summary>On the screen's picture, which may be larger than the window.</summary>
    private Viewport PixelRect(Camera camera)
    {
        var size = camera.Target is null ? _context.Device.Screen : _context.Device.TargetOf(camera.Target);
        var rect = camera.Viewport * new Vector4(size.Width, size.Height, size.Width, size.Height);
        return new Viewport((int)rect.X, (int)rect.Y, (int)rect.Z, (int)rect.W);
    }

    private void SetupCameraTarget(Camera camera)
    {
        var device = _context.Device;
        if (camera.Target is { } own)
        {
            device.SetTarget(device.TargetOf(own));
        }
        else
        {
            if (_drsTarget is not null) ReleaseDrsTarget();
            if (Settings.ResolutionScale < 1)
            {
                var screen = device.Screen;
                var format = device.CanDrawTo(TargetFormat.Rgb565) ? TargetFormat.Rgb565 : TargetFormat.Color;
                _drsTarget = device.TakeTarget(new TargetPlan("DRS Target", screen.Width, screen.Height, format, HasDepth: true));
            }

            device.SetTarget(_drsTarget ?? device.Screen);
        }

        device.SetViewport(_viewportRect);
        var (width, height) = (_viewportRect.Width, _viewportRect.Height);
        device.SetGlobal(ShaderNames.ScreenSize, new Vector4(width, height, 1f / width, 1f / height));
        var isOverdraw = Settings.DebugRenderMode == GGXRenderPipelineAsset.DebugRenderMode.Overdraw;
        if (camera.Clear != CameraClear.Nothing)
            device.Clear(camera.Clear != CameraClear.Depth, true, isOverdraw ? Color.Black : camera.Background);
    }

    /// <summary>Stretches the drawn corner over the camera's part of the screen.</summary>
    private void ResolveCameraTarget(Camera camera)
    {
        if (camera.Target is not null || _drsTarget is null) return;
        var (device, rect) = (_context.Device, PixelRect(camera));
        device.SetTarget(device.Screen);
        device.SetViewport(rect);
        // Of the whole target, also for cameras that fill only a part of the screen.
        var scale = new Vector2(_viewportRect.Width / (float)_drsTarget.Width, _viewportRect.Height / (float)_drsTarget.Height);
        var material = Settings.BlitCopyMaterial ?? _plainCopy;
        material.Properties.SetVector(ViewportScaleShaderId, new Vector4(scale, 0, 0));
        device.DrawScreen(material, _drsTarget);
        _context.RunCmd();
        ReleaseDrsTarget();
    }

    private void ReleaseDrsTarget()
    {
        _context.Device.ReturnTarget(_drsTarget!);
        _drsTarget = null;
    }
}
