/*
 * Checks how a table set hands out entity ids and drops entities without rows. xUnit builds the
 * class anew for each test, so _state starts empty with its id counter at the beginning. The tests
 * create entities, give some of them rows, and compare the ids left after DeleteEmptyEntities.
 */
using Tharn.Common.WorldState;

namespace Tharn.Tests.Common;

public class EntitySetTests
{
    private readonly TableSet _state = new(new TableSet.Pools());

    [Fact]
    public void EntitiesWithoutARowDisappearAndAnEmptyListKeepsItsEntity()
    {
        _state.CreateEntity(1).AddKillEvents();
        _state.CreateEntity();
        var player = _state.CreateEntity();
        player.AddHealth(100, 50).DamageResistance = 3;
        // Adding health again sets the two values on the row already there, so the resistance of 3
        // survives.
        player.AddHealth(80, 40);

        _state.DeleteEmptyEntities();

        Assert.Equal([1u, 3u], _state.EntityIds.ToArray());
        Assert.Equal((80, 40, 3), (player.Health!.MaxHealth, player.Health.CurrentHealth, player.Health.DamageResistance));
        Assert.Null(_state[2]);
        Assert.Same(player, _state[3]);
        _state.Clear();
        Assert.Equal((0, 4u), (_state.EntityCount, _state.CreateEntity().Id));
    }

    [Fact]
    public void ANewEntityTakesAnIdThatWasMadeByHandBefore()
    {
        var made = _state.CreateEntity(3);
        // Making entity 3 moved the counter by just one, to 2. When it reaches 3, the entity made
        // by hand is returned, not replaced.
        Assert.Equal([2u, 3u, 4u],
            new[] { _state.CreateEntity(), _state.CreateEntity(), _state.CreateEntity() }.Select(entity => entity.Id));
        Assert.Same(made, _state[3]);
    }

    [Fact]
    public void MoreEntitiesThanEverBeforeAreNoTrouble()
    {
        for (var i = 0; i < 3000; i++)
        {
            var entity = _state.CreateEntity();
            if (i % 2 == 0) entity.AddCombat();
        }

        _state.DeleteEmptyEntities();

        Assert.Equal(_state.Combat.Ids.ToArray(), _state.EntityIds.ToArray());
    }
}
