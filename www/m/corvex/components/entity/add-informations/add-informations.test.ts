/*
 * Checks the drawer for adding things to an entity through its rendered DOM and the vent channel,
 * on a started test platform. Before each test come fresh rights, a page, a comments view and a
 * region; the helper open() then shows a drawer there and returns handles to click and inspect it.
 * One test follows the comments view in and out of the drawer, the other goes through the cases in
 * which nothing may be added.
 */
import { afterAll, afterEach, beforeEach, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../../platform/testing';
import App from '@/app';
import Dashboard from '@/corvex/models/dashboard.model';
import Entity, { type EntityAttributes } from '@/corvex/models/entity.model';
import '@/corvex/stores/user.store';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { Region, View } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import AddInformationsView from './add-informations.view';

class Comments extends View {
  template() {
    return html`<textarea></textarea>`;
  }
}

const platform = await startPlatform();
afterAll(() => platform.close());

/**
 * Both tests share this entity. Its one dashboard is what makes the drawer offer widgets on a
 * large screen.
 */
const entity = new Entity({ id: '7', title: 'Novalis', dashboards: [{ id: '1' }] });
let page: Dashboard | undefined;
let comments: Comments;
let region: Region;
beforeEach(() => {
  App.qivConfig = { rights: { userRights: { onto: { edit: true } } } };
  page = new Dashboard();
  comments = new Comments();
  // The replies read the variables when asked, so a test can swap the page after the drawer is
  // open.
  ventChannel
    .reply(Events.ENTITY_GET_SELECTED_ENTITY, () => entity)
    .reply(Events.ENTITY_GET_SELECTED_DASHBOARD, () => page);
  region = new Region({ el: document.body.appendChild(document.createElement('div')) });
});
afterEach(() => {
  region.destroy();
  document.body.replaceChildren();
});

/**
 * The comments view comes from outside, as in the real viewer, so a test can check it after the
 * drawer is gone.
 */
function open() {
  const added = vi.fn<(definition: { get(name: string): unknown }) => void>();
  const pageViews = { addWidget: added, createCatalogue: () => Promise.resolve(new View()) };
  const view = new AddInformationsView({ entity, pageViews, getComments: () => Promise.resolve(comments) });
  region.show(view);
  const press = (icon: string) => view.el.querySelector<HTMLElement>(`.icon-${icon}`)!.click();
  const isReduced = () => view.el.classList.contains('add-informations--reduced');
  return { added, isReduced, press, view };
}

it('comments take the room of the list, and outlive it with what is written there', async () => {
  const { added, isReduced, press, view } = open();
  press('chat');
  await vi.waitFor(() => expect(view.el.querySelector('textarea')).not.toBeNull());
  expect(isReduced()).toBe(true);
  // Free text needs the whole list, so this click must detach the comments and end the reduced
  // mode before the widget is added.
  press('edit');
  await vi.waitFor(() => expect(added).toHaveBeenCalled());
  expect([isReduced(), added.mock.lastCall![0].get('identifier')]).toEqual([false, 'space.myfreetext']);
  press('chat');
  await vi.waitFor(() => expect(isReduced()).toBe(true));
  // Emptying the region destroys the drawer while the comments are shown in it; they must have
  // been detached by then.
  region.empty();
  expect(comments.isDestroyed()).toBe(false);
});

it('nothing is added without a page, without the right, or to another entity', async () => {
  const { added, press } = open();
  // The selected page is looked up while the click is being handled, so it can be set again on the
  // next line.
  page = undefined;
  press('th-list');
  page = new Dashboard();
  const relatedEntity = new Entity({ id: '8' } as EntityAttributes);
  ventChannel.trigger(Events.ENTITY_ADD_INFORMATIONS, { event: 'addTable', relatedEntity });
  const countOffers = () => open().view.el.querySelectorAll('.add-informations__item').length;
  const phone = vi.spyOn(App, 'isMobileSize').mockReturnValue(true);
  // On a phone the three widget actions drop out of the nine, which leaves six. Without the edit
  // right only the comments remain.
  expect(countOffers()).toBe(6);
  phone.mockRestore();
  App.qivConfig = { rights: { userRights: {} } };
  expect(countOffers()).toBe(1);
  ventChannel.trigger(Events.ENTITY_ADD_INFORMATIONS, { event: 'addTable' });
  await new Promise((resolve) => void setTimeout(resolve, 20));
  expect(added).not.toHaveBeenCalled();
});
