using Client.Startup;
using Engine;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Sim.Physics.Objects;

namespace Client.Lobby.Tests;

/// <summary>The creature room's stage as it is laid out, with creatures and weapon parts that arrive when a test lets them.</summary>
public sealed class StageTests : IDisposable
{
    private readonly LogRecorder _log = EngineLog.Record();
    private readonly Runtime _runtime = new();
    private readonly SlowResources _resources;
    private readonly Profile3DView _stage;
    private readonly Camera _lobbyCamera;

    public StageTests()
    {
        var content = _runtime.Content = new ContentLibrary(
            new TypeCatalog(typeof(LobbyBehaviour).Assembly, typeof(World3DView).Assembly, typeof(GameDb).Assembly),
            FolderSource.FindAbove("content"))
        { HasPictures = false };
        _resources = new SlowResources(_runtime, content);
        var db = new GameDb();
        foreach (var id in new[] { 1, 2 })
        {
            var weapon = new TharnWeaponSettings { RenderSettings = new WeaponRenderSettings { RenderPrefabName = "frame" } };
            db.Tharn_Db.Tharns.Add(new TharnSettings
            {
                Id = id, Render = new TharnRenderSettings { LobbyRenderPrefabName = $"tharn{id}" }, TharnWeaponSettings = weapon,
            });
            db.WeaponDetailDb.WeaponDetails.Add(new TharnWeaponDetailSettings
            {
                DbId = id,
                RenderSettings = new WeaponDetailRenderSettings { Prefab = $"scope{id}" }
            });
        }

        _lobbyCamera = new SceneObject("Lobby", _runtime.Scenes.Create("Lobby3D")).AddComponent<Camera>();
        _stage = new Profile3DView(new StageServices(
            new World3DView(_resources, null!), new ScriptableTharnDb(db, new GemsDb()), _resources, new LobbyVfxProvider(_resources)));
    }

    private string Standing => string.Join(',', _runtime.Scenes.FindComponent<Profile3DViewBehaviour>(true)!
        .GetComponentsInChildren<Transform>(true).Select(static part => part.Name![..Math.Min(6, part.Name!.Length)])
        .Where(static name => name is "tharn1" or "tharn2" or "scope1" or "scope2"));

    public void Dispose()
    {
        _runtime.Dispose();
        _log.Dispose();
    }

    [Fact]
    public void ASceneThatFailsIsTriedAgainAndUntilItIsThereNothingCanBeShown()
    {
        _stage.LoadViewAsync();
        Deliver(succeeds: false, "ProfileScene");
        Assert.Equal(Profile3DState.Unloaded, _stage.State);
        _stage.ShowTharnFx(LobbyTharnFx.PlayTapTharn);
        Assert.Equal(AsyncResultType.Error, _stage.MakeAbilityPhoto(1, Rarity.Epic, new Texture()).AsyncResultType);
        Assert.Contains(_log.Errors, static line => line.Contains("Method ShowTharnFx is not implemented"));

        Open();

        Assert.Equal(Profile3DState.Activated, _stage.State);
    }

    [Fact]
    public void OnlyTheStageIsSeenWhileItIsShownAndItIsLeftAsItWasFound()
    {
        Open();
        Show(1);
        Deliver(succeeds: true, "tharn1");
        Assert.Equal("tharn1", Standing);
        Assert.Equal("Camera", Assert.Single(_runtime.Tracked<Camera>().ToArray()).Name);

        // What the player gets has a place of its own, until he has seen it.
        _stage.SetBackgroundEffect(LobbyBackgroundFx.Rewards);
        _stage.ShowTharnReward(new TharnRenderData(2, 0, 0, 0, 0, 0, 0), TharnSize.M);
        Deliver(succeeds: true, "tharn2");
        Assert.Contains("tharn2", Standing);
        _stage.SetBackgroundEffect(LobbyBackgroundFx.Default);
        Assert.Equal("tharn1", Standing);

        _stage.DisableView();

        Assert.Equal("", Standing);
        Assert.Same(_lobbyCamera, Assert.Single(_runtime.Tracked<Camera>().ToArray()));
        Assert.Empty(_runtime.Tracked<Light>().ToArray());
        _stage.ActivateView();
        Show(1);
        Deliver(succeeds: true, "tharn1");
        Assert.Equal("tharn1", Standing);
        Assert.Empty(_log.Errors);
    }

    [Fact]
    public void TheCreatureAndTheWeaponPartThatWereAskedForLastAreSeenWhateverArrivesLater()
    {
        Open();
        Show(1);
        Show(2);
        Deliver(succeeds: true, "tharn1", "tharn2");
        Assert.Equal("tharn2", Standing);

        Show(2, scope: 1);
        Deliver(succeeds: true, "scope1");
        Assert.Equal("tharn2,scope1", Standing);

        Show(2, scope: 2);
        Show(2, scope: 1);
        Deliver(succeeds: true, "scope1", "scope2", "scope1");
        Assert.Equal("tharn2,scope1", Standing);

        Show(2);
        Deliver(succeeds: true);
        Assert.Equal("tharn2", Standing);
    }

    [Fact]
    public void ThePlateIsOutOfTheWayOfAWeaponPartAndBackForTheWholeCreature()
    {
        Open();
        var plate = _runtime.Scenes.FindComponent<Profile3DTharnPlatformBehaviour>(true)!.PlatformS;
        var camera = Assert.Single(_runtime.Tracked<Camera>().ToArray()).Transform;
        Show(1);
        Wait();
        var whole = camera.Position;
        // Left again before the creature has arrived.
        _stage.ZoomToWeaponDetail(WeaponDetailType.Scope, isConfirmation: false);
        Show(1);
        Deliver(succeeds: true, "tharn1");
        Wait();
        Assert.Equal((true, whole), (plate.Active, camera.Position));

        _stage.ZoomToWeaponDetail(WeaponDetailType.Scope, isConfirmation: false);
        Step();
        Assert.False(plate.Active);

        _stage.ConfirmTharn(1, TharnSize.M, fullTharnInfo: false);
        Step();
        Assert.True(plate.Active);
    }

    [Fact]
    public void ShadowsAreFineNearAWeaponAndReachAsFarAsEverOnceThePlayerHasLeft()
    {
        _runtime.Graphics.Pipeline = new GGXRenderPipelineAsset();
        GGXRenderSettings.ShadowDistance = 70;
        Open();
        Show(1);
        Deliver(succeeds: true, "tharn1");
        var whole = GGXRenderSettings.ShadowDistance;

        _stage.ZoomToWeaponDetail(WeaponDetailType.Scope, isConfirmation: false);
        Step();
        Assert.InRange(GGXRenderSettings.ShadowDistance, 1, whole / 2);
        Show(1);
        Assert.Equal(whole, GGXRenderSettings.ShadowDistance);

        _stage.ZoomToWeaponDetail(WeaponDetailType.Scope, isConfirmation: false);
        Step();
        _stage.DisableView();
        Assert.Equal(70, GGXRenderSettings.ShadowDistance);
    }

    [Fact]
    public void PhotosAreTakenOutOfSightAndLeaveNothingBehind()
    {
        Open();
        _stage.DisableView();
        IAsyncResult<Texture>[] photos =
        [
            _stage.MakeTharnPhoto(new TharnRenderData(1, 0, 0, 0, 0, 0, 0), new Texture(4, 4, new byte[64]), FadeFxType.None),
            _stage.MakeTharnPhoto(new TharnRenderData(2, 0, 0, 0, 0, 0, 0), new Texture(4, 4, new byte[64]), FadeFxType.FadeShards),
        ];

        Deliver(succeeds: true, "tharn2", "tharn1");

        Assert.All(photos, static photo => Assert.Equal(AsyncResultType.Complete, photo.AsyncResultType));
        Assert.Equal("", Standing);
        Assert.Same(_lobbyCamera, Assert.Single(_runtime.Tracked<Camera>().ToArray()));
        Assert.Empty(_log.Errors);
    }

    [Theory]
    [InlineData(1, 40)]
    [InlineData(1.5f, 36.25f)]
    [InlineData(16 / 9f, 30)]
    [InlineData(3, 25)]
    public void AWiderWindowSeesLessInHeight(float aspect, float degrees) => Assert.Equal(degrees, new AspectFov().At(aspect), 0.001f);

    /// <summary>Also in the middle of a move.</summary>
    [Fact]
    public void TheCameraSeesAsMuchInEachWindowAsIfItHadBeenOpenedThere()
    {
        Open();
        var camera = Assert.Single(_runtime.Tracked<Camera>().ToArray());
        Show(1);
        Wait();
        var usual = camera.FieldOfView;
        _runtime.Screen.Resize(960, 720);
        Step();
        Assert.InRange(camera.FieldOfView, usual + 5, 90);

        _stage.ConfirmTharn(1, TharnSize.M, fullTharnInfo: false);
        Step();
        _runtime.Screen.Resize(1280, 720);
        Show(1);
        Wait();
        Assert.Equal(usual, camera.FieldOfView);
    }

    private void Open()
    {
        _stage.LoadViewAsync();
        Deliver(succeeds: true, "ProfileScene");
        _stage.ActivateView();
    }

    private void Show(int id, int scope = 0) =>
        _stage.ShowTharn(new TharnRenderData(id, 0, 0, 0, scope, 0, 0), TharnSize.M, immediately: false);

    private void Deliver(bool succeeds, params string[] names)
    {
        foreach (var name in names)
        {
            _resources.Finish(name, succeeds);
            Step();
        }

        Step();
    }

    /// <summary>Until the camera stands.</summary>
    private void Wait()
    {
        for (var frame = 0; frame < 30; frame++) Step();
    }

    private void Step()
    {
        _stage.Update();
        _stage.ProcessPhotos();
        _runtime.Step(1 / 30.0);
    }
}
