/*
 * Presses two buttons in one form and counts what reaches three mocks: the method named by
 * `on-click`, the form's listener for the bubbling event, and its listener for submit.
 */
import { expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

it('reports a press once to the method that the template names and to everything around, and submits nothing', () => {
  const named = vi.fn();
  const around = vi.fn();
  const submitted = vi.fn();
  class Form extends View {
    tagName() {
      return 'form';
    }
    behaviors() {
      return { AutoInstanciateUi };
    }
    events() {
      return { 'MDCButton:interaction': around, submit: submitted };
    }
    template() {
      return html`<button type="submit" mdc-button on-click="onClickSave">Save</button>
        <button mdc-icon-button ripple="false"></button>`;
    }
    onClickSave(button: View, event: MouseEvent) {
      named(button.el.textContent, event.type);
    }
  }
  const form = new Form().render();
  // A form outside the document doesn't submit, so without this step the check on `submitted`
  // would prove nothing.
  document.body.replaceChildren(form.el);
  const [save, icon] = form.el.querySelectorAll('button');
  save!.click();
  icon!.click();
  // One entry, as the icon button has no `on-click`; `around` still hears both.
  expect(named.mock.calls).toEqual([['Save', 'click']]);
  expect(around).toHaveBeenCalledTimes(2);
  expect(submitted).not.toHaveBeenCalled();
  // `ripple="false"` is why the second button lacks `mdc-ripple`.
  expect([save!.className, icon!.className]).toEqual(['mdc-button mdc-ripple', 'mdc-icon-button']);
  form.destroy();
});
