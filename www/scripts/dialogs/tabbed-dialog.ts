/*
 * Shows a form dialog whose server answer is a list of parts, each turned into a tab inside one
 * form. The answer is first checked for that list, then the body is drawn with an empty anchor,
 * and the tab view is built on that anchor. The tab view exists only from then on, and problems
 * with a field use it to bring the right tab forward.
 */
import type { JsonAnswer } from '@classic/shell/io/answer';
import type { Markup } from '@classic/shell/markup/fragments';
import { TabView } from '@classic/shell/tabs/tab-view';
import { html, serverHtml, type Html } from '@/lib/html';
import { dialogManager } from './dialog-manager';
import type { DialogOptions, Validation } from './dialog-panel';
import { DialogForm, newDialogId } from './form-dialog';

interface TabbedPayload {
  parts?: { name: string; html: string; idTab?: string; active?: number | string | boolean }[];
  /** The server's own form around the tabs. */
  form_tag_start?: string;
  form_tag_end?: string;
}

/** A form dialog whose body comes in parts, each of them a tab. */
export class DialogFormTabbed extends DialogForm<TabbedPayload> {
  private tabView?: TabView;

  getTabView(): TabView | undefined {
    return this.tabView;
  }

  /** The field may be on another tab. */
  showProblem(message: Html, field?: HTMLElement | null): void {
    // The tab is turned first, since a field on a hidden tab can't take the focus or show its
    // message.
    if (field) this.tabView?.showTabOf(field);
    super.showProblem(message, field);
  }

  /**
   * An empty list passes; an answer without `parts`, or with something other than an array there,
   * doesn't.
   */
  protected canShow({ YUIParam }: JsonAnswer): boolean {
    return Array.isArray(YUIParam && 'parts' in YUIParam && YUIParam.parts);
  }

  protected drawBody(): void {
    const { parts = [], form_tag_start: start, form_tag_end: end } = this.jsonContent.YUIParam ?? {};
    const anchor = `ContainertbV${this.id}`;
    const tabs = html`<div id="${anchor}" class="tabViewInDialog"></div>`;
    // Must run before the tab view is created, which looks for the anchor by its id. The server's
    // form tags are used only as a pair; if either is missing, a plain form wraps the tabs.
    super.drawBody(
      start && end
        ? html`${serverHtml(start)}${tabs}${serverHtml(end)}`
        : html`<form id="edit_form" class="edit_form" method="POST">${tabs}</form>`,
    );
    // Centred, it would jump from tab to tab.
    this.set('fixedcenter', false);
    const tabView = (this.tabView = new TabView(anchor, 'mdcTabView'));
    for (const { name, html: content, idTab } of parts)
      tabView.addMdcTabWithContent({ label: name, content, idTab });
    tabView.addNavigate();
    tabView.afterChangeTab(() => this.updateSize());
    tabView.show();
    // Accepts the number 1, `true` and "true", but not the string "1". For parts with active 0 and
    // "true" the index is 1; if none is active it is -1.
    tabView.setCurrentTab(parts.findIndex(({ active }) => active === 1 || String(active) === 'true'));
  }
}

type TabbedValidation = Validation<DialogFormTabbed> | false | null;

/** A tabbed dialog that isn't shown yet. */
export function createQIVDialogTabbed(
  path: string,
  onValidate?: TabbedValidation,
  id?: string | null,
  options?: DialogOptions,
): DialogFormTabbed {
  // Receives the id as the caller gave it, before a generated one replaces an empty id.
  dialogManager.dropLoading(id, path);
  return Object.assign(new DialogFormTabbed(id || newDialogId(), onValidate, options), { path });
}

export function showQIVDialogTabbed(
  path: string,
  onValidate?: TabbedValidation,
  id?: string | null,
  title?: Markup | null,
  options?: DialogOptions,
) {
  const dialog = createQIVDialogTabbed(path, onValidate, id, options);
  if (title) dialog.set('label', title);
  dialog.initAndShow();
}
