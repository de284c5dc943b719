/* What the user can do with the concepts that he has selected in a graph: the analysis in view does it. */
import { showConfirmDialog, showInformDialog } from '@classic/dialogs/messages';
import { htmlLabel } from '@classic/shell/labels';
import { settings } from '@classic/shell/settings';
import { html } from '@/lib/html';

export const LIST_ACTIONS = ['list', 'union', 'intersection'];
export const KNOWLEDGE_ACTIONS = ['type', 'alias', 'onmerge', 'block'];

export const currentSubTabs = () => settings.nlyzTab?.getCurrentAnalyse()?.getInnerTabsView();

/** `nodes` are the ids of concepts, joined by commas. False when nothing was started. */
export function qiv_js_toolbox(nodes: string | undefined, action: string): unknown {
  if (!nodes) {
    showInformDialog(htmlLabel('ErrorSelConcept', '1'));
    return false;
  }
  const subTabs = currentSubTabs();
  if (!subTabs) return false;
  const criteria = nodes.split(',').map(() => 'custom');
  const tab: [string, string] = [criteria.join(','), nodes];
  if (LIST_ACTIONS.includes(action)) return subTabs.action(action, { tab, popup: true });
  if (!KNOWLEDGE_ACTIONS.includes(action)) return false;
  const url = `ajax.php?mod=nlyz&getData=getDialog&kaction=${action}`;
  const run = () => subTabs.actionKDB(action, { tab, popup: true, url });
  if (action !== 'block') return run();
  const block = () => {
    run();
    return true;
  };
  showConfirmDialog(html`${htmlLabel('cpts_block')}&nbsp;?`, block, null, {
    validateLabel: htmlLabel('cpts_leave_out'),
  });
  return false;
}

/** The same, from the menu of the right button. */
export const qiv_js_rclick = qiv_js_toolbox;

export function qiv_js_dbclick(_node: string): void {
  console.info('not implemented action double click');
}
