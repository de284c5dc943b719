import { isValidDate } from '@classic/shell/tools';

const TIME = /^([01]\d|2[0-3]):[0-5]\d$/;

/** Whether a text is empty, or "dd/mm/yyyy" with or without " hh:mm". */
export function validDate(text?: string | null): boolean {
  const [day = '', time, ...rest] = (text ?? '').trim().split(' ');
  return rest.length === 0 && isValidDate(day) && (time === undefined || TIME.test(time));
}

/** From "dd/mm/yyyy hh:mm" to the server's "yyyy-mm-dd hh:mm". It checks nothing. */
export function toQivDate(text: string): string {
  const [day = '', ...time] = text.trim().split(' ');
  return time.length > 1 ? text.trim() : [day.split('/').toReversed().join('-'), ...time].join(' ');
}
