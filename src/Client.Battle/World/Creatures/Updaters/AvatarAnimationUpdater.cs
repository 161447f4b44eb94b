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

        ShowNewStages(gsm, player, data);
        data.Body.UpdateAnimation();
    }

    /// <summary>The animator may have been off while nobody saw the body, and all of the body while it looked through its scope.</summary>
    public void OnDeath(in TharnBodyData data)
    {
        data.Body!.SetZoomed(false);
        data.Body.SetAnimatorActive(true);
        data.Body.Animator?.SetTrigger(_death);
    }

    private void ShowNewStages(GameStateModel gsm, in PlayerModel player, in TharnBodyData data)
    {
        var abilities = player.Abilities;
        for (var index = 0; index < abilities.Count; index++)
        {
            ref var ability = ref abilities[index];
            _lastStages.TryGetValue(ability.AbilityId, out var before);
            if (before == ability.Stage) continue;
            _lastStages[ability.AbilityId] = ability.Stage;
            // The blow falls as a stage begins: the body is under way before that.
            var begins = ability.Stage.IsActive() && !before.IsActive();
            if ((begins || ability.Stage == AbilityStage.SecondStage)
                && gsm.GameState.RuleBook.AbilityRules[ability.RulesId] is { } rules)
            {
                data.Body!.GetComponent<TharnMotion>()?.ShowAbility(rules.Type);
            }
        }
    }
}
