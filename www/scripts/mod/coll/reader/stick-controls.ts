/*
 * Switches the capture controls within one block between waiting, captured and removed. Elements
 * are looked up in the block at each use, and what is absent is skipped. Waiting changes inline
 * styles and hands back a function that undoes this; run it before showing the captured or removed
 * state, because it writes the former label and edit styles back over whatever stands there by
 * then.
 */
import { renewOwner } from '@classic/shell/owner';
import { rateBarIn } from '@classic/widget/rate-bar/rate-bar';
import type { Id } from '@/lib/mvc';
import { openCapturedDocument } from './open-document';

/** The controls by which one document of a reader is captured. Its block may lack any of them. */
export class StickControls {
  constructor(private readonly block: Element) {}

  get relevance(): string {
    return this.input?.value ?? '';
  }

  /** The answer puts everything back as it was. */
  showWaiting(): () => void {
    const { label, editBlock } = this;
    const [cursor, picture] = [this.find('map.cursor') ?? this.find('.cursor'), this.find('img.cursor')];
    // Read before wait(true) overwrites them: an edit block that had display "none" goes back to
    // "none", not into view.
    const [labelWas, editWas] = [label?.style.visibility ?? '', editBlock?.style.display ?? ''];
    const focused = this.find(':focus');
    const wait = (isWaiting: boolean) => {
      if (cursor && picture) {
        cursor.classList.toggle('wait_reader_button', isWaiting);
        picture.style.visibility = isWaiting ? 'hidden' : '';
      }
      label?.style.setProperty('visibility', isWaiting ? 'hidden' : labelWas);
      editBlock?.style.setProperty('display', isWaiting ? 'none' : editWas);
    };
    wait(true);
    return () => {
      wait(false);
      // Hiding the focused control can drop the focus to the body. It is given back just in that
      // case, so a user who has moved on is not pulled back.
      if (document.activeElement === document.body) focused?.focus();
    };
  }

  showCaptured(id: Id | undefined): void {
    const { editBlock } = this;
    this.showState(true);
    if (!editBlock || id === undefined) return;
    const open = (event: Event) => {
      if (!(event.target as Element).closest('.editNewsArticle')) return;
      // The button's own handler knows an older document, or none.
      event.stopPropagation();
      event.preventDefault();
      openCapturedDocument({ id_art: id });
    };
    // Capturing on the block runs this before the handlers of the button inside, so stopping the
    // event there keeps it from them. The signal takes the listener away when this owner ends.
    editBlock.addEventListener('click', open, { capture: true, signal: renewOwner(editBlock).signal });
  }

  showRemoved(initialImage: string | false): void {
    const { input } = this;
    const picture = this.find<HTMLImageElement>('.stick_reader img');
    this.showState(false);
    if (input) input.value = '0';
    // Without an image the bar and the picture stay as they are; the state and the input are
    // already reset by now.
    if (!initialImage) return;
    // Left alone, the bar would draw its former value again, or take votes for the refused document.
    rateBarIn(this.find('.stick_reader.rate-bar, .stick_reader .rate-bar'))?.showUncaptured();
    if (!picture) return;
    picture.setAttribute('src', initialImage);
    picture.style.opacity = '0.5';
  }

  private get input() {
    return this.find<HTMLInputElement>('.stick_reader input');
  }

  private get label() {
    return this.find('.stick_reader .stick_label');
  }

  private get editBlock() {
    return this.find('.stick_edit_button');
  }

  private showState(isCaptured: boolean): void {
    const { label, editBlock } = this;
    // Asked before the styles change, since a hidden element can no longer be found as the focused
    // one.
    const losesFocus = (isCaptured ? label : editBlock)?.contains(document.activeElement);
    label?.style.setProperty('visibility', isCaptured ? 'hidden' : '');
    editBlock?.style.setProperty('display', isCaptured ? '' : 'none');
    if (losesFocus)
      this.find(isCaptured ? '.editNewsArticle' : '.stick_reader :is(button, [tabindex])')?.focus();
  }

  private find<E extends HTMLElement>(selector: string): E | null {
    return this.block.querySelector<E>(selector);
  }
}
