/*
 * Decides whether the current user may change a newsletter.
 */
import { Consts } from '@/consts';
import type Newsletter from '@/corvex/models/newsletter.model';
import userStore from '@/corvex/stores/user.store';
import { checkUserRight } from '@/lib/helpers/helpers-rights';

/** Editors make newsletters, and change those that they own. */
export function mayEditNewsletter(newsletter: Newsletter): boolean {
  // A new one counts as own before its owners are read, so these may still be unset then.
  const isOwn =
    newsletter.isNew() || newsletter.get('owners').some(({ id }) => id === userStore.currentUser?.id);
  return (
    checkUserRight(Consts.MODULE_DIFF, Consts.RIGHT_ADMIN) ||
    (isOwn && checkUserRight(Consts.MODULE_DIFF, Consts.RIGHT_EDIT))
  );
}
