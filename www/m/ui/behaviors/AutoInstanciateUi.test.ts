/*
 * Checks the behavior that turns elements with certain attributes into widgets whenever their view
 * is drawn. Each test draws a small view with an `x-probe` attribute of its own and looks up the
 * widget through the data kept on its element. Together they follow a widget's life: it is made in
 * page order, wired to methods of the view, replaced by the next render, and destroyed with its
 * view. Views inside views and lists are covered too, since a scan of the outer one must not take
 * over inner widgets.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { CollectionView, View, type AnyView, type BehaviorTable, type ViewOptions } from '@/lib/mvc';
import AutoInstanciateUi from './AutoInstanciateUi';
import MDCComponent from '@/ui/mdc-base/component';

class Probe extends MDCComponent<ViewOptions> {
  onPing() {
    this.el.dataset.pings = String(Number(this.el.dataset.pings ?? 0) + 1);
  }
}

class Screen extends View {
  /**
   * The behavior creates this record at its first scan and puts only widgets with a `data-ui-name`
   * in it.
   */
  declare uiComponents: Record<string, AnyView>;
  behaviors(): BehaviorTable {
    return { ui: { behaviorClass: AutoInstanciateUi, customViews: { 'x-probe': Probe } } };
  }
}

const widgetOf = (root: AnyView, selector: string) => root.$(selector).data('ui-associated-view') as AnyView;

// The last test puts its root element into the body.
afterEach(() => document.body.replaceChildren());

describe('widgets made from attributes', () => {
  it('stay on their element, nested ones too, in the order of the page', () => {
    const order: string[] = [];
    class Recorder extends Probe {
      initialize() {
        order.push(this.el.id);
      }
    }
    class Nested extends Screen {
      behaviors() {
        return { ui: { behaviorClass: AutoInstanciateUi, customViews: { 'x-probe': Recorder } } };
      }
      template() {
        return html`<div x-probe id="a"><i x-probe id="b"></i></div>
          <p x-probe id="c">text</p>`;
      }
    }
    const screen = new Nested().render();
    expect(order).toEqual(['a', 'b', 'c']);
    // The widgets take over the elements that are there, so nesting and text survive.
    expect(screen.el.querySelector('#a > #b')).toBe(widgetOf(screen, '#b').el);
    expect(screen.el.querySelector('#c')!.textContent).toBe('text');
  });

  it('call the methods that the template and uiEvents name, once for each event however often the view is drawn', async () => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
    const heard = vi.fn();
    const ready = vi.fn();
    class Wired extends Screen {
      template() {
        // The attribute loses its "on-" and its other hyphens become colons: `on-my-ping` listens
        // for "my:ping". The second element has no name, so it gets a widget but no entry in
        // `uiComponents`.
        return html`<b x-probe data-ui-name="one" on-my-ping="onMyPing"></b>
          <b x-probe on-click="missing"></b>`;
      }
      uiEvents() {
        // No widget is called "nobody", so that entry is passed over. Its method must exist all
        // the same, as an unknown one throws.
        return { 'ping one': 'onNamedPing', 'ping nobody': 'onNamedPing' };
      }
      onMyPing(value: string) {
        heard('attribute', value);
      }
      onNamedPing(value: string) {
        heard('named', value, this instanceof Wired);
      }
      onUiReady() {
        ready(Object.keys(this.uiComponents));
      }
    }
    // The second render destroys the first widgets and wires new ones; listeners of `uiEvents` are
    // taken off before they are added, so nothing is heard twice.
    const screen = new Wired().render().render();
    await vi.waitFor(() => expect(ready).toHaveBeenCalledWith(['one']));
    screen.uiComponents.one!.trigger('my:ping', 1);
    screen.uiComponents.one!.trigger('ping', 2);
    // The last value shows that the method runs with the view as `this`.
    expect(heard.mock.calls).toEqual([
      ['attribute', 1],
      ['named', 2, true],
    ]);
    expect(warn).toHaveBeenCalledWith(
      'The event click could not be created because the callback missing was not found.',
    );
  });

  it('are replaced by a new render and destroyed with their view, which then is not told that they are ready', async () => {
    const ready = vi.fn();
    class Short extends Screen {
      template() {
        return html`<b x-probe data-ui-name="one">x</b>`;
      }
      onUiReady() {
        ready();
      }
    }
    const screen = new Short().render();
    const first = screen.uiComponents.one!;
    screen.render();
    // The same name now leads to the new widget, because the scan overwrites the entry.
    const second = screen.uiComponents.one!;
    expect([first.isDestroyed(), second.isDestroyed()]).toEqual([true, false]);
    // Readiness waits for the renderers of named widgets. The view is destroyed before they
    // finish, and that is checked again before `onUiReady` is called.
    screen.destroy();
    expect(second.isDestroyed()).toBe(true);
    await Promise.resolve();
    expect(ready).not.toHaveBeenCalled();
  });

  it('of a child view are left to the child', () => {
    class Child extends Screen {
      template() {
        return html`<b x-probe></b>`;
      }
    }
    class Parent extends Screen {
      regions() {
        return { child: '.child' };
      }
      template() {
        return html`<div class="child"></div>`;
      }
      onRender() {
        this.showChildView('child', new Child());
      }
    }
    const parent = new Parent().render();
    const child = parent.getChildView('child')!;
    // An element that already has a widget is skipped by a scan, so both lookups find the one that
    // the child made.
    expect(widgetOf(parent, 'b')).toBe(widgetOf(child, 'b'));
    child.destroy();
    expect(parent.uiComponents).toEqual({});
  });

  it('live in a list too, and hear that it stands in the page', () => {
    const attached = vi.fn();
    class Attached extends Probe {
      onAttach() {
        attached();
      }
    }
    class List extends CollectionView {
      behaviors() {
        return { ui: { behaviorClass: AutoInstanciateUi, customViews: { 'x-probe': Attached } } };
      }
      template() {
        return html`<b x-probe></b>`;
      }
    }
    class Page extends View {
      regions() {
        return { list: 'div' };
      }
      template() {
        return html`<div></div>`;
      }
    }
    // This element isn't in the document, so the list and its widget are drawn without being
    // attached.
    const page = new Page({ el: document.createElement('main') }).render();
    const list = page.showChildView('list', new List());
    const widget = widgetOf(list, '[x-probe]');
    const root = new View({
      el: document.body.appendChild(document.createElement('div')),
      template: () => html`<p></p>`,
    });
    root.addRegion('page', 'p');
    // Showing the page under an element of the body attaches the whole chain at once: page, list
    // and then the widget, which the behavior hands over as a child of the list.
    root.render().showChildView('page', page);
    expect(attached).toHaveBeenCalledOnce();
    // Destruction takes the same way down, and the behavior destroys its widgets when the list
    // goes.
    root.destroy();
    expect(widget.isDestroyed()).toBe(true);
  });
});
