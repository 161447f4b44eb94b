using Engine;

namespace Tharn.Net.Gameplay;

/// <summary>Who the player is on a game server that no backend stands behind.</summary>
public interface IPlayerIdProvider
{
    string PlayerId { get; }
}

/// <summary>The same id for this installation, until it is cleared.</summary>
public sealed class PrefsPlayerIdProvider(StoredPreferences preferences) : IPlayerIdProvider
{
    private const string Key = "ClientIdKey";

    public string PlayerId
    {
        get
        {
            if (!preferences.Has(Key)) ClearId();
            return preferences.GetString(Key);
        }
    }

    public void ClearId()
    {
        preferences.SetString(Key, RandomPlayerIdProvider.CreateId());
        preferences.Flush();
    }
}

/// <summary>Somebody new, for bots.</summary>
public sealed class RandomPlayerIdProvider : IPlayerIdProvider
{
    public string PlayerId { get; set; } = CreateId();

    internal static string CreateId() => Guid.NewGuid().ToString("N");
}
