/*
 * Checks the form builders by the elements they answer, with values that differ in type or case
 * from what they are compared with. Most fields are read while detached; the last test needs the
 * document, because its button waits for a container there.
 */
import { expect, it, vi } from 'vitest';
import { addButton } from './button';
import { addCheckBox, addDateRange, addInputRadio, addInputTextField, addSelector } from './form-fields';

// Set before any field is built, since the counter and the date range take their texts from here.
window.i18nLabels = { en: { G: { field_max_length: '(%s/%s)', from: 'From', to: 'To' } } };

it('sorts the choices of a selector, and tells its context of a change', () => {
  const [context, onchange] = [{}, vi.fn()];
  // `Alpha` and `beta` differ in case to show that sorting ignores it. `<b>whole` must appear as
  // it is written, not as markup.
  const options = { b: 'beta', a: 'Alpha', all: '<b>whole' };
  const field = addSelector({ id: 's', options, firstElement: 'all', selected: 'b', context, onchange });
  const select = field.querySelector('select')!;
  expect([...select.options].map(({ text }) => text)).toEqual(['<b>whole', 'Alpha', 'beta']);
  expect([select.name, select.value]).toEqual(['s', 'b']);
  select.dispatchEvent(new Event('change'));
  expect(onchange.mock.contexts[0]).toBe(context);
});

it('ticks what the server means by its texts and numbers', () => {
  const isTicked = (checked: string | boolean) => addCheckBox({ checked }).querySelector('input')!.checked;
  expect(['0', '', false, '1', 'yes', true].map(isTicked)).toEqual([false, false, false, true, true, true]);
  const inputRadio = ['1', '2'].map((value) => ({ value, label: value }));
  // The number 2 finds the choice `'2'`, the second one, whose id ends in its index 1.
  expect(addInputRadio({ id: 'r', inputRadio, default_value: 2 }).querySelector(':checked')!.id).toBe('r_1');
});

it('counts what is typed in the label', () => {
  const field = addInputTextField({ id: 't', label: 'Name', value: 'twelve chars', maxLength: 10 });
  const [label, input] = [field.querySelector('label')!, field.querySelector('input')!];
  // `twelve chars` has 12 characters, two more than the limit, and is counted before anything is
  // typed.
  expect([label.textContent, label.className]).toEqual(['Name (12/10)', 'inputtext_toolong_or_empty']);
  input.value = 'nine char';
  // Must bubble, because the listener sits on the wrapper and not on the input.
  input.dispatchEvent(new Event('input', { bubbles: true }));
  expect([label.textContent, label.className]).toEqual(['Name (9/10)', '']);
});

it('locks and hides the parts of a date range', () => {
  const field = addDateRange({ id: 'd', date_from: '01/02/2024', status: 'readOnly', hide_to: true });
  // `readOnly` reaches the input as an attribute, whose name HTML takes in any case.
  expect(field.querySelector('#d_from_input')).toMatchObject({ value: '01/02/2024', readOnly: true });
  expect(field.querySelector<HTMLElement>('#d_to')!.style.display).toBe('none');
});

it('puts a button into a container that comes later', async () => {
  const onclick = vi.fn();
  // No element has the id `later` at this point, so the button has to wait.
  const { node } = addButton({ container: 'later', flat: true, iconName: 'plus', onclick });
  document.body.innerHTML = '<div id="later"></div>';
  // The container is noticed some time after it was inserted, not in the same step.
  await vi.waitFor(() => expect(node.isConnected).toBe(true));
  expect(node.className).toBe('mdc-button mdc-button--icon-only');
  node.click();
  expect(onclick).toHaveBeenCalledOnce();
});
