using System.Numerics;
using Engine;
using Tharn.Common;
using Tharn.Content;
using Tharn.Net;
using Tharn.Sim;
using Tharn.Sim.Physics.Objects;

namespace Tharnfall.Gallery;

/// <summary>A real match of puppets, in which one <see cref="Act"/> is played.</summary>
internal sealed class Duel : Component
{
    private const int Seed = 3;

    /// <summary>Weapons turn and bodies settle before the act begins.</summary>
    private const double SettleSeconds = 1;

    private Act _act = null!;
    private Puppet[] _puppets = [];
    private double _begin;
    private (Vector3 Position, Quaternion Rotation)? _playersEye;

    public GameInstance Game { get; private set; } = null!;

    public ShownMatch Shown { get; private set; } = null!;

    public Puppet Own => _puppets[0];

    public Puppet Enemy => _puppets[1];

    /// <summary>A second enemy, for what leaps or spreads.</summary>
    public Puppet Bystander => _puppets[3];

    /// <summary>Since the act began; below 0 before that.</summary>
    public double Seconds => Clock.Time - _begin;

    /// <summary>What the seat at the side looks at, and from where.</summary>
    public (Vector3 From, Vector3 To) Outlook { get; set; }

    public static GameInstance Start(MatchTheatre theatre, int tharnId) => theatre.Start(Seed, match => match with
    {
        Creatures = creature => creature.TharnDbId == tharnId,
        Settings = theatre.Library.Load<AuthoredCatalogPart>("localmatch.asset").Settings.ToBundle(),
    });

    public void Begin(MatchTheatre theatre, Clearing clearing, Act act)
    {
        (_act, Game, _begin) = (act, Start(theatre, act.TharnId), Clock.Time + SettleSeconds);
        // Players are dealt to the teams in turn; the third only keeps that order.
        var middle = theatre.Content.Physics.GetTharnPrefab(act.TharnId).GetComponent<TharnBody>()!.Center!.LocalPosition;
        var clients = Enumerable.Range(0, 4).Select(number => new LocalClient(theatre.Time, $"puppet{number}", Game.Id, "gallery"));
        _puppets = [.. clients.Select(client => new Puppet(Game, client, middle))];
        foreach (var puppet in _puppets) Game.ClientManager.Connect(puppet.Client);
        while (Game.MatchState < MatchState.Combat || !_puppets.All(puppet => puppet.IsInFight))
        {
            Game.Tick();
            foreach (var puppet in _puppets)
            {
                if (Game.CurrentGameState.WorldState.Avatar[puppet.Id] is null) continue;
                Game.CheatHandler.SetTokens(puppet.Id, 1000);
                puppet.Spawn();
                puppet.Send();
            }
        }

        var (own, enemy) = (clearing.Middle - (clearing.Ahead * act.Distance / 2), clearing.Middle + (clearing.Ahead * act.Distance / 2));
        Own.Stand(own, enemy);
        Enemy.Stand(enemy, own);
        var away = 1 + (act.Distance * 0.52f) + (middle.Y * 1.2f);
        var between = clearing.Middle + new Vector3(0, middle.Y + 0.5f, 0);
        Outlook = (between + (clearing.Aside * away) + new Vector3(0, 2.5f, 0), between);
        act.Prepare?.Invoke(this);
        Shown = new ShownMatch(theatre, Game, Own.Client, Own.Id);
    }

    protected override void OnUpdate()
    {
        var camera = Shown.World.Camera;
        var eye = camera.BattleCamera.Transform;
        // The player aims through the battle camera, wherever the picture is taken from.
        if (_playersEye is { } pose) eye.SetPositionAndRotation(pose.Position, pose.Rotation);
        if (Seconds >= 0) _act.Play(this);
        foreach (var puppet in _puppets)
        {
            puppet.KeepAlive(_act.Health);
            if (puppet != Own) puppet.Send();
        }

        // No hand moves the mouse.
        var idle = default(Sample);
        Shown.World.PreUpdate(ref idle);
        camera.CameraRotation = Quaternion.Slerp(camera.CameraRotation, Rotations.Look(Own.Input.LookPoint - eye.Position), 0.3f);
        Shown.Play(Own.Input);
        Shown.Show();
        if (_act.Seat == Seat.Player) return;
        _playersEye = (eye.Position, eye.Rotation);
        eye.Position = Outlook.From;
        eye.LookAt(Outlook.To);
    }

    protected override void OnDestroyed() => Shown.Dispose();
}
