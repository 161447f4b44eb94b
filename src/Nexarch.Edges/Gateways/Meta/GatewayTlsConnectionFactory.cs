/*
 * Opens a TCP connection, runs the TLS handshake on it and hands both to a FramedConnection.
 * CreateConnection does this in blocking steps, with options from CreateOptions, whose callback
 * lets IsValid decide on the backend's certificate. Until the FramedConnection exists, this code
 * owns the socket and must dispose it on failure.
 */
using System.Net.Security;
using System.Security.Authentication;
using System.Security.Cryptography.X509Certificates;
using Nexarch.Common.Logging;
using Nexarch.Gateways;

namespace Nexarch.Gateway.Client;

/// <summary>Opens encrypted connections to the backend, whose certificate must be valid for the host name without any reserve.</summary>
/// <param name="trustedRoots">Trusted in place of the machine's own authorities: for a backend with a private certificate.</param>
public sealed class GatewayTlsConnectionFactory(
    string connectionHostUrl,
    int port,
    TimeSpan timeout,
    IGatewayConnectionWatcher? watcher = null,
    X509Certificate2Collection? trustedRoots = null,
    TimeProvider? clock = null) : IGatewayConnectionFactory
{
    private static readonly FrameRules Rules = new(FramesPerStep: int.MaxValue, KeepAliveFrames: true);

    private readonly GatewayAddress _address = new(connectionHostUrl, port, timeout);

    public IGatewayConnection CreateConnection(ILog log)
    {
        // Outside the try, because when connecting fails there is no client here to dispose.
        var tcpClient = _address.Connect();
        try
        {
            // Told before the handshake, so the watcher also hears of attempts that fail in it.
            watcher.Tell(it => it.OnConnecting(tcpClient));
            var stream = new SslStream(tcpClient.GetStream(), leaveInnerStreamOpen: false);
            // Throws an AuthenticationException when IsValid returns false.
            stream.AuthenticateAsClient(CreateOptions(log));
            return new FramedConnection(tcpClient, stream, Rules, _address.Timeout, log, watcher, clock);
        }
        catch (Exception error)
        {
            if (error is AuthenticationException) log.Error("Authentication failed - closing the connection.", error);

            // Without this the socket would stay open after a failed handshake, as nobody else has
            // it yet.
            tcpClient.Dispose();
            throw;
        }
    }

    private SslClientAuthenticationOptions CreateOptions(ILog log)
    {
        var options = new SslClientAuthenticationOptions
        {
            TargetHost = _address.Host,
            RemoteCertificateValidationCallback = (_, _, chain, errors) => IsValid(chain, errors, log),
        };
        // Null keeps the platform's own authorities. An empty collection is not null: it still
        // switches to custom roots and leaves none to accept.
        if (trustedRoots is not null)
        {
            options.CertificateChainPolicy = new X509ChainPolicy
            {
                TrustMode = X509ChainTrustMode.CustomRootTrust,
                RevocationMode = X509RevocationMode.NoCheck,
            };
            options.CertificateChainPolicy.CustomTrustStore.AddRange(trustedRoots);
        }

        return options;
    }

    private static bool IsValid(X509Chain? chain, SslPolicyErrors errors, ILog log)
    {
        // Looked at before the summary errors so that the log names the precise reason, such as
        // NotTimeValid. A missing chain has nothing to loop over and is left to the next check.
        foreach (var element in chain?.ChainStatus ?? [])
        {
            if (element.Status != X509ChainStatusFlags.NoError)
            {
                log.Error($"Chain status: {element.Status}");
                return false;
            }
        }

        // Catches what the chain status does not show, such as a valid certificate issued for
        // another host name.
        if (errors != SslPolicyErrors.None)
        {
            log.Error($"Certificate errors: {errors}");
            return false;
        }

        return true;
    }
}
