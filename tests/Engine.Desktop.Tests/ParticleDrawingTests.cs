using System.Numerics;

namespace Engine.Desktop.Tests;

public class ParticleDrawingTests
{
    [Fact]
    public void Effects_of_one_material_share_a_draw_unless_one_has_values_of_its_own()
    {
        using var scene = new TestScene();
        var material = new Material("particle") { Queue = Material.TransparentQueue };
        var systems = new[] { 40f, 30, 20, 10 }.Select(distance => AddPuff(scene, material, distance, 1)).ToArray();
        Assert.Equal([4], QuadsOfEachDraw(scene));

        systems[2].PropertyBlock = new PropertySet();
        Assert.Equal([2, 1, 1], QuadsOfEachDraw(scene));
    }

    [Theory]
    [InlineData(20, 60, ParticleFacing.Camera, 1)]
    [InlineData(3, 60, ParticleFacing.Camera, 0)]
    [InlineData(20, 10, ParticleFacing.Camera, 0)]
    [InlineData(3, 60, ParticleFacing.Sky, 1)]
    public void What_would_fill_the_view_is_left_out_but_for_marks_on_the_ground(float distance, float view, ParticleFacing facing, int quads)
    {
        using var scene = new TestScene();
        scene.Camera.FieldOfView = view;
        AddPuff(scene, new Material("particle") { Queue = Material.TransparentQueue }, distance, 5).Facing = facing;

        Assert.Equal(quads, QuadsOfEachDraw(scene).Sum());
    }

    private static ParticleSystem AddPuff(TestScene scene, Material material, float distance, float size)
    {
        var system = new SceneObject("Puff").AddComponent<ParticleSystem>();
        system.Transform.Position = scene.Camera.Transform.TransformPoint(new Vector3(0, 0, distance));
        (system.SharedMaterial, system.RateOverTime, system.StartSpeed, system.StartSize) = (material, 0, 0, size);
        system.Emit(1);
        return system;
    }

    private static int[] QuadsOfEachDraw(TestScene scene) =>
        [.. scene.Draw().Select(call => call.Split(' ')).Where(words => words is ["draw", _, "quads", _]).Select(words => int.Parse(words[1]))];
}
