/*
 * Lists the defined custom fields as toggle buttons grouped by kind, and offers administrators a
 * dialog to add another. A click changes the selection, marks the button and triggers an event
 * with the outcome; the view that created the selector passes this on to the form. New definitions
 * do not appear by themselves: that view draws a new selector when it hears of them.
 */
import { Consts } from '@/consts';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import type Widget from '@/corvex/models/widget/widget.model';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import Dialog from '@/ui/Dialog/Dialog.view';
import AddFieldToMeta from './add-field-to-meta.view';
import { FIELD_KINDS, type CustomFieldsAttributes, type FieldKind } from './custom-fields';
import type { FieldSelection } from './main-form.view';

const TITLES: Record<FieldKind, string> = {
  customText: 'main:entity.customfields.customTexts',
  number: 'main:entity.customfields.Number',
  currency: 'main:entity.customfields.Currency',
  date: 'main:entity.customfields.Date',
};

interface SelectorOptions {
  /**
   * This is the object of the caller, not a copy, and clicks change it in place.
   */
  selection: FieldSelection;
}

/** The fields that the entity's type has. Triggers "changeSelectors" with the chosen ones, the kind and the event. */
export default class IndicatorsSelector extends View<SelectorOptions, Widget<CustomFieldsAttributes>> {
  className() {
    return 'customfields-config__selector';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  events() {
    // One delegated listener serves all field buttons. The button for adding has no data-kind and
    // so does not toggle anything.
    return { 'click [data-kind]': 'onToggleField' };
  }

  template() {
    // Without data or definitions no kind has fields, and a kind without fields gets no heading
    // either.
    const { metadata = {} } = this.model.get('data') ?? {};
    const { selection } = this.options;
    return html`${
      checkUserRight(Consts.MODULE_ONTO, Consts.RIGHT_ADMIN) &&
      html`<header>
        <h3>${t('main:entity.customfields.add_fields')}</h3>
        <button
          zelk-btn
          flat
          dense
          icon="plus"
          label="${t('main:entity.customfields.add_custom_fields')}"
          on-click="onAddField"
        ></button>
      </header>`
    }
    ${FIELD_KINDS.map((kind) => {
      const fields = Object.entries(metadata[kind] ?? {});
      return (
        fields.length > 0 &&
        html`<h4>${t(TITLES[kind])}</h4>
          <div class="customfields-config__fields">
            ${fields.map(([index, { label, unit }]) => {
              const more = unit && t(`main:entity.customfields.units.${unit}`);
              const isChosen = selection[kind]?.includes(index) ?? false;
              return html`<button
                type="button"
                class="customfields-config__field"
                data-kind="${kind}"
                data-value="${index}"
                aria-pressed="${String(isChosen)}"
                title="${label} ${more}"
              >
                ${label} ${more && html`<small>${more}</small>`}
              </button>`;
            })}
          </div>`
      );
    })}`;
  }

  /**
   * Kind and index come from the data attributes that the template wrote. The index stays a
   * string, as it is a key of the metadata and is compared as such.
   */
  onToggleField(event: JQuery.ClickEvent<HTMLElement, unknown, HTMLElement>): void {
    const button = event.currentTarget;
    const kind = button.dataset.kind as FieldKind;
    const index = button.dataset.value!;
    // The selection itself is shared, but its lists are replaced and not altered. With ["1", "3"]
    // chosen, a click on "3" leaves ["1"], and a click on "2" gives ["1", "3", "2"], in the order
    // of choice.
    const { selection } = this.options;
    const chosen = selection[kind] ?? [];
    const isChosen = !chosen.includes(index);
    selection[kind] = isChosen ? [...chosen, index] : chosen.filter((other) => other !== index);
    // Marked by hand, because a choice does not render the selector again.
    button.setAttribute('aria-pressed', String(isChosen));
    // The event goes along because the listener reads from its button which field is to get the
    // focus.
    this.trigger('changeSelectors', selection, kind, event);
  }

  onAddField(): void {
    // The dialog works on the same widget model, so the definitions it stores are there for the
    // next selector. Its own buttons are switched off, as the child view brings a footer with
    // cancel and add.
    new Dialog({
      title: t('main:entity.customfields.add_custom_fields'),
      childView: AddFieldToMeta,
      childViewOptions: { model: this.model },
      confirmButton: false,
      cancelButton: false,
    });
  }
}
