/*
 * Draws one filter as a chip and reports on diffChannel what the user does with it. A press goes
 * to the model's own handler if it has one. Removal, by the kit's event or by key, ends in
 * onRemoval, which destroys the model and tells the controller. A label changed from outside is
 * written into the chip in place.
 */
import { Consts } from '@/consts';
import { html } from '@/lib/html';
import { diffChannel } from '@/message-channels';
import MDCChip from '@/ui/mdc-chips/mdc-chip.view';
import type { Chip, ChipEvent } from '@/fenwold/korvane/components/diff-chips-selector/chip-types';

/** One filter of the search. */
export default class RefineChipView extends MDCChip<object, Chip> {
  className() {
    return 'filter-refine-chip';
  }

  modelEvents() {
    return { 'change:label': 'onChangeLabel' };
  }

  template() {
    const { icon, iconClasses, label } = this.model.attributes;
    return html`${icon && html`<i class="mdc-chip__icon--leading icon-${icon} ${iconClasses}" aria-hidden="true"></i>`}
      <span class="mdc-chip__text">${label}</span>
      <i class="mdc-chip__icon--trailing icon-cancel-circle"></i>`;
  }

  initialSyncWithDOM() {
    super.initialSyncWithDOM();
    // Only false hides a chip; a filter without the field is shown.
    this.el.hidden = this.model.get('visible') === false;
    this.listen(this.strings.INTERACTION_EVENT, (event) => this.onPress(event as ChipEvent));
    this.listen('keydown', (event) => this.onKey(event as KeyboardEvent));
    this.once(this.strings.REMOVAL_EVENT, () => this.onRemoval());
  }

  onChangeLabel(): void {
    this.updateText(this.model.get('label') ?? '');
    diffChannel.trigger(Consts.MS_FILTER_EDIT, this.model);
  }

  private onPress(event: ChipEvent): void {
    const { onChipInteraction, type } = this.model.attributes;
    if (onChipInteraction) onChipInteraction(event);
    else diffChannel.trigger(Consts.MS_FILTER_INTERACTION, type);
  }

  /** Further up, the same key would delete the selected documents. */
  private onKey(event: KeyboardEvent): void {
    if (event.key !== 'Delete' && event.key !== 'Backspace') return;
    event.stopPropagation();
    // The neighbours are looked up while the chip still stands among them. Of three chips,
    // removing the second focuses the third, and removing the third focuses the second; a lone
    // chip has no neighbour to focus.
    const shown = [...this.el.parentElement!.querySelectorAll<HTMLElement>('.mdc-chip:not([hidden])')];
    const index = shown.indexOf(this.el);
    (shown[index + 1] ?? shown[index - 1])?.focus();
    this.onRemoval();
  }

  private onRemoval(): void {
    const { model } = this;
    void model.destroy();
    // The controller gets a copy of the attributes, not the model that is being destroyed.
    diffChannel.trigger('controller:removeSearchFilter', { ...model.attributes });
  }
}
