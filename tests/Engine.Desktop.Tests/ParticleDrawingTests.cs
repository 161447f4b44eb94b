using System.Numerics;

namespace Engine.Desktop.Tests;

public class ParticleDrawingTests
{
    [Fact]
    public void EffectsOfOneMaterialShareADrawUnlessOneHasValuesOfItsOwn()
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
    public void WhatWouldFillTheViewIsLeftOutButForMarksOnTheGround(float distance, float view, ParticleFacing facing, int quads)
    {
        using var scene = new TestScene();
        scene.Camera.FieldOfView = view;
        AddPuff(scene, new Material("particle") { Queue = Material.TransparentQueue }, distance, 5).Facing = facing;

        Assert.Equal(quads, QuadsOfEachDraw(scene).Sum());
    }

    [Theory]
    [InlineData(20, 0, 4, 0.2f)]
    [InlineData(40, 0, 4, 1)]
    [InlineData(20, 8, 4, 1)]
    [InlineData(20, 0, 0.5f, 1)]
    [InlineData(30, 0, 4, 0.6f)]
    public void SmokeThinsOutWhereItIsLargeAndHidesWhomThePlayerAimsAt(float distance, float aside, float size, float left)
    {
        using var scene = new TestScene();
        scene.Camera.Aimed = new Vector4(scene.Camera.Transform.TransformPoint(new Vector3(0, 0, 30)), 2.5f);
        var smoke = AddPuff(scene, new Material("particle"), distance, size);
        smoke.Transform.Position += new Vector3(aside, 0, 0);
        smoke.Clear();
        smoke.Emit(1);

        var stream = new StreamBuilder();
        stream.Add(smoke, scene.Camera);
        Assert.Equal(left, (stream.Corners[0].Color >> 24) / 255f, 0.01f);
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
        [.. scene.Draw().Select(call => call.Split(' ')).Where(words => words is ["draw", _, "quads", _])
            .Select(words => int.Parse(words[1]))];
}
