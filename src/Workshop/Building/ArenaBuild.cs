/*
 * Writes what an arena needs, in three separate jobs: physics, the full look, or bare ground
 * without maps. Each gets its ground through Ground, which asks the builder to share it under the
 * job's name. The look grows one model from that ground, and the pictures, the model file and the
 * scene are then made side by side.
 */
using Engine;

namespace Workshop;

/// <summary>Makes the files of an arena: colliders, places and ways for the simulation, and the scene for whoever sees it.</summary>
internal static class ArenaBuild
{
    public static void MakePhysics(BuildJob job) => new ArenaPlaces(job, Ground(job)).Write();

    public static void MakeLook(BuildJob job)
    {
        var air = job.Describe<ArenaPlan>().Air;
        // The sky starts early so that it can be drawn while the ground grows; only the view waits
        // for it.
        var sky = Task.Run(() => air is null ? job.Builder.Sky() : WriteSky(job, air));
        var ground = Ground(job);
        var model = ArenaGrower.Grow(ground);
        var painter = new MapPainter(model, ground.Plan);
        // These run at the same time on the same ground, model and painter, so none may change
        // them. The call returns when all have ended, and their failures arrive in an
        // AggregateException.
        Parallel.Invoke(
            () => job.Write(job.Name + "_minimap.png", painter.DrawMap(1024)),
            () => job.Write(job.Name + "_view.png", View(job, ground, painter, sky.GetAwaiter().GetResult())),
            () => job.Write(job.Name + ".model", model),
            () => job.Write(job.Name + "_minimap.prefab", stream => WriteMinimap(stream, job.Name, painter.Reach)),
            () => new ArenaScene(job, ground).Write());
    }

    /// <summary>Land on which nobody fights: a scene puts the template below what it shows.</summary>
    public static void MakeGround(BuildJob job)
    {
        var ground = Ground(job);
        job.Write(job.Name + ".model", ArenaGrower.Grow(ground));
        if (ground.Plan.Air is { } air) WriteSky(job, air);
        new ArenaScene(job, ground).WriteGround();
    }

    private static Texture WriteSky(BuildJob job, AirPlan air)
    {
        var sky = new SkyPainter(air).Draw();
        job.Write(job.Name + "_sky.texture", new Model { Textures = { ["Sky"] = sky } });
        return sky;
    }

    private static ArenaGround Ground(BuildJob job)
    {
        var plan = job.Describe<ArenaPlan>();
        return job.Builder.Share(job.Name, () => new ArenaGround(plan));
    }

    private static Texture View(BuildJob job, ArenaGround ground, MapPainter painter, Texture sky)
    {
        // An arena without starts is seen from 0.8 of the rim's radius instead.
        var start = ground.Starts.FirstOrDefault(new StartPlan(0, -ground.Plan.Rim.Radius * 0.8f, 0)).At;
        var from = ground.Terrain.OnGround(start * 0.97f, 17);
        var tower = AssemblyBuilder.Build(job.Describe<AssemblyPlan>("landmarks", "tower"));
        return painter.DrawView(tower, sky, from, new Vector3(0, 5, 0));
    }

    /// <summary>The whole of a minimap stands for 500 metres.</summary>
    private static void WriteMinimap(Stream stream, string name, float half)
    {
        // Half a width of 200 metres gives anchors of about 0.1 and 0.9; 250 fills the whole.
        var (low, high) = (0.5 - Math.Round(half / 500, 4), 0.5 + Math.Round(half / 500, 4));
        // Invariant formatting keeps the decimal point a dot under any culture, as JSON needs.
        stream.Write(System.Text.Encoding.UTF8.GetBytes(FormattableString.Invariant($$"""
            {
              "name": "{{name}} minimap",
              "rect": { "anchorMin": [{{low}}, {{low}}], "anchorMax": [{{high}}, {{high}}] },
              "components": [{ "type": "Image", "Sprite": "{{name}}_minimap.png", "BlocksInput": false }]
            }
            """)));
    }
}
