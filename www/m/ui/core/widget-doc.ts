import type { Html } from '@/lib/html';
import type { AnyView } from '@/lib/mvc';

interface Entry {
  name: string;
  text: string;
}

/** A live example. Markup is shown as its own source; a view's source is cut out of its page. */
export type WidgetExample = { title: string; text?: string } & (
  | {
      /** Markup whose attributes make widgets. */
      markup: Html;
    }
  | { view(): AnyView }
);

/** The page of a widget on the documentation site, the default export of `<widget>.doc.ts` beside the widget. */
export interface WidgetDoc {
  name: string;
  set: 'Material look' | 'Material' | 'In-house' | 'Services' | 'Forms' | 'Shared views';
  /** What it is for, and when to take another one. */
  text: string;
  examples: WidgetExample[];
  attributes?: Entry[];
  options?: Entry[];
  /** Events of the view, with what they bring. */
  events?: Entry[];
  methods?: Entry[];
}
