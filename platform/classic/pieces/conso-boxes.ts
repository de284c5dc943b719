/* What the consultation's widgets are told. */
import type { ClassicAnswer } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { foldText } from '../../core/fold-text';
import { asText, type FormValues } from '../../core/form';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { AREAS, COUNTRIES, type Post } from '../../data/consultation';
import type { User } from '../../data/types';
import { dayOf } from '../../data/widget-contents';
import type { Widget } from '../../data/widgets';
import { groupNames, groupOf, nameOf, openPosts, publishButtons } from './consultation';
import { options, type Choices } from './form';
import { label } from './labels';
import { js } from './script';

const ALL = words('All', 'Tout');
const IN_THE_BAR = [
  'group',
  'pub_type',
  'view',
  'only_unanswered',
  'area',
  'country',
  'query',
  'showfilters',
];

const choices = new WeakMap<User, Map<string, FormValues>>();

/** Whether a request comes from the widget's own bar, and not from its form of settings. */
export const comesFromBar = ({ body }: Call) =>
  // A form of settings may have a view too, but only that has a title.
  ('_CF_showfilters' in body || '_CF_view' in body) && !('_CF_item_name' in body);

/** A widget is everybody's, and what somebody chooses in its bar is kept for him alone, until it is configured. */
function settingsOf(call: Call, { id, settings }: Widget): (name: string) => string {
  if (!choices.has(call.user)) choices.set(call.user, new Map());
  const own = choices.get(call.user)!;
  if (comesFromBar(call))
    own.set(id, Object.fromEntries(IN_THE_BAR.map((name) => [name, call.body[`_CF_${name}`]])));
  else if (call.asked.flag('save')) own.delete(id);
  return (name) => asText(own.get(id)?.[name] ?? settings[name]);
}

const orAll = (call: Call, given: Choices) => ({ 0: call.say(ALL), ...given });

function notifications(call: Call, widget: Widget): ClassicAnswer {
  const value = settingsOf(call, widget);
  const isTimeline = widget.settings.qivType === 'KMTimeline';
  const setting = (name: string, given: Choices, isVisible: boolean) => [
    name,
    { _name: name, _options: given, _value: value(name) || '0', _visible: isVisible },
  ];
  const views = {
    history: label(call, 'conso_history_view'),
    conversation: label(call, 'conso_conversation_view'),
  };
  const types = { 3: label(call, 'conso_type_km_document'), 4: label(call, 'conso_type_question') };
  const configuration: object = Object.fromEntries([
    setting('view', views, !isTimeline),
    setting('pub_type', orAll(call, types), !isTimeline),
    setting('group', { 0: label(call, 'conso_perso_groups'), ...groupNames(call) }, true),
    setting('per_page', { [value('per_page')]: value('per_page') }, false),
  ]);
  return { YUIParam: { configuration } };
}

function questions(call: Call, widget: Widget): ClassicAnswer {
  const value = settingsOf(call, widget);
  const configuration = {
    groups: orAll(call, groupNames(call)),
    group: value('group') || '0',
    only_unanswered: value('only_unanswered'),
    per_page: value('per_page'),
  };
  return { YUIParam: { configuration } };
}

const filters = (call: Call) => ({
  categories: orAll(call, groupNames(call)),
  areas: orAll(call, call.sayAll(AREAS)),
  countries: orAll(call, call.sayAll(COUNTRIES)),
});

function knowledgeSearch(call: Call, widget: Widget): ClassicAnswer {
  const value = settingsOf(call, widget);
  const passes = (name: string, id: string) => !Number(value(name)) || value(name) === id;
  const found = openPosts(call).filter(
    ({ project, group, title, text }) =>
      project &&
      passes('group', group) &&
      passes('area', project.area) &&
      passes('country', project.country) &&
      foldText([title, text, project.results, project.learning].join(' ')).includes(
        foldText(value('query').trim()),
      ),
  );
  const { categories, areas, countries } = filters(call);
  const select = (name: string, key: string, given: Choices) =>
    html`<div class="classic-field sep2">
      <label for="km_${name}_${widget.id}">${label(call, key)}</label>
      <select class="form-control" id="km_${name}_${widget.id}" name="_CF_${name}">
        ${options(given, value(name))}
      </select>
    </div>`;
  const line = (post: Post) => {
    const open = js`Qiv.getY().use('qivConversation', () => new Overview(${post.id}, { baseNodeSelector: 'body' }).render()); return false`;
    return html`<li>
      <a href="#" onclick="${open}">${post.title}</a>
      <small
        >${nameOf(call, post.user)} · ${groupOf(call, post).name} · ${dayOf(post.time, call.language)}</small
      >
    </li>`;
  };
  const isOpen = Boolean(value('showfilters'));
  const nothing = call.say(words('No document matches.', 'Aucun document ne correspond.'));
  return {
    html: html`<form class="search_res_search">
        <input
          type="text"
          class="form-control"
          name="_CF_query"
          value="${value('query')}"
          aria-label="${widget.name}"
        />
        <button class="mdc-button mdc-button--outlined" name="search">${label(call, 'search')}</button>
      </form>
      <button type="button" class="mdc-button advanced_params_toggle" aria-expanded="${String(isOpen)}">
        ${label(call, isOpen ? 'adv_search_hide' : 'adv_search_show')}
      </button>
      <div class="km_filters ${!isOpen && 'hide'}">
        ${select('group', 'conso_category_filter', categories)}${select('area', 'conso_area_filter', areas)}
        ${select('country', 'conso_country_filter', countries)}
      </div>
      ${
        found.length > 0
          ? html`<ul class="space-list">
              ${found.map(line)}
            </ul>`
          : html`<p class="classic-card__empty">${nothing}</p>`
      }
      ${publishButtons(call)}`,
  };
}

/** By the client's names of the kinds. */
export const consoBoxes: Record<string, (call: Call, widget: Widget) => ClassicAnswer> = {
  Notifications: notifications,
  KMTimeline: notifications,
  Questions: questions,
  MyKmSearch: knowledgeSearch,
  Contribute: (call) => ({ YUIParam: { configuration: { groups: groupNames(call) } } }),
  UserSearch: (call) => ({ YUIParam: { configuration: filters(call) } }),
};
