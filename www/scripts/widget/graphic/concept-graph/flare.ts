/*
 * Places a concept graph in the page as an object element and passes the page's orders on to it.
 * The constructor settles where the data comes from and starts the loading; `render` puts up the
 * element with a waiting message, and `start` loads the drawing code and hangs its functions on
 * the element. The public methods look that element up at each call, so orders given before the
 * functions are there have no effect.
 */
import { stringifyRequest } from '@classic/shell/io/query';
import { describeFailure } from '@classic/shell/io/failure';
import { T } from '@classic/shell/labels';
import { showFailure, waitingMessage } from '@classic/shell/markup/waiting';
import type { Owner } from '@classic/shell/owner';
import { html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import { cssLength } from '@/ui/zelk/utils/markup';
import { AbstractGraphic, type GraphicConfig } from '@classic/widget/graphic/abstract-graphic';
import type { ConceptDifference, ConceptLayout } from '@classic/widget/graphic/data';
import { add } from '@classic/widget/graphic/drawing';
import { postForText } from '@classic/widget/graphic/requests';
import { readDifference } from './difference';

const loadDrawing = lazy(() => import('./concept-drawing'));

/** A record, or the text of an answer. */
type Data = ConceptDifference | string;

interface StartVariables {
  /** The layout shown first. */
  visType?: ConceptLayout;
  /** The concept that the trees begin with. */
  id_root?: string;
  /** Where the graph is, as `url` of the configuration says it, or as a whole address. */
  url?: string;
  xmlPath?: string;
  [name: string]: string | undefined;
}

export interface FlareConfig extends GraphicConfig<Data> {
  flashvars?: StartVariables;
  params?: Record<string, string>;
  attributes?: { id?: string };
}

/** The element of a concept graph, which has these functions once it can draw. */
export interface ConceptGraphElement extends HTMLObjectElement {
  loadDataDynamically?(path: string): void;
  applyDiff?(difference: Data): void;
  reset?(): void;
}

/**
 * The word itself, as a text, stands for "no address" in the variables.
 */
const NONE = 'undefined';
/**
 * Used only when the configuration has no `flashvars` at all; variables that are given aren't
 * filled up from here.
 */
const START_VARIABLES: StartVariables = {
  korvanePath: '/qiv/',
  xmlPath: NONE,
  cats: '',
  cluster: '',
  depth: '',
  filter: 'concept',
  id_cluster: '',
  id_root: '',
  kdb: '',
  lg: 'fr',
  ontos: '',
  refid: '1658569240',
  visType: 'tree',
};
const PARAMETERS = {
  menu: 'true',
  quality: 'high',
  bgcolor: '#ffffff',
  allowScriptAccess: 'sameDomain',
  wmode: 'transparent',
  allowFullScreen: 'true',
};
const PARAMETER_ORDER = [
  'allowScriptAccess',
  'allowFullScreen',
  'flashvars',
  'wmode',
  'bgcolor',
  'menu',
  'quality',
];
/** In the place of a height in percent, of which a pane that scrolls has none. */
const HEIGHT = 560;

/** The concepts of an analysis and their links. With `data` it shows an evolution, which its page steers. */
export class Flare extends AbstractGraphic<Data> {
  defaultView: ConceptLayout = 'radial';
  flashvars: StartVariables;
  params: Record<string, string>;
  attributes: { id?: string };

  constructor(cfg: FlareConfig = {}) {
    super({ ...cfg, width: cfg.width || '100%', url: cfg.url || cfg.flashvars?.url }, 'flare');
    // Data in the configuration rules out an address among the variables, so `xmlPath` can't
    // become the source below.
    this.flashvars = { ...(cfg.flashvars ?? START_VARIABLES), ...(cfg.data && { xmlPath: NONE, url: NONE }) };
    this.params = cfg.params ?? { ...PARAMETERS };
    this.attributes = cfg.attributes ?? { id: `${this.getId()}qiv_flare` };
    const { xmlPath = NONE } = this.flashvars;
    // The last choice for the address, after `url` of the configuration and `url` of the
    // variables.
    if (!this.url && xmlPath !== NONE) this.url = xmlPath;
    // Comes last because the fields above are set only after `super` has returned, and drawing
    // needs them.
    this.loadGraph();
  }

  render(): void {
    const drawing = this.beginDrawing();
    if (!drawing) return;
    const values: Record<string, string> = { ...this.params, flashvars: stringifyRequest(this.flashvars) };
    const element = add<ConceptGraphElement>(
      drawing.node,
      html`<object id="${this.attributes.id}" class="concept-graph" aria-label="${T('graphic_concepts')}">
        ${PARAMETER_ORDER.map((name) => html`<param name="${name}" value="${values[name]}" />`)}
        <div class="concept-graph__content">${waitingMessage(this.message)}</div>
      </object>`,
    );
    // A height of "80%" becomes 560, while 300 stays 300.
    const height = String(this.height).endsWith('%') ? HEIGHT : this.height;
    Object.assign(element.style, {
      width: cssLength(this.width),
      height: cssLength(height),
      backgroundColor: values.bgcolor,
    });
    void this.start(element, drawing.owner);
  }

  getFlashObject(): ConceptGraphElement | undefined {
    return this.getAnchorNode()?.querySelector<ConceptGraphElement>('object') ?? undefined;
  }

  loadDataDynamically(path: string): void {
    this.getFlashObject()?.loadDataDynamically?.(path);
  }

  setLayout(visType: ConceptLayout): void {
    this.getFlashObject()?.applyDiff?.({ visType });
  }

  /**
   * Goes to the element directly, not through `applyDiff` below, so the default view isn't filled
   * in and the graph keeps its layout until the answer comes.
   */
  setRequest(request: string): void {
    this.getFlashObject()?.applyDiff?.({ request });
  }

  applyDiff(difference: Data): void {
    // Writes the default view into the caller's own record when it names no layout. A text is
    // passed on as it is.
    if (typeof difference !== 'string') difference.visType ??= this.defaultView;
    this.getFlashObject()?.applyDiff?.(difference);
  }

  reset(): void {
    this.getFlashObject()?.reset?.();
  }

  /**
   * Fetches the drawing code while the answer is under way. The answer is read here to find a
   * refusal or an unreadable text early, and to give undefined when it has no concepts; the text
   * itself is kept, and the drawing reads it again.
   */
  protected async fetchData(url: string, signal: AbortSignal): Promise<Data | undefined> {
    loadDrawing.preload();
    const text = await postForText(url, '', signal);
    return text && readDifference(text).addNodes?.length ? text : undefined;
  }

  private async start(element: ConceptGraphElement, owner: Owner): Promise<void> {
    const content = element.querySelector<HTMLElement>('.concept-graph__content')!;
    try {
      const ConceptDrawing = await loadDrawing();
      // The graphic may have ended or been drawn anew while the code was loading.
      if (owner.hasEnded) return;
      const drawing = new ConceptDrawing(
        content,
        owner,
        this.flashvars.visType ?? this.defaultView,
        this.flashvars.id_root,
      );
      element.loadDataDynamically = (path) => void drawing.loadDataDynamically(path);
      element.applyDiff = (difference) => drawing.applyDiff(difference);
      element.reset = () => drawing.reset();
      // Needs the functions set just above, as it reaches the drawing through the element.
      this.applyDiff(this.getData() ?? {});
      // Printing has to wait until the canvas shows the whole graph, so `super.render` comes after
      // it.
      if (this.onRendering === AbstractGraphic.onRenderingPrint) await drawing.showWhole();
      super.render();
    } catch (error) {
      // Loading and first drawing fail into the same message, and trying again builds the element
      // from the start.
      showFailure(content, describeFailure(error), () => this.render());
    }
  }
}
