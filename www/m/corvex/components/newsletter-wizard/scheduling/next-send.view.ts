import { dayjs } from '@/lib/dates';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';

/** Shows when the newsletter goes out next, like the leaf of a calendar. Its value is in seconds. */
export default class NextSend extends View {
  declare private seconds?: number;

  className() {
    return 'next-send';
  }

  attributes() {
    return { role: 'status' };
  }

  template() {
    const date = this.seconds ? dayjs.unix(this.seconds) : dayjs();
    return html`<span class="next-send__day">${date.date()}</span>
      <span>${date.format('MMMM YYYY')}</span>
      <span>${date.format('HH:mm')}</span>`;
  }

  getValue(): number | undefined {
    return this.seconds;
  }

  setValue(seconds?: number | null): void {
    this.seconds = seconds ?? undefined;
    this.render();
  }
}
