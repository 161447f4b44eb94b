using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Who took down whom, and who took which tower. The newest line is the last.</summary>
public sealed class KillLogWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, ITharnDb tharnDb)
    : BaseWindow<KillLogWidget>(
        prefabsProvider, uiRootProvider, "KillLog.prefab", false, null, KillLogMessageTemplate, CaptureLogMessageTemplate),
        IKillLogWindow
{
    private const string CaptureLogMessageTemplate = "KillLogCapturedPoint.prefab";
    private const string KillLogMessageTemplate = "KillLogKill.prefab";
    private const int InitialCapacity = 10;
    private const int OnOwnPlate = 3;

    private ComponentPool<KillLogMessageWidget>? _killMessagePool;
    private ComponentPool<CaptureLogMessageWidget>? _captureMessagePool;
    private Action<LogMessageWidget>? _takeBack;

    public float MessageLifeTime => Widget.MessageLifeTime;

    public void AddMessage(KillLogMessage killMessage)
    {
        var line = CreateMessage(_killMessagePool!);
        var isOwn = killMessage is { IsKilledByPlayer: true, KillerTeam: TeamType.Self };
        line.PlateStyle?.ApplyStyle(isOwn ? 1 : 0);
        line.Killer.SceneObject.Active = killMessage.IsKilledByPlayer;
        line.ArrowStyle.ApplyStyle(isOwn ? OnOwnPlate : 0);
        if (killMessage.IsKilledByPlayer)
        {
            line.Killer.WriteTyped(killMessage.KillerName);
            line.KillerStyle.ApplyStyle(isOwn ? OnOwnPlate : GetStyle(killMessage.KillerTeam));
        }

        line.Victim.WriteTyped(killMessage.VictimName);
        line.VictimStyle.ApplyStyle(isOwn ? OnOwnPlate : GetStyle(killMessage.VictimTeam));
        var isAbility = killMessage.AbilityDbId >= 0;
        if (isAbility)
        {
            if (tharnDb.GetAbilitySettings(killMessage.AbilityDbId)?.UiSettings is not { } settings) return;
            line.AbilityIcon.Sprite = settings.Icon;
            line.AbilityIcon.Color = line.DefaultIcon.Color;
        }
        else
        {
            var weapon = killMessage is { IsKilledByPlayer: true, KillerTharnDbId: > 0 }
                ? tharnDb.GetWeaponSettings(killMessage.KillerTharnDbId)?.UiSettings?.Icon : null;
            line.DefaultIcon.Sprite = weapon ?? line.PlainIcon;
        }

        line.AbilityIcon.SceneObject.Active = isAbility;
        line.DefaultIcon.SceneObject.Active = !isAbility;
    }

    public void AddMessage(CaptureLogMessage captureMessage)
    {
        var line = CreateMessage(_captureMessagePool!);
        line.PointTag.Value = captureMessage.TowerTag;
        var style = GetStyle(captureMessage.Team);
        line.MessageStyle.ApplyStyle(style);
        line.PointIconStyle.ApplyStyle(style);
        line.PointShape?.ApplyStyle(style);
    }

    public override void Dispose()
    {
        _killMessagePool?.Dispose();
        _captureMessagePool?.Dispose();
        base.Dispose();
    }

    protected override void OnWidgetInstantiate()
    {
        _killMessagePool = Pool<KillLogMessageWidget>(KillLogMessageTemplate);
        _captureMessagePool = Pool<CaptureLogMessageWidget>(CaptureLogMessageTemplate);
        _takeBack = TakeBack;
    }

    private static int GetStyle(TeamType team) => team switch
    {
        TeamType.Ally => 1,
        TeamType.Enemy => 2,
        _ => 0,
    };

    private T CreateMessage<T>(ComponentPool<T> pool) where T : LogMessageWidget
    {
        var line = pool.Get();
        line.Transform.SetAsLastSibling();
        line.Open(_takeBack!);
        return line;
    }

    private void TakeBack(LogMessageWidget line)
    {
        if (line is KillLogMessageWidget kill) _killMessagePool!.Return(kill);
        else _captureMessagePool!.Return((CaptureLogMessageWidget)line);
    }

    private ComponentPool<T> Pool<T>(string template) where T : Component =>
        new ComponentPool<T>(this.GetTemplate<T>(GetResourceById(template)), InitialCapacity, true, Widget.Layout.Transform).Fill();
}
