/*
 * Adds the class mat-list to its element; running it again changes nothing.
 */
import MdBaseBehavior from '@/ui/behaviors/MdBaseBehavior';

export default class MdList extends MdBaseBehavior {
  normalizeUiTemplate() {
    this.el.classList.add('mat-list');
  }
}
