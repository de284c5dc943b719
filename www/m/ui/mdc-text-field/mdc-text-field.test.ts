/*
 * Checks the text field in a real document: how it completes its markup, when it reports a change,
 * where the caret goes and what counts as valid. Each test builds its field through one helper
 * that also renders it, so a further render() in a test is a second one and must repeat nothing.
 */
import { expect, it, vi } from 'vitest';
import MDCTextField from './mdc-text-field.view';

/**
 * The element has to be in the document, or focus() would have no effect. Replacing the body's
 * children also takes away the field of the test before.
 */
function make(markup = '', options = {}) {
  const el = document.createElement('div');
  el.innerHTML = markup;
  document.body.replaceChildren(el);
  return new MDCTextField({ el, ...options }).render();
}

it('completes its markup once, and names the input by the label', () => {
  const field = make('', { label: 'Search <here>' });
  field.render();
  expect(field.el.querySelectorAll('input')).toHaveLength(1);
  const label = field.el.querySelector('.mdc-floating-label')!;
  expect(label.textContent).toBe('Search <here>');
  expect(field.native.getAttribute('aria-labelledby')).toBe(label.id);

  const own = make(
    '<label class="mdc-floating-label" id="own">Own</label><input class="mdc-text-field__input" aria-controls="none">',
    { label: 'Other' },
  );
  expect(own.el.textContent).toBe('Own');
  expect(own.native.getAttribute('aria-labelledby')).toBe('own');
});

it('reports a finished change once, however often it is drawn', () => {
  const field = make().render();
  const changed = vi.fn();
  field.on('change', changed);
  // Neither a value set by code nor the "input" event of each keystroke counts as a finished
  // change.
  field.setValue('new');
  field.native.dispatchEvent(new Event('input', { bubbles: true }));
  expect(changed).not.toHaveBeenCalled();
  field.native.dispatchEvent(new Event('change', { bubbles: true }));
  expect(changed).toHaveBeenCalledOnce();
  expect(field.getValue()).toBe('new');
});

it('takes the focus behind its text, of whatever type it is', () => {
  const field = make();
  field.setValue('four');
  field.focus();
  expect([field.native.selectionStart, field.native.selectionEnd]).toEqual([4, 4]);
  // A number input has null as its selectionEnd, and setSelectionRange would throw on it, so
  // focus() must leave the caret alone.
  const number = make('<input class="mdc-text-field__input" type="number" value="12">');
  number.focus();
  expect(document.activeElement).toBe(number.native);
});

it('knows the rules of the input and those of the screen', () => {
  const field = make();
  field.setMaxLength(10);
  expect(field.getMaxLength()).toBe(10);
  // The maxLength property throws on a negative number, which is why the attribute itself has to
  // go.
  field.setMaxLength(-1);
  expect(field.native.hasAttribute('maxlength')).toBe(false);
  field.setRequired(true);
  expect(field.isValid()).toBe(false);
  field.setValue('x');
  expect(field.isValid()).toBe(true);
  field.setValid(false);
  expect([field.isValid(), field.native.getAttribute('aria-invalid')]).toEqual([false, 'true']);
});
