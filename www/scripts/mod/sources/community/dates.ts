import { T } from '@classic/shell/labels';

const DAY = 86_400_000;

const two = (value: number) => String(value).padStart(2, '0');
const dayNumber = (date: Date) => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / DAY;

/** Seconds since 1970, or an ISO date; that may have a blank for its "T", and is local without a zone. */
export const parseDate = (date: string | number): Date =>
  new Date(/^\d+$/.test(String(date)) ? Number(date) * 1000 : String(date).replace(' ', 'T'));

/** With `simplify`, today and yesterday go by their names. */
export function formatDate(date: string | number, simplify = false) {
  const model = parseDate(date);
  if (Number.isNaN(model.getTime())) return { model, view: { date: '', hour: '' } };
  const name = simplify && [T('main_today'), T('main_yesterday')][dayNumber(new Date()) - dayNumber(model)];
  const view = {
    date: name ? `${name},` : `${two(model.getDate())}/${two(model.getMonth() + 1)}/${model.getFullYear()}`,
    hour: `${model.getHours()}:${two(model.getMinutes())}:${two(model.getSeconds())}`,
  };
  return { model, view };
}
