/*
 * Renders the sharing pages: the feeds of the user's topics, the shared charts, or the board of a
 * single topic. The request decides between them: `my` holds the id of a topic, and `section`
 * chooses between the two lists when there is none. All three pages have the same menu on the
 * left, which is told the key of the entry to mark. That key is a topic's id or one of the words
 * `rss` and `charts`, so it has to match what the page on the right shows.
 */
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words } from '../../core/words';
import type { Dashboard } from '../../data/portal';
import { topicsOf } from '../../domain/topic-pages';
import { board } from '../pieces/widget-boxes';
import { label } from '../pieces/labels';
import { buttonBar, header, sideMenu } from '../pieces/page';
import { goTo, js } from '../pieces/script';
import { table } from '../pieces/table';
import { sharedCharts } from '../space/charts';

const SHARED = words('Shared charts', 'Graphiques partagés');
const OF_A_TOPIC = words('Charts of my topics', 'Graphiques de mes sujets');

/**
 * `chosen` is compared with each entry's key, while `query` is what its click adds to the address;
 * for a topic both carry the same id.
 */
function menus(call: Call, chosen: string) {
  const entry = (text: string, key: string, query: Record<string, string>) => ({
    label: text,
    selected: key === chosen,
    onclick: goTo({ mod: 'share', ...query }),
  });
  const topics = topicsOf(call).map(({ id, name }) => entry(name, id, { my: id }));
  return html`${sideMenu('share', label(call, 'share_module_name'), [
    entry(label(call, 'share_feed_section'), 'rss', { section: 'rss' }),
    entry(call.say(SHARED), 'charts', { section: 'charts' }),
  ])}${topics.length > 0 && sideMenu('topics', call.say(OF_A_TOPIC), topics)}`;
}

/**
 * The rows come from the same call as the topics in the menu, so both name the same topics.
 */
const feeds = (call: Call) =>
  html`${header(label(call, 'share_feed_section'))}
  ${table(
    topicsOf(call),
    [
      { title: label(call, 'stats_myspace_topic'), cell: ({ name }) => name },
      {
        title: call.say(words('Address', 'Adresse')),
        cell: ({ id }) =>
          html`<a href="/mod/share/feed.php?my=${id}" target="_blank">/mod/share/feed.php?my=${id}</a>`,
      },
    ],
    call.say(
      words(
        'Each topic that you own or follow has a feed.',
        'Chaque sujet que vous possédez ou suivez a son flux.',
      ),
    ),
  )}`;

const charts = (call: Call) =>
  html`${header(call.say(SHARED))}
  ${table(
    sharedCharts(call),
    [
      {
        title: call.say(words('Chart', 'Graphique')),
        cell: ({ image, title }) => html`<img class="space-picture" src="${image}" alt="${title}" />`,
      },
      {
        title: call.say(words('Title', 'Titre')),
        cell: ({ title, comment }) =>
          html`<b>${title}</b>
            <p>${comment}</p>`,
      },
      { title: call.say(words('Shared by', 'Partagé par')), cell: ({ author }) => author },
    ],
    call.say(
      words(
        'Open a topic, and share a chart from its menu.',
        'Ouvrez un sujet et partagez un graphique depuis son menu.',
      ),
    ),
  )}`;

function topic(call: Call, page: Dashboard) {
  const text = label(call, 'space_export_update_dialog_label');
  // The button passes the id of this page to a client function, `showExportArea`.
  const buttons = buttonBar([{ label: text, icon: 'export', onclick: js`showExportArea(${page.id})` }]);
  return html`${header(page.name, call.say(OF_A_TOPIC), buttons)}${board(call, page)}`;
}

export default {
  page(call) {
    const id = call.asked.text('my');
    // A topic goes before a section: `my=7&section=charts` shows topic 7. Only this page asks for
    // the widget script, since only it draws a board.
    if (id) {
      const right = topic(call, call.find('dashboards', id));
      return { jsFiles: ['scripts/qivSpaceWidget.js'], left: menus(call, id), right };
    }
    // Any section but `charts`, also a missing one, leads to the feeds, with the menu marked to
    // match.
    const isCharts = call.asked.text('section') === 'charts';
    return { left: menus(call, isCharts ? 'charts' : 'rss'), right: isCharts ? charts(call) : feeds(call) };
  },
} satisfies ClassicModule;
