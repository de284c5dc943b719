/*
 * Adds back and home buttons and a home label to the shared breadcrumb, and keeps the page's tree
 * in step with it. A click on a link or on the back button is turned into a position in
 * `navlinkEntries`, and the type and id found there go to `tellTree`. The number of links decides
 * which of the buttons show.
 */
import { Consts } from '@/consts';
import BreadcrumbView from '@/corvex/components/breadcrumb/breadcrumb.view';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { ventChannel } from '@/message-channels';
import { iconButton } from '@/ui/core/icon-button';
import { browse, tellTree } from '@/fenwold/cairnel/host';

/** The way through the catalogue, with a button back or home. The page's tree follows each step. */
export default class CairnelBreadcrumbView extends BreadcrumbView {
  initialize() {
    super.initialize();
    // On its way down: the links keep their clicks to themselves.
    this.el.addEventListener('click', (event) => this.onClickLink(event), true);
  }

  attributes() {
    return { 'aria-label': t('cairnel:way') };
  }

  events() {
    return { 'click .js-back': 'goBack', 'click .js-home': 'goHome' };
  }

  template() {
    return html`${iconButton('icon-angle-left', t('cairnel:back'), { class: 'js-back', hidden: true })}
      ${iconButton('icon-home', t('cairnel:home'), { class: 'js-home', hidden: true })}
      <h2 class="sourcestore-breadcrumb__home js-label" hidden>${t('cairnel:home-label')}</h2>
      ${super.template()}`;
  }

  onClickLink({ target }: Event) {
    // The position among the siblings serves as index into `navlinkEntries`, so the links must
    // stay the sole children of their parent, in the entries' order.
    const link = target instanceof Element && target.closest('.breadcrumb-navlink:not(.unclickable)');
    if (link) this.tellTreeOf([...link.parentElement!.children].indexOf(link));
  }

  updateLabel(): void {
    this.toggleCustomButtons(this.navlinkEntries.length);
  }

  /**
   * One categories entry shows the label alone; no link, or one of another type, shows the home
   * button; two or more show the back button.
   */
  toggleCustomButtons(linkCount: number): void {
    const isHome = linkCount === 1 && this.navlinkEntries[0]!.get('type') === Consts.TYPE_SOURCE_CATEGORIES;
    this.$('.js-label').prop('hidden', !isHome);
    this.$('.breadcrumb__links').prop('hidden', isHome);
    this.$('.js-back').prop('hidden', linkCount < 2);
    this.$('.js-home').prop('hidden', isHome || linkCount > 1);
  }

  goBack(): void {
    // The entry before the last: of three, the second. It is read before the trigger, while the
    // list still ends with the current step, and needs at least two entries, which is when the
    // button shows.
    this.tellTreeOf(-2);
    ventChannel.trigger(Events.STATES_GO_BACK);
  }

  goHome(): void {
    browse(Consts.TYPE_SOURCE_CATEGORIES);
  }

  private tellTreeOf(index: number): void {
    const { type, id } = this.navlinkEntries.at(index)!.attributes;
    tellTree(type, id);
  }
}
