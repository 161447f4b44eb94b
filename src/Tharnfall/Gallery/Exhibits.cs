using System.Numerics;
using Engine;
using Engine.Desktop;
using Tharn.Content;
using Tharnfall.Commands;
using Workshop;

namespace Tharnfall.Gallery;

/// <summary>What the gallery can show: everything that has a description, and a few staged scenes.</summary>
internal static class Exhibits
{
    public static IEnumerable<string> Names() =>
        new[] { "arsenal", "battle", "fall", "hud", "lineup", "match" }.Concat(FilesIn("arenas").Select(name => "match-" + name)).Concat(DialogStage.Names).Concat(OverlayStage.Names).Concat(TeachingStage.Names).Concat(ResultStage.Names).Append(EffectsTour.Name).Concat(FilesIn("ui/screens", "*.prefab")).Concat(new[] { "creatures", "weapons", "landmarks", "arenas" }.SelectMany(folder => FilesIn(folder)));

    /// <summary>Null where nothing has this name.</summary>
    public static Action<Runtime>? Find(string name, Kiln kiln) => name switch
    {
        "arsenal" => runtime => ShowArsenal(runtime, kiln),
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
        "lineup" => runtime => ShowAll(runtime, kiln),
        "match" => runtime => new MatchStage(runtime).Show(),
        _ when name.StartsWith("match-", StringComparison.Ordinal) && FilesIn("arenas").Contains(name[6..]) => runtime =>
            new MatchStage(runtime, mapId: char.ToUpperInvariant(name[6]) + name[7..]).Show(),
        "fall" => runtime => new MatchStage(runtime, isVictim: true).Show(),
        _ when FilesIn("ui/screens", "*.prefab").Contains(name) => runtime =>
        {
            new BattleStage(runtime, kiln).Show();
            new ScreenStage(runtime).ShowTemplate(name);
        },
        _ when FilesIn("creatures").Contains(name) => runtime => ShowCreature(runtime, kiln, name),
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

    private static void ShowCreature(Runtime runtime, Kiln kiln, string name)
    {
        var stage = new Stage(runtime, kiln);
        stage.AddFloor();
        var animal = stage.AddAnimal(kiln.Creature(name), kiln.Weapon(WeaponsByCreature()[name]), Stage.Tide, default, 0);
        var body = animal.Model!.Rig!.Body!;
        stage.Orbit(new Vector3(0, body.Height * 0.47f, 0), MathF.Max(body.Length * 1.05f, body.Height * 1.8f), -0.9f);
    }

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

    /// <summary>Which weapon the records give to each animal.</summary>
    private static Dictionary<string, string> WeaponsByCreature()
    {
        return OpenContent().Load<TharnDb>("tharndb.asset").Tharns
            .GroupBy(tharn => Bare(tharn.Render!.RenderPrefabName), tharn => Bare(tharn.TharnWeaponSettings!.RenderSettings!.RenderPrefabName))
            .ToDictionary(pair => pair.Key, pair => pair.First());

        static string Bare(string file) => file[..file.LastIndexOf('_')];
    }

    /// <summary>All animals in two rows, the larger ones behind.</summary>
    private static void ShowAll(Runtime runtime, Kiln kiln)
    {
        var stage = new Stage(runtime, kiln);
        stage.AddFloor();
        var weapons = WeaponsByCreature();
        var animals = FilesIn("creatures").Select(name => (Name: name, Model: kiln.Creature(name))).OrderBy(animal => animal.Model.Rig!.Body!.Length).ToArray();
        var rows = animals.Chunk((animals.Length + 1) / 2).ToArray();
        for (var row = 0; row < rows.Length; row++)
        {
            for (var place = 0; place < rows[row].Length; place++)
            {
                var at = new Vector3((place - ((rows[row].Length - 1) / 2f)) * (6 + (row * 2.4f)), 0, -row * 13);
                var team = (place + row) % 2 == 0 ? Stage.Tide : Stage.Ember;
                stage.AddAnimal(rows[row][place].Model, kiln.Weapon(weapons[rows[row][place].Name]), team, at, 0.9f);
            }
        }

        stage.Orbit(new Vector3(0, 1.5f, -6), 30, -0.2f, 0.3f);
    }

    private static void ShowArsenal(Runtime runtime, Kiln kiln)
    {
        const int across = 6;
        var stage = new Stage(runtime, kiln);
        stage.AddFloor();
        var index = 0;
        foreach (var name in FilesIn("weapons"))
        {
            var weapon = ModelInstance.Create(kiln.Weapon(name), name);
            weapon.SetTeam(index % 2 == 0 ? Stage.Tide : Stage.Ember);
            weapon.Transform.Position = new Vector3(((index % across) - ((across - 1) / 2f)) * 2.4f, 0, index / across * -3);
            weapon.Transform.Rotation = Rotations.FromEuler(0, 62, 0);
            index++;
        }

        stage.Orbit(new Vector3(0, 0.4f, -2.6f), 8.6f, -0.2f, 0.6f);
    }
}
