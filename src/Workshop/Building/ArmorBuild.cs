using Engine;

namespace Workshop;

/// <summary>
/// Makes the file of a piece of armour: under each creature's name the mesh that fits it, and with a 1 behind it that for afar.
/// </summary>
internal static class ArmorBuild
{
    public static void MakeLook(BuildJob job)
    {
        var plan = job.Describe<ArmorPlan>();
        var model = new Model();
        foreach (var creature in job.Builder.NamesIn("creatures"))
        {
            var body = job.Describe<CreaturePlan>("creatures", creature);
            var anatomy = job.Builder.Share($"anatomy of {creature}", () => new Anatomy(body));
            model.Meshes.Add(creature, ArmorFitter.Fit(plan, anatomy, creature, 0));
            model.Meshes.Add(creature + "1", ArmorFitter.Fit(plan, anatomy, creature + "1", 1));
        }

        job.Write(job.Name + ".model", model);
    }
}
