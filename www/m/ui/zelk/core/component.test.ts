/*
 * Checks the widget base class through a small subclass that fills its hooks: which source of a
 * prop wins, which changes are told, how often each stage runs and where an emitted event is
 * heard. The subclass writes its stages into a log, and the tests compare that log after each
 * step. Elements are built outside the page, so a test decides for itself when one enters it.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { View } from '@/lib/mvc';
import { html } from '@/lib/html';
import ZELKComponent from './component';

interface Props {
  first: string;
  last: string;
  name: string;
  greeting: string;
}

class Greeter extends ZELKComponent<Props> {
  declare log: string[];
  /**
   * The log has to exist before the base constructor triggers `created`. An ordinary field
   * initialiser would run only after that constructor had returned, too late for the first entry,
   * so the field is merely declared.
   */
  preinitialize() {
    this.log = [];
  }
  zelkDefaults() {
    return { first: 'A', last: 'B', name: '', greeting: '' };
  }
  // Written in the wrong order on purpose: what follows from a computed value follows it.
  zelkComputed() {
    return {
      greeting: { depends: ['name'] as const, get: ({ name }: Props) => `Hello ${name}` },
      name: { depends: ['first', 'last'] as const, get: ({ first, last }: Props) => `${first} ${last}` },
    };
  }
  /**
   * `last` is given here only to lose to data(), and 'none' would show that the attribute was not
   * found.
   */
  zelkData() {
    return { first: this.el.getAttribute('first') ?? 'none', last: 'element' };
  }
  data() {
    return { last: 'data' };
  }
  onCreated() {
    this.log.push('created');
  }
  onBeforeMounted() {
    this.log.push('before');
  }
  onMounted() {
    this.log.push('mounted');
  }
}

const element = (markup: string) => {
  const root = document.createElement('div');
  root.innerHTML = markup;
  return root.firstElementChild as HTMLElement;
};

afterEach(() => document.body.replaceChildren());

describe('in-house components', () => {
  it('take props from attributes, then from their class, then from options, and tell what changes', () => {
    // `first` goes from 'A' to 'x' to 'option', and `last` from 'B' to 'element' to 'data', which
    // makes the name 'option data'.
    const component = new Greeter({ el: element('<b first="x">text</b>'), first: 'option' });
    expect(component.getProp('name')).toBe('option data');
    const changed = vi.fn();
    component.zelkModel_.on('change:greeting', changed);
    // Two props set together tell one change of the greeting. Setting the same value again tells
    // nothing, and neither does the silent call, though the computed greeting still follows it.
    component.setProp({ first: 'new', last: 'one' });
    component.setProp('first', 'new');
    component.setProp('first', 'quiet', { silent: true });
    expect(changed.mock.calls.map(([, value, previous]) => [value, previous])).toEqual([
      ['Hello new one', 'Hello option data'],
    ]);
    expect(component.getProp('greeting')).toBe('Hello quiet one');
    expect(component.el.textContent).toBe('text');
  });

  it('pass each stage once for each render, the last one only in the page', () => {
    // This element has content and stands in the page, so the constructor alone passes all three
    // stages.
    const attached = document.body.appendChild(element('<b>text</b>'));
    const present = new Greeter({ el: attached });
    expect(present.log).toEqual(['created', 'before', 'mounted']);
    present.render();
    expect(present.log.slice(3)).toEqual(['before', 'mounted']);

    const detached = new Greeter().render();
    expect(detached.log).toEqual(['created', 'before']);
    const page = new View({ el: document.body, template: () => html`<p></p>` });
    page.addRegion('place', 'p');
    // Entering the page triggers only the stage still owed: `before` already ran in render() and
    // isn't repeated.
    page.render().showChildView('place', detached);
    expect(detached.log).toEqual(['created', 'before', 'mounted']);
  });

  it('tell what happens on their element and on themselves', () => {
    const component = new Greeter();
    const onElement = vi.fn<(event: CustomEvent) => void>();
    const onView = vi.fn();
    component.el.addEventListener('ping', onElement as unknown as EventListener);
    component.on('ping', onView);
    component.$emit('ping');
    const event = onElement.mock.calls[0]![0];
    // Without data the detail holds just the view, and the event doesn't bubble unless asked to.
    expect([event.detail, event.bubbles]).toEqual([{ view: component }, false]);
    expect(onView).toHaveBeenCalledWith(event);
  });
});
