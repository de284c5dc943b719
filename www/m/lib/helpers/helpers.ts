import App, { type QivConfig } from '@/app';
import { Consts } from '@/consts';
import { t } from '@/lib/i18n';
import { $ } from '@/lib/mvc';
import { isPhoneApp } from '@/lib/phone-bridge';
import { tellSignedOut } from '@/lib/quietly';
import { reasonOf } from '@/lib/server';
import {
  settingDefaults,
  type ServerConfig,
  type SettingDefault,
  type SettingPath,
} from '@/lib/server-config';
import type { ComponentHandle } from '@/lib/vue';
import { uiChannel } from '@/message-channels';
import './formats';
import { decodeText, getQivRestUrl, getVelquorUrl } from '@/lib/helpers-urls';

// Configuration

export function getDefaultConfigValue(path: string): unknown {
  return (settingDefaults as Record<string, unknown>)[path] ?? false;
}

/** The server's setting at a dotted path. Without a default of the caller, the setting's own one stands in. */
export function getConfig<Path extends SettingPath>(path: Path): ServerConfig[Path] | SettingDefault<Path>;
export function getConfig<Path extends SettingPath>(
  path: Path,
  fallback: ServerConfig[Path],
): ServerConfig[Path];
export function getConfig<Path extends SettingPath, Fallback>(
  path: Path,
  fallback: Fallback,
): ServerConfig[Path] | Fallback;
export function getConfig(path: string, ...given: [fallback?: unknown]): unknown {
  let value: unknown = App.qivConfig;
  for (const key of path.split('.')) value = (value as QivConfig | null | undefined)?.[key];
  if (value !== undefined) return value;
  return given.length > 0 ? given[0] : getDefaultConfigValue(path);
}

/** The server's configuration, fetched when the page has started without it. It may be empty. */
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

export function getFirstExportInstance(sectionName: 'sharepoint_servers'): ExportInstance | undefined {
  return Object.values(getConfig(sectionName, {}))[0];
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

/** Preferences count at once; what is refused is taken back. */
function sendPrefs(list: UserPreference[], async = true): JQuery.jqXHR {
  const undo = list.map(writePreference);
  const request = $.ajax({
    url: getQivRestUrl('/users/set-preference'),
    method: 'POST',
    contentType: 'application/json',
    data: JSON.stringify(list),
    dataType: 'text',
    async,
  });
  return request.fail(() => {
    for (const takeBack of undo.reverse()) takeBack();
  });
}

/** Saves preferences; the page waits for the server when `asynchronous` is false. What is refused is told. */
export function saveUserPrefs(
  preferences: UserPreference | UserPreference[],
  asynchronous = true,
): PromiseLike<unknown> {
  return sendPrefs([preferences].flat(), asynchronous).fail((response) => {
    if (!tellSignedOut(response))
      uiChannel.trigger('notice:error', reasonOf(response) || t('main:user-preferences.save-failed'));
  });
}

/**
 * Keeps by what the page goes on, such as a search. The server has it before the next request; what it refuses to keep for
 * the next visit still holds for this one.
 */
export function keepUserPrefs(preferences: UserPreference[]): void {
  sendPrefs(preferences, false).fail(() => preferences.forEach(writePreference));
}

export function saveUserPref(name: string, value: unknown): void {
  void saveUserPrefs({ category: 'global', name, value });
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

/** Tells the platform which application to open at the next sign-in. Nobody has asked for it: a failure isn't told. */
export function setCurrentAppInPrefs(): void {
  const code = REMEMBERED_APPS[APP_NAME];
  if (!code || isPhoneApp() || getConfig('global.current_app') === code) return;
  void sendPrefs([{ category: 'global', name: 'current_app', value: code }]);
}

// Application and page

/** The running application's code, or an empty text for one that has none of its own. @public */
export function getAppCode(): string {
  return APP_CODES[APP_NAME] ?? '';
}

/** The parameters of a query text that begins with "?"; by default the page's own. @public */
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

/** The window of a frame, through which the page reaches the application in it. @public */
export function getIframeContext(frameId: string): (Window & typeof globalThis) | undefined {
  const frame = document.getElementById(frameId) as HTMLIFrameElement | null;
  return (frame?.contentWindow as (Window & typeof globalThis) | null) ?? undefined;
}

// Timing and comparison

export interface Debounced<This, Args extends unknown[], Result> {
  (this: This, ...args: Args): Result | undefined;
  /** Drops the pending call, and answers whether there was one. */
  cancel(): boolean;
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
    const isPending = timer !== undefined;
    window.clearTimeout(timer);
    timer = undefined;
    return isPending;
  };
  function debounced(this: This, ...args: Args): Result | undefined {
    const quiet = !cancel();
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

/** @public */
export function getCaretPosition(field?: TextField): number {
  return field?.[0]?.selectionStart ?? 0;
}

/** Puts the caret at an offset and answers it, or 0 without a field. @public */
export function setCaretPosition(field: TextField | undefined, offset: number): number {
  const input = field?.[0];
  if (!input) return 0;
  input.setSelectionRange(offset, offset);
  return offset;
}

export function showFullScreen(element?: Element | null): void {
  if (document.fullscreenEnabled) element?.requestFullscreen().catch(console.warn);
}

/** Adds a value to the filter of that name, or takes it out. @public */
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

/** Dark enough for white text, and in the order of the sections, whose pictures have the same tones. */
const COLORS = [
  '0f7b6c',
  '1f5fbf',
  'b3385b',
  '577619',
  '7a5c00',
  '5b3fa8',
  'a34a1c',
  '4a6572',
  '15769c',
  '34408f',
  'b0457a',
  '5f5f5f',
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
  const number = Number(id);
  const index = number > 0 ? Math.floor(number - 1) % COLORS.length : pickById(id, COLORS.length);
  return COLORS[index]!;
}

/** The picture of something that has none of its own. */
export function getRandomImageById(id: string | number): string {
  return getVelquorUrl(`corvex/assets/img/stock/${pickById(id, STOCK_IMAGES) + 1}.svg`);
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

declare module '@/lib/server-config' {
  interface ServerConfig {
    /** The application that opens at the next sign-in. */
    'global.current_app': string;
    sharepoint_servers: Record<string, ExportInstance>;
    [label: `sharepoint_servers.${string}.label`]: string;
  }
}

declare module '@/message-channels' {
  interface UiNotifications {
    /** Tells the user in a snack bar that something failed. */
    'notice:error'(message: string): void;
  }
}

// Classic pages call it by name.

declare global {
  interface Window {
    korvaneSmoothScroll: typeof korvaneSmoothScroll;
  }
}

Object.assign(window, { korvaneSmoothScroll });
