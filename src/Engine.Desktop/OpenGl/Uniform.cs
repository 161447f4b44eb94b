using System.Numerics;

namespace Engine.Desktop;

/// <summary>A value that a program asks for, and what it got last.</summary>
internal unsafe struct Uniform
{
    private const uint Vector2Type = 0x8B50, Vector3Type = 0x8B51, Vector4Type = 0x8B52;

    private Vector4 _last;
    private bool _isSet;

    public int Id;
    public int Location;
    public uint Type;
    public int Count;

    /// <summary>What the shader's own text gives it, for when nobody else does.</summary>
    public Vector4 Default;

    /// <summary>For textures, the place where the program looks; else -1.</summary>
    public int Slot;

    public void Set(Vector4 value)
    {
        if (_isSet && _last == value) return;
        (_isSet, _last) = (true, value);
        var data = (float*)&value;
        switch (Type)
        {
            case Gl.Float: Gl.Uniform1fv(Location, 1, data); break;
            case Vector2Type: Gl.Uniform2fv(Location, 1, data); break;
            case Vector3Type: Gl.Uniform3fv(Location, 1, data); break;
            case Vector4Type: Gl.Uniform4fv(Location, 1, data); break;
            default: Gl.Uniform1i(Location, (int)value.X); break;
        }
    }

    public readonly void SetArray(ReadOnlySpan<Vector4> values)
    {
        fixed (Vector4* data = values) Gl.Uniform4fv(Location, Math.Min(values.Length, Count), (float*)data);
    }

    public readonly void SetArray(ReadOnlySpan<float> values)
    {
        fixed (float* data = values) Gl.Uniform1fv(Location, Math.Min(values.Length, Count), data);
    }
}
