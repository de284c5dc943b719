import './qivTabView';
import { publish } from '@classic/shell/publish';
import { ContextsTab } from '@classic/shell/tabs/contexts-tab';

export default publish({ ContextsTab });
