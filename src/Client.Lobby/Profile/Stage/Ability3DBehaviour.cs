using System.Numerics;
using Client.View;
using Engine;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>An ability as a thing to look at: its sign on a plate in the colour of its rarity.</summary>
public sealed class Ability3DBehaviour : Component
{
    public Sprite3DComponent AbilityIcon = null!;
    public Color3DStyleComponent Background = null!;

    public void SetView(Sprite? icon, Rarity rarity)
    {
        if (icon is not null) AbilityIcon.ApplySprite(icon);
        Background.ApplyStyle((int)rarity);
    }

    /// <summary>The sign reads the same from both sides, and lies on the one that is seen.</summary>
    public void FaceSign(bool isBackSeen)
    {
        var (sign, side) = (AbilityIcon.Transform, isBackSeen ? 1 : -1);
        sign.LocalScale = sign.LocalScale with { X = MathF.CopySign(sign.LocalScale.X, -side) };
        sign.LocalPosition = sign.LocalPosition with { Z = MathF.CopySign(sign.LocalPosition.Z, side) };
    }
}

/// <summary>Draws a scute of one metre as a thing with edges: two of its corners are round, and light runs over its rim.</summary>
public sealed class ScuteRenderer : MeshRenderer
{
    private const int Steps = 8;
    private const float Radius = 0.26f;
    private const float Depth = 0.07f;
    private const float Bevel = 0.035f;

    private static readonly Mesh Scute = Build();

    protected override void OnCreated()
    {
        Mesh = Scute;
        base.OnCreated();
    }

    private static Mesh Build()
    {
        var (points, normals, triangles) = (new List<Vector3>(), new List<Vector3>(), new List<int>());
        var (outer, inner) = (Outline(0), Outline(Bevel));
        for (var index = 0; index < outer.Count; index++)
        {
            var next = (index + 1) % outer.Count;
            Add(At(outer[index], Bevel - Depth), At(inner[index], -Depth), At(inner[next], -Depth), At(outer[next], Bevel - Depth));
            Add(
                At(outer[index], Depth - Bevel), At(outer[index], Bevel - Depth), At(outer[next], Bevel - Depth),
                At(outer[next], Depth - Bevel));
            Add(At(inner[index], Depth), At(outer[index], Depth - Bevel), At(outer[next], Depth - Bevel), At(inner[next], Depth));
            Add(new Vector3(0, 0, -Depth), At(inner[next], -Depth), At(inner[index], -Depth));
            Add(new Vector3(0, 0, Depth), At(inner[index], Depth), At(inner[next], Depth));
        }

        return new Mesh
        {
            Name = "Scute", Positions = [.. points], Normals = [.. normals], Triangles = [.. triangles],
            Colors = [.. Enumerable.Repeat(0x00FFFFFFu, points.Count)],
        }.Touch();

        static Vector3 At(Vector2 point, float z) => new(point, z);

        void Add(params ReadOnlySpan<Vector3> corners)
        {
            // Outwards is away from the middle.
            var normal = Vector3.Normalize(Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]));
            var isTurned = Vector3.Dot(normal, corners[0] + corners[1] + corners[2]) < 0;
            var first = points.Count;
            foreach (var corner in corners)
            {
                points.Add(corner);
                normals.Add(isTurned ? -normal : normal);
            }

            for (var corner = 2; corner < corners.Length; corner++)
                triangles.AddRange(isTurned ? [first, first + corner - 1, first + corner] : [first, first + corner, first + corner - 1]);
        }
    }

    /// <summary>Round at the upper left and the lower right, as in the interface, for whoever sees its back: so it rests.</summary>
    private static List<Vector2> Outline(float inset)
    {
        var (edge, middle) = (0.5f - inset, 0.5f - Radius);
        var points = new List<Vector2>();
        for (var half = 0; half < 2; half++)
        {
            var side = half == 0 ? 1 : -1;
            points.Add(new Vector2(-edge, edge) * side);
            for (var step = 0; step <= Steps; step++)
            {
                var (sin, cos) = MathF.SinCos(MathF.PI / 2 * step / Steps);
                points.Add(new Vector2(middle + (sin * (Radius - inset)), middle + (cos * (Radius - inset))) * side);
            }
        }

        return points;
    }
}

/// <summary>Draws a picture on a square of one metre.</summary>
public sealed class PictureRenderer : MeshRenderer
{
    private static readonly Mesh Square = new Mesh
    {
        Name = "Square", Positions = [new(-0.5f, -0.5f, 0), new(-0.5f, 0.5f, 0), new(0.5f, 0.5f, 0), new(0.5f, -0.5f, 0)],
        Normals = [.. Enumerable.Repeat(-Vector3.UnitZ, 4)], TextureCoordinates = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)],
        Colors = [.. Enumerable.Repeat(uint.MaxValue, 4)], Triangles = [0, 1, 2, 0, 2, 3],
    }.Touch();

    protected override void OnCreated()
    {
        Mesh = Square;
        CastsShadows = false;
        base.OnCreated();
    }
}
