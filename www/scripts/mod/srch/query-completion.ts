/* Completes "#hashtag", "!list" and "alias?" in the query fields of the server's pages. */
import { ownerOf } from '@classic/shell/owner';
import { settings } from '@classic/shell/settings';
import { ask } from '@/lib/server';
import { getQivRestUrl } from '@/lib/helpers-urls';
import Suggestions from '@/ui/core/suggestions';

type Field = HTMLInputElement | HTMLTextAreaElement;
type Item = string | { value: string };

/**
 * One way of marking a word. The pattern takes the mark off for the search, and write puts it back
 * on a suggestion.
 */
interface Kind {
  resource: string;
  /** A word of this kind; its group is what is searched for. */
  word: RegExp;
  write(value: string): string;
}

const HASHTAG: Kind = { resource: '/hashtags', word: /^#(.+)$/, write: (value) => `#${value}` };
const LIST: Kind = { resource: '/kdb/lists', word: /^!(.+)$/, write: (value) => `!${value}` };
const ALIAS: Kind = { resource: '/kdb/alias', word: /^(.+)\?$/, write: (value) => `${value}?` };

/**
 * The first rule whose selector fits a field applies to it, and within a rule the first kind that
 * fits the word: "#a?" in the first field is a hashtag and not an alias.
 */
const FIELDS = [
  { selector: '#req, input[name="req"]', kinds: [HASHTAG, LIST, ALIAS] },
  { selector: '.autocomplete-rules-condition', kinds: [LIST, ALIAS] },
  { selector: '#containing, textarea[name="weak"]', kinds: [LIST, ALIAS], width: 300 },
];

/**
 * Takes what follows the last space or line break, so "news #a" gives "#a". It also matches
 * nothing at all, after a final space, and therefore never fails.
 */
const LAST_WORD = /[^ \r\n]*$/;
/**
 * Fields that already have their suggestions. Held weakly, so that it doesn't keep removed fields
 * in memory.
 */
const completed = new WeakSet<Field>();

/**
 * Resolves to undefined without asking the server when the last word has no mark.
 */
async function suggest(text: string, kinds: Kind[]): Promise<string[] | undefined> {
  const [word] = LAST_WORD.exec(text)!;
  const kind = kinds.find((one) => one.word.test(word));
  if (!kind) return undefined;
  const data = { q: kind.word.exec(word)![1], mod: settings.CURRENT_MODULE ?? '' };
  const answer = await ask<Item[] | { 'hydra:member': Item[] }>(getQivRestUrl(kind.resource), { data });
  // The list comes bare or under the hydra key, and its items as texts or as records with a value.
  // They are sorted with their marks on, ignoring case.
  return (Array.isArray(answer) ? answer : answer['hydra:member'])
    .map((item) => kind.write(typeof item === 'string' ? item : item.value))
    .toSorted((one, other) => one.toLowerCase().localeCompare(other.toLowerCase()));
}

function complete(field: EventTarget | null): void {
  if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement)) return;
  const rule = FIELDS.find(({ selector }) => field.matches(selector));
  // The focus returns to a field many times, and each time would otherwise add another set of
  // suggestions.
  if (!rule || completed.has(field)) return;
  completed.add(field);
  const suggestions = new Suggestions<string>(field, {
    width: rule.width,
    search: (text) => suggest(text, rule.kinds),
    labelOf: String,
    pick(suggestion) {
      // Replaces the last word and leaves the text before it. The replacement is a function
      // because a "$&" in a plain string would be read as a pattern. The space at the end lets the
      // next word begin.
      field.value = field.value.replace(LAST_WORD, () => `${suggestion} `);
    },
  });
  // The suggestions end with the owner of the field.
  ownerOf(field).onEnd(() => suggestions.destroy());
}

/** For the fields of the page, and all that come later. */
export function completeQueryFields(): void {
  document.addEventListener('focusin', ({ target }) => complete(target));
  // A field focused before this call sends no further focusin, so it is taken up at once.
  complete(document.activeElement);
}
