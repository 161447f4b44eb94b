using Client.Lobby;
using Client.Purchases;
using Session.Models;
using Session.Preferences;

namespace Tharnfall.Play;

/// <summary>The player's own world, or one that he shares with others: what the lobby has there.</summary>
internal sealed record PlayedWorld(bool IsShared)
{
    /// <summary>
    /// For what this machine offers and only the player's own backend accepts: its store, which takes no money, and its accounts.
    /// </summary>
    /// <returns>Null in a shared world.</returns>
    public T? OpenOwn<T>(Func<T?> open) where T : class => IsShared ? null : open();

    /// <summary>What the lobby's places ask for, besides the client's common services.</summary>
    public static IReadOnlyList<object> Furnish(IMetaData metaData, IPrefsDataProvider preferences, IPurchase? store, bool hasAccounts) =>
    [
        metaData, new NotifyHelper(preferences, hasAccounts), new NewsShelf(metaData, preferences), new LeftRewards(),
        .. store is null ? Array.Empty<object>() : [store],
    ];
}
