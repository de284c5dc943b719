import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, View, type AnyModel, type Collection, type Id, type Model } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import Chip from '@/ui/Chip/Chip.view';

export interface FilterRecord {
  name?: string;
  date?: { from?: string; to?: string };
  /** It comes from the widget's settings. */
  fromCfg?: boolean;
}

/** All that the reader asks for. */
export interface MetaFilters {
  concepts: { name: string }[];
  query: string;
  from: string;
  to: string;
}

/* The platform writes 31/12/2026, and the browser's own date field 2026-12-31. */
const turn = (date: string, separator: string) => date.split(/[/-]/).toReversed().join(separator);

/** What a meta widget is computed for: a query, a period, and the words that were pressed in its cloud. */
export default class FilterListView extends View<
  { widgetId: Id },
  AnyModel,
  Collection<Model<FilterRecord>>
> {
  declare private concepts: string[];

  preinitialize() {
    this.concepts = [];
  }

  tagName() {
    return 'form';
  }

  className() {
    return 'meta-filters';
  }

  regions() {
    return { concepts: '.js-concepts' };
  }

  events() {
    return { submit: 'onSubmit', 'change input': 'announce' };
  }

  template() {
    const filters = this.collection.map((filter) => filter.attributes);
    const { from = '', to = '' } = filters.find(({ date }) => date)?.date ?? {};
    const query = filters.find(({ name }) => name)?.name;
    const field = (name: string, type: string, value = '') => {
      const label = t(`harrowby:meta-widget.${name}`);
      return html`<label class="meta-filters__field">
        <span>${label}</span>
        <input class="form-control" type="${type}" name="${name}" value="${value}" />
      </label>`;
    };
    return html`${field('query', 'search', query)} ${field('from', 'date', turn(from, '-'))}
      ${field('to', 'date', turn(to, '-'))}
      <div class="js-concepts"></div>`;
  }

  onRender() {
    this.showConcepts();
  }

  onSubmit(event: Event) {
    event.preventDefault();
  }

  addConcept(name: string): void {
    if (!this.concepts.includes(name)) this.setConcepts([...this.concepts, name]);
  }

  announce(): void {
    const value = (name: string) => this.el.querySelector<HTMLInputElement>(`[name="${name}"]`)!.value.trim();
    ventChannel.trigger(Events.METAWIDGET_FILTERS_UPDATED, this.options.widgetId, {
      concepts: this.concepts.map((name) => ({ name })),
      query: value('query'),
      from: turn(value('from'), '/'),
      to: turn(value('to'), '/'),
    });
  }

  private setConcepts(concepts: string[]): void {
    this.concepts = concepts;
    this.showConcepts();
    this.announce();
  }

  private showConcepts(): void {
    const chips = new CollectionView({ className: 'meta-filters__concepts' });
    this.showChildView('concepts', chips);
    for (const label of this.concepts) {
      const onRequestDelete = () => this.setConcepts(this.concepts.filter((name) => name !== label));
      chips.addChildView(new Chip({ label, onRequestDelete }));
    }
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** The reader asks a meta widget for something else. */
    [Events.METAWIDGET_FILTERS_UPDATED](id: Id, filters: MetaFilters): void;
  }
}
