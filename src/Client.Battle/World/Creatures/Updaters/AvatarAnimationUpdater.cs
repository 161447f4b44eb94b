using System.Numerics;
using Client.Creatures;
using Engine;
using Tharn.Common;
using Tharn.Net.Gameplay;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Tells a body's animator what the creature does.</summary>
internal sealed class AvatarAnimationUpdater
{
    private readonly int _speed = NameId.Of("Speed");
    private readonly int _death = NameId.Of("Death");
    private readonly int[] _stages =
    [
        NameId.Of("AbilityFirstStageCharge"), NameId.Of("AbilityFirstStage"), NameId.Of("AbilitySecondStageCharge"),
        NameId.Of("AbilitySecondStage"),
    ];

    private readonly Dictionary<uint, AbilityStage> _lastStages = new(1024);

    public void OnUpdate(GameStateModel gsm, in PlayerModel player, in TharnBodyData data)
    {
        if (data.Body!.Animator is { } animator)
        {
            if (player.Abilities is { Count: > 0 } abilities)
            {
                var stage = abilities[0].Stage;
                for (var index = 0; index < _stages.Length; index++)
                    animator.SetBool(_stages[index], stage == AbilityStage.FirstStageCharge + index);
            }

            animator.SetFloat(_speed, new Vector2(player.Velocity.X, player.Velocity.Z).Length());
        }

        ShowAbilities(gsm, player, data);
        data.Body.UpdateAnimation();
    }

    /// <summary>The animator may have been off while nobody saw the body, and all of the body while it looked through its scope.</summary>
    public void OnDeath(in TharnBodyData data)
    {
        data.Body!.SetZoomed(false);
        data.Body.SetAnimatorActive(true);
        data.Body.Animator?.SetTrigger(_death);
    }

    private void ShowAbilities(GameStateModel gsm, in PlayerModel player, in TharnBodyData data)
    {
        var abilities = player.Abilities;
        for (var index = 0; index < abilities.Count; index++)
        {
            ref var ability = ref abilities[index];
            var stage = ability.Stage;
            _lastStages.TryGetValue(ability.AbilityId, out var before);
            if (before != stage) _lastStages[ability.AbilityId] = stage;
            if (!stage.IsActive() || gsm.GameState.RuleBook.AbilityRules[ability.RulesId] is not { } rules) continue;
            if (data.Body!.GetComponent<TharnMotion>() is not { } motion) continue;
            // The blow falls as a stage begins: the body is under way before that.
            if (!before.IsActive() || (before != stage && stage == AbilityStage.SecondStage)) motion.ShowAbility(rules.Type);
            if (stage != AbilityStage.SecondStage) motion.AwaitBlow(rules.Type);
        }
    }
}
