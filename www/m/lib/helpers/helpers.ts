import App, { type QivConfig } from '@/app';
import Consts from '@/consts';
import { t } from '@/lib/i18n';
import { $ } from '@/lib/mvc';
import { isPhoneApp } from '@/lib/phone-bridge';
import type { ComponentHandle } from '@/lib/vue';
import { uiChannel } from '@/message-channels';
import { decodeText, getQivRestUrl, getVelquorUrl } from '../urls';

// Configuration

const CONFIG_DEFAULTS: Record<string, unknown> = {
  'metasearch.global.homepage': true,
  'global.emailLimit': 1000,
  statusOptions: true,
};

export function getDefaultConfigValue(path: string): unknown {
  return CONFIG_DEFAULTS[path] ?? false;
}

/** The server's setting at a dotted path. Without a default of the caller, the setting's own one stands in. */
export function getConfig<T = unknown>(path: string, ...given: [fallback?: T]): T {
  let value: unknown = App.qivConfig;
  for (const key of path.split('.')) value = (value as QivConfig | null | undefined)?.[key];
  if (value !== undefined) return value as T;
  return (given.length > 0 ? given[0] : getDefaultConfigValue(path)) as T;
}

/** The server's configuration, fetched when the page has started without it. */
export async function loadQivConfig(): Promise<QivConfig> {
  if (Object.keys(App.qivConfig).length === 0) App.qivConfig = await App.loadQivConfig();
  return App.qivConfig;
}

/** A server to which documents can be exported. */
export interface ExportInstance {
  basename: string;
  label: string;
  export: boolean;
}

export function getFirstExportInstance(sectionName: string): ExportInstance | undefined {
  return Object.values(getConfig<Record<string, ExportInstance>>(sectionName, {}))[0];
}

// User preferences

export interface UserPreference {
  name: string;
  value: unknown;
  /** The section of the configuration that holds the preference; "global" when none is named. */
  category?: string;
  /** The classic module that the preference belongs to. */
  module?: string;
}

/** Writes a preference into the configuration and answers how to take it back. */
function writePreference({ category = 'global', name, value }: UserPreference): () => void {
  const section = (App.qivConfig[category] ??= {}) as Record<string, unknown>;
  const previous = section[name];
  section[name] = value;
  return () => {
    // A later change of the same preference stays.
    if (section[name] === value) section[name] = previous;
  };
}

/**
 * Saves preferences; they count at once, and the page waits for the server when `asynchronous` is false. What is
 * refused is taken back and told, before `onRefused` runs.
 */
export function saveUserPrefs(
  preferences: UserPreference | UserPreference[],
  asynchronous = true,
  onRefused?: () => void,
): void {
  const list = Array.isArray(preferences) ? preferences : [preferences];
  const undo = list.map(writePreference);
  $.ajax({
    url: getQivRestUrl('/users/set-preference'),
    method: 'POST',
    contentType: 'application/json',
    data: JSON.stringify(list),
    dataType: 'text',
    async: asynchronous,
  }).fail(() => {
    for (const takeBack of undo.reverse()) takeBack();
    uiChannel.trigger('notice:error', t('main:user-preferences.save-failed'));
    onRefused?.();
  });
}

export function saveUserPref(name: string, value: unknown): void {
  saveUserPrefs({ category: 'global', name, value });
}

/** The applications that the platform opens again at the next sign-in. */
const REMEMBERED_APPS: Record<string, string> = {
  [Consts.APP_KORVANE]: Consts.APP_KORVANE_URL,
  [Consts.APP_LANTERNEL]: Consts.APP_LANTERNEL_URL,
  [Consts.APP_CONTRIBUTE]: Consts.APP_CONTRIBUTE_URL,
  [Consts.APP_BRIGHTFOLD]: Consts.APP_BRIGHTFOLD_URL,
};

const APP_CODES: Record<string, string> = {
  ...REMEMBERED_APPS,
  [Consts.APP_CAIRNEL]: Consts.APP_CAIRNEL_URL,
  [Consts.APP_DOCS]: Consts.APP_DOCS_URL,
};

export function setCurrentAppInPrefs(): void {
  const code = REMEMBERED_APPS[APP_NAME];
  if (code && !isPhoneApp()) saveUserPref('current_app', code);
}

// Application and page

/** The running application's code, or an empty text for one that has none of its own. */
export function getAppCode(): string {
  return APP_CODES[APP_NAME] ?? '';
}

/** The parameters of a query text that begins with "?"; by default the page's own. */
export function getQueryParams(text: string = window.location.search): Record<string, string> | false {
  const query = text.slice(1);
  if (!query) return false;
  return Object.fromEntries(
    query.split('&').map((pair) => {
      const [name, ...value] = pair.split('=');
      return [name!, decodeText(value.join('='))];
    }),
  );
}

/** The window of a frame, through which the page reaches the application in it. */
export function getIframeContext(frameId: string): (Window & typeof globalThis) | undefined {
  const frame = document.getElementById(frameId) as HTMLIFrameElement | null;
  return (frame?.contentWindow as (Window & typeof globalThis) | null) ?? undefined;
}

// Timing and comparison

export interface Debounced<This, Args extends unknown[], Result> {
  (this: This, ...args: Args): Result | undefined;
  /** Drops the pending call. */
  cancel(): void;
}

/**
 * Runs the function once after a burst of calls, with the last call's arguments; with `immediate`, at the first
 * call of the burst instead.
 */
export function cancelableDebounce<This, Args extends unknown[], Result>(
  run: (this: This, ...args: Args) => Result,
  wait?: number,
  immediate = false,
): Debounced<This, Args, Result> {
  let timer: number | undefined;
  let result: Result | undefined;
  const cancel = () => {
    window.clearTimeout(timer);
    timer = undefined;
  };
  function debounced(this: This, ...args: Args): Result | undefined {
    const quiet = timer === undefined;
    cancel();
    timer = window.setTimeout(() => {
      timer = undefined;
      if (!immediate) result = run.apply(this, args);
    }, wait);
    if (immediate && quiet) result = run.apply(this, args);
    return result;
  }
  return Object.assign(debounced, { cancel });
}

/** Deep equality; the context that the server adds to its answers doesn't count. */
export function equals(first: unknown, second: unknown): boolean {
  if (first === second) return true;
  if (!isObject(first) || !isObject(second) || first.constructor !== second.constructor) return false;
  if (first instanceof Date) return first.getTime() === Number(second);
  const names = memberNames(first);
  return (
    names.length === memberNames(second).length &&
    names.every((name) => Object.hasOwn(second, name) && equals(first[name], second[name]))
  );
}

function isObject(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null;
}

function memberNames(record: object): string[] {
  return Object.keys(record).filter((name) => name !== '@context');
}

/** Whether a value is a whole number; one read from an address is a text. */
export function isInteger(value: unknown): boolean {
  return Number.isInteger(value) || (typeof value === 'string' && /^-?\d+$/.test(value));
}

// Text fields and display

type TextField = JQuery<HTMLInputElement | HTMLTextAreaElement>;

export function getCaretPosition(field?: TextField): number {
  return field?.[0]?.selectionStart ?? 0;
}

/** Puts the caret at an offset and answers it, or 0 without a field. */
export function setCaretPosition(field: TextField | undefined, offset: number): number {
  const input = field?.[0];
  if (!input) return 0;
  input.setSelectionRange(offset, offset);
  return offset;
}

export function showFullScreen(element?: Element | null): void {
  if (document.fullscreenEnabled) element?.requestFullscreen().catch(console.warn);
}

/** Adds a value to the filter of that name, or takes it out. */
export function toggleStringFilter(
  filters: Record<string, string | string[]>,
  key: string,
  value: string,
): void {
  const values = [filters[key] ?? []].flat();
  const others = values.filter((entry) => entry !== value);
  if (others.length === values.length) filters[key] = [...values, value];
  else if (others.length > 0) filters[key] = others;
  else delete filters[key];
}

export function createCustomEvent<T>(type: string, detail?: T, bubbles = false): CustomEvent<T> {
  return new CustomEvent(type, { detail, bubbles });
}

export function mountComponent(element: Element, component: Pick<ComponentHandle, 'mount'>): void {
  component.mount(element);
}

/** Dark enough for white text. */
const COLORS = [
  'b23b3b',
  'a84a1f',
  '8a5a00',
  '5c6b12',
  '2f7336',
  '147062',
  '0f6e8c',
  '2a62b8',
  '5450b8',
  '7a44a8',
  '9c3a86',
  '5d6470',
];

const STOCK_IMAGES = 8;

/** A number below `count` that is always the same for an id, and spreads ids evenly. */
function pickById(id: string | number, count: number): number {
  let hash = 0;
  for (const character of String(id)) hash = (hash * 31 + character.codePointAt(0)!) % 1_000_003;
  return hash % count;
}

/** A colour that stays the same for an id, without "#". */
export function getRandomColorById(id: string | number): string {
  return COLORS[pickById(id, COLORS.length)]!;
}

/** The picture of something that has none of its own. */
export function getRandomImageById(id: string | number): string {
  return getVelquorUrl(`corvex/assets/img/stock/${pickById(id, STOCK_IMAGES) + 1}.svg`);
}

// Formats

/** What a format takes: texts that read as numbers count as such, other values come back as they are. */
export type FormatValue = number | string | null | undefined;

export interface PercentageFormat {
  value?: FormatValue;
  /** Left out when only zeros would follow the point. */
  nbDecimals?: number;
}

export interface NumberFormat extends PercentageFormat {
  /** Stands between groups of three digits. */
  separator?: string;
  /** Writes thousands as K and millions as M. */
  shortVersion?: boolean;
}

export interface CategoryFormat<T> {
  value: T;
  length: number;
}

const SHORT_UNITS = [
  { size: 1_000_000, letter: 'M' },
  { size: 1000, letter: 'K' },
];

function readNumber(value: FormatValue): number | undefined {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof number === 'number' && !Number.isNaN(number) ? number : undefined;
}

function round(value: number, decimals = 0): string {
  const text = value.toFixed(decimals);
  return Number.isInteger(Number(text)) ? value.toFixed(0) : text;
}

function groupDigits(number: string, separator: string): string {
  const [whole, ...decimals] = number.split('.');
  return [whole!.replace(/\B(?=(\d{3})+$)/g, () => separator), ...decimals].join('.');
}

export function formatStandardNumber(options: NumberFormat): FormatValue {
  const { value, separator = ' ', shortVersion, nbDecimals } = options;
  const number = readNumber(value);
  if (number === undefined) return value;
  if (number <= 0) return `${number} `;
  const unit = shortVersion && SHORT_UNITS.find(({ size }) => number >= size);
  if (unit) return `${groupDigits(round(number / unit.size, nbDecimals), separator)} ${unit.letter}`;
  return number > 999 ? `${groupDigits(String(number), separator)} ` : number;
}

export function formatPercentage({ value, nbDecimals }: PercentageFormat): FormatValue {
  const number = readNumber(value);
  return number === undefined ? value : `${round(number, nbDecimals)}%`;
}

export function formatCurrency(value: FormatValue, separator?: string, shortVersion?: boolean): FormatValue {
  if (readNumber(value) === undefined) return value;
  // Without a decimal, neighbouring steps of an axis would read the same.
  return `${formatStandardNumber({ value, separator, shortVersion, nbDecimals: 1 })}$`;
}

export function pad(number: number): string {
  return String(number).padStart(2, '0');
}

export function toHHMMSS(duration: number): string {
  const seconds = Math.floor(duration);
  return [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60].map(pad).join(':');
}

export function formatCategoryName<T>({ value, length }: CategoryFormat<T>): T | string {
  return typeof value === 'string' && value.length >= length ? `${value.slice(0, length)}...` : value;
}

const FOLDED_LETTERS: [RegExp, string][] = [
  [/[àâä]/gi, 'a'],
  [/[éèêë]/gi, 'e'],
  [/[îï]/gi, 'i'],
  [/[ôö]/gi, 'o'],
  [/[ŷÿ]/gi, 'y'],
  [/ù/gi, 'u'],
  [/ç/gi, 'c'],
  [/ñ/gi, 'n'],
  [/\s/g, '_'],
];

/** A name for a downloaded file, without letters and blanks that some systems refuse. */
export function formatFileName(fileName: string, extension: string): string {
  const name = FOLDED_LETTERS.reduce((text, [letters, plain]) => text.replace(letters, plain), fileName);
  return `${name}.${extension}`;
}

export function capitalize(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1);
}

// Scrolling of classic pages

function scrollingParent(element: Element): Element | undefined {
  let parent = element.parentElement;
  while (parent && !/auto|scroll/.test(getComputedStyle(parent).overflowY)) parent = parent.parentElement;
  return parent ?? undefined;
}

/** Scrolls the pane around an element to it, or to an offset of the pane. */
export function korvaneSmoothScroll(element: HTMLElement, margin = 0, offset?: number): void {
  const top = (offset || element.offsetTop) - margin;
  scrollingParent(element)?.scrollTo({ top, behavior: 'smooth' });
}

declare module '@/message-channels' {
  interface UiNotifications {
    /** Tells the user in a snack bar that something failed. */
    'notice:error'(message: string): void;
  }
}

// Classic pages and the charts' format texts call these by name, on any number or text.

declare global {
  interface Window {
    pad: typeof pad;
    korvaneSmoothScroll: typeof korvaneSmoothScroll;
  }
  interface Number {
    formatStandardNumber(options: NumberFormat): FormatValue;
    formatPercentage(options: PercentageFormat): FormatValue;
    formatCurrency(value: FormatValue, separator?: string, shortVersion?: boolean): FormatValue;
    toHHMMSS(): string;
  }
  interface String {
    formatCategoryName<T>(options: CategoryFormat<T>): T | string;
    formatFileName(fileName: string, extension: string): string;
    capitalize(): string;
  }
}

Object.assign(window, { pad, korvaneSmoothScroll });

Object.assign(Number.prototype, {
  formatStandardNumber,
  formatPercentage(this: number, { value, nbDecimals }: PercentageFormat) {
    return formatPercentage({ value: value || Number(this), nbDecimals });
  },
  formatCurrency,
  toHHMMSS(this: number) {
    return toHHMMSS(Number(this));
  },
});

Object.assign(String.prototype, {
  formatCategoryName,
  formatFileName,
  capitalize(this: string) {
    return capitalize(String(this));
  },
});
