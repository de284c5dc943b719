/*
 * Gathers what a subclass's template writes into one row and turns clicks on the navigation part
 * into an event. The bar closes nothing itself; whoever listens decides what leaving means.
 */
import type { AnyCollection, AnyModel } from '@/lib/mvc';
import { div } from '@/ui/core/div';
import MDCComponent from '@/ui/mdc-base/component';

const STRINGS = { NAVIGATION_EVENT: 'MDCTopAppBar:nav' } as const;

/**
 * The bar at the top of a full-screen view. A press on its part "mdc-top-app-bar__navigation-icon" emits
 * `strings.NAVIGATION_EVENT`.
 */
export default class MDCTopAppBar<
  O extends object = object,
  M = AnyModel,
  C = AnyCollection,
> extends MDCComponent<O, M, C> {
  tagName() {
    return 'header';
  }

  get strings(): typeof STRINGS {
    return STRINGS;
  }

  normalizeUiTemplate() {
    const { el } = this;
    el.classList.add('mdc-top-app-bar');
    // A row that is already there is kept, so a second render does not wrap it in another.
    if (!el.querySelector('.mdc-top-app-bar__row')) {
      el.append(div('mdc-top-app-bar__row', ...el.childNodes));
    }
  }

  initialSyncWithDOM() {
    this.listen('click', ({ target }) => {
      // The target is the innermost element pressed, often the icon inside the button, so its
      // ancestors are searched too.
      if ((target as Element).closest('.mdc-top-app-bar__navigation-icon')) {
        this.emit(STRINGS.NAVIGATION_EVENT, {}, true);
      }
    });
  }
}
