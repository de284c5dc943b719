/*
 * Describes the form in which a newsletter is edited: for each value, the kind of input, its title
 * in two languages and its choices. The descriptions form a constant table whose keys are flat
 * names, with a dot where the value sits inside a part of the newsletter. On each call, a blank
 * newsletter is flattened to the same names and its values are joined to the descriptions. A key
 * therefore has to be spelled alike on both sides for its value to arrive.
 */
import { Consts } from '@/consts';
import type { FormField } from '../core/context';
import { words, type Words } from '../core/words';
import { blankNewsletter, BASKET_FREQUENCY } from './newsletters';
import { DOCUMENT_STATUSES } from './types';

/**
 * Labels by the value that is stored as the frequency. The last five keys are computed from
 * constants, and a constant equal to an earlier key would replace its label. Keys that are whole
 * numbers are listed in ascending order whatever their place here, so moving a line does not move
 * the choice.
 */
const FREQUENCIES: Record<string, Words> = {
  1: words('Every 15 minutes', 'Toutes les 15 minutes'),
  2: words('Every hour', 'Toutes les heures'),
  3: words('Every 2 hours', 'Toutes les 2 heures'),
  4: words('Every 4 hours', 'Toutes les 4 heures'),
  5: words('Every day', 'Tous les jours'),
  6: words('Every week', 'Toutes les semaines'),
  7: words('Every two weeks', 'Toutes les deux semaines'),
  8: words('Every four weeks', 'Toutes les quatre semaines'),
  [BASKET_FREQUENCY]: words('By hand, from a basket', 'À la main, depuis un panier'),
  [Consts.NEWSLETTER_SCHEDULE_MANUAL]: words('By hand', 'À la main'),
  [Consts.NEWSLETTER_SCHEDULE_DIGEST]: words('Digest', 'Résumé personnel'),
  [Consts.NEWSLETTER_SCHEDULE_ADVANCED_RECOMMENDATION]: words('Recommendation', 'Recommandation'),
  [Consts.NEWSLETTER_SCHEDULE_PDF_TEMPLATE]: words('PDF template', 'Modèle PDF'),
};
/**
 * The position is the stored value: Sunday is 0 and Saturday 6, as with getDay of Date. Starting
 * the list on Monday would change the meaning of the days.
 */
const DAYS = [
  words('Sunday', 'Dimanche'),
  words('Monday', 'Lundi'),
  words('Tuesday', 'Mardi'),
  words('Wednesday', 'Mercredi'),
  words('Thursday', 'Jeudi'),
  words('Friday', 'Vendredi'),
  words('Saturday', 'Samedi'),
];
/**
 * Index and hour agree, from 0 to 23; 13 reads "13:00" in English and "13 h" in French.
 */
const HOURS = Array.from({ length: 24 }, (_, hour) => words(`${hour}:00`, `${hour} h`));
/**
 * Runs parallel to DOCUMENT_STATUSES, with which it is paired by index below. A status added or
 * moved there needs the same change here, or the labels shift.
 */
const STATUSES: Words[] = [
  words('In preparation', 'En préparation'),
  words('Collected', 'Collecté'),
  words('Proposed', 'Proposé'),
  words('Validated', 'Validé'),
  words('Published', 'Publié'),
  words('Refused', 'Refusé'),
];
/**
 * The keys are the values kept in presentation.orderby; "custom" leaves the order to the editor.
 */
const SORTS = {
  date_article: words('Date of the article', 'Date de l’article'),
  date_publish: words('Date of publication', 'Date de publication'),
  date_capitalization: words('Date of capture', 'Date de capture'),
  custom: words('By hand', 'À la main'),
};

/** What each article of a newsletter can show. */
export const SHOWN: Record<string, Words> = {
  qivrank: words('Rank', 'Rang'),
  author: words('Author', 'Auteur'),
  comment: words('Comment', 'Commentaire'),
  date_article: words('Date', 'Date'),
  date_capitalize: words('Date of capture', 'Date de capture'),
  date_publish: words('Date of publication', 'Date de publication'),
  domain: words('Web site', 'Site web'),
  extern_url: words('Link to the source', 'Lien vers la source'),
  images: words('Pictures', 'Images'),
  link_to_qiv: words('Link to the platform', 'Lien vers la plateforme'),
  mood: words('Tone', 'Tonalité'),
  nb_comments: words('Number of comments', 'Nombre de commentaires'),
  relevance: words('Relevance', 'Pertinence'),
  section: words('Sections', 'Rubriques'),
  hashtags: words('Hashtags', 'Hashtags'),
  source: words('Source', 'Source'),
  truth: words('Reliability', 'Fiabilité'),
  joinedFilesLinks: words('Attached files', 'Fichiers joints'),
  attachedDocsLinks: words('Attached documents', 'Documents joints'),
};

/**
 * The rest is spread last, so it can add a property such as required or choices.
 */
const field = (type: string, title: Words, rest: Partial<FormField> = {}): FormField => ({
  type,
  title,
  ...rest,
});
/**
 * Takes a record or a list. Object.entries gives a list's indexes as text, so DAYS becomes choices
 * with the keys "0" to "6", and both forms end up as a record.
 */
const select = (title: Words, choices: Record<string, Words> | Words[]) =>
  field('Select', title, { choices: Object.fromEntries(Object.entries(choices)) });

/**
 * The table decides what the form contains and in which order; a value of the newsletter that has
 * no entry here is left out of it. SHOWN adds a checkbox for each of its keys at the end, so
 * "author" becomes "presentation.display_author". The two selects for template and skin get no
 * choices here.
 */
const fields: Record<string, FormField> = {
  name: field('Text', words('Name', 'Nom'), { required: true }),
  owners: field('AutocompleteOwners', words('Owners', 'Propriétaires')),
  isActivated: field('Checkbox', words('Active', 'Active')),
  sendMode: select(words('Sent as', 'Envoyée comme'), {
    mail: words('One mail to everybody', 'Un message pour tous'),
    single: words('A mail to each', 'Un message pour chacun'),
  }),
  frequency: select(words('Frequency', 'Fréquence'), FREQUENCIES),
  frequencyHour: select(words('Hour', 'Heure'), HOURS),
  frequencyDay: select(words('Day', 'Jour'), DAYS),
  lastSend: field('Date', words('Last sending', 'Dernier envoi')),
  nextSend: field('Date', words('Next sending', 'Prochain envoi')),
  rubriques: field('TreeviewSelect', words('Sections', 'Rubriques')),
  status: select(words('Status', 'Statut'), {
    all: words('All', 'Tous'),
    ...Object.fromEntries(DOCUMENT_STATUSES.map((status, index) => [status, STATUSES[index]!])),
  }),
  docType: select(words('Kind of document', 'Type de document'), {
    '': words('All', 'Tous'),
    article: words('Articles', 'Articles'),
    synthesis: words('Syntheses', 'Synthèses'),
  }),
  query: field('Text', words('Words', 'Mots')),
  hashtagsQuery: field('Text', words('Hashtags', 'Hashtags')),
  tagValues: field('AutocompleteTag', words('Tags', 'Étiquettes')),
  subscribePermalink: field('Text', words('Link to subscribe', 'Lien d’abonnement')),
  'programmation.dest_ext': field('AutocompleteEmail', words('Other recipients', 'Autres destinataires')),
  'presentation.send_as': field('Text', words('Sender', 'Expéditeur')),
  'presentation.reply_to': field('Text', words('Answers go to', 'Adresse de réponse')),
  'presentation.mode': select(words('Articles show', 'Les articles montrent'), {
    title: words('Their title', 'Leur titre'),
    summary: words('Their summary', 'Leur résumé'),
    full: words('Their whole text', 'Leur texte entier'),
  }),
  'presentation.nb_car_art': field('Number', words('Characters of each text', 'Caractères par texte')),
  'presentation.orderby': select(words('Sorted by', 'Triés par'), SORTS),
  'presentation.order_direction': select(words('Order', 'Ordre'), {
    desc: words('Descending', 'Décroissant'),
    asc: words('Ascending', 'Croissant'),
  }),
  'presentation.header_title': field('Text', words('Title', 'Titre')),
  'presentation.header_logo': field('FileUploader', words('Logo', 'Logo')),
  'presentation.footer_title': field('Text', words('Text at the end', 'Texte de fin')),
  'presentation.template_source': field('Select', words('Template', 'Modèle')),
  'presentation.skin_source': field('Select', words('Look', 'Habillage')),
  'presentation.use_only_extern_url': field(
    'Checkbox',
    words('Titles lead to the source', 'Les titres mènent à la source'),
  ),
  'presentation.editMode_for_links': field(
    'Checkbox',
    words('Links open the editor', 'Les liens ouvrent l’éditeur'),
  ),
  'presentation.manual_summary': field('Checkbox', words('Contents by hand', 'Sommaire manuel')),
  'presentation.summary_type': select(words('Contents by', 'Sommaire par'), {
    section: words('Section', 'Rubrique'),
    hashtag: words('Hashtag', 'Hashtag'),
  }),
  'presentation.summary_categories': field('SummarySections', words('Sections', 'Rubriques')),
  'presentation.summary_hashtags': field('SummaryHashtags', words('Hashtags', 'Hashtags')),
  'presentation.summary_parent_mode': field('Checkbox', words('Group by branch', 'Regrouper par branche')),
  'presentation.recommendation_message': field('TextArea', words('Message', 'Message')),
  'presentation.custom_variables': field('Object', words('Variables', 'Variables')),
  'presentation.i18n_lang': select(words('Language', 'Langue'), {
    default: words('Of each article', 'De chaque article'),
    en: words('English', 'Anglais'),
    fr: words('French', 'Français'),
  }),
  'presentation.with_previously_sent_articles': field(
    'Checkbox',
    words('Also what was sent before', 'Aussi ce qui a déjà été envoyé'),
  ),
  ...Object.fromEntries(
    Object.entries(SHOWN).map(([name, title]) => [`presentation.display_${name}`, field('Checkbox', title)]),
  ),
};

/** A new newsletter begins with the documents of the last seven days. */
const aWeekAgo = () => Math.floor(Date.now() / 3_600_000) * 3600 - 7 * 24 * 3600;

/** How the editors of newsletters ask for each value, with that of a new newsletter. */
export function newsletterForm(userId: string): Record<string, FormField> {
  // Takes the two nested parts out, so that own holds just the values whose names need no prefix.
  const { presentation, programmation, ...own } = blankNewsletter();
  // The blank newsletter is spread first, so that the owner and the last sending replace what it
  // holds. The time is in seconds and cut to the whole hour: a form opened at 14:40 UTC gets 14:00
  // UTC seven days earlier, and the same value for the rest of that hour.
  const values: Record<string, unknown> = { ...own, owners: [userId], lastSend: aWeekAgo() };
  // Flattens one level only: a value that is itself an object, such as one for custom_variables,
  // stays whole under its dotted name.
  for (const [name, value] of Object.entries(presentation)) values[`presentation.${name}`] = value;
  // Of programmation, only this value is offered in the form, so it is copied by name instead of
  // in a loop.
  values['programmation.dest_ext'] = programmation.dest_ext;
  // Each description is copied before it gets its value, which keeps the shared table free of one
  // user's data. A name without a value in the blank newsletter still appears, with value
  // undefined. The choices are not copied, so they must not be changed in the result.
  return Object.fromEntries(
    Object.entries(fields).map(([name, description]) => [name, { ...description, value: values[name] }]),
  );
}
