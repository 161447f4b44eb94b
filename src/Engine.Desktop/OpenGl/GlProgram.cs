using System.Numerics;
using System.Text;

namespace Engine.Desktop;

/// <summary>A linked version of a shader pass, with the values it asks for.</summary>
internal sealed unsafe class GlProgram
{
    private readonly uint _id;

    public GlProgram(ShaderPass pass, string defines)
    {
        var head = "#version 330 core\n" + string.Concat(pass.Defines.Select(define => $"#define {define}\n")) + defines;
        var source = ShaderCatalog.Source(pass.Fragment);
        var light = source.Contains("in vec3 world;", StringComparison.Ordinal) ? ShaderCatalog.Source("light.glsl") : "";
        _id = Gl.CreateProgram();
        var vertex = Compile(Gl.VertexShader, head + ShaderCatalog.Source(pass.Vertex), pass);
        var fragment = Compile(Gl.FragmentShader, head + light + source, pass);
        Gl.AttachShader(_id, vertex);
        Gl.AttachShader(_id, fragment);
        Gl.LinkProgram(_id);
        int isLinked;
        Gl.GetProgramiv(_id, Gl.LinkStatus, &isLinked);
        if (isLinked == 0) throw Failure(pass, _id, Gl.GetProgramInfoLog);
        Gl.DeleteShader(vertex);
        Gl.DeleteShader(fragment);
        Uniforms = FindUniforms();
    }

    public Uniform[] Uniforms { get; }

    public void Use() => Gl.UseProgram(_id);

    private static uint Compile(uint kind, string source, ShaderPass pass)
    {
        var shader = Gl.CreateShader(kind);
        var bytes = Encoding.ASCII.GetBytes(source);
        fixed (byte* text = bytes)
        {
            var start = text;
            var length = bytes.Length;
            Gl.ShaderSource(shader, 1, &start, &length);
        }

        Gl.CompileShader(shader);
        int isCompiled;
        Gl.GetShaderiv(shader, Gl.CompileStatus, &isCompiled);
        return isCompiled != 0 ? shader : throw Failure(pass, shader, Gl.GetShaderInfoLog);
    }

    private static InvalidOperationException Failure(ShaderPass pass, uint id, delegate* unmanaged<uint, int, int*, byte*, void> readLog)
    {
        var log = stackalloc byte[2048];
        int length;
        readLog(id, 2048, &length, log);
        return new InvalidOperationException($"Shader \"{pass.Shader.Name}\", pass {pass.Name}: {Encoding.UTF8.GetString(log, length)}");
    }

    private Uniform[] FindUniforms()
    {
        int count;
        Gl.GetProgramiv(_id, Gl.ActiveUniforms, &count);
        var uniforms = new Uniform[count];
        var name = stackalloc byte[128];
        var slot = 0;
        Gl.UseProgram(_id);
        for (var index = 0; index < count; index++)
        {
            int length, size;
            uint type;
            Gl.GetActiveUniform(_id, (uint)index, 128, &length, &size, &type, name);
            var location = Gl.GetUniformLocation(_id, name);
            // Arrays are called "_Name[0]".
            var text = Encoding.ASCII.GetString(name, length).Split('[')[0];
            var isTexture = type is Gl.Sampler2D or Gl.Sampler2DShadow;
            uniforms[index] = new Uniform
            {
                Id = NameId.Of(text), Location = location, Type = type, Count = size,
                Slot = isTexture ? slot : -1
            };
            if (isTexture) Gl.Uniform1i(location, slot++);
            else if (size == 1 && type != Gl.FloatMatrix4)
                fixed (Vector4* value = &uniforms[index].Default) Gl.GetUniformfv(_id, location, (float*)value);
        }

        return uniforms;
    }
}
