import { platformUrl } from '@classic/shell/io/addresses';
import { openWindow } from '@classic/shell/windows';
import { safeUrl } from '@/lib/html';
import { decodeText } from '@/lib/helpers-urls';
import { runOn } from '@classic/widget/graphic/drawing';
import { callGlobal } from '@classic/widget/graphic/globals';

/** Follows a link of the kit's data: a script, "j-name-argument", "n-address" for a new window, or an address. */
export function followLink(given: string, element: Element, event?: Event): void {
  // The kit took links that are encoded as a whole too.
  const link = /^(?:javascript|(?:n-)?https?)%3A/i.test(given) ? decodeText(given) : given;
  if (/^\s*javascript:/i.test(link)) return runOn(element, link, event);
  const [, name, argument] = /^j-([\w$.]+)-?(.*)$/is.exec(link) ?? [];
  if (name) return callGlobal(name, argument);
  const isNewWindow = /^n-/i.test(link);
  const url = safeUrl(isNewWindow ? link.slice(2) : link);
  if (!url) return;
  if (isNewWindow) openWindow({ url: platformUrl(url) });
  else window.location.assign(platformUrl(url));
}
