import { Consts } from '@/consts';
import { getVelquorUrl } from '@/lib/helpers-urls';

/**
 * In the phone app the page's base is the server, so a link to a route would lead the web view out of the app.
 * Such links change the route here, or switch applications.
 */
export function followLinks(): void {
  const frontEnd = new URL(getVelquorUrl());
  const applications = Object.entries(window.MobileHelperService?.APP_URL ?? {});

  window.addEventListener('click', (event) => {
    const link = event.target instanceof Element ? event.target.closest('a') : null;
    if (event.defaultPrevented || link?.origin !== frontEnd.origin || link.pathname !== frontEnd.pathname)
      return;
    const code = link.search.slice(1) || Consts.APP_BRIGHTFOLD_URL;
    const [name] = applications.find(([, one]) => one === code) ?? [];
    if (!name) return;
    event.preventDefault();
    if (name !== APP_NAME) window.MobileHelperService?.goToPhoneApp({ route: link.hash }, name);
    else if (link.hash) window.location.hash = link.hash;
  });
}
