/* The phone app's start page: it signs somebody in, then hands over to the launcher. */
import { MobileHelperService } from '@/lib/mobile-services/mobile-helper-service';
import { MobileSharingService } from '@/lib/mobile-services/mobile-sharing-service';
import { onDeviceEvent, phoneBridge, whenDeviceReady } from '@/lib/phone-bridge';
import { LoginSettings } from './login-settings';
import { find } from './dom';
import { I18nService } from './i18n-service';
import { MobileInternetService } from './internet-service';
import { LoginService } from './login-service';

// Names in a module are invisible outside it; on `window`, markup and other scripts can reach
// these.
Object.assign(window, { I18nService, LoginService, LoginSettings, MobileInternetService });

await whenDeviceReady();
const { hideAppLoginTitle } = await MobileHelperService.getMobileParams('params.json');
// Only a literal `true` hides the title: a missing setting leaves it shown.
find('#login_user_select .js-title').hidden = hideAppLoginTitle === true;
phoneBridge().lockOrientation('portrait');
// Until this has run, `t()` answers in English, so it precedes the login.
await I18nService.initialize();
await MobileSharingService.setLaunchAndroidIntent();
onDeviceEvent('backbutton', () => LoginService.goBack());
// The choice is made when the callback runs; without `mobileOptions` it is the token.
await LoginService.initialize(() =>
  window.mobileOptions?.login ? LoginService.authenticationByLogin() : LoginService.authenticationByToken(),
);
