/**
 * The app's pages have an origin of their own, so the web view leaves the session cookie out of their requests
 * unless they ask for it. From now on all requests to this server do, whoever makes them.
 */
export function sendSessionTo(server: string): void {
  const isForServer = (url: string | URL) => new URL(url, document.baseURI).origin === new URL(server).origin;

  const plainFetch = window.fetch;
  window.fetch = (request, options) =>
    plainFetch(
      request,
      isForServer(request instanceof Request ? request.url : request)
        ? { credentials: 'include', ...options }
        : options,
    );

  window.XMLHttpRequest = class extends XMLHttpRequest {
    open(method: string, url: string | URL, isAsync = true, user?: string | null, password?: string | null) {
      super.open(method, url, isAsync, user, password);
      if (isForServer(url)) this.withCredentials = true;
    }
  };
}
