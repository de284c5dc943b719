/*
 * Publishes TabView, which the dialog and lab units load first.
 */
import { publish } from '@classic/shell/publish';
import { TabView } from '@classic/shell/tabs/tab-view';

export default publish({ TabView });
