using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine.Desktop;

/// <summary>Draws with OpenGL 3.3 into the open window.</summary>
public sealed unsafe class GlDevice : IGraphicsDevice
{
    private const int TextureSlots = 16;
    private const int IdleFrames = 120;
    private const int TrianglesPerFlush = 6000;
    private const int FullDetail = 200;

    /// <summary>Bits of a program's version above those of its keywords.</summary>
    private const int FewerWeights = 1 << 29, LessDetail = 1 << 30;

    private static readonly int WorldId = NameId.Of("_World");
    private static readonly int PoseId = NameId.Of("_Pose");
    private static readonly int MainTextureId = Material.MainTextureId;
    private static readonly int CascadeKeyword = NameId.Of(ShaderNames.CascadeAtlas);
    private static readonly int LampsKeyword = NameId.Of(ShaderNames.Lamps);
    private static readonly int ScreenPass = NameId.Of("Screen");

    private readonly GlStore _store = new();
    private readonly GlGlobals _globals = new();
    private readonly Dictionary<(ShaderPass Pass, int Version), GlProgram> _programs = [];
    private readonly List<GlTarget> _idleTargets = [];
    private readonly ConditionalWeakTable<RenderTexture, GlTarget> _cameraTargets = [];
    private readonly uint[] _bound = new uint[TextureSlots];
    private readonly GlStream _stream;
    private readonly uint _emptyArray;
    private readonly Texture _white = new(1, 1, [255, 255, 255, 255]);
    private GlTarget _screen = new(1, 1);
    private GlTarget _window = new(1, 1);
    private GlProgram? _program;
    private BlendState? _blend;
    private Culling? _cull;
    private bool _isCullingInverted;
    private int _waitingTriangles;
    private int _quality;

    /// <summary>The window must be open.</summary>
    public GlDevice()
    {
        Gl.Load();
        IsSoftware = Gl.DeviceName() is var name && (name.Contains("llvmpipe", StringComparison.OrdinalIgnoreCase)
            || name.Contains("softpipe", StringComparison.OrdinalIgnoreCase) || name.Contains("SwiftShader", StringComparison.OrdinalIgnoreCase));
        _stream = new GlStream();
        _emptyArray = Gl.New(Gl.GenVertexArrays);
        // Values that no material sets are 0, but for these.
        foreach (var value in (ReadOnlySpan<string>)[
            "_Color", "_TeamColor", "_HideArea", "_ScaleSize", "_BaseColor", "_Alpha", "_ProjectionAlpha", "_IndicatorLevel", "_IndicatorColor",
            "_SectorProjectionColor", "_SectorMaxRadius", "_SafeZoneCrossingColor", "_GridColor", "_LineColor", "_LifeLevel", "_LifeAlpha",
            "_FresnelColor", "_DissolveColor", "_OuterCut"])
        {
            SetGlobal(NameId.Of(value), Vector4.One);
        }

    }

    /// <summary>No card does the work, so every pixel counts.</summary>
    public bool IsSoftware { get; }

    public bool RemovesHiddenSurfaces => false;

    public bool IsTopDown => false;

    public RenderTarget Screen => _screen;

    public RenderTarget Window => _window;

    public FrameCounts Counts { get; private set; }

    /// <summary>Call before drawing a frame.</summary>
    public void BeginFrame(int width, int height, GraphicsChoices choices)
    {
        _store.MipmapLimit = choices.TextureMipmapLimit;
        _quality = (choices.SkinWeights < 3 ? FewerWeights : 0) | (choices.MaximumShaderDetail < FullDetail ? LessDetail : 0);
        _store.DeleteOrphans();
        Counts = default;
        if (_screen.Width != width || _screen.Height != height)
        {
            if (_screen.Framebuffer != 0) _screen.Delete();
            _screen = new GlTarget(new TargetPlan("Screen", width, height, TargetFormat.Color, HasDepth: true));
            _window = new GlTarget(width, height);
        }

        for (var index = _idleTargets.Count - 1; index >= 0; index--)
        {
            if (++_idleTargets[index].Idle < IdleFrames) continue;
            _idleTargets[index].Delete();
            _idleTargets.RemoveAt(index);
        }

        // Raylib may have used the card in between.
        ForgetState();
        Gl.Enable(Gl.DepthTest);
        Gl.DepthFunc(Gl.LessOrEqual);
        Gl.FrontFace(Gl.Clockwise);
        Gl.Disable(Gl.ScissorTest);
        _isCullingInverted = false;
    }

    public bool CanDrawTo(TargetFormat format) => format != TargetFormat.Rgb565;

    public RenderTarget TargetOf(RenderTexture texture)
    {
        if (_cameraTargets.TryGetValue(texture, out var target) && target.Width == texture.Width && target.Height == texture.Height) return target;
        target?.Delete();
        target = new GlTarget(new TargetPlan(texture.Name, texture.Width, texture.Height, TargetFormat.Color, HasDepth: true));
        _cameraTargets.AddOrUpdate(texture, target);
        return target;
    }

    public RenderTarget TakeTarget(in TargetPlan plan)
    {
        for (var index = _idleTargets.Count - 1; index >= 0; index--)
        {
            var idle = _idleTargets[index];
            if (idle.Plan != plan) continue;
            _idleTargets.RemoveAt(index);
            return idle;
        }

        return new GlTarget(plan);
    }

    public void ReturnTarget(RenderTarget target)
    {
        var returned = (GlTarget)target;
        returned.Idle = 0;
        _idleTargets.Add(returned);
    }

    public void SetTarget(RenderTarget target) => Gl.BindFramebuffer(Gl.Framebuffer, ((GlTarget)target).Framebuffer);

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

    public void SetGlobal(int id, Vector4 value) => _globals[id].Vector = value;

    public void SetGlobal(int id, in Matrix4x4 value) => _globals[id].Matrix = value;

    public void SetGlobal(int id, ReadOnlySpan<Vector4> values)
    {
        ref var entry = ref _globals[id];
        if (entry.Array is null || entry.Array.Length < values.Length) entry.Array = new Vector4[values.Length];
        values.CopyTo(entry.Array);
        entry.ArrayLength = values.Length;
    }

    public void SetGlobalTexture(int id, Texture? texture) => _globals[id].Texture = texture;

    public void SetGlobalTexture(int id, RenderTarget target) => _globals[id].Texture = target;

    public void SetKeyword(int id, bool isOn) => _globals[id].IsOn = isOn;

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
        var version = isSkinned ? 1 : call.Copies.Length > 0 ? 2 : 0;
        Use(call.Pass, call.Material, version, call.ReceivesShadows, call.ReceivesLamps);
        Apply(call.Material.Properties, call.Block, call.World, call.Pose);
        if (call.Copies.Length > 0) mesh.Draw(call.Part, call.Copies);
        else mesh.Draw(call.Part);
        var triangles = call.Part.Count / 3 * Math.Max(1, call.Copies.Length);
        Counts = Counts.Add(triangles);
        // A software device starts to paint only when told so; then it paints while the next triangles are prepared.
        _waitingTriangles += triangles;
        if (IsSoftware && _waitingTriangles > TrianglesPerFlush) Flush();
    }

    public void DrawQuads(ReadOnlySpan<StreamVertex> corners, Material material, ShaderPass pass, PropertySet? block = null)
    {
        if (corners.Length == 0) return;
        Use(pass, material, 0);
        Apply(material.Properties, block, Matrix4x4.Identity, default);
        _stream.Draw(corners);
        Counts = Counts.Add(corners.Length / 2);
    }

    public void DrawScreen(Material material)
    {
        var pass = ShaderCatalog.Find(material.Shader).FindPass(ScreenPass) ?? throw new ArgumentException($"\"{material.Shader}\" has no screen pass.");
        Use(pass, material, 0);
        Apply(material.Properties, null, Matrix4x4.Identity, default);
        Gl.BindVertexArray(_emptyArray);
        Gl.DrawArrays(Gl.Triangles, 0, 3);
        Counts = Counts.Add(1);
    }

    public void DrawScreen(Material material, RenderTarget source)
    {
        SetGlobalTexture(MainTextureId, source);
        Gl.Disable(Gl.DepthTest);
        DrawScreen(material);
        Gl.Enable(Gl.DepthTest);
        SetGlobalTexture(MainTextureId, (Texture?)null);
    }

    /// <summary>Leaves pixels outside a rectangle (left, bottom, right, top) as they are; null for the whole target.</summary>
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
        Gl.Flush();
    }

    /// <summary>The pixels of a target, bottom row first.</summary>
    public byte[] Read(RenderTarget target)
    {
        var pixels = new byte[target.Width * target.Height * 4];
        SetTarget(target);
        fixed (byte* data = pixels) Gl.ReadPixels(0, 0, target.Width, target.Height, Gl.Rgba, Gl.UnsignedByte, data);
        return pixels;
    }

    private void ForgetState()
    {
        Array.Clear(_bound);
        (_program, _blend, _cull) = (null, null, null);
    }

    private void Use(ShaderPass pass, Material material, int shape, bool receivesShadows = false, bool receivesLamps = false)
    {
        var keywords = pass.Shader.Keywords;
        var version = shape | _quality;
        for (var index = 0; index < keywords.Length; index++)
        {
            var keyword = keywords[index];
            if ((keyword == CascadeKeyword && !receivesShadows) || (keyword == LampsKeyword && !receivesLamps)) continue;
            if (_globals[keyword].IsOn || material.HasKeyword(keyword)) version |= 4 << index;
        }

        if (!_programs.TryGetValue((pass, version), out var program)) program = Build(pass, version);
        if (program != _program)
        {
            program.Use();
            _program = program;
        }

        SetBlend(BlendState.Of(pass.Blend, material.Properties));
        if (_cull == pass.Cull) return;
        _cull = pass.Cull;
        if (pass.Cull == Culling.Back) Gl.Enable(Gl.CullFace);
        else Gl.Disable(Gl.CullFace);
    }

    private GlProgram Build(ShaderPass pass, int version)
    {
        var defines = (version & 3) switch { 1 => "#define SKINNED\n", 2 => "#define INSTANCED\n", _ => "" };
        if ((version & FewerWeights) != 0) defines += "#define FEWER_WEIGHTS\n";
        if ((version & LessDetail) != 0) defines += "#define LESS_DETAIL\n";
        for (var index = 0; index < pass.Shader.Keywords.Length; index++)
        {
            if ((version & (4 << index)) != 0) defines += $"#define {NameId.Name(pass.Shader.Keywords[index])}\n";
        }

        var program = new GlProgram(pass, defines);
        _program = null;
        _programs.Add((pass, version), program);
        return program;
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

    private void Apply(PropertySet material, PropertySet? block, in Matrix4x4 world, ReadOnlySpan<Vector4> pose)
    {
        var uniforms = _program!.Uniforms;
        for (var index = 0; index < uniforms.Length; index++)
        {
            ref var uniform = ref uniforms[index];
            if (uniform.Id == WorldId)
            {
                fixed (Matrix4x4* value = &world) Gl.UniformMatrix4fv(uniform.Location, 1, 0, (float*)value);
            }
            else if (uniform.Id == PoseId)
            {
                fixed (Vector4* value = pose) Gl.Uniform4fv(uniform.Location, Math.Min(pose.Length, uniform.Count), (float*)value);
            }
            else if ((block is not null && TryFind(block, uniform.Id, out var found)) || TryFind(material, uniform.Id, out found))
            {
                Apply(ref uniform, found);
            }
            else
            {
                Apply(ref uniform, ref _globals[uniform.Id]);
            }
        }
    }

    private static bool TryFind(PropertySet set, int id, out PropertyValue value)
    {
        foreach (ref readonly var candidate in set.Values)
        {
            if (candidate.Id != id) continue;
            value = candidate;
            return true;
        }

        value = default;
        return false;
    }

    private void Apply(ref Uniform uniform, in PropertyValue value)
    {
        if (uniform.Slot >= 0) Bind(uniform.Slot, value.Data);
        else if (value.Data is Matrix4x4 matrix) Gl.UniformMatrix4fv(uniform.Location, 1, 0, (float*)&matrix);
        else if (value.Data is float[] numbers) SetArray(uniform, numbers);
        else if (value.Data is Vector4[] vectors) SetArray(uniform, vectors, vectors.Length);
        else if (value.Data is null) SetVector(ref uniform, value.Vector);
    }

    private void Apply(ref Uniform uniform, ref GlGlobals.Entry value)
    {
        if (uniform.Slot >= 0)
        {
            Bind(uniform.Slot, value.Texture);
        }
        else if (uniform.Type == Gl.FloatMatrix4)
        {
            fixed (Matrix4x4* matrix = &value.Matrix) Gl.UniformMatrix4fv(uniform.Location, 1, 0, (float*)matrix);
        }
        else if (uniform.Count > 1)
        {
            SetArray(uniform, value.Array, value.ArrayLength);
        }
        else
        {
            SetVector(ref uniform, value.Vector);
        }
    }

    private static void SetArray(in Uniform uniform, Vector4[]? values, int length)
    {
        if (values is null) return;
        fixed (Vector4* data = values) Gl.Uniform4fv(uniform.Location, Math.Min(length, uniform.Count), (float*)data);
    }

    private static void SetArray(in Uniform uniform, float[] values)
    {
        fixed (float* data = values) Gl.Uniform1fv(uniform.Location, Math.Min(values.Length, uniform.Count), data);
    }

    private static void SetVector(ref Uniform uniform, Vector4 value)
    {
        if (uniform.IsSet && uniform.Last == value) return;
        (uniform.IsSet, uniform.Last) = (true, value);
        var data = (float*)&value;
        switch (uniform.Type)
        {
            case Gl.Float: Gl.Uniform1fv(uniform.Location, 1, data); break;
            case 0x8B50: Gl.Uniform2fv(uniform.Location, 1, data); break;
            case 0x8B51: Gl.Uniform3fv(uniform.Location, 1, data); break;
            case 0x8B52: Gl.Uniform4fv(uniform.Location, 1, data); break;
            default: Gl.Uniform1i(uniform.Location, (int)value.X); break;
        }
    }

    private void Bind(int slot, object? texture)
    {
        var id = texture switch
        {
            GlTarget target => target.TextureId,
            RenderTexture camera => _cameraTargets.TryGetValue(camera, out var drawn) ? drawn.TextureId : _store.Get(_white),
            Texture picture => _store.Get(picture),
            _ => _store.Get(_white),
        };
        if (_bound[slot] == id) return;
        _bound[slot] = id;
        Gl.ActiveTexture(Gl.Texture0 + (uint)slot);
        Gl.BindTexture(Gl.Texture2D, id);
    }
}

/// <summary>What a frame took.</summary>
public readonly record struct FrameCounts(int Triangles, int Calls)
{
    internal FrameCounts Add(int triangles) => new(Triangles + triangles, Calls + 1);
}
