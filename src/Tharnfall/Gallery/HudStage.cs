using System.Numerics;
using Client.Battle;
using Client.View;
using Engine;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Content;
using Tharnfall.Commands;
using Quaternion = System.Numerics.Quaternion;

namespace Tharnfall.Gallery;

/// <summary>The battle's HUD over a staged fight, with a state in which all of it has something to show.</summary>
internal sealed class HudStage(BattleStage battle, ScreenStage screen)
{
    private static readonly RehearsedFight.Fighter[] Fighters =
    [
        new("Runa", true, FactionType.Red, 7840, 11200, 2100, 3000, 3),
        new("Nadir", false, FactionType.Red, 5200, 10400, 3200, 3600, 3.6f),
        new("Tavi", true, FactionType.Blue, 7300, 10400, 2100, 3600, 3.4f),
        new("Quill", false, FactionType.Default, 8600, 9800, 0, 0, 3.4f),
        new("Sable", false, FactionType.Default, 9000, 10200, 0, 0, 4),
        new("Ines", true, FactionType.Green, 9800, 9800, 900, 1200, 6),
    ];

    public void Show()
    {
        for (var index = 0; index < Fighters.Length; index++)
            Fighters[index] = Fighters[index] with { Height = battle.Animals[index].Model!.Rig!.Body!.Height * 1.15f };
        var fight = new RehearsedFight(Fighters);
        fight.Stretch();
        fight.State.WorldState[RehearsedFight.ClientId]!.AddRage().ActivationProgress = 0.72f;
        fight.AddTower('A', new Vector3(-61, 0, -3), CapturePointState.Captured, RehearsedFight.OwnTeam, 1);
        fight.AddTower('B', new Vector3(0, 0, 0), CapturePointState.Captured, RehearsedFight.OwnTeam, 1, true);
        fight.AddTower('C', new Vector3(61, 0, 3), CapturePointState.Captured, RehearsedFight.OtherTeam, 0.6f);
        fight.AddEffect(EffectType.DamageResistance, 400);
        fight.AddEffect(EffectType.Slow, 200);
        // So many ticks late, the line is bad.
        fight.Connection.LastLocalTick = 4;
        var factory = new WindowFactory(ContentCommand.Types.Assemblies, true, screen.Templates, screen, fight.Tharns);
        var windows = new BattleHudWindows(
            Open<IHpWindow>(factory), Open<IDeathMarkerWindow>(factory), Open<IHudWindow>(factory), Open<IMiniMapWindow>(factory));
        var services = new BattleHudServices(
            new StagedCamera(battle.Camera), fight, fight, fight.Connection, fight.Tharns, null, "basin_minimap.prefab");
        var driver = battle.Camera.AddComponent<Driver>();
        (driver.Animals, driver.Fight) = (battle.Animals, fight);
        driver.Hud = new BattleHud(windows, services, fight.State, RehearsedFight.ClientId);
        fight.Aim(RehearsedFight.ClientId + 1, 27);
    }

    private static T Open<T>(WindowFactory factory) where T : class, IExtendedWindow
    {
        var window = (T)factory.CreateWindow<T>()!;
        while (!((IWindow)window).IsReady) Thread.Sleep(1);
        window.Show();
        return window;
    }

    /// <summary>Lets time pass, with something new to see every few seconds.</summary>
    private sealed class Driver : Component
    {
        private int _frame;

        public IReadOnlyList<ModelInstance> Animals = [];
        public RehearsedFight Fight = null!;
        public BattleHud Hud = null!;

        private TableSet World => Fight.State.WorldState;

        protected override void OnLateUpdate()
        {
            for (var index = 0; index < Animals.Count; index++)
                Fight.Place(RehearsedFight.ClientId + (uint)index, Animals[index].Transform.Position, Animals[index].Transform.Rotation);
            if (_frame++ % 3 == 0) Tick(_frame / 3);
            Hud.PostUpdate(Fight.State, RehearsedFight.ClientId, Clock.UnscaledDeltaTime);
            Hud.PostCameraUpdate(Fight.State, RehearsedFight.ClientId, false);
        }

        private void Tick(int tick)
        {
            Fight.Step();
            if (tick % 50 == 0) World.Health[RehearsedFight.ClientId + 1]!.CurrentHealth -= 1240;
            if (tick % 80 == 40) World.Health[RehearsedFight.ClientId]!.CurrentHealth += tick % 160 < 80 ? -900 : 900;
            if (tick == 20) World.AvatarStatistic[RehearsedFight.ClientId]!.CurrentKillStreak++;
            var tower = World.CaptureTower.CmpAt(1);
            switch (tick)
            {
                case 80: // The enemy comes to the tower,
                    tower.Contest = CaptureContestState.MultipleTeams;
                    break;
                case 110: // takes it,
                    (tower.Contest, tower.State) = (CaptureContestState.SingleTeam, CapturePointState.Capturing);
                    tower.CaptureTeamId = RehearsedFight.OtherTeam;
                    World.TeamRef[World.CaptureTower.IdAt(1)]!.TeamId = 0;
                    break;
                case 140: // and loses it again.
                    (tower.State, tower.CaptureTeamId, tower.CaptureProgress) = (CapturePointState.Captured, RehearsedFight.OwnTeam, 1);
                    World.TeamRef[World.CaptureTower.IdAt(1)]!.TeamId = RehearsedFight.OwnTeam;
                    break;
                case 160:
                    Fight.AddEffect(EffectType.Sniper, 100);
                    break;
                case 260:
                    World.EffectList[RehearsedFight.ClientId]!.DeleteAt(2);
                    World.Rage[RehearsedFight.ClientId]!.IsActive = true;
                    World.TeamScore[RehearsedFight.OwnTeam]!.Score = 59_880;
                    World.Health[RehearsedFight.ClientId]!.CurrentHealth = 900;
                    break;
            }

            if (tick is > 110 and < 140) tower.CaptureProgress = (tick - 110) / 40f;
        }
    }

    /// <summary>The staged camera moves by itself.</summary>
    internal sealed class StagedCamera(Camera camera) : IBattleCameraView
    {
        public Camera BattleCamera => camera;

        public Vector3 CameraPivotRotatedOffset => default;

        public Quaternion CameraRotation { get; set; }

        public void InitializeCamera(Quaternion rotation)
        {
        }

        public void SetCameraSettings(TharnCameraSettings settings)
        {
        }

        public void UpdateCameraView(
            Vector3 avatarPosition, Quaternion avatarRotation, TargetInfo? targetInfo, float towerDistance, float closestTharnDistance,
            bool isZoomedIn, float deltaTime, bool preventTracking, float velocityMagnitude, bool isArtilleryMode)
        {
        }

        public void UpdateRotation(Vector2 delta)
        {
        }

        public Vector2 GetRelativeMovementVector(Vector2 movement) => movement;

        public void ShowDeathSequence()
        {
        }

        public void StopSequence()
        {
        }

        public void SetCameraActive(bool isActive)
        {
        }
    }
}
