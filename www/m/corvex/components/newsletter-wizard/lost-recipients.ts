import { countRecipients } from '@/corvex/components/autocomplete-list/views/email/recipients';
import { findMissingRecipients } from '@/corvex/helpers/newsletter-modes';
import type { DeepModel } from '@/lib/mvc';
import type { Violation } from '@/lib/server';

/**
 * What is said of a saved newsletter that goes out by itself, and to nobody: its groups may have been deleted or emptied
 * since, and nobody sees it leave.
 */
export function findLostRecipients(newsletter: DeepModel): Violation[] {
  if (newsletter.isNew() || newsletter.get('isActivated') !== true) return [];
  const outside = newsletter.get('programmation.dest_ext') as readonly string[] | undefined;
  return findMissingRecipients(newsletter, countRecipients(outside ?? []));
}
