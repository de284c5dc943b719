import { html, type Html, type HtmlValue } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Collection, type Id } from '@/lib/mvc';
import { showMarkup } from '@/ui/core/markup';
import { iconButton } from '../pieces';
import { nameOf, type Design, type DesignOptions } from './designs';

export interface DesignColumn<M> {
  label: string;
  value(design: M): HtmlValue;
}

const ICONS = { duplicate: 'content-copy', edit: 'pencil', delete: 'trash' };
export type DesignAction = keyof typeof ICONS;

/**
 * The base of the lists in which a newsletter's template or skin is chosen. The choice is held by the newsletter
 * alone. What else the user asks for goes to the event bus, as the kind, a colon and the action: "skin:edit".
 */
export default abstract class DesignListView<M extends Design> extends View<DesignOptions> {
  protected abstract kind(): 'template' | 'skin';
  protected abstract designs(): Collection<M>;
  /** What is chosen when the newsletter names none that exists. */
  protected abstract fallback(): M | undefined;
  /** Beside the name and the kind. */
  protected abstract columns(): DesignColumn<M>[];
  protected abstract actionsOf(design: M): DesignAction[];
  protected abstract choiceText(chosen: M): string;

  initialize() {
    this.listenTo(this.designs(), 'update reset change:name', this.showList);
    this.listenTo(this.options.newsletter, `change:${this.field()}`, this.showChoice);
  }

  className() {
    return 'design-list';
  }

  events(): Record<string, string> {
    return {
      'input [type="search"]': 'showList',
      'click .js-add': 'onAdd',
      'click [data-id]': 'onClickDesign',
    };
  }

  template() {
    const search = t('korvane:newsletter-wizard.template-search');
    return html`<div class="design-list__toolbar">
        <input class="form-control" type="search" placeholder="${search}" aria-label="${search}" />
        ${this.tools()}
        <button class="btn btn-flat btn-primary js-add" type="button">
          <i class="icon icon-plus" aria-hidden="true"></i
          >${t(`korvane:newsletter-wizard.${this.kind()}-add-button`)}
        </button>
      </div>
      <p class="design-list__choice">
        ${t('korvane:newsletter-wizard.template-selection')} <span class="newsletter-chip"></span>
      </p>
      <div class="design-list__area"></div>`;
  }

  onRender() {
    this.showList();
  }

  onAdd() {
    this.options.eventBus.trigger(`${this.kind()}:add`);
  }

  onClickDesign({
    currentTarget,
    target,
  }: JQuery.ClickEvent<HTMLElement, unknown, HTMLElement, HTMLElement>) {
    const design = this.designs().get(currentTarget.dataset.id!)!;
    const action = target.closest<HTMLElement>('[data-action]')?.dataset.action;
    if (action) this.options.eventBus.trigger(`${this.kind()}:${action}`, design);
    else this.options.newsletter.set(this.field(), design.id);
  }

  showList(): void {
    if (!this.isRendered()) return;
    const wanted = this.el.querySelector<HTMLInputElement>('[type="search"]')!.value.trim().toLowerCase();
    const found = this.designs().filter((design) => nameOf(design).toLowerCase().includes(wanted));
    showMarkup(
      this.el.querySelector<HTMLElement>('.design-list__area')!,
      found.length ? this.list(found) : html`<p>${t('main:common:grid:grid-no-result')}</p>`,
    );
    this.showChoice();
  }

  /** More buttons beside the search. */
  protected tools(): HtmlValue {
    return null;
  }

  protected list(designs: M[]): Html {
    const kindOf = (design: M) => (this.isStandard(design) ? 'standard' : 'custom');
    const columns: DesignColumn<M>[] = [
      {
        label: t(`korvane:newsletter-wizard.${this.kind()}-item-title`),
        value: (design) => this.choiceButton(design, nameOf(design)),
      },
      ...this.columns(),
      {
        label: t('korvane:newsletter-wizard.template-item-model'),
        value: (design) => t(`korvane:newsletter-wizard.template-item-type-${kindOf(design)}`),
      },
      {
        label: t('korvane:newsletter-wizard.template-item-actions'),
        value: (design) => this.actionButtons(design),
      },
    ];
    return html`<table class="table">
      <thead>
        <tr>
          ${columns.map(({ label }) => html`<th scope="col">${label}</th>`)}
        </tr>
      </thead>
      <tbody>
        ${designs.map(
          (design) =>
            html`<tr class="newsletter-wizard-row--${kindOf(design)}" data-id="${design.id}">
              ${columns.map((column) => html`<td>${column.value(design)}</td>`)}
            </tr>`,
        )}
      </tbody>
    </table>`;
  }

  protected abstract isStandard(design: M): boolean;

  protected choiceButton(design: M, label: string): Html {
    return html`<label class="design-list__option">
      <input type="radio" name="${this.cid}" aria-label="${nameOf(design)}" />${label}
    </label>`;
  }

  protected actionButtons(design: M): Html {
    const label = (action: string) =>
      t(`korvane:newsletter-wizard.design-${action}`, { name: nameOf(design) });
    return html`<span class="design-list__actions">
      ${this.actionsOf(design).map((action) => iconButton(action, ICONS[action], label(action)))}
    </span>`;
  }

  private field(): string {
    return `presentation.${this.kind()}_source`;
  }

  private showChoice(): void {
    const { newsletter } = this.options;
    const chosen = this.designs().get(newsletter.get(this.field()) as Id) ?? this.fallback();
    if (!chosen) return;
    if (String(chosen.id) !== String(newsletter.get(this.field()))) newsletter.set(this.field(), chosen.id);
    this.$('.newsletter-chip').text(this.choiceText(chosen));
    for (const entry of this.el.querySelectorAll<HTMLElement>('[data-id]')) {
      const isChosen = entry.dataset.id === String(chosen.id);
      entry.classList.toggle('selected', isChosen);
      entry.classList.toggle('clickable', !isChosen);
      entry.querySelector('input')!.checked = isChosen;
    }
  }
}
