/*
 * Lists what is said in a video, highlights the line that is heard and lets a press on a line move
 * the player. Views talk to the player solely over the event bus: its time comes in, and a place
 * to go or a wish for the other language goes out. The panel doesn't change its language itself;
 * the viewer answers by showing a new panel with other lines.
 */
import PanelView, { type PanelOptions } from '@/corvex/components/viewer-panel/panel.view';
import type Attachment from '@/corvex/models/attachment.model';
import { duration } from '@/lib/helpers/duration';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, type Collection, type MnObject, type Model } from '@/lib/mvc';
import { ZELKItem } from '@/ui/zelk/components/item/ZELKItem';
import type { Subtitle } from './subtitles';

type Line = Model<Subtitle>;

/** A place in the video as its player writes it. */
function placeOf(seconds: number): string {
  // The hours appear once there are some: 75 seconds give 01:15, and 3675 give 01:01:15.
  const time = duration(seconds * 1000);
  return time.format(time.hours() ? 'HH:mm:ss' : 'mm:ss');
}

/** What somebody says; a press leads there in the video. */
export class VideoViewerSubtitleItem extends ZELKItem<{ eventBus: MnObject }, Line> {
  className() {
    return 'video-viewer-subtitle';
  }

  data() {
    return { clickable: true };
  }

  template() {
    const { startTime, spk, spkClass, content } = this.model.attributes;
    return html`<time>${placeOf(startTime)}</time>
      <span class="video-viewer-subtitle__spk ${spkClass}">${spk}</span>
      <span class="video-viewer-subtitle__text" dir="auto">${content}</span>`;
  }

  onClick() {
    // The start is in seconds already, as the player wants it.
    this.options.eventBus.trigger('video:goTo', this.model.get('startTime'));
  }
}

/** Everything that is said, with the line that is heard now. */
export class VideoViewerSubtitlesSet extends CollectionView<
  { eventBus: MnObject },
  unknown,
  Collection<Line>,
  VideoViewerSubtitleItem
> {
  static childView = VideoViewerSubtitleItem;
  /**
   * The line that has the highlight, kept so that it can be taken away without a search through
   * the others.
   */
  declare private current?: VideoViewerSubtitleItem;

  className() {
    return 'video-viewer-subtitles';
  }

  childViewOptions() {
    return { eventBus: this.options.eventBus };
  }

  initialize({ eventBus }: { eventBus: MnObject }) {
    this.listenTo(eventBus, 'current:time:change', this.follow);
  }

  private follow(time: number): void {
    // Takes the first line whose span holds the time, with the end left out, so that at 5 a line
    // from 5 to 9 follows one from 0 to 5. In a pause between lines nothing is found, and the
    // highlight goes away.
    const line = this.children.find(({ model }) => {
      const { startTime, endTime } = model.attributes;
      return startTime <= time && time < endTime;
    });
    // The player reports its time many times during one line. Without this, each report would
    // scroll the list back to the line while the reader looks elsewhere.
    if (line === this.current) return;
    this.current?.el.classList.remove('highlight');
    this.current = line;
    line?.el.classList.add('highlight');
    line?.el.scrollIntoView({ block: 'nearest' });
  }
}

interface SubtitlesOptions extends PanelOptions {
  eventBus: MnObject;
  /**
   * Tells which language the given lines are in; the panel needs it just for the button's label.
   */
  currentLangIsDefault: boolean;
}

/** What is said in a video, in its own language or translated. */
export default class VideoViewerSubtitles extends PanelView<SubtitlesOptions, Attachment, Collection<Line>> {
  className() {
    return `${super.className()} ${this.hasTranslation() ? 'video-viewer-panel--with-footer' : ''}`;
  }

  regions() {
    return { lines: '.js-lines' };
  }

  titleKey() {
    return 'main:document-viewer.video-list.subtitles-title';
  }

  drawContent() {
    // The button names the language that it leads to, not the one that is shown.
    const other = this.options.currentLangIsDefault ? 'translated' : 'default';
    return html`<div class="js-lines"></div>
      ${
        this.hasTranslation() &&
        html`<footer class="video-viewer-panel__footer">
          <button mdc-button class="mdc-button--outlined" on-click="toggleLanguage">
            <i class="icon-language"></i> ${t(`main:document-viewer.video-list.toggle-lang-${other}`)}
          </button>
        </footer>`
      }`;
  }

  onRender() {
    const { eventBus } = this.options;
    this.showChildView('lines', new VideoViewerSubtitlesSet({ collection: this.collection, eventBus }));
  }

  toggleLanguage(): void {
    this.options.eventBus.trigger('video:subtitles:lang:toggle');
  }

  private hasTranslation(): boolean {
    // With a single recognised text there is nothing to switch to, so the footer and its class are
    // left out.
    return (this.options.model?.getSpeechToTextAttachments().length ?? 0) > 1;
  }
}
