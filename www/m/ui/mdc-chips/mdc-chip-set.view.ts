import type { AnyCollection, AnyModel } from '@/lib/mvc';
import { holdFocus } from '@/ui/Chip/delete-icon';
import { MDCCollectionComponent } from '@/ui/mdc-base/component';
import MDCChip, { type ChipDetail } from './mdc-chip.view';

/**
 * Lists one chip for each model. With the class "mdc-chip-set--filter" a press chooses a chip or lets it go; with
 * "mdc-chip-set--choice" it chooses one in place of the others.
 */
export default class MDCChipSet<
  O extends object = object,
  M = AnyModel,
  C = AnyCollection,
  V extends MDCChip = MDCChip,
> extends MDCCollectionComponent<O, M, C, V> {
  normalizeUiTemplate() {
    this.el.classList.add('mdc-chip-set');
  }

  initialSyncWithDOM() {
    this.follow(MDCChip.strings.INTERACTION_EVENT, (chip) => {
      if (this.el.matches('.mdc-chip-set--filter')) chip.setSelected(!chip.isSelected());
      else if (this.el.matches('.mdc-chip-set--choice')) {
        for (const other of this.children.toArray()) other.setSelected(other === chip);
      }
    });
    this.follow(MDCChip.strings.REMOVAL_EVENT, (chip) => {
      const passFocus = holdFocus(chip.el);
      // After the chip's own listeners: they still need it.
      chip.once(MDCChip.strings.REMOVAL_EVENT, () => {
        if (!chip.isDestroyed()) this.removeChildView(chip);
        passFocus();
      });
    });
  }

  onAddChild(_set: this, chip: V) {
    if (this.el.matches('.mdc-chip-set--filter, .mdc-chip-set--choice')) {
      chip.el.setAttribute('aria-pressed', String(chip.isSelected()));
    }
  }

  selectedChips(): V[] {
    return this.children.filter((chip) => chip.isSelected());
  }

  private follow(event: string, answer: (chip: V) => void): void {
    this.el.addEventListener(event, (report) => {
      const { view } = (report as CustomEvent<ChipDetail>).detail;
      const chip = this.children.findByCid(view.cid);
      if (chip) answer(chip);
    });
  }
}
