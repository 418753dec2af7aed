/*
 * Chained extension methods fill one HttpRequest, each changing it in place and returning it, and
 * nothing goes out until a Request method of this class is called. RequestInternal then picks the
 * Setup method or Bare by the HTTP method, which builds the message from the stored fields, and
 * copies the headers onto it. Every try builds a new message, as Exchange disposes the one it has
 * sent, so the request must keep its data unchanged between tries. Host and path are stored apart
 * from the full address, which lets a retry go to a backup host with the same path.
 */
using System.Net;
using System.Net.Http.Headers;
using System.Text;

namespace Duskhollow;

/// <summary>Fills requests step by step, turns them into what goes over the wire, and sends them.</summary>
public static partial class HttpRequestBuilder
{
    /// <summary>
    /// Sent as d_service with the events that Track logs about backup hosts.
    /// </summary>
    public const string SERVICE_NAME = "api";

    /// <summary>Addresses the request, and names the host that it is meant for in a header.</summary>
    public static HttpRequest SetUrl(this HttpRequest request, string host, string controller, string action, string prefix, string suffix)
    {
        request.urlHost = prefix + "://" + host;
        request.urlParam = controller + "/" + action;
        request.url = request.urlHost + "/" + request.urlParam;
        // Works once per request, since a second header of this name throws. NameTarget uses
        // TryAdd, so the value set here survives a move to a backup host.
        return request.AddHeader(Constant.SERVER_TARGET_HEADER, Utilities.GetHostFromUrl(request.urlHost));
    }

    /// <summary>Addresses the request to a host that comes with its own scheme.</summary>
    public static HttpRequest SetUrlWithFullPath(this HttpRequest request, string? host, string controller, string action, string suffix)
    {
        request.urlHost = host ?? "";
        request.urlParam = controller + "/" + action;
        request.url = request.urlHost + "/" + request.urlParam;
        return request;
    }

    public static HttpRequest SetUrl(this HttpRequest request, string url)
    {
        // Leaves urlHost and urlParam alone, so after ReplaceUrl the request still knows whom it
        // was meant for. What GetFinalUrl had appended is lost with the old address and is
        // appended again for the next message.
        request.url = url;
        return request;
    }

    /// <summary>Joins controller and action as they are, without a slash between them.</summary>
    public static HttpRequest SetUrlQorn(this HttpRequest request, string host, string controller, string action, string prefix, string suffix) =>
        request.SetUrl(prefix + "://" + host + "/" + controller + action);

    /// <summary>Puts the path behind another host.</summary>
    public static HttpRequest ReplaceUrl(this HttpRequest request, string url, string controller) => request.SetUrl(url + "/" + controller);

    /// <summary>Adds one header; a name can be there only once.</summary>
    public static HttpRequest AddHeader(this HttpRequest request, string key, string? value)
    {
        // A repeated name throws, even in other letter case. A null value takes up the name but is
        // left out when the message is made.
        request.header.Add(key, value);
        return request;
    }

    public static HttpRequest AddHeaders(this HttpRequest request, IReadOnlyDictionary<string, string> headers)
    {
        foreach (var (key, value) in headers)
            request.AddHeader(key, value);
        return request;
    }

    public static HttpRequest AddForm(this HttpRequest request, string key, string value) => request.AddForm(key, Encoding.UTF8.GetBytes(value));

    /// <summary>
    /// Invariant, so the digits and sign don't depend on the player's language.
    /// </summary>
    public static HttpRequest AddForm(this HttpRequest request, string key, int value) => request.AddForm(key, FormattableString.Invariant($"{value}"));

    public static HttpRequest AddForm(this HttpRequest request, string key, byte[] value)
    {
        // A list, so a key may occur several times and goes out in the order of adding. Any form
        // field also makes WorkOf return nothing, so the call id isn't kept for a later repeat.
        request.form.Add((key, value));
        return request;
    }

    public static HttpRequest AddMultipartDataForm(this HttpRequest request, string key, string value) =>
        request.AddMultipartDataForm(key, Encoding.UTF8.GetBytes(value));

    public static HttpRequest AddMultipartDataForm(this HttpRequest request, string key, byte[] value)
    {
        request.multipartForm.Add(new FormSection(key, value));
        return request;
    }

    public static HttpRequest AddMultipartFileForm(this HttpRequest request, string key, byte[] file, string fileName, string fileType)
    {
        request.multipartForm.Add(new FormSection(key, file, fileName, fileType));
        return request;
    }

    public static HttpRequest AddJson(this HttpRequest request, Dictionary<string, object?> json)
    {
        // Replaces the whole body instead of merging, and holds the caller's own dictionary: later
        // changes to it would show up in the next try.
        request.body = json;
        return request;
    }

    public static HttpRequest AddParam(this HttpRequest request, string param)
    {
        request.param = param;
        return request;
    }

    public static HttpRequest AddQuery(this HttpRequest request, string query)
    {
        // GetFinalUrl puts the slash in front: "7" turns "shop/buy" into "shop/buy/7".
        request.query = query;
        return request;
    }

    public static HttpRequest SetAuthenticate(this HttpRequest request, bool isAuthenticated)
    {
        request.isAuthenticated = isAuthenticated;
        return request;
    }

    public static HttpRequest SetSkipErrorHandler(this HttpRequest request, bool isSkipErrorHandler)
    {
        // With true the error callback is never called, so the caller has to look at HasError.
        request.isSkipErrorHandler = isSkipErrorHandler;
        return request;
    }

    /// <summary>A POST of the multipart form, the JSON body or the plain form: the first of them that holds something.</summary>
    public static HttpRequestMessage SetupPostRequest(HttpRequest request) => new(HttpMethod.Post, request.GetFinalUrl())
    {
        Content = request.multipartForm.Count > 0 ? Multipart(request.multipartForm)
            : request.body.Count > 0 ? Json(request)
            : request.form.Count > 0 ? Form(request.form)
            : new ByteArrayContent([]),
    };

    /// <summary>
    /// Only the JSON body is sent; form fields of either kind are not looked at.
    /// </summary>
    public static HttpRequestMessage SetupPutRequest(HttpRequest request) => new(HttpMethod.Put, request.GetFinalUrl()) { Content = Json(request) };

    public static HttpRequestMessage SetupDeleteRequest(HttpRequest request) => Bare(HttpMethod.Delete, request);

    // without any content, not even an empty one, the transport would repeat lost requests by itself
    private static HttpRequestMessage Bare(HttpMethod method, HttpRequest request) => new(method, request.GetFinalUrl()) { Content = new ByteArrayContent([]) };

    private static ByteArrayContent Json(HttpRequest request)
    {
        var content = new ByteArrayContent(Encoding.UTF8.GetBytes(Utilities.SerializeObject(request.body)));
        // Only a PUT can get here with an empty body, and it then goes without a content type.
        if (request.body.Count > 0)
            content.Headers.ContentType = new MediaTypeHeaderValue("application/json");
        return content;
    }

    private static ByteArrayContent Form(List<(string Key, byte[] Value)> form)
    {
        // Key and value are escaped before joining, so "&" and "=" inside them can't split a
        // field: "a b" with "1&2" becomes "a+b=1%262". Escaped text is pure ASCII, so ASCII loses
        // nothing even of binary values.
        var text = string.Join('&', form.Select(static field =>
            WebUtility.UrlEncode(field.Key) + "=" + Encoding.ASCII.GetString(WebUtility.UrlEncodeToBytes(field.Value, 0, field.Value.Length)!)));
        return new ByteArrayContent(Encoding.ASCII.GetBytes(text)) { Headers = { ContentType = new MediaTypeHeaderValue("application/x-www-form-urlencoded") } };
    }

    private static MultipartFormDataContent Multipart(List<FormSection> sections)
    {
        var boundary = Tool.GenerateUniqueId();
        var content = new MultipartFormDataContent(boundary);
        // the service wants the boundary without quotes
        content.Headers.Remove("Content-Type");
        // Must be the very boundary given to the constructor, because the receiver splits the body
        // by it.
        content.Headers.TryAddWithoutValidation("Content-Type", "multipart/form-data; boundary=" + boundary);
        foreach (var section in sections)
        {
            var part = new ByteArrayContent(section.Data);
            // The quotes belong to the value here, giving name="avatar" for the key avatar.
            var name = new ContentDispositionHeaderValue("form-data") { Name = '"' + section.Key + '"' };
            // Without a file name the part is a plain value and gets no content type.
            if (section.FileName is not null)
            {
                name.FileName = '"' + section.FileName + '"';
                part.Headers.ContentType = new MediaTypeHeaderValue(section.FileType ?? "application/octet-stream");
            }

            part.Headers.ContentDisposition = name;
            // Add keeps a disposition that is already set; without one it would put in a bare
            // form-data that lacks the name.
            content.Add(part);
        }

        return content;
    }
}
