/*
 * Makes the main part of a card pressable and reports presses on it as an event of the card. The
 * markup is completed at each render, while the click listener is added once, to the card's own
 * element, and so outlives content that is drawn again.
 */
import type { AnyCollection, AnyModel } from '@/lib/mvc';
import { makePressable } from '@/ui/core/press';
import MDCComponent from '@/ui/mdc-base/component';
import { addRipple } from '@/ui/mdc-ripple/index';

const STRINGS = { PRIMARY_INTERACTION_EVENT: 'MDCCard:PrimaryInteraction' } as const;
const PRIMARY_ACTION = '.mdc-card__primary-action';

/** A card. A press on its part "mdc-card__primary-action" emits `strings.PRIMARY_INTERACTION_EVENT`. */
export default class MDCCard<O extends object = object, M = AnyModel, C = AnyCollection> extends MDCComponent<
  O,
  M,
  C
> {
  get strings(): typeof STRINGS {
    return STRINGS;
  }

  normalizeUiTemplate() {
    this.el.classList.add('mdc-card');
    const action = this.el.querySelector<HTMLElement>(PRIMARY_ACTION);
    // The main part is optional; without it the card gets its class and clicks emit nothing.
    if (!action) return;
    addRipple(action);
    makePressable(action);
  }

  initialSyncWithDOM() {
    this.listen('click', ({ target }) => {
      // `closest` finds the part from anything inside it, such as a `<b>` in its text.
      if ((target as Element).closest(PRIMARY_ACTION)) this.emit(STRINGS.PRIMARY_INTERACTION_EVENT);
    });
  }
}
