using System.Runtime.CompilerServices;
using Backend;
using Client.Lobby;
using Client.Screens;
using Client.View;
using Engine;
using ReactiveBindings;
using Session;
using Session.Models;
using Tharn.Meta;
using Tharn.Net.Gameplay;

namespace Tharnfall.Tests;

/// <summary>The player's own screen, over the game's own backend.</summary>
public sealed class PlayerProfileTests : IDisposable
{
    private readonly TemporaryFolder _folder = new();
    private readonly StagedScreens _screens = new();
    private readonly EngineTimeService _time = new();
    private readonly BackendHost _backend;
    private readonly ClientSession _session;

    public PlayerProfileTests()
    {
        _backend = BackendHost.Start(new BackendSettings
        {
            Game = TharnGameModel.Create(ContentFiles.Open(Workshop.ContentHalf.Physics)),
            Database = _folder["backend.db"],
        });
        _session = new ClientSession(
            new ClientSettings(new EmbeddedBackend(_backend.Connections), new StoredPreferences(), _time) { PlayerName = "Runa" },
            session => new GameplayModel(new GameplayModelStateFactory(new GameplayServices(null!, _time, null!, session.DeviceId))));
        Until(() => _session.Model.Execute.State == ApplicationState.Idle);
    }

    public void Dispose()
    {
        _session.Dispose();
        _screens.Dispose();
        Task.Run(() => _backend.DisposeAsync().AsTask()).Wait();
        _folder.Dispose();
    }

    [Fact]
    public void APlayerTakesAnotherName()
    {
        var view = _screens.Stage.MakeView("playerprofile.prefab");
        view.Show();
        var (popup, spinner) = (_screens.Stage.MakeView("renamepopup.prefab"), _screens.Stage.Make<ITharnSpinnerPopup>());
        var profile = new PlayerProfileProperties(view.ViewModel!);
        using var presenter = new PlayerNamePresenter(
            profile, popup, new BusySpinner(spinner, new WindowsStack(null!)), new Refusals(_screens.Stage.Make<ICommonDialog>()),
            _screens.Stage.MakeView("playerprofilehintpopup.prefab"), _session.Meta);
        Assert.Equal("Runa", Shown("Name"));

        Press(view, "Rename");
        Assert.True(popup.IsShown);
        var field = _screens.UiRoot.GetComponentInChildren<InputField>()!;
        field.Value = "R";
        Assert.False(Find(popup, "Accept").IsInteractable);
        Press(popup, "Close");
        Assert.Equal((false, "Runa"), (popup.IsShown, Shown("Name")));

        // With the keys alone: the old name is selected, and Enter takes the new one, without the blank behind it.
        Press(view, "Rename");
        _screens.Wait(0.5);
        foreach (var letter in "Torvi ") _screens.Runtime.Input.Type(letter);
        _screens.Wait(0.05);
        _screens.Runtime.Input.SetKey(Key.Enter, true);
        // The press comes in the frame after the key.
        _screens.Wait(0.1);
        Assert.Equal((true, true), (popup.IsShown, spinner.IsShown));
        Until(() => !spinner.IsShown);
        Assert.Equal((false, "Torvi"), (popup.IsShown, Shown("Name")));
        Assert.Empty(_screens.Errors);
    }

    [Fact]
    public void ANewPlayersRecordIsShown()
    {
        var view = _screens.Stage.MakeView("playerprofile.prefab");
        view.Show();
        var (profile, player, game) = (new PlayerProfileProperties(view.ViewModel!), _session.Meta.LatestPlayerSnapshot!,
            _screens.Stage.Game);
        using var lifetime = new DisposableCollection();
        lifetime.Retain(new PlayerExperiencePresenter(profile, player));
        lifetime.Retain(new PlayerLevelRewardsPresenter(profile, player));
        lifetime.Retain(new PlayerLeaguePresenter(profile, game.TharnDb, player, () => { }));
        lifetime.Retain(new PlayerStatsPresenter(profile, player));
        lifetime.Retain(new PlayerTharnSlotsTooltipPresenter(profile, game.TharnDb, player));
        lifetime.Retain(new MessagePresenter(profile));

        Assert.Equal((1, profile.MaxLevel.Value), (profile.Level.Value, profile.LevelRewards.Length));
        Assert.Contains("Hatchling", _screens.UiRoot.GetComponentsInChildren<Text>().Select(text => text.Value));
        Find(view, "power").Click();
        Assert.Matches("^Slot I: [A-Z][a-z]+, level 1, power [1-9][0-9]*$", Shown("Slot"));
        Assert.Empty(_screens.Errors);
    }

    [Theory]
    [InlineData("Close")]
    [InlineData("Veil")]
    public void TheHintAboutLevelsCloses(string button)
    {
        var hint = _screens.Stage.Open<IPlayerProfileHintPopup>();
        _screens.Wait(1);
        Assert.False(hint.Close.TryGet());
        _screens.UiRoot.GetComponentsInChildren<Button>().Single(one => one.Name == button).Click();
        Assert.True(hint.Close.TryGet());
        Assert.Empty(_screens.Errors);
    }

    /// <summary>The catalog had more levels when he reached his.</summary>
    [Fact]
    public void WhoHasReachedTheLastLevelSeesIt()
    {
        var view = _screens.Stage.MakeView("playerprofile.prefab");
        var (profile, player) = (new PlayerProfileProperties(view.ViewModel!), _session.Meta.LatestPlayerSnapshot!);
        var attributes = new ReadonlyBundle(
            new Dictionary<BundlePath, BundleValue>(player.Raw.Profile.Attributes.ToDictionary()) { ["lvl_actual"] = 200 },
            copyOnWrite: false);
        var old = Nexarch.Domain.Immutable.Player.Profile.Set(player.Raw, player.Raw.Profile with { Attributes = attributes });
        using var presenter = new PlayerExperiencePresenter(profile, new TharnPlayerSnapshot(old, player.Version, _session.Meta.Catalog));
        Assert.Equal((200, 1), (profile.Level.Value, profile.Exp.Value));
    }

    private static Button Find(IWindowView view, string name) =>
        ((Component)view.ViewModel!).GetComponentsInChildren<Button>(true).Single(button => button.Name == name);

    private static void Press(IWindowView view, string name) => Find(view, name).Click();

    private string Shown(string name) =>
        _screens.UiRoot.GetComponentsInChildren<Text>().First(text => text.Name == name).Value;

    private void Until(Func<bool> isDone, [CallerArgumentExpression(nameof(isDone))] string awaited = "") => Waiting.Until(
        isDone,
        () =>
        {
            _time.UpdateCurrentTime();
            _session.Model.Execute.Update(new TimeData((float)_time.UnscaledDeltaTime, _time.UnscaledTime, _time.ScaledTime));
            _screens.Runtime.Step(0.02);
        },
        awaited,
        () => $"the client is in {_session.Model.Execute.State}. {string.Join(Environment.NewLine, _screens.Errors)}");
}
