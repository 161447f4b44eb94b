namespace Workshop;

/// <summary>
/// The foot that all weapons share: a base ring, a turntable, and a fork that holds the barrel. What sits in a cradle is measured from
/// the point where the barrel tips; its turned forms lie along the barrel, and are smooth from seven sides on.
/// </summary>
/// <param name="Wide">From the middle to an arm of the fork.</param>
/// <param name="High">Where the barrel tips.</param>
/// <param name="Muzzle">Where shots leave.</param>
public sealed record CradlePlan(float Wide, float High, Vector3 Muzzle)
{
    private Vector3 Pivot => new(0, High, 0);

    internal BonePlan[] Bones(BonePlan[] own) =>
    [
        new("Base"), new("Turntable"), new("Barrel", At: Pivot), new("Muzzle", At: Pivot + Muzzle),
        .. own.Select(bone => bone with { Parent = bone.Parent ?? "Barrel", At = Pivot + bone.At }),
    ];

    internal PartPlan[] Parts(PartPlan[] own) =>
    [
        new() { Bone = "Base", Finish = Finish.Iron, Turned = new([new(-0.1f, 0.33f), new(0.04f, 0.31f), new(0.08f, 0.25f)], 10) },
        new() { Finish = Finish.Signal, Turned = new([new(0.08f, 0.25f), new(0.11f, 0.235f)], 10) },
        new() { Bone = "Turntable", Finish = Finish.Steel, Turned = new([new(0.11f, 0.255f), new(0.17f, 0.23f), new(0.19f, 0)], 10) },
        new() { Finish = Finish.Iron, Box = new(new(0, 0.21f, -0.1f), new(Wide * 2, 0.08f, 0.2f)) },
        new()
        {
            Finish = Finish.Team, Mirror = true,
            Slab = new(
                [new(-0.24f, 0.16f), new(0.06f, 0.16f), new(0.09f, High), new(-0.06f, High + 0.04f), new(-0.24f, 0.28f)], 0.06f, Wide),
        },
        new()
        {
            Finish = Finish.Brass, Mirror = true,
            Turned = new([new(-0.08f, 0.085f), new(0.05f, 0.085f), new(0.07f, 0)], 8, new(Wide, High, 0), Vector3.UnitX),
        },
        new()
        {
            Finish = Finish.Steel,
            Turned = new(
                [new(0, 0.05f), new(0.2f, 0.05f), new(0.2f, 0.028f), new(High - 0.15f, 0.028f)], 5, new(0, 0.17f, 0.14f), new(0, 1, 0.2f)),
        },
        .. own.Select((part, index) => part with
        {
            Bone = part.Bone ?? (index == 0 ? "Barrel" : null),
            Origin = Pivot,
            Turned = part.Turned is { } turned ? turned with { Axis = turned.Axis ?? Vector3.UnitZ, Smooth = turned.Sides > 6 } : null,
        }),
    ];
}
