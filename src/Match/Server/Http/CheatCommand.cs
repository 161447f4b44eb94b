using System.Globalization;
using Tharn.Sim.Systems;

namespace Tharn.Server;

/// <summary>
/// A developer's command on a running match, as a path: prefix, the match's id, and numbers. <see cref="All"/> lists those that there are.
/// </summary>
/// <param name="Form">The path as the help page shows it.</param>
/// <param name="IsValid">Tests one piece after the id: its index and value.</param>
internal sealed record CheatCommand(
    string Prefix, string Form, int Numbers, Func<int, long, bool> IsValid, Func<IGameServerApi, string, long[], string> Run)
{
    private static readonly string[] Ordinals = ["first", "second", "third"];

    public static readonly CheatCommand[] All =
    [
        new("/cheat/kill/", "{instanceId}/{clientId}/{comandInt}", 2,
            (index, value) => index == 0 ? IsUnsigned(value) : value is >= 0 and <= 5,
            (api, id, values) => api.ExecuteCheatKillCommand(id, (uint)values[0], (CheatKillCommandType)values[1])),
        new("/cheat/tokens/", "{instanceId}/{clientId}/{quantity}", 2, (_, value) => IsUnsigned(value),
            (api, id, values) => api.ExecuteCheatSetTokensCommand(id, (uint)values[0], (uint)values[1])),
        new("/cheat/haste/", "{instanceId}/{clientId}", 1, (_, value) => IsUnsigned(value),
            (api, id, values) => api.ExecuteCheatHasteCommand(id, (uint)values[0])),
        new("/cheat/teleporttonextspawn/", "{instanceId}/{clientId}/{spawnIndex}", 2,
            (index, value) => index == 0 ? IsUnsigned(value) : IsSigned(value),
            (api, id, values) => api.ExecuteCheatTeleportToSpawnCommand(id, (uint)values[0], (int)values[1])),
        new("/cheat/wingame/", "{instanceId}/{teamId}", 1, (_, value) => IsUnsigned(value),
            (api, id, values) => api.ExecuteEndGameCommand(id, (uint)values[0])),
        new("/cheat/bots/", "{instanceId}/{0 or 1}", 1, (_, value) => IsSigned(value) && value < 2,
            (api, id, values) => api.ExecuteSetBotActiveCommand(id, values[0] != 0)),
    ];

    /// <summary>Answers in words, also when the path is wrong; then nothing happens.</summary>
    public string Execute(IGameServerApi api, string path)
    {
        var pieces = path.Replace(Prefix, "").Split('/');
        if (pieces.Length != Numbers + 1) return "Cheat command " + path + " has wrong parameter quantity";
        if (!Guid.TryParse(pieces[0], out _)) return Refuse(0);
        var values = new long[Numbers];
        for (var i = 0; i < Numbers; i++)
        {
            if (!long.TryParse(pieces[i + 1], NumberStyles.Integer, CultureInfo.InvariantCulture, out values[i]) || !IsValid(i, values[i]))
                return Refuse(i + 1);
        }

        return "Cheat command " + path + " was delivered with result: " + Run(api, pieces[0], values);

        string Refuse(int index) => $"Cheat command {path} has wrong {Ordinals[index]} parameter: {pieces[index]}";
    }

    private static bool IsUnsigned(long value) => value is >= 0 and <= uint.MaxValue;

    private static bool IsSigned(long value) => value is >= int.MinValue and <= int.MaxValue;
}
