/*
 * Joins the form for the values of key figures with a selector of the fields that can be shown.
 * The selection is read from the widget, handed to both, and changed by the selector, whose event
 * makes the form rebuild itself and focus the field in question. Nothing is drawn until the field
 * definitions are known; if the model lacks them, the widget is refreshed first.
 */
import type Widget from '@/corvex/models/widget/widget.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { FIELD_KINDS, type CustomFieldsAttributes, type FieldKind } from './custom-fields';
import IndicatorsSelector from './indicators-selector.view';
import MainForm, { type FieldSelection } from './main-form.view';

/** Which key figures of an entity its widget shows, and their values: the form beside what can be chosen. */
export default class EntityCustomfieldsWidgetConfigView extends View<object, Widget<CustomFieldsAttributes>> {
  /**
   * Only declared, so that no field is created that could overwrite what initialize stores if the
   * base constructor calls it.
   */
  declare private selection: FieldSelection;

  initialize() {
    this.selection = this.shownFields();
    this.listenTo(ventChannel, Events.ENTITY_NEW_CUSTOMFIELD_CREATED, this.onNewField);
  }

  className() {
    return 'customfields-config';
  }

  regions() {
    return { form: '.js-form', selector: '.js-selector' };
  }

  template() {
    return html`<div class="js-form"></div>
      <div class="js-selector"></div>`;
  }

  onRender() {
    const { model } = this;
    if (model.get('data')?.metadata) {
      this.draw();
      return;
    }
    mainChannel.request('store:widget:refresh', {
      id: model.id!,
      refreshNlyz: false,
      context: this,
      success: () => {
        // The selection is read again, because without metadata the first reading leaves every
        // field out.
        this.selection = this.shownFields();
        // If even the refreshed widget has no metadata, a message takes the place of the form.
        if (model.get('data')?.metadata) this.draw();
        else this.$('.js-form').text(t('korvane:widget.entityCustomfieldsWidget.onlyForEntities'));
      },
    });
  }

  /** The new field can be chosen; what was typed already stays. */
  private onNewField(widget: Widget<CustomFieldsAttributes>): void {
    const data = this.model.get('data');
    // The merge goes kind by kind: a kind that the other widget has replaces the whole kind here,
    // and the others stay. The values and display settings are not touched.
    this.model.set('data', { ...data, metadata: { ...data?.metadata, ...widget.get('data')?.metadata } });
    this.drawSelector();
  }

  private draw(): void {
    const form = new MainForm({ model: this.model });
    this.listenTo(form, 'dialog:close', () => this.triggerMethod('dialog:close'));
    this.showChildView('form', form);
    // The form must be in its region before the selector is drawn, since a choice there looks the
    // form up by that region.
    form.reInitData(this.selection);
    this.drawSelector();
  }

  private drawSelector(): void {
    // A redrawn selector receives the same selection object, so choices made earlier are still
    // marked.
    const selector = new IndicatorsSelector({ model: this.model, selection: this.selection });
    this.listenTo(
      selector,
      'changeSelectors',
      (selection: FieldSelection, kind: FieldKind, { currentTarget }: { currentTarget: HTMLElement }) => {
        const form = this.getChildView('form') as MainForm;
        form.reInitData(selection);
        form.focusField(kind, currentTarget.dataset.value!);
      },
    );
    this.showChildView('selector', selector);
  }

  private shownFields(): FieldSelection {
    const { metadata, show } = this.model.get('data') ?? {};
    const entries = FIELD_KINDS.map((kind) => {
      const fields = Object.entries(show?.show?.[kind] ?? {});
      // A field that was deleted may still be marked as shown.
      const isShown = ([index, { display }]: (typeof fields)[number]) =>
        display === true && metadata?.[kind]?.[index] !== undefined;
      // Each kind gets a list, if need be an empty one, as in { customText: [], number: ["1"],
      // currency: [], date: [] }.
      return [kind, fields.filter(isShown).map(([index]) => index)];
    });
    return Object.fromEntries(entries) as FieldSelection;
  }
}
