const files = new Map<string, Promise<void>>();

/** Each file is fetched once, and whoever needs it meanwhile waits for it. One that failed may be asked for again. */
function loadOnce(address: string, create: () => HTMLElement): Promise<void> {
  let loading = files.get(address);
  if (!loading) {
    const element = create();
    loading = new Promise((resolve, reject) => {
      element.addEventListener('load', () => resolve());
      element.addEventListener('error', () => {
        files.delete(address);
        element.remove();
        reject(new Error(`problem loading script ${address}`));
      });
    });
    files.set(address, loading);
    document.head.append(element);
  }
  return loading;
}

/** Files are fetched side by side and run in the order asked for. They get no nonce: the policy judges their address. */
export const loadScript = (src: string) =>
  loadOnce(src, () => Object.assign(document.createElement('script'), { src, async: false }));

export const loadStyle = (href: string) =>
  loadOnce(href, () => Object.assign(document.createElement('link'), { href, rel: 'stylesheet' }));
