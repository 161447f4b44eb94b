/*
 * Writes a grid as a marker, a few numbers and raw arrays, and builds a grid from them again.
 * Write and Read go through the fields in the same order, so a change to one needs the same change
 * in the other. Each array follows its item count, and cells go out byte for byte as the struct
 * lies in memory, which makes the order and size of NavigationCell's fields part of the format.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Navigation;

/// <summary>Stores a baked <see cref="NavigationGrid"/> the way it lies in memory: baking takes seconds, reading milliseconds.</summary>
public static class NavigationFile
{
    private const uint Magic = 0x56414E54;

    public static void Write(Stream stream, NavigationGrid grid)
    {
        using var output = new BinaryWriter(stream, System.Text.Encoding.UTF8, leaveOpen: true);
        output.Write(Magic);
        output.Write(grid.Corner.X);
        output.Write(grid.Corner.Y);
        output.Write(grid.CellSize);
        output.Write(grid.Width);
        output.Write(grid.Depth);
        WriteArray<int>(output, grid.ColumnStarts);
        WriteArray<NavigationCell>(output, grid.Cells);
        WriteArray<int>(output, grid.Areas);
        // The number of island arrays isn't stored: Read takes it from the length of the areas, so
        // the grid needs one for each area.
        foreach (var islands in grid.Islands) WriteArray<int>(output, islands);
    }

    /// <exception cref="InvalidDataException">The stream holds something else, or only a part.</exception>
    public static NavigationGrid Read(Stream stream)
    {
        using var input = new BinaryReader(stream, System.Text.Encoding.UTF8, leaveOpen: true);
        try
        {
            if (input.ReadUInt32() != Magic) throw new InvalidDataException("This is no navigation file.");
            var corner = new Vector2(input.ReadSingle(), input.ReadSingle());
            var (cellSize, width, depth) = (input.ReadSingle(), input.ReadInt32(), input.ReadInt32());
            var starts = ReadArray<int>(input);
            var cells = ReadArray<NavigationCell>(input);
            var areas = ReadArray<int>(input);
            var islands = new int[areas.Length][];
            for (var size = 0; size < islands.Length; size++) islands[size] = ReadArray<int>(input);
            return new NavigationGrid(corner, cellSize, width, depth, starts, cells, areas, islands);
        }
        catch (EndOfStreamException cut)
        {
            throw new InvalidDataException("The navigation file ends too early.", cut);
        }
    }

    private static void WriteArray<T>(BinaryWriter output, ReadOnlySpan<T> items) where T : unmanaged
    {
        output.Write(items.Length);
        output.Write(MemoryMarshal.AsBytes(items));
    }

    private static T[] ReadArray<T>(BinaryReader input) where T : unmanaged
    {
        var items = new T[input.ReadInt32()];
        // On a short stream this throws EndOfStreamException, as the reader's own methods do, and
        // Read turns both into InvalidDataException.
        input.BaseStream.ReadExactly(MemoryMarshal.AsBytes(items.AsSpan()));
        return items;
    }
}
