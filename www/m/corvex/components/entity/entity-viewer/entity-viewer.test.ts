/*
 * Runs the viewer against a started test platform, with page views that show just the name of a
 * page. `show` mounts a viewer on one shared entity and waits for its page region; the viewer held
 * in `viewer` is destroyed after each test. The entity, the channels and the platform's list of
 * requests are common to all tests, so what one test changes there is still so in the next.
 */
import { afterAll, afterEach, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../../platform/testing';
import '@/corvex/stores/dashboard.store';
import '@/corvex/stores/entity.store';
import type Dashboard from '@/corvex/models/dashboard.model';
import Entity from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { Collection, Region, View } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import EntityViewerComponent from './entity-viewer.view';
import EntityPagesCardsListView from '@/corvex/components/entity/entity-pages/entity-pages-cards-list.view';
import type { EntityPage } from '@/corvex/components/entity/entity-pages/page-card.view';

class Page extends View<object, Dashboard> {
  template() {
    return html`${this.model.get('name')}`;
  }
}

const platform = await startPlatform();
afterAll(() => platform.close());
/**
 * The replies below read it at each request, so a test can change the mode between two steps.
 */
let isPrinting = false;
mainChannel
  .reply('states:isInPrintMode', () => isPrinting)
  .reply('states:isInPdfExportMode', () => isPrinting)
  .reply('entity:createPageViews', () =>
    Promise.resolve({
      createPage: (model) => new Page({ model }),
      createCatalogue: () => Promise.resolve(new View()),
      addWidget() {},
      destroy() {},
    }),
  );

/**
 * The pages are listed against their `position`: "News" with 2 stands before "Overview" with 1.
 * Tabs in the order "Overview", "News" thus prove that they were sorted.
 */
const entity = new Entity({
  id: '9007',
  title: 'Novalis',
  entityType: 'Organization',
  dashboards: [
    { id: '2', name: 'News', position: 2, widgets: [] },
    { id: '1', name: 'Overview', position: 1, widgets: [] },
  ],
});

let viewer: EntityViewerComponent;
/**
 * Page views come by a promise, so the region is still empty right after `show`. The wait serves
 * printing too, as the printed document goes into the same region.
 */
async function show(): Promise<HTMLElement> {
  viewer = new EntityViewerComponent({ model: entity, behavior: 'mobile' });
  new Region({ el: document.body.appendChild(document.createElement('div')) }).show(viewer);
  await vi.waitFor(() => expect(viewer.getRegion('page').hasView()).toBe(true));
  return viewer.el;
}
// Destroying the viewer also takes it off the list of open ones; left there, it would go on
// hearing events in the next test.
afterEach(() => {
  viewer.destroy();
  document.body.replaceChildren();
});

it('shows the pages in their order, and what the entity is beside the first', async () => {
  const el = await show();
  const side = el.querySelector<HTMLElement>('.entity-viewer__side')!;
  const labels = () => [...el.querySelectorAll('[role="tab"]')].map(({ textContent }) => textContent.trim());
  expect([labels(), side.hidden]).toEqual([['Overview', 'News'], false]);
  // "News" is the second page, at index 1, and the side column belongs to index 0 alone.
  viewer.tabGroupUi!.el.querySelectorAll<HTMLElement>('[role="tab"]')[1]!.click();
  expect(side.hidden).toBe(true);
  // Draws header and tabs anew. The page chosen before must still be the selected one.
  ventChannel.trigger(Events.ENTITY_REFRESH_ENTITY_GRAPH);
  expect(ventChannel.request(Events.ENTITY_GET_SELECTED_DASHBOARD)?.get('name')).toBe('News');
});

it('keeps its place while another one lies over it', async () => {
  await show();
  const lower = viewer;
  viewer.tabGroupUi!.select('2');
  await show();
  const toggle = vi.spyOn(lower, 'toggleAddInformationsView');
  const page = () => ventChannel.request(Events.ENTITY_GET_SELECTED_DASHBOARD)?.get('name');
  const open = () => {
    ventChannel.trigger(Events.ENTITY_TOGGLE_ADD_INFORMATIONS_VIEW);
    return toggle.mock.calls.length;
  };
  // The upper viewer opens on "Overview", and the event leaves the lower one alone, hence 0 calls.
  // Once the upper one is destroyed, the lower answers with the page it was on, and its first call
  // is counted.
  expect([page(), open()]).toEqual(['Overview', 0]);
  viewer.destroy();
  viewer = lower;
  expect([page(), open()]).toEqual(['News', 1]);
});

it('has the score of its own entity computed again', async () => {
  await show();
  // Another entity, no entity and the viewer's own: only the third may lead to a request.
  ventChannel.trigger(Events.ENTITY_REFRESH_ENTITY_SCORE, { model: new Entity({ id: '8' }) });
  ventChannel.trigger(Events.ENTITY_REFRESH_ENTITY_SCORE, {});
  ventChannel.trigger(Events.ENTITY_REFRESH_ENTITY_SCORE, { model: entity });
  const scores = platform.sent.map(({ url }) => url).filter((url) => url.includes('calculate_score'));
  expect(scores).toEqual(['/entities/9007/calculate_score']);
});

it('tells the export once every page is drawn', async () => {
  isPrinting = true;
  const el = await show();
  // Can be set back at once: `printMode` was read when the viewer was made, and the export mode
  // when the printed document was rendered, both before `show` returned.
  isPrinting = false;
  const report = async (viewId: string) => {
    const event = new CustomEvent(Events.DASHBOARD_RENDERED, { detail: { viewId }, bubbles: true });
    el.querySelector('.js-pages')!.dispatchEvent(event);
    await new Promise((resolve) => setTimeout(resolve));
    return document.body.classList.contains('qiv-entity-rendered');
  };
  // The entity has two pages, so two different ids are needed. The second "a" adds nothing, and
  // "b" completes the count.
  expect([await report('a'), await report('a'), await report('b')]).toEqual([false, false, true]);
});

it('renames pages, and deletes them after a question', async () => {
  const collection = new Collection<EntityPage>([{ id: 1, name: 'Overview' }]);
  const { el } = new EntityPagesCardsListView({ collection, canEditTitle: true }).render();
  document.body.append(el);
  el.querySelector<HTMLElement>('.js-name')!.click();
  const input = el.querySelector('input')!;
  input.value = 'Figures';
  input.blur();
  expect([collection.at(0)!.get('name'), el.textContent]).toEqual([
    'Figures',
    expect.stringContaining('Figures'),
  ]);
  // Waits until the dialog has left the document, so that the next question does not find the
  // buttons of the former one.
  const answer = async (action: string) => {
    el.querySelector<HTMLElement>('.js-delete')!.click();
    document.querySelector<HTMLElement>(`[data-mdc-dialog-action="${action}"]`)!.click();
    await vi.waitFor(() => expect(document.querySelector('.mdc-dialog')).toBeNull());
    return collection.length;
  };
  expect([await answer('cancel'), await answer('accept')]).toEqual([1, 0]);
});
