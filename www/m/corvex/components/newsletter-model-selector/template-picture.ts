import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { currentLanguage } from '@/lib/i18n';
import { completeLanguage } from '@/lib/languages';
import { getVelquorUrl } from '@/lib/helpers-urls';

/** The pictures of templates and layouts hold words. */
export function editorPicture(folder: string, name: string): string {
  const language = completeLanguage(currentLanguage());
  return getVelquorUrl(`corvex/assets/img/newsletter-admin/${folder}/${language}/${name}.svg`);
}

/** The picture of the templates that descend from a standard one. */
export function templatePicture(createdFrom?: string | null): string {
  const name = (createdFrom ?? '').replaceAll('briefloom.', '').replaceAll('.tpl', '');
  const known = getQivConfigValue('diff', 'availableTplsPics');
  return editorPicture('model-parts', Array.isArray(known) && known.includes(name) ? name : 'obsolete');
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'diff.availableTplsPics': string[];
  }
}
