/*
 * Publishes SpaceSetup after the view bridge unit has been evaluated.
 */
import './qivViewBridge';
import { SpaceSetup } from '@classic/mod/space/topic-setup';
import { publish } from '@classic/shell/publish';

export default publish({ SpaceSetup });
