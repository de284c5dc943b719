import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import Suggestions from '@/ui/core/suggestions';
import Editor from '@/ui/form/editor';

interface Choice {
  id: Id;
  title: string;
}

const MOST_SHOWN = 20;

/** One entity, found by its name; its id is the value. */
export default class EntityEditor extends Editor<Id> {
  declare private suggestions?: Suggestions<Choice>;

  initialize() {
    super.initialize();
    this.on('before:render before:destroy', () => this.suggestions?.destroy());
  }

  events() {
    return { 'focusout input': 'showValue' };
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
      pick: ({ id }) => {
        this.change(id);
        this.showValue();
      },
      takesFirst: true,
      nothing: t('korvane:widget.entityRelationshipsWidget.nothing'),
    });
  }

  protected showValue(): void {
    const id = this.current;
    const input = this.input();
    if (!id) {
      input.value = '';
      return;
    }
    mainChannel.request('store:entity:getItem', {
      id,
      context: this,
      success: (entity) => void (input.value = entity.get('title')),
    });
  }

  /** What is typed is a search; an empty field means no entity. */
  protected readInput(): void {
    if (!this.input().value) this.change(null);
  }

  private async search(query: string): Promise<Choice[] | undefined> {
    if (!query) return undefined;
    const entities = await mainChannel.request('store:entity:getCollection', {
      filters: { query },
      pageSize: MOST_SHOWN,
    });
    return entities.map((entity) => ({ id: entity.id!, title: entity.get('title') }));
  }

  private input(): HTMLInputElement {
    return this.el.querySelector('input')!;
  }
}
