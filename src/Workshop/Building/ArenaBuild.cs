using System.Numerics;
using Engine;

namespace Workshop;

/// <summary>Makes the files of an arena: colliders, places and ways for the simulation, and the scene for whoever sees it.</summary>
internal static class ArenaBuild
{
    public static void MakePhysics(BuildJob job) => new ArenaPlaces(job, Ground(job)).Write();

    public static void MakeLook(BuildJob job)
    {
        var ground = Ground(job);
        var model = ArenaGrower.Grow(ground);
        job.Write(job.Name + ".model", model);
        job.Write(job.Name + "_thicket.mesh", Plants.Thicket().ToMesh("Thicket"));
        job.Write(job.Name + "_minimap.png", MapPainter.Draw(model, ground.Plan.Half, ground.Plan.Rim.Height, 1024));
        job.Write(job.Name + "_minimap.prefab", stream => WriteMinimap(stream, job.Name, ground.Plan.Half));
        var (air, skyFile, sky) = (ground.Plan.Air ?? new AirPlan(), "sky.texture", job.Builder.Sky());
        if (ground.Plan.Air is not null)
        {
            (skyFile, sky) = (job.Name + "_sky.texture", new SkyPainter(air).Draw(Kiln.Sun));
            job.Write(skyFile, new Model { Textures = { ["Sky"] = sky } });
        }

        job.Write(job.Name + "_view.png", View(job, ground, model, sky, air));
        job.Write(job.Name + ".scene", stream => TemplatePart.WriteScene(stream, Scene(job, ground.Plan), Sun(air), Air(air, skyFile)));
    }

    private static ArenaGround Ground(BuildJob job)
    {
        var plan = job.Describe<ArenaPlan>();
        return job.Builder.Share(job.Name, () => new ArenaGround(plan));
    }

    /// <summary>The simulation's own template, dressed: so both agree on every place.</summary>
    private static TemplatePart Scene(BuildJob job, ArenaPlan plan)
    {
        var root = new TemplatePart(job.Name) { Use = job.Name + "_p.prefab" }.With("ModelInstance", ("Model", job.Name + ".model"));
        for (var tower = 0; tower < plan.Towers.Length; tower++)
            root.Change($"Model{(char)('A' + tower)}", new TemplatePart("").With("ModelInstance", ("Model", "tower.model")));
        for (var index = 0; index < plan.Bushes.Length; index++)
        {
            var (bush, size) = (new TemplatePart(""), plan.Bushes[index].Radius / Plants.ThicketRadius);
            var leaves = bush.Add(new TemplatePart("Leaves") { Scale = new Vector3(size), Rotation = new Vector3(0, index * 77, 0) });
            leaves.With("MeshRenderer", ("Mesh", job.Name + "_thicket.mesh"), ("SharedMaterials", new[] { "thicket.mat" }));
            bush.With("Bush", ("_bushRenderers", new[] { leaves }), ("_transparentMaterial", "thicket_clear.mat"));
            root.Change($"Bush{index}", bush);
        }

        for (var index = 0; index < plan.Springs.Length; index++)
        {
            var spring = new TemplatePart("");
            var pool = spring.Add(new TemplatePart("Pool") { Scale = new Vector3(plan.Springs[index].Radius / 5) });
            pool.With("ModelInstance", ("Model", "spring.model"));
            root.Change($"Spring{index}", spring.With("DamageZone", ("Visual", pool)));
        }

        for (var index = 0; index < plan.Barriers.Length; index++)
        {
            var block = new TemplatePart("");
            block.Add(new TemplatePart("Pile", -ArenaPlaces.BarrierBox(job).Middle)).With("ModelInstance", ("Model", "barrier.model"));
            root.Change($"Block{index}", block);
        }

        return root;
    }

    private static Texture View(BuildJob job, ArenaGround ground, Model model, Texture sky, AirPlan air)
    {
        var start = ground.Starts.FirstOrDefault(new StartPlan(0, -ground.Plan.Rim.Radius * 0.8f, 0)).At;
        var from = ground.Terrain.OnGround(start * 0.97f, 17);
        var tower = AssemblyBuilder.Build(job.Describe<AssemblyPlan>("landmarks", "tower"));
        return MapPainter.DrawView(model, tower, sky, air, ground.Plan.Half, from, new Vector3(0, 5, 0));
    }

    /// <summary>The whole of a minimap stands for 500 metres.</summary>
    private static void WriteMinimap(Stream stream, string name, float half)
    {
        var (low, high) = (0.5 - Math.Round(half / 500, 4), 0.5 + Math.Round(half / 500, 4));
        stream.Write(System.Text.Encoding.UTF8.GetBytes(FormattableString.Invariant($$"""
            {
              "name": "{{name}} minimap",
              "rect": { "anchorMin": [{{low}}, {{low}}], "anchorMax": [{{high}}, {{high}}] },
              "components": [{ "type": "Image", "Sprite": "{{name}}_minimap.png", "BlocksInput": false }]
            }
            """)));
    }

    private static TemplatePart Sun(AirPlan air) => new TemplatePart("Sun") { Rotation = Rotations.ToEuler(Rotations.Look(-Kiln.Sun)) }
        .With("Light", ("Color", $"#{air.Sun.Hex:X6}"), ("Intensity", air.SunLight), ("CastsShadows", true));

    private static TemplatePart Air(AirPlan air, string sky) => new TemplatePart("Air")
        .With(
            "Atmosphere", ("Sky", sky), ("SkyLight", air.SkyLight), ("GroundLight", air.GroundLight), ("Zenith", air.Zenith),
            ("Horizon", air.Horizon), ("SunHaze", air.SunHaze), ("Haze", air.Haze))
        .With("SharedTextures", ("Source", "shared.model"));
}
