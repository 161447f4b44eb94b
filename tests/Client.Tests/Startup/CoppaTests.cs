/*
 * Opens the age question of the game's start against an HttpListener on this machine and checks
 * who is asked and who gets straight in. Open builds the scene, the dialog and the controller; the
 * test then steps the runtime until the dialog is active or the root scene has begun. Answer
 * replies meanwhile from the listener's callback with _settings and _country, so both must be set
 * before Open. The controllers' host, HTTP client and resource provider are static, so the tests
 * share a collection with others, which keeps them from running at the same time.
 */
using System.Net;
using System.Runtime.CompilerServices;
using System.Text;
using Client.Startup;
using Engine;

namespace Client.Tests.Startup;

[Collection(nameof(EntryPointSceneController))]
public sealed class CoppaTests : IDisposable
{
    private const string ForAll = """{ "enabled": true, "show_to_everyone": true, "get_country_url": "" }""";
    private const string ByCountry = """{ "enabled": true, "show_to_everyone": false, "get_country_url": "ADDRESScountry" }""";

    private static readonly TextSource Scenes = new() { ["Root.scene"] = """{ "roots": [ { "name": "Game" } ] }""" };

    /// <summary>On a busy machine an answer takes longer than players wait for it.</summary>
    private static readonly HttpClient PatientHttp = new() { Timeout = Waiting.Patience };

    private readonly Runtime _runtime = new();
    private readonly ReservedPort _port = new();
    private readonly HttpListener _host = new();
    /// <summary>
    /// The paths asked for, in order. Answer adds to it from the listener's callback.
    /// </summary>
    private readonly List<string> _asked = [];
    private string _settings = "";
    private string _country = "";

    public CoppaTests()
    {
        _host.Prefixes.Add(_port.Address);
        _host.Start();
        _host.BeginGetContext(Answer, null);
        _runtime.Content = new ContentLibrary(new TypeCatalog(), Scenes);
        (CoppaSceneController.ContentHost, CoppaSceneController.Http) = (_port.Address, PatientHttp);
        EntryPointSceneController.ResourceProvider = null;
    }

    private bool HasBegun => _runtime.Scenes.Active.Name == CoppaSceneController.RootSceneName;

    /// <summary>
    /// Settings that are disabled ask nobody, even with show_to_everyone, and show_to_everyone
    /// needs no country. Where the country decides, "GB" is asked and "gb" is not.
    /// </summary>
    [Theory]
    [InlineData("""{ "enabled": false, "show_to_everyone": true, "get_country_url": "" }""", "GB", false)]
    [InlineData(ForAll, "", true)]
    [InlineData(ByCountry, "GB", true)]
    [InlineData(ByCountry, "gb", false)]
    public void TheHostSaysWhoIsAsked(string settings, string country, bool isAsked)
    {
        (_settings, _country) = (settings.Replace("ADDRESS", _port.Address), country);
        var dialog = Open();
        StepUntil(() => HasBegun || dialog.SceneObject.Active);
        // The wait ends on either outcome, so a game that has not begun means that the dialog is
        // up.
        Assert.Equal(isAsked, !HasBegun);
    }

    [Fact]
    public void WhoIsTooYoungStaysOutAndIsAskedAgainWithoutTheHost()
    {
        (_settings, _country) = (ByCountry.Replace("ADDRESS", _port.Address), "GB");
        var dialog = Open();
        StepUntil(() => dialog.SceneObject.Active);
        // Both at once count as the more careful answer.
        dialog.Yes.Clicked.Invoke();
        dialog.No.Clicked.Invoke();
        // Ten seconds of game time, in which a player let in by mistake would get to the root
        // scene.
        for (var frame = 0; frame < 100; frame++) _runtime.Step(0.1);
        Assert.False(HasBegun);
        Assert.Equal((false, true), (dialog.AskState[0].Active, dialog.DeniedState[0].Active));

        // From here on there is no host to ask. After the refusal the question still has to come
        // back, and after a yes the next opening has to let the player in with no question at all.
        _host.Stop();
        dialog = Open();
        StepUntil(() => dialog.SceneObject.Active);
        dialog.Yes.Clicked.Invoke();
        StepUntil(() => HasBegun);

        Open();
        StepUntil(() => HasBegun);
        Assert.Equal(["/config/coppa.json", "/country"], _asked);
    }

    [Fact]
    public void ASlowMachineLetsNobodyInUnasked()
    {
        _settings = ForAll;
        var dialog = Open();
        // One frame of six seconds is longer than the five that players wait for the host. It must
        // not pass for a host that stays silent, or the player would get in unasked.
        _runtime.Step(6);
        StepUntil(() => HasBegun || dialog.SceneObject.Active);
        Assert.False(HasBegun);
    }

    [Fact]
    public void AHostThatAnswersNonsenseHoldsNobodyUp()
    {
        // Valid JSON, but without show_to_everyone and get_country_url.
        _settings = """{ "enabled": true }""";
        Open();
        // 45 steps of 0.1 make 4.5 seconds, just short of the five, so the player must still be
        // waiting.
        for (var frame = 0; frame < 45; frame++) _runtime.Step(0.1);
        Assert.False(HasBegun);
        // The half second that is left would take 5,000 frames at the default step of 0.0001; at
        // 0.05 it takes about ten.
        StepUntil(() => HasBegun, step: 0.05);
    }

    public void Dispose()
    {
        // Ends the request that is still awaited: Answer is called once more and leaves through
        // its catch.
        _host.Close();
        _port.Dispose();
        _runtime.Dispose();
    }

    private CoppaDialogWidget Open()
    {
        _runtime.Scenes.Open("COPPA", [], SceneLoadMode.Single);
        var dialog = new SceneObject("Dialog") { Active = false }.AddComponent<CoppaDialogWidget>();
        (dialog.Yes, dialog.No, dialog.Ok) = (AddButton(), AddButton(), AddButton());
        (dialog.AskState, dialog.DeniedState) = ([new SceneObject("Question")], [new SceneObject("Denial") { Active = false }]);
        // Made inactive so that its connection screen and dialog are in place before it starts;
        // activating it below sets it going.
        var controller = new SceneObject("Controller") { Active = false }.AddComponent<CoppaSceneController>();
        (controller.ConnectionScreen, controller.CoppaDialog) = (new SceneObject("Connection"), dialog);
        controller.SceneObject.Active = true;
        return dialog;

        static Button AddButton() => new SceneObject("Button").AddComponent<Button>();
    }

    /// <param name="step">
    /// Players wait five seconds for the host. It answers in real time, of which a busy machine needs more: theirs goes by slowly.
    /// </param>
    private void StepUntil(Func<bool> isDone, double step = 0.0001, [CallerArgumentExpression(nameof(isDone))] string awaited = "") =>
        Waiting.Until(isDone, () => _runtime.Step(step), awaited);

    private void Answer(System.IAsyncResult request)
    {
        try
        {
            var context = _host.EndGetContext(request);
            _asked.Add(context.Request.Url!.AbsolutePath);
            // With $$ only doubled braces are filled in, so the single ones stay JSON. Paths other
            // than /country get the settings.
            var text = _asked[^1] == "/country" ? $$"""{ "country": "{{_country}}" }""" : _settings;
            context.Response.Close(Encoding.UTF8.GetBytes(text), willBlock: true);
            // The next request is taken only after this reply, so one Answer works at a time and
            // _asked[^1] above is its own path. Without this call the host would answer just once.
            _host.BeginGetContext(Answer, null);
        }
        catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException or InvalidOperationException)
        {
            // The host was closed.
        }
    }
}
