/*
 * Lists the watched pages by their latest capture and opens a dialog that shows how a changed page
 * differs between captures. Rendering fills sourcesList with the changed pages and notes each
 * one's position in its UIID, which the dialog's arrows use to step to a neighbour. Opening or
 * stepping to a page goes through fillDialog, which draws the header at once, asks the server for
 * the contents, and then builds a tab for the current version and one for each change. Markup from
 * a watched page passes through capturedHtml before it is shown.
 */
import { createQIVDialog, type DialogForm } from '@classic/dialogs/form-dialog';
import { showInformDialog } from '@classic/dialogs/messages';
import { ask } from '@classic/shell/io/ask';
import { htmlLabel, T } from '@classic/shell/labels';
import { asHtml, createNode, showFragment } from '@classic/shell/markup/fragments';
import { createIconButton } from '@classic/shell/markup/icon-button';
import { loadInto } from '@classic/shell/markup/waiting';
import type { TabOptions } from '@classic/shell/tabs/tab';
import { TabView } from '@classic/shell/tabs/tab-view';
import { formatDate } from '@classic/shell/tools';
import { html, noHtml, textOf, type Html, type HtmlValue } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import type { WidgetConfig } from '@classic/space/protocol';
import { qivSpaceWidget } from '@classic/space/space-widget';
import {
  capturedHtml,
  changesOf,
  lastCapture,
  readStatistics,
  webAddress,
  type WatchedPage,
} from './watched-page';

/**
 * Adds this action to the types that `ask` knows, so that its fields and its answer are checked.
 */
declare module '@classic/shell/io/ask' {
  interface Actions {
    'diff.getPageDiff': {
      fields: { history_keys: string; source_id: Id };
      payload: Pick<WatchedPage, 'QIV:X_XHTML' | 'HISTORY_CONTENT'>;
    };
  }
}

/**
 * Serves as the dialog's name and class and as the start of the ids inside it.
 */
const DIALOG = 'pagediff_dialog';

/** The web pages that the platform watches, and what changed in them. */
export class PageDiff extends qivSpaceWidget {
  /** By their addresses. */
  sourcesData: Record<string, WatchedPage> = {};
  /** The addresses of the changed pages, the latest change first. */
  sourcesList: string[] = [];
  /**
   * Markup that takes the place of the whole list when it is given.
   */
  emptywidget?: string;
  /**
   * Stays set after the dialog has closed, so whoever uses it must check whether its owner has
   * ended.
   */
  dialog?: DialogForm;

  applyConfig(config: WidgetConfig<Record<string, WatchedPage>>): void {
    super.applyConfig(config);
    this.sourcesData = config.configuration ?? {};
    this.emptywidget = config.emptywidget;
  }

  renderContent(): void {
    // Starts afresh on each render, or the positions in UIID would count on from the previous
    // list.
    this.sourcesList = [];
    if (!this.contentNode) return;
    if (this.emptywidget) return showFragment(this.contentNode, asHtml(this.emptywidget));
    const pages = Object.entries(this.sourcesData).toSorted(
      ([, a], [, b]) => lastCapture(b) - lastCapture(a),
    );
    const list = createNode(html`<div class="pagediff_list"></div>`);
    for (const [address, page] of pages) {
      // push answers the new length, so one less is the page's position. Unchanged pages are
      // skipped: for new, same and old, with just the outer two changed, new gets 0 and old gets
      // 1.
      if (this.pageHasDiff(page)) page.UIID = this.sourcesList.push(address) - 1;
      list.append(this.drawSummaryLine(page));
    }
    showFragment(this.contentNode, list);
  }

  /**
   * One capture has nothing to be compared with, so a change takes at least two.
   */
  pageHasDiff = (page: WatchedPage) => page.HISTORY_DATE.length > 1;
  getTitle = (page: WatchedPage) => textOf(page.TITLE) || page['QIV:URL'];

  // The list

  drawSummaryLine(page: WatchedPage): HTMLElement {
    const line = createNode(
      html`<div class="pagediff_content document_block">
        ${this.drawSummaryHeader(page)}${this.drawSummaryContent(page)}
      </div>`,
    );
    this.addSpans(line);
    if (!this.pageHasDiff(page)) return line;
    line.classList.add('click');
    line.title = T('mypagediff_view_diffs');
    line.addEventListener('click', (event) => {
      // The summary may hold links from the watched page. A click on one opens the dialog and does
      // not follow the link.
      event.preventDefault();
      this.displayDiffDialog(page);
    });
    return line;
  }

  drawSummaryHeader(page: WatchedPage): Html {
    const title = this.getTitle(page);
    const source = this.addHeaderElement(htmlLabel('mypagediff_sourcename', page.SOURCE), 'pagediff_source');
    if (!this.pageHasDiff(page))
      return html`${this.addHeaderElement(title, 'document_title')}
        <div class="pagediff_info">${source}</div>`;
    const date = htmlLabel('mypagediff_lastdiff_date', formatDate(lastCapture(page)));
    // The button needs no listener of its own, since its click bubbles up to the line. It makes
    // the line reachable by keyboard.
    return html`<button type="button" class="document_title">${title}</button>
      <div class="pagediff_info">${source}${this.addHeaderElement(date, 'pagediff_lastdiff_date')}</div>
      ${this.drawSummaryStats(page)}`;
  }

  drawSummaryStats(page: WatchedPage): Html {
    const counts = readStatistics(page.HISTORY_STATS);
    // Missing or unreadable statistics simply leave out this block.
    if (!counts) return noHtml;
    return html`<div class="pagediff_summary_stats">
      <span>${htmlLabel('mypagediff_stats_words', ...counts.words)}</span>
      <span>${htmlLabel('mypagediff_stats_img', ...counts.img)}</span>
      <span>${htmlLabel('mypagediff_stats_a', ...counts.a)}</span>
    </div>`;
  }

  drawSummaryContent(page: WatchedPage): Html {
    return html`<div class="document_content">${this.drawSummaryDiff(page)}</div>`;
  }

  drawSummaryDiff(page: WatchedPage): Html {
    return this.pageHasDiff(page)
      ? capturedHtml(page, page.HISTORY_SUMMARY)
      : htmlLabel('mypagediff_no_diff');
  }

  addHeaderElement(content: HtmlValue, className: string): Html {
    return html`<div class="${className}">${content}</div>`;
  }

  /** Says in words what the colours of a difference mean. */
  addSpans(node: Element): void {
    for (const part of node.querySelectorAll<HTMLElement>('ins, del'))
      part.title = part.matches('ins') ? T('mypagediff_inserted') : T('mypagediff_deleted');
  }

  // The dialog

  displayDiffDialog(page: WatchedPage): void {
    // An open dialog is filled with the new page, so there is never a second one beside it.
    if (this.dialog && !this.dialog.owner.hasEnded) return this.fillDialog(page);
    const dialog = createQIVDialog('', () => {}, DIALOG, htmlLabel('mypagediff_dialog_title'), {
      editable: false,
      modal: true,
    });
    dialog.addClass(DIALOG);
    dialog.onRendering = () => {
      // Set before fillDialog, which reads the dialog's body from this field.
      this.dialog = dialog;
      // The dialog goes when the widget does. Its own signal removes this listener if it is closed
      // first, so repeated openings do not pile up listeners.
      this.owner.signal.addEventListener('abort', () => dialog.destroy(), { signal: dialog.owner.signal });
      this.fillDialog(page);
    };
    dialog.initAndShow();
  }

  fillDialog(page: WatchedPage): void {
    const container = createNode(html`<div id="Box_pageDiff" class="${DIALOG}_container"></div>`);
    const content = createNode(html`<div id="${DIALOG}_content" class="pagediff_content"></div>`);
    container.append(this.drawDialogHeader(page), content);
    // The container is put in place before loading starts, because TabView later looks up the
    // content by its id.
    showFragment(this.dialog!.getBody(), container);
    void loadInto(content, async ({ signal }) => {
      // The keys of all captures go as one text, so captures 1, 2 and 9 are sent as "1,2,9".
      const fields = { history_keys: page.HISTORY_KEY.join(','), source_id: page.ID };
      const { YUIParam } = await ask('diff.getPageDiff', fields, { signal });
      // The answer is kept on the page record, where drawDialogContent and changesOf read it.
      // Stepping back to a page asks again and overwrites it.
      page['QIV:X_XHTML'] = YUIParam['QIV:X_XHTML'];
      page.HISTORY_CONTENT = YUIParam.HISTORY_CONTENT;
      // After an abort nothing may be drawn: the dialog may by then hold another page, whose
      // content element has the same id.
      if (!signal.aborted) this.drawDialogContent(page, content);
    });
  }

  drawDialogHeader(page: WatchedPage): HTMLElement {
    const address = webAddress(page['QIV:URL']);
    const link = html`href="${address}" target="_blank" rel="noopener noreferrer"
    title="${T('diff_url_access')}"`;
    const header = createNode(
      html`<div id="${DIALOG}_header" class="pagediff_header">
        <a class="pagediff_title" ${address && link}>${this.getTitle(page)}</a>
      </div>`,
    );
    header.prepend(this.addNavigationButton(page, -1));
    header.append(this.addNavigationButton(page, 1));
    return header;
  }

  /** -1 leads to the page that changed later, 1 to the one that changed earlier. */
  addNavigationButton(page: WatchedPage, direction: -1 | 1): HTMLElement {
    const [name, icon, label] =
      direction < 0
        ? ['previous_diff', 'icon-angle-left', T('mypagediff_previous_page')]
        : ['next_diff', 'icon-angle-right', T('mypagediff_next_page')];
    const button = createIconButton(
      icon,
      label,
      () => {
        // From position 0, a step of -1 finds no address, and so does a step past the last one.
        // Both end in the notice, and the dialog keeps its page.
        const next = this.sourcesData[this.sourcesList[(page.UIID ?? 0) + direction] ?? ''];
        if (!next) return showInformDialog(htmlLabel('mypagediff_list_end'));
        this.fillDialog(next);
        // fillDialog has replaced the header along with the button just pressed, so the focus
        // moves to its successor and the keyboard can go on stepping.
        this.dialog!.getBody().querySelector<HTMLElement>(`.${name}`)?.focus();
      },
      name,
    );
    return Object.assign(button, { id: name });
  }

  drawDialogContent(page: WatchedPage, place: HTMLElement): void {
    // Clears the place before the tabs are built in it.
    showFragment(place, noHtml);
    const tabs = new TabView(place.id);
    const current = capturedHtml(page, page['QIV:X_XHTML']);
    tabs.addTab(this.addDialogTab('currentVersion', htmlLabel('mypagediff_current_version'), current));
    // The latest change comes first. The index is the place in the capture history, so it may skip
    // numbers where nothing changed, yet it keeps the tab ids distinct.
    for (const { index, markup, time } of changesOf(page)) {
      const label = htmlLabel('mypagediff_diff_list', formatDate(time));
      tabs.addTab(this.addDialogTab(`diffList_${index}`, label, capturedHtml(page, markup)));
    }
    tabs.show();
    // Both calls search the document tree under the place, so they follow show, which puts the
    // panels there.
    this.addSpans(place);
    this.linkOpenNewTab(place);
    // The keyboard scrolls a long version.
    for (const panel of place.querySelectorAll<HTMLElement>('.qivTabPanel')) panel.tabIndex = 0;
  }

  addDialogTab(idTab: string, label: Html, content: Html): TabOptions {
    return { idTab, label, content };
  }

  linkOpenNewTab(node: Element): void {
    // Limited to the panels, so links in the tab bar keep their behaviour. Links of the watched
    // page open outside the platform's own window.
    for (const link of node.querySelectorAll('.qivTabPanel :is(a, area)')) {
      link.setAttribute('target', '_blank');
      link.setAttribute('rel', 'noopener noreferrer');
    }
  }
}
