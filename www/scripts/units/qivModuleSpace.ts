/*
 * Publishes SpaceModule after the space statics and view bridge.
 */
import './qivSpaceStatic';
import './qivViewBridge';
import { SpaceModule } from '@classic/mod/space/space.module';
import { publish } from '@classic/shell/publish';

export default publish({ SpaceModule });
