import App from './app';
import { Consts } from './consts';
import { followNotices } from './corvex/helpers/notices';
import './corvex/state-modules/store';
import './corvex/stores/user.store';
import { Events } from './events';
// These add the operations of texts and numbers that classic pages call.
import './lib/helpers/helpers-crypto';
import './lib/helpers/helpers-files';
import './lib/helpers/helpers-string';
import { showStartFailure } from './lib/start/failure';
import { startFrontEnd } from './lib/start/start';
import './router';
import { Routes } from './routes';

// Classic pages and frames reach these tables through the window.
Object.assign(window, { Consts, Events, Routes });

followNotices();
startFrontEnd().catch((error: unknown) => {
  console.error(error);
  // A classic page goes on without the front-end.
  if (!App.isInKORVANEContext()) showStartFailure();
});
