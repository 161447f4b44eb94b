using System.Numerics;
using Client.Texts;
using Client.Tools;
using Engine;
using Tharn.Content;
using Workshop;

namespace Tharnfall.Gallery;

/// <summary>
/// Sheets of all animals and of all weapons, from the front and as their player sees them, and of all moves of one animal.
/// </summary>
internal sealed class Showcase
{
    private const string Moves = "moves-";

    private static readonly Vector3 Front = new(0.85f, 0.16f, 0.62f);
    private static readonly Vector3 Behind = new(0.3f, 0.4f, -1);

    /// <summary>On a level path of the basin, where nothing stands between the animals and their cameras.</summary>
    private static readonly Vector3 Catwalk = new(0, 0, 21);

    private readonly Kiln _kiln;
    private readonly Stage _stage;
    private readonly ScreenStage _screen;
    private readonly (string Name, string Animal, string Weapon)[] _records;

    public Showcase(Runtime runtime, Kiln kiln)
    {
        (_kiln, _stage, _screen) = (kiln, new Stage(runtime, kiln), new ScreenStage(runtime));
        runtime.Content = Exhibits.OpenContent();
        _records =
        [
            .. runtime.Content.Load<TharnDb>("tharndb.asset").Tharns.Select(tharn => (
                LocalizationWrapper.Localize(tharn.UiSettings!.DisplayName), Bare(tharn.Render!.RenderPrefabName),
                Bare(tharn.TharnWeaponSettings!.RenderSettings!.RenderPrefabName))),
        ];

        static string Bare(string file) => file[..file.LastIndexOf('_')];
    }

    public static IEnumerable<string> Names(IEnumerable<string> animals) =>
        ["arsenal", "arsenal-behind", "lineup", "lineup-behind", .. animals.Select(animal => Moves + animal)];

    public void Show(string name)
    {
        // The front is seen with the sun; a player is worst off looking into it.
        var (side, heading) = name.EndsWith("-behind", StringComparison.Ordinal) ? (Behind, -0.5f) : (Front, -2.6f);
        if (name.StartsWith(Moves, StringComparison.Ordinal)) ShowMoves(name[Moves.Length..]);
        else if (name.StartsWith("lineup", StringComparison.Ordinal)) ShowAnimals(side, heading);
        else ShowWeapons(side, heading);
    }

    /// <summary>One animal alone, with the camera walking around it.</summary>
    public void ShowAnimal(string name)
    {
        _stage.AddFloor();
        var body = AddAnimal(name, Stage.Tide, default, 0).Model!.Rig!.Body!;
        _stage.Orbit(new Vector3(0, body.Height * 0.47f, 0), MathF.Max(body.Length * 1.05f, body.Height * 1.8f), -0.9f);
    }

    private static Color TeamOf(int index) => (index + (index / 4)) % 2 == 0 ? Stage.Tide : Stage.Ember;

    private static string Triangles(ModelInstance instance) => $"{instance.Model!.Meshes["Body0"].TriangleCount} triangles";

    /// <summary>One that no record names yet has no weapon.</summary>
    private ModelInstance AddAnimal(string name, Color team, Vector3 at, float heading)
    {
        var weapon = Array.Find(_records, record => record.Animal.Equals(name, StringComparison.OrdinalIgnoreCase)).Weapon;
        return _stage.AddAnimal(_kiln.Creature(name), weapon is null ? null : _kiln.Weapon(weapon), team, at, heading);
    }

    private void ShowAnimals(Vector3 side, float heading)
    {
        _stage.AddArena("basin");
        var sheet = new Sheet(_stage, _screen, _records.Length, 4);
        foreach (var (index, record) in _records.Index())
        {
            var animal = AddAnimal(record.Animal, TeamOf(index), Catwalk, heading);
            sheet.Add(animal, record.Name, $"{animal.Model!.Rig!.Body!.Length:F1} m, {Triangles(animal)}", side);
        }
    }

    private void ShowWeapons(Vector3 side, float heading)
    {
        _stage.AddFloor();
        var sheet = new Sheet(_stage, _screen, _records.Length, 4);
        foreach (var (index, record) in _records.Index())
        {
            var weapon = ModelInstance.Create(_kiln.Weapon(record.Weapon), record.Weapon);
            weapon.SetTeam(TeamOf(index));
            weapon.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, heading);
            var caption = char.ToUpperInvariant(record.Weapon[0]) + record.Weapon[1..];
            sheet.Add(weapon, caption, $"{record.Name}, {Triangles(weapon)}", side with { Y = 0.4f }, 1.2f);
        }
    }

    private void ShowMoves(string name)
    {
        _stage.AddFloor();
        var moves = Enum.GetValues<MoveLoop.Move>();
        var sheet = new Sheet(_stage, _screen, moves.Length, 4);
        foreach (var move in moves)
        {
            var animal = AddAnimal(name, Stage.Tide, default, -2.6f);
            animal.AddComponent<MoveLoop>().Shown = move;
            sheet.Add(animal, move.ToString(), "", new Vector3(1, 0.2f, 0.3f), 1.2f);
        }
    }
}
