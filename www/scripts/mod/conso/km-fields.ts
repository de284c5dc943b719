/* The fields of a knowledge document's form. Their ids and labels begin with the dialog's key. */
import {
  addCheckBox,
  addDateRange,
  addInputTextArea,
  addInputTextField,
  addSelector,
} from '@classic/shell/builders/form-fields';
import { htmlLabel, T } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { createIconButton } from '@classic/shell/markup/icon-button';
import { Calendar } from '@classic/widget/calendar/calendar';
import { html } from '@/lib/html';
import type { Id } from '@/lib/mvc';

/**
 * Starts the ids, classes and many label keys of the form. The dialog finds its fields by these
 * names, so the two files have to agree on them.
 */
export const KEY = 'kmdocuploader_dialog';
/**
 * The dialog reads the two dates from the inputs with this id plus _from_input and _to_input.
 */
export const PERIOD = `${KEY}_daterange`;

export interface AttachedFile {
  id: Id;
  title: string;
}

/** `data-help` names the label that the help panel shows for a field, `data-limit` the length that it tells. */
function withHelp(field: HTMLElement, key: string, limit?: number): HTMLElement {
  field.classList.add('sep2');
  // Without a limit the second source is undefined, which Object.assign skips, so no data-limit
  // appears. The title gets data-help "kmdocuploader_dialog_doc_title" and data-limit "200".
  Object.assign(field.dataset, { help: key }, limit && { limit });
  return field;
}

/**
 * The title is a single line, other names get a text area. The class is what the dialog uses to
 * find the field for checking and sending.
 */
export function textField(name: string, value: string, maxLength: number): HTMLElement {
  const id = `${KEY}_doc_${name}`;
  const add = name === 'title' ? addInputTextField : addInputTextArea;
  const field = add({ id, name, value, maxLength, label: htmlLabel(id), cssClasses: [`${KEY}_inputtext`] });
  return withHelp(field, id, maxLength);
}

export function selector(name: string, choices: Record<string, string>, chosen: Id | false): HTMLElement {
  const id = `${KEY}_selector_${name}`;
  // Key 0 is written after the choices and so replaces one with the same key. It stands for no
  // choice: checkFormValues marks a selector whose value is "0", and a chosen of false ends up
  // there.
  const field = addSelector({
    id,
    name,
    label: htmlLabel(`conso_${name}_filter`),
    options: { ...choices, 0: '---' },
    firstElement: 0,
    selected: chosen || 0,
    cssClasses: [`${KEY}_selector`],
  });
  return withHelp(field, id);
}

/**
 * Takes dates already formatted as text, empty for none, and answers the checkbox before the
 * range.
 */
export function periodFields(from: string, to: string, isOngoing: boolean): HTMLElement[] {
  const range = addDateRange({
    id: PERIOD,
    label: htmlLabel(PERIOD),
    date_from: from,
    date_to: to,
    status: 'readOnly',
    hide_to: isOngoing,
  });
  const id = `${KEY}_ongoing`;
  const ongoing = addCheckBox({ id, name: 'ongoing', label: htmlLabel(id), checked: isOngoing });
  const box = ongoing.querySelector('input')!;
  // Ticking hides the end date but keeps its value, so unticking brings the same date back. The
  // first state comes from hide_to, because no change event fires when the form is built.
  box.addEventListener('change', () => {
    for (const part of range.querySelectorAll<HTMLElement>(`#${PERIOD}_to, #${PERIOD}_to_input`))
      part.style.display = box.checked ? 'none' : '';
  });
  return [withHelp(ongoing, id), withHelp(range, PERIOD)];
}

/** Once the fields are in the page. */
export function addCalendars(form: HTMLElement): void {
  for (const part of form.querySelectorAll<HTMLElement>('.date-part')) {
    const input = part.querySelector('input')!;
    // A value set by script fires no change event. This one bubbles up to the form, where the
    // dialog removes the field's mark.
    const tell = () => input.dispatchEvent(new Event('change', { bubbles: true }));
    const calendar = new Calendar(input.id, part.id, tell);
    calendar.emptyValue = '';
    calendar.build(true);
    input.setAttribute('aria-haspopup', 'dialog');
    // Lets the keyboard open the calendar: these keys act as a click on the date part, and their
    // usual effect, such as scrolling, is prevented.
    input.addEventListener('keydown', (event) => {
      if (!['Enter', ' ', 'ArrowDown'].includes(event.key)) return;
      event.preventDefault();
      part.click();
    });
  }
}

/**
 * Puts any content and a button for removing it on one line. What removal means is left to the
 * caller, who gets the line.
 */
function fileLine(content: HTMLElement, remove: (line: HTMLElement) => void): HTMLElement {
  const line = createNode(html`<div class="${KEY}_file"></div>`);
  line.append(
    content,
    createIconButton('icon-close', T('diff_del_joined'), () => remove(line)),
  );
  return line;
}

/**
 * Builds the block for files, with new ones as inputs and attached ones as titles. The form in it
 * is the one the dialog sends along, so the inputs must stay inside.
 */
export function fileFields(attached: AttachedFile[], nextNumber: () => number, onRemove: (id: Id) => void) {
  const block = createNode(
    html`<fieldset id="${KEY}_pdf" class="classic-field">
      <legend>${htmlLabel('kmdocuploader_dialog_pdf_label')}</legend>
      <form id="${KEY}_pdf_form" method="POST" enctype="multipart/form-data"></form>
    </fieldset>`,
  );
  const form = block.querySelector('form')!;
  // The default is evaluated at each call without an argument, so every new input takes the next
  // number: uploaded_file_0, then uploaded_file_1.
  const fileInput = (number = nextNumber()) =>
    createNode<HTMLInputElement>(
      html`<input
        type="file"
        id="${KEY}_uploaded_file_${number}"
        name="uploaded_file_${number}"
        accept="application/pdf,.pdf"
        aria-label="${T('kmdocuploader_dialog_pdf_label')}"
      />`,
    );
  // The pressed button vanishes with its line, so the focus moves to the add button. That constant
  // is declared further down, which works because drop runs on a click, after it has been set.
  const drop = (line: HTMLElement) => {
    line.remove();
    add.focus();
  };
  // A new line goes directly below the button, so the newest stands above the earlier ones.
  const add: HTMLElement = createIconButton('icon-plus', T('diff_add_joined'), () =>
    add.after(fileLine(fileInput(), drop)),
  );
  const first = fileInput();
  const kept = attached.map(({ id, title }) =>
    fileLine(createNode(html`<span>${T('current_attached_file')} : ${title}</span>`), (line) => {
      // Just notes the id for file_removed; nothing is sent until the dialog is validated.
      onRemove(id);
      drop(line);
    }),
  );
  // The first line is emptied, not removed, so one file input remains in the form. The attached
  // files come last.
  form.append(
    fileLine(first, () => (first.value = '')),
    add,
    ...kept,
  );
  return withHelp(block, `${KEY}_pdf`);
}
