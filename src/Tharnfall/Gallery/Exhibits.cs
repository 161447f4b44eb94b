using System.Numerics;
using Client.Samples;
using Engine;
using Engine.Desktop;
using Tharn.Content;
using Tharnfall.Commands;
using Workshop;

namespace Tharnfall.Gallery;

/// <summary>What the gallery can show: everything that has a description, and a few staged scenes.</summary>
internal static class Exhibits
{
    /// <summary>How to show each thing, by its name. Of two things with one name the first counts.</summary>
    public static OrderedDictionary<string, Action<Runtime>> List(Kiln kiln)
    {
        var exhibits = new OrderedDictionary<string, Action<Runtime>>();
        var samples = ScreenSample.Find(ContentCommand.Types.Assemblies);
        Add(samples.Keys, (runtime, name) => LiveView.Start(runtime, samples[name]));
        Add(["creaturelooks"], (runtime, _) => LiveView.Start(runtime, new CreatureLooks()));
        Add(["battle"], (runtime, _) => ShowBattle(runtime));
        Add(["hud"], (runtime, _) => new HudStage(ShowBattle(runtime), new ScreenStage(runtime)).Show());
        Add(OverlayStage.Names, (runtime, name) => new OverlayStage(ShowBattle(runtime), new ScreenStage(runtime)).Show(name));
        Add(DialogStage.Names, (runtime, name) => new DialogStage(OverBattle(runtime)).Show(name));
        Add(TeachingStage.Names, (runtime, name) => new TeachingStage(runtime, kiln).Show(name));
        Add(ResultStage.Names, (runtime, name) => new ResultStage(runtime, kiln).Show(name));
        Add(["lobby"], (runtime, _) => LobbyStage.Show(runtime));
        Add(CreatureStage.Names(FilesIn("creatures").Concat(FilesIn("armor"))), CreatureStage.Show);
        Add(Showcase.Names(FilesIn("creatures")), (runtime, name) => new Showcase(runtime, kiln).Show(name));
        Add(["match"], (runtime, _) => new MatchStage(runtime).Show());
        Add(FilesIn("arenas").Select(arena => "match-" + arena),
            (runtime, name) => new MatchStage(runtime, mapId: MapOf(name["match-".Length..])).Show());
        Add(["fall"], (runtime, _) => new MatchStage(runtime, isVictim: true).Show());
        Add(FilesIn("ui", "*.prefab"), LiveView.StartTemplate);
        Add(FilesIn("creatures"), (runtime, name) => new Showcase(runtime, kiln).ShowAnimal(name));
        Add(FilesIn("weapons"), (runtime, name) => ShowThing(runtime, kiln, kiln.Weapon(name), 3.4f));
        Add(FilesIn("landmarks"), (runtime, name) => ShowThing(runtime, kiln, kiln.Landmark(name), 24));
        Add(FilesIn("arenas"), ShowArena);
        return exhibits;

        void Add(IEnumerable<string> names, Action<Runtime, string> show)
        {
            foreach (var name in names) exhibits.TryAdd(name, runtime => show(runtime, name));
        }

        IEnumerable<string> FilesIn(string folder, string pattern = "*.json") =>
            Directory.EnumerateFiles(Path.Combine(kiln.ContentFolder, folder), pattern, SearchOption.AllDirectories)
                .Select(file => Path.GetFileNameWithoutExtension(file)!).Order();

        BattleStage ShowBattle(Runtime runtime)
        {
            var battle = new BattleStage(runtime, kiln);
            battle.Show();
            return battle;
        }

        ScreenStage OverBattle(Runtime runtime)
        {
            ShowBattle(runtime);
            return new ScreenStage(runtime);
        }
    }

    /// <summary>Shows the colliders of an animal or arena over it.</summary>
    public static void ShowSolids(Runtime runtime, string name) =>
        SolidView.Show((runtime.Content ??= OpenContent()).Load<SceneObject>(name + "_p.prefab"));

    /// <summary>Ends the camera's walk.</summary>
    public static void HoldCamera(Runtime runtime, Vector3 from, Vector3 to)
    {
        var camera = runtime.Scenes.FindComponent<Camera>()!;
        if (camera.GetComponent<Orbit>() is { } orbit) orbit.Enabled = false;
        camera.Transform.Position = from;
        camera.Transform.LookAt(to);
    }

    private static string MapOf(string arena) =>
        OpenContent().Load<MapDb>("mapdb.asset").Maps
            .FirstOrDefault(map => map.RenderSceneName.Equals(arena, StringComparison.OrdinalIgnoreCase))?.MetaId
        ?? throw new UsageException($"No record of mapdb.asset has the scene \"{arena}\".");

    private static void ShowThing(Runtime runtime, Kiln kiln, Model model, float away)
    {
        var stage = new Stage(runtime, kiln);
        stage.AddFloor();
        ModelInstance.Create(model, "Exhibit").SetTeam(Stage.Tide);
        stage.Orbit(new Vector3(0, away * 0.28f, 0), away, -0.8f);
    }

    /// <summary>The scene that a match shows.</summary>
    private static void ShowArena(Runtime runtime, string name)
    {
        runtime.Content = OpenContent();
        runtime.Scenes.Load(name);
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        (camera.FieldOfView, camera.Near, camera.Far) = (54, 0.25f, 420);
        GGXRenderSettings.ShadowDistance = 60;
        var orbit = camera.AddComponent<Orbit>();
        (orbit.Middle, orbit.Distance, orbit.Start, orbit.Rise) = (new Vector3(0, 4, 0), 62, 0.4f, 0.42f);
    }

    public static ContentLibrary OpenContent()
    {
        var library = ContentFiles.Open(ContentHalf.Both, ContentCommand.Print);
        PictureImport.AddTo(library);
        return library;
    }
}
