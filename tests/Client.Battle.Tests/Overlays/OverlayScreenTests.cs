using System.Numerics;
using Client.Screens;
using Client.Tutorials;
using Client.View;
using Engine;
using Match.Testing;
using Tharn.Common;
using Tharn.Content;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Touch = Engine.Touch;

namespace Client.Battle.Tests;

/// <summary>What a player does on these screens: the game's own templates over a made-up fight.</summary>
public sealed class OverlayScreenTests : IDisposable, ITargetRegistry
{
    private const uint Me = RehearsedFight.ClientId;

    private readonly HudFixture _fixture = new();
    private MockTarget? _target;

    public OverlayScreenTests()
    {
        _fixture.Fight.AddTeam(new(1, 16, 2480, 1, 0, 1, 6, 12), new(2, 17, 2910, 5, 42, 4), new(3, 18, 3120, 2, 0, 2, 10));
        _fixture.Camera.BattleCamera.Transform.LookAt(new Vector3(0, 4, 20));
    }

    private GameState State => _fixture.Fight.State;

    private TharnSelectServices Selection => new(new StoredPhotoMaker(_fixture.Fight.Tharns));

    private Runtime Runtime => _fixture.Runtime;

    public void Dispose()
    {
        Assert.Empty(_fixture.Errors);
        _fixture.Dispose();
    }

    ITharnTarget? ITargetRegistry.FindTarget(GameState gameState, uint entityId, out TargetType targetType)
    {
        targetType = TargetType.Tharn;
        return _target;
    }

    bool ITargetRegistry.IsVisible(GameState gameState, uint self, uint target) => true;

    [Fact]
    public void ACreatureThatCanBePaidIsChosenAndSentIn()
    {
        var window = _fixture.Open<ITharnSelectWindow>();
        var updater = new TharnSelectUpdater(window, State, Me, new FakeTutorialModel(), Selection);
        Frame();
        Assert.Equal([true, false, true, false, false], window.Cards.Select(card => card.IsSelectable));
        Assert.True(window.Cards[0].IsSelected);

        // The second is too expensive; its key does nothing. The third can be had.
        Press(Key.Digit2);
        Assert.True(window.Cards[0].IsSelected);
        Press(Key.Digit3);
        Assert.Equal([false, false, true, false, false], window.Cards.Select(card => card.IsSelected));

        // Whoever has died finds the cheapest chosen: the price of the one that he had has just risen.
        State.WorldState.AvatarStatistic[Me]!.Deaths++;
        Frame();
        Assert.True(window.Cards[0].IsSelected);
        Press(Key.Digit3);
        Assert.True(window.Cards[2].IsSelected);

        // Poorer all at once: the choice moves on to what is left.
        State.WorldState.AvatarTokens[Me]!.TokenCount = 1;
        Frame();
        Assert.True(window.Cards[0].IsSelected);
        var isConfirmed = false;
        Press(Key.Space, () => isConfirmed |= updater.TryGetConfirmedSelection(out var member)
            && State.RuleBook.DropTeamMember[member]!.TharnDbId == 1);
        Assert.Equal((true, ControlState.Pressed), (isConfirmed, _fixture.Find<TharnSelectWidget>().ConfirmButton.State));
        State.WorldState.AvatarTokens[Me]!.TokenCount = 0;
        Frame();
        isConfirmed = false;
        Press(Key.Space, () => isConfirmed |= updater.TryGetConfirmedSelection(out _));
        Assert.False(isConfirmed);

        void Frame()
        {
            updater.PostUpdate(State, Me);
            Runtime.Step(0.02);
        }

        void Press(Key key, Action? during = null)
        {
            Watch(during);
            Runtime.Input.SetKey(key, true);
            Runtime.Step(0.02);
            Runtime.Input.SetKey(key, false);
            Frame();
        }
    }

    [Theory]
    [InlineData(1280, 720, 1280, 720)]
    [InlineData(1920, 1080, 1280, 720)]
    [InlineData(640, 360, 853, 480)]
    [InlineData(1600, 500, 2133, 667)]
    [InlineData(640, 900, 853, 1200)]
    public void AScreenHasItsRoomInEveryWindow(int width, int height, float roomWidth, float roomHeight)
    {
        Runtime.Screen.Resize(width, height);
        Runtime.Step(0.02);
        var room = _fixture.UiRoot.Rect!.Size;
        Assert.Equal((roomWidth, roomHeight), (MathF.Round(room.X), MathF.Round(room.Y)));
    }

    /// <summary>The window changes while the screen is open, and changes back.</summary>
    [Theory]
    [InlineData("choosecharacterscreen")]
    [InlineData("choosepointscreen")]
    [InlineData("killcam")]
    [InlineData("matchstatistic")]
    [InlineData("playercontrolscreen")]
    [InlineData("settings")]
    [InlineData("universalpopup")]
    [InlineData("newspopup")]
    public void ButtonsStayInASmallWindowAndApart(string template)
    {
        var screen = Runtime.Content!.Load<SceneObject>(template + ".prefab").Instantiate(_fixture.UiRoot.Transform);
        var before = Measure(1280, 720);
        foreach (var (width, height) in new[] { (640, 360), (800, 600), (640, 900), (900, 420), (1600, 360) })
        {
            var buttons = Measure(width, height);
            Assert.All(buttons, box => Assert.True(box is { X: >= 0, Y: >= 0 } && box.Z <= width && box.W <= height, $"{width}x{height}"));
            Assert.All(buttons,
                box => Assert.Single(buttons, other => other.X < box.Z && box.X < other.Z && other.Y < box.W && box.Y < other.W));
        }

        Assert.Equal(before, Measure(1280, 720));

        List<Vector4> Measure(int width, int height)
        {
            Runtime.Screen.Resize(width, height);
            _fixture.Wait(1);
            var buttons = screen.GetComponentsInChildren<Component>()
                .Where(part => part is Toggle or UniversalButtonWidget or CombatButton).Select(part => part.Rect!.ScreenBounds).ToList();
            Assert.NotEmpty(buttons);
            return buttons;
        }
    }

    [Fact]
    public void APhotoAppearsWhenItIsTakenUnlessTheChoiceIsOver()
    {
        var photographer = new SlowPhotoMaker();
        var worn = State.RuleBook.DropTeamMemberDetails.Values[0];
        (worn.ArmorId, worn.BarrelId, worn.AmmoId, worn.ScopeId, worn.ImplantId, worn.ReactorId) = (1, 2, 3, 4, 5, 6);
        var updater = new TharnSelectUpdater(_fixture.Open<ITharnSelectWindow>(), State, Me, new FakeTutorialModel(), new(photographer));
        var photos = _fixture.Find<TharnSelectWidget>().Cards.Select(card => card.Tharn.GetComponent<RawImage>()!).Take(3).ToList();
        Assert.DoesNotContain(photos, photo => photo.Enabled);
        Assert.Equal(new TharnRenderData(0, 1, 2, 3, 4, 5, 6), photographer.Asked[0] with { TharnDbId = 0 });

        updater.PostUpdate(State, Me);
        Assert.Equal([true, false, false], photos.Select(photo => photo.Enabled));

        updater.Dispose();
        updater.PostUpdate(State, Me);
        Assert.Equal([true, false, false], photos.Select(photo => photo.Enabled));
    }

    /// <summary>A picture that was drawn before has no pixels left.</summary>
    [Fact]
    public void AStoredPhotoAppearsInTheSecondMatchToo()
    {
        var drawn = new Texture(1, 1, new byte[4]) { IsOnlyDrawn = true };
        drawn.ReleasePixels();
        for (var id = 1; id <= 4; id++) _fixture.Fight.Tharns.GetUi(id)!.TharnIconBig = new Sprite(drawn);

        var updater = new TharnSelectUpdater(_fixture.Open<ITharnSelectWindow>(), State, Me, new FakeTutorialModel(), Selection);
        updater.PostUpdate(State, Me);
        Assert.All(_fixture.Find<TharnSelectWidget>().Cards.Take(3), card => Assert.True(card.Tharn.GetComponent<RawImage>()!.Enabled));
    }

    [Fact]
    public void APlaceWithoutACreatureSaysWhatOpensIt()
    {
        var full = new DropTeamSlotLevel(SlotState.Full, false, false);
        var team = new Team([full, full, full, full with { State = SlotState.Empty }, new(SlotState.Locked, false, false, new("level", 6))]);
        _ = new TharnSelectUpdater(
            _fixture.Open<ITharnSelectWindow>(), State, Me, new FakeTutorialModel(), Selection with { Inventory = team });
        var places = _fixture.Find<TharnSelectWidget>().Cards.Skip(3).ToList();
        Assert.Equal(["dropteam.tharnslot.empty", "level"], places.Select(place => place.EmptyWords.Value));
        Assert.Equal([false, true], places.Select(place => place.LockedSign.Active));
    }

    /// <summary>A choice that opens with "-170" looks as if dying had cost tokens.</summary>
    [Fact]
    public void OnlyTheFightTellsWhatWasPaidMeanwhile()
    {
        var (choice, hud) = (_fixture.Open<ITharnSelectWindow>(), _fixture.Windows.Hud);
        Reopen(choice, choice.BattleInfoBar);
        Reopen(hud, hud.BattleInfoBar);
        Assert.Equal(["630"], Seen(_fixture.Find<TharnSelectWidget>()));
        Assert.Equal(["-170", "800"], Seen(_fixture.Find<HudWidget>()));

        static void Reopen(IExtendedWindow window, IBattleInfoBarWindow bar)
        {
            bar.UpdateTokens(800);
            window.Hide();
            window.Show();
            bar.UpdateTokens(630);
        }

        static IEnumerable<string> Seen(Component screen) => screen.SceneObject.GetComponentInChildren<TokensWidget>()!.SceneObject
            .GetComponentsInChildren<Text>().Where(text => text.IsActiveAndEnabled && text.Value is "630" or "800" or "-170")
            .Select(text => text.Value).Order();
    }

    [Fact]
    public void TokensEarnedJustAfterPayingStayOnTheCounter()
    {
        var bar = _fixture.Open<ITharnSelectWindow>().BattleInfoBar;
        foreach (var count in new[] { 400, 180, 190 }) bar.UpdateTokens(count);
        _fixture.Wait(2);
        Assert.Contains("190", HudFixture.Words(_fixture.Find<TharnSelectWidget>()));
    }

    [Fact]
    public void TheBenchFillsTheTableWithTwoTeamsOfSix()
    {
        _fixture.UiRoot.AddComponent<MatchStatisticsDebugState>().Fill(_fixture.Open<IMatchStatisticWindow>());
        var teams = _fixture.UiRoot.GetComponentsInChildren<PlayerStatisticElement>().GroupBy(row => row.Transform.Parent);
        Assert.Equal([6, 6], teams.Select(team => team.Count()));
    }

    [Fact]
    public void WhatWasPaidShowsAboveTheCards()
    {
        var window = _fixture.Open<ITharnSelectWindow>();
        window.BattleInfoBar.UpdateTokens(400);
        Runtime.Step(0.02);
        window.BattleInfoBar.UpdateTokens(180);
        var screen = _fixture.Find<TharnSelectWidget>();
        var paid = screen.SceneObject.GetComponentsInChildren<Text>(true).Single(text => text.Value == "-220");
        var isSeen = false;
        _fixture.Wait(1.5, () =>
        {
            isSeen |= paid.IsActiveAndEnabled && paid.Alpha > 0.9f;
            Assert.True(paid.Rect!.ScreenBounds.Y > screen.Cards.Max(card => card.Rect!.ScreenBounds.W));
        });
        Assert.True(isSeen);
    }

    [Fact]
    public void EachCreatureHasButtonsForItsOwnAbilities()
    {
        var updater = new PlayerControlsUpdater(_fixture.Open<IPlayerControlsWindow>(), new KeyboardControls(Runtime.Input));
        var buttons = _fixture.Find<PlayerControlMainWidget>().AbilityButtons;
        var counts = new List<int>();
        foreach (var member in State.RuleBook.DropTeamAbilityDescriptions.Ids.ToArray())
        {
            State.WorldState.Avatar[Me]!.SelectedDropTeamMemberId = member;
            updater.PostUpdate(State, Me);
            counts.Add(buttons.Count(button => button.SceneObject.Active));
        }

        Assert.Equal([3, 1, 2], counts);
    }

    [Theory]
    [InlineData(1, 0)]
    [InlineData(-1, 180)]
    public void APointerShowsFromWhereAHitCame(int side, float degrees)
    {
        var (window, eye) = (_fixture.Open<IIncomeDamageContainerWindow>(), _fixture.Camera.BattleCamera);
        var pointer = (DamageEffectWidget)window.Create(eye, new IncomingDamageId(11, default));
        // The player looks him in the eyes, and a creature's place is its feet. Behind the player's own he is still before the camera.
        var creature = eye.Transform.Position + (eye.Transform.Forward * 6);
        eye.Followed = new Vector4(creature, 2);
        pointer.UpdatePosition(creature + (eye.Transform.Forward * side * 4) - new Vector3(0, 2, 0));
        Assert.Equal(degrees, Rotations.Angle(pointer.Transform.Rotation, Quaternion.Identity), 5f);
    }

    [Fact]
    public void APointerAtAFallenAttackerStaysOnHisPlaceWhenThePlayerTurns()
    {
        var (window, eye, world) = (_fixture.Open<IIncomeDamageContainerWindow>(), _fixture.Camera.BattleCamera, State.WorldState);
        var updater = new IncomeDamageContainerUpdater(window, _fixture.Camera);
        world[Me]!.AddIncomingDamageList().Add().SourceId = Me + 1;
        world.CTransform.Delete(Me + 1);
        world[Me + 1]!.AddDead().Position = eye.Transform.Position - (eye.Transform.Forward * 10);
        updater.PostUpdate(State, Me);
        var pointer = _fixture.Find<IncomeDamageContainerWidget>().GetComponentsInChildren<DamageEffectWidget>().Single();
        Assert.Equal(180, Rotations.Angle(pointer.Transform.Rotation, Quaternion.Identity), 5f);
        eye.Transform.Rotation = Rotations.FromEuler(0, 90, 0) * eye.Transform.Rotation;
        updater.PostUpdate(State, Me);
        Assert.Equal(90, Rotations.Angle(pointer.Transform.Rotation, Quaternion.Identity), 5f);
    }

    [Fact]
    public void FingersWalkTurnFireAndUseAbilities()
    {
        var window = _fixture.Open<IPlayerControlsWindow>();
        var updater = new PlayerControlsUpdater(window, new KeyboardControls(Runtime.Input));
        updater.PostUpdate(State, Me);
        Runtime.Step(0.02);
        var (sample, turn) = (default(Sample), Vector2.Zero);
        Watch(() =>
        {
            updater.PreUpdate(ref sample);
            turn += window.CameraControlDelta;
        });

        // One finger on the stick, one that drags the view, one on the fire button.
        Vector2 stick = new(200, 300), view = new(700, 400), fire = new(1188, 208);
        Touches(TouchPhase.Began);
        Assert.True(sample.FireButtonPressed);
        (stick, view) = (stick + new Vector2(0, 30), view + new Vector2(40, 0));
        Touches(TouchPhase.Moved);
        Assert.Equal(Vector2.Zero, turn);
        (stick, view) = (stick + new Vector2(0, 30), view + new Vector2(25, 0));
        Touches(TouchPhase.Moved);
        Assert.Equal(new Vector2(10, 0), turn);
        Assert.True(window.MovementVectorNormalized.Y > 0.99f);
        Touches(TouchPhase.Ended);
        Assert.Equal(Vector2.Zero, window.MovementVectorNormalized);
        Assert.False(window.Attack.IsPressed);

        // An ability works on release.
        Runtime.Input.SetTouches([new Touch(0, new Vector2(1208, 72), default, TouchPhase.Began)]);
        Runtime.Step(0.02);
        Assert.Equal(0u, sample.AbilityButtonPressedMask.Mask);
        Runtime.Input.SetTouches([new Touch(0, new Vector2(1208, 72), default, TouchPhase.Ended)]);
        Runtime.Step(0.02);
        Assert.Equal(1u, sample.AbilityButtonPressedMask.Mask);

        void Touches(TouchPhase phase)
        {
            Runtime.Input.SetTouches(
                [new Touch(1, stick, default, phase), new Touch(2, view, default, phase), new Touch(3, fire, default, phase)]);
            Runtime.Step(0.02);
        }
    }

    [Fact]
    public void WithAPointerThereIsAButtonThatDoesWhatTheBackKeyDoes()
    {
        var (controls, pauses) = (_fixture.Open<IPlayerControlsWindow>(), 0);
        WindowActionsStack.AddAction(() => pauses++);
        var button = _fixture.Find<PlayerControlMainWidget>().PauseButton!;
        foreach (var isCaptured in (ReadOnlySpan<bool>)[true, false])
        {
            Runtime.Input.WantsMouseCaptured = isCaptured;
            Runtime.Step(0.02);
            Assert.Equal(isCaptured ? 0 : 1, button.GetComponent<CanvasGroup>()!.Alpha);
        }

        var bounds = button.Rect!.ScreenBounds;
        foreach (var phase in (ReadOnlySpan<TouchPhase>)[TouchPhase.Began, TouchPhase.Ended])
        {
            Runtime.Input.SetTouches([new Touch(0, new Vector2(bounds.X + bounds.Z, bounds.Y + bounds.W) / 2, default, phase)]);
            Runtime.Step(0.02);
        }

        Assert.Equal((1, Vector2.Zero), (pauses, controls.MovementVectorNormalized));
    }

    [Theory]
    [InlineData(AbilityKind.SingleStage, AbilityStage.FirstStage, "running", false)]
    [InlineData(AbilityKind.TwoStages, AbilityStage.FirstStage, "running", true)]
    [InlineData(AbilityKind.TwoStages, AbilityStage.SecondStage, "running", false)]
    [InlineData(AbilityKind.Toggle, AbilityStage.FirstStage, "cancel", true)]
    [InlineData(AbilityKind.SingleStage, AbilityStage.Cooldown, "cooldown", false)]
    public void AbilitiesShowWhatTheyDo(AbilityKind kind, AbilityStage stage, string look, bool canPress)
    {
        foreach (var (_, rules) in State.RuleBook.AbilityRules) rules.Kind = kind;
        var updater = new PlayerControlsUpdater(_fixture.Open<IPlayerControlsWindow>(), new KeyboardControls(Runtime.Input));
        updater.PostUpdate(State, Me);
        _fixture.Fight.SetAbility(0, stage, 25, 75);
        updater.PostUpdate(State, Me);
        var button = _fixture.Find<PlayerControlMainWidget>().AbilityButtons[0];
        var styles = button.GetComponent<Client.View.StateStyleComponent>()!;
        var tile = styles.StyleComponents[0];
        Assert.Equal(((Client.View.ColorStyleComponent)tile).Style!.Find(look), tile.GetComponent<Image>()!.Color);
        Assert.Equal((canPress, stage == AbilityStage.Cooldown ? 0.75f : 0),
            (button.CanPressButton, button.AbilityCooldownFill.FillAmount));
    }

    /// <summary>Its abilities come into the match a moment after the creature.</summary>
    [Fact]
    public void TheNextLifeOfTheSameCreatureBeginsWithFreshButtons()
    {
        var updater = new PlayerControlsUpdater(_fixture.Open<IPlayerControlsWindow>(), new KeyboardControls(Runtime.Input));
        _fixture.Fight.SetAbility(0, AbilityStage.Cooldown, 25, 75);
        updater.PostUpdate(State, Me);
        var button = _fixture.Find<PlayerControlMainWidget>().AbilityButtons[0];
        Assert.Equal((false, 0.75f), (button.CanPressButton, button.AbilityCooldownFill.FillAmount));

        State.WorldState.Ability.Clear();
        State.WorldState.Avatar[Me]!.LastSpawnTick++;
        updater.PostUpdate(State, Me);
        Assert.Equal((true, 0), (button.CanPressButton, button.AbilityCooldownFill.FillAmount));
    }

    [Fact]
    public void NumbersGatherOverTheirTargetAndEnd()
    {
        var window = _fixture.Open<IDamageNumbersWindow>();
        var updater = new DamageNumbersUpdater(window, this, _fixture.Camera.BattleCamera);
        var model = new GameStateModel(State, null, Me);
        var history = State.WorldState[Me]!.AddOutgoingDamageHistory();
        _fixture.Fight.Place(Me + 1, new Vector3(0, 4, 20), Quaternion.Identity);
        Hit(12000);
        Hit(345.6f);
        Play(0.1);
        var group = Assert.Single(window.DamageGroups);
        Assert.Equal("12 345", ((DamageNumberGroupWidget)group).TotalDamageText.Value);

        // Behind the camera it is not seen, but it lives on.
        var body = ((Component)group).Transform.Children[0].SceneObject;
        Assert.True(body.Active);
        _fixture.Fight.Place(Me + 1, new Vector3(0, 4, -30), Quaternion.Identity);
        Play(0.04);
        Assert.False(body.Active);
        Play(1.7);
        Hit(5);
        Play(1.9);
        Assert.Single(window.DamageGroups);

        // A slow gun hits again just when the numbers fade.
        Play(0.2);
        Hit(5);
        Play(1);
        Assert.Equal(1, ((Component)Assert.Single(window.DamageGroups)).SceneObject.GetComponentsInChildren<CanvasGroup>(true)[0].Alpha);
        Play(1.4);
        Assert.Empty(window.DamageGroups);

        void Hit(float amount)
        {
            _fixture.Fight.Step();
            var hit = history.Add();
            (hit.TargetId, hit.Amount, hit.Tick) = (Me + 1, amount, State.ServerTime);
            model.Update(State);
            updater.PostUpdate(model);
        }

        void Play(double seconds) => _fixture.Wait(seconds, () =>
        {
            model.Update(State);
            updater.PostUpdate(model);
        });
    }

    [Fact]
    public void NumbersStayWhereTheirTargetFellWhenThePlayerTurnsToTheNextOne()
    {
        var window = _fixture.Open<IDamageNumbersWindow>();
        var (model, eye) = (new GameStateModel(State, null, Me), _fixture.Camera.BattleCamera);
        var updater = new DamageNumbersUpdater(window, this, eye);
        var sum = ((DamageNumberGroupWidget)window.CreateDamageGroup(99)).TotalDamageText;
        _target = new MockTarget { Center = new Vector3(0, 4, 20) };
        updater.PostUpdate(model);
        var before = sum.Transform.Position.X;
        _target = null;
        eye.Transform.LookAt(new Vector3(4, 4, 20));
        updater.PostUpdate(model);
        Assert.True(sum.Transform.Position.X < before - 50, $"{before} -> {sum.Transform.Position.X}");
    }

    /// <summary>Whoever shoots has his target in the crosshair, around which the arc of his rage lies.</summary>
    [Fact]
    public void TheSumOfATargetInTheCrosshairIsReadBesideTheArcOfRage()
    {
        var window = _fixture.Open<IDamageNumbersWindow>();
        _target = new MockTarget { Center = new Vector3(0, 4, 20) };
        var group = (DamageNumberGroupWidget)window.CreateDamageGroup(99);
        group.AddDamage(2223);
        new DamageNumbersUpdater(window, this, _fixture.Camera.BattleCamera).PostUpdate(new GameStateModel(State, null, Me));
        var (sum, arc) = (group.TotalDamageText, (RectTransform)_fixture.Find<RageWidget>().Transform);
        var gap = ((sum.Transform.Position.X - arc.Position.X) / arc.WorldScale.X) - ((sum.PreferredWidth + arc.Size.X) / 2);
        Assert.InRange(gap, 10, 50);
    }

    [Fact]
    public void SumsOfTargetsThatFellInOnePlaceAreReadBelowEachOther()
    {
        var window = _fixture.Open<IDamageNumbersWindow>();
        var updater = new DamageNumbersUpdater(window, this, _fixture.Camera.BattleCamera);
        _target = new MockTarget { Center = new Vector3(0, 4, 20) };
        foreach (var id in (ReadOnlySpan<uint>)[97, 98, 99]) window.CreateDamageGroup(id);
        var heights = Read();
        Assert.Equal(20, heights[1] - heights[0], 0.1f);
        Assert.Equal(20, heights[2] - heights[1], 0.1f);

        // What lies behind the player covers nothing.
        _target = null;
        window.DamageGroups[2].Center = new Vector3(0, 4, -20);
        Assert.Equal(heights[2], Read()[1], 0.1f);

        float[] Read()
        {
            updater.PostUpdate(new GameStateModel(State, null, Me));
            return [.. window.DamageGroups.Select(group => ((DamageNumberGroupWidget)group).TotalDamageText.Transform.Position.Y)];
        }
    }

    [Fact]
    public void TheRingOverAWeakSpotIsDrawnAsFullAsTheSpotIsHurtAndTurnsGoldNearItsEnd()
    {
        var marker = _fixture.Open<IWeakSpotContainerWindow>().CreateWeakSpot();
        var drawn = _fixture.Find<WeakSpotWidget>().GetComponentInChildren<UIRadialFillElement>()!.GetMaterial(null).Properties;
        marker.PlayOpen();
        marker.UpdateWidget(new Vector3(0, 4, 20), _fixture.Camera.BattleCamera, 0.5f, false);
        var color = drawn.GetColor(NameId.Of("_BaseColor"));
        Assert.Equal(0.5f, drawn.GetFloat(NameId.Of("_FillProgress")), 0.01f);

        marker.UpdateWidget(new Vector3(0, 4, 20), _fixture.Camera.BattleCamera, 0.9f, false);
        Assert.NotEqual(color, drawn.GetColor(NameId.Of("_BaseColor")));
    }

    [Fact]
    public void AWeakSpotsMarkerServesAgainAsIfItWereNew()
    {
        var window = _fixture.Open<IWeakSpotContainerWindow>();
        var first = Open(0.9f);
        _fixture.Wait(0.1);
        first.PlayClose();
        _fixture.Wait(0.4);
        Assert.False(first.SceneObject.Active);

        Assert.Same(first, Open(0.2f));
        _fixture.Wait(0.1);
        Assert.Equal(1, first.GetComponentInChildren<CanvasGroup>()!.Alpha);
        Assert.Null(first.GetComponentInChildren<Text>());

        WeakSpotWidget Open(float heat)
        {
            var marker = (WeakSpotWidget)window.CreateWeakSpot();
            marker.PlayOpen();
            marker.UpdateWidget(new Vector3(0, 4, 20), _fixture.Camera.BattleCamera, heat, false);
            return marker;
        }
    }

    [Fact]
    public void ACrowdedMomentFindsItsLinesMarkersAndNumbersReady()
    {
        var (log, deaths) = (_fixture.Open<IKillLogWindow>(), _fixture.Windows.DeathMarkers);
        var (numbers, pointers) = (_fixture.Open<IDamageNumbersWindow>(), _fixture.Open<IIncomeDamageContainerWindow>());
        var camera = _fixture.Camera.BattleCamera;
        // One of each runs all code once.
        Happen(1);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Happen(8);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Happen(uint count)
        {
            for (var id = 1u; id <= count; id++)
            {
                log.AddMessage(new KillLogMessage("Runa", "Nadir", TeamType.Ally, TeamType.Enemy, -1, 1, true));
                log.AddMessage(new CaptureLogMessage("A", TeamType.Ally));
                deaths.Create().Play(new Vector3(id, 0, 20), false, camera);
                pointers.Create(camera, new IncomingDamageId(id, IncomingDamageType.Regular)).Play();
                var group = (DamageNumberGroupWidget)numbers.CreateDamageGroup(id);
                for (var hit = 0; hit < count * 4 / id; hit++) group.AddDamageNumber((id * 1000) + hit, DamageNumberColor.Default);
            }

            _fixture.Wait(4);
        }
    }

    [Fact]
    public void ThePlaceIsHomeOrATowerOfTheOwnTeam()
    {
        var own = _fixture.Fight.AddTower('A', new Vector3(-100, 0, 0), CapturePointState.Captured, RehearsedFight.OwnTeam, 1);
        _fixture.Fight.AddTower('B', new Vector3(100, 0, 0), CapturePointState.Captured, RehearsedFight.OtherTeam, 1);
        var window = _fixture.Open<IChooseSpawnPointWindow>();
        var map = new MiniMapUpdater(
            window, _fixture.Camera, new ChooseSpawnPointControlPointsUpdater(window), new MiniMapPlayersUpdater(window, _fixture.Fight),
            null, null);
        _fixture.Wait(0.1, () => map.PostUpdate(State, Me));
        var places = _fixture.UiRoot.GetComponentsInChildren<ChooseSpawnPointControlPointWidget>();
        places.Find(place => place.PointId != own)!.ButtonSelect.Click();
        Assert.Equal(0u, window.SelectedPoint);
        places.Find(place => place.PointId == own)!.ButtonSelect.Click();
        Assert.Equal((own, true), (window.SelectedPoint, window.ChangePoint));

        // The same by their letters.
        foreach (var (key, place) in new[] { (Key.H, 0u), (Key.B, 0u), (Key.A, own) })
        {
            Runtime.Input.SetKey(key, true);
            Runtime.Step(0.02);
            Assert.Equal(place, window.SelectedPoint);
        }

        // Lost to the enemy: back home.
        State.WorldState.CaptureTower[own]!.CaptureTeamId = RehearsedFight.OtherTeam;
        _fixture.Wait(0.04, () => map.PostUpdate(State, Me));
        Assert.Equal((0u, false), (window.SelectedPoint, window.ChangePoint));
        map.Dispose();
    }

    [Fact]
    public void TheTableHasTheBestOnTopAndForgetsWhoLeft()
    {
        var window = _fixture.Open<IMatchStatisticWindow>();
        var updater = new MatchStatisticUpdater(window, State, Me);
        State.WorldState.AvatarStatistic[Me]!.Kills = 2;
        State.WorldState.AvatarStatistic[Me + 2]!.Kills = 3;
        Assert.Equal(["1 Tavi 3", "2 Runa 2"], Rows());
        State.WorldState.AvatarStatistic[Me]!.Assist = 4;
        Assert.Equal(["1 Runa 2", "2 Tavi 3"], Rows());
        State.WorldState.Client.Delete(Me);
        Assert.Equal(["1 Tavi 3"], Rows());
        updater.Dispose();

        IEnumerable<string> Rows()
        {
            updater.Update(State, Me);
            Runtime.Step(0.02);
            updater.Update(State, Me);
            return _fixture.Find<CombatStatisticsWidget>().AllyRootElements.Children.ToArray()
                .Select(row => string.Join(' ',
                    new[] { "Place", "Name", "Numbers/Kills" }.Select(part => row.Find(part)!.SceneObject.GetComponent<Text>()!.Value)));
        }
    }

    [Theory]
    [InlineData(120, 150, 0)]
    [InlineData(215, 150, 0)]
    [InlineData(260, 150, 1)]
    [InlineData(120, 300, 1)]
    public void ATowersLetterNeverLiesHalfUnderTheMinimap(float fromLeft, float fromTop, float alpha)
    {
        var letter = _fixture.Open<IMovingPointsContainerWindow>().CreateMovingPoint('A', out _)!;
        letter.UpdatePosition(FindPlace(fromLeft, fromTop) - new Vector3(0, CapturePointWidget.Height, 0), _fixture.Camera.BattleCamera);
        Assert.Equal(alpha, ((CapturePointWidget)letter).GetComponent<CanvasGroup>()!.Alpha);
    }

    [Theory]
    [InlineData(1280, 115, false)]
    [InlineData(1280, 130, true)]
    [InlineData(2560, 115, false)]
    [InlineData(2560, 130, true)]
    public void ATowersLetterStaysBelowThoseUnderTheClock(int width, float fromTop, bool isShown)
    {
        Runtime.Screen.Resize(width, width * 9 / 16);
        var letter = _fixture.Open<IMovingPointsContainerWindow>().CreateMovingPoint('A', out _)!;
        Runtime.Step(0.02);
        letter.UpdatePosition(FindPlace(640, fromTop) - new Vector3(0, CapturePointWidget.Height, 0), _fixture.Camera.BattleCamera);
        Assert.Equal(isShown, ((CapturePointWidget)letter).SceneObject.Active);
    }

    [Theory]
    [InlineData(300, 250, true)]
    [InlineData(640, 85, false)]
    [InlineData(150, 640, false)]
    public void AHintFramesItsTargetButNeitherALetterNorTheHealth(float fromLeft, float fromTop, bool isFramed)
    {
        var window = _fixture.Open<IBattleTutorialWindow>();
        window.ShowFlag(TutorialFlagType.KillTowersWeakSpot);
        Runtime.Step(0.02);
        var mark = window.TowerWeakSpotTargetFlag;
        mark.UpdateWidget(FindPlace(fromLeft, fromTop), default, _fixture.Camera.BattleCamera, true);
        Assert.Equal(isFramed, ((TargetTutorialFlagWidget)mark).SceneObject.Active);
    }

    /// <summary>Hits, kills, pointers and marks, all of them warm: then a frame without news costs nothing.</summary>
    [Fact]
    public void AFrameWithoutNewsAllocatesNothing()
    {
        _fixture.Fight.AddTower('A', new Vector3(10, 0, 30), CapturePointState.Captured, RehearsedFight.OtherTeam, 1);
        var windows = new BattleOverlayWindows(
            _fixture.Open<IIncomeDamageContainerWindow>(), _fixture.Open<IMovingPointsContainerWindow>(),
            _fixture.Open<IMovingPointersWindow>(),
            _fixture.Open<IWeakSpotContainerWindow>(), _fixture.Open<IDamageNumbersWindow>(), _fixture.Open<IPlayerControlsWindow>(),
            _fixture.Open<IKillLogWindow>(),
            _fixture.Open<ITharnSelectWindow>(), _fixture.Open<IMatchStatisticWindow>(), _fixture.Open<IPostCombatStatisticWindow>(),
            _fixture.Open<IMatchResultWindow>(),
            _fixture.Open<IDeathWindow>(), _fixture.Open<IKillCamWindow>(), _fixture.Open<IChooseSpawnPointWindow>(),
            _fixture.Open<IMatchEndNotifyPopup>());
        var services = new BattleOverlayServices
        {
            Camera = _fixture.Camera, Visibility = _fixture.Fight, Targets = this, Physics = Recorder.Make<ITharnWorld>().View,
            Keyboard = new KeyboardControls(Runtime.Input),
            Watch = static _ => { }, Selection = Selection,
        };
        var overlays = new BattleOverlays(windows, services, State, Me);
        var model = new GameStateModel(State, null, Me);
        var hit = State.WorldState[Me]!.AddOutgoingDamageHistory().Add();
        (hit.TargetId, hit.Amount, hit.Tick) = (Me + 1, 100, State.ServerTime + 1);
        State.WorldState[Me]!.AddIncomingDamageList().Add().SourceId = Me + 1;
        State.WorldState.EffectModifiers[Me]!.SniperMode = true;
        var sample = default(Sample);
        for (var frame = 0; frame < 30; frame++) Frame();
        _fixture.Fight.Step();
        for (var frame = 0; frame < 60; frame++) Frame();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var frame = 0; frame < 20; frame++) Frame();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        overlays.Dispose();

        void Frame()
        {
            overlays.PreUpdate(ref sample);
            model.Update(State);
            overlays.UpdateAlways(State);
            overlays.UpdateFight(model);
            overlays.Selection.PostUpdate(State, Me);
            overlays.Statistic.Update(State, Me);
            overlays.UpdatePlaces(State, Me);
            overlays.KillCam.PreUpdate(model);
            overlays.KillCam.PostUpdate(model, false);
            Runtime.Step(0.02);
        }
    }

    /// <summary>Ten metres ahead, where the player sees it at this point of the screen.</summary>
    private Vector3 FindPlace(float fromLeft, float fromTop)
    {
        var camera = _fixture.Camera.BattleCamera;
        var ahead = camera.Transform.Position + new Vector3(0, 0, 10);
        var perMetre = (camera.WorldToScreen(ahead + Vector3.UnitX).X * 1280 / Runtime.Screen.Width) - 640;
        return ahead + new Vector3((fromLeft - 640) / perMetre, (360 - fromTop) / perMetre, 0);
    }

    /// <summary>Runs in each frame when pointers and keys are known.</summary>
    private void Watch(Action? action)
    {
        if (action is null) return;
        new SceneObject("Watcher").AddComponent<UpdateEntrance>().Updatables.Add(new Each(action));
    }

    private sealed record Team(IReadOnlyList<DropTeamSlotLevel> DropTeam) : IPlayerInventoryViewModel;

    private sealed class Each(Action action) : IUpdatable
    {
        public void Update() => action();

        public void OnQuit()
        {
        }

        public void OnPause(bool isPaused)
        {
        }
    }

    /// <summary>Takes one photo in each frame.</summary>
    private sealed class SlowPhotoMaker : IPhotoMaker
    {
        private readonly Queue<AsyncResult<Texture>> _waiting = [];

        public List<TharnRenderData> Asked { get; } = [];

        public IAsyncResult<Texture> MakeTharnPhoto(TharnRenderData renderData, Texture photo)
        {
            Asked.Add(renderData);
            _waiting.Enqueue(new AsyncResult<Texture> { Result = photo });
            return _waiting.Last();
        }

        public void ProcessPhotos()
        {
            var taken = _waiting.Dequeue();
            taken.Result!.SetPixels(1, 1, new byte[4]);
            taken.AsyncResultType = AsyncResultType.Complete;
        }
    }
}
