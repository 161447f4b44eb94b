using System.Net;
using System.Net.Sockets;
using System.Text;
using Client.Startup;
using Engine;

namespace Client.Tests.Startup;

[Collection(nameof(EntryPointSceneController))]
public sealed class CoppaTests : IDisposable
{
    private const string ForAll = """{ "enabled": true, "show_to_everyone": true, "get_country_url": "" }""";
    private const string ByCountry = """{ "enabled": true, "show_to_everyone": false, "get_country_url": "ADDRESS/country" }""";

    private static readonly TextSource Scenes = new() { ["Root.scene"] = """{ "roots": [ { "name": "Game" } ] }""" };

    private readonly Runtime _runtime = new();
    private readonly HttpListener _host = new();
    private readonly List<string> _asked = [];
    private readonly string _address;
    private string _settings = "";
    private string _country = "";

    public CoppaTests()
    {
        using (var probe = new TcpListener(IPAddress.Loopback, 0))
        {
            probe.Start();
            _address = $"http://127.0.0.1:{((IPEndPoint)probe.LocalEndpoint).Port}";
        }

        _host.Prefixes.Add(_address + "/");
        _host.Start();
        _host.BeginGetContext(Answer, null);
        _runtime.Content = new ContentLibrary(new TypeCatalog(), Scenes);
        (CoppaSceneController.ContentHost, EntryPointSceneController.ResourceProvider) = (_address, null);
    }

    private bool HasBegun => _runtime.Scenes.Active.Name == CoppaSceneController.RootSceneName;

    [Theory]
    [InlineData("""{ "enabled": false, "show_to_everyone": true, "get_country_url": "" }""", "GB", false)]
    [InlineData(ForAll, "", true)]
    [InlineData(ByCountry, "GB", true)]
    [InlineData(ByCountry, "gb", false)]
    public void TheHostSaysWhoIsAsked(string settings, string country, bool isAsked)
    {
        (_settings, _country) = (settings.Replace("ADDRESS", _address), country);
        var dialog = Open();
        StepUntil(() => HasBegun || dialog.SceneObject.Active);
        Assert.Equal(isAsked, !HasBegun);
    }

    [Fact]
    public void WhoIsTooYoungStaysOutAndIsAskedAgainWithoutTheHost()
    {
        (_settings, _country) = (ByCountry.Replace("ADDRESS", _address), "GB");
        var dialog = Open();
        StepUntil(() => dialog.SceneObject.Active);
        // Both at once count as the more careful answer.
        dialog.Yes.Clicked.Invoke();
        dialog.No.Clicked.Invoke();
        for (var frame = 0; frame < 100; frame++) _runtime.Step(0.1);
        Assert.False(HasBegun);
        Assert.Equal((false, true), (dialog.AskState[0].Active, dialog.DeniedState[0].Active));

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
        _runtime.Step(6);
        StepUntil(() => HasBegun || dialog.SceneObject.Active);
        Assert.False(HasBegun);
    }

    [Fact]
    public void AHostThatAnswersNonsenseHoldsNobodyUp()
    {
        _settings = """{ "enabled": true }""";
        Open();
        for (var frame = 0; frame < 45; frame++) _runtime.Step(0.1);
        Assert.False(HasBegun);
        StepUntil(() => HasBegun);
    }

    public void Dispose()
    {
        _host.Close();
        _runtime.Dispose();
    }

    private CoppaDialogWidget Open()
    {
        _runtime.Scenes.Open("COPPA", [], SceneLoadMode.Single);
        var dialog = new SceneObject("Dialog") { Active = false }.AddComponent<CoppaDialogWidget>();
        (dialog.Yes, dialog.No, dialog.Ok) = (AddButton(), AddButton(), AddButton());
        (dialog.AskState, dialog.DeniedState) = ([new SceneObject("Question")], [new SceneObject("Denial") { Active = false }]);
        var controller = new SceneObject("Controller") { Active = false }.AddComponent<CoppaSceneController>();
        (controller.ConnectionScreen, controller.CoppaDialog) = (new SceneObject("Connection"), dialog);
        controller.SceneObject.Active = true;
        return dialog;

        static Button AddButton() => new SceneObject("Button").AddComponent<Button>();
    }

    private void StepUntil(Func<bool> isDone)
    {
        for (var frame = 0; frame < 1000 && !isDone(); frame++)
        {
            // The host answers in real time.
            Thread.Sleep(5);
            _runtime.Step(0.02);
        }

        Assert.True(isDone());
    }

    private void Answer(System.IAsyncResult request)
    {
        try
        {
            var context = _host.EndGetContext(request);
            _asked.Add(context.Request.Url!.AbsolutePath);
            var text = _asked[^1] == "/country" ? $$"""{ "country": "{{_country}}" }""" : _settings;
            context.Response.Close(Encoding.UTF8.GetBytes(text), willBlock: true);
            _host.BeginGetContext(Answer, null);
        }
        catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException or InvalidOperationException)
        {
            // The host was closed.
        }
    }
}
