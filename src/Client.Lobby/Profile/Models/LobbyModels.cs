using System.Runtime.CompilerServices;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>
/// The player's data as the lobby's screens read it. The models stay the same objects for the whole session; whoever asks for them gets
/// them as the player is now.
/// </summary>
public static class LobbyModels
{
    private static readonly ConditionalWeakTable<IMetaData, Models> Sessions = [];

    extension(IMetaData metaData)
    {
        /// <summary>His creatures and all that they carry. Empty before the first sign-in.</summary>
        public IPlayerInventoryViewModel Inventory => Get(metaData).Inventory;

        public IStoreRandomViewModel StoreRandom => Get(metaData).StoreRandom;

        public ShardsContainer Shards => Get(metaData).Shards;

        /// <summary>The friends with whom he looks for battles.</summary>
        public ISquadViewModel SquadMembers => Sessions.GetOrCreateValue(metaData).Squad;
    }

    private static Models Get(IMetaData metaData)
    {
        var models = Sessions.GetOrCreateValue(metaData);
        models.Refresh(metaData);
        return models;
    }

    private sealed class Models
    {
        private TharnPlayerSnapshot? _shownPlayer;

        public PlayerInventoryViewModel Inventory { get; } = new();

        public StoreRandomViewModel StoreRandom { get; } = new();

        public ShardsContainer Shards { get; } = new();

        public SquadViewModel Squad { get; } = new();

        public void Refresh(IMetaData metaData)
        {
            if (metaData.LatestPlayerSnapshot is not { } player || player == _shownPlayer) return;
            _shownPlayer = player;
            Inventory.Update(player, metaData.Catalog);
            StoreRandom.UpdateSnapshot(metaData);
            Shards.UpdateAvailableShards(player, metaData.Catalog);
        }
    }
}
