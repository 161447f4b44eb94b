using System.Numerics;
using Engine;

namespace Client.Effects;

/// <summary>Curves over material values, and things that happen on the way. Time goes from 0 to 1.</summary>
public sealed class VfxAnimationClip : Asset
{
    /// <summary>Another state waits until this clip is through.</summary>
    public bool CantBeInterrupted;
    public bool Looped;

    [Authored]
    private float _length = 1;

    [Authored]
    private VfxAnimationProperty[] _properties = [];

    [Authored]
    private VfxAnimationEvent[] _events = [];

    /// <summary>Seconds.</summary>
    public float Length => _length;

    public void Evaluate(VfxRenderer renderer, float progress)
    {
        foreach (var property in _properties) property.Evaluate(renderer, progress);
    }

    /// <summary>Those after the first time, up to and with the second.</summary>
    public void SendEvents(float from, float to, VfxRenderer renderer) =>
        SendEvents(from, to, renderer, static (listener, happening) => listener.OnVfxEvent(happening));

    /// <inheritdoc cref="SendEvents(float, float, VfxRenderer)"/>
    public void SendEvents(float from, float to, Action<VfxAnimationEvent> callback) =>
        SendEvents(from, to, callback, static (listener, happening) => listener(happening));

    private void SendEvents<T>(float from, float to, T listener, Action<T, VfxAnimationEvent> send)
    {
        foreach (var happening in _events)
        {
            if (from < happening.Time && happening.Time <= to) send(listener, happening);
        }
    }
}

/// <summary>One material value over the time of a clip.</summary>
public sealed class VfxAnimationProperty
{
    private int _shaderPropertyId;

    [Authored]
    private string _name = "";

    [Authored]
    private VfxPropertyType _type = VfxPropertyType.Float;

    [Authored]
    private Vector4 _defaultValue = default;

    /// <summary>For x, y, z and w; an absent one leaves the default.</summary>
    [Authored]
    private Curve?[] _curves = new Curve?[4];

    public void Evaluate(VfxRenderer renderer, float time)
    {
        if (_shaderPropertyId == 0) _shaderPropertyId = NameId.Of(_name);
        switch (_type)
        {
            case VfxPropertyType.Float:
                renderer.SetFloat(_shaderPropertyId, At(0, time, _defaultValue.X));
                break;
            case VfxPropertyType.Color or VfxPropertyType.Vector:
                renderer.SetVector(_shaderPropertyId, new Vector4(
                    At(0, time, _defaultValue.X), At(1, time, _defaultValue.Y), At(2, time, _defaultValue.Z),
                    At(3, time, _defaultValue.W)));
                break;
        }
    }

    public override string ToString() => $"{_name}:{_type}";

    private float At(int component, float time, float otherwise) =>
        component < _curves.Length && _curves[component] is { } curve ? curve.Evaluate(time) : otherwise;
}

/// <summary>Switches a keyword or a pass of the shader when a clip comes to its time.</summary>
public sealed class VfxAnimationEvent
{
    public float Time;
    public string FunctionName = "";
    public string StringValue = "";
    public float FloatValue;
    public int IntValue;
    public Asset? ObjectValue;

    public override string ToString() => $"{Time:0.0}:{FunctionName}({StringValue},{IntValue},{FloatValue},{ObjectValue})";
}
