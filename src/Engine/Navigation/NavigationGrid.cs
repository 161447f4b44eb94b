using System.Numerics;

namespace Engine.Navigation;

/// <summary>
/// Where characters can walk on a map: cells of one size, one above the other where there are bridges, each with the largest
/// character that fits. Immutable, so that all threads share it; <see cref="NavigationBaker"/> makes it, and
/// <see cref="NavigationFile"/> stores it.
/// </summary>
public sealed class NavigationGrid : Asset
{
    /// <summary>x and z of the eight neighbours: first the four at the sides, then the corners.</summary>
    internal static readonly (int X, int Z)[] Directions = [(1, 0), (0, 1), (-1, 0), (0, -1), (1, 1), (-1, 1), (-1, -1), (1, -1)];

    /// <summary>Index of a column's first cell; one entry more than there are columns.</summary>
    internal readonly int[] ColumnStarts;
    internal readonly NavigationCell[] Cells;

    /// <summary>Area bits of the character classes, the smallest class first.</summary>
    internal readonly int[] Areas;

    /// <summary>For each class, the number of the connected region that a cell belongs to; -1 where the class doesn't fit.</summary>
    internal readonly int[][] Islands;

    internal NavigationGrid(
        Vector2 corner, float cellSize, int width, int depth, int[] columnStarts, NavigationCell[] cells, int[] areas, int[][] islands)
    {
        Corner = corner;
        CellSize = cellSize;
        Width = width;
        Depth = depth;
        ColumnStarts = columnStarts;
        Cells = cells;
        Areas = areas;
        Islands = islands;
    }

    /// <summary>The lowest x and z.</summary>
    public Vector2 Corner { get; }

    public float CellSize { get; }

    public int Width { get; }

    public int Depth { get; }

    public int CellCount => Cells.Length;

    /// <summary>The middle of a cell's floor.</summary>
    public Vector3 GetPosition(int cell)
    {
        ref readonly var at = ref Cells[cell];
        return new Vector3(Corner.X + (at.X + 0.5f) * CellSize, at.Height, Corner.Y + (at.Z + 0.5f) * CellSize);
    }

    /// <summary>The area bit of the largest character that fits into the cell.</summary>
    public int GetArea(int cell) => Areas[Cells[cell].Class];

    /// <summary>The neighbour in one of the eight directions that can be walked to, or -1.</summary>
    internal int GetNeighbour(int cell, int direction)
    {
        ref readonly var at = ref Cells[cell];
        var level = (int)(at.Links >> (direction * 4)) & 15;
        if (level == 0) return -1;

        var (x, z) = Directions[direction];
        return ColumnStarts[(at.Z + z) * Width + at.X + x] + level - 1;
    }

    internal (int X, int Z) GetColumn(Vector3 position) =>
        ((int)MathF.Floor((position.X - Corner.X) / CellSize), (int)MathF.Floor((position.Z - Corner.Y) / CellSize));

    /// <summary>The classes that a mask lets in, as the smallest of them; -1 for none.</summary>
    internal int GetSmallestClass(int areaMask)
    {
        for (var size = 0; size < Areas.Length; size++)
        {
            if ((Areas[size] & areaMask) != 0) return size;
        }

        return -1;
    }
}

/// <summary>A piece of floor. Links hold four bits for each direction: 0, or 1 + the level of the neighbour in its column.</summary>
internal struct NavigationCell
{
    public uint Links;
    public float Height;
    public short X;
    public short Z;

    /// <summary>As wide as the room that it has: what lies in a gap would differ in each stored file.</summary>
    private int _class;

    /// <summary>Older files have one byte of it, and anything in the others.</summary>
    public int Class
    {
        readonly get => _class & byte.MaxValue;
        set => _class = value;
    }
}
