import { Events } from '@/events';
import { dayjs } from '@/lib/dates';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, View, type AnyModel, type Collection, type Id, type Model } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import Chip from '@/ui/Chip/Chip.view';
import DateEditor from '@/ui/form/editors/date.editor';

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

/** How the platform writes a day. */
const DAY = 'DD/MM/YYYY';

const BOUNDS = ['from', 'to'] as const;

/** What a meta widget is computed for: a query, a period, and the words that were pressed in its cloud. */
export default class FilterListView extends View<
  { widgetId: Id; concepts?: string[] },
  AnyModel,
  Collection<Model<FilterRecord>>
> {
  declare private concepts: string[];
  /** What the content is computed for. */
  declare private announced: string;

  initialize() {
    this.concepts = this.options.concepts ?? [];
  }

  tagName() {
    return 'form';
  }

  className() {
    return 'meta-filters';
  }

  regions() {
    return { concepts: '.js-concepts', from: '.js-from', to: '.js-to' };
  }

  events() {
    return { submit: 'onSubmit', 'change input': 'announce', 'keydown input': 'onKeydown' };
  }

  template() {
    const query = this.collection.find((filter) => Boolean(filter.get('name')))?.get('name');
    const label = (name: string) =>
      html`<label for="${this.cid}-${name}">${t(`harrowby:meta-widget.${name}`)}</label>`;
    return html`<div class="meta-filters__field">
        ${label('query')}
        <input
          id="${this.cid}-query"
          class="form-control"
          type="search"
          name="query"
          value="${query}"
          placeholder=" "
        />
      </div>
      ${BOUNDS.map(
        (name) =>
          html`<div class="meta-filters__field">
            ${label(name)}
            <div class="js-${name}"></div>
          </div>`,
      )}
      <div class="meta-filters__error" role="alert"></div>
      <div class="js-concepts"></div>`;
  }

  onRender() {
    const period = this.collection.find((filter) => Boolean(filter.get('date')))?.get('date');
    for (const name of BOUNDS) {
      const value = period?.[name] ? dayjs(period[name], DAY).unix() : null;
      const editor = this.showChildView(
        name,
        new DateEditor({ key: name, value, inputId: `${this.cid}-${name}`, inputName: name }),
      );
      // What is typed counts when it is done, a day of the calendar at once.
      this.listenTo(
        editor,
        'change',
        () => editor.el.querySelector('input') === document.activeElement || this.announce(),
      );
    }
    this.showConcepts();
    this.announced = JSON.stringify(this.read());
  }

  /** A form with several fields and no button isn't sent by Enter. */
  onKeydown({ key }: JQuery.KeyDownEvent) {
    if (key === 'Enter') this.announce();
  }

  onSubmit(event: Event) {
    event.preventDefault();
  }

  addConcept(name: string): void {
    if (!this.concepts.includes(name)) this.setConcepts([...this.concepts, name]);
  }

  announce(): void {
    this.tellWrongDays();
    const filters = this.read();
    if (JSON.stringify(filters) === this.announced) return;
    this.announced = JSON.stringify(filters);
    ventChannel.trigger(Events.METAWIDGET_FILTERS_UPDATED, this.options.widgetId, filters);
  }

  /** The server couldn't answer: the same filters may be sent again. */
  allowRetry(): void {
    this.announced = '';
  }

  /** What was typed stays to be mended, and filters nothing meanwhile. */
  private tellWrongDays(): void {
    const errors = BOUNDS.map((name) => {
      const error = this.dayEditor(name).validate();
      this.dayEditor(name)
        .el.querySelector('input')!
        .setAttribute('aria-invalid', String(Boolean(error)));
      return error;
    });
    const message = errors.find(Boolean)?.message;
    this.el.querySelector('.meta-filters__error')!.textContent = message ? t(message) : '';
  }

  private dayEditor(name: string): DateEditor {
    return this.getChildView(name) as DateEditor;
  }

  private read(): MetaFilters {
    const day = (name: string) => {
      const seconds = this.dayEditor(name).getValue();
      return seconds === null ? '' : dayjs.unix(seconds).format(DAY);
    };
    return {
      concepts: this.concepts.map((name) => ({ name })),
      query: this.el.querySelector<HTMLInputElement>('[name="query"]')!.value.trim(),
      from: day('from'),
      to: day('to'),
    };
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
