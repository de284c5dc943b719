/*
 * Publishes ContextsTab after the tab view unit has been evaluated.
 */
import './qivTabView';
import { publish } from '@classic/shell/publish';
import { ContextsTab } from '@classic/page/contexts-tab';

export default publish({ ContextsTab });
