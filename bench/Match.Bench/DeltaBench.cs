/*
 * Measures what it takes to write, read and prepare the personalised messages that carry a world
 * state to its clients. Fight runs first: it keeps a copy of the fresh fight as the baseline, lets
 * the state run ahead through Advance, and leaves one packed delta in _message for ReadDelta.
 * WriteDeltas and Snapshot share _bits and _buffer, so each resets the writer before it packs and
 * leaves nothing there that another method may rely on.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Common.Packer;
using Tharn.Common.WorldState;

namespace Match.Bench;

/// <summary>
/// What the clients of a ten-player fight cost in each tick: ten deltas against the state of four ticks ago, to be written in less
/// than 300 µs together. Nothing allocates.
/// </summary>
[MemoryDiagnoser]
[InProcess]
public class DeltaBench
{
    private const int TicksBehind = 4;

    private readonly TableSet.Packer _packer = new();
    private readonly BitPacker _bits = new();
    private readonly BitUnpacker _received = new();
    private readonly byte[] _buffer = new byte[40_000];
    private readonly byte[] _message = new byte[40_000];
    /// <summary>
    /// Ids of the avatars. The first one also receives the single messages and counts as the source
    /// of the damage in Advance.
    /// </summary>
    private readonly List<uint> _clients = [];
    private TableSet _baseline = null!;
    private TableSet _state = null!;
    /// <summary>
    /// The baseline as the first client got it: unpacked from a message made for that client, not
    /// copied from _baseline, so that the delta meets the state it is applied to.
    /// </summary>
    private TableSet _known = null!;
    private TableSet _read = null!;
    private int _messageLength;

    [GlobalSetup]
    public void Fight()
    {
        var pools = new TableSet.Pools();
        _state = TenPlayerFight.Create(pools);
        _baseline = new TableSet(pools);
        _known = new TableSet(pools);
        _read = new TableSet(pools);
        _clients.AddRange(_state.Avatar.Ids);
        Personalizer.PrePack(_state);
        _state.Repack();
        _baseline.Copy(_state);
        // The baseline has to be copied before this loop. It then stays at the start while _state
        // moves on by four ticks, and that distance is what the deltas contain.
        for (var tick = 1; tick <= TicksBehind; tick++) Advance(tick);

        // Both calls write to _buffer, so _message is still free for the steps below. The size of
        // a delta is the sum for all clients in a whole division, rounded down.
        Console.WriteLine($"// {_state.EntityCount} entities: {Snapshot()} bytes a snapshot, {WriteDeltas() / _clients.Count} a delta");
        Console.WriteLine($"// {string.Join(", ", _packer.SectionBits.Where(section => section.Bits > 200))}");
        // _message is used twice: first for the full baseline, which has to be unpacked into
        // _known before the delta for the same client overwrites it.
        _bits.Reset(_message, 0, _message.Length);
        _packer.PersonalizedPack(_baseline, _bits, _clients[0]);
        _received.Reset(_message, 0, _bits.ByteCount);
        _packer.Unpack(_known, _received);
        _bits.Reset(_message, 0, _message.Length);
        _packer.PersonalizedPackDiff(_baseline, _state, _bits, _clients[0]);
        // Kept in a field because the other benchmarks reset _bits.
        _messageLength = _bits.ByteCount;
    }

    [Benchmark]
    public int WriteDeltas()
    {
        var bytes = 0;
        foreach (var client in _clients)
        {
            _bits.Reset(_buffer, 0, _buffer.Length);
            _packer.PersonalizedPackDiff(_baseline, _state, _bits, client);
            bytes += _bits.ByteCount;
        }

        return bytes;
    }

    [Benchmark]
    public int Snapshot()
    {
        _bits.Reset(_buffer, 0, _buffer.Length);
        _packer.PersonalizedPack(_state, _bits, _clients[0]);
        return _bits.ByteCount;
    }

    [Benchmark]
    public void ReadDelta()
    {
        // Starts again at the first byte, so that every call reads the same delta.
        _received.Reset(_message, 0, _messageLength);
        _packer.UnpackDiff(_known, _read, _received);
    }

    [Benchmark]
    public void PrePack() => Personalizer.PrePack(_state);

    /// <summary>Everybody runs, turns, aims and shoots, and half of them are hit.</summary>
    private void Advance(int tick)
    {
        // Towers have a transform as well, so 13 entities move: ten avatars and three towers.
        foreach (var (id, transform) in _state.CTransform)
        {
            transform.Position += new Vector3(0.3f, 0, -0.2f);
            transform.Rotation = Engine.Rotations.Yaw(tick * 7 + id);
        }

        for (var i = 0; i < _clients.Count; i++)
        {
            var avatar = _state[_clients[i]]!;
            avatar.Movement!.VelocityPerTick = new Vector3(0.3f, 0, -0.2f * tick);
            avatar.AvatarVolatile!.PlayerSimulationTick = tick;
            avatar.AvatarTokens!.TokenCount += 3;
            // One entry goes and one comes, which keeps the history at the ten entries it was
            // filled with. It must not be empty here.
            avatar.OutgoingDamageHistory!.DeleteAt(0);
            avatar.OutgoingDamageHistory.Add().Tick = tick;
            // Clients 0, 2, 4, 6 and 8 are hit, the first one by itself. Four ticks take 200
            // health from each of them.
            if (i % 2 == 0)
            {
                avatar.Health!.CurrentHealth -= 50;
                avatar.Combat!.LastDamageSourceId = _clients[0];
                avatar.IncomingDamageList!.Add().SourceId = _clients[0];
                avatar.EffectList!.Add().EndTick = tick + 40;
                avatar.AvatarStatisticVolatile!.DamageToPlayers += 50;
            }
        }

        foreach (var (id, weapon) in _state.WeaponTransform)
        {
            weapon.Direction = Vector3.Normalize(new Vector3(tick, id, 5));
            weapon.GunAngleX = tick;
            // Whatever has a WeaponTransform must have a WeaponShot and a WeaponCharge under the
            // same id, or the lookups here fail.
            var shot = _state.WeaponShot[id]!;
            shot.ShotsFired++;
            shot.CooldownTillTick = tick + 5;
            shot.TargetPosition = new Vector3(tick, 0, id);
            // Falls from 9 in tick 1 to 6 in tick 4, so more than about ten ticks behind would
            // make it negative.
            _state.WeaponCharge[id]!.CurrentChargeCount = 10 - tick;
        }

        Personalizer.PrePack(_state);
        _state.Repack();
    }
}
