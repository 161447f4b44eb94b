using System.Numerics;

namespace Engine.Desktop;

/// <summary>Quads that live for one draw.</summary>
internal sealed unsafe class GlStream
{
    private readonly uint _array;
    private readonly uint _vertices;
    private readonly uint _indices;
    private int _room;

    public GlStream()
    {
        (_array, _vertices, _indices) = (Gl.New(Gl.GenVertexArrays), Gl.New(Gl.GenBuffers), Gl.New(Gl.GenBuffers));
        Gl.BindVertexArray(_array);
        Gl.BindBuffer(Gl.ArrayBuffer, _vertices);
        Attribute(0, 3, Gl.Float, 0);
        Attribute(1, 4, Gl.Float, 12);
        Attribute(2, 4, Gl.UnsignedByte, 28);
        Attribute(3, 4, Gl.Float, 32);
        MakeRoom(16384);
    }

    public void Draw(ReadOnlySpan<StreamVertex> corners)
    {
        Gl.BindVertexArray(_array);
        if (corners.Length > _room) MakeRoom(corners.Length);
        Gl.BindBuffer(Gl.ArrayBuffer, _vertices);
        // A fresh buffer, so that a draw still waiting keeps its own.
        fixed (StreamVertex* data = corners) Gl.BufferData(Gl.ArrayBuffer, corners.Length * sizeof(StreamVertex), data, Gl.StreamDraw);
        Gl.DrawElements(Gl.Triangles, corners.Length / 4 * 6, Gl.UnsignedInt, null);
    }

    private static void Attribute(uint index, int count, uint type, int offset)
    {
        Gl.VertexAttribPointer(index, count, type, type == Gl.UnsignedByte ? (byte)1 : (byte)0, sizeof(StreamVertex), (void*)(nint)offset);
        Gl.EnableVertexAttribArray(index);
    }

    private void MakeRoom(int corners)
    {
        _room = (int)BitOperations.RoundUpToPowerOf2((uint)corners);
        var indices = new uint[_room / 4 * 6];
        for (uint quad = 0; quad < _room / 4; quad++)
        {
            var (corner, index) = (quad * 4, quad * 6);
            (indices[index], indices[index + 1], indices[index + 2]) = (corner, corner + 1, corner + 2);
            (indices[index + 3], indices[index + 4], indices[index + 5]) = (corner, corner + 2, corner + 3);
        }

        Gl.BindBuffer(Gl.ElementArrayBuffer, _indices);
        fixed (uint* data = indices) Gl.BufferData(Gl.ElementArrayBuffer, indices.Length * sizeof(uint), data, Gl.StaticDraw);
    }
}
