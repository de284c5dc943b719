/*
 * Completes the markup of a chip and turns clicks into bubbling events that a set around it can
 * act on. A click on the trailing icon reports that icon and, unless switched off, starts
 * `beginExit`, which reports the removal after a fade; a click elsewhere reports an interaction.
 * The chip neither selects itself on a press nor leaves the document by itself: that is up to
 * those who listen.
 */
import type { AnyCollection, AnyModel } from '@/lib/mvc';
import { nameDeleteIcon } from '@/ui/Chip/delete-icon';
import { div } from '@/ui/core/div';
import { makePressable } from '@/ui/core/press';
import MDCComponent from '@/ui/mdc-base/component';
import { addRipple } from '@/ui/mdc-ripple/index';

const STRINGS = {
  INTERACTION_EVENT: 'MDCChip:interaction',
  SELECTION_EVENT: 'MDCChip:selection',
  TRAILING_ICON_INTERACTION_EVENT: 'MDCChip:trailingIconInteraction',
  REMOVAL_EVENT: 'MDCChip:removal',
} as const;

/** What the events of a chip bring. */
export interface ChipDetail {
  chipId: string;
  view: MDCChip;
  selected?: boolean;
  root?: HTMLElement;
}

const SELECTED = 'mdc-chip--selected';
const TRAILING_ICON = 'mdc-chip__icon--trailing';
const BESIDE_TEXT = `.${TRAILING_ICON}, .mdc-chip__icon--leading, .mdc-chip__checkmark`;
const EXIT_TIME = 120;

const checkmark = document.createElement('template');
checkmark.innerHTML = [
  '<div class="mdc-chip__checkmark"><svg class="mdc-chip__checkmark-svg" viewBox="-2 -3 30 30">',
  '<path class="mdc-chip__checkmark-path" fill="none" stroke="black" d="M1.73,12.91 8.1,19.28 22.79,4.59"/>',
  '</svg></div>',
].join('');

let count = 0;

/**
 * A chip that can be pressed, chosen and, by its trailing icon, removed. Each event of `strings` bubbles with the
 * chip in its detail.
 */
export default class MDCChip<O extends object = object, M = AnyModel, C = AnyCollection> extends MDCComponent<
  O,
  M,
  C
> {
  static readonly strings = STRINGS;
  /**
   * Only declared, because an element that came with its content is set up inside the base
   * constructor; a real field could reset the id afterwards.
   */
  declare chipId: string;
  declare private removesItself: boolean;

  preinitialize() {
    this.removesItself = true;
  }

  get strings(): typeof STRINGS {
    return STRINGS;
  }

  normalizeUiTemplate() {
    const { el } = this;
    el.classList.add('mdc-chip');
    let text = this.textElement();
    if (!text) {
      const isText = (node: Node) => !(node instanceof Element && node.matches(BESIDE_TEXT));
      // Without a marked text element, all children except the icons and the checkmark go into a
      // new one. `lithium` followed by a trailing icon becomes a div with `lithium`, then the
      // icon.
      text = div('', ...[...el.childNodes].filter(isText));
      const icon = this.trailingIcon();
      if (icon) icon.before(text);
      else el.append(text);
    }
    text.classList.add('mdc-chip__text');
    // Markup from an earlier run may have its checkmark already. The template's content is cloned,
    // since inserting it directly would leave nothing for the next chip.
    if (!el.querySelector('.mdc-chip__checkmark')) el.prepend(checkmark.content.cloneNode(true));
    const icon = this.trailingIcon();
    if (icon) nameDeleteIcon(icon);
    makePressable(el);
  }

  initialSyncWithDOM() {
    // The element's own id wins; otherwise the counter shared by all chips gives `mdc-chip-0`,
    // `mdc-chip-1` and so on.
    this.chipId = this.el.id || `mdc-chip-${count++}`;
    addRipple(this.el);
    this.listen('click', (event) => {
      // Elements around the chip get its own events in place of the bubbling click.
      event.stopPropagation();
      if (this.trailingIcon()?.contains(event.target as Element)) this.pressTrailingIcon();
      else this.report(STRINGS.INTERACTION_EVENT);
    });
  }

  isSelected(): boolean {
    return this.el.classList.contains(SELECTED);
  }

  setSelected(selected: boolean): void {
    // An unchanged state reports nothing, so a choice set can call this on all its chips and just
    // those that change emit.
    if (selected === this.isSelected()) return;
    this.el.classList.toggle(SELECTED, selected);
    this.el.setAttribute('aria-pressed', String(selected));
    this.report(STRINGS.SELECTION_EVENT, { selected });
  }

  getShouldRemoveOnTrailingIconClick(): boolean {
    return this.removesItself;
  }

  setShouldRemoveOnTrailingIconClick(remove: boolean): void {
    this.removesItself = remove;
  }

  /** Fades the chip out, and then reports its removal. */
  beginExit(): void {
    this.el.classList.add('mdc-chip--exit');
    setTimeout(() => {
      // The chip may have been destroyed during the fade, and then there is nothing left to
      // report.
      if (!this.isDestroyed()) this.report(STRINGS.REMOVAL_EVENT, { root: this.el });
    }, EXIT_TIME);
  }

  updateText(text: string): void {
    // Needs a chip that has been rendered, as `normalizeUiTemplate` makes or marks the text
    // element.
    this.textElement()!.textContent = text;
  }

  private pressTrailingIcon(): void {
    this.report(STRINGS.TRAILING_ICON_INTERACTION_EVENT);
    if (this.removesItself) this.beginExit();
  }

  private report(event: string, detail?: Partial<ChipDetail>): void {
    this.emit(event, { chipId: this.chipId, ...detail }, true);
  }

  private textElement(): HTMLElement | null {
    return this.el.querySelector('[zelk-chip-text], .mdc-chip__text');
  }

  private trailingIcon(): HTMLElement | null {
    // Looks at direct children alone, so an icon deeper within the text doesn't count as the one
    // that removes the chip.
    return this.el.querySelector(`:scope > .${TRAILING_ICON}`);
  }
}
