/*
 * Shows a form that links a source entity to another one, with a preview that reads as a sentence.
 * Two drop-down helpers sit on the form's text fields and report choices over `ventChannel`, where
 * the view picks them up to update the avatar, the title and the wording. `submit` first waits for
 * text still being taken over, then `save` validates, builds the relation and sends it to be
 * created or updated. `isSaving` spans both waits and decides what closing does. After a save the
 * form is emptied for another relation.
 */
import { whileLoading } from '@/corvex/helpers/while-loading';
import type Entity from '@/corvex/models/entity.model';
import EntityRelation from '@/corvex/models/entity-relation.model';
import type { EntityRelationAttributes } from '@/corvex/models/entity-relation.model';
import type { FailedResponse } from '@/corvex/stores/store';
import { Events } from '@/events';
import { textOf, html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { holdFor } from '@/ui/core/hold';
import InputGuard from '@/ui/core/input-guard';
import { takeTyped } from '@/ui/core/typed-parts';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import Form, { type Schema } from '@/ui/form/form.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import EntityAvatar from '@/corvex/components/entity/entity-avatar/entity-avatar.view';
import EntitiesListHelper from '@/corvex/components/entity/entity-drop-downs/entities-list-helper';
import RelationsListHelper, {
  readsBackwards,
  type RelationTypeItem,
} from '@/corvex/components/entity/entity-drop-downs/entities-relations-list-helper';
import { displayAddRelation } from '@/corvex/components/entity/entity-helper';

export interface RelationFormOptions {
  /** The entity whose relation it is; else the model. */
  sourceEntity?: Entity;
  /**
   * The entity chosen at the start. Without it the label field is hidden and the relations are
   * disabled until one is picked.
   */
  linkedEntity?: Entity;
  /** The type of the relation: its label, and which of the two it is said of. */
  label?: string;
  /**
   * Also decides which card comes first in the preview before anything is picked.
   */
  relationType?: RelationTypeItem['relationType'];
  /** Changes the relation with this key. */
  edit?: boolean;
  /**
   * Counts only together with `edit`; one without the other creates a relation.
   */
  key?: string;
}

/**
 * Translates the type of a relation into the direction that is stored. A type that isn't listed is
 * saved with null.
 */
const DIRECTIONS: Partial<Record<string, EntityRelationAttributes['direction']>> = {
  isOf: 'to',
  hasFor: 'from',
  both: 'both',
};
const text = (key: string, values?: Record<string, string>) =>
  t(`main:entity.wizard.common.form.${key}`, values);

/** Relates an entity to another one, or changes a relation. Triggers "close". */
export default class EntityRelationView extends View<RelationFormOptions, Entity> {
  /**
   * Both helpers are set together in `showDropDowns`, after the form is shown. Until then `save`
   * sends nothing and `onEntityChange` returns early.
   */
  declare private entities?: EntitiesListHelper;
  declare private relations?: RelationsListHelper;
  /**
   * True while typed text is being taken over and again while the request runs. It blocks a second
   * submit and tells `cancel` and `close` that work is pending.
   */
  declare private isSaving?: boolean;
  declare guard: InputGuard;

  className() {
    return 'entity-add-relation';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { source: '.js-source', linked: '.js-linked', form: '.js-form' };
  }

  initialize() {
    this.guard = this.own(new InputGuard(this.el));
    this.listenTo(ventChannel, {
      [Events.ENTITY_HELPER_SELECTED_ENTITY_CHANGED]: this.onEntityChange,
      [Events.ENTITY_HELPER_SELECTED_RELATION_CHANGED]: ({
        relationDropDown,
      }: {
        relationDropDown: { text(): string };
      }) => this.showWording(relationDropDown.text(), readsBackwards(this.relations?.getCurrentElement())),
      // Hovering previews a relation without choosing it. A hover without a value leaves the
      // wording as it is.
      [Events.ENTITY_HELPER_SELECTED_RELATION_HOVER]: ({
        value,
        isBackwards,
      }: {
        value?: string;
        isBackwards?: boolean;
      }) => {
        if (value) this.showWording(textOf(value), isBackwards);
      },
      [Events.ENTITY_ADD_RELATION]: this.onAddType,
    });
  }

  template() {
    // `showWording` finds a card as the parent of its `js-` element, and the preview as the parent
    // of the card, so this nesting has to stay.
    const card = (side: string, title?: string) =>
      html`<div class="entity-add-relation__card">
        <div class="js-${side}"></div>
        <b class="js-${side}-title">${title}</b>
      </div>`;
    return html`<header class="entity-add-relation__header">
        <h2>${t('main:entity.wizard.title.add-relation')}</h2>
        <button
          zelk-btn
          round
          flat
          icon="close"
          title="${t('main:dialog.close')}"
          on-click="dismiss"
        ></button>
      </header>
      <div class="text-caption">${text('relation-preview')}</div>
      <div class="entity-add-relation__preview">
        ${card('source', this.source().get('title'))}
        <div class="entity-add-relation__wording js-wording" aria-live="polite"></div>
        ${card('linked', this.options.linkedEntity?.get('title'))}
      </div>
      <div class="js-form"></div>
      <div class="entity-add-relation__actions">
        <button zelk-btn flat label="${t('main:dialog.cancel')}" on-click="cancel"></button>
        <button
          zelk-btn
          class="js-submit"
          color="primary"
          label="${t('main:dialog.validate')}"
          on-click="submit"
        ></button>
      </div>`;
  }

  onRender() {
    const { linkedEntity, label, relationType } = this.options;
    const form = new Form({ schema: this.schema(), data: { linkedEntity: linkedEntity?.id } });
    this.showChildView('form', form);
    // Matches the initial state to the rule in `onEntityChange`: the label field shows only while
    // there is an entity to relate to.
    form.toggleField('label', Boolean(linkedEntity));
    this.listenTo(form, 'submit', this.submit);
    this.listenTo(form, 'existingEntity', () => {
      const message = t('main:entity.configuration-dialog.flash.error.duplicateEntity');
      form.setApiErrors([{ propertyPath: 'linkedEntity', message }]);
    });
    this.showAvatar('source', this.source());
    this.showAvatar('linked', linkedEntity);
    // The other types share one wording: "hasFor" with the label "works for" takes
    // `edit-relation-is` with that label filled in, and only the order of the cards tells the
    // directions apart.
    const kind = relationType === 'both' ? 'both' : 'is';
    this.showWording(
      linkedEntity && label ? text(`edit-relation-${kind}`, { relation: label }) : '',
      readsBackwards({ relationType }),
    );
    // The helpers look up their inputs by selector, so the form must be in place first. Nothing
    // waits for them here; a failure is logged.
    this.showDropDowns(form).catch(console.error);
  }

  /** What is on its way to the server can't be taken back by it, which the user reads first. */
  cancel(): void {
    // During a save the way out leads through the guard; otherwise Cancel closes without asking
    // it.
    if (this.isSaving) this.dismiss();
    else this.close();
  }

  dismiss(): void {
    this.guard.leave(() => this.close());
  }

  close(): void {
    this.guard.noteSave();
    this.triggerMethod('close');
    // The drawer keeps what it has shown, and nobody would see there how the save ends.
    if (this.isSaving) this.destroy();
  }

  /**
   * Closing during the first wait destroys the view, and then `save` never starts. Once the
   * request is out, closing no longer stops it.
   */
  async submit(): Promise<void> {
    if (this.isSaving) return;
    const taking = takeTyped(this.el);
    if (taking) {
      this.isSaving = true;
      await whileLoading(holdFor(taking, this.el.querySelectorAll<HTMLElement>('.js-submit')));
      // Lowered before `save`, which may return on an invalid form without touching the flag; left
      // up, it would block every later submit.
      this.isSaving = false;
    }
    if (!this.isDestroyed()) this.save();
  }

  private save(): void {
    const form = this.form();
    const entity = this.entities?.getCurrentElement();
    const type = this.relations?.getCurrentElement();
    // `commit` comes first so that its errors show even when nothing is chosen. Text that matches
    // no chosen item passes the required check, but the missing entity or type still stops the
    // save here.
    if (form.commit() || !entity || !type) return;
    const isEdit = this.isEdit();
    const model = new EntityRelation({
      sourceEntity: this.source().id!,
      linkedEntity: entity._key,
      label: type.label,
      direction: DIRECTIONS[type.relationType] ?? null,
      ...(isEdit && { key: this.options.key }),
    } as EntityRelationAttributes);
    const request = {
      useCache: false,
      model,
      context: this,
      // Violations go to the form, whether creating or changing. Without any, a failed creation is
      // left to the general alert, while a failed change shows one general message in the form.
      error: (_model: unknown, response: FailedResponse, event: Event) => {
        // Whoever has left is told by the store.
        if (this.isDestroyed()) return;
        const { violations = [] } = (response.responseJSON ?? {}) as {
          violations?: { message: string; propertyPath?: string }[];
        };
        // The general alert tells of everything else, except of a change that failed.
        if (violations.length === 0 && !isEdit) return;
        // Keeps the general alert away, as the form tells of the failure itself.
        event.preventDefault();
        const message = t('main:entity.admin.flash.save-error');
        form.setApiErrors(violations.length > 0 ? violations : [{ message }]);
      },
    };
    const saving = isEdit
      ? mainChannel.request('store:entity-relation:update', request)
      : mainChannel.request('store:entity-relation:create', request);
    // Raised before `always` is attached: on a request that has already settled the handler could
    // run at once, and the flag would then stay up for good.
    this.isSaving = true;
    ventChannel.trigger(Events.SHOW_LOADER);
    const held = this.el.querySelectorAll<HTMLElement>('.js-form, .js-submit');
    // The failure is dealt with in `error` above; this catch only keeps the promise of the hold
    // from rejecting unhandled.
    void holdFor(saving, held).catch(() => {});
    void saving
      .always(() => {
        // Attached ahead of `done`, so `onSaved` finds the flag lowered and the loader gone.
        this.isSaving = false;
        ventChannel.trigger(Events.HIDE_LOADER);
      })
      .done(() => this.onSaved());
  }

  /**
   * The message and the event also go out when the view was closed during the save, since the
   * relation exists all the same. Only what follows needs the form.
   */
  private onSaved(): void {
    const outcome = this.isEdit() ? 'updated' : 'created';
    SnackBarModule().success(t(`main:entity.wizard.Relation.${outcome}`));
    ventChannel.trigger(Events.ENTITY_NEW_RELATION_CREATED, { model: this.source() });
    if (this.isDestroyed()) return;
    this.guard.noteSave();
    // Ready for the next one
    this.entities!.setValue('').catch(console.error);
    this.showWording('');
  }

  /**
   * The two field classes are the hooks by which `showDropDowns` finds the inputs, so they must be
   * changed in both places.
   */
  private schema(): Schema {
    const field = (title: string, fieldClass: string) => ({
      type: 'Text' as const,
      title: `main:entity.wizard.common.form.${title}`,
      fieldClass,
      validators: [{ type: 'required' as const, message: t('main:formErrorGeneric.error-required') }],
    });
    return {
      linkedEntity: field('to', 'configLinkedEntity'),
      label: field('label', 'configRelatedLabel'),
    };
  }

  private async showDropDowns(form: Form): Promise<void> {
    const { linkedEntity, label, relationType } = this.options;
    const entities = new EntitiesListHelper();
    const relations = new RelationsListHelper();
    entities.renderEntityDropDown({
      form,
      elementEditor: 'linkedEntity',
      elementSelector: '.configLinkedEntity input',
      placeholder: text('select-entity'),
    });
    relations.renderRelationDropDown({
      form,
      elementEditor: 'label',
      elementSelector: '.configRelatedLabel input',
      canAddOption: true,
      placeholder: text('select-relation'),
      // Passed as functions so that the types are read when they are needed: the other entity can
      // change while the form is open. Until the drop-down has a choice, the preset entity gives
      // the type.
      fromEntityType: () => this.source().get('entityType'),
      toEntityType: () => entities.getCurrentElement()?.entityType ?? linkedEntity?.get('entityType'),
      myInitValue: () => ({ label, relationType }),
      myLabel: () => label,
    });
    // Has to precede `setValue`: `onEntityChange` does nothing until both helpers are on the view,
    // and the preset choice would be missed.
    Object.assign(this, { entities, relations });
    if (linkedEntity) await entities.setValue(String(linkedEntity.id));
    else await relations.setEnabled(false);
  }

  private onEntityChange(): void {
    const { entities, relations } = this;
    if (!entities || !relations) return;
    const chosen = entities.getCurrentElement();
    this.el.querySelector('.js-linked-title')!.textContent = chosen?.title ?? '';
    if (!chosen) this.showAvatar('linked');
    else {
      void mainChannel.request('store:entity:getItem', { id: chosen._key }).done((entity) => {
        // The answer may come after another entity was picked. Comparing the keys again keeps a
        // late one from putting the wrong avatar beside the new title.
        const isChosen = entities.getCurrentElement()?._key === chosen._key;
        if (isChosen && !this.isDestroyed()) this.showAvatar('linked', entity);
      });
    }
    // Keys are text while an id may be a number, hence `String`. With source 41 and choice "41"
    // the relations are disabled, though the label field still shows.
    const isOther = Boolean(chosen) && chosen!._key !== String(this.source().id);
    relations.setEnabled(isOther).catch(console.error);
    this.form().toggleField('label', Boolean(chosen));
    // The first wording belongs to the preset entity and survives its selection in
    // `showDropDowns`; any other choice, or none, clears it.
    if (chosen?._key !== String(this.options.linkedEntity?.id)) this.showWording('');
  }

  private onAddType({ label }: { label: string }): void {
    const chosen = this.entities?.getCurrentElement();
    const toEntityType = this.source().get('entityType');
    // Without a label, a chosen entity or a type of the source, no dialog opens.
    if (!label || !chosen || !toEntityType) return;
    void displayAddRelation(
      { label, fromEntityType: chosen.entityType, toEntityType },
      { relationsLisHelper: this.relations! },
    );
  }

  private showWording(wording: string, isBackwards = false): void {
    const [source, linked] = ['source', 'linked'].map(
      (side) => this.el.querySelector(`.js-${side}`)!.parentElement!,
    );
    const preview = source!.parentElement!;
    // `prepend` and `append` move the cards that are there, avatars included, and the wording
    // stays between them. Backwards gives linked, wording, source; a call without the flag puts
    // the source first again.
    preview.prepend(isBackwards ? linked! : source!);
    preview.append(isBackwards ? source! : linked!);
    this.el.querySelector('.js-wording')!.textContent = wording || text('empty-relation');
  }

  private showAvatar(region: 'source' | 'linked', model?: Entity): void {
    this.showChildView(region, new EntityAvatar({ model, displayScoreIcon: false }));
  }

  private source(): Entity {
    return this.options.sourceEntity ?? this.model;
  }

  /**
   * `edit` without a key is a creation, which also decides the success message and how failures
   * are shown.
   */
  private isEdit(): boolean {
    return Boolean(this.options.edit && this.options.key);
  }

  private form(): Form {
    return this.getChildView('form') as Form;
  }
}

/**
 * Merges the payload of this event into the shared interface; it has to match what `onSaved`
 * triggers.
 */
declare module '@/events' {
  interface EventPayloads {
    [Events.ENTITY_NEW_RELATION_CREATED](changed: { model: Entity }): void;
  }
}
