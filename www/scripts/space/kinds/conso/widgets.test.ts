/*
 * Tests the notification widget, the form for questions and messages, and the widget around that
 * form, in a simulated page. The tests drive the widgets through their methods or through clicks,
 * then compare the requests that were sent, the events that were heard and what the page shows.
 * Requests carry their values as strings, so a limit of 2 is expected as '2'.
 */
import { expect, it, vi } from 'vitest';
import { shows, useClassicPage } from '@classic/page/classic-page.testing';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { all, one } from '@classic/shell/nodes';
import { ownerOf } from '@classic/shell/owner';
import { isInputAtStake } from '@/ui/core/input-guard';
import { ContributeWidget } from './contribute';
import { ContributeForm } from './contribute-form';
import { qivNotification } from './notification';

const page = useClassicPage();

/**
 * One entry of a configuration, keyed by its own name. It offers the current value and 7, so a
 * mood of 1 has the options 1 and 7, and a test can switch to 7.
 */
const setting = (name: string, value: string | number, visible = true) => ({
  [name]: { _name: name, _value: value, _options: { [value]: 'b', 7: 'a' }, _visible: visible },
});

/**
 * Resolves once notifications are in the page, so a test can look at the bar and the list at once.
 */
async function notifications(group: number) {
  const widget = new qivNotification(1, { content_node: '#place' });
  const configuration = {
    ...setting('view', 'Historique', false),
    ...setting('pub_type', 0),
    ...setting('group', group),
    ...setting('per_page', 2),
    ...setting('mood', 1),
  };
  widget.updateContent({ YUIParam: { configuration } });
  await shows('.notification');
  return widget;
}

// Group 0 stands for no group and is asked with the filter type 'false'; another id is asked as a
// group.
it.each([
  [0, { filter_type: 'false', filter_value: '1' }],
  [5, { filter_type: 'group', filter_value: '5' }],
])('the notifications of the group %i are asked with %j', async (group, filter) => {
  await notifications(group);
  expect(page.sent('data')).toMatchObject([{ ...filter, view: 'historique', limit: '2', mood: '1' }]);
});

it('sends hidden and further settings, puts the bar back after a failure, and takes it away at the end', async () => {
  const widget = await notifications(5);
  const mood = () => one<HTMLSelectElement>('[name="mood"]')!;
  // Setting a value by script fires no change event, so the test calls changeContent itself.
  mood().value = '7';
  await page.fail();
  await widget.changeContent();
  expect(page.sent('updateBox')).toMatchObject([
    { save: '0', _CF_view: 'Historique', _CF_group: '5', _CF_mood: '7' },
  ]);
  // After the failure the selector shows the saved 1 again instead of 7, the two notifications are
  // still there, and the bar isn't doubled.
  expect([mood().value, all('.notification').length, all('.km_filters').length]).toEqual(['1', 2, 1]);
  widget.remove();
  // The removed widget must no longer react to this event: the count of updates stays at the one
  // sent before.
  hub.fire(ClassicEvents.ON_QUESTION_UPLOADED);
  expect([one('.km_filters'), page.sent('updateBox').length]).toEqual([null, 1]);
});

// The cases are a text of blanks, a missing category, a text of 501 characters, and a question
// that is accepted.
it.each([
  [' ', '1', 'contributeform_publish_empty'],
  ['Why?', '0', 'contributeform_publish_in_category'],
  ['x'.repeat(501), '1', 'contributeForm_publish_too_long'],
  ['Why?', '1', 'contributeForm_publish_ok'],
])('a question, case %#, is published and announced at most once', async (text, group, message) => {
  const [place, heard] = [one('#place')!, vi.fn()];
  hub.listen(ClassicEvents.ON_QUESTION_UPLOADED, heard, ownerOf(place).signal);
  const form = new ContributeForm('f', place, { 1: 'Energy' }, 'question');
  form.renderPublication();
  form.renderTargets(undefined, group);
  const field = one<HTMLTextAreaElement>('.selected textarea')!;
  field.value = text;
  // Two calls without waiting between them act like a double click; an accepted question must
  // still be sent and announced once.
  const [isPublished] = await Promise.all([form.publish(), form.publish()]);
  expect(one('.publisher_notice')!.textContent).toBe(`[${message}]`);
  // Success empties the field, whereas a refusal keeps the text and sends nothing.
  expect([heard.mock.calls.length, page.sent('publish').length, field.value]).toEqual(
    isPublished ? [1, 1, ''] : [0, 0, text],
  );
});

it('the refusal of a question goes with the next try', async () => {
  const form = new ContributeForm('f', one('#place')!, { 1: 'Energy' }, 'question');
  form.renderPublication();
  form.renderTargets(undefined, 1);
  one<HTMLTextAreaElement>('.selected textarea')!.value = 'Why?';
  await page.fail();
  await form.publish();
  const notice = one('.publisher_notice')!;
  expect(notice.textContent).toContain('contributeForm_publish_ko');
  // Not awaited yet, because the old notice must be gone as soon as the next try starts, before
  // its answer.
  const publishing = form.publish();
  expect(notice.textContent).toBe('');
  await publishing;
});

it('a message that is published leaves the question beside it, and refreshes the lists', async () => {
  const [place, heard] = [one('#place')!, vi.fn()];
  hub.listen(ClassicEvents.ON_MESSAGE_UPLOADED, heard, ownerOf(place).signal);
  const form = new ContributeForm('f', place, { 1: 'Energy' }, 'message');
  form.renderPublication();
  form.renderTargets(undefined, '1');
  const fields = all<HTMLTextAreaElement>('textarea');
  for (const field of fields) field.value = 'Written';
  await form.publish();
  // The first text area is that of the question and keeps its text; that of the message is
  // emptied.
  expect([fields.map(({ value }) => value), heard.mock.calls.length]).toEqual([['Written', ''], 1]);
});

it('a question that is being written isn’t left without asking, until it is published or given up', async () => {
  const widget = new ContributeWidget(1, { content_node: '#place' });
  const configure = () => widget.updateContent({ YUIParam: { configuration: { groups: { 1: 'Energy' } } } });
  const write = () => {
    configure();
    expect(isInputAtStake()).toBe(false);
    one<HTMLElement>('.option-question button')!.click();
    one<HTMLTextAreaElement>('.selected textarea')!.value = 'Why?';
    one<HTMLSelectElement>('.publisher select')!.value = '1';
    // A second configuration while the text is unsent must not make the guard forget it.
    configure();
    expect(isInputAtStake()).toBe(true);
  };
  write();
  one<HTMLElement>('.publish')!.click();
  // The click gives no promise to wait for, so the guard is polled until the publication is
  // through.
  await vi.waitUntil(() => !isInputAtStake());
  write();
  widget.remove();
  expect(isInputAtStake()).toBe(false);
});
