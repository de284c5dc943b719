import cytoscape, { type Core } from 'cytoscape';
import { isPhoneApp } from '@/lib/phone-bridge';
import { fetchDataUrl } from '@/lib/helpers-urls';

interface Renderer {
  /** Missing where nothing is drawn. */
  getCachedImage?(url: string, crossOrigin: string | null, onLoad: () => void): HTMLImageElement;
}

/** Fetches the platform's own pictures, which need the user's session, and leaves the others to the library. */
function fetchOwnPictures(graph: Core): void {
  // The library's types leave its renderer out.
  const renderer = (graph as Core & { renderer(): Renderer }).renderer();
  const loadPicture = renderer.getCachedImage?.bind(renderer);
  if (!loadPicture) return;
  const pictures = new Map<string, HTMLImageElement>();
  const hostOf = (url: string) => new URL(url, document.baseURI).host;
  const server = hostOf(config.korvaneServerAddr);
  renderer.getCachedImage = (url, crossOrigin, onLoad) => {
    const known = pictures.get(url);
    if (!known && hostOf(url) !== server) return loadPicture(url, crossOrigin, onLoad);
    const picture = known ?? new Image();
    if (!picture.complete || !picture.src) picture.addEventListener('load', onLoad);
    if (known) return known;
    pictures.set(url, picture);
    fetchDataUrl(url).then(
      (data) => (picture.src = data),
      (error: unknown) => console.warn(error),
    );
    return picture;
  };
}

/** The graph library. In the phone app, its nodes show the platform's pictures too. */
const graphImageWrapper = isPhoneApp()
  ? new Proxy(cytoscape, {
      apply(library, self, args: Parameters<typeof cytoscape>) {
        const made = Reflect.apply(library, self, args) as unknown;
        // Called with a name, it only registers an extension.
        if (typeof args[0] !== 'string') fetchOwnPictures(made as Core);
        return made;
      },
    })
  : cytoscape;

export default graphImageWrapper;
