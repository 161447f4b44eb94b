using System.Numerics;

namespace Engine.Desktop;

/// <summary>Values that hold for all shaders, by name id. Reading and writing allocate nothing once a name is known.</summary>
internal sealed class GlGlobals
{
    private Entry[] _entries = new Entry[64];

    public ref Entry this[int id]
    {
        get
        {
            if (id >= _entries.Length) Array.Resize(ref _entries, (int)BitOperations.RoundUpToPowerOf2((uint)id + 1));
            return ref _entries[id];
        }
    }

    public struct Entry
    {
        /// <summary>Null until somebody sets it.</summary>
        public Vector4? Vector;
        public Matrix4x4 Matrix;
        public Vector4[]? Array;
        public int ArrayLength;

        /// <summary>A <see cref="Engine.Texture"/> or a <see cref="GlTarget"/>.</summary>
        public object? Texture;
        public bool IsOn;
    }
}
