/*
 * Registers the source profile widget with the space factory and publishes its class.
 */
import './qivSpaceWidget';
import { publish } from '@classic/shell/publish';
import { addWidgetKinds } from '@classic/space/factory';
import { qivSourceProfile } from '@classic/space/kinds/source-profile/source-profile';

// The kind is registered as SourceProfile, without the prefix of the published name.
addWidgetKinds({ SourceProfile: qivSourceProfile });

export default publish({ qivSourceProfile });
