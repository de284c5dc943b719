/*
 * Checks the panel together with its sections and their headers, through clicks, keys and events
 * on real elements. A shared function builds a panel with one section, puts it in the document and
 * returns ways to look at it.
 */
import { expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import SideToolbar from './views/SideToolbar.view';
import SideToolbarSection, { type SideToolbarSectionOptions } from './views/SideToolbarSection.view';

function make(options: SideToolbarSectionOptions) {
  const drawn = vi.fn();
  const childView = new View({ template: () => html`groups` });
  // Counts how often the content is rendered, which shows whether opening or drawing the panel
  // again repeats the work.
  childView.on('render', drawn);
  const section = new SideToolbarSection({ childView, ...options });
  const toolbar = new SideToolbar({ children: [section] }).render();
  document.body.replaceChildren(toolbar.el);
  const find = (selector: string) => toolbar.el.querySelector<HTMLElement>(selector);
  return {
    toolbar,
    section,
    childView,
    drawn,
    // These look the elements up at each call, so they tell the state of that moment.
    icon: () => find('.sideToolbarSection_header_icon')!,
    title: () => find('h3'),
    isOpen: () => !find('.sideToolbarSection_body_container')!.matches('.hidden'),
  };
}

it('opens a section by mouse and keyboard, and draws its content once', () => {
  const { icon, title, isOpen, drawn, toolbar } = make({ title: 'Groups', expandable: true });
  // A closed section hasn't rendered its content yet, hence the 0.
  expect([isOpen(), drawn.mock.calls.length, icon().className]).toEqual([
    false,
    0,
    'sideToolbarSection_header_icon icon-plus',
  ]);
  title()!.click();
  expect([isOpen(), icon().ariaExpanded, icon().classList.contains('icon-minus')]).toEqual([
    true,
    'true',
    true,
  ]);
  icon().dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }));
  expect(isOpen()).toBe(false);
  icon().click();
  // The section has been opened twice by now and the panel asked to render again, yet the content
  // was drawn once.
  toolbar.render();
  expect([isOpen(), drawn.mock.calls.length]).toEqual([true, 1]);
});

it('leaves a click on the title to its screen, and keeps the header in step', () => {
  const onTitleClick = vi.fn();
  const { icon, title, isOpen, section } = make({
    title: 'Topics',
    expandable: true,
    iconType: 'angle',
    onTitleClick,
  });
  title()!.click();
  expect([isOpen(), onTitleClick.mock.calls.length]).toEqual([false, 1]);
  // With onTitleClick the title no longer opens the section, so it is opened from code; the
  // header's icon must follow.
  section.openOrClose(true);
  expect(icon().className).toBe(
    'sideToolbarSection_header_icon icon-angle-down icon-animated icon-rotate-180-counterclock',
  );
  icon().click();
  expect(isOpen()).toBe(false);
});

it('has no header without a title, and passes on what was chosen', () => {
  const { toolbar, childView, title, isOpen } = make({ show: true });
  expect([isOpen(), title()]).toEqual([true, null]);
  const chosen = vi.fn();
  toolbar.on('child:select', chosen);
  childView.trigger('child:select', 7);
  expect(chosen).toHaveBeenCalledWith(7);
  // The new style replaces the default class instead of joining it.
  toolbar.setColorStyle('transparent');
  expect(toolbar.el.className).toBe('sideToolbar sideToolbar--style-transparent');
});
