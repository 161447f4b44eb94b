using Engine;

namespace Workshop;

/// <summary>Makes the files of a creature: its body for the simulation, and its model, template and pictures for whoever sees it.</summary>
internal static class CreatureBuild
{
    public static void MakePhysics(BuildJob job) =>
        job.Write(job.Name + "_p.prefab", Body(job.Name, new CreatureBody(job.Describe<CreaturePlan>())));

    public static void MakeLook(BuildJob job)
    {
        var plan = job.Describe<CreaturePlan>();
        var model = CreatureGrower.Grow(plan);
        var guns = plan.PosesWith is { } weapon ? Arm(new CreatureBody(plan), WeaponBuild.Grow(job, weapon)) : [];
        Parallel.Invoke(
            () => job.Write(job.Name + "_photo.png", Portrait.Whole(model, guns, 960, 640)),
            () => job.Write(job.Name + "_card.png", Portrait.Front(model, guns, 512, 512)),
            () => job.Write(job.Name + "_icon.png", Portrait.Face(model, 224)),
            () => job.Write(job.Name + ".model", model));
        job.Write(job.Name + "_r.prefab", new TemplatePart(job.Name) { Use = job.Name + "_p.prefab" }
            .With("ModelInstance", ("Model", job.Name + ".model"))
            .With("Gait"));
        var lobby = new TemplatePart(job.Name) { Use = job.Name + "_r.prefab" };
        job.Write(job.Name + "_lobby.prefab", lobby
            .With("Animator")
            .With("TharnBody", ("Animator", lobby), ("LoadMode", "Lobby"))
            .With("AnimationExecutor", ("Animator", lobby), ("_collider", lobby))
            .With("TharnLobbyBehaviour", ("TharnBody", lobby)));
    }

    /// <summary>The weapons where a match puts them.</summary>
    private static Prop[] Arm(CreatureBody body, (AssemblyPlan Plan, Model Model) weapon)
    {
        var (model, aside) = (weapon.Model, Vector3.UnitX * body.PairReach);
        return weapon.Plan.IsPair
            ? [At(body.PairSeat - aside, body.PairReach), At(body.PairSeat + aside, body.PairReach)]
            : [At(body.Seats[0], body.WeaponScale)];

        Prop At(Vector3 seat, float scale) => new(model, Matrix4x4.CreateScale(scale) * Matrix4x4.CreateTranslation(seat));
    }

    private static TemplatePart Body(string name, CreatureBody body)
    {
        var (radius, height) = (body.Radius, body.BackHeight);
        var middle = new Vector3(0, height / 2, 0);
        var root = new TemplatePart(name, layer: PhysicsLayers.Creatures);
        var walker = root.Add(new TemplatePart("Controller", layer: PhysicsLayers.Walkers));
        walker.With("CharacterController", ("Center", middle), ("Radius", radius), ("Height", height), ("StepOffset", 0.5f));
        var center = root.Add(new TemplatePart("Center", body.Center));
        var target = root.Add(Target(body.Center, radius));

        var weakSpot = root.Add(new TemplatePart("Cell", body.Cell));
        weakSpot.With("SphereCollider", ("Radius", body.CellSize), ("IsTrigger", true));
        // Shots go there by themselves: beside the cell they would pass the creature by.
        var onCell = weakSpot.Add(Target(Vector3.Zero, 0.5f));
        weakSpot.With("TharnWeakSpot", ("TriggerVolume", weakSpot), ("Target", onCell), ("Orientation", new Vector3(0, 0.5f, -0.87f)));

        var parts = body.Parts.Select((part, index) =>
        {
            var isNear = part.Distance(body.Cell) < body.CellSize;
            return root.Add(new TemplatePart($"Part{index}", part.Middle) { Rotation = Upright(part.To - part.From) })
                .With("CapsuleCollider", ("Radius", part.Radius), ("Height", Vector3.Distance(part.From, part.To) + (2 * part.Radius)))
                .With("TharnBodyPart", ("RelatedWeakSpots", isNear ? new[] { weakSpot } : []));
        }).ToList();
        foreach (var sheet in body.Sheets)
        {
            parts.Add(root.Add(new TemplatePart("Sheet", sheet.At) { Rotation = new Vector3(sheet.Pitch, 0, 0) })
                .With("BoxCollider", ("Size", sheet.Size)).With("TharnBodyPart"));
        }

        // One weapon sits on the first bone. The second is as large as half the distance between a pair of weapons, whose frame
        // places them at -1 and 1. The third carries one over the hips.
        var overHips = body.Cell + new Vector3(0, 0.3f, body.CellSize * 2);
        TemplatePart[] guns =
        [
            root.Add(new TemplatePart("GunBone0", body.Seats[0]) { Scale = new Vector3(body.WeaponScale) }),
            root.Add(new TemplatePart("GunBone1", body.PairSeat) { Scale = new Vector3(body.PairReach) }),
            root.Add(new TemplatePart("GunBone2", overHips) { Scale = new Vector3(body.WeaponScale) }),
        ];
        return root
            .With("CapsuleCollider", ("Center", middle), ("Radius", radius), ("Height", height))
            .With(
                "TharnBody", ("MainCollider", root), ("Controller", walker), ("Height", body.Height), ("Center", center),
                ("TargetingCollider", target), ("BodyParts", parts), ("WeakSpots", new[] { weakSpot }), ("GunBones", guns));
    }

    /// <summary>A point to aim at.</summary>
    internal static TemplatePart Target(Vector3 at, float radius) => new TemplatePart("AimTarget", at, PhysicsLayers.Targets)
        .With("SphereCollider", ("Radius", radius), ("IsTrigger", true))
        .With("TargetBehaviour");

    /// <summary>Degrees that turn an upright thing along a direction.</summary>
    private static Vector3 Upright(Vector3 along)
    {
        along = along.LengthSquared() > 1e-6f ? Vector3.Normalize(along) : Vector3.UnitY;
        // Pitch tips the upper end forward, yaw then turns it to where it leans.
        var pitch = MathF.Acos(Math.Clamp(along.Y, -1, 1));
        var yaw = MathF.Atan2(along.X, along.Z);
        return new Vector3(pitch, yaw, 0) * (180 / MathF.PI);
    }
}
