using System.Numerics;
using Engine;
using Engine.Desktop;
using Tharnfall.Commands;
using Workshop;

namespace Tharnfall.Gallery;

/// <summary>What the gallery can show: everything that has a description, and a few staged scenes.</summary>
internal static class Exhibits
{
    public static IEnumerable<string> Names() =>
        new[] { "battle", "fall", "hud", "lobby", "match" }.Concat(Showcase.Names(FilesIn("creatures"))).Concat(FilesIn("arenas").Select(name => "match-" + name)).Concat(DialogStage.Names).Concat(OverlayStage.Names).Concat(TeachingStage.Names).Concat(ResultStage.Names).Append(EffectsTour.Name).Concat(FilesIn("ui/screens", "*.prefab")).Concat(new[] { "creatures", "weapons", "landmarks", "arenas" }.SelectMany(folder => FilesIn(folder)));

    /// <summary>Null where nothing has this name.</summary>
    public static Action<Runtime>? Find(string name, Kiln kiln) => name switch
    {
        "battle" => runtime => new BattleStage(runtime, kiln).Show(),
        "hud" => runtime =>
        {
            var battle = new BattleStage(runtime, kiln);
            battle.Show();
            new HudStage(battle, new ScreenStage(runtime)).Show();
        },
        _ when OverlayStage.Names.Contains(name) => runtime =>
        {
            var battle = new BattleStage(runtime, kiln);
            battle.Show();
            new OverlayStage(battle, new ScreenStage(runtime)).Show(name);
        },
        _ when DialogStage.Names.Contains(name) => runtime =>
        {
            new BattleStage(runtime, kiln).Show();
            new DialogStage(new ScreenStage(runtime)).Show(name);
        },
        _ when TeachingStage.Names.Contains(name) => runtime => new TeachingStage(runtime, kiln).Show(name),
        _ when ResultStage.Names.Contains(name) => runtime => new ResultStage(runtime, kiln).Show(name),
        "lobby" => LobbyStage.Show,
        _ when Showcase.Names(FilesIn("creatures")).Contains(name) => runtime => new Showcase(runtime, kiln).Show(name),
        "match" => runtime => new MatchStage(runtime).Show(),
        _ when name.StartsWith("match-", StringComparison.Ordinal) && FilesIn("arenas").Contains(name[6..]) => runtime =>
            new MatchStage(runtime, mapId: char.ToUpperInvariant(name[6]) + name[7..]).Show(),
        "fall" => runtime => new MatchStage(runtime, isVictim: true).Show(),
        _ when FilesIn("ui/screens", "*.prefab").Contains(name) => runtime =>
        {
            new BattleStage(runtime, kiln).Show();
            new ScreenStage(runtime).ShowTemplate(name);
        },
        _ when FilesIn("creatures").Contains(name) => runtime => new Showcase(runtime, kiln).ShowAnimal(name),
        _ when FilesIn("weapons").Contains(name) => runtime => ShowThing(runtime, kiln, kiln.Weapon(name), 3.4f),
        _ when FilesIn("landmarks").Contains(name) => runtime => ShowThing(runtime, kiln, kiln.Landmark(name), 24),
        _ when FilesIn("arenas").Contains(name) => runtime => ShowArena(runtime, name),
        _ => null,
    };

    /// <summary>Shows the colliders of an animal or arena over it.</summary>
    public static void ShowSolids(Runtime runtime, string name) => SolidView.Show((runtime.Content ??= OpenContent()).Load<SceneObject>(name + "_p.prefab"));

    /// <summary>Ends the camera's walk.</summary>
    public static void HoldCamera(Runtime runtime, Vector3 from, Vector3 to)
    {
        var camera = runtime.Scenes.FindComponent<Camera>()!;
        if (camera.GetComponent<Orbit>() is { } orbit) orbit.Enabled = false;
        camera.Transform.Position = from;
        camera.Transform.LookAt(to);
    }

    private static IEnumerable<string> FilesIn(string folder, string pattern = "*.json") => Directory.Exists(Path.Combine("content", folder))
        ? Directory.EnumerateFiles(Path.Combine("content", folder), pattern).Select(file => Path.GetFileNameWithoutExtension(file)!).Order()
        : [];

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
