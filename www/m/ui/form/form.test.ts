/*
 * Tests forms and editors through the page: inputs are filled, events sent, and values, messages,
 * classes and focus read back. `show` draws a form into the document, and `type` stands for a user
 * typing. The first group covers the form as a whole: changes, commit, server errors and the
 * placing of fields. The second takes one type of editor at a time, in a form whose single field
 * is called "field".
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { i18next } from '@/lib/i18n';
import { Collection, Model, View } from '@/lib/mvc';
import './editors/color-picker.editor';
import './editors/date.editor';
import './editors/icon-selector.editor';
import './editors/list.editor';
import './object.editor';
import './editors/view-wrapper.editor';
import Form, { type FormOptions, type Schema, type Values } from './form.view';
import { getFieldsFromContext } from './context';

/**
 * Joins both kinds so that `value`, `checked` and `selectedOptions` need no casts; a real element
 * is only one of them.
 */
type Control = HTMLInputElement & HTMLSelectElement;

/**
 * The form has to be in the document, since an element outside it can't become
 * `document.activeElement`.
 */
function show(options: FormOptions & { model?: Model<Values> }): Form {
  const form = new Form(options);
  document.body.append(form.render().el);
  return form;
}

/**
 * Answers the first match in document order, so without a selector it is the first input of the
 * first field.
 */
const control = (form: Form, selector = 'input, select, textarea') =>
  form.el.querySelector<Control>(selector)!;

/**
 * Setting `value` from a script fires nothing, so the event is sent by hand, and bubbles to
 * listeners further up. No "change" follows; a test that needs one sends it itself.
 */
function type(element: Control, value: string): void {
  element.value = value;
  element.dispatchEvent(new Event('input', { bubbles: true }));
}

/**
 * In document order: the general message comes first, as the form's template puts it above the
 * fields. Empty places are dropped.
 */
const messages = (form: Form) =>
  Array.from(
    form.el.querySelectorAll('.help-inline, [global-data-error]'),
    (place) => place.textContent,
  ).filter(Boolean);

// Starts with an empty page, so no input or focus is left from the test before. No texts are
// loaded, which is why the tests expect a key where a standard message would stand.
beforeEach(async () => {
  document.body.replaceChildren();
  await i18next.init({ lng: 'en' });
});

describe('a form', () => {
  // "links.site" is one flat name with a dot in it, not a path into an object.
  const schema: Schema = {
    name: { validators: ['required'], help: 'Help <b>' },
    'links.site': { type: 'Text', title: 'Web site', validators: [{ type: 'url', message: 'Not a site' }] },
  };

  it('leaves to others what was not touched, and keeps what it suggested where nothing was stored', () => {
    // The id makes this a stored record. For a new one `getChanges` would answer all the values.
    const model = new Model<Values>({ id: 1, name: 'Ada', year: 1815, tags: [] });
    const form = show({
      schema: { name: {}, year: {}, tags: { type: 'List' }, unit: { defaultValue: 'day' } },
      model,
    });
    // Nothing was stored for "unit", so its default is left out of the opening values and counts
    // as a change.
    expect(form.getChanges()).toEqual({ unit: 'day' });
    type(form.el.querySelector<Control>('[name=name]')!, 'Ada L.');
    // Somebody else's change has come in since.
    model.set('year', 1816);
    // The form still holds 1815, the same as at the opening, so "year" is left out and saving
    // can't undo the 1816.
    expect(form.getChanges()).toEqual({ name: 'Ada L.', unit: 'day' });
  });

  it('keeps refused values, says at each field what is wrong, and writes nothing until all is right', () => {
    const model = new Model<Values>({ name: 'Ada' });
    const form = show({ schema, model });
    const errors = vi.fn();
    form.on('errors', errors);
    const [name, site] = form.el.querySelectorAll<Control>('input');
    expect(form.el.querySelector('label')!.htmlFor).toBe(name!.id);
    expect([name!.value, site!.name]).toEqual(['Ada', 'links_site']);
    type(name!, '');
    type(site!, 'no site');
    // The errors come in the order of the schema, and the first one decides where the focus goes.
    expect(Object.keys(form.commit()!)).toEqual(['name', 'links.site']);
    expect(messages(form)).toEqual(['main:formErrorGeneric.error-required', 'Not a site']);
    expect([document.activeElement, site!.value, model.get('name')]).toEqual([name, 'no site', 'Ada']);
    // Once for the whole commit, not once for each refused field.
    expect(errors).toHaveBeenCalledOnce();

    type(name!, 'Grace');
    // Only the field typed in is judged again; the message at the other one stays.
    expect(messages(form)).toEqual(['Not a site']);
    type(site!, 'example.com/grace');
    // Drawing again takes the fields out and puts the same ones back, so what was typed must
    // survive.
    form.render();
    expect(form.commit()).toBeUndefined();
    expect(model.attributes).toEqual({ name: 'Grace', 'links.site': 'example.com/grace' });
    expect(messages(form)).toEqual([]);
  });

  it('shows what the server refuses at its fields, and the rest above them', () => {
    const form = show({ schema });
    form.setApiErrors([
      { propertyPath: 'name', message: 'Taken' },
      { propertyPath: 'data[name]', message: 'Too short' },
      { propertyPath: 'links.site[0]', message: '<b>Unknown</b>' },
      { propertyPath: 'owner', message: 'No owner' },
    ]);
    // "data[name]" is read as "data.name", whose last step is a field, so both messages join at
    // "name". "links.site[0]" becomes "links.site.0" and belongs to "links.site". "owner" fits no
    // field and goes to the top. Tags are shown as plain text.
    expect(messages(form)).toEqual(['No owner', 'Taken\nToo short', '<b>Unknown</b>']);
    expect(form.el.querySelectorAll('.has-error')).toHaveLength(2);
    type(control(form), 'Free');
    // Typing clears the server's message at that field alone; the general one waits for the next
    // check.
    expect(messages(form)).toEqual(['No owner', '<b>Unknown</b>']);
  });

  it('places its fields where a template wants them, and submits by Enter', () => {
    const submitted = vi.fn();
    class Letter extends Form {
      template() {
        return html`<h3 data-fields="links.site"></h3>
          <div data-fieldsets></div>`;
      }
      onSubmit() {
        submitted();
      }
    }
    const form = new Letter({ schema }).render();
    document.body.append(form.el);
    expect(form.el.querySelector('h3 input')!.getAttribute('name')).toBe('links_site');
    // The form element carries `data-fieldsets` too, so the selector asks for the div. It holds
    // only "name", as the heading has already taken the other field.
    expect(form.el.querySelectorAll('div[data-fieldsets] .form-group')).toHaveLength(1);
    form.el.dispatchEvent(new Event('submit', { cancelable: true }));
    expect(submitted).toHaveBeenCalledOnce();
  });

  it('is made of what the server describes', () => {
    const context = {
      name: { type: 'Text', title: 'Name', required: true, value: 'New' },
      mode: { type: 'Select', title: 'Mode', choices: { 1: 'One', 2: 'Two' }, value: 2 },
    };
    const form = show(getFieldsFromContext(['mode', 'name', 'other'], context));
    // "other" has no description and is left out. The fields follow the list of names, not the
    // context, so the select comes first.
    expect(form.getValue()).toEqual({ mode: 2, name: 'New' });
    expect(control(form).selectedOptions[0]!.textContent).toBe('Two');
    type(control(form), '1');
    // An untouched value stays the number 2, but a choice made by the user is a key of `choices`,
    // and so a string.
    expect(form.getValue('mode')).toBe('1');
  });
});

describe('editors', () => {
  // There is no model, so the value reaches the editor through `data`.
  const edit = (field: Schema[string], value?: unknown) => {
    const form = show({ schema: { field }, data: { field: value } });
    return { form, editor: form.getEditor('field')! };
  };

  it('of dates hold seconds, and answer the same ones until they change', () => {
    // Months count from 0, so this is 3 February. The half second is never shown: getting it back
    // proves that the editor kept the value and didn't read it again from its text.
    const noon = new Date(2026, 1, 3, 12, 30).getTime() / 1000 + 0.5;
    const { form, editor } = edit({ type: 'Date' }, noon);
    expect([control(form).value, editor.getValue()]).toEqual(['03/02/2026', noon]);
    expect(control(edit({ type: 'Date', time: true }, noon).form).value).toBe('03/02/2026, 12:30');
    expect(edit({ type: 'Date' }, null).editor.getValue()).toBeNull();
    // `Date` alone would turn 31 February into 3 March. Here the text stays for the user to mend,
    // and the value is null.
    for (const text of ['31/02/2026', 'soon']) {
      type(control(form), text);
      expect(form.commit()).toMatchObject({ field: { type: 'date' } });
      expect([control(form).value, editor.getValue()]).toEqual([text, null]);
    }
    // Day first, with a short year. The text takes its usual form on "change", not while typing.
    type(control(form), '4.3.26');
    control(form).dispatchEvent(new Event('change', { bubbles: true }));
    expect([control(form).value, editor.getValue()]).toEqual([
      '04/03/2026',
      new Date(2026, 2, 4).getTime() / 1000,
    ]);
    editor.setValue(new Date('no date'));
    expect(editor.getValue()).toBeNull();
  });

  it('of lists leave empty rows out, and judge each row', () => {
    const texts: Schema[string] = {
      type: 'List',
      itemType: 'Text',
      validators: ['required', { type: 'email', message: 'No address' }],
    };
    const { form, editor } = edit(texts, ['a@example.com', null, 'b']);
    const bins = () => form.el.querySelectorAll<HTMLElement>('.js-elementButtonWrapper button');
    // The null gets no row: three items went in, two have a button.
    expect([editor.getValue(), bins().length]).toEqual([['a@example.com', 'b'], 2]);
    expect(form.commit()).toMatchObject({ field: { message: 'No address' } });
    expect(messages(form)).toEqual(['No address']);
    editor.focus();
    // The focus goes to the refused row, not to the first.
    expect((document.activeElement as Control).value).toBe('b');
    bins()[1]!.click();
    expect(form.commit()).toBeUndefined();
    form.el.querySelector<HTMLElement>('.addButtonWrapper button')!.click();
    // The new row takes the focus by itself, so the typing lands there.
    type(document.activeElement as Control, 'c@example.com');
    expect(editor.getValue()).toEqual(['a@example.com', 'c@example.com']);

    const empty = edit(texts).form;
    // An empty list offers one row to type in, but that row is no value, so "required" still
    // refuses.
    expect(empty.el.querySelectorAll('li')).toHaveLength(1);
    expect(empty.commit()).toMatchObject({ field: { type: 'required' } });
  });

  it('of lists explain the conditions of rules, and take collections', () => {
    class RuleCondition extends Model {
      static type = 'RuleCondition';
    }
    class ConditionView extends View {
      template() {
        return html`<span class="js-infoButtonWrapper"></span>`;
      }
    }
    const conditions = new Collection([new RuleCondition()]);
    const { form } = edit(
      { type: 'List', itemType: 'ViewWrapper', childView: ConditionView, emptyAddLabel: true },
      conditions,
    );
    // The view offers only an empty place, so the button found here isn't its own.
    expect(form.el.querySelectorAll('.withInfoButton .iconButton')).toHaveLength(1);
    expect(form.el.querySelectorAll('.js-elementButtonWrapper button')).toHaveLength(1);
  });

  it.each([
    [undefined, 'ffffff'],
    ['', 'ffffff'],
    [0, '0'],
    ['ff0000', 'ff0000'],
  ])('of colours make of %o the colour %s, and clear it', (value, color) => {
    const { form, editor } = edit({ type: 'ColorPicker', clearButton: true }, value);
    // A missing or empty colour becomes white, but 0 counts as a value and isn't taken for an
    // empty one.
    expect(editor.getValue()).toBe(color);
    form.el.querySelector<HTMLElement>('.form-color-picker__clear')!.click();
    expect(editor.getValue()).toBe('none');
  });

  it('of choices keep the type of a value, and can be disabled', () => {
    const chosen = vi.fn();
    const options = [
      { value: 1, label: '<b>One' },
      { val: 0, labelHTML: html`<i>None</i>` },
    ];
    const { form, editor } = edit({ type: 'ButtonSelect', options, defaultValue: 1, clickAction: chosen });
    const inputs = form.el.querySelectorAll('input');
    // The one element found is the `i` of `labelHTML`; the "<b>" in a plain `label` is escaped.
    // The value is the number 1, though an input holds text.
    expect([editor.value, inputs[0]!.checked, form.el.querySelectorAll('b, i').length]).toEqual([1, true, 1]);
    inputs[1]!.click();
    // The falsy 0 can be chosen like any other value. The default of 1 didn't call the action, so
    // there is a single call.
    expect([editor.value, chosen.mock.calls]).toEqual([0, [[0]]]);
    const radio = edit({ type: 'Radio', options, editorAttrs: { disabled: true } }).form;
    expect(radio.el.querySelectorAll('input:disabled')).toHaveLength(2);
  });

  it('of marks show the choice, and a lighter one under the pointer', () => {
    const { form, editor } = edit({ type: 'Stars' }, 2);
    const stars = Array.from(form.el.querySelectorAll<HTMLElement>('.form-star'));
    const classes = () => stars.map((star) => star.className.replace('form-star ', ''));
    expect(classes()).toEqual(['icon-star checked', 'icon-star checked', 'icon-star-empty']);
    stars[2]!.dispatchEvent(new Event('pointerover', { bubbles: true }));
    // While the pointer is on the third star, the preview replaces the marks of the real value 2.
    expect(classes()).toEqual(Array(3).fill('icon-star text-muted'));
    stars[2]!.click();
    expect([editor.value, classes()[2]]).toEqual([3, 'icon-star checked']);

    const moods = Array.from(edit({ type: 'Mood' }).form.el.querySelectorAll('.form-mood.text-muted'));
    expect(moods).toHaveLength(3);
  });

  it('of records sum up each one, judge its members, and hand over the whole', () => {
    const subSchema: Schema = { message: { validators: ['required'] }, date: { type: 'Date' } };
    const { form, editor } = edit({ type: 'List', itemType: 'Object', foldItems: true, subSchema }, [
      { message: 'a', date: 86_400 },
    ]);
    expect(editor.getValue()).toEqual([{ message: 'a', date: 86_400 }]);
    const record = form.el.querySelector('details')!;
    // 86,400 seconds are one day, hence 2 January 1970. A record that already exists starts
    // closed, summed up in one line.
    expect([record.open, record.querySelector('.bbf-list-modal')!.textContent]).toEqual([
      false,
      'a · 02/01/1970',
    ]);
    type(control(form), '');
    expect(form.commit()).toMatchObject({ field: { type: 'required' } });
    expect(record.open).toBe(true);
    // The message stands once, at the member; the list's own line stays empty.
    expect(messages(form)).toEqual(['main:formErrorGeneric.error-required']);
    expect(document.activeElement).toBe(control(form));
    // What is wrong elsewhere doesn't lead him away while he mends another member.
    const date = control(form, '.field-date input');
    date.focus();
    type(date, '5/1/20');
    // The list is judged again at each change while its error stands, and that must not move the
    // focus back to the message.
    expect(document.activeElement).toBe(date);
  });

  it('of Material text areas mark themselves', () => {
    const { form } = edit({ type: 'TextArea', material: true, validators: ['required'] });
    form.commit();
    // The class is set on the text area itself, as it is the editor's own element.
    expect(control(form).className).toBe('mat-input-element mat-warn');
  });
});
