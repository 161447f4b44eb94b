/*
 * Checks that PhysicsPrefabProvider adds a map's separate link prefab to its navigation. Two maps
 * use the same pair of islands, but the second also names a prefab with a link between them. After
 * InitResources the same path is asked for on both maps, and it may be complete on the linked one
 * alone. The nested Templates class hands out the scene objects by name in place of loaded
 * content.
 */
using System.Numerics;
using Engine;
using Engine.Navigation;
using Engine.Physics;
using Tharn.Content;
using Tharn.Sim.Physics;

namespace Match.Tests.Physics;

public sealed class PhysicsPrefabProviderTests
{
    [Fact]
    public void TheLinksBesideAMapJoinItsWays()
    {
        using var runtime = new Runtime();
        // The islands are 20 wide, so they cover x -10 to 10 and x 30 to 50. The gap of 20 between
        // them can't be walked without the link.
        var (here, there) = (new Vector3(0, 1, 0), new Vector3(40, 1, 0));
        var link = new SceneObject("Links").AddComponent<NavigationLink>();
        (link.Start, link.End) = (At(here), At(there));
        var maps = new MapDb
        {
            Maps =
            [
                new MapSettings { EcsId = 1, PhysicsPrefabName = "plain" },
                new MapSettings { EcsId = 2, PhysicsPrefabName = "linked", MeshLinkPrefab = "links" },
            ],
        };
        var provider = new PhysicsPrefabProvider(null!, new ScriptableMapDb(maps), new Templates
        {
            ["plain"] = CreateIslands(here, there), ["linked"] = CreateIslands(here, there), ["links"] = link.SceneObject,
        });
        provider.InitResources();
        Assert.Equal([false, true], new[] { 1, 2 }.Select(map =>
        {
            var path = new NavigationPath();
            // CalculatePath must return true for both maps, even where the islands are not joined,
            // so the status has to tell a full path from a partial one. The mask -1 has all bits
            // set and so excludes no area.
            Assert.True(MapNavigation.GetWorld(provider.GetMapPrefab(map)).CalculatePath(here, there, -1, path));
            return path.Status == NavigationPathStatus.Complete;
        }));
        provider.ReleaseResources();
    }

    private static SceneObject CreateIslands(params Vector3[] places)
    {
        var map = new SceneObject("Map");
        foreach (var place in places)
        {
            var island = new SceneObject("Island", map.Transform) { Layer = LayerIds.Geometry };
            // The box is 2 high, so its centre goes one below the place and its top face lies
            // exactly at the place: for y 1 it spans -1 to 1.
            island.Transform.LocalPosition = place - Vector3.UnitY;
            island.AddComponent<BoxCollider>().Size = new Vector3(20, 2, 20);
        }

        return map;
    }

    private static Transform At(Vector3 place)
    {
        var end = new SceneObject("End").Transform;
        end.LocalPosition = place;
        return end;
    }

    private sealed class Templates : Dictionary<string, SceneObject>, IPrefabsProvider
    {
        public bool IsReady => true;

        public CommonPrefabHub? CommonPrefabHub => null;

        public void Initialize(bool editorMode)
        {
        }

        /// <summary>
        /// An unknown name throws from the indexer, so a wrong prefab name in a test shows at once
        /// instead of passing as a missing prefab.
        /// </summary>
        public SceneObject? GetPrefabSync(string id, SceneObject referrer) => this[id];

        public IAsyncResult<SceneObject>? GetPrefabAsync(string id, SceneObject referrer) => null;

        public Task<SceneObject?> GetPrefabTask(string id, SceneObject referrer) => Task.FromResult<SceneObject?>(this[id]);

        public void UnloadUnused()
        {
        }

        public void Dispose()
        {
        }
    }
}
