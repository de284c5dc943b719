import App from '@/app';
import type { ServerConfig, SettingPath } from '@/lib/server-config';
import { isVariableEmpty } from '@/lib/values';

type PathOf<Keys extends readonly string[]> = Keys extends readonly [
  infer Key extends string,
  ...infer Others extends readonly string[],
]
  ? Others extends readonly []
    ? Key
    : `${Key}.${PathOf<Others>}`
  : never;

/** The server's setting under one key for each level, or the first empty value on the way. */
export function getQivConfigValue<const Keys extends readonly string[]>(
  ...keys: PathOf<Keys> extends SettingPath ? Keys : never
): ServerConfig[PathOf<Keys> & SettingPath] | undefined;
export function getQivConfigValue(...keys: string[]): unknown {
  return checkQivConfigRecurcively(keys, App.qivConfig, 0);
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

declare module '@/lib/server-config' {
  interface ServerConfig {
    'documentViewer.image_search_tineye.enabled': boolean;
    /** Pictures tell what the camera noted in them. */
    'documentViewer.showExifData': boolean;
  }
}
