/*
 * Publishes ComponentBridge after the view bridge unit has been evaluated.
 */
import './qivViewBridge';
import { ComponentBridge } from '@classic/bridges/components';
import { publish } from '@classic/shell/publish';

export default publish({ ComponentBridge });
