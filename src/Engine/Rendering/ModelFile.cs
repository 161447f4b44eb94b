using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Stores a <see cref="Model"/> the way it lies in memory, so that loading costs little more than reading the file.</summary>
public static class ModelFile
{
    private const uint Magic = 0x4C444D54;
    private const int Version = 1;

    public static void Write(Stream stream, Model model)
    {
        using var output = new BinaryWriter(stream, System.Text.Encoding.UTF8, leaveOpen: true);
        output.Write(Magic);
        output.Write(Version);
        WriteAll(output, model.Meshes, WriteMesh);
        WriteAll(output, model.Textures, WriteTexture);
        WriteAll(output, model.Numbers, static (writer, value) => WriteArray<Vector4>(writer, [value]));
        WriteAll(output, model.Copies, static (writer, value) => WriteArray<MeshCopy>(writer, value));
        output.Write(model.Rig is not null);
        if (model.Rig is not null) WriteRig(output, model.Rig);
    }

    /// <exception cref="InvalidDataException">The stream holds something else, or a model of another version.</exception>
    public static Model Read(Stream stream)
    {
        using var input = new BinaryReader(stream, System.Text.Encoding.UTF8, leaveOpen: true);
        try
        {
            if (input.ReadUInt32() != Magic || input.ReadInt32() != Version)
                throw new InvalidDataException("This is no model file of this version.");
            var model = new Model();
            ReadAll(input, model.Meshes, ReadMesh);
            ReadAll(input, model.Textures, ReadTexture);
            ReadAll(input, model.Numbers, static (reader, _) => ReadArray<Vector4>(reader)[0]);
            ReadAll(input, model.Copies, static (reader, _) => ReadArray<MeshCopy>(reader));
            if (input.ReadBoolean()) model.Rig = ReadRig(input);
            return model;
        }
        catch (EndOfStreamException cut)
        {
            throw new InvalidDataException("The model file ends too early.", cut);
        }
    }

    private static void WriteAll<T>(BinaryWriter output, Dictionary<string, T> items, Action<BinaryWriter, T> write)
    {
        output.Write(items.Count);
        foreach (var (name, item) in items)
        {
            output.Write(name);
            write(output, item);
        }
    }

    private static void ReadAll<T>(BinaryReader input, Dictionary<string, T> items, Func<BinaryReader, string, T> read)
    {
        for (var left = input.ReadInt32(); left > 0; left--)
        {
            var name = input.ReadString();
            items.Add(name, read(input, name));
        }
    }

    private static void WriteMesh(BinaryWriter output, Mesh mesh)
    {
        WriteArray<Vector3>(output, mesh.Positions);
        WriteArray<Vector3>(output, mesh.Normals);
        WriteArray<Vector4>(output, mesh.Tangents);
        WriteArray<Vector2>(output, mesh.TextureCoordinates);
        WriteArray<uint>(output, mesh.Colors);
        WriteArray<uint>(output, mesh.Surfaces);
        WriteArray<uint>(output, mesh.Bones);
        WriteArray<uint>(output, mesh.Weights);
        WriteArray<int>(output, mesh.Triangles);
        WriteArray<MeshPart>(output, mesh.Parts);
        WriteArray<Matrix4x4>(output, mesh.BindPoses);
    }

    private static Mesh ReadMesh(BinaryReader input, string name) => new Mesh
    {
        Name = name,
        Positions = ReadArray<Vector3>(input),
        Normals = ReadArray<Vector3>(input),
        Tangents = ReadArray<Vector4>(input),
        TextureCoordinates = ReadArray<Vector2>(input),
        Colors = ReadArray<uint>(input),
        Surfaces = ReadArray<uint>(input),
        Bones = ReadArray<uint>(input),
        Weights = ReadArray<uint>(input),
        Triangles = ReadArray<int>(input),
        Parts = ReadArray<MeshPart>(input),
        BindPoses = ReadArray<Matrix4x4>(input),
    }.Touch();

    private static void WriteTexture(BinaryWriter output, Texture texture)
    {
        output.Write(texture.Width);
        output.Write(texture.Height);
        output.Write(texture.Repeats);
        output.Write(texture.HasMipmaps);
        output.Write(texture.Pixels);
    }

    private static Texture ReadTexture(BinaryReader input, string name)
    {
        var (width, height, repeats, hasMipmaps) = (input.ReadInt32(), input.ReadInt32(), input.ReadBoolean(), input.ReadBoolean());
        var pixels = GC.AllocateUninitializedArray<byte>(checked(width * height * 4));
        input.BaseStream.ReadExactly(pixels);
        return new Texture(width, height, pixels) { Name = name, Repeats = repeats, HasMipmaps = hasMipmaps, IsOnlyDrawn = true };
    }

    private static void WriteRig(BinaryWriter output, Rig rig)
    {
        output.Write(rig.Bones.Length);
        foreach (var bone in rig.Bones)
        {
            output.Write(bone.Name);
            output.Write(bone.Parent);
            WriteVector(output, bone.Rest);
        }

        output.Write(rig.Body is not null);
        if (rig.Body is not { } body) return;
        foreach (var number in (ReadOnlySpan<int>)[body.Spans, body.Hip, body.Chest, body.Head, body.Jaw, body.Mount]) output.Write(number);
        foreach (var number in (ReadOnlySpan<float>)[body.SeatScale, body.Length, body.Height, body.HalfWidth]) output.Write(number);
        WriteArray<Vector3>(output, body.Seats);
        WriteArray<RigLimb>(output, body.Limbs);
        WriteArray<RigManner>(output, [body.Manner]);
    }

    private static Rig ReadRig(BinaryReader input)
    {
        var rig = new Rig { Bones = new RigBone[input.ReadInt32()] };
        for (var index = 0; index < rig.Bones.Length; index++)
            rig.Bones[index] = new RigBone(input.ReadString(), input.ReadInt32(), ReadVector(input));
        if (!input.ReadBoolean()) return rig;
        rig.Body = new RigBody
        {
            Spans = input.ReadInt32(), Hip = input.ReadInt32(), Chest = input.ReadInt32(),
            Head = input.ReadInt32(), Jaw = input.ReadInt32(), Mount = input.ReadInt32(),
            SeatScale = input.ReadSingle(), Length = input.ReadSingle(), Height = input.ReadSingle(), HalfWidth = input.ReadSingle(),
            Seats = ReadArray<Vector3>(input),
            Limbs = ReadArray<RigLimb>(input),
            Manner = ReadArray<RigManner>(input)[0],
        };
        return rig;
    }

    private static void WriteVector(BinaryWriter output, Vector3 value)
    {
        output.Write(value.X);
        output.Write(value.Y);
        output.Write(value.Z);
    }

    private static Vector3 ReadVector(BinaryReader input) => new(input.ReadSingle(), input.ReadSingle(), input.ReadSingle());

    private static void WriteArray<T>(BinaryWriter output, ReadOnlySpan<T> items) where T : unmanaged
    {
        output.Write(items.Length);
        output.Write(MemoryMarshal.AsBytes(items));
    }

    private static T[] ReadArray<T>(BinaryReader input) where T : unmanaged
    {
        var items = new T[input.ReadInt32()];
        input.BaseStream.ReadExactly(MemoryMarshal.AsBytes(items.AsSpan()));
        return items;
    }
}
