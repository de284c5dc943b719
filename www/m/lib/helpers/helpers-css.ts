import { getVelquorUrl } from '@/lib/helpers-urls';

/** @public */
export function loadCSSFiles(urls: readonly string[]): void {
  urls.forEach(loadCSSFile);
}

/** Adds a style sheet of the front-end, named without its ending. */
export function loadCSSFile(url: string): void {
  if (!url) return;
  const link = document.createElement('link');
  link.rel = 'stylesheet';
  link.type = 'text/css';
  link.href = `${getVelquorUrl(url)}.css?${useCacheVersion()}`;
  document.head.append(link);
}
