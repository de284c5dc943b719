/*
 * Works out which questions a contributor sees, from the configuration, his rights and the place
 * where he started. On a page or entity, the section and the status are open to choice only if
 * that place follows the platform's default; elsewhere this condition falls away.
 */
import { Consts } from '@/consts';
import { getConfig } from '@/lib/helpers/helpers';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import type { ContributionContext } from '@/corvex/components/contribute/contribution';

/* What a contributor is asked. What he isn't asked, the platform decides. */

/** A row of hashtags that a platform asks for beside the ordinary ones. */
export interface SpecificHashtags {
  name: string;
  dialogTitle?: string;
  multiple?: boolean;
  required?: boolean;
}

/**
 * Only undefined means that there is no id; 0 or null would count as embedded.
 */
export const isEmbedded = ({ dashboardId, entityId }: ContributionContext): boolean =>
  dashboardId !== undefined || entityId !== undefined;

export function choosesSections(context: ContributionContext): boolean {
  // A page with useDefaultRubrique false drops the question even when the platform's setting is
  // "select".
  const isLeftToPlatform = !isEmbedded(context) || context.useDefaultRubrique === true;
  return isLeftToPlatform && getConfig('contribute.default_section') === 'select';
}

/** Who may not edit documents can't publish one either. */
export function choosesStatus(context: ContributionContext): boolean {
  const isLeftToPlatform = !isEmbedded(context) || context.useDefaultStatus === true;
  const isOffered = Boolean(getConfig('contribute.status.enabled'));
  return isLeftToPlatform && isOffered && checkUserRight(Consts.MODULE_DIFF, Consts.RIGHT_EDIT);
}

export function choosesHashtags(): boolean {
  // The feature right is compared with the text "1", so a number or true wouldn't pass.
  return (
    Boolean(getConfig('tags.hasHashtags')) &&
    getConfig('rights.userFeatures.diff_manage_tags') === '1' &&
    checkUserRight(Consts.MODULE_HASHTAG, Consts.RIGHT_VIEW)
  );
}

export function specificHashtags(): [key: string, SpecificHashtags][] {
  // An array counts as no rows, since Object.entries would make keys of its indexes.
  const components = getConfig('tags.specificHashtagsComponents', null);
  return components && typeof components === 'object' && !Array.isArray(components)
    ? Object.entries(components)
    : [];
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'contribute.status.enabled': boolean;
    'tags.specificHashtagsComponents': Record<string, SpecificHashtags>;
  }
}
