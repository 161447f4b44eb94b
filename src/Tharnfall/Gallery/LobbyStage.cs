using Client.Battle;
using Client.Lobby;
using Client.Startup;
using Engine;
using Tharn.Content;
using Tharn.Sim.Physics;
using Tharnfall.Play;

namespace Tharnfall.Gallery;

/// <summary>The lobby's scene with a team of five: the camera comes in on four of them, then the last one walks up.</summary>
internal sealed class LobbyStage : Component
{
    private static readonly string[] Team = ["bruiser", "horned", "glasshorn", "sailback", "sprinter"];

    private Lobby3DView _lobby = null!;
    private GameContent _game = null!;
    private int _standing;

    public static void Show(Runtime runtime)
    {
        var content = PlayedContent.Open(runtime);
        var (game, resources) = (content.Game, content.Resources);
        var camera = new BattleCameraView(
            runtime.Content!.Load<SceneObject>("battle_camera.prefab"), new TharnWorld(content.Physics, "View"));
        var stage = new SceneObject("Lobby stage").AddComponent<LobbyStage>();
        stage._game = game;
        stage._lobby = new Lobby3DView(
            content.Templates, new LobbyVfxProvider(resources), game.TharnDb, new World3DView(resources, game.MapDb),
            isShown => camera.SetCameraActive(isShown), resources);
        stage._lobby.SetActive(true);
    }

    protected override void OnUpdate()
    {
        _lobby.Update();
        if (_lobby.Camera is null || _lobby.IsCameraMoving || _standing == Team.Length) return;
        if (_standing == 0)
        {
            while (_standing < Team.Length - 1) SpawnNext();
            _lobby.InitCameraBaseTransition(immediately: false);
            return;
        }

        SpawnNext();
        _lobby.InitSlotFadeInTransition(_standing - 1);
    }

    private void SpawnNext()
    {
        var tharn = _game.Catalog.Tharns.First(tharn => tharn.Name == Team[_standing]);
        _lobby.SpawnTharn(++_standing, tharn.TharnDbId, tharn.InitialBalance.Size, 0, 0, 0, 0);
    }
}
