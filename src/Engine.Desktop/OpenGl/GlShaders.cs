using System.Numerics;

namespace Engine.Desktop;

/// <summary>
/// Picks the version of a shader that a draw needs and gives it its values: an object's own before its material's before those that
/// hold for all.
/// </summary>
internal sealed unsafe class GlShaders(GlStore store, GlTargets targets, bool isSoftware)
{
    private const int TextureSlots = 16;
    private const int FullDetail = 200;

    /// <summary>Bits of a version: the shape of the mesh, then one for each keyword, then the process's quality.</summary>
    private const int ShapeBits = 2, FewerWeights = 1 << 29, LessDetail = 1 << 30;

    private static readonly int WorldId = NameId.Of("_World");
    private static readonly int PoseId = NameId.Of("_Pose");
    private static readonly int CascadeKeyword = NameId.Of(ShaderNames.CascadeAtlas);
    private static readonly int StaticShadowsKeyword = NameId.Of(ShaderNames.StaticShadows);
    private static readonly int LampsKeyword = NameId.Of(ShaderNames.Lamps);
    private static readonly int VanishingKeyword = NameId.Of(ShaderNames.Vanishing);
    private static readonly int GivesWayKeyword = NameId.Of(ShaderNames.GivesWay);

    private readonly Dictionary<(ShaderPass Pass, int Version), GlProgram> _programs = [];
    private readonly uint[] _bound = new uint[TextureSlots];

    /// <summary>
    /// In a missing picture's place, and of the hides' kind: with mipmaps, and no power of two. For another kind drivers would finish the
    /// programs of creatures anew, in the middle of a fight.
    /// </summary>
    private readonly Texture _white = new(3, 3, [.. Enumerable.Repeat(byte.MaxValue, 3 * 3 * 4)]);

    private GlProgram? _program;
    private int _quality;
    private List<ShaderQuality> _qualities = [];

    public enum Shape
    {
        Stiff = 0,
        Skinned = 1,
        Copies = 2,
    }

    public GlGlobals Globals { get; } = new();

    /// <summary>Others may have used the card since the last frame.</summary>
    public void BeginFrame(GraphicsChoices choices)
    {
        Array.Clear(_bound);
        _program = null;
        _quality = BitsOf(choices.SkinWeights, choices.MaximumShaderDetail);
        _qualities = choices.Qualities;
    }

    public void Use(ShaderPass pass, Material material) => Use(pass, VersionOf(pass, material, Shape.Stiff));

    public void Use(ShaderPass pass, int version)
    {
        if (!_programs.TryGetValue((pass, version), out var program)) _programs.Add((pass, version), program = Build(pass, version));
        if (program == _program) return;
        program.Use();
        _program = program;
    }

    /// <summary>The bits of a version that stay as they are in this scene, and those that change from draw to draw.</summary>
    public (int Steady, int Changing) VersionsOf(ShaderPass pass, Material material, Shape shape)
    {
        var changing = 0;
        for (var index = 0; index < pass.Shader.Keywords.Length; index++)
        {
            var keyword = pass.Shader.Keywords[index];
            if (keyword == VanishingKeyword || keyword == CascadeKeyword || keyword == LampsKeyword || keyword == GivesWayKeyword)
                changing |= 1 << (index + ShapeBits);
        }

        return IsDepthOnly(pass) ? (VersionOf(pass, material, shape), 0) : (VersionOf(pass, material, shape) & ~changing, changing);
    }

    /// <summary>
    /// A lamp seldom shines on what burns in or gives way, nor into a shadow. On a card shadows fall on everything, and don't count.
    /// </summary>
    public bool IsUsual(ShaderPass pass, int chosen)
    {
        if (!isSoftware) chosen &= ~BitOf(CascadeKeyword);
        var lamps = BitOf(LampsKeyword);
        return (chosen & lamps) == 0 || chosen == lamps;

        int BitOf(int keyword) => Array.IndexOf(pass.Shader.Keywords, keyword) is >= 0 and var index ? 1 << (index + ShapeBits) : 0;
    }

    /// <summary>What stands in a version's place at each quality of the process.</summary>
    public IEnumerable<int> AtEachQuality(ShaderPass pass, int version)
    {
        foreach (var quality in _qualities)
        {
            // Where shadows are off nobody knows yet what will lie in one.
            yield return Translate(pass, version, quality, false);
            yield return Translate(pass, version, quality, true);
        }
    }

    public static Shape ShapeOf(int version) => (Shape)(version & 3);

    /// <summary>False where it was there already.</summary>
    public bool TryBuild(ShaderPass pass, int version)
    {
        if (_programs.ContainsKey((pass, version))) return false;
        _programs.Add((pass, version), Build(pass, version));
        _program = null;
        return true;
    }

    public void Apply(PropertySet material, PropertySet? block, in Matrix4x4 world, ReadOnlySpan<Vector4> pose)
    {
        foreach (ref var uniform in _program!.Uniforms.AsSpan())
        {
            if (uniform.Id == WorldId)
            {
                fixed (Matrix4x4* value = &world) Gl.UniformMatrix4fv(uniform.Location, 1, 0, (float*)value);
            }
            else if (uniform.Id == PoseId)
            {
                uniform.SetArray(pose);
            }
            else if ((block is not null && TryFind(block, uniform.Id, out var found)) || TryFind(material, uniform.Id, out found))
            {
                Apply(ref uniform, found);
            }
            else
            {
                Apply(ref uniform, ref Globals[uniform.Id]);
            }
        }
    }

    private static int Translate(ShaderPass pass, int version, ShaderQuality quality, bool isShadowed)
    {
        version = (version & ~(FewerWeights | LessDetail))
            | (BitsOf(quality.SkinWeights, quality.MaximumShaderDetail) & BitsThatMatter(pass, ShapeOf(version)));
        if (IsDepthOnly(pass)) return version;
        for (var index = 0; index < pass.Shader.Keywords.Length; index++)
        {
            var (keyword, bit) = (pass.Shader.Keywords[index], 1 << (index + ShapeBits));
            if (keyword == StaticShadowsKeyword) version = quality.HasShadows ? version | bit : version & ~bit;
            if (keyword == CascadeKeyword) version = quality.HasShadows && isShadowed ? version | bit : version & ~bit;
        }

        return version;
    }

    private static int BitsOf(int skinWeights, int shaderDetail) =>
        (skinWeights < 3 ? FewerWeights : 0) | (shaderDetail < FullDetail ? LessDetail : 0);

    private static int BitsThatMatter(ShaderPass pass, Shape shape) =>
        (shape == Shape.Skinned ? FewerWeights : 0) | (pass.HasDetail ? LessDetail : 0);

    /// <summary>No keyword changes what such a pass draws.</summary>
    public static bool IsDepthOnly(ShaderPass pass) => pass.Fragment == "depth.frag";

    public int VersionOf(
        ShaderPass pass, Material material, Shape shape, bool receivesShadows = false, bool receivesLamps = false, bool givesWay = false)
    {
        var keywords = IsDepthOnly(pass) ? [] : pass.Shader.Keywords;
        var version = (int)shape | (_quality & BitsThatMatter(pass, shape));
        for (var index = 0; index < keywords.Length; index++)
        {
            var keyword = keywords[index];
            if ((keyword == CascadeKeyword && !receivesShadows) || (keyword == LampsKeyword && !receivesLamps)) continue;
            var isOn = keyword == GivesWayKeyword ? givesWay : Globals[keyword].IsOn || material.HasKeyword(keyword);
            if (isOn) version |= 1 << (index + ShapeBits);
        }

        return version;
    }

    private static GlProgram Build(ShaderPass pass, int version)
    {
        var defines = ShapeOf(version) switch { Shape.Skinned => "#define SKINNED\n", Shape.Copies => "#define INSTANCED\n", _ => "" };
        if ((version & FewerWeights) != 0) defines += "#define FEWER_WEIGHTS\n";
        if ((version & LessDetail) != 0) defines += "#define LESS_DETAIL\n";
        for (var index = 0; index < pass.Shader.Keywords.Length; index++)
        {
            if ((version & (1 << (index + ShapeBits))) != 0) defines += $"#define {NameId.Name(pass.Shader.Keywords[index])}\n";
        }

        return new GlProgram(pass, defines);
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
        else if (value.Data is float[] numbers) uniform.SetArray(numbers);
        else if (value.Data is Vector4[] vectors) uniform.SetArray(vectors);
        else if (value.Data is null) uniform.Set(value.Vector);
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
            uniform.SetArray(value.Array.AsSpan(0, value.ArrayLength));
        }
        else
        {
            uniform.Set(value.Vector ?? uniform.Default);
        }
    }

    private void Bind(int slot, object? texture)
    {
        var id = texture switch
        {
            GlTarget target => target.TextureId,
            RenderTexture camera => targets.Find(camera)?.TextureId ?? store.Get(_white),
            Texture picture => store.Get(picture),
            _ => store.Get(_white),
        };
        if (_bound[slot] == id) return;
        _bound[slot] = id;
        Gl.ActiveTexture(Gl.Texture0 + (uint)slot);
        Gl.BindTexture(Gl.Texture2D, id);
    }
}
