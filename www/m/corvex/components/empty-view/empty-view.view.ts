import App from '@/app';
import { Consts } from '@/consts';
import { html, htmlText, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type AnyModel, type ViewOptions } from '@/lib/mvc';
import { getVelquorUrl } from '@/lib/helpers-urls';
import { uiChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

export interface EmptyStateOptions {
  /** The state that is empty; it chooses the texts and the picture. */
  type?: string;
  showMessage?: boolean;
  /** Whether the user may do something about it. */
  hasRights?: boolean;
  /** What the button does; without it there is none. */
  buttonCallback?(): void;
  /** On a phone a caption stands in the button's place. */
  hideButtonOnMobile?: boolean;
  imgSrc?: string;
}

export type EmptyStatePart = 'title' | 'label' | 'button';

const KNOWN_TYPES = new Set<string | undefined>([
  Consts.TYPE_MY_CONTRIBUTIONS,
  Consts.TYPE_MY_TOPICS,
  Consts.TYPE_DASHBOARD,
  Consts.TYPE_MY_FOLLOWED_NEWSLETTERS,
  Consts.TYPE_MY_FOLLOWED_TOPICS,
  Consts.TYPE_MY_ENTITIES,
  Consts.TYPE_META_SEARCH,
  Consts.TYPE_SECTION,
  Consts.TYPE_SECTIONS_ALL,
  Consts.TYPE_NOTIFICATION,
]);

/** These have texts of their own, and the usual picture. */
const PLAIN_TYPES = new Set<string | undefined>([Consts.TYPE_INBOX, Consts.TYPE_MY_BASKETS]);

/** Says why a screen is empty, and offers what the user can do about it. */
export default class EmptyStateView<
  O extends EmptyStateOptions = EmptyStateOptions,
  M = AnyModel,
> extends View<O, M> {
  constructor(options?: O & ViewOptions<M>) {
    super({ showMessage: true, hasRights: true, ...options } as O & ViewOptions<M>);
  }

  className() {
    return 'empty-view';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  initialize() {
    this.listenTo(uiChannel, 'page:resized', this.render);
  }

  template() {
    return html`<img class="empty-view__picture" src="${safeUrl(this.getPicture())}" alt="" /> ${
        this.options.showMessage &&
        html`<div class="empty-view__message">
          <h2>${htmlText(this.getTextKey('title'))}</h2>
          <p>${htmlText(this.getTextKey('label'))}</p>
        </div>`
      }
      ${this.hasButton() && this.drawButton()}`;
  }

  onClickButton(): void {
    this.options.buttonCallback?.();
  }

  protected getKey(): string {
    const { type } = this.options;
    return KNOWN_TYPES.has(type) ? type! : 'default';
  }

  protected getPicture(): string {
    return this.options.imgSrc || getVelquorUrl(`corvex/assets/img/empty-views/${this.getKey()}.svg`);
  }

  protected getTextKey(part: EmptyStatePart): string {
    let variant = this.options.hasRights ? '' : '-norights';
    if (part === 'button' && this.isButtonHidden()) variant = '-mobileNoButton';
    const { type } = this.options;
    return `main:emptyViews.${part}${variant}.${PLAIN_TYPES.has(type) ? type : this.getKey()}`;
  }

  protected hasButton(): boolean {
    return Boolean(this.options.buttonCallback && this.options.hasRights);
  }

  protected isButtonHidden(): boolean {
    return Boolean(this.options.hideButtonOnMobile && App.isMobileSize());
  }

  private drawButton() {
    const label = t(this.getTextKey('button'));
    return this.isButtonHidden()
      ? html`<b>${label}</b>`
      : html`<button zelk-btn outline color="primary" label="${label}" on-click="onClickButton"></button>`;
  }
}
