import App from '@/app';
import type Helps from '@/corvex/collections/helps.coll';
import type Help from '@/corvex/models/help.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type AnyModel } from '@/lib/mvc';
import { coverPage } from '@/lib/navigation/steps';
import { mainChannel, ventChannel } from '@/message-channels';
import HelpContentView from './help-content.view';
import HelpHead from './help-head.view';
import HelpTocView from './help-toc.view';

/** The help of the running application: its contents, and the section that was chosen. */
export default class HelpView<O extends object = object> extends View<O, AnyModel, Helps | undefined> {
  className() {
    return 'help-page';
  }

  regions() {
    return { helpHead: '.help__head', toc: '.help-toc', content: '.help-content' };
  }

  events() {
    return { 'click #backHelpButton': 'onBackClick' };
  }

  initialize() {
    this.listenTo(
      ventChannel,
      Events.DISPLAY_HELP_SECTION,
      (section: Help) => void this.displaySection(section),
    );
  }

  template() {
    return html`<div class="help__head"></div>
      <p class="help__error" role="alert" hidden>${t('main:help.errorMessage')}</p>
      <div class="help__columns">
        <nav class="help-toc" aria-label="${t('main:help.toc')}"></nav>
        <div class="help-content" aria-live="polite"></div>
      </div>`;
  }

  onRender() {
    this.showChildView('helpHead', new HelpHead());
    void this.displayContents();
  }

  /** On a phone, the way back from a section to the contents, and from there to the page before. */
  onBackClick() {
    if (this.el.classList.contains('help--section')) this.closeSection();
    else ventChannel.trigger(Events.STATES_GO_BACK);
  }

  private closeSection(): true {
    this.own(undefined, 'cover');
    this.el.classList.remove('help--section');
    this.showChildView('helpHead', new HelpHead());
    return true;
  }

  private async displayContents(): Promise<void> {
    // Outside the portal nobody has fetched them yet.
    const sections = this.collection ?? (await this.fetchContents());
    if (this.isDestroyed()) return;
    if (!sections?.length) {
      this.showError(true);
      return;
    }
    this.showChildView('toc', new HelpTocView({ collection: sections, helpView: this }));
    const first = sections.find((section) => !section.get('disabled_help'));
    if (first && !App.isMobileSize()) await this.displaySection(first);
  }

  private async fetchContents(): Promise<Helps | undefined> {
    try {
      return await mainChannel.request('store:help:getToC', {
        error: (_helps, _response, event) => event.preventDefault(),
      });
    } catch {
      return undefined;
    }
  }

  private async displaySection(section: Help): Promise<void> {
    if (section.get('disabled_help')) return;
    this.markSection(section);
    // On a phone a chapter only opens: its sections are what there is to read.
    const isChapter = section.get('children')?.length > 0 && !section.get('fromSearch');
    if (isChapter && App.isMobileSize()) return;
    if (!(await this.hasContent(section)) || this.isDestroyed()) return;
    this.showChildView('content', new HelpContentView({ model: section }));
    if (!App.isMobileSize()) return;
    this.el.classList.add('help--section');
    this.showChildView('helpHead', new HelpHead({ section_title: section.get('name') }));
    // On a phone that is turned, the contents stand beside the section, and there is no such button.
    const element = this.el.querySelector('#backHelpButton')!;
    this.own(coverPage({ goBack: () => this.closeSection(), element }), 'cover');
    window.scrollTo(0, 0);
  }

  /** The contents may have brought the names of the sections only. */
  private async hasContent(section: Help): Promise<boolean> {
    if (section.has('content')) return true;
    try {
      await mainChannel.request('store:help:getItem', { id: section.id! });
      return true;
    } catch {
      return false;
    }
  }

  /** Opens the contents down to a section; one that is open and chosen again closes. */
  private markSection(section: Help): void {
    const toc = this.el.querySelector('.help-toc')!;
    const title = toc.querySelector(`[id="help_${section.get('chapterId')}"]`);
    const own = title?.nextElementSibling;
    const wasChosen = title?.getAttribute('aria-current') === 'true';
    for (const chosen of toc.querySelectorAll('[aria-current]')) chosen.removeAttribute('aria-current');
    title?.setAttribute('aria-current', 'true');
    for (const list of toc.querySelectorAll<HTMLElement>('.help-toc-item-children')) {
      const holdsSection = list.contains(title) || list === own;
      list.hidden = !holdsSection || (list === own && wasChosen && !list.hidden);
    }
  }

  private showError(isShown: boolean): void {
    this.el.querySelector<HTMLElement>('.help__error')!.hidden = !isShown;
  }
}
