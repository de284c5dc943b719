/*
 * Reads the members of a newsletter from a request and decides whether the result can be kept.
 * NEWSLETTER_FIELDS holds one reader per member; withDraft runs those whose member the request has
 * and lays the values over the saved newsletter, and checkNewsletter weighs a complete newsletter
 * against the tables. The check compares with the stored row, so it has to run before new values
 * are written there: afterwards nothing would count as changed.
 */
import { Consts } from '@/consts';
import type { Call } from '../core/call';
import type { Data } from '../core/data';
import { choice, Fault, flag, json, listOf, many, number, readId, text, type Field } from '../core/fields';
import { asText, isRecord } from '../core/form';
import { gone, invalid } from '../core/refusal';
import { words, type Words } from '../core/words';
import type { Newsletter } from '../data/newsletters';
import { deletedGroup } from '../domain/recipients';

export const EMAIL_LIMIT = 1000;
const EMAIL = /^[^\s@,;]+@[^\s@,;.]+(\.[^\s@,;.]+)+$/;

const record: Field<Record<string, unknown>> = (value) => (isRecord(value) ? value : {});

export const NEWSLETTER_FIELDS = {
  name: text({ required: true }),
  owners: many('users'),
  isActivated: flag(),
  sendMode: choice('mail', 'single'),
  // 0: nobody has said yet when it goes out.
  frequency: number({ min: 0, max: Consts.NEWSLETTER_SCHEDULE_PDF_TEMPLATE }),
  frequencyHour: number({ min: 0, max: 23 }),
  frequencyDay: number({ min: 0, max: 6 }),
  // Null counts as 0, which stands for no sending so far.
  lastSend: (value: unknown, data: Data) => number({ min: 0 })(value ?? 0, data),
  query: text({ max: 5000 }),
  hashtagsQuery: text({ max: 5000 }),
  tagValues: listOf(readId),
  docType: text(),
  // Previews send a list of one.
  status: (value: unknown, data: Data) => text()([value].flat()[0], data) || 'all',
  rubriques: many('rubriques'),
  dashboards: many('dashboards'),
  presentation: record,
  template_configuration: json<Record<string, unknown>>(),
  skin_configuration: record,
  // Builds a new object with dest_ext alone, so other members sent along are dropped. Being new,
  // it is never identical to the stored one, which is how checkNewsletter knows that recipients
  // were sent.
  programmation: (value: unknown, data: Data) => ({
    dest_ext: listOf(text())(record(value, data).dest_ext, data),
  }),
};

/** The newsletter with the values of the request, as far as they can be read: a draft needn't be complete. */
export function withDraft(saved: Newsletter, { body, data }: Call): Newsletter {
  // A copy, since the loop replaces members and the saved newsletter must stay as it is.
  const draft = { ...saved };
  for (const [member, read] of Object.entries(NEWSLETTER_FIELDS)) {
    try {
      // The reader runs before the assignment, so one that throws leaves the saved value in place.
      if (member in body) Object.assign(draft, { [member]: read(body[member], data) });
    } catch (error) {
      if (!(error instanceof Fault)) throw error;
    }
  }
  // Merged one level deep: a saved {a: 1, b: 2} with a sent {b: 3} gives {a: 1, b: 3}. Other
  // nested members are replaced whole.
  return { ...draft, presentation: { ...saved.presentation, ...draft.presentation } };
}

/** A group counts by its members of today. */
function countRecipients({ subscribers, programmation }: Newsletter, { table }: Call): number {
  // With 2 subscribers, a group of 3 contacts and one single address this gives 2 + 3 + 1 = 6.
  // Someone who is in two groups counts twice.
  return programmation.dest_ext.reduce((count, reference) => {
    const [kind, id = ''] = reference.split(':');
    const members = () => table('addressbook-contacts').filter(({ groups }) => groups.includes(id)).length;
    return count + (kind === 'AddressbookGroup' ? members() : 1);
  }, subscribers.length);
}

/** Refuses a newsletter that can't be kept, naming nested members by their whole path. */
export function checkNewsletter(newsletter: Newsletter, call: Call): object {
  const { id, name, owners, presentation, programmation } = newsletter;
  const replyTo = asText(presentation.reply_to);
  // A newsletter without a stored row has nothing to compare with, so what its presentation sets
  // counts as changed.
  const isChanged = (member: string) =>
    member in presentation &&
    presentation[member] !== call.table('newsletters').get(id)?.presentation[member];
  // A template or skin that was deleted after it had been chosen doesn't block saving; only a new
  // choice of it does. An empty value chooses none and passes.
  const isGone = (table: 'newsletter-templates' | 'newsletter-skins', member: string) =>
    isChanged(member) &&
    Boolean(presentation[member]) &&
    !call.table(table).get(asText(presentation[member]));
  // Those that stood there before are told when it is sent.
  const deletedGroups =
    programmation === call.table('newsletters').get(id)?.programmation
      ? []
      : programmation.dest_ext.flatMap((recipient) => deletedGroup(recipient, call) ?? []);
  // The instant name may be shared by several newsletters. The comparison of ids lets a newsletter
  // keep its own name.
  const isTaken =
    name !== Consts.NEWSLETTER_MODE_INSTANT &&
    call
      .table('newsletters')
      .all()
      .some((other) => other.id !== id && other.name === name);
  // Keyed by the path of the member at fault; false means that it passed. Deleted groups are named
  // before the count is looked at, and exactly EMAIL_LIMIT recipients still pass.
  const faults: Record<string, Words | false> = {
    name: isTaken && words('Another newsletter has this name.', 'Une autre newsletter porte ce nom.'),
    owners:
      owners.length === 0 &&
      words('A newsletter needs an owner.', 'Une newsletter a besoin d’un propriétaire.'),
    'presentation.template_source':
      isGone('newsletter-templates', 'template_source') &&
      words('This template does not exist any more.', 'Ce modèle n’existe plus.'),
    'presentation.skin_source':
      isGone('newsletter-skins', 'skin_source') &&
      words('This skin does not exist any more.', 'Cet habillage n’existe plus.'),
    'presentation.reply_to':
      replyTo !== '' &&
      !EMAIL.test(replyTo) &&
      words('This is no e-mail address.', 'Ceci n’est pas une adresse e-mail.'),
    'programmation.dest_ext':
      deletedGroups.length > 0
        ? gone(deletedGroups)
        : countRecipients(newsletter, call) > EMAIL_LIMIT &&
          words(
            `At most ${EMAIL_LIMIT} people can get it.`,
            `${EMAIL_LIMIT} personnes au plus peuvent la recevoir.`,
          ),
  };
  // All faults go into one refusal, so that a form can mark them together.
  const violations = Object.entries(faults).flatMap(([propertyPath, message]) =>
    message ? { propertyPath, message } : [],
  );
  if (violations.length > 0) throw invalid(violations);
  return {};
}
