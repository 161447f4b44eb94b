using Engine;
using Tharn.Common.Logger;
using Tharn.Net.Gameplay;
using Tharn.Startup;

namespace Session.Preferences;

/// <summary>What the client remembers between runs.</summary>
public interface IPrefsDataProvider
{
    ICommonData CommonData { get; }

    /// <summary>Null, with a logged error, until a player was loaded.</summary>
    IPlayerAccountData? AccountData { get; }

    /// <summary>Keeps the result of a local match until the backend has taken it.</summary>
    void AddGameplayStatistic(LocalGameplayStatistic statistic);

    void RemoveGameplayStatistic(string gameId);

    /// <summary>Those that the backend has still to take.</summary>
    IReadOnlyList<LocalGameplayStatistic> GetAllGameplayStatistic();
}

/// <summary>For the session with the backend, which alone knows who plays.</summary>
public interface IPrefsDataProviderExtended : IPrefsDataProvider
{
    void LoadPlayer(string playerId);
}

/// <summary>Keeps one record for the device and one for each player. A new version of the application starts the players' anew.</summary>
public sealed class PrefsDataProvider : IPrefsDataProviderExtended
{
    private const string CommonDataKey = "CommonData";

    private readonly IDataStorage _dataStorage;
    private readonly string _version;
    private readonly UnsentStatistics _unsent;

    /// <summary>One for each player who was here: of two copies of his record the older one would undo what the other remembers.</summary>
    private readonly Dictionary<string, PlayerAccountDataWrapper> _accounts = [];
    private PlayerAccountDataWrapper? _accountDataWrapper;

    /// <param name="launch">With what a device begins that remembers nothing.</param>
    /// <param name="fileDataStorage">For what is too large to be written with every choice of the player; null to keep it with the
    /// rest.</param>
    public PrefsDataProvider(IDataStorage dataStorage, string version, LaunchSettings? launch = null, IDataStorage? fileDataStorage = null)
    {
        (_dataStorage, _version) = (dataStorage, version);
        _unsent = new UnsentStatistics(fileDataStorage ?? dataStorage, version);
        var common = Read<CommonData>(CommonDataKey) ?? Store(CommonDataKey, new CommonData
        {
            DebugData = new DebugData
            {
                PrefsEnvProperty = launch?.DefaultEnvironmentType ?? default,
                ZendeskEnvironment = launch?.DefaultZendeskEnvironment ?? default,
            },
        });
        CommonData = new CommonDataWrapper(common, record => Store(CommonDataKey, record));
    }

    public ICommonData CommonData { get; }

    public IPlayerAccountData? AccountData
    {
        get
        {
            if (_accountDataWrapper is null) Log.Error("No account loaded");
            return _accountDataWrapper;
        }
    }

    /// <summary>Has a player, and forgets everything with the process: for the gallery and for tests.</summary>
    public static PrefsDataProvider InMemory()
    {
        var provider = new PrefsDataProvider(new PrefsStorage(new StoredPreferences()), "");
        provider.LoadPlayer("Player");
        return provider;
    }

    /// <summary>At each sign-in, also when only the link was lost.</summary>
    public void LoadPlayer(string playerId)
    {
        // Without a backend the id is a name that anybody may choose, so it must not meet the other keys.
        var key = "Account." + playerId;
        if (_accounts.TryGetValue(key, out _accountDataWrapper)) return;
        var account = Read<PlayerAccountData>(key);
        if (account?.Version != _version) account = Store(key, new PlayerAccountData(_version));
        _accounts[key] = _accountDataWrapper = new PlayerAccountDataWrapper(account, record => Store(key, record));
    }

    public void AddGameplayStatistic(LocalGameplayStatistic statistic) => _unsent.Add(statistic);

    public void RemoveGameplayStatistic(string gameId) => _unsent.Remove(gameId);

    public IReadOnlyList<LocalGameplayStatistic> GetAllGameplayStatistic() => _unsent.GetAll();

    private T? Read<T>(string key) where T : class => _dataStorage.HasKey(key) ? _dataStorage.Deserialize<T>(key) : null;

    private T Store<T>(string key, T record)
    {
        _dataStorage.Serialize(key, record);
        return record;
    }
}
