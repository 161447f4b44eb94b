using Engine;
using Tharn.Content;

namespace Tharnfall.Gallery;

/// <summary>The databases that screens ask for by their type, as the game gives them.</summary>
public static class SampleDatabases
{
    public static IEnumerable<Asset> Load(ContentLibrary library) =>
        library.Load<SceneObject>("commonprefabhub.prefab").GetComponent<CommonPrefabHub>()!.Databases;
}
