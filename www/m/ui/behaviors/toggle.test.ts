/*
 * Puts check boxes and a switch into views and compares the state in their models with the
 * browser's own check boxes, in both directions: from markup or model to the control, and from a
 * click to the model and the view's handler. Clicks need a view that stands in the page, which
 * `show` sees to; the table of switch states only renders.
 */
import { describe, expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from './AutoInstanciateUi';
import type MDCCheckbox from '@/ui/mdc-checkbox/mdc-checkbox.view';
import MdSwitch from '@/ui/switch/md-switch.behavior';

/** Elements outside the page report no change. */
const show = (view: View) => document.body.replaceChildren(view.render().el);
const inputs = (view: View) => [...view.el.querySelectorAll('input')];

describe('check boxes', () => {
  it('read their markup, and report each change once', () => {
    const changed = vi.fn();
    class Screen extends View {
      declare uiComponents: Record<string, MDCCheckbox>;
      behaviors() {
        return { AutoInstanciateUi };
      }
      template() {
        // An empty `state` attribute means off, and `true` means on.
        return html`<div mdc-checkbox state="" data-ui-name="first" on-change="onChangeBox"></div>
          <label mdc-checkbox state="true" disabled>All</label>`;
      }
      onChangeBox(box: MDCCheckbox['matCheckbox'], state: boolean) {
        changed(box === this.uiComponents['first']!.matCheckbox, state);
      }
    }
    const screen = new Screen();
    show(screen);
    const [first, second] = inputs(screen);
    expect([first!.checked, second!.checked, second!.disabled]).toEqual([false, true, true]);
    first!.click();
    expect(changed.mock.calls).toEqual([[true, true]]);
    // A change made by code is reported like the user's click.
    screen.uiComponents['first']!.matCheckbox.set('state', false);
    expect(first!.checked).toBe(false);
    expect(changed).toHaveBeenLastCalledWith(true, false);
  });
});

describe('switches', () => {
  class Toggle extends View {
    declare matSwitch: MdSwitch;
    behaviors() {
      return { 'md-switch': MdSwitch };
    }
    template() {
      return html`${null}`;
    }
    onStateChange(_switch: MdSwitch, _state: unknown) {}
  }

  // The string `0` is off, though JavaScript takes it for true; an object counts by its own
  // `state`.
  it.each([
    ['0', false],
    ['1', true],
    ['', false],
    [null, false],
    [{ state: false, ignore: true }, false],
    [{ state: true, ignore: true }, true],
  ])('show %j as %s', (state, on) => {
    const toggle = new Toggle();
    toggle.matSwitch.mdModel.set('state', state, { silent: true });
    expect(inputs(toggle.render())[0]!.checked).toBe(on);
  });

  it('report the user’s change before the screen’s own handlers run, and draw nothing twice', () => {
    const order: unknown[] = [];
    // `show` renders the view a second time, so the markup is completed twice: one input and three
    // children prove that nothing is added again.
    const toggle = new Toggle({ attributes: { label: '<b>Active</b>' } }).render();
    show(toggle);
    vi.spyOn(toggle, 'onStateChange').mockImplementation((_switch, state) => order.push(state));
    // By the time this listener runs, the model must hold the new state, so it pushes `true` and
    // not the old value.
    toggle.el.addEventListener('change', () => order.push(toggle.matSwitch.get('state')));
    const [input, ...others] = inputs(toggle);
    input!.click();
    expect(order).toEqual([true, true]);
    expect([others.length, toggle.el.childElementCount]).toEqual([0, 3]);
    expect(toggle.el.querySelector('.mdc-switch__label')!.textContent).toBe('<b>Active</b>');
  });
});
