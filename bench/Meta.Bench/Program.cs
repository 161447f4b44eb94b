using System.Diagnostics;
using Engine;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Meta.Bench;
using Tharn.Sim.Physics;
using Workshop;

// Three months of one, five and fifteen matches a day, through the real commands and with the results of real bot matches. What players
// own then is compared with what the numbers were designed for; after it stands what each operation takes, with all that runs around it.
// [MATCHES] a day for all players of a kind together, 60 if nothing is said: the more, the less chance decides.
var matchesADay = args is [var count] ? int.Parse(count) : 60;
int[] days = [1, 7, 30, 90];

using var runtime = new Runtime();
var library = ContentBuilder.FindAbove(MapNavigation.Agents).Open(new TypeCatalog(typeof(GameContent).Assembly), ContentHalf.Physics);
var catalog = library.Load<AuthoredCatalog>("catalog.asset").Compile().ToCatalog();

// Everybody comes on the first evening of the first season.
var firstDay = catalog.FindItemBlueprints((Tag)"battlepass_season")
    .Min(season => ValidationUtils.ShouldHasDateTimeAttr(season, "start_at").Value).UtcDateTime.AddHours(18);
var start = Stopwatch.GetTimestamp();
TharnCatalog.Create(catalog);
var first = Stopwatch.GetElapsedTime(start);
start = Stopwatch.GetTimestamp();
TharnCatalog.Create(catalog);
Console.WriteLine($"Catalog: {first.TotalMilliseconds:0} ms the first time, {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0} ms then");

var matches = new PlayedMatches();
var design = Table.Read("design");
Console.WriteLine($"{"a day",5} {"day",4} {"creatures",20} {"level of best 5",20} {"parts",20} {"account",20} {"rating",20}");
foreach (var battles in new[] { 1, 5, 15 })
{
    var crowd = Enumerable.Range(0, matchesADay / battles).Select(seed => new SimulatedPlayer(catalog, matches, firstDay, seed)).ToList();
    for (var day = 1; day <= days[^1]; day++)
    {
        crowd.ForEach(player => player.PlayDay(day - 1, battles));
        if (!days.Contains(day)) continue;

        var now = Progress.Average([.. crowd.Select(player => player.Measure())]);
        var planned = design.Single(row => row.Int("battles_a_day") == battles && row.Int("day") == day);
        Console.WriteLine($"{battles,5} {day,4} {Compare(now.Creatures, "creatures")} {Compare(now.TopFive, "level_of_best_five")} "
            + $"{Compare(now.Parts, "parts_bought")} {Compare(now.Account, "account_level")} {Compare(now.Rating, "rating")}");

        string Compare(double real, string column) =>
            $"{real,7:0.0} of {planned.Number(column),6:0.0} {Math.Round(100 * ((real / planned.Number(column)) - 1)),4:+0;-0;0} %".PadLeft(20);
    }

    Console.WriteLine($"      at most {crowd.Max(player => player.LongestWait)} matches without a lasting step");
}

Console.WriteLine();
foreach (var (operation, (number, time)) in SimulatedGame.Operations.OrderByDescending(operation => operation.Value.Time))
    Console.WriteLine($"{time.TotalMilliseconds / number,8:0.000} ms {number,8} times  {operation}");
