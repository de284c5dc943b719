import { tellFailure } from '@classic/dialogs/tell-failure';
import { isInPlace, keepLook, takeLook } from '@classic/shell/history';
import { platformUrl } from '@classic/shell/io/addresses';
import { fetchAnswer } from '@classic/shell/io/ask';
import { describeFailure, isAborted } from '@classic/shell/io/failure';
import { failureIn } from '@classic/shell/io/failure-in-frame';
import { joinQueries, stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { asHtml, createNode, showFragment, type Markup } from '@classic/shell/markup/fragments';
import { showFailure, waitingMessage } from '@classic/shell/markup/waiting';
import { one, whenPresent } from '@classic/shell/nodes';
import { Owner, ownerOf } from '@classic/shell/owner';
import { isOn, settings, type Flag } from '@classic/shell/settings';
import { subscribe } from '@classic/shell/subscribe';
import { html } from '@/lib/html';
import type { Numeric } from './data';
import { exportToOffice } from './office';
import { fitToPaper } from './paper';
import { postForText, splitAddress } from './requests';
import { themeValue, type ThemeValue } from './theme';

export interface GraphicConfig<Data = unknown> {
  /** The selector of the element that it draws into. */
  anchor?: string;
  data?: Data;
  /** The query of "mod.php" that answers the data, where there is no `data`. */
  url?: string;
  graphId?: string;
  /** Pixels, or a CSS length. */
  width?: Numeric;
  height?: Numeric;
  zoom?: Numeric;
  /** It takes its width from its container, and is `ratio` times as high. */
  updateOffset?: Flag;
  ratio?: Numeric;
  inPopup?: Flag;
  /** The server is still computing; `progress` is in percent. */
  in_progress?: Flag;
  progress?: Numeric;
  message?: Markup;
  /** `AbstractGraphic.onRenderingPrint` makes the page print itself. */
  onRendering?: unknown;
  keyTheming?: string;
  /** Colours joined by commas. */
  paletteCustom?: string;
  baseFont?: string;
  baseFontSize?: Numeric;
}

const DEFAULT_WIDTH = 500;
/** Nobody sees what the page in a hidden frame says: it tells the page around it. */
const PRINT_FAILED = 'printfailed';
const REFRESH_AFTER = 4000;
const MOST_FAILED_REFRESHES = 3;

export const emptyMessage = (text: Markup) =>
  html`<div class="graphic-empty" role="status">
    <i class="icon-eye-off" aria-hidden="true"></i>${asHtml(text)}
  </div>`;

/** One graphic to an element: the next one ends whatever the last one still does. */
const occupants = new WeakMap<Element, { release(): void }>();

/**
 * What all classic graphics share: their place, their data or its address, their theme, and the waiting, empty and
 * failed states. A subclass calls `loadGraph()` or `renderWhenPresent()`, and begins `render` with `beginDrawing()`.
 */
export class AbstractGraphic<Data = unknown> {
  static readonly onRenderingPrint = 'print';

  anchor: string;
  message?: Markup;
  onRendering?: unknown;
  zoom: number;
  width: Numeric;
  height: Numeric;
  inPopup: boolean;
  noDataLabel: Markup = T('empty_data');
  updateOffset: boolean;
  ratio: number;
  url?: string;
  in_progress: boolean;
  progress?: Numeric;
  keyTheming: string;
  paletteCustom: string[];
  baseFont: string;
  baseFontSize: number;

  private id: string;
  private data?: Data;
  private title = '';
  private isVisible = true;
  private node?: HTMLElement;
  /** Of the request or the wait under way, and of what is drawn. */
  private loading = new Owner();
  private drawing?: Owner;

  constructor(
    cfg: GraphicConfig<Data>,
    /** Names its section of the theme. */
    readonly type?: string,
  ) {
    this.anchor = cfg.anchor ?? '';
    this.message = cfg.message;
    this.onRendering = cfg.onRendering;
    this.id = cfg.graphId || 'onegraph';
    this.zoom = Number(cfg.zoom) || 1.5;
    this.width = cfg.width || DEFAULT_WIDTH;
    this.height = cfg.height || '100%';
    this.inPopup = isOn(cfg.inPopup);
    this.updateOffset = isOn(cfg.updateOffset);
    this.ratio = Number(cfg.ratio) || 1;
    if (cfg.data) this.data = cfg.data;
    else if (cfg.url) this.url = `mod.php?${cfg.url}`;
    this.in_progress = isOn(cfg.in_progress);
    this.progress = cfg.progress;
    this.keyTheming = cfg.keyTheming ?? (settings.currentTheme || 'Qiv');
    const palette = cfg.paletteCustom || this.getThemingValue('paletteCustom') || 'FF00FF,00FFFF';
    this.paletteCustom = String(palette).split(',');
    this.baseFont = String(cfg.baseFont || this.getThemingValue('baseFont') || 'helvetica');
    this.baseFontSize = Number(cfg.baseFontSize) || Number(this.getThemingValue('baseFontSize')) || 10;
  }

  getThemingValue(attribute: string, keyTheming?: string, group?: string): ThemeValue | undefined {
    return themeValue(keyTheming || this.keyTheming, attribute, group);
  }

  getId(): string {
    return this.id;
  }

  setId(id: string): void {
    this.id = id;
  }

  setZoom(zoom: Numeric): void {
    this.zoom = Number(zoom) || this.zoom;
  }

  getData(): Data | undefined {
    return this.data;
  }

  setData(data: Data | undefined): void {
    this.data = data;
  }

  getUrl(): string | undefined {
    return this.url;
  }

  setUrl(url: string): void {
    this.url = url;
  }

  getTitle(): string {
    return this.title;
  }

  setTitle(title: string): void {
    this.title = title;
  }

  getType(): string | undefined {
    return this.type;
  }

  isInPopup(): boolean {
    return this.inPopup;
  }

  getAnchor(): string {
    return this.anchor;
  }

  /** It keeps to its element, since the same id may stand in another context. */
  getAnchorNode(): HTMLElement | null {
    if (this.node?.isConnected) return this.node;
    return this.anchor ? one(this.anchor) : null;
  }

  setVisible(isVisible: boolean): void {
    this.isVisible = isVisible;
    if (this.node) this.node.hidden = !isVisible;
  }

  /** Gets the data if there is an address, then draws. */
  loadGraph(): void {
    if (!this.anchor) return;
    if (this.in_progress) this.drawLoadingGraph();
    else if (this.url) void this.load(this.url);
    else this.updateGraph();
  }

  updateGraph(): void {
    this.atAnchor((node) => {
      if (!this.hasData()) return this.drawEmptyGraph();
      const parent = node.parentElement;
      parent?.classList.add('graphQIV');
      if (this.updateOffset) {
        const room = (parent?.offsetWidth ?? 0) - 10;
        this.width = room > 0 ? room : DEFAULT_WIDTH;
        this.height = this.width * this.ratio;
      }
      this.render();
    });
  }

  drawLoadingGraph(): void {
    const node = this.getAnchorNode();
    if (node) showFragment(node, waitingMessage(this.message));
    const owner = this.renewLoading();
    const wait = (place: HTMLElement) => {
      this.occupy(place);
      this.endDrawing();
      const text = html`${htmlLabel('nlyz_space_stat_async_wait')}${this.progress ?? 0}%`;
      showFragment(place, waitingMessage(text));
      this.refreshLater(place, owner);
    };
    whenPresent(this.anchor, wait, owner.signal);
  }

  drawEmptyGraph(): void {
    const node = this.getAnchorNode();
    if (!node) return;
    this.occupy(node);
    this.endDrawing();
    showFragment(node, emptyMessage(this.noDataLabel));
    this.printIfAsked();
  }

  /** The common end of every drawing. */
  render(): void {
    this.printIfAsked();
  }

  /** Prints through a frame out of sight, whose page draws the graphic alone. */
  renderInAHiddenFrame(): void {
    const node = this.getAnchorNode();
    if (!node || !this.url) return;
    const address = `${this.url.replace('returnJSON=1', 'returnJSON=0')}&minimal=1&includeJS=1`;
    node.querySelector('#printFrame')?.remove();
    const frame = createNode<HTMLIFrameElement>(
      html`<iframe id="printFrame" class="graphic-print-frame" src="${platformUrl(address)}"></iframe>`,
    );
    frame.addEventListener('load', () => {
      const failure = failureIn(frame);
      if (failure) tellFailure(failure);
    });
    frame.addEventListener(PRINT_FAILED, (event) =>
      tellFailure(undefined, (event as CustomEvent<string>).detail),
    );
    node.append(frame);
  }

  exportOffice(): Promise<void> {
    return exportToOffice(this.getAnchorNode(), this.getId()).catch(tellFailure);
  }

  /** Ends all that it does, and empties its element unless another graphic has taken that. */
  clean(): void {
    const { node } = this;
    this.release();
    if (node) showFragment(node, html``);
  }

  /** @internal For the graphic that takes its element. */
  release(): void {
    this.loading.end();
    this.endDrawing();
    if (this.node && occupants.get(this.node) === this) occupants.delete(this.node);
    this.node?.removeAttribute('aria-busy');
    this.node = undefined;
  }

  protected hasData(): boolean {
    return Boolean(this.getData());
  }

  /** Said while the data are on their way. */
  protected loadingText(): Markup | undefined {
    return this.message;
  }

  /** Asks for the data: the query of the address goes as the body. */
  protected async fetchData(url: string, signal: AbortSignal): Promise<Data | undefined> {
    const [page, query] = splitAddress(url);
    return (await fetchAnswer<{ graphData?: Data }>(page, query, { signal })).YUIParam.graphData;
  }

  /** The start of a graphic that has its data with it. */
  protected renderWhenPresent(): void {
    const draw = () => (this.hasData() ? this.render() : this.drawEmptyGraph());
    if (this.anchor) whenPresent(this.anchor, draw, this.renewLoading().signal);
  }

  /**
   * Empties the anchor for a new drawing. The owner ends with the next one, with `clean`, and with the page around
   * it. Nothing while the anchor isn't there.
   */
  protected beginDrawing(): { node: HTMLElement; owner: Owner } | undefined {
    const node = this.getAnchorNode();
    if (!node) return undefined;
    this.occupy(node);
    this.endDrawing();
    showFragment(node, html``);
    this.drawing = new Owner(ownerOf(node).signal);
    fitToPaper(node, this.drawing.signal);
    return { node, owner: this.drawing };
  }

  /** Keeps what the user has chosen in it: "back" and a reload come back to it. */
  protected keepLook(look: unknown): void {
    if (isInPlace(this.getAnchorNode())) keepLook(`graphic ${this.anchor}`, look);
  }

  /** What he had chosen when he comes back, once. */
  protected takeLook(): unknown {
    return isInPlace(this.getAnchorNode()) ? takeLook(`graphic ${this.anchor}`) : undefined;
  }

  private isPrinted(): boolean {
    return this.onRendering === AbstractGraphic.onRenderingPrint;
  }

  private printIfAsked(): void {
    if (this.isPrinted()) subscribe('domready', () => window.print());
  }

  private endDrawing(): void {
    this.drawing?.end();
    this.drawing = undefined;
  }

  private renewLoading(): Owner {
    this.loading.end();
    return (this.loading = new Owner());
  }

  private occupy(node: HTMLElement): void {
    if (occupants.get(node) === this) return;
    occupants.get(node)?.release();
    occupants.set(node, this);
    this.node = node;
    node.classList.add('graphic');
    if (!this.isVisible) node.hidden = true;
  }

  /** At once if it can. An answer's script runs before its markup is shown, so a first find is looked at again. */
  private atAnchor(run: (node: HTMLElement) => void): void {
    if (!this.anchor) return;
    const isSettled = this.node?.isConnected;
    const found = this.getAnchorNode();
    const { signal } = this.renewLoading();
    found?.removeAttribute('aria-busy');
    if (found) run(found);
    if (!isSettled) whenPresent(this.anchor, (node) => !found?.isConnected && run(node), signal);
  }

  /** What is shown stays, dimmed, until the answer is there, and also when that fails. */
  private async load(url: string): Promise<void> {
    const owner = this.renewLoading();
    const wait = (node: HTMLElement) => {
      this.occupy(node);
      ownerOf(node).signal.addEventListener('abort', () => owner.end(), { signal: owner.signal });
      if (this.drawing) node.setAttribute('aria-busy', 'true');
      else showFragment(node, waitingMessage(this.loadingText()));
    };
    if (this.node?.isConnected) wait(this.node);
    else whenPresent(this.anchor, wait, owner.signal);
    try {
      this.setData(await this.fetchData(url, owner.signal));
      this.updateGraph();
    } catch (error) {
      if (owner.hasEnded || isAborted(error)) return;
      owner.end();
      if (this.isPrinted())
        window.frameElement?.dispatchEvent(
          new CustomEvent(PRINT_FAILED, { detail: describeFailure(error).text }),
        );
      const node = this.getAnchorNode();
      node?.removeAttribute('aria-busy');
      if (node && !this.drawing) showFailure(node, describeFailure(error), () => this.loadGraph());
      else tellFailure(error);
    }
  }

  /** The answer is a fragment whose script makes the graphic anew, ready or still in progress. */
  private refreshLater(node: HTMLElement, loading: Owner, failures = 0): void {
    const owner = new Owner(loading.signal);
    ownerOf(node).signal.addEventListener('abort', () => owner.end(), { signal: owner.signal });
    const own = stringifyRequest({ graphRefresh: 1, anchor: this.anchor, graphId: this.id });
    const query = joinQueries(splitAddress(this.url ?? '')[1], own);
    const refresh = async () => {
      try {
        showFragment(node, asHtml(await postForText('ajax.php', query, owner.signal)));
      } catch (error) {
        if (owner.hasEnded) return;
        if (failures + 1 < MOST_FAILED_REFRESHES) this.refreshLater(node, loading, failures + 1);
        else showFailure(node, describeFailure(error), () => this.drawLoadingGraph());
      }
    };
    owner.later(REFRESH_AFTER, () => void refresh());
  }
}
