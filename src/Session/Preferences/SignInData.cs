using Engine;

namespace Session.Preferences;

public enum PreferredToken
{
    /// <summary>No preference: whichever token the device has.</summary>
    Empty = 0,
    InstallToken = 1,
    NativeToken = 2,
}

/// <summary>Drawn once for each installation.</summary>
public enum AuthOnStartMode
{
    Empty = 0,
    WithoutNative = 1,
    WithNative = 2,
}

/// <summary>
/// How this device signs in to one backend. Each backend has a record of its own: whoever runs another one must not get the credentials.
/// </summary>
public interface ISignInData
{
    /// <summary>A credential; never written to a log. Empty until the backend has given one.</summary>
    string InstallToken { get; set; }

    PreferredToken PreferredToken { get; set; }

    AuthOnStartMode AuthOnStartMode { get; set; }

    /// <summary>The device's own game service was left once, so that a new installation asks for it.</summary>
    bool InitialSignOut { get; set; }

    string LastUsedNativeId { get; set; }

    string LastUsedPlayerId { get; set; }

    string LastPlayerIdRegisteredDate { get; set; }
}

/// <summary>The stored form of <see cref="ISignInData"/>.</summary>
public sealed class SignInData
{
    public string InstallToken = "";
    public PreferredToken PreferredToken;
    public AuthOnStartMode AuthOnStartMode;
    public bool InitialSignOut;
    public string LastUsedNativeId = "";
    public string LastUsedPlayerId = "";
    public string LastPlayerIdRegisteredDate = "";
}

/// <inheritdoc cref="ISignInData"/>
public sealed class SignInDataWrapper : RecordWrapper<SignInData>, ISignInData
{
    private SignInDataWrapper(SignInData data, Action<SignInData> save) : base(data, save)
    {
    }

    public string InstallToken { get => Data.InstallToken; set => Set(out Data.InstallToken, value); }

    public PreferredToken PreferredToken { get => Data.PreferredToken; set => Set(out Data.PreferredToken, value); }

    public AuthOnStartMode AuthOnStartMode { get => Data.AuthOnStartMode; set => Set(out Data.AuthOnStartMode, value); }

    public bool InitialSignOut { get => Data.InitialSignOut; set => Set(out Data.InitialSignOut, value); }

    public string LastUsedNativeId { get => Data.LastUsedNativeId; set => Set(out Data.LastUsedNativeId, value); }

    public string LastUsedPlayerId { get => Data.LastUsedPlayerId; set => Set(out Data.LastUsedPlayerId, value); }

    public string LastPlayerIdRegisteredDate
    {
        get => Data.LastPlayerIdRegisteredDate;
        set => Set(out Data.LastPlayerIdRegisteredDate, value);
    }

    public static SignInDataWrapper Load(IDataStorage storage, string backend)
    {
        var key = "SignIn." + backend;
        var data = storage.HasKey(key) ? storage.Deserialize<SignInData>(key) : null;
        return new SignInDataWrapper(data ?? new SignInData(), changed => storage.Serialize(key, changed));
    }
}
