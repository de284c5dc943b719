import GenericGrid, { type GridColumn } from '@/corvex/components/grid-generic/generic-grid.view';
import { html, type HtmlValue } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, View, type AnyModel, type AnyView, type Id } from '@/lib/mvc';
import ActionsView from './actions.view';
import { choiceButton, nameOf, originOf, type Design, type DesignOptions } from './designs';

const text = (name: string) => t(`korvane:newsletter-wizard.${name}`);

/**
 * The base of the lists in which a newsletter's template or skin is chosen. The choice is held by the newsletter
 * alone. What else the user asks for goes to the event bus, as the kind, a colon and the action: "skin:edit".
 */
export default abstract class DesignListView<M extends Design & AnyModel> extends View<
  DesignOptions,
  AnyModel,
  Collection<M>
> {
  protected abstract kind(): 'template' | 'skin';
  /** All of them; `collection` holds those that the search finds. */
  protected abstract designs(): Collection<M>;
  /** What is chosen when the newsletter names none that exists. */
  protected abstract fallback(): M | undefined;
  protected abstract choiceText(chosen: M): string;

  initialize() {
    this.collection = new Collection<M>(this.designs().models);
    this.listenTo(this.designs(), 'update reset change:name', this.search);
    this.listenTo(this.options.newsletter, `change:${this.field()}`, this.showChoice);
  }

  className() {
    return 'design-list';
  }

  regions() {
    return { list: '.design-list__area' };
  }

  events(): Record<string, string> {
    return {
      'input [type="search"]': 'search',
      'click .js-add': 'onAdd',
      'click [data-id]': 'onClickDesign',
    };
  }

  template() {
    const search = text('template-search');
    return html`<div class="design-list__toolbar">
        <input class="form-control" type="search" placeholder="${search}" aria-label="${search}" />
        ${this.tools()}
        <button class="btn btn-flat btn-primary js-add" type="button">
          <i class="icon icon-plus" aria-hidden="true"></i>${text(`${this.kind()}-add-button`)}
        </button>
      </div>
      <p class="design-list__choice">${text('template-selection')} <span class="newsletter-chip"></span></p>
      <div class="design-list__area"></div>`;
  }

  onRender() {
    this.showChoice();
    this.showList();
  }

  onBeforeDestroy() {
    // The records live as long as the page, and would keep this list.
    this.collection.reset([], { silent: true });
  }

  onAdd() {
    this.options.eventBus.trigger(`${this.kind()}:add`);
  }

  onClickDesign({
    currentTarget,
    target,
  }: JQuery.ClickEvent<HTMLElement, unknown, HTMLElement, HTMLElement>) {
    const { eventBus, newsletter } = this.options;
    const design = this.designs().get(currentTarget.dataset.id!)!;
    const action = target.closest<HTMLElement>('[data-action]')?.dataset.action;
    if (action) eventBus.trigger(`${this.kind()}:${action}`, design);
    else if (design !== this.chosen()) {
      newsletter.set(this.field(), design.id);
      eventBus.trigger('design:chosen');
    }
  }

  search(): void {
    if (!this.isRendered()) return;
    const wanted = this.el.querySelector<HTMLInputElement>('[type="search"]')!.value.trim().toLowerCase();
    this.collection.set(this.designs().filter((design) => nameOf(design).toLowerCase().includes(wanted)));
    this.showChoice();
  }

  protected showList(): void {
    this.showChildView('list', this.createList());
  }

  protected createList(): AnyView {
    const columns: GridColumn<M>[] = [
      { name: 'name', label: text(`${this.kind()}-item-title`), expand: true, formatter: choiceButton },
      ...this.columns(),
      {
        name: 'isStandard',
        label: text('template-item-model'),
        formatter: (design) => text(`template-item-type-${originOf(design)}`),
      },
      { name: 'actions', label: text('template-item-actions'), cell: ActionsView },
    ];
    return new GenericGrid({
      collection: this.collection,
      label: text(`toggle-${this.kind()}`),
      columns: columns.map((column) => ({ ...column, sortable: false })),
      onRowRender: (row: AnyView, design: M) => {
        row.el.classList.add(`newsletter-wizard-row--${originOf(design)}`);
        this.followChoice(row, design);
      },
    });
  }

  /** Between the name and the kind. */
  protected columns(): GridColumn<M>[] {
    return [];
  }

  /** More buttons beside the search. */
  protected tools(): HtmlValue {
    return null;
  }

  /** Makes a row or a card show whether its design is the chosen one. */
  protected followChoice(entry: AnyView, design: M): void {
    const mark = () => {
      const isChosen = design === this.chosen();
      entry.el.classList.toggle('selected', isChosen);
      entry.el.classList.toggle('clickable', !isChosen);
      entry.el.querySelector('input')!.checked = isChosen;
    };
    entry.el.dataset.id = String(design.id);
    entry.listenTo(this, 'choice', mark);
    // A row writes its texts anew then.
    entry.listenTo(design, 'change', mark);
    mark();
  }

  private field(): string {
    return `presentation.${this.kind()}_source`;
  }

  private chosen(): M | undefined {
    return this.designs().get(this.options.newsletter.get(this.field()) as Id);
  }

  private showChoice(): void {
    const chosen = this.chosen() ?? this.fallback();
    if (!chosen) return;
    if (!this.chosen()) this.options.newsletter.set(this.field(), chosen.id);
    this.$('.newsletter-chip').text(this.choiceText(chosen));
    this.trigger('choice');
  }
}
