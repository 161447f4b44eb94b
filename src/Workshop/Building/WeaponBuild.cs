using Engine;

namespace Workshop;

/// <summary>
/// Makes the files of a weapon: the frame that turns it for the simulation, and the same with its model on it; and its parts.
/// </summary>
internal static class WeaponBuild
{
    /// <summary>Where details with a look of their own sit, from the point where the barrel tips.</summary>
    private static readonly Vector3 ScopePlace = new(0, 0.22f, 0), AmmoPlace = new(-0.3f, 0, -0.2f);

    public static void MakePhysics(BuildJob job) => job.Write(job.Name + "_p.prefab", Frame(job, isSeen: false));

    public static void MakeLook(BuildJob job)
    {
        job.Write(job.Name + ".model", Grow(job, job.Name).Model);
        job.Write(job.Name + "_r.prefab", Frame(job, isSeen: true));
    }

    /// <summary>A part that a player can fit to any weapon.</summary>
    public static void MakeDetail(BuildJob job)
    {
        job.Write(job.Name + ".model", Grow(job.Describe<AssemblyPlan>()));
        job.Write(job.Name + ".prefab", new TemplatePart(job.Name).With("ModelInstance", ("Model", job.Name + ".model")));
    }

    /// <summary>A weapon that creatures pose with grows once for all of them.</summary>
    public static (AssemblyPlan Plan, Model Model) Grow(BuildJob job, string weapon)
    {
        var plan = job.Describe<AssemblyPlan>("weapons", weapon);
        return (plan, job.Builder.Share($"weapon {weapon}", () => Grow(plan)));
    }

    private static Model Grow(AssemblyPlan plan)
    {
        var model = AssemblyBuilder.Build(plan);
        foreach (var mesh in model.Meshes.Values) Occlusion.Bake(mesh, 0.35f);
        return model;
    }

    /// <summary>A pair hangs on the bone that is as large as half the distance between its two.</summary>
    private static TemplatePart Frame(BuildJob job, bool isSeen)
    {
        var plan = job.Describe<AssemblyPlan>().Whole();
        var barrel = plan.Bones.FirstOrDefault(bone => bone.Name == "Barrel")
            ?? throw new DescriptionException($"The weapon \"{job.Name}\" has no bone \"Barrel\".");
        var muzzle = plan.Bones.FirstOrDefault(bone => bone.Name == "Muzzle") ?? barrel;
        var root = new TemplatePart(job.Name);
        var points = (plan.IsPair ? [-1f, 1f] : new[] { 0f }).Select((side, index) =>
        {
            var lever = root.Add(new TemplatePart($"Lever{index}", new Vector3(side, 0, 0)));
            var weapon = lever.Add(new TemplatePart("WeaponRoot", barrel.At));
            if (!isSeen) return new TemplateRecord(("Lever", lever), ("WeaponRoot", weapon));
            lever.Add(new TemplatePart("Gun")).With("ModelInstance", ("Model", job.Name + ".model")).With("Turret");
            return new TemplateRecord(
                ("Lever", lever), ("WeaponRoot", weapon),
                Root("ScopeRoot", ScopePlace), Root("AmmoRoot", AmmoPlace), Root("BarrelRoot", muzzle.At - barrel.At));

            (string, object?) Root(string name, Vector3 at) => (name, weapon.Add(new TemplatePart(name, at)));
        }).ToArray();
        return root.With("MountPointScript", ("BoneIndex", plan.IsPair ? 1 : 0), ("WeaponMountPoints", points));
    }
}
