import App from '@/app';
import { Consts } from '@/consts';
import Section from '@/corvex/models/section.model';
import { Events } from '@/events';
import { base64Decode } from '@/lib/helpers/helpers-crypto';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html, serverHtml } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, View, type AnyView, type Collection } from '@/lib/mvc';
import { mainChannel, metasearchChannel, ventChannel } from '@/message-channels';
import { ZELKBtn } from '@/ui/zelk/components/btn/ZELKBtn';
import OnboardView from '@/fenwold/harrowby/components/onboard/views/onboard.view';
import SectionView from './section.view';

type Sections = Collection<Section>;

class SectionList extends CollectionView<object, Section, Sections, SectionView> {
  static childView = SectionView;

  /** Portals can have hundreds of cards: those far from the window are made when it comes near. */
  declare private observer: IntersectionObserver;

  initialize() {
    const follow = (entries: IntersectionObserverEntry[]) => {
      for (const { isIntersecting, target } of entries) {
        if (!isIntersecting) continue;
        this.observer.unobserve(target);
        this.children.find(({ el }) => el === target)?.comeNear();
      }
    };
    this.observer = new IntersectionObserver(follow, { rootMargin: '100%' });
  }

  className() {
    return 'explorer-sections';
  }

  childViewOptions(section: Section) {
    const { collection } = this;
    return { id: `section-${section.id}`, collection, itemClasses: 'card-list__item--group' };
  }

  onAddChild(_list: this, section: SectionView) {
    this.observer.observe(section.el);
  }

  onBeforeDestroy() {
    this.observer.disconnect();
  }
}

/** The top of the page while the rest is drawn anew: the user may be typing in its search. */
let kept: { header: AnyView; focused?: HTMLElement } | undefined;

/** The portal's home: all sections with their groups. */
export default class SectionListView extends View<object, never, Sections> {
  className() {
    return 'dashboard-admin';
  }

  regions() {
    return {
      header: '.js-header',
      list: '.js-sections',
      addSection: '.js-add-section',
      footer: '.js-footer',
    };
  }

  collectionEvents() {
    return { 'section:reorder': 'reload' };
  }

  initialize() {
    const showMode = (isOn: unknown) =>
      this.el.classList.toggle('dashboard-admin--configuring', Boolean(isOn));
    showMode(App.isInEditMode);
    this.listenTo(mainChannel, 'application:toggleEditMode', showMode);
  }

  template() {
    return html`<div class="js-header"></div>
      <div class="js-sections"></div>
      <div class="dashboard-admin__add js-add-section"></div>
      <footer class="dashboard-admin__footer js-footer"></footer>`;
  }

  onRender() {
    metasearchChannel.request(Consts.MS_CLEAR_CURRENT_SEARCH_FILTERS);
    if (!App.isInKORVANEContext()) this.showChildView('header', kept?.header ?? new OnboardView());
    this.showChildView('list', new SectionList({ collection: this.collection }));
    if (checkUserRight(Consts.MODULE_SPACE, Consts.RIGHT_ADMIN)) this.showAddButton();
    if (window.HTML_FOOTER_64) {
      const footer = serverHtml(base64Decode(window.HTML_FOOTER_64));
      this.showChildView('footer', new View({ template: () => footer }));
    }
  }

  onAttach() {
    kept?.focused?.focus({ preventScroll: true });
    kept = undefined;
  }

  onBeforeDestroy() {
    const focused = this.focusedInHeader();
    const header = this.getRegion('header').detachView();
    if (!header) return;
    const mine = (kept = { header, focused });
    // The same page takes it over at once, and no other one does.
    queueMicrotask(() => {
      if (kept !== mine) return;
      kept = undefined;
      header.destroy();
    });
  }

  _addSectionClick(): void {
    const section = new Section();
    section.collection = this.collection;
    section[Events.CALLBACK_EDIT]();
  }

  /** Draws the sections in their new order, at the one that was moved, unless the user has gone on to the search. */
  reload({ id }: Section): void {
    const anchor = this.focusedInHeader() ? undefined : `#section-${id}`;
    ventChannel.trigger(Events.STATES_NAVIGATE, {
      route: [Consts.TYPE_SECTIONS_ALL],
      cfg: { useCache: false, anchor },
    });
  }

  private focusedInHeader(): HTMLElement | undefined {
    return this.el.querySelector<HTMLElement>('.js-header :focus') ?? undefined;
  }

  private showAddButton(): void {
    const button = new ZELKBtn({
      outline: true,
      icon: 'plus',
      label: t('harrowby:explorer.add-section'),
    });
    button.on('click', () => this._addSectionClick());
    this.showChildView('addSection', button);
  }
}

declare module '@/message-channels' {
  interface MetasearchRequests {
    /** The search begins anew when it is opened again. */
    [Consts.MS_CLEAR_CURRENT_SEARCH_FILTERS](): void;
  }
}

declare global {
  interface Window {
    /** The platform's own markup for the end of the portal's home. */
    HTML_FOOTER_64?: string;
  }
}
