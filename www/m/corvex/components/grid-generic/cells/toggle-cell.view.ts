/*
 * Shows an attribute of the row as a switch and dims the table row while it is off. State flows in
 * through `showState`, when the switch is ready and at each change of the attribute. A user's
 * click flows out through `onToggle` as the column's `customEvent`, without the model being
 * written here.
 */
import { html } from '@/lib/html';
import type { AnyModel } from '@/lib/mvc';
import { gridListChannel, type GridListNotifications } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import type MdSwitch from '@/ui/switch/md-switch.behavior';
import { CellBase } from './grid-cell.view';

/** What the column's `customEvent` brings. */
export interface ToggleChange<M extends AnyModel = AnyModel> {
  model: [M];
  status: boolean;
}

/** The notifications that bring one: a screen declares its own beside "row:toggle". */
export type ToggleNotification = keyof {
  [
    Name in keyof GridListNotifications as GridListNotifications[Name] extends (change: infer Change) => void
      ? Change extends ToggleChange
        ? Name
        : never
      : never
  ]: true;
};

/**
 * A switch for the row's `fieldName`, "status" when none is given. The screen saves the change; when that fails,
 * `showState` of the model's "change:<field>" puts the switch back.
 */
export default class ToggleCell<M extends AnyModel = AnyModel> extends CellBase<M, 'toggle'> {
  static readonly kind = 'toggle';

  declare uiComponents: { toggle: { matSwitch: MdSwitch } };

  initialize() {
    this.listenTo(this.model, `change:${this.fieldName}`, this.showState);
  }

  get fieldName(): string {
    return this.column.fieldName ?? 'status';
  }

  className() {
    return 'toggle-cell';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  /**
   * Only `true` locks the switch; a column that leaves `disabled` out stays usable.
   */
  isReadOnly(): boolean {
    return this.column.disabled === true;
  }

  template() {
    const { label, name } = this.column;
    return html`<span
      md-switch
      data-ui-name="toggle"
      on-state-change="onToggle"
      aria-label="${label ?? name}"
      ${this.isReadOnly() && html`disabled`}
    ></span>`;
  }

  /**
   * `showState` reaches for the switch in `uiComponents`, so the first drawing waits for this
   * call.
   */
  onUiReady() {
    this.showState();
    this.el.classList.toggle('on-state', this.isReadOnly() && Boolean(this.model.get(this.fieldName)));
  }

  showState() {
    const { matSwitch } = this.uiComponents.toggle;
    // `silent` keeps the switch's model from announcing the change, so its view has to be brought
    // up to date by the next call.
    matSwitch.mdModel.set('state', this.model.get(this.fieldName), { silent: true });
    matSwitch.updateViewFromModel();
    // The check box is asked rather than the attribute, since the switch decides which values
    // count as on.
    this.markRow(this.el.querySelector('input')!.checked);
  }

  /**
   * The row is dimmed at once, before anyone has saved the change. A column without a
   * `customEvent` tells nobody.
   */
  onToggle(_switch: MdSwitch, state: unknown) {
    const status = state === true;
    this.markRow(status);
    const change: ToggleChange = { model: [this.model], status };
    if (this.column.customEvent) gridListChannel.trigger(this.column.customEvent, change);
  }

  private markRow(isOn: boolean): void {
    this.el.closest('tr')?.classList.toggle('disabled', !isOn);
  }
}

declare module '@/message-channels' {
  interface GridListNotifications {
    'row:toggle'(change: ToggleChange): void;
  }
}
