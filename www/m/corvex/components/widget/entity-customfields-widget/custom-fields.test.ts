/*
 * Checks the custom fields from the stored content to the drawn widget, and the form that edits
 * them. The first tests call the helpers directly or render the widget and read its elements. The
 * later ones open the form on one figure, answer its requests on the main channel with fakes, and
 * look at what it would save after the platform has reported a newer state.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import Widget from '@/corvex/models/widget/widget.model';
import { i18next } from '@/lib/i18n';
import { Region } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { offerPlace } from '@/ui/core/refusals';
import {
  isWrittenDate,
  shownFields,
  writeDate,
  type CustomFieldsAttributes,
  type CustomFieldsContent,
} from './custom-fields';
import EntityCustomfieldsWidgetView from './entity-customfields-widget.view';
import MainForm from './main-form.view';

// The expected figures have English grouping, such as "7,729", so the language must be fixed
// before each test.
beforeEach(() => i18next.init({ lng: 'en', ns: ['main', 'harrowby'] }));

const show = (data: CustomFieldsContent) =>
  new EntityCustomfieldsWidgetView({ model: new Widget<CustomFieldsAttributes>({ data }) }).render().el;
/**
 * Only number 1 has a definition, and only number 1 and text 2 are marked as shown. Content under
 * another index must stay out of sight.
 */
const numbers = (data: CustomFieldsContent['data'], displayMode?: string): CustomFieldsContent => ({
  data,
  metadata: { number: { 1: { label: 'Staff', unit: 'integer' } } },
  show: { show: { number: { 1: { display: true, displayMode } }, customText: { 2: { display: true } } } },
});

it('shows the chosen fields that have a value', () => {
  const data = {
    number: { 1: { data: [{ val: 2.5, multi: 'Million' as const }] }, 9: { data: [{ val: 1 }] } },
  };
  // Number 9 has a value but no display mark, so it is missing from the result.
  expect(shownFields(numbers(data))).toMatchObject([{ label: 'Staff', values: [{ val: 2.5 }] }]);
  // The first child of the bold element is the figure itself; the magnitude and unit follow in a
  // sup element.
  expect(show(numbers(data)).querySelector('b')!.firstChild!.textContent).toBe('2.5');
  const figure = (val: number | string, multi?: 'Million') =>
    show(numbers({ number: { 1: { data: [{ val, multi }] } } })).querySelector('b')!.firstChild!.textContent;
  // 7729 is grouped because of its magnitude and 27600 because it reaches 10,000. 2009 could be a
  // year and stays together, and "many" is no number and is written as it stands.
  expect([figure(7729, 'Million'), figure('27600'), figure(2009), figure('many')]).toEqual([
    '7,729',
    '27,600',
    '2009',
    'many',
  ]);
  // An empty text and a list holding only an empty text both count as no value.
  expect(shownFields(numbers({ customText: { 2: { data: '' } }, number: { 1: { data: [''] } } }))).toEqual(
    [],
  );
  expect(show(numbers({ customText: { 2: { data: [''] } } })).querySelector('.empty-widget')).not.toBeNull();
});

it('takes only days that there are, with or without the zeros', () => {
  const day = (val: string, format = 'DD/MM/YYYY') =>
    isWrittenDate({ val, format }) && writeDate({ val, format });
  // 31/02/2026 is read as a day in March, so its numbers no longer match those written back. A
  // lone "2026" lacks the day and month that the format wants.
  expect(['1/2/2026', '2026-02-01', '31/02/2026', '2026', 'soon'].map((val) => day(val))).toEqual([
    '01/02/2026',
    '01/02/2026',
    false,
    false,
    false,
  ]);
  // A date in ISO form passes whatever its format and is shortened to it; "1/2/2026" has more
  // numbers than "YYYY" allows.
  expect([day('2/2026', 'MM/YYYY'), day('2026-02-01', 'YYYY'), day('1/2/2026', 'YYYY')]).toEqual([
    '02/2026',
    '2026',
    false,
  ]);
});

it('sorts several values by their captions where a form was chosen for them', () => {
  // The values run from 1234.5 for "b" to 1237.5 for "c", so the figure shows whether value and
  // caption stayed together: "a" is third and has 1236.5.
  const values = ['b', '', 'a', 'c'].map((desc, index) => ({ val: 1234.5 + index, desc }));
  const data = { number: { 1: { data: values } } };
  const chips = [...show(numbers(data, 'multichips')).querySelectorAll('figure')];
  expect(chips.map((chip) => chip.querySelector('figcaption')!.textContent)).toEqual(['a', 'b', 'c', '']);
  expect(chips[0]!.querySelector('b')!.firstChild!.textContent).toBe('1,236.5');
  // Without a display mode several numbers become a chart, which has no figure elements.
  expect(show(numbers(data)).querySelectorAll('figure')).toHaveLength(0);
});

/** The form on one figure, with what the platform says of the widget when the form is saved. */
function openForm(now: CustomFieldsContent = numbers({ number: { 1: { data: [{ val: 7 }] } } })) {
  // The form opens on the figure 7; what the platform reports later may differ and is passed in as
  // "now".
  const model = new Widget<CustomFieldsAttributes>({
    data: numbers({ number: { 1: { data: [{ val: 7 }] } } }),
  });
  const form = new MainForm({ model });
  new Region({ el: document.body.appendChild(document.createElement('div')) }).show(form);
  form.reInitData({ number: ['1'] });
  // The model gets the newer content before success is called, so the form goes on with that
  // content and not with what it was opened on.
  mainChannel.reply('store:widget:refresh', ((request: { success(): void }) => {
    model.set('data', now);
    request.success();
  }) as never);
  return form;
}

/**
 * Setting a value from code fires no event, so one is sent by hand; it bubbles to reach listeners
 * further up.
 */
function typeFigure({ el }: MainForm, value: string): void {
  const field = el.querySelector<HTMLInputElement>('input[type="number"]')!;
  field.value = value;
  field.dispatchEvent(new Event('input', { bubbles: true }));
}
// The channel is shared by the tests, and a reply left behind would answer the next one.
afterEach(() => mainChannel.stopReplying());

it('keeps what was typed when it could not be saved, and says why in its dialog', async () => {
  const form = openForm();
  const refuse = vi.fn(() => true);
  const leave = offerPlace({ element: form.el, refuse });
  const closed = vi.fn();
  form.on('dialog:close', closed);
  mainChannel.reply('store:entity:updateCustomFields', ((request: {
    error(target: unknown, response: object): void;
  }) => {
    request.error(null, { status: 422, responseJSON: { 'hydra:description': 'Too many people.' } });
  }) as never);
  typeFigure(form, '70');
  form.onSubmit();
  // The refusal arrives only after asynchronous steps, hence the wait.
  await vi.waitFor(() => expect(refuse).toHaveBeenCalledExactlyOnceWith('Too many people.'));
  leave();
  expect(form.el.querySelector<HTMLInputElement>('input[type="number"]')!.value).toBe('70');
  expect(closed).not.toHaveBeenCalled();
});

it('leaves alone what others have saved since the form opened', async () => {
  // Others have added number 2 with the value 5, which the form did not know when it opened.
  const theirs = { number: { 1: { data: [{ val: 7 }] }, 2: { data: [{ val: 5 }] } } };
  const shown = { number: { 1: { display: true }, 2: { display: true } } };
  const form = openForm({ data: theirs, show: { show: shown } });
  const save = vi.fn();
  mainChannel.reply('store:entity:updateCustomFields', save as never);
  form.onSubmit();
  // Nothing was typed, so there is nothing to save.
  expect(save).not.toHaveBeenCalled();

  typeFigure(form, '9');
  form.onSubmit();
  await vi.waitFor(() => expect(save).toHaveBeenCalled());
  // The typed 9 replaces the 7, while the 5 of the others and their display settings are sent
  // along unchanged.
  expect(save.mock.lastCall![0]).toMatchObject({
    data: {
      data: { number: { 1: { data: [{ val: 9 }] }, 2: { data: [{ val: 5 }] } } },
      show: { show: shown },
    },
  });
});

it('leaves out a field that was deleted since the form opened', async () => {
  // The newer state has no definition for number 1, so the 9 typed for it must appear neither in
  // the values nor in the display settings.
  const form = openForm({ data: {}, metadata: { number: {} }, show: { show: {} } });
  const save = vi.fn<(options: { data: unknown }) => void>();
  mainChannel.reply('store:entity:updateCustomFields', save as never);
  typeFigure(form, '9');
  form.onSubmit();
  await vi.waitFor(() => expect(save).toHaveBeenCalled());
  expect(save.mock.lastCall![0].data).toEqual({ data: {}, show: { show: {} } });
});
