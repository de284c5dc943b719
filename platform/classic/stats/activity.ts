/*
 * Builds the side menu shared by the statistics pages, and serves the activity page with its rows.
 * The menu reads the asked section to mark the current entry, and its entries lead back to the
 * same module with another section or out to another module. The page itself is little more than
 * that menu and a script that starts the client's view; the figures for the top-level dashboards
 * come from a separate action that returns plain data.
 */
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { ownersOf, widgetsOf } from '../../domain/topic-pages';
import { label } from '../pieces/labels';
import { sideMenu } from '../pieces/page';
import { RANKINGS } from '../pieces/rankings';
import { goTo, script } from '../pieces/script';

export const COLLECTED = words('Collected documents', 'Documents collectés');
export const CHARTS = words('Charts', 'Graphiques');
export const SUBJECTS = words('Subjects and actors', 'Sujets et acteurs');

/**
 * The keys of the spread object serve both as the section sent by the link and as the value
 * compared for the highlight, so renaming one changes both. An empty section selects the first
 * entry, just as 'stats' does.
 */
export function statsMenu(call: Call) {
  const section = call.asked.text('section');
  return sideMenu('stats', label(call, 'stats_module_name'), [
    {
      label: label(call, 'stats_section_activity'),
      selected: ['', 'stats'].includes(section),
      onclick: goTo({ mod: 'stats' }),
    },
    ...Object.entries({ charts: CHARTS, subjects: SUBJECTS, ...RANKINGS }).map(([key, title]) => ({
      label: call.say(title),
      selected: key === section,
      onclick: goTo({ mod: 'stats', section: key }),
    })),
    {
      label: call.say(COLLECTED),
      selected: section === 'collected',
      onclick: goTo({ mod: 'stats', section: 'collected' }),
    },
    {
      label: label(call, 'stats_myspace_header'),
      selected: section === 'activity',
      onclick: goTo({ mod: 'stats', section: 'activity' }),
    },
    {
      label: call.say(words('Topics by owner', 'Sujets par propriétaire')),
      onclick: goTo({ mod: 'space', section: 'admin', my_user: '' }),
    },
    {
      label: label(call, 'stats_section_tasklog'),
      onclick: "Qiv.setCurrentModule({ mod: 'admin', section: 'stats', sub_section: 'tasklog' })",
    },
  ]);
}

export default {
  /** The client draws it. */
  page: (call) => ({
    jsFiles: ['scripts/qivSStats.js'],
    left: statsMenu(call),
    right: html`${script('new SectionStats().IHContent()')}`,
  }),

  // Pages with a parentId are left out. A follower is a user whose follows list holds the table
  // name and the id joined by a slash, such as dashboards/12.
  getmyspacestats: (call) => ({
    YUIParam: {
      data: call
        .table('dashboards')
        .filter(({ parentId }) => !parentId)
        .map((page) => ({
          date: page.updated,
          name: page.name,
          owner: ownersOf(page, call),
          widgets: widgetsOf(page, call).length,
          followers: call.table('users').filter(({ follows }) => follows.includes(`dashboards/${page.id}`))
            .length,
        })),
    },
  }),
} satisfies ClassicModule;
