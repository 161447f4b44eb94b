using System.Numerics;
using Client;
using Client.Lobby;
using Client.Startup;
using Engine;
using Tharn.Meta;
using Tharn.Sim.Physics.Objects;
using Tharnfall.Play;

namespace Tharnfall.Gallery;

/// <summary>The stage of the creature room without the room: what it shows of a creature, by the exhibit's name.</summary>
internal sealed class CreatureStage : Component
{
    private const string Prefix = "stage";
    private const string Usual = "horned";

    private static readonly Dictionary<string, Action<CreatureStage>> Scenes = new()
    {
        [Prefix] = static stage => stage.ShowTharn(),
        [Prefix + "-weapon"] = static stage =>
        {
            stage.ShowTharn();
            stage._view.ZoomToWeaponDetail(WeaponDetailType.Barrel, isConfirmation: false);
        },
        [Prefix + "-story"] = static stage =>
        {
            stage.ShowTharn();
            stage._view.ConfirmTharn(stage._look.TharnDbId, stage._size, fullTharnInfo: true);
        },
        [Prefix + "-growth"] = static stage =>
        {
            stage.ShowTharn();
            stage._view.ShowTharnFx(LobbyTharnFx.PlayBeforeGradeUpA);
        },
        [Prefix + "-locked"] = static stage =>
        {
            stage.ShowTharn();
            stage._view.ShowTharnFx(LobbyTharnFx.PlayLocked);
        },
        [Prefix + "-ability"] = static stage => stage._view.ShowAbility(1, Rarity.Epic),
        [Prefix + "-ability-back"] = static stage =>
        {
            stage._view.ShowAbility(5, Rarity.Epic);
            stage._view.RotateItem(25);
        },
        [Prefix + "-reward"] = static stage =>
        {
            stage._view.SetBackgroundEffect(LobbyBackgroundFx.Rewards);
            stage._view.ShowTharnReward(stage._look, stage._size);
            stage._view.ShowTharnFx(LobbyTharnFx.PlayGifted);
        },
        [Prefix + "-photo"] = static stage => stage.TakePhotos(),
    };

    private Profile3DView _view = null!;
    private TharnRenderData _look;
    private TharnSize _size;
    private Action<CreatureStage>? _show;

    /// <param name="shown">Creatures, and pieces of armour, that can be shown there.</param>
    public static IEnumerable<string> Names(IEnumerable<string> shown) =>
        [.. Scenes.Keys, .. shown.Select(static name => $"{Prefix}-{name}")];

    /// <summary>As the player sees a creature that he has just got.</summary>
    public static void ShowReward(Runtime runtime, int tharnDbId)
    {
        var content = PlayedContent.Open(runtime);
        var reward = TharnRewardContent.Create(content.Game.Catalog.Tharns.First(tharn => tharn.TharnDbId == tharnDbId));
        Start(content, reward.GetRenderData(), (TharnSize)reward.Size, Scenes[Prefix + "-reward"]);
    }

    public static void Show(Runtime runtime, string name)
    {
        var content = PlayedContent.Open(runtime);
        var game = content.Game;
        var wanted = Scenes.ContainsKey(name) ? Usual : name[(Prefix.Length + 1)..];
        var piece = game.Catalog.ArmorDetails.FirstOrDefault(detail => detail.BlueprintId.Value == wanted);
        var tharn = game.Catalog.Tharns.First(tharn => tharn.Name == (piece is null ? wanted : Usual));
        var look = new TharnRenderData(
            tharn.TharnDbId, ArmorDbId: 1, BarrelDbId: 1, AmmoDbId: 3, ScopeDbId: 5, ImplantDbId: 3, ReactorDbId: 5);
        look = piece?.Slot switch
        {
            null => look,
            1 => look with { ArmorDbId = piece.DbId },
            2 => look with { ImplantDbId = piece.DbId },
            _ => look with { ReactorDbId = piece.DbId },
        };
        Start(content, look, tharn.InitialBalance.Size, Scenes.GetValueOrDefault(name, Scenes[Prefix]));
    }

    private static void Start(PlayedContent content, TharnRenderData look, TharnSize size, Action<CreatureStage> show)
    {
        var (game, resources) = (content.Game, content.Resources);
        var stage = new SceneObject("Creature stage").AddComponent<CreatureStage>();
        (stage._look, stage._size, stage._show) = (look, size, show);
        stage._view = new Profile3DView(new StageServices(
            new World3DView(resources, game.MapDb), game.TharnDb, resources, new LobbyVfxProvider(resources)));
        stage._view.LoadViewAsync();
    }

    protected override void OnUpdate()
    {
        _view.Update();
        _view.ProcessPhotos();
        if (_show is not { } show || _view.State == Profile3DState.Unloaded) return;
        _show = null;
        _view.ActivateView();
        show(this);
    }

    private void ShowTharn() => _view.ShowTharn(_look, _size, immediately: true);

    /// <summary>A creature, what is left of it as shards, and an ability.</summary>
    private void TakePhotos()
    {
        ShowTharn();
        var canvas = new ScreenStage(Runtime).UiRoot.Transform;
        Show(0, photo => _view.MakeTharnPhoto(_look, photo, FadeFxType.None));
        Show(1, photo => _view.MakeTharnPhoto(_look, photo, FadeFxType.FadeShards));
        Show(2, photo => _view.MakeAbilityPhoto(1, Rarity.Epic, photo));

        void Show(int place, Action<Texture> take)
        {
            var photo = new Texture(300, 300, new byte[300 * 300 * 4]) { HasMipmaps = false };
            var rect = new SceneObject("Photo", canvas).AddComponent<RectTransform>();
            (rect.AnchoredPosition, rect.SizeDelta) = (new Vector2((place - 1) * 320, 180), new Vector2(300, 300));
            rect.SceneObject.AddComponent<RawImage>().Texture = photo;
            take(photo);
        }
    }
}
