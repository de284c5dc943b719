/*
 * Keeps a button inside a scrolled element, or in the body when the whole page scrolls, and shows
 * it by the direction of the last move. Each scroll event leads to an update, which compares the
 * new position with the stored one and then stores it.
 */
import { t } from '@/lib/i18n';
import { $, MnObject } from '@/lib/mvc';
import IconButton from '@/ui/Button/IconButton.view';
import { div } from '@/ui/core/div';
import FontIcon from '@/ui/Icon/FontIcon.view';

export interface ScrollTopOptions {
  /** What is scrolled, and gets the button. */
  scrollableContainer?: JQuery;
  /** The whole page is scrolled. */
  windowScroll?: boolean;
}

/** As near to the top, nobody needs a button to get there. */
const NEAR = 500;
const DURATION = 300;

/** A button that leads back to the top of something long, while the user scrolls up. */
export default class ScrollTop extends MnObject<ScrollTopOptions> {
  declare private scrolled: Element;
  declare private wrapper: HTMLElement;
  declare private position: number;
  declare private button: IconButton;

  initialize({ scrollableContainer, windowScroll }: ScrollTopOptions) {
    // Without windowScroll, a container with at least one element must be given.
    this.scrolled = windowScroll ? document.documentElement : scrollableContainer![0]!;
    this.position = 0;
    this.button = new IconButton({
      icon: new FontIcon({ iconName: 'angle-up' }),
      title: t('main:scrollTop.label'),
      onClick: () => this.scrollToTop(),
    }).render();
    this.wrapper = div('scrollable_scrollTopButtonContainer', this.button.el);
    if (windowScroll) this.wrapper.classList.add('scrollable_scrollTopButtonContainer--window');
    (windowScroll ? document.body : this.scrolled).append(this.wrapper);

    const listening = new AbortController();
    const target = windowScroll ? window : this.scrolled;
    target.addEventListener('scroll', () => this.update(), { passive: true, signal: listening.signal });
    this.once('destroy', () => listening.abort());
    this.update();
  }

  onDestroy() {
    this.button.destroy();
    this.wrapper.remove();
  }

  private update(): void {
    const { scrollTop } = this.scrolled;
    // An event without a move tells no direction. Without this line, a second event at 800 would
    // hide the button, since 800 is not less than 800.
    if (scrollTop === this.position) return;
    // From 900 to 800 it shows; from 600 to 500 it hides, since 500 is not above the limit.
    const isWanted = scrollTop > NEAR && scrollTop < this.position;
    this.wrapper.classList.toggle('scrollable_scrollTopButtonContainer--shown', isWanted);
    this.position = scrollTop;
  }

  private scrollToTop(): void {
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
    $(this.scrolled).animate({ scrollTop: 0 }, isCalm ? 0 : DURATION);
  }
}
