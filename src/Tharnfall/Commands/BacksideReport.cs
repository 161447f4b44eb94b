using System.Numerics;
using Engine;
using Engine.Desktop;
using Tharnfall.Gallery;
using Tharnfall.Play;

namespace Tharnfall.Commands;

/// <summary>The half of the survey that looks at maps: says for each how often players would see it from behind, and where.</summary>
/// <param name="creatures">Null for the smallest, one of the middle and the tallest.</param>
/// <param name="spacing">Cells of a map's ways from one place to the next.</param>
/// <param name="near">Null for all places.</param>
/// <param name="into">A folder for pictures of the worst views, or of all near the wanted place; null for none.</param>
internal sealed class BacksideReport(string[]? creatures, int spacing, Vector2? near, string? into)
{
    /// <summary>More of a picture than this disturbs.</summary>
    private const float Disturbing = 0.02f;

    /// <summary>Less of a creature than this nobody notices.</summary>
    private const float Seen = 0.05f;

    /// <summary>The share of all pictures that may disturb, and that must show at least half of the creature.</summary>
    private const double Allowed = 0.002, Sighted = 0.95;

    private const int Turns = 8;

    /// <summary>Metres around the wanted place.</summary>
    private const float Around = 6;

    /// <summary>Of each map, as lines and as pictures.</summary>
    private const int Worst = 8;

    /// <summary>Answers false where players would see too much.</summary>
    public bool Run(string map)
    {
        using var runtime = new Runtime();
        using var window = new GameWindow(runtime, "Tharnfall survey", 640, 360) { KeepsFullSize = true };
        var theatre = new MatchTheatre(runtime, map);
        runtime.Step();
        using var search = new BacksideSearch(theatre, map);
        runtime.Graphics.DrawInterval = int.MaxValue;
        var all = search.LookAround(creatures ?? ["quillback", "bruiser", "longneck"], spacing, Turns, IsWanted).ToArray();
        if (all.Length == 0) throw new UsageException($"Nobody can walk there on {map}.");
        var bad = all.Count(look => look.Fault > Disturbing);
        // Not to see one's creature at all is worse than any rock.
        Outlook[] worst = [.. all.Where(look => look.Fault > Disturbing || look.Creature < Seen)
            .OrderByDescending(look => look.Fault + (look.Creature < Seen ? 1 : 0)).DistinctBy(look => look.From.Feet).Take(Worst)];
        Report(map, all, bad, worst);
        runtime.Graphics.DrawInterval = 1;
        // Whoever asks for one place wants to see it.
        foreach (var (from, _, _, _) in into is null ? [] : near is null ? worst : all)
        {
            search.Stand(from);
            search.ShowBody(from);
            var way = from.IsDead ? "dead" : $"{from.Pitch:0}";
            window.TakePicture(Path.Combine(into!, $"{map}-{from.Feet.X:0}-{from.Feet.Z:0}-{from.Yaw:0}-{way}-{from.Creature}.png"));
            runtime.Step();
        }

        return bad <= all.Length * Allowed && all.Count(look => look.Creature >= 0.5f) >= all.Length * Sighted;
    }

    private bool IsWanted(Vector2 place) => near is not { } wanted || Vector2.Distance(place, wanted) < Around;

    private static void Report(string map, Outlook[] all, int bad, Outlook[] worst)
    {
        double Share(Func<Outlook, bool> condition) => (double)all.Count(condition) / all.Length;
        Console.WriteLine(
            $"{map,-10} {all.Length,6} views: {(double)bad / all.Length:P2} show the land from behind or nothing, "
            + $"{all.Average(look => look.Fault):P2} of all that is seen; the creature is seen in "
            + $"{Share(look => look.Creature >= Seen):P2}, half of it in {Share(look => look.Creature >= 0.5f):P2}");
        foreach (var (from, behind, nothing, creature) in worst)
        {
            Console.WriteLine(
                $"    at {from.Feet.X:0}, {from.Feet.Z:0} towards {from.Yaw:0} degrees, {(from.IsDead ? "dead" : $"{from.Pitch:0} down")}: {behind:P0} from behind, "
                + $"{nothing:P0} nothing, {creature:P0} of the creature");
        }
    }
}
