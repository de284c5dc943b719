/*
 * Checks which picture, shape and star an avatar gets, that a new score redraws it, and how long
 * the pointer must rest on a chip before the popup opens. The popup helper is replaced by a mock,
 * so the last test looks at the call and not at a real card. Fake timers are set up for the whole
 * file, although the hooks stand between the tests.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import App from '@/app';
import Entity, { type EntityAttributes } from '@/corvex/models/entity.model';
import { Collection } from '@/lib/mvc';
import EntityAvatar from '@/corvex/components/entity/entity-avatar/entity-avatar.view';
import EntityChipSet from './entity-chip-set.view';

/**
 * Vitest moves vi.mock above the imports, so the mock function must be hoisted as well to exist by
 * then.
 */
const displayPopupViewer = vi.hoisted(() => vi.fn());
vi.mock('../entity-helper', () => ({ default: { displayPopupViewer } }));

const entity = (attributes: Partial<EntityAttributes>) => new Entity(attributes as EntityAttributes);

// A row holds the attributes, the file name of the picture, whether it is square, and the star.
// Level 2 gives the second icon, level 0 none, and the last row has no model at all.
it.each([
  [{ entityType: 'Person', completenessLevel: 2 }, 'type-Person.png', false, 'star-half-alt'],
  [{ entityType: 'Organization', completenessLevel: 0 }, 'type-Organization.png', true, undefined],
  [{ entityType: 'Event', avatarCropPath: '/own.png' }, 'own.png', true, undefined],
  [undefined, undefined, false, undefined],
] as const)('pictures %o', (attributes, picture, isSquare, star) => {
  const { el } = new EntityAvatar({ model: attributes && entity(attributes) }).render();
  // Compares the last part of the path alone, so "/own.png" becomes "own.png".
  expect(el.querySelector('img')?.getAttribute('src')?.split('/').pop()).toBe(picture);
  expect(el.querySelector('.zelk-avatar__content--square') !== null).toBe(isSquare);
  expect(el.querySelector('.entity-avatar__star')?.className).toBe(
    star && `entity-avatar__star icon-${star}`,
  );
  expect(el.classList.contains('entity-avatar--empty')).toBe(!picture);
});

it('shows a new score', () => {
  const model = entity({ entityType: 'Person', completenessLevel: 1, completionRate: 12 });
  const { el } = new EntityAvatar({ model }).render();
  model.set({ completenessLevel: 3, completionRate: 40 });
  // Exactly one star proves that the redraw replaced the old one instead of adding to it.
  expect(el.querySelectorAll('.entity-avatar__star.icon-star')).toHaveLength(1);
});

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('shows what is known of an entity once the pointer has rested on its chip', async () => {
  App.qivConfig = { global: {} } as typeof App.qivConfig;
  const model = entity({ id: '7', title: 'Novalis', entityType: 'Organization' });
  const chip = new EntityChipSet({ collection: new Collection([model]) }).render().children.findByIndex(0)!;
  expect(chip.el.textContent.trim()).toBe('Novalis');
  const point = (type: string) => chip.el.dispatchEvent(new MouseEvent(type));
  point('mouseover');
  await vi.advanceTimersByTimeAsync(400);
  // Leaving after 400 ms must cancel the first wait. If it went on, the popup would open 100 ms
  // into the second one.
  point('mouseout');
  point('mouseover');
  // One millisecond short of the 500 that the chip waits; the next step completes them.
  await vi.advanceTimersByTimeAsync(499);
  expect(displayPopupViewer).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(displayPopupViewer).toHaveBeenCalledExactlyOnceWith({
    entity: model,
    menu: { anchorElement: chip.el, noBackdropDismiss: true },
  });
});
