import { T } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import { Owner, ownerOf } from '@classic/shell/owner';
import { html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import { isTouchOnly } from '@/lib/screen';
import { openLayer } from '@/ui/core/layers';
import { qivRateBar, UNSET, type Choice, type RateBarOptions } from './rate-bar';

const loadCells = lazy(() => import('@classic/mod/diff/list-cells'));

export class qivRelevanceRateBar extends qivRateBar {
  constructor(cfg: RateBarOptions) {
    super({ ...cfg, nbStates: 3, title: T('diff_relevance') });
  }
}

export class qivTruthRateBar extends qivRateBar {
  constructor(cfg: RateBarOptions) {
    super({ ...cfg, nbStates: 4, title: T('diff_truth') });
  }
}

const moodNames = () => [
  T('diff_mood_undetermined'),
  T('diff_mood_positive'),
  T('diff_mood_neutral'),
  T('diff_mood_negative'),
];

/** In milliseconds: who presses the picture that soon after the faces opened over it hasn't seen them. */
const UNSEEN = 700;

/** Its picture is one face; the others open over it. */
export class qivMoodRateBar extends qivRateBar {
  private chooser?: HTMLElement;
  private opening?: Owner;
  private openedAt = 0;
  /** The faces have closed under the pointer, which doesn't open them again by resting there. */
  private isDone = false;

  constructor(cfg: RateBarOptions) {
    super({ ...cfg, nbStates: 3, title: T('diff_doc_mood') });
  }

  display(): void {
    super.display();
    if (!this.editable || !this.picture || this.chooser) return;
    this.chooser = createNode(html`<span id="${this.id}_mood" class="mood_div" hidden></span>`);
    this.picture.after(this.chooser);
    // Of all of the bar: a quick pointer is gone before it has entered the faces.
    this.picture.parentElement?.addEventListener('pointerleave', ({ pointerType }) => {
      if (pointerType !== 'mouse') return;
      this.opening?.end();
      this.isDone = false;
    });
  }

  onOver(event: Event): void {
    const { chooser } = this;
    // A finger's press would open the faces, and then land on one of them.
    const isRefused = event.type !== 'click' && (this.isDone || isTouchOnly());
    if (!chooser?.hidden || isRefused) return;
    if (!chooser.firstChild)
      chooser.append(...moodNames().map((name, state) => this.createFace(name, state)));
    const opening = (this.opening = new Owner(ownerOf(chooser).signal));
    const close = () => opening.end();
    chooser.hidden = false;
    this.openedAt = event.timeStamp;
    opening.onEnd(openLayer({ element: chooser, onEscape: close, onPressOutside: close }));
    opening.onEnd(() => {
      chooser.hidden = true;
      this.isDone = true;
    });
  }

  protected onPressArea(event: Event): void {
    this.onOver(event);
  }

  protected nameOf(state: number): string {
    return moodNames()[Math.max(state, 0)] ?? '';
  }

  /** Whether a press on a face was meant for the picture below it, to open the faces. */
  private isForPicture({ clientX, timeStamp }: MouseEvent): boolean {
    const { left, right } = this.picture!.getBoundingClientRect();
    if (clientX < left || clientX > right || timeStamp - this.openedAt > UNSEEN) return false;
    // The second press of a double click isn't meant for the face either.
    this.openedAt = timeStamp;
    return true;
  }

  private createFace(name: string, state: number): Choice {
    const face = createNode<HTMLImageElement>(
      html`<img
        id="${this.id}_img_${state}"
        class="moodSmiley"
        src="${this.pictureOf(state)}"
        alt="${state}"
        title="${name}"
      />`,
    );
    face.addEventListener('click', (event) => {
      if (this.isForPicture(event)) return;
      this.opening?.end();
      this.pick(event, face);
    });
    return face;
  }
}

/** Hands its place to the view in which readers vote. */
export class qivRelevanceVoteRateBar extends qivRateBar {
  display(): void {
    const { idContainer, capitalizedId = false } = this.cfg;
    const container = this.claimContainer();
    const average = this.value < 0 ? null : this.value;
    loadCells()
      .then(({ setRelevanceVoteItem }) => {
        if (container?.isConnected)
          setRelevanceVoteItem(idContainer, this.id, capitalizedId, average, this.capitalized);
      })
      .catch(console.warn);
  }

  showUncaptured(): void {
    this.cfg.capitalizedId = false;
    Object.assign(this, { value: UNSET, capitalized: false });
    this.display();
  }

  /** The view shows a vote that was cast in its own menu, which stays open. */
  setValue(value: number): void {
    Object.assign(this, { value, capitalized: true });
    // An open menu lies over the page, and leaves a mark in its place.
    const place = byId(this.cfg.idContainer)?.querySelector('.relevance-average__menu');
    if (!(place?.firstChild instanceof Comment)) this.display();
  }
}
