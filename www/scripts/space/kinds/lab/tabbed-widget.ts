/*
 * Gives lab widgets a shared frame: an info line, a tab view, a tab for the details behind a
 * figure, and tooltips with posts. A subclass calls drawFrame first, which creates the tab view,
 * and addTab and loadTab then work on that view. Requests for details or a tooltip keep their part
 * of the answer in myDetail or myTooltip, so that turning a page draws from the kept record
 * without asking again. A redraw clears this state and then returns to the tab that was chosen
 * before.
 */
import { describeFailure } from '@classic/shell/io/failure';
import type { Fields } from '@classic/shell/io/query';
import { asHtml, showFragment, type Markup } from '@classic/shell/markup/fragments';
import { loadInto, waitingMessage } from '@classic/shell/markup/waiting';
import { Owner } from '@classic/shell/owner';
import { buildInfoHeader, viewUserProfile } from '@classic/widget/lab/cards';
import { LabPageList } from '@classic/widget/lab/lab-page-list';
import { LabTabView, updateDetailTab } from '@classic/widget/lab/lab-tab-view';
import type { InfoPairs, LabDetail, LabTooltipRecord } from '@classic/widget/lab/protocol';
import { html, type Html } from '@/lib/html';
import { LabWidget, nothingToShow, type LabPayload } from './lab-widget';

/** A drawing whose tooltip a widget fills. */
export interface TooltipHolder {
  updateTooltip(content: Markup): void;
}

const POSTS_IN_TOOLTIP = 5;

/** A lab widget with an info line, tabs, a tab for the documents behind a figure, and posts in tooltips. */
export abstract class TabbedLabWidget<Payload extends LabPayload> extends LabWidget<Payload> {
  /**
   * Null until drawFrame has had data to show, and null again at the start of a redraw.
   */
  rightTab: LabTabView | null = null;
  /**
   * Where the detail tab stands in rightTab, or null while there is none. It must be cleared
   * together with rightTab, since an index means nothing in another tab view.
   */
  listTabIndex: number | null = null;
  myDetail: LabDetail | null = null;
  myTooltip: LabTooltipRecord | null = null;
  /** What its details are of, where they don't say. */
  protected readonly sourceType?: string;
  /**
   * Owns the latest tooltip request. Ending it aborts that request's signal before a new one
   * starts.
   */
  private tooltipRequest?: Owner;

  renderContent(): void {
    // Read before the reset below, which drops the old tab view.
    const chosen = this.rightTab?.chosen;
    this.rightTab = this.listTabIndex = this.myDetail = this.myTooltip = null;
    super.renderContent();
    // The cast undoes the narrowing to null from the assignment above: TypeScript does not see
    // that drawing may have set the field again.
    const tabs = this.rightTab as LabTabView | null;
    tabs?.showFormer(chosen);
  }

  requestTooltip(fields: Fields): void {
    const phrase = fields.phrase ? String(fields.phrase) : undefined;
    this.tooltipRequest?.end();
    // Tied to the drawing's signal too, so the request ends either with a newer request or with
    // the drawing it belongs to.
    const owner = (this.tooltipRequest = new Owner(this.drawing.signal));
    this.showTooltip(true, phrase);
    this.request({ ...fields, tooltip: 1 }, owner.signal).then(
      ({ myTooltip }) => {
        // The phrase asked for comes first in the spread, so a phrase in the answer itself wins.
        // An answer without a tooltip leaves null, which tooltipContent turns into the notice that
        // there is nothing.
        this.myTooltip = myTooltip ? { phrase, ...myTooltip } : null;
        this.showTooltip(false, phrase);
      },
      (error: unknown) => owner.hasEnded || this.tooltipHolder(phrase)?.updateTooltip(describeFailure(error)),
    );
  }

  /** Shows a waiting sign, or else the tooltip that it keeps. */
  updateTooltip(loading?: unknown, phrase?: string): void {
    // A waiting sign goes to the phrase given; a kept tooltip goes back to the phrase it was
    // fetched for. With neither, the holder is left as it is.
    if (loading || this.myTooltip)
      this.showTooltip(Boolean(loading), loading ? phrase : this.myTooltip?.phrase);
  }

  /** With a phrase, that of an alignment. */
  protected tooltipHolder(_phrase?: string): TooltipHolder | undefined {
    // No holder by default, so the tooltip methods do nothing visible until a subclass overrides
    // this.
    return undefined;
  }

  /** Draws the info line, and the place of the tabs; or says that there is nothing, and answers false. */
  protected drawFrame(
    root: HTMLElement,
    header: string,
    info: InfoPairs | undefined,
    hasData: unknown,
  ): boolean {
    const id = `${header}_${this.id}`;
    const body = hasData ? html`<div id="right_${this.id}"></div>` : nothingToShow();
    showFragment(
      root,
      html`<div id="${id}"></div>
        ${body}`,
    );
    // The header and the tab view are given ids, not elements, so both come after the fragment
    // that holds those ids is in place.
    buildInfoHeader(id, info);
    if (!hasData) return false;
    this.rightTab = new LabTabView(`right_${this.id}`);
    this.rightTab.show();
    return true;
  }

  /** Answers its index. The first one comes to the front. */
  protected addTab(id: string, label: Html, content: Html): number {
    // Needs a drawFrame that answered true; before that there is no tab view to add to.
    const tabs = this.rightTab!;
    const index = tabs.getTabIndex(tabs.addTab({ id, label, content }));
    if (index === 0) tabs.setCurrentTab(0);
    return index;
  }

  /** Fills a tab from a request. `show` answers whether the payload had what it needs. */
  protected loadTab(
    index: number | null,
    fields: Fields,
    show: (payload: Payload) => boolean,
    extra?: string,
  ): void {
    // Without a tab or its panel nothing is requested at all.
    const panel = index === null ? undefined : this.rightTab?.getPanelNode(index);
    if (!panel) return;
    void loadInto(panel, async ({ signal }) => {
      const payload = await this.request(fields, signal, extra);
      if (show(payload)) return undefined;
      // When `show` finds nothing to use, the payload's error goes before its status, and the
      // general notice comes last.
      const instead = payload.myError || payload.myStatus;
      return instead ? asHtml(instead) : nothingToShow();
    });
  }

  protected requestDetail(fields: Fields, extra?: string): void {
    // Makes the tab ready before the request, because loadTab needs an index whose panel can show
    // the waiting sign.
    this.listTabIndex = updateDetailTab(null, this.rightTab, this.listTabIndex) ?? null;
    const show = ({ myDetail }: Payload) => {
      this.myDetail = myDetail ?? null;
      this.showDetail();
      return Boolean(myDetail);
    };
    this.loadTab(this.listTabIndex, fields, show, extra);
  }

  protected showDetail(offset = 0): void {
    const { myDetail } = this;
    if (!myDetail) return;
    // The record's own source goes before the widget's sourceType.
    const { profile, data, source = this.sourceType, color } = myDetail;
    // The profile and the page of documents are written into the record first, since
    // updateDetailTab is handed the record and not the separate parts.
    if (profile) myDetail.desc = viewUserProfile(profile, source);
    if (data) myDetail.content = new LabPageList(this.id, 'detail', source, color).render(data, offset);
    this.listTabIndex = updateDetailTab({ myDetail }, this.rightTab, this.listTabIndex) ?? null;
  }

  protected showTooltipPage(offset = 0): void {
    // Replaces just the list inside the tooltip, so the profile above it stays.
    if (this.myTooltip) this.fill(this.tooltipListName(), this.tooltipPage(offset));
  }

  private showTooltip(isLoading: boolean, phrase?: string): void {
    this.tooltipHolder(phrase)?.updateTooltip(isLoading ? waitingMessage() : this.tooltipContent());
  }

  /**
   * Tooltips with and without a phrase use different names. tooltipContent builds the element's id
   * from this name and showTooltipPage fills by it, so both must ask here.
   */
  private tooltipListName(): string {
    return this.myTooltip?.phrase ? 'ptlist' : 'tlist';
  }

  private tooltipPage(offset = 0): Html {
    const list = new LabPageList(this.id, 'tooltip', 'twitter');
    list.page = POSTS_IN_TOOLTIP;
    return list.render(this.myTooltip?.data ?? [], offset);
  }

  private tooltipContent(): Html {
    if (!this.myTooltip) return nothingToShow();
    return html`<div class="lab-posts-tooltip" tabindex="0">
      ${viewUserProfile(this.myTooltip.profile, 'twitter')}
      <div id="${this.tooltipListName()}_${this.id}">${this.tooltipPage()}</div>
    </div>`;
  }
}
