import type { QDate } from 'quasar';
import { localization } from '@classic/shell/labels';
import { dayjs } from '@/lib/dates';
import { createComponent } from '@/lib/vue';
import KitCalendar from '@/ui/form/calendar';
import { calendarLocale } from '@/ui/form/calendar-locale';

export interface Month {
  show(date: Date): void;
  select(date: Date): void;
  /** The day at which the arrow keys start. */
  getStartDay(): HTMLElement | null;
  destroy(): void;
}

interface Listeners {
  /** Gets "YYYY-MM-DD". */
  onPick(day: string): void;
  /** Another month shows: the keys lead beyond the ends of one. */
  onTurn(month: Date): void;
}

const valueOf = (date: Date) => dayjs(date).format('YYYY/MM/DD');

/** The days of the kit's calendar, without its head. */
export default function drawMonth(place: HTMLElement, selected: Date, { onPick, onTurn }: Listeners): Month {
  let kit: QDate | null = null;
  let shown = selected;
  const pick = (day: number, monthsAhead = 0) =>
    onPick(dayjs(shown).date(1).add(monthsAhead, 'month').date(day).format('YYYY-MM-DD'));
  const component = createComponent(KitCalendar, {
    ref: (instance: QDate | null) => (kit = instance),
    modelValue: valueOf(selected),
    // The value is empty for a press on the selected day, which chooses it all the same.
    'onUpdate:modelValue': (_value: unknown, _reason: string, { day }: { day: number }) => pick(day),
    onNavigation({ year, month }: { year: number; month: number }) {
      if (year !== shown.getFullYear() || month !== shown.getMonth() + 1)
        onTurn((shown = new Date(year, month - 1)));
    },
    locale: calendarLocale(localization.lang),
    minimal: true,
    flat: true,
  });
  component.mount(place);
  // The kit only writes the days of the months before and after.
  place.addEventListener('click', ({ target }) => {
    const day = Number((target as Element).closest('.q-date__calendar-item--fill')?.textContent);
    if (day) pick(day, day > 15 ? -1 : 1);
  });
  return {
    show(date) {
      shown = date;
      kit?.setCalendarTo(date.getFullYear(), date.getMonth() + 1);
    },
    select: (date) => component.update({ modelValue: valueOf(date) }),
    getStartDay: () => place.querySelector('.q-date__calendar-days [tabindex="0"]'),
    destroy: () => component.destroy(),
  };
}
