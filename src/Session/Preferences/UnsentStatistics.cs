using System.Diagnostics;
using System.Text.Json;
using Engine;
using Nexarch.Domain.Model.Players;
using Nexarch.Serialization;
using Tharn.Common.Logger;
using Tharn.Meta;
using Tharn.Net.Gameplay;

namespace Session.Preferences;

/// <summary>The results of local matches that the backend has not taken yet. A new version of the application drops them.</summary>
public sealed class UnsentStatistics(IDataStorage storage, string version)
{
    public const string Key = "UnsentStatistic";

    private const int MostResults = 11;

    public void Add(LocalGameplayStatistic statistic)
    {
        var stored = Load();
        if (stored.Statistics.Count >= MostResults) return;
        stored.Statistics.RemoveAll(kept => kept.GameId == statistic.GameId);
        stored.Statistics.Add(new SerializableGameplayStatistics
        {
            GameId = statistic.GameId,
            Participants = statistic.Participants.ToDictionary(pair => pair.Key.Value, pair => Serializer.PlayerToBytes(pair.Value)),
            Statistics = JsonSerializer.SerializeToUtf8Bytes<object?>(statistic.Statistics),
        });
        Log.Info("[PrefsDataProvider] Save statistic data with gameId " + statistic.GameId);
        Store(stored, "Saving");
    }

    public void Remove(string gameId)
    {
        var stored = Load();
        if (stored.Statistics.RemoveAll(kept => kept.GameId == gameId) == 0) return;
        Log.Info("[PrefsDataProvider] Remove statistic data with gameId " + gameId);
        Store(stored, "Removing");
    }

    /// <summary>What can't be read is dropped: it would fail each time.</summary>
    public IReadOnlyList<LocalGameplayStatistic> GetAll()
    {
        var statistics = new List<LocalGameplayStatistic>();
        foreach (var stored in Load().Statistics)
        {
            try
            {
                statistics.Add(new LocalGameplayStatistic(
                    stored.GameId,
                    stored.Participants.ToDictionary(pair => new PlayerId(pair.Key), pair => Serializer.PlayerFromBytes(pair.Value)),
                    JsonSerializer.Deserialize<DirezIrorodedGameStatistics>(stored.Statistics)));
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
                Remove(stored.GameId);
            }
        }

        return statistics;
    }

    private SerializableGameplayStatisticsCollection Load()
    {
        if (storage.HasKey(Key) && storage.Deserialize<SerializableGameplayStatisticsCollection>(Key) is { } stored
            && stored.Version == version)
        {
            return stored;
        }
        var empty = new SerializableGameplayStatisticsCollection { Version = version };
        storage.Serialize(Key, empty);
        return empty;
    }

    /// <summary>All results are written each time, and the player may be in the middle of something.</summary>
    private void Store(SerializableGameplayStatisticsCollection results, string what)
    {
        var watch = Stopwatch.StartNew();
        storage.Serialize(Key, results);
        Log.Info($"[PrefsDataProvider] {what} time {watch.ElapsedMilliseconds}ms");
    }

    public sealed class SerializableGameplayStatisticsCollection
    {
        public string Version = "";
        public List<SerializableGameplayStatistics> Statistics = [];
    }

    public sealed class SerializableGameplayStatistics
    {
        public string GameId = "";
        public Dictionary<string, byte[]> Participants = [];
        public byte[] Statistics = [];
    }
}
