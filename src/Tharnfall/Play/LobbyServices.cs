using Client.Lobby;
using Client.Purchases;
using Session.Models;
using Session.Preferences;

namespace Tharnfall.Play;

/// <summary>What the lobby's places ask for, besides the client's common services.</summary>
internal static class LobbyServices
{
    /// <param name="store">Null where nothing is sold for money.</param>
    /// <param name="hasAccounts">The player can sign in with an account of this machine.</param>
    public static IReadOnlyList<object> Create(IMetaData metaData, IPrefsDataProvider preferences, IPurchase? store, bool hasAccounts) =>
    [
        metaData, new NotifyHelper(preferences, hasAccounts), new NewsShelf(metaData, preferences), new LeftRewards(),
        .. store is null ? Array.Empty<object>() : [store],
    ];
}
