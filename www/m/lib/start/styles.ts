import { getDynamicQivUrl } from '@/lib/helpers-urls';

/** Adds a style sheet, unless the page has it. */
export function createCSS(url: string, media?: string): void {
  const links = [...document.head.querySelectorAll('link')];
  if (links.some((link) => link.getAttribute('href')?.includes(url))) return;
  const link = Object.assign(document.createElement('link'), {
    rel: 'stylesheet',
    type: 'text/css',
    href: url,
  });
  if (media) link.media = media;
  document.head.append(link);
}

/** Adds the style sheets that the platform makes for an application. */
export function loadApplicationStyles(appName: string): void {
  const items = [`o=portal_${appName}`, useCacheVersion()];
  if (env === 'dev') items.push(`v=${Math.random()}`);
  if (config.accountId) items.push(`i=${config.accountId}`);
  const url = getDynamicQivUrl(config.qivStylesPath, items.join('&'));
  createCSS(url);
  createCSS(`${url}&p=1`, 'print');
}
