/*
 * Keeps a player's push devices as a list that events change. Register and Remove only check and
 * pass an event; once the list is filled from a snapshot, Play alone alters it, so a new kind of
 * change needs both an event and a case there. PushTokenStorageUnion puts either a snapshot or a
 * live storage behind the same interface.
 */
using Nexarch.Common;
using Nexarch.Domain.Events;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Domain.Model.PushNotification;

/// <summary>The devices that a player gets push messages on.</summary>
public interface IPushTokenStorage
{
    IReadOnlyList<PushToken> Tokens { get; }

    void Register(PushTokenId tokenId);

    void Remove(PushTokenId tokenId);
}

/// <summary>The live devices of an operation.</summary>
public sealed class PushTokenStorage : EventsPlayerEntity<PushTokenStorageSnapshot>, IPushTokenStorage
{
    public static readonly EventPath StoragePath = new("push-tokens");

    private const int MaxTokens = 10;
    private const int MaxTokenLength = 4096;

    private readonly List<PushToken> _tokens;

    private PushTokenStorage(IOperationContext context, EventPath path, PushTokenStorageSnapshot snapshot)
        : base(context, path) => _tokens = [.. snapshot.Tokens];

    /// <summary>A copy, so that tokens can be removed while it is walked.</summary>
    public IReadOnlyList<PushToken> Tokens => [.. _tokens];

    public static PushTokenStorage Empty(IOperationContext context, EventPath parentPath) =>
        Restore(context, parentPath, PushTokenStorageSnapshot.Empty);

    public static PushTokenStorage Restore(IOperationContext context, EventPath parentPath, PushTokenStorageSnapshot snapshot) =>
        new(context, parentPath.CombineWith(StoragePath), snapshot);

    /// <summary>Only the newest devices are kept: every token travels with the player.</summary>
    public void Register(PushTokenId tokenId)
    {
        // A known token passes no event and keeps its place in the list, so registering it again
        // does not make it newer.
        if (!Contains(tokenId))
        {
            // The length is checked before room is made, so a refused token pushes no device out:
            // 4095 characters pass, 4096 do not. The loop then drops from the front, where the
            // oldest are; with ten stored, one goes and nine stay. It ends only because Remove has
            // shortened the list by the time it returns.
            Ensure.That(
                tokenId.DeviceRegistrationToken.Length < MaxTokenLength, nameof(tokenId), "No push service gives out such a token.");
            while (_tokens.Count >= MaxTokens) Remove(_tokens[0].Id);

            Pass(new PushTokenAdded(tokenId));
        }
    }

    public void Remove(PushTokenId tokenId)
    {
        // An unknown token leaves no event behind, so a second removal changes nothing.
        if (Contains(tokenId)) Pass(new PushTokenRemoved(tokenId));
    }

    /// <summary>Other events are no error here.</summary>
    public override void Play(IEvent @event)
    {
        switch (@event)
        {
            // Neither limit nor duplicates are checked here: Register did so before it passed the
            // event, and a replay has to repeat what happened.
            case PushTokenAdded added:
                _tokens.Add(new PushToken(added.TokenId));
                break;
            case PushTokenRemoved removed:
                // Records compare by value, so the service and the registration token must both
                // match.
                _tokens.RemoveAll(token => token.Id == removed.TokenId);
                break;
        }
    }

    /// <summary>
    /// The snapshot's constructor copies the list, so later events do not reach it.
    /// </summary>
    public override PushTokenStorageSnapshot CreateSnapshot() => new(_tokens);

    private bool Contains(PushTokenId tokenId) => _tokens.Exists(token => token.Id == tokenId);
}

/// <summary>Restores devices that only replay events.</summary>
public static class PushTokenStorageEventsPlayer
{
    public static IEventsPlayerEntity<PushTokenStorageSnapshot> Restore(EventPath parentPath, PushTokenStorageSnapshot snapshot) =>
        PushTokenStorage.Restore(NullOperationContext.Instance, parentPath, snapshot);
}

/// <summary>The devices of a stored or of a live player: read both alike, change only the live ones.</summary>
public sealed class PushTokenStorageUnion : AggregateUnion<PushTokenStorageSnapshot, IPushTokenStorage>, IPushTokenStorage
{
    private const string ReadonlyMessage = "Can't mutate readonly storage.";

    public PushTokenStorageUnion(IPushTokenStorage storage)
        : base(Either<PushTokenStorageSnapshot, IPushTokenStorage>.Right(storage), ReadonlyMessage)
    {
    }

    public PushTokenStorageUnion(PushTokenStorageSnapshot storage)
        : base(Either<PushTokenStorageSnapshot, IPushTokenStorage>.Left(storage), ReadonlyMessage)
    {
    }

    public IReadOnlyList<PushToken> Tokens => IsReadonly ? Snapshot.Tokens : Live.Tokens;

    public void Register(PushTokenId tokenId) => Mutable.Register(tokenId);

    public void Remove(PushTokenId tokenId) => Mutable.Remove(tokenId);
}
