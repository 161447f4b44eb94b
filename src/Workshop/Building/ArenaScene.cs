using Engine;

namespace Workshop;

/// <summary>Writes the scene that players see: the simulation's own template, dressed, so that both agree on every place.</summary>
internal sealed class ArenaScene(BuildJob job, ArenaGround ground)
{
    /// <summary>Of the pool in the templates of springs.</summary>
    private const float SpringRadius = 5;

    private readonly ArenaPlan _plan = ground.Plan;
    private readonly AirPlan _air = ground.Plan.Air ?? new AirPlan();
    private readonly TemplatePart _root = new(job.Name) { Use = job.Name + "_p.prefab" };

    public void Write()
    {
        _root.With("ModelInstance", ("Model", job.Name + ".model"));
        for (var tower = 0; tower < _plan.Towers.Length; tower++)
            _root.Change($"Model{(char)('A' + tower)}", new TemplatePart("").With("ModelInstance", ("Model", "tower.model")));
        job.Write(job.Name + "_thicket.mesh", Herbs.Thicket(_plan.Paints).ToMesh("Thicket"));
        foreach (var (index, bush) in _plan.Bushes.Index()) _root.Change($"Bush{index}", Bush(bush, index));
        foreach (var (index, spring) in _plan.Springs.Index()) _root.Change($"Spring{index}", Spring(spring));
        for (var index = 0; index < _plan.Barriers.Length; index++) _root.Change($"Barrier{index}", Barrier());
        job.Write(job.Name + ".scene", stream => TemplatePart.WriteScene(stream, _root, Sun(), Air(), Water()));
    }

    /// <summary>Only the land with its light and its water.</summary>
    public void WriteGround()
    {
        var land = new TemplatePart(job.Name).With("ModelInstance", ("Model", job.Name + ".model"));
        foreach (var part in (ReadOnlySpan<TemplatePart>)[Sun(), Air(), Water()]) land.Add(part);
        job.Write(job.Name + ".prefab", land);
    }

    private TemplatePart Sun() => new TemplatePart("Sun") { Rotation = Rotations.ToEuler(Rotations.Look(-_air.Toward)) }
        .With("Light", ("Color", $"#{_air.Sun.Hex:X6}"), ("Intensity", _air.SunLight), ("CastsShadows", true));

    private TemplatePart Bush(BushPlan plan, int index)
    {
        var (bush, size) = (new TemplatePart(""), plan.Radius / Herbs.ThicketRadius);
        var leaves = bush.Add(new TemplatePart("Leaves") { Scale = new Vector3(size), Rotation = new Vector3(0, index * 77, 0) });
        leaves.With("MeshRenderer", ("Mesh", job.Name + "_thicket.mesh"), ("SharedMaterials", new[] { "thicket.mat" }), ("IsStatic", true));
        return bush.With(
            "Bush", ("_bushRenderers", new[] { leaves }), ("_transparentMaterial", "thicket_clear.mat"),
            ("_disableShadowsWhenTransparent", false));
    }

    /// <summary>The pool stays where it is; only a mark rises and sinks with the heat.</summary>
    private TemplatePart Spring(SpotPlan plan)
    {
        var (spring, look) = (new TemplatePart(""), _plan.IsVolcanic ? "spring_lava.prefab" : "spring_water.prefab");
        var level = spring.Add(new TemplatePart("Level"));
        spring.Add(new TemplatePart("Pool") { Use = look, Scale = new Vector3(plan.Radius / SpringRadius) });
        return spring.With("DamageZone", ("Visual", level));
    }

    private TemplatePart Barrier()
    {
        var block = new TemplatePart("");
        block.Add(new TemplatePart("Pile", -ArenaPlaces.BarrierBox(job).Middle)).With("ModelInstance", ("Model", "barrier.model"));
        return block;
    }

    private TemplatePart Air()
    {
        var part = new TemplatePart("Air")
            .With(
                "Atmosphere", ("Sky", _plan.Air is null ? "sky.texture" : job.Name + "_sky.texture"), ("SkyLight", _air.SkyLight),
                ("GroundLight", _air.GroundLight), ("Zenith", _air.Zenith), ("Horizon", _air.Horizon), ("SunHaze", _air.SunHaze),
                ("Haze", _air.Haze))
            .With("SharedTextures", ("Source", "shared.model"))
            .With("CloudShadowsController", ("_cloudShadowsTexture", "clouds.texture"), ("_minValue", _air.CloudShade), ("_speed", 90f));
        if (GlowPainter.Draw(ground) is not { } glow) return part;
        job.Write(job.Name + "_glow.texture", new Model { Textures = { ["Glow"] = glow } });
        var encoding = new[] { 2 * _plan.Half, GlowPainter.Brightest, 0, 0 };
        return part.With("GGXBakedLightmaps", ("lightmapTexture", job.Name + "_glow.texture"), ("lightmapEncoding", encoding));
    }

    /// <summary>Dry arenas have a water line too, far below: that of the scene before would stay.</summary>
    private TemplatePart Water()
    {
        var water = new TemplatePart("Water", new Vector3(0, _plan.Water, 0))
            .With("WaterLine", ("_depth", 0.9f), ("_color", $"#{_plan.Paints.Shallow.Hex:X6}"));
        var waters = new Waters(_plan, ground.Terrain);
        foreach (var fall in _plan.Falls)
            water.Add(new TemplatePart("Spray", waters.Foot(fall) - new Vector3(0, _plan.Water, 0)) { Use = "spray.prefab" });
        return water;
    }
}
