/*
 * Lets the user pick an entity by searching for its name, while the form's value is the id. Typing
 * starts a search; picking a suggestion sets name and id together, and emptying the field clears
 * both. `title` is the name last set for the value, against which `validate` checks the input.
 */
import { QUIETLY } from '@/lib/quietly';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import Suggestions from '@/ui/core/suggestions';
import Editor from '@/ui/form/editor';
import type { FieldError } from '@/ui/form/schema';
import { UNCHOSEN } from '@/ui/form/validators';

interface Choice {
  id: Id;
  title: string;
}

const MOST_SHOWN = 20;

/** One entity, found by its name; its id is the value. */
export default class EntityEditor extends Editor<Id> {
  declare private suggestions?: Suggestions<Choice>;
  /** The name of the chosen entity. */
  declare private title: string;

  initialize() {
    super.initialize();
    // The suggestions are tied to the input element, which a new rendering replaces, so the old
    // ones must go first.
    this.on('before:render before:destroy', () => this.suggestions?.destroy());
  }

  template() {
    return html`<input
      class="form-control"
      placeholder="${t('korvane:widget.entityRelationshipsWidget.search')}"
    />`;
  }

  onRender() {
    this.suggestions = new Suggestions(this.input(), {
      search: (text) => this.search(text.trim()),
      labelOf: ({ title }) => title,
      pick: ({ id, title }) => {
        this.showTitle(title);
        this.change(id);
      },
      takesFirst: true,
      takesLabels: true,
      nothing: t('korvane:widget.entityRelationshipsWidget.nothing'),
      failed: t('main:entity.search-failed'),
    });
  }

  /** What was typed without being chosen is no value. */
  validate(): FieldError | undefined {
    // After choosing "Lyon", the input "Lyo" gives UNCHOSEN, while "Lyon " passes. An empty input
    // with no entity passes too; `required` is a separate validator.
    return this.input().value.trim() === this.title.trim() ? undefined : UNCHOSEN;
  }

  protected showValue(): void {
    // Remembers which id was asked for, so that a late answer for an earlier value isn't shown.
    const id = this.current;
    this.showTitle('');
    if (!id) return;
    mainChannel.request('store:entity:getItem', {
      id,
      context: this,
      success: (entity) => {
        // The user may have been faster.
        if (this.current === id && !this.input().value) this.showTitle(entity.get('title'));
      },
    });
  }

  /** What is typed is a search; an empty field means no entity. */
  protected readInput(): void {
    // While there is text the former id stays the value; `validate` is what rejects text that no
    // longer fits it.
    if (this.input().value) return;
    this.title = '';
    this.change(null);
  }

  private showTitle(title: string): void {
    this.title = title;
    this.input().value = title;
  }

  private async search(query: string): Promise<Choice[] | undefined> {
    // A blank query causes no request and gives undefined, as distinct from an empty list of hits.
    if (!query) return undefined;
    const entities = await mainChannel.request('store:entity:getCollection', {
      filters: { query },
      pageSize: MOST_SHOWN,
      ...QUIETLY,
    });
    return entities.map((entity) => ({ id: entity.id!, title: entity.get('title') }));
  }

  private input(): HTMLInputElement {
    return this.el.querySelector('input')!;
  }
}
