import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { defineComponent, h } from 'vue';
import { QDialog, useDialogPluginComponent } from 'quasar';
import { startPlatform } from '../../../../../../platform/testing';
import store from '@/corvex/state-modules/store';
import './rubriques';

// Vitest hoists this call above the imports, yet the factory may name `TreeDialog`: the controller
// imports the component inside a function, so the constant is set by then.
vi.mock('@/corvex/components/rubrique/rubrique-tree/RubriqueTreeDialog.vue', () => ({ default: TreeDialog }));

/** A dialog that shows what it is given. */
const TreeDialog = defineComponent({
  props: { ticked: { type: Array, required: true }, isLoading: Boolean },
  emits: ['submit', ...useDialogPluginComponent.emits],
  setup(props, { emit, expose }) {
    const { dialogRef, onDialogHide } = useDialogPluginComponent();
    const submit = () => emit('submit', { tickedRubriques: [101, 102] });
    expose({ show: () => dialogRef.value?.show(), hide: () => dialogRef.value?.hide() });
    return () =>
      h(QDialog, { ref: dialogRef, onHide: onDialogHide }, () =>
        h(
          'button',
          { class: 'tree', onClick: submit },
          `${props.isLoading ? 'loading' : props.ticked.join()}`,
        ),
      );
  },
});

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  platform = await startPlatform();
});
afterAll(() => platform.close());

const shown = () => document.querySelector('.tree')?.textContent;

it('one dialog follows the document that is shown, and what is saved for it', async () => {
  // With no dialog open the update returns before it patches anything, so document 4 leaves no
  // trace.
  await store.dispatch('rubriquesDialogController/updateDialogData', { documentId: 4, tickedRubriques: [1] });
  expect(store.getters['rubriquesDialogController/documentId']).toBeUndefined();

  const data = { documentId: 5, tickedRubriques: ['103', 104] };
  await store.dispatch('rubriquesDialogController/showDialog', data);
  // The second call finds the open dialog and updates it, hence a single `.tree` below.
  await store.dispatch('rubriquesDialogController/showDialog', data);
  await vi.waitFor(() => expect(shown()).toBe('103,104'));
  expect(document.querySelectorAll('.tree')).toHaveLength(1);
  await store.dispatch('rubriquesDialogController/setDialogIsFetchingData', { documentId: 6 });
  await vi.waitFor(() => expect(shown()).toBe('loading'));

  // The click submits 101 and 102 without `opened`, so the emptied `ticked` of the loading state
  // counts as what was there before.
  document.querySelector<HTMLElement>('.tree')!.click();
  // What the document is filed in already stays: the user hasn't seen it.
  await vi.waitFor(() => expect(shown()).toBe('101,102,106'));
  expect(platform.sent.at(-1)).toMatchObject({
    method: 'POST',
    url: '/capitalized-documents/6/rubriques',
    body: 'rubriquesIds%5B%5D=101&rubriquesIds%5B%5D=102&rubriquesIds%5B%5D=106',
  });
  await store.dispatch('rubriquesDialogController/hideDialog');
  await vi.waitFor(() => expect(store.getters['rubriquesDialogController/dialog']).toBeUndefined());
});

it('nothing is sent when no section is ticked', async () => {
  const count = platform.sent.length;
  await store.dispatch('rubriquesDialogController/submit', {});
  expect(platform.sent).toHaveLength(count);
  expect(document.querySelector('.snack-bar--error')).not.toBeNull();
});
