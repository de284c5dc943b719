/*
 * Tests the wizard from outside, by clicking its buttons and steps and typing into its fields.
 * `start` puts a wizard with four steps into the page and returns the tools to drive it: two
 * forms, a step that can't be submitted, and one that accepts at once. The loader events are
 * recorded by a mock, which shows when the wizard is waiting. Some tests spy on `onPostValidate`,
 * which is called just before a store would save.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import Newsletter from '@/corvex/models/newsletter.model';
import '@/corvex/stores/newsletter.store';
import { Events } from '@/events';
import { noHtml } from '@/lib/html';
import { i18next } from '@/lib/i18n';
import { Model, Region, View } from '@/lib/mvc';
import { fakeServer } from '@/lib/mvc/fake-server';
import { ventChannel } from '@/message-channels';
import { offerTyped } from '@/ui/core/typed-parts';
import GenericWizardView, { type WizardOptions } from './wizard.view';
import WizardFormView from './wizard-form.view';
import WizardStep from './wizard-step.view';

/**
 * The dotted name stands for a nested field; it is saved as `{ look: { color } }`.
 */
const context = {
  name: { type: 'Text', title: 'Name', required: true },
  'look.color': { type: 'Text', title: 'Colour', value: 'red' },
};

/** Writes each choice into the object at once, and has nothing to submit. */
class ChoiceStep extends View {
  template() {
    return noHtml;
  }
}

class TopicWizard extends GenericWizardView {
  initSteps() {
    const form = (key: string, ...fieldNames: string[]) => ({
      view: WizardFormView,
      key,
      stepLabel: key,
      options: { fieldNames },
    });
    return [
      form('names', 'name'),
      form('look', 'look.color'),
      { view: ChoiceStep, key: 'items', stepLabel: 'items' },
      { view: WizardStep, key: 'end', stepLabel: 'end' },
    ];
  }
}

/**
 * Its last call tells whether the loader is shown at the moment.
 */
const loader = vi.fn<(shown: boolean) => void>();
beforeEach(async () => {
  await i18next.init({ lng: 'en', ns: ['main', 'korvane'] });
  ventChannel.on(Events.SHOW_LOADER, () => loader(true));
  ventChannel.on(Events.HIDE_LOADER, () => loader(false));
});
// Without `off`, the listeners of earlier tests would go on calling the same mock, and each loader
// event would be counted several times.
afterEach(() => {
  ventChannel.off();
  document.body.replaceChildren();
  loader.mockReset();
});

/**
 * The options come last and so replace the context or the model given here.
 */
function start(options: WizardOptions = {}) {
  const wizard = new TopicWizard({ context, model: new Model({ id: 7, name: 'Energy' }), ...options });
  new Region({ el: document.body.appendChild(document.createElement('main')) }).show(wizard);
  const press = (type: string) =>
    wizard.el.querySelector<HTMLButtonElement>(`[data-button="${type}"] button`)!.click();
  const choose = (index: number) =>
    wizard.el.querySelectorAll<HTMLButtonElement>('.stepper_step button')[index]!.click();
  // One number for each step, 1 where it has the class: [0, 1, 0, 0] means the second.
  const flags = (name: string) =>
    [...wizard.el.querySelectorAll('.stepper_step')].map((step) => Number(step.classList.contains(name)));
  return { wizard, press, choose, flags };
}

const input = (wizard: TopicWizard) => wizard.el.querySelector<HTMLInputElement>('form input')!;
/**
 * Setting a value by script fires no event, so the "input" that typing would cause is sent by
 * hand.
 */
function write(wizard: TopicWizard, value: string) {
  input(wizard).value = value;
  input(wizard).dispatchEvent(new Event('input', { bubbles: true }));
}

it('in a fixed order, a step opens when those before it are done, and what was done stays open', () => {
  const { wizard, press, choose, flags } = start();
  // The first step is current and the second is the next to be done; the others stay closed.
  expect(flags('clickable')).toEqual([1, 1, 0, 0]);
  press('next');
  expect([flags('active'), flags('clickable')]).toEqual([
    [0, 1, 0, 0],
    [1, 1, 1, 0],
  ]);
  // The button of the last step is still disabled, so the click changes nothing.
  choose(3);
  expect(wizard.step).toBe(1);
  // The third step has no `onSubmit`, so the wizard goes on without an answer from it.
  choose(2);
  press('next');
  choose(1);
  expect([flags('active'), flags('completed'), flags('clickable')]).toEqual([
    [0, 1, 0, 0],
    [1, 1, 1, 1],
    [1, 1, 1, 1],
  ]);
  // This type aims at the step that is already current, so `moveTo` refuses and the index stays.
  wizard.lastType = 'validateAndTest';
  wizard.setCurrentStep();
  expect(wizard.step).toBe(1);
});

it('in a free order every step opens, also first', () => {
  const { wizard, choose, flags } = start({ linearStepper: false, startFrom: 'items' });
  expect([wizard.step, flags('clickable')]).toEqual([2, [1, 1, 1, 1]]);
  choose(3);
  expect(wizard.step).toBe(3);
});

it('a form must be right to go on, and keeps what was written when the user goes back', () => {
  const { wizard, press } = start();
  write(wizard, '');
  press('next');
  expect([wizard.step, wizard.el.querySelector('.has-error') !== null]).toEqual([0, true]);
  write(wizard, 'Water');
  press('next');
  write(wizard, 'blue');
  // Going back doesn't validate; "blue" is kept in the working copy and is there again below.
  press('previous');
  expect(input(wizard).value).toBe('Water');
  // Stands for the Enter key. After "previous" the wizard has set `lastType` to "next" again, so
  // submitting leads forward.
  input(wizard).form!.dispatchEvent(new Event('submit', { cancelable: true }));
  expect([wizard.step, input(wizard).value]).toEqual([1, 'blue']);
});

it("a required field can't be skipped by going back and on to a later step", () => {
  const required = { ...context, 'look.color': { type: 'Text', title: 'Colour', required: true } };
  const { wizard, press, choose } = start({ context: required });
  const save = vi.spyOn(wizard, 'onPostValidate');
  // The second form is left empty by going back, which notes it as unfinished. It counts as
  // completed all the same, so the third step is open to the click.
  press('next');
  press('previous');
  choose(2);
  press('next');
  press('validate');
  // Instead of saving, the wizard returns to step 1 and submits it, which brings up the error.
  expect([wizard.step, wizard.el.querySelector('.has-error') !== null]).toEqual([1, true]);
  expect(save).not.toHaveBeenCalled();
  write(wizard, 'blue');
  choose(3);
  press('validate');
  expect(save).toHaveBeenCalledOnce();
});

// The three cases share one wizard. The first two leave it at step 0, so the one that moves on has
// to come last.
it('what is saved beside the wizard arrives before the next step opens, unless it is refused or the user gives up', async () => {
  const { wizard, press } = start();
  const whenWaited = () => vi.waitFor(() => expect(loader).toHaveBeenLastCalledWith(false));
  for (const [isSaved, hasGivenUp, step] of [
    [false, false, 0],
    [true, true, 0],
    [true, false, 1],
  ] as const) {
    let end: (isSaved: boolean) => void = () => {};
    // The promise is settled by hand through `end`, so that the state in between can be checked.
    const saving = new Promise<boolean>((resolve) => (end = resolve));
    const withdraw = offerTyped({ element: wizard.el, take: () => saving });
    press('next');
    expect([wizard.step, loader.mock.lastCall]).toEqual([0, [true]]);
    // Cancelling makes the wizard forget what it waited for; even a successful end then opens no
    // step.
    if (hasGivenUp) press('cancel');
    end(isSaved);
    await whenWaited();
    withdraw();
    expect(wizard.step).toBe(step);
  }
});

it('the end saves what was changed in all steps, then tells whoever opened the wizard', async () => {
  const requests = fakeServer(() => ({ id: 7, name: 'Energy' }));
  const model = new Newsletter({ id: 7, name: 'Energy' });
  const { wizard, press, choose } = start({ storeName: 'newsletter', linearStepper: false, model });
  // Collects, at the moment of success, the custom data and the loader's last call. That call is
  // still [true]: whoever opened the wizard hears of the save before the loader goes.
  const heard: unknown[] = [];
  wizard.on(Events.VIEW_SUCCESS, (copy: Model) =>
    heard.push(copy.get('customOptions'), loader.mock.lastCall),
  );
  vi.spyOn(wizard, 'getCustomSuccessData').mockReturnValue({ testMode: false });

  choose(1);
  write(wizard, 'blue');
  // Somebody else has renamed it meanwhile.
  model.set({ name: 'Water' });
  press('validate');
  expect([loader.mock.calls, heard]).toEqual([[[true]], []]);
  await vi.waitFor(() => expect(loader).toHaveBeenLastCalledWith(false));
  // A colleague may have saved another colour meanwhile: that is read first.
  expect(requests).toMatchObject([{ method: 'GET' }, { method: 'PATCH', body: { look: { color: 'blue' } } }]);
  // The name differs from the original model by now, but not from the working copy's opening
  // state, so it isn't sent and the other's change survives.
  expect(requests[1]!.body).not.toHaveProperty('name');
  expect(heard).toEqual([{ testMode: false }, [true]]);
});

it('without a store, a subclass saves', () => {
  const { wizard, press } = start({ startFrom: 'end', linearStepper: false });
  const save = vi.spyOn(wizard, 'onPostValidate');
  press('validate');
  expect(save).toHaveBeenCalledOnce();
  // The loader belongs to saving through a store; a subclass that saves by itself has to show its
  // own waiting.
  expect(loader).not.toHaveBeenCalled();
});
