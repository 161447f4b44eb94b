using Engine;
using Tharn.Common;
using Tharn.Meta;

namespace Tharnfall.Commands;

/// <summary>Lets bots fight one match.</summary>
public static class MatchCommand
{
    public static readonly Command Command = new(
        "match", "let bots fight a match without a window: match --seed 7 --mode conquest --map Map01", Run);

    private static int Run(Arguments arguments)
    {
        var match = new BotMatch(
            arguments.Text("map", "MAP") ?? "Map01", arguments.Mode() ?? MatchMode.Conquest,
            arguments.Number("seed", 1, int.MinValue, about: "the same one gives the same match"))
        {
            Players = arguments.Number("players", 10, 2, 12),
            Trace = arguments.Text("trace", "FILE", "draws where everybody walked, as .svg"),
        };
        var (creature, weapon) = (arguments.Text("creature", "CREATURE", "everybody plays it"),
            arguments.Text("weapon", about: "everybody has it: rocket, for example"));
        var report = arguments.Text("report", "FILE", "writes the result as .json");
        var isLoud = arguments.Flag("log", "shows what the match logs");
        arguments.End();

        using var runtime = new Runtime();
        using var content = new HostContent();
        bool IsWanted(TharnBlueprint tharn) =>
            (creature is null || tharn.BalancePrefix.ToString() == creature)
            && (weapon is null || string.Equals(GetWeaponType(content, tharn), weapon, StringComparison.OrdinalIgnoreCase));

        if (content.Game.MapDb.GetSettings(match.Map) is null)
            throw UsageException.Unknown("map", match.Map, content.Game.MapDb.ShownMaps);
        var tharns = content.Game.Catalog.Tharns.Where(tharn => tharn.IsAvailableInShop(_ => default));
        if (!tharns.Any(IsWanted))
        {
            var known = tharns.Select(tharn => $"{tharn.BalancePrefix} ({GetWeaponType(content, tharn)})");
            throw new UsageException($"There is no such creature. Known, with their weapons: {string.Join(", ", known)}.");
        }

        var outcome = (match with { Creatures = IsWanted }).Play(content, isLoud ? Console.Out : TextWriter.Null);
        Console.WriteLine(
            $"{(outcome.Winner == 0 ? "Nobody wins" : $"Team {outcome.Winner} wins")} by {outcome.Reason.ToLowerInvariant()}, "
            + $"{outcome.Score[0]:0} to {outcome.Score[1]:0}, with {outcome.Kills} kills and {outcome.Captures} captures.");
        Console.WriteLine(
            $"{outcome.Ticks} ticks in {outcome.Seconds:0.00} s: {outcome.TickMeanMs:0.000} ms a tick, {outcome.TickMaxMs:0.0} ms the longest.");
        if (outcome.Errors > 0) Console.WriteLine($"{outcome.Errors} errors were logged: --log shows them.");
        if (report is not null) outcome.Write(report);
        return outcome.Errors == 0 ? 0 : 1;
    }

    private static string? GetWeaponType(HostContent content, TharnBlueprint tharn) =>
        content.Game.TharnDb.GetWeaponSettings(tharn.TharnDbId)?.LogicSettings?.WeaponSettings.WeaponType.DefaultValue.ToString();
}
