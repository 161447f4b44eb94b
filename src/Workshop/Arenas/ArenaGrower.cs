using System.Numerics;
using Engine;

namespace Workshop;

/// <summary>
/// Grows an arena: land in tiles, water, capture zones, scenery and the painted ground. The part of a mesh's name before the dot
/// is its shader.
/// </summary>
public static class ArenaGrower
{
    private const int TilesAcross = 5;

    public static Model Grow(ArenaPlan plan) => Grow(new ArenaGround(plan));

    internal static Model Grow(ArenaGround ground)
    {
        var (plan, terrain) = (ground.Plan, ground.Terrain);
        var model = new Model();
        foreach (var (name, mesh) in ground.Scenery.Meshes) model.Meshes.Add(name, mesh);
        foreach (var (name, copies) in ground.Scenery.Copies) model.Copies.Add(name, copies);
        foreach (var (name, numbers) in ground.Scenery.Numbers) model.Numbers.Add(name, numbers);
        GrowLand(ground, model);
        if (plan.River is { } river) model.Meshes.Add("Water.River", River(plan, river, terrain));
        for (var tower = 0; tower < plan.Towers.Length; tower++) model.Meshes.Add($"Lit.Zone{tower}", Zone(terrain, plan.Towers[tower]));
        var picture = new GroundPainter(plan, terrain).Draw();
        model.Textures.Add("Ground", picture);
        Scenery.TintGrass(model, picture, plan.Half);
        model.Numbers.Add("Half", new Vector4(plan.Half, plan.Water, 0, 0));
        model.Copies.Add("Tower", [.. plan.Towers.Select(CopyTower)]);
        return model;

        MeshCopy CopyTower(TowerPlan tower)
        {
            var (sine, cosine) = MathF.SinCos(tower.Turn * MathF.PI / 180);
            return new MeshCopy(terrain.OnGround(tower.At), 1, sine, cosine, 1, tower.Radius);
        }
    }

    private static void GrowLand(ArenaGround ground, Model model)
    {
        Solid solid = ground.Terrain.Solid;
        var (half, land) = (ground.Plan.Half, ground.Land);
        // Tiles let the camera skip what it can't see.
        var tiles = new Shape[TilesAcross * TilesAcross];
        var names = new Dictionary<int, int>[tiles.Length];
        for (var index = 0; index < tiles.Length; index++) (tiles[index], names[index]) = (new Shape(), []);
        for (var corner = 0; corner < land.Triangles.Count; corner += 3)
        {
            var middle = (land.Points[land.Triangles[corner]] + land.Points[land.Triangles[corner + 1]] + land.Points[land.Triangles[corner + 2]]) / 3;
            var tile = (TileOf(middle.Z) * TilesAcross) + TileOf(middle.X);
            for (var index = corner; index < corner + 3; index++)
            {
                var point = land.Triangles[index];
                if (!names[tile].TryGetValue(point, out var name))
                {
                    names[tile][point] = name = tiles[tile].Points.Count;
                    tiles[tile].Points.Add(land.Points[point]);
                }

                tiles[tile].Triangles.Add(name);
            }
        }

        for (var index = 0; index < tiles.Length; index++)
        {
            if (tiles[index].Triangles.Count == 0) continue;
            var pen = new MeshPen();
            pen.Append(tiles[index], point =>
            {
                var normal = solid.Outward(point, 0.35f);
                return new Vertex(point, normal, ground.Plan.Paints.Cliff.ToVertex(), Surface.Of(open: solid.Openness(point + (normal * 0.05f), normal, 7)));
            });
            model.Meshes.Add($"Land.{index}", pen.ToMesh($"Land.{index}"));
        }

        int TileOf(float along) => Math.Clamp((int)((along + half) / (2 * half) * TilesAcross), 0, TilesAcross - 1);
    }

    /// <summary>The surface follows the river; its openness channel holds the depth below.</summary>
    private static Mesh River(ArenaPlan plan, RiverPlan river, Terrain terrain)
    {
        var pen = new MeshPen();
        foreach (var line in terrain.RiverLines) AddRiver(pen, line, plan, river, terrain);
        return pen.ToMesh("Water.River");
    }

    private static void AddRiver(MeshPen pen, Vector2[] line, ArenaPlan plan, RiverPlan river, Terrain terrain)
    {
        const int across = 14;
        var first = pen.Vertices.Count;
        for (var index = 0; index < line.Length; index++)
        {
            var along = Vector2.Normalize(line[Math.Min(index + 1, line.Length - 1)] - line[Math.Max(index - 1, 0)]);
            var side = new Vector2(-along.Y, along.X) * (river.Width + 3.5f);
            for (var step = 0; step <= across; step++)
            {
                var at = line[index] + (side * ((step / (float)across * 2) - 1));
                pen.Surface = Surface.Of(open: (plan.Water - terrain.Height(at.X, at.Y)) / 2.2f);
                pen.Add(new Vector3(at.X, plan.Water, at.Y), Vector3.UnitY);
            }
        }

        for (var index = 0; index + 1 < line.Length; index++)
        {
            for (var step = 0; step < across; step++)
            {
                var a = first + (index * (across + 1)) + step;
                var b = a + across + 1;
                pen.Triangle(a, a + 1, b + 1);
                pen.Triangle(a, b + 1, b);
            }
        }
    }

    /// <summary>The edge of a capture zone: a glowing line on the ground with ticks pointing inwards.</summary>
    private static Mesh Zone(Terrain terrain, TowerPlan tower)
    {
        const int parts = 96;
        var pen = new MeshPen().With(0xFFFFFF, 0, 0.8f, 1);
        for (var part = 0; part < parts; part++)
        {
            if (part % 8 == 7) continue;
            pen.Quad(At(part, 0), At(part + 1, 0), At(part + 1, 0.22f), At(part, 0.22f), Vector3.UnitY);
            if (part % 8 == 3) pen.Quad(At(part, -0.15f), At(part + 1, -0.15f), At(part + 0.5f, -0.9f), At(part + 0.5f, -0.9f), Vector3.UnitY);
        }

        return pen.ToMesh("Zone", isSkinned: true);

        Vector3 At(float part, float outward)
        {
            var (sine, cosine) = MathF.SinCos(part * MathF.Tau / parts);
            return terrain.OnGround(tower.At + (new Vector2(cosine, sine) * (tower.Radius + outward)), 0.07f);
        }
    }
}
