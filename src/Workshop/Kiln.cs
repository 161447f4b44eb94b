using System.Numerics;
using System.Security.Cryptography;
using System.Text;
using Engine;

namespace Workshop;

/// <summary>
/// Grows what the texts under <c>creatures</c>, <c>weapons</c>, <c>landmarks</c> and <c>arenas</c> describe, and keeps the results
/// in a cache folder. A changed text or a changed generator grows again; everything else loads in milliseconds.
/// </summary>
public sealed class Kiln(string contentFolder, string cacheFolder)
{
    /// <summary>Raise it when a generator changes what it makes.</summary>
    private const int Generation = 2;

    /// <summary>Towards the sun of the painted sky.</summary>
    public static readonly Vector3 Sun = Vector3.Normalize(new Vector3(-0.72f, 0.52f, 0.46f));

    public Model Creature(string name) => FromText<CreaturePlan>("creatures", name, CreatureGrower.Grow);

    public Model Weapon(string name) => FromText<AssemblyPlan>("weapons", name, AssemblyBuilder.Build);

    public Model Landmark(string name) => FromText<AssemblyPlan>("landmarks", name, AssemblyBuilder.Build);

    public Model Arena(string name) => FromText<ArenaPlan>("arenas", name, ArenaGrower.Grow);

    /// <summary>Textures that belong to no single thing: Sky, Grain, Scales, Stamps.</summary>
    public Model Shared() => Load("shared", "", () =>
    {
        var model = new Model();
        model.Textures.Add("Sky", SkyPainter.Draw(Sun));
        model.Textures.Add("Grain", MaterialTextures.Grain());
        model.Textures.Add("Scales", MaterialTextures.Scales());
        model.Textures.Add("Stamps", EffectStamps.Draw());
        return model;
    });

    private Model FromText<T>(string kind, string name, Func<T, Model> grow)
    {
        var file = Path.Combine(contentFolder, kind, name + ".json");
        var text = File.ReadAllText(file);
        return Load($"{kind}-{name}", text, () => grow(Description.Parse<T>(text, file)));
    }

    private Model Load(string name, string text, Func<Model> grow)
    {
        var mark = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"{Generation}\n{text}")).AsSpan(0, 8));
        var file = Path.Combine(cacheFolder, $"{name}.{mark}.model");
        if (File.Exists(file))
        {
            try
            {
                using var stored = File.OpenRead(file);
                return ModelFile.Read(stored);
            }
            catch (InvalidDataException)
            {
                // Half a file, or one from an older program: it grows again.
            }
        }

        var model = grow();
        Directory.CreateDirectory(cacheFolder);
        foreach (var old in Directory.EnumerateFiles(cacheFolder, $"{name}.*.model")) File.Delete(old);
        // Under another name first, so that nobody ever reads half a file.
        var draft = $"{file}.{Environment.ProcessId}";
        using (var stream = File.Create(draft)) ModelFile.Write(stream, model);
        File.Move(draft, file, true);
        return model;
    }
}
