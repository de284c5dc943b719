import type { AnyModel } from '@/lib/mvc';
import CheckBoxCell from './check-box-cell.view';
import { t } from '@/lib/i18n';

/** The check box of a row, which always shows: subclasses put an avatar beside it. */
export default class CheckAvatarCell<M extends AnyModel = AnyModel> extends CheckBoxCell<M> {
  modelEvents() {
    const { selectLabel } = this.constructor as typeof CheckBoxCell;
    return { [`selected:${selectLabel} deselected:${selectLabel}`]: 'showState' };
  }

  boxLabel() {
    return t('main:grid.select-row');
  }

  onCheck() {
    this.checkAction(this.box.checked, this.model);
  }

  showState() {
    if (this.isRendered()) this.box.checked = this.selection.has(this.model);
  }
}
