import { holdFor } from '@/ui/core/hold';
import InputGuard from '@/ui/core/input-guard';
import { takeTyped } from '@/ui/core/typed-parts';
import { dropSecondClick } from '@/ui/core/double-click';
import type {
  ApiGlobalErrorEvent,
  FailedResponse,
  StorePromise,
  StoreRequest,
} from '@/corvex/stores/store-request';
import { whileLoading } from '@/corvex/helpers/while-loading';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import {
  DeepModel,
  Opening,
  View,
  type AnyCollection,
  type AnyModel,
  type AnyView,
  type Model,
} from '@/lib/mvc';
import { mainChannel, type MainRequests } from '@/message-channels';
import type Button from '@/ui/Button/Button.view';
import FlatButton from '@/ui/Button/FlatButton.view';
import RaisedButton from '@/ui/Button/RaisedButton.view';
import type { FormContext } from '@/ui/form/context';
import { Steps, viewOf, type WizardStepRecord } from './steps';
import type { WizardStepOptions } from './wizard-step.view';
import WizardStepperView from './wizard-stepper.view';

export type { WizardStepRecord } from './steps';

/** What can't be used while something is on its way. "Cancel" still leaves. */
const HELD = '.stepper, .wizard__step, [data-button]:not([data-button="cancel"])';

type KindOf<Name> = Name extends `store:${infer Kind}:update` ? Kind : never;

/** The kinds of the stores that can save an object as a wizard hands it over. */
export type WizardStoreName = {
  [Kind in KindOf<keyof MainRequests>]: MainRequests[`store:${Kind}:update`] extends (
    request: WizardSave,
  ) => StorePromise<unknown>
    ? Kind
    : never;
}[KindOf<keyof MainRequests>];

type WizardSave = Pick<
  StoreRequest,
  'model' | 'collection' | 'data' | 'opening' | 'context' | 'success' | 'error'
>;

export interface WizardOptions {
  /** The kind of the store that saves the object; without one a subclass saves it in `onPostValidate`. */
  storeName?: WizardStoreName;
  /** The server's description of the object's form: the "@form" of the store's context. */
  context?: FormContext;
  model?: AnyModel;
  /** The list that the object belongs to. */
  collection?: AnyCollection;
  /** `false` lets the user go to any step at any time. */
  linearStepper?: boolean;
  /** The key of the step to open first. */
  startFrom?: string;
}

export interface WizardButton {
  type: string;
  /** "korvane:wizard." and the type when none is given. */
  i18nKey?: string;
  primary?: boolean;
  disabled?: boolean;
}

interface StepView extends AnyView {
  /** Keeps what is written when the user leaves without submitting, and answers whether that is valid. */
  keepInput?(): boolean;
  /** A step that holds the user back tells him why. */
  mayLeave?(): boolean;
}

/**
 * Edits an object in steps and saves it at the end. The steps work on a copy of the object, whose nested fields are
 * reached by dotted names. A subclass answers its steps by `initSteps`; the other methods are there to be extended.
 *
 * A step is asked to submit by "submit", and answers its `parentView` by "formSubmitted" when its input is accepted.
 * It triggers "change" when the user enters something.
 */
export default abstract class GenericWizardView<O extends object = object> extends View<
  O & WizardOptions,
  AnyModel,
  AnyCollection
> {
  /** The working copy. */
  declare model: DeepModel;
  declare storeName?: WizardStoreName;
  declare context?: FormContext;
  declare isLinearStepper: boolean;
  declare originalModel?: AnyModel;
  declare steps: readonly WizardStepRecord[];
  declare stepsCollection: Steps;
  /** The index of the current step; -1 before the first one is shown. */
  declare step: number;
  /** What the user asked for last: a step, or a button. */
  declare lastType: number | string;
  declare isSaving?: boolean;
  declare dataToSave?: Record<string, unknown>;
  /** What would have been saved at the beginning, or was saved last. */
  declare private opening: Opening;
  /** What the user asked for last may have to wait; he may give it up until then. */
  declare private waiting?: object;
  /** The steps that were left with an input that they wouldn't accept. */
  declare private unfinished: Set<number>;
  declare protected guard?: InputGuard;
  declare protected readonly buttons: Record<string, Button>;

  preinitialize() {
    this.steps = [];
    this.step = -1;
    this.lastType = 'next';
    this.unfinished = new Set();
    Object.assign(this, { buttons: {} });
  }

  initialize(options: O & WizardOptions) {
    const { context, linearStepper = true, storeName } = options;
    this.storeName = storeName;
    this.context = context;
    this.isLinearStepper = linearStepper;
    this.createDeepModel(options);
  }

  /** Makes the working copy. */
  createDeepModel({ model }: WizardOptions): void {
    this.originalModel = model;
    this.model = model ? DeepModel.copyOf(model as Model) : new DeepModel();
  }

  /** From now on the user is asked before he leaves with unsaved input. */
  guardInput(): void {
    this.guard = this.own(new InputGuard(this.el));
  }

  abstract initSteps(): readonly WizardStepRecord[];

  className() {
    return 'wizard';
  }

  regions() {
    return {
      stepper: { el: '.wizard__stepper', replaceElement: true },
      wizardRegion: '.wizard__step',
    };
  }

  childViewEvents() {
    return { stepperClicked: 'onStepperClicked' };
  }

  /** The buttons beside the one that leads back, in their order. */
  buttonTypes(): readonly string[] {
    return ['cancel', 'next', 'validate'];
  }

  template() {
    return html`<div class="wizard__stepper"></div>
      <div class="wizard__step" tabindex="-1"></div>
      <footer class="wizard__buttons">
        ${['previous', ...this.buttonTypes()].map((type) => html`<span data-button="${type}"></span>`)}
      </footer>`;
  }

  onRender() {
    this.step = -1;
    this.steps = this.initSteps();
    this.noteOpening();
    this.initStepsCollection();
    this.saveStepViews();
    this.showChildView('stepper', new WizardStepperView({ collection: this.stepsCollection }));
    this.buildNavButtons();
    this.startWizard();
  }

  initStepsCollection(): void {
    this.stepsCollection = new Steps(
      this.steps.map(({ stepLabel }, index) => ({
        id: index + 1,
        label: stepLabel,
        current: false,
        completed: false,
        clickable: !this.isLinearStepper,
      })),
    );
  }

  /** The place to make all step views at once, for a wizard that keeps them. */
  saveStepViews(): void {}

  startWizard(): void {
    const { startFrom } = this.options;
    this.lastType = Math.max(
      0,
      this.steps.findIndex(({ key }) => key === startFrom),
    );
    this.goOn();
  }

  // Steps

  getCurrentStep(): WizardStepRecord {
    return this.steps[this.step]!;
  }

  isLastStep(): boolean {
    return this.step === this.steps.length - 1;
  }

  /** Moves to the step that `lastType` asks for. */
  setCurrentStep(): void {
    const { lastType, step } = this;
    let target = step + 1;
    if (typeof lastType === 'number') target = lastType;
    else if (lastType === 'previous') target = step - 1;
    else if (lastType === 'validateAndTest') target = step;
    if (this.stepsCollection.moveTo(target, this.isLinearStepper)) this.step = target;
  }

  getCurrentStepInstance(): AnyView {
    const { view: Step, options } = viewOf(this.getCurrentStep());
    const own: WizardStepOptions = {
      stepId: this.step,
      parentView: this,
      wizard: true,
      context: this.context ?? {},
    };
    return new Step({ ...this.options, ...options, ...own, model: this.model });
  }

  /** Goes to a step without asking the current one. */
  showStep(index: number): void {
    this.lastType = index;
    this.goOn();
    this.lastType = 'next';
  }

  showCurrentStep(): void {
    const view = this.showChildView('wizardRegion', this.getCurrentStepInstance());
    this.listenTo(view, 'change', () => this.guard?.noteInput());
  }

  // Buttons

  buildNavButtons(): void {
    this.buildOneButton({ type: 'previous' });
    this.buildOneButton({ type: 'cancel' });
    this.buildOneButton({ type: 'next', primary: true });
    this.buildOneButton({ type: 'validate', primary: true });
  }

  buildOneButton({
    type,
    i18nKey = `korvane:wizard.${type}`,
    primary,
    disabled = false,
  }: WizardButton): void {
    const settings = {
      disabled,
      label: t(i18nKey),
      onClick: (event: MouseEvent) => this.onNavButtonClicked(type, event),
      type: 'submit',
    } as const;
    this.buttons[type] = primary
      ? new RaisedButton({ ...settings, styleType: 'primary' })
      : new FlatButton(settings);
    const name = `button:${type}`;
    if (!this.hasRegion(name)) this.addRegion(name, `[data-button="${type}"]`);
    this.showChildView(name, this.buttons[type]);
  }

  /** Shows the buttons that the current step has a use for. */
  UpdateNavButtons(): void {
    const isLast = this.isLastStep();
    this.toggleButton('previous', this.step > 0);
    this.toggleButton('next', !isLast);
    this.toggleButton('validate', isLast || !this.isLinearStepper);
    // What saves or sends all has come below the pointer.
    if (isLast) dropSecondClick();
  }

  toggleButton(type: string, isShown: boolean): void {
    this.el.querySelector(`[data-button="${type}"]`)?.classList.toggle('hidden', !isShown);
  }

  onNavButtonClicked(type: string, _event?: MouseEvent): void {
    this.lastType = type;
    if (type === 'cancel') this.cancel();
    else if (type === 'previous') this.leaveStep();
    else if (type === 'next' || type === 'validate') this.submitStep();
  }

  onStepperClicked(index: number): void {
    this.lastType = index;
    // Whoever goes back may leave a step half done.
    if (index < this.step) this.leaveStep();
    else if (index > this.step) this.submitStep();
  }

  /** Asks the current step for its input; it answers by "formSubmitted". One that can't be asked has none. */
  submitStep(): void {
    if (!this.isSaving) this.goOnAfter(takeTyped(this.el), () => this.askStep());
  }

  /** The next step shows what the server holds, and a save may send it to others. */
  private goOnAfter(settling: Promise<boolean> | undefined, run: () => void): void {
    if (!settling) return run();
    const { lastType } = this;
    const waiting = (this.waiting = {});
    const held = this.el.querySelectorAll<HTMLElement>(HELD);
    void whileLoading(holdFor(settling, held)).then((isSettled) => {
      if (!isSettled || this.waiting !== waiting || this.isDestroyed()) return;
      this.lastType = lastType;
      run();
      this.lastType = 'next';
    });
  }

  private askStep(): void {
    const view = this.getChildView('wizardRegion');
    if (view && 'onSubmit' in view) view.triggerMethod('submit');
    else this.onFormSubmitted();
  }

  onFormSubmitted(): void {
    const { lastType } = this;
    const isSave = typeof lastType === 'string' && !['next', 'previous'].includes(lastType);
    this.unfinished.delete(this.step);
    if (!isSave && !(this.isLastStep() && lastType === 'next')) this.goOn();
    else if (this.unfinished.size > 0) this.returnToUnfinishedStep();
    else this.validate();
  }

  // Saving

  /** Saves the object. */
  validate(): void {
    this.onValidate();
    this.onPostValidate();
    if (!this.storeName) return;
    this.dataToSave = this.getChanges();
    const request: WizardSave = {
      model: this.model,
      collection: this.collection,
      data: this.dataToSave,
      opening: this.opening,
      context: this,
      success: (saved) => this.onSaved(saved),
      error: (_model, response, event) => this.onValidateError(response, event),
    };
    this.isSaving = true;
    const saving = mainChannel.request(`store:${this.storeName}:update`, request);
    this.waitFor(saving.always(() => (this.isSaving = false)));
  }

  /** Shows that the object is being saved. What is entered meanwhile would be lost; "Cancel" still leaves. */
  protected waitFor(saving: PromiseLike<unknown>): void {
    const held = this.el.querySelectorAll<HTMLElement>(HELD);
    void whileLoading(holdFor(saving, held)).catch(() => {});
  }

  /** Before the save, for subclasses; the second one may save by itself. */
  onValidate(): void {}

  onPostValidate(): void {}

  onValidateSuccess(_saved: unknown): void {}

  /** Whoever tells the user himself prevents the event's default. */
  onValidateError(_response: FailedResponse, _event: ApiGlobalErrorEvent): void {}

  /** What whoever opened the wizard learns beside the saved object. */
  getCustomSuccessData(): object | undefined {
    return undefined;
  }

  /** The fields of all steps. */
  getFieldNames(): string[] {
    return this.steps.flatMap((step) => viewOf(step).options?.fieldNames ?? []);
  }

  getDataToSave(fieldNames: readonly string[]): Record<string, unknown> {
    return Object.fromEntries(fieldNames.map((name) => [name, this.model.get(name)]));
  }

  /** All of something new, else what was changed since the beginning. */
  protected getChanges(): Record<string, unknown> {
    const data = this.getDataToSave(this.getFieldNames());
    return this.model.isNew() ? data : this.opening.changesIn(data);
  }

  private noteOpening(): void {
    this.opening = new Opening(this.getDataToSave(this.getFieldNames()));
  }

  private onSaved(saved: unknown): void {
    this.guard?.noteSave();
    this.noteOpening();
    this.onValidateSuccess(saved);
    this.model.set({ customOptions: this.getCustomSuccessData() });
    this.triggerMethod(Events.VIEW_SUCCESS, this.model);
  }

  private stepView(): StepView | undefined {
    return this.getChildView('wizardRegion');
  }

  private cancel(): void {
    const end = () => this.triggerMethod(Events.VIEW_CANCEL);
    // If he stays, the Enter key goes on as before.
    this.lastType = 'next';
    this.waiting = undefined;
    if (this.guard) this.guard.leave(end);
    else end();
  }

  private leaveStep(): void {
    this.goOnAfter(takeTyped(this.el), () => this.leaveSettledStep());
  }

  private leaveSettledStep(): void {
    const view = this.stepView();
    if (view?.mayLeave?.() === false) return;
    if (view?.keepInput?.() === false) this.unfinished.add(this.step);
    else this.unfinished.delete(this.step);
    this.goOn();
  }

  /** Submitting the step makes it say what is missing. */
  private returnToUnfinishedStep(): void {
    this.showStep(Math.min(...this.unfinished));
    this.submitStep();
  }

  private goOn(): void {
    const isFirst = this.step < 0;
    const before = this.step;
    this.setCurrentStep();
    if (this.step === before) return;
    const el = this.el.querySelector<HTMLElement>('.wizard__step')!;
    // Each begins at its top, however far the one before was scrolled.
    el.scrollTop = 0;
    this.showCurrentStep();
    this.UpdateNavButtons();
    // The Enter key goes on from here, whichever button led here.
    this.lastType = 'next';
    // A step may have put the focus where its user begins.
    if (!isFirst && !el.contains(document.activeElement)) el.focus();
  }
}
