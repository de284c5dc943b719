/*
 * Drives the button as a page would: make puts markup into the document and renders a ZELKBtn on
 * it, then the tests change props or dispatch DOM events and compare classes, inner markup and
 * triggered events. The exact strings matter, the order of the classes included.
 */
import { describe, expect, it, vi } from 'vitest';
import { ZELKBtn } from './ZELKBtn';

/**
 * Replaces the whole body, so each test starts without the markup of the one before. The button
 * must be the first element in the markup.
 */
const make = (markup: string) => {
  document.body.innerHTML = markup;
  return new ZELKBtn({ el: document.body.firstElementChild as HTMLElement }).render();
};
const ACTIONABLE = 'zelk-btn--actionable zelk-focusable zelk-hoverable';

describe('the in-house button', () => {
  it.each([
    ['color="primary" flat', `text-primary zelk-btn--flat zelk-btn--rectangle ${ACTIONABLE}`],
    ['color="primary" round', `bg-primary text-white zelk-btn--standard zelk-btn--round ${ACTIONABLE}`],
    [
      'color="primary" text-color="secondary" disable',
      'bg-primary text-secondary zelk-btn--standard zelk-btn--rectangle disabled',
    ],
  ])('with %s has the classes that its style sheets know', (attributes, classes) => {
    const button = make(`<button class="mine" ${attributes}></button>`);
    expect(button.el.className).toBe(`mine zelk-btn ${classes}`);
    // The attributes that set props must be gone from the element after reading. Only the disabled
    // case has aria-disabled, so it is left out of the comparison.
    const names = button.el.getAttributeNames().filter((name) => name !== 'aria-disabled');
    expect(names.sort()).toEqual(['class', 'tabindex', 'type']);
  });

  it('changes with its props and is not doubled by another render', () => {
    const button = make('<button type="submit" icon="plus" label="Add"><u>new</u></button>');
    // The second render has to find the content, label and focus helper that the first one made,
    // not wrap them again.
    button.render();
    const content = () => button.$refs.content!.innerHTML;
    expect(content()).toBe(
      '<i class="icon icon-plus on-left"></i><u>new</u><div zelk-btn-label="">Add</div>',
    );
    // The empty name removes the left icon, and the label must come out as text, not as an
    // element.
    button.setProp({ icon: '', 'icon-right': 'close', label: '<i>' });
    expect(content()).toBe(
      '<u>new</u><div zelk-btn-label="">&lt;i&gt;</div><i class="icon icon-close on-right"></i>',
    );
    button.setProp({ 'icon-right': 'check', flat: true });
    // The order shows that the element was kept: the new name is added after on-right, where a
    // newly made icon would have it before.
    expect(button.$refs.iconRight!.className).toBe('icon on-right icon-check');
    expect(button.el.classList).toContain('zelk-btn--flat');
    expect(button.el.getAttribute('type')).toBe('submit');
    expect(button.el.querySelectorAll('.q-focus-helper')).toHaveLength(1);
  });

  it('is silent while disabled or busy, but always tells the end of a press', () => {
    const button = make('<button></button>');
    const heard = vi.fn();
    // A listener for "all" gets the name of the event as its first argument, which press collects.
    button.on('all', heard);
    const press = () => {
      heard.mockClear();
      for (const type of ['mousedown', 'mouseup', 'click']) button.el.dispatchEvent(new MouseEvent(type));
      return heard.mock.calls.map(([name]) => name as string);
    };
    expect(press()).toEqual(['mousedown', 'mouseup', 'click']);
    button.setProp('disable', true);
    expect(press()).toEqual(['mouseup']);
    // Enabled again but busy: loading alone is enough to silence the button.
    button.setProp({ disable: false, loading: true });
    expect(press()).toEqual(['mouseup']);
  });

  it('makes its tooltip when the pointer comes, and takes it along when it goes', () => {
    const button = make('<button round icon="pencil"><span zelk-tooltip>Edit <b>it</b></span></button>');
    expect(button.el.getAttribute('aria-label')).toBe('Edit it');
    // The menu that was opened by a press gives the focus back.
    button.el.dispatchEvent(new FocusEvent('focusin'));
    expect(document.querySelector('.richTooltip')).toBeNull();
    // The button passes the event on as its own mouseenter, and onMouseenter then shows the
    // tooltip.
    button.el.dispatchEvent(new MouseEvent('mouseenter'));
    expect(document.querySelector('.richTooltip')!.innerHTML).toBe(
      '<span zelk-tooltip="">Edit <b>it</b></span>',
    );
    // Called without an element, it also takes away the tooltip that is showing.
    button.setTooltip();
    expect(document.querySelector('.richTooltip')).toBeNull();
    button.destroy();
    // An empty body proves that neither the button nor anything made for its tooltip is left.
    expect(document.body.innerHTML).toBe('');
  });
});
