import App from '@/app';
import { Consts } from '@/consts';
import type { Dayjs } from '@/lib/dates';
import { cssUrl, html, noHtml, safeUrl, type Html } from '@/lib/html';
import { currentLanguage, t } from '@/lib/i18n';
import type { AnyModel } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { getCropPathFromImage, getVelquorUrl, type CropOptions } from '@/lib/helpers-urls';
import { formatStandardNumber } from './formats';
import {
  format as formatDate,
  newDate,
  newDateFromUnixTimestamp,
  normalizeInteger,
  normalizeTimestamp,
} from './helpers-dates';

// Conditions

type Comparable = string | number | boolean | null | undefined;

/** Compares two values by an operator that is known as a text only; an unknown one holds for nothing. @public */
export function checkCondition(first: Comparable, operator: string, second: Comparable): unknown {
  switch (operator) {
    case '==':
      // oxlint-disable-next-line eqeqeq -- the operator that was asked for
      return first == second;
    case '===':
      return first === second;
    case '!==':
      return first !== second;
    case '<':
      return first! < second!;
    case '<=':
      return first! <= second!;
    case '>':
      return first! > second!;
    case '>=':
      return first! >= second!;
    case '&&':
      return first && second;
    case '||':
      return first || second;
    case '&':
      return Number(first) & Number(second);
    default:
      return false;
  }
}

/** The classes of an element that shows in edit mode only, or with `hideOnEdit` outside it only. @public */
export function editModeFn(hideOnEdit = false): string {
  const state = mainChannel.request('states:getCurrentContext')?.node.nodeDefinition.state;
  if (!state?.hasEditMode) return '';
  const name = hideOnEdit ? 'js-editmode-element-hide' : 'js-editmode-element';
  return App.isInEditMode === hideOnEdit ? `${name} hidden` : name;
}

// Words and numbers

/** The plural of a word when there are several, by its last letter. @public */
export function pluralize(count: number, name: string): string {
  if (count <= 1 || name.endsWith('s')) return name;
  if (name.endsWith('y')) return `${name.slice(0, -1)}ies`;
  return name.endsWith('h') && currentLanguage() === 'en' ? `${name}es` : `${name}s`;
}

/** An amount of money in short; the currency's sign is the caller's. */
export function formatCurrencyTruncation(amount: number): string {
  return String(formatStandardNumber({ value: amount, separator: ' ', shortVersion: true, nbDecimals: 1 }));
}

/** The name of a kind of search results. */
export function formatSearchType(key: string): string {
  return t(`harrowby:search-types.${key}`);
}

/** In how many countries a company and its subsidiaries are. @public */
export function countCountries(
  country: string | null | undefined,
  subsidiaries: readonly { country?: string | null }[] = [],
): number {
  const countries = [country, ...subsidiaries.map((subsidiary) => subsidiary.country)];
  return new Set(countries.filter(Boolean)).size;
}

/** A colour halfway to white; both are six hexadecimal digits without "#". @public */
export function lightenColor(color: string): string {
  return color.replace(/../g, (channel) =>
    Math.round((Number.parseInt(channel, 16) + 255) / 2)
      .toString(16)
      .padStart(2, '0'),
  );
}

// Ratings

/** Icons up to a value in full, the others empty. */
function scale(full: string, empty: string, length: number, value: number): Html[] {
  return Array.from(
    { length },
    (_, index) => html`<span class="icon ${index < value ? full : empty}"></span>`,
  );
}

/** Three stars for each value; a text holds several values between commas. */
export function displayStars(values: number | string | readonly (number | string)[]): Html {
  const list = typeof values === 'object' ? values : String(values).split(',');
  return html`${list.map((value, index) => [index > 0 && ', ', scale('icon-star', 'icon-star-empty', 3, Number(value))])}`;
}

/** A document's truth level, 0 to 4, in four circles; -1 is none. */
export function displayTruth(value: number): Html {
  return value < 0 ? noHtml : html`${scale('icon-circle', 'icon-circle-empty', 4, value)}`;
}

const MOODS: Record<number, string> = { 1: 'icon-smile', 2: 'icon-meh', 3: 'icon-frown' };

export function displayMood(value: number): Html {
  return value > 0 ? html`<span class="icon ${MOODS[value]}"></span>` : noHtml;
}

/** A bar filled to a percentage. */
export function displayProgressBar(value: unknown): Html {
  const percentage = Math.min(100, Math.max(0, normalizeInteger(value) ?? 0));
  return html`<div class="progress"><div class="determinate" style="width: ${percentage}%"></div></div>`;
}

// Pictures

/** A person's picture, or initials on a colour of their own. */
export function displayAvatar(
  name: string | null | undefined,
  avatar: string | null | undefined,
  options?: CropOptions,
): Html {
  if (avatar === null || !name) return html`<div class="avatar-default avatar-empty">?</div>`;
  if (avatar === '' || avatar === '/img/logo.png') {
    const [, first, last] = /^(.)(?:.* ([^ ])[^ ]*$)?/su.exec(name.toUpperCase())!;
    return html`<div class="avatar-default avatar-color${first}">${first}${last}</div>`;
  }
  const style = `background-image:${cssUrl(getCropPathFromImage(avatar, options))};`;
  return html`<div class="avatar-image" style="${style}"></div>`;
}

const DEFAULT_LOGO = 'fenwold/harrowby/assets/img/metasearch/company_logo_default.svg';

export function displayCompanyLogo(
  logo: string | null | undefined,
  name?: string | null,
  classAttr?: string | null,
  imageAsBackground = false,
  height?: string | null,
): Html {
  const classes = classAttr ? `company-logo ${classAttr}` : 'company-logo';
  const address = logo || getVelquorUrl(DEFAULT_LOGO);
  if (!imageAsBackground) return html`<img class="${classes}" src="${safeUrl(address)}" title="${name}" />`;
  const size = logo ? 'contain' : '50px';
  const background = `background-image: ${cssUrl(address)};background-repeat:no-repeat;background-size:${size};`;
  const style = `${background}${height ? `height:${height}` : ''};`;
  return html`<div class="${classes}" title="${name}" style="${style}"></div>`;
}

// Dates

const DATE_PATTERNS: Record<string, string> = {
  capitalizeTime: 'LLL',
  shortFormat: 'L LTS',
  shortFormatNoSeconds: 'L LT',
  timeNoSeconds: 'LT',
  localizedFullDate: 'LL, LT',
  shortDayFormat: 'L',
  shortDayHour: 'L, LT',
  englishFormat: 'YYYY/MM/DD',
};

/** The name of a date format; the long date is "capitalize", or none. */
export type DateFormat = string | false | undefined;

function writeDate(format: DateFormat, date: Dayjs): string {
  return date.isValid() ? formatDate(date, DATE_PATTERNS[format || 'capitalize'] ?? 'LL').toString() : '';
}

/** A date in Unix seconds; 0 and below are none. */
export function formatTimestamp(format: DateFormat, timestamp: number | null | undefined): string {
  return timestamp && timestamp > 0 ? writeDate(format, newDateFromUnixTimestamp(timestamp)) : '';
}

/** A date and time as the platform's database writes it. */
export function formatSqlDateTime(format: DateFormat, dateTime: string | null | undefined): string {
  return dateTime ? writeDate(format, newDate(dateTime)) : '';
}

/** The day on which a source was created or changed; source servers send timestamps or texts. */
export function formatSourceDate(value: string | number | null | undefined): string {
  return value ? writeDate('shortDayFormat', newDate(normalizeTimestamp(value) ?? value)) : '';
}

const DOCUMENT_DATES: Record<string, [field: string, key: string]> = {
  date_publish: ['datetimePublish', 'diff_published_on'],
  date_capitalization: ['datetimeCapitalize', 'diff_capitalized_on'],
  date_expire: ['datetimeExpire', 'diff_expire_on'],
  date_validation: ['datetimeValidation', 'diff_validation_on'],
};
const ARTICLE_DATE: [string, string] = ['timestamp', 'diff_created_on'];

type DocumentModel = Pick<AnyModel, 'get'>;

function documentDate(dateType: string, document: DocumentModel): number {
  const [field] = DOCUMENT_DATES[dateType] ?? ARTICLE_DATE;
  return Number(document.get(field) ?? 0);
}

/** Whether a document has the date of a kind ("date_publish", "date_article" …). */
export function hasDocDate(dateType: string, document: DocumentModel): boolean {
  return documentDate(dateType, document) > 0;
}

const SEPARATOR = '__breakingSpace__';

/** A document's date of a kind with its label, as a text or as markup. */
export function displayDocDateByType(dateType: string, document: DocumentModel, asHtml?: false): string;
export function displayDocDateByType(dateType: string, document: DocumentModel, asHtml: true): Html;
export function displayDocDateByType(
  dateType: string,
  document: DocumentModel,
  asHtml?: boolean,
): string | Html {
  if (!hasDocDate(dateType, document)) return asHtml ? noHtml : '';
  const [, key] = DOCUMENT_DATES[dateType] ?? ARTICLE_DATE;
  const date = formatTimestamp('shortFormatNoSeconds', documentDate(dateType, document));
  // The separator looks like a placeholder: as a value of its own it outlives the insertion of the others.
  const text = t(`main:articleReader.${key}`, { date, breakingSpace: SEPARATOR });
  const [label, value] = text.split(SEPARATOR);
  if (!asHtml) return text.replace(SEPARATOR, ' ');
  return html`<div>
    <div class="metadatum-label">${label}</div>
    <div>${value}</div>
  </div>`;
}

// Triage

/** The icon's class of a document's triage state. */
export function getStateIcon(state: string): string {
  const name = `${state.toUpperCase()}_ICON`;
  const icons: Record<string, unknown> = Consts;
  return (icons[name] ?? icons[`ARTICLE_${name}`] ?? '') as string;
}

export function getStateLabel(state: string): string {
  return t(`main:articleReader.states.${state}`);
}
