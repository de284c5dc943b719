/*
 * Checks which mode deriveMode finds from a newsletter's frequency, whether it is saved, and what
 * its opener passed.
 */
import { expect, it } from 'vitest';
import { Consts } from '@/consts';
import { deriveMode, modeOfOpener } from '@/corvex/helpers/newsletter-modes';
import Newsletter from '@/corvex/models/newsletter.model';

// Documents make the hand-picked case an instant mail, but a basket or the digest schedule goes
// before them. undefined means that no mode is found.
it.each([
  ['a weekly one', 6, true, {}, undefined],
  ['a hand-picked one without its basket', 100, true, {}, undefined],
  ['a hand-picked one with documents', 100, true, { docList: '1' }, Consts.NEWSLETTER_MODE_INSTANT],
  ['a basket with documents', 6, false, { basketId: 3, docList: '1' }, Consts.NEWSLETTER_MODE_BASKET],
  ['a saved manual one', Consts.NEWSLETTER_SCHEDULE_MANUAL, true, {}, Consts.NEWSLETTER_MODE_BASKET],
  ['a new manual one', Consts.NEWSLETTER_SCHEDULE_MANUAL, false, {}, undefined],
  [
    'a digest with documents',
    Consts.NEWSLETTER_SCHEDULE_DIGEST,
    true,
    { docList: '1' },
    Consts.NEWSLETTER_MODE_DIGEST,
  ],
])('finds the mode of %s', (name, frequency, isSaved, opener, mode) => {
  // The name of the case serves as the id of a saved newsletter; spreading false adds nothing,
  // which leaves the others new.
  const newsletter = new Newsletter({ ...(isSaved && { id: name }), frequency });
  expect(deriveMode(newsletter, modeOfOpener(opener))).toBe(mode);
});
