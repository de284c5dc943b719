import { Consts } from '@/consts';
import { getConfig } from '@/lib/helpers/helpers';
import {
  archiveConfPrettyDisplay,
  calculateArchiveConfDate,
  fromToday,
  getDateFromToday,
  normalizeInteger,
  normalizeTimestamp,
  today,
  type DateRange,
} from '@/lib/helpers/helpers-dates';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { metasearchChannel } from '@/message-channels';
import '@/ui/form/editors/date.editor';
import type SliderEditor from '@/ui/form/editors/slider.editor';
import '@/ui/form/editors/slider.editor';
import Form from '@/ui/form/form.view';

export interface ArchiveOptions {
  /** The name of the chosen period, and the bounds of an advanced one. */
  initialValue?: string;
  initialFrom?: number | string | null;
  initialTo?: number | string | null;
  initialSince?: number | string | null;
  /** The number of days of the period "custom", which isn't offered without it. */
  customValue?: number | string | null | false;
  /** Shows the panel alone: a component has a header of its own. */
  componentMode?: boolean;
  /** The periods to offer, instead of those of the configuration. */
  customChoices?: readonly string[];
  /** What the last panel set aside. */
  aside?: DateTexts;
}

/** What stands in the fields of the dates, which may be none. */
export type DateTexts = readonly string[];

/** A chosen period. The dates are seconds, and there for "advanced" alone. */
export interface ArchiveValues {
  sliderValue: string;
  dateFrom: number | null;
  dateTo: number | null;
  dateSince: number | null;
}

const ADVANCED = 'advanced';
const BOUNDS = ['date_from', 'date_to', 'date_since'] as const;
/** A preset is applied this long after the last move. */
const APPLY_DELAY = 500;

/** Later starts first, then "all", then "advanced"; what nobody knows comes last. */
const sortKey = (choice: string, days: ArchiveOptions['customValue']) =>
  Number(getDateFromToday(choice, days || null, 'x') ?? -3);

const stopLabel = (choice: string, days: ArchiveOptions['customValue']) =>
  t(`main:archive.stop.${choice}`, { days, defaultValue: choice });

/**
 * Limits a search to a period: one of some presets, or dates of the user's own. It triggers "sliderValuesChanged" and
 * "archiveValidate" with the current values, "label" with their text, "change" with the dates, and
 * "close" when the user wants to leave the panel of a component.
 */
export default class ArchiveView extends View<ArchiveOptions> {
  declare private myChoices: string[];
  declare private form: Form;
  declare private dateText: ReturnType<typeof calculateArchiveConfDate>;
  declare private isOpen: boolean;
  declare private searched: Record<string, unknown>;
  declare private applySoon?: ReturnType<typeof setTimeout>;
  /** Whether something was chosen or typed that isn't applied yet. */
  declare private isTried: boolean;
  /** Dates that couldn't be applied wait here until the panel opens again. */
  declare private aside?: DateTexts;

  initialize() {
    const { customValue, initialValue, initialSince } = this.options;
    this.isOpen = this.options.componentMode === true;
    this.isTried = false;
    this.aside = this.options.aside;
    this.myChoices = this.getArchiveRestriction()
      .filter((choice) => choice !== 'custom' || customValue)
      .toSorted((one, other) => sortKey(other, customValue) - sortKey(one, customValue));
    this.form = new Form({
      schema: {
        slider: {
          type: 'Slider',
          title: 'main:archive.period',
          options: this.myChoices,
          noLabel: true,
          hideValueMarker: true,
          labels: this.myChoices.map((choice) => stopLabel(choice, customValue)),
          step: 1,
          onChangeCallback: () => this.onSliderChange(),
        },
        date_from: { type: 'Date', title: 'main:archive.dateFrom' },
        date_to: { type: 'Date', title: 'main:archive.dateTo' },
        date_since: { type: 'Number', title: 'main:archive.dateSince', editorAttrs: { min: 1, step: 1 } },
      },
      data: {
        slider: Math.max(0, this.myChoices.indexOf(initialValue!)),
        date_since: normalizeInteger(initialSince),
      },
    });
  }

  className() {
    return 'archive';
  }

  regions() {
    return { form: '.js-form' };
  }

  events() {
    return {
      'click .js-archive-item': 'handleClick',
      'click #archiveValidate': 'validButtonAction',
      'input [name^="date_"]': 'checkAdvanced',
      keydown: 'onKey',
    };
  }

  template() {
    const { componentMode } = this.options;
    return html`${
        componentMode !== true &&
        html`<button class="js-archive-item archive__header" type="button">
          <i class="icon icon-calendar"></i>
          <span class="js-archive-date-label"></span>
          ${!this.isDisabled() && html`<i class="icon icon-angle-down js-archive-arrow"></i>`}
        </button>`
      }
      <input class="result" type="hidden" />
      <div class="formSlider">
        <div class="js-form"></div>
        <button id="archiveValidate" class="btn btn-raised btn-sm btn-primary" type="button">
          ${t('main:archive.apply')}
        </button>
        <p class="help-block">${t('main:archive.bottomText')}</p>
      </div>`;
  }

  onRender() {
    const { form } = this;
    this.toggleDisabled();
    this.showChildView('form', form);
    const { initialFrom, initialTo } = this.options;
    this.setDate('date_from', normalizeTimestamp(initialFrom));
    this.setDate('date_to', normalizeTimestamp(initialTo));
    this.listenTo(form, 'slider:change', this.onSlide);
    this.listenTo(form, 'date_since:change', this.onSince);
    this.listenTo(form, 'date_from:change', () => this.onDate('date_from'));
    this.listenTo(form, 'date_to:change', () => this.onDate('date_to'));
    this.listenTo(form, 'change', () => (this.isTried = true));
    if ((this.since ?? 0) < 0) form.setValue({ date_since: null });
    this.searched = form.getValue();
    this.setResult(this.position);
    this.toggleAdvanced(this.choice === ADVANCED);
    this.showPanel();
    if (this.isOpen) this.resume();
  }

  onBeforeDestroy() {
    clearTimeout(this.applySoon);
    if (!this.isRendered()) this.form.destroy();
  }

  getArchiveRestriction(): readonly string[] {
    const { customChoices } = this.options;
    if (customChoices?.length) return customChoices;
    return getConfig('documentViewer.archive_restriction', []);
  }

  /** The user has stayed with what the last search found: its period shows again. */
  showSearched(): void {
    this.isTried = false;
    this.form.setValue(this.searched);
    this.setResult(this.position);
    this.toggleAdvanced(this.choice === ADVANCED);
  }

  /** What a classic search sends; nothing while the view isn't there. */
  queryWithArchive(): false | object {
    if (!this.isRendered()) return false;
    // What can't be applied limits no other search, either, and stays to be mended.
    if (this.isPeriod()) {
      this.searched = this.form.getValue();
      this.isTried = false;
    }
    const { slider, date_from, date_to, date_since } = this.searched;
    return {
      simplequery: 1,
      sliderValue: this.myChoices[slider as number],
      archiveFromValue: normalizeTimestamp(date_from),
      archiveToValue: normalizeTimestamp(date_to),
      archiveSinceValue: normalizeInteger(date_since),
    };
  }

  getCurrentValues(): ArchiveValues {
    const value = (field: string) =>
      this.choice === ADVANCED ? (this.form.getValue(field) as number | null) : null;
    return {
      sliderValue: this.choice,
      dateFrom: value('date_from'),
      dateTo: value('date_to'),
      dateSince: value('date_since'),
    };
  }

  /** A saved search that only shows what is new has no period. */
  isDisabled(): boolean {
    return Boolean(metasearchChannel.request(Consts.MS_IS_ONLY_NEW_DOCS));
  }

  toggleDisabled(): void {
    this.el.toggleAttribute('disabled', this.isDisabled());
  }

  /** Opens or closes the panel. */
  handleClick(): void {
    if (this.isDisabled()) return;
    this.isOpen = !this.isOpen;
    this.showPanel();
    if (!this.isOpen) {
      this.finish();
      return;
    }
    (this.form.getEditor('slider') as SliderEditor).layout();
    this.toggleAdvanced(this.choice === ADVANCED);
    this.resume();
  }

  /**
   * Whoever closes the panel, or searches for something else, has chosen what stands there, also without "Apply". What
   * can't be applied is told while the panel stays.
   */
  finish(isClosing = true): void {
    if (!this.isTried) return;
    if (this.isPeriod()) {
      this.validButtonAction();
      return;
    }
    if (!isClosing) {
      this.tellWrongDates();
      return;
    }
    const texts = BOUNDS.map((field) => this.input(field).value);
    this.showSearched();
    this.aside = texts.some(Boolean) ? texts : undefined;
    this.trigger('setAside', this.aside);
  }

  onKey(event: JQuery.KeyDownEvent): void {
    const target = event.target as Element;
    // An open calendar has its own keys, and closes first.
    if (target.closest('.form-pane')) return;
    if (event.key === 'Enter' && target.matches('[name^="date_"]')) {
      event.preventDefault();
      this.applyButton.click();
    }
    if (event.key !== 'Escape' || !this.isOpen) return;
    event.stopPropagation();
    if (this.options.componentMode) {
      this.trigger('close');
      return;
    }
    this.handleClick();
    this.el.querySelector<HTMLElement>('.js-archive-item')!.focus();
  }

  validButtonAction(): void {
    clearTimeout(this.applySoon);
    if (this.form.validate()) return;
    this.isTried = false;
    if (!this.options.componentMode) {
      this.isOpen = false;
      this.showPanel();
    }
    this.trigger('archiveValidate', this.getCurrentValues());
  }

  toggleAdvanced(isShown: boolean): void {
    for (const field of BOUNDS) this.form.toggleField(field, isShown);
    this.applyButton.hidden = !isShown;
    if (isShown) this.checkAdvanced();
  }

  /**
   * Without any bound there is nothing to apply, and nothing lies in a period that ends before it begins. What is no date
   * is told when it is to be applied.
   */
  checkAdvanced(): void {
    const [from, to] = [this.form.getValue('date_from'), this.form.getValue('date_to')] as (number | null)[];
    const isReversed = Boolean(from && to && from > to);
    this.form.fields.date_to!.setError(
      isReversed ? { type: 'range', message: 'main:archive.reversed' } : undefined,
    );
    const isEmpty = BOUNDS.every((field) => !this.form.getValue(field));
    this.applyButton.disabled = isReversed || (isEmpty && this.form.isValid());
  }

  setResult(position: number): void {
    const [from, to] = [this.form.getValue('date_from'), this.form.getValue('date_to')] as number[];
    this.dateText = calculateArchiveConfDate(
      this.myChoices[position]!,
      this.since,
      from,
      to,
      this.options.customValue || null,
      'DD/MM/YYYY',
    );
    this.trigger('change', this.dateText);
    this.el.querySelector<HTMLInputElement>('.result')!.value = this.writeResult();
    const label = this.prettyDisplay(position);
    const place = this.el.querySelector('.js-archive-date-label');
    if (place) place.textContent = label;
    this.el.querySelector('[role="slider"]')?.setAttribute('aria-valuetext', label);
    this.trigger('label', label);
  }

  prettyDisplay(position: number): string {
    const [from, to] = [this.form.getValue('date_from'), this.form.getValue('date_to')] as number[];
    const { customValue } = this.options;
    const label = archiveConfPrettyDisplay(
      this.myChoices[position] ?? '',
      this.since,
      from,
      to,
      customValue || null,
    );
    if (label) return label;
    // Without bounds, it is the widest period that there is.
    const widest = Math.max(0, this.myChoices.indexOf('all'));
    if (widest === position) return t('main:archive.all');
    this.setResult(widest);
    return this.prettyDisplay(widest);
  }

  /** A preset needs no further word from the user. */
  onSliderChange(): void {
    clearTimeout(this.applySoon);
    if (this.choice !== ADVANCED) this.applySoon = setTimeout(() => this.validButtonAction(), APPLY_DELAY);
  }

  private isPeriod(): boolean {
    return this.choice !== ADVANCED || (!this.applyButton.disabled && this.form.isValid());
  }

  /** Shows the dates that were set aside, and what is wrong with them. */
  private resume(): void {
    const texts = this.aside;
    if (!texts) return;
    this.aside = undefined;
    this.form.setValue({ slider: this.myChoices.indexOf(ADVANCED) });
    this.toggleAdvanced(true);
    for (const [index, field] of BOUNDS.entries()) {
      this.input(field).value = texts[index]!;
      this.input(field).dispatchEvent(new Event('input', { bubbles: true }));
    }
    this.tellWrongDates();
  }

  /** An end before the start is told at once. */
  private tellWrongDates(): void {
    if (!this.form.isValid()) for (const field of BOUNDS) this.form.fields[field]!.validate();
  }

  private input(field: (typeof BOUNDS)[number]): HTMLInputElement {
    return this.el.querySelector(`[name="${field}"]`)!;
  }

  private get position(): number {
    return this.form.getValue('slider') as number;
  }

  private get choice(): string {
    return this.myChoices[this.position]!;
  }

  private get since(): number | null {
    return this.form.getValue('date_since') as number | null;
  }

  private get applyButton(): HTMLButtonElement {
    return this.el.querySelector('#archiveValidate')!;
  }

  private onSlide(): void {
    this.toggleAdvanced(this.choice === ADVANCED);
    this.trigger('sliderChange', this.position);
    this.setResult(this.position);
    this.trigger('sliderValuesChanged', this.getCurrentValues());
  }

  private onSince(): void {
    const { since } = this;
    if (since && since >= 1) {
      this.setDate('date_from', fromToday(since, 'day', 'x'));
      this.setDate('date_to', today('x'));
    }
    this.setResult(this.myChoices.indexOf(ADVANCED));
    this.checkAdvanced();
    this.trigger('sinceChange', since);
  }

  private onDate(field: 'date_from' | 'date_to'): void {
    this.form.setValue({ date_since: null });
    this.setResult(this.myChoices.indexOf(ADVANCED));
    this.checkAdvanced();
    this.trigger(field === 'date_from' ? 'fromChange' : 'toChange', this.form.getValue(field));
  }

  private setDate(field: string, timestamp?: number): void {
    this.form.setValue({ [field]: timestamp ? new Date(timestamp) : null });
  }

  private showPanel(): void {
    this.el.querySelector<HTMLElement>('.formSlider')!.hidden = !this.isOpen;
    this.el.querySelector('.js-archive-item')?.setAttribute('aria-expanded', String(this.isOpen));
    this.el.querySelector('.js-archive-arrow')?.classList.toggle('icon-rotate-180-counterclock', this.isOpen);
  }

  private writeResult(): string {
    if (typeof this.dateText !== 'object') return String(this.dateText || '');
    const { from, to } = this.dateText as DateRange;
    return [from, to].filter(Boolean).join(' - ');
  }
}

declare module '@/message-channels' {
  interface MetasearchRequests {
    /** Whether the current saved search shows its new documents alone. */
    [Consts.MS_IS_ONLY_NEW_DOCS](): boolean;
  }
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    /** The periods on offer. */
    'documentViewer.archive_restriction': string[];
  }
}
