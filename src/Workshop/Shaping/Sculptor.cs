namespace Workshop;

/// <summary>Turns a distance function into triangles: skinned finely first, to be thinned by <see cref="Thinner"/> afterwards.</summary>
public static class Sculptor
{
    private const int Block = 8;

    /// <summary>
    /// One vertex in every cell that the surface crosses (naive surface nets), then pulled onto the true surface. Blocks far from
    /// the surface are skipped, so <paramref name="slack"/> must cover how much the function overstates distances.
    /// </summary>
    /// <param name="solid">The shape.</param>
    /// <param name="min">Lower corner of the space that holds it.</param>
    /// <param name="max">Upper corner.</param>
    /// <param name="cell">How finely it is skinned.</param>
    /// <param name="slack">At most so many times too far.</param>
    /// <param name="finest">Blocks are parted down to this many cells. Functions that leap here and there need large ones.</param>
    public static Shape Skin(this Solid solid, Vector3 min, Vector3 max, float cell, float slack = 1.6f, int finest = 4)
    {
        var grid = new Grid(solid, min, max, cell, slack, finest);
        var shape = new Shape();
        var vertices = grid.PlaceVertices(shape);
        grid.Connect(shape, vertices);
        Settle(shape, solid, cell);
        return shape;
    }

    /// <summary>Surface nets leave vertices up to half a cell away from the surface.</summary>
    private static void Settle(Shape shape, Solid solid, float cell) => Parallel.For(0, shape.Points.Count, index =>
    {
        var point = shape.Points[index];
        for (var round = 0; round < 2; round++)
            point -= solid.Outward(point, cell * 0.3f) * Math.Clamp(solid(point), -cell * 0.5f, cell * 0.5f);
        shape.Points[index] = point;
    });

    private sealed class Grid
    {
        private readonly Vector3 _min;
        private readonly float _cell;
        private readonly int _finest;
        private readonly int _wide;
        private readonly int _high;
        private readonly int _deep;
        private readonly float[] _field;

        public Grid(Solid solid, Vector3 min, Vector3 max, float cell, float slack, int finest)
        {
            (_min, _cell, _finest) = (min, cell, finest);
            _wide = (int)((max.X - min.X) / cell) + 2;
            _high = (int)((max.Y - min.Y) / cell) + 2;
            _deep = (int)((max.Z - min.Z) / cell) + 2;
            _field = new float[_wide * _high * _deep];
            var (blocksX, blocksY, blocksZ) = (Blocks(_wide), Blocks(_high), Blocks(_deep));
            Parallel.For(0, blocksX * blocksY * blocksZ, block =>
                Sample(
                    solid, block % blocksX * Block, block / blocksX % blocksY * Block, block / (blocksX * blocksY) * Block, Block, slack));
        }

        private static int Blocks(int cells) => (cells + Block - 1) / Block;

        /// <summary>Far from the surface one value does for a whole block; near it the block's eight parts are looked at in turn.</summary>
        private void Sample(Solid solid, int fromX, int fromY, int fromZ, int size, float slack)
        {
            if (fromX >= _wide || fromY >= _high || fromZ >= _deep) return;
            var half = size / 2;
            var middle = solid(_min + (new Vector3(fromX + half, fromY + half, fromZ + half) * _cell));
            // From the middle to a corner; small blocks also have a neighbour's cell to mind.
            var isFar = MathF.Abs(middle) > ((size * 0.87f) + (size < Block ? 1 : 0)) * _cell * slack;
            if (!isFar && size > _finest)
            {
                for (var part = 0; part < 8; part++)
                    Sample(solid, fromX + ((part & 1) * half), fromY + ((part >> 1 & 1) * half), fromZ + ((part >> 2) * half), half, slack);
                return;
            }

            for (var z = fromZ; z < Math.Min(fromZ + size, _deep); z++)
            {
                for (var y = fromY; y < Math.Min(fromY + size, _high); y++)
                {
                    for (var x = fromX; x < Math.Min(fromX + size, _wide); x++)
                        _field[At(x, y, z)] = isFar ? middle : solid(_min + (new Vector3(x, y, z) * _cell));
                }
            }
        }

        private int At(int x, int y, int z) => (((z * _high) + y) * _wide) + x;

        public int[] PlaceVertices(Shape shape)
        {
            var vertices = new int[_field.Length];
            Array.Fill(vertices, -1);
            var layers = new List<(int At, Vector3 Point)>[_deep - 1];
            Parallel.For(0, layers.Length, z =>
            {
                Span<float> corner = stackalloc float[8];
                layers[z] = [];
                for (var y = 0; y < _high - 1; y++)
                {
                    for (var x = 0; x < _wide - 1; x++)
                    {
                        var at = At(x, y, z);
                        var inside = 0;
                        for (var c = 0; c < 8; c++)
                        {
                            corner[c] = _field[at + (c & 1) + ((c >> 1 & 1) * _wide) + ((c >> 2) * _wide * _high)];
                            if (corner[c] < 0) inside++;
                        }

                        if (inside is 0 or 8) continue;
                        layers[z].Add((at, _min + ((new Vector3(x, y, z) + Crossing(corner)) * _cell)));
                    }
                }
            });
            foreach (var (at, point) in layers.SelectMany(layer => layer))
            {
                vertices[at] = shape.Points.Count;
                shape.Points.Add(point);
            }

            return vertices;
        }

        /// <summary>The middle of the points where the surface cuts the cell's edges.</summary>
        private static Vector3 Crossing(ReadOnlySpan<float> corner)
        {
            var (sum, hits) = (Vector3.Zero, 0);
            for (var c = 0; c < 8; c++)
            {
                for (var axis = 1; axis <= 4; axis <<= 1)
                {
                    var other = c | axis;
                    if (other == c || corner[c] < 0 == corner[other] < 0) continue;
                    Vector3 from = new(c & 1, c >> 1 & 1, c >> 2), to = new(other & 1, other >> 1 & 1, other >> 2);
                    sum += Vector3.Lerp(from, to, corner[c] / (corner[c] - corner[other]));
                    hits++;
                }
            }

            return sum / hits;
        }

        public void Connect(Shape shape, int[] vertices)
        {
            int[] step = [1, _wide, _wide * _high];
            var layers = new List<int>[_deep];
            Parallel.For(1, _deep - 1, z =>
            {
                var triangles = layers[z] = [];
                for (var y = 1; y < _high - 1; y++)
                {
                    for (var x = 1; x < _wide - 1; x++)
                    {
                        var at = At(x, y, z);
                        for (var axis = 0; axis < 3; axis++)
                        {
                            var isInside = _field[at] < 0;
                            if (isInside == _field[at + step[axis]] < 0) continue;
                            var (u, v) = (step[(axis + 1) % 3], step[(axis + 2) % 3]);
                            var (a, b, c, d) = (vertices[at], vertices[at - u], vertices[at - u - v], vertices[at - v]);
                            if (isInside) triangles.AddRange([a, b, c, a, c, d]);
                            else triangles.AddRange([a, c, b, a, d, c]);
                        }
                    }
                }
            });
            for (var z = 1; z < _deep - 1; z++) shape.Triangles.AddRange(layers[z]);
        }
    }
}
