using Raylib_cs;

namespace Engine.Desktop;

/// <summary>
/// The native window of a runtime: feeds its input, draws its scenes after each step, and quits it when the player closes the
/// window. It may be resized or minimised at any moment.
/// </summary>
public sealed class GameWindow : IDisposable
{
    private readonly Runtime _runtime;
    private readonly GlDevice _device;
    private readonly WindowInput _input;
    private Loudspeakers? _loudspeakers;
    private readonly ScreenFinish _finish;
    private readonly CanvasPainter _canvases;
    private readonly List<(string File, int Scale)> _wantedPictures = [];
    private Camera[] _cameras = new Camera[4];
    private Task _written = Task.CompletedTask;
    private bool _isClosed;
    private double _begun;

    /// <exception cref="NoWindowException">The machine can't show one.</exception>
    public GameWindow(Runtime runtime, string title, int width = 1280, int height = 720)
    {
        _runtime = runtime;
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        // Otherwise a minimised window holds up every frame, while its match goes on at the server.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow);
        using (var screen = X11Screen.Find())
        {
            if (screen is null) throw new NoWindowException(hasScreen: false);
            if (screen.CanDraw()) Raylib.InitWindow(width, height, title);
        }

        if (!Raylib.IsWindowReady()) throw new NoWindowException(hasScreen: true);

        Raylib.SetWindowMinSize(640, 360);
        // Escape belongs to the game.
        Raylib.SetExitKey(KeyboardKey.Null);
        _device = new GlDevice();
        if (!IsSoftwareDrawn)
        {
            Raylib.SetWindowState(ConfigFlags.VSyncHint);
            // The screen sets the pace, whichever the player moves the window to. A clock that aims no higher works against it: pictures
            // stay for one refresh and for two in turn.
            var rates = Enumerable.Range(0, Raylib.GetMonitorCount()).Select(Raylib.GetMonitorRefreshRate);
            runtime.Clock.TargetRate = rates.Append(runtime.Clock.TargetRate).Max() * 5 / 4;
        }

        _input = new WindowInput(runtime);
        _finish = new ScreenFinish(_device);
        _canvases = new CanvasPainter(runtime, _device);
        runtime.IsDrawn = true;
        Sound = new MixedSound(runtime);
        _loudspeakers = Loudspeakers.Open(Sound.Mixer);
        if (_loudspeakers is not null) runtime.Sound = Sound;
        runtime.Outside = new WindowOutside(this);
        runtime.Graphics.PipelineBuilder = asset => new GGXRenderPipeline(_device, _runtime, asset.CurrentSettings);
        (runtime.Graphics.DeviceName, runtime.Graphics.DeviceVendor) = (_device.Name, GlDevice.Vendor);
        runtime.Graphics.CopyTextureSupport = GlDevice.CopyTextureSupport;
        runtime.Graphics.DrawNow = DrawNow;
        runtime.Graphics.FindShader = ShaderCatalog.FindName;
        runtime.Graphics.ReadPixels = texture => _device.Read(_device.TargetOf(texture));
        runtime.InputPhase += BeginFrame;
        runtime.DrawPhase += Draw;
        runtime.Screen.Density = 96 * Raylib.GetWindowScaleDPI().X;
        FollowSize();
        runtime.Graphics.Pipeline ??= CreateDefaultPipeline();
        runtime.Graphics.Pipeline.CreatePipeline();
    }

    /// <summary>No graphics card does the work; quality should be chosen with care.</summary>
    public bool IsSoftwareDrawn => _device.IsSoftware;

    /// <summary>Of the last frame.</summary>
    public FrameCounts Counts => _device.Counts;

    /// <summary>Milliseconds that drawing the last frame took.</summary>
    public double DrawTime { get; private set; }

    /// <summary>Add the events here that should be heard.</summary>
    public MixedSound Sound { get; }

    /// <summary>Off while a script plays: then keyboard and mouse have no say.</summary>
    public bool TakesInput { get; set; } = true;

    /// <summary>Never draws at less than the window's size, as pictures want it.</summary>
    public bool KeepsFullSize { get; set; }

    /// <summary>Saves the next frame as a picture, so many times as wide and as high as the window.</summary>
    public void TakePicture(string file, int scale = 1) => _wantedPictures.Add((file, scale));

    /// <summary>
    /// For players: on a small screen some buttons would lie outside, where no mouse comes, and on a fine one nobody could read them.
    /// </summary>
    /// <param name="mayGrow">False where the player has chosen its size.</param>
    public void FitScreen(bool mayGrow)
    {
        var monitor = Raylib.GetCurrentMonitor();
        var (mostWidth, mostHeight) = (Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor));
        // macOS enlarges the whole window. Without a card a larger one would not move any more.
        var letters = !mayGrow || IsSoftwareDrawn || OperatingSystem.IsMacOS() ? 1 : Raylib.GetWindowScaleDPI().Y;
        var (width, height) = Fit(Raylib.GetScreenWidth(), Raylib.GetScreenHeight(), letters, mostWidth, mostHeight);
        // Zero where the screen doesn't tell.
        if (width <= 0 || height <= 0) return;
        Raylib.SetWindowSize(width, height);
        var corner = Raylib.GetMonitorPosition(monitor);
        Raylib.SetWindowPosition((int)corner.X + (mostWidth - width) / 2, (int)corner.Y + (mostHeight - height) / 2);
        // Its title would lie above the screen, or its foot under the taskbar.
        if (mostHeight - height < 120) Raylib.MaximizeWindow();
    }

    /// <param name="letters">The desktop enlarges them so much. A window grows with them while its title and a taskbar have room.</param>
    internal static (int Width, int Height) Fit(int width, int height, float letters, int mostWidth, int mostHeight)
    {
        var scale = Math.Max(1, Math.Min(letters, Math.Min((float)mostWidth / width, mostHeight / (height + 120f))));
        return (Math.Min((int)(width * scale), mostWidth), Math.Min((int)(height * scale), mostHeight));
    }

    /// <summary>Whoever calls this reads all sound from here on; the loudspeakers get no more.</summary>
    public Mixer TakeSound()
    {
        _loudspeakers?.Dispose();
        (_loudspeakers, _runtime.Sound) = (null, Sound);
        return Sound.Mixer;
    }

    public void Dispose()
    {
        if (_isClosed) return;
        _isClosed = true;
        _runtime.InputPhase -= BeginFrame;
        _runtime.DrawPhase -= Draw;
        (_runtime.Graphics.PipelineBuilder, _runtime.Graphics.DrawNow, _runtime.Graphics.ReadPixels) = (null, null, null);
        _runtime.IsDrawn = false;
        _runtime.Sound = new SilentSoundDevice();
        _runtime.Outside = new NothingOutside();
        _loudspeakers?.Dispose();
        _written.Wait();
        Raylib.CloseWindow();
    }

    private void BeginFrame()
    {
        _begun = _runtime.Clock.RealTime;
        _input.Poll();
        if (Raylib.WindowShouldClose()) Close();
        FollowSize();
        _runtime.SetPaused(Raylib.IsWindowMinimized());
        if (!TakesInput) return;
        _runtime.SetFocus(Raylib.IsWindowFocused());
        _input.Read();
    }

    /// <summary>Where the player is asked first, he sees it, wherever the window was.</summary>
    private void Close()
    {
        _runtime.Close();
        if (_runtime.IsQuitting) return;
        if (Raylib.IsWindowMinimized()) Raylib.RestoreWindow();
        Raylib.SetWindowFocused();
    }

    private void FollowSize() => _runtime.Screen.Resize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());

    private void Draw()
    {
        Sound.Update();
        var isDue = !Raylib.IsWindowMinimized() && _runtime.Clock.Frame % _runtime.Graphics.DrawInterval == 0;
        if (!isDue && _wantedPictures.Count == 0)
        {
            _device.Show();
            return;
        }

        var started = _runtime.Clock.RealTime;
        AnrProfiler.Sample("draw_enter");
        SaveLargePictures();
        Paint(1);
        if (_wantedPictures.Count > 0) Save(TakeWanted(1));
        _device.ShowLater();
        if (!CanShowLater) _device.Show();
        AnrProfiler.Sample("draw_exit");
        DrawTime = (_runtime.Clock.RealTime - started) * 1000;
    }

    private GGXRenderPipelineAsset.RenderPipelineSettings? Settings =>
        (_runtime.Graphics.Pipeline as GGXRenderPipelineAsset)?.CurrentSettings;

    /// <summary>Only where the next frame comes for certain and at once.</summary>
    private bool CanShowLater =>
        IsSoftwareDrawn && _runtime.Graphics.IsSteady && (_runtime.Clock.RealTime - _begun) * _runtime.Clock.TargetRate > 1;

    /// <summary>All that is to be seen now, so many times as large as the window.</summary>
    private void Paint(int scale)
    {
        Prepare(scale, _runtime.Tracked<SceneCover>().Length > 0).Render(CollectCameras());
        _device.Prepare(_runtime.Graphics);
        _finish.Present(Settings?.ResolutionScale ?? 1, scale);
        // A software device begins with that while the interface is prepared.
        _device.Flush();
        _canvases.Draw(scale);
    }

    private RenderPipeline Prepare(int scale = 1, bool isCovered = false)
    {
        var choices = _runtime.Graphics;
        _device.BeginFrame(_runtime.Screen.Width * scale, _runtime.Screen.Height * scale, choices, isCovered);
        foreach (var (id, texture) in choices.GlobalTextures) _device.SetGlobalTexture(id, texture);
        foreach (var (id, value) in choices.GlobalValues) _device.SetGlobal(id, value);
        foreach (var (id, isOn) in choices.GlobalKeywords) _device.SetKeyword(id, isOn);
        if (KeepsFullSize && Settings is { } settings) (settings.EnableDrs, settings.ResolutionScale) = (false, 1);
        // Somebody may have chosen another pipeline since.
        return choices.Pipeline!.Renderer ?? choices.Pipeline.CreatePipeline();
    }

    private void DrawNow(Camera camera) => Prepare().Render([camera]);

    private GGXRenderPipelineAsset CreateDefaultPipeline()
    {
        var asset = new GGXRenderPipelineAsset { Name = "Default" };
        var settings = asset.CurrentSettings;
        (settings.OverdrawOpaqueMaterial, settings.OverdrawTransparentMaterial) = (new Material("overdraw"), new Material("overdraw"));
        (settings.SimpleOpaqueMaterial, settings.SimpleTransparentMaterial) = (new Material("simple"), new Material("simple"));
        settings.BlitCopyMaterial = new Material("blit");
        if (!IsSoftwareDrawn) return asset;
        // Without a card the picture gives way before the movement does: at least 30 frames a second, or nearly what the clock allows.
        settings.EnableDrs = true;
        var most = _runtime.Clock.TargetRate is > 0 and var rate ? MathF.Min(rate, 36) : 36;
        (settings.DrsMin, settings.DrsMax, settings.DrsLimit) = (most * 0.88f, most * 0.95f, 0.5f);
        settings.ShadowMapSize = GGXRenderPipelineAsset.ShadowSize._1024;
        return asset;
    }

    private Span<Camera> CollectCameras()
    {
        var all = _runtime.Tracked<Camera>();
        if (all.Length > _cameras.Length) _cameras = new Camera[all.Length * 2];
        Array.Clear(_cameras);
        all.CopyTo(_cameras);
        return _cameras.AsSpan(0, all.Length);
    }

    /// <summary>They are drawn beside the window, which loses neither its frame nor what it draws with.</summary>
    private void SaveLargePictures()
    {
        while (_wantedPictures.Find(static wanted => wanted.Scale > 1).Scale is > 1 and var scale)
        {
            var (files, settings) = (TakeWanted(scale), Settings);
            var usual = (settings?.EnableDrs ?? false, settings?.ResolutionScale ?? 1);
            try
            {
                if (settings is not null) (settings.EnableDrs, settings.ResolutionScale) = (false, 1);
                _device.BeginPicture(_runtime.Screen.Width * scale, _runtime.Screen.Height * scale);
                Paint(scale);
                WriteLater(files, _device.Window, _device.Read(_device.Window));
            }
            finally
            {
                _device.EndPicture();
                if (settings is not null) (settings.EnableDrs, settings.ResolutionScale) = usual;
            }
        }
    }

    /// <summary>Packing so many pixels takes longer than a second, and somebody plays meanwhile.</summary>
    private void WriteLater(string[] files, RenderTarget size, byte[] pixels)
    {
        var earlier = _written;
        _written = Task.Run(async () =>
        {
            await earlier;
            foreach (var file in files)
            {
                try
                {
                    PictureFile.Write(file, size.Width, size.Height, pixels);
                }
                catch (Exception exception)
                {
                    EngineLog.Report(exception);
                }
            }
        });
    }

    /// <summary>What fails fails once, not in every frame.</summary>
    private string[] TakeWanted(int scale)
    {
        string[] files = [.. _wantedPictures.Where(wanted => wanted.Scale == scale).Select(static wanted => wanted.File)];
        _wantedPictures.RemoveAll(wanted => wanted.Scale == scale);
        return files;
    }

    private void Save(string[] files)
    {
        var pixels = _device.Read(_device.Window);
        foreach (var file in files) PictureFile.Write(file, _device.Window.Width, _device.Window.Height, pixels);
    }
}

/// <summary>Says what the machine lacks for a window.</summary>
/// <param name="hasScreen">There is a desktop, on which a <see cref="PlainWindow"/> still opens.</param>
public sealed class NoWindowException(bool hasScreen) : PlatformNotSupportedException(hasScreen
    ? "No window could be opened: it needs OpenGL 3.3, and this screen's graphics driver does not offer it."
    : $"No window could be opened: there is no screen. DISPLAY is \"{Environment.GetEnvironmentVariable("DISPLAY")}\".")
{
    public bool HasScreen => hasScreen;
}
