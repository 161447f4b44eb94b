using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Nexarch.Tests.Gateways;

/// <summary>A backend on this machine. It frames by hand, so that a mistake of the client's framing isn't made twice.</summary>
internal sealed class TestGateway : IDisposable
{
    private readonly ReservedPort _port = new();
    private readonly TcpListener _listener;
    private readonly X509Certificate2? _certificate;
    private readonly ConcurrentBag<Stream> _streams = [];

    /// <summary>An answer may be read before its writing has ended here, and an encrypted stream takes one at a time.</summary>
    private readonly SemaphoreSlim _turn = new(1);

    public TestGateway(X509Certificate2? certificate = null)
    {
        _certificate = certificate;
        _listener = new TcpListener(IPAddress.Loopback, Port);
        _listener.Start();
        _ = Task.Run(AcceptAll);
    }

    public int Port => _port.Number;

    /// <summary>What goes out for a payload that came in: raw bytes, written at once.</summary>
    public Func<byte[], byte[]> Answer { get; set; } = _ => [];

    public int KeepAliveFrames { get; private set; }

    public static byte[] Frame(byte[] payload)
    {
        var frame = new byte[payload.Length + 4];
        BinaryPrimitives.WriteInt32BigEndian(frame, payload.Length);
        payload.CopyTo(frame, 4);
        return frame;
    }

    public void Write(params byte[] bytes)
    {
        _turn.Wait();
        foreach (var stream in _streams) stream.Write(bytes);
        _turn.Release();
    }

    public void CloseConnections()
    {
        while (_streams.TryTake(out var stream)) stream.Dispose();
    }

    /// <summary>Nobody listens at this port any more.</summary>
    public void Stop()
    {
        _listener.Stop();
        CloseConnections();
    }

    public void Dispose()
    {
        Stop();
        _port.Dispose();
    }

    private async Task AcceptAll()
    {
        while (true)
        {
            var client = await _listener.AcceptTcpClientAsync();
            _ = Task.Run(() => Serve(client));
        }
    }

    private async Task Serve(TcpClient client)
    {
        Stream stream = client.GetStream();
        if (_certificate is not null)
        {
            var encrypted = new SslStream(stream);
            await encrypted.AuthenticateAsServerAsync(_certificate);
            stream = encrypted;
        }

        _streams.Add(stream);
        var header = new byte[4];
        while (true)
        {
            await stream.ReadExactlyAsync(header);
            if (_certificate is not null && header is [0xFF, 0xFF, 0xFF, 0xFF])
            {
                KeepAliveFrames++;
                continue;
            }

            var payload = new byte[BinaryPrimitives.ReadInt32BigEndian(header)];
            await stream.ReadExactlyAsync(payload);
            var answer = Answer(payload);
            await _turn.WaitAsync();
            try
            {
                await stream.WriteAsync(answer);
            }
            finally
            {
                _turn.Release();
            }
        }
    }
}

/// <summary>An authority that exists only here, and the certificate that it gave to "localhost".</summary>
internal static class TestCertificates
{
    public static readonly X509Certificate2 Root = CreateRoot();

    public static readonly X509Certificate2 Localhost = CreateServer();

    private static X509Certificate2 CreateRoot()
    {
        var request = new CertificateRequest("CN=Test Authority", ECDsa.Create(ECCurve.NamedCurves.nistP256), HashAlgorithmName.SHA256);
        request.CertificateExtensions.Add(new X509BasicConstraintsExtension(true, false, 0, true));
        return request.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-2), DateTimeOffset.UtcNow.AddDays(2));
    }

    private static X509Certificate2 CreateServer()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=localhost", key, HashAlgorithmName.SHA256);
        var names = new SubjectAlternativeNameBuilder();
        names.AddDnsName("localhost");
        request.CertificateExtensions.Add(names.Build());
        using var signed = request.Create(Root, DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1), [1, 2, 3]);
        return signed.CopyWithPrivateKey(key);
    }
}
