/*
 * Unwraps the article list from the key "News"; empty without it.
 */
using Newtonsoft.Json;

namespace Duskhollow;

public sealed class TitleNewsData
{
    [JsonProperty("News")] public List<TitleNews> news { get; set; } = [];
}
