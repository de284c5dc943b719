/*
 * Supplies the pieces of a search form: query, period and sections, each made by a method that a
 * subclass calls while it builds its header. Values live in the widget's fields as well as in the
 * inputs; the setters write both and work before the inputs exist. The search button and Enter
 * take the same path, through a check of the period to submitForm, which the subclass defines. An
 * age and a pair of dates exclude each other, and the one given last clears the other.
 */
import { showQIVDialog } from '@classic/dialogs/form-dialog';
import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { createIconButton } from '@classic/shell/markup/icon-button';
import { byId, whenPresent } from '@classic/shell/nodes';
import { ownerOf } from '@classic/shell/owner';
import { settings } from '@classic/shell/settings';
import { formatDate } from '@classic/shell/tools';
import { Calendar } from '@classic/widget/calendar/calendar';
import { html, safeUrl } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import { iconButton } from '@/ui/core/icon-button';
import { qivMetaWidget } from './meta-widget';
import { acceptPeriod } from './period';

const loadTree = lazy(() => import('@classic/units/qivTreeView'));

/**
 * The button lists this many names and then dots; the hidden input holds the ids of all the
 * sections.
 */
const NAMES_SHOWN = 3;

const PICKER = {
  mod: 'main',
  count: 0,
  check: 0,
  allow_multiple: 1,
  allow_root: 1,
  allow_read_only: 1,
  allow_create: 0,
  action: 'dialog_tree_select',
};

/** What the fields show of "age,from,to", whose dates are seconds since 1970 or as they were typed. */
export function readDateRange(range: string): [age: string, from: string, to: string] {
  // Only a range with exactly two dates shows them: "7" and "7,1700000000" both give 7 and two
  // empty dates.
  const [age = '', ...dates] = range.split(',');
  // Digits alone are taken as seconds and formatted; other text, such as "31/12/2023" or nothing,
  // passes through unchanged.
  const shown = (date = '') => (/^-?\d+$/.test(date) ? formatDate(Number(date), true) : date);
  return dates.length === 2 ? [age, shown(dates[0]), shown(dates[1])] : [age, '', ''];
}

/** A meta widget with the usual pieces of its form. Its `buildHeader` calls for those that it wants. */
export class qivMetaWidgetUtils extends qivMetaWidget {
  query = '';
  dateRange = ',,';
  /** The ids of the chosen sections, and their names. */
  rubrique: (string | number)[] = [];
  rub_names: string[] = [];

  /**
   * Each input stays undefined until its create method has run, and a subclass may leave some out.
   * Whatever reads or writes them has to allow for that.
   */
  requestInput?: HTMLInputElement;
  ageInput?: HTMLInputElement;
  fromInput?: HTMLInputElement;
  toInput?: HTMLInputElement;
  sectionInput?: HTMLInputElement;

  // The query

  createSearch(): void {
    const row = createNode(html`<div class="widget_form_elt widget_search"></div>`);
    // createReset is called without a callback, so a subclass that wants another reset overrides
    // the method and passes its own to this one.
    row.append(this.createRequestInput(), this.createSubmit(), this.createReset());
    this.form?.append(row);
  }

  createRequestInput(): HTMLInputElement {
    this.requestInput = createNode<HTMLInputElement>(
      html`<input
        type="text"
        class="form-control"
        id="request${this.id}"
        value="${this.query}"
        placeholder="${T('space_query_hint')}"
        aria-label="${T('search')}"
      />`,
    );
    this.requestInput.addEventListener('keydown', (event) => this.searchOnEnter(event));
    return this.requestInput;
  }

  createSubmit(): HTMLElement {
    const button = createNode(
      html`<input type="button" class="mdc-button mdc-button--unelevated" value="${T('search')}" />`,
    );
    button.addEventListener('click', () => this.submitChecked());
    return button;
  }

  /** By default it drops what the user has narrowed since the last answer. */
  createReset(callback?: (this: this, widget: this) => void): HTMLElement {
    const [label, picture] = [T('reset_restrictions'), settings.imgs.close];
    const icon = picture ? html`<img src="${safeUrl(picture)}" alt="" />` : 'icon-close';
    const reset = () => {
      // A callback takes the place of the default entirely: the original configuration is then not
      // applied again.
      if (callback) return callback.call(this, this);
      this.applyConfig(this.originalCfg);
      void this.updateWidget(false, { overridecache: 0 });
    };
    return createIconButton(icon, label, () => this.leaveContent(reset), 'pictos adv-search-reset-btn');
  }

  setQuery(text: string): void {
    this.query = text;
    if (this.requestInput) this.requestInput.value = text;
  }

  // The period

  createDateRange(): void {
    const { id } = this;
    const date = (name: string, label: string) =>
      html`<td>
          <input type="text" class="form-control" id="${name}_meta_age${id}" aria-label="${label}" />
        </td>
        <td class="calendar_icon" id="${name}_img_${id}"></td>`;
    const block = createNode(
      html`<div class="widget_form_elt_left widget_date_range">
        <table class="date_range" role="presentation">
          <tr>
            <td>${htmlLabel('days_age')}</td>
            <td></td>
            <td colspan="2">${htmlLabel('from')}</td>
            <td colspan="2">${htmlLabel('to')}</td>
          </tr>
          <tr>
            <td>
              <input
                type="text"
                class="form-control date_range__age"
                inputmode="numeric"
                aria-label="${T('days_age')}"
              />
            </td>
            <td>${htmlLabel('main_or')}</td>
            ${date('from', T('from'))}${date('to', T('to'))}
          </tr>
        </table>
      </div>`,
    );
    // Goes by the order of the inputs in the markup: age, from, to. Another input placed among
    // them would shift the three.
    [this.ageInput, this.fromInput, this.toInput] = block.querySelectorAll('input');
    // Needs the inputs assigned just above; it shows a period that was set before the form was
    // built.
    this.setDateRange(this.dateRange);
    // Change events bubble, so one listener on the block serves the three fields and tells them
    // apart by their target.
    block.addEventListener('change', ({ target }) => this.dateChanged(target === this.ageInput));
    block.addEventListener('keydown', (event) => this.searchOnEnter(event));
    this.form?.append(block);
    const addCalendars = () => {
      for (const name of ['from', 'to']) this.createCalendar(`${name}_meta_age${id}`, `${name}_img_${id}`);
    };
    // The calendars look up their input and cell by id in the document, which fails while the
    // block is still detached. So they wait until it is in place.
    whenPresent(block, addCalendars, ownerOf(block).signal);
  }

  createCalendar(inputId: string, cellId: string): void {
    const button = iconButton('icon-calendar', T('calendar_choose'), { 'aria-haspopup': 'dialog' });
    byId(cellId)?.replaceChildren(createNode(button));
    // A value set by code fires no change event, so the calendar has to report the chosen date
    // itself.
    new Calendar(inputId, cellId, () => this.dateChanged(false)).build();
  }

  /** A period is an age or two dates: the one that was just given holds. */
  dateChanged(isAge: boolean): void {
    // With an age of 7, entering 01/03/2024 as the end clears the age and gives ",,01/03/2024".
    // Emptying a field clears nothing else: dates survive when the age is deleted. The fields are
    // read a second time at the end, because some may just have been cleared.
    const [age, from, to] = this.typedPeriod();
    const dropped = isAge ? [this.fromInput, this.toInput] : [this.ageInput];
    if (isAge ? age : from || to) for (const input of dropped) if (input) input.value = '';
    this.dateRange = this.typedPeriod().join(',');
  }

  setDateRange(range: string): void {
    // The range is kept as it was given, so dates in seconds stay seconds here while the fields
    // show them formatted. They become text once the user changes the period or submits the form.
    this.dateRange = range;
    const values = readDateRange(range);
    for (const [index, input] of [this.ageInput, this.fromInput, this.toInput].entries())
      if (input) input.value = values[index]!;
  }

  // The sections

  createSection(): void {
    // For widget 5 this is "rubrique5_id", which makes the button "rubrique5_id_selected" and the
    // input "hidden_rubrique5_id".
    const id = `rubrique${this.id}_id`;
    const block = createNode(
      html`<div class="widget_form_elt_left widget_form_section">
        <div class="container">
          <button
            type="button"
            class="widget_form_section__choice"
            id="${id}_selected"
            title="${T('diff_select_section')}"
          >
            <table role="presentation">
              <tr>
                <td class="folder_icon"><i class="text-primary qiv-tree__icon icon-folder"></i></td>
                <td></td>
                <td>${this.rub_names.slice(0, NAMES_SHOWN).join(', ')}...</td>
              </tr>
            </table>
          </button>
          <input
            type="hidden"
            name="_CF_rubrique${this.id}"
            id="hidden_${id}"
            value="${this.rubrique.join(',')}"
          />
        </div>
      </div>`,
    );
    this.sectionInput = block.querySelector('input')!;
    block
      .querySelector('button')!
      .addEventListener('click', () =>
        showQIVDialog(
          `ajax.php?${stringifyRequest({ ...PICKER, id })}`,
          async () => (await loadTree()).getSelectRub(id, '0', true, true),
          'dialog_select_rub',
          htmlLabel('diff_select_section'),
          { modal: true, validateLabel: htmlLabel('main_choose') },
        ),
      );
    this.form?.append(block);
  }

  setRubrique(ids: (string | number)[] | string): void {
    // Splitting an empty text gives one empty entry, which the filter removes: "" becomes no
    // section, and "1,,2" becomes 1 and 2.
    this.rubrique = typeof ids === 'string' ? ids.split(',').filter(Boolean) : ids;
    if (this.sectionInput) this.sectionInput.value = this.rubrique.join(',');
  }

  private typedPeriod(): [age: string, from: string, to: string] {
    return [this.ageInput?.value ?? '', this.fromInput?.value ?? '', this.toInput?.value ?? ''];
  }

  private searchOnEnter(event: KeyboardEvent): void {
    const { target } = event;
    // An Enter that only confirms characters being composed must not start a search. Buttons
    // inside the block, such as those of the calendars, keep their own Enter.
    if (event.key !== 'Enter' || event.isComposing || !(target instanceof HTMLInputElement)) return;
    event.preventDefault();
    // A date tells of its change only once it is left.
    if (target !== this.requestInput) this.dateChanged(target === this.ageInput);
    this.submitChecked();
  }

  private submitChecked(): void {
    // A period that isn't accepted stops here, so submitForm can rely on the check having been
    // passed.
    if (acceptPeriod(this.fromInput, this.toInput, this.ageInput)) this.submitForm();
  }
}
