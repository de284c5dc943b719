import { toggleStateView } from '@classic/bridges/state-view';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { html, serverHtml } from '@/lib/html';
import { countChanges } from '@/lib/mvc';
import { endPage, leavePage } from '@/lib/navigation/leaving';
import { korvaneChannel, uiChannel, ventChannel } from '@/message-channels';
import { ClassicEvents, KeyCodes } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { fetchAnswer } from '@classic/shell/io/ask';
import { takeThenRead } from '@classic/shell/guarded-forms';
import { mergeQueryString, readQuery, serializeForm } from '@classic/shell/io/query';
import { keys } from '@classic/shell/keyboard';
import { localization } from '@classic/shell/labels';
import { asHtml, createNode, showFragment, type Markup } from '@classic/shell/markup/fragments';
import { loadInto, showWaiting, waitingMessage } from '@classic/shell/markup/waiting';
import { findModule, setCurrentModule, setCurrentModuleInView } from './registry';
import { getModuleAttribut, resolvePublicModule, type NavigationRequest } from './sections';
import {
  followHistory,
  followScrolling,
  keepWithStep,
  noteContent,
  queryOf,
  renameContent,
  returnToScrolling,
  type Step,
} from '@classic/shell/history';
import { byId, CURRENT_CONTEXT, NO_CONTEXT, one } from '@classic/shell/nodes';
import { renewOwner } from '@classic/shell/owner';
import { pageState, TMP, type ViewMode } from '@classic/shell/page-state';
import { settings } from '@classic/shell/settings';
import { formatDate } from '@classic/shell/tools';
import {
  createContext,
  MAIN_CONTEXT,
  markActive,
  markModule,
  sidesOf,
  type Context,
  type ContextLook,
  type Position,
  type Side,
} from './context';
import { createDebugPanel, loadDebug } from './debug-panel';
import { Layout, type UnitPosition } from './layout';
import { loadPanes, renewLists } from './panes';
import { isWrittenOn } from '@/corvex/helpers/written-on';
import { openWindow } from '@classic/shell/windows';

export interface ContentOptions {
  /** "both" holds only for a place that has two panes. */
  pos?: Position;
  context_id?: string;
  /** The fields of this form go with the query. */
  form_id?: string;
  use_base_url?: boolean;
  /** What the module gets back by `recall` when the user returns to the place, even if he left before it had come. */
  kept?: object;
  /** Gets the answer's payload once the panes are filled. */
  callback?(payload: object): void;
}

export interface ReloadOptions extends ContentOptions {
  headerbar?: boolean;
  /** The request to show, in the place of the context's own. */
  params?: string | Record<string, string>;
}

/** Asks for what a query showed. What narrows a page stays; an action isn't done again. */
function requestAgain(query: string): NavigationRequest {
  const request: NavigationRequest = readQuery(query);
  if (!request.action && request.mod !== 'admin') request.url = escape(query);
  return request;
}

/** Lays the classic page out, and loads the server's pages into the panes of its contexts. */
export class Interface {
  static readonly idTop = 'top';
  static readonly idCenter = 'center';
  static readonly idLeft = 'left';
  static readonly idBottom = 'bottom';
  static readonly CURRENT_CONTEXT = CURRENT_CONTEXT;
  static readonly NO_CONTEXT = NO_CONTEXT;
  static readonly formatDate = formatDate;

  static convertPixelToDim(text: string): number | false | undefined {
    if (text === 'auto') return 0;
    if (text.length < 3) return false;
    return text.endsWith('px') ? Number.parseFloat(text) : undefined;
  }

  // The server's page gives these before `render`.
  top: Markup = '';
  left: Markup = '';
  center: Markup = '';
  bottom: Markup = '';

  readonly contexts: Record<string, Context> = {};
  currentContextId: string | false = false;
  /** Further contexts open only where tabs lead back. */
  hasContextTabs = false;
  private layout?: Layout;

  readonly getModuleAttribut = getModuleAttribut;
  readonly openWindow = openWindow;
  readonly createDebugPanel = createDebugPanel;
  readonly loadDebug = loadDebug;

  // The frame

  render(): void {
    this.doRender(this);
    if (settings.QIV_INFOS) showFragment(document.body, asHtml(settings.QIV_INFOS), 'prepend');
  }

  doRender(units: Record<UnitPosition, Markup>): void {
    this.initLabels();
    this.layout = new Layout(byId('w_content') ?? document.body, units);
    if (this.contextsCount() === 0) this.createContext({ id: MAIN_CONTEXT });
    this.placePanes();
    followHistory((step, showPage) => this.returnTo(step, showPage));
    followScrolling(this.layout.units.center);
    this.setCurrentContext(this.currentContextId || Object.keys(this.contexts)[0]!);
    uiChannel.on('dialog:missing', () => this.refresh());
    korvaneChannel.on('panes:covered', () => {
      const context = this.getCurrentContext();
      if (context) context.changesBefore ??= countChanges();
    });
    korvaneChannel.on('panes:uncovered', () => this.followChanges());
    korvaneChannel.on('panes:outdated', () => this.renewContent());
    hub.listen(ClassicEvents.ON_DISPLAYED_TREE, (anchor) => {
      if (this.getContextNode('left')?.contains(byId(anchor))) this.resizeLeft();
    });
  }

  updateUnit(position: UnitPosition, markup: Markup): void {
    this.layout?.fill(position, markup);
    this.placePanes();
    if (position !== 'left') return;
    this.setLeftContentVisible(true);
    this.resizeLeft();
  }

  resizeLeft(): void {
    this.layout?.fitLeft();
  }

  /** The band is as high as its content by its style. */
  resizeTop(): void {}

  /** The element that scrolls the right pane. */
  getCenter(): HTMLElement | undefined {
    return this.layout?.units.center;
  }

  setLeftContentVisible(visible?: boolean): void {
    const context = this.getCurrentContext();
    if (visible === undefined || !this.layout || !context) return;
    context.splitted = visible;
    this.layout.showLeft(visible);
  }

  // Contexts

  createContext(look: ContextLook): Context {
    const context = (this.contexts[look.id] ??= createContext(look));
    this.placePanes();
    return context;
  }

  /** Opens what the current context shows once more, in a new one. */
  duplicateContext(): void {
    const params = this.getCurrentContext()?.params ?? '';
    this.openContext().params = params;
    this.reload();
  }

  setCurrentContext(id: string): void {
    const [old, next] = [this.getCurrentContext(), this.contexts[id]];
    if (!next || next === old) return;
    if (old) findModule(readQuery(old.params).mod)?.setAside(old.id);
    this.currentContextId = next.id;
    const center = this.getCenter();
    if (old) {
      old.scrollTop = center?.scrollTop ?? 0;
      markActive(old, false);
    }
    markActive(next, true);
    if (center) center.scrollTop = next.scrollTop;
    this.setLeftContentVisible(next.splitted);
    noteContent(next);
    if (next.kept) keepWithStep({ kept: next.kept });
    if (!old) return;
    hub.fire(ClassicEvents.ON_CONTEXT_CHANGED, old.id, next.id);
    const request = readQuery(next.params);
    if (!request.mod) return;
    setCurrentModuleInView(request.mod, true);
    findModule(request.mod)?.resume(request);
  }

  contextsCount = () => Object.keys(this.contexts).length;
  contextExists = (id: string) => id in this.contexts;
  getCurrentContextId = () => this.currentContextId;
  getCurrentContext = (): Context | undefined => this.contexts[this.currentContextId || ''];
  getContextNode = (side: Side) => this.getCurrentContext()?.panes[side];

  /** Notes what the current context shows, for `reload`. The browser's "back" leads to what was there before a step. */
  setContextParams(query: string, isStep = false): void {
    const context = this.getCurrentContext();
    if (!context) return;
    context.params = query;
    if (isStep) noteContent(context, { within: true });
    else renameContent(context);
  }

  updateContextClass(contextId: string, moduleKey: string): void {
    const context = this.contexts[contextId];
    if (context) markModule(context, moduleKey);
  }

  /** Keeps with the place what its module gets back by `recall` when the user returns to it. */
  keepWithPlace(kept: object): void {
    const context = this.getCurrentContext();
    if (context) context.kept = kept;
    keepWithStep({ kept });
  }

  /** Notes what is open in the place, as fields of its query: the user finds it open when he returns. */
  noteOpened(opened: string): void {
    keepWithStep({ opened });
  }

  // Content

  /**
   * Shows the server's page for a query, after a question when the page holds unsaved input. It answers nothing: the
   * value of a script link would replace the page.
   */
  requestContent(given: string, options: ContentOptions = {}): void {
    leavePage(() => {
      const form = options.form_id ? byId(options.form_id) : null;
      if (!form) return this.showContent(given, options);
      const context_id = this.getCurrentContext()?.id;
      takeThenRead(form, (hasWaited) =>
        this.showContent(given, { ...(hasWaited && { context_id }), ...options }),
      );
    });
  }

  private showContent(given: string, options: ContentOptions): void {
    let query = given;
    try {
      if (options.form_id) query = serializeForm({ id: options.form_id }, query);
    } catch (error) {
      return tellFailure(
        new Error(`A problem occured while serializing the form '${options.form_id}'.`, { cause: error }),
      );
    }
    if (options.use_base_url) query = mergeQueryString(pageState.baseUrl, query);
    const isSplit = Boolean(getModuleAttribut(readQuery(query), 'isSplitted'));
    const context = this.beginContent(query, isSplit, options.context_id, options.kept);
    const whole = isSplit ? 'both' : 'right';
    if (context)
      this.doRequest(
        query,
        options.pos && options.pos !== 'both' ? options.pos : whole,
        context.id,
        options.callback,
      );
  }

  updateContent(query: string, options?: ContentOptions): void {
    this.requestContent(query, { use_base_url: true, ...options });
  }

  /** All that goes before a context shows something else, whether the server or the client draws it. */
  beginContent(query: string, isSplit: boolean, contextId?: string, kept?: object): Context | undefined {
    hub.fire(ClassicEvents.ON_CONTENT_REQUESTED);
    if (this.hasContextTabs && keys[KeyCodes.KEY_A]) this.openContext();
    TMP.openingOriginalFrame = 0;
    const context = contextId ? this.contexts[contextId] : this.getCurrentContext();
    if (!context) return undefined;
    const { mod } = readQuery(query);
    Object.assign(context, { params: query, kept, splitted: isSplit, changesBefore: undefined });
    noteContent(context);
    if (kept) keepWithStep({ kept });
    if (mod) markModule(context, resolvePublicModule(mod));
    if (mod) setCurrentModuleInView(mod);
    if (context === this.getCurrentContext()) this.setLeftContentVisible(isSplit);
    if (!isSplit) this.setContent('left', context.id, '');
    return context;
  }

  doRequest(
    query: string,
    position: Position,
    contextId: string,
    callback?: ContentOptions['callback'],
  ): true {
    const context = this.contexts[contextId];
    if (!context || !['left', 'right', 'both'].includes(position)) return true;
    loadPanes(context, query, position, (payload) => {
      if (position !== 'right') this.resizeLeft();
      callback?.(payload);
    });
    return true;
  }

  setContent(side: Side, contextId: string | null | undefined, markup: Markup, query?: string): boolean {
    const context = contextId ? this.contexts[contextId] : this.getCurrentContext();
    if (!context) return false;
    renewOwner(context.panes[side]);
    showFragment(context.panes[side], asHtml(markup));
    if (query) context.params = query;
    const { mod } = readQuery(query ?? '');
    if (mod) markModule(context, mod);
    return true;
  }

  /** Shows the current context again. */
  reload(options: ReloadOptions = {}): boolean {
    const context = options.context_id ? this.contexts[options.context_id] : this.getCurrentContext();
    if (!context) return false;
    if (options.headerbar) this.reloadHeaderBar();
    const { params } = options;
    const given = typeof params === 'string' ? readQuery(params) : params;
    const key = given?.mod ?? settings.CURRENT_MODULE;
    const openDocument = key === 'diff' && window.mailerView?.aticleMailerView;
    const module = findModule(key);
    const request = given ?? requestAgain(context.params);
    const scrollTop = this.getCenter()?.scrollTop;
    if (openDocument)
      leavePage(() => {
        // Not before the question: whoever stays may still change it.
        window.mailerView?.keepPlace();
        this.requestContent(mergeQueryString(context.params, `id_art_old=${openDocument}`), options);
      });
    else if (module) module.display(given || request.mod === key ? request : { mod: key });
    else if (context.params) this.requestContent(context.params, options);
    // Whoever has changed something far down in a list goes on from there. A document begins at its top.
    if (!given && !openDocument) returnToScrolling(scrollTop);
    return true;
  }

  /** Something that the whole page shows has changed. Where the user is writing, only what stands around it follows. */
  refresh(): void {
    if (!isWrittenOn()) return void this.reload({ headerbar: true, pos: 'both' });
    this.reloadHeaderBar();
    ventChannel.trigger('documentsChange');
  }

  /** An answer may ask for it: the dialog whose input it has taken closes right after it, and is no reason for a question. */
  reloadPage(): void {
    setTimeout(() => endPage(() => window.location.reload()));
  }

  /** Ends what the panes show, and lets them wait. */
  displayWaitingMessage(position: Position = 'right'): void {
    for (const pane of sidesOf(position).flatMap((side) => this.getContextNode(side) ?? [])) {
      renewOwner(pane);
      showWaiting(pane);
    }
  }

  // Small services for the server's scripts

  getWaitingMessage = (text?: Markup, visible?: boolean, inline?: boolean) =>
    waitingMessage(text, visible, inline).text;
  getMode = () => pageState.mode;
  setMode = (mode: ViewMode) => void (pageState.mode = mode);
  getBaseUrl = () => pageState.baseUrl;
  setBaseUrl = (query: string) => void (pageState.baseUrl = query);
  getDocumentWidth = () => document.documentElement.clientWidth;
  getDocumentHeight = () => document.documentElement.clientHeight;
  initLabels = () => localization.initLabels();

  getScrollBarWidth(): number {
    const probe = document.body.appendChild(
      createNode(html`<div style="position: fixed; overflow: scroll"></div>`),
    );
    const width = probe.offsetWidth - probe.clientWidth;
    probe.remove();
    return width;
  }

  getHelpNode(text: string): HTMLElement {
    return createNode(
      html`<i class="zelk-icon icon-help-circle" role="img" tabindex="0" title="${text}"></i>`,
    );
  }

  /** Opens or closes a block of further options. */
  displayAdvOptions(buttonId: string, optionsId: string): void {
    const [button, block] = [byId(buttonId), byId(optionsId)];
    if (!button || !block) return;
    const show = getComputedStyle(block).display === 'none';
    block.style.display = show ? 'block' : 'none';
    button.classList.toggle('expand', !button.classList.toggle('collapse'));
    button.setAttribute('aria-expanded', String(show));
  }

  /** The band belongs to no module: whoever turns to another one meanwhile still gets it. */
  private reloadHeaderBar(): void {
    const bar = one('.qivBandeauRight');
    if (!bar) return;
    void loadInto(bar, async ({ signal }) => {
      const url = 'ajax.php?mod=main&action=reload_head_admin_bar';
      const { html: content = '' } = await fetchAnswer(url, '', { method: 'GET', signal });
      return serverHtml(content);
    });
  }

  /** The browser went back or forth. Panes that still show the place stay as they are. */
  private returnTo(step: Step, showPage?: () => void): void {
    const { context: id, params, kept, scrollTop } = step;
    const former = this.getCurrentContext();
    const request = readQuery(params);
    this.setCurrentContext(id);
    if (kept) findModule(request.mod)?.recall(kept);
    const context = this.getCurrentContext();
    // Two searches can have one query.
    const isOther = kept && JSON.stringify(kept) !== JSON.stringify(context?.kept);
    if (context?.params !== params || isOther) setCurrentModule(requestAgain(queryOf(step)));
    else if (context === former && !showPage) {
      toggleStateView(false);
      findModule(request.mod)?.resume(request);
      this.followChanges();
    }
    returnToScrolling(scrollTop);
    // After the module's own first page.
    if (showPage) queueMicrotask(showPage);
  }

  /** No page of the portal covers the panes any more: what was changed there changes in their lists, too. */
  private followChanges(): void {
    const context = this.getCurrentContext();
    const before = context?.changesBefore;
    if (before === undefined) return;
    context!.changesBefore = undefined;
    if (before !== countChanges()) this.renewContent();
  }

  private renewContent(): void {
    const context = this.getCurrentContext();
    // Under a page of the portal it waits until the user comes back.
    if (!context || context.changesBefore !== undefined) return;
    ventChannel.trigger('documentsChange');
    void renewLists(context);
  }

  private openContext(): Context {
    const context = this.createContext({ id: String(Date.now()) });
    hub.fire(ClassicEvents.ON_CONTEXT_OPENED, context.id);
    this.setCurrentContext(context.id);
    return context;
  }

  private placePanes(): void {
    for (const { panes } of Object.values(this.contexts)) {
      for (const side of sidesOf('both'))
        if (!panes[side].isConnected) this.layout?.holderOf(side).append(panes[side]);
    }
  }
}

export const pageView = new Interface();
