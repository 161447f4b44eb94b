/*
 * Prepares a freshly made handler or hook so that it can run. InitHandler first fills the
 * properties of the two base classes, then calls the InitWith methods that the object's IInitWith
 * interfaces ask for. Reflection finds those methods once for each handler type and caches them.
 * The models passed in come from the player's state or, on first need, from the game's binders.
 */
using System.Collections.Concurrent;
using System.Reflection;
using Nexarch.Common;
using Nexarch.Domain.Analytics;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Infrastructure;

namespace Nexarch.Sandbox;

/// <summary>Sets up handlers and hooks right after they were made.</summary>
public static class HandlerUtils
{
    /// <summary>
    /// ExactBinding demands the very parameter type, so an overload that takes a base type of the
    /// model is not picked in its place.
    /// </summary>
    private const BindingFlags ExactlyPublic = BindingFlags.Instance | BindingFlags.Public | BindingFlags.ExactBinding;

    private static readonly ConcurrentDictionary<Type, InitMethod[]> InitMethods = new();

    /// <summary>The game's models are made once for each player and kept with the player's state.</summary>
    public static void InitHandler(
        object handler,
        PlayerState playerState,
        ModelBindersCollection modelBinders,
        ICatalog catalog,
        ExecutionScope executionScope,
        PlayerScope playerScope,
        IAnalytics analytics)
    {
        (handler as HandlerBase)?.Initialize(catalog, executionScope, playerScope, analytics);
        (handler as HandlerTrait)?.Initialize(executionScope);
        foreach (var (modelType, method) in InitMethods.GetOrAdd(handler.GetType(), FindInitMethods))
        {
            // Only public methods are looked up, so an explicit interface implementation gives
            // null and ends here.
            if (method is null) throw new NexarchException($"Can't find InitWith() method for model with type '{modelType.FullName}'");

            // Without DoNotWrapExceptions a failure would arrive inside a
            // TargetInvocationException, and Refusal could not recognise its type.
            method.Invoke(handler, BindingFlags.DoNotWrapExceptions, null, [FindModel(modelType)], null);
        }

        object FindModel(Type modelType)
        {
            // Analytics belongs to the operation, so it is handed over directly and not kept among
            // the player's models.
            if (modelType == typeof(IAnalytics)) return analytics;

            if (!playerState.DomainModels.TryGetValue(modelType, out var model))
            {
                model = modelBinders.TryGetBindFunction(modelType, out var bind)
                    ? bind(new ModelBindingContext(catalog, playerScope))
                    : throw new NexarchException($"Can't bind model of type '{modelType.FullName}'");
                playerState.DomainModels.Add(modelType, model);
            }

            return model;
        }
    }

    private static InitMethod[] FindInitMethods(Type handlerType) =>
    [
        .. handlerType.GetInterfaces()
            .Where(type => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(IInitWith<>))
            .Select(type => type.GetGenericArguments()[0])
            .Select(model => new InitMethod(model, handlerType.GetMethod(nameof(IInitWith<>.InitWith), ExactlyPublic, [model]))),
    ];

    private readonly record struct InitMethod(Type ModelType, MethodInfo? Method);
}
