/*
 * Shows the faces that were found in a video and links them with the player over the event bus.
 * The panel loads the file into a collection that starts empty, and the list inside draws a card
 * for each face when it arrives. The player's time comes in over the bus and marks the cards; a
 * press on a card sends a time back. The bus speaks in seconds and the file in milliseconds, so
 * both directions convert.
 */
import PanelView, { type PanelOptions } from '@/corvex/components/viewer-panel/panel.view';
import type Attachment from '@/corvex/models/attachment.model';
import { html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, CollectionView, View, type Id, type MnObject, type Model } from '@/lib/mvc';
import { makePressable } from '@/ui/core/press';
import { loadFile } from './load-file';

/** Somebody who is seen in a video. Times are in milliseconds. */
interface Face {
  id: Id;
  src: string;
  start: number;
  end: number;
}

const ACTIVE = 'video-viewer-face-card--active';

class FaceCard extends View<{ eventBus: MnObject }, Model<Face>> {
  className() {
    return 'video-viewer-face-card';
  }

  events() {
    return { click: 'goThere' };
  }

  template() {
    const { id, src } = this.model.attributes;
    return html`<img src="${safeUrl(src)}" alt="#${String(id)}" />`;
  }

  onRender() {
    makePressable(this.el);
  }

  goThere(): void {
    const start = this.model.get('start');
    // The player counts in seconds: a start of 2000 goes out as 2.
    if (start) this.options.eventBus.trigger('video:goTo', start / 1000);
  }
}

/** Everybody who is seen in a video; those who are seen now stand out. */
export class FacesCollectionView extends CollectionView<
  { eventBus: MnObject },
  unknown,
  Collection<Model<Face>>,
  FaceCard
> {
  static childView = FaceCard;

  className() {
    return 'video-viewer-faces';
  }

  childViewOptions() {
    return { eventBus: this.options.eventBus };
  }

  initialize({ eventBus }: { eventBus: MnObject }) {
    this.listenTo(eventBus, 'current:time:change', this.follow);
  }

  /**
   * Runs with each time that the player reports. Several cards can stand out at once, as faces may
   * overlap.
   */
  private follow(time: number): void {
    for (const card of this.children.toArray()) {
      const { start, end } = card.model.attributes;
      // The start counts and the end doesn't: a face from 2000 to 4000 stands out at 2 s but no
      // longer at 4 s.
      card.el.classList.toggle(ACTIVE, start <= time * 1000 && time * 1000 < end);
    }
  }
}

interface FacesOptions extends PanelOptions {
  eventBus: MnObject;
  facesAttachment?: Attachment;
}

export default class FacesPanel extends PanelView<FacesOptions, unknown, Collection<Model<Face>>> {
  regions() {
    return { faces: '.js-faces' };
  }

  initialize({ facesAttachment }: FacesOptions) {
    // Made before the file is asked for, so that onRender can hand it to the list, which fills on
    // the later reset. If loading fails, the panel stays empty.
    this.collection = new Collection<Model<Face>>();
    if (facesAttachment) this.load(facesAttachment).catch(console.error);
  }

  titleKey() {
    return 'main:document-viewer.video-list.faces-title';
  }

  drawContent() {
    return html`<div class="js-faces" aria-label="${t(this.titleKey())}"></div>`;
  }

  onRender() {
    const { eventBus } = this.options;
    this.showChildView('faces', new FacesCollectionView({ collection: this.collection, eventBus }));
  }

  private async load(file: Attachment): Promise<void> {
    const { faces } = await loadFile<{ faces?: Face[] }>(file.get('downloadUrl'));
    // The reader may have switched to another panel while the file was loading.
    if (!this.isDestroyed()) this.collection.reset(faces);
  }
}
