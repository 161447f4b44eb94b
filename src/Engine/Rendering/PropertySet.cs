using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

public enum PropertyKind
{
    Float,
    Int,
    Vector,
    Color,
    Texture,
    FloatArray,
    VectorArray,
}

/// <summary>One named value for a shader. Numbers lie in <see cref="Vector"/>, everything larger in <see cref="Data"/>.</summary>
public readonly record struct PropertyValue(int Id, PropertyKind Kind, Vector4 Vector, object? Data = null);

/// <summary>
/// Values for shaders by name id: a material's own, or those one renderer puts over its materials. Names that no shader knows are
/// kept without effect.
/// </summary>
public sealed class PropertySet : IReadsContent
{
    /// <summary>Many sets are first written in the middle of a fight.</summary>
    private const int Room = 8;

    private readonly List<PropertyValue> _values = new(Room);

    /// <summary>In the order of their first use; few enough to search in a row.</summary>
    public ReadOnlySpan<PropertyValue> Values => CollectionsMarshal.AsSpan(_values);

    /// <summary>Rises with every change: who keeps a copy sees by it that it is old.</summary>
    public int Version { get; private set; }

    public bool Has(int id) => IndexOf(id) >= 0;

    public float GetFloat(int id) => Get(id).Vector.X;

    public int GetInt(int id) => (int)Get(id).Vector.X;

    public Vector4 GetVector(int id) => Get(id).Vector;

    public Color GetColor(int id) => Color.FromVector(Get(id).Vector);

    public Texture? GetTexture(int id) => Get(id).Data as Texture;

    public void SetFloat(int id, float value) => Set(new PropertyValue(id, PropertyKind.Float, new Vector4(value, 0, 0, 0)));

    public void SetInt(int id, int value) => Set(new PropertyValue(id, PropertyKind.Int, new Vector4(value, 0, 0, 0)));

    public void SetVector(int id, Vector4 value) => Set(new PropertyValue(id, PropertyKind.Vector, value));

    public void SetColor(int id, Color value) => Set(new PropertyValue(id, PropertyKind.Color, value.ToVector()));

    public void SetTexture(int id, Texture? value) => Set(new PropertyValue(id, PropertyKind.Texture, default, value));

    /// <summary>The array is kept, not copied.</summary>
    public void SetFloatArray(int id, float[] value) => Set(new PropertyValue(id, PropertyKind.FloatArray, default, value));

    /// <summary>The array is kept, not copied.</summary>
    public void SetVectorArray(int id, Vector4[] value) => Set(new PropertyValue(id, PropertyKind.VectorArray, default, value));

    public void Set(in PropertyValue value)
    {
        var index = IndexOf(value.Id);
        if (index < 0) _values.Add(value);
        else if (value.Data is null && _values[index] == value) return;
        else _values[index] = value;
        Version++;
    }

    /// <summary>Makes room ahead, for more values than usual.</summary>
    public void Reserve(int count) => _values.EnsureCapacity(count);

    public void CopyFrom(PropertySet other)
    {
        _values.Clear();
        _values.AddRange(other._values);
        Version++;
    }

    public void Clear()
    {
        if (_values.Count == 0) return;
        _values.Clear();
        Version++;
    }

    /// <summary>A number, an array of numbers, "#colour", or a picture's file name for each property.</summary>
    void IReadsContent.Read(ContentNode node, ContentReader reader)
    {
        if (node.Kind != ContentKind.Object) reader.Report(node, $"wants an object, not {node}");
        foreach (var (name, value) in node.Members)
        {
            var id = NameId.Of(name);
            if (value.TryNumber(out var number)) SetFloat(id, (float)number);
            else if (value.Kind == ContentKind.Text && !value.Text.StartsWith('#')) SetTexture(id, reader.Read<Texture>(value, name));
            else if (value.Kind == ContentKind.Text || value.Items.Count == 3) SetColor(id, reader.Read<Color>(value, name));
            else SetVector(id, reader.Read<Vector4>(value, name));
        }
    }

    private PropertyValue Get(int id)
    {
        var index = IndexOf(id);
        return index >= 0 ? _values[index] : default;
    }

    private int IndexOf(int id)
    {
        for (var index = 0; index < _values.Count; index++)
        {
            if (_values[index].Id == id) return index;
        }

        return -1;
    }
}
