import App from './app';
import { Consts } from './consts';
import { followAccount } from './corvex/helpers/account';
import { followNotices } from './corvex/helpers/notices';
import './corvex/state-modules/store';
import './corvex/stores/user.store';
import { Events } from './events';
// These add the operations of texts and numbers that classic pages call.
import './lib/helpers/helpers-crypto';
import './lib/helpers/helpers-files';
import './lib/helpers/helpers-string';
import { followOutsideLinks } from './lib/navigation/outside-links';
import { showStartFailure } from './lib/start/failure';
import { startFrontEnd } from './lib/start/start';
import './router';
import { Routes } from './routes';
import SnackBarModule from './ui/SnackBar/SnackBar.module';

// Classic pages and frames reach these tables through the window. Of the kit, the server's scripts in the portal need
// its messages at most; the whole of it is as heavy as the portal's first page.
Object.assign(window, { Consts, Events, Routes, UI: { SnackBarModule } });

followNotices();
followOutsideLinks();
startFrontEnd().then(followAccount, (error: unknown) => {
  console.error(error);
  // A classic page goes on without the front-end.
  if (!App.isInKORVANEContext()) showStartFailure();
  // The page around a frame waits until something shows in it.
  if (App.isEmbeddedApp())
    window.parent.korvaneChannel.trigger(Events.IFRAME_RESIZE_HEIGHT, `#${App.getEmbeddedAppId()}`, false);
});
