/*
 * Edits a day or a moment that can be typed or picked in a calendar, and holds it as seconds since
 * 1970. Typing is parsed at each input event; text that isn't a date makes the value null but
 * stays in the input, where `validate` reports it. The calendar and the time lists both end in
 * `pickAt`, which joins a day with the time shown, announces the result and rewrites the text. All
 * conversions use the user's local time zone.
 */
import { html } from '@/lib/html';
import { dayjs } from '@/lib/dates';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { iconButton } from '@/ui/core/icon-button';
import { calendarLocale } from '@/ui/form/calendar-locale';
import PickerEditor from '@/ui/form/picker-editor';
import { registerEditor } from '@/ui/form/registry';
import type { FieldError } from '@/ui/form/schema';

const loadCalendar = lazy(() => import('@/ui/form/calendar'));

interface DateSchema {
  /** Adds the time of day. */
  time?: boolean;
}

/**
 * The day comes first, and the time is optional: "5/3/24", "05.03.2024" and "05-03-2024, 14h30"
 * all match. The ranges are checked later, in `parse`.
 */
const TEXT = /^(\d{1,2})[/.-](\d{1,2})[/.-](\d{2}|\d{4})(?:,?\s+(\d{1,2})[:h](\d{2}))?$/;

/** Two digits mean a year of the past, or of the next twenty. */
function fullYear(year: number): number {
  if (year >= 100) return year;
  const latest = new Date().getFullYear() + 20;
  // Finds the newest year with these last two digits that isn't past `latest`. If `latest` is
  // 2045, 24 gives 2045 - 21 = 2024, and 46 gives 2045 - 99 = 1946.
  return latest - ((latest - year) % 100);
}

function parse(text: string): Date | undefined {
  // A group that didn't match becomes NaN, not undefined, so the defaults below don't replace it.
  // NaN also passes the range check, and `|| 0` finally turns it into 0.
  const parts = TEXT.exec(text.trim())?.slice(1).map(Number);
  if (!parts) return undefined;
  const [day, month, year, hours = 0, minutes = 0] = parts as [number, number, number, number?, number?];
  // `Date` would carry 25:00 over into the next day instead of refusing it.
  if (hours > 23 || minutes > 59) return undefined;
  const date = new Date(fullYear(year), month - 1, day, hours || 0, minutes || 0);
  // 31 February would be a day in March.
  return date.getDate() === day && date.getMonth() === month - 1 ? date : undefined;
}

function timeChoice() {
  // The options count up from 0, so the index of an option is its hour or minute; `showValue` and
  // `pickAt` rely on this.
  const choice = (label: string, count: number) =>
    html`<select class="form-control" aria-label="${label}">
      ${Array.from({ length: count }, (_, value) => html`<option>${String(value).padStart(2, '0')}</option>`)}
    </select>`;
  return html`<div class="form-time">
    ${choice(t('main:forms.hours'), 24)} : ${choice(t('main:forms.minutes'), 60)}
    <button class="btn btn-flat btn-primary" type="button">${t('main:dialog.apply')}</button>
  </div>`;
}

/** A day, or a moment, as seconds since 1970. It can be typed, or chosen in a calendar. */
export default class DateEditor extends PickerEditor<number, DateSchema> {
  initialize() {
    super.initialize();
    // This is the DOM event that ends an edit, not the editor's own "change". "5/3/24" becomes
    // "05/03/2024" only now, since rewriting it at each keystroke would disturb the typing.
    this.el.addEventListener('change', () => {
      // The usual form of what was typed; what isn't a date stays, to be mended.
      if (this.current !== null) this.showValue();
    });
  }

  className() {
    return 'form-date-control';
  }

  events() {
    return {
      'click .form-date-open': 'togglePane',
      'input .form-time select': 'pickTime',
      'click .form-time button': 'closePane',
    };
  }

  template() {
    return html`<input
        class="form-control form-date-input"
        style="width: 100%;"
        autocomplete="off"
        placeholder="${t(this.schema.time ? 'main:forms.moment' : 'main:forms.day')}"
      />
      ${iconButton('icon-calendar', t('main:forms.choose-date'), { class: 'form-date-open', 'aria-haspopup': 'dialog' })}
      <div class="form-pane" popover="manual" role="dialog" aria-label="${t('main:forms.choose-date')}">
        <div class="js-picker"></div>
        ${this.schema.time && timeChoice()}
      </div>`;
  }

  pickTime(): void {
    // With no date yet, choosing a time takes today.
    this.pickAt(this.current === null ? dayjs() : dayjs.unix(this.current));
  }

  isValidDate(date: unknown): date is Date {
    // An invalid `Date` is still an instance of `Date`, but its time is NaN.
    return date instanceof Date && !Number.isNaN(date.getTime());
  }

  validate(): FieldError | undefined {
    // Before rendering there is no input to read.
    const text = this.isRendered() ? this.input().value.trim() : '';
    return text && this.current === null
      ? {
          type: 'date',
          message: this.schema.time ? 'main:forms.no-moment' : 'main:formErrorGeneric.error-date',
        }
      : undefined;
  }

  protected loadPicker() {
    return loadCalendar();
  }

  protected pickerProps() {
    return {
      'onUpdate:modelValue': (day: string | null) => this.pick(day),
      locale: calendarLocale(),
      minimal: true,
      flat: true,
      noUnset: true,
    };
  }

  protected pickerValue() {
    // The same pattern as in `pick`, which parses what the calendar sends back.
    return this.current === null ? null : dayjs.unix(this.current).format('YYYY/MM/DD');
  }

  /** Takes a date, or seconds as models hold them. */
  protected accept(value: unknown): number | null {
    // `getTime` counts milliseconds, the value counts seconds. Text, NaN and undefined all become
    // null.
    if (this.isValidDate(value)) return value.getTime() / 1000;
    return typeof value === 'number' && Number.isFinite(value) ? value : null;
  }

  protected showValue(): void {
    const format = this.schema.time ? 'DD/MM/YYYY, HH:mm' : 'DD/MM/YYYY';
    this.input().value = this.current === null ? '' : dayjs.unix(this.current).format(format);
    this.updatePicker();
    const [hours, minutes] = this.el.querySelectorAll('select');
    // The lists exist only when the schema asks for a time.
    if (!hours || !minutes) return;
    // Without a value the lists show the present time, which is then used for a day picked in the
    // calendar.
    const moment = this.current === null ? dayjs() : dayjs.unix(this.current);
    hours.selectedIndex = moment.hour();
    minutes.selectedIndex = moment.minute();
  }

  protected readValue(): number | null {
    // `parse` answers undefined for what isn't a date, and `accept` makes that null.
    return this.accept(parse(this.input().value));
  }

  private pick(chosen: string | null): void {
    if (!chosen) return;
    this.pickAt(dayjs(chosen, 'YYYY/MM/DD'));
    // The time is still to be chosen.
    if (!this.schema.time) this.closePane();
  }

  /** Takes a day, at the time that the pane shows. */
  private pickAt(day: ReturnType<typeof dayjs>): void {
    // Without the lists both stay 0, so a plain day is held as its local midnight. With 14 and 30
    // selected, the same day is held as 14:30.
    const [hours = 0, minutes = 0] = Array.from(
      this.el.querySelectorAll('select'),
      ({ selectedIndex }) => selectedIndex,
    );
    this.change(day.startOf('day').hour(hours).minute(minutes).unix());
    this.showValue();
  }

  private input(): HTMLInputElement {
    return this.el.querySelector('input')!;
  }
}

registerEditor('Date', DateEditor);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    Date: DateSchema;
  }
}
