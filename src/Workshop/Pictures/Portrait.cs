using Engine;

namespace Workshop;

/// <summary>Something that an animal carries on a picture.</summary>
internal readonly record struct Prop(Model Model, Matrix4x4 Place);

/// <summary>Takes pictures of a grown animal, without a background: its face for icons, all of it for photos.</summary>
internal static class Portrait
{
    private static readonly Vector3 Sun = Vector3.Normalize(new Vector3(0.55f, 0.75f, 0.5f));
    private static readonly Vector3 Team = new(0.2f, 0.46f, 0.72f);

    public static Texture Face(Model animal, int size)
    {
        var (body, mesh) = (animal.Rig!.Body!, animal.Meshes["Body0"]);
        var head = mesh.Positions.Where((_, index) => IsHead(mesh, index)).ToArray();
        // A back that is higher than the face would end in a straight line.
        return Take(animal, [], size, size, head, new Vector3(0.78f, 0.14f, 0.7f),
            (spot, height) => IsHead(spot.Mesh, spot.A) ? 1 : Solids.Step(1, 0.6f, height));

        bool IsHead(Mesh of, int index) => (int)(of.Bones[index] & 255) is var bone && (bone == body.Head || bone == body.Jaw);
    }

    public static Texture Whole(Model animal, Prop[] props, int width, int height) =>
        Take(animal, props, width, height, animal.Meshes["Body0"].Positions, new Vector3(0.86f, 0.15f, 0.55f));

    /// <summary>Head and shoulders, coming towards the viewer; the tail may leave the picture.</summary>
    public static Texture Front(Model animal, Prop[] props, int width, int height)
    {
        var points = animal.Meshes["Body0"].Positions;
        var (back, front) = (points.Min(point => point.Z), points.Max(point => point.Z));
        var edge = float.Lerp(back, front, 0.5f);
        return Take(animal, props, width, height, [.. points.Where(point => point.Z > edge)], new Vector3(0.62f, 0.1f, 0.78f));
    }

    /// <param name="animal">Stands still, as it was described.</param>
    /// <param name="props">Always in the picture.</param>
    /// <param name="width">Of the picture.</param>
    /// <param name="height">Of the picture.</param>
    /// <param name="subject">What must be in the picture and fill it.</param>
    /// <param name="side">Where the camera stands from there.</param>
    /// <param name="presence">How much of a spot is seen, by its height in the picture, from -1 to 1.</param>
    private static Texture Take(
        Model animal, Prop[] props, int width, int height, Vector3[] subject, Vector3 side, Func<Spot, float, float>? presence = null)
    {
        const float angle = 24;
        var carried = props.SelectMany(prop => prop.Model.Meshes["Body0"].Positions.Select(at => Vector3.Transform(at, prop.Place)));
        subject = [.. subject, .. carried];
        side = Vector3.Normalize(side);
        var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, -side));
        var up = Vector3.Cross(-side, right);
        var (middle, away, aspect) = ((subject.Aggregate(Vector3.Min) + subject.Aggregate(Vector3.Max)) / 2, 20f, width / (float)height);
        // What is near looks larger than it is: a few tries place the camera.
        for (var round = 0; round < 5; round++)
        {
            var view = Easel.Camera(middle + (side * away), middle, angle, aspect);
            var (min, max) = (new Vector2(9), new Vector2(-9));
            foreach (var point in subject)
            {
                var seen = Vector4.Transform(new Vector4(point, 1), view);
                var place = new Vector2(seen.X, seen.Y) / seen.W;
                (min, max) = (Vector2.Min(min, place), Vector2.Max(max, place));
            }

            var off = (min + max) / 2 * away * MathF.Tan(angle * MathF.PI / 360);
            middle += (right * off.X * aspect) + (up * off.Y);
            away *= MathF.Max(max.X - min.X, max.Y - min.Y) / 2 * 1.06f;
        }

        var eye = middle + (side * away);
        var picture = Easel.Camera(eye, middle, angle, aspect);
        var easel = new Easel(width, height, picture);
        var (hide, area) = (animal.Textures["Hide"], animal.Numbers["HideArea"]);
        foreach (var (part, cover) in new[] { ("Body0", 1), ("Glass0", 0.6f) })
        {
            foreach (var (model, place) in props.Append(new Prop(animal, Matrix4x4.Identity)))
            {
                if (model.Meshes.TryGetValue(part, out var mesh))
                    easel.Draw(mesh, place, spot => new Vector4(Shade(spot, hide, area, eye), cover * PresenceOf(spot)));
            }
        }

        return easel.Finish(Daylight.Finish);

        float PresenceOf(Spot spot)
        {
            if (presence is null) return 1;
            var seen = Vector4.Transform(new Vector4(spot.World, 1), picture);
            return presence(spot, seen.Y / seen.W);
        }
    }

    private static Vector3 Shade(in Spot spot, Texture hide, Vector4 area, Vector3 eye)
    {
        var (rest, normal, tint, surface) = (spot.Rest, spot.Normal, spot.Color, spot.Surface);
        var color = new Vector3(tint.X, tint.Y, tint.Z);
        var sail = 1 - MathF.Abs((surface.X * 2) - 1);
        var place = HidePainter.PlaceOf(rest, normal);
        var painted = Daylight.Sample(hide, (place.X - area.X) / area.Z, (place.Y - area.Y) / area.W);
        var albedo = Vector3.Lerp(color, painted * color, surface.X * (1 - sail));
        albedo = Vector3.Lerp(albedo, Team * (new Vector3(0.75f) + (color * 0.25f)), tint.W);
        albedo *= albedo;
        var view = Vector3.Normalize(eye - spot.World);
        var light = albedo * Daylight.Light(normal, Sun, 0.25f + (0.75f * surface.W)) * 0.62f;
        light += albedo * 0.3f * MathF.Max(0, Vector3.Dot(normal, view));
        light += albedo * sail * MathF.Max(0, -Vector3.Dot(normal, Sun)) * new Vector3(1.4f, 0.7f, 0.3f);
        // A bright edge lifts it off any background.
        var edge = MathF.Pow(1 - MathF.Max(0, Vector3.Dot(normal, view)), 3);
        var shine = MathF.Pow(MathF.Max(0, Vector3.Dot(normal, Vector3.Normalize(Sun + view))), 40) * surface.Y;
        return light + (new Vector3(0.4f, 0.5f, 0.65f) * edge * surface.W) + new Vector3(shine * 0.6f) + (color * color * surface.Z * 1.5f);
    }
}
