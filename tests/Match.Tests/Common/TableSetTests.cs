/*
 * Tests what table sets do as a whole: copy, round for sending, blend two states, and follow
 * another set row by row. The sets of a test draw on the same pools, so a row shared by mistake
 * between two sets would show up as a change in the wrong one. CheckCopies runs the same check on
 * world states and rule books with content from RandomTables. State builds the small pairs of
 * worlds that the blending tests work on.
 */
using System.Numerics;
using Common.ECS;
using Tharn.Common.WorldState;
using RuleBook = Tharn.Common.RuleBook;

namespace Tharn.Tests.Common;

public class TableSetTests
{
    private readonly TableSet.Pools _pools = new();

    [Fact]
    public void ACopyOfAWorldStateEqualsItInEveryField()
    {
        // Two sets serve as sources and the third as the target, which is used again for each
        // copy.
        var sets = Enumerable.Range(0, 3).Select(_ => new TableSet(_pools)).ToArray();
        CheckCopies<TableSet, Entity>(sets, (to, from) => to.Copy(from));
    }

    [Fact]
    public void ACopyOfARuleBookEqualsItInEveryField()
    {
        var pools = new RuleBook.TableSet.Pools();
        var sets = Enumerable.Range(0, 3).Select(_ => new RuleBook.TableSet(pools)).ToArray();
        CheckCopies<RuleBook.TableSet, RuleBook.Entity>(sets, (to, from) => to.Copy(from));
    }

    [Fact]
    public void AWarmTickAllocatesNothing()
    {
        var state = new TableSet(_pools);
        var copy = new TableSet(_pools);
        var between = new TableSet(_pools);
        RandomTables.Fill(state, new Random(5), 60);
        var bytes = 0L;
        for (var i = 0; i < 100; i++)
        {
            // Measured anew in each round, so only the last of the 100 counts; the earlier ones
            // let pools and buffers grow to their size. The counter belongs to this thread, so
            // tests running beside this one don't disturb it.
            var before = GC.GetAllocatedBytesForCurrentThread();
            var entity = state.CreateEntity();
            entity.AddHealth(1, 1);
            entity.AddMineList().Add();
            state.Repack();
            copy.Copy(state);
            entity.DelHealth();
            entity.DelMineList();
            // The entity made in this round has lost both rows and goes again, so the state
            // doesn't grow from round to round.
            state.DeleteEmptyEntities();
            // Runs from 0 to 1.98, and so covers times past the second state too.
            between.Interpolate(copy, state, i / 50f);
            bytes = GC.GetAllocatedBytesForCurrentThread() - before;
        }

        Assert.Equal(0, bytes);
    }

    [Fact]
    public void RoundingTouchesWhatAClientReceivesAndNothingElse()
    {
        var state = new TableSet(_pools);
        var entity = state.CreateEntity();
        entity.AddHealth(99.96f, 12.34f).DamageResistance = 0.123f;
        entity.AddHealingArea(2.5f, 1, true);
        entity.AddIncomingHealing().Add().Amount = 2.5f;
        entity.AddIncomingHealingHistory().Add().Amount = 2.5f;
        entity.AddCTransform(new Vector3(1.234f, -5.678f, 0.001f), Quaternion.Identity);

        state.Repack();

        // Health is rounded to tenths, 99.96 to 100 and 12.34 to 12.3, while the resistance in the
        // same row stays as it was.
        Assert.Equal((100f, 12.3f, 0.123f), (entity.Health!.MaxHealth, entity.Health.CurrentHealth, entity.Health.DamageResistance));
        Assert.Equal((2.5f, 2.5f), (entity.HealingArea!.HealPerInterval, entity.IncomingHealing!.CmpAt(0).Amount));
        // The history rounds to whole numbers, and 2.5 becomes 2, while the same amount in
        // IncomingHealing above is kept.
        Assert.Equal(2f, entity.IncomingHealingHistory!.CmpAt(0).Amount);
        Assert.Equal(0, Vector3.Distance(new Vector3(1.23f, -5.68f, 0), entity.CTransform!.Position), 3);
    }

    /// <summary>
    /// Times outside 0 to 1 continue the movement: at -0.5 the position is -0.5 and the progress
    /// 0.9 - 0.05 = 0.85. The set of entities isn't blended; it comes from the first state before
    /// time 1 and from the second from then on.
    /// </summary>
    [Theory]
    [InlineData(-0.5f, -0.5f, 0.85f, "1 2")]
    [InlineData(0f, 0f, 0.9f, "1 2")]
    [InlineData(0.25f, 0.25f, 0.925f, "1 2")]
    [InlineData(1f, 1f, 1f, "1 3")]
    [InlineData(2f, 2f, 1.1f, "1 3")]
    public void BetweenTwoStatesOnlyWhatIsSeenToMoveIsBlended(float time, float x, float progress, string entities)
    {
        var first = State(2, 0, 0.9f, 0);
        var second = State(3, 1, 1f, 90);
        var result = new TableSet(_pools);
        // Left over from earlier use; the result must not keep entity 9.
        result.CreateEntity(9).AddHealth(5, 5);

        result.Interpolate(first, second, time);

        Assert.Equal(entities, string.Join(' ', result.EntityIds.ToArray()));
        Assert.Equal(x, result.CTransform[1]!.Position.X, 5);
        Assert.Equal(progress, result.CaptureTower[1]!.CaptureProgress, 5);
        // This angle switches from 0 to 90 at time 1, unlike the rotation, which turns steadily.
        Assert.Equal(time < 1 ? 0 : 90, result.CTransform[1]!.YAxisAngleForSerialization);
        var forward = Vector3.Transform(Vector3.UnitZ, result.CTransform[1]!.Rotation);
        // The turn covers 90 degrees, so at 0.25 it stands at 22.5 degrees and X is sin(22.5°),
        // about 0.383. The weapon's direction has to follow the same arc.
        Assert.Equal(MathF.Sin(time * MathF.PI / 2), forward.X, 4);
        Assert.Equal(0, Vector3.Distance(forward, result.WeaponTransform[1]!.Direction), 4);
        var own = time < 1 ? 2u : 3u;
        // An entity known to just one state has nothing to blend with and keeps its position,
        // which equals its id.
        Assert.Equal(own, result.CTransform[own]!.Position.X);
        Assert.Equal(own, result.MineList[1]!.CmpAt(0).FlatDamageBonus);
        // The list's content is copied, but the result gives it an identity of its own.
        Assert.NotEqual(first.MineList[1]!.ListId, result.MineList[1]!.ListId);
        Assert.NotEqual(second.MineList[1]!.ListId, result.MineList[1]!.ListId);
    }

    [Fact]
    public void AStateCanBeMovedTowardsAnotherInPlace()
    {
        var state = State(2, 0, 0.5f, 0);
        var target = State(3, 1, 1f, 90);

        // The state is source and result at once, so the blend must read the old values before
        // they are overwritten: 0.5 goes halfway to 1 and gives 0.75.
        state.Interpolate(state, target, 0.5f);

        Assert.Equal((0.5f, 0.75f, 2), (state.CTransform[1]!.Position.X, state.CaptureTower[1]!.CaptureProgress, state.EntityCount));
    }

    [Fact]
    public void OneEntitysRowFollowsAnotherSet()
    {
        var (from, to) = (new TableSet(_pools), new TableSet(_pools));
        foreach (var set in new[] { from, to }) set.CreateEntity(1);

        from[1]!.AddArmor(10, 5);
        // Update changes a row that both sets have but adds none. Replace also adds a missing row,
        // and below it removes one that the source no longer has.
        to.Armor.Update(from.Armor, 1);
        Assert.Null(to[1]!.Armor);
        to.Armor.Replace(from.Armor, 1);
        Assert.Equal(5, to[1]!.Armor!.CurrentHealth);
        from[1]!.Armor!.CurrentHealth = 4;
        to.Armor.Update(from.Armor, 1);
        Assert.Equal(4, to[1]!.Armor!.CurrentHealth);

        from[1]!.DelArmor();
        to.Armor.Replace(from.Armor, 1);
        Assert.Null(to[1]!.Armor);
    }

    [Fact]
    public void RowsAreEqualNearlyAndDifferForTheWireExactly()
    {
        var a = new CaptureTower { CaptureProgress = 0.5f, RulebookId = 3, OwnerChangedTick = 1 };
        var b = new CaptureTower { CaptureProgress = 0.505f, RulebookId = 3, OwnerChangedTick = 2 };
        // A gap of 0.005 in the progress is within the tolerance of ==, which also ignores
        // OwnerChangedTick.
        Assert.True(a == b && a != null && a.Equals(b));
        Assert.True(CaptureTower.DifferForPack(a, b));

        b.CaptureProgress = 0.5f;
        b.RulebookId = 4;
        Assert.True(a != b);
        // OwnerChangedTick still differs here, so it doesn't count for the wire, and neither does
        // RulebookId. The difference found above came from the progress alone.
        Assert.False(CaptureTower.DifferForPack(a, b));
    }

    private static void CheckCopies<TSet, TEntity>(TSet[] sets, Action<TSet, TSet> copy)
        where TSet : EntitySet<TSet, TEntity>
        where TEntity : EntityHandle<TSet>, new()
    {
        RandomTables.Fill<TSet, TEntity>(sets[0], new Random(1), 50);
        RandomTables.Fill<TSet, TEntity>(sets[1], new Random(2), 200);
        // Copying 50, then 200, then 50 entities' worth into the same target makes it grow and
        // shrink, so rows left from the larger copy would be seen.
        foreach (var source in new[] { sets[0], sets[1], sets[0] })
        {
            // The list is taken before the copy, so the last assertion can show that neither
            // copying nor clearing the target touched the source.
            var expected = RandomTables.Print<TSet, TEntity>(source).ToList();
            copy(sets[2], source);
            Assert.Equal(expected, RandomTables.Print<TSet, TEntity>(sets[2]));
            Assert.Equal(source.NextId, sets[2].NextId);

            sets[2].Clear();
            Assert.All(sets[2].AllTables.ToArray(), table => Assert.Equal(0, table.Count));
            Assert.Equal(expected, RandomTables.Print<TSet, TEntity>(source));
        }
    }

    /// <summary>
    /// Entity 1 is in every state and gets blended, while ownEntity, which must not be 1, stands
    /// for one that the other state lacks. The yaw is in degrees and is used for rotation, stored
    /// angle and weapon direction alike, so these agree at the start.
    /// </summary>
    private TableSet State(uint ownEntity, float x, float progress, float yaw)
    {
        var state = new TableSet(_pools);
        var entity = state.CreateEntity(1);
        var rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, yaw * MathF.PI / 180);
        entity.AddCTransform(new Vector3(x, 0, 0), rotation).YAxisAngleForSerialization = yaw;
        entity.AddCaptureTower().CaptureProgress = progress;
        entity.AddWeaponTransform().Direction = Vector3.Transform(Vector3.UnitZ, rotation);
        entity.AddMineList().Add().FlatDamageBonus = ownEntity;
        state.CreateEntity(ownEntity).AddCTransform(new Vector3(ownEntity, 0, 0), rotation);
        return state;
    }
}
