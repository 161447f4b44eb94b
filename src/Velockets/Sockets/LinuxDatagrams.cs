using System.Net;
using System.Net.Sockets;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Velockets;

/// <summary>
/// Moves many datagrams per system call on Linux. Neighbours of one size to one peer, such as the fragments of a message,
/// even travel the kernel as one piece, in both directions.
/// </summary>
internal sealed unsafe partial class LinuxDatagrams : IDisposable
{
    private const int MessagesPerCall = 64;
    private const int ReceivedPerCall = 16;
    private const int SegmentsPerMessage = 64;
    private const int MaxMessage = 65536;
    private const int SendRoom = 2 * MaxMessage;
    private const int MaxSegmentedPayload = 65000;

    /// <summary>Room for the size of the pieces and an address of the newer kind.</summary>
    private const int ControlSize = 64;

    private const int DontWait = 0x40;
    private const int UdpLevel = 17;
    private const int UdpSegment = 103;
    private const int UdpReceiveOffload = 104;
    private const int IPv4Level = 0;
    private const int IPv4Arrival = 8;
    private const int IPv6Level = 41;
    private const int IPv6ReceiveArrival = 49;
    private const int IPv6Arrival = 50;

    private const int InterruptedError = 4;
    private const int TryAgainError = 11;
    private const int ConnectionRefusedError = 111;

    private readonly EndPointCache _endPoints = new();
    private readonly int[] _packetsOfMessage = new int[MessagesPerCall];
    private byte* _sendRoom;
    private Message* _sent;
    private byte* _receiveRoom;
    private Message* _received;

    /// <summary>Of the current message.</summary>
    private IPEndPoint? _sender;
    private int _receivedCount;
    private int _current;
    private int _position;

    public static bool IsSupported =>
        OperatingSystem.IsLinux() && Environment.Is64BitProcess && BitConverter.IsLittleEndian;

    /// <summary>Asks the kernel to leave pieces that arrive together in one piece.</summary>
    public static void JoinReceived(SafeSocketHandle handle)
    {
        var on = 1;
        _ = SetOption((int)handle.DangerousGetHandle(), UdpLevel, UdpReceiveOffload, &on, sizeof(int));
    }

    /// <summary>Asks the kernel to say to which of the machine's addresses a datagram came.</summary>
    public static void TellArrivals(SafeSocketHandle handle, AddressFamily family)
    {
        var on = 1;
        var (level, option) = family == AddressFamily.InterNetworkV6 ? (IPv6Level, IPv6ReceiveArrival) : (IPv4Level, IPv4Arrival);
        _ = SetOption((int)handle.DangerousGetHandle(), level, option, &on, sizeof(int));
    }

    /// <summary>Sends datagrams in order. Those that the system refuses are lost.</summary>
    public void Send(SafeSocketHandle handle, ReadOnlySpan<PacketToSend> packets, bool isConnected)
    {
        if (_sendRoom == null)
        {
            _sendRoom = (byte*)NativeMemory.Alloc(SendRoom);
            _sent = AllocateMessages(MessagesPerCall);
        }

        var added = false;
        try
        {
            handle.DangerousAddRef(ref added);
            var descriptor = (int)handle.DangerousGetHandle();
            var done = 0;

            // Packets up to here go one by one, because their way does not take them in one piece.
            var singlesEnd = 0;
            while (done < packets.Length)
            {
                var isSingle = done < singlesEnd;
                var messages = Prepare(isSingle ? packets[done..singlesEnd] : packets[done..], isConnected, !isSingle);
                var message = 0;
                while (message < messages)
                {
                    var sent = SendMessages(descriptor, _sent + message, (uint)(messages - message), DontWait);
                    if (sent > 0)
                    {
                        for (; sent > 0; sent--) done += _packetsOfMessage[message++];

                        continue;
                    }

                    var error = Marshal.GetLastPInvokeError();
                    if (error is InterruptedError or ConnectionRefusedError) continue;

                    if (error == TryAgainError || _packetsOfMessage[message] == 1)
                    {
                        done += _packetsOfMessage[message++];
                        continue;
                    }

                    singlesEnd = done + _packetsOfMessage[message];
                    break;
                }
            }
        }
        finally
        {
            if (added) handle.DangerousRelease();
        }
    }

    /// <summary>
    /// Hands over the next datagram, valid until the next call. Without one, either none waits, or the system told what became of one
    /// that was sent.
    /// </summary>
    public bool TryReceive(SafeSocketHandle handle, out ReadOnlySpan<byte> datagram, out IPEndPoint? sender, out bool isEmpty)
    {
        isEmpty = false;
        if (_current == _receivedCount && !Fill(handle, out isEmpty))
        {
            datagram = default;
            sender = null;
            return false;
        }

        ref var message = ref _received[_current];
        var whole = (int)message.Length;
        var segment = SegmentSize(message, whole);
        var length = Math.Min(segment, whole - _position);
        datagram = new ReadOnlySpan<byte>((byte*)message.Header.Vectors->Base + _position, length);
        if (_position == 0) _sender = FindSender(message);
        sender = _sender;

        _position += length;
        if (_position >= whole)
        {
            _position = 0;
            _current++;
        }

        return true;
    }

    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    ~LinuxDatagrams() => Free();

    private void Free()
    {
        NativeMemory.Free(_sendRoom);
        NativeMemory.Free(_sent);
        NativeMemory.Free(_receiveRoom);
        NativeMemory.Free(_received);
        _sendRoom = _receiveRoom = null;
        _sent = _received = null;
        _receivedCount = _current = _position = 0;
    }

    private int Prepare(ReadOnlySpan<PacketToSend> packets, bool isConnected, bool join)
    {
        var room = _sendRoom;
        var roomEnd = _sendRoom + SendRoom;
        var message = -1;
        var segment = 0;
        var isOpen = false;
        IPEndPoint? endPoint = null;

        foreach (ref readonly var packet in packets)
        {
            if (room + packet.Length > roomEnd) break;

            var fits = isOpen
                && packet.Length <= segment
                && _packetsOfMessage[message] < SegmentsPerMessage
                && (int)_sent[message].Header.Vectors->Length + packet.Length <= MaxSegmentedPayload
                && (isConnected || ReferenceEquals(packet.EndPoint, endPoint) || packet.EndPoint.Equals(endPoint));
            if (!fits)
            {
                if (++message == MessagesPerCall) break;

                segment = packet.Length;
                endPoint = packet.EndPoint;
                Begin(ref _sent[message], room, isConnected ? null : endPoint);
                _packetsOfMessage[message] = 0;
                isOpen = join && segment > 0;
            }

            packet.Buffer.AsSpan(packet.Offset, packet.Length).CopyTo(new Span<byte>(room, packet.Length));
            room += packet.Length;
            _sent[message].Header.Vectors->Length += (nuint)packet.Length;
            if (++_packetsOfMessage[message] == 2) Join(ref _sent[message], (ushort)segment);

            // Only the last piece may be shorter.
            isOpen &= packet.Length == segment;
        }

        return Math.Min(message + 1, MessagesPerCall);
    }

    private static void Begin(ref Message message, byte* start, IPEndPoint? endPoint)
    {
        message.Header.Vectors->Base = start;
        message.Header.Vectors->Length = 0;
        message.Header.ControlLength = 0;
        message.Header.NameLength = endPoint == null
            ? 0
            : (uint)EndPointCache.Write(endPoint, new Span<byte>(message.Header.Name, EndPointCache.AddressSize));
        if (endPoint is not Correspondent { Local: var local } || local == 0) return;
        if (endPoint.AddressFamily == AddressFamily.InterNetwork)
            Add(ref message, IPv4Level, IPv4Arrival, new IPv4Place { Address = (uint)local });
        else Add(ref message, IPv6Level, IPv6Arrival, new IPv6Place { Address = local });
    }

    private static void Join(ref Message message, ushort segment) => Add(ref message, UdpLevel, UdpSegment, segment);

    /// <summary>Tells the kernel something about a message.</summary>
    private static void Add<T>(ref Message message, int level, int type, T value)
        where T : unmanaged
    {
        var control = (ControlHeader*)((byte*)message.Header.Control + message.Header.ControlLength);
        (control->Length, control->Level, control->Type) = ((nuint)(sizeof(ControlHeader) + sizeof(T)), level, type);
        Unsafe.WriteUnaligned(control + 1, value);
        message.Header.ControlLength += Align(control->Length);
    }

    /// <summary>What the kernel tells about a message; null where it says nothing of this kind.</summary>
    private static void* Find(in Message message, int level, int type)
    {
        var at = (nuint)0;
        while (at + (nuint)sizeof(ControlHeader) <= message.Header.ControlLength)
        {
            var control = (ControlHeader*)((byte*)message.Header.Control + at);
            if (control->Level == level && control->Type == type) return control + 1;
            at += Align(control->Length);
        }

        return null;
    }

    private static nuint Align(nuint size) => (size + 7) & ~(nuint)7;

    private static int SegmentSize(in Message message, int whole)
    {
        var segment = (int*)Find(message, UdpLevel, UdpReceiveOffload);
        return segment != null && *segment > 0 ? *segment : whole;
    }

    private IPEndPoint? FindSender(in Message message) => message.Header.NameLength == 0
        ? null
        : _endPoints.Get(new ReadOnlySpan<byte>(message.Header.Name, (int)message.Header.NameLength), FindArrival(message));

    /// <summary>To which of this machine's addresses it came; empty where the kernel doesn't tell.</summary>
    private static ReadOnlySpan<byte> FindArrival(in Message message)
    {
        var older = (IPv4Place*)Find(message, IPv4Level, IPv4Arrival);
        if (older != null) return new(&older->Address, sizeof(uint));
        var newer = (IPv6Place*)Find(message, IPv6Level, IPv6Arrival);
        return newer != null ? new(&newer->Address, sizeof(UInt128)) : default;
    }

    private bool Fill(SafeSocketHandle handle, out bool isEmpty)
    {
        if (_receiveRoom == null)
        {
            _receiveRoom = (byte*)NativeMemory.Alloc(ReceivedPerCall * MaxMessage);
            _received = AllocateMessages(ReceivedPerCall);
        }

        for (var i = 0; i < ReceivedPerCall; i++)
        {
            ref var header = ref _received[i].Header;
            header.Vectors->Base = _receiveRoom + (i * MaxMessage);
            header.Vectors->Length = MaxMessage;
            header.NameLength = EndPointCache.AddressSize;
            header.ControlLength = ControlSize;
            header.Flags = 0;
        }

        _current = _position = _receivedCount = 0;
        isEmpty = false;
        var added = false;
        try
        {
            handle.DangerousAddRef(ref added);
            var count = ReceiveMessages((int)handle.DangerousGetHandle(), _received, ReceivedPerCall, DontWait, null);
            if (count > 0)
            {
                _receivedCount = count;
                return true;
            }

            isEmpty = Marshal.GetLastPInvokeError() == TryAgainError;
            return false;
        }
        finally
        {
            if (added) handle.DangerousRelease();
        }
    }

    /// <summary>Message headers with one vector, an address and control data each, in one block.</summary>
    private static Message* AllocateMessages(int count)
    {
        var extra = sizeof(Vector) + ControlSize + 32;
        var messages = (Message*)NativeMemory.AllocZeroed((nuint)(count * (sizeof(Message) + extra)));
        var next = (byte*)(messages + count);
        for (var i = 0; i < count; i++)
        {
            ref var header = ref messages[i].Header;
            header.Vectors = (Vector*)next;
            header.VectorCount = 1;
            header.Control = (ControlHeader*)(next + sizeof(Vector));
            header.Name = next + sizeof(Vector) + ControlSize;
            next += extra;
        }

        return messages;
    }

    [LibraryImport("libc", EntryPoint = "sendmmsg", SetLastError = true)]
    private static partial int SendMessages(int descriptor, Message* messages, uint count, int flags);

    [LibraryImport("libc", EntryPoint = "recvmmsg", SetLastError = true)]
    private static partial int ReceiveMessages(int descriptor, Message* messages, uint count, int flags, void* timeout);

    [LibraryImport("libc", EntryPoint = "setsockopt")]
    private static partial int SetOption(int descriptor, int level, int option, void* value, uint length);

    [StructLayout(LayoutKind.Sequential)]
    private struct Vector
    {
        public void* Base;
        public nuint Length;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct ControlHeader
    {
        public nuint Length;
        public int Level;
        public int Type;
    }

    /// <summary>One of this machine's addresses, as the kernel tells and takes it.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct IPv4Place
    {
        public int Interface;
        public uint Address;
        public uint Destination;
    }

    /// <inheritdoc cref="IPv4Place"/>
    [StructLayout(LayoutKind.Sequential, Pack = 4)]
    private struct IPv6Place
    {
        public UInt128 Address;
        public int Interface;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct MessageHeader
    {
        public byte* Name;
        public uint NameLength;
        public Vector* Vectors;
        public nuint VectorCount;
        public ControlHeader* Control;
        public nuint ControlLength;
        public int Flags;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct Message
    {
        public MessageHeader Header;
        public uint Length;
    }
}
