/*
 * Runs the steps that create or edit a newsletter, on top of the generic wizard. The mode and the
 * frequency decide which steps and buttons there are and how the working copy is filled. A click
 * on a button leaves its type in `lastType`, from which `validate` derives two flags for sending;
 * these later go into the success data. Errors, whether found here before a sending or answered by
 * the server, lead back to the first step that has the field concerned. After a save, the basket
 * is settled before the opener hears of success.
 */
import { Consts } from '@/consts';
import { viewOf } from '@/corvex/components/wizard-generic/steps';
import GenericWizardView, {
  type WizardOptions,
  type WizardStepRecord,
} from '@/corvex/components/wizard-generic/wizard.view';
import { giveBasket } from '@/corvex/helpers/give-basket';
import { openDialog } from '@/corvex/helpers/model-dialogs';
import {
  addressFields,
  BASKET_FREQUENCY,
  findMissingRecipients,
  forcedFrequency,
  GENERAL_FIELDS,
  isBasketMode,
  isBesideSchedule,
  openAs,
  presentationFields,
  scheduleFields,
  type NewsletterMode,
  valuesToSave,
} from '@/corvex/helpers/newsletter-modes';
import type Basket from '@/corvex/models/basket.model';
import type Newsletter from '@/corvex/models/newsletter.model';
import type { SendingOptions } from '@/corvex/models/newsletter.model';
import type { ApiGlobalErrorEvent, FailedResponse } from '@/corvex/stores/store-request';
import { t } from '@/lib/i18n';
import type { AnyView, Id } from '@/lib/mvc';
import { noteLook, readLook } from '@/lib/navigation/steps';
import { mainChannel } from '@/message-channels';
import { focusFirstField } from '@/ui/core/first-field';
import { sendGuarded } from '@/ui/core/input-guard';
import { getFieldsFromContext } from '@/ui/form/context';
import { violationsOf, type Violation } from '@/lib/server';
import AddressesView from '@/corvex/components/newsletter-wizard/addresses/addresses.view';
import ArticleListView from '@/corvex/components/newsletter-wizard/articles/article-list.view';
import PresentationView from '@/corvex/components/newsletter-wizard/presentation/presentation.view';
import SchedulingView from '@/corvex/components/newsletter-wizard/scheduling/scheduling.view';
import GenericParamsView from './generic-params.view';

interface NewsletterWizardOptions {
  newsletterMode?: NewsletterMode;
  docList: readonly Id[];
  /** The basket that the user came from. */
  basket?: Basket;
}

/**
 * `setApiErrors` is optional because a step need not be a form.
 */
type StepView = AnyView & { setApiErrors?(violations: readonly Violation[]): void };

/** The step at which a user without an address learns that he can't get a test. */
const WARNING_STEP = 2;

/** The steps of a newsletter, which depend on its mode, and the buttons that save and send it. */
export default class WizardView extends GenericWizardView<NewsletterWizardOptions> {
  /**
   * `declare` gives the type alone and creates no field, so a value that the base class has set is
   * not overwritten.
   */
  declare originalModel: Newsletter;
  /** After a save: whether the newsletter has the basket that it needs. */
  declare whenBasketIsReady: Promise<boolean>;
  /**
   * Both flags are set anew by each `validate` that isn't stopped by a running save, and they
   * outlive the reset of `lastType`.
   */
  declare private mustSendmail: boolean;
  declare private sendInstantMail: boolean;

  initialize(options: NewsletterWizardOptions & WizardOptions) {
    super.initialize(options);
    this.guardInput();
  }

  /**
   * Fills the working copy, not the original. The order matters: `isBasketMode` reads the
   * frequency from the model, so the defaults from the context must be in place before it is
   * asked, and `openAs` comes last to work on the filled model.
   */
  createDeepModel(options: WizardOptions): void {
    super.createDeepModel(options);
    const { model, context = {}, originalModel } = this;
    if (originalModel.isNew()) {
      const described = Object.entries(getFieldsFromContext(Object.keys(context), context).data);
      // Values from the context come after `isActivated` and so can replace it. Undefined ones are
      // dropped, as they would otherwise wipe it or be set as empty attributes.
      model.set({
        isActivated: true,
        ...Object.fromEntries(described.filter(([, value]) => value !== undefined)),
      });
      if (this.isBasketMode()) model.set({ name: this.options.basket?.get('name') ?? '' });
      // Its name, which would stand in for a title, is no text for readers.
      if (this.isInstantMode()) {
        model.set({
          frequency: 0,
          'presentation.header_title': t('korvane:newsletter-wizard.admin.instant-title'),
        });
      }
    }
    // Applies to new and existing newsletters alike: the articles shown are those of the
    // newsletter's own basket.
    if (this.isBasketMode()) {
      model.set({ articles: originalModel.get('basket')?.get('articles') });
    }
    openAs(model, this.options.newsletterMode);
  }

  /**
   * Steps that don't fit the mode are `false` here and filtered out at the end, so the index of a
   * step depends on the mode: without the general step, the others move up by one. Find a step by
   * its key or fields, not by a fixed number.
   */
  initSteps(): WizardStepRecord[] {
    const { newsletterMode } = this.options;
    const label = (name: string) => t(`korvane:newsletter-wizard.stepper-${name}`);
    const steps = [
      !this.isInstantMode() && {
        key: 'genericParams',
        stepLabel: label('generic-params'),
        view: GenericParamsView,
        options: { fieldNames: GENERAL_FIELDS },
      },
      !forcedFrequency(newsletterMode) && {
        key: Consts.NEWSLETTER_STEP_SCHEDULE,
        stepLabel: label('content-management'),
        views: [
          { view: SchedulingView, options: { fieldNames: scheduleFields() } },
          { view: ArticleListView },
        ],
        // A mail that goes out once has no schedule.
        getStepIndex: () => (this.isBasketMode() || this.isInstantMode() ? 1 : 0),
      },
      {
        key: 'presentation',
        stepLabel: label('presentation'),
        view: PresentationView,
        options: { fieldNames: presentationFields(this.context) },
      },
      !this.isPdfTemplateMode() && {
        key: 'addresses',
        stepLabel: label('addresses'),
        view: AddressesView,
        options: { fieldNames: addressFields(newsletterMode) },
      },
    ];
    return steps.filter((step) => step !== false);
  }

  isBasketMode(): boolean {
    return isBasketMode(this.model.get('frequency'), this.options.newsletterMode);
  }

  isInstantMode(): boolean {
    return this.options.newsletterMode === Consts.NEWSLETTER_MODE_INSTANT;
  }

  isDigestMode(): boolean {
    return this.options.newsletterMode === Consts.NEWSLETTER_MODE_DIGEST;
  }

  isAdvancedRecommendationMode(): boolean {
    return this.options.newsletterMode === Consts.NEWSLETTER_MODE_ADVANCED_RECOMMENDATION;
  }

  isPdfTemplateMode(): boolean {
    return this.options.newsletterMode === Consts.NEWSLETTER_MODE_PDF_TEMPLATE;
  }

  /** Whoever loads the page again, or comes back to it, finds the step that he has left. */
  startWizard(): void {
    this.options.startFrom = readLook(this.lookName()) ?? this.options.startFrom;
    super.startWizard();
  }

  /**
   * Only a new newsletter starts with the cursor in a field.
   */
  onAttach() {
    if (this.model.isNew()) focusFirstField(this.el);
  }

  showCurrentStep(): void {
    super.showCurrentStep();
    // Of a new newsletter, nothing that was entered is there any more.
    if (!this.isLinearStepper) noteLook(this.lookName(), this.getCurrentStep().key);
  }

  /**
   * The id keeps newsletters apart: the step left in number 12 is not the one reopened in number
   * 13.
   */
  private lookName(): string {
    return `newsletter wizard ${this.originalModel.id}`;
  }

  // Buttons

  buttonTypes() {
    return ['cancel', 'validate', 'next', 'validateAndSend', 'sendOnly'];
  }

  buildNavButtons(): void {
    super.buildNavButtons();
    this.buildOneButton({
      type: 'validateAndSend',
      i18nKey: 'korvane:newsletter-wizard.validate-and-send',
      primary: true,
      disabled: this.model.get('isActivated') !== true,
    });
    this.buildOneButton({ type: 'sendOnly', i18nKey: 'korvane:newsletter-wizard.send-only', primary: true });
  }

  /**
   * The base class goes first, because its choice of buttons is then corrected. An instant mail
   * loses 'validate' and gets 'sendOnly' on the last step. Digest, recommendation and PDF template
   * modes never offer 'validateAndSend'; the other modes do so on the last step.
   */
  UpdateNavButtons(): void {
    super.UpdateNavButtons();
    const isInstant = this.isInstantMode();
    const holdsSettings =
      this.isDigestMode() || this.isAdvancedRecommendationMode() || this.isPdfTemplateMode();
    if (isInstant) this.toggleButton('validate', false);
    this.toggleButton('sendOnly', isInstant && this.isLastStep());
    this.toggleButton('validateAndSend', !isInstant && !holdsSettings && this.isLastStep());
    if (this.step === WARNING_STEP) void this.warnOfMissingAddress();
  }

  /**
   * The two sending buttons are additions of this class, so their submission is started here,
   * after the base class has handled the click.
   */
  onNavButtonClicked(type: string, event?: MouseEvent): void {
    super.onNavButtonClicked(type, event);
    if (type === 'validateAndSend' || type === 'sendOnly') this.submitStep();
    // The Enter key does what "next" does: it never sends, not even after a sending that was refused.
    this.lastType = 'next';
  }

  /** While a template or a skin is edited, its own buttons are the only way on. */
  onToggleNavigation(isShown: boolean): void {
    this.$('.stepper, .wizard__buttons').prop('hidden', !isShown);
  }

  // Saving

  validate(): void {
    if (this.isSaving) return;
    const { lastType } = this;
    this.mustSendmail = lastType === 'validateAndSend';
    this.sendInstantMail = lastType === 'sendOnly';
    if (this.isToBeSent() && this.showViolations(findMissingRecipients(this.model))) return;
    if (!this.isInstantMode() || this.sendInstantMail) super.validate();
  }

  private isToBeSent(): boolean {
    return this.mustSendmail || this.sendInstantMail;
  }

  /**
   * The user can't name an instant mail, as it has no general step, so the mode itself serves as
   * its name.
   */
  onValidate(): void {
    if (this.isInstantMode()) this.model.set({ name: Consts.NEWSLETTER_MODE_INSTANT });
  }

  /**
   * An instant mail skips the general step, so name, owners and frequency are added to the fields
   * by hand. A frequency forced by the mode is put in last and replaces whatever the model holds.
   */
  getDataToSave(fieldNames: readonly string[]): Record<string, unknown> {
    const data = valuesToSave(
      this.model,
      this.isInstantMode() ? ['name', 'owners', 'frequency', ...fieldNames] : fieldNames,
    );
    const frequency = forcedFrequency(this.options.newsletterMode);
    return frequency ? { ...data, frequency } : data;
  }

  /** What was opened as its basket's newsletter sends the articles that it shows. */
  protected getChanges(): Record<string, unknown> {
    // Spreading `false` adds nothing, so the frequency is overridden only for a basket newsletter
    // that isn't sent beside a schedule.
    const isByHand = this.isBasketMode() && !isBesideSchedule(this.model);
    return { ...super.getChanges(), ...(isByHand && { frequency: BASKET_FREQUENCY }) };
  }

  /**
   * The saved name is carried over to the basket. The promise never rejects: a basket that
   * couldn't be given yields `false`, and the opener, which awaits it on success, then doesn't
   * announce the newsletter. The field must therefore be set before that event. Outside basket
   * mode it is `true` at once.
   */
  onValidateSuccess(): void {
    const newsletter = this.originalModel;
    newsletter.get('basket')?.set({ name: newsletter.get('name') });
    // Part of the save: what waits for its end would else open in the middle.
    this.whenBasketIsReady = this.isBasketMode()
      ? sendGuarded(giveBasket(newsletter, this.options.basket)).then(
          () => true,
          () => false,
        )
      : Promise.resolve(true);
  }

  /**
   * The default handling of the error is suppressed only when a step shows the violations; errors
   * that fit no field still take the usual way.
   */
  onValidateError(response: FailedResponse, event: ApiGlobalErrorEvent): void {
    if (this.showViolations(violationsOf(response))) event.preventDefault();
  }

  /** Opens the first step with a wrong value, and says there what is wrong. Answers whether there is one. */
  private showViolations(violations: Violation[]): boolean {
    // Only the part before the first bracket counts: 'owners[0].id' concerns the field 'owners'.
    // Dots are kept, so 'presentation.header_title' must match a field name as a whole.
    const isRefused = (name: string) =>
      violations.some(({ propertyPath = '' }) => propertyPath.split('[')[0] === name);
    // `viewOf` gives the view of a step that has several. Steps without `fieldNames` can't match,
    // and neither can an empty list of violations; the index is then -1 and the answer `false`.
    const index = this.steps.findIndex((step) => viewOf(step).options?.fieldNames?.some(isRefused));
    if (index < 0 || this.isDestroyed()) return false;
    // The step must be shown first: only then does the region hold the view that is to receive the
    // errors.
    this.showStep(index);
    const step: StepView | undefined = this.getChildView('wizardRegion');
    step?.setApiErrors?.(violations);
    return true;
  }

  /**
   * The sending flags are present only when true, and the documents only go along with an instant
   * mail. The opener copies the result to the newsletter as `customOptions`.
   */
  getCustomSuccessData(): SendingOptions {
    return {
      ...(this.mustSendmail && { mustSendmail: true }),
      ...(this.sendInstantMail && { sendInstantMail: true, docList: this.options.docList }),
      besideSchedule: isBesideSchedule(this.model),
      testMode: false,
    };
  }

  /**
   * Merely informs: the step stays usable. The caller doesn't wait for it, and `whileAlive` ties
   * the request to the life of the view.
   */
  private async warnOfMissingAddress(): Promise<void> {
    const user = await this.whileAlive(mainChannel.request('store:user:getCurrent'));
    if (user.get('hasValidEmail')) return;
    const message = t('main:user-profile.missing-email') + t('main:user-profile.to-test-newsletter');
    openDialog({ message, cancelButton: false, confirmLabel: t('main:dialog.close') });
  }
}
