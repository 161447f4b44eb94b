/*
 * Frames rule books and world states for the wire: a kind byte, a short header of hashes, versions
 * or ticks, then the tables, which generic packers write for one client. The reading methods
 * expect the kind to be taken off already and must follow the header's order exactly. A difference
 * names its base in the header, and the reader finds that base in its own history. Rule books pass
 * through Accept, which alone stores them; storing world states is left to the caller.
 */
using System.Diagnostics.CodeAnalysis;
using Engine;
using Tharn.Common.Logger;
using Tharn.Common.RuleBook;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net;

/// <summary>
/// Writes and reads the large messages: rule books and world states, whole or as the difference from one that the client has, without
/// what the client must not know. All matches of a server share one, on any thread.
/// </summary>
public interface IMessageSerializer
{
    /// <param name="clientId">The world-state entity of the client's avatar.</param>
    void WritePersonalRuleBook(TableSet ruleBook, BitPacker packer, uint clientId);

    /// <summary>
    /// The reader must have the base in its history, as only the base's version is sent along.
    /// </summary>
    void WritePersonalRuleBookDelta(TableSet baseRuleBook, TableSet lastRuleBook, BitPacker packer, uint clientId);

    /// <param name="maxInput">The newest input that the server has from the client.</param>
    void WritePersonalGameState(GameState toSend, BitPacker packer, uint entityId, int maxInput);

    /// <summary>
    /// The base must be a state that the client still has; its tick is sent so that the client can
    /// find it.
    /// </summary>
    void WritePersonalGameStateDelta(GameState baseState, GameState lastState, BitPacker packer, uint entityId, int maxInput);

    /// <summary>Puts the rule book into the history. False when client and server are of different versions.</summary>
    bool TryReadRuleBook(IRuleBookHistory history, TableSet.Pools pools, [NotNullWhen(true)] out TableSet? ruleBook, BitUnpacker unpacker);

    /// <inheritdoc cref="TryReadRuleBook"/>
    bool TryReadRuleBookDelta(
        IRuleBookHistory history, TableSet.Pools pools, [NotNullWhen(true)] out TableSet? ruleBook, BitUnpacker unpacker);

    void ReadGameState(GameState toFill, BitUnpacker unpacker);

    /// <summary>False, with nothing read, when the state that the message builds on is not in the history.</summary>
    bool TryReadGameStateDelta(NetworkGameStateHistory history, GameState toFill, BitUnpacker unpacker);
}

/// <param name="checksRuleBooks">Refuses rule books of another version. By default only development builds do.</param>
public sealed class MessageSerializer(bool checksRuleBooks) : IMessageSerializer
{
    /// <summary>
    /// One packer for each thread, so matches on different threads need no lock. An initializer
    /// would run for the first thread only and leave null on the others, hence the creation on
    /// first use in WorldPacker.
    /// </summary>
    [ThreadStatic]
    private static Common.WorldState.TableSet.Packer? _worldPacker;

    [ThreadStatic]
    private static TableSet.Packer? _rulePacker;

    public MessageSerializer()
        : this(Device.IsDebugBuild)
    {
    }

    private static Common.WorldState.TableSet.Packer WorldPacker => _worldPacker ??= new Common.WorldState.TableSet.Packer();

    private static TableSet.Packer RulePacker => _rulePacker ??= new TableSet.Packer();

    public void WritePersonalRuleBook(TableSet ruleBook, BitPacker packer, uint clientId)
    {
        // The hash goes before the tables, and the reader keeps it until the book is unpacked and
        // can be compared.
        WriteKind(packer, ServerPacketContent.RuleBook);
        packer.PackUInt32(RuleBookHashCalculator.Calculate(ruleBook), 32);
        RulePacker.PersonalizedPack(ruleBook, packer, clientId);
    }

    public void WritePersonalRuleBookDelta(TableSet baseRuleBook, TableSet lastRuleBook, BitPacker packer, uint clientId)
    {
        WriteKind(packer, ServerPacketContent.RuleBookDelta);
        packer.PackUInt32(RuleBookHashCalculator.Calculate(lastRuleBook), 32);
        // The reader looks its base up by these 8 bits, which can tell versions 0 to 255 apart.
        packer.PackUInt32((uint)RuleBookUtils.GetVersion(baseRuleBook), 8);
        RulePacker.PersonalizedPackDiff(baseRuleBook, lastRuleBook, packer, clientId);
    }

    public void WritePersonalGameState(GameState toSend, BitPacker packer, uint entityId, int maxInput)
    {
        WriteKind(packer, ServerPacketContent.GameState);
        packer.PackSInt32(toSend.Time, 32);
        packer.PackSInt32(maxInput, 32);
        WorldPacker.PersonalizedPack(toSend.WorldState, packer, entityId);
    }

    public void WritePersonalGameStateDelta(GameState baseState, GameState lastState, BitPacker packer, uint entityId, int maxInput)
    {
        // This only warns, and the message is written all the same. From 100 to 103 is normal;
        // from 103 to 103 is logged.
        if (baseState.Time >= lastState.Time) EngineLog.Warning($"Strange Delta Write {baseState.Time} -> {lastState.Time}");
        WriteKind(packer, ServerPacketContent.GameStateDelta);
        // The base's tick comes first, so the reader can give up before it touches the state that
        // it is to fill.
        packer.PackSInt32(baseState.Time, 32);
        packer.PackSInt32(lastState.Time, 32);
        packer.PackSInt32(maxInput, 32);
        WorldPacker.PersonalizedPackDiff(baseState.WorldState, lastState.WorldState, packer, entityId);
    }

    public bool TryReadRuleBook(
        IRuleBookHistory history, TableSet.Pools pools, [NotNullWhen(true)] out TableSet? ruleBook, BitUnpacker unpacker)
    {
        var book = new TableSet(pools);
        var hash = unpacker.UnpackUInt32(32);
        RulePacker.Unpack(book, unpacker);
        ruleBook = Accept(history, book, hash, "Rulebook hash mismatch, check client and server versions are the same");
        return ruleBook is not null;
    }

    public bool TryReadRuleBookDelta(
        IRuleBookHistory history, TableSet.Pools pools, [NotNullWhen(true)] out TableSet? ruleBook, BitUnpacker unpacker)
    {
        var book = new TableSet(pools);
        var hash = unpacker.UnpackUInt32(32);
        var version = unpacker.UnpackUInt32(8);
        var known = history.Get(version);
        // A missing base is treated as damage and throws, unlike a wrong hash, which returns
        // false. Nothing has been put into the history by then.
        DamagedMessageException.ThrowIf(known is null, "The rule book builds on one that never came.");
        RulePacker.UnpackDiff(known, book, unpacker);
        ruleBook = Accept(history, book, hash, "Rulebook hash missmatch, check client and server versions are the same");
        return ruleBook is not null;
    }

    public void ReadGameState(GameState toFill, BitUnpacker unpacker)
    {
        toFill.Time = unpacker.UnpackSInt32(32);
        SkipMaxInput(unpacker);
        WorldPacker.Unpack(toFill.WorldState, unpacker);
        // Works on the tables just unpacked, so it has to come last. The delta path ends with the
        // same step.
        Personalizer.PostUnpack(toFill.WorldState);
    }

    public bool TryReadGameStateDelta(NetworkGameStateHistory history, GameState toFill, BitUnpacker unpacker)
    {
        // On false, toFill is untouched, but the base's tick has been taken from the unpacker, so
        // another try must start the message again.
        if (!history.TryGetState(unpacker.UnpackSInt32(32), out var baseState)) return false;
        toFill.Time = unpacker.UnpackSInt32(32);
        SkipMaxInput(unpacker);
        WorldPacker.UnpackDiff(baseState.WorldState, toFill.WorldState, unpacker);
        Personalizer.PostUnpack(toFill.WorldState);
        return true;
    }

    private static void WriteKind(BitPacker packer, ServerPacketContent kind) => packer.PackByte((byte)kind, 8);

    /// <summary>
    /// The value is not used here, but its 32 bits must be consumed, or the tables would be read
    /// from the wrong place.
    /// </summary>
    private static void SkipMaxInput(BitUnpacker unpacker) => unpacker.UnpackSInt32(32);

    /// <summary>
    /// Stores a book only once it has passed, so later differences never build on a refused one.
    /// Without checksRuleBooks the hash is neither calculated nor compared, and the book is taken
    /// as it is. A refused book is cleared and null is returned, which the callers turn into false.
    /// </summary>
    private TableSet? Accept(IRuleBookHistory history, TableSet book, uint hash, string complaint)
    {
        if (checksRuleBooks && hash != RuleBookHashCalculator.Calculate(book))
        {
            Log.Error(complaint);
            book.Clear();
            return null;
        }

        history.Put(book);
        return book;
    }
}
