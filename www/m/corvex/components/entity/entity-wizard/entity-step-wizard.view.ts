/*
 * Runs a wizard whose steps are all built at once, so that moving between them loses nothing. A
 * subclass lists its step classes; their static fields feed the stepper, and their instances are
 * shown by index and asked which fields to save. On validation the store creates or updates the
 * model, and its success callback announces the saved entity. The wizard destroys the step views
 * itself.
 */
import GenericWizardView from '@/corvex/components/wizard-generic/wizard.view';
import type Entity from '@/corvex/models/entity.model';
import '@/corvex/stores/entity.store';
import type { FieldSpec } from '@/corvex/stores/fields';
import { Events } from '@/events';
import type { AnyView } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import type EntityWizardStep from './entity-wizard-step.view';

/** The base of wizards that edit an entity in steps. Each step is made once, and keeps what is written in it. @public */
export default abstract class EntityStepWizard<O extends object = object> extends GenericWizardView<O> {
  declare private stepViews: EntityWizardStep[];

  preinitialize() {
    super.preinitialize();
    this.stepViews = [];
  }

  abstract stepClasses(): readonly (typeof EntityWizardStep)[];

  initSteps() {
    return this.stepClasses().map((view) => ({
      view,
      key: view.stepKey,
      stepLabel: view.stepTitle,
      options: { fieldNames: view.stepFields },
    }));
  }

  saveStepViews(): void {
    // Frees the earlier instances when the steps are built again.
    this.destroyStepViews();
    this.stepViews = this.stepClasses().map(
      (Step, stepId) =>
        new Step({
          ...this.options,
          fieldNames: Step.stepFields,
          stepId,
          model: this.model,
          parentView: this,
          wizard: true,
          context: this.context ?? {},
        }),
    );
  }

  getCurrentStepInstance(): AnyView {
    return this.stepViews[this.step]!;
  }

  showCurrentStep(): void {
    // Detaching takes the shown step out of the region without destroying it; otherwise it could
    // not be shown again with its contents.
    this.detachChildView('wizardRegion');
    super.showCurrentStep();
  }

  /** The fields that are saved. */
  getProperties(): FieldSpec {
    // When steps name the same field, the later step's entry wins.
    const all = Object.assign(
      {},
      ...this.stepViews.map((step) => step.getSerializationProperties()),
    ) as FieldSpec;
    // A new entity sends its type and every named field; an existing one sends only named fields
    // that were changed.
    if (this.model.isNew()) return { entityType: true, ...all };
    const changes = this.getChanges();
    return Object.fromEntries(Object.entries(all).filter(([name]) => name in changes));
  }

  onPostValidate(): void {
    const operation = this.model.isNew() ? 'create' : 'update';
    const saving = mainChannel.request(`store:entity:${operation}`, {
      model: this.model,
      properties: this.getProperties(),
      context: this,
      success: (entity) => this.onSuccess(entity),
    });
    this.waitFor(saving);
  }

  onSuccess(entity: Entity): void {
    this.guard?.noteSave();
    this.triggerMethod(Events.VIEW_SUCCESS, entity);
  }

  onBeforeDestroy() {
    this.destroyStepViews();
  }

  private destroyStepViews(): void {
    for (const view of this.stepViews) view.destroy();
  }
}
