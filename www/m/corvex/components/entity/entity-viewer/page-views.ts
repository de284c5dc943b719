import type Dashboard from '@/corvex/models/dashboard.model';
import type WidgetDefinition from '@/corvex/models/widget/widget-definition.model';
import type { AnyView } from '@/lib/mvc';

export interface PageOptions {
  /** The element that scrolls while a widget is dragged to its edge. */
  scrollContainer?: HTMLElement;
  forceMobile?: boolean;
  /** On paper the page tells when it is drawn, instead of printing itself. */
  printPage?: 'entity';
  /** What the button of an empty page does. */
  openAddWidgetsCallback?(): void;
}

/** How the application shows the pages of one entity. They share a queue: only a few widgets are asked for at a time. */
export interface PageViews {
  createPage(page: Dashboard, options: PageOptions): AnyView;
  /** The widgets that can be put on the page shown. Triggers "close". */
  createCatalogue(): Promise<AnyView>;
  /** Puts a new widget at the top of the page shown. */
  addWidget(definition: WidgetDefinition): void;
  destroy(): void;
}

declare module '@/message-channels' {
  interface MainRequests {
    'entity:createPageViews'(): Promise<PageViews>;
  }
}
