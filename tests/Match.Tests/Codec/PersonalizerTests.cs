using Common.Packer;
using Engine;
using Tharn.Common.WorldState;

namespace Tharn.Tests.Codec;

public sealed class PersonalizerTests
{
    private readonly TableSet _state = new(new TableSet.Pools());

    [Theory]
    [InlineData(0, 90, 0, 90)]
    [InlineData(0, -10, 0, 350)]
    [InlineData(30, 200, 20, 200)]
    [InlineData(0, -0.001f, 0, 0)]
    public void OnlyTheHeadingTravels(float pitch, float yaw, float roll, float heading)
    {
        var transform = _state.CreateEntity().AddCTransform();
        transform.Rotation = Rotations.FromEuler(pitch, yaw, roll);
        Personalizer.PrePack(_state);
        Assert.Equal(heading, transform.YAxisAngleForSerialization, 0.02f);
        Personalizer.PostUnpack(_state);
        Assert.True(Rotations.Angle(Rotations.Yaw(heading), transform.Rotation) < 0.1f);
    }

    [Fact]
    public void ExactValuesStayOnTheServer()
    {
        var entity = _state.CreateEntity();
        entity.AddWeaponStacks().StacksExact = 2.9f;
        entity.AddMarkOwner().ProgressExact = 0.37f;
        Personalizer.PrePack(_state);
        Assert.Equal((2, 0.37f), (entity.WeaponStacks!.Stacks, entity.MarkOwner!.Progress));
    }
}
