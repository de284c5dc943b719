/*
 * Finds or makes the entity to edit, shows the wizard for it and links that wizard to the dialog
 * around it. Once rendered, showWizard looks up the entity, then its area, and puts the wizard in
 * place of the loading text. From then on accept and back, which the dialog's buttons call, are
 * passed to the wizard, and the wizard's events go out to the dialog through ventChannel. If the
 * lookup fails, the view asks to be cancelled.
 */
import type { EntityWizardSuccess } from '@/corvex/components/entity/entity-wizard/entity-wizard.view';
import EntityConfiguration from '@/corvex/components/entity/entity-wizard/entity-wizard.view';
import { Consts } from '@/consts';
import Dashboard from '@/corvex/models/dashboard.model';
import Entity, { type EntityAttributes, type EntityType } from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';

interface EntityConfigurationDialogOptions {
  /** Classic pages know an entity by its name, and a new one by its type alone. */
  entityType?: string;
  entityName?: string;
  /** The field that the user came for. */
  focusField?: string;
}

/** The entity wizard in a dialog, whose buttons it serves. */
export default class EntityConfigurationDialog extends View<
  EntityConfigurationDialogOptions,
  Entity | undefined
> {
  /**
   * Unset until both lookups are done, so the methods that use it must allow for its absence.
   */
  declare private wizard?: EntityConfiguration;

  regions() {
    return { content: '.js-content' };
  }

  template() {
    return html`<div class="js-content">${t('main:entity.configuration-dialog.loading')}</div>`;
  }

  onRender() {
    this.showWizard().catch(() => {
      // The stores tell the user why there is nothing to edit.
      if (!this.isDestroyed()) this.triggerMethod(Events.VIEW_CANCEL);
    });
  }

  async accept(): Promise<boolean> {
    // While the wizard is still loading this gives undefined, which counts as not saved.
    const isSaved = Boolean(await this.wizard?.submit());
    if (isSaved) this.triggerMethod(Events.VIEW_SUCCESS);
    else ventChannel.trigger(Events.HIDE_LOADER);
    // The caller learns whether it was saved; a false result has already hidden the loader.
    return isSaved;
  }

  back(): void {
    this.wizard?.goBack();
  }

  private async showWizard(): Promise<void> {
    // The entity comes first, because its id and whether it is new decide which area to look for.
    const model = await this.findEntity();
    const dashboard = await this.findArea(model);
    // The dialog may have been closed during the two requests.
    if (this.isDestroyed()) return;
    const { focusField } = this.options;
    const wizard = new EntityConfiguration({
      model,
      dashboard,
      focusField,
      checkUnicityOnInit: model.isNew(),
    });
    this.wizard = wizard;
    // The listeners are attached before the wizard is shown, so that events from its first drawing
    // aren't missed.
    this.listenTo(wizard, {
      'step:change': ({ step }: { step: string }) =>
        ventChannel.trigger(Events.DIALOG_TOGGLE_BUTTONS, step === 'configuration'),
      'form:submit': () => {
        // Shown before the submission starts; accept hides it again if nothing was saved.
        ventChannel.trigger(Events.SHOW_LOADER);
        this.accept().catch(console.error);
      },
      success: ({ data }: EntityWizardSuccess) =>
        SnackBarModule().success(
          t('main:entity.configuration-dialog.flash.success', { title: data.get('title') }),
        ),
    });
    this.showChildView('content', wizard);
  }

  /** Whoever may change no pages saves the entity alone: the settings of its area would be refused. */
  private async findArea(entity: Entity): Promise<Dashboard | undefined> {
    if (!checkUserRight(Consts.MODULE_SPACE, [Consts.RIGHT_ADMIN, Consts.RIGHT_EDIT])) return undefined;
    // A new entity has no id to search by, so it starts with an unsaved area.
    if (entity.isNew()) return new Dashboard();
    // Opening the dialog must not create an area as a side effect, hence the false.
    return mainChannel.request('store:dashboard:findOrCreateEntityArea', {
      entityId: entity.id!,
      createDashboardIfNotFound: false,
    });
  }

  private async findEntity(): Promise<Entity> {
    const { entityName, entityType } = this.options;
    // The order matters: a given model wins over a name, and a name over a type, which leads to a
    // new entity.
    if (this.model) return this.model;
    if (entityName) return mainChannel.request('store:entity:getItemByName', { title: entityName });
    // A type that isn't among the known ones becomes an empty string, so the entity starts without
    // a type.
    const isType = Consts.ENTITY_TYPES.includes(entityType as EntityType);
    return new Entity({ entityType: isType ? entityType : '' } as EntityAttributes);
  }
}
