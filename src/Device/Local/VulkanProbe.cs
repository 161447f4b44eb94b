/*
 * Reads the first graphics card's name, ids and versions through the Vulkan library and writes
 * them as a record in single quotes. GetVulkanInfo loads the library and finds four functions, Ask
 * creates an instance and fetches the card's raw properties, and Describe cuts the values out of
 * them. A step that reports failure ends in Fail, whose record holds an error and a code instead.
 * The instance must be destroyed before the library is freed, because the function pointers lead
 * into it.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;

namespace VX.NativeServices;

/// <summary>Asks the system's Vulkan library for the first graphics card. A machine without one has no such library.</summary>
public static unsafe class VulkanProbe
{
    /// <summary>
    /// Not a Vulkan result but this class's own code, for a missing library as well as a missing
    /// function.
    /// </summary>
    private const int NotLoaded = 1000;
    /// <summary>
    /// Vulkan packs the major version from bit 22, the minor from bit 12 and the patch from bit 0,
    /// so this is 1.0.3.
    /// </summary>
    private const uint ApiVersion = (1 << 22) | 3;
    private const int ApplicationInfoType = 0;
    private const int InstanceInfoType = 1;

    /// <summary>Larger than the properties of a card, which end with a few hundred limits.</summary>
    private const int PropertiesSize = 2048;
    /// <summary>
    /// Five numbers of 4 bytes come before the name: API version, driver version, vendor, device
    /// and device type.
    /// </summary>
    private const int NameStart = 20;
    private const int NameLength = 256;

    private static string LibraryName =>
        OperatingSystem.IsWindows() ? "vulkan-1.dll" : OperatingSystem.IsMacOS() ? "libvulkan.dylib" : "libvulkan.so.1";

    /// <summary>A record in single quotes: either the card, or an error with its code.</summary>
    public static string GetVulkanInfo()
    {
        if (!NativeLibrary.TryLoad(LibraryName, out var library)) return Fail("Failed to load vulkan", NotLoaded);
        try
        {
            return NativeLibrary.TryGetExport(library, "vkCreateInstance", out var create)
                && NativeLibrary.TryGetExport(library, "vkEnumeratePhysicalDevices", out var enumerate)
                && NativeLibrary.TryGetExport(library, "vkGetPhysicalDeviceProperties", out var describe)
                && NativeLibrary.TryGetExport(library, "vkDestroyInstance", out var destroy)
                ? Ask(
                    (delegate* unmanaged<InstanceInfo*, void*, nint*, int>)create, (delegate* unmanaged<nint, uint*, nint*, int>)enumerate,
                    (delegate* unmanaged<nint, byte*, void>)describe, (delegate* unmanaged<nint, void*, void>)destroy)
                : Fail("Failed to load vulkan", NotLoaded);
        }
        finally
        {
            NativeLibrary.Free(library);
        }
    }

    /// <summary>The record that <see cref="GetVulkanInfo"/> gives, in the usual quotes.</summary>
    internal static JavaRecord Read(string text) => JavaRecord.Read(text.Replace('\'', '"'))!;

    private static string Ask(
        delegate* unmanaged<InstanceInfo*, void*, nint*, int> create, delegate* unmanaged<nint, uint*, nint*, int> enumerate,
        delegate* unmanaged<nint, byte*, void> describe, delegate* unmanaged<nint, void*, void> destroy)
    {
        nint instance;
        fixed (byte* name = "Vulkan checker\0"u8)
        {
            var application = new ApplicationInfo { Type = ApplicationInfoType, Name = name, ApiVersion = ApiVersion };
            var info = new InstanceInfo { Type = InstanceInfoType, Application = &application };
            var result = create(&info, null, &instance);
            if (result != 0) return Fail("Failed to create vk instance", result);
        }

        try
        {
            uint count = 0;
            var result = enumerate(instance, &count, null);
            if (result != 0) return Fail("Failed to enumerate devices", result);
            // The code is 0 although this is an error, so a reader must look for 'error' and not
            // judge by the code.
            if (count == 0) return Fail("Vulkan devices not found", 0);
            var devices = new nint[count];
            // The first call only counted; this one fills the array. Any result but 0 fails, even
            // the positive VK_INCOMPLETE for an array that has become too short.
            fixed (nint* first = devices) result = enumerate(instance, &count, first);
            if (result != 0) return Fail("Failed to enumerate devices with non zero count", result);
            var properties = new byte[PropertiesSize];
            // The driver is told no size and writes its whole structure, so a buffer shorter than
            // that would be overrun.
            fixed (byte* first = properties) describe(devices[0], first);
            return Describe(properties);
        }
        finally
        {
            destroy(instance, null);
        }
    }

    private static string Describe(ReadOnlySpan<byte> properties)
    {
        var numbers = MemoryMarshal.Cast<byte, uint>(properties[..NameStart]);
        var name = properties.Slice(NameStart, NameLength);
        // The name ends at its first zero byte: one at index 5 keeps five bytes. Without a zero,
        // IndexOf gives -1, which becomes 0 and an empty name.
        var text = Encoding.UTF8.GetString(name[..Math.Max(name.IndexOf((byte)0), 0)]);
        // Versions stay packed: API 1.3.0 appears as 4206592.
        return string.Create(
            CultureInfo.InvariantCulture,
            $$"""{'vendorId':{{numbers[2]}},'deviceId':{{numbers[3]}},'deviceName':'{{Escape(text)}}','apiVersion':{{numbers[0]}}, 'driverVersion':{{numbers[1]}}}""");
    }

    /// <summary>No name may end the text that it stands in.</summary>
    internal static string Escape(string name) => name.Replace(@"\", @"\\").Replace("'", @"\u0027").Replace("\"", @"\u0022");

    private static string Fail(string message, int code) =>
        string.Create(CultureInfo.InvariantCulture, $$"""{'error':'{{message}}','code':{{code}}}""");

    /// <summary>
    /// Field order and types follow Vulkan's C structure, with padding as in C; a moved field would
    /// make the driver read the wrong bytes.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct ApplicationInfo
    {
        public int Type;
        public void* Next;
        public byte* Name;
        public uint Version;
        public byte* EngineName;
        public uint EngineVersion;
        public uint ApiVersion;
    }

    /// <summary>
    /// Bound to the C layout too. Counts and pointers that Ask leaves unset are zero, which asks
    /// for no layers and no extensions.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct InstanceInfo
    {
        public int Type;
        public void* Next;
        public uint Flags;
        public ApplicationInfo* Application;
        public uint LayerCount;
        public byte** Layers;
        public uint ExtensionCount;
        public byte** Extensions;
    }
}
