import { dialogManager } from '@classic/dialogs/dialog-manager';
import { one } from '@classic/shell/nodes';
import { closePopup, findPopup } from '@/lib/popups';
import { mainChannel } from '@/message-channels';
import { removeClosableBridgedViews, removeClosableComponentViews } from './registry';

function closeDialog(): boolean {
  const popup = findPopup();
  if (popup) closePopup(popup);
  else if (dialogManager.getLastDialog()) dialogManager.escapePressed();
  else return false;
  return true;
}

function closeCover(): boolean {
  if (!one('.bridged-cover')) return false;
  removeClosableBridgedViews();
  removeClosableComponentViews();
  // Some modules have a page that covers panes with nothing in them.
  return Boolean(one('.active_context > *'));
}

/** Closes one dialog, or else what covers the page, and answers whether there was any. Unsaved input is asked for first. */
export async function closeWhatLiesOver(): Promise<boolean> {
  if (closeDialog()) return true;
  const question = mainChannel.request('states:confirmLeaving');
  return (question && !(await question)) || closeCover();
}
