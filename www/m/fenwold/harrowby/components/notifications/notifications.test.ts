/*
 * Tests the items of several kinds and the panel that lists them. A table of cases draws items
 * from made-up data, clicks them and compares the text, the picture and the navigation asked for.
 * The second test runs the whole panel against a started platform, which fails first and then
 * answers. The imports without a name are there for their side effects.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../../platform/testing';
import { Consts } from '@/consts';
import '@/corvex/models/dashboard.model';
import '@/corvex/models/documents/capitalized-document.model';
import '@/corvex/models/entity.model';
import '@/corvex/models/newsletter.model';
import Notification from '@/corvex/models/notification.model';
import '@/corvex/models/user.model';
import '@/corvex/stores/notification.store';
import { Events } from '@/events';
import { i18next } from '@/lib/i18n';
import type { NavigationRequest } from '@/lib/navigation/requests';
import { mainChannel, ventChannel } from '@/message-channels';
import { kinds } from './kinds';
import NotificationsView from './notifications.view';

/**
 * Filled in beforeAll, so the tests can use it but the table of cases can't: that is built
 * earlier, while the tests are collected.
 */
let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  platform = await startPlatform();
  // A text left out here shows as its key, which is why the document case expects
  // main:notifs_advancedreco_label. In English the counts 0 and 2 both take the form with _other.
  const texts = {
    notifs_newsletter_label: 'sent with %d',
    notifs_newsletter_addedToDashboard_label: 'joins %s',
    notifications: {
      comment_label: 'comments __title__',
      pinged_comment_label: 'names you on __title__',
      user_request_title: 'search __name__',
      user_request_label_other: 'found __count__',
    },
  };
  await i18next.init({ lng: 'en', ns: ['main'], defaultNS: 'main', resources: { en: { main: texts } } });
  // Gives { CapitalizedDocument: { type: 'CapitalizedDocument' }, ... } with the four types that
  // the cases lead to.
  const shown = ['CapitalizedDocument', 'Entity', 'Newsletter', 'DocList'].map((type) => [type, { type }]);
  mainChannel.reply('states:getRoutingDefinitionGraph', () => Object.fromEntries(shown) as object);
});
afterAll(() => platform.close());

/**
 * The number goes into a path, yet the model's id comes out without the slash: 2 becomes '/2' here
 * and '2' in the targets.
 */
const item = (type: string, id: number, attributes: object) => ({
  '@id': `/${id}`,
  '@type': type,
  ...attributes,
});
const anna = item(Consts.TYPE_USER, 1, { name: 'Anna' });
/**
 * The tag in the title shows whether a text is put in as text: it has to be read back with its
 * brackets.
 */
const text = item(Consts.TYPE_CAPITALIZED_DOCUMENT, 2, { title: 'Gigafactory <b>' });
const company = item(Consts.TYPE_ENTITY, 3, { title: 'Helion', name: 'Helion' });
const letter = item(Consts.TYPE_NEWSLETTER, 4, { name: 'Weekly' });
/**
 * In a replacement string $& stands for the match, which would give "joins %s Grids". The name
 * comes through unchanged because the newsletter kind passes a function to replace.
 */
const topic = item(Consts.TYPE_DASHBOARD, 5, { name: '$& Grids' });

/**
 * What a case leaves out is expected to be absent: no picture right after rendering, or no
 * navigation on a click.
 */
interface Case {
  kind: string;
  data?: Record<string, unknown>;
  seen: string;
  picture?: string;
  target?: Partial<NavigationRequest>;
}
const documentTarget = { route: ['CapitalizedDocument'], ids: { CapitalizedDocument: '2' } } as const;

// Some rows cover gaps: a comment without a document falls back to its entity, and one with just a
// poster of the type Robot has no name, picture or target. The newsletterHistoryId '12' becomes
// the number 12, while '0' is left out of the target.
it.each<Case>([
  {
    kind: 'comment',
    data: { document: text, poster: anna, commentType: 'ping' },
    seen: 'Anna names you on Gigafactory <b>',
    picture: 'comment.svg',
    target: {
      route: [...documentTarget.route],
      ids: documentTarget.ids,
      cfg: { hideCloseButton: true, scrollToCommentsAtStart: true, forceFetchComments: true },
    },
  },
  {
    kind: 'comment',
    data: { entity: company, poster: anna },
    seen: 'Anna comments Helion',
    target: { route: ['Entity'], ids: { Entity: '3' }, cfg: { openCommentsAtStart: true } },
  },
  { kind: 'comment', data: { poster: item('Robot', 9, {}) }, seen: 'comments' },
  {
    kind: 'document',
    data: { document: text, sender: anna },
    seen: 'Anna main:notifs_advancedreco_label "Gigafactory <b>"',
    picture: 'document.svg',
    target: {
      route: [...documentTarget.route],
      ids: documentTarget.ids,
      cfg: { hideCloseButton: true },
    },
  },
  {
    kind: 'entity',
    data: { entity: company, label: ['New plant', 'New chief'] },
    seen: 'Helion New plant, New chief',
    target: { route: ['Entity'], ids: { Entity: '3' } },
  },
  {
    kind: 'newsletter',
    data: { newsletter: letter, articlesCount: 7, newsletterHistoryId: '12' },
    seen: 'Weekly sent with 7',
    picture: 'newsletter.svg',
    target: {
      route: ['Newsletter'],
      ids: { Newsletter: '4' },
      cfg: { withHistory: true, useCache: false, newsletterHistoryId: 12 },
    },
  },
  {
    kind: 'newsletter',
    data: { newsletter: letter, dashboard: topic, newsletterHistoryId: '0' },
    seen: 'Weekly joins $& Grids',
    picture: 'newsletter.svg',
    target: {
      route: ['Newsletter'],
      ids: { Newsletter: '4' },
      cfg: { withHistory: true, useCache: false },
    },
  },
  {
    kind: 'user_request',
    data: { userRequestName: 'Grids', docIds: ['7', '8'] },
    seen: 'search Grids found 2',
    picture: 'user-request.svg',
    target: { route: ['DocList'], ids: {}, cfg: { docListIds: ['7', '8'] } },
  },
  { kind: 'user_request', seen: 'search found 0', picture: 'user-request.svg' },
])(
  'a notification of the kind $kind says what happened and leads there',
  ({ kind, data, seen, picture, target }) => {
    const model = new Notification({
      notificationType: kind,
      time: new Date().toISOString(),
      isRead: true,
      data,
    });
    const { el } = new (kinds.get(kind)!)({ model }).render();
    // The time stands outside the paragraphs, so the expected texts don't depend on the clock.
    const texts = [...el.querySelectorAll('p')].map(({ textContent }) => textContent.trim());
    expect(texts.join(' ').replace(/\s+/g, ' ')).toBe(seen);
    // Read before any lazy import can finish, so the cases with an entity's avatar find no image
    // yet.
    expect(el.querySelector('img')?.src.split('/').at(-1)).toBe(picture);

    const closed = vi.fn();
    const navigate = vi.fn();
    ventChannel.once(Events.HIDE_INNER_LAYOUT_RIGHT, closed);
    ventChannel.on(Events.STATES_NAVIGATE, navigate);
    el.click();
    // Taken off before the checks, so that a failed one doesn't leave the listener to the next
    // case.
    ventChannel.off(Events.STATES_NAVIGATE, navigate);
    expect(closed).toHaveBeenCalled();
    expect(navigate.mock.calls).toEqual(target ? [[target]] : []);
  },
);

it('the panel shows the latest first, counts again, and offers another try when it fails', async () => {
  const recount = vi.fn();
  ventChannel.on(Events.UPDATE_INBOX_NOTIFICATIONS, recount);
  await platform.fail({ path: '/notifications/get-list', status: 500 });
  const panel = new NotificationsView().render();
  const isLoading = () => !panel.el.querySelector('.js-notifications-loader')!.classList.contains('hidden');
  // The loader shows right after rendering, because load turns it on before it waits for the
  // store.
  expect(isLoading()).toBe(true);
  await vi.waitFor(() => expect(isLoading()).toBe(false));
  // The recount follows a list that has arrived, so the failure must not cause one.
  expect(recount).not.toHaveBeenCalled();

  // The first button in the panel is now the one for another try, and its click runs load again.
  panel.el.querySelector('button')!.click();
  await vi.waitFor(() => expect(panel.el.querySelectorAll('.notification-item')).toHaveLength(14));
  expect(platform.sent.at(-1)!.url).toBe('/notifications/get-list?markallread=1');
  // Unread items carry the sign with this role. The request marks everything as read, yet the five
  // that were new can still be told apart.
  expect(panel.el.querySelectorAll('[role=img]')).toHaveLength(5);
  expect(recount).toHaveBeenCalledExactlyOnceWith(true);
});
