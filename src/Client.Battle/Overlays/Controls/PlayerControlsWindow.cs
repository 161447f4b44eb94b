using System.Numerics;
using Client.View;
using Common;
using Tharn.Common;
using Tharn.Common.RuleBook;
using Tharn.Common.WorldState;
using Tharn.Content;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>The combat controls: fire while held, abilities on release.</summary>
public sealed class PlayerControlsWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, ITharnDb tharnDb)
    : BaseWindow<PlayerControlMainWidget>(prefabsProvider, uiRootProvider, "playercontrolscreen.prefab", true), IPlayerControlsWindow
{
    private AbilityWindow[] _abilities = [];
    private AttackWindow _attack = null!;

    public Vector2 CameraControlDelta => Widget.CameraControlDelta;

    public Vector2 MovementVectorNormalized => Widget.MovementVectorNormalized;

    public BitMask AbilityMask
    {
        get
        {
            var mask = default(BitMask);
            for (var index = 0; index < _abilities.Length; index++) mask[index] = _abilities[index].IsPressed;
            return mask;
        }
    }

    public IAttackWindow Attack => _attack;

    public IReadOnlyList<IAbilityWindow> Abilities => _abilities;

    protected override void OnWidgetInstantiate()
    {
        _attack = new AttackWindow(Widget.AttackWidget);
        _abilities = Array.ConvertAll(Widget.AbilityButtons, button => new AbilityWindow(button, tharnDb));
        Widget.PauseButton?.Clicked.AddListener(WindowActionsStack.PlayLast);
    }

    private sealed class AttackWindow(AttackButtonWidget widget) : IAttackWindow
    {
        private bool _isGlowing;

        public bool IsPressed => widget.IsPressed;

        public void Update(bool glow)
        {
            if (glow == _isGlowing) return;
            _isGlowing = glow;
            if (glow) widget.StartGlow();
            else widget.EndGlow();
        }
    }

    private sealed class AbilityWindow(AbilityButtonWidget widget, ITharnDb db) : IAbilityWindow
    {
        private AbilityStage _widgetStage;
        private AbilityButtonStyle _widgetStyle;
        private AbilityKind _kind;
        private bool _isGlowing;
        private int _secondsLeft;

        public bool IsPressed => widget.Button.TouchUp;

        public void Disable() => widget.SceneObject.Active = false;

        public void InitAbility(DropTeamAbilityDescription desc, AbilityRules abilityRules)
        {
            _widgetStage = AbilityStage.Idle;
            _isGlowing = false;
            widget.EndGlow();
            widget.CanPressButton = false;
            ShowSeconds(0);
            switch (desc.MetaState)
            {
                case AbilityMetaState.Unavailable:
                    Disable();
                    return;
                case AbilityMetaState.Locked:
                    ApplyStyle(AbilityButtonStyle.Placeholder);
                    break;
                default:
                    _kind = abilityRules.Kind;
                    widget.AbilityIcon.Sprite = db.GetAbilitySettings(abilityRules.DbId)?.UiSettings?.Icon;
                    widget.AbilityCooldownFill.FillAmount = 0;
                    widget.SetRarity(desc.Rarity);
                    ApplyStyle(AbilityButtonStyle.NotActive);
                    widget.CanPressButton = true;
                    break;
            }

            widget.SceneObject.Active = true;
        }

        public void UpdateAbility(GameState gs, Ability ability, int time)
        {
            var isCooldown = ability.Stage == AbilityStage.Cooldown;
            widget.AbilityCooldownFill.FillAmount =
                isCooldown ? (float)(ability.StageEndTick - time) / (ability.StageEndTick - ability.StageStartTick) : 0;
            ShowSeconds(isCooldown ? (int)MathF.Ceiling(TimeUtils.GetTimeInSeconds(ability.StageEndTick, time)) : 0);
            if (ability.Stage == _widgetStage) return;
            _widgetStage = ability.Stage;
            UpdateStyles();
            UpdateGlow();
        }

        private void ShowSeconds(int seconds)
        {
            if (seconds == _secondsLeft) return;
            _secondsLeft = seconds;
            widget.SetSecondsLeft(seconds);
        }

        private void UpdateStyles()
        {
            switch (_widgetStage)
            {
                case AbilityStage.Idle:
                    widget.GlarePlay();
                    ApplyStyleWithGlare(AbilityButtonStyle.NotActive);
                    widget.CanPressButton = true;
                    break;
                case AbilityStage.Cooldown:
                    widget.GlarePlay();
                    ApplyStyleWithGlare(AbilityButtonStyle.Cooldown);
                    widget.CanPressButton = false;
                    break;
                default:
                    ApplyStyleWithGlare(_kind == AbilityKind.Toggle ? AbilityButtonStyle.Cancel : AbilityButtonStyle.Active);
                    widget.CanPressButton = _kind == AbilityKind.Toggle
                        || (_kind == AbilityKind.TwoStages && _widgetStage == AbilityStage.FirstStage);
                    break;
            }
        }

        private void UpdateGlow()
        {
            var isGlowing = _widgetStage >= AbilityStage.FirstStageCharge && _kind != AbilityKind.Toggle;
            if (isGlowing == _isGlowing) return;
            _isGlowing = isGlowing;
            if (isGlowing) widget.StartGlow();
            else widget.EndGlow();
        }

        private void ApplyStyleWithGlare(AbilityButtonStyle style)
        {
            if (style == _widgetStyle) return;
            ApplyStyle(style);
            widget.GlarePlay();
        }

        private void ApplyStyle(AbilityButtonStyle style)
        {
            _widgetStyle = style;
            widget.SetStyle(style);
        }
    }
}
