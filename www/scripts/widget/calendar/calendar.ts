/*
 * Lets a click or key on an opener element show a month, and writes the picked day into a text
 * field. build attaches the listeners; openCalendar then creates a hidden container, loads the
 * month's code, adds the footer and the head, and shows the whole. Each opening has an Owner whose
 * end closes it and undoes what it set up, whether by a pick, Escape, a press outside or a failed
 * load. currentDate is the state that the month and the head share, and show keeps them in step.
 */
import { tellFailure } from '@classic/dialogs/tell-failure';
import { localization, T } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { byId, one } from '@classic/shell/nodes';
import { Owner, ownerOf } from '@classic/shell/owner';
import { html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import { makeDraggable, moveTo } from '@/ui/core/drag';
import { borrowFocus } from '@/ui/core/focus';
import { iconButton } from '@/ui/core/icon-button';
import { noteInput } from '@/ui/core/input-guard';
import { openLayer } from '@/ui/core/layers';
import type { Month } from './month';

/**
 * Imported on demand, so a page whose calendar is never opened doesn't load it.
 */
const loadMonth = lazy(() => import('./month'));

const ROOM = 220;
const MARGIN = 20;
const FOCUSABLE = 'a[href], button, input, [tabindex]';

/** A month that opens beside the pointer, and writes the chosen day into a field as "DD/MM/YYYY". */
export class Calendar {
  /** False for a text of another form; today for the server's empty date. */
  static formatTextField(text: string): Date | false {
    const parts = text.split('/').map((part) => Number.parseInt(part, 10));
    // "2020-08-15" has no slashes and so gives one part, which is refused here.
    if (parts.length !== 3 || parts.some(Number.isNaN)) return false;
    const [day = 0, month = 0, year = 0] = parts;
    // Months count from 0 in a Date: "15/08/2020" becomes new Date(2020, 7, 15). A day or month
    // out of range isn't refused but rolls over.
    return day <= 0 && month <= 1 && year <= 0 ? new Date() : new Date(year, month - 1, day);
  }

  /** From "YYYY-MM-DD" to the field's form. */
  static formatPickedDate(text: string): string {
    // "2020-08-15" becomes "15/08/2020".
    return text.split('-').toReversed().join('/');
  }

  readonly type = 'Calendar';
  readonly textFieldSelector: HTMLInputElement | null;
  readonly openerDomSelector: HTMLElement | null;
  /**
   * False when either element is missing at construction; build then does nothing.
   */
  readonly paramsOK: boolean;
  /** What the field holds without a date. With it, the calendar takes a date away that can't be deleted by typing. */
  emptyValue?: string;
  container?: HTMLElement;
  calendar?: Month;
  /** A day of the month that shows. */
  currentDate = new Date();
  previousLabel?: HTMLElement;
  nextLabel?: HTMLElement;

  private monthLabel?: HTMLElement;
  /**
   * The opening that shows now; finish ends it to close the calendar.
   */
  private opening?: Owner;

  constructor(
    readonly textField: string,
    readonly opener: string,
    readonly onSelect?: (date: string) => void,
  ) {
    this.textFieldSelector = one(`[id="${this.cssEscape(textField)}"]`);
    this.openerDomSelector = one(`[id="${this.cssEscape(opener)}"]`);
    this.paramsOK = Boolean(this.textFieldSelector && this.openerDomSelector);
  }

  cssEscape(id: string): string {
    // The id goes into a quoted attribute selector, which a quote or backslash in it would break:
    // "a.b" becomes "a\.b".
    return id.replace(/[^\w-]/gu, '\\$&');
  }

  /** `reposition` keeps the calendar within the page's height. */
  build(reposition = false): void {
    const opener = this.openerDomSelector;
    if (!this.paramsOK || !opener) return;
    const { signal } = ownerOf(opener);
    const open = (event: MouseEvent) => {
      event.stopPropagation();
      // A key has no place of its own.
      const { left, top } = opener.getBoundingClientRect();
      const [x, y] = event.clientX || event.clientY ? [event.clientX, event.clientY] : [left, top];
      void this.openCalendar(x, y, reposition);
    };
    opener.addEventListener('click', open, { signal });
    // An opener that can take the focus, or holds something that can, needs no tab stop of its
    // own.
    if (opener.matches(FOCUSABLE) || opener.querySelector(FOCUSABLE)) return;
    Object.assign(opener, { tabIndex: 0, role: 'button', ariaLabel: T('calendar_choose') });
    const press = (event: KeyboardEvent) => {
      if (event.key !== 'Enter' && event.key !== ' ') return;
      // Space would scroll the page.
      event.preventDefault();
      // Such a click has the coordinates 0 and 0, so the calendar opens from the opener's corner.
      opener.click();
    };
    opener.addEventListener('keydown', press, { signal });
  }

  async openCalendar(x: number, y: number, reposition = false): Promise<void> {
    const opener = this.openerDomSelector;
    // The container's id tells that this calendar is open. It is added to the page before the
    // first await, so a second click during loading finds it and does nothing.
    if (!opener || byId(`qivCalendar_${this.opener}`)) return;
    const owner = (this.opening = new Owner(ownerOf(opener).signal));
    const container = this.buildContainer();
    const onPressOutside = ({ target }: Event) => {
      // A press on the opener must not close the calendar, or the click that follows would open it
      // again.
      if (!opener.contains(target as Node)) owner.end();
    };
    // Filled in at the very end, if at all: the cleanup may run before the focus was borrowed, or
    // when it stayed in the field.
    let giveFocusBack: (() => void) | undefined;
    owner.onEnd(openLayer({ element: container, onEscape: () => owner.end(), onPressOutside }));
    owner.onEnd(() => {
      // Comes before the container is removed, since removing the focused element would lose the
      // focus.
      giveFocusBack?.();
      this.calendar?.destroy();
      container.remove();
      this.calendar = this.container = undefined;
    });
    try {
      const drawMonth = await loadMonth();
      // Closed while the code was loading: the container is gone and nothing may be drawn.
      if (owner.hasEnded) return;
      // Must be set before buildYearSwitch, which writes its labels from it.
      this.currentDate = this.getCurrentDate();
      const days = container.appendChild(document.createElement('div'));
      this.calendar = drawMonth(days, this.currentDate, {
        onPick: (day) => {
          this.setTextField(day);
          this.finish();
        },
        onTurn: (month) => this.show(month),
      });
    } catch (error) {
      // Removes the container, whose id would otherwise keep the next click from opening anything.
      owner.end();
      tellFailure(error);
      return;
    }
    // The footer is appended and the head prepended, so the days end up between them.
    this.addFooter();
    this.buildYearSwitch();
    // Must come before the focus is moved, as a hidden element can't take it.
    container.hidden = false;
    // In a page 1000 high, a click at 900 gives min(900, 760) = 760. The margin makes it 780,
    // which leaves 220 below.
    const top = reposition ? Math.min(y, document.body.offsetHeight - ROOM - MARGIN) : y;
    moveTo(container, { left: x + MARGIN, top: top + MARGIN });
    // Whoever pressed the field itself may want to type, if it lets him.
    const field = this.textFieldSelector;
    // Without a start day the container itself takes the focus, which its tabindex allows.
    if (document.activeElement !== field || field?.readOnly)
      giveFocusBack = borrowFocus(container, this.calendar.getStartDay() ?? container);
  }

  buildContainer(): HTMLElement {
    this.container = createNode(
      html`<div
        id="qivCalendar_${this.opener}"
        class="qivCalendar"
        role="dialog"
        aria-label="${T('calendar_choose')}"
        tabindex="-1"
        hidden
      ></div>`,
    );
    return document.body.appendChild(this.container);
  }

  /** Today when the field holds no date. */
  getCurrentDate(): Date {
    // An unreadable text gives false, and so today.
    return Calendar.formatTextField(this.textFieldSelector?.value ?? '') || new Date();
  }

  /** Takes "YYYY-MM-DD". */
  setTextField(text: string): void {
    if (this.textFieldSelector) this.textFieldSelector.value = Calendar.formatPickedDate(text);
  }

  addFooter(): void {
    const add = (label: string, press: () => void) => {
      const button = createNode(
        html`<button type="button" class="mdc-button qivCalendar__command">${T(label)}</button>`,
      );
      button.addEventListener('click', press);
      this.container?.append(button);
    };
    add('current_date', () => {
      this.calendar?.select(new Date());
      this.show(new Date());
    });
    const { emptyValue, textFieldSelector: field } = this;
    // Decided once for each opening. There is nothing to remove when no empty value is set or the
    // field already holds it.
    if (emptyValue === undefined || !field || field.value === emptyValue) return;
    add('calendar_remove', () => {
      field.value = emptyValue;
      this.finish();
    });
  }

  buildYearSwitch(): void {
    // The sign chooses the icon, and the number travels in data-months to the one click listener
    // below.
    const arrow = (months: number, label: string) =>
      iconButton(months < 0 ? 'icon-angle-left' : 'icon-angle-right', label, { 'data-months': months });
    const line = createNode(
      html`<div class="qivCalendar__head">
        <div class="year_switch previous_year">${arrow(-12, T('calendar_previous_year'))}<span></span></div>
        ${arrow(-1, T('calendar_previous_month'))}
        <span class="qivCalendarHeader" aria-live="polite"></span>
        ${arrow(1, T('calendar_next_month'))}
        <div class="year_switch next_year"><span></span>${arrow(12, T('calendar_next_year'))}</div>
      </div>`,
    );
    // Goes by document order: previous year, month, next year. Another span ahead of these would
    // shift the labels.
    [this.previousLabel, this.monthLabel, this.nextLabel] = line.querySelectorAll('span');
    line.addEventListener('click', ({ target }) => {
      // A click beside the buttons gives NaN, which turns nothing.
      const months = Number((target as Element).closest('button')?.dataset.months);
      // Date carries over the year: January 2021 with -1 becomes December 2020. Leaving out the
      // day means the 1st, so a 31st can't spill into the following month.
      if (months) this.show(new Date(this.currentDate.getFullYear(), this.currentDate.getMonth() + months));
    });
    this.container?.prepend(line);
    if (this.container && this.monthLabel) makeDraggable(this.container, this.monthLabel);
    this.updateYearSwitch();
  }

  updateYearSwitch(): void {
    const date = this.currentDate;
    this.previousLabel?.replaceChildren(String(date.getFullYear() - 1));
    this.nextLabel?.replaceChildren(String(date.getFullYear() + 1));
    this.monthLabel?.replaceChildren(
      date.toLocaleDateString(localization.lang, { month: 'long', year: 'numeric' }),
    );
  }

  private show(date: Date): void {
    this.currentDate = date;
    this.calendar?.show(date);
    this.updateYearSwitch();
  }

  /**
   * Expects the field to be written already. The change is noted because setting a value by script
   * fires no input event, and onSelect runs last, after the opening has been ended, with the
   * field's final text.
   */
  private finish(): void {
    const field = this.textFieldSelector!;
    noteInput(field);
    this.opening?.end();
    this.onSelect?.(field.value);
  }
}
