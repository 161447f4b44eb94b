using System.Collections.Concurrent;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Desktop;

/// <summary>Vertices and indices on the card, with room for the copies of instanced draws.</summary>
internal sealed unsafe class GlMesh(ConcurrentQueue<Action> orphans)
{
    /// <summary>White, without a share of team paint.</summary>
    private const uint PlainColor = 0x00FFFFFF;

    /// <summary>Slightly glossy and open to the sky.</summary>
    private const uint PlainSurface = 0xFF003300;

    private uint _array;
    private uint _vertices;
    private uint _indices;
    private uint _copies;
    private uint _chosen;
    private int _copyRoom;
    private bool _hasWideIndices;

    ~GlMesh()
    {
        var (array, vertices, indices, copies, chosen) = (_array, _vertices, _indices, _copies, _chosen);
        if (array == 0) return;
        orphans.Enqueue(() =>
        {
            Gl.End(Gl.DeleteVertexArrays, array);
            Gl.End(Gl.DeleteBuffers, vertices);
            Gl.End(Gl.DeleteBuffers, indices);
            Gl.End(Gl.DeleteBuffers, copies);
            Gl.End(Gl.DeleteBuffers, chosen);
        });
    }

    public int Version { get; private set; } = -1;

    public bool IsSkinned { get; private set; }

    public void Load(Mesh mesh)
    {
        if (_array == 0) (_array, _vertices, _indices) = (Gl.New(Gl.GenVertexArrays), Gl.New(Gl.GenBuffers), Gl.New(Gl.GenBuffers));

        Version = mesh.Version;
        IsSkinned = mesh.Weights.Length > 0;
        Gl.BindVertexArray(_array);
        Gl.BindBuffer(Gl.ArrayBuffer, _vertices);
        var packed = Pack(mesh);
        fixed (Packed* data = packed) Gl.BufferData(Gl.ArrayBuffer, packed.Length * sizeof(Packed), data, Gl.StaticDraw);
        Attribute(0, 3, Gl.Float, false, 0);
        Attribute(1, 3, Gl.Float, false, 12);
        Attribute(2, 4, Gl.UnsignedByte, true, 24);
        Attribute(3, 4, Gl.UnsignedByte, true, 28);
        Attribute(4, 4, Gl.UnsignedByte, false, 32);
        Attribute(5, 4, Gl.UnsignedByte, true, 36);
        Attribute(8, 2, Gl.Float, false, 40);

        Gl.BindBuffer(Gl.ElementArrayBuffer, _indices);
        _hasWideIndices = mesh.Positions.Length > ushort.MaxValue;
        if (_hasWideIndices)
        {
            fixed (int* data = mesh.Triangles)
            {
                Gl.BufferData(
                    Gl.ElementArrayBuffer, mesh.Triangles.Length * sizeof(int), data, Gl.StaticDraw);
            }
            return;
        }

        var narrow = Array.ConvertAll(mesh.Triangles, static index => (ushort)index);
        fixed (ushort* data = narrow) Gl.BufferData(Gl.ElementArrayBuffer, narrow.Length * sizeof(ushort), data, Gl.StaticDraw);
    }

    public void Draw(MeshPart part)
    {
        Gl.BindVertexArray(_array);
        Gl.DrawElements(Gl.Triangles, part.Count, IndexType, IndexOffset(part));
    }

    /// <summary>Only these triangles of the mesh.</summary>
    public void Draw(ReadOnlySpan<int> corners)
    {
        Gl.BindVertexArray(_array);
        if (_chosen == 0) _chosen = Gl.New(Gl.GenBuffers);
        Gl.BindBuffer(Gl.ElementArrayBuffer, _chosen);
        // A fresh buffer, so that a draw still waiting keeps its own.
        fixed (int* data = corners) Gl.BufferData(Gl.ElementArrayBuffer, corners.Length * sizeof(int), data, Gl.StreamDraw);
        Gl.DrawElements(Gl.Triangles, corners.Length, Gl.UnsignedInt, null);
        Gl.BindBuffer(Gl.ElementArrayBuffer, _indices);
    }

    public void Draw(MeshPart part, ReadOnlySpan<MeshCopy> copies)
    {
        Gl.BindVertexArray(_array);
        if (copies.Length > _copyRoom) MakeRoom(copies.Length);
        Gl.BindBuffer(Gl.ArrayBuffer, _copies);
        // A fresh buffer, so that a draw still waiting keeps its own.
        Gl.BufferData(Gl.ArrayBuffer, _copyRoom * sizeof(MeshCopy), null, Gl.StreamDraw);
        fixed (MeshCopy* data = copies) Gl.BufferSubData(Gl.ArrayBuffer, 0, copies.Length * sizeof(MeshCopy), data);
        Gl.DrawElementsInstanced(Gl.Triangles, part.Count, IndexType, IndexOffset(part), copies.Length);
    }

    private uint IndexType => _hasWideIndices ? Gl.UnsignedInt : Gl.UnsignedShort;

    private void* IndexOffset(MeshPart part) => (void*)(nint)(part.First * (_hasWideIndices ? sizeof(int) : sizeof(ushort)));

    private void MakeRoom(int copies)
    {
        _copyRoom = (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(copies, 16));
        if (_copies == 0) _copies = Gl.New(Gl.GenBuffers);
        Gl.BindBuffer(Gl.ArrayBuffer, _copies);
        for (uint place = 0; place < 2; place++)
        {
            Gl.VertexAttribPointer(6 + place, 4, Gl.Float, 0, sizeof(MeshCopy), (void*)(nint)(place * 16));
            Gl.EnableVertexAttribArray(6 + place);
            Gl.VertexAttribDivisor(6 + place, 1);
        }
    }

    private static void Attribute(uint index, int count, uint type, bool isShare, int offset)
    {
        Gl.VertexAttribPointer(index, count, type, isShare ? (byte)1 : (byte)0, sizeof(Packed), (void*)(nint)offset);
        Gl.EnableVertexAttribArray(index);
    }

    private static Packed[] Pack(Mesh mesh)
    {
        var packed = new Packed[mesh.Positions.Length];
        for (var index = 0; index < packed.Length; index++)
        {
            packed[index] = new Packed(
                mesh.Positions[index],
                mesh.Normals.Length > 0 ? mesh.Normals[index] : Vector3.UnitY,
                mesh.Colors.Length > 0 ? mesh.Colors[index] : PlainColor,
                mesh.Surfaces.Length > 0 ? mesh.Surfaces[index] : PlainSurface,
                mesh.Bones.Length > 0 ? mesh.Bones[index] : 0,
                mesh.Weights.Length > 0 ? mesh.Weights[index] : 255,
                mesh.TextureCoordinates.Length > 0 ? mesh.TextureCoordinates[index] : default);
        }

        return packed;
    }

    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct Packed(
        Vector3 Position, Vector3 Normal, uint Color, uint Surface, uint Bones, uint Weights, Vector2 Coordinates);
}
