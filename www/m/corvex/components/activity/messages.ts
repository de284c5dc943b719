import type { ActivityEntry } from '@/corvex/models/activity-log.model';
import type User from '@/corvex/models/user.model';
import { t, textExists } from '@/lib/i18n';

/** A sentence whose text has places for values: "[[user]] has added [[topicName]]". */
export interface ActivityMessage {
  user: User | null;
  i18nKey: string;
  i18nData: Record<string, unknown>;
}

export type MessagePart =
  | { kind: 'text' | 'strong'; text: string }
  | { kind: 'link'; text: string; tokenName: string; tokenId: unknown }
  | { kind: 'list'; texts: string[] };

const PARTS = /\[\[(\w+)\]\]|\[?[^[]+/g;
const STRONG = new Set(['scenarioName', 'sourceLabel', 'sourcekey']);
/** They name pages, which have ids of their own. */
const PAGES = new Set(['widgetName', 'topicName']);

const textOf = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : '';

/** Cuts a message's text at its places, and fills these. */
export function partsOf(
  { user, i18nKey, i18nData }: ActivityMessage,
  isValidElement: (tokenName: string, tokenId: unknown) => boolean,
): MessagePart[] {
  return [...t(i18nKey).matchAll(PARTS)].map(([text, token]): MessagePart => {
    if (!token) return { kind: 'text', text };
    const value = i18nData[token];
    if (token === 'user') return { kind: 'strong', text: user?.get('presentationName') ?? '' };
    if (STRONG.has(token)) return { kind: 'strong', text: textOf(value) };
    if (token === 'mergedDocs') {
      return { kind: 'list', texts: ((value ?? []) as { title: string }[]).map(({ title }) => title) };
    }
    const tokenId = i18nData[`${token}-id`];
    return PAGES.has(token) && isValidElement('dashboard', tokenId)
      ? { kind: 'link', text: textOf(value), tokenName: 'dashboard', tokenId }
      : { kind: 'text', text: textOf(value) };
  });
}

/** Names longer than this are cut. */
const CHARS_LIMIT = 40;

const shorten = (value: unknown): unknown =>
  typeof value === 'string' && value.length > CHARS_LIMIT ? `${value.slice(0, CHARS_LIMIT - 1)}…` : value;

/** What one entry says. An action that nobody has written a sentence for is told in general. */
export function getLogLabels(user: User | null, { action, ...values }: ActivityEntry): ActivityMessage[] {
  const key = `main:activity.actions.${action}`;
  const data = Object.fromEntries(Object.entries(values).map(([name, value]) => [name, shorten(value)]));
  const { status } = values;
  if (typeof status === 'string') {
    const label = `diff:diff_${status}`;
    data.status = textExists(label) ? t(label) : status;
  }
  return [{ user, i18nKey: textExists(key) ? key : 'main:activity.actions.other', i18nData: data }];
}
