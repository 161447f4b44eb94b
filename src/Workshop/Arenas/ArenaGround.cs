using System.Numerics;
using Engine;

namespace Workshop;

/// <summary>
/// The shape of an arena before it is painted: its land and all that stands on it. What is drawn and what the simulation knows
/// both come from here.
/// </summary>
internal sealed class ArenaGround
{
    private const float Cell = 0.62f;
    private const int Triangles = 12000;

    public ArenaGround(ArenaPlan plan)
    {
        Plan = plan.Whole();
        Starts = Plan.Start is { } start ? [start, start with { X = -start.X, Z = -start.Z }] : [];
        Terrain = new Terrain(Plan);
        var scenery = new Scenery(Terrain, Scenery, Plan.Doubled);
        new Ruins(scenery, Terrain).Add(Plan.Ruins);
        new Boulders(scenery, Terrain, Plan).Add();
        new Plants(scenery, Terrain, Plan).Add();
        scenery.Finish();

        Solid solid = Terrain.Solid;
        var half = Plan.Half;
        var skin = solid.Skin(new Vector3(-half, -5, -half), new Vector3(half, Plan.Rim.Height * 1.6f, half), Cell, 2.2f);
        // People look at the ground that they walk on, not at the tops of cliffs.
        var inner = Plan.Rim.Radius * 0.8f;
        Land = Thinner.Thin(skin, Triangles, point => new Vector2(point.X / Plan.Rim.Stretch, point.Z).Length() < inner ? 2.2f : 1);
    }

    /// <summary>Both halves written out.</summary>
    public ArenaPlan Plan { get; }

    /// <summary>One for each team.</summary>
    public StartPlan[] Starts { get; }

    public Terrain Terrain { get; }

    public Shape Land { get; }

    /// <summary>Kinds of things that stand around, with their copies.</summary>
    public Model Scenery { get; } = new();
}
