using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Engine.Desktop;

/// <summary>Which shaders there are and how each of their passes is drawn. Names that nobody knows are drawn as "lit".</summary>
public static class ShaderCatalog
{
    private static readonly Dictionary<string, ShaderInfo> Shaders = Read();

    public static ShaderInfo Find(string name) => Shaders.TryGetValue(name, out var shader) ? shader : Shaders["lit"];

    /// <summary>As the shader itself is called, in whatever letters it is looked for; null for one that there is not.</summary>
    public static string? FindName(string name) =>
        Shaders.Keys.FirstOrDefault(known => known.Equals(name, StringComparison.OrdinalIgnoreCase));

    internal static string Source(string file)
    {
        using var stream = Assembly.GetExecutingAssembly().GetManifestResourceStream(file) ?? throw new FileNotFoundException(file);
        using var reader = new StreamReader(stream);
        return reader.ReadToEnd();
    }

    private static Dictionary<string, ShaderInfo> Read()
    {
        var options = new JsonSerializerOptions
        {
            PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
            ReadCommentHandling = JsonCommentHandling.Skip,
            UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
            Converters = { new JsonStringEnumConverter(JsonNamingPolicy.CamelCase) },
        };
        var described = JsonSerializer.Deserialize<Dictionary<string, ShaderText>>(Source("shaders.json"), options)!;
        return described.ToDictionary(pair => pair.Key, pair => new ShaderInfo(pair.Key, pair.Value));
    }
}

internal sealed record ShaderText(Dictionary<string, PassText> Passes, string[]? Keywords = null);

internal sealed record PassText(
    string Vertex, string Fragment, string[]? Defines = null, Blending Blend = Blending.None, Culling Cull = Culling.Back,
    bool Off = false);

public enum Blending
{
    None,
    Alpha,
    Premultiplied,
}

public enum Culling
{
    Back,
    None,
}

/// <summary>A shader as materials name it.</summary>
public sealed class ShaderInfo
{
    private readonly ShaderPass[] _passes;

    internal ShaderInfo(string name, ShaderText text)
    {
        Name = name;
        Keywords = [.. (text.Keywords ?? []).Select(NameId.Of)];
        _passes = [.. text.Passes.Select(pass => new ShaderPass(this, pass.Key, pass.Value))];
    }

    public string Name { get; }

    /// <summary>Name ids of the keywords that choose another version.</summary>
    public int[] Keywords { get; }

    public ReadOnlySpan<ShaderPass> Passes => _passes;

    /// <summary>In the order of the file; the last one beyond its end.</summary>
    public ShaderPass PassAt(int index) => _passes[Math.Clamp(index, 0, _passes.Length - 1)];

    public ShaderPass? FindPass(int id)
    {
        foreach (var pass in _passes)
        {
            if (pass.Id == id) return pass;
        }

        return null;
    }
}

/// <summary>One way to draw a surface: into the picture, into a shadow map, over the screen.</summary>
public sealed class ShaderPass
{
    internal ShaderPass(ShaderInfo shader, string name, PassText text)
    {
        Shader = shader;
        Name = name;
        Id = NameId.Of(name);
        (Vertex, Fragment, Defines) = (text.Vertex, text.Fragment, text.Defines ?? []);
        (Blend, Cull, IsOffByDefault) = (text.Blend, text.Cull, text.Off);
        HasDetail = ShaderCatalog.Source(Fragment).Contains("LESS_DETAIL", StringComparison.Ordinal);
    }

    public ShaderInfo Shader { get; }

    public string Name { get; }

    public int Id { get; }

    public string Vertex { get; }

    public string Fragment { get; }

    public string[] Defines { get; }

    public Blending Blend { get; }

    public Culling Cull { get; }

    /// <summary>There is a simpler version of it, without the detail.</summary>
    public bool HasDetail { get; }

    /// <summary>Only drawn by materials that switch it on.</summary>
    public bool IsOffByDefault { get; }
}
