/*
 * Checks how a creature's look is put together: which prefab and material each place takes, how
 * several loads combine into one state, how armour joins the body and how weapon details are
 * mounted on a frame. The constructor builds a resource provider over texts held in memory, so a
 * name that a test loads has to be among its keys. xUnit makes a new instance for each test, so
 * what one test mounts on the shared owner is not there for the next.
 */
using Client.Creatures;
using Engine;
using Tharn.Content;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Client.Tests.Content;

public sealed class CreatureLookTests : IDisposable
{
    /// <summary>Two mount points, of which only the first can take a barrel.</summary>
    private const string Frame =
        """
        { "name": "Twin", "position": [1, 2, 3],
          "components": [{ "type": "MountPointScript", "BoneIndex": 1, "WeaponMountPoints": [
            { "WeaponRoot": "#left", "LobbyWeaponRoot": "#raised", "Hull": "#hull", "ScopeRoot": "#left", "BarrelRoot": "#left" },
            { "WeaponRoot": "#right", "ScopeRoot": "#right" }] }],
          "children": [{ "id": "left", "rotation": [10, 0, 0] }, { "id": "right" }, { "id": "raised", "rotation": [40, 0, 0] },
            { "id": "hull" }] }
        """;

    /// <summary>
    /// Field initializers run in the order they are written, so the runtime exists before the owner
    /// object is made.
    /// </summary>
    private readonly Runtime _runtime = new();
    private readonly LogRecorder _log = EngineLog.Record();
    private readonly SceneObject _owner = new("Owner");
    private readonly DirectResourceProvider _resources;

    public CreatureLookTests()
    {
        // The prefabs carry names of their own while the materials are empty objects, so a
        // material is known by its key, as in "Battle dusty.mat".
        var files = new TextSource
        {
            ["battle.prefab"] = """{ "name": "Battle" }""", ["lobby.prefab"] = """{ "name": "Lobby" }""",
            ["offer.prefab"] = """{ "name": "Offer" }""", ["twin.prefab"] = Frame, ["dusty.mat"] = "{}", ["polished.mat"] = "{}",
            ["scope.prefab"] = """{ "name": "Scope", "components": [{ "type": "WeaponDetailCameraSettings" }] }""",
        };
        _resources = new DirectResourceProvider(new ContentLibrary(new TypeCatalog(typeof(GameDb).Assembly), files), _runtime);
    }

    public void Dispose()
    {
        _runtime.Dispose();
        _log.Dispose();
    }

    [Fact]
    public void EachPlaceShowsItsOwnTemplateAndHide()
    {
        var factory = new TharnResourcesBuilderFactory();
        var tharn = new TharnRenderSettings
        {
            RenderPrefabName = "battle.prefab", LobbyRenderPrefabName = "lobby.prefab", OfferRenderPrefabName = "offer.prefab",
        };
        // Two materials serve three places: the battle takes the common one, while profile and
        // offer share the lobby one.
        var armor = new ArmorRenderSettings { CommonMaterial = "dusty.mat", LobbyMaterial = "polished.mat" };
        PrefabResourcesBuilder[] builders =
        [
            factory.CreateTharnGameplayResourceBuilder(tharn, armor, null, null, null, null),
            factory.CreateTharnProfileResourceBuilder(tharn, armor, null, null, null, null),
            factory.CreateTharnOfferResourceBuilder(tharn, armor, null, null, null, null),
        ];

        // Nothing loads on this line. The query is lazy and runs while the comparison below walks
        // it.
        var loaded = builders.Select(builder => builder.GetResourcesSync(_owner, _resources));

        Assert.Equal(
            ["Battle dusty.mat", "Lobby polished.mat", "Offer polished.mat"],
            loaded.Select(look => $"{new TharnResourcesAsyncResult(look).Result!.Name} {look.Material.Result!.Name}"));
    }

    [Fact]
    public async Task ACreatureOfTheBattleCanBeHadWithoutItsViews()
    {
        var tharn = new TharnSettings { Id = 3, Render = new() { RenderPrefabName = "battle.prefab" }, TharnWeaponSettings = new() };
        var db = new GameDb { Tharn_Db = { Tharns = [tharn] } };
        ITharnPrefabProvider provider = new RenderPrefabProvider(
            new ScriptableTharnDb(db, new GemsDb()), new ScriptableMapDb(new MapDb()), new PrefabsProvider(_resources), _resources);
        // The resources are initialized before the first lookup and released after the last. In
        // between, the direct call, the task and the gameplay resources must all lead to the
        // battle prefab.
        provider.InitResources();
        Assert.Equal("Battle", provider.GetTharnPrefab(3).Name);
        var loading = provider.GetTharnPrefabAsync(3);
        // This thread has to step the runtime until the load is complete; awaiting the task at
        // once would leave nothing here to step it.
        Waiting.Until(() => loading.IsCompleted, () => _runtime.Step(0.02));
        Assert.Same(provider.GetTharnPrefab(3), await loading);
        Assert.Equal("Battle", provider.GetGameplayTharnResources(3, 0, 0, 0, 0).Prefab.Result!.Name);
        provider.ReleaseResources();
    }

    /// <summary>A model without a skin changes nothing on the creature, and the next piece takes the place of the one before.</summary>
    [Fact]
    public void ArmourIsWornOverTheSkinAndNeverCostsTheWeapon()
    {
        var model = new Model
        {
            Name = "horned.model", Rig = new Rig { Bones = [new RigBone("Hips", -1, default)] },
            Meshes = { ["Body0"] = new Mesh() }
        };
        var creature = ModelInstance.Create(model, "Horned");
        var wearer = creature.AddComponent<Wearer>();
        Mesh[] plates = [new() { Name = "thin" }, new() { Name = "thick" }];

        foreach (var plate in plates)
        {
            // The piece sets no rig and holds one mesh under the key "horned". The second round
            // must replace the thin plate with the thick one, so the creature ends with two
            // renderers, body and plate, and not three.
            var piece = new Model { Name = "plate.model", Meshes = { ["horned"] = plate } };
            new TharnResourcesContainer(
                Loaded(_owner), Loaded(new Model()), Loaded<Material>(null), Loaded(_owner), Loaded<SceneObject>(null),
                Loaded<SceneObject>(null),
                Loaded<SceneObject>(null), Loaded(piece), Loaded<Model>(null)).ApplyResources(wearer);
        }

        // The frame reaches the wearer although the model loaded next to it is empty.
        Assert.Same(_owner, wearer.Frame);
        Assert.Equal([model.Meshes["Body0"], plates[1]], creature.Renderers.Select(static renderer => ((MeshRenderer)renderer).Mesh));
        Assert.Empty(_log.Errors);

        // A part that the creature lacks is passed as a completed load with a null result, so it
        // does not hold the others up.
        static AsyncResult<T> Loaded<T>(T? thing) where T : class => new() { Result = thing, AsyncResultType = AsyncResultType.Complete };
    }

    /// <summary>
    /// The whole is complete only when both are. An error outweighs a load still under way:
    /// InProgress with Error gives Error at once, without waiting for the first to end.
    /// </summary>
    [Theory]
    [InlineData(AsyncResultType.Complete, AsyncResultType.Complete, AsyncResultType.Complete)]
    [InlineData(AsyncResultType.InProgress, AsyncResultType.Complete, AsyncResultType.InProgress)]
    [InlineData(AsyncResultType.InProgress, AsyncResultType.Error, AsyncResultType.Error)]
    public void LoadsAreThereTogetherAndFailWithTheFirstThatFails(AsyncResultType first, AsyncResultType second, AsyncResultType whole)
    {
        var both = new ResourceContainer(
            new AsyncResult<int> { AsyncResultType = first }, new AsyncResult<int> { AsyncResultType = second });
        Assert.Equal(whole, both.AsyncResultType);
    }

    [Fact]
    public void DetailsSitOnEveryMountPointThatHasRoomAndGoWithTheirFrame()
    {
        var (frame, scope) = (_resources.GetPrefabSync("twin.prefab", _owner), _resources.GetPrefabSync("scope.prefab", _owner));
        // The frame asks for bone index 1, which is the owner. Index 0 is null, so a mount on the
        // wrong bone could not pass unnoticed.
        Transform?[] bones = [null, _owner.Transform];
        var installer = new LobbyWeaponInstaller();
        // There is no frame yet and so no mount point. The call must still pass quietly, since the
        // log checked below holds only the error about the barrel.
        installer.InstallDetail(scope, WeaponDetailType.Scope);
        installer.InstallWeapon(bones, frame);
        installer.InstallDetail(scope, WeaponDetailType.Scope);
        installer.InstallDetail(scope, WeaponDetailType.Scope);
        installer.InstallDetail(scope, WeaponDetailType.Barrel);

        var first = installer.MountPointSettings[0];
        // The scope template also serves as the barrel, so the three are one scope on each of two
        // mount points and one barrel on the first. If a repeated install added instead of
        // replacing, there would be at least five.
        Assert.Equal(3, _owner.GetComponentsInChildren<WeaponDetailCameraSettings>(true).Count);
        Assert.Same(first.ScopeRoot, installer.GetWeaponDetailSettings(WeaponDetailType.Scope)!.Transform.Parent);
        // The frame's own position [1, 2, 3] is not kept, so the hull lies at the origin. Its
        // angle is the 40 of the "raised" lobby root and not the 10 of "left".
        Assert.Equal((0, 40), (first.Hull!.Position.Length(), MathF.Round(first.Hull.LocalEulerAngles.X)));
        // The second mount point names no BarrelRoot, which costs one error but does not stop the
        // first from getting its barrel.
        Assert.Equal(["There is no BarrelRoot on Twin"], _log.Errors);

        // Installing a frame again removes the one before together with its details, so one mount
        // script is left and no scope is found.
        installer.InstallWeapon(bones, frame);
        Assert.Single(_owner.GetComponentsInChildren<MountPointScript>(true));
        Assert.Null(installer.GetWeaponDetailSettings(WeaponDetailType.Scope));
    }

    /// <summary>
    /// Keeps only the frame it is handed and ignores the rest, so the plate seen on the renderers
    /// cannot have come from here.
    /// </summary>
    private sealed class Wearer : Component, ITharnResourcesApplicable
    {
        public SceneObject? Frame { get; private set; }

        public void ApplyResources(
            Mesh? mesh, Material? bodyMaterial, Model? avatar, SceneObject? frame, SceneObject? scope, SceneObject? ammo,
            SceneObject? barrel) => Frame = frame;

        public void InstallDetail(SceneObject? template, WeaponDetailType detailType)
        {
        }
    }
}
