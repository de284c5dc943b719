export interface WindowOptions {
  url?: string;
  name?: string;
  /** All else is a feature of the window; false leaves one out. */
  [feature: string]: string | number | boolean | undefined;
}

export const DEFAULT_WINDOW = 'Qiv';

const DEFAULTS = {
  width: 750,
  height: 600,
  scrollbars: 'yes',
  resizable: 'yes',
  location: 'no',
  adressbar: 'no',
  menubar: 'no',
};

/** A window of another site doesn't tell its address. */
function shows(opened: Window, url: string): boolean {
  try {
    return opened.location.href === new URL(url, document.baseURI).href;
  } catch {
    return false;
  }
}

/** Opens a pop-up window, or brings the one of that name forward. Null when the browser refuses. */
export function openWindow({ url = '', name = DEFAULT_WINDOW, ...given }: WindowOptions = {}): Window | null {
  const chosen = Object.entries<WindowOptions[string]>({ ...DEFAULTS, ...given }).filter(
    ([, value]) => value !== false,
  );
  const features = ['directories=no', ...chosen.map(([feature, value]) => `${feature}=${value}`)].join(',');
  let opened = window.open('', name, features);
  if (opened && url && !shows(opened, url)) opened = window.open(url, name, features);
  opened?.focus();
  return opened;
}
