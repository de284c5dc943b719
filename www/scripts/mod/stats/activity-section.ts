/*
 * Draws the activity statistics in the right-hand pane: a header, a content area and, for the
 * topics of my space, a table that fetches its own data. IHContent is the way in; it builds the
 * header on its first call and keeps it for later ones. The table stands beside the content area
 * and not inside it, so each drawing has to remove the earlier table by its id.
 */
import { HeaderMenu } from '@classic/shell/builders/header-menu';
import { htmlLabel } from '@classic/shell/labels';
import { asHtml, createNode, showFragment, type Markup } from '@classic/shell/markup/fragments';
import { waitingMessage } from '@classic/shell/markup/waiting';
import { removeNode } from '@classic/shell/owner';
import { pageView } from '@classic/page/page-view';
import { html } from '@/lib/html';
import { StatsMyspace } from './myspace-table';

const MY_SPACE = 'sub_stats_myspace';
const TABLE = 'datatable_StatsMySpace';

/** The page of the platform's activity, where the client draws it. */
export class SectionStats {
  static readonly NAME = 'SectionStats';

  readonly context = pageView.getContextNode('right')!;
  readonly content = createNode(html`<div class="statsview"></div>`);
  readonly waitingMessage = createNode(waitingMessage());
  sub_section: string;
  current_table: StatsMyspace | false = false;
  header?: HTMLElement;

  constructor({ sub_section: section = MY_SPACE }: { sub_section?: string } = {}) {
    this.sub_section = section;
  }

  IHContent(): void {
    // Later calls skip this and so keep the header and the content area in place.
    if (!this.header) {
      this.header = this.BuildHeader();
      showFragment(this.context, this.header);
      this.context.append(this.content);
    }
    showFragment(this.content, this.waitingMessage);
    if (this.sub_section === MY_SPACE) this.IHStatsMyspace();
  }

  BuildHeader(): HTMLElement {
    return new HeaderMenu(htmlLabel('stats_section_activity')).Build();
  }

  /**
   * Does nothing before IHContent has built the header.
   */
  setHeaderTitle(title: Markup): void {
    const place = this.header?.querySelector('.title .big-title');
    if (place) showFragment(place, asHtml(title));
  }

  IHStatsMyspace(): void {
    this.setHeaderTitle(htmlLabel('stats_myspace_header'));
    // Two tables with one id would otherwise stand in the pane after a second drawing.
    removeNode(this.context.querySelector(`#${TABLE}`));
    const place = this.context.appendChild(
      createNode(html`<div id="${TABLE}" class="classic-card" tabindex="0"></div>`),
    );
    // The table is put in the page and shows its own waiting message before its data is asked for.
    this.current_table = new StatsMyspace(TABLE);
    this.current_table.render(place).showMessage(waitingMessage());
    void this.current_table.getData();
    // The table's message has taken over, so the one in the content area goes. The node is kept,
    // and the next IHContent shows it again.
    this.waitingMessage.remove();
  }
}
