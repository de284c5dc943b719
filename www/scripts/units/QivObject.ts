import './qivController';
import { startFrontMode } from '@classic/page/front-mode';

// Gives the page nothing of its own: the front-end starts the shell with it.
export default { startFrontMode };
