/*
 * Plays a video and fills the space beside it with one panel at a time: subtitles, faces or camera
 * data. A private event bus joins them: the player's time goes out to the panels, and their wishes
 * to jump, close or change the language come back. Opening a panel runs through show and ends in
 * showPanel, which keeps the buttons in step. Subtitles take a detour through loading, so they
 * appear later than the other two.
 */
import type Attachment from '@/corvex/models/attachment.model';
import { handOverFile } from '@/lib/helpers/helpers-files';
import { html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, MnObject, Model, View, type AnyView } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { iconButton, type ButtonAttributes } from '@/ui/core/icon-button';
import MetaView from '@/corvex/components/exif-data-viewer/exif-data-viewer.view';
import FacesPanel from './faces.view';
import { loadFile } from './load-file';
import { toSubtitles, type SpeechFile, type Subtitle } from './subtitles';
import VideoViewerSubtitles from './video-viewer-subtitles.view';

type PanelName = 'subtitles' | 'faces' | 'meta';

/**
 * The order of the buttons. Which panel opens first is decided by another order, in onRender.
 */
const PANELS = [
  { name: 'faces', icon: 'face-recognition' },
  { name: 'meta', icon: 'information' },
  { name: 'subtitles', icon: 'subtitles-1' },
] as const;

const text = (name: string) => t(`main:document-viewer.video-list.${name}`);

/** Plays a video; beside it stands what is said in it, who is seen, or what the camera wrote. */
export default class VideoViewer extends View<object, Attachment> {
  /**
   * Declared without a value, as the other fields are, so that no field definition can overwrite
   * what preinitialize and initialize have set while the parent's constructor runs.
   */
  declare private eventBus: MnObject;
  declare private facesAttachment?: Attachment;
  declare private currentLangIsDefault: boolean;
  /** What is said, in the video's own language (true) and translated. */
  declare private speech: Map<boolean, SpeechFile>;
  /**
   * Keeps its name when the aside is closed; toggleAside looks at both before it marks a button.
   */
  declare private openPanel?: PanelName;

  preinitialize() {
    this.eventBus = new MnObject();
    this.currentLangIsDefault = true;
    this.speech = new Map();
  }

  initialize() {
    // Looked up before the first drawing, because hasPanel relies on it to decide whether the
    // faces get a button.
    this.facesAttachment = this.model
      .get('slaveAttachments')
      .find((file) => file.get('meta')?.type === 'faces');
    this.listenTo(this.eventBus, {
      'video:goTo': (time: number) => (this.video().currentTime = time),
      'video:aside:close': () => this.toggleAside(false),
      'video:subtitles:lang:toggle': () => this.loadAndShow(!this.currentLangIsDefault),
    });
  }

  className() {
    return 'video-viewer';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { aside: '.video-viewer__aside' };
  }

  events() {
    return { 'click [data-panel]': 'onClickPanel' };
  }

  template() {
    const label = t('main:document-viewer.video-viewer.toggle-full-screen');
    const snapshot = text('take-snapshot');
    // A panel with nothing to show gets no button, and without any panel the separator goes too.
    const panels = PANELS.filter(({ name }) => this.hasPanel(name));
    const button = (icon: string, title: string, attributes: ButtonAttributes) =>
      iconButton(`icon-${icon}`, title, { 'mdc-icon-button': true, ...attributes });
    return html`<div class="video-viewer__main">
        <video controls autoplay playsinline name="${this.model.get('name')}">
          <source src="${safeUrl(this.model.get('viewUrl'))}" type="video/mp4" />
        </video>
        <div class="video-viewer__actions">
          ${button('resize-full', label, { class: 'video-viewer__maximize', 'on-click': 'toggleFullScreen' })}
          ${button('resize-small', label, { class: 'video-viewer__minimize', 'on-click': 'toggleFullScreen' })}
          ${button('screenshot', snapshot, { 'on-click': 'takeSnapshot' })}
          ${panels.length > 0 && html`<span class="video-viewer__separator"></span>`}
          ${panels.map(({ name, icon }) =>
            button(icon, text(`${name}-title`), { class: 'video-viewer__action', 'data-panel': name }),
          )}
        </div>
      </div>
      <aside class="video-viewer__aside hidden"></aside>`;
  }

  onRender() {
    // Passes the time on in seconds; the faces panel converts it for itself.
    this.video().addEventListener('timeupdate', () =>
      this.eventBus.trigger('current:time:change', this.video().currentTime),
    );
    // Subtitles come first here, though their button is the last. If nothing is found, the aside
    // stays hidden as the template made it.
    const first = (['subtitles', 'faces', 'meta'] as const).find((name) => this.hasPanel(name));
    this.el.classList.toggle('video-viewer--has-side-panel', first !== undefined);
    if (first) this.show(first);
  }

  onBeforeDestroy() {
    // Has to happen while the element still holds the video. The bus belongs to this viewer and
    // ends with it.
    this.video().pause();
    this.eventBus.destroy();
  }

  toggleFullScreen(): void {
    // The dialog around the viewer listens for this and changes its own class.
    this.triggerMethod('video:dialog:toggle:fullscreen');
  }

  // Beside the video

  onClickPanel({ currentTarget }: JQuery.ClickEvent): void {
    // The name was written by the template from PANELS, so the cast holds.
    this.show((currentTarget as HTMLElement).dataset.panel as PanelName);
  }

  displayMeta(): void {
    const { eventBus } = this;
    const { meta } = this.model.attributes;
    if (this.hasPanel('meta')) this.showPanel('meta', new MetaView({ data: meta?.exif, eventBus }));
  }

  /** What is said in the video's own language, or its translation; false where there is none. */
  async loadSubtitlesFile(defaultLang = true): Promise<SpeechFile | false> {
    // Files already read are kept by language, so switching back needs no search or request. A
    // failed load isn't kept, and the next press can try again.
    const known = this.speech.get(defaultLang);
    if (known) return known;
    const attachment = this.model.get('slaveAttachments').find((file) => {
      const { type, default_lang: isDefault } = file.get('meta') ?? {};
      // A text without the mark default_lang counts as a translation, as Boolean turns undefined
      // into false.
      return type === 'speech_to_text' && Boolean(isDefault) === defaultLang;
    });
    if (!attachment) return false;
    const file = await loadFile<SpeechFile>(attachment.get('downloadUrl'));
    this.speech.set(defaultLang, file);
    return file;
  }

  convertMediaSpeechToSubtitles(file: SpeechFile): Collection<Model<Subtitle>> {
    return new Collection(toSubtitles(file).map((subtitle) => new Model<Subtitle>(subtitle)));
  }

  showSubtitles(file: SpeechFile | false | null | undefined, currentLangIsDefault: boolean): void {
    // Without a file the panel that is open stays as it is. The viewer may also have been closed
    // while the file was loading.
    if (!file || this.isDestroyed()) return;
    const { eventBus, model } = this;
    const collection = this.convertMediaSpeechToSubtitles(file);
    this.showPanel(
      'subtitles',
      new VideoViewerSubtitles({ collection, currentLangIsDefault, eventBus, model }),
    );
  }

  private hasPanel(name: PanelName): boolean {
    // One text in either language is enough for the button; switching needs two.
    if (name === 'subtitles') return this.model.getSpeechToTextAttachments().length > 0;
    if (name === 'faces') return this.facesAttachment !== undefined;
    return Object.keys(this.model.get('meta')?.exif ?? {}).length > 0;
  }

  private show(name: PanelName): void {
    const { eventBus, facesAttachment } = this;
    if (name === 'subtitles') this.loadAndShow(this.currentLangIsDefault);
    else if (name === 'faces') this.showPanel('faces', new FacesPanel({ facesAttachment, eventBus }));
    else this.displayMeta();
  }

  private loadAndShow(isDefault: boolean): void {
    const load = async () => {
      const file = await this.loadSubtitlesFile(isDefault);
      // Set just when a file was found. After a failure the flag still names the language on show,
      // so the next press on the switch asks for the same other one again.
      if (file) this.currentLangIsDefault = isDefault;
      this.showSubtitles(file, isDefault);
    };
    void SnackBarModule().attempt(load, text('subtitles-failed'));
  }

  private showPanel(name: PanelName, panel: AnyView): void {
    // Must be set before toggleAside, which marks the button of this name.
    this.openPanel = name;
    this.showChildView('aside', panel);
    this.toggleAside(true);
  }

  private toggleAside(isShown: boolean): void {
    this.getRegion('aside').el.classList.toggle('hidden', !isShown);
    for (const button of this.el.querySelectorAll<HTMLElement>('[data-panel]')) {
      // Closing passes false, so no button stays marked although openPanel still has a name.
      // Opening faces marks the faces button and clears the others.
      const isActive = isShown && button.dataset.panel === this.openPanel;
      button.classList.toggle('video-viewer__action--active', isActive);
      button.ariaPressed = String(isActive);
    }
  }

  // The picture of a moment

  async takeSnapshot(): Promise<void> {
    const video = this.video();
    const canvas = document.createElement('canvas');
    // Uses the video's own size, not the size on the page, so the picture keeps its full detail.
    // Before the size is known both are 0, toBlob gives null, and the error below leads to the
    // warning.
    Object.assign(canvas, { width: video.videoWidth, height: video.videoHeight });
    try {
      canvas.getContext('2d')!.drawImage(video, 0, 0);
      // toBlob answers by a callback; the promise lets its failure reach the same catch as the
      // rest.
      const picture = await new Promise<Blob | null>((done) => canvas.toBlob(done));
      if (!picture) throw new Error('The video has no picture');
      // At 12.7 seconds a video titled talk gives talk-12s.png. It is awaited so that a failure
      // here is caught as well.
      await handOverFile(`${this.model.get('title')}-${Math.floor(video.currentTime)}s.png`, picture);
    } catch (error) {
      // Videos of other sites don't let their pictures be read.
      console.warn(error);
      SnackBarModule().warning(text('snapshot-failed'));
    }
  }

  private video(): HTMLVideoElement {
    // Can be used once the template is drawn; before that there is no video to find.
    return this.el.querySelector('video')!;
  }
}
