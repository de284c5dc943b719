import { createComponent } from '@/lib/vue';
import type { ContributionContext } from '@/corvex/components/contribute/contribution';
import ContributeEmbeddedDialog from './ContributeEmbeddedDialog.vue';

/** The dialog belongs to no view: what is typed in it outlives a page that is drawn again. */
export default function openContributeDialog(context: ContributionContext): void {
  const dialog = createComponent(ContributeEmbeddedDialog, { ...context, onHide: () => dialog.destroy() });
  dialog.mount(document.createElement('div'));
}
