using Google.Protobuf;
using Nexarch.Common;
using Nexarch.Common.Logging;
using Nexarch.Common.Threading;
using Nexarch.Infrastructure;

namespace Nexarch.Gateways;

/// <summary>
/// A client of a gateway: it answers requests over one connection at a time. Its owner calls <see cref="Service"/> every few
/// milliseconds, and connects again after a loss; nothing is sent twice.
/// </summary>
/// <remarks>
/// One lock guards all but the question for the state. Requests are completed while it is held; their continuations may call the client,
/// since it is re-entrant. Only opening a connection takes place outside, on a thread of its own.
/// </remarks>
public abstract class GatewayLink<TRequest, TResponse>
    where TRequest : class, IMessage
    where TResponse : class, IMessage
{
    private const string Disconnected = "Client was disconnected.";

    private readonly Lock _lock = new();
    private readonly IGatewayConnectionFactory _connectionFactory;
    private readonly ILog _requestsLog;

    /// <summary>Null while disconnected; connecting until it has a connection.</summary>
    private volatile Session? _session;
    private DisconnectReason _reason = DisconnectReason.ConnectionNotInitiated;
    private bool _failedConnecting;

    private protected GatewayLink(
        string name, IGatewayConnectionFactory connectionFactory, GatewayClientSettings settings, ILog requestsLog)
    {
        Name = name;
        Settings = settings;
        Log = new LastingLog($"{GetType().FullName}/{name}");
        _connectionFactory = connectionFactory;
        _requestsLog = requestsLog;
        LogState("null");
    }

    public string Name { get; }

    public GatewayClientSettings Settings { get; }

    public bool CompressionEnabled => Settings.CompressionEnabled;

    /// <summary>A frame that asks for it never waits for a step of another thread.</summary>
    public GatewayConnectionState State => _session switch
    {
        null => GatewayConnectionState.Disconnected,
        { Connection: null } => GatewayConnectionState.Connecting,
        _ => GatewayConnectionState.Connected,
    };

    protected ILog Log { get; }

    /// <summary>What the log calls the server of this gateway.</summary>
    private protected abstract string ServerName { get; }

    private protected abstract string HandlingError { get; }

    /// <summary>Null where a bare frame is the sign of life.</summary>
    private protected virtual TRequest? KeepAliveRequest => null;

    private string StateName => $"{GetType().Name}State{State}";

    /// <summary>One step: time-outs, requests, sign of life, answers.</summary>
    public void Service()
    {
        lock (_lock)
        {
            if (_session is { Connection: { } connection } connected) ServiceConnected(connected, connection);
            else if (_session is { } connecting) ServiceConnecting(connecting);
        }
    }

    private protected abstract IMessage Wrap(RequestId requestId, TRequest request);

    private protected abstract (RequestId RequestId, TResponse Response) Unwrap(byte[] payload);

    /// <summary>All who ask while the client is connecting get the same task.</summary>
    private protected Task<Unit> ConnectOnce()
    {
        lock (_lock)
        {
            if (_session is { Connection: not null })
            {
                Log.Warn("Client already connected.");
                return Task.FromResult(Unit.Instance);
            }

            if (_session is null)
            {
                var session = new Session(new PendingRequestRegistry<TRequest, TResponse>(_requestsLog, Settings.Clock));
                ChangeSession(session);
                new Thread(() => Open(session)) { Name = $"{StateName}/{Name}", IsBackground = true }.Start();
            }

            return _session!.Connected.Task;
        }
    }

    private protected void Close(string? reason)
    {
        lock (_lock)
        {
            if (_session is { } session) Leave(session, DisconnectReason.VoluntaryDisconnect(reason));
            else Log.Info($"Client already disconnected: {_reason.Description}");
        }
    }

    private protected Future<TResponse> Ask(RequestId requestId, TRequest request, TimeSpan timeout)
    {
        lock (_lock)
        {
            return _session is { } session
                ? session.Requests.Add(requestId, request, timeout).Completion.Future
                : Future.Fail<TResponse>(_reason.ToException());
        }
    }

    private void Open(Session session)
    {
        try
        {
            session.Opening.SetResult(_connectionFactory.CreateConnection(Log));
        }
        catch (Exception error)
        {
            LogFailedConnecting(error);
            session.Opening.SetException(error);
        }
    }

    /// <summary>
    /// Whoever waits for a server tries again every few seconds, for hours if need be: the first failure in a row says it all.
    /// </summary>
    private void LogFailedConnecting(Exception error)
    {
        if (Interlocked.Exchange(ref _failedConnecting, true)) Log.Warn($"Still no connection to {ServerName} server: {error.Message}");
        else Log.Error($"An error occured on connecting to {ServerName} server.", error);
    }

    private void ServiceConnecting(Session session)
    {
        session.Requests.CancelOutdatedRequests();
        var opening = session.Opening.Task;
        if (_session != session || !opening.IsCompleted) return;

        if (opening.Exception is { InnerException: { } error })
        {
            Leave(session, DisconnectReason.FailedToConnect(error));
            return;
        }

        var old = StateName;
        Volatile.Write(ref _failedConnecting, false);
        session.Connection = opening.Result;
        session.LastSending = Settings.Clock.GetTimestamp();
        LogState(old);
        session.Connected.SetResult(Unit.Instance);
    }

    private void ServiceConnected(Session session, IGatewayConnection connection)
    {
        if (connection.ConnectionState == GatewayConnectionState.Disconnected)
        {
            Leave(session, DisconnectReason.ConnectionLost);
            return;
        }

        try
        {
            session.Requests.CancelOutdatedRequests();
            SendNotSentRequests(session, connection);
            if (Settings.Clock.GetElapsedTime(session.LastSending) >= Settings.KeepAliveInterval) SendKeepAlive(session, connection);

            connection.Service();
            while (connection.DequeueNextMessage().TryGetValue(out var payload)) HandleResponse(session, payload);

            if (connection.ConnectionState == GatewayConnectionState.Connected
                && connection.TimeFromLastReceivedMessage >= Settings.LastReceivedMessageTimeout)
            {
                connection.Disconnect("Health check expired", default);
            }
        }
        catch (Exception error)
        {
            Log.Error("An error occured on service connection.", error);
        }
    }

    private void SendNotSentRequests(Session session, IGatewayConnection connection)
    {
        foreach (var request in session.Requests.GetNotSentRequests())
        {
            try
            {
                Send(session, connection, request);
            }
            catch (Exception error)
            {
                Log.Error(
                    $"An error occured on send request (request_id={request.RequestId}):{Environment.NewLine}"
                        + Envelopes.RequestText(request.Request),
                    error);
                session.Requests.CancelRequest(request, error);
            }
        }
    }

    private void Send(Session session, IGatewayConnection connection, PendingRequest<TRequest, TResponse> request)
    {
        connection.Send(Wrap(request.RequestId, request.Request).ToByteArray());
        session.LastSending = Settings.Clock.GetTimestamp();
        request.MarkAsSentToServer();
        if (Log.IsDebugEnabled) Log.Debug($"Request was sent to server (request_id={request.RequestId})");
    }

    private void SendKeepAlive(Session session, IGatewayConnection connection)
    {
        if (KeepAliveRequest is { } request)
        {
            Send(session, connection, session.Requests.Add(RequestId.Generate(), request, Settings.KeepAliveInterval));
        }
        else
        {
            connection.Send(FramedConnection.KeepAlive);
            session.LastSending = Settings.Clock.GetTimestamp();
        }
    }

    private void HandleResponse(Session session, byte[] payload)
    {
        try
        {
            var (requestId, response) = Unwrap(payload);
            if (session.Requests.CompleteRequest(requestId, response).TryGetValue(out var request) && Log.IsDebugEnabled)
            {
                Log.Debug(
                    $"Response received ({LogEntry.With(requestId).And("elapsed", request.WaitingTime)}):{Environment.NewLine}"
                        + $"- Request: {Envelopes.RequestText(request.Request)}{Environment.NewLine}"
                        + $"- Response [size={payload.Length}]: {Envelopes.ResponseText(response)}");
            }
        }
        catch (Exception error)
        {
            Log.Error(HandlingError, error);
        }
    }

    private void Leave(Session session, DisconnectReason reason)
    {
        _reason = reason;
        ChangeSession(null);
        if (session.Connection is { } connection) connection.Disconnect(reason.Description, default);
        else CloseWhenOpened(session);

        session.Requests.CancelRequests(Disconnected, reason.IsWanted);
        if (session.Connected.TrySetException(new NexarchException(Disconnected)))
        {
            // Not everybody who connects waits for it.
            _ = session.Connected.Task.Exception;
        }
    }

    private static void CloseWhenOpened(Session session) => session.Opening.Task.ContinueWith(opened =>
    {
        if (opened.Exception is null) opened.Result.Disconnect("TCP connection was replaced", default);
    });

    private void ChangeSession(Session? session)
    {
        var old = StateName;
        _session = session;
        LogState(old);
    }

    private void LogState(string old) => Log.Info($"Connection state changed (old={old};new={StateName})");

    /// <summary>From one call to connect until the next disconnect.</summary>
    private sealed class Session(PendingRequestRegistry<TRequest, TResponse> requests)
    {
        public PendingRequestRegistry<TRequest, TResponse> Requests { get; } = requests;

        /// <summary>Completed by the connecting thread, and looked at by the steps of the client.</summary>
        public TaskCompletionSource<IGatewayConnection> Opening { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);

        public TaskCompletionSource<Unit> Connected { get; } = new();

        public IGatewayConnection? Connection { get; set; }

        public long LastSending { get; set; }
    }
}
