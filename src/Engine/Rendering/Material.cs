using System.Runtime.InteropServices;

namespace Engine;

/// <summary>How a surface looks: a shader by name, its values, its keywords and its place in the drawing order.</summary>
public sealed class Material : Asset
{
    public const int OpaqueQueue = 2000;
    public const int TransparentQueue = 3000;

    public static readonly int ColorId = NameId.Of("_Color");
    public static readonly int MainTextureId = NameId.Of("_MainTex");

    private readonly List<int> _keywords = new(4);
    private readonly List<(int Id, bool IsOn)> _passes = [];

    public Material()
    {
    }

    public Material(string shader) => Shader = shader;

    /// <summary>Such as "lit" or "unlit"; the drawn part knows which there are.</summary>
    public string Shader = "lit";

    /// <summary>Up to 2500 counts as opaque and is drawn front to back, above that as transparent and back to front.</summary>
    public int Queue = OpaqueQueue;

    [Authored]
    public PropertySet Properties { get; private set; } = new();

    /// <summary>Name ids of the switched-on shader variants.</summary>
    public ReadOnlySpan<int> Keywords => CollectionsMarshal.AsSpan(_keywords);

    /// <summary>Changes whenever the set of keywords changes.</summary>
    public int KeywordVersion { get; private set; }

    public Color Color
    {
        get => Properties.Has(ColorId) ? Properties.GetColor(ColorId) : Color.White;
        set => Properties.SetColor(ColorId, value);
    }

    public Texture? MainTexture
    {
        get => Properties.GetTexture(MainTextureId);
        set => Properties.SetTexture(MainTextureId, value);
    }

    [Authored]
    private string[] KeywordNames
    {
        get => [.. _keywords.Select(NameId.Name)];
        set
        {
            _keywords.Clear();
            foreach (var name in value) SetKeyword(NameId.Of(name), true);
        }
    }

    public bool HasKeyword(int id) => _keywords.Contains(id);

    public void EnableKeyword(string name) => SetKeyword(NameId.Of(name), true);

    public void DisableKeyword(string name) => SetKeyword(NameId.Of(name), false);

    public void SetKeyword(int id, bool isOn)
    {
        if (_keywords.Contains(id) == isOn) return;
        if (isOn) _keywords.Add(id);
        else _keywords.Remove(id);
        KeywordVersion++;
    }

    /// <summary>Shader passes that nobody switched are as the shader wants them.</summary>
    public bool IsPassEnabled(int passId, bool otherwise = true)
    {
        foreach (var (id, isOn) in _passes)
        {
            if (id == passId) return isOn;
        }

        return otherwise;
    }

    public void SetPassEnabled(int passId, bool isOn)
    {
        _passes.RemoveAll(pass => pass.Id == passId);
        _passes.Add((passId, isOn));
    }

    public Material Copy()
    {
        var copy = new Material { Name = Name };
        copy.CopyFrom(this);
        return copy;
    }

    public void CopyFrom(Material other)
    {
        (Shader, Queue) = (other.Shader, other.Queue);
        Properties.CopyFrom(other.Properties);
        _keywords.Clear();
        _keywords.AddRange(other._keywords);
        KeywordVersion++;
        _passes.Clear();
        _passes.AddRange(other._passes);
    }
}
