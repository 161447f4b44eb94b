using Engine;
using Engine.Physics;

namespace Workshop;

/// <summary>
/// Grows an arena: land in tiles, water, capture zones, scenery and the painted ground. The part of a mesh's name before the dot
/// is its shader.
/// </summary>
public static class ArenaGrower
{
    /// <summary>Across the arena.</summary>
    private const int PlainTiles = 5, RockTiles = 4;

    /// <summary>The upward share of a normal above which the land's shader shows no rock, and below which it shows nothing else.</summary>
    private const float Level = 0.78f, Steep = 0.7f;

    /// <summary>The upward share of a face's normal below which nobody takes it for a slope: where people walk, and on cliffs.</summary>
    private const float Wall = 0.5f, Cliff = 0.6f;

    public static Model Grow(ArenaPlan plan) => Grow(new ArenaGround(plan));

    internal static Model Grow(ArenaGround ground)
    {
        var (plan, terrain) = (ground.Plan, ground.Terrain);
        var (model, picture) = (new Model(), new GroundPainter(plan, terrain).Draw());
        // The others only stand in the way.
        foreach (var (name, mesh) in ground.Scenery.Meshes.Where(static mesh => mesh.Key.Contains('.'))) model.Meshes.Add(name, mesh);
        foreach (var (name, copies) in ground.Scenery.Copies) model.Copies.Add(name, copies);
        foreach (var (name, numbers) in ground.Scenery.Numbers) model.Numbers.Add(name, numbers);
        GrowLand(ground, model);
        var (waters, paving) = (new Waters(plan, terrain), new Paving(plan, terrain));
        if (plan.River is { } river) model.Meshes.Add("Water.River", waters.River(river));
        foreach (var (index, fall) in plan.Falls.Index()) model.Meshes.Add($"Fall.{index}", waters.Fall(fall));
        foreach (var (index, plaza) in terrain.Plazas.Index()) model.Meshes.Add($"Paving.Plaza{index}", paving.Plaza(plaza));
        foreach (var (index, spring) in plan.Springs.Index()) model.Meshes.Add($"Paving.Crust{index}", paving.Crust(spring));
        GrowZones(ground, model);
        model.Textures.Add("Ground", picture);
        model.Textures.Add("Soil", LandTextures.Soil);
        model.Textures.Add("Masonry", LandTextures.Masonry);
        Scenery.TintGrass(model, picture, plan);
        model.Numbers.Add("_Half", new Vector4(plan.Half));
        var (paints, cliff) = (plan.Paints, plan.Paints.Cliff);
        (string, Paint)[] colors =
        [
            ("_Moss", paints.Moss), ("_Dry", paints.Dry), ("_Shallow", paints.Shallow), ("_Deep", paints.Deep),
            ("_RockWarm", cliff.Warm), ("_RockCool", cliff.Cool), ("_RockCap", cliff.Cap), ("_RockSeam", cliff.Seam),
        ];
        foreach (var (name, paint) in colors) model.Numbers.Add(name, new Vector4(paint.ToVector(), 1));
        model.Copies.Add("Tower", [.. plan.Towers.Select(CopyTower)]);
        return model;

        MeshCopy CopyTower(TowerPlan tower)
        {
            var (sine, cosine) = MathF.SinCos(tower.Turn * MathF.PI / 180);
            return new MeshCopy(terrain.OnGround(tower.At), 1, sine, cosine, 1, tower.Radius);
        }
    }

    /// <summary>Tiles let the camera skip what it can't see, and level ground has tiles of its own for a cheaper shader.</summary>
    private static void GrowLand(ArenaGround ground, Model model)
    {
        Solid solid = ground.Terrain.Solid;
        var (half, whole) = (ground.Plan.Half, new MeshPen());
        whole.Append(ground.Land, point =>
        {
            var normal = solid.Outward(point, 0.35f);
            return new Vertex(point, normal, 0, Surface.Of(open: solid.Openness(point + (normal * 0.05f), normal, 7)));
        });
        foreach (var tile in ground.Land.Triangles.Chunk(3).Select(Straighten).GroupBy(NameOf))
        {
            var (pen, names) = (new MeshPen(), new Dictionary<int, int>());
            foreach (var corners in tile) pen.Triangle(Take(corners[0]), Take(corners[1]), Take(corners[2]));
            model.Meshes.Add(tile.Key, pen.ToMesh(tile.Key));

            int Take(int corner)
            {
                if (names.TryAdd(corner, names.Count)) pen.Vertices.Add(whole.Vertices[corner]);
                return names[corner];
            }
        }

        // Where a cliff's large faces end at a ledge they have its normal: they would pass for soil, which steep ones draw out. On slopes
        // where people walk soil fades into rock: there only walls are straightened.
        int[] Straighten(int[] corners)
        {
            var (a, b, c) = (whole.Vertices[corners[0]].Position, whole.Vertices[corners[1]].Position, whole.Vertices[corners[2]].Position);
            var normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));
            return normal.Y > (ground.IsWalked(a) ? Wall : Cliff) ? corners : Array.ConvertAll(corners, corner =>
            {
                var vertex = whole.Vertices[corner];
                if (vertex.Normal.Y < Steep) return corner;
                whole.Vertices.Add(vertex with { Normal = normal });
                return whole.Vertices.Count - 1;
            });
        }

        string NameOf(int[] corners)
        {
            var middle = corners.Aggregate(Vector3.Zero, (sum, corner) => sum + whole.Vertices[corner].Position) / 3;
            return corners.All(corner => whole.Vertices[corner].Normal.Y > Level)
                ? $"Plain.{TileOf(middle.X, PlainTiles)}-{TileOf(middle.Z, PlainTiles)}"
                : $"Land.{TileOf(middle.X, RockTiles)}-{TileOf(middle.Z, RockTiles)}";
        }

        int TileOf(float along, int across) => Math.Clamp((int)((along + half) / (2 * half) * across), 0, across - 1);
    }

    private static void GrowZones(ArenaGround ground, Model model)
    {
        var (land, geometry) = (new PhysicsWorld(), new StaticGeometryBuilder());
        geometry.AddMesh([.. ground.Land.Points], [.. ground.Land.Triangles], Matrix4x4.Identity, 0);
        land.SetGeometry(geometry.Build());
        foreach (var (index, tower) in ground.Plan.Towers.Index()) model.Meshes.Add($"Lit.Zone{index}", Zone(ground.Terrain, land, tower));
    }

    /// <summary>The edge of a capture zone: a glowing line on the ground with ticks pointing inwards.</summary>
    private static Mesh Zone(Terrain terrain, PhysicsWorld land, TowerPlan tower)
    {
        const int parts = 96;
        var pen = new MeshPen().With(0xFFFFFF, 0, 0.8f, 1);
        for (var part = 0; part < parts; part++)
        {
            if (part % 8 == 7) continue;
            pen.Quad(At(part, 0), At(part + 1, 0), At(part + 1, 0.22f), At(part, 0.22f), Vector3.UnitY);
            if (part % 8 == 3)
                pen.Quad(At(part, -0.15f), At(part + 1, -0.15f), At(part + 0.5f, -0.9f), At(part + 0.5f, -0.9f), Vector3.UnitY);
        }

        return pen.ToMesh("Zone", isSkinned: true);

        Vector3 At(float part, float outward)
        {
            var (sine, cosine) = MathF.SinCos(part * MathF.Tau / parts);
            var above = terrain.OnGround(tower.At + (new Vector2(cosine, sine) * (tower.Radius + outward)), 1);
            // Land has fewer corners than the terrain that it was made from: a line on the terrain would dive into it, or float.
            land.Raycast(above, -Vector3.UnitY, 2, -1, false, out var hit);
            return hit.Point + new Vector3(0, 0.08f, 0);
        }
    }
}
