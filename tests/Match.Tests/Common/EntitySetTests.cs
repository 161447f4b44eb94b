using Tharn.Common.WorldState;
using Xunit;

namespace Tharn.Tests.Common;

public class EntitySetTests
{
    private readonly TableSet _state = new(new TableSet.Pools());

    [Fact]
    public void Entities_without_a_row_disappear_and_an_empty_list_keeps_its_entity()
    {
        _state.CreateEntity(1).AddKillEvents();
        _state.CreateEntity();
        var player = _state.CreateEntity();
        player.AddHealth(100, 50);
        player.AddHealth().DamageResistance = 3;
        player.AddHealth(80, 40);

        _state.DeleteEmptyEntities();

        Assert.Equal([1u, 3u], _state.EntityIds.ToArray());
        Assert.Equal((80, 40, 3), (player.Health!.MaxHealth, player.Health.CurrentHealth, player.Health.DamageResistance));
        Assert.Null(_state[2]);
        Assert.Equal(4u, _state.CreateEntity().Id);
    }
}
