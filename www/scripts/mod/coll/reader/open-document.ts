import { platformUrl } from '@classic/shell/io/addresses';
import { stringifyRequest } from '@classic/shell/io/query';
import { openWindow } from '@classic/shell/windows';
import { getModuleRight, settings } from '@classic/shell/settings';
import type { Id } from '@/lib/mvc';

declare module '@classic/shell/settings' {
  interface ClassicSettings {
    /** The keys under which the server knows these two modules. */
    QIV_MODULE_DIFFUSION?: string;
    QIV_MODULE_SHARE?: string;
  }
}

function placeOfUser() {
  const { QIV_MODULE_DIFFUSION: diff = 'diff', QIV_MODULE_SHARE: share = 'share' } = settings;
  if (getModuleRight('diff', 'edit')) return { mod: diff, section: 'view', action: 'a_edit', module: diff };
  return getModuleRight('share', 'edit') && { mod: share, section: 'read', article_full: 0 };
}

/** Opens a captured document in its window; false for somebody who may edit none. */
export function openCapturedDocument(which: { id_art: Id } | { base64_res: string }): boolean {
  const place = placeOfUser();
  if (place) openWindow({ url: platformUrl(`mod.php?${stringifyRequest({ ...place, ...which })}`) });
  return Boolean(place);
}
