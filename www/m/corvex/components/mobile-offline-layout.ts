import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { getVelquorUrl } from '@/lib/helpers-urls';

const PICTURE = 'corvex/assets/img/undraw_Outer_space_drqu.svg';

/** Covers the phone's screen while there is no connection, so its picture comes with the app. */
export default class MobileOfflineLayout extends View {
  className() {
    return 'mobile-internet-access-failed';
  }

  template() {
    const picture = window.MobileHelperService?.getLocalFilePath(PICTURE) ?? getVelquorUrl(PICTURE);
    return html`<img src="${picture}" alt="" />
      <h1>${t('main:mobile.offline-title')}</h1>
      <p>${t('main:mobile.offline')}</p>`;
  }
}
