import { changeChartKitTheme } from '@/corvex/components/charts/chart-kit-theme';
import { CONTRIBUTION_FIELDS } from '@/corvex/components/contribute-settings/contribute-settings';
import { arePagesOpenToContributions } from '@/corvex/helpers/helpers-contribute';
import Dashboard from '@/corvex/models/dashboard.model';
import type Entity from '@/corvex/models/entity.model';
import type { EntityType } from '@/corvex/models/entity.model';
import '@/corvex/stores/dashboard.store';
import '@/corvex/stores/entity.store';
import type { FieldSpec } from '@/corvex/stores/fields';
import type { FailedResponse } from '@/corvex/stores/store';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Opening, View, type AnyCollection, type AnyView } from '@/lib/mvc';
import { reasonOf, violationsOf } from '@/lib/server';
import { mainChannel, uiChannel, ventChannel } from '@/message-channels';
import { sendFrom } from '@/ui/core/dialog-life';
import { takeTyped } from '@/ui/core/typed-parts';
import { notePlace } from '@/ui/core/refusals';
import EntityCreationTypeSelector from '@/corvex/components/entity/entity-type-select/entity-creation-type-selector.view';
import ContributionForm from './contribution-form.view';
import EntityForm from './entity-form.view';

export interface EntityWizardOptions {
  /** Says at once when the title is taken. */
  checkUnicityOnInit?: boolean;
  /** The field that the user came for. */
  focusField?: string;
  /** What the new entity is made from. */
  sourceDashboard?: Dashboard;
  /** The entity's area, which needn't exist yet. Without it the entity is saved alone. */
  dashboard?: Dashboard;
  /** The list that a new entity joins. */
  collection?: AnyCollection;
}

export interface EntityWizardSuccess {
  type: 'creation' | 'update';
  data: Entity;
}

const ENTITY_FIELDS: FieldSpec = {
  title: true,
  postIt: true,
  summary: true,
  category: true,
  avatar: true,
  alias: [{ value: true }],
  hashtags: [{ id: true, value: true }],
  copyWidgetsFromEntityId: true,
};

/**
 * Creates an entity, or edits one: first its type, then its form with the contribution settings of its area. Whoever
 * shows it has the buttons, and calls `submit` and `goBack`.
 *
 * Triggers "step:change" with the screen, "success" with the saved entity, "fail" when the platform didn't answer, and
 * "existingEntity" when there is an entity of that name.
 */
export default class EntityConfiguration extends View<EntityWizardOptions, Entity> {
  declare private isNew: boolean;
  declare private saving?: Promise<boolean>;
  declare private dashboard?: Dashboard;
  declare private entityForm?: EntityForm;
  declare private contributionForm?: ContributionForm;

  initialize({ dashboard, sourceDashboard }: EntityWizardOptions) {
    Object.assign(this, { isNew: this.model.isNew(), dashboard });
    if (sourceDashboard instanceof Dashboard) this.model.set({ sourceDashboardId: sourceDashboard.id! });
    changeChartKitTheme('material');
  }

  className() {
    return 'entity-wizard';
  }

  regions() {
    return { type: '.js-type', entity: '.js-entity', contribution: '.js-contribution' };
  }

  template() {
    return html`<p class="entity-wizard__hint js-form">${t('main:form.star-required')}</p>
      <div class="js-type"></div>
      <div class="js-entity js-form"></div>
      <div class="entity-wizard__contribution js-contribution" hidden></div>`;
  }

  onRender() {
    const mustChoose = this.isNew && !this.model.get('entityType');
    for (const element of this.el.querySelectorAll<HTMLElement>('.js-form')) element.hidden = mustChoose;
    if (mustChoose) this.showTypes();
    else this.showForms();
  }

  onAttach() {
    const { focusField } = this.options;
    const field = focusField ? this.entityForm?.fields[focusField] : undefined;
    // The dialog around gives the focus to its first field as it opens.
    if (field)
      requestAnimationFrame(() => {
        field.el.scrollIntoView({ block: 'center' });
        // A list gets a new line: the first thing in the others is the button that deletes them.
        const add = field.el.querySelector<HTMLElement>('.addButtonWrapper button');
        if (add) add.click();
        else field.el.querySelector<HTMLElement>('input, button')?.focus({ preventScroll: true });
      });
  }

  /** Back to the choice of the type. What was entered stays, except for the category: each type has its own. */
  goBack(): void {
    if (!this.isNew || this.saving || !this.entityForm) return;
    this.model.set({ ...this.entityForm.getData(), category: null, entityType: '' });
    if (this.contributionForm) this.dashboard!.set(this.contributionForm.getValue());
    this.render();
  }

  /** As it is typed. */
  getTitle(): string {
    return (this.entityForm?.getValue('title') as string | undefined) ?? this.model.get('title');
  }

  /** Saves everything, one after the other, and answers whether that is done. */
  async submit(): Promise<boolean> {
    const { entityForm } = this;
    if (!entityForm || this.saving) return false;
    this.saving = sendFrom(this.save(entityForm), this.el);
    const isDone = await this.saving;
    this.saving = undefined;
    return isDone;
  }

  private async save(entityForm: EntityForm): Promise<boolean> {
    try {
      const isTaken = await takeTyped(entityForm.el);
      if (this.isDestroyed()) {
        // Whoever has left was told that it was being saved.
        uiChannel.trigger('notice:error', t('main:unsaved-input.failed'));
        return false;
      }
      if (isTaken === false || entityForm.validate() || this.contributionForm?.validate()) return false;
      const success = await this.saveEntity(entityForm);
      await this.createArea();
      await this.saveContributions();
      // Before, its message would lie over that of settings that are refused.
      if (!this.isDestroyed()) this.triggerMethod('success', success);
      return true;
    } catch {
      // The stores tell the user what failed.
      return false;
    } finally {
      ventChannel.trigger(Events.HIDE_LOADER);
    }
  }

  private showTypes(): void {
    this.entityForm = undefined;
    const selector = new EntityCreationTypeSelector();
    this.listenTo(selector, selector.EVENTS.SELECTED, (entityType: EntityType) => {
      this.model.set({ entityType });
      this.render();
      // The button that was pressed has gone, and what is typed next is the name.
      this.el.querySelector<HTMLElement>('.js-entity input')?.focus();
    });
    this.showChildView('type', selector);
    this.triggerMethod('step:change', { step: 'type-selector' });
  }

  private showForms(): void {
    const { checkUnicityOnInit } = this.options;
    this.entityForm = this.passOn(new EntityForm({ model: this.model, checkUnicityOnInit }));
    this.showChildView('entity', this.entityForm);
    if (this.dashboard && arePagesOpenToContributions()) {
      this.contributionForm = this.passOn(new ContributionForm({ model: this.dashboard }));
      this.showChildView('contribution', this.contributionForm);
      this.$('.js-contribution').prop('hidden', false);
    }
    this.triggerMethod('step:change', { step: 'configuration' });
  }

  /** The Enter key saves, and what ends a form ends the wizard. */
  private passOn<V extends AnyView>(form: V): V {
    this.listenTo(form, 'submit', () => this.triggerMethod('form:submit'));
    for (const event of [Events.VIEW_CANCEL, Events.VIEW_SUCCESS]) {
      this.listenTo(form, event, () => this.triggerMethod(event));
    }
    return form;
  }

  private async saveEntity(form: EntityForm): Promise<EntityWizardSuccess> {
    const { isNew, model } = this;
    const type = isNew ? 'creation' : 'update';
    const changes = form.getChanges();
    const changedFields = Object.fromEntries(
      Object.entries(ENTITY_FIELDS).filter(([name]) => name in changes),
    );
    const request = {
      data: form.getData(),
      opening: form.opening,
      properties: isNew ? { ...ENTITY_FIELDS, entityType: true as const } : changedFields,
      context: this,
      useCache: false,
      error: (_entity: unknown, response: FailedResponse, event: Event) => {
        if (response.responseJSON?.title === 'existingEntity' && !this.isDestroyed()) {
          // The general alert would say that the platform didn't answer.
          event.preventDefault();
          const message = t('main:entity.configuration-dialog.flash.error.duplicateEntity');
          form.setApiErrors([{ propertyPath: 'title', message }]);
          this.triggerMethod('existingEntity', { model });
        } else this.triggerMethod('fail', { type });
      },
    };
    const save = () =>
      isNew
        ? mainChannel.request('store:entity:create', {
            ...request,
            collection: this.options.collection,
            sourceDashboardId: model.get('sourceDashboardId'),
          })
        : mainChannel.request('store:entity:update', { ...request, model });
    // Otherwise it would count as changed today.
    const saved = Object.keys(changes).length > 0 ? await save() : model;
    // The next change isn't to copy them again.
    saved.unset('copyWidgetsFromEntityId', { silent: true });
    ventChannel.trigger(Events.ENTITY_REFRESH_ENTITY_GRAPH);
    // Whatever is left to be saved, the entity exists by now: the next try sends what has changed since.
    Object.assign(this, { model: saved, isNew: false });
    Object.assign(form, { model: saved, opening: new Opening(form.getValue()) });
    return { type, data: saved };
  }

  private async createArea(): Promise<void> {
    if (!this.dashboard?.isNew()) return;
    this.dashboard = await mainChannel.request('store:dashboard:findOrCreateEntityArea', {
      entityId: this.model.id!,
      createDashboardIfNotFound: true,
      useCache: false,
      error: this.tellOfSettings(),
    });
    ventChannel.trigger(Events.ENTITY_REFRESH_AREA);
  }

  private async saveContributions(): Promise<void> {
    const changes = this.contributionForm?.getChanges() ?? {};
    if (Object.keys(changes).length === 0) return;
    await mainChannel.request('store:dashboard:update', {
      model: this.dashboard,
      data: changes,
      properties: Object.fromEntries(CONTRIBUTION_FIELDS.map((name) => [name, true as const])),
      context: this,
      useCache: false,
      error: this.tellOfSettings(),
    });
    ventChannel.trigger(Events.ENTITY_REFRESH_AREA);
  }

  /** The entity is saved by then: the failure names what isn't. */
  private tellOfSettings() {
    const tell = notePlace(this.el);
    return (_dashboard: unknown, response: FailedResponse, event: Event) => {
      event.preventDefault();
      const isToldElsewhere = response.status === 401 || violationsOf(response).length > 0;
      const words = `${t('main:contribute.embedded.form.notSaved')} ${reasonOf(response)}`.trim();
      tell(isToldElsewhere ? response : undefined, words);
    };
  }
}
