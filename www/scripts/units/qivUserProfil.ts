/*
 * Publishes showUserProfile after the component bridge unit has been evaluated.
 */
import './qivComponentBridge';
import { showUserProfile } from '@classic/page/front-end-dialogs';
import { publish } from '@classic/shell/publish';

export default publish({ showUserProfile });
