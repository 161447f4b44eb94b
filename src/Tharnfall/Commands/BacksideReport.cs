using Engine;
using Engine.Desktop;
using Tharnfall.Gallery;
using Tharnfall.Play;

namespace Tharnfall.Commands;

/// <summary>The half of the survey that looks at maps: says for each how often players would see it from behind, and where.</summary>
internal static class BacksideReport
{
    /// <summary>More of a picture than this disturbs.</summary>
    private const float Disturbing = 0.02f;

    /// <summary>The share of all pictures that may disturb.</summary>
    private const double Allowed = 0.002;

    private const int Turns = 8;
    private const string CameraFile = "battle_camera.prefab";

    /// <summary>The smallest, one of the middle and the tallest.</summary>
    private static readonly string[] Creatures = ["quillback", "bruiser", "longneck"];

    /// <summary>Of each map, as lines and as pictures.</summary>
    private const int Worst = 8;

    /// <param name="into">A folder for pictures of the worst places, which need a window; null for none.</param>
    public static int Run(string[] maps, string[]? creatures, int spacing, string? into)
    {
        var worst = new Dictionary<string, Outlook[]>();
        var isSound = true;
        using (new Runtime())
        {
            var library = HostContent.OpenLibrary();
            using var content = new HostContent(library);
            foreach (var map in maps)
            {
                using var search = new BacksideSearch(content, library.Load<SceneObject>(CameraFile), map);
                var all = search.LookAround(creatures ?? Creatures, spacing, Turns).ToArray();
                var bad = all.Where(look => look.Fault > Disturbing).OrderByDescending(look => look.Fault).ToArray();
                worst[map] = [.. bad.DistinctBy(look => look.From.Feet).Take(Worst)];
                Report(map, all, bad.Length, worst[map]);
                isSound &= bad.Length <= all.Length * Allowed;
            }
        }

        if (into is not null)
        {
            foreach (var (map, looks) in worst) TakePictures(map, looks, into);
        }

        return isSound ? 0 : 1;
    }

    private static void Report(string map, Outlook[] all, int bad, Outlook[] worst)
    {
        double Share(Func<Outlook, bool> condition) => (double)all.Count(condition) / all.Length;
        Console.WriteLine(
            $"{map,-10} {all.Length,6} views: {(double)bad / all.Length:P2} show the land from behind or nothing, {all.Average(look => look.Fault):P2} "
            + $"of all that is seen; less than half of the creature in {Share(look => look.Creature < 0.5f):P2}");
        foreach (var (from, behind, nothing, _) in worst)
        {
            Console.WriteLine(
                $"    at {from.Feet.X:0}, {from.Feet.Z:0} towards {from.Yaw:0} degrees: {behind:P0} from behind, {nothing:P0} nothing");
        }
    }

    private static void TakePictures(string map, Outlook[] looks, string folder)
    {
        using var runtime = new Runtime();
        using var window = new GameWindow(runtime, "Tharnfall survey", 640, 360);
        var theatre = new MatchTheatre(runtime, map);
        using var search = new BacksideSearch(theatre.Content, theatre.Library.Load<SceneObject>(CameraFile), map);
        foreach (var (from, _, _, _) in looks)
        {
            search.Stand(from);
            window.TakePicture(Path.Combine(folder, $"{map}-{from.Feet.X:0}-{from.Feet.Z:0}-{from.Yaw:0}.png"));
            runtime.Step();
        }
    }
}
