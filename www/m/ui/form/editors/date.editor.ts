import { html } from '@/lib/html';
import { dayjs } from '@/lib/dates';
import { currentLanguage, t } from '@/lib/i18n';
import PickerEditor from '../picker-editor';
import { registerEditor } from '../registry';
import type { FieldError } from '../schema';

interface DateSchema {
  /** Adds the time of day. */
  time?: boolean;
}

const TEXT = /^(\d{1,2})[/.-](\d{1,2})[/.-](\d{2}|\d{4})(?:,?\s+(\d{1,2})[:h](\d{2}))?$/;

function parse(text: string): Date | undefined {
  const parts = TEXT.exec(text.trim())?.slice(1).map(Number);
  if (!parts) return undefined;
  const [day, month, year, hours = 0, minutes = 0] = parts as [number, number, number, number?, number?];
  const date = new Date(year < 100 ? 2000 + year : year, month - 1, day, hours || 0, minutes || 0);
  // 31 February would be a day in March.
  return date.getDate() === day && date.getMonth() === month - 1 ? date : undefined;
}

/** The names that the calendar writes, in the user's language. */
function calendarLocale() {
  const names = (count: number, options: Intl.DateTimeFormatOptions, at: (index: number) => Date) => {
    const format = new Intl.DateTimeFormat(currentLanguage(), options);
    return Array.from({ length: count }, (_, index) => format.format(at(index)));
  };
  const month = (index: number) => new Date(2023, index, 1);
  // The first of January 2023 was a Sunday.
  const day = (index: number) => new Date(2023, 0, index + 1);
  return {
    months: names(12, { month: 'long' }, month),
    monthsShort: names(12, { month: 'short' }, month),
    days: names(7, { weekday: 'long' }, day),
    daysShort: names(7, { weekday: 'short' }, day),
    firstDayOfWeek: 1,
  };
}

/** A day, or a moment, as seconds since 1970. It can be typed, or chosen in a calendar. */
export default class DateEditor extends PickerEditor<number, DateSchema> {
  initialize() {
    super.initialize();
    this.el.addEventListener('change', () => {
      // The usual form of what was typed; what isn't a date stays, to be mended.
      if (this.current !== null) this.showValue();
    });
  }

  className() {
    return 'form-date-control';
  }

  events() {
    return { 'click .form-date-open': 'togglePane' };
  }

  template() {
    return html`<input
        class="form-control form-date-input"
        style="width: 100%;"
        autocomplete="off"
        placeholder="${t(this.schema.time ? 'main:forms.moment' : 'main:forms.day')}"
      />
      <button
        class="mdc-icon-button form-date-open"
        type="button"
        aria-haspopup="dialog"
        aria-label="${t('main:forms.choose-date')}"
      >
        <i class="icon icon-calendar"></i>
      </button>
      <div
        class="form-pane"
        popover="manual"
        role="dialog"
        aria-label="${t('main:forms.choose-date')}"
      ></div>`;
  }

  isValidDate(date: unknown): date is Date {
    return date instanceof Date && !Number.isNaN(date.getTime());
  }

  validate(): FieldError | undefined {
    const text = this.isRendered() ? this.input().value.trim() : '';
    return text && this.current === null
      ? { type: 'date', message: 'main:formErrorGeneric.error-date' }
      : undefined;
  }

  protected pickerModule() {
    return 'ui/form/calendar';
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
    return this.current === null ? null : dayjs.unix(this.current).format('YYYY/MM/DD');
  }

  /** Takes a date, or seconds as models hold them. */
  protected accept(value: unknown): number | null {
    if (this.isValidDate(value)) return value.getTime() / 1000;
    return typeof value === 'number' && Number.isFinite(value) ? value : null;
  }

  protected showValue(): void {
    const format = this.schema.time ? 'DD/MM/YYYY, HH:mm' : 'DD/MM/YYYY';
    this.input().value = this.current === null ? '' : dayjs.unix(this.current).format(format);
    this.updatePicker();
  }

  protected readValue(): number | null {
    return this.accept(parse(this.input().value));
  }

  private pick(chosen: string | null): void {
    if (!chosen) return;
    let moment = dayjs(chosen, 'YYYY/MM/DD');
    if (this.schema.time && this.current !== null) {
      const before = dayjs.unix(this.current);
      moment = moment.hour(before.hour()).minute(before.minute());
    }
    this.change(this.accept(moment.toDate()));
    this.showValue();
    this.closePane();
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
