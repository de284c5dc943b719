/* The labelled fields of the forms that the client draws. Each builder answers an element that isn't in the page yet. */
import { html, type Html } from '@/lib/html';
import { htmlLabel, T } from '@classic/shell/labels';
import { asHtml, createNode, showFragment, type Markup } from '@classic/shell/markup/fragments';
import type { Flag } from '@classic/shell/settings';

type Value = string | number;

export interface FieldOptions {
  /** Of the control; the ids of its label and its wrapper begin with it. */
  id?: string;
  /** The id when not given. */
  name?: string;
  label?: Markup;
  /**
   * The text at the start. A selector takes it as its choice when `selected` isn't given.
   */
  value?: Value;
  /** For the control. */
  cssClasses?: string[];
  /** A class for the wrapper. */
  sep?: string;
  /** Greys the label; only a selector refuses changes too. */
  disabled?: boolean;
}

export interface TextOptions extends FieldOptions {
  /** The label counts towards it; typing isn't stopped. */
  maxLength?: number;
  placeholder?: string;
}

interface ChangeOptions extends FieldOptions {
  onchange?(event: Event): void;
  /**
   * What `onchange` gets as `this`; without it, the control.
   */
  context?: unknown;
}

export interface RadioOptions extends FieldOptions {
  inputRadio: { value: Value; label: Markup }[];
  default_value?: Value;
}

export interface SelectorOptions extends ChangeOptions {
  /** The texts of the choices by their values. */
  options: Record<string, Value>;
  /** The value that stands first, whatever its text. */
  firstElement?: Value;
  selected?: Value;
}

export interface DateRangeOptions extends FieldOptions {
  date_from?: string;
  date_to?: string;
  /**
   * The name is itself the attribute that both inputs get.
   */
  status?: 'disabled' | 'readOnly';
  hide_to?: boolean;
}

export function createInputLabel({ id, label, disabled, sep }: FieldOptions): HTMLElement {
  return createNode(
    html`<div class="classic-field ${sep}" ${id && html`id="${id}_field"`}>
      <label ${id && html`for="${id}" id="${id}_label"`} ${disabled && html`class="disabled"`}
        >${asHtml(label)}</label
      >
    </div>`,
  );
}

/**
 * Gives the control its id, name, value and classes. It also serves for groups, which are plain
 * divs: hence the name is set as an attribute, and the value is a mere property there.
 */
export function setGenericInformation(options: FieldOptions, element: HTMLElement): void {
  const { id, name = id, value = '', cssClasses = [] } = options;
  if (id) element.id = id;
  if (name) element.setAttribute('name', name);
  Object.assign(element, { value: String(value) });
  // One text may hold several classes, and `classList.add` throws on blanks and empty names: `['a
  // b', '']` becomes `a` and `b`.
  element.classList.add(...cssClasses.flatMap((names) => names.split(' ')).filter(Boolean));
}

function createField(options: FieldOptions, control: HTMLElement): HTMLElement {
  const wrapper = createInputLabel(options);
  setGenericInformation(options, control);
  wrapper.append(control);
  return wrapper;
}

/** A label can't be tied to several controls: their group takes its name from it. */
function createGroup(options: FieldOptions, group: HTMLElement): HTMLElement {
  const wrapper = createField(options, group);
  const label = wrapper.querySelector('label')!;
  // The label has an id only if the field has one; otherwise the group stays without a name.
  if (label.id) group.setAttribute('aria-labelledby', label.id);
  return wrapper;
}

/**
 * Writes the caption anew from the label and the count, so that counts don't pile up. With a limit
 * of 10, twelve characters give `(12/10)` and the class; exactly 10 are still within it.
 */
export function checkTextFieldLength(wrapper: HTMLElement, { label, maxLength = 0 }: TextOptions): void {
  const { length } = wrapper.querySelector<HTMLInputElement>('input, textarea')!.value;
  const caption = wrapper.querySelector('label')!;
  showFragment(caption, html`${asHtml(label)} ${htmlLabel('field_max_length', length, maxLength)}`);
  caption.classList.toggle('inputtext_toolong_or_empty', length > maxLength);
}

/**
 * Counts once at the start for a value that is already there, then on events that bubble up to the
 * wrapper. The wrapper must hold the control before this is called.
 */
export function handleMaxLength(wrapper: HTMLElement, options: TextOptions): void {
  const count = () => checkTextFieldLength(wrapper, options);
  count();
  // What is pasted with the mouse releases no key.
  for (const type of ['keyup', 'input']) wrapper.addEventListener(type, count);
}

function createTextField(options: TextOptions, control: Html): HTMLElement {
  const wrapper = createField(options, createNode(control));
  // A limit of 0 counts as none: the caption stays the plain label and nothing is followed.
  if (options.maxLength) handleMaxLength(wrapper, options);
  return wrapper;
}

export const addInputTextField = (options: TextOptions) =>
  createTextField(options, html`<input type="text" size="40" class="form-control nofocus" />`);

export const addInputTextArea = ({ placeholder, ...options }: TextOptions) =>
  createTextField(
    options,
    html`<textarea class="form-control" ${placeholder && html`placeholder="${placeholder}"`}></textarea>`,
  );

/** @public */
export function addInputRadio({ inputRadio, default_value: chosen, ...options }: RadioOptions): HTMLElement {
  // The radios share one name, which is what makes the browser allow a single choice among them.
  const { id = '', name = id } = options;
  const choices = inputRadio.map(({ value, label }, index) => {
    // Compared as text, so a default of 2 ticks the value `'2'`. Without a default nothing is
    // ticked.
    const checked = chosen !== undefined && String(value) === String(chosen) && html`checked`;
    return html`<input
        type="radio"
        class="radio"
        id="${id}_${index}"
        name="${name}"
        value="${value}"
        ${checked}
      />
      <label for="${id}_${index}">${asHtml(label)}</label>`;
  });
  const group = createNode(html`<div class="container400 multiradio2" role="radiogroup">${choices}</div>`);
  // The classes are emptied so that the group has only those of its markup.
  return createGroup({ ...options, cssClasses: [] }, group);
}

function followChanges(control: HTMLElement, options: ChangeOptions): void {
  // `onchange` is looked up at each change, so one that is set on the options later is called too.
  control.addEventListener('change', (event) => options.onchange?.call(options.context ?? control, event));
}

function sortChoices({ options, firstElement }: SelectorOptions): [string, Value][] {
  // Answers 1 or 0, for the subtraction below. Keys of an object are texts, hence `String`; a
  // `firstElement` of 0 works, as only `undefined` means none.
  const isFirst = (value: string) => Number(firstElement !== undefined && value === String(firstElement));
  // Two numbers go by size, 9 before 10; as texts, 10 would come first. Everything else is
  // compared as text without regard to case.
  const compare = (one: Value, other: Value) =>
    typeof one === 'number' && typeof other === 'number'
      ? one - other
      : String(one).toUpperCase().localeCompare(String(other).toUpperCase());
  // The first element against another gives 0 - 1 = -1 and goes ahead; two others give 0, which
  // leaves it to their texts. Choices with equal texts keep the order of `Object.entries`.
  return Object.entries(options).toSorted(
    ([value, text], [other, otherText]) => isFirst(other) - isFirst(value) || compare(text, otherText),
  );
}

export function addSelector(options: SelectorOptions): HTMLElement {
  const select = createNode<HTMLSelectElement>(html`<select class="form-control"></select>`);
  // The value that is set in here finds no choices yet and has no effect, so the choice is made
  // with the options below.
  const wrapper = createField(options, select);
  // `selected` wins even when it is 0 or empty. When no choice matches, the browser shows the
  // first one.
  const chosen = String(options.selected ?? options.value);
  // `Option` takes its text as text, so markup in it shows as typed. The chosen one is also the
  // default, to which a reset of the form returns.
  for (const [value, text] of sortChoices(options))
    select.add(new Option(String(text), value, value === chosen, value === chosen));
  select.disabled = Boolean(options.disabled);
  followChanges(select, options);
  return wrapper;
}

export function addCheckBox(options: ChangeOptions & { checked?: Flag | null }): HTMLElement {
  const box = createNode<HTMLInputElement>(html`<input type="checkbox" />`);
  // The text `'0'` is truthy in JavaScript and must be ruled out by name; the number 0, the empty
  // text and `null` are falsy already.
  box.checked = Boolean(options.checked) && options.checked !== '0';
  followChanges(box, options);
  return createField(options, box);
}

/** Its caller gives each part a calendar, once it is in the page. */
export function addDateRange(options: DateRangeOptions): HTMLElement {
  const { id = '', date_from: from, date_to: to, status, hide_to: hidesEnd } = options;
  // Builds one end of the range. For the id `d` and the name `from`, the parts are `d_from`,
  // `d_from_input` and `d_from_img`. A hidden end stays in the markup, so its input can still be
  // found by id.
  const part = (name: string, label: string, value = '', isHidden = false) => {
    const hidden = isHidden && html`style="display: none"`;
    return html`<div id="${id}_${name}" class="date-part" ${hidden}>
      <label class="instruction" for="${id}_${name}_input">${label}</label>
      <input type="text" class="form-control" id="${id}_${name}_input" value="${value}" ${hidden} />
      <span class="calendar_icon calendar_icon_container icon-calendar" id="${id}_${name}_img"></span>
    </div>`;
  };
  const group = createNode(
    html`<div class="container" role="group">
      ${part('from', T('from'), from)}${part('to', T('to'), to, hidesEnd)}
    </div>`,
  );
  // The attribute works by being there, whatever its value. A hidden end is locked as well.
  if (status) for (const input of group.querySelectorAll('input')) input.setAttribute(status, status);
  return createGroup(options, group);
}
