/*
 * Pins down the rules of the store that holds projectiles: how ids are reused, when rows go, how
 * lists are recycled and what queries return. Most tests take one rule and a few entities. The
 * last makes random changes to the store and to a plain model side by side and compares them.
 * Removing a component takes two steps: Delete hides it at once, and CollectGarbage drops its row.
 */
using Tharn.Common.Projectiles.Ecs;

namespace Tharn.Tests.Projectiles;

public sealed class StoreTests
{
    private readonly World _world = new();

    [Fact]
    public void AnIndexIsReusedOnlyWhileFiveOthersWaitAndThenNamesAnotherProjectile()
    {
        var entities = Enumerable.Range(0, 10).Select(_ => _world.CreateEntity()).ToArray();
        Assert.Equal(Enumerable.Range(1, 10).Select(id => (uint)id), entities.Select(entity => entity.Id));

        // Five freed indices wait after this loop. Destroying the first entity once more must not
        // queue its index twice, or six would wait and the next id would be a reused one instead
        // of 11.
        foreach (var entity in entities[..5]) _world.DestroyEntity(entity);
        _world.DestroyEntity(entities[0]);
        Assert.Equal(11u, _world.CreateEntity().Id);

        // A sixth freed index lets the oldest out. The id keeps the index in its low 24 bits and a
        // use count above them: index 1 in its second use is 1 + 16777216 = 16777217, so the old
        // id 1 stays dead.
        _world.DestroyEntity(entities[5]);
        var reused = _world.CreateEntity();
        Assert.Equal(1u + (1u << 24), reused.Id);
        Assert.True(_world.IsAlive(reused));
        Assert.False(_world.IsAlive(entities[0]));
        Assert.False(_world.IsAlive(Entity.Invalid));
    }

    [Fact]
    public void ADeletedComponentIsAbsentAtOnceButItsRowGoesOnlyWithTheNextSweep()
    {
        var table = _world.GetTable<Mass>();
        var (kept, deleted) = (_world.CreateEntity(), _world.CreateEntity());
        table.AddComponent(kept, new Mass(1));
        table.AddComponent(deleted, new Mass(2));

        table.Delete(deleted);
        Assert.False(table.HasComponent(deleted));
        Assert.Equal(2, table.Count);

        // Adding again before the sweep makes the value readable, but the row is still due to go,
        // and the sweep below takes the new value with it. A component that has to last must be
        // added after the sweep.
        table.AddComponent(deleted, new Mass(3));
        Assert.Equal(3, table.FindComponent(deleted).Kilos);

        _world.CollectGarbage();
        Assert.Equal(1, table.Count);
        Assert.Equal(1, table.FindComponent(kept).Kilos);
        table.FindComponent(deleted, out var found);
        Assert.False(found);
        Assert.Throws<KeyNotFoundException>(() => table.FindComponent(deleted).Kilos);
    }

    [Fact]
    public void NothingCanBeGivenToADeadEntity()
    {
        var dead = _world.CreateEntity();
        _world.DestroyEntity(dead);

        // Giving something to a dead entity is no error: the component is dropped silently, and
        // AddList returns null, which a caller has to expect.
        _world.GetTable<Mass>().AddComponent(dead, new Mass(1));
        Assert.Null(_world.GetListTable<Passenger>().AddList(dead));
        Assert.Equal(0, _world.GetTable<Mass>().Count);
        Assert.Equal(0, _world.GetListTable<Passenger>().Count);
    }

    [Fact]
    public void ListsAreRecycledEmptyAndStayWithTheirEntityWhenRowsMove()
    {
        var table = _world.GetListTable<Passenger>();
        var entities = Enumerable.Range(0, 150).Select(_ => _world.CreateEntity()).ToArray();
        // Going from the highest id to the lowest makes a table that keeps its rows in id order
        // shift them at each insert. A list that did not move along would show another entity's
        // seat.
        foreach (var entity in entities.Reverse()) table.AddList(entity)!.Add(new Passenger(entity.Id));
        Assert.All(entities, entity => Assert.Equal(entity.Id, Assert.Single(table.FindList(entity)!).Seat));

        var last = table.FindList(entities[^1]);
        table.Clear();
        var next = table.AddList(entities[3]);
        // A list held across Clear is handed to another entity, so the old reference must not be
        // used any more.
        Assert.Same(last, next);
        Assert.Empty(next!);
    }

    [Fact]
    public void AQueryReadsOnlyComponentsThatItIncludes()
    {
        var query = _world.CreateQuery(1);
        query.Include<Mass>();
        query.Update();
        // An empty query gives an empty result even for a type that it does not include; the error
        // comes once it has found an entity.
        Assert.Equal(0, query.GetComponents<Charge>().Count);

        _world.GetTable<Mass>().AddDefaultComponent(_world.CreateEntity());
        query.Update();
        var error = Assert.Throws<InvalidOperationException>(() => query.GetComponents<Charge>());
        Assert.Equal("Trying to get data for ComponentType that is not part of the query.", error.Message);
    }

    /// <summary>Thousands of random changes against plain dictionaries: rows, lists and queries must agree after every sweep.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void QueriesFindWhatAPlainModelFinds(int seed)
    {
        var random = new Random(seed);
        // Sorted by id, because the comparisons below include order and queries give their
        // entities by rising id.
        var model = new SortedDictionary<uint, Model>();
        var (masses, charges) = (_world.GetTable<Mass>(), _world.GetTable<Charge>());
        var (spins, marks) = (_world.GetTable<Spin>(), _world.GetTable<Mark>());
        var passengers = _world.GetListTable<Passenger>();

        var pair = _world.CreateQuery(1);
        pair.Include<Mass>();
        pair.Include<Charge>();
        var most = _world.CreateQuery(1);
        most.Include<Mass>();
        most.Include<Charge>();
        most.Include<Spin>();
        most.IncludeList<Passenger>();
        most.Exclude<Mark>();

        for (var step = 0; step < 2500; step++)
        {
            if (model.Count < 300 && random.Next(3) == 0) model.Add(_world.CreateEntity().Id, new Model());
            if (model.Count == 0) continue;

            var (id, row) = model.ElementAt(random.Next(model.Count));
            switch (random.Next(8))
            {
                case 0 or 1 when row.Mass == null:
                    masses.AddComponent(id, new Mass(row.Mass = step));
                    break;
                case 2 or 3 when row.Charge == null:
                    charges.AddComponent(id, new Charge(row.Charge = step));
                    break;
                // Not guarded like the cases above, so it also meets entities that have a list
                // already. AddList must then return that list, so that the seats add up as in the
                // model.
                case 4:
                    spins.AddDefaultComponent(id);
                    row.Spin = true;
                    passengers.AddList(id)!.Add(new Passenger((uint)step));
                    row.Passengers.Add((uint)step);
                    break;
                case 5 when !row.Mark:
                    marks.AddDefaultComponent(id);
                    row.Mark = true;
                    break;
                case 6:
                    masses.Delete(id);
                    marks.Delete(id);
                    row.Mass = null;
                    row.Mark = false;
                    break;
                case 7:
                    _world.DestroyEntity(id);
                    model.Remove(id);
                    break;
            }

            // Sweeping at each step keeps a deletion from swallowing a component added to the same
            // entity later, a delay that the model does not know.
            _world.CollectGarbage();
            // One Update therefore has to take in the changes of several steps.
            if (step % 7 != 0) continue;

            pair.Update();
            var (massOf, chargeOf) = (pair.GetComponents<Mass>(), pair.GetComponents<Charge>());
            Assert.Equal(
                model.Where(entry => entry.Value is { Mass: not null, Charge: not null })
                    .Select(entry => (entry.Key, entry.Value.Mass, entry.Value.Charge)),
                Enumerable.Range(0, pair.EntityCount).Select(i => (pair.GetEntities()[i].Id, massOf[i].Kilos, chargeOf[i].Volts)));

            most.Update();
            var listOf = most.GetComponentLists<Passenger>();
            Assert.Equal(
                model.Where(entry => entry.Value is { Mass: not null, Charge: not null, Spin: true, Mark: false })
                    .Select(entry => (entry.Key, string.Join(' ', entry.Value.Passengers))),
                Enumerable.Range(0, most.EntityCount)
                    .Select(i => (most.GetEntities()[i].Id, string.Join(' ', listOf[i].Select(passenger => passenger.Seat)))));
        }
    }

    private sealed class Model
    {
        /// <summary>
        /// Null means that the entity lacks the component.
        /// </summary>
        public int? Mass;
        public int? Charge;
        public bool Spin;
        public bool Mark;
        public readonly List<uint> Passengers = [];
    }

    private readonly record struct Mass(int? Kilos) : IComponentData;

    private readonly record struct Charge(int? Volts) : IComponentData;

    private readonly struct Spin : IComponentData;

    private readonly struct Mark : IComponentData;

    private readonly record struct Passenger(uint Seat) : IComponentListData;
}
