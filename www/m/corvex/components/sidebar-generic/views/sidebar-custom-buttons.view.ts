import { getConfig } from '@/lib/helpers/helpers';
import { html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';

/** A link that the platform's administrators have added. */
export interface CustomNavbarButton {
  /** A text or its key. */
  labelFront?: string;
  imgFront?: string;
  url: string;
  /** The window that the link opens in. */
  target?: string;
  /** The logins that see it; everybody when there are none. */
  users?: string[];
}

/** The links that the platform's administrators offer the user. */
export default class SidebarCustomButtonsView extends View {
  declare customNavbarButtons: CustomNavbarButton[];

  preinitialize() {
    this.customNavbarButtons = [];
  }

  initialize() {
    mainChannel.request('store:user:getCurrent', {
      context: this,
      success: (user) => {
        const login = user.get('login');
        this.customNavbarButtons = getConfig('publishedConfig.main.customNavbarButtons', []).filter(
          ({ imgFront, labelFront, users }) => (imgFront || labelFront) && (!users || users.includes(login)),
        );
        if (this.isRendered()) this.render();
      },
    });
  }

  template() {
    return html`${this.customNavbarButtons.map(
      ({ labelFront = '', target, url }) =>
        html`<a class="mdc-list-item" href="${safeUrl(url)}" target="${target}" rel="noopener">
          <i class="icon icon-help-circled" aria-hidden="true"></i> ${t(labelFront)}
        </a>`,
    )}`;
  }
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'publishedConfig.main.customNavbarButtons': CustomNavbarButton[];
  }
}
