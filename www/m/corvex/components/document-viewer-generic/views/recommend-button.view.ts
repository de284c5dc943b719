import { openSavedDocument } from '@/corvex/helpers/actions/pages';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { areTextsSaved } from '@/lib/classic';
import { getConfig } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { addUrlParams, getDynamicQivUrl } from '@/lib/helpers-urls';
import { imgMenuChannel } from '@/message-channels';
import FlatButton from '@/ui/Button/FlatButton.view';
import FontIcon from '@/ui/Icon/FontIcon.view';
import Menu from '@/ui/Menu/Menu.view';
import {
  recommendInInbox,
  recommendInMailer,
} from '@/corvex/components/document-viewer-generic/recommendation';
import RecommandActionsMenuView from './recommand-actions-menu.view';

/** Recommends a document: by the reader's mail program at once or, from a menu, in one of the ways that there are. */
export default class RecommendButtonView<O extends object = object> extends View<O, CapitalizedDocument> {
  declare private menu?: Menu;

  regions(): Record<string, string> {
    return { button: '.js-button', menu: '.js-menu' };
  }

  events(): Record<string, string> {
    // The menu lies inside, too.
    return { 'click .js-button': 'onClick' };
  }

  initialize() {
    // Each document on the page has its own button.
    const ifMine = (run: () => unknown) => (document: CapitalizedDocument) => {
      if (String(document.id) === String(this.model.id)) run();
    };
    this.listenTo(imgMenuChannel, {
      'menu:recommendInMailer': ifMine(() => this.recommendInMailer()),
      'menu:recommendInQiv': ifMine(() => void this.recommendInQiv().catch(console.error)),
      'menu:recommendInInbox': ifMine(() => this.recommendInInbox()),
    });
  }

  template() {
    return html`<span class="js-button"></span><span class="js-menu"></span>`;
  }

  onRender() {
    const label = t('diff:diff_mail_document');
    const icon = new FontIcon({ iconName: 'at' });
    const button = new FlatButton({ icon, tooltip: label, attr: { 'aria-label': label } });
    this.showChildView('button', button);
  }

  onClick(): void {
    if (getConfig('documentViewer.replaceRecommandWithMailer')) this.recommendInMailer();
    else this.openMenu();
  }

  openMenu(): void {
    if (this.menu) return;
    const { el, model } = this;
    this.menu = new Menu({
      content: new RecommandActionsMenuView({ model }),
      referenceElement: el,
      positionX: 'before',
      overlapReferenceElement: true,
      width: '300px',
    });
    this.showChildView('menu', this.menu);
    this.menu.on('closed', () => this.closeMenu());
    this.menu.openMenu();
  }

  closeMenu(): void {
    if (!this.menu) return;
    this.menu = undefined;
    this.getRegion('menu').empty();
  }

  recommendInMailer(): void {
    recommendInMailer(this.model).catch(console.error);
    this.closeMenu();
  }

  /** Opens the classic page that sends mails. */
  async recommendInQiv(): Promise<void> {
    const { model } = this;
    this.closeMenu();
    if (!(await areTextsSaved([model.id!]))) return;
    const query = addUrlParams({
      mod: 'diff',
      section: 'send_mail',
      id_art: model.id,
      lg: model.getSelectedLang(),
    });
    await openSavedDocument(getDynamicQivUrl('/mod.php', query.slice(1)), t('main:button.send'));
  }

  recommendInInbox(): void {
    recommendInInbox(this.model.id!).catch(console.error);
    this.closeMenu();
  }
}
