import { Consts } from '@/consts';
import type { EntityType } from '@/corvex/models/entity.model';
import { html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Model, View } from '@/lib/mvc';
import { getDefaultEntityTypeAvatarUrl } from '@/lib/helpers-urls';

interface TypeSelectorOptions {
  /** The field of `model` that holds the first choice. */
  key?: string;
  twoLines?: boolean;
}

/** One of the types of entities, chosen from their pictures. Triggers "change", and serves as an editor in forms. */
export default class EntityTypeSelector extends View<
  TypeSelectorOptions,
  Model | Record<string, unknown> | undefined
> {
  className() {
    return 'entity-type-select row u-gutter';
  }

  events() {
    return { 'change input': 'onChoose' };
  }

  template() {
    const name = (type: EntityType) => t(`main:entity.entity-types.${type}`);
    return html`${Consts.ENTITY_TYPES.map(
      (type) =>
        html`<label
          class="mdc-card mdc-card--outlined entity-type-select__option clickable relative-position"
        >
          <input type="radio" name="${this.cid}" value="${type}" />
          <span class="entity-type-select__mark"><i class="icon-check-circle"></i></span>
          <img src="${safeUrl(getDefaultEntityTypeAvatarUrl(type))}" alt="" />
          <span class="entity-type-select__name">${name(type)}</span>
        </label>`,
    )}`;
  }

  onRender() {
    const { model } = this;
    const { key, twoLines } = this.options;
    this.el.role = 'radiogroup';
    this.el.classList.toggle('entity-type-select--two-lines', Boolean(twoLines));
    if (key && model) this.setValue(model instanceof Model ? model.get(key) : model[key]);
  }

  onChoose() {
    this.triggerMethod('change');
  }

  getValue(): EntityType | undefined {
    return this.inputs().find(({ checked }) => checked)?.value as EntityType | undefined;
  }

  /** Anything else than one of the types changes nothing. */
  setValue(type: unknown): void {
    const input = this.inputs().find(({ value }) => value === type);
    if (!input || input.checked) return;
    input.checked = true;
    this.onChoose();
  }

  /** Forms ask for these; the cards take the focus by themselves. */
  focus(): void {}
  blur(): void {}

  private inputs(): HTMLInputElement[] {
    return [...this.el.querySelectorAll('input')];
  }
}
