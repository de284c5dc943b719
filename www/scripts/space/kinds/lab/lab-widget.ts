import { fetchAnswer } from '@classic/shell/io/ask';
import { describeFailure } from '@classic/shell/io/failure';
import { givenFields, joinQueries, stringifyRequest, type Fields } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import { asHtml, createNode, showFragment } from '@classic/shell/markup/fragments';
import { showFailure, waitingMessage } from '@classic/shell/markup/waiting';
import { endOwnersIn, Owner, ownerOf } from '@classic/shell/owner';
import { widgetManager } from '@classic/shell/widget-manager';
import { emptyMessage } from '@classic/widget/graphic/abstract-graphic';
import type { LabActor } from '@classic/widget/lab/actions';
import { lookPatiently } from '@classic/widget/lab/poll';
import type { LabAction, LabDetail, LabTooltipRecord } from '@classic/widget/lab/protocol';
import { html, type Html } from '@/lib/html';
import type { UpdateOptions, WidgetAnswer, WidgetConfig, WidgetId } from '@classic/space/protocol';
import { qivSpaceWidget } from '@classic/space/space-widget';

export interface LabPayload extends WidgetConfig {
  /** Markup; the widget shows nothing else. */
  myError?: string | null;
  /** Markup; the widget shows it and asks again. */
  myStatus?: string | null;
  myDetail?: LabDetail;
  myTooltip?: LabTooltipRecord;
}

export const nothingToShow = () => emptyMessage(htmlLabel('empty_data'));

/** Takes the values of the keys that a record already has. */
export function takeDeclared<Values extends object>(own: Values, given?: Partial<Values>): void {
  for (const key in own) own[key] = given?.[key] ?? own[key];
}

/** A widget that gets the result of an analysis as data, draws it, and asks for more as the user explores it. */
export abstract class LabWidget<Payload extends LabPayload = LabPayload>
  extends qivSpaceWidget
  implements LabActor
{
  /** Between two looks at a computation, in milliseconds. */
  static pollDelay = 2000;

  myError: string | null = null;
  myStatus: string | null = null;
  /** Ends with what is drawn. */
  protected drawing = new Owner();
  /** For messages in the console. */
  protected abstract readonly className: string;
  private polling?: Owner;

  updateConfig(payload?: Payload): void {
    if (!payload) return;
    this.myError = payload.myError || null;
    this.myStatus = payload.myStatus || null;
    this.takeData(payload);
  }

  applyConfig(config: Payload): void {
    super.applyConfig(config);
    this.updateConfig(config);
  }

  /** Without an answer it draws what it holds. */
  updateContent(answer?: WidgetAnswer, options?: UpdateOptions): void {
    if (answer) super.updateContent(answer, options);
    else if (this.contentNode?.isConnected) this.render();
  }

  renderContent(): void {
    if (!this.contentNode) return;
    const root = createNode(html`<div class="lab-widget"></div>`);
    showFragment(this.contentNode, root);
    const drawing = (this.drawing = ownerOf(root));
    // In the portal the element outlives the widget.
    this.owner.signal.addEventListener('abort', () => drawing.end(), { signal: drawing.signal });
    drawing.onEnd(() => endOwnersIn(root));
    if (this.myError) showFailure(root, asHtml(this.myError));
    else if (this.myStatus) {
      showFragment(root, waitingMessage(this.myStatus));
      drawing.later(LabWidget.pollDelay, () => this.pollStatus());
    } else this.draw(root);
  }

  pollStatus(): void {
    this.polling?.end();
    void lookPatiently({
      owner: (this.polling = new Owner(this.drawing.signal)),
      delay: LabWidget.pollDelay,
      look: async (signal) => {
        this.updateConfig(await this.request({ build: 1 }, signal));
        this.updateContent();
      },
      giveUp: (error) => showFailure(this.contentNode!, describeFailure(error), () => this.updateContent()),
    });
  }

  processAction(params?: string | LabAction, _encoded?: boolean): unknown {
    const record = typeof params === 'string' ? params && this.parseAction(params) : params;
    if (!record || !record.action) return undefined;
    const arrow = document.activeElement?.closest<HTMLElement>('.lab-list [data-way]');
    const result = this.act(record);
    if (arrow && !arrow.isConnected) this.focusArrow(record.key, arrow.dataset.way);
    return result;
  }

  /** Fills the tooltip of its graph with what the server says of a value. */
  requestTooltip(_fields: Fields): void {}

  /** Fills it with what the widget knows of a node. */
  updateTooltip(_node?: unknown): void {}

  protected abstract takeData(payload: Payload): void;

  /** Into an empty element that is in the page. */
  protected abstract draw(root: HTMLElement): void;

  protected abstract act(record: LabAction): unknown;

  protected readAction(text: string): LabAction | null {
    return JSON.parse(text);
  }

  /** `extra` is a query. It rejects, and tells nobody. */
  protected async request(fields: Fields, signal: AbortSignal, extra?: string): Promise<Payload> {
    const query = stringifyRequest({
      mod: 'nlyz',
      includeJS: 0,
      getWidgetData: 1,
      boxId: this.id,
      ...givenFields(fields),
    });
    return (await fetchAnswer<Payload>('ajax.php', joinQueries(query, extra), { signal })).YUIParam;
  }

  /** The element whose id is a name, "_" and the widget's id. */
  protected part(name: string, suffix = ''): HTMLElement | null {
    return this.contentNode?.querySelector(`[id="${name}_${this.id}${suffix}"]`) ?? null;
  }

  protected fill(name: string, content: Html, suffix?: string): void {
    const place = this.part(name, suffix);
    if (place) showFragment(place, content);
  }

  private parseAction(text: string): LabAction | null {
    try {
      return this.readAction(text);
    } catch (error) {
      const message = error instanceof Error ? error.message : '';
      console.error(`Cannot parse ${this.className} params: ${message}\nParams:\n${text}`);
      return null;
    }
  }

  /** The arrow that was pressed has gone with its page. */
  private focusArrow(key?: string, way?: string): void {
    const lists = [...(this.contentNode?.querySelectorAll<HTMLElement>('.lab-list') ?? [])];
    const list = lists.find(({ dataset }) => dataset.key === key);
    const arrows = [...(list?.querySelectorAll<HTMLElement>('[data-way]') ?? [])];
    (arrows.find(({ dataset }) => dataset.way === way) ?? arrows[0])?.focus();
  }
}

/** For the scripts of graphs. With `process` false the widget fills the tooltip of the node `key` by itself. */
export function graphTooltip(
  widgetId: WidgetId,
  key: string | number,
  metaName?: string | null,
  value?: string | null,
  process = true,
): void {
  const widget = widgetManager.getWidgetWithId(widgetId, 'space');
  if (!(widget instanceof LabWidget)) return;
  if (process) widget.requestTooltip({ key, meta: metaName || undefined, value: value || undefined });
  else widget.updateTooltip(key);
}
