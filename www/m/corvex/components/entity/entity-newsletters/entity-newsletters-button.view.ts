/*
 * Shows a button with the number of newsletters, drawn again when the collection is updated or
 * reset, and opens their list through a module that is loaded on demand. Without a model it works
 * on an empty collection.
 */
import type Dashboard from '@/corvex/models/dashboard.model';
import type Newsletter from '@/corvex/models/newsletter.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { Collection, View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

const loadPopups = lazy(() => import('@/corvex/helpers/actions/popups'));

/**
 * Upper case keeps "beta" from sorting apart from "Beta"; a missing name counts as empty text.
 */
const nameOf = (newsletter: Newsletter) => (newsletter.get('name') ?? '').toUpperCase();

/** How many newsletters go with a topic, or with an entity's area. Pointing at it or pressing it lists them. */
export default class EntityNewslettersButton extends View<object, Dashboard | undefined> {
  declare private newsletters: Collection<Newsletter>;
  declare private isOpening?: boolean;

  initialize() {
    this.newsletters = this.model?.get('newsletters') ?? new Collection();
    // The comparator stays on the collection, so newsletters that are added later fall into place,
    // too.
    this.newsletters.comparator = (one, other) => nameOf(one).localeCompare(nameOf(other));
    this.newsletters.sort();
    this.listenTo(this.newsletters, 'update reset', this.render);
  }

  className() {
    return 'js-dashboard-viewer-newsletters';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  events() {
    return { 'pointerenter button': 'onPointerEnter', 'click button': 'showList' };
  }

  template() {
    const { length } = this.newsletters;
    return html`<button zelk-btn flat icon="newspaper" aria-haspopup="true" ${length === 0 && html`disable`}>
      <span>${t('main:newsletter.title')} <span class="entity-newsletters__count">${length}</span></span>
    </button>`;
  }

  /** A finger enters as it presses. */
  onPointerEnter({ originalEvent }: { originalEvent: PointerEvent }) {
    // Other pointers open the list by the click.
    if (originalEvent.pointerType === 'mouse') this.showList();
  }

  showList(): void {
    // The flag covers the time in which the module loads, the query the time in which a popup is
    // open. A mouse that enters and then clicks thus gets one list.
    if (this.isOpening || document.querySelector('.dashboard-newsletters-popup-viewer')) return;
    this.isOpening = true;
    this.whileAlive(loadPopups())
      .then((popups) => popups.showNewslettersPopup(this.newsletters, this.el, { navigateOnClick: true }))
      .catch(console.error)
      .finally(() => (this.isOpening = false));
  }
}
