import App from '@/app';
import { isVariableEmpty } from '@/lib/values';

/** The server's setting under one key for each level, or the first empty value on the way. */
export function getQivConfigValue<T = unknown>(...keys: string[]): T {
  return checkQivConfigRecurcively(keys, App.qivConfig, 0) as T;
}

export function checkQivConfigRecurcively(keys: string[], current: unknown, step: number): unknown {
  if (isVariableEmpty(current) || step === keys.length) return current;
  return checkQivConfigRecurcively(keys, (current as Record<string, unknown>)[keys[step]!], step + 1);
}

/** Whether a document's pictures offer their menu: the reverse image search or the data of the camera. */
export function canSeeImageActions(): boolean {
  return Boolean(
    getQivConfigValue('documentViewer', 'image_search_tineye', 'enabled') ||
    getQivConfigValue('documentViewer', 'showExifData'),
  );
}
