/*
 * Keeps one dialog for ticking a document's sections, together with the document and props it
 * currently shows. Showing, loading and updating patch the state first and then hand `dialogProps`
 * to the open dialog, so that both agree. Submitting merges the ticked sections with those the
 * server has now and saves them through the `rubriques` module. A listener on that module's save
 * action then feeds the sections back into the dialog, whoever started the save. The `dialog`
 * field doubles as the sign that one is open: it is set on opening and cleared on dismissal.
 */
import { defineStore } from 'pinia';
import type { DialogChainObject } from 'quasar';
import { markRaw } from 'vue';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { Opening, restUrl, type Id } from '@/lib/mvc';
import { openLate } from '@/lib/navigation/leaving';
import { pinia } from '@/lib/vue';
import { sendFrom } from '@/ui/core/dialog-life';
import openComponentDialog from '@/ui/core/component-dialog';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import store from '@/corvex/state-modules/store';
import { mergeWithPresent } from '@/corvex/stores/store';
import { notePlace } from '@/ui/core/refusals';

const loadDialog = lazy(() => import('@/corvex/components/rubrique/rubrique-tree/RubriqueTreeDialog.vue'));

interface DialogData {
  documentId: Id;
  tickedRubriques?: readonly Id[];
}

interface Submission extends Pick<DialogData, 'tickedRubriques'> {
  /** What was ticked before; what the dialog began with when it isn't given. */
  opened?: readonly Id[];
}

interface State {
  /** The open dialog. */
  dialog?: DialogChainObject;
  /** The document whose sections it shows. */
  documentId?: Id;
  dialogProps: { ticked: number[]; isLoading: boolean };
}

const text = (name: string) => t(`korvane:multiple-affectation-form.${name}`);

/**
 * Reads the document's present sections and merges the user's choice into them, with `opened` as
 * the base that tells the user's changes from those of others. With `opened` empty, 101 and 102
 * wanted and 106 present, the result is 101, 102, 106.
 */
async function withOthers(id: Id, wanted: readonly Id[], opened: readonly Id[]): Promise<Id[]> {
  const url = restUrl(`/capitalized-documents/${encodeURIComponent(id)}`, { with_rubriques: true });
  const opening = new Opening({ rubriques: opened });
  return (await mergeWithPresent(opening, { rubriques: wanted }, { url })).rubriques as Id[];
}

/** The one dialog in which the sections of a document are ticked. It follows the document that is shown. */
export const useRubriquesDialog = defineStore('rubriquesDialogController', {
  state: (): State => ({
    dialog: undefined,
    documentId: undefined,
    dialogProps: { ticked: [], isLoading: false },
  }),

  getters: {
    tickedRubriques: (state) => state.dialogProps.ticked,
    isLoading: (state) => state.dialogProps.isLoading,
  },

  actions: {
    showDialog({ documentId, tickedRubriques = [] }: DialogData): Promise<DialogChainObject | undefined> {
      // Patched before the component is loaded: the callback below reads `dialogProps` only when
      // it runs, so of two calls made meanwhile the later one's data is shown.
      this.$patch({ documentId, dialogProps: { ticked: tickedRubriques.map(Number), isLoading: false } });
      return openLate(loadDialog(), (component) => {
        if (this.dialog) return this.dialog.update(this.dialogProps);
        const dialog = openComponentDialog(component, {
          ...this.dialogProps,
          // `submit` reports a failed save itself and then throws again for callers that await it.
          // Nobody awaits it here, so the rejection is swallowed to keep it from being unhandled.
          onSubmit: (ticked: Pick<DialogData, 'tickedRubriques'>) => void this.submit(ticked).catch(() => {}),
        });
        // `markRaw` keeps Vue from wrapping the dialog's object in a reactive proxy when it is put
        // into the state.
        this.dialog = markRaw(dialog);
        return dialog.onDismiss(() => (this.dialog = undefined));
      });
    },

    hideDialog(): void {
      this.dialog?.hide();
    },

    /** Another document is on its way. */
    setDialogIsFetchingData({ documentId }: Pick<DialogData, 'documentId'>): void {
      // Without an open dialog there is nothing to follow, and `documentId` keeps its value.
      if (!this.dialog) return;
      this.$patch({ documentId, dialogProps: { ticked: [], isLoading: true } });
      this.dialog.update(this.dialogProps);
    },

    updateDialogData({ documentId, tickedRubriques = [] }: DialogData): void {
      if (!this.dialog) return;
      this.$patch({ documentId, dialogProps: { ticked: tickedRubriques.map(Number), isLoading: false } });
      this.dialog.update(this.dialogProps);
    },

    /**
     * Files the document in the ticked sections; it has to be in one at least. Others may have filed it elsewhere since
     * `opened` was read, which stays.
     */
    async submit({ tickedRubriques = [], opened }: Submission) {
      const refuse = () => void SnackBarModule().error(text('error-multiaffectation'));
      if (tickedRubriques.length === 0) return refuse();
      // Both are read before anything is awaited, because the dialog may move on to another
      // document while the save is running.
      const [documentId, before] = [this.documentId!, opened ?? this.dialogProps.ticked];
      const tell = notePlace();
      const save = async () => {
        const rubriquesIds = await withOthers(documentId, tickedRubriques, before);
        // Checked again after the merge, since the merged list is the one that is sent.
        if (rubriquesIds.length === 0) return refuse();
        return store.dispatch('rubriques/submitDocumentSetRubriques', { documentId, rubriquesIds });
      };
      try {
        // The `await` matters: without it a rejected save would leave the function past the
        // `catch` below.
        return await sendFrom(save());
      } catch (error) {
        tell(error, text('error-save'), CapitalizedDocument.find(documentId)?.get('title'));
        throw error;
      }
    },
  },
});

store.registerModule(useRubriquesDialog, pinia);

// Wherever a document's sections are saved, the open dialog shows what was saved.
store.subscribeAction(({ type, payload }) => {
  if (type !== 'rubriques/submitDocumentSetRubriques') return;
  const { documentId, rubriquesIds } = payload as { documentId?: Id; rubriquesIds: readonly Id[] };
  // Does nothing when no dialog is open, as `updateDialogData` checks that itself.
  if (documentId) useRubriquesDialog(pinia).updateDialogData({ documentId, tickedRubriques: rubriquesIds });
});

declare module '@/corvex/state-modules/store' {
  interface StateModules {
    rubriquesDialogController: typeof useRubriquesDialog;
  }
}
