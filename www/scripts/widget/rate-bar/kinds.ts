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

/** Its picture is one face; the others open over it. */
export class qivMoodRateBar extends qivRateBar {
  private chooser?: HTMLElement;
  private opening?: Owner;

  constructor(cfg: RateBarOptions) {
    super({ ...cfg, nbStates: 3, title: T('diff_doc_mood') });
  }

  display(): void {
    super.display();
    if (!this.editable || !this.picture || this.chooser) return;
    this.chooser = createNode(html`<span id="${this.id}_mood" class="mood_div" hidden></span>`);
    this.chooser.addEventListener('mouseleave', () => this.opening?.end());
    this.picture.after(this.chooser);
  }

  onOver(event: Event): void {
    const { chooser } = this;
    // A finger's press would open the faces, and then land on one of them.
    const isTouch = event.type !== 'click' && isTouchOnly();
    if (!chooser?.hidden || isTouch) return;
    if (!chooser.firstChild)
      chooser.append(...moodNames().map((name, state) => this.createFace(name, state)));
    const opening = (this.opening = new Owner(ownerOf(chooser).signal));
    const close = () => opening.end();
    chooser.hidden = false;
    opening.onEnd(openLayer({ element: chooser, onEscape: close, onPressOutside: close }));
    opening.onEnd(() => (chooser.hidden = true));
  }

  protected onPressArea(event: Event): void {
    this.onOver(event);
  }

  protected nameOf(state: number): string {
    return moodNames()[Math.max(state, 0)] ?? '';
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
    if (!byId(this.cfg.idContainer)?.querySelector('.relevance-average__menu > *')) this.display();
  }
}
