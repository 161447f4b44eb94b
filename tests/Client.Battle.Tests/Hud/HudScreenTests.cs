using System.Numerics;
using Client.Texts;
using Engine;
using Session.Preferences;
using Tharn.Common;
using Tharn.Content;

namespace Client.Battle.Tests;

/// <summary>What the player sees: the game's own templates over a made-up fight.</summary>
public sealed class HudScreenTests : IDisposable
{
    private const uint Client = RehearsedFight.ClientId;
    private const uint Enemy = Client + 1;

    private readonly HudFixture _fixture = new();
    private readonly BattleHud _hud;

    public HudScreenTests()
    {
        _fixture.Fight.AddTower('B', new Vector3(40, 0, -20), CapturePointState.Captured, RehearsedFight.OwnTeam, 1, true);
        for (var index = 0u; index < 4; index++) Fight.Place(Client + index, new Vector3(index * 4, 0, index * 12), Quaternion.Identity);
        _hud = _fixture.Start();
        Play(0.5);
    }

    private RehearsedFight Fight => _fixture.Fight;

    private Tharn.Common.WorldState.TableSet World => Fight.State.WorldState;

    public void Dispose()
    {
        _hud.Dispose();
        Assert.Empty(_fixture.Errors);
        _fixture.Dispose();
    }

    [Theory]
    [InlineData(5, "Unstoppable")]
    [InlineData(7, "Unstoppable x3")]
    public void AStreakCountsOnBeyondItsLastName(uint kills, string words)
    {
        LoadTexts();
        World.AvatarStatistic[Client]!.CurrentKillStreak = kills;
        Play(0.5);
        Assert.Contains(words, Words());
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void WhatHappensBehindTheTableIsNewsAndWhatHappensToTheDeadIsNot(uint deaths, bool isNews)
    {
        LoadTexts();
        _hud.Return(Fight.State, Client);
        var statistic = World.AvatarStatistic[Client]!;
        (statistic.CurrentKillStreak, statistic.Deaths) = (5, statistic.Deaths + deaths);
        _hud.Return(Fight.State, Client);
        Play(0.5);
        Assert.Equal(isNews, Words().Contains("Unstoppable"));
    }

    [Theory]
    [InlineData(EffectType.Sniper)]
    [InlineData(EffectType.ArtilleryMode)]
    public void AScopeGoesWithTheCreatureThatLookedThroughIt(EffectType type)
    {
        var hud = _fixture.Windows.Hud;
        var scope = type == EffectType.Sniper ? hud.SniperCrosshair : hud.ArtilleryCrosshair;
        Fight.AddEffect(type, 100);
        Play(0.1);
        Assert.True(scope.IsActive);

        World.Avatar[Client]!.TharnInited = false;
        World.EffectList.Delete(Client);
        Play(0.1);
        Assert.False(scope.IsActive);
    }

    [Fact]
    public void LossesAreShownAndThenRunOut()
    {
        var bar = _fixture.Find<HpProgressWidget>().GetComponent<LerpProgressBarWidget>()!;
        var (main, under) = (bar.ProgressBar!.GetComponent<Image>()!, bar.UnderProgressBar!.GetComponent<Image>()!);
        Assert.Equal((0.7f, 0.7f), (main.FillAmount, under.FillAmount));

        // The first change after the start needs no wait; the next one does.
        World.Health[Client]!.CurrentHealth -= 1120;
        Play(0.1);
        Assert.Equal(0.6f, main.FillAmount, 0.001f);
        Assert.InRange(under.FillAmount, 0.65f, 0.7f);
        Assert.Equal("6720", HudFixture.Words(bar)[0]);
        Play(3);
        Assert.Equal(0.6f, under.FillAmount, 0.002f);
        World.Health[Client]!.CurrentHealth -= 1120;
        Play(0.2);
        Assert.Equal(0.6f, main.FillAmount, 0.001f);
        Play(0.2);
        Assert.Equal(0.5f, main.FillAmount, 0.001f);

        // Armored creatures heal over time, so both layers climb together; heals that follow each other add up.
        Play(3);
        World.Health[Client]!.CurrentHealth += 1000;
        Play(0.1);
        World.Health[Client]!.CurrentHealth += 120;
        Play(0.28);
        Assert.InRange(main.FillAmount, 0.501f, 0.59f);
        Assert.Equal(main.FillAmount, under.FillAmount);
        var heal = Assert.Single(_fixture.Find<HpProgressWidget>().GetComponentsInChildren<HealWidget>(false));
        Assert.Equal("+1120", heal.GetComponent<Text>()!.Value);
        Play(2);
        Assert.False(heal.SceneObject.Active);
    }

    [Theory]
    [InlineData(0.26f, "lime", false)]
    [InlineData(0.25f, "gold", false)]
    [InlineData(0.1f, "ember", true)]
    public void LittleHealthChangesItsColour(float share, string color, bool blinks)
    {
        World.Health[Client]!.CurrentHealth = 11200 * share;
        Play(0.06);
        var main = _fixture.Find<HpProgressWidget>().GetComponent<LerpProgressBarWidget>()!.ProgressBar!.GetComponent<Image>()!;
        Play(0.1);
        Assert.Equal(_fixture.Runtime.Content!.Palette[color].WithAlpha(1), main.Color.WithAlpha(1));
        Play(0.85);
        Assert.Equal(blinks ? 0.5f : 1, main.Alpha, 0.05f);
    }

    [Fact]
    public void ABarThatHadNothingToShowFillsAgain()
    {
        var bar = _fixture.Find<HpProgressWidget>().GetComponent<LerpProgressBarWidget>()!;
        bar.Init(0, 0, 0);
        Assert.Equal(0, bar.ProgressBar!.GetComponent<Image>()!.FillAmount);
        _fixture.Wait(3, () => bar.UpdateProgress(50, 100, 0, false));
        Assert.Equal(0.5f, bar.ProgressBar!.GetComponent<Image>()!.FillAmount, 0.002f);
    }

    /// <summary>Lost health of these creatures becomes room in their carapace, and the maximum of the health sinks along.</summary>
    /// <param name="health">All that is left of 3600.</param>
    /// <param name="carapace">What has grown in it since.</param>
    [Theory]
    [InlineData(333, 1050, false)]
    [InlineData(333, 0, true)]
    [InlineData(3600, 0, false)]
    public void ACarapaceShowsAndCounts(int health, int carapace, bool isInDanger)
    {
        var bars = _fixture.Find<HealthBarWidget>();
        bars.RefreshTharnFaction(FactionType.Green, null);
        bars.UpdateCarapaceProgress(3600, 3600, 1200, 1200, false);
        _fixture.Wait(3, () => bars.UpdateCarapaceProgress(health, health, carapace, 4800 - health, false));

        var bar = _fixture.Find<CarapaceProgressWidget>().GetComponent<LerpProgressBarWidget>()!;
        Assert.Equal((health + carapace) / 4800f, bar.ProgressBar!.GetComponent<Image>()!.FillAmount, 0.002f);
        Assert.Equal(health / 4800f, bar.OffsetCover!.GetComponent<Image>()!.FillAmount, 0.002f);
        var edges = _fixture.UiRoot.GetComponentsInChildren<CanvasGroup>(true).Find(group => group.SceneObject.Name == "DangerBar")!;
        Assert.Equal(isInDanger, edges.Alpha > 0);
    }

    [Fact]
    public void TheBarOnTopCountsScoreTokensAndTime()
    {
        var (bar, widget) = (_fixture.Windows.Hud.BattleInfoBar, _fixture.Find<BattleInfoBarWidget>());
        var (time, tokens) = (widget.Time, widget.TokensWidget);
        Assert.Equal(("742", "618", "04:37"), (HudFixture.Words(widget.AllyScore)[0], HudFixture.Words(widget.EnemyScore)[0], time.Value));
        Assert.Equal(["3", "", ""], HudFixture.Words(tokens));
        bar.UpdateTimer(15.5f, false, false);
        Assert.Equal(("00:15", 28), (time.Value, time.FontSize));
        bar.UpdateTimer(15.2f, false, false);
        Assert.Equal(28, time.FontSize);
        bar.UpdateTimer(15, false, false);
        Assert.Equal(("15", true), (time.Value, time.FontSize > 28));

        bar.UpdateTokens(5);
        bar.UpdateTokens(6);
        Assert.Equal(["6", "+3", ""], HudFixture.Words(tokens));
        bar.UpdateTokens(4);
        Assert.Equal(["6", "+3", "-2"], HudFixture.Words(tokens));
        Play(0.7);
        Assert.Equal("3", HudFixture.Words(tokens)[0]);

        bar.InitLives();
        bar.UpdateLives(2, 5, 0, 4);
        bar.UpdateLives(1, 5, 0, 4);
        var lives = widget.AllyLivesRoot!.GetComponentsInChildren<Image>();
        Assert.Equal([true, true, false, false, false], lives.Select(life => life.Alpha < 1));
    }

    [Fact]
    public void BarsFollowCreaturesOnTheScreen()
    {
        var bars = _fixture.Find<HpWidget>().GetComponentsInChildren<PlayerInfoWidget>();
        Assert.Equal(["Nadir", "Tavi", "Quill"], bars.Select(bar => bar.PlayerName.Value));
        var far = bars[2].Rect!;
        var head = _fixture.Camera.BattleCamera.WorldToScreen(World.CTransform[Client + 3]!.Position + new Vector3(0, 3.4f, 0));
        Assert.Equal(head.X, far.Position.X, 0.1f);
        Assert.Equal(head.Y, far.Position.Y, 0.1f);

        // The bar of somebody near never leaves the screen upwards, and goes when its creature is behind the camera.
        _fixture.Camera.BattleCamera.Transform.Position = new Vector3(0, 1, -10);
        Fight.Place(Enemy, new Vector3(0, 0, -7), Quaternion.Identity);
        Play(0.3);
        Assert.Equal(-176, bars[0].Rect!.AnchoredPosition.Y, 0.1f);
        Fight.Place(Enemy, new Vector3(0, 0, -30), Quaternion.Identity);
        Play(0.02);
        Assert.Equal(0, bars[0].GetComponent<CanvasGroup>()!.Alpha);
    }

    [Fact]
    public void WhomOnlyFriendsSeeHasHisNameWithoutABar()
    {
        var bar = (PlayerInfoWidget)_fixture.Windows.Hp.CreateHp();
        bar.StartSettings("Slate", false, false);
        var health = bar.GetComponentInChildren<HpProgressPlayerInfoWidget>(true)!;
        foreach (var isSeen in new[] { false, true })
        {
            bar.SetActive(true, isSeen);
            Play(1);
            Assert.Equal((true, isSeen), (IsToBeSeen(bar.PlayerName), IsToBeSeen(health)));
        }

        // Whoever comes back from elsewhere sees nobody yet.
        _fixture.Windows.Hp.Hide();
        _fixture.Windows.Hp.Show();
        Assert.False(IsToBeSeen(bar.PlayerName));

        static bool IsToBeSeen(Component part)
        {
            for (var place = part.Transform; place is not null; place = place.Parent)
            {
                if (place.SceneObject.GetComponent<CanvasGroup>() is { Alpha: 0 }) return false;
            }

            return true;
        }
    }

    [Fact]
    public void WhoWasAimedAtForAMomentLosesHisArrows()
    {
        var bar = (PlayerInfoWidget)_fixture.Windows.Hp.CreateHp();
        bar.StartSettings("Slate", false, false);
        bar.SetActive(true, true);
        foreach (var isTarget in new[] { true, false })
        {
            bar.UpdateWidget(new Vector3(0, 0, 20), default, _fixture.Camera.BattleCamera, [], isTarget, true);
            Play(0.04);
        }

        Play(0.5);
        Assert.Equal(0, bar.GetComponentsInChildren<CanvasGroup>(true).Single(group => group.Name == "Target").Alpha);
    }

    [Fact]
    public void TheBarOfTheFallenFadesWhereTheyFellWhenThePlayerTurnsToTheNextOne()
    {
        var bar = _fixture.Find<HpWidget>().GetComponentsInChildren<PlayerInfoWidget>()[0];
        World.CTransform.Delete(Enemy);
        Play(0.1);
        var before = bar.PlayerName.Transform.Position.X;
        _fixture.Camera.BattleCamera.Transform.LookAt(new Vector3(8, 4, 12));
        Play(0.02);
        Assert.True(bar.PlayerName.Transform.Position.X < before - 50, $"{before} -> {bar.PlayerName.Transform.Position.X}");
    }

    [Fact]
    public void TheMapShowsWhereEverybodyIsAndLooks()
    {
        // The arena's picture shows 160 metres.
        Fight.Place(Client, new Vector3(20, 0, 0), Quaternion.Identity);
        Play(0.02);
        var map = _fixture.Find<MiniMapWidget>();
        var perMetre = map.Frame.Width * map.Zoom / 160;
        var markers = map.GetComponentsInChildren<MinimapPlayerWidget>();
        var (enemy, own, tower) = (markers[0], markers[^1], map.GetComponentInChildren<MinimapControlPointWidget>()!);
        Assert.Equal(new Vector2(4, 12) * perMetre, enemy.Rect!.AnchoredPosition, IsNear);
        Assert.Equal(new Vector2(40, -20) * perMetre, tower.Rect!.AnchoredPosition, IsNear);

        // The player stays in the middle until the picture's edge is reached.
        Fight.Place(Client, new Vector3(10, 0, 75), Rotations.FromEuler(0, 90, 0));
        Play(0.02);
        Assert.Equal(90, own.Transform.Find("Marker")!.LocalEulerAngles.Z, 0.1f);
        Assert.Equal(new Vector2(-10 * perMetre, (map.Frame.Height / 2) - (80 * perMetre)), map.Area.AnchoredPosition, IsNear);

        // The tower is out of the picture now, and waits at its edge.
        var fromMiddle = tower.Rect.AnchoredPosition + map.Area.AnchoredPosition;
        Assert.InRange(fromMiddle.Y, -map.Frame.Height / 2 + 10, -map.Frame.Height / 2 + 20);

        // A marker that serves somebody else betrays nothing at the place where it stood.
        var shown = enemy.GetComponentInChildren<CanvasGroup>()!;
        Assert.Equal(1, shown.Alpha);
        enemy.SetSettings(isSelfPlayer: false, isAllyTeam: false);
        Assert.Equal(0, shown.Alpha);

        static bool IsNear(Vector2 one, Vector2 other) => Vector2.Distance(one, other) < 0.01f;
    }

    [Fact]
    public void TheMapIsWhereThePlayerEntersAlsoBeforeHeHasLookedAround()
    {
        Fight.Place(Client, new Vector3(20, 0, 0), Quaternion.Identity);
        using var players = new MiniMapPlayersUpdater(_fixture.Windows.MiniMap, new VisibilityManager());
        players.Init(new MapToMinimapProjector(_fixture.Windows.MiniMap.Size));
        players.ProcessUpdate(Fight.State, Client, _fixture.Camera.BattleCamera);
        _fixture.Runtime.Step(0.02);
        Assert.True(_fixture.Find<MiniMapWidget>().Area.AnchoredPosition.X < -10);
    }

    [Fact]
    public void ANewLifeDoesNotBeginWithTheRedBarOfTheLastOne()
    {
        var bar = _fixture.Find<HpProgressWidget>();
        World.Health[Client]!.CurrentHealth = 1;
        Play(0.5);
        _fixture.Windows.Hud.Hide();
        World.Health[Client]!.CurrentHealth = World.Health[Client]!.MaxHealth;
        _fixture.Windows.Hud.Show();
        Play(0.02);
        var first = Colors();
        Play(0.5);
        Assert.Equal(Colors(), first);

        string Colors() => string.Join(' ', bar.GetComponentsInChildren<Image>().Select(image => image.Color));
    }

    [Fact]
    public void BarsLeaveTheCrosshairAndEachOtherFreeAndTheTargetsStaysNearest()
    {
        for (var index = 1u; index < 4; index++) Fight.Place(Client + index, new Vector3(index * 0.3f, 0, 50), Quaternion.Identity);
        Fight.Aim(Client + 3, 50);
        Play(1);

        var names = _fixture.Find<HpWidget>().GetComponentsInChildren<PlayerInfoWidget>().Select(bar => bar.PlayerName)
            .OrderBy(name => name.Transform.Position.Y).ToArray();
        Assert.Equal("Quill", names[0].Value);
        Assert.True(names[0].Transform.Position.Y > 360 + 70);
        Assert.All(names.Zip(names.Skip(1)), pair => Assert.True(pair.Second.Transform.Position.Y - pair.First.Transform.Position.Y > 20));
    }

    [Fact]
    public void ABarStepsOverTheLetterOfATower()
    {
        var far = _fixture.Find<HpWidget>().GetComponentsInChildren<PlayerInfoWidget>()[2];
        float Rise() => far.PlayerName.Transform.Position.Y - far.Rect!.Position.Y;
        var usual = Rise();
        Fight.AddTower('C', World.CTransform[Client + 3]!.Position - new Vector3(0, 2.6f, 0), CapturePointState.Neutral, 0, 0, false);
        World.AvatarVolatile[Client]!.StandingAtPointId = 0;
        Play(1);
        Assert.InRange(Rise() - usual, 20, 30);
    }

    [Theory]
    [InlineData(true, 200, 235)]
    [InlineData(false, 141, 176)]
    public void ABarStaysBelowWhatIsSaidAboutThePlayersTower(bool isAtTower, float from, float to)
    {
        // Before the player, and taller than the picture.
        Fight.Place(Enemy, new Vector3(0, 5, 2), Quaternion.Identity);
        if (!isAtTower) World.AvatarVolatile[Client]!.StandingAtPointId = 0;
        Play(1);
        var bar = _fixture.Find<HpWidget>().GetComponentsInChildren<PlayerInfoWidget>()[0];
        Assert.InRange(720 - bar.PlayerName.Transform.Position.Y, from, to);
        Assert.Equal(1, bar.Transform.Find("Body")!.GetComponent<CanvasGroup>()!.Alpha, 0.01f);
    }

    [Fact]
    public void WhatHappensAtATowerIsSaidOnceAlsoWhenThePlayerComesBack()
    {
        var (hud, words) = (_fixture.Windows.Hud, _fixture.Find<CaptureWidget>().ContestedEventWidget);
        hud.DrawPointContestedStatus(true, false, "battle.contesting");
        Play(1);
        hud.DrawPointContestedStatus(false, true, "");
        Play(1);
        hud.DrawPointContestedStatus(true, false, "battle.contesting");
        Play(0.1);
        Assert.Equal((true, false), (words.PointStatus.IsActiveAndEnabled, words.AnimationPointStatus.IsActiveAndEnabled));
    }

    [Fact]
    public void OneWordAtATimeTellsAboutATower()
    {
        LoadTexts();
        var words = _fixture.Find<CaptureWidget>().GetComponentsInChildren<PointEventWidget>(true);
        var tower = World.CaptureTower[World.AvatarVolatile[Client]!.StandingAtPointId]!;
        World.Health[Client]!.CurrentHealth = World.Health[Client]!.MaxHealth;
        Tell(CapturePointState.Capturing, CaptureContestState.SingleTeam, "Capturing");
        Tell(CapturePointState.Captured, CaptureContestState.SingleTeam, "Captured");
        Tell(CapturePointState.Captured, CaptureContestState.MultipleTeams, "Defend");
        // It was shot down while both teams stood there.
        Tell(CapturePointState.Neutral, CaptureContestState.MultipleTeams, "Contested");
        Tell(CapturePointState.Captured, CaptureContestState.SingleTeam, "Captured");
        Tell(CapturePointState.Capturing, CaptureContestState.SingleTeam, "Capturing");

        void Tell(CapturePointState state, CaptureContestState contest, string word)
        {
            (tower.State, tower.Contest) = (state, contest);
            Play(0.5);
            Assert.Equal([word], Read());
        }

        IEnumerable<string> Read() => words.Select(word => word.PointStatus).Where(text => text is { IsActiveAndEnabled: true, Alpha: > 0 })
            .Select(text => text.Value.Trim());
    }

    [Fact]
    public void AWordThatWasNeverSaidIsNotSeenToEnd()
    {
        _fixture.Windows.Hud.DrawPointHealingStatus(true, true);
        Assert.Equal(0, _fixture.Find<CaptureWidget>().HealingEventWidget.PointStatus.Alpha);
    }

    [Theory]
    [InlineData(false, false, true)]
    [InlineData(true, false, false)]
    [InlineData(true, true, true)]
    public void WhatEndedBehindAnotherScreenIsNotSeenToEnd(bool wasCovered, bool wentOnAfterwards, bool isSeenToEnd)
    {
        var (hud, screen) = (_fixture.Windows.Hud, _fixture.Find<HudWidget>());
        var icon = hud.StatusBar.CreateStatusEffect(null, StatusEffectStyle.Buff);
        Tell(holds: true);
        _fixture.Wait(1);
        var signs = screen.GetComponentsInChildren<StatusEffectWidget>()
            .Concat<Component>([screen.CaptureWidget, screen.WeakSpotIndicatorWidget]).ToArray();
        Assert.Equal(3, Count());

        screen.SceneObject.Active = !wasCovered;
        _fixture.Wait(1);
        screen.SceneObject.Active = true;
        Assert.Equal(3, Count());
        if (wentOnAfterwards) Tell(holds: true);
        Tell(holds: false);
        Assert.Equal(isSeenToEnd ? 3 : 0, Count());
        _fixture.Wait(1);
        Assert.Equal(0, Count());

        int Count() => signs.Count(static sign => sign.IsActiveAndEnabled);

        void Tell(bool holds)
        {
            if (holds) icon.Update(0.5f);
            else icon.Dispose();
            hud.StatusBar.UpdateWeakSpot(holds ? 0.5f : 0);
            hud.DrawCapturePoint(holds, 0, CapturePointState.Neutral, false, "B", 1, []);
        }
    }

    [Fact]
    public void TheWarningOfTheEndGoesByItself()
    {
        var words = _fixture.Find<MatchEndMessageWidget>().GetComponentInChildren<Text>(true)!;
        World.Match[Tharn.Sim.Systems.SingletonUtils.EntityId]!.StateTimeout = Fight.State.ServerTime + 100;
        Play(1);
        Assert.True(words.IsActiveAndEnabled);
        Play(5);
        Assert.False(words.IsActiveAndEnabled);
    }

    [Theory]
    [InlineData(0, 30, 0)]
    [InlineData(20, -30, -135)]
    [InlineData(-20, -30, 135)]
    [InlineData(-20, -10.1f, 90)]
    public void PointersTurnTowardsTheirPlaceAlsoBehindTheCamera(float x, float z, float angle)
    {
        var pointer = new SceneObject("Pointer").Transform;
        CameraUtils.LookAt(pointer, _fixture.Camera.BattleCamera, new Vector3(x, 6, z), 0, 180);
        Assert.Equal(angle, Vectors.WrapAngle(pointer.EulerAngles.Z), 1f);
    }

    [Fact]
    public void AFrameInWhichNothingChangesCostsNoMemory()
    {
        Fight.Aim(Enemy, 27);
        Fight.AddEffect(EffectType.Slow, 20000);
        Play(12);
        Move();
        var before = GC.GetAllocatedBytesForCurrentThread();
        Move();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        // Creatures move and time passes, but no number changes.
        void Move()
        {
            for (var frame = 0; frame < 100; frame++)
            {
                Fight.Place(Enemy, new Vector3(4, 0, 12 + (frame * 0.01f)), Quaternion.Identity);
                _fixture.Camera.BattleCamera.Transform.Position = new Vector3(frame * 0.02f, 4, -10);
                Fight.State.Time++;
                Fight.State.ClientTime++;
                _hud.PostUpdate(Fight.State, Client, 0.02);
                _hud.PostCameraUpdate(Fight.State, Client, false);
            }
        }
    }

    [Fact]
    public void HitsKillsAndCapturesCostNoMemoryWhateverTheirNumbers()
    {
        var tower = World.CaptureTower[World.AvatarVolatile[Client]!.StandingAtPointId]!;
        World.Health[Client]!.CurrentHealth = World.Health[Client]!.MaxHealth;
        var slow = Fight.AddEffect(EffectType.Slow, 20000);
        Fight.Aim(Enemy, 1);
        // The first round runs all code once.
        Round(1);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Round(2);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Round(uint round)
        {
            for (var turn = 0u; turn < 8; turn++)
            {
                var (isOdd, fresh) = (turn % 2 == 1, (round * 8) + turn);
                World.Health[Client]!.CurrentHealth = isOdd ? 900 + fresh : 9000 + (fresh * 7);
                World.Health[Enemy]!.MaxHealth = 10000 + (fresh * 500);
                World.Avatar[Enemy]!.TharnInited = isOdd;
                World.EffectModifiers[Enemy + 1]!.DamageBoostMultiplier = isOdd ? 2 : 1;
                World.TeamScore[RehearsedFight.OwnTeam]!.Score = 742 + fresh;
                World.AvatarTokens[Client]!.TokenCount = isOdd ? fresh : fresh * 10;
                World.AvatarStatistic[Client]!.CurrentKillStreak = fresh;
                (tower.State, tower.Contest) = isOdd
                    ? (CapturePointState.Captured, CaptureContestState.MultipleTeams)
                    : (CapturePointState.Capturing, CaptureContestState.SingleTeam);
                slow.Type = isOdd ? EffectType.Slow : EffectType.DamageResistance;
                Fight.CurrentTarget!.WorldDistance = fresh;
                for (var tick = 0; tick < 70; tick++)
                {
                    Fight.Step();
                    Frame();
                    _fixture.Runtime.Step(0.05);
                }
            }
        }
    }

    private void LoadTexts()
    {
        var texts = new TextTable(_fixture.Runtime.Content!.Load<TextAsset>("texts.csv").Text);
        LocalizationWrapper.Localization = new Localization(
            _fixture.Runtime.Content.Load<LocalizationSettings>("localizationsettings.asset"), texts,
            PrefsDataProvider.InMemory().CommonData, Localization.DefaultLanguage);
    }

    private IEnumerable<string> Words() => HudFixture.Words(_fixture.Find<HudWidget>()).Select(text => text.Trim());

    private void Play(double seconds) => _fixture.Wait(seconds, Frame);

    private void Frame()
    {
        _hud.PostUpdate(Fight.State, Client, 0.02);
        _hud.PostCameraUpdate(Fight.State, Client, false);
    }
}
