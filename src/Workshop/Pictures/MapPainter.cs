using Engine;

namespace Workshop;

/// <summary>Paints pictures of a grown arena: the minimap, and a view for the time in which it loads.</summary>
internal sealed class MapPainter(Model arena, ArenaPlan plan)
{
    private static readonly Vector3 MapSun = Vector3.Normalize(new Vector3(-0.5f, 0.75f, 0.45f));

    private readonly AirPlan _air = plan.Air ?? new AirPlan();
    private readonly Texture _ground = arena.Textures["Ground"];

    /// <summary>Metres from the minimap's middle to its edge: as far as anybody walks.</summary>
    public float Reach { get; } = MathF.Min(plan.Half, (plan.Rim.Radius * MathF.Max(plan.Rim.Stretch, 1)) + 3);

    /// <summary>North is up, west is left.</summary>
    public Texture DrawMap(int size)
    {
        // Looks straight down: x stays x, z points up in the picture, and what is high is near.
        var easel = new Easel(size, size, new Matrix4x4(1 / Reach, 0, 0, 0, 0, 0, -0.01f, 0, 0, 1 / Reach, 0, 0, 0, 0, 0.5f, 1));
        Draw(easel, ["Stone", "Tree", "Palm"], MapLand, (color, spot) =>
        {
            // Nobody gets beyond the rim: it is one calm colour, so that the eye stays on the ground.
            var (foot, rim) = (spot.Place.IsIdentity ? spot.World : spot.Place.Translation, plan.Rim);
            var beyond = new Vector2(foot.X / rim.Stretch, foot.Z).Length() - rim.Radius;
            var onCliff = Solids.Step(3, 6, foot.Y) * Solids.Step(-rim.Ragged - 2, -rim.Ragged, beyond);
            var calm = MathF.Max(Solids.Step(rim.Ragged, rim.Ragged + 4, beyond), onCliff);
            return Vector3.Lerp(color * color * Daylight.Light(spot.Normal, MapSun, 1) * 0.8f, new Vector3(0.025f, 0.03f, 0.036f), calm);
        });
        return easel.Finish(Daylight.Finish);
    }

    public Texture DrawView(Model tower, Texture sky, Vector3 from, Vector3 to)
    {
        const int width = 1920, height = 1080;
        var view = Easel.Camera(from, to, 50, width / (float)height);
        var easel = new Easel(width, height, view, 2);
        Matrix4x4.Invert(view, out var back);
        easel.Fill(place =>
        {
            var far = Vector4.Transform(new Vector4(place, 0.9f, 1), back);
            var way = Vector3.Normalize((far.AsVector3() / far.W) - from);
            var across = (MathF.Atan2(way.X, way.Z) / MathF.Tau) + 1;
            return Daylight.Unfinish(Daylight.Sample(sky, across - MathF.Floor(across), (MathF.Asin(way.Y) + 0.10f) / 1.28f));
        });
        Draw(easel, ["Stone", "Tree", "Palm", "Fern", "Flower", "Lit"], Cliff, Light);
        var body = tower.Meshes["Body0"];
        foreach (var copy in arena.Copies["Tower"])
            easel.Draw(body, Matrix4x4.CreateTranslation(copy.At), spot => new Vector4(Light(spot.Color.AsVector3(), spot), 1));
        return easel.Finish(Daylight.Finish);

        // Far things pale into the colour of the sky's foot.
        Vector3 Light(Vector3 color, Spot spot)
        {
            var light = (_air.Sun.ToVector() * _air.SunLight * MathF.Max(0, Vector3.Dot(spot.Normal, _air.Toward)))
                + Vector3.Lerp(_air.GroundLight, _air.SkyLight, (spot.Normal.Y / 2) + 0.5f);
            var near = 1 / (1 + (MathF.Max(0, Vector3.Distance(spot.World, from) - 14) * _air.Haze));
            return Vector3.Lerp(_air.Horizon * 0.86f, color * color * light, near);
        }
    }

    private static string KindOf(string name) => name[..name.IndexOf('.')];

    private static Mesh FromBothSides(Mesh mesh) => new()
    {
        Positions = mesh.Positions, Normals = mesh.Normals, Colors = mesh.Colors, Surfaces = mesh.Surfaces,
        Triangles = [.. mesh.Triangles, .. Enumerable.Reverse(mesh.Triangles)],
    };

    private static float Wave(float along) => MathF.Abs(((along - MathF.Floor(along)) * 2) - 1);

    private void Draw(Easel easel, string[] scattered, Func<Spot, Vector3> land, Func<Vector3, Spot, Vector3> light)
    {
        foreach (var (name, mesh) in arena.Meshes)
        {
            if (KindOf(name) is "Land" or "Plain") easel.Draw(mesh, Matrix4x4.Identity, spot => new Vector4(light(land(spot), spot), 1));
            if (KindOf(name) == "Paving") easel.Draw(mesh, Matrix4x4.Identity, spot => new Vector4(light(spot.Color.AsVector3(), spot), 1));
            if (!scattered.Contains(KindOf(name)) || !arena.Copies.TryGetValue(name, out var copies)) continue;
            var shown = KindOf(name) is "Palm" or "Fern" ? FromBothSides(mesh) : mesh;
            foreach (var copy in copies)
            {
                var turn = Matrix4x4.CreateRotationY(MathF.Atan2(copy.Sine, copy.Cosine));
                var place = Matrix4x4.CreateScale(copy.Size) * turn * Matrix4x4.CreateTranslation(copy.At);
                easel.Draw(shown, place, spot => new Vector4(light(spot.Color.AsVector3() * copy.Shade, spot), 1));
            }
        }

        if (!arena.Meshes.TryGetValue("Water.River", out var water)) return;
        // The surface channel holds the depth.
        easel.Draw(water, Matrix4x4.Identity, spot => new Vector4(
            light(Paint.Mix(plan.Paints.Shallow, plan.Paints.Deep, Solids.Step(0, 0.6f, spot.Surface.W)).ToVector(), spot),
            Solids.Step(0, 0.12f, spot.Surface.W) * 0.9f));
    }

    private Vector3 Ground(Vector3 at)
    {
        foreach (var spring in plan.Springs)
        {
            if (Vector2.Distance(spring.At, new Vector2(at.X, at.Z)) < spring.Radius)
                return plan.IsVolcanic ? new Vector3(0.9f, 0.35f, 0.05f) : new Vector3(0.12f, 0.36f, 0.42f);
        }

        return GroundPainter.ColorAt(_ground, plan, at);
    }

    /// <summary>Painted ground where it is flat, beds of stone where it is steep.</summary>
    private Vector3 Cliff(Spot spot)
    {
        var (at, paints) = (spot.World, plan.Paints.Cliff);
        var height = at.Y + (1.2f * Noise.Layers(at * 0.35f, 2));
        var rock = Paint.Mix(paints.Warm, paints.Cool, Solids.Step(0, 1, Wave(height * 0.247f)));
        rock = Paint.Mix(rock, paints.Cap, (Wave((height * 0.132f) + 0.16f) * 5) - 3.6f);
        rock = Paint.Mix(rock, paints.Seam, (Wave((height * 0.43f) + 0.06f) * 6.3f) - 5.6f);
        return Vector3.Lerp(Ground(at), rock.ToVector() * (0.85f + (0.2f * Noise.At(at * 2))), Solids.Step(0.8f, 0.62f, spot.Normal.Y));
    }

    /// <summary>Thickets are dark patches, and whatever is too steep to walk on is a dark line.</summary>
    private Vector3 MapLand(Spot spot)
    {
        var at = spot.World;
        var color = IsThicket(at) ? plan.Paints.Moss.ToVector() * 0.7f : Ground(at);
        return Vector3.Lerp(color, plan.Paints.Cliff.Seam.ToVector() * 0.8f, Solids.Step(0.8f, 0.6f, spot.Normal.Y));
    }

    private bool IsThicket(Vector3 at)
    {
        foreach (var bush in plan.Bushes)
        {
            var inside = bush.Radius - Vector2.Distance(bush.At, new(at.X, at.Z));
            if (inside > -0.6f && inside + (0.6f * Noise.At(at)) > 0) return true;
        }

        return false;
    }
}
