/*
 * Offers the kinds of contribution as buttons in a dialog and reports the one that is pressed. The
 * caller creates the view, listens for its choice and then calls open, which builds the dialog
 * around it.
 */
import { Consts } from '@/consts';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import Dialog from '@/ui/Dialog/Dialog.view';
import { KINDS, TYPES } from '@/fenwold/contribute/kinds';

/** A phone's first question: what is to be contributed? Triggers "choose" with the kind. */
export default class LauncherDialogView extends View {
  className() {
    return 'contribute-launcher';
  }

  events() {
    return { 'click [data-type]': 'onChoose' };
  }

  template() {
    // Of all the kinds, just "entity" depends on a right; the others are offered to everyone.
    const mayAddEntities = checkUserRight(Consts.MODULE_ONTO, Consts.RIGHT_ADD);
    const choices = TYPES.filter((type) => type !== 'entity' || mayAddEntities).map(
      (type) =>
        html`<button type="button" data-type="${type}">
          <i class="icon icon-${KINDS[type].icon}" aria-hidden="true"></i>
          ${t(`main:contribute.navigation.${type}`)}
        </button>`,
    );
    return html`${choices}`;
  }

  onChoose({ currentTarget }: JQuery.ClickEvent): void {
    // The kind is told before the dialog is asked to close, so listeners hear it first.
    this.trigger('choose', (currentTarget as HTMLElement).dataset.type);
    this.trigger('dialog:close');
  }

  /** Shows the view in its dialog. */
  open(): Dialog {
    const title = t('main:contribute.launcher.title');
    return new Dialog({ title, childView: this, cancelButton: false, confirmButton: false });
  }
}
