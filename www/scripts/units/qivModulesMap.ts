/*
 * Publishes ModulesMap after the unit that completes Module.
 */
import './qivModule';
import { ModulesMap } from '@classic/page/modules/modules-map';
import { publish } from '@classic/shell/publish';

export default publish({ ModulesMap });
