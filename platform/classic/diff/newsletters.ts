/*
 * Renders the newsletter section: a menu on the left and, on the right, either the list of
 * newsletters or the choice of templates, as sub_section asks. The cells of the list are partly
 * plain markup and partly placeholders into which a script puts a view of the main application.
 * What a row shows depends on the newsletter's frequency, where BASKET_FREQUENCY means sending by
 * hand, and on whether the person may change it. Deleting answers with the whole page again, so
 * that the list is up to date.
 */
import { Consts } from '@/consts';
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { BASKET_FREQUENCY, type Newsletter } from '../../data/newsletters';
import { reachesNobody } from '../../domain/recipients';
import { mayChangeNewsletter, sendingsOf, subscriptionLink } from '../../rest/newsletters';
import { label } from '../pieces/labels';
import { buttonBar, dateTime, header, sideMenu } from '../pieces/page';
import { goTo, js, script } from '../pieces/script';
import { status, table } from '../pieces/table';
import { templateChoice } from './templates';

/**
 * Shared by the menu entries and the query that deletes, so that both come back to this section.
 */
const PAGE = { mod: 'diff', section: 'newsletters' };

const TEXTS = {
  templates: words('Templates', 'Modèles'),
  create: words('Add a newsletter', 'Ajouter une newsletter'),
  name: words('Newsletter', 'Newsletter'),
  sending: words('Sending', 'Envoi'),
  byHand: words('By hand', 'Manuel'),
  subscribers: words('Subscribers', 'Abonnés'),
  nobody: words('No recipients', 'Sans destinataire'),
  last: words('Last sent', 'Dernier envoi'),
  none: words('There is no newsletter yet.', 'Il n’y a pas encore de newsletter.'),
  confirm: words('is deleted with all that it has sent.', 'sera supprimée avec tout ce qu’elle a envoyé.'),
};

/** An element, and the script that puts a view of the main application into it. */
function embedded(id: string, view: object, viewOptions: object = {}) {
  // The id serves as the element's id, the target's selector and the stem of the region's id, so
  // it must be unique on the page. That is why the callers that run once per row add the
  // newsletter's id to it. The view is spread after the defaults and can override them.
  const options = { target: `#${id}`, where: 'replace', regionId: `${id}_region`, ...view, viewOptions };
  return html`<div id="${id}"></div>
    ${script(js`ViewBridge.createView(${options});`)}`;
}

/**
 * The order of the cases matters. A newsletter sent by hand says so whether or not it is
 * activated; then those who may not change it get a plain status, and only the others get the
 * switch.
 */
function sending(call: Call, newsletter: Newsletter) {
  const { id, frequency, isActivated } = newsletter;
  if (frequency === BASKET_FREQUENCY) return status(call.say(TEXTS.byHand));
  if (!mayChangeNewsletter(call, newsletter))
    return isActivated
      ? status(call.say(words('Active', 'Actif')), 'good')
      : status(call.say(words('Stopped', 'Arrêté')));
  const view = { view: 'newsletter-activation-switch' };
  // The state goes to the view as the text '1' or '0', not as a boolean.
  return embedded(`newsletter_state_${id}`, view, { newsletterId: id, state: isActivated ? '1' : '0' });
}

/** One that goes out by itself must not do so for nobody, unnoticed. */
function nobody(call: Call, { frequency, isActivated, subscribers, programmation }: Newsletter) {
  // Stopped newsletters and those sent by hand need no warning, and for them the recipients are
  // not even checked.
  const isScheduled = isActivated && frequency < BASKET_FREQUENCY;
  // Subscribers are bare user ids and get the prefix that marks a user, so '7' becomes 'User:7'.
  // The external recipients are added as they stand.
  const recipients = [...subscribers.map((id) => `User:${id}`), ...programmation.dest_ext];
  return isScheduled && reachesNobody(recipients, call) && html` ${status(call.say(TEXTS.nobody), 'warn')}`;
}

function lastSending(call: Call, newsletter: Newsletter) {
  // Takes the first sending as the latest, so this relies on sendingsOf giving the newest first. A
  // newsletter that was never sent shows a dash.
  const [latest] = sendingsOf(newsletter, call);
  return latest ? dateTime(call, latest.date) : '–';
}

function actions(call: Call, newsletter: Newsletter) {
  const { id, name, frequency } = newsletter;
  // One right decides on both editing and deleting. Duplicating asks for the editor's right
  // instead, since it leaves this newsletter as it is.
  const mayChange = mayChangeNewsletter(call, newsletter);
  const view = { viewPath: 'newsletter-admin-actions/newsletter-admin-actions.view' };
  // The options are data for a script, which is why the message is passed as text and the query as
  // a string. A newsletter without a basket gets an undefined basketId.
  return embedded(`newsletter_actions_${id}`, view, {
    id,
    name,
    isAutomatic: frequency !== BASKET_FREQUENCY,
    canEdit: mayChange,
    canDelete: mayChange,
    canViewHistory: true,
    canDuplicate: call.may('editor'),
    subscribePermalink: subscriptionLink(call, id),
    deleteMessage: html`<b>${name}</b> ${call.say(TEXTS.confirm)}`.text,
    deleteUrlQuery: String(new URLSearchParams({ ...PAGE, action: 'delete_newsletter', id })),
    previewParams: { basketId: call.table('baskets').find((basket) => basket.newsletter === id)?.id },
  });
}

function list(call: Call) {
  // The entry named NEWSLETTER_MODE_INSTANT is kept in the same table but never listed. The others
  // are sorted by name in the order of the locale, not by character code.
  const rows = call
    .table('newsletters')
    .filter(({ name }) => name !== Consts.NEWSLETTER_MODE_INSTANT)
    .toSorted((one, other) => one.name.localeCompare(other.name));
  const create = {
    label: call.say(TEXTS.create),
    icon: 'plus',
    look: 'main',
    onclick: 'displayNewsletterWizard({})',
  } as const;
  return html`${header(label(call, 'diff_section_newsletters'), '', buttonBar([call.may('editor') && create]))}
    ${embedded('newsletter_stats', { view: 'newsletter-stats' })}
    <div id="newsletter_list">
      ${table(
        rows,
        [
          { title: call.say(TEXTS.name), cell: (row) => html`${row.name}${nobody(call, row)}` },
          { title: call.say(TEXTS.sending), cell: (row) => sending(call, row) },
          {
            title: call.say(TEXTS.last),
            cell: (row) => lastSending(call, row),
            isExtra: true,
          },
          {
            title: call.say(TEXTS.subscribers),
            cell: ({ subscribers }) => subscribers.length,
            atEnd: true,
            isExtra: true,
          },
          { title: label(call, 'main_actions'), cell: (row) => actions(call, row), atEnd: true },
        ],
        call.say(TEXTS.none),
      )}
    </div>`;
}

function page(call: Call) {
  // Anything but 'templates', a missing value included, shows the list.
  const showsTemplates = call.asked.text('sub_section') === 'templates';
  const title = label(call, 'diff_section_newsletters');
  // Both panes, so that the menu follows.
  const entry = (name: string, sub_section: string, selected: boolean) => ({
    label: name,
    onclick: goTo({ ...PAGE, sub_section, pos: 'both' }),
    selected,
  });
  // The menu marks the entry that matches the right pane, and the one for templates is offered to
  // editors only.
  return {
    jsFiles: ['scripts/qivDiffNewsletters.js'],
    left: sideMenu('newsletters', label(call, 'diff_module_name'), [
      entry(title, 'list', !showsTemplates),
      ...(call.may('editor') ? [entry(call.say(TEXTS.templates), 'templates', showsTemplates)] : []),
    ]),
    right: showsTemplates ? html`${header(call.say(TEXTS.templates))}${templateChoice(call)}` : list(call),
  };
}

export default {
  page,

  delete_newsletter(call) {
    call.removeById('newsletters', call.asked.text('id'));
    // The query built in actions() names no sub_section, so this shows the list again.
    return page(call);
  },
} satisfies ClassicModule;
