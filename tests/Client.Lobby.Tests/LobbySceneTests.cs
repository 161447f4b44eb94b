using System.Numerics;
using Client.Effects;
using Client.Startup;
using Engine;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Sim.Physics.Objects;

namespace Client.Lobby.Tests;

/// <summary>The game's own layout of the lobby, with bare creatures that arrive when a test lets them.</summary>
public sealed class LobbySceneTests : IDisposable
{
    private const int WithoutTemplate = 4;

    private readonly LogRecorder _log = EngineLog.Record();
    private readonly Runtime _runtime = new();
    private readonly SlowResources _resources;
    private readonly Lobby3DView _lobby;
    private bool _showsBattle = true;

    public LobbySceneTests()
    {
        var content = _runtime.Content = new ContentLibrary(
            new TypeCatalog(typeof(LobbyBehaviour).Assembly, typeof(World3DView).Assembly, typeof(GameDb).Assembly),
            FolderSource.FindAbove("content"))
        { HasPictures = false };
        _resources = new SlowResources(_runtime, content);
        var db = new GameDb();
        for (var id = 1; id <= WithoutTemplate; id++)
        {
            var weapon = new TharnWeaponSettings { RenderSettings = new WeaponRenderSettings { RenderPrefabName = "frame" } };
            var render = new TharnRenderSettings { LobbyRenderPrefabName = id == WithoutTemplate ? "" : $"tharn{id}" };
            db.Tharn_Db.Tharns.Add(new TharnSettings { Id = id, Render = render, TharnWeaponSettings = weapon });
        }

        _lobby = new Lobby3DView(
            new PrefabsProvider(_resources), new LobbyVfxProvider(_resources), new ScriptableTharnDb(db, new GemsDb()),
            new World3DView(_resources, null!), isShown => _showsBattle = isShown, _resources);
    }

    private List<LobbySlot> Slots => _runtime.Scenes.FindComponent<LobbyBehaviour>()!.Slots;

    public void Dispose()
    {
        _runtime.Dispose();
        _log.Dispose();
    }

    [Fact]
    public void CreaturesAskedForBeforeTheSceneIsThereStandArmedInItUnlessTheirSlotWasCleared()
    {
        _lobby.SetActive(true);
        Spawn(1, 1);
        Spawn(2, 2);
        Spawn(5, 3);
        _lobby.ClearSlot(2);
        Run(0.1f);
        Assert.False(_lobby.IsLoaded);

        Deliver("Lobby3D", "tharn1", "tharn2", "tharn3");

        Assert.Equal("tharn1,,,,tharn3", Standing());
        Assert.NotNull(Slots[0].GetComponentInChildren<MountPointScript>());
        Assert.False(_showsBattle);
        Assert.Empty(_log.Errors);
    }

    [Theory]
    [InlineData("tharn1", "tharn2")]
    [InlineData("tharn2", "tharn1")]
    public void TheCreatureAskedForLastStandsAloneWhicheverLoadsFirst(string first, string second)
    {
        Open();
        Spawn(1, 1);
        Spawn(1, 2);

        Deliver(first, second);

        Assert.Equal("tharn2,,,,", Standing());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ACreatureThatArrivesAfterItsSlotOrTheLobbyWasGivenUpStaysAway(bool isSlot)
    {
        Open();
        Spawn(1, 1);
        if (isSlot) _lobby.ClearSlot(1);
        else _lobby.SetActive(false);

        Deliver("tharn1");

        Assert.Equal(",,,,", Standing());
    }

    [Fact]
    public void ACreatureThatFailedCanBeAskedForAgainAndOneThatStandsIsNotLoadedTwice()
    {
        Open();
        Spawn(1, 1);
        Spawn(2, 3);
        Spawn(2, 2);
        Spawn(3, WithoutTemplate);
        _resources.Finish("tharn1", succeeds: false);
        _resources.Finish("tharn3", succeeds: false);
        Deliver("tharn2");
        Assert.Equal(",tharn2,,,", Standing());

        Spawn(1, 1);
        Spawn(2, 2, TharnSize.XL);
        Deliver("tharn1");

        Assert.Equal("tharn1,tharn2,,,", Standing());
    }

    [Fact]
    public void ASceneThatHangsAndFailsIsLoggedHarmsNobodyAndIsTriedAgain()
    {
        _lobby.SetActive(true);
        Spawn(1, 1);
        Run(11);
        _resources.Finish("Lobby3D", succeeds: false);
        Run(6);
        _lobby.InitCameraBaseTransition(immediately: true);
        _lobby.TurnCameraOff();
        Assert.Null(_lobby.Camera);
        Assert.Equal(2, _log.Lines.Count(line => line.Text.Contains("[World3DView] Lobby3D has been loading for ")));

        Open();

        Assert.NotNull(_lobby.Camera);
    }

    [Fact]
    public void TheCameraFramesTheTeamByItsNumberAndByTheLargestThatEverStoodInIt()
    {
        Open();
        Spawn(1, 1, TharnSize.XL);
        Spawn(2, 2);
        Spawn(3, 3);
        _lobby.ClearSlot(1);

        _lobby.InitCameraBaseTransition(immediately: false);
        Run(3.8f);
        Assert.True(_lobby.IsCameraMoving);
        Run(0.4f);

        Assert.False(_lobby.IsCameraMoving);
        var wanted = _runtime.Scenes.FindComponent<LobbyBehaviour>()!.Transform.Find("View2/XL")!;
        Assert.InRange(Vector3.Distance(wanted.Position, _lobby.Camera!.Transform.Position), 0, 0.001f);
    }

    [Fact]
    public void TheCameraStepsBackForWhoeverJoinsATeamThatIsAlreadySeen()
    {
        Open();
        Spawn(1, 1);
        _lobby.InitCameraBaseTransition(immediately: true);
        Spawn(2, 2);
        Spawn(3, 3, TharnSize.XL);
        Run(4.2f);

        var wanted = _runtime.Scenes.FindComponent<LobbyBehaviour>()!.Transform.Find("View3/XL")!;
        Assert.InRange(Vector3.Distance(wanted.Position, _lobby.Camera!.Transform.Position), 0, 0.001f);
    }

    [Fact]
    public void ANewSlotWalksToItsPlaceEvenWhenItIsSentTwice()
    {
        Open();
        Spawn(2, 1);
        Deliver("tharn1");
        var (slot, speed) = (Slots[1].Transform, NameId.Of("Speed"));
        var (place, animator) = (slot.Position, slot.GetComponentInChildren<Animator>()!);

        _lobby.InitSlotFadeInTransition(1);
        Run(1);
        _lobby.InitSlotFadeInTransition(1);
        Run(1.5f);
        Assert.InRange(slot.Position.Z - place.Z, 2.3f, 2.7f);
        Assert.InRange(animator.GetFloat(speed) * 20, 3.1f, 3.6f);
        Run(2);

        Assert.Equal((place, 0), (slot.Position, animator.GetFloat(speed)));
    }

    [Fact]
    public void TheSceneIsFoundAsItWasWhenTheLobbyComesBackToIt()
    {
        Open();
        Spawn(1, 1);
        Deliver("tharn1");
        _lobby.TurnCameraOff();
        Assert.Equal(0, _lobby.Camera!.CullingMask);
        _lobby.SetActive(false);
        Assert.True(_showsBattle);

        Open();

        Assert.Equal((",,,,", -1), (Standing(), _lobby.Camera!.CullingMask));
    }

    [Fact]
    public void WhileTheCameraIsOffItsLastLookStandsInForItUnlessAnotherCameraShowsSomething()
    {
        Open();
        var picture = _runtime.Scenes.FindComponent<LastLook>()!.Picture;
        _lobby.TurnCameraOff();
        Run(0.1f);
        Assert.Equal((true, true, 0), (picture.Enabled, picture.Texture is RenderTexture, _lobby.Camera!.CullingMask));

        var stage = new SceneObject("Stage").AddComponent<Camera>();
        Run(0.1f);
        Assert.False(picture.Enabled);
        stage.SceneObject.Active = false;
        Run(0.1f);
        Assert.True(picture.Enabled);

        _lobby.TurnCameraOn();
        Run(0.1f);
        Assert.False(picture.Enabled);
    }

    [Fact]
    public void ACreatureInTheDarkStaysThereWhileItsWeaponChanges()
    {
        Open();
        Spawn(1, 1);
        Deliver("tharn1");
        var creature = Slots[0].GetComponentInChildren<TharnLobbyBehaviour>()!;
        creature.SetActiveDetailWeaponRender(true);
        Assert.Equal(0, Darkness());
        Run(1);
        Assert.Equal(1, Darkness());

        creature.InstallDetail(null, WeaponDetailType.Scope);
        Assert.Equal(0, Darkness());
        creature.SetActiveDetailWeaponRender(true);
        Assert.Equal(1, Darkness());

        creature.SetActiveDetailWeaponRender(false);
        Run(1);
        Assert.Equal(0, Darkness());

        float Darkness() => creature.GetComponent<VfxManager>()!.GetEffectProgress("TharnFade");
    }

    [Fact]
    public void SlotsThatDoNotExistAreRefused()
    {
        Open();

        _lobby.ClearSlot(0);
        Spawn(6, 1);
        _lobby.InitSlotFadeInTransition(0);
        _lobby.InitCameraBaseTransition(immediately: true);

        Assert.Collection(
            _log.Errors,
            line => Assert.Contains("wrong slot argument", line), line => Assert.Contains("SpawnTharn = 6", line),
            line => Assert.Contains("slot index = 0", line), line => Assert.Contains("slotCount = 0", line));
    }

    private void Open()
    {
        _lobby.SetActive(true);
        Deliver("Lobby3D");
    }

    private void Spawn(int slot, int id, TharnSize size = TharnSize.S) => _lobby.SpawnTharn(slot, id, size, 0, 0, 0, 0);

    private string Standing() => string.Join(',', Slots.Select(slot =>
        string.Join('+', slot.GetComponentsInChildren<TharnBody>().Select(body => body.Name![..6]))));

    private void Deliver(params string[] names)
    {
        foreach (var name in names)
        {
            _resources.Finish(name, succeeds: true);
            Run(0.1f);
        }
    }

    private void Run(float seconds)
    {
        for (var frame = 0; frame < seconds * 30; frame++)
        {
            _lobby.Update();
            _runtime.Step(1 / 30.0);
        }
    }
}
