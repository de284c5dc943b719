/*
 * Checks both ways to make a row: the List and ListItem views that code creates, and elements that
 * carry md-list-item in a template. The first tests drive a single row through setters, repeated
 * rendering, pointer and keyboard; the next puts rows in a list and deletes one. The last ones use
 * a small screen whose behavior turns attributes into rows. Some rows are put into the document,
 * which is emptied after each test.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { View, type AnyView } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import List from './List.view';
import ListItem from './ListItem.view';

afterEach(() => document.body.replaceChildren());

const text = (view: AnyView) => view.el.textContent.replace(/\s+/g, ' ').trim();

describe('a row made by code', () => {
  it('shows texts as text and markup without what could run, also when it is drawn again', () => {
    const item = new ListItem({
      primaryText: '<b>Ärzte</b>',
      primaryAsideText: '(3)',
      leftContent: '<i class="icon-plus" onclick="x()"></i>',
    });
    // Not drawn yet: the setter only keeps the content, and the first render writes it.
    item.setRightContent(html`<em>new</em>`);
    item.render().setPrimaryAsideText('(4)');
    item.render();
    expect(text(item)).toBe('<b>Ärzte</b> (4) new');
    expect(item.el.querySelector('.icon-plus')!.outerHTML).toBe('<i class="icon-plus"></i>');
  });

  it('is pressed by pointer and keyboard while it can be', () => {
    const onClick = vi.fn();
    const heard = vi.fn();
    const item = new ListItem({ primaryText: 'Scope', clickable: false, onClick }).render();
    item.on('click', heard);
    document.body.append(item.el);
    item.el.click();
    // A press on a row that is not clickable reports nothing and does not even create the ripple.
    expect([onClick.mock.calls.length, item.el.querySelector('.ripple_ink')]).toEqual([0, null]);
    item.set('clickable', true);
    item.el.click();
    item.el.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
    expect([onClick.mock.calls.length, heard.mock.calls.length]).toEqual([2, 2]);
    expect(item.el.querySelectorAll('.ripple_ink')).toHaveLength(2);
  });

  it('has the marks of a journey line only while it is a stop or a station', () => {
    const item = new ListItem({ metroline: 'stop' }).render();
    expect(item.el.classList).toContain('listItem--metrolineStop');
    item.setMetroline(null);
    // The exact name proves that the base mark went along with the one for a stop.
    expect(item.el.className).toBe('listItem');
  });

  it('may have a template of its own, which is completed', () => {
    class Result extends ListItem {
      template() {
        return html`<div md-list-avatar></div>
          <p md-line>One</p>
          <p md-line>Two</p>`;
      }
    }
    // The avatar stays out of the content and in front of it; the two lines are gathered inside.
    const { el } = new Result().render();
    const [avatar, content] = el.querySelector('.listItem_inner')!.children;
    expect(avatar!.hasAttribute('md-list-avatar')).toBe(true);
    expect(content!.querySelectorAll('.mat-line')).toHaveLength(2);
  });
});

it('keeps its rows when it is drawn again, and loses the ones that are deleted', () => {
  const deletable = new ListItem({ primaryText: 'Two', deletable: true });
  const list = new List({ children: [new ListItem({ primaryText: 'One' }), deletable], condensed: true });
  list.addChild(new ListItem({ primaryText: 'Three' }));
  // The first render draws three rows; the second must take them out and put them back alive.
  list.render().render();
  expect(text(list)).toBe('One Two Three');
  const pressed = vi.fn();
  deletable.on('click', pressed);
  deletable.el.querySelector('button')!.click();
  expect(text(list)).toBe('One Three');
  // The row's place is gone with the row, and the button's press did not count as a press of the
  // row.
  expect([list.el.childElementCount, deletable.isDestroyed(), pressed.mock.calls.length]).toEqual([
    2,
    true,
    0,
  ]);
  const [first] = list.el.querySelectorAll('.listItem');
  expect(first!.querySelector('.listItem_rightAction')).toBeNull();
});

describe('a row made from an attribute', () => {
  const pressed = vi.fn();
  class Screen extends View {
    behaviors() {
      return { AutoInstanciateUi };
    }
    template() {
      return html`<nav md-list>
        <a md-list-item href="#x" on-click="onClickRow"><i></i><b md-line>1</b><b md-line>2</b><u></u></a>
        <div md-list-item on-click="onClickRow">Plain</div>
      </nav>`;
    }
    onClickRow(view: AnyView, event: MouseEvent) {
      pressed(view.el.tagName, event.defaultPrevented);
    }
  }

  it('wraps its content once and keeps its order', () => {
    const screen = new Screen().render();
    const [link] = screen.el.querySelectorAll<HTMLElement>('[md-list-item]');
    // Runs the completion a second time on finished markup; a second wrapper would show in
    // innerHTML.
    (screen.$(link!).data('ui-associated-view') as AnyView).bindUIElements();
    expect(link!.className).toBe('mat-list-item mat-2-line');
    expect(link!.innerHTML).toBe(
      '<div class="mat-list-item-content"><i></i>' +
        '<div class="mat-list-text"><b md-line="">1</b><b md-line="">2</b></div><u></u></div>',
    );
  });

  it('follows its link, and reports every press', () => {
    const screen = new Screen().render();
    document.body.append(screen.el);
    for (const row of screen.el.querySelectorAll<HTMLElement>('[md-list-item]')) row.click();
    // The link's own action must go on, while a row without href has it prevented before the view
    // hears of the press.
    expect(pressed.mock.calls).toEqual([
      ['A', false],
      ['DIV', true],
    ]);
  });
});
