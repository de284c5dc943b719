/*
 * Builds a form from the fields that a type's script returns by overriding the two definition
 * methods. Both results go through readDefinitions, which adds hidden fields, applies lock and
 * rights, and keeps the outcome for the schema, the fieldsets and the definitions getter. A submit
 * has to pass the lock, commit and validateFields, in that order; saving is then left to whoever
 * listens. The advanced fields first render as the second fieldset, so fillCairnExpander has to
 * run after render.
 */
import App from '@/app';
import { Consts } from '@/consts';
import type Source from '@/corvex/models/source.model';
import { callServer } from '@/lib/server';
import { Events } from '@/events';
import { userCanCreate, userCanEdit } from '@/fenwold/cairnel/distant-config';
import { refuseCreation, tellCancel } from '@/fenwold/cairnel/host';
import { extendClass } from '@/lib/extensions';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { addPathName, getCairnelProxyUrl } from '@/lib/helpers-urls';
import { ventChannel } from '@/message-channels';
import Expand from '@/ui/Expand/Expand.view';
import type Field from '@/ui/form/field.view';
import Form, { type Fieldset, type Schema } from '@/ui/form/form.view';
import { typeHeader } from '@/fenwold/cairnel/components/sourcetype/type-header.template';
import { getSchemaFromDefinition, type FieldDefinitions } from './helpers-forms.lib';

export interface CatalogueRights {
  /** Whether the fields of the advanced configuration show, and whether they can be changed. */
  cairn?: { view?: boolean; edit?: boolean };
}

interface Groups {
  qiv: FieldDefinitions;
  cairn?: FieldDefinitions;
}

/**
 * Works on copies, so the script's own objects stay as they were. A field's editorAttrs are
 * replaced, not merged; getSchemaFromDefinition adds the password attributes later, so a disabled
 * password stays masked.
 */
const disabled = (definitions: FieldDefinitions): FieldDefinitions =>
  Object.fromEntries(
    Object.entries(definitions).map(([key, field]) => [key, { ...field, editorAttrs: { disabled: true } }]),
  );

/**
 * What the forms of all types share. A source server's script gives each type its fields, by `extend`. Triggers
 * "post:submit" with itself and the source, once that holds valid values.
 */
export default class GenericFormView extends Form<{ catalogueRights?: CatalogueRights }, Source> {
  static extend(members: object): typeof GenericFormView {
    return extendClass(this, members);
  }

  /**
   * Filled by the first readDefinitions and then kept, so a right that changes later doesn't reach
   * the fields. isLocked, in contrast, is worked out at each call.
   */
  declare private groups?: Groups;

  /** All fields, as the type's script has described them. */
  get definitions(): FieldDefinitions {
    const { qiv, cairn } = this.readDefinitions();
    return { ...qiv, ...cairn };
  }

  className() {
    return 'source-form__form';
  }

  attributes() {
    // Should it ever be sent by the browser itself, a password still gets into no address.
    return { method: 'post', novalidate: '', 'aria-label': t('cairnel:source') };
  }

  events() {
    return { 'click .js-cancel, [name="action-mode-close"]': 'onCancel' };
  }

  schema(): Schema {
    return this.populateSchema(this.definitions);
  }

  fieldsets(): Fieldset[] {
    const { qiv, cairn = {} } = this.readDefinitions();
    // A key in both groups is listed with the advanced ones only: name and depth in qiv with depth
    // in cairn give name, sourceTypeKey, serverId and then depth. The order of the two sets
    // matters to fillCairnExpander.
    return [{ fields: Object.keys(qiv).filter((key) => !(key in cairn)) }, { fields: Object.keys(cairn) }];
  }

  template() {
    const isLocked = this.isLocked();
    return html`${typeHeader(this.model.get('sourceType')!)}
      <div class="source-form__body">
        ${
          isLocked &&
          html`<p class="source-form__notice">
            ${t(App.isEmbeddedApp() ? 'cairnel:read-only' : 'cairnel:not-embedded')}
          </p>`
        }
        <div data-fieldsets="qiv"></div>
        <div class="cairn-fields"></div>
      </div>
      <div class="source-form-buttons">
        <p class="source-form__problem" global-data-error role="alert"></p>
        <button type="button" class="mdc-button js-cancel">${t('sources:source-wizard.cancel')}</button>
        <button
          type="submit"
          id="source-form-submit"
          class="mdc-button mdc-button--raised mdc-button--secondary"
          ${isLocked && html`disabled`}
        >
          ${t('sources:source-wizard.validate')}
        </button>
      </div>`;
  }

  onCancel() {
    const category = this.model.get('sourceType')?.get('category');
    // A type without a category leads to the list of all categories, and ids is then undefined.
    ventChannel.trigger(Events.STATES_NAVIGATE, {
      route: [category ? Consts.TYPE_SOURCE_CATEGORY : Consts.TYPE_SOURCE_CATEGORIES],
      ids: category && { [Consts.TYPE_SOURCE_CATEGORY]: category.id },
    });
    tellCancel();
  }

  onSubmit() {
    // The button is disabled as well, but a submit can also come without a click on it.
    if (this.isLocked()) return refuseCreation();
    // Errors from commit end the submit before validateFields is asked. Only an exact false stops
    // it there, so an override that returns nothing lets the form through.
    if (this.commit() || this.validateFields() === false) return;
    const { model } = this;
    // Set after commit, as both keys are also hidden fields of this form. The key of the mode goes
    // before the type's id: without a key, a type "rss" gives "rss".
    model.set({
      sourceTypeKey: model.get('mode').key || model.get('sourceType')!.get('id'),
      serverId: Number(App.getEmbeddedAppServerId()),
    });
    this.trigger('post:submit', this, model);
  }

  // What a type overrides

  getSchemaDefinition(): FieldDefinitions | undefined {
    // Undefined adds nothing when readDefinitions spreads it, which leaves just the hidden fields.
    return undefined;
  }

  getCatalogueSchemaDefinition(): FieldDefinitions | undefined {
    return undefined;
  }

  fillData(): void {}

  /**
   * The factory view calls this after fillCairnExpander, and only for users who may view the
   * advanced fields. fillData comes before both.
   */
  fillCatalogueData(): void {}

  validateFields(): boolean {
    return true;
  }

  onChange(): void {}

  onRender(): void {}

  // What it can call

  isEditing(): boolean {
    // An empty object counts too: what matters is that x_options is there, not what it holds.
    return Boolean(this.model.get('x_options'));
  }

  shouldSubmissionBeDisabled(): boolean {
    // An existing source asks for the right to edit and must not be read-only; a new one asks for
    // the right to create. Someone who may only add therefore finds existing sources locked.
    return !(this.isEditing() ? userCanEdit() && !this.model.get('readOnly') : userCanCreate());
  }

  toggleDisabled(field: Field | string, state: boolean): void {
    // A name that this form has no field for is ignored.
    (typeof field === 'string' ? this.fields[field] : field)?.editor.setDisabled(state);
  }

  populateSchema(definitions: FieldDefinitions): Schema {
    return Object.fromEntries(
      Object.entries(definitions).map(([key, definition]) => [key, getSchemaFromDefinition(key, definition)]),
    );
  }

  /** Asks the server for pictures of a type. */
  getAsset(type?: string, img?: string | string[]): Promise<unknown> | false {
    // The answer is a plain false here, not a promise, and no request goes out.
    if (!type || !img) return false;
    const url = addPathName(getCairnelProxyUrl(), 'data.php?extension-img');
    return Promise.resolve(
      callServer({ method: 'POST', url, data: { type, imgs: JSON.stringify([img].flat()) } }),
    );
  }

  makeCairnExpander(): Expand {
    return new Expand({
      title: html`<i class="icon icon-primary mat-icon icon-cairnel-logo" aria-hidden="true"></i>
        ${t('sources:source-wizard.field-configuration-advanced')}`,
      content: html`<div id="cairn-expander-content"></div>`,
    });
  }

  /** Puts the fields of the advanced configuration, where there are some, away in a closed section. */
  fillCairnExpander(): void {
    // Finds the advanced fields by their place in fieldsets. Once moved they no longer match, so a
    // second call ends here.
    const fieldset = this.el.querySelector('[data-fieldsets] > fieldset:nth-of-type(2)');
    if (!fieldset) return;
    this.addRegion('advanced', '.cairn-fields');
    this.showChildView('advanced', this.makeCairnExpander());
    // Moves the element itself, so the editors in it stay the ones that the form knows.
    this.el.querySelector('#cairn-expander-content')!.append(fieldset);
  }

  /** Only the page around the frame knows the server that a source is saved at. */
  private isLocked(): boolean {
    return !App.isEmbeddedApp() || this.shouldSubmissionBeDisabled();
  }

  private readDefinitions(): Groups {
    if (this.groups) return this.groups;
    // Spread last below, so these two win over fields of the same name in a script.
    const hidden: FieldDefinitions = { sourceTypeKey: { type: 'Hidden' }, serverId: { type: 'Hidden' } };
    const qiv = { ...this.getSchemaDefinition(), ...hidden };
    const rights = this.options.catalogueRights?.cairn;
    const cairn = rights?.view ? this.getCatalogueSchemaDefinition() : undefined;
    const isLocked = this.isLocked();
    // The advanced group follows its own edit right and the frame, not isLocked: it can be open to
    // changes while the other fields are disabled.
    return (this.groups = {
      qiv: isLocked ? disabled(qiv) : qiv,
      cairn: cairn && (rights?.edit && App.isEmbeddedApp() ? cairn : disabled(cairn)),
    });
  }
}
