using System.Text.RegularExpressions;
using Client.Sound;
using Client.Testing;
using Engine;
using Session.Preferences;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Content;
using Tharn.Sim.Systems;

namespace Client.Battle.Tests;

public sealed partial class SoundTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly LogRecorder _log = EngineLog.Record();
    private readonly Loudspeaker _device = new();
    private readonly ICommonData _preferences = PrefsDataProvider.InMemory().CommonData;
    private readonly AudioManager _manager;

    public SoundTests()
    {
        _runtime.Sound = _device;
        _preferences.MusicVolume = 0.25f;
        _manager = new AudioManager(_runtime, _preferences);
    }

    public void Dispose()
    {
        _runtime.Dispose();
        _log.Dispose();
    }

    [Fact]
    public void VolumesAreKeptWithinTheirRange()
    {
        Assert.Equal((1, 0.25f), (_device.Volumes["vca:/Sound"], _device.Volumes["vca:/Music"]));
        _manager.SetSoundVolume(1.5f);
        _manager.SetMusicVolume(-0.2f);

        Assert.Equal((1, 0, 0), (_manager.SoundVolume, _manager.MusicVolume, _device.Volumes["vca:/Music"]));
        Assert.Equal((1, 0), (_preferences.SoundVolume, _preferences.MusicVolume));
    }

    [Fact]
    public void OneThemePlaysAtATimeAndFollowsItsOwnStates()
    {
        _manager.StartMusic(MusicThemeType.Meta);
        _manager.SetMetaMusicState(MetaMusicState.Tutorial);
        _manager.SetBattleMusicState(BattleMusicState.Heavy);
        var lobby = Assert.Single(_device.Made);
        Assert.Equal(("event:/Music/LobbyTheme", "LobbyState=8"), (lobby.Name, lobby.Parameter));

        _manager.StartMusic(MusicThemeType.Battle);
        _manager.StartMusic(MusicThemeType.Battle);
        _manager.SetBattleMusicState(BattleMusicState.Heavy);
        Assert.Equal(2, _device.Made.Count);
        Assert.Equal((false, true, "MusicState=2"), (lobby.IsPlaying, _device.Made[1].IsPlaying, _device.Made[1].Parameter));

        _manager.PlayEvent("");
        Assert.Equal(["Can't set battle music state while playing theme of type Meta", "Audio event name is null or empty!"], _log.Errors);
    }

    [Fact]
    public void WhatCannotBeUsedDoesNotSoundAsIfItWereChosen()
    {
        var card = new SceneObject("Card").AddComponent<Toggle>();
        var sound = card.AddComponent<ButtonAudioEvent>();
        sound.Sound = InterfaceSounds.ClickUnlock;
        card.Interactable = false;
        sound.OnPointerClick(new PointerEvent());
        Assert.Equal([InterfaceSounds.UiError], _device.Played.ConvertAll(played => played.Name));

        card.Interactable = true;
        sound.OnPointerClick(new PointerEvent());
        Assert.Equal((1, InterfaceSounds.ClickUnlock), (_device.Played.Count, Assert.Single(_device.Made).Name));
    }

    [Fact]
    public void EveryEventThatIsNamedHasASoundAndNoWeaponSoundsLikeAnother()
    {
        var content = FolderSource.FindAbove("content").Folder;
        var table = Path.Combine(content, "sounds", "audiodb.asset");
        var known = EventsIn(table).ToArray();
        var named = Directory.GetDirectories(Path.Combine(content, "..", "src"), "Client*").Append(content)
            .SelectMany(folder => Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
            .Where(file => file != table && Path.GetExtension(file) is ".prefab" or ".asset" or ".scene" or ".json" or ".cs")
            .SelectMany(EventsIn).ToArray();

        Assert.Empty(named.Except(known));
        Assert.Empty(known.Except(named));
        Assert.Distinct(known);
        Assert.Distinct(Clip().Matches(File.ReadAllText(table)).Select(match => match.Value));
        var weapons = Directory.GetDirectories(Path.Combine(content, "effects", "weapons")).Select(folder => Assert.Single(
            Directory.EnumerateFiles(folder).SelectMany(EventsIn).Distinct(),
            path => path.Contains("/Weapons/", StringComparison.Ordinal)));
        Assert.Distinct(weapons);
    }

    [Fact]
    public void TheEarIsToldOnceOfWhatConcernsThePlayer()
    {
        const uint Me = RehearsedFight.ClientId;
        var fight = new RehearsedFight(
            new("Runa", true, FactionType.Red, 900, 1000, 0, 0, 3), new("Nadir", false, FactionType.Red, 900, 1000, 0, 0, 3));
        var (world, cues) = (fight.State.WorldState, new BattleCues(_device));
        var (kills, captures) = (world[SingletonUtils.EntityId]!.AddKillEvents(), world[SingletonUtils.EntityId]!.AddCaptureEvents());
        var tower = fight.AddTower('A', default, CapturePointState.Captured, RehearsedFight.OwnTeam, 1);
        var ability = world.CreateEntity(90).AddAbility();
        (ability.AvatarId, ability.Stage) = (Me, AbilityStage.Cooldown);

        // What happened before the player came is no news.
        Assert.Empty(Heard(() => Kill(Me, Me + 1)));
        Assert.Equal([CueSounds.Kill], Heard(() => Kill(Me, Me + 1)));
        Assert.Empty(Heard(() => Kill(Me + 1, Me + 2)));
        Assert.Equal([CueSounds.Hit, CueSounds.CriticalHit], Heard(() => { }, new(), new(), new() { Flags = DamageFlags.StrongCritical }));
        Assert.Equal([CueSounds.AbilityReady], Heard(() => ability.Stage = AbilityStage.Idle));
        Assert.Equal([CueSounds.TowerWon], Heard(Capture));
        Assert.Equal([CueSounds.TowerThreat], Heard(Shoot));
        Assert.Empty(Heard(Shoot));
        Assert.Equal([CueSounds.TowerLost], Heard(() => Hold(0)));
        Assert.Equal([CueSounds.TowerTaken], Heard(() => { Hold(RehearsedFight.OtherTeam); Capture(); }));
        Assert.Empty(Heard(Shoot));
        Assert.Equal([CueSounds.TowerFelled], Heard(() => Hold(0)));
        Assert.Equal([CueSounds.Count], Heard(() => world.Match[SingletonUtils.EntityId]!.StateTimeout = fight.State.ServerTime + 195));
        Assert.Equal([CueSounds.Heartbeat], Heard(() => world.Health[Me]!.CurrentHealth = 200));
        Assert.Equal([CueSounds.Fallen], Heard(() => Kill(Me + 1, Me)));

        void Kill(uint killer, uint victim)
        {
            var kill = kills.Add();
            (kill.KillerId, kill.VictimId, kill.Time) = (killer, victim, fight.State.ServerTime);
        }

        void Capture()
        {
            var capture = captures.Add();
            (capture.TowerId, capture.Time) = (tower, fight.State.ServerTime);
        }

        void Shoot() => world.Health[tower]!.CurrentHealth -= 100;

        void Hold(uint team) => world.TeamRef[tower]!.TeamId = team;

        // One tick, shown in two frames.
        List<string> Heard(Action change, params Damage[] dealt)
        {
            _device.Played.Clear();
            fight.Step();
            change();
            cues.Update(fight.State, Me, [.. dealt]);
            cues.Update(fight.State, Me, []);
            return _device.Played.ConvertAll(sound => sound.Name);
        }
    }

    [GeneratedRegex("""event:/[\w/]+(?=")""")]
    private static partial Regex Event();

    [GeneratedRegex(@"\w+\.wav")]
    private static partial Regex Clip();

    private static IEnumerable<string> EventsIn(string file) => Event().Matches(File.ReadAllText(file)).Select(match => match.Value);
}
