namespace Duskhollow.SoundMaker;

/// <summary>A mistake in a recipe, with the file and line where it stands.</summary>
public sealed class RecipeException(string message) : Exception(message);
