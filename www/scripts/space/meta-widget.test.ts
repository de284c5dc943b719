/*
 * Tests the shared form pieces through a small subclass that builds them and records its
 * submissions. A fresh widget is rendered before each test, and dialogs left open are destroyed
 * afterwards. The tests cover how a period is shown, how sections are named, the check before a
 * submission, and the rule that an age and dates replace each other.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { dialogManager } from '@classic/dialogs/dialog-manager';
import { one } from '@classic/shell/nodes';
import { qivMetaWidgetUtils, readDateRange } from './meta-widget-form';

class Search extends qivMetaWidgetUtils {
  /**
   * A field of the instance hides the method of the base class, so calls made inside the form code
   * are counted as well.
   */
  submitForm = vi.fn();
  rubrique = [1, 2, 3, 4];
  rub_names = ['<a>', 'b', 'c', 'd'];
  dateRange = '7,,';

  buildHeader(): void {
    // Says that no description is wanted, so the base class must add its clearing block to the
    // form alone; a test below checks that.
    this.description = null;
    this.createSearch();
    this.createDateRange();
    this.createSection();
  }
}

let widget: Search;

function type(field: HTMLInputElement, value: string): void {
  field.value = value;
  // Has to bubble, because the period listens on the block around its fields.
  field.dispatchEvent(new Event('change', { bubbles: true }));
}

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  document.body.innerHTML = '<div id="5_content"></div>';
  widget = new Search(5, { content_node: '#5_content' });
  widget.render();
});
afterEach(() => Object.values(dialogManager.dialogOpened).forEach((dialog) => dialog.destroy()));

// Months count from 0 in Date, so 2024, 1, 3 is 3 February.
it.each([
  [`,${new Date(2024, 1, 3, 12).getTime() / 1000},abc`, ['', '03/02/2024', 'abc']],
  ['7', ['7', '', '']],
  ['7,1700000000', ['7', '', '']],
])('the period %s shows as %j', (range, shown) => expect(readDateRange(range)).toEqual(shown));

it('names the first sections, and holds them all', () => {
  expect(one('#rubrique5_id_selected')!.textContent.trim()).toBe('<a>, b, c...');
  expect(widget.sectionInput).toMatchObject({ name: '_CF_rubrique5', value: '1,2,3,4' });
  expect([one('.widget_description .clear'), one('.widget_form .clear')]).toEqual([null, expect.anything()]);
});

it('checks the dates for the button and for Enter alike', () => {
  const submitBothWays = () => {
    one('[type="button"].mdc-button')!.click();
    widget.requestInput!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  };
  // February 2024 has 29 days: the 31st must block both ways of submitting, while the 29th lets
  // the click and Enter through, hence two calls.
  type(widget.fromInput!, '31/02/2024');
  submitBothWays();
  expect(widget.submitForm).not.toHaveBeenCalled();
  type(widget.fromInput!, '29/02/2024');
  submitBothWays();
  expect(widget.submitForm).toHaveBeenCalledTimes(2);
});

it('has an age or dates, whichever came last', async () => {
  await vi.waitFor(() => expect(one('#to_img_5 button')).not.toBeNull());
  type(widget.ageInput!, '7');
  // Set without a change event, so the age still stands. It only makes the calendar open on March
  // 2024, whose first day is then clicked.
  widget.toInput!.value = '15/03/2024';
  one('#to_img_5 button')!.click();
  await vi.waitFor(() => expect(one('.q-date__calendar-item--in button')).not.toBeNull());
  one('.q-date__calendar-item--in button')!.click();
  expect(widget.dateRange).toBe(',,01/03/2024');
  type(widget.ageInput!, '30');
  expect([widget.dateRange, widget.toInput!.value]).toEqual(['30,,', '']);
  // Enter comes before the field tells of its change.
  widget.fromInput!.value = '29/02/2024';
  // The age of 30 is still in its field here. Enter must take over the typed date itself and drop
  // the age before it submits.
  widget.fromInput!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  expect(widget.submitForm).toHaveBeenCalledOnce();
  expect(widget.dateRange).toBe(',29/02/2024,');
});
