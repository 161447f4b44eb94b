using Client.Texts;
using Engine;
using Session.Tests;
using Tharnfall.Play;

namespace Tharnfall.Tests.Road;

/// <summary>The backend starts anew while people play.</summary>
[Collection(nameof(RoadTests))]
public sealed class NewLinkTests : IOutside, IDisposable
{
    private const string NewVersion = "https://play.example.org/new";

    private readonly TestService _service = new(isRemote: true);
    private Uri? _opened;

    string IOutside.Clipboard { get; set; } = "";

    void IOutside.Open(Uri address) => _opened = address;

    void IOutside.SaveScreenshot(string file, int scale) => throw new NotSupportedException();

    public void Dispose() => _service.Dispose();

    /// <param name="isAway">The backend is, when he starts the game; otherwise he is in the lobby already.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoseVersionHasEndedIsLedToTheNewOne(bool isAway)
    {
        if (isAway) _service.Stop();
        using var player = Start();
        Runtime.Current.Outside = this;
        player.WaitFor(isAway ? LocalizationKeys.NoConnectionPopupHeader : "lobby.play");
        if (isAway) _service.Start();
        _service.Restart($"obsolete_version_android/{Device.BuildNumber}", NewVersion);
        player.Click("update.button");
        Assert.Equal(new Uri(NewVersion), _opened);
    }

    /// <summary>The frames of a test come too slowly for more.</summary>
    [Fact]
    public void ASlowMachineKeepsThePictureThatItBears()
    {
        using var player = Start();
        using var log = EngineLog.Record();
        player.Wait(() => Applied().EndsWith("Low"), 60);
        _service.Stop();
        player.Wait(() => !player.Client.IsAtHome, 60);
        _service.Start();
        player.Wait(() => player.Client.IsAtHome, 60);
        Assert.Equal("High, Low", Applied());

        string Applied() => string.Join(", ", log.Lines.Select(static line => line.Text)
            .Where(static text => text.EndsWith("common settings has been applied")).Select(static text => text.Split(' ')[0]));
    }

    private Player Start() => new(joins: false, options => options with
    {
        Map = null,
        Seconds = 0,
        Players = PlayOptions.UsualPlayers,
        Backend = ("localhost", _service.Port),
        Authority = Path.Combine(_service.Folder, "authority.pem"),
    });
}
