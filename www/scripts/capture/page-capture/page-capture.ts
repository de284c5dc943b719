import { getMaxZIndex } from '../common/dom';
import { makeForm, submit, type Fields } from '../common/form';
import { $ } from '../common/query';
import {
  findBasePath,
  findScriptAddress,
  findScripts,
  includeJSFile,
  readParameters,
  scriptPattern,
  toQuery,
  type Parameters,
} from '../common/script-address';
import { chooseLanguage } from '../common/texts';
import { CaptureWindow, type Size } from './capture-window';
import { exportAddress, fetchExport, isCitationPage } from './citations';
import { GetTextContent, matches, SiteLinkDescriptor, type Gathered } from './links';
import { copySelection, findFeeds, isFeedPreview, listFrames, markupWithout, type Feeds } from './page';

declare global {
  /** The version of the bookmark, where it names one. */
  var VERSION: unknown;
}

/** Gathers what the user wants to keep of a page, and posts it into a window where the platform takes over. */
export class PageCapture {
  korvaneApiPath = 'drifane.php';
  persDescriptorPath = 'data.php?drifdesc=1';
  closeImg = 'img/closedialog.png';
  jsRegexp = scriptPattern('qivsave');
  descriptorIncluded = false;
  /** The platform's script adds those of the sites that it knows. */
  descriptors: SiteLinkDescriptor[] = [];
  window_size: Size = { width: 690, height: 545 };
  titlebar_height = 50;
  onlyRss = false;
  ua_mobile = /iphone/i.exec(navigator.userAgent);
  httpParameters: Parameters = {};
  korvaneUrl: string | false = false;
  fullContent: string | false = false;
  readonly $ = $;
  readonly getMaxZIndex = getMaxZIndex;
  readonly includeJSFile = includeJSFile;

  private window?: CaptureWindow;
  private form?: HTMLFormElement;
  /** Taken at the start: a click in our window ends the page's selection. */
  private selection?: HTMLElement;
  private awaitsDescriptors = false;
  /** The next page in the frame answers our form; later ones answer the platform's own. */
  private awaitsAnswer = false;

  constructor() {
    $(this).bind('QivSaveJSLoaded', () => {
      const isAwaited = this.awaitsDescriptors;
      this.descriptorIncluded = true;
      this.awaitsDescriptors = false;
      // The user may have closed the window meanwhile.
      if (isAwaited && this.window) this.buildWindow();
    });
    $(this).bind('QivSaveBuilt', () => this.displayQivForm());
  }

  get elements() {
    const { main, background, closeButton, titlebar, answer } = this.window ?? {};
    return { main, background, closeButton, titlebar, iframe: answer?.frame, form: this.form };
  }

  /** What a click on the bookmark does. Each click may come with other parameters. */
  start(): void {
    this.init();
    if (!this.window) this.selection = copySelection(window);
    const frames = listFrames();
    if (frames.length > 0) return this.openWindow().offerFrames(frames, () => this.load());
    this.show();
    if (this.window) this.window.answer.leave(() => this.load());
    else this.load();
  }

  init(): void {
    const height = Math.min(this.ua_mobile ? 280 : 545, innerHeight || screen.height);
    this.window_size = { width: Math.min(690, innerWidth || screen.width), height };
    this.httpParameters = { send_full_document: true, ...this.getHttpParameters(this.getSrcUrl()) };
    this.korvaneUrl = this.getKorvaneBasePath();
  }

  load(): void {
    if (this.descriptorIncluded) return this.buildWindow();
    const { answer } = this.openWindow();
    const again = () => this.load();
    answer.wait(again);
    this.awaitsDescriptors = true;
    this.askForDescriptors().catch(() => answer.fail(again));
  }

  getSrcUrl(): string {
    return findScriptAddress(this.jsRegexp);
  }

  getHttpParameters(address: string): Parameters {
    return readParameters(this.jsRegexp, address);
  }

  getKorvaneBasePath(): string | false {
    return findBasePath(this.jsRegexp);
  }

  // The window

  buildWindow(): void {
    this.openWindow();
    $(this).trigger('QivSaveBuilt');
  }

  show(): void {
    this.window?.show();
  }

  hide(): void {
    this.window?.remove();
    this.window = this.form = this.selection = undefined;
    for (const script of findScripts(this.jsRegexp)) script.remove();
  }

  /** The frame of another site doesn't tell an answer from the browser's error page; a script that fails does. */
  iframeLoaded(): void {
    const answer = this.window?.answer;
    answer?.showAnswer();
    if (!this.awaitsAnswer) return;
    this.awaitsAnswer = false;
    this.askForDescriptors().catch(() => answer?.fail(() => this.displayQivForm()));
  }

  private askForDescriptors(): Promise<void> {
    const version = ['string', 'number'].includes(typeof window.VERSION) ? String(window.VERSION) : '1';
    const query = toQuery({ qiv: version, ...this.httpParameters });
    return includeJSFile(this.address(`${this.persDescriptorPath}&${query}`));
  }

  private openWindow(): CaptureWindow {
    this.window ??= new CaptureWindow({
      size: this.window_size,
      closePicture: this.address(this.closeImg),
      language: chooseLanguage(this.httpParameters.lang),
      onClose: () => this.window?.answer.leave(() => this.hide()),
      onAnswer: () => this.iframeLoaded(),
    });
    this.show();
    return this.window;
  }

  private address(path: string): string {
    return (this.korvaneUrl || '') + path;
  }

  // The form

  displayQivForm(): void {
    const form = this.buildForm(this.gather());
    this.window?.answer.wait(() => this.displayQivForm());
    this.awaitsAnswer = true;
    submit(form);
    this.show();
  }

  buildForm(fields: Fields): HTMLFormElement {
    this.form = makeForm('qivsave_form', this.address(this.korvaneApiPath), {
      ...fields,
      ...this.httpParameters,
    });
    this.window?.setForm(this.form);
    return this.form;
  }

  /** The fields in the order in which the platform reads them. */
  gather(): Fields {
    const selection = this.selection ?? copySelection(window);
    const selected = selection.innerHTML ? this.getLinks(selection) : undefined;
    const { links, preselection } = selected?.links.length ? selected : this.getLinks();
    const dates = links.map(({ guessDate }) => guessDate ?? '');
    const feeds = this.getRssFeeds();
    const citations = isCitationPage(this.getCurrentUrl()) && this.GetScopusExport();
    const { mode, selrss, page, links: wantsLinks } = this.httpParameters;
    const { main, background } = this.elements;
    const own = [main, background].filter((part) => part !== undefined);
    return {
      post_data: citations || selection.innerHTML,
      _CF_post_url: this.getCurrentUrl(),
      qiv_action: 'displayForm',
      post_links: links.map(({ href }) => href),
      post_links_labels: links.map((link) => GetTextContent(link)),
      post_link_presel: preselection,
      _CF_post_title: document.title,
      post_rss_feeds: feeds.hrefs,
      post_rss_labels: feeds.titles,
      post_only_rss: this.onlyRss,
      _CF_nb_actions: mode,
      post_selected_rss: selrss,
      pre_select: page != null ? 'p' : wantsLinks != null && 'l',
      post_mobile: this.ua_mobile && [...this.ua_mobile],
      post_wsize: `${this.window_size.width},${this.window_size.height}`,
      bookmarklet: this.isBookmarklet(),
      post_origin: citations && 'SCOPUS.CSV',
      post_document: markupWithout([...own, ...findScripts(this.jsRegexp)]),
      guess_dates: dates.some(Boolean) && dates,
    };
  }

  getCurrentUrl(): string {
    return location.href;
  }

  /** A page of the platform that loads the capture names the platform's address; a bookmark doesn't. */
  isBookmarklet(): boolean {
    return !window.QIV_HTTP_WEB_PATH;
  }

  getSelection(view: Window): string {
    return copySelection(view).innerHTML;
  }

  getLinks(context?: HTMLElement): Gathered {
    const address = this.getCurrentUrl();
    const descriptor = this.descriptors.find(({ url_regexp }) => matches(address, url_regexp));
    return (descriptor ?? new SiteLinkDescriptor()).getLinks(address, context);
  }

  getRssFeeds(): Feeds {
    this.onlyRss = isFeedPreview();
    return findFeeds();
  }

  GetScopusExport(): string | false {
    const form = document.forms.namedItem('exportForm');
    this.fullContent = form ? fetchExport(exportAddress(this.getCurrentUrl(), form)) : false;
    if (!this.fullContent) this.window?.warn(form ? 'noExport' : 'noForm');
    return this.fullContent;
  }
}
