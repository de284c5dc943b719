/*
 * Shows the checked rows of an import page by page, lets them be corrected, dropped or checked
 * again, and saves them. The ContactImport made at the start holds the rows, and its "change"
 * event redraws the message and updates the accept button. Leaving in either direction follows a
 * fixed order: first the event that tells the page what happened, then the one that hides the
 * modal, because the page hooks its next step to the modal's destruction.
 */
import type { ContactsCheck } from '@/corvex/components/upload/views/upload-batch.view';
import type AddressBookContact from '@/corvex/models/address-book-contact.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import { sendFrom } from '@/ui/core/dialog-life';
import { noteInput } from '@/ui/core/input-guard';
import { notePlace } from '@/ui/core/refusals';
import Pagination from '@/ui/Pagination/Pagination.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { flatButton } from '@/fenwold/korvane/components/grouped-list/list-toolbar.view';
import { someNames } from '@/fenwold/korvane/components/grouped-list/refusals';
import ContactImport, {
  type ImportResult,
  type ImportRow,
} from '@/fenwold/korvane/components/address-book/contact-import';
import { bookText, type ModalParams } from '@/corvex/components/address-book/modal-params';
import ImportGrid from './import-grid.view';
import { modalButtons } from '@/corvex/components/address-book/modal-form.view';

/** How many rows there are on all pages, and how many of them are at fault. */
class ValidationMessageView extends View<{ contacts: ContactImport }> {
  /**
   * Redraws with each change of the import, so the counts follow every correction.
   */
  initialize() {
    this.listenTo(this.options.contacts, 'change', this.render);
  }

  template() {
    const { contacts } = this.options;
    // Valid rows are counted as all minus faulty: 10 rows with 3 at fault are told as 7. Unchecked
    // rows play no part in that subtraction and get their own paragraph with a retry button.
    const [count, faulty, unchecked] = [
      contacts.rows.length,
      contacts.countFaulty(),
      contacts.unchecked.size,
    ];
    return html`<p>
        ${bookText('import-from-csv-message', { count })}
        ${bookText('import-from-csv-message-validated', { count: count - faulty })}
        ${
          faulty > 0 &&
          html`<b class="contact-import__problem"
              >${bookText('import-from-csv-message-error', { count: faulty })}</b
            >
            ${bookText('import-from-csv-advice')}`
        }
      </p>
      ${
        unchecked > 0 &&
        html`<p class="contact-import__problem">
          ${bookText('import-from-csv-unchecked', { count: unchecked })}
          ${flatButton({ label: t('main:tree.retry'), className: 'js-recheck' })}
        </p>`
      }`;
  }
}

/**
 * Reports success only when no row was left out or half grouped; otherwise there is one error for
 * each kind of problem.
 */
function tellResult(count: number, { leftOut, halfGrouped }: ImportResult): void {
  const about = (text: string, rows: ImportRow[]) =>
    rows.length > 0
      ? bookText(text, { count: rows.length, names: someNames(rows.map((row) => row.get('name'))) })
      : [];
  // An empty kind gives [], which flat() removes: two rows left out and none half grouped make a
  // single message.
  const problems = [about('import-left-out', leftOut), about('import-half-grouped', halfGrouped)].flat();
  if (problems.length === 0) SnackBarModule().success(bookText('import-done', { count }));
  for (const problem of problems) SnackBarModule().error(problem);
}

/** Shows what the server read in a file of contacts, and saves them once all are valid. */
export default class ContactByBatchValidationView extends View<{
  params: ModalParams<AddressBookContact> & { data: ContactsCheck };
}> {
  declare private contacts: ContactImport;
  /** As they were checked first. */
  declare private lines: string;

  initialize() {
    // Registered with own(), as the import is created here and belongs to this view.
    this.contacts = this.own(new ContactImport({ check: this.options.params.data }));
    this.lines = this.contacts.toLines();
    this.listenTo(this.contacts, 'change', this.refresh);
  }

  className() {
    return 'contact-import';
  }

  regions() {
    return { message: '.js-message', grid: '.js-grid', paginator: '.js-paginator' };
  }

  events() {
    return {
      'click .js-accept': 'import',
      'click .js-cancel': 'goBack',
      'click .js-drop': 'onClickDrop',
      'click .js-recheck': 'onClickRecheck',
    };
  }

  template() {
    return html`<div class="js-message" role="status"></div>
      <div class="contact-import__grid js-grid"></div>
      <div class="js-paginator"></div>
      ${modalButtons(bookText('btn-modal-import'))}`;
  }

  onRender() {
    const { contacts } = this;
    const collection = contacts.page;
    this.showChildView('message', new ValidationMessageView({ contacts }));
    this.showChildView(
      'grid',
      new ImportGrid({ collection, className: 'dense', label: bookText('import-from-csv-preview') }),
    );
    this.showChildView(
      'paginator',
      new Pagination({ collection, showPageSelector: true, globalLoader: false }),
    );
    this.refresh();
  }

  onAttach() {
    // The form that they were typed into, perhaps beside a file, has closed.
    const { session, data } = this.options.params;
    // Text typed before this step is still unsaved, so the new dialog has to count as holding
    // input from the start.
    if (data.isTyped || session?.byBatch?.trim()) noteInput(this.el);
  }

  /** Leads back to the lines, with what was corrected here. */
  goBack() {
    // The browser's "back" leaves the cell in which he writes without ending it.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
    const { session, data } = this.options.params;
    const lines = this.contacts.toLines();
    // Typed beside a file.
    const others = data.isTyped ? '' : (session?.byBatch ?? '');
    // Rewrites the text only if rows were changed here or there was none before. Typed lines are
    // replaced by their corrected form. Lines from a file are put before the text typed beside it:
    // "A" from the file, changed to "A2", and "B" typed give "A2", then "B".
    if (session && (lines !== this.lines || !session.byBatch)) session.byBatch = `${lines}\n${others}`.trim();
    // Must come before the hiding: the page answers it by waiting for this modal's destruction to
    // reopen the former one.
    ventChannel.trigger(Events.CANCEL_MODAL, { title: '', ...this.options });
    ventChannel.trigger(Events.HIDE_MODAL);
  }

  onClickDrop({ currentTarget }: { currentTarget: HTMLElement }) {
    // The row's index within its table section serves as the index on the current page, so the
    // grid must show the models in their order.
    const place = currentTarget.closest('tr')!.sectionRowIndex;
    this.contacts.remove(this.contacts.page.models[place]!);
    const buttons = [...this.el.querySelectorAll<HTMLElement>('.js-drop')];
    // Looked up after the removal, so the same place now belongs to the next row. Dropping the
    // second of three focuses the former third, dropping the last focuses the new last, and with
    // no rows left the cancel button gets the focus.
    (buttons[place] ?? buttons.at(-1) ?? this.el.querySelector<HTMLElement>('.js-cancel'))?.focus();
  }

  onClickRecheck() {
    for (const row of this.contacts.unchecked) this.contacts.recheck(row);
  }

  async import(): Promise<void> {
    // Noted before the first await, while the view is still as the user left it.
    const tell = notePlace(this.el);
    let result: ImportResult | false;
    try {
      result = await sendFrom(this.save(), this.el);
    } catch (failure) {
      // The modal stays open with its rows, so the import can be tried again.
      tell(failure, bookText('import-save-failed'));
      return;
    }
    // A row turned out to be at fault, nothing was saved, and the accept button has to be brought
    // up to date.
    if (!result) return this.refresh();
    // Comes before keep(), which reduces the rows to those left out.
    tellResult(this.contacts.rows.length, result);
    // The page compares these params by identity, so the same object has to be passed on.
    ventChannel.trigger(Events.VALIDATE_MODAL, { title: '', ...this.options });
    // Listeners of the event above may have closed the modal already.
    if (this.isDestroyed()) return;
    // What was refused can be corrected here.
    if (result.leftOut.length > 0) this.contacts.keep(result.leftOut);
    else ventChannel.trigger(Events.HIDE_MODAL);
  }

  /** Answers false when a row turns out to be at fault. */
  private async save(): Promise<ImportResult | false> {
    // Saving starts only after the check has answered true.
    return (await this.contacts.isValid()) && this.contacts.save();
  }

  private refresh(): void {
    const { contacts } = this;
    // An unknown number of pages counts as none. Once emptied, the region is filled again only by
    // a new rendering.
    if ((contacts.page.state.totalPages ?? 0) <= 1) this.getRegion('paginator').empty();
    // An import without rows, with a faulty row or with an unchecked one can't be accepted.
    const isReady = contacts.rows.length > 0 && contacts.countFaulty() === 0 && contacts.unchecked.size === 0;
    this.$('.js-accept').prop('disabled', !isReady);
  }
}
