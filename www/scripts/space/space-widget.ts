import { dialogManager } from '@classic/dialogs/dialog-manager';
import type { DialogPanel, Validation } from '@classic/dialogs/dialog-panel';
import type { DialogFormTabbed } from '@classic/dialogs/tabbed-dialog';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { runAnswer } from '@classic/shell/io/answer';
import { ask, change } from '@classic/shell/io/ask';
import { describeFailure, isAborted } from '@classic/shell/io/failure';
import { sendInTurn } from '@classic/shell/io/in-turn';
import type { Fields } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { asHtml, createNode, evalScripts, showFragment, type Markup } from '@classic/shell/markup/fragments';
import { createIconButton } from '@classic/shell/markup/icon-button';
import { showFailure, waitingMessage } from '@classic/shell/markup/waiting';
import { toNode } from '@classic/shell/nodes';
import { Owner, ownerOf, removeNode } from '@classic/shell/owner';
import { isOn } from '@classic/shell/settings';
import { widgetManager } from '@classic/shell/widget-manager';
import { MOST_FAILURES } from '@classic/widget/lab/poll';
import { html } from '@/lib/html';
import InputGuard from '@/ui/core/input-guard';
import { buildBox, foldBox, showBoxActions } from './box';
import { deleteBox, duplicateBox, publishChart } from './box-commands';
import { editDialogId, showEditDialog } from './edit-dialog';
import type { UpdateOptions, WidgetAnswer, WidgetConfig, WidgetId, WidgetRecord } from './protocol';

declare module '@classic/shell/widget-manager' {
  interface WidgetTypes {
    space: qivSpaceWidget;
  }
}

/** What the scripts of a content find by its id. */
const DRAWINGS = '.nlyz_chart, .concept_list, .calendareimg, .custom_widget_discussion, .space_discussion';

const isField = (entry: [string, UpdateOptions[string]]): entry is [string, Fields[string]] =>
  entry[1] !== undefined && typeof entry[1] !== 'function';

/** A widget whose content the server computes: in a box of a classic page, or in an element that the portal gives. */
export class qivSpaceWidget {
  /** How long a widget waits before it asks again for a content that isn't ready, in milliseconds. */
  static readonly timerForUpdate = 3000;
  static readonly allStylesClass = Array.from({ length: 9 }, (_, index) => `space_title_${index}`);

  /** Its type in the widget manager; its kind is `cfg.type`. */
  readonly type = 'space';
  /** Ends when it is removed, or when its content leaves the page. */
  readonly owner = new Owner();
  name: string;
  node: HTMLElement | null;
  contentNode: HTMLElement | null;
  canBeReloaded: boolean;
  cache?: WidgetAnswer;
  updateWhenReady: boolean;
  load_dynamically: boolean;
  showLastDate: boolean;
  contOpened: boolean;
  /** Nothing is asked for it any more. */
  isAborted = false;
  readerMode = false;

  // From the last answer.
  originalCfg: WidgetConfig = {};
  messageWait: string | false = false;
  manualRefresh = false;
  lastDateOfResfresh: string | false = false;
  _load_asynchronously = false;
  _load_dynamically = false;
  legend: string | false = false;
  showLegend = false;
  content: string | false = false;
  title?: string;
  titleClass?: string;

  /** The latest request, and the wait that may follow it. */
  private update?: Owner;

  constructor(
    readonly id: WidgetId,
    readonly cfg: WidgetRecord = {},
  ) {
    this.name = cfg.name ?? '';
    this.node = toNode(cfg.node);
    this.contentNode = toNode(cfg.content_node);
    this.canBeReloaded = cfg.canBeReloaded ?? true;
    this.cache = cfg.cache;
    this.updateWhenReady = cfg.updateWhenReady ?? false;
    this.load_dynamically = cfg.load_dynamically ?? false;
    this.showLastDate = cfg.showLastDate ?? true;
    this.contOpened = isOn(cfg.opened);
    widgetManager.tryRegisterWidget(this, true);
    this.owner.onEnd(() => widgetManager.unRegisterWidget(this));
  }

  getId(): WidgetId {
    return this.id;
  }

  getAnchorNode(): HTMLElement | null {
    return this.node;
  }

  getAnchorContentNode(): HTMLElement | null {
    return this.contentNode;
  }

  /** Its content element stays: in the portal a newer widget of the same id may be drawing there. */
  remove(): void {
    this.owner.end();
    removeNode(this.node);
  }

  // The content

  /** The promise tells when the first answer shows, be that a failure or "not ready yet". */
  async init(): Promise<void> {
    if (this.contentNode) {
      showFragment(this.contentNode, html``);
      ownerOf(this.contentNode).signal.addEventListener('abort', () => this.owner.end(), {
        signal: this.owner.signal,
      });
    }
    if (this._load_asynchronously) this.setWaitMessage(htmlLabel('nlyz_space_stat_compute_async_wait'));
    if (this.cache) {
      runAnswer(this.cache);
      this.updateContent(this.cache);
      if (this.updateWhenReady) await this.updateWidget(false, { overridecache: true });
      return;
    }
    if (this.content) {
      this.render();
      if (!this._load_dynamically) return;
    }
    await this.updateWidget(false, { overridecache: false });
  }

  reload(): void {
    void this.updateWidget(false, { overridecache: true });
  }

  /** Asks for the content; with `save` the options become its settings. The promise never rejects. */
  async updateWidget(save = false, options: UpdateOptions = {}): Promise<void> {
    if (this.isAborted) return console.info('widget is aborted');
    if (options.setWait !== false) this.setWaitMessage('');
    this.reset();
    const update = this.beginUpdate();
    const fields = {
      ...Object.fromEntries(Object.entries(options).filter(isField)),
      ...(this.readerMode && { readerMode: 1 }),
      boxId: this.id,
      save: save ? 1 : 0,
    } as const;
    try {
      const answer = await (save ? change : ask)('space.updateBox', fields, { signal: update.signal });
      this.updateContent(answer, options);
    } catch (error) {
      // Nobody waits for a read that was overtaken; a save that failed is told all the same.
      if (update.hasEnded) return save ? tellUnsaved(error, options) : undefined;
      this.setVisibleWaitMessage(false);
      if (options.onFailure) options.onFailure(error);
      else if (this.contentNode)
        showFailure(this.contentNode, describeFailure(error), () => {
          showFragment(this.contentNode!, html``);
          void this.updateWidget(save, options);
        });
    }
  }

  updateContent(answer: WidgetAnswer, options: UpdateOptions = {}): void {
    if (!this.contentNode?.isConnected) return;
    const { html: markup, YUIParam: config = {} } = answer;
    if (!config.messageWait) this.setVisibleWaitMessage(false);
    if (Object.keys(config).length === 0) this.content = markup ?? false;
    else this.applyConfig(config.messageWait || !markup ? config : { ...config, content: markup });
    this.render();
    if (markup) evalScripts(markup);
    options.onSuccess?.(answer);
  }

  applyConfig(config: WidgetConfig): void {
    this.originalCfg = config;
    this.messageWait = config.messageWait ?? this.messageWait;
    this.manualRefresh = 'manualRefresh' in config;
    this.lastDateOfResfresh = (this.manualRefresh && config.lastDateOfResfresh) || false;
    this._load_asynchronously = isOn(config._load_asynchronously ?? this._load_asynchronously);
    this._load_dynamically = isOn(config._load_dynamically ?? this._load_dynamically);
    this.legend = config.legend ?? false;
    const legend = config.presentation?.graph_show_legend;
    if (legend) this.showLegend = isOn(legend._value);
    this.content = config.content ?? false;
    this.title = config.title ?? this.title;
    this.titleClass = config.titleClass ?? this.titleClass;
  }

  render(): void {
    this.renderContent();
    this.renderDecoration();
    if (!this.messageWait) return;
    this.setWaitMessage(this.messageWait);
    this.messageWait = false;
    this.askAgainLater();
  }

  /** Without the content's scripts, which run once all is drawn. */
  renderContent(): void {
    const content = document.createDocumentFragment();
    content.append(...createNode(html`<div>${asHtml(this.content)}</div>`).childNodes);
    if (this.contentNode) showFragment(this.contentNode, content);
  }

  /** Frees the ids of the drawings, so that the scripts of the next answer don't draw in the old ones. */
  reset(): void {
    for (const drawing of this.contentNode?.querySelectorAll(DRAWINGS) ?? []) {
      drawing.id = `chartunderReloading${this.id}`;
      drawing.classList.remove('concept_list');
    }
  }

  /** For what the user does that draws the content anew: he may have typed something there. */
  protected leaveContent(go: () => void): void {
    if (this.contentNode) void InputGuard.leave(this.contentNode, go);
    else go();
  }

  // What stands around the content

  renderDecoration(): void {
    this.addTitle();
    this.addLegend();
    this.addTools();
  }

  addTitle(): void {
    const header = this.node?.querySelector('.MySpaceBox_header');
    if (this.title) this.node?.querySelector('.MySpace_title')?.replaceChildren(this.title);
    if (!this.titleClass) return;
    header?.classList.remove(...qivSpaceWidget.allStylesClass);
    header?.classList.add(...this.titleClass.split(' ').filter(Boolean));
  }

  addTools(): void {
    if (!this.contentNode) return;
    if (!this.contentNode.querySelector('.internal_modif')) {
      const date =
        this.showLastDate &&
        this.lastDateOfResfresh &&
        html`<a id="button_refreshBox_${this.id}" class="button_refresh button" href="#" hidden></a>`;
      const strip = html`<span class="internal_modif"
        >${date}
        <div class="waitNode" hidden></div
      ></span>`;
      showFragment(this.contentNode, strip, 'prepend');
    }
    if (this.showLastDate) this.addLastDateOfRefresh();
  }

  addLastDateOfRefresh(): void {
    const link = this.contentNode?.querySelector<HTMLElement>('.button_refresh');
    if (!link || !this.manualRefresh || !this.lastDateOfResfresh) return;
    this.setVisibleLastDateOfRefresh(true);
    link.textContent = this.lastDateOfResfresh;
    link.title = T('space_refresh_item');
    // Not a listener, since the strip may be decorated again.
    link.onclick = (event) => {
      event.preventDefault();
      this.leaveContent(() => this.reload());
    };
  }

  setVisibleLastDateOfRefresh(shown: boolean): void {
    this.contentNode?.querySelector('.button_refresh')?.toggleAttribute('hidden', !shown);
  }

  addLegend(): void {
    if (!this.showLegend || !this.legend || !this.contentNode) return;
    const place = this.contentNode.querySelector('.legend');
    if (place) showFragment(place, asHtml(this.legend));
    else showFragment(this.contentNode, html`<span class="legend">${asHtml(this.legend)}</span>`, 'prepend');
  }

  /** Without words, those that show stay: they would blink each time that the widget asks again. */
  setWaitMessage(text: Markup): void {
    this.addTools();
    const place = this.contentNode?.querySelector<HTMLElement>('.waitNode');
    if (place && (text || place.hidden)) showFragment(place, waitingMessage(text, true, true));
    this.setVisibleWaitMessage(true);
  }

  setVisibleWaitMessage(shown: boolean): void {
    this.contentNode?.querySelector('.waitNode')?.toggleAttribute('hidden', !shown);
  }

  /** The heading of a part of the content. */
  createTitle(text: Markup): HTMLElement {
    return createNode(html`<div class="widget_pane_title">${asHtml(text)}</div>`);
  }

  // The box

  buildContainer(): HTMLElement {
    return buildBox(this);
  }

  createRefreshButton(): HTMLElement | undefined {
    if (!this.canBeReloaded) return undefined;
    const refresh = () => this.leaveContent(() => this.reload());
    return createIconButton('icon-refresh', T('space_refresh_item'), refresh, 'MySpace_refresh');
  }

  showActions(event: MouseEvent, header: HTMLElement, show: boolean): void {
    showBoxActions(this, event, header, show);
  }

  minimize(): void {
    this.contOpened = !this.contOpened;
    foldBox(this);
    const fields = { boxId: this.id, isOpened: this.contOpened ? 1 : 0 } as const;
    sendInTurn(`fold ${this.id}`, () => change('space.onMinimizeBox', fields)).catch(tellFailure);
  }

  showEditDialog(onSubmit?: Validation<DialogFormTabbed>): void {
    this.registerToEditDialogOpened();
    showEditDialog(this, onSubmit);
  }

  /** For the kinds that prepare their edit dialog: it runs just before that is asked for. */
  registerToEditDialogOpened(): void {}

  getEditDialog(): DialogPanel | undefined {
    return dialogManager.getDialogWithId(editDialogId(this));
  }

  clone(): void {
    duplicateBox(this).catch(tellFailure);
  }

  publish(): void {
    publishChart(this);
  }

  del(): void {
    deleteBox(this);
  }

  /** For a content that isn't ready. The waiting outlasts a few failed answers. */
  private askAgainLater(failures = 0): void {
    const onFailure = () => {
      this.setVisibleWaitMessage(true);
      this.askAgainLater(failures + 1);
    };
    const options = { overridecache: 0, ...(failures + 1 < MOST_FAILURES && { onFailure }) } as const;
    this.beginUpdate().later(qivSpaceWidget.timerForUpdate, () => void this.updateWidget(false, options));
  }

  private beginUpdate(): Owner {
    this.update?.end();
    return (this.update = new Owner(this.owner.signal));
  }
}

function tellUnsaved(error: unknown, options: UpdateOptions): void {
  if (isAborted(error)) return;
  if (options.onFailure) options.onFailure(error);
  else tellFailure(error);
}
