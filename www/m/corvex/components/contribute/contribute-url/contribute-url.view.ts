/*
 * Asks for a web address and hands it to the inherited guess(), which fetches a document and goes
 * on to the preview. The address comes either from the user, by button or Enter, or from data
 * shared by another app, which is submitted at once.
 */
import { Consts } from '@/consts';
import { getConfig } from '@/lib/helpers/helpers';
import { t } from '@/lib/i18n';
import ContributeStarter, {
  type FullyShowOptions,
} from '@/corvex/components/contribute/contribute-starter/contribute-starter.view';

/** Begins a document from a page of the web. */
export default class UrlView extends ContributeStarter {
  get contributeType() {
    return Consts.CONTRIBUTE_TYPE_URL;
  }

  events() {
    return { ...super.events(), 'keydown textarea': 'onKeyDown' };
  }

  onRender() {
    const offersVideos = Boolean(getConfig('global.videoDownload'));
    this.showForm({
      ...(offersVideos && { downloadVideos: { type: 'Checkbox', title: 'diff:diff_download_videos' } }),
      url: {
        type: 'TextArea',
        title: this.title(),
        noLabel: true,
        autoSize: true,
        editorAttrs: {
          placeholder: t('main:contribute.url.document.placeholder.url'),
          rows: 1,
          inputmode: 'url',
          autocapitalize: 'off',
          spellcheck: 'false',
        },
        validators: ['required', 'url'],
      },
    });
  }

  onFullyShow({ sharedData }: FullyShowOptions = {}): void {
    // Without shared data the user has to type, so the field gets the focus and nothing is sent.
    if (!sharedData) return this.form.fields.url!.focus();
    this.form.setValue({ url: sharedData.data });
    this._onFormPostSubmit();
  }

  /** The field grows for long addresses, but none of them has two lines. */
  onKeyDown(event: JQuery.KeyDownEvent): void {
    if (event.key !== 'Enter') return;
    // Keeps the line break out of the textarea; Enter takes the same path as the preview button.
    event.preventDefault();
    this._onClickPreview();
  }

  _onFormPostSubmit(): void {
    const downloadVideos = this.getDownloadVideosValue();
    // Compared with undefined so that an unticked box is still sent as false; only a form without
    // the box leaves the key out. The promise can be dropped because guess() deals with a failed
    // request itself and answers false.
    void this.guess({ url: this.getUrlValue(), ...(downloadVideos !== undefined && { downloadVideos }) });
  }

  getUrlValue(): string {
    // Pasted addresses often bring spaces or a line end along, which are cut off here.
    return String(this.form.getValue('url')).trim();
  }

  /** Nothing where the platform doesn't fetch videos. */
  getDownloadVideosValue(): boolean | undefined {
    return this.form.getValue('downloadVideos') as boolean | undefined;
  }
}
