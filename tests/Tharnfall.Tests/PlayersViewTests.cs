using System.Numerics;
using Client.Battle;
using Client.Creatures;
using Engine;
using Engine.Physics;
using Session.Preferences;
using Tharn.Common;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;
using Tharnfall.Play;

namespace Tharnfall.Tests;

/// <summary>What a player sees in a real match, where the game's own rules, records and templates have to fit together.</summary>
[Collection(nameof(PlayersViewTests))]
[CollectionDefinition(nameof(PlayersViewTests), DisableParallelization = true)]
public sealed class PlayersViewTests : IDisposable
{
    private const double Frame = 0.05;

    /// <summary>A backend that never answers ends the test too.</summary>
    private const double PerWait = 0.02;

    private readonly Runtime _runtime = new();
    private readonly PlayedContent _content;
    private PlayerBackend _backend = null!;
    private PlayedClient _client = null!;

    public PlayersViewTests()
    {
        _runtime.Screen.Resize(1280, 720);
        _content = PlayedContent.Open(_runtime);
        WeaponInstallers.Register();
    }

    private Camera Eye => _client.Camera.BattleCamera;

    public void Dispose()
    {
        _client?.Dispose();
        _backend?.Dispose();
        _content.Dispose();
        _runtime.Dispose();
    }

    /// <summary>Each faction, and animals of every size.</summary>
    [Theory]
    [InlineData("quillback")]
    [InlineData("stormcrest")]
    [InlineData("bruiser")]
    [InlineData("oldmountain")]
    public void HealthAndShellAreShownAndTheWholeAnimalStandsBesideTheCrosshair(string creature)
    {
        Enter(creature);

        var (world, own) = (_client.Model!.GameState.WorldState, _client.Model.CurrentPlayer);
        var shell = world.Armor[own.AvatarId] ?? world.Carapace[own.AvatarId] ?? world.ForceProtection[own.AvatarId]!;
        var numbers = _client.Screens.GetComponentInChildren<HealthBarWidget>()!.GetComponentsInChildren<Text>().Select(text => text.Value);
        Assert.Equivalent(new[] { $"{(int)world.Health[own.AvatarId]!.CurrentHealth}", $"{(int)shell.CurrentHealth}" }, numbers, true);

        var top = own.Position + new Vector3(0, _content.Game.TharnDb.GetUi(own.TharnDbId)!.Height, 0);
        var (head, feet) = (Eye.WorldToViewport(top), Eye.WorldToViewport(own.Position));
        Assert.InRange(head.Y - feet.Y, 0.4f, 0.6f);
        Assert.InRange(feet.Y, 0, 0.2f);
        Assert.InRange(head.X, 0.25f, 0.45f);
    }

    [Fact]
    public void ArtilleryLooksDownFromAboveUntilItsStanceIsLeft()
    {
        Enter("longneck");
        var height = Eye.Transform.Position.Y;

        Press(Key.Space);
        Wait(15);
        Assert.True(Eye.Transform.Position.Y > height + 20);
        Assert.Equal(1, Sight()?.GetComponent<CanvasGroup>()!.Alpha);

        Press(Key.Space);
        Wait(2);
        Assert.InRange(Eye.Transform.Position.Y, height - 5, height + 10);
        Assert.Null(Sight());

        Component? Sight() => _client.Screens.GetComponentInChildren<ArtilleryCrosshairAnimation>();
    }

    [Theory]
    [InlineData("sprinter")]
    [InlineData("oldmountain")]
    public void TheCameraAnswersInTheNextFrameAndTheCreatureWithinThreeTicks(string creature)
    {
        Enter(creature);
        var (look, place) = (Eye.Transform.Rotation, _client.Model!.CurrentPlayer.Position);

        _runtime.Input.MoveMouse(default, new Vector2(40, 0));
        Wait(Frame);
        Assert.True(Rotations.Angle(look, Eye.Transform.Rotation) > 1);

        _runtime.Input.SetKey(Key.W, true);
        Wait(0.15);
        Assert.True(Vector3.Distance(place, _client.Model.CurrentPlayer.Position) > 0.02f);
    }

    /// <summary>A frame is a tick here.</summary>
    [Fact]
    public void TheGunKicksAndTheJawsOpenInTheTickThatAnswersThePress()
    {
        Enter("sprinter");
        var bodies = _runtime.Scenes.Persistent.Roots.SelectMany(static root => root.GetComponentsInChildren<TharnBody>());
        var body = bodies.Single(static body => body.IsPlayer);

        _runtime.Input.SetKey(Key.MouseLeft, true);
        _runtime.Input.SetKey(Key.Space, true);
        Wait(Frame);
        Assert.True(body.GetComponent<Gait>() is { Recoil: > 0, Bite: > 0 });
    }

    [Fact]
    public void WhoTurnsWalksTheWayHeLooksAndTheLeftButtonFires()
    {
        Enter("sprinter");
        var (world, own) = (_client.Model!.GameState.WorldState, _client.Model.CurrentPlayer);
        _runtime.Input.MoveMouse(default, new Vector2(2400, 0));
        Wait(0.5);
        var look = Eye.Transform.Forward;
        _runtime.Input.SetKey(Key.W, true);
        Wait(2.5);
        _runtime.Input.SetKey(Key.W, false);
        var way = _client.Model.CurrentPlayer.Position - own.Position;
        var walksThere = Vector2.Dot(Vector2.Normalize(new(way.X, way.Z)), Vector2.Normalize(new(look.X, look.Z))) > 0.8f;

        var before = CountShots();
        _runtime.Input.SetKey(Key.MouseLeft, true);
        Wait(2);
        Assert.Equal((true, true), (walksThere, CountShots() > before));

        int CountShots() => world.Weapon.Ids.ToArray().Where(id => world.Weapon[id]!.OwnerId == own.AvatarId)
            .Sum(id => world.WeaponShot[id]?.ShotsFired ?? 0);
    }

    [Fact]
    public void NoLetterOfTheFightIsTinyInTheSmallestWindow()
    {
        _runtime.Screen.Resize(640, 360);
        Enter("sprinter");

        var texts = _client.Screens.GetComponentInChildren<HudWidget>()!.GetComponentsInChildren<Text>().Where(text => text.Value != "");
        Assert.All(texts, text => Assert.True(text.FontSize * text.Transform.WorldScale.Y is 0 or >= 9.5f, text.Value));
    }

    [Fact]
    public void EachCreatureIsPhotographedWithTheWeaponThatItFightsWith()
    {
        var (folder, tharns) = (FolderSource.FindAbove("content").Folder, _content.Game.TharnDb);
        foreach (var id in _content.Game.Catalog.Tharns.Select(tharn => tharn.TharnDbId).Distinct())
        {
            var animal = File.ReadAllText(Path.Combine(
                folder, "creatures", tharns.GetRender(id)!.RenderPrefabName.Replace("_r.prefab", ".json")));
            var weapon = tharns.GetWeaponSettings(id)!.RenderSettings!.RenderPrefabName.Replace("_r.prefab", "");
            Assert.Contains($"\"posesWith\": \"{weapon}\"", animal);
        }
    }

    [Theory]
    [InlineData("Basin")]
    [InlineData("Ravine")]
    [InlineData("Shallows")]
    public void WhoChoosesHisFirstCreatureSeesTheArenaFromWithinItsCliffs(string map)
    {
        Open("sprinter", map);
        // Once round.
        for (var step = 0; step < 45; step++)
        {
            _runtime.Step(3);
            var (eye, look) = (Eye.Transform.Position, Eye.Transform.Forward);
            // One may aim at all that lies within the cliffs.
            Assert.True(
                _client.Physics.Raycast(eye, -Vector3.UnitY, out RayHit _, 100, 1 << LayerIds.ArtilleryAim), $"{eye} is beyond the cliffs.");
            Assert.False(
                _client.Physics.Raycast(eye, look, out RayHit wall, 45, 1 << LayerIds.CameraBlock), $"A wall is in the way at {wall.Point}.");
        }

        Assert.Equal(BattleState.TharnSelect, _client.Battle);
    }

    private void Enter(string creature)
    {
        Open(creature, "Basin");
        for (var second = 0; second < 10 && _client.Battle != BattleState.Battle; second++)
        {
            Press(Key.Space);
            Wait(1);
        }

        Wait(8);
        Assert.Equal(MatchState.Combat, _client.Model!.GameState.WorldState.Match.CmpAt(0).StateId);
    }

    /// <summary>Leads to the choice of the first creature.</summary>
    private void Open(string creature, string map)
    {
        var options = new PlayOptions { Seed = 3, Map = map, Creature = creature, Players = 1, IsGuest = true };
        var preferences = new PrefsDataProvider(new PrefsStorage(_runtime.Preferences), Device.Version);
        _backend = new PlayerBackend(options);
        _client = new PlayedClient(_runtime, _content, options, _backend.Link, preferences, null);
        _runtime.InputPhase += _client.Update;
        for (var second = 0.0; second < 90 && _client.Battle is null; second += _client.AwaitsBackend ? PerWait : 1)
        {
            if (_client.AwaitsBackend) Thread.Sleep(TimeSpan.FromSeconds(Frame));
            Wait(_client.AwaitsBackend ? Frame : 1);
        }
    }

    private void Press(Key key)
    {
        _runtime.Input.SetKey(key, true);
        Wait(2 * Frame);
        _runtime.Input.SetKey(key, false);
    }

    private void Wait(double seconds)
    {
        for (var frame = 0; frame < Math.Round(seconds / Frame); frame++) _runtime.Step(Frame);
    }
}
