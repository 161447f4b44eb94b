using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;
using Engine;

namespace VX.NativeServices;

/// <summary>
/// Stands for the game service of a phone: accounts that people make on this machine, in a file of their own. Their tokens are signed with
/// a key that never leaves it, and only the backend in the player's own process knows the other half.
/// </summary>
public sealed class LocalAccounts : IDisposable
{
    private const int SignInRequired = 4;
    private const int Cancelled = 12501;
    private static readonly TimeSpan TokenLife = TimeSpan.FromHours(1);

    private readonly LocalBridge _bridge;
    private readonly ISheet _sheet;
    private readonly string? _folder;
    private readonly Func<string, string> _texts;
    private readonly ECDsa _key;
    private State _state;

    /// <param name="folder">Has the accounts and the key; null to forget them with the process.</param>
    /// <param name="texts">Writes a text of the sheet by its key.</param>
    public LocalAccounts(LocalBridge bridge, ISheet sheet, string? folder, Func<string, string> texts)
    {
        (_bridge, _sheet, _folder, _texts) = (bridge, sheet, folder, texts);
        _key = LoadKey();
        _state = JavaJson.Load<State>(AccountsFile) ?? new State(Guid.NewGuid().ToString(), []);
    }

    /// <summary>By which a backend knows the accounts again.</summary>
    public byte[] PublicKey => _key.ExportSubjectPublicKeyInfo();

    private string? AccountsFile => _folder is null ? null : Path.Combine(_folder, "accounts.json");

    public void AddTo(LocalBridge target)
    {
        target.Add("com.velmora.auth.PlatformUtils", new JavaClass { { "setup", _ => { } } });
        target.Add("com.velmora.auth.gpgs.GoogleServicesUtils", new JavaClass
        {
            { "isSignedIn", _ => _state.Current is not null },
            { "signIn", arguments => SignIn(arguments[1], isSilent: (bool)arguments[2]!) },
            { "signOut", arguments =>
                {
                    Save(_state with { Current = null });
                    _bridge.Answer(arguments[0], new { success = true });
                } },
        });
        target.Add("com.velmora.auth.InstallId", new JavaClass
        {
            { "getInstallId", arguments => _bridge.Answer(arguments[0], new { installId = _state.InstallId }) },
        });
    }

    public void Dispose() => _key.Dispose();

    private async void SignIn(object? callback, bool isSilent)
    {
        if (!isSilent)
        {
            var last = _state.Accounts.Count > 0 ? _state.Accounts[^1].Name : "";
            var question = new SheetQuestion(
                _texts("device.account.header"),
                string.Join("\n", [_texts("device.account.text"), .. _state.Accounts.TakeLast(3).Select(account => account.Name)]),
                _texts("device.account.signin"), _texts("device.account.later"))
            { Field = last };
            var answer = await _sheet.Ask(question);
            // Whoever wants to sign in and has given no name has not declined.
            while (answer.Button == 0 && string.IsNullOrWhiteSpace(answer.Text)) answer = await _sheet.Ask(question);
            if (answer.Button != 0)
            {
                Refuse(callback, Cancelled, "The player closed the sheet.");
                return;
            }

            Choose(answer.Text.Trim());
        }

        if (_state.Accounts.Find(account => account.Id == _state.Current) is not { } current)
        {
            Refuse(callback, SignInRequired, "Nobody is signed in.");
        }
        else
        {
            _bridge.Answer(callback, new
            {
                success = true,
                user = new
                {
                    id = current.Id, name = current.Name, playerId = current.Id, displayName = current.Name,
                    credentials = new { idToken = Sign(current), scopes = Array.Empty<string>() },
                },
            });
        }
    }

    private void Refuse(object? callback, int code, string message) =>
        _bridge.Answer(callback, new { success = false, error = new { code, message } });

    /// <summary>The one of this name, or a new one. The last chosen stands at the end.</summary>
    private void Choose(string name)
    {
        var account = _state.Accounts.Find(one => string.Equals(one.Name, name, StringComparison.OrdinalIgnoreCase))
            ?? new Account(Guid.NewGuid().ToString("N"), name);
        Save(_state with { Current = account.Id, Accounts = [.. _state.Accounts.Where(one => one != account), account] });
    }

    private string Sign(Account account)
    {
        var claims = new { sub = account.Id, name = account.Name, exp = DateTimeOffset.UtcNow.Add(TokenLife).ToUnixTimeSeconds() };
        var text = $"{Write("""{"alg":"ES256","typ":"JWT"}""")}.{Write(JavaJson.Write(claims))}";
        return $"{text}.{Base64Url.EncodeToString(_key.SignData(Encoding.ASCII.GetBytes(text), HashAlgorithmName.SHA256))}";

        static string Write(string part) => Base64Url.EncodeToString(Encoding.UTF8.GetBytes(part));
    }

    private ECDsa LoadKey()
    {
        var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        if (_folder is null) return key;
        var file = Path.Combine(_folder, "accounts.key");
        try
        {
            if (File.Exists(file))
            {
                key.ImportPkcs8PrivateKey(File.ReadAllBytes(file), out _);
                return key;
            }
        }
        catch (Exception exception) when (exception is CryptographicException or IOException or UnauthorizedAccessException)
        {
            // It may belong to another user of this machine, who once started the game here.
            EngineLog.Error($"The key of the accounts can't be read, and a new one is made: {exception.Message}");
            StoredFile.PutAside(file);
        }

        StoredFile.TryReplace(file, key.ExportPkcs8PrivateKey(), isPrivate: true);
        return key;
    }

    private void Save(State state)
    {
        _state = state;
        if (AccountsFile is { } file) StoredFile.TryReplace(file, Encoding.UTF8.GetBytes(JavaJson.Write(state)));
    }

    private sealed record Account(string Id, string Name);

    /// <param name="Current">Who is signed in, by his id.</param>
    private sealed record State(string InstallId, List<Account> Accounts, string? Current = null);
}
