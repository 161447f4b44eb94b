using System.Numerics;
using Raylib_cs;

namespace Engine.Desktop;

/// <summary>Draws with OpenGL 3.3 into the open window.</summary>
public sealed unsafe class GlDevice : IGraphicsDevice
{
    private const int TrianglesPerFlush = 6000;

    private static readonly int ScreenPass = NameId.Of("Screen");

    private readonly GlStore _store = new();
    private readonly GlTargets _targets = new();
    private readonly GlShaders _shaders;
    private readonly GlPreparation _preparation;
    private readonly GlStream _stream;
    private readonly uint _emptyArray;
    private BlendState? _blend;
    private Culling? _cull;
    private bool _isCullingInverted;
    private bool _isCovered;
    private int _waitingTriangles;
    private bool _holdsPicture;

    /// <summary>The window must be open.</summary>
    public GlDevice()
    {
        Gl.Load();
        Name = Gl.Describe(Gl.Renderer);
        IsSoftware = Array.Exists(["llvmpipe", "softpipe", "SwiftShader"],
            painter => Name.Contains(painter, StringComparison.OrdinalIgnoreCase));
        _shaders = new GlShaders(_store, _targets, IsSoftware);
        _preparation = new GlPreparation(_store, _shaders, DrawUnseen);
        _stream = new GlStream();
        _emptyArray = Gl.New(Gl.GenVertexArrays);
    }

    public string Name { get; }

    public static string Vendor => Gl.Describe(Gl.Vendor);

    /// <summary>A driver copies between all kinds of textures, or none.</summary>
    public static CopyTextureSupport CopyTextureSupport => Gl.Offers("GL_ARB_copy_image")
        ? CopyTextureSupport.Basic | CopyTextureSupport.Copy3D | CopyTextureSupport.DifferentTypes | CopyTextureSupport.TextureToRT
            | CopyTextureSupport.RTToTexture
        : CopyTextureSupport.None;

    public bool IsSoftware { get; }

    public bool RemovesHiddenSurfaces => false;

    public bool IsTopDown => false;

    public RenderTarget Screen => _targets.Screen;

    public RenderTarget Window => _targets.Window;

    public FrameCounts Counts { get; private set; }

    /// <summary>Call before drawing a frame.</summary>
    /// <param name="isCovered">Nobody sees its scenes: they wait for their shaders.</param>
    public void BeginFrame(int width, int height, GraphicsChoices choices, bool isCovered)
    {
        _isCovered = isCovered;
        _store.MipmapLimit = choices.TextureMipmapLimit;
        _store.Anisotropy = !IsSoftware && choices.AnisotropicFiltering == AnisotropicFiltering.ForceEnable ? GlTexture.MostAnisotropy : 1;
        _store.DeleteOrphans();
        _targets.BeginFrame(width, height);
        _shaders.BeginFrame(choices);
        (Counts, _blend, _cull) = (default, null, null);
        Gl.Enable(Gl.DepthTest);
        Gl.DepthFunc(Gl.LessOrEqual);
        Gl.FrontFace(Gl.Clockwise);
        Gl.Disable(Gl.ScissorTest);
        _isCullingInverted = false;
    }

    /// <summary>
    /// What is drawn until <see cref="EndPicture"/> goes into a target of this size, which stands for the window and goes with it.
    /// </summary>
    public void BeginPicture(int width, int height) => _targets.BeginPicture(width, height);

    public void EndPicture() => _targets.EndPicture();

    /// <summary>Call after drawing the scenes of a frame.</summary>
    public void Prepare(GraphicsChoices choices)
    {
        SetTarget(Screen);
        _preparation.Update(choices);
    }

    public bool CanDrawTo(TargetFormat format) => format != TargetFormat.Rgb565;

    public RenderTarget TargetOf(RenderTexture texture) => _targets.Of(texture);

    public RenderTarget TakeTarget(in TargetPlan plan) => _targets.Take(plan);

    public void ReturnTarget(RenderTarget target) => _targets.Return((GlTarget)target);

    public void SetTarget(RenderTarget target)
    {
        if (_holdsPicture && (target == Screen || target == Window)) Show();
        Gl.BindFramebuffer(Gl.Framebuffer, ((GlTarget)target).Framebuffer);
    }

    /// <summary>
    /// The picture is complete, and comes onto the window when the next one begins. A software device still paints it: meanwhile the next
    /// frame is worked out and its shadows are prepared.
    /// </summary>
    public void ShowLater()
    {
        Flush();
        _holdsPicture = true;
    }

    /// <summary>Brings the complete picture onto the window now, if there is one.</summary>
    public void Show()
    {
        if (_holdsPicture) Raylib.SwapScreenBuffer();
        _holdsPicture = false;
    }

    public void SetViewport(Viewport viewport) => Gl.Viewport(viewport.X, viewport.Y, viewport.Width, viewport.Height);

    public void Clear(bool color, bool depth, Color value)
    {
        if (!color && !depth) return;
        Gl.ClearColor(value.R, value.G, value.B, value.A);
        Gl.DepthMask(1);
        Gl.Clear((color ? Gl.ColorBufferBit : 0) | (depth ? Gl.DepthBufferBit : 0));
        _blend = null;
    }

    /// <summary>OpenGL's depth runs from -1 to 1.</summary>
    public Matrix4x4 ToDevice(in Matrix4x4 projection)
    {
        var result = projection;
        result.M13 = (2 * projection.M13) - projection.M14;
        result.M23 = (2 * projection.M23) - projection.M24;
        result.M33 = (2 * projection.M33) - projection.M34;
        result.M43 = (2 * projection.M43) - projection.M44;
        return result;
    }

    public void SetGlobal(int id, Vector4 value) => _shaders.Globals[id].Vector = value;

    public void SetGlobal(int id, in Matrix4x4 value) => _shaders.Globals[id].Matrix = value;

    public void SetGlobal(int id, ReadOnlySpan<Vector4> values)
    {
        ref var entry = ref _shaders.Globals[id];
        if (entry.Array is null || entry.Array.Length < values.Length) entry.Array = new Vector4[values.Length];
        values.CopyTo(entry.Array);
        entry.ArrayLength = values.Length;
    }

    public void SetGlobalTexture(int id, Texture? texture) => _shaders.Globals[id].Texture = texture;

    public void SetGlobalTexture(int id, RenderTarget target) => _shaders.Globals[id].Texture = target;

    public void SetKeyword(int id, bool isOn) => _shaders.Globals[id].IsOn = isOn;

    public void SetInvertedCulling(bool isInverted)
    {
        if (_isCullingInverted == isInverted) return;
        _isCullingInverted = isInverted;
        Gl.FrontFace(isInverted ? Gl.CounterClockwise : Gl.Clockwise);
    }

    public void SetDepthBias(float slope, float units)
    {
        if (slope == 0 && units == 0)
        {
            Gl.Disable(Gl.PolygonOffsetFill);
            return;
        }

        Gl.Enable(Gl.PolygonOffsetFill);
        Gl.PolygonOffset(slope, units);
    }

    public void Draw(in DrawCall call)
    {
        var mesh = _store.Get(call.Mesh);
        var isSkinned = mesh.IsSkinned && call.Pose.Length > 0;
        var shape = isSkinned ? GlShaders.Shape.Skinned : call.Copies.Length > 0 ? GlShaders.Shape.Copies : GlShaders.Shape.Stiff;
        var version = _shaders.VersionOf(call.Pass, call.Material, shape, call.ReceivesShadows, call.ReceivesLamps, call.GivesWay);
        if (_isCovered && _preparation.Delays(call.Pass, version, call.Material, call.Mesh)) return;
        _shaders.Use(call.Pass, version);
        SetState(call.Pass, call.Material, call.HasInside);
        _shaders.Apply(call.Material.Properties, call.Block, call.World, call.Pose);
        if (call.Corners.Length > 0) mesh.Draw(call.Corners);
        else if (call.Copies.Length > 0) mesh.Draw(call.Part, call.Copies);
        else mesh.Draw(call.Part);
        var triangles = (call.Corners.Length > 0 ? call.Corners.Length : call.Part.Count) / 3 * Math.Max(1, call.Copies.Length);
        Counts = Counts.Add(triangles);
        _waitingTriangles += triangles;
        if (_waitingTriangles > TrianglesPerFlush) Flush();
    }

    public void DrawQuads(ReadOnlySpan<StreamVertex> corners, Material material, ShaderPass pass, PropertySet? block = null)
    {
        if (corners.Length == 0) return;
        _shaders.Use(pass, material);
        SetState(pass, material);
        _shaders.Apply(material.Properties, block, Matrix4x4.Identity, default);
        _stream.Draw(corners);
        Counts = Counts.Add(corners.Length / 2);
    }

    public void DrawScreen(Material material)
    {
        var pass = ShaderCatalog.Find(material.Shader).FindPass(ScreenPass)
            ?? throw new ArgumentException($"\"{material.Shader}\" has no screen pass.");
        _shaders.Use(pass, material);
        SetState(pass, material);
        _shaders.Apply(material.Properties, null, Matrix4x4.Identity, default);
        Gl.BindVertexArray(_emptyArray);
        Gl.DrawArrays(Gl.Triangles, 0, 3);
        Counts = Counts.Add(1);
    }

    public void DrawScreen(Material material, RenderTarget source)
    {
        SetGlobalTexture(Material.MainTextureId, source);
        Gl.Disable(Gl.DepthTest);
        DrawScreen(material);
        Gl.Enable(Gl.DepthTest);
        SetGlobalTexture(Material.MainTextureId, (Texture?)null);
    }

    public void SetClip(Vector4? clip)
    {
        if (clip is not { } inside)
        {
            Gl.Disable(Gl.ScissorTest);
            return;
        }

        var (x, y) = ((int)MathF.Round(inside.X), (int)MathF.Round(inside.Y));
        Gl.Enable(Gl.ScissorTest);
        Gl.Scissor(x, y, Math.Max(0, (int)MathF.Round(inside.Z) - x), Math.Max(0, (int)MathF.Round(inside.W) - y));
    }

    public void SetDepthTest(bool isOn)
    {
        if (isOn) Gl.Enable(Gl.DepthTest);
        else Gl.Disable(Gl.DepthTest);
    }

    public void Flush()
    {
        _waitingTriangles = 0;
        if (IsSoftware) Gl.Flush();
    }

    public void UpdateRows(Texture texture, int first, int end) => _store.UpdateRows(texture, first, end);

    /// <summary>The pixels of a target, bottom row first.</summary>
    public byte[] Read(RenderTarget target)
    {
        var pixels = new byte[target.Width * target.Height * 4];
        SetTarget(target);
        fixed (byte* data = pixels) Gl.ReadPixels(0, 0, target.Width, target.Height, Gl.Rgba, Gl.UnsignedByte, data);
        return pixels;
    }

    /// <summary>With all that will be set when a scene draws with this version.</summary>
    private void DrawUnseen(ShaderPass pass, int version, Material material, Mesh mesh)
    {
        _shaders.Use(pass, version);
        SetState(pass, material);
        Rehearse(_store.Get(mesh), new DrawCall
        {
            Mesh = mesh, Part = new MeshPart(0, mesh.Triangles.Length), Material = material, Pass = pass, World = Matrix4x4.Identity,
            Copies = GlShaders.ShapeOf(version) == GlShaders.Shape.Copies ? [default] : [],
        });
    }

    /// <summary>One triangle that nobody sees.</summary>
    private void Rehearse(GlMesh mesh, in DrawCall call)
    {
        _shaders.Apply(call.Material.Properties, call.Block, call.World, call.Pose);
        SetClip(Vector4.Zero);
        var part = call.Part with { Count = Math.Min(3, call.Part.Count) };
        if (call.Copies.Length > 0) mesh.Draw(part, call.Copies);
        else mesh.Draw(part);
        SetClip(null);
    }

    private void SetState(ShaderPass pass, Material material, bool hasInside = false)
    {
        SetBlend(BlendState.Of(pass.Blend, material.Properties));
        var cull = hasInside ? Culling.None : pass.Cull;
        if (_cull == cull) return;
        _cull = cull;
        if (cull == Culling.Back) Gl.Enable(Gl.CullFace);
        else Gl.Disable(Gl.CullFace);
    }

    private void SetBlend(BlendState blend)
    {
        if (_blend == blend) return;
        _blend = blend;
        Gl.DepthMask(blend.WritesDepth ? (byte)1 : (byte)0);
        if (blend is { Source: Gl.One, Destination: 0 })
        {
            Gl.Disable(Gl.Blend);
            return;
        }

        Gl.Enable(Gl.Blend);
        Gl.BlendFunc(blend.Source, blend.Destination);
    }
}

/// <summary>What a frame took.</summary>
public readonly record struct FrameCounts(int Triangles, int Calls)
{
    internal FrameCounts Add(int triangles) => new(Triangles + triangles, Calls + 1);
}
