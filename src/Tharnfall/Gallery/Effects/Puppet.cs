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
            if (member.AvatarId == Id && State.WorldState.Avatar[Id] is { TharnInited: false })
                client.InputHolder.SpawnRequest = new SpawnRequest(memberId, 0);
        }
    }

    public void Stand(Vector3 at, Vector3 facing)
    {
        var place = State.WorldState.CTransform[Id]!;
        (place.Position, place.Rotation) = (Clearing.OnGround(game.World, at), Rotations.Look((facing - at) with { Y = 0 }));
        Input.LookPoint = Clearing.OnGround(game.World, facing) + new Vector3(0, middle.Y, 0);
    }

    public void Fire(Vector3 at) => (Input.LookPoint, Input.FireButtonPressed) = (at, true);

    /// <summary>Presses the ability's button for as long as it is ready.</summary>
    public void Use(AbilityType type)
    {
        foreach (var ability in State.WorldState.Ability.Values)
        {
            if (ability.AvatarId == Id && State.RuleBook.AbilityRules[ability.RulesId]!.Type == type)
                Input.AbilityButtonPressedMask[ability.InputIndex] = ability.Stage == AbilityStage.Idle;
        }
    }

    /// <summary>Ends the first stage of what it does, as a wall in its way would.</summary>
    public void Stumble()
    {
        foreach (var ability in State.WorldState.Ability.Values)
        {
            if (ability.AvatarId == Id && ability.Stage == AbilityStage.FirstStage) ability.IsNextStageActivated = true;
        }
    }

    /// <summary>A status effect for good.</summary>
    public void Suffer(EffectType type, float strength)
    {
        var effect = new EffectBuilder(type, State.RuleBook, null).SetOwner(Id, MemberId).SetInfiniteDuration().Constant.SetValue(strength);
        effect.Entity.AddEffectDamageType();
        new EffectFactory(true).CreateEffect(State, Id, effect.Entity.Id, 0, 0);
    }

    /// <summary>Holds its health at a share of what it was born with.</summary>
    public void KeepAlive(float share)
    {
        if (State.WorldState.Health[Id] is not { } health) return;
        var full = State.RuleBook.DropTeamMember[MemberId]!.MaxHealth;
        (health.MaxHealth, health.CurrentHealth) = (full, full * share);
    }

    public void Send()
    {
        client.InputHolder.Frame = Input;
        client.InputHolder.SetTick(State.Time);
    }
}
