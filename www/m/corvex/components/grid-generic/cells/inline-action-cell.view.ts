/*
 * Draws a row's quick commands as icon buttons and turns a click into a `contextMenu:<action>`
 * message on the grid channel, with the row's model beside it. The name travels in the button's
 * `data-action`, so the cell needs to know nothing of what a command does.
 */
import { html } from '@/lib/html';
import type { AnyModel } from '@/lib/mvc';
import { gridListChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { CellBase } from './grid-cell.view';

/** One small button for each of the column's `actions`; with `showOnHover` they wait for the pointer. */
export default class InlineActionCell<M extends AnyModel = AnyModel> extends CellBase<M, 'inlineAction'> {
  static readonly kind = 'inlineAction';

  className() {
    return `tableCell-action ${this.column.showOnHover ? 'tableCell-show-on-hover' : ''}`;
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  events() {
    return { 'click [data-action]': 'onActionClick' };
  }

  /**
   * Only an explicit `false` drops an action; one without a `permission` still gets its button.
   */
  template() {
    const { actions } = this.column;
    return html`<span class="tableCell-action__buttons">
      ${actions.map(
        ({ action, iconName, label, permission }) =>
          permission !== false &&
          html`<button
            zelk-btn
            flat
            round
            size="sm"
            icon="${iconName}"
            data-action="${action}"
            aria-label="${label}"
            title="${label}"
          ></button>`,
      )}
    </span>`;
  }

  /**
   * Reads `currentTarget` because the click may land on something inside the button, which carries
   * no `data-action`.
   */
  onActionClick({ currentTarget }: JQuery.ClickEvent<HTMLElement, unknown, HTMLElement, HTMLElement>) {
    gridListChannel.trigger(`contextMenu:${currentTarget.dataset.action!}`, this.model);
  }
}
