import { cancelableDebounce, type Debounced } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, type Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { openLayer } from '@/ui/core/layers';
import { place } from '@/ui/core/place';
import { chosenChips } from '../chosen-chips';
import NestedEditor from '../nested-editor';
import { registerEditor } from '../registry';

interface OwnersSchema {
  /** What edits one of them, in forms that the server describes. */
  itemType?: 'Select';
}

interface Person {
  id: Id;
  name: string;
}

const TYPING_PAUSE = 200;
const MOST_SHOWN = 50;

const request = (options: { ids?: readonly Id[]; query?: string }) =>
  mainChannel.request('store:user:getCollection', options);

/** A list of users, found by their names; their ids are the value. */
export default class AutocompleteOwners extends NestedEditor<Id[], OwnersSchema> {
  declare private names: Map<string, string>;
  declare private found: Person[];
  declare private active: number;
  declare private searchSoon: Debounced<void, [], void>;
  declare private release?: (() => void)[];

  preinitialize() {
    this.names = new Map();
    this.found = [];
    this.active = 0;
  }

  initialize() {
    super.initialize();
    this.searchSoon = cancelableDebounce(() => void this.search().catch(() => this.close()), TYPING_PAUSE);
    this.on('before:render before:destroy', () => this.close());
  }

  className() {
    return 'form-people';
  }

  regions() {
    return { chosen: '.form-people__chosen' };
  }

  events() {
    return {
      'input input': () => this.searchSoon(),
      'keydown input': 'onKey',
      'click .form-people__field': () => this.focus(),
      // The field keeps the focus.
      'mousedown [role="option"]': (event: Event) => event.preventDefault(),
      'click [role="option"]': 'onPick',
    };
  }

  template() {
    return html`<div class="form-control form-people__field">
        <span class="form-people__chosen"></span>
        <input
          role="combobox"
          autocomplete="off"
          aria-autocomplete="list"
          aria-expanded="false"
          aria-controls="${this.cid}-list"
          aria-label="${t('main:people.search')}"
          placeholder="${t('main:people.search')}"
        />
      </div>
      <ul class="form-pane form-people__list" popover="manual" role="listbox" id="${this.cid}-list"></ul>`;
  }

  onRender() {
    void this.learnNames().catch(console.warn);
  }

  focus(): void {
    this.input().focus();
  }

  onKey(event: JQuery.KeyDownEvent) {
    const steps: Record<string, number> = { ArrowDown: 1, ArrowUp: -1 };
    const step = steps[event.key];
    if (event.key === 'Backspace' && !this.input().value) this.remove(this.current!.at(-1));
    if (!this.release) return;
    if (step) this.setActive((this.active + step + this.found.length) % this.found.length);
    else if (event.key === 'Enter') this.pick(this.found[this.active]);
    else return;
    // Enter would also send the form.
    event.preventDefault();
    event.stopPropagation();
  }

  onPick({ currentTarget }: JQuery.ClickEvent) {
    const options = [...this.list().children];
    this.pick(this.found[options.indexOf(currentTarget as Element)]);
  }

  /** Takes ids, records and users. */
  protected accept(value: unknown): Id[] {
    const given =
      value instanceof Collection ? value.toJSON() : Array.isArray(value) ? (value as unknown[]) : [];
    return given.map((person) => {
      if (typeof person !== 'object' || person === null) return person as Id;
      const { id, name } = person as Person;
      this.names.set(String(id), name);
      return id;
    });
  }

  protected showValue(): void {
    const chosen = this.current!.map((id) => ({ id, name: this.names.get(String(id)) }));
    const remove = (id: Id) => {
      this.remove(id);
      this.focus();
    };
    this.showChildView('chosen', chosenChips(chosen, remove));
  }

  private async learnNames(): Promise<void> {
    const ids = this.current!.filter((id) => !this.names.has(String(id)));
    if (!ids.length) return;
    for (const user of await request({ ids })) this.names.set(String(user.id), user.get('presentationName'));
    if (!this.isDestroyed()) this.showValue();
  }

  private async search(): Promise<void> {
    const query = this.input().value.trim();
    const chosen = new Set(this.current!.map(String));
    const users = query ? await request({ query }) : [];
    if (this.isDestroyed() || this.input().value.trim() !== query) return;
    this.found = [...users]
      .filter(({ id }) => !chosen.has(String(id)))
      .slice(0, MOST_SHOWN)
      .map((user) => ({ id: user.id!, name: user.get('presentationName') }));
    if (query) this.open();
    else this.close();
  }

  private open(): void {
    const list = this.list();
    const options = this.found.map(
      ({ name }, index) => html`<li class="listItem" role="option" id="${this.cid}-${index}">${name}</li>`,
    );
    list.innerHTML =
      html`${options.length ? options : html`<li class="form-people__nobody">${t('main:people.nobody')}</li>`}`.text;
    this.input().ariaExpanded = 'true';
    this.setActive(0);
    if (this.release) return;
    const close = () => this.close();
    const field = this.el.querySelector<HTMLElement>('.form-people__field')!;
    list.style.width = `${field.offsetWidth}px`;
    list.togglePopover(true);
    this.release = [
      openLayer({ element: this.el, onEscape: close, onPressOutside: close }),
      place(list, field, { placement: 'bottom-start' }),
      () => list.togglePopover(false),
    ];
  }

  private close(): void {
    this.searchSoon.cancel();
    for (const release of this.release ?? []) release();
    this.release = undefined;
    if (this.isRendered()) this.input().ariaExpanded = 'false';
  }

  private setActive(index: number): void {
    this.active = index;
    const options = this.list().querySelectorAll<HTMLElement>('[role="option"]');
    for (const [place, option] of options.entries()) {
      option.classList.toggle('selected', place === index);
      option.ariaSelected = String(place === index);
    }
    options[index]?.scrollIntoView({ block: 'nearest' });
    this.input().setAttribute('aria-activedescendant', options[index]?.id ?? '');
  }

  private pick(person?: Person): void {
    if (!person) return;
    this.names.set(String(person.id), person.name);
    this.input().value = '';
    this.close();
    this.change([...this.current!, person.id]);
    this.showValue();
  }

  private remove(removed?: Id): void {
    if (removed === undefined) return;
    this.change(this.current!.filter((id) => String(id) !== String(removed)));
    this.showValue();
  }

  private input(): HTMLInputElement {
    return this.el.querySelector('input')!;
  }

  private list(): HTMLElement {
    return this.el.querySelector('[role="listbox"]')!;
  }
}

registerEditor('AutocompleteOwners', AutocompleteOwners);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    AutocompleteOwners: OwnersSchema;
  }
}
