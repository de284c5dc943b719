/*
 * Lets the user gather people by typing their names, and keeps only their ids as the value. The
 * names live beside the value in a map, which is fed by records passed in, by people picked from
 * the suggestions and by a request for the ids that are still unknown. A pick or a removal goes
 * through `change`, which stores the new list and tells the form, and then through `showValue`,
 * which draws the chips again. Text left in the input belongs to nobody yet, so it blocks sending.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, type Id } from '@/lib/mvc';
import { QUIETLY } from '@/lib/quietly';
import { mainChannel } from '@/message-channels';
import Suggestions from '@/ui/core/suggestions';
import { chosenChips } from '@/ui/form/chosen-chips';
import NestedEditor from '@/ui/form/nested-editor';
import { registerEditor } from '@/ui/form/registry';
import type { FieldError } from '@/ui/form/schema';

interface OwnersSchema {
  /** What edits one of them, in forms that the server describes. */
  itemType?: 'Select';
}

interface Person {
  id: Id;
  name: string;
}

/**
 * The limit applies to people who can still be picked; `search` adds the number of those already
 * chosen.
 */
const MOST_SHOWN = 50;

const request = (options: { ids?: readonly Id[]; query?: string }) =>
  mainChannel.request('store:user:getCollection', options);

/** A list of users, found by their names; their ids are the value. */
export default class AutocompleteOwners extends NestedEditor<Id[], OwnersSchema> {
  /**
   * Keyed by the id as a string, so that 7 and "7" find the same name.
   */
  declare private names: Map<string, string>;
  declare private suggestions?: Suggestions<Person>;

  /**
   * The map has to exist before `initialize`, where the first value already passes through
   * `accept`, which writes names to it.
   */
  preinitialize() {
    this.names = new Map();
  }

  initialize() {
    super.initialize();
    // Each render makes a new input and new suggestions for it, so the old ones are taken down
    // first. They are missing before the first render.
    this.on('before:render before:destroy', () => this.suggestions?.destroy());
  }

  className() {
    return 'form-people';
  }

  regions() {
    return { chosen: '.form-people__chosen' };
  }

  events() {
    return {
      'keydown input': 'onKey',
      'click .form-people__field': () => this.focus(),
    };
  }

  template() {
    const search = t('main:people.search');
    return html`<div class="form-control form-people__field">
      <span class="form-people__chosen"></span>
      <input aria-label="${search}" placeholder="${search}" />
    </div>`;
  }

  onRender() {
    // Rendering doesn't wait for the names. If the request fails, the ids stay chosen and only a
    // warning is logged.
    void this.learnNames().catch(console.warn);
    this.suggestions = new Suggestions(this.input(), {
      anchor: this.el.querySelector<HTMLElement>('.form-people__field')!,
      search: (text) => this.search(text.trim()),
      labelOf: ({ name }) => name,
      pick: (person) => this.pick(person),
      takesFirst: true,
      takesLabels: true,
      nothing: t('main:people.nobody'),
      failed: t('main:entity.search-failed'),
      taken: {
        // Ids may be numbers in one place and strings in another, so they are compared as strings
        // here and in `remove`.
        includes: ({ id }) => this.current!.some((chosen) => String(chosen) === String(id)),
        note: t('main:people.taken'),
      },
    });
  }

  focus(): void {
    this.input().focus();
  }

  /**
   * Typed text is never turned into a person here; any that is left makes the answer false.
   */
  finish(): boolean {
    return !this.input().value.trim();
  }

  /** A name that is only typed would get lost. */
  validate(): FieldError | undefined {
    return this.input().value.trim() ? { type: 'unchosen', message: 'main:people.unchosen' } : undefined;
  }

  onKey(event: JQuery.KeyDownEvent) {
    // Backspace in an empty input removes the last person. With nobody chosen, `at(-1)` is
    // undefined and `remove` does nothing.
    if (event.key === 'Backspace' && !this.input().value) this.remove(this.current!.at(-1));
  }

  /** Takes ids, records and users. */
  protected accept(value: unknown): Id[] {
    const given =
      value instanceof Collection ? value.toJSON() : Array.isArray(value) ? (value as unknown[]) : [];
    // Ids and records may be mixed: `[7, { id: 9, name: 'Ada' }]` gives `[7, 9]` and remembers
    // "Ada" for 9. Anything but an array or a collection gives an empty list.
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
      // The chip that had the focus is drawn anew without its person, so the focus goes back to
      // the input.
      this.focus();
    };
    this.showChildView('chosen', chosenChips(chosen, remove));
  }

  private async learnNames(): Promise<void> {
    // Only ids without a name are asked for; when all are known, no request is sent.
    const ids = this.current!.filter((id) => !this.names.has(String(id)));
    if (!ids.length) return;
    for (const user of await request({ ids })) this.names.set(String(user.id), user.get('presentationName'));
    // The editor may have been destroyed while the request was under way.
    if (!this.isDestroyed()) this.showValue();
  }

  private async search(query: string): Promise<Person[] | undefined> {
    if (!query) return undefined;
    const found = await request({ query, ...QUIETLY });
    // People already chosen can be among those found. With 3 chosen, up to 53 are passed on, so
    // they don't use up the 50 places.
    return found
      .slice(0, MOST_SHOWN + this.current!.length)
      .map((user) => ({ id: user.id!, name: user.get('presentationName') }));
  }

  private pick({ id, name }: Person): void {
    this.names.set(String(id), name);
    // Emptied before `change`, so that a listener which validates at once doesn't find leftover
    // text.
    this.input().value = '';
    this.change([...this.current!, id]);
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
}

registerEditor('AutocompleteOwners', AutocompleteOwners);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    AutocompleteOwners: OwnersSchema;
  }
}
