/*
 * Checks that the type selector keeps a valid choice and that the creation step passes on real
 * changes only.
 */
import { expect, it, vi } from 'vitest';
import EntityCreationTypeSelector from './entity-creation-type-selector.view';
import EntityTypeSelector from './entity-type-select.view';

it('starts with the value of its field, and keeps it when another one is unknown', () => {
  const selector = new EntityTypeSelector({ key: 'fromType', model: { fromType: 'Person' } }).render();
  selector.setValue('Planet');
  expect(selector.getValue()).toBe('Person');
  expect(new EntityTypeSelector().render().getValue()).toBeUndefined();
});

it('tells each new choice once', () => {
  const step = new EntityCreationTypeSelector().render();
  document.body.append(step.el);
  const choose = vi.fn();
  step.on(step.EVENTS.SELECTED, choose);
  const [concept, event] = step.el.querySelectorAll('label');
  // Three clicks but two calls: pressing a radio button that is already checked fires no change
  // event.
  for (const card of [concept!, event!, event!]) card.click();
  expect(choose.mock.calls).toEqual([['Concept'], ['Event']]);
  expect(step.el.querySelectorAll(':checked')).toHaveLength(1);
});
