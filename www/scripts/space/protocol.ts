import type { JsonAnswer } from '@classic/shell/io/answer';
import type { Fields } from '@classic/shell/io/query';
import type { NodeOrSelector } from '@classic/shell/nodes';
import type { Flag } from '@classic/shell/settings';

export type WidgetId = string | number;

/** What the server says of a widget with each of its contents. */
export interface WidgetConfig<Saved = object> {
  /** The content is still being computed: the widget shows these words and asks again. */
  messageWait?: string;
  /** With this key the content is only computed on request, and shows its date. */
  manualRefresh?: unknown;
  /** So the server spells it. */
  lastDateOfResfresh?: string;
  _load_asynchronously?: Flag;
  _load_dynamically?: Flag;
  legend?: string;
  presentation?: { graph_show_legend?: { _value?: Flag } };
  content?: string;
  title?: string;
  titleClass?: string;
  /** Markup that some kinds show when they have nothing to work on. */
  emptywidget?: string;
  /** The widget's saved settings. */
  configuration?: Saved;
}

export type WidgetAnswer<Config = WidgetConfig> = JsonAnswer<Config>;

/** What a widget is made with. */
export interface WidgetRecord {
  /** Its key in the factory. */
  type?: string;
  id?: WidgetId;
  name?: string;
  /** Its box, where the page has one already. */
  node?: NodeOrSelector;
  content_node?: NodeOrSelector;
  configuration?: object;
  canBeReloaded?: boolean;
  /** An earlier answer, which shows at once. */
  cache?: WidgetAnswer;
  /** Asks for a fresh answer once `cache` is shown. */
  updateWhenReady?: boolean;
  load_dynamically?: boolean;
  showLastDate?: boolean;
  opened?: Flag;
  /** A class for the content element of its box. */
  content_style?: string;
}

/** All but the two callbacks goes to the server. */
export interface UpdateOptions {
  setWait?: boolean;
  overridecache?: boolean | 0 | 1;
  onSuccess?(answer: WidgetAnswer): void;
  /** Takes the place of the message in the content. */
  onFailure?(error: unknown): void;
  [field: string]: Fields[string] | ((value: never) => void);
}

declare module '@classic/shell/io/ask' {
  interface Actions {
    'space.updateBox': { fields: { boxId: WidgetId; save: 0 | 1 }; payload: WidgetConfig };
    /** Its markup is the new box. */
    'space.duplicateItem': { fields: { id: WidgetId; positions: string } };
    'space.closeBox': { fields: { boxId: WidgetId } };
    'space.onMinimizeBox': { fields: { boxId: WidgetId; isOpened: 0 | 1 } };
    'space.saveBoxesPosition': { fields: { positions: string } };
    /** `image` is a JPEG as a data address. */
    'space.shareChart': { fields: { image_name: string; image: string } };
    /** Gives the server a chart's picture for the export of its page. */
    'space.saveChartPicture': { fields: { boxId: WidgetId; image: string } };
  }
}
