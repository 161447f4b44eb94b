using System.Text.RegularExpressions;
using Engine;
using Engine.Desktop;

namespace Tharnfall.Gallery;

/// <summary>Plays every effect in a real match, takes a picture of each, and tells which were not seen.</summary>
/// <param name="runtime">Is stepped by the tour.</param>
/// <param name="window">Draws the pictures.</param>
/// <param name="folder">For the pictures; null to watch it all in the window.</param>
internal sealed class EffectsTour(Runtime runtime, GameWindow window, string? folder)
{
    public const string Name = "effects";

    private const double Step = 1 / 60.0;

    /// <summary>Rage is the slowest to come.</summary>
    private const double PatienceSeconds = 20;

    /// <summary>For those who watch: how long an act goes on after its last sight.</summary>
    private const double LingerSeconds = 2;

    /// <summary>Answers what was not seen, one line for each.</summary>
    /// <param name="only">A pattern for the names of the acts to play.</param>
    /// <param name="mapId">Where they are played.</param>
    public List<string> Run(string only, string mapId)
    {
        var theatre = new MatchTheatre(runtime, mapId);
        var acts = new Programme(theatre).Acts().Where(act => Regex.IsMatch(act.Name, only)).ToList();
        if (acts.Count == 0) return [$"No act is called \"{only}\"."];
        Clearing clearing;
        using (var game = Duel.Start(theatre, acts[0].TharnId)) clearing = Clearing.Find(game.World, theatre.Scenery.Map);
        if (folder is not null)
        {
            Directory.CreateDirectory(folder);
            (window.KeepsFullSize, runtime.Graphics.DrawInterval) = (true, int.MaxValue);
        }

        var missing = new List<string>();
        foreach (var act in acts.TakeWhile(_ => !runtime.IsQuitting))
        {
            var duel = new SceneObject(act.Name).AddComponent<Duel>();
            duel.Begin(theatre, clearing, act);
            missing.AddRange(Watch(act, duel).Select(sight => $"{act.Name}-{sight.Name}: {Explain(sight)}"));
            duel.SceneObject.DestroyNow();
        }

        var seen = acts.Sum(act => act.Sights.Length) - missing.Count;
        Console.WriteLine($"{seen} effects seen in {acts.Count} acts, {missing.Count} missing");
        return missing;
    }

    private static string Explain(Sight sight) => sight is { Template: null, IsThere: null }
        ? "the content names no effect"
        : $"{sight.Template?.Name ?? "it"} was not in the picture";

    private List<Sight> Watch(Act act, Duel duel)
    {
        var waiting = act.Sights.Where(sight => sight.Template is not null || sight.IsThere is not null).ToList();
        var unseen = act.Sights.ToList();
        var due = new List<(Sight Sight, double At)>();
        while ((due.Count > 0 || (waiting.Count > 0 && duel.Seconds < PatienceSeconds)) && !runtime.IsQuitting)
        {
            var now = due.FindAll(picture => picture.At <= duel.Seconds + (Step * 1.5));
            due.RemoveAll(now.Contains);
            if (folder is not null)
                now.ForEach(picture => window.TakePicture(Path.Combine(folder, $"{act.Name}-{picture.Sight.Name}.png")));
            Advance();
            // Only what the camera had before it counts.
            unseen.RemoveAll(sight => now.Exists(picture => picture.Sight == sight) && Shows(sight, duel, isInView: true));
            foreach (var sight in waiting.FindAll(sight => duel.Seconds >= 0 && Shows(sight, duel, isInView: false)))
            {
                waiting.Remove(sight);
                due.Add((sight, duel.Seconds + sight.Seconds));
            }
        }

        for (var end = duel.Seconds + LingerSeconds; folder is null && duel.Seconds < end && !runtime.IsQuitting;) Advance();
        return unseen;
    }

    private void Advance() => runtime.Step(folder is null ? null : Step);

    private bool Shows(Sight sight, Duel duel, bool isInView)
    {
        if (sight.IsThere is { } isThere) return isThere(duel);
        foreach (var renderer in runtime.Tracked<Renderer>())
        {
            if (renderer is not (ParticleSystem { ParticleCount: > 0 } or LineRenderer { Points.Count: > 1 }
                or MeshRenderer { Mesh: not null }))
            {
                continue;
            }
            for (var owner = renderer.Transform; owner is not null; owner = owner.Parent)
            {
                if (owner.Name == sight.Template!.Name && (renderer.IsVisible || !isInView)) return true;
            }
        }

        return false;
    }
}
