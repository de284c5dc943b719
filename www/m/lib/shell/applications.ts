import { Consts } from '@/consts';
import type { PhoneAppOptions } from '@/lib/mobile-services/mobile-helper-service';
import { isPhoneApp } from '@/lib/phone-bridge';
import { endPage } from '@/lib/navigation/leaving';
import { getDynamicQivUrl, getVelquorUrl } from '@/lib/helpers-urls';

export interface ApplicationOptions extends Pick<PhoneAppOptions, 'route' | 'phone'> {
  newWindow?: boolean;
}

function open(url: string, options: ApplicationOptions = {}): void {
  if (options.newWindow) window.open(url, '_blank', 'noopener');
  else endPage(() => window.location.assign(url));
}

/** The application's page, or on the phone the application itself, at a route of its own. */
function switchTo(name: string, code: string, { route, ...options }: ApplicationOptions = {}): void {
  const hash = route && !route.startsWith('#') ? `#${route}` : route;
  if (!isPhoneApp()) open(getVelquorUrl('', code) + (hash ?? ''), options);
  else if (name === APP_NAME && hash) window.location.hash = hash;
  else window.MobileHelperService?.goToPhoneApp({ ...options, route: hash }, name);
}

/** The ways to the other applications of the platform. */
export const applicationRequests = {
  /** The classic pages, also on a small screen. */
  'controller:goToKorvane': () => open(getDynamicQivUrl('', config.forceDesktopParam)),
  'controller:goToBrightfold': (options?: ApplicationOptions) => switchTo(Consts.APP_BRIGHTFOLD, '', options),
  /** "Back" from an application's first place. */
  'controller:leaveApplication': () =>
    isPhoneApp() ? window.MobileHelperService?.goToOpener() : switchTo(Consts.APP_BRIGHTFOLD, ''),
  'controller:goToLanternel': (options?: ApplicationOptions) =>
    switchTo(Consts.APP_LANTERNEL, Consts.APP_LANTERNEL_URL, options),
  'controller:goToContribute': (options?: ApplicationOptions) =>
    switchTo(Consts.APP_CONTRIBUTE, Consts.APP_CONTRIBUTE_URL, { ...options, route: undefined }),
  'controller:goToDocs': () => open(getVelquorUrl('', Consts.APP_DOCS_URL)),
  /** The portal's search, with a first query. */
  'controller:goToMetasearch': ({
    search = '',
    ...options
  }: ApplicationOptions & { search?: string } = {}) => {
    const query = `type=${Consts.TYPE_CAPITALIZED_DOCUMENT}&status=all&query[0]=${encodeURIComponent(search)}`;
    switchTo(Consts.APP_BRIGHTFOLD, '', { ...options, route: `#search?${query}` });
  },
};
