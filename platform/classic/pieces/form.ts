import type { Call } from '../../core/call';
import { html, type Html, type HtmlValue } from '../../core/html';
import { words } from '../../core/words';
import { js } from './script';

interface FieldOptions {
  name: string;
  label: string;
  value?: string | number;
  /** The name when not given. */
  id?: string;
  required?: boolean;
  hint?: string;
}

const required = (options: FieldOptions) => options.required && html`required`;

/** Any control with its label above it. */
export const field = ({ name, id = name, label, hint }: FieldOptions, control: Html) =>
  html`<div class="classic-field" id="${id}_field">
    <label for="${id}" class="formfield">${label}</label
    >${control}${hint && html`<span class="help-block">${hint}</span>`}
  </div>`;

export const textField = (
  options: FieldOptions & { type?: 'text' | 'email' | 'number' | 'url' | 'password' },
) =>
  field(
    options,
    html`<input
      class="form-control"
      type="${options.type ?? 'text'}"
      id="${options.id ?? options.name}"
      name="${options.name}"
      value="${options.value}"
      ${required(options)}
    />`,
  );

export const textArea = (options: FieldOptions) =>
  field(
    options,
    html`<textarea
      class="form-control"
      id="${options.id ?? options.name}"
      name="${options.name}"
      ${required(options)}
    >
${options.value}</textarea>`,
  );

/** The texts of choices by their values. */
export type Choices = Record<string, string>;

export const options = (choices: Choices, chosen?: string | number) =>
  Object.entries(choices).map(
    ([value, text]) =>
      html`<option value="${value}" ${value === String(chosen) && html`selected`}>${text}</option>`,
  );

/**
 * The handlers of a list whose entries are commands. While it isn't open, it changes with each key: what is typed there
 * runs on Enter, and is forgotten by whoever goes on.
 */
export function onCommand(run: string, neutral: string) {
  const idle = js`this.value === ${neutral}`;
  const note = `const types = event.key !== 'Enter'; this.isTyping = types; setTimeout(() => (this.isTyping = false));
    if (!types && !(${idle})) { event.preventDefault(); this.dispatchEvent(new Event('change')); }`;
  return html`onkeydown="${note}" onkeypress="${note}" onchange="if (!this.isTyping && !(${idle})) { ${run} }"
  onblur="${js`this.value = ${neutral}`}"`;
}

export const selectField = (given: FieldOptions & { choices: Choices }) =>
  field(
    given,
    html`<select class="form-control" id="${given.id ?? given.name}" name="${given.name}">
      ${options(given.choices, given.value)}
    </select>`,
  );

export const checkBox = ({ name, label, value = 1, checked }: FieldOptions & { checked?: boolean }) =>
  html`<label class="checkbox"
    ><input type="checkbox" name="${name}" value="${value}" ${checked && html`checked`} />${label}</label
  >`;

/** Several controls under one caption. */
export const fieldGroup = (caption: string, content: HtmlValue, attributes?: Html) =>
  html`<fieldset class="classic-field" ${attributes}>
    <legend>${caption}</legend>
    <div class="classic-choices">${content}</div>
  </fieldset>`;

export const hiddenFields = (values: Record<string, string | number>) =>
  Object.entries(values).map(
    ([name, value]) => html`<input type="hidden" name="${name}" value="${value}" />`,
  );

/**
 * A form that posts to "ajax.php" with `mod` and `action` among its hidden fields. One in a page, not in a dialog, can
 * have the user asked before he leaves what he has written there.
 */
export const form = (
  id: string,
  hidden: Record<string, string | number>,
  content: HtmlValue,
  isGuarded = false,
) =>
  html`<form
    id="${id}"
    name="${id}"
    class="tabViewInDialog"
    method="POST"
    action="ajax.php"
    ${isGuarded && html`data-guarded`}
  >
    ${hiddenFields(hidden)}${content}
  </form>`;

/** The buttons below a form: the one that saves it stands last. */
export const formActions = (call: Call, others: HtmlValue[]) =>
  html`<div class="menu_actions menu_actions--form">
    ${others}
    <button type="submit" class="mdc-button mdc-button--unelevated">
      ${call.say(words('Save', 'Enregistrer'))}
    </button>
  </div>`;
