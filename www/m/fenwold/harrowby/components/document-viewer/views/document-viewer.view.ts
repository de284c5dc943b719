/*
 * Shows one document and leads to its neighbours in the list that cfg carries, by button, arrow
 * key or swipe. The three ways meet in goTo, which checks the index, lets leavePage decide, and
 * then has changeDocument trigger a state replacement with the new index and the swipe direction
 * in its cfg. A viewer that starts with such a cfg reads both back in initialize, and slides in
 * from the side opposite to the one the last document left by. The list is optional: without it
 * there are no neighbours and no swiping.
 */
import { Consts, type TypeName } from '@/consts';
import DocumentTagFactory from '@/corvex/components/autocomplete-list/views/document-tag/document-tag-factory.view';
import DocumentViewerGeneric, {
  type DocumentViewerOptions,
} from '@/corvex/components/document-viewer-generic/views/document-viewer-generic.view';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import { Events } from '@/events';
import { checkDocViewerFieldRight } from '@/lib/helpers/helpers-rights';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { Collection, Id } from '@/lib/mvc';
import type { StateConfig } from '@/lib/navigation/definitions';
import { leavePage } from '@/lib/navigation/leaving';
import { mainChannel, ventChannel } from '@/message-channels';
import { isTyped } from '@/lib/typing';
import { ZELKBtn } from '@/ui/zelk/components/btn/ZELKBtn';
import SwipeBehavior, { type Direction } from '@/fenwold/harrowby/components/document-viewer/swipe.behavior';

interface PortalViewerOptions extends DocumentViewerOptions {
  /** The viewer stands in a synthesis, which has its own way out. */
  synthesis?: unknown;
}

/**
 * Each name is both a value of the model's status and the end of a CSS class, so the spelling has
 * to agree with both.
 */
const STATUSES = ['prepa', 'collect', 'prop', 'validated', 'refuse', 'publie'];

/** A document in the portal, with the way to its neighbours in the list that it was opened from. */
export default class PortalDocumentViewer extends DocumentViewerGeneric<PortalViewerOptions> {
  /**
   * With declare no field is emitted, so a value that initialize sets while a base constructor
   * runs isn't overwritten with undefined afterwards.
   */
  declare fullScreen: boolean;
  declare articlesCollection?: Collection<Document>;
  declare articleIndex: number;
  declare context?: TypeName;
  declare contextId?: Id;
  declare fromDirection?: Direction;
  declare hideCloseButton: boolean;

  initialize(options: PortalViewerOptions) {
    super.initialize(options);
    // A cfg is created when none is given, so that the reads and the delete below have an object.
    // One that was given is changed in place, not copied.
    const cfg: StateConfig = (options.cfg ??= {});
    const { articlesCollection, articleIndex, context, contextId, fromDirection } = cfg;
    Object.assign(this, { articlesCollection, context, contextId, fromDirection });
    this.fullScreen = cfg.fullScreen ?? true;
    this.hideCloseButton = cfg.hideCloseButton ?? true;
    // An index of 0 or none is looked up by the model. A model that the list doesn't hold gives
    // -1: then no previous button shows, and next leads to the first document.
    this.articleIndex = articleIndex || (articlesCollection?.indexOf(this.model) ?? 0);
    // It acts once.
    delete cfg.fromDirection;

    this.listenTo(ventChannel, Events.ENTITY_REFRESH_ENTITY_GRAPH, this.refresh);
    this.listenTo(this.controller, 'text:changed', this.nameWindow);
    this.listenToDom(document, 'keydown', (event) => this.onKeydown(event));
  }

  behaviors() {
    return { SwipeBehavior };
  }

  regions() {
    return {
      ...super.regions(),
      close: '.document-viewer__close',
      previous: '.document-viewer__previous',
      next: '.document-viewer__next',
    };
  }

  template() {
    return html`<div class="document-viewer__previous phone-hide"></div>
      ${super.template()}
      <div class="document-viewer__next phone-hide"></div>
      <div class="document-viewer__close phone-hide"></div>`;
  }

  onAttach() {
    super.onAttach();
    // In a pop-up or a dialog the room is given.
    this.el.classList.toggle('document-viewer--full-screen', this.fullScreen && !this.options.doNotFetch);
    this.el.classList.toggle('swappable', this.canSwipe());
    this.showStatus();
    // After a swipe to the left the document comes in from the right, starting half its own width
    // away, and is sent to 0 two frames later.
    if (this.fromDirection) {
      this.positionateArticleForSwipe(this.fromDirection === 'left' ? '50%' : '-50%');
      this.el.classList.add('animate');
    }
    this.displayNavigationButtons();
    if (this.fromDirection) {
      // The place where it begins has to be drawn first.
      requestAnimationFrame(() => requestAnimationFrame(() => this.positionateArticleForSwipe(0)));
    }
  }

  onDataReady() {
    super.onDataReady();
    this.listenTo(this.model, 'change:title', this.nameWindow);
    this.showStatus();
    this.displayTags();
    // At the end of the list there is nothing at the next index, and no request goes out.
    this.preloadDocument(this.articleIndex + 1);
  }

  onStatusChange() {
    super.onStatusChange();
    this.showStatus();
  }

  /** The entities of the document have changed. */
  async refresh(): Promise<void> {
    const { id } = this.model;
    // A copy takes the useCache flag, so that later requests built from the options keep their own
    // setting.
    const cfg = { ...this.options.cfg, useCache: false };
    const typeName = this.model.getType() as TypeName;
    try {
      // The answer itself isn't read; the entities are taken from this.model once the fetch is
      // over.
      await mainChannel.request('states:fetchDataFromType', { typeName, cfg, params: { id } });
    } catch {
      // A failed fetch leaves the present highlights as they are.
      return;
    }
    // The view may have been destroyed during the await, so this can only be asked here.
    if (this.isDestroyed() || !(this.model instanceof CapitalizedDocument)) return;
    this.documentHighlighterController?.registerEntities(this.model.get('entities'));
    this.reinitHighlight();
  }

  displayTags(): void {
    const { model } = this;
    if (!checkDocViewerFieldRight('hashtags', model)) return;
    const tags = new DocumentTagFactory({
      documentId: model.id!,
      documentType: model.getType(),
      displayTag: model.getType() === Consts.TYPE_CAPITALIZED_DOCUMENT,
      needFetching: false,
    });
    this.showChildView('tags', tags);
  }

  /** The window is named after the document as it is read. */
  private nameWindow(): void {
    // While another state is current its title has to stay. The models are compared by identity,
    // so a second instance with the same id doesn't count as this document.
    if (mainChannel.request('states:getCurrentContext')?.data !== this.model) return;
    mainChannel.trigger('controller:setPageTitle', mainChannel.request('states:getPageTitleFromContext'));
  }

  private showStatus(): void {
    // This runs on attach, when the data is ready and at each change of status, so it sets each
    // class outright: from 'prepa' to 'prop', the first goes and the second comes. A document of
    // another type, or a status outside the list, ends with 'status-unknown' alone.
    const status = this.model instanceof CapitalizedDocument ? this.model.get('status') : undefined;
    const { classList } = this.el.querySelector('.full-article')!;
    for (const name of STATUSES) classList.toggle(`status-${name}`, name === status);
    classList.toggle('status-unknown', !STATUSES.includes(status ?? ''));
  }

  // The neighbours

  private displayNavigationButtons(): void {
    const { articleIndex, articlesCollection, fullScreen, hideCloseButton, options } = this;
    if (!fullScreen) return;
    // As initialize takes hideCloseButton for true when it is left out, cfg has to say false for
    // this button to show.
    if (!hideCloseButton && !options.synthesis) this.showButton('close', 'cancel-1', () => this.close());
    if (!articlesCollection) return;
    // In a list of three, index 0 gets only next, 1 gets both and 2 only previous. The arrow
    // functions keep whatever the click passes from arriving as a direction.
    if (articleIndex > 0) this.showButton('previous', 'angle-left', () => this.goToPrevious());
    if (articleIndex < articlesCollection.length - 1) {
      this.showButton('next', 'angle-right', () => this.goToNext());
    }
  }

  private showButton(name: 'close' | 'previous' | 'next', icon: string, act: () => void): void {
    const tooltip = t(`main:document-viewer.${name}`);
    const button = new ZELKBtn({ round: true, outline: true, icon, tooltip });
    button.on('click', act);
    this.showChildView(name, button);
  }

  close(): void {
    ventChannel.trigger(Events.STATES_GO_BACK);
  }

  goToPrevious(direction?: Direction): void {
    this.goTo(this.articleIndex - 1, direction);
  }

  goToNext(direction?: Direction): void {
    this.goTo(this.articleIndex + 1, direction);
  }

  /** Whoever writes in the document is asked first, and finds it in its place if he stays. */
  private goTo(index: number, direction?: Direction): void {
    // The test for a negative index stands apart, so that going back from 0 stops there whatever
    // at() makes of -1.
    if (!this.articlesCollection?.at(index) || index < 0) return;
    leavePage(() => {
      // Set inside the callback: if it were set before, a reader who stays would have the index of
      // a document that isn't shown, and the next key press would skip one.
      this.articleIndex = index;
      this.changeDocument(direction);
    });
  }

  /** Shows the document at `articleIndex`. After a swipe it follows the finger; at a desk the eyes stay where they are. */
  changeDocument(direction?: Direction): void {
    this.el.classList.add('animate');
    this.el.classList.remove('swapping');
    const { articleIndex, articlesCollection, context, contextId } = this;
    const target = articlesCollection?.at(articleIndex);
    if (!target) return;
    const type = target.getType() as TypeName;
    // 'left' shifts by a whole width to the left, so the document goes on the way the finger
    // pushed it.
    if (direction) this.positionateArticleForSwipe(direction);
    // The three keys after the spread replace those of the present document. Buttons and arrow
    // keys give no direction, so fromDirection is undefined and the following document doesn't
    // slide in.
    ventChannel.trigger(Events.STATES_REPLACE, {
      route: [type],
      ids: { [type]: target.id, ...(context && { [context]: contextId }) },
      cfg: { ...this.options.cfg, articleIndex, shortModel: target, fromDirection: direction },
    });
  }

  /** Has the next document ready when the reader turns to it. */
  private preloadDocument(index: number): void {
    const document = this.articlesCollection?.at(index);
    if (!document) return;
    const { storeOptions } =
      mainChannel.request('states:getRoutingDefinitionGraph')[document.getType() as TypeName] ?? {};
    // The id and the error handler come last, so that neither spread can replace them.
    const request = {
      ...this.options.cfg,
      ...storeOptions,
      id: document.id!,
      // Nobody has asked for this document yet, so a failure cancels the event's default handling.
      error: (_document: unknown, _response: unknown, event: Event) => event.preventDefault(),
    };
    if (document instanceof CapitalizedDocument)
      mainChannel.request('store:capitalized-document:getItem', request);
    else mainChannel.request('store:indexed-document:getItem', request);
  }

  // Fingers and keys

  canSwipe(): boolean {
    // The index plays no part: at the first document a swipe to the right still drags, and goTo
    // then turns it down.
    return (this.articlesCollection?.length ?? 0) > 1;
  }

  /**
   * Takes pixels from a drag, a side for a whole width, or another CSS length as it stands. On a
   * width of 400, 50 gives 50px, -900 is held at -400px, 'left' gives -400px and '50%' passes
   * through.
   */
  positionateArticleForSwipe(delta: number | string): void {
    const width = this.el.clientWidth;
    const sides: Record<string, number> = { left: -width, right: width };
    const shift = sides[delta] ?? delta;
    const place = typeof shift === 'number' ? `${Math.min(width, Math.max(-width, shift))}px` : shift;
    this.el.style.transform = `translate3d(${place}, 0, 0)`;
  }

  private onKeydown(event: KeyboardEvent): void {
    const target = event.target as Element;
    // Keys belong to whatever lies above, and to the fields.
    const surroundings = this.el.closest('main, [role="dialog"]') ?? this.el;
    // With nothing focused the target is the body, which lies outside the surroundings and so
    // needs a test of its own.
    if (target !== document.body && !surroundings.contains(target)) return;
    if (event.defaultPrevented || event.ctrlKey || event.metaKey || event.altKey || isTyped(event)) return;
    if (event.key === 'ArrowLeft') this.goToPrevious();
    else if (event.key === 'ArrowRight') this.goToNext();
    else return;
    // Reached for the two arrows only, also where the list ends; other keys keep their default.
    event.preventDefault();
  }
}

/**
 * Merged into the StateConfig of that module, so these keys are typed wherever a cfg is.
 */
declare module '@/lib/navigation/definitions' {
  interface StateConfig {
    /** The list that a document was opened from, and its place there. */
    articlesCollection?: Collection<Document>;
    articleIndex?: number;
    /** The state that holds the list. */
    context?: TypeName;
    contextId?: Id;
    /** The document has the page for itself. */
    fullScreen?: boolean;
    /** The side to which the document before has gone. */
    fromDirection?: Direction;
    /**
     * Taken for true when left out, as fullScreen is.
     */
    hideCloseButton?: boolean;
  }
}
