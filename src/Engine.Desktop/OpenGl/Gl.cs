using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Desktop;

/// <summary>
/// OpenGL 3.3 as function pointers. Raylib has loaded them when the window opens; <see cref="Load"/> takes them over, so no second
/// binding library is needed.
/// </summary>
internal static unsafe partial class Gl
{
    public const uint Texture2D = 0x0DE1, Framebuffer = 0x8D40, ReadFramebuffer = 0x8CA8, Renderbuffer = 0x8D41;
    public const uint ArrayBuffer = 0x8892, ElementArrayBuffer = 0x8893, StreamDraw = 0x88E0, StaticDraw = 0x88E4;
    public const uint UnsignedByte = 0x1401, UnsignedShort = 0x1403, UnsignedInt = 0x1405, Float = 0x1406;
    public const uint Rgba = 0x1908, Rgba8 = 0x8058, DepthComponent = 0x1902, DepthComponent16 = 0x81A5, DepthComponent24 = 0x81A6;
    public const uint ColorAttachment = 0x8CE0, DepthAttachment = 0x8D00, FramebufferComplete = 0x8CD5;
    public const uint MinFilter = 0x2801, MagFilter = 0x2800, WrapS = 0x2802, WrapT = 0x2803, MaxLevel = 0x813D, BaseLevel = 0x813C;
    public const uint TextureMaxAnisotropy = 0x84FE;
    public const int Nearest = 0x2600, Linear = 0x2601, LinearMipmapNearest = 0x2701, Repeat = 0x2901, ClampToEdge = 0x812F;
    public const uint CompareMode = 0x884C, CompareFunction = 0x884D;
    public const int CompareToTexture = 0x884E, LessOrEqual = 0x0203;
    public const uint DepthTest = 0x0B71, CullFace = 0x0B44, Blend = 0x0BE2, ScissorTest = 0x0C11, PolygonOffsetFill = 0x8037;
    public const uint Clockwise = 0x0900, CounterClockwise = 0x0901, Triangles = 4;
    public const uint One = 1, SourceAlpha = 0x0302, OneMinusSourceAlpha = 0x0303;
    public const uint ColorBufferBit = 0x4000, DepthBufferBit = 0x0100;
    public const uint VertexShader = 0x8B31, FragmentShader = 0x8B30, CompileStatus = 0x8B81, LinkStatus = 0x8B82, ActiveUniforms = 0x8B86;
    public const uint FloatMatrix4 = 0x8B5C, Sampler2D = 0x8B5E, Sampler2DShadow = 0x8B62, Texture0 = 0x84C0, Renderer = 0x1F01,
        Vendor = 0x1F00;
    public const uint Extensions = 0x1F03, ExtensionCount = 0x821D;
    public const uint LoadingSlot = 15;

    public static delegate* unmanaged<uint, void> Enable, Disable, DepthFunc, FrontFace, ActiveTexture, UseProgram, BindVertexArray;
    public static delegate* unmanaged<uint, void> EnableVertexAttribArray, CompileShader, LinkProgram, DeleteShader, DeleteProgram, Clear;
    public static delegate* unmanaged<uint, void> GenerateMipmap, DrawBuffer, ReadBuffer;
    public static delegate* unmanaged<void> Flush;
    public static delegate* unmanaged<byte, void> DepthMask;
    public static delegate* unmanaged<int, int, int, int, void> Viewport, Scissor;
    public static delegate* unmanaged<float, float, float, float, void> ClearColor;
    public static delegate* unmanaged<uint, uint, void> BlendFunc, AttachShader, VertexAttribDivisor;
    public static delegate* unmanaged<uint, uint, void> BindTexture, BindBuffer, BindFramebuffer, BindRenderbuffer;
    public static delegate* unmanaged<float, float, void> PolygonOffset;
    public static delegate* unmanaged<int, uint*, void> GenTextures, DeleteTextures, GenFramebuffers, DeleteFramebuffers;
    public static delegate* unmanaged<int, uint*, void> GenRenderbuffers, DeleteRenderbuffers, GenBuffers, DeleteBuffers;
    public static delegate* unmanaged<int, uint*, void> GenVertexArrays, DeleteVertexArrays;
    public static delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void> TexImage2D;
    public static delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void> TexSubImage2D;
    public static delegate* unmanaged<uint, uint, int, void> TexParameteri;
    public static delegate* unmanaged<uint, uint, uint, uint, int, void> FramebufferTexture2D;
    public static delegate* unmanaged<uint, uint, uint, uint, void> FramebufferRenderbuffer;
    public static delegate* unmanaged<uint, uint, int, int, void> RenderbufferStorage;
    public static delegate* unmanaged<uint, uint> CheckFramebufferStatus, CreateShader;
    public static delegate* unmanaged<uint> CreateProgram;
    public static delegate* unmanaged<int, int, int, int, uint, uint, void*, void> ReadPixels;
    public static delegate* unmanaged<uint, nint, void*, uint, void> BufferData;
    public static delegate* unmanaged<uint, nint, nint, void*, void> BufferSubData;
    public static delegate* unmanaged<uint, int, uint, byte, int, void*, void> VertexAttribPointer;
    public static delegate* unmanaged<uint, int, uint, void*, void> DrawElements;
    public static delegate* unmanaged<uint, int, int, void> DrawArrays;
    public static delegate* unmanaged<uint, int, uint, void*, int, void> DrawElementsInstanced;
    public static delegate* unmanaged<uint, int, byte**, int*, void> ShaderSource;
    public static delegate* unmanaged<uint, uint, int*, void> GetShaderiv, GetProgramiv;
    public static delegate* unmanaged<uint, int, int*, byte*, void> GetShaderInfoLog, GetProgramInfoLog;
    public static delegate* unmanaged<uint, byte*, int> GetUniformLocation;
    public static delegate* unmanaged<uint, int, float*, void> GetUniformfv;
    public static delegate* unmanaged<uint, uint, int, int*, int*, uint*, byte*, void> GetActiveUniform;
    public static delegate* unmanaged<int, int, void> Uniform1i;
    public static delegate* unmanaged<int, int, float*, void> Uniform1fv, Uniform2fv, Uniform3fv, Uniform4fv;
    public static delegate* unmanaged<int, int, byte, float*, void> UniformMatrix4fv;
    public static delegate* unmanaged<uint, byte*> GetString;
    public static delegate* unmanaged<uint, uint, byte*> GetStringi;
    public static delegate* unmanaged<uint, int*, void> GetIntegerv;

    /// <summary>Call when the window is open.</summary>
    public static void Load()
    {
        foreach (var field in typeof(Gl).GetFields())
        {
            if (field.IsLiteral) continue;
            var name = "gl" + field.Name;
            var address = Find(name);
            if (address == 0) throw new PlatformNotSupportedException($"This graphics driver lacks {name}; OpenGL 3.3 is needed.");
            field.SetValue(null, address);
        }
    }

    /// <summary>One new object from a Gen function.</summary>
    public static uint New(delegate* unmanaged<int, uint*, void> generate)
    {
        uint id;
        generate(1, &id);
        return id;
    }

    /// <summary>Ends one object with a Delete function.</summary>
    public static void End(delegate* unmanaged<int, uint*, void> delete, uint id)
    {
        if (id != 0) delete(1, &id);
    }

    /// <summary>For loading and making textures: a slot that no shader reads, so that nothing in use is disturbed.</summary>
    public static void BindForLoading(uint texture)
    {
        ActiveTexture(Texture0 + LoadingSlot);
        BindTexture(Texture2D, texture);
    }

    /// <param name="property"><see cref="Renderer"/> or <see cref="Vendor"/>.</param>
    public static string Describe(uint property) => Marshal.PtrToStringUTF8((nint)GetString(property)) ?? "";

    /// <summary>Whether the driver has something that OpenGL 3.3 does not ask for.</summary>
    public static bool Offers(string extension)
    {
        int count;
        GetIntegerv(ExtensionCount, &count);
        for (var index = 0u; index < count; index++)
        {
            if (Marshal.PtrToStringUTF8((nint)GetStringi(Extensions, index)) == extension) return true;
        }

        return false;
    }

    private static nint Find(string name)
    {
        var raylib = NativeLibrary.Load("raylib", typeof(Raylib).Assembly, null);
        if (NativeLibrary.TryGetExport(raylib, "glad_" + name, out var pointer)) return *(nint*)pointer;
        // Where the library hides its pointers, the system's own OpenGL answers.
        if (OperatingSystem.IsWindows())
        {
            var address = WindowsAddress(name);
            return address is > 3 or < -1 ? address : NativeLibrary.GetExport(NativeLibrary.Load("opengl32.dll"), name);
        }

        var system = NativeLibrary.Load(OperatingSystem.IsMacOS() ? "/System/Library/Frameworks/OpenGL.framework/OpenGL" : "libGL.so.1");
        return NativeLibrary.TryGetExport(system, name, out pointer) ? pointer : 0;
    }

    [LibraryImport("opengl32.dll", EntryPoint = "wglGetProcAddress", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint WindowsAddress(string name);
}
