/*
 * Turns a marked element into a button whose state lives in `mdModel`. The element's attributes
 * fill the model, `normalizeUiTemplate` gives the element its inner parts and class, and later
 * changes of color or disabled flow back through `updateViewFromModel`. A click is reported on the
 * view.
 */
import { t } from '@/lib/i18n';
import type { AnyView } from '@/lib/mvc';
import MdBaseBehavior from '@/ui/behaviors/MdBaseBehavior';
import { div } from '@/ui/core/div';
import { WidgetState } from '@/ui/core/widget-state';

interface ButtonState {
  type: 'flat' | 'raised' | 'icon';
  color?: string | false | null;
  disabled: boolean;
  title?: string | null;
}

const CLASSES = { flat: 'mat-button', raised: 'mat-raised-button', icon: 'mat-icon-button' };

/**
 * Makes a button of an element with `md-button`, `md-raised-button` or `md-icon-button`. Triggers "click" on its view
 * with itself and the DOM event; the view holds it as `matButton`.
 */
export default class MdButton extends MdBaseBehavior<
  ButtonState,
  object,
  AnyView & { matButton?: MdButton }
> {
  declare mdModel: WidgetState<ButtonState>;

  preinitialize() {
    this.mdModel = new WidgetState<ButtonState>({ type: 'flat', disabled: false });
    this.view.matButton = this;
  }

  events() {
    return { click: 'onPress' };
  }

  initialize() {
    this.listenTo(this.mdModel, 'change:disabled', this.updateViewFromModel);
    // The model holds only the new color by now, so the old class is removed by the previous
    // value: from primary to warn, `mat-primary` goes and `mat-warn` comes.
    this.listenTo(this.mdModel, 'change:color', (_state: unknown, _color: unknown, previous?: string) => {
      if (previous) this.el.classList.remove(`mat-${previous}`);
      this.updateViewFromModel();
    });
  }

  initAttributesFromElement() {
    const { el } = this;
    const values: Partial<ButtonState> = {};
    if (el.hasAttribute('md-raised-button')) values.type = 'raised';
    // Checked last, so icon wins on an element that carries both attributes.
    if (el.hasAttribute('md-icon-button')) values.type = 'icon';
    if (el.hasAttribute('color')) values.color = el.getAttribute('color');
    if (el.hasAttribute('disabled')) values.disabled = true;
    if (el.title) values.title = t(el.title);
    // Silent, because these values come from the element and needn't be written back by the change
    // listeners.
    this.mdModel.set(values, { silent: true });
  }

  normalizeUiTemplate() {
    let label = this.el.querySelector('[md-button-wrapper], [md-button-label]');
    if (!label && this.el.hasChildNodes()) {
      // `append` moves the existing nodes into the label rather than copying them, so their
      // listeners survive. A label that is already there is kept, which avoids wrapping twice.
      label = document.createElement('div');
      label.toggleAttribute('md-button-label');
      label.append(...this.el.childNodes);
      this.el.append(label);
    }
    label?.classList.add('mat-button-wrapper');
    if (!this.el.querySelector('.mat-button-focus-overlay')) {
      this.el.append(div('mat-button-focus-overlay'));
    }
    this.el.classList.add(CLASSES[this.mdModel.get('type')]);
  }

  updateViewFromModel() {
    const { color, disabled, title } = this.mdModel.values;
    if (title) this.el.title = title;
    this.el.toggleAttribute('disabled', disabled);
    if (color) this.el.classList.add(`mat-${color}`);
  }

  onPress(event: JQuery.ClickEvent) {
    // Applies to disabled buttons too, so a link or submit button never performs its own action.
    event.preventDefault();
    if (!this.mdModel.get('disabled')) this.view.triggerMethod('click', this, event.originalEvent ?? event);
  }
}
