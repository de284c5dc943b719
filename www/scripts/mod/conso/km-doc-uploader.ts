/*
 * Runs the dialog for a knowledge document from its first request to the published result. The
 * constructor starts init, which fetches the choices and then renders; fillDialog builds the
 * fields once the dialog has a body. On validation the fields are checked, then sent for a check
 * of the files, and after the user's confirmation sent again with the upload. The dialog's DOM
 * holds the typed values, while removed files and the number for the next file input are kept in
 * the object. Methods that look up fields need a filled dialog.
 */
import { createQIVDialog, type DialogForm } from '@classic/dialogs/form-dialog';
import { createConfirmDialog, showFieldProblem, showInformDialog } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import showOverview from '@classic/document/conversation/overview';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { ask, change, type Answer } from '@classic/shell/io/ask';
import type { Fields } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { formatDate } from '@classic/shell/tools';
import { Calendar } from '@classic/widget/calendar/calendar';
import { html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { openLate } from '@/lib/navigation/leaving';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import {
  addCalendars,
  fileFields,
  KEY,
  PERIOD,
  periodFields,
  selector,
  textField,
  type AttachedFile,
} from './km-fields';

/** A document to edit; its dates are seconds since 1970. */
export interface KMRecord {
  id?: Id;
  title?: string;
  group?: Id;
  area?: Id;
  country?: Id;
  date_from?: number;
  date_to?: number;
  /** "0" for a project that has ended. */
  ongoing?: string | number;
  summary?: string;
  results?: string;
  learning?: string;
  attached?: AttachedFile[];
}

type Choices = Record<string, string>;
type Lists = Record<'category' | 'area' | 'country', Choices>;
type Control = HTMLInputElement | HTMLTextAreaElement | HTMLSelectElement;

/** With the type "ko", `label` ends the key of the reason. */
type Verdict = { label?: string; conversationid?: Id };

declare module '@classic/shell/io/ask' {
  interface Actions {
    'conso.kmdocuploaderformular': { payload: { formularsParam: Lists } };
    'diff.checkKMDocPDFAttachments': { payload: Verdict };
    'diff.uploadKMDoc': { payload: Verdict };
  }
}

const HALF_A_DAY = 43_200;

/**
 * Missing, 0 or unreadable seconds give an empty date field instead of the first day of 1970.
 */
const day = (seconds?: number) => (Number(seconds) ? formatDate(Number(seconds), true) : '');

/** Noon, which is the same day for colleagues in other time zones. 0 for no date. */
function secondsOf({ value }: Control): number {
  const date = Calendar.formatTextField(value);
  // getTime counts milliseconds, hence the division. The 43,200 seconds move a midnight to noon of
  // that day.
  return date ? date.getTime() / 1000 + HALF_A_DAY : 0;
}

/**
 * Tells the user the reason and answers true for "ko"; any other type counts as accepted.
 */
function isRefused({ respType, YUIParam }: Answer<Verdict>): boolean {
  if (respType === 'ko') showInformDialog(htmlLabel(`${KEY}${YUIParam.label}`));
  return respType === 'ko';
}

function announceUpload(): void {
  hub.fire(ClassicEvents.ON_KMDOC_UPLOADED);
  try {
    const opener: Window | null = window.opener;
    // The list may stand in the window that opened this one. No opener, or one without Qiv, is
    // passed over by the optional chaining.
    opener?.Qiv?.getY().fire(ClassicEvents.ON_KMDOC_UPLOADED);
  } catch {
    // A window of another site has nobody to tell.
  }
}

/** The dialog in which a project and its lessons are written down or edited. It shows as soon as it is made. */
export class KMDocUploader {
  readonly key = KEY;
  readonly titleMaxLength = 200;
  readonly textFieldMaxLength = 2000;
  /** 0 for a new document. */
  id: Id = 0;
  /**
   * Numbers the file inputs and just grows. Reusing the number of a removed line could give two
   * inputs the same name.
   */
  nbOfUpload = 0;
  readonly removedAttachedFiles: Id[] = [];
  categories_list: Choices = {};
  areas_list: Choices = {};
  countries_list: Choices = {};
  dialog?: DialogForm;
  /**
   * The "0" is needed: fillDialog ticks the box for everything else, and a missing value would
   * become the text "undefined".
   */
  private record: KMRecord = { ongoing: '0' };
  /** What its form held at first: somebody else may have saved another text since. */
  private opened?: string;
  private lastFocused?: HTMLElement;

  /**
   * `callback` runs after the upload, in the place of the overview. `group` is the one that is chosen at first for a new
   * document.
   */
  constructor(
    record?: KMRecord | null,
    private readonly callback?: () => void,
    group?: Id,
  ) {
    // A record without an id, or with 0, is not taken over; the form then starts empty with the
    // given group.
    if (record?.id) this.initDoc(record);
    else this.record.group = group;
    this.init().catch(tellFailure);
  }

  initDoc(record: KMRecord): void {
    this.id = record.id ?? 0;
    this.record = record;
  }

  async init(): Promise<void> {
    // showPageWaiting is called right here, and what it returns runs when the request settles,
    // whether it succeeded or failed.
    const asking = ask('conso.kmdocuploaderformular', {}).finally(showPageWaiting());
    await openLate(asking, ({ YUIParam: { formularsParam: lists } }) => {
      this.categories_list = lists.category;
      this.areas_list = lists.area;
      this.countries_list = lists.country;
      this.render();
    });
  }

  render(): void {
    const title = htmlLabel('kmdocuploader_dialog_title');
    this.dialog = createQIVDialog('', () => this.validateForm(), KEY, title, {
      modal: true,
      resizable: true,
      validateLabel: htmlLabel('conso_publish_action'),
    });
    this.dialog.addClass(KEY);
    // Has to be set before initAndShow, so that the body is filled when the dialog renders.
    this.dialog.onRendering = () => this.fillDialog();
    this.dialog.initAndShow();
  }

  /**
   * Builds the fields from the record, then wires marks and help to them. Some names differ from
   * the record: its group is chosen in the field named category, and its summary stands in the one
   * named abstract.
   */
  fillDialog(): void {
    const { record, textFieldMaxLength: most } = this;
    showFragment(
      this.dialog!.getBody(),
      html`<div class="${KEY}_container">
        <div class="${KEY}_form"></div>
        <aside class="${KEY}_helper">
          <h3>${htmlLabel('kmdocuploader_dialog_helper_header')}</h3>
          <div class="${KEY}_helper_text"></div>
        </aside>
      </div>`,
    );
    const form = this.find<HTMLElement>(`.${KEY}_form`);
    form.append(
      textField('title', record.title ?? '', this.titleMaxLength),
      selector('area', this.areas_list, record.area ?? false),
      selector('category', this.categories_list, record.group ?? false),
      selector('country', this.countries_list, record.country ?? false),
      ...periodFields(day(record.date_from), day(record.date_to), String(record.ongoing) !== '0'),
      textField('abstract', record.summary ?? '', most),
      textField('results', record.results ?? '', most),
      textField('learning', record.learning ?? '', most),
      fileFields(
        record.attached || [],
        () => this.nbOfUpload++,
        (id) => this.removedAttachedFiles.push(id),
      ),
    );
    addCalendars(form);
    // Taken after the fields are in the body, because getFormValues reads the controls, and before
    // the user can type. A new document leaves it unset, and then it is not sent.
    if (this.id) this.opened = JSON.stringify(this.getFormValues());
    // One listener on the form serves all fields, since both events bubble. A corrected field
    // loses its mark at once and is judged again at the next validation.
    for (const type of ['input', 'change'])
      form.addEventListener(type, ({ target }) => (target as Element).removeAttribute('aria-invalid'));
    this.dialog!.updateSizeAndPosition();
    this.find('[name="title"]').focus();
    const fields = [...form.querySelectorAll<HTMLElement>('[data-help]')];
    // There is one text more than fields: index 0 is the default help, index 1 belongs to
    // fields[0]. For index 0 the lookup at -1 finds nothing, so its data-for is empty, which is
    // what showHelp looks for without a field.
    const texts = [htmlLabel(`${KEY}_default_helper`), ...fields.map(helpOf)];
    showFragment(
      this.find<HTMLElement>(`.${KEY}_helper_text`),
      html`${texts.map((text, index) => html`<p data-for="${fields[index - 1]?.dataset.help ?? ''}">${text}</p>`)}`,
    );
    this.showHelp();
    for (const field of fields)
      for (const type of ['focusin', 'mouseenter', 'mouseleave'])
        field.addEventListener(type, () => this.updateHelperContent(field.dataset.help!, type));
  }

  updateHelperContent(fieldKey: string, eventType: string): void {
    const field = this.find<HTMLElement>(`[data-help="${fieldKey}"]`);
    if (eventType === 'focusin') this.lastFocused = field;
    // When the mouse leaves, the help goes back to the field focused last, or to the default text
    // if none has been.
    this.showHelp(eventType === 'mouseleave' ? this.lastFocused : field);
  }

  /** Marks every field that is wrong. */
  checkFormValues(): boolean {
    const [from, to] = [this.find(`#${PERIOD}_from_input`), this.find(`#${PERIOD}_to_input`)];
    // Spaces alone count as empty, but they do count towards the length: a title of 200 characters
    // passes, one of 201 fails.
    const isTextWrong = ({ name, value }: Control) =>
      !value.trim() || value.length > (name === 'title' ? this.titleMaxLength : this.textFieldMaxLength);
    // All verdicts are worked out before any is used, so the user sees every problem together. The
    // end date may equal the start, and is not judged for an ongoing project. With an empty start,
    // secondsOf gives 0, so a filled end is not marked as well.
    const verdicts = new Map<Control, boolean>([
      ...this.findAll(`.${KEY}_inputtext`).map((field) => [field, isTextWrong(field)] as const),
      ...this.findAll(`.${KEY}_selector`).map((field) => [field, field.value === '0'] as const),
      [from, !from.value],
      [to, !this.isOngoing() && (!to.value || secondsOf(from) > secondsOf(to))],
    ]);
    // Writes "false" too, which clears marks left by an earlier check.
    for (const [field, isWrong] of verdicts) field.setAttribute('aria-invalid', String(isWrong));
    return ![...verdicts.values()].includes(true);
  }

  /**
   * Collects text fields and selectors by their names and adds the computed values. File inputs
   * are left out here; they travel with the PDF form. Removed files 5 and 6 become "5,6".
   */
  getFormValues(): Fields {
    const fields = this.findAll(`.${KEY}_inputtext, .${KEY}_selector`);
    return {
      ...Object.fromEntries(fields.map(({ name, value }) => [name, value])),
      from: secondsOf(this.find(`#${PERIOD}_from_input`)),
      to: secondsOf(this.find(`#${PERIOD}_to_input`)),
      ongoing: this.isOngoing(),
      file_removed: this.removedAttachedFiles.join(','),
    };
  }

  /** The dialog is busy until the end, and shows a failure below what was typed. */
  async validateForm(): Promise<boolean> {
    if (this.checkFormValues()) return this.sendDataToServer(this.getFormValues());
    // The query finds the first marked field in page order, and the problem is shown there.
    showFieldProblem(htmlLabel('kmdocuploader_dialog_bad_form'), this.find('[aria-invalid="true"]'));
    return false;
  }

  /** Answers whether the document is published. */
  async sendDataToServer(values: Fields): Promise<boolean> {
    const { owner } = this.dialog!;
    const { id, opened } = this;
    // If opened is undefined, the spread adds nothing. The id comes after the values, so it wins
    // over a field of that name.
    const fields = { ...values, id, includeJS: 0, ...(opened && { opened }) };
    const form = { id: this.find<HTMLFormElement>(`#${KEY}_pdf_form`), upload: true };
    // The check is given up when the dialog is closed. The upload below gets no such signal, so
    // closing the dialog does not cancel it.
    const check = await ask('diff.checkKMDocPDFAttachments', fields, { form, signal: owner.signal });
    // The order matters: a refused check returns before the user is asked, and without a
    // confirmation nothing is uploaded.
    if (isRefused(check) || !(await confirmUpload())) return false;
    const answer = await change('diff.uploadKMDoc', fields, { form });
    if (isRefused(answer)) return false;
    announceUpload();
    // Read before handleClose, to know whether the user had already left the dialog during the
    // upload.
    const isLeft = owner.hasEnded;
    this.dialog!.handleClose();
    // The list behind may be that of another group.
    if (this.callback && !isLeft) SnackBarModule().success(T('contributeForm_publish_ok'));
    // The callback runs even then, while the overview opens just for a user who is still there.
    if (this.callback) this.callback();
    else if (!isLeft) showOverview(answer.YUIParam.conversationid!);
    return true;
  }

  private showHelp(field?: HTMLElement): void {
    // Without a field this is an empty string, which matches the default text.
    const about = field?.dataset.help ?? '';
    for (const text of this.dialog!.getBody().querySelectorAll<HTMLElement>(`.${KEY}_helper_text > *`))
      text.classList.toggle('is-shown', text.dataset.for === about);
  }

  private isOngoing(): boolean {
    return this.find<HTMLInputElement>('[name="ongoing"]').checked;
  }

  /**
   * The type hides a possible null: a query that matches nothing fails at its first use by the
   * caller.
   */
  private find<E extends Element = Control>(query: string): E {
    return this.dialog!.getBody().querySelector<E>(query)!;
  }

  private findAll(query: string): Control[] {
    return [...this.dialog!.getBody().querySelectorAll<Control>(query)];
  }
}

/**
 * The limit is put into the label, 200 for the title; fields without one pass an empty string.
 */
const helpOf = ({ dataset: { help, limit = '' } }: HTMLElement) => htmlLabel(`${help}_helper`, limit);

/**
 * Turns a dialog into a promise. It settles when the dialog's owner ends, so confirming and
 * closing both lead to an answer; the flag is true just if the confirm handler ran first.
 */
function confirmUpload(): Promise<boolean> {
  return new Promise((resolve) => {
    let isConfirmed = false;
    const [text, title] = [
      htmlLabel('kmdocuploader_dialog_before_submit'),
      htmlLabel('conso_publish_action'),
    ];
    const dialog = createConfirmDialog(text, () => (isConfirmed = true), title, { validateLabel: title });
    dialog.owner.onEnd(() => resolve(isConfirmed));
    dialog.initAndShow();
  });
}
