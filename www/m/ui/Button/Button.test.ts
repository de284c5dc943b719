/*
 * Checks two ways of making buttons: constructing the views with options, and marking elements in
 * a template that a behavior of the surrounding view turns into buttons. Each case builds its own
 * views and judges them by their DOM and by what spies were called with. Class names are compared
 * as whole strings, so a changed order of classes fails too.
 */
import { describe, expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { View, type AnyView } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import FlatButton from './FlatButton.view';
import type MdButton from './md-button.behavior';
import ToggleButtonGroup from '@/ui/ToggleButton/ToggleButtonGroup.view';

class Icon extends View {
  tagName() {
    return 'i';
  }
}

describe('buttons made by code', () => {
  it('keep what was set, their icon and their tooltip when they are drawn again', () => {
    const icon = new Icon();
    const button = new FlatButton({
      icon,
      styleType: 'primary',
      tooltip: '<b>Export</b>',
      attr: { class: 'mine' },
    });
    // Before the first render the size and style classes are there already, with btn-md for the
    // size that wasn't given; the class from attr is not.
    expect(button.el.className).toBe('btn btn-flat btn-md btn-primary');
    button.render().setLabel('Save');
    button.setSize('xsmall');
    button.setStyleType('danger');
    button.render();
    // btn-md and btn-primary must be gone, not merely joined by the new ones.
    expect(button.el.className).toBe('btn btn-flat richTooltip_relativeWrapper mine btn-xs btn-danger');
    // The icon is a view handed in from outside, so drawing again must keep this very instance
    // alive and in place.
    expect(button.el.contains(icon.el) && !icon.isDestroyed()).toBe(true);
    expect(button.el.querySelectorAll('.richTooltip')).toHaveLength(1);
    // A tooltip given as a string is shown as text: its tags make no element, and aria-label
    // carries them literally.
    expect(button.el.querySelector('.richTooltip b')).toBeNull();
    expect(button.el.getAttribute('aria-label')).toBe('<b>Export</b>');
    expect(button.el.querySelector('.btn_labelWrapper')!.textContent).toBe('Save');
  });

  it('report a press to their option and their listeners, unless disabled', () => {
    const onClick = vi.fn();
    const heard = vi.fn();
    const button = new FlatButton({ label: 'Go', href: 'javascript:alert(1)', onClick }).render();
    button.on('click', heard);
    // An href that would run script never reaches the element.
    expect(button.el.hasAttribute('href')).toBe(false);
    button.el.click();
    button.setDisabled(true);
    button.el.click();
    expect([onClick.mock.calls.length, heard.mock.calls.length]).toEqual([1, 1]);
  });

  it('refuse what could not be shown', () => {
    expect(() => new FlatButton({})).toThrow('The button requires either label or icon property to work');
    // The cast gets the wrong size past the type checker, so that the check at run time is
    // reached.
    expect(() => new FlatButton({ label: 'x' }).setSize('huge' as 'large')).toThrow(
      'Button size "huge" unknown',
    );
  });

  it('in a group are selected one at a time', () => {
    const onStateChange = vi.fn();
    const items = { list: { label: 'List' }, map: { label: 'Map' } };
    const group = new ToggleButtonGroup({
      items,
      selectedItems: ['list'],
      size: 'xsmall',
      onStateChange,
    }).render();
    const [, map] = group.el.children as unknown as HTMLElement[];
    map!.click();
    // The states name what is selected: after the click from list to map, an entry list: false in
    // newState would fail here.
    expect(onStateChange).toHaveBeenCalledWith({ oldState: { list: true }, newState: { map: true } });
    expect(group.el.querySelectorAll('.selected')).toHaveLength(1);
    expect(map!.className).toBe('btn itemGroupButton toggleButton btn-xs selected');
  });
});

describe('buttons made from attributes', () => {
  it('wrap their content once, report themselves and change colour later', () => {
    const pressed = vi.fn();
    class Screen extends View {
      behaviors() {
        return { AutoInstanciateUi };
      }
      template() {
        return html`<button md-raised-button color="primary" on-click="onClickSave"><b>Save</b></button>
          <a md-icon-button md-raised-button disabled="false" on-click="onClickSave"></a>`;
      }
      onClickSave(button: MdButton, event: MouseEvent) {
        pressed(button.get('type'), event.defaultPrevented);
      }
    }
    const screen = new Screen().render();
    const [save, icon] = screen.el.children as unknown as [HTMLElement, HTMLElement];
    const { matButton } = screen.$(save).data('ui-associated-view') as AnyView & { matButton: MdButton };
    // Binding a second time must not wrap the label again.
    matButton.view.bindUIElements();
    expect(save.innerHTML).toBe(
      '<div md-button-label="" class="mat-button-wrapper"><b>Save</b></div><div class="mat-button-focus-overlay"></div>',
    );
    save.click();
    icon.click();
    // The handler gets the button first and then the event, whose default is already prevented
    // when it runs.
    expect(pressed.mock.calls).toEqual([['raised', true]]);
    matButton.set('color', 'accent');
    expect(save.className).toBe('mat-raised-button mat-accent');
    // A colour replaces the one before it, and false leaves none.
    matButton.set('color', false);
    expect(save.className).toBe('mat-raised-button');
    expect([icon.className, icon.childElementCount]).toEqual(['mat-icon-button', 1]);
  });
});
