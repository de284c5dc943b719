/*
 * Shows the buttons for one newsletter and carries out what is picked. Editing, history and
 * duplication are handed to classic units that are loaded on demand, while copying the link and
 * deleting are done here. The same options decide which buttons and menu entries appear and supply
 * the actions with their data.
 */
import type { WizardParameters } from '@classic/mod/diff/newsletters/launch';
import { getClassicController, loadClassicUnit } from '@/lib/classic';
import { cleanHtml, html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { openLate } from '@/lib/navigation/leaving';
import { View, type Id } from '@/lib/mvc';
import { change } from '@/lib/server';
import { getDynamicQivUrl } from '@/lib/helpers-urls';
import { holdFor } from '@/ui/core/hold';
import { iconButton } from '@/ui/core/icon-button';
import { notePlace } from '@/ui/core/refusals';
import popupProxy from '@/ui/popups/popup-proxy';
import confirmed from '@/ui/Dialog/confirmed';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import copyToClipboard from '@/ui/zelk/utils/copy-to-clipboard';
import MoreMenu, { type MenuKey, type Offers } from './more-menu.view';

interface NewsletterActionsOptions extends Offers, WizardParameters {
  id: Id;
  name: string;
  isAutomatic?: boolean;
  canEdit?: boolean;
  /** Markup. */
  deleteMessage: string;
  /** The classic page that deletes it, and shows the list anew. */
  deleteUrlQuery: string;
  /** For the editor, over the other options. */
  previewParams?: WizardParameters;
}

/**
 * A function and not a promise, so that the unit is asked for only when an action needs it.
 */
const loadPage = () => loadClassicUnit('qivDiffNewsletters');

/** What can be done with one newsletter of the classic list. */
export default class NewsletterAdminActionsView extends View<NewsletterActionsOptions> {
  className() {
    return 'menu_actions';
  }

  events() {
    return { 'click .js-edit': 'edit', 'click .js-newsletter-admin-actions-menu': 'openMenu' };
  }

  template() {
    const { canEdit, canDelete, canViewHistory, subscribePermalink, name } = this.options;
    const button = (className: string, icon: string, label: string) =>
      iconButton(icon, label, { class: className });
    const hasMenu = Boolean(canDelete || canViewHistory || subscribePermalink);
    return html`${Boolean(canEdit) && button('js-edit', 'icon-pencil', t('korvane:newsletter-admin.edit', { name }))}
    ${hasMenu && button('js-newsletter-admin-actions-menu', 'icon-dots-vertical', t('korvane:newsletter-admin.more', { name }))}`;
  }

  async edit(): Promise<void> {
    // `previewParams` is taken out and spread last, so its values win: a `name` in it replaces the
    // `name` of the options. It isn't passed on under its own key.
    const { previewParams, ...options } = this.options;
    await openLate(loadPage(), (page) => page.displayNewsletterWizard({ ...options, ...previewParams }));
  }

  openMenu({ currentTarget }: JQuery.ClickEvent<HTMLElement, unknown, HTMLElement, HTMLElement>): void {
    const view = new MoreMenu({ offers: this.options });
    const menu = popupProxy({ view, behavior: 'desktop', menu: { anchorElement: currentTarget } });
    this.own(menu, 'menu');
    // The key in the event is used as the name of a method of this view. The cast checks nothing
    // at run time, so a key without a method would throw here.
    menu.listen(menu.strings.SELECTED_EVENT, (event) => {
      void this[(event as CustomEvent<{ key: MenuKey }>).detail.key]();
    });
  }

  async viewHistory(): Promise<void> {
    await openLate(loadPage(), (page) =>
      page.displayNewsletterHistory(this.options.id, t('diff:diff_section_newsletters')),
    );
  }

  async duplicate(): Promise<void> {
    const { id, name, isAutomatic } = this.options;
    const { createComponentDialog } = (await loadClassicUnit('qivComponentBridge')).ComponentBridge;
    // The form gets its id as text and a real boolean: a missing `isAutomatic` arrives as false.
    void createComponentDialog({
      module: 'korvane',
      component: 'newsletter-admin-actions',
      componentName: 'DuplicateForm',
      componentOptions: { propValues: { id: String(id), name, isAutomatic: Boolean(isAutomatic) } },
      dialogOptions: { title: t('diff:diff_newsletters_duplicate_dialog_title'), style: 'max-width:400px' },
    });
  }

  async shareUrl(): Promise<void> {
    const { subscribePermalink: link } = this.options;
    // Both outcomes of copying become a boolean, so a refusal by the browser doesn't escape as a
    // rejected promise. A missing link skips the copying and ends in the same error message.
    const isCopied =
      link &&
      (await copyToClipboard(link).then(
        () => true,
        () => false,
      ));
    if (isCopied) SnackBarModule().open(t('main:copy-to-clipboard.flash.copy-link-success'));
    else SnackBarModule().error(t('main:copy-to-clipboard.flash.copy-link-error'));
  }

  /**
   * Asks first, then sends the deletion, and touches the list only after the server has agreed. At
   * the end `checkVisibility` is false for a row that is detached or not rendered; then the row
   * alone is removed and no new content is requested.
   */
  async delete(): Promise<void> {
    const { deleteMessage, deleteUrlQuery } = this.options;
    const question = {
      title: t('korvane:newsletter-wizard.confirm-delete-newsletter-title'),
      message: cleanHtml(deleteMessage),
      confirmLabel: t('korvane:newsletter-wizard.confirm-delete-label'),
      cancelLabel: t('korvane:wizard.cancel'),
    };
    if (!(await confirmed(question))) return;
    const tell = notePlace();
    // Outside of a table the view's own element stands in for the row, both for the hold and for
    // the removal.
    const row = this.el.closest('tr') ?? this.el;
    try {
      // Asked for as the page's next content, a refusal would take the place of the list.
      const url = getDynamicQivUrl('mod.php', 'includeJS=1&returnJSON=1');
      // Only `pos=both` is added here, so `deleteUrlQuery` has to name the newsletter and the
      // action.
      await holdFor(change(url, { data: `pos=both&${deleteUrlQuery}` }), [row]);
    } catch (failure) {
      // After a refusal the row stays as it was, since the newsletter may still exist.
      tell(failure, t('main:alertGeneric.alert-subtitle'));
      return;
    }
    // Whoever has gone on meanwhile isn't led back.
    if (row.checkVisibility())
      getClassicController()?.getView().requestContent('mod=diff&section=newsletters');
    else row.remove();
  }
}
