import { Consts } from '@/consts';
import type Newsletter from '@/corvex/models/newsletter.model';
import { getConfig } from '@/lib/helpers/helpers';
import { isTranslationModeActivated } from '@/lib/helpers/helpers-rights';
import { Collection, type DeepModel, type Id } from '@/lib/mvc';
import { getContextFieldDef, type FormContext } from '@/ui/form/context';
import type { Violation } from '@/lib/server';
import { t } from '@/lib/i18n';

/* What a newsletter is edited as, and which fields that asks for. */

/** A scheduled newsletter has none. */
export type NewsletterMode = (typeof Consts)[Extract<keyof typeof Consts, `NEWSLETTER_MODE_${string}`>];

export const BASKET_FREQUENCY = 100;

/** The records that hold settings of the platform are told apart by their schedule code. */
const SETTINGS_CODES = new Map<NewsletterMode | undefined, number>([
  [Consts.NEWSLETTER_MODE_DIGEST, Consts.NEWSLETTER_SCHEDULE_DIGEST],
  [Consts.NEWSLETTER_MODE_ADVANCED_RECOMMENDATION, Consts.NEWSLETTER_SCHEDULE_ADVANCED_RECOMMENDATION],
  [Consts.NEWSLETTER_MODE_PDF_TEMPLATE, Consts.NEWSLETTER_SCHEDULE_PDF_TEMPLATE],
]);

/** The code with which a mode saves, whatever the form holds. */
export const forcedFrequency = (mode?: NewsletterMode): number | undefined => SETTINGS_CODES.get(mode);

/** Whether a user may give a newsletter this code. */
export const isOfferedFrequency = (code: unknown): boolean =>
  ![Consts.NEWSLETTER_SCHEDULE_MANUAL, ...SETTINGS_CODES.values()].includes(Number(code));

export function modeOfOpener({
  basketId,
  docList,
}: {
  basketId?: Id;
  docList?: string;
}): NewsletterMode | undefined {
  if (basketId) return Consts.NEWSLETTER_MODE_BASKET;
  return docList ? Consts.NEWSLETTER_MODE_INSTANT : undefined;
}

export function deriveMode(newsletter: Newsletter, asked?: NewsletterMode): NewsletterMode | undefined {
  const code = Number(newsletter.get('frequency'));
  if (isBasketMode(code, asked)) return asked;
  if (code === Consts.NEWSLETTER_SCHEDULE_MANUAL && !newsletter.isNew()) return Consts.NEWSLETTER_MODE_BASKET;
  return [...SETTINGS_CODES].find(([, own]) => own === code)?.[0] ?? asked;
}

export const isBasketMode = (frequency: unknown, mode?: NewsletterMode): boolean =>
  Number(frequency) === BASKET_FREQUENCY || mode === Consts.NEWSLETTER_MODE_BASKET;

/** Whether it goes out by itself. */
export const hasSchedule = (code: unknown): boolean => Number(code) >= 1 && Number(code) <= 8;

/**
 * Makes a working copy of what its editor was opened as. A newsletter that was opened from its basket sends what that
 * holds. If it has a schedule, it keeps it: what the basket holds then goes out beside that.
 */
export function openAs(copy: DeepModel, mode?: NewsletterMode): void {
  const frequency: unknown = copy.get('frequency');
  const isBasket = isBasketMode(frequency, mode);
  const keepsSchedule = isBasket && !copy.isNew() && hasSchedule(frequency);
  copy.set({ keepsSchedule, ...(isBasket && !keepsSchedule && { frequency: BASKET_FREQUENCY }) });
}

/** Whether a schedule goes on beside what the editor sends: its user may end it, and take that back. */
export const isBesideSchedule = (copy: DeepModel): boolean =>
  copy.get('keepsSchedule') === true && hasSchedule(copy.get('frequency'));

/** The code by which the server finds what a sending holds. */
export const sendingCode = (copy: DeepModel): unknown =>
  isBesideSchedule(copy) ? BASKET_FREQUENCY : copy.get('frequency');

export const hasHashtags = (): boolean => getConfig('tags.hasHashtags');

const ORDER = 'presentation.orderby';

/** The order in which the basket itself holds its articles. */
export const BY_HAND = 'custom';

/** What can be chosen in a mode: the documents of an instant mail have no basket in which they could be moved. */
export function contextFor(mode: NewsletterMode | undefined, context: FormContext): FormContext {
  const order = getContextFieldDef(ORDER, context);
  if (mode !== Consts.NEWSLETTER_MODE_INSTANT || !order) return context;
  const { [BY_HAND]: _byHand, ...choices } = order.choices ?? {};
  return { ...context, [ORDER]: { ...order, choices } };
}

export const GENERAL_FIELDS = ['name', 'owners', 'sendMode', 'frequency', ORDER];

export const scheduleFields = (): string[] => [
  'frequency',
  'frequencyHour',
  'frequencyDay',
  'lastSend',
  'nextSend',
  'rubriques',
  'status',
  'docType',
  'query',
  hasHashtags() ? 'hashtagsQuery' : 'tagValues',
];

export const inPresentation = (names: readonly string[]): string[] =>
  names.map((name) => `presentation.${name}`);

/** What each article can show. */
export const DISPLAY_FIELDS = inPresentation(
  [
    'qivrank',
    'author',
    'comment',
    'date_article',
    'date_capitalize',
    'date_publish',
    'domain',
    'extern_url',
    'images',
    'link_to_qiv',
    'mood',
    'nb_comments',
    'relevance',
    'section',
    'hashtags',
    'source',
    'truth',
    'joinedFilesLinks',
    'attachedDocsLinks',
  ].map((name) => `display_${name}`),
);

export const PRESENTATION_FIELDS = [
  ...DISPLAY_FIELDS,
  ...inPresentation([
    'header_title',
    'footer_title',
    'header_logo',
    'mode',
    'nb_car_art',
    'order_direction',
    'orderby',
    'template_source',
    'skin_source',
    'use_only_extern_url',
    'editMode_for_links',
    'manual_summary',
    'summary_type',
    'summary_categories',
    'summary_hashtags',
    'summary_parent_mode',
    'recommendation_message',
    'custom_variables',
  ]),
];

export const languageFields = (): string[] =>
  isTranslationModeActivated() ? ['presentation.i18n_lang'] : [];

export const presentationFields = (context?: FormContext): string[] => [
  ...PRESENTATION_FIELDS,
  ...languageFields(),
  ...['presentation.exportMode'].filter((name) => getContextFieldDef(name, context)),
];

export const addressFields = (mode?: NewsletterMode): string[] => [
  'presentation.send_as',
  'presentation.reply_to',
  'subscribePermalink',
  ...(forcedFrequency(mode) ? [] : ['programmation.dest_ext']),
];

const SENT_AS_IDS = new Set(['owners', 'rubriques', 'tagValues']);

/** Forms leave lists of models, of records or of ids in a working copy. */
function idsOf(value: unknown): Id[] {
  const items = (value instanceof Collection ? value.models : [value ?? []].flat()) as (Id | { id: Id })[];
  return items.map((item) => (typeof item === 'object' ? item.id : item));
}

/** What a form makes of a setting that was never made, and that counts as off. */
const isUnset = (value: unknown): boolean =>
  value === false ||
  (Array.isArray(value) && value.length === 0) ||
  (typeof value === 'object' && value !== null && Object.values(value).every(isUnset));

/** Some fields of a working copy as the server takes them. */
export function valuesToSave(newsletter: DeepModel, names: readonly string[]): Record<string, unknown> {
  const saved = newsletter.originalModel?.get('presentation') as Record<string, unknown> | undefined;
  // Not the layout: where a newsletter doesn't speak of that, its template does, and "off" is a choice.
  const isUnmade = (name: string) =>
    !newsletter.isNew() &&
    PRESENTATION_FIELDS.includes(name) &&
    saved?.[name.replace('presentation.', '')] === undefined;
  const read = (name: string) => {
    const value: unknown = newsletter.get(name);
    if (SENT_AS_IDS.has(name)) return idsOf(value);
    return isUnmade(name) && isUnset(value) ? undefined : value;
  };
  return Object.fromEntries(names.map((name) => [name, read(name)]));
}

/** What is said at the recipients when a newsletter is to go out to nobody, subscribers included. */
export function findMissingRecipients(newsletter: Newsletter | DeepModel, outside?: number): Violation[] {
  const get = (name: string): unknown => (newsletter as DeepModel).get(name);
  const listed = get('programmation.dest_ext') as readonly unknown[] | undefined;
  const subscribers = get('subscribersList') as readonly unknown[] | undefined;
  if ((outside ?? listed?.length) || subscribers?.length || Number(get('subscribersCount') ?? 0) > 0)
    return [];
  return [{ propertyPath: 'programmation.dest_ext', message: t('korvane:newsletter-wizard.no-recipients') }];
}
