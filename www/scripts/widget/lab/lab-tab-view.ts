import { isInPlace, keepLook, takeLook } from '@classic/shell/history';
import { htmlLabel } from '@classic/shell/labels';
import { asHtml } from '@classic/shell/markup/fragments';
import { waitingMessage } from '@classic/shell/markup/waiting';
import type { Tab } from '@classic/shell/tabs/tab';
import { TabView } from '@classic/shell/tabs/tab-view';
import { outsideHtml } from '@classic/shell/markup/outside';
import { html } from '@/lib/html';
import type { LabDetail } from './protocol';

/** The tabs of a lab widget, whose panel scrolls. */
export class LabTabView extends TabView {
  /** Of the panel, in pixels; 0 leaves it free. */
  readonly height: number;
  readonly bgcolor?: string;
  /** The id of the tab that the reader has pressed last. */
  chosen?: string;

  constructor(anchor: string, { height = 0, bgcolor }: { height?: number; bgcolor?: string } = {}) {
    super(anchor, 'qivTabView lab-tabs');
    this.height = height;
    this.bgcolor = bgcolor;
    this.addNavigate();
  }

  show(): void {
    if (this.height) this.panels.style.height = `${this.height}px`;
    if (this.bgcolor) this.panels.style.background = this.bgcolor;
    super.show();
  }

  /** Turns to the tab that the reader had chosen, before the widget was drawn anew or when he comes back to the page. */
  showFormer(id = isInPlace(this.node) ? (takeLook(this.lookName) as string | undefined) : undefined): void {
    this.chosen = id;
    if (id) this.setCurrentTab(this.getIndexFromIdArea(id));
  }

  /** A click in a panel often turns to another one: the focus must not stay in what is hidden. */
  setCurrentTab(index: number): void {
    const isLeft = index !== this.getActiveIndex() && this.panels.contains(document.activeElement);
    super.setCurrentTab(index);
    if (isLeft) this.tabs[index]?.node.focus();
  }

  protected onClickTab(tab: Tab, event: MouseEvent): void {
    super.onClickTab(tab, event);
    this.chosen = String(tab.get('idTab'));
    if (isInPlace(this.node)) keepLook(this.lookName, this.chosen);
  }

  private get lookName(): string {
    return `tabs ${this.anchor}`;
  }
}

export interface DetailTabConfig {
  /** The key of the tab's label. */
  title?: string;
  myDetail?: LabDetail | null;
}

/** Shows a detail, or without one a waiting sign. Answers the tab's index, which the caller passes the next time. */
export function updateDetailTab(
  cfg: DetailTabConfig | null | undefined,
  tabView?: TabView | null,
  tabIndex?: number | null,
): number | undefined {
  if (!tabView) return undefined;
  const { title, desc, content }: LabDetail = cfg?.myDetail ?? { content: waitingMessage() };
  const index =
    tabIndex ??
    tabView.getTabIndex(tabView.addTab({ id: 'list', label: htmlLabel(cfg?.title ?? 'doc_list') }));
  tabView.setCurrentTab(index);
  tabView
    .getTabWithIndex(index)
    ?.set(
      'content',
      html`<div class="lab-detail">
        ${title && html`<p class="lab-title">${outsideHtml(title)}</p>`}
        ${desc && html`<div>${asHtml(desc)}</div>`} ${asHtml(content)}
      </div>`,
    );
  tabView.show();
  return index;
}
