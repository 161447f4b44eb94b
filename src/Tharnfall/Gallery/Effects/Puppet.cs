using System.Numerics;
using Engine;
using Tharn.Common;
using Tharn.Net;
using Tharn.Sim;
using Tharn.Sim.Rules;
using Tharn.Sim.Systems;

namespace Tharnfall.Gallery;

/// <summary>A player of a <see cref="Duel"/>, who presses what an act says.</summary>
internal sealed class Puppet(GameInstance game, LocalClient client, Vector3 middle)
{
    /// <summary>What is pressed and aimed at, until an act changes it.</summary>
    public Sample Input;

    public LocalClient Client => client;

    public uint Id => client.EntityId;

    public bool IsInFight => State.WorldState.CTransform[Id] is not null;

    public Vector3 Position => State.WorldState.CTransform[Id]?.Position ?? default;

    /// <summary>Where shots at it go.</summary>
    public Vector3 Chest => Position + new Vector3(0, middle.Y, 0);

    public uint MemberId => State.WorldState.Avatar[Id]!.SelectedDropTeamMemberId;

    private GameState State => game.CurrentGameState;

    public void Spawn()
    {
        foreach (var (memberId, member) in State.RuleBook.DropTeamMember)
        {
            if (member.AvatarId == Id && State.WorldState.Avatar[Id] is { TharnInited: false }) client.InputHolder.SpawnRequest = new SpawnRequest(memberId, 0);
        }
    }

    public void Stand(Vector3 at, Vector3 facing)
    {
        var place = State.WorldState.CTransform[Id]!;
        (place.Position, place.Rotation) = (Clearing.OnGround(game.World, at), Rotations.Look((facing - at) with { Y = 0 }));
        Input.LookPoint = Clearing.OnGround(game.World, facing) + new Vector3(0, middle.Y, 0);
    }

    public void Fire(Vector3 at) => (Input.LookPoint, Input.FireButtonPressed) = (at, true);

    /// <summary>Presses the ability's button for as long as it is in a stage.</summary>
    public void Use(AbilityType type, AbilityStage stage = AbilityStage.Idle)
    {
        foreach (var ability in State.WorldState.Ability.Values)
        {
            if (ability.AvatarId == Id && State.RuleBook.AbilityRules[ability.RulesId]!.Type == type)
                Input.AbilityButtonPressedMask[ability.InputIndex] = ability.Stage == stage;
        }
    }

    /// <summary>A status effect for good.</summary>
    public void Suffer(EffectType type, float strength)
    {
        var effect = new EffectBuilder(type, State.RuleBook, null).SetOwner(Id, MemberId).SetInfiniteDuration().Constant.SetValue(strength);
        effect.Entity.AddEffectDamageType();
        new EffectFactory(true).CreateEffect(State, Id, effect.Entity.Id, 0, 0);
    }

    /// <summary>Wounded, so that healing shows, but never dead.</summary>
    public void KeepAlive()
    {
        if (State.WorldState.Health[Id] is not { } health) return;
        if (health.CurrentHealth < health.MaxHealth * 0.7f || health.CurrentHealth >= health.MaxHealth) health.CurrentHealth = health.MaxHealth * 0.85f;
    }

    public void Send()
    {
        client.InputHolder.Frame = Input;
        client.InputHolder.SetTick(State.Time);
    }
}
