using System.Net;
using VX.Common.Net;
using VX.Common.Utils;
using VX.ResourceSystem;

namespace Vx.Tests;

public sealed class DownloadTests : IDisposable
{
    /// <summary>In milliseconds, for a busy machine.</summary>
    private const int Patience = 60_000;

    private readonly FileServer _server = new();
    private readonly TemporaryFolder _folder = new();
    private readonly byte[] _file = new byte[300_000];

    public DownloadTests()
    {
        new Random(1).NextBytes(_file);
        _server.Files["arena"] = _file;
    }

    private string Target => _folder["arena"];

    public void Dispose()
    {
        _server.Dispose();
        _folder.Dispose();
    }

    [Theory]
    [InlineData(1)]
    [InlineData(100_000)]
    [InlineData(299_999)]
    public void ACutDownloadGoesOnWhereItEnded(int cutAfter)
    {
        _server.CutAfter = cutAfter;
        Assert.NotNull(Download().Error);
        Assert.False(File.Exists(Target));

        _server.CutAfter = int.MaxValue;
        var second = Download();
        Assert.Null(second.Error);
        Assert.Equal(100, second.Progress);
        Assert.Equal(_file, File.ReadAllBytes(Target));
        Assert.Equal([("arena", 0), ("arena", cutAfter)], _server.Requests);
        Assert.Equal([Target], Directory.GetFiles(_folder.Path));
    }

    [Fact]
    public void ADownloadThatOnlyLacksItsJoiningIsFinished()
    {
        WritePart(0, _file);
        Assert.Null(Download().Error);
        Assert.Equal(_file, File.ReadAllBytes(Target));
    }

    [Theory]
    [InlineData("the server knows no ranges")]
    [InlineData("the record was cut short")]
    [InlineData("the first part is gone")]
    [InlineData("the address is another one")]
    public void WhatFitsNowhereIsThrownAway(string reason)
    {
        WritePart(0, new byte[1000]);
        _server.IgnoresRanges = reason == "the server knows no ranges";
        if (reason == "the record was cut short") File.WriteAllText(Target + "_config.xml", "<NetCon");
        if (reason == "the first part is gone") File.Delete(PartPath(0));
        if (reason == "the address is another one") WritePart(0, new byte[1000], "http://other/arena");

        Assert.Null(Download().Error);
        Assert.Equal(_file, File.ReadAllBytes(Target));
        Assert.Equal([Target], Directory.GetFiles(_folder.Path));
    }

    [Fact]
    public void AnotherFileThanTheExpectedOneIsAnError()
    {
        Assert.Equal("Wrong MD5 checksum", Download(new string('0', 32)).Error?.Message);
        Assert.Null(Download(MD5.CalculateDataMD5(_file)).Error);
    }

    [Fact]
    public void OnlyACheckedFileTakesThePlaceOfTheOldOne()
    {
        File.WriteAllText(Target, "old");
        var loader = new NetClientLoader(2, 3, Patience);
        var attempts = new List<int>();
        loader.DownloadComplete += result => attempts.Add(result.StatusCode);

        Assert.Equal("wrong", Load(loader, "arena", static _ => new InvalidDataException("wrong"))?.Message);
        Assert.Equal([200, 200, 200], attempts);
        Assert.Equal("old", File.ReadAllText(Target));
        Assert.Null(Load(loader, "arena", static _ => null));
        Assert.Equal(_file, File.ReadAllBytes(Target));
        Assert.Equal([Target], Directory.GetFiles(_folder.Path));
    }

    [Fact]
    public void EachFailureSaysWhatItWas()
    {
        var loader = new WebClientLoader(2, 2, Patience);
        Assert.Contains("404", Load(loader, "missing")?.Message);
        Assert.Contains("Invalid http(s) URI format", Load(loader, "", address: "file:///etc/passwd")?.Message);
        Assert.Equal(2, _server.Requests.Count);

        _server.SilentAbove = 0;
        Assert.Equal("Custom timeout exceeded: 120ms", Load(new WebClientLoader(2, 2, 100), "arena")?.Message);
        _server.SilentAbove = int.MaxValue;

        // What the disk refuses is not tried again.
        var before = _server.Requests.Count;
        Directory.CreateDirectory(Target + ".tmp");
        Assert.NotNull(Load(loader, "arena"));
        Assert.InRange(_server.Requests.Count - before, 1, 2);
        Directory.Delete(Target + ".tmp");

        var small = new EngineWebRequestLoader(5, Patience, static size => size < 1000);
        before = _server.Requests.Count;
        Assert.Equal("Not enough space", Load(small, "arena")?.Message);
        Assert.Equal(1, _server.Requests.Count - before);
        Assert.Null(Load(new EngineWebRequestLoader(5, Patience), "arena"));
        Assert.Equal(_file, File.ReadAllBytes(Target));
    }

    [Fact]
    public void ManyDownloadsWaitForTheirTurn()
    {
        var loader = new WebClientLoader(2, 1, Patience);
        using var done = new CountdownEvent(20);
        var (running, most) = (0, 0);
        for (var file = 0; file < 20; file++)
            loader.LoadFile(_server.Address + "arena", _folder["" + file], static _ => { }, _ => done.Signal(), Check, 0);

        Waiting.Until(() => done.IsSet);
        Assert.InRange(most, 1, 2);
        Assert.Equal(20, Directory.GetFiles(_folder.Path).Length);

        Exception? Check(string path)
        {
            most = Math.Max(most, Interlocked.Increment(ref running));
            Thread.Sleep(5);
            Interlocked.Decrement(ref running);
            return null;
        }
    }

    /// <summary>Several silent ones after each other would take longer than the game waits for an answer.</summary>
    [Fact]
    public void AfterAnAddressOfOneKindTheOtherKindIsTried()
    {
        IPAddress[] found = [.. new[] { "fd00::2", "fd00::1", "fd00::3", "10.0.0.2", "10.0.0.1" }.Select(IPAddress.Parse)];
        Assert.Equal("fd00::2 10.0.0.2 fd00::1 10.0.0.1 fd00::3", string.Join<IPAddress>(' ', HttpTransfer.Alternate(found)));
    }

    private NetClient Download(string checkSum = "")
    {
        using var done = new ManualResetEventSlim();
        var download = NetHelper.DownloadFile(_server.Address + "arena", Target, _ => done.Set(), _ => done.Set(), checkSum: checkSum);
        Waiting.Until(() => done.IsSet);
        return download;
    }

    private Exception? Load(IFileLoader loader, string name, Func<string, Exception?>? checkHash = null, string? address = null)
    {
        using var done = new ManualResetEventSlim();
        Exception? error = null;
        loader.LoadFile(address ?? _server.Address + name, Target, static _ => { }, Answer, checkHash, 0);
        Waiting.Until(() => done.IsSet, awaited: name);
        return error;

        void Answer(VX.Common.Responses.SimpleResponse response)
        {
            error = response.Error;
            done.Set();
        }
    }

    private string PartPath(int number) => $"{Target}_part_{number}.tmp";

    private void WritePart(int number, byte[] data, string? address = null)
    {
        File.WriteAllBytes(PartPath(number), data);
        new NetConfig { Url = address ?? _server.Address + "arena", Path = Target, Parts = [PartPath(number)] }.Save(Target
            + "_config.xml");
    }
}
