/*
 * Publishes ModulesTab after the module and tab view units.
 */
import './qivModule';
import './qivTabView';
import { ModulesTab } from '@classic/page/modules/modules-tab';
import { publish } from '@classic/shell/publish';

export default publish({ ModulesTab });
