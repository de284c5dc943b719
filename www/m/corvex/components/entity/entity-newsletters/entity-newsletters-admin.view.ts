/*
 * Loads an entity's area, the newsletters and two list views, then keeps the user's choice in
 * `linked`. A pick or a removal in a list reaches `link` or `unlink`, which change the choice
 * through `setLinked` and start a save. `send` hands the choice to the store, keeps the area that
 * comes back and merges into `linked` what has changed there. A refresh event then tells other
 * screens. Saving needs the `area` that `showLists` sets, so the lists come first.
 */
import { saveLatest } from '@/corvex/helpers/save-latest';
import type Dashboard from '@/corvex/models/dashboard.model';
import type Entity from '@/corvex/models/entity.model';
import type Newsletter from '@/corvex/models/newsletter.model';
import '@/corvex/stores/newsletter.store';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, Opening, View } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

interface Row {
  model: Newsletter;
}

/** Links newsletters to an entity. Each change is saved at once. Triggers "close". */
export default class EntityNewslettersAdminView extends View<{ entity: Entity }> {
  declare private area: Dashboard;
  /** As the user wants them; the area holds what the server has taken. */
  declare private linked: Collection<Newsletter>;
  declare private save: () => Promise<void>;

  preinitialize() {
    this.linked = new Collection();
    // The second callback puts the choice back to what the area holds, unless the view is gone by
    // then.
    this.save = saveLatest(
      () => this.send(),
      // The store tells the user why.
      () => !this.isDestroyed() && this.setLinked(this.area.get('newsletters').models),
    );
  }

  className() {
    return 'entity-newsletters';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { all: '.js-all', linked: '.js-linked' };
  }

  ui() {
    return { loader: '.js-loader', retry: '.js-retry' };
  }

  triggers() {
    return { 'click .js-close': 'close' };
  }

  /**
   * Rendering again brings a fresh template, with the loader shown and this button hidden, and
   * loads everything anew.
   */
  events() {
    return { 'click .js-retry': 'render' };
  }

  childViewEvents() {
    return { 'item:add': 'link', 'item:delete': 'unlink' };
  }

  template() {
    return html`<header class="entity-newsletters__bar">
        <h2>${t('main:entity.wizard.title.newsletter-list')}</h2>
        <button
          zelk-btn
          flat
          round
          icon="close"
          class="js-close"
          aria-label="${t('main:dialog.close')}"
        ></button>
      </header>
      <button zelk-btn flat class="js-retry" label="${t('main:tree.retry')}" hidden></button>
      <div class="js-all"></div>
      <div class="entity-newsletters__linked js-linked"></div>
      <div class="js-loader" zelk-inner-loading><span zelk-spinner></span></div>`;
  }

  onRender() {
    this.showLists()
      // The stores tell the user what failed.
      .catch(() => this.getUI('retry').prop('hidden', false))
      .finally(() => this.getUI('loader').prop('hidden', true));
  }

  /**
   * The area goes on holding these models, so this view's selection is taken off them.
   */
  onBeforeDestroy() {
    this.selection().deselectAll();
  }

  link({ model }: Row): void {
    this.setLinked([...this.linked.models, model]);
    void this.save();
  }

  unlink({ model }: Row): void {
    this.setLinked(this.linked.models.filter((other) => other !== model));
    void this.save();
  }

  /**
   * The cid in the label gives each view a selection of its own; both lists get the same label.
   */
  private selection() {
    return this.linked.selection(`s${this.cid}`);
  }

  private setLinked(newsletters: Newsletter[]): void {
    const selection = this.selection();
    // Models that leave are deselected while the collection still has them. Going from A, B to B,
    // C deselects A, then selects B and C.
    selection.deselect(selection.models.filter((model) => !newsletters.includes(model)));
    this.linked.set(newsletters);
    selection.select(newsletters);
  }

  private async showLists(): Promise<void> {
    const [area, all, List, Selected] = await this.whileAlive(
      Promise.all([
        mainChannel.request('store:dashboard:findOrCreateEntityArea', { entityId: this.options.entity.id! }),
        mainChannel.request('store:newsletter:getCollection', {
          useCache: false,
          excludeBaskets: false,
          all: true,
        }),
        mainChannel.request('portal:loadNewsletterChoice'),
        mainChannel.request('portal:loadChosenNewsletters'),
      ]),
    );
    this.area = area;
    this.setLinked(area.get('newsletters').models);
    const options = { collectionSelectId: this.selection().label, type: 'newsletter' };
    // The list's search changes what it is given.
    this.showChildView('all', new List({ ...options, collection: new Collection(all.models) }));
    // This list gets the live collection, not a copy, so it follows what `setLinked` does.
    this.showChildView('linked', new Selected({ ...options, collection: this.linked }));
  }

  /** What others have done since belongs to the list, too: the next save would undo it. */
  private takeOthers(sent: Newsletter[]): void {
    const present = this.area.get('newsletters').models;
    // A newsletter that was sent but is absent from the answer was taken away elsewhere; one that
    // wasn't sent was picked during the save and stays. With A, B sent, C picked since and A, D in
    // the answer, the result is A, C, D.
    const isThere = (newsletter: Newsletter) => present.includes(newsletter) || !sent.includes(newsletter);
    const added = present.filter((newsletter) => !sent.includes(newsletter));
    this.setLinked([...this.linked.models.filter(isThere), ...added]);
  }

  private async send(): Promise<void> {
    // A copy, because the user may change the choice during the request and `takeOthers` must
    // compare with what was really sent.
    const newsletters = [...this.linked.models];
    this.area = await mainChannel.request('store:dashboard:linkNewsletters', {
      model: this.area,
      properties: { newsletters: [{ id: true }] },
      data: { newsletters },
      opening: new Opening({ newsletters: [...this.area.get('newsletters').models] }),
    });
    this.takeOthers(newsletters);
    ventChannel.trigger(Events.ENTITY_REFRESH_NEWSLETTERS, { area: this.area });
  }
}
