/*
 * Checks a StatePacker against ReferenceCodec, a second encoder that must produce the same bits,
 * and checks that what is read back matches what was packed. The abstract generic class holds the
 * tests, and the two sealed classes run them for one table set each. Write fills _buffer through
 * _bits and then points _received at the bytes just written. Those three fields hold a single
 * message, so it must be read or compared before the next Write.
 */
using Common.ECS;
using Common.Packer;
using RuleBook = Tharn.Common.RuleBook;
using WorldState = Tharn.Common.WorldState;

namespace Tharn.Tests.Codec;

/// <summary>
/// With receives one Pools object per test instance, so all sets in a test draw rows from the same
/// pools; AssertNothingIsShared depends on that.
/// </summary>
public sealed class WorldStatePackerTests() : StatePackerTests<WorldState.TableSet, WorldState.Entity>(
    new WorldState.TableSet.Packer(), With(new WorldState.TableSet.Pools()));

public sealed class RuleBookPackerTests() : StatePackerTests<RuleBook.TableSet, RuleBook.Entity>(
    new RuleBook.TableSet.Packer(), With(new RuleBook.TableSet.Pools()));

/// <summary>What holds for both table sets: clients end up with what they may see, and no message can break them.</summary>
public abstract class StatePackerTests<TSet, TEntity>(StatePacker<TSet, TEntity> packer, Func<TSet> create)
    where TSet : EntitySet<TSet, TEntity>
    where TEntity : EntityHandle<TSet>, new()
{
    private readonly ReferenceCodec _reference = new(typeof(TSet));
    private readonly BitPacker _bits = new();
    private readonly BitUnpacker _received = new();
    private readonly byte[] _buffer = new byte[200_000];

    [Fact]
    public void ClientsFollowAMatchByDeltasFromAnyStateTheyHave()
    {
        for (var seed = 0; seed < 8; seed++)
        {
            var random = new Random(seed);
            var live = create();
            var changes = new RandomState<TSet, TEntity>(_reference, live, seed);
            var history = new List<TSet>();
            var clients = new uint?[] { null, 1, 2, 3 }.Select(id => (Id: id, States: new Dictionary<int, TSet>())).ToArray();
            for (var tick = 0; tick < 12; tick++)
            {
                changes.Change(random.Next(5), random.Next(2) == 0 ? 15 : 250);
                history.Add(create());
                // A copy is needed because live keeps changing, while later deltas start from the
                // state as it was at this tick.
                CopyTo(history[tick], live);
                foreach (var (id, states) in clients)
                {
                    states[tick] = create();
                    // The upper bound is exclusive: tick 3 draws from -1 to 2, and tick 0 can only
                    // draw -1. A draw of -1 sends a snapshot, so each client's first message is
                    // one.
                    var baseline = random.Next(-1, tick);
                    if (baseline < 0 || !states.TryGetValue(baseline, out var known))
                    {
                        Write(() => Pack(live, id));
                        Assert.Equal(_reference.Snapshot(live, id), Written());
                        packer.Unpack(states[tick], _received);
                    }
                    else
                    {
                        // The delta is computed from the full old state but applied to what this
                        // client received then, which may hold fewer rows.
                        Write(() => PackDiff(history[baseline], live, id));
                        Assert.Equal(_reference.Delta(history[baseline], live, id), Written());
                        packer.UnpackDiff(known, states[tick], _received);
                    }

                    // Equal content is not enough: the reader must also stop at the bit where the
                    // writer stopped.
                    Assert.Equal(_bits.CurrentPosition, _received.CurrentPosition);
                    Assert.Equal(_reference.Print(live, id, received: false), _reference.Print(states[tick], id, received: true));
                }
            }
        }
    }

    [Fact]
    public void ADamagedMessageLeavesAnEmptySetAndWholePools()
    {
        var (was, now, known, target) = (create(), create(), create(), create());
        var changes = new RandomState<TSet, TEntity>(_reference, was, 5);
        changes.Change(20, 400);
        // The order matters: known receives was before now is altered, so a delta from was to now
        // fits known.
        CopyTo(now, was);
        Write(() => Pack(was, null));
        packer.Unpack(known, _received);
        new RandomState<TSet, TEntity>(_reference, now, 6).Change(4, 100);

        var random = new Random(7);
        var refused = 0;
        for (var round = 0; round < 3000; round++)
        {
            var isDelta = round % 2 == 0;
            Write(() => (isDelta ? () => PackDiff(was, now, null) : (Action)(() => Pack(now, null)))());
            var length = _bits.ByteCount;
            // Damage is a cut to fewer bytes, random bytes from some offset onwards, or one
            // flipped bit.
            switch (random.Next(3))
            {
                case 0:
                    length = random.Next(length);
                    break;
                case 1:
                    random.NextBytes(_buffer.AsSpan(random.Next(length)));
                    break;
                default:
                    _buffer[random.Next(length)] ^= (byte)(1 << random.Next(8));
                    break;
            }

            // Write exposed the full message, so the reader is reset to apply a shortened length.
            _received.Reset(_buffer, 0, length);
            try
            {
                Read(isDelta);
                // Some damage still decodes, for example a flipped bit inside a value; the result
                // must then at least be a well-formed set.
                AssertConsistent(target);
            }
            catch (DamagedMessageException)
            {
                refused++;
                // Counts cannot be negative, so a zero sum means no entities and no rows. Any
                // other exception type fails the test.
                Assert.Equal(0, target.EntityCount + target.AllTables.ToArray().Sum(table => table.Count));
            }
        }

        // Of 3000 rounds at least 1000 must be refused and at least one accepted, so both outcomes
        // are exercised.
        Assert.InRange(refused, 1000, 2999);
        // After all the failed reads, the same target and pools must still decode an undamaged
        // delta.
        Write(() => PackDiff(was, now, null));
        Read(isDelta: true);
        Assert.Equal(_reference.Print(now, null, received: false), _reference.Print(target, null, received: true));
        AssertNothingIsShared(was, now, known, target);

        void Read(bool isDelta)
        {
            if (isDelta) packer.UnpackDiff(known, target, _received);
            else packer.Unpack(target, _received);
        }
    }

    private protected static Func<TSet> With(EntityPools<TEntity> pools) => () => (TSet)Activator.CreateInstance(typeof(TSet), pools)!;

    private static void CopyTo(dynamic to, dynamic from) => to.Copy(from);

    private static void AssertConsistent(TSet set)
    {
        foreach (var table in set.AllTables)
        {
            // Starting at zero with a strict comparison rejects id 0, duplicates and wrong order:
            // 1, 2, 5 passes, 1, 5, 5 fails.
            var previous = 0u;
            foreach (var id in table.Ids)
            {
                Assert.True(id > previous && set[id]?.Id == id);
                previous = id;
            }
        }
    }

    /// <summary>A pool that was given something twice hands it out twice.</summary>
    private void AssertNothingIsShared(params TSet[] sets)
    {
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance);
        foreach (var set in sets)
        {
            foreach (var table in _reference.Tables)
            {
                foreach (var row in table.Rows(set).Values)
                {
                    // Only a list is added here besides its items. Items returns a plain row
                    // itself, so adding that row here too would make the next line fail.
                    Assert.True(!table.IsList || seen.Add(row));
                    Assert.All(table.Access.Items(row), item => Assert.True(seen.Add(item)));
                }
            }
        }
    }

    private void Pack(TSet set, uint? client)
    {
        if (client is { } id) packer.PersonalizedPack(set, _bits, id);
        else packer.Pack(set, _bits);
    }

    private void PackDiff(TSet was, TSet now, uint? client)
    {
        if (client is { } id) packer.PersonalizedPackDiff(was, now, _bits, id);
        else packer.PackDiff(was, now, _bits);
    }

    /// <summary>Writes a message and makes it the next one to read.</summary>
    private void Write(Action write)
    {
        _bits.Reset(_buffer, 0, _buffer.Length);
        write();
        _received.Reset(_buffer, 0, _bits.ByteCount);
    }

    /// <summary>
    /// Padding restores leading zeros, so 5 becomes 00000101, and the final slice drops unused bits
    /// of the last byte: 13 bits in two bytes give 13 characters.
    /// </summary>
    private string Written() =>
        string.Concat(_buffer.Take(_bits.ByteCount).Select(b => Convert.ToString(b, 2).PadLeft(8, '0')))[.._bits.BitCount];
}
